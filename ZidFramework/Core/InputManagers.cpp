/*
 * Follows the playing finger frame by frame and turns it into touch calls that input classes
 * override. CustomUpdate runs TrackTouch, which filters out waiting and touches of the interface;
 * TellTouch then moves _touch between None, Resting, Told and Over and makes the calls. EndTouch
 * is the common way out, so a touch that was told is closed once, whether by release, pause, stop
 * or loss of the finger. The drag manager passes the calls on as events, and the joystick manager
 * steers a JoystickController with them.
 */
#include "ZidFramework/Core/InputManagers.h"

#include "Engine/Interface/Pointer.h"
#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

// ---------------------------------------------------------------------------------------------------------------- base

DESCRIBE(GameplayBehaviourInputManagerBase,
         FIELDS(CheckPointerOverObjects, EndTouchOnPointerOverObjects, ShouldWaitForUpSetup, ShouldWaitForUpResume),
         OPERATIONS(PreventWaitingForUp))

void GameplayBehaviourInputManagerBase::Setup() {
  Super::Setup();
  _canTrackInput = true;
  // A game with several ways to steer lists them all, and leaves those it does not use inactive.
  if (GetObject().IsActive() && GameplayManager::Instance->DidSetupStateComeFromMenu()) StartRoutine(SetupCRT());
}

Routine GameplayBehaviourInputManagerBase::SetupCRT() {
  // The wait for a release is switched on one frame after Setup, not during it.
  co_await NextFrame();
  if (ShouldWaitForUpSetup) _isWaitingForUp = true;
}

void GameplayBehaviourInputManagerBase::Pause() {
  Super::Pause();
  // Ends the touch as not let go: subclasses get OnTouchOver but no OnTouchEnded, so a pause does
  // not count as a release. Stop and Unsetup do the same.
  EndTouch(Touch::None, false);
  _canTrackInput = false;
}

void GameplayBehaviourInputManagerBase::Resume() {
  Super::Resume();
  _canTrackInput = true;
  if (ShouldWaitForUpResume) _isWaitingForUp = true;
}

void GameplayBehaviourInputManagerBase::Stop() {
  Super::Stop();
  EndTouch(Touch::None, false);
  _canTrackInput = false;
}

void GameplayBehaviourInputManagerBase::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  EndTouch(Touch::None, false);
  _canTrackInput = false;
}

void GameplayBehaviourInputManagerBase::CustomUpdate() {
  if (_canTrackInput) OnTrackInput(TrackTouch());
}

bool GameplayBehaviourInputManagerBase::TrackTouch() {
  const Finger* finger = Input::GetPlayingFinger();
  if (_isWaitingForUp) {
    // The frame of the release is swallowed too, so the first touch told to subclasses is one that
    // begins after it. A cancelled touch does not end the wait.
    if (finger && finger->Phase == FingerPhase::Ended) _isWaitingForUp = false;
    return finger;
  }
  // A finger that vanishes without an Ended phase also closes the touch here, so no subclass is
  // left holding it.
  if (!finger || (CheckPointerOverObjects && IsTouchOfInterface())) {
    EndTouch(Touch::None, false);
    return false;
  }
  TellTouch(*finger);
  return _touch != Touch::Over;
}

void GameplayBehaviourInputManagerBase::TellTouch(const Finger& finger) {
  // Closes an earlier touch whose end was not seen, and clears Over so that the new touch is
  // heard.
  if (finger.Phase == FingerPhase::Began) EndTouch(Touch::None, false);
  if (_touch == Touch::Over) return;
  const Vector3 place(finger.Position);
  // While told, _place follows the finger and is the position a release reports. While resting it
  // stays where the rest began, so that slow movement adds up instead of being measured from frame
  // to frame.
  if (_touch != Touch::Resting) _place = place;
  if (finger.Phase == FingerPhase::Began) {
    _touch = Touch::Told;
    return OnTouchBegan(place);
  }
  if (finger.Phase == FingerPhase::Ended) return EndTouch(Touch::None, true);
  if (finger.Phase == FingerPhase::Cancelled) return EndTouch(Touch::None, false);  // by a call that comes in
  if (CheckPointerOverObjects && IsPointerOverInterface()) {
    // Leaving the play area for the interface counts as a release, and Over mutes the finger until
    // it is lifted or begins anew. Without the flag the touch stays open and only its moves are
    // held back.
    if (EndTouchOnPointerOverObjects) EndTouch(Touch::Over, true);
    return;
  }
  // A finger first seen without its beginning, such as one held through a pause, is not told until
  // it really moves. With a tremble of 10 and a rest at x = 100, 106 is ignored; 112 calls
  // OnTouchTakenUp with 100 and then OnTouchMoved with 112, so the first 12 pixels are not lost.
  if (_touch != Touch::Told) {
    _touch = Touch::Resting;
    if (Distance(place, _place) < Input::GetTremble()) return;
    _touch = Touch::Told;
    OnTouchTakenUp(std::exchange(_place, place));
  }
  OnTouchMoved(place);
}

void GameplayBehaviourInputManagerBase::EndTouch(Touch next, bool isLetGo) {
  // The state is swapped before the calls, so a callback that ends the touch again, for example by
  // pausing, finds it no longer Told and OnTouchOver is not repeated. Touches that were never told
  // end silently.
  if (std::exchange(_touch, next) != Touch::Told) return;
  if (isLetGo) OnTouchEnded(_place);
  OnTouchOver();
}

// --------------------------------------------------------------------------------------------------------------- drags

DESCRIBE(GameplayBehaviourInputManagerDraggable, FIELDS(OnDraggedSideways))

void GameplayBehaviourInputManagerDraggable::OnTouchBegan(const Vector3& screenSpacePosition) {
  _pressPosition = _previousDraggedPosition = _currentDraggedPosition = screenSpacePosition;
  OnDragPressed.Invoke(screenSpacePosition);
}

void GameplayBehaviourInputManagerDraggable::OnTouchTakenUp(const Vector3& screenSpacePosition) {
  // The same start as OnTouchBegan but without OnDragPressed, since the player did not press anew.
  _pressPosition = _previousDraggedPosition = _currentDraggedPosition = screenSpacePosition;
}

void GameplayBehaviourInputManagerDraggable::OnTouchMoved(const Vector3& screenSpacePosition) {
  _draggedVector = screenSpacePosition - _pressPosition;
  _previousDraggedPosition = _currentDraggedPosition;
  _currentDraggedPosition = screenSpacePosition;
  // The step since the last move, whereas _draggedVector is the way since the press. Pressed at x
  // = 100 and moved to 130, then 150, the last call gives 20 and 50; on a screen 1000 pixels wide,
  // OnDraggedSideways gets 0.02.
  const Vector3 way = _currentDraggedPosition - _previousDraggedPosition;
  OnDragChangedDeltaFromLastMove.Invoke(way);
  OnDragChangedDelta.Invoke(_draggedVector);
  OnDragChangedNewPosition.Invoke(screenSpacePosition);
  OnDraggedSideways.Invoke(way.x / Screen::Width);
}

void GameplayBehaviourInputManagerDraggable::OnTouchEnded(const Vector3& screenSpacePosition) {
  OnDragReleased.Invoke();
  OnDragReleasedPosition.Invoke(screenSpacePosition);
}

void GameplayBehaviourInputManagerDraggable::OnTouchOver() { OnDragOver.Invoke(); }

// ------------------------------------------------------------------------------------------------------------ joystick

DESCRIBE(JoystickController, FIELDS(MovementRange, AxesToUse, UseOnlyCustomDrag),
         OPERATIONS(CachePosition, ResetDrag, CreateVirtualAxes))

void JoystickController::OnEnabled() {
  // The handle is put back to its local origin before CachePosition, which records wherever it
  // stands as the centre for later drags.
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
  // An axis not in use keeps an offset of zero, so the handle cannot leave its line.
  if (_useX) offset.x = std::trunc(newPosition.x - _startPos.x);
  if (_useY) offset.y = std::trunc(newPosition.y - _startPos.y);
  // The length is limited, not each axis: with a range of 100, a drag of 300 right and 400 up puts
  // the handle at 60 and 80.
  GetTransform().SetPosition(_startPos + Vector3(ClampLength(offset, MovementRange)));
  UpdateVirtualAxes(GetTransform().GetPosition());
}

void JoystickController::ResetDrag() { CustomDrag(Vector2(_startPos)); }

void JoystickController::UpdateVirtualAxes(const Vector3& value) {
  const Vector3 delta = _startPos - value;
  // The length of DeltaOffset is the share of the range in use, at most 1. The lower bound on the
  // divisor covers a range of 0.
  DeltaOffset = Vector2(delta.x, -delta.y) / std::max(MovementRange, 1);
}

void JoystickController::OnPointerDrag(const PointerEvent& event) {
  // With UseOnlyCustomDrag set, pointer events leave the handle to whoever calls CustomDrag.
  if (!UseOnlyCustomDrag) CustomDrag(event.Position);
}

void JoystickController::OnPointerUp(const PointerEvent& event) {
  GetTransform().SetPosition(_startPos);
  UpdateVirtualAxes(_startPos);
}

DESCRIBE(GameplayBehaviourInputManagerJoystick,
         FIELDS(Joystick, JoystickRoot, JoystickBaseTransform, UseJoystickAnywhereOnScreen,
                KeepJoystickVisibleInGameplay, ResetJoystickRootOnTouchEnd, CanUseInput),
         OPERATIONS(HideJoystick))

void GameplayBehaviourInputManagerJoystick::OnFirstFrame() {
  Super::OnFirstFrame();
  // Taken before any touch has moved the base, as ResetBase returns to this place.
  _joystickBaseTranformInitialPosition = GetBaseTransformPosition();
}

void GameplayBehaviourInputManagerJoystick::Setup() {
  Super::Setup();
  JoystickRoot->SetActive(KeepJoystickVisibleInGameplay);
}

void GameplayBehaviourInputManagerJoystick::Resume() {
  Super::Resume();
  OnJoystickMove({});  // who listens only in play has not heard yet that the pause let go of it
}

void GameplayBehaviourInputManagerJoystick::Stop() {
  Super::Stop();
  // Super::Stop has already let go of a held joystick, but one that is kept visible is only
  // centred by that; EndPlay hides it as well.
  EndPlay();
}

void GameplayBehaviourInputManagerJoystick::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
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
  // Stored even while input is off: if CanUseInput turns on during the touch, OnTouchMoved takes
  // hold then and still centres on the original press.
  _pressPosition = screenSpacePosition;
  if (CanUseInput) TakeHold();
}

void GameplayBehaviourInputManagerJoystick::OnTouchTakenUp(const Vector3& screenSpacePosition) {
  OnTouchBegan(screenSpacePosition);
}

void GameplayBehaviourInputManagerJoystick::TakeHold() {
  _isHeld = true;
  if (UseJoystickAnywhereOnScreen) SetBaseTransformPosition(_pressPosition, true);
  if (!KeepJoystickVisibleInGameplay) JoystickRoot->SetActive(true);
  // Comes after the base has been moved and the root shown, so that the centre is read from the
  // handle's final place.
  Joystick->CachePosition();
}

void GameplayBehaviourInputManagerJoystick::OnTouchMoved(const Vector3& screenSpacePosition) {
  if (!CanUseInput) return;
  if (!_isHeld) TakeHold();
  if (!JoystickRoot->IsActive()) return;  // hidden under the finger: nobody steers by what he doesn't see
  Joystick->CustomDrag(Vector2(screenSpacePosition));
  // A zero offset is not sent from here; listeners get their zero when the hold ends.
  if (Joystick->DeltaOffset.SquaredLength() > 0) OnJoystickMove(Joystick->DeltaOffset);
}

void GameplayBehaviourInputManagerJoystick::OnTouchEnded(const Vector3& screenSpacePosition) {
  // Read before OnTouchOver clears _isHeld. Calling that here puts the zero move ahead of
  // OnJoystickReleased; EndTouch calls it again afterwards, which then does nothing.
  const bool wasUsed = _isHeld && CanUseInput;
  OnTouchOver();
  if (wasUsed) OnJoystickReleased.Invoke();
}

void GameplayBehaviourInputManagerJoystick::OnTouchOver() {
  // Makes repeated calls harmless, and keeps touches that never took hold from sending a zero
  // move.
  if (!std::exchange(_isHeld, false)) return;
  if (!KeepJoystickVisibleInGameplay) return HideJoystick();
  Joystick->ResetDrag();
  OnJoystickMove({});
  if (ResetJoystickRootOnTouchEnd) ResetBase();
}

void GameplayBehaviourInputManagerJoystick::OnJoystickMove(const Vector2& moveDelta) {
  OnJoystickDeltaChanged.Invoke(moveDelta);
}
