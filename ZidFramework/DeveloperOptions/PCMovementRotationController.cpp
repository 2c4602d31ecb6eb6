/*
 * Moves and turns the target in each frame by the held keys and the mouse. OnFrame calls Look
 * first, so that the step already follows the new direction.
 */
#include "ZidFramework/DeveloperOptions/PCMovementRotationController.h"

#include "Engine/Platform/Input.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(PCMovementRotationController,
         FIELDS(TargetTransform, RightClickMustBeDown, MainSpeed, ShiftAdd, MaxShift, CamSensitivity))

void PCMovementRotationController::OnReset() {
  if (!TargetTransform) TargetTransform = &GetTransform();
}

void PCMovementRotationController::Look() {
  // Noted in every frame, even without turning, so that a press doesn't start with the way the
  // pointer made before it.
  const Vector2 way = Input::GetMousePosition() - std::exchange(_lastMousePosition, Input::GetMousePosition());
  if (!RightClickMustBeDown || !Input::IsMouseHeld(1) || Input::IsMousePressed(1)) return;
  const Vector3 angles = TargetTransform->GetEuler();
  TargetTransform->SetEuler({angles.x - way.y * CamSensitivity, angles.y + way.x * CamSensitivity, 0});
}

void PCMovementRotationController::OnFrame() {
  Look();
  const auto axis = [](KeyCode less, KeyCode more) -> float { return Input::IsKeyHeld(more) - Input::IsKeyHeld(less); };
  Vector3 velocity(axis(KeyCode::A, KeyCode::D), axis(KeyCode::Q, KeyCode::E), axis(KeyCode::S, KeyCode::W));
  if (Input::IsKeyHeld(KeyCode::LeftShift)) {
    // The time starts from 1: with ShiftAdd 25 and MaxShift 100, the speed begins just above 25
    // and reaches 100 after 3 seconds.
    _totalShiftTime += Time::Step;
    velocity = velocity * Clamp(_totalShiftTime * ShiftAdd, -MaxShift, MaxShift);
  } else {
    _totalShiftTime = Clamp(_totalShiftTime / 2, 1.f, 1000.f);
    velocity = velocity * MainSpeed;
  }
  Vector3 way = TargetTransform->GetRotation() * velocity * Time::Step;
  // Cleared after the rotation, so it is the height in the world that stays.
  if (Input::IsKeyHeld(KeyCode::Space)) way.y = 0;
  TargetTransform->SetPosition(TargetTransform->GetPosition() + way);
}
