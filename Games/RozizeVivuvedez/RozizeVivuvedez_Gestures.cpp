/*
 * Turns the primary pointer into drags, taps and swipes, which other code hears of through scene
 * events. Two helpers find the object under the pointer, and each component polls them once a
 * frame. The components keep their own state between frames, so the order of updates within a
 * frame matters.
 */
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Gestures.h"

#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

Ref<SceneObject> RozizeVivuvedez::GetHeldObject() {
  if (!PrimaryPointer::IsHeld()) return nullptr;
  const Hit hit = PrimaryPointer::GetHit();
  return hit ? &hit.Collider->GetObject() : nullptr;
}

Ref<SceneObject> RozizeVivuvedez::GetPressedObject() { return PrimaryPointer::IsPressed() ? GetHeldObject() : nullptr; }

DESCRIBE(RozizeVivuvedez_DragAndDrop, FIELDS(DragReduction, OnDraggStart, OnDraggEnd))

void RozizeVivuvedez_DragAndDrop::OnFrame() {
  const Vector2 pointer = PrimaryPointer::GetPosition();
  // The frame of the press sets the object before raising the event, because listeners compare
  // themselves with it. Movement begins a frame later.
  if (const auto pressed = RozizeVivuvedez::GetPressedObject(); pressed && pressed->Tag == "Waypoint") {
    DraggableObject = &pressed->GetTransform();
    OnDraggStart.Invoke();
  } else if (DraggableObject && PrimaryPointer::IsHeld()) {
    // On a screen 1200 pixels wide, 200 pixels with a DragReduction of 6 move the object by 1
    // metre.
    DraggableObject->Translate(Vector3(pointer - _lastDraggPosition) * (DragReduction / Screen::Width));
  } else if (DraggableObject) {
    // Raised before the object is cleared, as TrySnap still has to recognize it.
    OnDraggEnd.Invoke();
    DraggableObject = nullptr;
  }
  _lastDraggPosition = pointer;
}

DESCRIBE(RozizeVivuvedez_Taping, FIELDS(NumberOfTaps, TapableObject, OnTapingStart, OnTap, OnXtapEndEnd))

void RozizeVivuvedez_Taping::OnFrame() {
  const auto pressed = RozizeVivuvedez::GetPressedObject();
  // Objects are matched by name, so another with the same name counts too.
  if (!pressed || pressed->Name != TapableObject->GetObject().Name) return;
  OnTap.Invoke();
  if (++_currentTaps == 1) OnTapingStart.Invoke();
  // With NumberOfTaps at 3, the third tap and each later one raise this.
  if (_currentTaps >= NumberOfTaps) OnXtapEndEnd.Invoke();
}

DESCRIBE(RozizeVivuvedez_Swipe,
         FIELDS(NumberOfSwipes, MinSwipeDistance, ObjectToSwipe, ObjectTag, OnSwipingStart, OnSwipe, OnXswipeEnd))

void RozizeVivuvedez_Swipe::OnFrame() {
  if (const auto touched = RozizeVivuvedez::GetHeldObject()) Track(*touched);
  if (PrimaryPointer::IsHeld()) return;
  const bool isReleased = PrimaryPointer::IsReleased();
  if (isReleased && _swipeDistance > MinSwipeDistance && _hasSwipeTouchedObject) Count();
  // Before the first swipe neither condition holds, so the flag keeps its initial true.
  if (isReleased || !_isNewSwipe) _hasSwipeTouchedObject = false;
  _swipeDistance = 0;
  _isNewSwipe = true;
}

void RozizeVivuvedez_Swipe::Track(const SceneObject& touched) {
  const Vector2 pointer = PrimaryPointer::GetPosition();
  _hasSwipeTouchedObject |= touched.Tag == ObjectTag;
  if (std::exchange(_isFirstSwipe, false)) OnSwipingStart.Invoke();
  if (std::exchange(_isNewSwipe, false)) {
    _lastMousePos = pointer;
    _startPosX = pointer.x;
  }
  // Adds up the path, not the straight distance: 40 pixels out and 40 back make 80, enough for a
  // minimum of 60.
  _swipeDistance += (pointer - std::exchange(_lastMousePos, pointer)).Length();
}

void RozizeVivuvedez_Swipe::Count() {
  // The count goes up inside this log call, so the line cannot simply be removed.
  LogInfo("Swipe ", _currentSwipes++, " distance ", _swipeDistance, " ");
  SwipeDirectionIsLeft = _startPosX < PrimaryPointer::GetPosition().x;
  OnSwipe.Invoke();
  if (NumberOfSwipes != 0 && _currentSwipes >= NumberOfSwipes) OnXswipeEnd.Invoke();
}
