/*
 * Builds a strip of ground from one line of noise. For each point along the length it works out a
 * height and adds two vertices at that height, left and right, and two at height 0 below them.
 * These rows become the top, the sides and the bottom of one mesh, which goes to the filter and
 * the collider. The middle line can also go to a line renderer and into Points.
 */
#include "ZidFramework/Geometry/PerlinOneDirectionalTerrain.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/LineRenderer.h"

using namespace engine;

DESCRIBE(PerlinOneDirectionalTerrain,
         FIELDS(MeshFilter, LineRenderer, MeshCollider, Width, Length, PointCount, Amplitude, Offset,
                OffsetAfterScaleCurve, Frequency, FrequencyOffset, OffsetScaleCurve, ValueScalingCurve, LengthAxis,
                CachePoints, Points),
         OPERATIONS(GenerateTerrain, CachePointsFromLineRenderer))

void PerlinOneDirectionalTerrain::GenerateTerrain() {
  // Two is the least that works: t divides by count - 1, and a quad needs two rows.
  const int count = std::max(PointCount, 2);
  const float half = Width / 2;
  std::vector<Vector3> line(count), top, floor;
  for (int i = 0; i < count; ++i) {
    const float t = i / (count - 1.f);
    const Vector3 place = LengthAxis * (t * Length);
    const float noise = PerlinNoise(FrequencyOffset + (place.x + place.y + place.z) * Frequency, 0);
    // The curve sees only the size of the noise and the sign is put back after it, so hills and
    // hollows bend alike.
    const float hill = ValueScalingCurve.Evaluate(std::abs(noise)) * Sign(noise) * Amplitude;
    const float height = (Offset + hill) * OffsetScaleCurve.Evaluate(t) + OffsetAfterScaleCurve;
    line[i] = {place.x, height, place.z};
    top.insert(top.end(), {{-half, height, place.z}, {half, height, place.z}});
    floor.insert(floor.end(), {{-half, 0, place.z}, {half, 0, place.z}});
  }

  // Top, sides and bottom share no vertices, so that their edges stay sharp.
  std::vector<Vector3> vertices = top;
  // With 3 points the top takes vertices 0 to 5, the sides' upper edge 6 to 11, their lower edge
  // 12 to 17 and the bottom 18 to 21. The index sums below rely on this order.
  vertices.insert(vertices.end(), top.begin(), top.end());
  vertices.insert(vertices.end(), floor.begin(), floor.end());
  vertices.insert(vertices.end(), {floor[0], floor[1], floor[2 * count - 2], floor[2 * count - 1]});
  std::vector<int> triangles;
  for (int i = 0; i < 2 * count - 2; i += 2) AddQuad(triangles, i, i + 2, i + 1, i + 3);
  for (int i = 0; i < 2 * count - 2; i += 2) {
    const int upper = 2 * count + i, lower = 4 * count + i;
    AddQuad(triangles, upper, lower, upper + 2, lower + 2);
    AddQuad(triangles, upper + 1, upper + 3, lower + 1, lower + 3);
  }
  AddQuad(triangles, 6 * count, 6 * count + 1, 6 * count + 2, 6 * count + 3);

  const Ref<Mesh> mesh = Make<Mesh>();
  mesh->Name = "Terrain_" + GetObject().Name;
  mesh->SetVertices(std::move(vertices));
  mesh->SetTriangles(std::move(triangles));
  mesh->RecalculateNormals();
  ReplaceMesh(_mesh, mesh, MeshFilter, MeshCollider);
  // The line renderer has to come first, since the next line moves the points away.
  if (LineRenderer) LineRenderer->SetPoints(line);
  if (CachePoints) Points = std::move(line);
}

void PerlinOneDirectionalTerrain::CachePointsFromLineRenderer() {
  if (LineRenderer) Points = LineRenderer->GetPoints();
}
