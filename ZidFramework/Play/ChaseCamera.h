#pragma once

#include "Engine/Scene/SceneObject.h"

// On a camera: follows from behind and above in physics steps, swings round with its target, and shakes.
class ChaseCameraBase : public engine::Component {
 public:
  float HeightOffset = 2;  // metres above the target that it looks at

  const engine::Ref<engine::Transform>& GetFollowTarget() const { return _followTarget; }
  void SetFollowTarget(const engine::Ref<engine::Transform>& target) { _followTarget = target; }
  void SetFollowTarget(const engine::Ref<engine::Transform>& target, float heightOffset);
  void ClearFollowTarget() { _followTarget = nullptr; }
  void Shake(float strength, float duration);  // metres, seconds

  void OnPhysicsStep() override;
  void OnDisabled() override { StopAllRoutines(); }

 protected:
  void JumpToTarget();
  void Place(const engine::Vector3& lookAtPoint, float rotation);

  engine::Vector3 _lookAtPoint;
  float _rotation = 0;  // degrees about the vertical

 private:
  engine::Ref<engine::Transform> _followTarget;
  bool _autoRotate = true;     // turns with the target
  float _tilt = 20;            // degrees downwards
  float _distance = 5;         // metres
  float _followSmoothing = 9;  // physics steps that it lags
  float _rotationSmoothing = 9;

  engine::Vector3 _desiredLookAtPoint;
  engine::Vector3 _lookAtPointVelocity;
  float _rotationVelocity = 0;
  COMPONENT(ChaseCameraBase, engine::Component)
};
