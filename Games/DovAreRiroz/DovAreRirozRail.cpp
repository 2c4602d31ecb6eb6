#include "Games/DovAreRiroz/DovAreRirozRail.h"

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Geometry/MeshBuilding.h"

using namespace engine;

void DovAreRirozRail::Generate(float length) {
  Length = length;
  CircleSampleCount = std::max(CircleSampleCount, 3);
  GenerateInitialMesh();
}

void DovAreRirozRail::GenerateInitialMesh() {
  const int around = CircleSampleCount;
  const float rings = std::max(Length * SamplesPerUnit, 2.f);
  std::vector<Vector2> uvs;
  std::vector<int> triangles;
  _originalVertices.clear();
  for (int j = 1; j < around - 1; ++j) AddTriangle(triangles, 0, j, j + 1);
  for (int ring = 0; ring < rings; ++ring) {
    const float z = ring / (rings - 1) * Length;
    for (int j = 0; j < around; ++j) {
      const float share = j / (around - 1.f), angle = -360 * Radians * share;
      _originalVertices.emplace_back(std::cos(angle) * CircleRadius, std::sin(angle) * CircleRadius, z);
      uvs.emplace_back(share, z);
      const int before = (ring - 1) * around + j;
      if (ring > 0 && j < around - 1) AddQuad(triangles, before, before + around, before + 1, before + around + 1);
    }
  }
  ReplaceMesh(_mesh, Make<Mesh>(), MeshFilter);
  _mesh->SetVertices(_originalVertices);
  _mesh->SetTriangles(std::move(triangles));
  _mesh->SetUvs(std::move(uvs));
  RefreshMesh(0);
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
  std::vector<Vector3> vertices = _originalVertices;
  if (bendScale != 0 && Length > 0) {
    const float bend = Clamp01((BendPositionValue - GetTransform().GetPosition().z) / Length);
    const float depth = bendScale * std::pow(1 - std::abs(2 * bend - 1), EndBendScalingFactor);
    for (Vector3& vertex : vertices) {
      const float along = vertex.z / Length;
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
  if (passed >= BendFalloffTime) {
    RemoveBendTime = -1;
    return RefreshMesh(0);
  }
  const float share = passed / BendFalloffTime;
  RefreshMesh((1 - share) * BendAmount * std::cos(share * 360 * Radians * BendFalloffFrequency));
}

Vector3 DovAreRirozRail::GetPosition(float distance) const {
  const Vector3 start = GetTransform().GetPosition();
  const float along = distance - start.z;
  const std::vector<Vector3>& vertices = _mesh->GetVertices();
  const auto firstOf = [&](float ring) {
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

DESCRIBE(DovAreRirozRail, FIELDS(MeshFilter, SamplesPerUnit, CircleRadius, CircleSampleCount, EndBendScalingFactor,
                                 BendFalloffTime, BendFalloffFrequency, BendAmount, BendCurve))
