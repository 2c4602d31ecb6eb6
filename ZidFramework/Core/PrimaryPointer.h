#pragma once

#include <optional>

#include "Engine/Platform/Input.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Callback.h"
#include "ZidFramework/Core/Finding.h"

class GameplayBehaviourInputManagerDraggable;

// The touch by which the game is played: the finger that plays, or the left mouse button. Outside of play there is
// none, and one that came down on the interface is none until it leaves. Who steers, aims or holds does so while it is
// held; who throws, pours or fires does so when it is released, which it is only by the player: a pause, or a call that
// comes in, ends the hold alone.
// Places are pixels from the bottom left. Without a camera the main one looks.
namespace PrimaryPointer {

bool IsPressed();
bool IsHeld();  // in the frame of the press too
bool IsReleased();
int GetHold();  // tells one hold from the next, and from itself before a pause; 0 while nothing is held
inline engine::Vector2 GetPosition() { return engine::Input::GetMousePosition(); }

engine::Ray GetRay(const engine::Ref<engine::Camera>& camera = nullptr);
std::optional<engine::Vector3> GetPointOn(const engine::Plane& plane,
                                          const engine::Ref<engine::Camera>& camera = nullptr);

// What lies under it, and the T that this belongs to.
engine::Hit GetHit(engine::LayerMask layers = engine::Physics::SeenLayers,
                   const engine::Ref<engine::Camera>& camera = nullptr);
template <class T>
engine::Ref<T> Pick(engine::LayerMask layers = engine::Physics::SeenLayers,
                    const engine::Ref<engine::Camera>& camera = nullptr) {
  return OwnerOf<T>(GetHit(layers, camera));
}

}  // namespace PrimaryPointer

// How far the primary pointer was dragged since it was last asked, in frames or in physics steps. A finger that is put
// down somewhere else, or moves in a pause, makes no jump.
class RelativeDrag {
 public:
  engine::Vector2 TakePixels();
  engine::Vector2 TakeScreenWidths();  // on both axes
  void Reset() { _hold = 0; }          // forgets the way so far

 private:
  engine::Vector2 _last;
  int _hold = 0;  // the one that _last belongs to
};

// Until the level ends, and while it is played, each move of a drag is told: sideways, 1 is the screen's width.
void SteerByDrag(const engine::Ref<GameplayBehaviourInputManagerDraggable>& input, engine::Callback<float> steer);
