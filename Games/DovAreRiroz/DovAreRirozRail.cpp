/*
 * Builds a straight tube mesh once and bends it by rewriting its vertices. Generate has to come
 * first, since the other calls use the mesh and the straight vertices it stores. SetBendPosition
 * then places or releases the sag, OnFrame lets a released sag swing out, and GetPosition reads
 * the vertices as they are at that moment, so whatever follows the rail moves with the sag.
 */
#include "Games/DovAreRiroz/DovAreRirozRail.h"

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Geometry/MeshBuilding.h"
#include "ZidFramework/Geometry/UprightTube.h"

using namespace engine;

DESCRIBE(DovAreRirozRail, FIELDS(MeshFilter, SamplesPerUnit, CircleRadius, CircleSampleCount, EndBendScalingFactor,
                                 BendFalloffTime, BendFalloffFrequency, BendAmount, BendCurve))

void DovAreRirozRail::Generate(float length) {
  Length = length;
  CircleSampleCount = std::max(CircleSampleCount, 3);
  GenerateInitialMesh();
}

void DovAreRirozRail::GenerateInitialMesh() {
  const float count = std::max(Length * SamplesPerUnit, 2.f);
  std::vector<UprightTubeRing> rings;
  for (float ring = 0; ring < count; ++ring) {
    // Dividing by count - 1 puts the first ring at 0 and, for a whole count, the last at Length:
    // 100 metres at 0.32 make 32 rings, with ring 31 at 100.
    const float z = ring / (count - 1) * Length;
    rings.push_back({{0, 0, z}, z});
  }
  ReplaceMesh(_mesh, MakeUprightTube(rings, CircleRadius, CircleSampleCount), MeshFilter);
  _originalVertices = _mesh->GetVertices();
}

void DovAreRirozRail::SetBendPosition(std::optional<float> z) {
  DoBend = z.has_value();
  if (z) {
    BendPositionValue = *z;
  } else {
    RemoveBendTime = Time::Now;
  }
  RefreshMesh(BendAmount);
}

void DovAreRirozRail::RefreshMesh(float bendScale) {
  // Each bend starts from the straight vertices; starting from the current ones would add sag upon
  // sag.
  std::vector<Vector3> vertices = _originalVertices;
  if (bendScale != 0 && Length > 0) {
    const float bend = Clamp01((BendPositionValue - GetTransform().GetPosition().z) / Length);
    // The depth is full in the middle and zero at both ends. With the exponent 0.25, a bend a
    // tenth of the way along gets 0.2 to the power 0.25, about 0.67 of bendScale.
    const float depth = bendScale * std::pow(1 - std::abs(2 * bend - 1), EndBendScalingFactor);
    for (Vector3& vertex : vertices) {
      const float along = vertex.z / Length;
      // Each vertex is measured from the end on its own side of the bend. With the bend at 0.25, a
      // vertex at 0.625 is halfway between the far end and the bend, so the curve is read at 0.5.
      vertex.y -= depth * BendCurve.Evaluate(InverseLerp(along < bend ? 0.f : 1.f, bend, along));
    }
  }
  _mesh->SetVertices(std::move(vertices));
  _mesh->RecalculateNormals();
  _mesh->RecalculateTangents();
}

void DovAreRirozRail::OnFrame() {
  if (RemoveBendTime < 0 || DoBend) return;
  const float passed = Time::Now - RemoveBendTime;
  // This test also keeps a falloff time of zero away from the division below: the rail then
  // straightens at the first frame.
  if (passed >= BendFalloffTime) {
    RemoveBendTime = -1;
    return RefreshMesh(0);
  }
  const float share = passed / BendFalloffTime;
  // Starts at the full sag, as the cosine of 0 is 1, so letting go causes no jump. A negative
  // value arches the rail upwards: with 3 swings, a sixth of the time gives -5/6 of BendAmount.
  RefreshMesh((1 - share) * BendAmount * std::cos(share * 360 * Radians * BendFalloffFrequency));
}

Vector3 DovAreRirozRail::GetPosition(float distance) const {
  const Vector3 start = GetTransform().GetPosition();
  const float along = distance - start.z;
  const std::vector<Vector3>& vertices = _mesh->GetVertices();
  const auto firstOf = [&](float ring) {
    // Vertices lie ring after ring, so a ring's first one is at ring times CircleSampleCount.
    // Distances off the tube are clamped to its first or last vertex.
    return vertices[std::clamp(static_cast<int>(ring) * CircleSampleCount, 0, _mesh->GetVertexCount() - 1)];
  };
  const Vector3 before = firstOf(std::floor(along * SamplesPerUnit)),
                after = firstOf(std::ceil(along * SamplesPerUnit));
  const Vector3 point = start + Lerp(before, after, InverseLerp(before.z, after.z, along));
  return {point.x, point.y, distance};
}

void DovAreRirozRail::OnDestroyed() {
  if (_mesh) Destroy(_mesh);
}
