#include "ZidFramework/Play/PrimaryPointer.h"

#include "Engine/Interface/Pointer.h"
#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

bool IsPlayersMove() { return GameplayManager::Instance->IsInGameplay() && !IsTouchOfInterface(); }

}  // namespace

bool PrimaryPointer::IsPressed() { return Input::IsMousePressed(0) && IsPlayersMove(); }
bool PrimaryPointer::IsHeld() { return Input::IsMouseHeld(0) && IsPlayersMove(); }
bool PrimaryPointer::IsReleased() { return Input::IsMouseReleased(0) && IsPlayersMove(); }

Ray PrimaryPointer::GetRay(const Ref<Camera>& camera) {
  return (camera ? camera : Camera::GetMain())->ScreenToRay(GetPosition());
}

std::optional<Vector3> PrimaryPointer::GetPointOn(const Plane& plane, const Ref<Camera>& camera) {
  const Ray ray = GetRay(camera);
  if (const std::optional<float> distance = plane.Raycast(ray)) return ray.At(*distance);
  return {};
}

Hit PrimaryPointer::GetHit(LayerMask layers, const Ref<Camera>& camera) {
  return Physics::Raycast(GetRay(camera), Infinity, layers);
}

Vector2 RelativeDrag::TakePixels() {
  // Both only grow, so that the sum tells each touch from the others, and from itself before a pause.
  const int touch =
      PrimaryPointer::IsHeld() ? Input::GetMousePressCount() + GameplayManager::Instance->GetPlayCount() : 0;
  const Vector2 position = PrimaryPointer::GetPosition();
  const Vector2 way = touch != 0 && touch == _touch ? position - _last : Vector2::Zero;
  _touch = touch;
  _last = position;
  return way;
}

Vector2 RelativeDrag::TakeScreenWidths() { return TakePixels() / static_cast<float>(Screen::Width); }

void SteerByDrag(const Ref<GameplayBehaviourInputManagerDraggable>& input, Callback<float> steer) {
  ThisLevel::Listen(input->OnDragChangedDeltaFromLastMove, [steer](const Vector3& way) {
    if (GameplayManager::Instance->IsInGameplay()) steer(way.x / static_cast<float>(Screen::Width));
  });
}
