#include "Games/VidodivarAve/VidodivarAveCameraController.h"

#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(VidodivarAveCameraController)

// It begins at its target, and doesn't fly there from where the last level ended.
void VidodivarAveCameraController::OnEnabled() {
  JumpToTarget();
  _lookAtPointBefore = _lookAtPoint;
  _rotationBefore = _rotation;
}

void VidodivarAveCameraController::OnPhysicsStep() {
  _lookAtPointBefore = _lookAtPoint;
  _rotationBefore = _rotation;
  _stepTime = Time::Now;
  Super::OnPhysicsStep();
}

// Frames and physics steps don't keep time with each other, so it glides from step to step as the bomb's body does.
void VidodivarAveCameraController::OnFrame() {
  const float share = static_cast<float>(Time::Now - _stepTime) / Time::PhysicsStep;
  Place(Lerp(_lookAtPointBefore, _lookAtPoint, share), LerpAngle(_rotationBefore, _rotation, share));
}
