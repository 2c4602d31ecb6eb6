#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Scene/SceneObject.h"

// One stiff piece of a bending pole.
class BendingPoleSegment : public engine::Component {
 public:
  engine::Ref<engine::Transform> LengthTransform;  // begins at its origin, and is stretched along z
  engine::Ref<engine::Transform> EndTransform;
  engine::Ref<engine::Transform> JointTransform;  // an ornament that keeps its shape; may be none

  void SetLength(float len);
  COMPONENT(BendingPoleSegment, engine::Component)
};

// A pole of equal segments in its root's y-z plane. It bulges upwards in an arc so as to reach from start to end.
class BendingPoleController : public engine::Component {
 public:
  engine::Ref<engine::Transform> SegmentRootTransform, StartTransform, EndTransform;
  engine::Ref<engine::SceneObject> SegmentTemplate;
  int SegmentCount = 20;
  float SegmentLength = 5;
  std::vector<engine::Ref<BendingPoleSegment>> SegmentInstanceList;
  engine::Ref<engine::Transform> EndSegmentTransform;  // where the pole really ends
  engine::Ref<engine::Collider> EndCollider;
  bool DisableAllExceptLastCollider = false;
  bool DisableLastCollider = false;
  int IterationCount = 10;  // of the search for the bend
  float OkError = 0.1f;     // metres that it may miss the end by
  float TotalLength = 0;
  float CurrentlySetAngle = 0;  // degrees from segment to segment
  bool RefreshBendInUpdate = false;
  bool RefreshSetupByStartEndTransformInUpdate = false;
  float GizmoT = 0;

  void Setup();
  void SetupByStartEndTransform();
  void UpdateBendByAngle(float angle);
  float GetAnglePerSegment(const engine::Vector3& s,
                           const engine::Vector3& e);  // leaves the segments as it tried them last
  // 0 is the start, 1 the tip.
  engine::Vector3 GetParametrizedPosition(float t, engine::Ref<engine::Transform>& rotationTransform) const;

  void OnFrame() override;
  void OnDrawLines() override;
  COMPONENT(BendingPoleController, engine::Component)
};

// Rings that slide down a pole and stack up there.
class VuvaVadoredPoleRingController : public engine::Component {
 public:
  struct RingData {
    float CurrentT = 0, FinalT = 0;
    engine::Ref<engine::Transform> RingTransform;
    float StartT = 0, TargetT = 0, TotalLerpTime = 0, CurrentLerpTime = 0;
  };

  engine::Ref<BendingPoleController> PoleController;
  engine::Ref<engine::SceneObject> RingTemplate;
  float DeltaTPerTemplate = 0.2f;   // metres from ring to ring
  float SpawnT = 1;                 // shares of the pole: where a ring appears,
  float StartT = 0.2f;              // and where the first one rests
  float TimeToReachFinalT = 0.25f;  // seconds
  engine::Curve TLerpCurve = engine::Curve::EaseInOut();
  std::vector<RingData> RingDataList;

  void AddRing();
  void OnLateFrame() override;  // after the pole has bent

 private:
  void Place(const RingData& ring) const;
  COMPONENT(VuvaVadoredPoleRingController, engine::Component)
};
