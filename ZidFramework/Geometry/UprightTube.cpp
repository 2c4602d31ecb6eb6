/*
 * Builds a tube's mesh from a row of vertices for each ring, a fan across the first ring, and
 * quads from each ring to the next.
 */
#include "ZidFramework/Geometry/UprightTube.h"

#include "ZidFramework/Geometry/MeshBuilding.h"

using namespace engine;

Ref<Mesh> MakeUprightTube(std::span<const UprightTubeRing> rings, float radius, int pointsPerRing) {
  const Ref<Mesh> mesh = Make<Mesh>();
  // Input without a single side gives an empty mesh, which also keeps the division by the sides
  // below from meeting 0.
  if (rings.empty() || pointsPerRing < 2) return mesh;
  // A ring's last point lies on its first again, so that the texture can run from 0 to 1 without a
  // jump back: 9 points make 8 sides.
  const int sides = pointsPerRing - 1;
  std::vector<Vector3> vertices;
  std::vector<Vector2> uvs;
  for (const UprightTubeRing& ring : rings)
    for (int point = 0; point <= sides; ++point) {
      const float share = static_cast<float>(point) / static_cast<float>(sides), angle = -360 * Radians * share;
      vertices.push_back(ring.Center + Vector3(std::cos(angle), std::sin(angle), 0) * radius);
      uvs.push_back({share, ring.V});
    }
  std::vector<int> triangles;
  for (int point = 1; point < sides; ++point) AddTriangle(triangles, 0, point, point + 1);
  for (int ring = 0; ring + 1 < std::ssize(rings); ++ring)
    for (int point = ring * pointsPerRing, end = point + sides; point < end; ++point)
      AddQuad(triangles, point, point + pointsPerRing, point + 1, point + pointsPerRing + 1);
  mesh->SetVertices(std::move(vertices));
  mesh->SetTriangles(std::move(triangles));
  mesh->SetUvs(std::move(uvs));
  mesh->RecalculateNormals();
  mesh->RecalculateTangents();
  return mesh;
}
