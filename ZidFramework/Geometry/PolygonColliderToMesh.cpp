/*
 * Builds meshes from the path of a 2D polygon collider. CreateMesh reads the path and makes the
 * flat fill, with a prism for a mesh collider if wanted, and the band around the outline. Fill and
 * band are separate: each has its own switch and is skipped without its mesh filter. The meshes
 * are made from the path as it is at that moment, so a changed outline needs another CreateMesh.
 */
#include "ZidFramework/Geometry/PolygonColliderToMesh.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Physics2D/Collider2D.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/MeshUtilityZid.h"

using namespace engine;

DESCRIBE(PolygonColliderToMesh,
         FIELDS(PolygonCollider, UseFill, MeshFilterFill, UseMeshColliderFill, MeshColliderFill, OutlineZMin,
                OutlineZMax, UseOutline, MeshFilterOutline, UseMeshColliderOutline, MeshColliderOutline,
                MaxMergeVertexDist, OutlineThickness, ZThickness, CreateMeshOnEnable),
         OPERATIONS(CreateMesh))

void PolygonColliderToMesh::CreateMesh() {
  if (!PolygonCollider) return;
  if (UseFill && MeshFilterFill) CreateFill(PolygonCollider->Path);
  if (UseOutline && MeshFilterOutline) CreateOutline(PolygonCollider->Path);
}

void PolygonColliderToMesh::CreateFill(const std::vector<Vector2>& path) {
  const int count = static_cast<int>(path.size());
  // These indices point into the path, so they serve the fill and both ends of the prism, whose
  // corners keep the path's order.
  const std::vector<int> area = TriangulatorWiki(path).Triangulate();
  const Ref<Mesh> fill = Make<Mesh>();
  fill->Name = "Generated From PolygonCollider";
  fill->SetVertices({path.begin(), path.end()});
  fill->SetTriangles(area);
  fill->RecalculateNormals();
  ReplaceMesh(_fill, fill, MeshFilterFill);
  if (!UseMeshColliderFill || !MeshColliderFill) return;

  std::vector<Vector3> corners;
  for (const float z : {OutlineZMin, OutlineZMax})
    for (const Vector2& point : path) corners.emplace_back(point, z);
  std::vector<int> triangles = area;
  // Read backwards, the triangles face the other way, as the second end must. With 4 corners,
  // triangle 0, 1, 2 becomes 6, 5, 4.
  for (auto i = area.rbegin(); i != area.rend(); ++i) triangles.push_back(count + *i);
  for (int i = 0; i < count; ++i) AddQuad(triangles, i, (i + 1) % count, count + i, count + (i + 1) % count);
  Destroy(_prism);
  _prism = Make<Mesh>();
  _prism->SetVertices(std::move(corners));
  _prism->SetTriangles(std::move(triangles));
  MeshColliderFill->Mesh = _prism;
}

// Each corner moves along the middle between its two sides, so far that the band keeps its width.
std::vector<Vector3> PolygonColliderToMesh::GetOuterEdge(const std::vector<Vector2>& path) const {
  const std::size_t count = path.size();
  std::vector<Vector3> edge;
  for (std::size_t i = 0; i < count; ++i) {
    // The count is added before 1 is taken off because the index is unsigned: for corner 0 of 4
    // this gives 3, the last corner.
    const Vector2 in = path[i] - path[(i + count - 1) % count], out = path[(i + 1) % count] - path[i];
    const Vector2 before = Vector2(in.y, -in.x).Normalized(), after = Vector2(out.y, -out.x).Normalized();
    const Vector2 middle = (before + after).Normalized();
    const float cosine = Dot(middle, before);
    // The distance grows as the corner gets sharper. At a right angle the cosine is about 0.71 and
    // the stretch 1.41, so a band 0.5 thick has its corner about 0.71 away. With a limit of 3 the
    // cut sets in below a cosine of 1/3. A cosine of 0 takes the limit and avoids the division.
    const float stretch = cosine == 0 ? MaxMergeVertexDist : std::min(MaxMergeVertexDist, 1 / cosine);
    edge.emplace_back(path[i] + middle * (stretch * OutlineThickness));
  }
  return edge;
}

void PolygonColliderToMesh::CreateOutline(const std::vector<Vector2>& path) {
  const int count = static_cast<int>(path.size());
  const std::vector<Vector3> inner(path.begin(), path.end()), outer = GetOuterEdge(path);
  const Vector3 half = Vector3::Forward * (ZThickness / 2);
  std::vector<Vector3> vertices;
  // Four blocks of count vertices for the two flat faces: inner and outer edge at -half, then
  // inner and outer edge at +half.
  for (const Vector3& depth : {-half, half})
    for (const auto* edge : {&inner, &outer})
      for (const Vector3& point : *edge) vertices.push_back(point + depth);
  // Walls get their own vertices so that the edges to the flat faces stay sharp. Each side takes
  // four: its first corner at both depths, then its second.
  for (const auto* edge : {&outer, &inner})  // the walls' own
    for (int i = 0; i < count; ++i)
      for (const Vector3& point : {(*edge)[i], (*edge)[(i + 1) % count]})
        vertices.insert(vertices.end(), {point - half, point + half});

  std::vector<int> triangles;
  for (int i = 0; i < count; ++i) {
    // With 4 corners the outer walls start at vertex 16 and the inner ones at 32, so side 1 has
    // its walls at 20 and 36.
    const int next = (i + 1) % count, outerWall = 4 * count + 4 * i, innerWall = 8 * count + 4 * i;
    AddQuad(triangles, i, next, count + i, count + next);
    AddQuad(triangles, 2 * count + i, 3 * count + i, 2 * count + next, 3 * count + next);
    // The middle two indices are swapped against the inner wall's, so the two walls face opposite
    // ways.
    AddQuad(triangles, outerWall, outerWall + 2, outerWall + 1, outerWall + 3);
    AddQuad(triangles, innerWall, innerWall + 1, innerWall + 2, innerWall + 3);
  }
  const Ref<Mesh> mesh = Make<Mesh>();
  mesh->Name = "Outline generated from PolygonCollider";
  mesh->SetVertices(std::move(vertices));
  mesh->SetTriangles(std::move(triangles));
  mesh->RecalculateNormals();
  ReplaceMesh(_outline, mesh, MeshFilterOutline, UseMeshColliderOutline ? MeshColliderOutline : nullptr);
}

void PolygonColliderToMesh::OnReset() {
  FillOwn(*this, PolygonCollider);
  FillOwn(*this, MeshFilterFill);
}

void PolygonColliderToMesh::OnEnabled() {
  if (CreateMeshOnEnable) CreateMesh();
}
