#pragma once

#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"

namespace engine {

// What a component learns when a finger or the mouse does something to its object. It is told by its hooks
// (OnPointerDown, OnPointerUp, OnPointerClick, ...), which reach
// - what lies in front on the canvases, and from there the nearest ancestor that has such a hook, all its components;
// - where no canvas takes the pointer, the nearest object with a collider under it, in the same way.
// Up comes to whoever got down, wherever the finger is by then. A click is down and up over the same thing.
//
// Each finger presses what it comes down on, at once, and nothing else until it leaves. But who hears neither up nor
// click can only follow the finger that plays: another one that comes down there presses it once it plays itself.
struct PointerEvent {
  int Finger = 0;           // Finger::Id; 0 is the mouse too
  Vector2 Position;         // pixels from the bottom left
  Vector2 PressedPosition;  // where it went down
  Vector2 Delta;            // since the last frame
  Ref<SceneObject> Object;  // in front under the pointer
  RECORD(PointerEvent)
};

// Whether an interface element is under the pointer: in this frame, or, for a finger that just left, where it left.
bool IsPointerOverInterface();            // under the finger that plays, or the mouse
bool IsPointerOverInterface(int finger);  // by Finger::Id
// Whether it came down on an interface element. Such a touch is none of the game's until it ends, wherever it goes.
bool IsTouchOfInterface();  // the finger that plays, or the mouse
// The front element that takes the pointer at a place on the screen; none if no canvas has one there.
Ref<SceneObject> FindInterfaceAt(const Vector2& screenPoint);

enum class PointerEventKind { Down, Up, Click, DragBegin, Drag, DragEnd, Enter, Exit };

struct PointerTrigger {
  PointerEventKind Kind = PointerEventKind::Down;
  SceneEventOf<const PointerEvent&> Calls;
  RECORD(PointerTrigger)
};

// Lets designers and code bind calls to what the pointer does to an object.
//
//   EventTrigger: { Triggers: [ { Kind: Down, Calls: [ { target: Car, call: Brake } ] } ] }
class EventTrigger : public Component {
 public:
  std::vector<PointerTrigger> Triggers;

  void Add(PointerEventKind kind, Callback<const PointerEvent&> listener);
  bool Hears(PointerEventKind kind) const;

  COMPONENT(EventTrigger, Component)

  void OnPointerDown(const PointerEvent& event) override { Invoke(PointerEventKind::Down, event); }
  void OnPointerUp(const PointerEvent& event) override { Invoke(PointerEventKind::Up, event); }
  void OnPointerClick(const PointerEvent& event) override { Invoke(PointerEventKind::Click, event); }
  void OnPointerDragBegin(const PointerEvent& event) override { Invoke(PointerEventKind::DragBegin, event); }
  void OnPointerDrag(const PointerEvent& event) override { Invoke(PointerEventKind::Drag, event); }
  void OnPointerDragEnd(const PointerEvent& event) override { Invoke(PointerEventKind::DragEnd, event); }
  void OnPointerEnter(const PointerEvent& event) override { Invoke(PointerEventKind::Enter, event); }
  void OnPointerExit(const PointerEvent& event) override { Invoke(PointerEventKind::Exit, event); }

 private:
  void Invoke(PointerEventKind kind, const PointerEvent& event);
};

}  // namespace engine
