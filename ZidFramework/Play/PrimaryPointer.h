#pragma once

#include <optional>

#include "Engine/Platform/Input.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Callback.h"
#include "ZidFramework/Play/Finding.h"

class GameplayBehaviourInputManagerDraggable;

// The first finger, or the left mouse button, in this frame; over the interface and in every state of the game too.
// Places are pixels from the bottom left. Without a camera the main one looks.
namespace PrimaryPointer {

inline bool IsPressed() { return engine::Input::IsMousePressed(0); }
inline bool IsHeld() { return engine::Input::IsMouseHeld(0); }  // in the frame of the press too
inline bool IsReleased() { return engine::Input::IsMouseReleased(0); }
bool IsPressedInPlay();  // while the level is played, and not on the interface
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
// down somewhere else makes no jump.
class RelativeDrag {
 public:
  engine::Vector2 TakePixels();
  engine::Vector2 TakeScreenWidths();  // on both axes
  void Reset() { _press = 0; }         // forgets the way so far

 private:
  engine::Vector2 _last;
  int _press = 0;  // the one that _last belongs to
};

// Until the level ends, and while it is played, each move of a drag is told: sideways, 1 is the screen's width.
void SteerByDrag(const engine::Ref<GameplayBehaviourInputManagerDraggable>& input, engine::Callback<float> steer);
