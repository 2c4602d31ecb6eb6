/*
 * Builds an upright cylinder as a stack of rings and keeps its vertices and index tables, so that
 * rings can be widened or narrowed afterwards without a new mesh. GenerateMesh must run first,
 * since it fills the tables that the ring operations read. SetRingRadius edits Vertices alone, and
 * UpdateMesh then hands them to the mesh. A curve either reshapes the rings or sets target points
 * to compare them with.
 */
#include "ZidFramework/Geometry/CylinderMeshGeneratorMono.h"

#include <stdexcept>

#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/FillOwn.h"

using namespace engine;

DESCRIBE(CylinderMeshGeneratorMono,
         FIELDS(MyTransform, MeshFilter, MeshCollider, MeshRenderer, GenerateCaps, RadialCount, YCount, Height, Radius,
                InvertAroundNormals, InvertCapNormals, AroundUVRect, TopCapUVRect, BottomCapUVRect, TestRingX,
                TestRadius, TestCurve),
         OPERATIONS(GenerateMesh, UpdateMesh, UpdateMeshCollider, ApplyCurveToEntireMesh,
                    CalculateTargetVerticesFromCurve, TestRing, TestApplyCurve, TestCalculateTargetVertices,
                    TestPrintReferenceVertices))

void CylinderMeshGeneratorMono::GenerateMesh() {
  const int around = std::max(RadialCount + 1, 4);  // a ring's last vertex lies on its first, for the texture's seam
  const int rings = std::max(YCount + 1, 2);
  std::vector<Vector3> normals;
  std::vector<Vector2> uvs;
  Vertices.clear();
  VerticesDirectionsNormalized.clear();
  ReferenceEdgeVertexIndices.clear();
  RingVertexIndices.assign(rings, {});

  const auto direction = [&](int i) {
    const float angle = 2 * Pi * i / (around - 1);
    return Vector3(std::cos(angle), 0, std::sin(angle));
  };
  // Each call appends to four lists in step, so one index fits them all. Ring 0 is the bottom:
  // with Height 1 and 101 rings, ring 25 lies at 0.25 - 0.5 = -0.25.
  const auto add = [&](int ring, const Vector3& direction, const Vector3& normal, const Rect& area, const Vector2& uv) {
    RingVertexIndices[ring].push_back(static_cast<int>(Vertices.size()));
    Vertices.push_back(direction * Radius + Vector3::Up * (Height * ring / (rings - 1) - Height / 2));
    VerticesDirectionsNormalized.push_back(direction);
    normals.push_back(normal);
    uvs.push_back(area.Min() + Scale(area.Size(), uv));
  };
  // Side vertices come first and ring by ring, so column c of ring r is vertex r * around + c. The
  // triangles below rely on it.
  for (int ring = 0; ring < rings; ++ring) {
    ReferenceEdgeVertexIndices.push_back(ring * around);
    for (int i = 0; i < around; ++i) {
      const Vector3 out = direction(i);
      add(ring, out, InvertAroundNormals ? -out : out, AroundUVRect, {i / (around - 1.f), ring / (rings - 1.f)});
    }
  }
  // Caps get vertices of their own because their normals and texture areas differ from the side's.
  // They still join the end rings' index lists, so SetRingRadius moves rim and cap together.
  if (GenerateCaps)
    for (const bool isTop : {true, false})
      for (int i = 0; i < around - 1; ++i) {
        const Vector3 out = direction(i);
        add(isTop ? rings - 1 : 0, out, isTop != InvertCapNormals ? Vector3::Up : Vector3::Down,
            isTop ? TopCapUVRect : BottomCapUVRect, {out.x / 2 + 0.5f, out.z / 2 + 0.5f});
      }

  std::vector<int> triangles;
  for (int column = 0; column < around - 1; ++column)
    for (int ring = 0; ring < rings - 1; ++ring) {
      const int i = ring * around + column;
      AddTriangle(triangles, i, i + around + 1, i + 1);
      AddTriangle(triangles, i, i + around, i + around + 1);
    }
  // The top cap's around - 1 vertices follow the side's, then come the bottom's. Each cap is a fan
  // from its first vertex, and the two wind in opposite ways because they face opposite ways.
  if (GenerateCaps) {
    const int top = around * rings, bottom = top + around - 1;
    for (int i = 1; i < around - 2; ++i) AddTriangle(triangles, top, top + i + 1, top + i);
    for (int i = 1; i < around - 2; ++i) AddTriangle(triangles, bottom, bottom + i, bottom + i + 1);
  }

  Destroy(Mesh);
  Mesh = Make<engine::Mesh>();
  Mesh->Name = "CylinderGenerated";
  // Vertices is kept for later edits, while normals and texture coordinates are given away.
  // UpdateMesh sends positions only, so a reshaped ring keeps the normals made here.
  Mesh->SetVertices(Vertices);
  Mesh->SetNormals(std::move(normals));
  Mesh->SetUvs(std::move(uvs));
  Mesh->SetTriangles(std::move(triangles));
  MeshFilter->Mesh = Mesh;
  UpdateMeshCollider();
}

void CylinderMeshGeneratorMono::UpdateMesh() {
  if (Mesh) {
    Mesh->SetVertices(Vertices);
  } else {
    Log(LogLevel::Error, "Mesh is null!", this);
  }
}

void CylinderMeshGeneratorMono::UpdateMeshCollider() {
  if (MeshCollider && MeshCollider->IsEnabled()) MeshCollider->Mesh = Mesh;
}

void CylinderMeshGeneratorMono::SetRingRadius(int ringIndex, float newRadius) {
  if (ringIndex < 0 || ringIndex > YCount || ringIndex >= std::ssize(RingVertexIndices)) return;
  for (const int i : RingVertexIndices[ringIndex]) {
    // The radius is laid along the stored direction instead of scaling the old position, so a ring
    // brought to 0 can be widened again.
    const Vector3& direction = VerticesDirectionsNormalized[i];
    Vertices[i] = {direction.x * newRadius, Vertices[i].y, direction.z * newRadius};
  }
}

const Vector3& CylinderMeshGeneratorMono::GetReference(int ring) const {
  if (ring < std::ssize(ReferenceEdgeVertexIndices)) return Vertices[ReferenceEdgeVertexIndices[ring]];
  throw std::out_of_range(Join("the mesh has no ring ", ring, ", it must be generated first"));
}

void CylinderMeshGeneratorMono::ApplyCurveToEntireMesh(const Curve& curve) {
  // Factors apply to Radius, not to the ring's present size, so a factor of 0.8 on 0.5 gives 0.4
  // however often the curve is applied.
  for (int i = 0; i <= YCount; ++i) SetRingRadius(i, curve.Evaluate(static_cast<float>(i) / YCount) * Radius);
  UpdateMesh();
}

void CylinderMeshGeneratorMono::CalculateTargetVerticesFromCurve(const Curve& curve) {
  TargetVertices.clear();
  for (int i = 0; i <= YCount; ++i) {
    // Here the factor applies to the radius the ring has now: one already cut to 0.4 gets its
    // target at 0.2 from a factor of 0.5.
    const Vector3& now = GetReference(i);
    TargetVertices.emplace_back(curve.Evaluate(static_cast<float>(i) / YCount) * now.x, now.y, now.z);
  }
}

float CylinderMeshGeneratorMono::GetCurrentTargetDistance() const {
  if (std::ssize(TargetVertices) <= YCount) throw std::out_of_range("the rings have no targets yet");
  float distance = 0;
  for (int i = 0; i <= YCount; ++i) distance += Distance(TargetVertices[i], GetReference(i));
  return distance;
}

int CylinderMeshGeneratorMono::GetRoundedRingIndexFromX(float x) const {
  // Only the object's position is taken off, not its rotation or scale. With Height 1 and YCount
  // 100, an x 0.25 beyond the object gives 0.75 / 0.01, ring 75.
  return RoundToInt(GetRingFromMeshSpace(x - GetTransform().GetPosition().x));
}

void CylinderMeshGeneratorMono::TestRing() {
  const int ring = GetFloorRingIndexFromXInMeshSpace(TestRingX);
  if (ring < 0 || ring > YCount) {
    LogError("Ring index for x = ", TestRingX, " is equal to ", ring, " which is outside of [0,", YCount, "] range");
    return;
  }
  SetRingRadius(ring, TestRadius);
  UpdateMesh();
}

void CylinderMeshGeneratorMono::TestPrintReferenceVertices() const {
  for (const int i : ReferenceEdgeVertexIndices) {
    const Vector3& v = Vertices[i];
    LogInfo("(", ToText(v.x, 2), ", ", ToText(v.y, 2), ", ", ToText(v.z, 2), ")");
  }
}

void CylinderMeshGeneratorMono::OnReset() {
  FillOwn(*this, MyTransform);
  FillOwn(*this, MeshFilter);
  FillOwn(*this, MeshCollider);
  FillOwn(*this, MeshRenderer);
}
