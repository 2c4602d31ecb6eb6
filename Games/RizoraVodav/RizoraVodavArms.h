#pragma once

#include <optional>

#include "Engine/Math/Quaternion.h"
#include "ZidFramework/Core/SceneEvents.h"

namespace engine {
class LineRenderer;
}
class RizoraVodavHittable;

// An arm that stretches: its fist flies to a point, hits what was aimed at, and comes back. At rest it is disabled.
class RizoraVodavPlayerArmController : public engine::Component {
 public:
  using PositionEvent = SceneEventVector3;

  PositionEvent OnHit;  // only of a hittable
  engine::Ref<engine::Transform> ShoulderTransform;
  engine::Ref<engine::Transform> HandTransform;  // the fist, a child of this object

  const engine::Vector3& GetHandStartPosition() const { return _cachedStartHandPosition; }
  void PunchTarget(const engine::Vector3& targetWorldPosition, const engine::Ref<RizoraVodavHittable>& targetTransform);
  void Retract();

  void OnCreated() override;
  void OnFrame() override;

 private:
  void FlyOut(engine::Vector3 target);
  void FlyBack();

  float _armSpeed = 10;        // metres per second
  float _armReturnSpeed = 20;  // must be above the boxer's speed

  std::optional<engine::Vector3> _targetPosition;
  engine::Ref<RizoraVodavHittable> _targetTransform;
  engine::Vector3 _cachedStartHandPosition;
  engine::Quaternion _cachedStartRotation;
  engine::Vector3 _previousFrameHandPosition;  // in the world, so that the boxer's run doesn't carry the fist along
  COMPONENT(RizoraVodavPlayerArmController, engine::Component)
};

// Draws an arm as a straight line from the shoulder to the fist.
class RizoraVodavPlayerArmVisualController : public engine::Component {
 public:
  static engine::Vector3 GetBezierPoint(const engine::Vector3& p0, const engine::Vector3& p1, const engine::Vector3& p2,
                                        float t);

  void OnLateFrame() override;
  void OnDrawLines() override;

 private:
  engine::Ref<RizoraVodavPlayerArmController> _arm;
  int _pointCount = 2;
  engine::Ref<engine::LineRenderer> _lineRenderer;  // in this object's space
  engine::Ref<engine::Transform> _controlPoint;     // only marked for designers
  COMPONENT(RizoraVodavPlayerArmVisualController, engine::Component)
};
