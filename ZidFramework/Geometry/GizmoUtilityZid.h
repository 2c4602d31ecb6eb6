#pragma once

#include <vector>

#include "Engine/Math/Vector.h"

// On an arc on the ground, both ends included. Angles are in degrees, from +x towards +z.
std::vector<engine::Vector3> GetArcPoints(const engine::Vector3& center, float radius, int count, float startAngle = 0,
                                          float sweep = 360);

// Lines for designers, in the colour that is set. A circle's sides are its points, the last of which is its first.
namespace GizmoUtilityZid {

void DrawPath(const std::vector<engine::Vector3>& points);
void DrawLine(const engine::Vector3& position, float angle, float length);    // upright, from +x towards +y
void DrawCircleY(const engine::Vector3& position, float radius, int sides);   // lies
void DrawCircleXY(const engine::Vector3& position, float radius, int sides);  // stands, as seen along z
void DrawCylinderY(const engine::Vector3& position, float radius, float height, int sides);

}  // namespace GizmoUtilityZid
