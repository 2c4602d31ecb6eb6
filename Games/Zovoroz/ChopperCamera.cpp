/*
 * Carries the chase camera and fades its colours. In each physics step the pivot eases towards the
 * target and its heading, turned further by the angles that drags leave in _rotation, and the
 * camera is set _distance behind it. A blocked view shortens _distance. The saturation script
 * keeps one amount, which is either set directly or raised by a routine, and hands it to the
 * material for each picture.
 */
#include "Games/Zovoroz/ChopperCamera.h"

#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Painting.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(ChopperCameraController,
         FIELDS(OnDistanceChanged, _lerpSpeed, _rotationOffset, _target, _dragManager, _zoomSpeed, _cameraTransform,
                _distance, _minMaxDistance, _rotationMultiplication, _xyMaxAngles),
         OPERATIONS(SetRotationStopped, ChangeDistance, ReduceDistance))
DESCRIBE(ChopperCameraSaturationScript, FIELDS(_saturationAmount, _desaturizerMaterial, _saturationLerpTimer),
         OPERATIONS(SetSaturationAmount, LerpBackSaturation))

void ChopperCameraController::OnFirstFrame() {
  _dragManager->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::DragRotation});
}

// Jumps to the new target instead of easing there, and forgets earlier drags. Without a target the
// pivot stays where it is.
void ChopperCameraController::SetTarget(const Ref<Transform>& target) {
  _target = target;
  if (target) GetTransform().SetPosition(target->GetPosition());
  _rotation = _rotationOffset;
}

void ChopperCameraController::DragRotation(const Vector3& delta) {
  if (_isRotationStopped) return;
  // Measured in shares of the screen, so resolution doesn't matter: 100 pixels of 1000 at a
  // multiplication of 180 turn it by 18 degrees.
  const Vector2 turn = Vector2(delta.x / Screen::Width, delta.y / Screen::Height) * _rotationMultiplication;
  _rotation = {Clamp(_rotation.x - turn.y, -_xyMaxAngles.x, _xyMaxAngles.x),
               Clamp(_rotation.y + turn.x, -_xyMaxAngles.y, _xyMaxAngles.y), 0};
}

void ChopperCameraController::OnPhysicsStep() {
  if (_target) {
    Transform& pivot = GetTransform();
    const float share = _lerpSpeed * Time::Step;
    // Takes just the yaw from the target, so the view doesn't tip when the helicopter pitches or
    // rolls.
    const Quaternion view = Quaternion::Euler(_rotation + Vector3::Up * _target->GetEuler().y);
    pivot.SetPositionAndRotation(Lerp(pivot.GetPosition(), _target->GetPosition(), share),
                                 Slerp(pivot.GetRotation(), view, share));
    if (IsObstructed()) ReduceDistance();
  }
  // Done without a target too, so that ChangeDistance() still shows.
  _cameraTransform->SetLocalPosition({0, 0, -_distance});
}

// Needs a target, which OnPhysicsStep() has checked. It looks along the line both ways, and one
// blocked way is enough.
bool ChopperCameraController::IsObstructed() const {
  const auto isBlocked = [this](const Vector3& from, const Vector3& to) {
    const Hit hit = Physics::Raycast({from, (to - from).Normalized()}, _distance);
    // The target's own collider doesn't count as an obstacle. The comparison is with its very
    // transform, so a collider on a child of it does count.
    return hit && &hit.Collider->GetTransform() != _target.Get();
  };
  const Vector3 camera = _cameraTransform->GetPosition(), target = _target->GetPosition();
  return isBlocked(camera, target) || isBlocked(target, camera);
}

void ChopperCameraController::ReduceDistance() {
  // At 5 metres per second and a step of 0.02 this takes off 0.1 metres, down to the lower limit.
  // Listeners get 0 at the nearest distance and 1 at the farthest.
  _distance = Clamp(_distance - _zoomSpeed * Time::PhysicsStep, _minMaxDistance.x, _minMaxDistance.y);
  OnDistanceChanged.Invoke(InverseLerp(_minMaxDistance.x, _minMaxDistance.y, _distance));
}

void ChopperCameraController::OnDrawLines() {
  if (_target) Lines::Keep(_cameraTransform->GetPosition(), _target->GetPosition(), Color::Green);
}

void ChopperCameraSaturationScript::SetSaturationAmount(float value) {
  // A return still under way would overwrite the new value in its next step.
  StopRoutine(_lerpBackCoroutine);
  _saturationAmount = Clamp01(value);
}

void ChopperCameraSaturationScript::LerpBackSaturation() {
  StopRoutine(_lerpBackCoroutine);
  _lerpBackCoroutine = StartRoutine(SaturationLerp());
}

Routine ChopperCameraSaturationScript::SaturationLerp() {
  // Starts at the time that fits the present amount: from 0.25 with a timer of 4 it begins at
  // second 1 and takes 3 more. A timer of 0 skips the loop and so the division.
  for (float t = _saturationAmount * _saturationLerpTimer; t < _saturationLerpTimer; t += Time::Step) {
    _saturationAmount = t / _saturationLerpTimer;
    co_await NextFrame();
  }
  // The loop stops short of the full time, so the last bit is set here.
  _saturationAmount = 1;
}

void ChopperCameraSaturationScript::OnImageEffect(RenderTexture& source, RenderTexture& target) {
  if (_desaturizerMaterial) _desaturizerMaterial->SetFloat("_SaturationRange", _saturationAmount);
  Blit(&source, &target, _desaturizerMaterial);
}
