/*
 * Turns touches into orders for the boxer, in two ways. The first polls the pointer each frame,
 * keeps a dragging flag and an aim, and raises events when a drag starts and ends; listeners then
 * fetch the aim as a ray. The second listens to a draggable and calls the main controller's player
 * directly.
 */
#include "Games/RizoraVodav/RizoraVodavInput.h"

#include "Engine/Platform/Screen.h"
#include "Games/RizoraVodav/RizoraVodavMainController.h"
#include "Games/RizoraVodav/RizoraVodavPlayerController.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

DESCRIBE(RizoraVodavInputController, FIELDS(OnDragStart, OnDragEnd, AngleLimit, InputPlaneHeight))

void RizoraVodavInputController::OnCreated() { _cameraManager = CameraManager::Instance; }

Ray RizoraVodavInputController::GetCurrentAimRay() const {
  return {GetTransform().GetPosition() + Vector3::Up * InputPlaneHeight, _aimDirection};
}

void RizoraVodavInputController::SetIsDragging(bool value) {
  _isDragging = value;
  (value ? OnDragStart : OnDragEnd).Invoke();
}

void RizoraVodavInputController::OnFrame() {
  if (!_isDragging && !PrimaryPointer::IsPressed()) return;
  const Plane plane(Vector3::Up, Vector3::Up * InputPlaneHeight);
  const std::optional<Vector3> touched = PrimaryPointer::GetPointOn(plane, _cameraManager->Camera);
  // A press without a point on the plane starts no drag. On the last frame, Aim runs before the
  // end event, so that its listeners read the final direction.
  if (!_isDragging) SetIsDragging(touched.has_value());
  if (!_isDragging) return;
  if (touched) Aim(*touched);
  if (!PrimaryPointer::IsHeld()) SetIsDragging(false);
}

void RizoraVodavInputController::Aim(const Vector3& touched) {
  const float across = PrimaryPointer::GetPosition().x / Screen::Width;
  const bool isAhead = touched.z > GetTransform().GetPosition().z;
  // With a limit of 30, a touch ahead at three quarters of the width gives -15 degrees, and the
  // negated sine turns that into x = 0.26, to the right. Behind him the same touch gives +15, to
  // the left.
  const float angle = Lerp(-AngleLimit, AngleLimit, isAhead ? 1 - across : across) * Radians;
  _aimDirection = {-std::sin(angle), 0, std::cos(angle)};
}

DESCRIBE(RizoraVodavInputControllerUpdateable, FIELDS(MainController, InputDraggable, DragScaleX))

void RizoraVodavInputControllerUpdateable::OnCreated() {
  InputDraggable->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDragged});
  InputDraggable->OnDragReleased.AddListener({this, &Self::OnReleased});
}

void RizoraVodavInputControllerUpdateable::OnDragged(const Vector3& way) {
  // The player is looked up on each drag, since Setup of the main controller spawns a new one.
  if (const auto& player = MainController->PlayerInstance)
    player->HorizontalMoveDelta(DragScaleX * way.x / Screen::Width);
}

void RizoraVodavInputControllerUpdateable::OnReleased() {
  const auto& player = MainController->PlayerInstance;
  if (player && GameplayManager::Instance->IsInGameplay()) player->PunchStraight();
}
