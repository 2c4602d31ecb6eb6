/*
 * Turns fingers and the mouse into pointer events for components. SendPointerEvents keeps a
 * Pointer for each finger and one for the hovering mouse, and looks up what lies under each,
 * interface before world. A finger first chooses its objects in ComeDown, then goes through Press,
 * Drag and Release, each of which tells the nearest object upwards that hears the event. Listeners
 * may change almost anything, so state is written and copied before they are called. The questions
 * about interface and touches answer from what the last SendPointerEvents left.
 */
#include "Engine/Interface/Pointer.h"

#include <algorithm>

#include "Engine/Interface/CanvasWalk.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Input.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/World.h"

namespace engine {

DESCRIBE(PointerEvent, FIELDS(Finger, Position, PressedPosition, Delta, Object))
DESCRIBE(PointerTrigger, FIELDS(Kind, Calls))
DESCRIBE(EventTrigger, FIELDS(Triggers))

void EventTrigger::Add(PointerEventKind kind, Callback<const PointerEvent&> listener) {
  // Listeners of one kind share a trigger; a new one is made only for the first.
  auto trigger = std::find_if(Triggers.begin(), Triggers.end(), [&](const auto& each) { return each.Kind == kind; });
  if (trigger == Triggers.end()) {
    trigger = Triggers.emplace(Triggers.end());
    trigger->Kind = kind;
  }
  trigger->Calls.AddListener(std::move(listener));
}

bool EventTrigger::Hears(PointerEventKind kind) const {
  return std::any_of(Triggers.begin(), Triggers.end(), [&](const auto& trigger) { return trigger.Kind == kind; });
}

void EventTrigger::Invoke(PointerEventKind kind, const PointerEvent& event) {
  // Goes by index, since an iterator would not survive a listener that adds triggers.
  for (std::size_t i = 0; i < Triggers.size(); ++i) {
    if (Triggers[i].Kind != kind) continue;
    const SceneEventOf<const PointerEvent&> calls = Triggers[i].Calls;  // a listener may add triggers
    calls.Invoke(event);
  }
}

namespace {

struct Kind {
  Hook hook;
  void (Component::*call)(const PointerEvent&);
};
// Indexed by PointerEventKind, so the rows must keep its order. The three drag calls share a hook,
// as do enter and exit, so whoever hears the first of them hears the others.
constexpr Kind kKinds[] = {
    {kPointerDownHook, &Component::OnPointerDown},   {kPointerUpHook, &Component::OnPointerUp},
    {kPointerClickHook, &Component::OnPointerClick}, {kPointerDragHook, &Component::OnPointerDragBegin},
    {kPointerDragHook, &Component::OnPointerDrag},   {kPointerDragHook, &Component::OnPointerDragEnd},
    {kPointerEnterHook, &Component::OnPointerEnter}, {kPointerEnterHook, &Component::OnPointerExit},
};

bool Hears(const Component& component, PointerEventKind kind) {
  const Type& type = component.GetType();
  if (!(type.hooks & kKinds[static_cast<int>(kind)].hook) || !component.IsRunning()) return false;
  // Triggers that don't ask for this kind leave it to the objects above.
  return !type.Is(EventTrigger::Describe()) || static_cast<const EventTrigger&>(component).Hears(kind);
}

// The object itself or the nearest above it with a component that hears this.
Ref<SceneObject> FindHearer(const Ref<SceneObject>& object, PointerEventKind kind) {
  if (!object) return nullptr;
  // Begins with the object itself, so a button hears what happens on a picture beneath it in the
  // tree.
  for (const Transform* at = &object->GetTransform(); at; at = at->GetParent().Get())
    for (const Component* component : at->GetObject().GetComponents())
      if (Hears(*component, kind)) return &at->GetObject();
  return nullptr;
}

void Tell(const Ref<SceneObject>& object, PointerEventKind kind, const PointerEvent& event) {
  // Tells every component of the object that hears this, not just the first. The object and its
  // count are checked again each round, because a call may have changed them.
  for (std::size_t i = 0; object && i < object->GetComponents().size(); ++i) {
    Component& component = *object->GetComponents()[i];
    if (Hears(component, kind))
      World::Guard(component, [&] { (component.*kKinds[static_cast<int>(kind)].call)(event); });
  }
}

Ref<SceneObject> FindOnCanvases(const Camera* camera, const Vector2& point) {
  static std::vector<Canvas*> canvases;
  static std::vector<SeenGraphic> seen;
  FindCanvases(camera, canvases);
  // Both lists are searched from their ends, so the last graphic of the last canvas that holds the
  // point wins.
  for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
    seen.clear();
    FindSeenGraphics(**canvas, seen);
    for (auto each = seen.rbegin(); each != seen.rend(); ++each) {
      // A graphic can't be hit where its clip cuts it off, even if its rectangle reaches there.
      if (!each->takesPointer || (each->clip && !each->clip->Contains(point))) continue;
      if (each->graphic->GetRectangle().Contains(point)) return &each->graphic->GetObject();
    }
  }
  return nullptr;
}

// Cameras from the front one to the back one, as far as they show something on the screen there.
template <class Look>
Ref<SceneObject> FindThroughCameras(const Vector2& point, const Look& look) {
  const std::vector<Camera*>& cameras = Camera::GetAll();
  for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
    if ((*camera)->Target || !(*camera)->GetPixelRect().Contains(point)) continue;
    if (const Ref<SceneObject> found = look(**camera)) return found;
  }
  return nullptr;
}

Ref<SceneObject> FindInWorldAt(const Vector2& point) {
  return FindThroughCameras(point, [&](const Camera& camera) -> Ref<SceneObject> {
    const Hit hit =
        Physics::Raycast(camera.ScreenToRay(point), camera.Far, {camera.Sees.Bits & Physics::SeenLayers.Bits});
    return hit ? &hit.Collider->GetObject() : nullptr;
  });
}

// What one finger, or a mouse that hovers, is about.
struct Pointer {
  PointerEvent event;
  bool isOverInterface = false;
  bool isOfInterface = false;  // since it pressed
  bool isDown = false;
  bool isHeard = false;  // when it leaves, so it presses at once; else only once it plays
  // Down has been told. Without it Release tells nothing.
  bool hasPressed = false;
  bool isDragging = false;
  // Who is to get the later calls, chosen in advance; null where nobody hears them.
  Ref<SceneObject> entered, pressed, clicked, dragged;
};
// Stands in for a finger's id, so no finger may have it.
constexpr int kHover = -1;

struct Pointers {
  std::vector<Pointer> all;
  Vector2 mouse;
  bool hasMouse = false;

  Pointer& Of(int finger) {
    for (Pointer& pointer : all)
      if (pointer.event.Finger == finger) return pointer;
    // May move all the others in memory, so a reference to a pointer is good only until the next
    // new one is made.
    all.emplace_back().event.Finger = finger;
    return all.back();
  }
  const Pointer* Find(int finger) const {
    for (const Pointer& pointer : all)
      if (pointer.event.Finger == finger) return &pointer;
    return nullptr;
  }
};
PerRun<Pointers> pointers;

void Look(Pointer& pointer, const Vector2& position) {
  // Has to come before the position is overwritten. For a new finger it means nothing yet, and
  // Press sets it to zero.
  pointer.event.Delta = position - pointer.event.Position;
  pointer.event.Position = position;
  pointer.event.Object = FindInterfaceAt(position);
  pointer.isOverInterface = static_cast<bool>(pointer.event.Object);
  if (!pointer.isOverInterface) pointer.event.Object = FindInWorldAt(position);
}

void Enter(Pointer& pointer, const Ref<SceneObject>& object) {
  const Ref<SceneObject> hearer = FindHearer(object, PointerEventKind::Enter);
  // Stored before anyone is told. The hearers are compared, not the objects, so moving from a
  // button's picture to its text tells nobody anything.
  const Ref<SceneObject> left = std::exchange(pointer.entered, hearer);
  if (left == hearer) return;
  const PointerEvent event = pointer.event;
  Tell(left, PointerEventKind::Exit, event);
  Tell(hearer, PointerEventKind::Enter, event);
}

// What it came down on is all that it presses until it leaves, whatever comes up under it.
void ComeDown(Pointer& pointer) {
  const Ref<SceneObject>& object = pointer.event.Object;
  // Nothing is told here. The objects are only chosen, since the finger may have to wait for its
  // press until it plays.
  const Ref<SceneObject> released = FindHearer(object, PointerEventKind::Up);
  pointer.isDown = true;
  pointer.pressed = FindHearer(object, PointerEventKind::Down);
  // Who only wants to know when it is let go has to be pressed for that as well.
  if (!pointer.pressed) pointer.pressed = released;
  pointer.clicked = FindHearer(object, PointerEventKind::Click);
  pointer.dragged = FindHearer(object, PointerEventKind::Drag);
  // Hearing only Down or Drag is not enough for a press at once.
  pointer.isHeard = released || pointer.clicked;
}

// The calls may start a new run or make further pointers, so nothing of the pointer is used after them.
void Press(Pointer& pointer) {
  pointer.event.PressedPosition = pointer.event.Position;
  pointer.event.Delta = {};
  // Settled by where it presses; sliding on or off the interface later does not change it.
  pointer.isOfInterface = pointer.isOverInterface;
  pointer.hasPressed = true;
  const Ref<SceneObject> pressed = pointer.pressed;
  Tell(pressed, PointerEventKind::Down, PointerEvent(pointer.event));
}

void Drag(Pointer& pointer) {
  const PointerEvent event = pointer.event;
  const Ref<SceneObject> dragged = pointer.dragged;
  if (!dragged) return;
  if (!pointer.isDragging) {
    // With a tremble of 10, a finger 6 away from where it pressed does nothing yet. At 12 the drag
    // begins, and the first Drag follows in the same call with the movement since the last look
    // only.
    if (Distance(event.Position, event.PressedPosition) < Input::GetTremble()) return;  // it still taps
    pointer.isDragging = true;
    // An object that hears both clicks and drags can still be clicked after a drag; any other
    // loses its click.
    if (pointer.clicked != dragged) pointer.clicked = nullptr;
    const Ref<SceneObject> pressed = pointer.pressed;
    if (pressed != dragged) pointer.pressed = nullptr;  // what lies on a list that is dragged is let go
    if (pressed != dragged) Tell(pressed, PointerEventKind::Up, event);
    Tell(dragged, PointerEventKind::DragBegin, event);
  }
  if (event.Delta != Vector2::Zero) Tell(dragged, PointerEventKind::Drag, event);
}

void Release(Pointer& pointer, bool isCancelled) {
  const PointerEvent event = pointer.event;
  // All is taken out of the pointer before the first call, so a listener finds it already
  // released.
  const Ref<SceneObject> pressed = std::exchange(pointer.pressed, nullptr);
  const Ref<SceneObject> clicked = std::exchange(pointer.clicked, nullptr);
  const Ref<SceneObject> dragged = std::exchange(pointer.dragged, nullptr);
  const bool wasDragging = std::exchange(pointer.isDragging, false);
  const Ref<SceneObject> entered = std::exchange(pointer.entered, nullptr);
  pointer.isDown = false;
  // A finger that left before it pressed told nobody Down, so it tells nobody Up.
  if (!std::exchange(pointer.hasPressed, false)) return;
  // The click counts if the same object would hear it where the finger leaves. Leaving from a
  // button's text is a click on the button, leaving beside it is none, and neither is a cancelled
  // touch.
  const bool isClick = !isCancelled && clicked && FindHearer(event.Object, PointerEventKind::Click) == clicked;
  Tell(pressed, PointerEventKind::Up, event);
  if (isClick) Tell(clicked, PointerEventKind::Click, event);
  if (wasDragging) Tell(dragged, PointerEventKind::DragEnd, event);
  Tell(entered, PointerEventKind::Exit, event);
}

}  // namespace

Ref<SceneObject> FindInterfaceAt(const Vector2& screenPoint) {
  // Canvases that belong to no camera come before those of all cameras.
  if (const Ref<SceneObject> found = FindOnCanvases(nullptr, screenPoint)) return found;
  return FindThroughCameras(screenPoint, [&](const Camera& camera) { return FindOnCanvases(&camera, screenPoint); });
}

bool IsPointerOverInterface(int finger) {
  const Pointer* pointer = pointers->Find(finger);
  return pointer && pointer->isOverInterface;
}
bool IsPointerOverInterface() {
  const Finger* finger = Input::GetPlayingFinger();
  // Without a playing finger the question is about the mouse.
  return IsPointerOverInterface(finger ? finger->Id : kHover);
}

bool IsTouchOfInterface() {
  const Finger* finger = Input::GetPlayingFinger();
  const Pointer* pointer = finger ? pointers->Find(finger->Id) : nullptr;
  return pointer && pointer->isOfInterface;
}

void SendPointerEvents() {
  PlaceCanvases();
  const std::vector<Finger>& fingers = Input::GetFingers();
  // Those that left in the frame before are over nothing any more.
  std::erase_if(pointers->all, [&](const Pointer& pointer) {
    // The hovering mouse has no finger in the list, so it has to be spared here.
    return pointer.event.Finger != kHover &&
           std::none_of(fingers.begin(), fingers.end(), [&](const Finger& f) { return f.Id == pointer.event.Finger; });
  });

  const Vector2 mouse = Input::GetMousePosition();
  // The first time there is no earlier position to compare with, so the mouse counts as resting.
  const bool hasMoved = pointers->hasMouse && mouse != pointers->mouse;
  pointers->mouse = mouse;
  pointers->hasMouse = true;
  if (!fingers.empty()) {
    Pointer& hover = pointers->Of(kHover);
    hover.isOverInterface = false;
    // While a finger touches, the mouse hovers over nothing, and what it had entered hears its
    // exit.
    Enter(hover, nullptr);
  } else if (hasMoved || pointers->Of(kHover).entered || pointers->Of(kHover).isOverInterface) {
    // A resting mouse looks again only while it is over the interface or has entered something,
    // because that may move away or vanish under it.
    Pointer& hover = pointers->Of(kHover);
    Look(hover, mouse);
    Enter(hover, hover.event.Object);
  }

  for (std::size_t i = 0; i < fingers.size(); ++i) {
    const Finger finger = fingers[i];
    const bool isPlaying = &fingers[i] == Input::GetPlayingFinger();
    const bool hasBegun = finger.Phase == FingerPhase::Began;  // to touch, or to play
    const bool isGone = finger.Phase == FingerPhase::Ended || finger.Phase == FingerPhase::Cancelled;
    Look(pointers->Of(finger.Id), finger.Position);
    // Looks the pointer up each time instead of keeping a reference, since the calls in between
    // may move or replace the pointers.
    const auto pointer = [&]() -> Pointer& { return pointers->Of(finger.Id); };
    // Began can come twice for one finger, so the objects of the first time are kept.
    if (hasBegun && !pointer().isDown) ComeDown(pointer());
    if (isGone) {
      Release(pointer(), finger.Phase == FingerPhase::Cancelled);
    } else if (pointer().hasPressed) {
      // Enter goes before Drag, and below before Press, so an object knows the finger is over it
      // when the rest arrives. A finger that has not pressed, does not play and is not heard waits
      // for a later frame.
      Enter(pointer(), pointer().event.Object);
      Drag(pointer());
    } else if (isPlaying || pointer().isHeard) {
      Enter(pointer(), pointer().event.Object);
      Press(pointer());
    }
  }
}

}  // namespace engine
