/*
 * Cuts outlines into triangles, builds flat meshes from them, measures areas and tests whether
 * points lie inside. Nearly all of it rests on the sign of one cross product, which tells a left
 * turn from a right one. Triangulate takes the outline's direction from Area, then lets Snip and
 * InsideTriangle judge one corner after another. The triangles travel as flat index lists, three
 * entries each, which must go with the very point list they were made from.
 */
#include "ZidFramework/Core/MeshUtilityZid.h"

#include <algorithm>
#include <numeric>

using namespace engine;

namespace {

// Twice the signed area of the triangle that a and b span: above 0 where b lies counter-clockwise
// of a, 0 where they are in line. (1, 0) and (0, 1) give 1, the other way round -1.
float CrossOf(const Vector2& a, const Vector2& b) { return a.x * b.y - a.y * b.x; }

}  // namespace

// -------------------------------------------------------------------------------------------------------- ear clipping

float TriangulatorWiki::Area() const {
  // Sums the cross products of neighbouring points, the first paired with the last to close the
  // outline. For the unit square (0,0), (1,0), (1,1), (0,1) they are 0, 0, 1 and 1, so the area is
  // 1.
  float area = 0;
  for (std::size_t i = 0; i < m_points.size(); ++i)
    area += CrossOf(m_points[i == 0 ? m_points.size() - 1 : i - 1], m_points[i]);
  return area / 2;
}

std::vector<int> TriangulatorWiki::Triangulate() const {
  std::vector<int> triangles;
  if (m_points.size() < 3) return triangles;
  std::vector<int> V(m_points.size());  // what is left of the outline, counter-clockwise
  std::iota(V.begin(), V.end(), 0);
  // Snip takes left turns for outward corners, so a clockwise outline is walked backwards. V holds
  // indices, so the points themselves stay in place.
  if (Area() <= 0) std::reverse(V.begin(), V.end());

  int left = static_cast<int>(V.size());
  // Two rounds over the corners that are left may pass without an ear before it gives up. Each cut
  // starts the count anew.
  int attempts = 2 * left;
  // Starting at the last corner makes the first try u = 3, v = 0, w = 1 for a square. After a
  // failed try the three move on by one; after a cut, v already names the corner that moved up
  // into the gap.
  for (int v = left - 1; left > 2;) {
    if (attempts-- <= 0) return triangles;  // the outline crosses itself
    const auto wrap = [&](int index) { return index >= left ? 0 : index; };
    const int u = wrap(v);
    v = wrap(u + 1);
    const int w = wrap(v + 1);
    if (!Snip(u, v, w, V)) continue;
    triangles.insert(triangles.end(), {V[u], V[v], V[w]});
    V.erase(V.begin() + v);
    attempts = 2 * --left;
  }
  // Turns each triple round as well as their order: a square's 3,0,1, 1,2,3 becomes 3,2,1, 1,0,3.
  std::reverse(triangles.begin(), triangles.end());
  return triangles;
}

bool TriangulatorWiki::Snip(int u, int v, int w, const std::vector<int>& V) const {
  const Vector2& A = m_points[V[u]];
  const Vector2& B = m_points[V[v]];
  const Vector2& C = m_points[V[w]];
  // Below the smallest positive float means 0 or less: a corner that is straight or bends inwards
  // is no ear.
  if (CrossOf(B - A, C - A) < std::numeric_limits<float>::denorm_min()) return false;
  // A remaining corner inside the triangle or on its border forbids the cut, which would otherwise
  // run across the outline.
  for (int p = 0; p < static_cast<int>(V.size()); ++p)
    if (p != u && p != v && p != w && InsideTriangle(A, B, C, m_points[V[p]])) return false;
  return true;
}

bool TriangulatorWiki::InsideTriangle(const Vector2& A, const Vector2& B, const Vector2& C, const Vector2& P) {
  // Holds only for counter-clockwise corners, which Snip has made sure of by then. Points on an
  // edge count as inside.
  return CrossOf(C - B, P - B) >= 0 && CrossOf(B - A, P - A) >= 0 && CrossOf(A - C, P - C) >= 0;
}

// --------------------------------------------------------------------------------------------------- points and meshes

std::vector<Vector3> MeshUtilityZid::GetPointsInCircleXY(float radius, int count, float angleRange, float angleOffset) {
  std::vector<Vector3> points;
  // There is one gap fewer than points: 5 points over 360 degrees stand 90 apart, the last on top
  // of the first. The max keeps a single point from dividing by 0.
  const float step = angleRange * Radians / std::max(count - 1, 1);
  for (int i = 0; i < count; ++i) {
    const float angle = angleOffset * Radians + step * i;
    points.push_back(Vector3(std::cos(angle), std::sin(angle), 0) * radius);
  }
  return points;
}

Ref<Mesh> MeshUtilityZid::GenerateMeshFromTriangles(const std::vector<Vector2>& positions,
                                                    const std::vector<int>& triangleIndices, float zPos) {
  std::vector<Vector3> vertices;
  // One vertex for each position in the same order, so the indices fit the mesh unchanged.
  for (const Vector2& position : positions) vertices.emplace_back(position, zPos);
  const Ref<Mesh> mesh = Make<Mesh>();
  mesh->Name = "MeshFromTriangles";
  mesh->SetVertices(std::move(vertices));
  mesh->SetTriangles(triangleIndices);
  mesh->RecalculateNormals();
  mesh->RecalculateTangents();
  return mesh;
}

// --------------------------------------------------------------------------------------------------------------- areas

float MeshUtilityZid::GetTriangleArea(const Vector3& sa, const Vector3& sb, const Vector3& sc) {
  const float a = Distance(sb, sc);
  const float b = Distance(sa, sc);
  const float c = Distance(sa, sb);
  // Heron's formula: sides 3, 4 and 5 give s = 6 and the root of 36, which is 6. For a nearly flat
  // triangle rounding can push the product below 0, where the root would be NaN without the abs.
  const float s = (a + b + c) / 2;
  return std::sqrt(std::abs(s * (s - a) * (s - b) * (s - c)));
}

float MeshUtilityZid::GetMeshArea(const Mesh& mesh) {
  const std::vector<Vector3>& vertices = mesh.GetVertices();
  const std::vector<int>& triangles = mesh.GetTriangles();
  float area = 0;
  for (std::size_t i = 0; i + 2 < triangles.size(); i += 3)
    area += GetTriangleArea(vertices[triangles[i]], vertices[triangles[i + 1]], vertices[triangles[i + 2]]);
  return area;
}

float MeshUtilityZid::GetSurfaceSizeOfPolygonOnZ(const std::vector<Vector3>& ringVertices) {
  std::vector<Vector2> ring;
  for (const Vector3& vertex : ringVertices) ring.emplace_back(vertex);
  return std::abs(TriangulatorWiki(ring).Area());
}

float MeshUtilityZid::TriangleArea2D(const Vector2& d0, const Vector2& d1, const Vector2& d2) {
  return std::abs(CrossOf(d1 - d0, d2 - d0)) / 2;
}

float MeshUtilityZid::CalculateArea2D(const std::vector<Vector2>& list) {
  // Triangulate adds whole triples, so the loop needs no guard against leftovers. Fewer than three
  // points give 0.
  const std::vector<int> triangles = TriangulatorWiki(list).Triangulate();
  float area = 0;
  for (std::size_t i = 0; i < triangles.size(); i += 3)
    area += TriangleArea2D(list[triangles[i]], list[triangles[i + 1]], list[triangles[i + 2]]);
  return area;
}

// -------------------------------------------------------------------------------------------------------------- inside

float MeshUtilityZid::Sign(const Vector2& p1, const Vector2& p2, const Vector2& p3) {
  return CrossOf(p1 - p3, p2 - p3);
}

bool MeshUtilityZid::IsPointInTriangle2D(const Vector2& pt, const Vector2& v1, const Vector2& v2, const Vector2& v3) {
  const float d1 = Sign(pt, v1, v2);
  const float d2 = Sign(pt, v2, v3);
  const float d3 = Sign(pt, v3, v1);
  // Outside means that the sides disagree. A 0, on an edge, agrees with either sign.
  return !((d1 < 0 || d2 < 0 || d3 < 0) && (d1 > 0 || d2 > 0 || d3 > 0));
}

bool MeshUtilityZid::IsPositionInArea(const Vector2& pos, const std::vector<Vector2>& positions,
                                      const std::vector<int>& indices) {
  for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
    if (IsPointInTriangle2D(pos, positions[indices[i]], positions[indices[i + 1]], positions[indices[i + 2]]))
      return true;
  return false;
}
