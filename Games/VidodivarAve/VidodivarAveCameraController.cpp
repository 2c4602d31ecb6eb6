#include "Games/VidodivarAve/VidodivarAveCameraController.h"

#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(VidodivarAveCameraController, FIELDS(_followTarget, HeightOffset, _autoRotate, _rotation, _tilt, _distance,
                                              _followSmoothing, _rotationSmoothing))

void VidodivarAveCameraController::SetFollowTarget(const Ref<Transform>& target, float heightOffset) {
  _followTarget = target;
  HeightOffset = heightOffset;
}

// It begins at its target, and doesn't fly there from where the last level ended.
void VidodivarAveCameraController::OnEnabled() {
  if (!_followTarget) return;
  _lookAtPoint = _desiredLookAtPoint = _followTarget->GetPosition() + Vector3::Up * HeightOffset;
  _lookAtPointVelocityTracker = {};
  if (_autoRotate) _rotation = _followTarget->GetEuler().y;
  _rotationVelocityTracker = 0;
  Place();
}

void VidodivarAveCameraController::OnPhysicsStep() {
  const float step = Time::PhysicsStep;
  if (_followTarget) _desiredLookAtPoint = _followTarget->GetPosition() + Vector3::Up * HeightOffset;
  _lookAtPoint =
      SmoothDamp(_lookAtPoint, _desiredLookAtPoint, _lookAtPointVelocityTracker, step * _followSmoothing, step);
  if (_autoRotate && _followTarget)
    _rotation = SmoothDampAngle(_rotation, _followTarget->GetEuler().y, _rotationVelocityTracker,
                                step * _rotationSmoothing, step);
  Place();
}

void VidodivarAveCameraController::Place() {
  const Quaternion rotation = Quaternion::Euler(_tilt, _rotation, 0);
  GetTransform().SetPositionAndRotation(_lookAtPoint + rotation * Vector3(0, 0, -_distance), rotation);
}

void VidodivarAveCameraController::Shake(float strength, float duration) {
  ThisLevel::Rerun(_shakeCoroutine, this,
                   Jitter(&GetTransform(), GetTransform().GetLocalPosition(), strength, duration));
}
