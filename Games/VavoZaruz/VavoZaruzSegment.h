#pragma once

#include "Engine/Rendering/Mesh.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Geometry/BezierRoad.h"

namespace engine {
class MeshRenderer;
}
class VavoZaruzSegmentLaneSideObjectMono;

// What the road and its walls share: a level cubic Bezier through four transforms, and a mesh of bands along it.
class VavoZaruzCurveMesh : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Transform>> CatmullRomSegmentPoints;  // start, inner, inner, end
  engine::Ref<engine::MeshFilter> MyMeshFilter;
  int SampleCount = 100;     // at least 2
  float Width = 15;          // of the road
  bool UVByLength = true;    // v counts units; off: 0 to 1
  float PreviousLength = 0;  // of the road before it
  int BinarySearchSampleCount = 10;
  bool DrawGizmos = false;
  float GizmoSampleRate = 0.02f;
  float GizmoCurveT = 0;
  engine::Color GizmoCurveColor = engine::Color::Red;
  float MyTotalLength = 1;
  engine::Ref<engine::Mesh> Mesh;

  void RefreshPositions(bool forceRefresh);
  RoadFrame GetFrame(float t);

  void OnReset() override;
  void OnDestroyed() override;
  void OnDrawLines() override;

 protected:
  struct Edges {  // of a band, seen along the road from its front side
    engine::Vector3 Left, Right, Normal;
  };
  virtual Edges GetEdges(int band, const RoadFrame& frame) const = 0;
  float MeasureLength();
  void FillMesh(int bandCount, bool isNewMesh);

  std::vector<engine::Vector3> positions;  // of the four points, in the world

 private:
  int GetSamples() const { return std::max(SampleCount, 2); }
  COMPONENT(VavoZaruzCurveMesh, engine::Component)
};

// A wall along one edge of a segment: its face towards the road, its top and its outer face.
class VavoZaruzRoadSideSegment : public VavoZaruzCurveMesh {
 public:
  bool IsLeftSide = true;
  float SideHeight = 1;
  float SideWidth = 1;
  bool UseUpNormals = true;                 // of the top
  bool UseUpNormalsForVertexOffset = true;  // it rises straight up
  bool UseMeshCollider = false;
  engine::Ref<engine::MeshCollider> MeshCollider;

  void CreateMesh(bool forceRecreateMesh);
  void TestCreateMesh() { CreateMesh(true); }

 private:
  Edges GetEdges(int band, const RoadFrame& frame) const override;
  COMPONENT(VavoZaruzRoadSideSegment, VavoZaruzCurveMesh)
};

// One piece of the road. T runs from 0 at its start to 1 at its end.
class VavoZaruzRoadSegment : public VavoZaruzCurveMesh {
 public:
  VavoZaruzRoadSegment() { DrawGizmos = true; }

  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::MeshRenderer> RoadMeshRenderer;
  bool UseSideSegments = true;
  engine::Ref<VavoZaruzRoadSideSegment> LeftSideSegment, RightSideSegment;
  std::vector<engine::Ref<VavoZaruzSegmentLaneSideObjectMono>> LaneList;
  bool DrawGizmoCurveForward = false;
  float MyCurvatureAngle = 0;  // degrees; positive to the left

  engine::Vector3 GetPositionOnSegment(float t);
  engine::Vector3 GetForwardOnSegment(float t) { return GetFrame(t).Forward; }
  float GetTPositionOnSegment(const engine::Vector3& position);  // of the nearest point
  float GetTrackDistanceOnSegment(float t, const engine::Vector3& position);
  float GetTrackDistanceOnSegmentSigned(float t, const engine::Vector3& position);  // positive to the right
  float GetTForDistanceOffset(float t, float length);

  void CreateMesh();
  void CreateAllMeshes();
  void TakeLevelMaterial();
  void GenerateLanes(int segmentIndex, bool isFirstOfTheLastSegments);

  void OnReset() override;
  void OnDrawLines() override;

 private:
  Edges GetEdges(int band, const RoadFrame& frame) const override;
  COMPONENT(VavoZaruzRoadSegment, VavoZaruzCurveMesh)
};
