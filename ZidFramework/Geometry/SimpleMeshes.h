#pragma once

#include "ZidFramework/Geometry/MeshBuilding.h"

// A solid slice of a cylinder, cut like a cake. It turns from +x towards -z. Angles are in degrees.
class GenerateCylinderSliceMesh : public engine::Component {
 public:
  static constexpr const char* CustomMeshName = "CustomMesh";  // meshes of any other name are never destroyed

  engine::Ref<engine::MeshFilter> MeshFilter;
  float TestDegreesPerVertex = 5;
  float TestRadius = 1;
  float TestHeight = 1;
  float TestAngleSpan = 330;

  static engine::Ref<engine::Mesh> GenerateMesh(float degreesPerVertex, float radius, float height, float angleSpan,
                                                float startAngle = 0);
  static void DestroyOldMesh(const engine::Ref<engine::MeshFilter>& meshFilter);

  void GenerateMyMesh(float radius, float height, float angleSpan);
  void TestGenerateMesh() { GenerateMyMesh(TestRadius, TestHeight, TestAngleSpan); }
  void DestroyMesh() { DestroyOldMesh(MeshFilter); }

  void OnReset() override;
  COMPONENT(GenerateCylinderSliceMesh, engine::Component)
};

// A wide square floor with a square hole in its middle.
class GenerateFloorWithHoleMesh : public engine::Component {
 public:
  float OuterSizeHalf = 1000;
  float HoleSizeHalf = 2.5f;
  engine::Ref<engine::MeshFilter> MeshFilter;
  engine::Ref<engine::Mesh> Mesh;

  void Generate();
  COMPONENT(GenerateFloorWithHoleMesh, engine::Component)
};

// A mesh that designers write down point by point.
class GenerateMeshFromPoints : public engine::Component {
 public:
  struct PointData {
    engine::Vector3 Position;
    engine::Vector2 Uv;
    RECORD(PointData)
  };

  std::vector<PointData> PointList;
  std::vector<int> Indices;  // three points for each triangle
  engine::Ref<engine::MeshFilter> MeshFilter;

  void Generate();
  COMPONENT(GenerateMeshFromPoints, engine::Component)
};
