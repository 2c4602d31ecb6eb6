/*
 * Turns the raw mouse and finger state into one pointer that counts only in play, and measures
 * drags with it. The press, hold and release queries all pass through IsPlayersMove, while
 * position, ray and hit can be asked at any time. RelativeDrag compares GetHold between its calls
 * to know whether two positions belong together.
 */
#include "ZidFramework/Core/PrimaryPointer.h"

#include "Engine/Interface/Pointer.h"
#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

// Things to draw on or to turn are also used where there are no levels.
bool IsPlayersMove() {
  // Without a manager, play is taken to be on; a touch of the interface is ruled out either way.
  const Ref<GameplayManager> manager = GameplayManager::Instance;
  return (!manager || manager->IsInGameplay()) && !IsTouchOfInterface();
}

}  // namespace

bool PrimaryPointer::IsPressed() { return Input::IsMousePressed(0) && IsPlayersMove(); }
bool PrimaryPointer::IsHeld() { return Input::IsMouseHeld(0) && IsPlayersMove(); }
// The mouse release alone isn't enough: the finger's phase must be Ended, so a touch broken off in
// another phase throws or fires nothing.
bool PrimaryPointer::IsReleased() {
  return Input::IsMouseReleased(0) && Input::GetPlayingFinger()->Phase == FingerPhase::Ended && IsPlayersMove();
}

int PrimaryPointer::GetHold() {
  if (!IsHeld()) return 0;
  const Ref<GameplayManager> manager = GameplayManager::Instance;
  // With 4 presses and 2 plays the hold is 6; a third play under the same finger makes it 7, a new
  // hold.
  return Input::GetMousePressCount() + (manager ? manager->GetPlayCount() : 0);  // both only grow
}

Ray PrimaryPointer::GetRay(const Ref<Camera>& camera) {
  return (camera ? camera : Camera::GetMain())->ScreenToRay(GetPosition());
}

std::optional<Vector3> PrimaryPointer::GetPointOn(const Plane& plane, const Ref<Camera>& camera) {
  // Nothing comes back where the ray misses the plane.
  const Ray ray = GetRay(camera);
  if (const std::optional<float> distance = plane.Raycast(ray)) return ray.At(*distance);
  return {};
}

Hit PrimaryPointer::GetHit(LayerMask layers, const Ref<Camera>& camera) {
  return Physics::Raycast(GetRay(camera), Infinity, layers);
}

Vector2 RelativeDrag::TakePixels() {
  const int hold = PrimaryPointer::GetHold();
  const Vector2 position = PrimaryPointer::GetPosition();
  // The first call of a hold gives zero and only notes the place; from (100, 50) to (130, 50) the
  // next gives (30, 0). Two holds of 0 are equal too, so 0 is ruled out, or an unpressed mouse
  // would drag.
  const Vector2 way = hold != 0 && hold == _hold ? position - _last : Vector2::Zero;
  _hold = hold;
  _last = position;
  return way;
}

// Both axes are divided by the width, which keeps the direction: 270 pixels of 1080 are 0.25.
Vector2 RelativeDrag::TakeScreenWidths() { return TakePixels() / static_cast<float>(Screen::Width); }

void SteerByDrag(const Ref<GameplayBehaviourInputManagerDraggable>& input, Callback<float> steer) {
  // steer is captured by value, as it is called long after this function has returned.
  ThisLevel::Listen(input->OnDragChangedDeltaFromLastMove, [steer](const Vector3& way) {
    if (GameplayManager::Instance->IsInGameplay()) steer(way.x / static_cast<float>(Screen::Width));
  });
}
