#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Math/Curve.h"
#include "ZidFramework/Geometry/MeshBuilding.h"

namespace engine {
class PolygonCollider2D;
}
class BezierSegment;

// Fills the area under an outline down to a floor, in the plane of x and y: hills, waves. The outline's points are
// taken as they are, so the object stands at the origin.
class BaseHorizontalMeshGenerator : public KeptMeshGenerator {
 public:
  bool UsePolygonCollider = false;
  engine::Ref<engine::PolygonCollider2D> MyPolygonCollider;
  float MinY = -10;    // height of the floor
  bool UseUVs = true;  // a texture repeats once a unit

  void Generate() override;
  void OnReset() override;

 protected:
  virtual std::vector<engine::Vector2> GeneratePointList_Internal() = 0;
  COMPONENT(BaseHorizontalMeshGenerator, KeptMeshGenerator)
};

class BezierSegmentHorizontalMeshGenerator : public BaseHorizontalMeshGenerator {
 public:
  engine::Ref<::BezierSegment> BezierSegment;

  void OnReset() override;

 protected:
  std::vector<engine::Vector2> GeneratePointList_Internal() override;
  COMPONENT(BezierSegmentHorizontalMeshGenerator, BaseHorizontalMeshGenerator)
};

// An outline drawn by designers as a curve over 0 to 1, with values of 0 to 1.
class AnimationCurveSegment : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;  // the offsets are from here
  engine::Curve Curve;
  int SampleCount = 100;
  float LeftOffsetX = 0;  // where the curve starts and ends
  float RightOffsetX = 10;
  float UpOffsetY = 10;  // where its values are 1 and 0
  float DownOffsetY = 0;
  bool DrawGizmos = true;
  bool DrawGizmoCurveForward = false;
  float GizmoSampleRate = 0.02f;  // step of t; at least 0.001
  float GizmoCurveT = 0;
  engine::Color GizmoCurveColor = engine::Color::Red;

  engine::Vector3 TtoPosition(float t) const;
  std::vector<engine::Vector2> GetPoints() const;

  void OnReset() override;
  void OnDrawLines() override;
  COMPONENT(AnimationCurveSegment, engine::Component)
};

class AnimationCurveHorizontalMeshGenerator : public BaseHorizontalMeshGenerator {
 public:
  engine::Ref<::AnimationCurveSegment> AnimationCurveSegment;

 protected:
  std::vector<engine::Vector2> GeneratePointList_Internal() override;
  COMPONENT(AnimationCurveHorizontalMeshGenerator, BaseHorizontalMeshGenerator)
};
