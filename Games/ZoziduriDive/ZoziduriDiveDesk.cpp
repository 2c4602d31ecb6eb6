/*
 * Runs the desk's two rows of buttons and its stick. Pressing a camera button passes its index to
 * the camera controller, whose event makes the trap row show which reactions the newly watched
 * room has and which of them are running. Pressing a trap button looks up its ID in that room and
 * activates the match, and the room's own event lets the button up when the reaction ends. Setup
 * lays out both rows from the rooms of the level that it finds.
 */
#include "Games/ZoziduriDive/ZoziduriDiveDesk.h"

#include "Engine/Rendering/Material.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

bool ComesFirstInAlphabet(const std::string& a, const std::string& b) {
  // Takes an unsigned char because tolower is undefined for negative values, which a plain char
  // may hold. Lowering both sides puts "arrow" before "Zap", where a plain comparison would put
  // the capital first.
  const auto lower = [](unsigned char letter) { return std::tolower(letter); };
  return std::ranges::lexicographical_compare(a, b, {}, lower, lower);
}

}  // namespace

DESCRIBE(ZoziduriDiveButtonController,
         FIELDS(_id, _iconImage, _changeIconColor, _activeIconColor, _inactiveIconColor, _selectedMaterial,
                _deselectedMaterial, _transform, _pressedLocalPositionOffset, OnClick),
         OPERATIONS(SetPressed, SetShouldBlink, SetIcon))

void ZoziduriDiveButtonController::Press() {
  // A press only tells its listeners; the cap goes down when one of them calls SetPressed.
  OnClick.Invoke();
  OnPressed.Invoke(*this);
}

void ZoziduriDiveButtonController::SetPressed(bool value) {
  _isPressed = value;
  Wear(value ? _selectedMaterial : _deselectedMaterial);
  // The place is set from the parent's origin, not added to, so repeated calls don't sink the cap
  // further.
  _transform->SetLocalPosition(value ? _pressedLocalPositionOffset : Vector3());
  OnIsPressedChanged.Invoke(value);
}

// Switching off raises the cap and dims it but keeps _isPressed and sends no event, so a later
// call with both arguments true brings the old look back. With canSetActive false, switching on
// touches at most the icon's colour and leaves the cap to an earlier SetPressed.
void ZoziduriDiveButtonController::SetSelectable(bool value, bool canSetActive) {
  if (!value) {
    _transform->SetLocalPosition({});
    Wear(_inactiveMaterial);
  } else if (canSetActive) {
    SetPressed(_isPressed);
  }
  if (_changeIconColor) _iconImage->Color = value ? _activeIconColor : _inactiveIconColor;
}

DESCRIBE(ZoziduriDiveCameraButtonView, FIELDS(_controller, OnActivate, OnDeactivate))

void ZoziduriDiveCameraButtonView::OnCreated() {
  // Blinking depends on both states, so either event leads to the same check, which reads them
  // afresh.
  _controller->OnIsPressedChanged.AddListener({this, [this](bool) { Refresh(); }});
  _controller->OnShouldBlinkChanged.AddListener({this, [this](bool) { Refresh(); }});
  Refresh();
}

void ZoziduriDiveCameraButtonView::Refresh() {
  const bool blinks = _controller->ShouldBlink() && !_controller->IsPressed();
  // Only a change is passed on. As it starts out not blinking, the first refresh says nothing
  // unless a blink is due.
  if (std::exchange(_isBlinking, blinks) != blinks) (blinks ? OnActivate : OnDeactivate).Invoke();
}

DESCRIBE(ZoziduriDiveButtonMainController, FIELDS(_cameraMainController, _buttonControllerList, OnSetup))

void ZoziduriDiveButtonMainController::OnCreated() {
  // The index is captured by value, so each listener keeps its own after the loop has moved on.
  for (int i = 0; i < std::ssize(_buttonControllerList); ++i)
    _buttonControllerList[i]->OnPressed.AddListener({this, [this, i](ZoziduriDiveButtonController&) { Select(i); }});
}

void ZoziduriDiveButtonMainController::Setup() {
  const auto level = FindInScenes<ZoziduriDiveLevelController>();
  if (!level) return;
  const int count = static_cast<int>(_buttonControllerList.size());
  if (level->GetRoomCount() > count) LogError("The level has more rooms than the desk has camera buttons");
  // Counts cameras rather than rooms: five buttons and three cameras make the first three
  // selectable.
  _activeLevelButtonCount = std::min(count, static_cast<int>(FindAllInScenes<ZoziduriDiveCameraController>().size()));
  for (int i = 0; i < count; ++i) _buttonControllerList[i]->SetSelectable(i < _activeLevelButtonCount, false);
  // The camera controller must already have listed this level's cameras, or it would refuse index
  // 0.
  Select(0);
  for (int i = 0; i < count; ++i) {
    const auto& button = _buttonControllerList[i];
    const auto room = level->GetRoomAtIndex(i);
    if (room) ThisLevel::Listen(room->OnThreatActiveChanged, {button, &ZoziduriDiveButtonController::SetShouldBlink});
    // The event tells only of later changes, so a threat that is already active is read here.
    button->SetShouldBlink(room && room->IsThreatActive());
    button->GetObject().SetActive(static_cast<bool>(room));
  }
  OnSetup.Invoke();
}

void ZoziduriDiveButtonMainController::Select(int index) {
  // Buttons beyond the level's cameras still report presses, which end here.
  if (index >= _activeLevelButtonCount) return;
  // One button goes down and the rest come up, so pressing the chosen one again leaves it down.
  for (int i = 0; i < _activeLevelButtonCount && i < std::ssize(_buttonControllerList); ++i)
    _buttonControllerList[i]->SetPressed(i == index);
  _cameraMainController->SetCameraIndex(index);
}

DESCRIBE(ZoziduriDiveReactionMainController::IDSpriteData, FIELDS(ID, Sprite))
DESCRIBE(ZoziduriDiveReactionMainController,
         FIELDS(_cameraMainController, _reactionButtons, _idSpriteDataList, OnSetup))

void ZoziduriDiveReactionMainController::OnCreated() {
  for (const auto& button : _reactionButtons) button->OnPressed.AddListener({this, &Self::OnButtonPressed});
  _cameraMainController->OnCurrentCameraControllerIndexChanged.AddListener({this, [this](int) { ShowWatchedRoom(); }});
}

void ZoziduriDiveReactionMainController::Setup() {
  const auto level = FindInScenes<ZoziduriDiveLevelController>();
  // Holds each ID once, however many rooms share it: rooms with spikes and fire, and with fire and
  // gas, need three buttons, in the order fire, gas, spikes.
  std::vector<std::string> ids;
  for (int i = 0; level && i < level->GetRoomCount(); ++i) {
    const auto room = level->GetRoomAtIndex(i);
    room->OnReactionDeactivate.AddListener({this, &Self::OnReactionDeactivate});
    for (const auto& reaction : room->GetReactions())
      if (std::ranges::count(ids, reaction->GetID()) == 0) ids.push_back(reaction->GetID());
  }
  // IDs that differ only in case count as equal here, and the stable sort keeps them in the order
  // in which they were found.
  std::ranges::stable_sort(ids, ComesFirstInAlphabet);
  if (ids.size() > _reactionButtons.size()) LogError("The level has more kinds of reaction than the desk has buttons");
  for (std::size_t i = 0; i < _reactionButtons.size(); ++i) {
    _reactionButtons[i]->GetObject().SetActive(i < ids.size());
    if (i >= ids.size()) continue;
    _reactionButtons[i]->SetID(ids[i]);
    _reactionButtons[i]->SetIcon(GetSpriteForID(ids[i]));
  }
  // Has to follow the loop, since buttons are matched to reactions by the IDs given there.
  ShowWatchedRoom();
  OnSetup.Invoke();
}

Ref<Sprite> ZoziduriDiveReactionMainController::GetSpriteForID(const std::string& id) const {
  // The first entry with the ID wins, and an ID without one gets a null sprite.
  const auto found = std::ranges::find(_idSpriteDataList, id, &IDSpriteData::ID);
  return found == _idSpriteDataList.end() ? nullptr : found->Sprite;
}

Ref<ZoziduriDiveLevelRoomController> ZoziduriDiveReactionMainController::GetWatchedRoom() const {
  const auto level = FindInScenes<ZoziduriDiveLevelController>();
  return level ? level->GetRoomAtIndex(_cameraMainController->GetCurrentCameraControllerIndex()) : nullptr;
}

void ZoziduriDiveReactionMainController::ShowWatchedRoom() {
  const auto room = GetWatchedRoom();
  if (!room) return;
  for (const auto& button : _reactionButtons) {
    bool isThere = false, isRunning = false;
    for (const auto& reaction : room->GetReactions()) {
      if (reaction->GetID() != button->GetID()) continue;
      isThere = true;
      // Gathered over all matches, so one running reaction is enough when several in the room
      // share an ID.
      isRunning |= reaction->IsActive();
    }
    // The order matters: SetPressed puts on a usable look, which SetSelectable then covers if the
    // room lacks the reaction. The other way round, a missing reaction would look available.
    button->SetPressed(isRunning);
    button->SetSelectable(isThere, false);
  }
}

void ZoziduriDiveReactionMainController::OnButtonPressed(ZoziduriDiveButtonController& button) {
  // Goes down before the reaction is activated, so that an end reported during Activate isn't
  // overwritten.
  button.SetPressed(true);
  const auto room = GetWatchedRoom();
  if (!room) return;
  for (const auto& reaction : room->GetReactions())
    if (reaction->GetID() == button.GetID()) return reaction->Activate();
  button.SetSelectable(false, false);  // it is down, but still looks as if it did nothing
}

void ZoziduriDiveReactionMainController::OnReactionDeactivate(ZoziduriDiveLevelRoomController& room, int index) {
  // Other rooms are ignored, as their buttons aren't on show; ShowWatchedRoom reads their state
  // once they are watched.
  if (GetWatchedRoom().Get() != &room) return;
  for (const auto& button : _reactionButtons)
    if (button->GetID() == room.GetReactionAtIndex(index)->GetID()) button->SetPressed(false);
}

DESCRIBE(ZoziduriDiveJoystickController, FIELDS(_mainController, _canMove), OPERATIONS(SetCanMove))

void ZoziduriDiveJoystickController::OnCreated() {
  _mainController->OnJoystickDelta.AddListener({this, &Self::OnJoystickDelta});
  // Release isn't held back by _canMove, so a stick that is locked while tilted still returns to
  // rest.
  _mainController->OnJoystickRelease.AddListener({this, [this] { Rest(); }});
}

void ZoziduriDiveJoystickController::OnJoystickDelta(Vector2 offset) {
  if (_canMove) Tilt(offset);
}

DESCRIBE(ZoziduriDiveJoystickView,
         FIELDS(_mainController, _joystickTopRenderer, _joystickTopInactiveMaterial, _joystickTopActiveMaterial))

void ZoziduriDiveJoystickView::OnCreated() {
  _mainController->OnCanMoveChanged.AddListener({this, &Self::Show});
  // Sets the first look, since the event reports only later calls of SetCanMove.
  Show(_mainController->CanMove());
}

void ZoziduriDiveJoystickView::Show(bool canMove) {
  _joystickTopRenderer->SetSharedMaterial(canMove ? _joystickTopActiveMaterial : _joystickTopInactiveMaterial);
}
