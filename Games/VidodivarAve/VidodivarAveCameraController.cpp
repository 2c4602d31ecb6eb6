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
  _lookAtPointBefore = _lookAtPoint;
  _rotationBefore = _rotation;
  Place(_lookAtPoint, _rotation);
}

void VidodivarAveCameraController::OnPhysicsStep() {
  const float step = Time::PhysicsStep;
  _lookAtPointBefore = _lookAtPoint;
  _rotationBefore = _rotation;
  _stepTime = Time::Now;
  if (_followTarget) _desiredLookAtPoint = _followTarget->GetPosition() + Vector3::Up * HeightOffset;
  _lookAtPoint =
      SmoothDamp(_lookAtPoint, _desiredLookAtPoint, _lookAtPointVelocityTracker, step * _followSmoothing, step);
  if (_autoRotate && _followTarget)
    _rotation = SmoothDampAngle(_rotation, _followTarget->GetEuler().y, _rotationVelocityTracker,
                                step * _rotationSmoothing, step);
  Place(_lookAtPoint, _rotation);
}

// Frames and physics steps don't keep time with each other, so it glides from step to step as the bomb's body does.
void VidodivarAveCameraController::OnFrame() {
  const float share = static_cast<float>(Time::Now - _stepTime) / Time::PhysicsStep;
  Place(Lerp(_lookAtPointBefore, _lookAtPoint, share), LerpAngle(_rotationBefore, _rotation, share));
}

void VidodivarAveCameraController::Place(const Vector3& lookAtPoint, float rotation) {
  const Quaternion turn = Quaternion::Euler(_tilt, rotation, 0);
  GetTransform().SetPositionAndRotation(lookAtPoint + turn * Vector3(0, 0, -_distance), turn);
}

void VidodivarAveCameraController::Shake(float strength, float duration) {
  ThisLevel::Rerun(_shakeCoroutine, this,
                   Jitter(&GetTransform(), GetTransform().GetLocalPosition(), strength, duration));
}
