#pragma once

#include "Engine/Platform/Input.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"

// Tells the game what the finger that plays does while a level is played. Positions are pixels on the screen, z is 0.
//
// A touch ends because the player lets go, or it is broken off: by a pause, a call that comes in, the level's end. So
// there are two ends to listen to:
// - OnTouchEnded, and what is called Released further down: only if the player let go. Who throws, pours or fires.
// - OnTouchOver, OnDragOver, and the stick's way of 0: always, and after the former. Who steers, aims or holds.
//
// A touch that began on the interface is never told. A finger that is down when play begins or goes on does nothing as
// long as it rests.
class GameplayBehaviourInputManagerBase : public GameplayBehaviourBaseUpdateable {
 public:
  bool CheckPointerOverObjects = true;        // the interface keeps its touches, and hides the game's while over it
  bool EndTouchOnPointerOverObjects = false;  // those end there, instead of only pausing
  bool ShouldWaitForUpSetup = true;  // after a start from the menu: nothing until a touch ended; off if a button starts
  bool ShouldWaitForUpResume = false;  // the same after a pause

  void PreventWaitingForUp() { _isWaitingForUp = false; }

  void Setup() override;
  void Pause() override;
  void Resume() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

  virtual void OnTouchBegan(const engine::Vector3& screenSpacePosition) {}
  // In place of the former: a finger that was down before moves for the first time, from here.
  virtual void OnTouchTakenUp(const engine::Vector3& screenSpacePosition) {}
  virtual void OnTouchMoved(const engine::Vector3& screenSpacePosition) {}  // in each frame while it is held
  virtual void OnTouchEnded(const engine::Vector3& screenSpacePosition) {}  // the player let go
  virtual void OnTouchOver() {}                                             // however it ended
  // Each frame, after the others. True for a touch that is still waited out, not for one of the interface.
  virtual void OnTrackInput(bool hasInput) {}

 private:
  enum class Touch { None, Resting, Told, Over };

  engine::Routine SetupCRT();
  bool TrackTouch();
  void TellTouch(const engine::Finger& finger);
  void EndTouch(Touch next, bool isLetGo);

  bool _canTrackInput = false;
  bool _isWaitingForUp = false;
  Touch _touch = Touch::None;
  engine::Vector3 _place;  // where it was last seen, or where it rests
  COMPONENT(GameplayBehaviourInputManagerBase, GameplayBehaviourBaseUpdateable)
};

// Tells of drags.
class GameplayBehaviourInputManagerDraggable : public GameplayBehaviourInputManagerBase {
 public:
  SafeEvent<engine::Vector3> OnDragPressed;
  SafeEvent<> OnDragReleased;  // these two: the player let go
  SafeEvent<engine::Vector3> OnDragReleasedPosition;
  SafeEvent<> OnDragOver;                                     // however it ended
  SafeEvent<engine::Vector3> OnDragChangedDelta;              // from the press
  SafeEvent<engine::Vector3> OnDragChangedDeltaFromLastMove;  // from the last report
  SafeEvent<engine::Vector3> OnDragChangedNewPosition;
  SceneEventFloat OnDraggedSideways;  // for designers: the way since the last report, 1 is the screen's width

  const engine::Vector3& GetDraggedVector() const { return _draggedVector; }  // from the press
  const engine::Vector3& GetPressPosition() const { return _pressPosition; }
  const engine::Vector3& GetPreviousDraggedPosition() const { return _previousDraggedPosition; }
  const engine::Vector3& GetCurrentDraggedPosition() const { return _currentDraggedPosition; }

  void OnTouchBegan(const engine::Vector3& screenSpacePosition) override;
  void OnTouchTakenUp(const engine::Vector3& screenSpacePosition) override;
  void OnTouchMoved(const engine::Vector3& screenSpacePosition) override;
  void OnTouchEnded(const engine::Vector3& screenSpacePosition) override;
  void OnTouchOver() override;

 private:
  engine::Vector3 _draggedVector;
  engine::Vector3 _pressPosition;
  engine::Vector3 _previousDraggedPosition;
  engine::Vector3 _currentDraggedPosition;
  COMPONENT(GameplayBehaviourInputManagerDraggable, GameplayBehaviourInputManagerBase)
};

enum class AxisOption { Both, OnlyHorizontal, OnlyVertical };

// The knob of a joystick on the screen.
class JoystickController : public engine::Component {
 public:
  int MovementRange = 100;  // how far the knob leaves its start, in pixels on a canvas over the screen
  AxisOption AxesToUse = AxisOption::Both;
  bool UseOnlyCustomDrag = false;  // off: the knob can be dragged itself
  engine::Vector2 DeltaOffset;     // -1 to 1; x is positive to the left, y upwards

  void CachePosition();
  void CustomDrag(const engine::Vector2& newPosition);  // pixels on the screen
  void ResetDrag();
  void UpdateVirtualAxes(const engine::Vector3& value);  // the knob's place in the world
  void CreateVirtualAxes();

  void OnEnabled() override;
  void OnDisabled() override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  void OnPointerDrag(const engine::PointerEvent& event) override;

 private:
  engine::Vector3 _startPos;
  bool _useX = true;
  bool _useY = true;
  COMPONENT(JoystickController, engine::Component)
};

// Drives a joystick that appears under the finger. A finger that comes down while it can't be used, and stays, steers
// from there as soon as it can.
class GameplayBehaviourInputManagerJoystick : public GameplayBehaviourInputManagerBase {
 public:
  engine::Ref<JoystickController> Joystick;
  engine::Ref<engine::SceneObject> JoystickRoot;  // all that is seen of it
  engine::Ref<engine::Transform> JoystickBaseTransform;
  bool UseJoystickAnywhereOnScreen = true;  // the base moves to where the touch begins
  bool KeepJoystickVisibleInGameplay = false;
  bool ResetJoystickRootOnTouchEnd = false;  // the base moves back
  bool CanUseInput = true;                   // off: nothing but that it is let go

  SafeEvent<engine::Vector2> OnJoystickDeltaChanged;  // as in JoystickController::DeltaOffset; 0 when nobody steers
  SafeEvent<> OnJoystickReleased;                     // the player let go, of a stick that he could use

  const engine::Vector3& GetBaseTransformPosition() const;
  void SetBaseTransformPosition(const engine::Vector3& position, bool isScreenSpace);
  void HideJoystick();

  void Setup() override;
  void Resume() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnFirstFrame() override;
  void OnTouchBegan(const engine::Vector3& screenSpacePosition) override;
  void OnTouchTakenUp(const engine::Vector3& screenSpacePosition) override;
  void OnTouchMoved(const engine::Vector3& screenSpacePosition) override;
  void OnTouchEnded(const engine::Vector3& screenSpacePosition) override;
  void OnTouchOver() override;
  virtual void OnJoystickMove(const engine::Vector2& moveDelta);

 private:
  void TakeHold();
  void EndPlay();
  void ResetBase();

  engine::Vector3 _joystickBaseTranformInitialPosition;
  engine::Vector3 _pressPosition;
  bool _isHeld = false;
  COMPONENT(GameplayBehaviourInputManagerJoystick, GameplayBehaviourInputManagerBase)
};
