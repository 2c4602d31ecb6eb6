#pragma once

#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/Singleton.h"

// On the camera: follows from behind and above, swings round corners, and shakes.
class VidodivarAveCameraController : public engine::Component {
 public:
  inline static Singleton<VidodivarAveCameraController> Instance;

  float HeightOffset = 2;  // metres above the target that it looks at

  const engine::Ref<engine::Transform>& GetFollowTarget() const { return _followTarget; }
  void SetFollowTarget(const engine::Ref<engine::Transform>& target) { _followTarget = target; }
  void SetFollowTarget(const engine::Ref<engine::Transform>& target, float heightOffset);
  void ClearFollowTarget() { _followTarget = nullptr; }
  void Shake(float strength, float duration);

  void OnCreated() override { Instance = this; }
  void OnEnabled() override;
  void OnPhysicsStep() override;
  void OnFrame() override;
  void OnDisabled() override { StopAllRoutines(); }

 private:
  void Place(const engine::Vector3& lookAtPoint, float rotation);

  engine::Ref<engine::Transform> _followTarget;
  bool _autoRotate = true;     // turns with the target
  float _rotation = 0;         // degrees about the vertical
  float _tilt = 20;            // degrees downwards
  float _distance = 5;         // metres
  float _followSmoothing = 9;  // both in physics steps
  float _rotationSmoothing = 9;

  engine::Vector3 _lookAtPoint;
  engine::Vector3 _desiredLookAtPoint;
  engine::Vector3 _lookAtPointVelocityTracker;
  float _rotationVelocityTracker = 0;
  engine::Vector3 _lookAtPointBefore;  // these two: before the last physics step
  float _rotationBefore = 0;
  double _stepTime = 0;  // of that step
  engine::RoutineHandle _shakeCoroutine;
  COMPONENT(VidodivarAveCameraController, engine::Component)
};
