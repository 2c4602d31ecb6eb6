#pragma once

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/SceneEvent.h"

// While the level is played: what the finger is on, and what it has just come down on. None if that is nothing.
namespace RozizeVivuvedez {
engine::Ref<engine::SceneObject> GetHeldObject();
engine::Ref<engine::SceneObject> GetPressedObject();
}  // namespace RozizeVivuvedez

// Moves whatever has the tag Waypoint with the finger.
class RozizeVivuvedez_DragAndDrop : public engine::Component {
 public:
  float DragReduction = 6;  // metres to a screen's width
  engine::Ref<engine::Transform> DraggableObject;
  engine::SceneEvent OnDraggStart, OnDraggEnd;
  void OnFrame() override;

 private:
  engine::Vector2 _lastDraggPosition;
  COMPONENT(RozizeVivuvedez_DragAndDrop, engine::Component)
};

// Counts taps on an object.
class RozizeVivuvedez_Taping : public engine::Component {
 public:
  int NumberOfTaps = 3;
  engine::Ref<engine::Transform> TapableObject;
  engine::SceneEvent OnTapingStart, OnTap, OnXtapEndEnd;
  void OnFrame() override;

 private:
  int _currentTaps = 0;
  COMPONENT(RozizeVivuvedez_Taping, engine::Component)
};

// Counts swipes that touch something with a tag; the first may pass beside it.
class RozizeVivuvedez_Swipe : public engine::Component {
 public:
  int NumberOfSwipes = 0;       // 0 never ends
  float MinSwipeDistance = 60;  // pixels
  engine::Ref<engine::Transform> ObjectToSwipe;
  std::string ObjectTag;
  bool SwipeDirectionIsLeft = false;  // it came from the left
  engine::SceneEvent OnSwipingStart, OnSwipe, OnXswipeEnd;
  void OnFrame() override;

 private:
  void Track(const engine::SceneObject& touched);
  void Count();

  int _currentSwipes = 0;
  bool _isFirstSwipe = true, _isNewSwipe = true, _hasSwipeTouchedObject = true;
  engine::Vector2 _lastMousePos;
  float _swipeDistance = 0, _startPosX = 0;
  COMPONENT(RozizeVivuvedez_Swipe, engine::Component)
};
