/*
 * Draws wire shapes as single segments: circles are point lists that DrawPath joins, and a
 * cylinder is two such circles with uprights between them.
 */
#include "ZidFramework/Geometry/GizmoUtilityZid.h"

#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Core/MeshUtilityZid.h"

using namespace engine;

std::vector<Vector3> GetArcPoints(const Vector3& center, float radius, int count, float startAngle, float sweep) {
  std::vector<Vector3> points = MeshUtilityZid::GetPointsInCircleXY(radius, count, sweep, startAngle);
  // The arc comes upright and around the origin. Its y becomes z here, so (0, 2) around the center
  // (1, 0, 1) lands at (1, 0, 3).
  for (Vector3& point : points) point = center + Vector3(point.x, 0, point.y);
  return points;
}

void GizmoUtilityZid::DrawPath(const std::vector<Vector3>& points) {
  // Starting at 1 lets an empty list or a single point draw nothing. The path isn't closed here; a
  // circle closes because its last point repeats its first.
  for (std::size_t i = 1; i < points.size(); ++i) Lines::Line(points[i - 1], points[i]);
}

void GizmoUtilityZid::DrawLine(const Vector3& position, float angle, float length) {
  angle *= Radians;
  Lines::Ray(position, Vector3(std::cos(angle), std::sin(angle), 0) * length);
}

void GizmoUtilityZid::DrawCircleY(const Vector3& position, float radius, int sides) {
  DrawPath(GetArcPoints(position, radius, sides));
}

void GizmoUtilityZid::DrawCircleXY(const Vector3& position, float radius, int sides) {
  std::vector<Vector3> points = MeshUtilityZid::GetPointsInCircleXY(radius, sides);
  for (Vector3& point : points) point += position;
  DrawPath(points);
}

void GizmoUtilityZid::DrawCylinderY(const Vector3& position, float radius, float height, int sides) {
  const Vector3 half = Vector3::Up * (height / 2);
  DrawCircleY(position + half, radius, sides);
  DrawCircleY(position - half, radius, sides);
  for (const Vector3& point : GetArcPoints(position - half, radius, sides)) Lines::Ray(point, half * 2);
}
