/*
 * Eases a camera rig towards a wanted view. Aim only stores the goal, and each late frame moves
 * the offset, the distance and the rotation one limited step closer. Snap takes the same step with
 * limits wide enough to arrive at once, while DoReset merely aims at the view kept by OnCreated.
 */
#include "Games/RozoVaduZove/RozoVaduZoveCamera.h"

#include "Engine/Scene/SceneObject.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(RozoVaduZoveCameraController,
         FIELDS(CameraRootTransform, Camera, Target, RotationSpeed, MoveSpeed, TargetRotation, PositionOffset,
                TargetCameraDistance),
         OPERATIONS(DoReset, Snap))

void RozoVaduZoveCameraController::OnCreated() {
  _originalCameraDistance = TargetCameraDistance;
  _originalPosition = _currentOffset = PositionOffset;
  _originalRotation = TargetRotation;
  _cameraTransform = &Camera->GetTransform();
  // Kept from the start, so the target's x never reaches the root; only the offset can move it
  // sideways.
  _rootX = CameraRootTransform->GetPosition().x;
}

void RozoVaduZoveCameraController::Aim(const Vector3& rotation, const Vector3& offset, float distance) {
  TargetRotation = rotation;
  PositionOffset = offset;
  TargetCameraDistance = distance;
}

// At 30 metres a second, a step of 0.02 seconds allows 0.6 metres.
void RozoVaduZoveCameraController::OnLateFrame() { Approach(Time::Step * MoveSpeed, Time::Step * RotationSpeed); }

void RozoVaduZoveCameraController::Approach(float metres, float degrees) {
  // Without a target only the rotation goes on easing.
  if (Target) {
    _currentOffset = MoveTowards(_currentOffset, PositionOffset, metres);
    const Vector3 target = Target->GetPosition(), place = _cameraTransform->GetLocalPosition();
    CameraRootTransform->SetPosition(Vector3(_rootX, target.y, target.z) + _currentOffset);
    _cameraTransform->SetLocalPosition({place.x, place.y, MoveTowards(place.z, -TargetCameraDistance, metres)});
  }
  CameraRootTransform->SetRotation(
      RotateTowards(CameraRootTransform->GetRotation(), Quaternion::Euler(TargetRotation), degrees));
}
