#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Math/Geometry.h"
#include "ZidFramework/Geometry/MeshBuilding.h"

namespace engine {
class MeshRenderer;
}

// A capped cylinder of many rings, upright about the object's y axis, that is reshaped ring by ring: a workpiece to be
// carved. The ring operations want a generated mesh, and YCount above 0.
class CylinderMeshGeneratorMono : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::MeshFilter> MeshFilter;
  engine::Ref<engine::MeshCollider> MeshCollider;  // may be none; takes the mesh while enabled
  engine::Ref<engine::MeshRenderer> MeshRenderer;
  engine::Ref<engine::Mesh> Mesh;
  bool GenerateCaps = true;
  int RadialCount = 45;  // segments around and along the axis; there is one ring more than YCount
  int YCount = 100;
  float Height = 1;
  float Radius = 0.5f;
  bool InvertAroundNormals = false;
  bool InvertCapNormals = false;
  engine::Rect AroundUVRect{0, 0.5f, 1, 0.5f};  // parts of the texture
  engine::Rect TopCapUVRect{0, 0, 0.5f, 0.5f};
  engine::Rect BottomCapUVRect{0.5f, 0, 0.5f, 0.5f};

  // What GenerateMesh fills. Vertices may be edited; UpdateMesh shows them.
  std::vector<engine::Vector3> Vertices;
  std::vector<std::vector<int>> RingVertexIndices;            // of the bottom and top ring, the caps' too
  std::vector<engine::Vector3> VerticesDirectionsNormalized;  // level, away from the axis
  std::vector<int> ReferenceEdgeVertexIndices;                // of each ring, the one whose x is the radius
  std::vector<engine::Vector3> TargetVertices;  // where those should be, see CalculateTargetVerticesFromCurve

  float TestRingX = 0;
  float TestRadius = 0;
  engine::Curve TestCurve = engine::Curve::EaseInOut(0, 1, 1, 0);

  void GenerateMesh();
  void UpdateMesh();
  void UpdateMeshCollider();

  void SetRingRadius(int ringIndex, float newRadius);  // of a ring that exists; call UpdateMesh after the last
  // Curves run from the bottom (0) to the top (1) and give factors on the radius.
  void ApplyCurveToEntireMesh(const engine::Curve& curve);
  void CalculateTargetVerticesFromCurve(const engine::Curve& curve);
  float GetCurrentTargetDistance() const;  // summed over the rings

  // Along the axis, from the middle; X for a cylinder that lies. The results may be rings that don't exist.
  int GetFloorRingIndexFromXInMeshSpace(float x) const { return engine::FloorToInt(GetRingFromMeshSpace(x)); }
  int GetFloorRingIndexFromYInMeshSpace(float y) const { return engine::FloorToInt(GetRingFromMeshSpace(y)); }
  int GetCeilRingIndexFromXInMeshSpace(float x) const { return engine::CeilToInt(GetRingFromMeshSpace(x)); }
  int GetCeilRingIndexFromYInMeshSpace(float y) const { return engine::CeilToInt(GetRingFromMeshSpace(y)); }
  int GetRoundedRingIndexFromX(float x) const;  // x in the world

  void TestRing();
  void TestApplyCurve() { ApplyCurveToEntireMesh(TestCurve); }
  void TestCalculateTargetVertices() { CalculateTargetVerticesFromCurve(TestCurve); }
  void TestPrintReferenceVertices() const;

  void OnReset() override;

 private:
  float GetRingFromMeshSpace(float value) const { return (Height / 2 + value) / (Height / YCount); }
  const engine::Vector3& GetReference(int ring) const;  // throws where the mesh has no such ring
  COMPONENT(CylinderMeshGeneratorMono, engine::Component)
};
