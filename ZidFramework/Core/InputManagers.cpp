#include "ZidFramework/Core/InputManagers.h"

#include "Engine/Interface/Pointer.h"
#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/GameplayManager.h"

using engine::FingerPhase;
using engine::Input;
using engine::Vector2;
using engine::Vector3;

std::optional<engine::Finger> ReadPointer() {
  const std::vector<engine::Finger>& fingers = Input::GetFingers();
  if (Input::IsMousePressed(0)) return engine::Finger{0, FingerPhase::Began, Input::GetMousePosition()};
  if (Input::IsMouseHeld(0)) return engine::Finger{0, FingerPhase::Moved, Input::GetMousePosition()};
  if (fingers.empty()) return {};
  return fingers.front();  // it has just left, or stays when the one that was the mouse is gone
}

// ---------------------------------------------------------------------------------------------------------------- base

void GameplayBehaviourInputManagerBase::Setup() {
  GameplayBehaviourBaseUpdateable::Setup();
  _canTrackInput = true;
  // A game with several ways to steer lists them all, and leaves those it does not use inactive.
  if (GetObject().IsActive() && GameplayManager::Instance->DidSetupStateComeFromMenu()) StartRoutine(SetupCRT());
}

engine::Routine GameplayBehaviourInputManagerBase::SetupCRT() {
  co_await engine::NextFrame();
  if (ShouldWaitForUpSetup) _isWaitingForUp = true;
}

void GameplayBehaviourInputManagerBase::Pause() {
  GameplayBehaviourBaseUpdateable::Pause();
  _canTrackInput = false;
}

void GameplayBehaviourInputManagerBase::Resume() {
  GameplayBehaviourBaseUpdateable::Resume();
  _canTrackInput = true;
  if (ShouldWaitForUpResume) _isWaitingForUp = true;
}

void GameplayBehaviourInputManagerBase::Stop() {
  GameplayBehaviourBaseUpdateable::Stop();
  _canTrackInput = false;
}

void GameplayBehaviourInputManagerBase::Unsetup(bool isQuittingGameplay) {
  GameplayBehaviourBaseUpdateable::Unsetup(isQuittingGameplay);
  _canTrackInput = false;
}

void GameplayBehaviourInputManagerBase::CustomUpdate() {
  if (!_canTrackInput) return;
  _hasTouch = ReadTouch();
  if (_hasTouch) ReportTouch();
  OnTrackInput(_hasTouch);
}

bool GameplayBehaviourInputManagerBase::ReadTouch() {
  const std::optional<engine::Finger> pointer = ReadPointer();
  if (!pointer) return false;
  // One that ended over the interface stays ended until the next press.
  const bool isOver = touch.Phase == FingerPhase::Ended || touch.Phase == FingerPhase::Cancelled;
  if (EndTouchOnPointerOverObjects && isOver && pointer->Phase != FingerPhase::Began) return false;
  touch = *pointer;
  return true;
}

void GameplayBehaviourInputManagerBase::ReportTouch() {
  const Vector3 position(touch.Position);
  if (_isWaitingForUp) {
    if (touch.Phase == FingerPhase::Ended) _isWaitingForUp = false;
    return;
  }
  if (CheckPointerOverObjects && engine::IsPointerOverInterface()) {
    if (!EndTouchOnPointerOverObjects) return;
    touch.Phase = FingerPhase::Ended;
  }
  if (touch.Phase == FingerPhase::Began) OnTouchBegan(position);
  if (touch.Phase == FingerPhase::Moved) OnTouchMoved(position);
  // A call that comes in takes the finger away: nobody holds the stick any more.
  if (touch.Phase == FingerPhase::Ended || touch.Phase == FingerPhase::Cancelled) OnTouchEnded(position);
}

DESCRIBE(GameplayBehaviourInputManagerBase,
         FIELDS(CheckPointerOverObjects, EndTouchOnPointerOverObjects, ShouldWaitForUpSetup, ShouldWaitForUpResume),
         OPERATIONS(PreventWaitingForUp))

// --------------------------------------------------------------------------------------------------------------- drags

void GameplayBehaviourInputManagerDraggable::OnTouchBegan(const Vector3& screenSpacePosition) {
  _pressPosition = _previousDraggedPosition = _currentDraggedPosition = screenSpacePosition;
  OnDragPressed.Invoke(screenSpacePosition);
}

void GameplayBehaviourInputManagerDraggable::OnTouchMoved(const Vector3& screenSpacePosition) {
  _draggedVector = screenSpacePosition - _pressPosition;
  _previousDraggedPosition = _currentDraggedPosition;
  _currentDraggedPosition = screenSpacePosition;
  const Vector3 way = _currentDraggedPosition - _previousDraggedPosition;
  OnDragChangedDeltaFromLastMove.Invoke(way);
  OnDragChangedDelta.Invoke(_draggedVector);
  OnDragChangedNewPosition.Invoke(screenSpacePosition);
  OnDraggedSideways.Invoke(way.x / engine::Screen::Width);
}

void GameplayBehaviourInputManagerDraggable::OnTouchEnded(const Vector3& screenSpacePosition) {
  OnDragReleased.Invoke();
  OnDragReleasedPosition.Invoke(screenSpacePosition);
}

DESCRIBE(GameplayBehaviourInputManagerDraggable, FIELDS(OnDraggedSideways))

// ------------------------------------------------------------------------------------------------------------ joystick

void JoystickController::OnEnabled() {
  GetTransform().SetLocalPosition({});
  CreateVirtualAxes();
  CachePosition();
}

void JoystickController::OnDisabled() { GetTransform().SetLocalPosition({}); }

void JoystickController::CreateVirtualAxes() {
  _useX = AxesToUse != AxisOption::OnlyVertical;
  _useY = AxesToUse != AxisOption::OnlyHorizontal;
}

void JoystickController::CachePosition() { _startPos = GetTransform().GetPosition(); }

void JoystickController::CustomDrag(const Vector2& newPosition) {
  Vector2 offset;
  if (_useX) offset.x = std::trunc(newPosition.x - _startPos.x);
  if (_useY) offset.y = std::trunc(newPosition.y - _startPos.y);
  GetTransform().SetPosition(_startPos + Vector3(engine::ClampLength(offset, MovementRange)));
  UpdateVirtualAxes(GetTransform().GetPosition());
}

void JoystickController::ResetDrag() { CustomDrag(Vector2(_startPos)); }

void JoystickController::UpdateVirtualAxes(const Vector3& value) {
  const Vector3 delta = _startPos - value;
  DeltaOffset = Vector2(delta.x, -delta.y) / std::max(MovementRange, 1);
}

void JoystickController::OnPointerDrag(const engine::PointerEvent& event) {
  if (!UseOnlyCustomDrag) CustomDrag(event.Position);
}

void JoystickController::OnPointerUp(const engine::PointerEvent& event) {
  GetTransform().SetPosition(_startPos);
  UpdateVirtualAxes(_startPos);
}

DESCRIBE(JoystickController, FIELDS(MovementRange, AxesToUse, UseOnlyCustomDrag),
         OPERATIONS(CachePosition, ResetDrag, CreateVirtualAxes))

void GameplayBehaviourInputManagerJoystick::OnFirstFrame() {
  GameplayBehaviourInputManagerBase::OnFirstFrame();
  _joystickBaseTranformInitialPosition = GetBaseTransformPosition();
}

void GameplayBehaviourInputManagerJoystick::Setup() {
  GameplayBehaviourInputManagerBase::Setup();
  JoystickRoot->SetActive(KeepJoystickVisibleInGameplay);
}

void GameplayBehaviourInputManagerJoystick::Stop() {
  GameplayBehaviourInputManagerBase::Stop();
  EndPlay();
}

void GameplayBehaviourInputManagerJoystick::Unsetup(bool isQuittingGameplay) {
  GameplayBehaviourInputManagerBase::Unsetup(isQuittingGameplay);
  EndPlay();
}

void GameplayBehaviourInputManagerJoystick::EndPlay() {
  HideJoystick();
  if (ResetJoystickRootOnTouchEnd) ResetBase();
}

void GameplayBehaviourInputManagerJoystick::ResetBase() {
  JoystickBaseTransform->SetPosition(_joystickBaseTranformInitialPosition);
}

const Vector3& GameplayBehaviourInputManagerJoystick::GetBaseTransformPosition() const {
  return JoystickBaseTransform->GetPosition();
}

void GameplayBehaviourInputManagerJoystick::SetBaseTransformPosition(const Vector3& position, bool isScreenSpace) {
  JoystickBaseTransform->SetPosition(position);
}

void GameplayBehaviourInputManagerJoystick::HideJoystick() {
  JoystickRoot->SetActive(false);
  Joystick->DeltaOffset = {};
  OnJoystickMove({});
}

void GameplayBehaviourInputManagerJoystick::OnTouchBegan(const Vector3& screenSpacePosition) {
  if (!CanUseInput) return;
  if (UseJoystickAnywhereOnScreen) SetBaseTransformPosition(screenSpacePosition, true);
  if (!KeepJoystickVisibleInGameplay) JoystickRoot->SetActive(true);
  Joystick->CachePosition();
}

void GameplayBehaviourInputManagerJoystick::OnTouchMoved(const Vector3& screenSpacePosition) {
  if (!CanUseInput || !JoystickRoot->IsActive()) return;
  Joystick->CustomDrag(Vector2(screenSpacePosition));
  if (Joystick->DeltaOffset.SquaredLength() > 0) OnJoystickMove(Joystick->DeltaOffset);
}

void GameplayBehaviourInputManagerJoystick::OnTouchEnded(const Vector3& screenSpacePosition) {
  if (!CanUseInput) return;
  if (KeepJoystickVisibleInGameplay) {
    Joystick->ResetDrag();
    Joystick->DeltaOffset = {};
    OnJoystickMove({});
    if (ResetJoystickRootOnTouchEnd) ResetBase();
  } else {
    HideJoystick();
  }
  OnJoystickReleased.Invoke();
}

void GameplayBehaviourInputManagerJoystick::OnJoystickMove(const Vector2& moveDelta) {
  OnJoystickDeltaChanged.Invoke(moveDelta);
}

DESCRIBE(GameplayBehaviourInputManagerJoystick,
         FIELDS(Joystick, JoystickRoot, JoystickBaseTransform, UseJoystickAnywhereOnScreen,
                KeepJoystickVisibleInGameplay, ResetJoystickRootOnTouchEnd, CanUseInput),
         OPERATIONS(HideJoystick))
