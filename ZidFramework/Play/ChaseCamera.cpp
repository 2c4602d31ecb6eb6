/*
 * Eases a point towards the target and hangs the camera behind it at a fixed tilt and distance.
 * Each physics step updates the wanted point, then the smoothed point and heading, and lets Place
 * derive the camera's whole pose from them. JumpToTarget skips the easing.
 */
#include "ZidFramework/Play/ChaseCamera.h"

#include "ZidFramework/Core/Overloads.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(ChaseCameraBase,
         FIELDS(_followTarget, HeightOffset, _autoRotate, _rotation, _tilt, _distance, _followSmoothing,
                _rotationSmoothing),
         OVERLOAD(SetFollowTarget, const Ref<Transform>&), OVERLOAD(SetFollowTarget, const Ref<Transform>&, float),
         OPERATIONS(ClearFollowTarget, Shake))

void ChaseCameraBase::SetFollowTarget(const Ref<Transform>& target, float heightOffset) {
  _followTarget = target;
  HeightOffset = heightOffset;
}

void ChaseCameraBase::JumpToTarget() {
  if (!_followTarget) return;
  _lookAtPoint = _desiredLookAtPoint = _followTarget->GetPosition() + Vector3::Up * HeightOffset;
  // Left over speed would make the camera drift off in the steps after the jump.
  _lookAtPointVelocity = {};
  if (_autoRotate) _rotation = _followTarget->GetEuler().y;
  _rotationVelocity = 0;
  Place(_lookAtPoint, _rotation);
}

void ChaseCameraBase::OnPhysicsStep() {
  const float step = Time::PhysicsStep;
  // Once the target is cleared, the last wanted point stands and the camera comes to rest there.
  if (_followTarget) _desiredLookAtPoint = _followTarget->GetPosition() + Vector3::Up * HeightOffset;
  // The smoothing time is counted in steps: 9 steps of 0.02 s are 0.18 s.
  _lookAtPoint = SmoothDamp(_lookAtPoint, _desiredLookAtPoint, _lookAtPointVelocity, step * _followSmoothing, step);
  if (_autoRotate && _followTarget)
    _rotation =
        SmoothDampAngle(_rotation, _followTarget->GetEuler().y, _rotationVelocity, step * _rotationSmoothing, step);
  Place(_lookAtPoint, _rotation);
}

void ChaseCameraBase::Place(const Vector3& lookAtPoint, float rotation) {
  const Quaternion view = Quaternion::Euler(_tilt, rotation, 0);
  // At rotation 0, a tilt of 20 degrees and a distance of 5 put the camera 1.71 above the point
  // and 4.70 behind it.
  GetTransform().SetPositionAndRotation(lookAtPoint + view * Vector3(0, 0, -_distance), view);
}

void ChaseCameraBase::Shake(float strength, float duration) {
  StopAllRoutines();
  StartRoutine(Jitter(&GetTransform(), GetTransform().GetLocalPosition(), strength, duration));
}
