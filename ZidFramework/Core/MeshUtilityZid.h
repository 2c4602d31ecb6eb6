#pragma once

#include <span>
#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Rendering/Mesh.h"

// Cuts a polygon that doesn't cross itself into triangles, by ears.
class TriangulatorWiki {
 public:
  explicit TriangulatorWiki(std::span<const engine::Vector2> points) : m_points(points.begin(), points.end()) {}

  // Three indices of points for each triangle, clockwise. Of a polygon that crosses itself only what was found until
  // then.
  std::vector<int> Triangulate() const;
  float Area() const;  // below 0 for a clockwise outline

 private:
  bool Snip(int u, int v, int w, const std::vector<int>& V) const;
  static bool InsideTriangle(const engine::Vector2& A, const engine::Vector2& B, const engine::Vector2& C,
                             const engine::Vector2& P);

  std::vector<engine::Vector2> m_points;
};

namespace MeshUtilityZid {

// On an arc in the x-y plane, both ends included. Angles are in degrees, counter-clockwise from the right.
std::vector<engine::Vector3> GetPointsInCircleXY(float radius, int count, float angleRange = 360,
                                                 float angleOffset = 0);
engine::Ref<engine::Mesh> GenerateMeshFromTriangles(const std::vector<engine::Vector2>& positions,
                                                    const std::vector<int>& triangleIndices, float zPos = 0);

float GetTriangleArea(const engine::Vector3& sa, const engine::Vector3& sb, const engine::Vector3& sc);
float GetMeshArea(const engine::Mesh& mesh);                                         // of its first submesh
float GetSurfaceSizeOfPolygonOnZ(const std::vector<engine::Vector3>& ringVertices);  // as seen along z
float TriangleArea2D(const engine::Vector2& d0, const engine::Vector2& d1, const engine::Vector2& d2);
float CalculateArea2D(const std::vector<engine::Vector2>& list);

// Which side of the line from p2 to p3 p1 lies on: above 0 where it is on the left.
float Sign(const engine::Vector2& p1, const engine::Vector2& p2, const engine::Vector2& p3);
// With its edges; the corners may run either way.
bool IsPointInTriangle2D(const engine::Vector2& pt, const engine::Vector2& v1, const engine::Vector2& v2,
                         const engine::Vector2& v3);
// Whether it lies in any of the triangles that the indices name.
bool IsPositionInArea(const engine::Vector2& pos, const std::vector<engine::Vector2>& positions,
                      const std::vector<int>& indices);

}  // namespace MeshUtilityZid
