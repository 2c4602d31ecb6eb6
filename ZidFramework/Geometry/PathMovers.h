#pragma once

#include "Engine/Math/Quaternion.h"
#include "ZidFramework/Geometry/BezierRoad.h"

// Receives where a path mover wants it, in the world, and decides how it gets there.
class AbstractMovementControllable : public engine::Component {
 public:
  virtual void SetPosition(const engine::Vector3& position) = 0;
  virtual void SetRotation(const engine::Quaternion& rotation) = 0;
  COMPONENT(AbstractMovementControllable, engine::Component)
};

// A path of straight pieces through transforms, as they stood when its length was last calculated.
class LinearPathSampler : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Transform>> TransformList;
  bool CanDrawGizmos = true;
  bool CanDrawGizmosAlways = false;  // for authoring tools
  engine::Color GizmoColor = engine::Color::Yellow;
  float GizmoRadius = 0.5f;
  float GizmoT = 0;  // 0 to 1 of the length
  float TotalLength = 0;
  std::vector<float> LengthPerSegmentList;
  std::vector<engine::Vector3> PositionsPerPointList;

  void CalculateLength();
  // Beyond the end: the end, looking along the last piece.
  void GetPositionForwardFromLength(float pathLength, engine::Vector3& position, engine::Vector3& forward) const;
  void GetPositionForwardFromT(float t, engine::Vector3& position, engine::Vector3& forward) const;

  void OnDrawLines() override;
  COMPONENT(LinearPathSampler, engine::Component)
};

// Moves a controllable along a path of straight pieces.
class LinearPathController : public engine::Component {
 public:
  engine::Ref<::LinearPathSampler> LinearPathSampler;
  engine::Ref<AbstractMovementControllable> Controllable;
  float UnitSpeed = 5;  // units per second
  bool CanUpdate = false;
  float TSpeed = 0.1f;  // of the path per second
  float TSpeedFactor = 1;
  float TCurrent = 0;

  void Setup();  // from the start
  void SetTSpeedFactor(float t) { TSpeedFactor = t; }

  void OnFrame() override;

 private:
  void Place();
  COMPONENT(LinearPathController, engine::Component)
};

// Moves a controllable along a road, with an offset to the side.
class CurveAlignedMovementController : public engine::Component {
 public:
  enum class UpdateModeType {
    TSpeed,             // even in t, as fast as TSpeed says
    TDistance,          // even in t, as fast as UnitSpeed says
    PresampledDistance  // even on the ground
  };

  engine::Ref<BezierSegment3DMeshGenerator> MeshGenerator;
  engine::Ref<AbstractMovementControllable> Controllable;
  float XDeltaFactor = 2;  // units sideways per unit of input
  engine::Vector2 XLimits{-2.5f, 2.5f};
  float UnitSpeed = 10;  // units per second
  bool CanUpdate = false;
  UpdateModeType UpdateMode = UpdateModeType::PresampledDistance;
  float TSpeed = 0.1f;  // of the road per second; set by Setup
  float TSpeedFactor = 1;
  float XCurrent = 0;
  float TCurrent = 0;
  float YCurrent = 0;  // above the road
  float DistanceCurrent = 0;
  int SampleCount = 100;  // of the road, to find distances

  void Setup();  // from the start
  void SetTSpeedFactor(float t) { TSpeedFactor = t; }
  void MoveDeltaXLocal(float xDelta);

  void OnFrame() override;

 private:
  void Advance();
  void Place();

  RoadDistances _tLengthList;
  COMPONENT(CurveAlignedMovementController, engine::Component)
};
