/*
 * Gives buttons and toggles ways to answer to a finger: callbacks on the press itself, looks that
 * change while pressed, and an on-off state that can be stored. The helpers at the top all end in
 * an EventTrigger on the widget's object. Buttons with an ID enter themselves in a shared
 * controller while they are enabled, so that other code can ask for them by name. The effects and
 * the toggle stand alone and need only the objects assigned to them.
 */
#include "ZidFramework/Meta/Buttons.h"

#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

void UIUtilityZid::AddEventType(const Ref<EventTrigger>& trigger, PointerEventKind type,
                                const Callback<const PointerEvent&>& callback) {
  trigger->Add(type, callback);
}
void UIUtilityZid::AddEventType(const Ref<EventTrigger>& trigger, PointerEventKind type, const Callback<>& action) {
  // The action is captured by copy, since it runs long after the caller's reference may have
  // ended.
  trigger->Add(type, [action](const PointerEvent&) { action(); });
}
void UIUtilityZid::AddTriggerEventPointerDown(const Ref<Button>& button, const Callback<>& action) {
  AddEventType(MonoUtilityZid::GetOrAddComponent<EventTrigger>(*button), PointerEventKind::Down, action);
}
void UIUtilityZid::OnButtonDown(const Ref<Button>& button, const Callback<>& action) {
  AddTriggerEventPointerDown(button, action);
}
void UIUtilityZid::Switch(const Ref<Toggle>& toggle) { toggle->SetValue(!toggle->GetValue()); }

void UIUtilityExtension2::OnToggleDown(const Ref<Toggle>& toggle, const Callback<>& action) {
  UIUtilityZid::AddEventType(MonoUtilityZid::GetOrAddComponent<EventTrigger>(*toggle), PointerEventKind::Down, action);
}

// ------------------------------------------------------------------------------------------------------- buttons by ID

DESCRIBE(ButtonID, FIELDS(_id, _button))

void ButtonID::OnEnabled() { ButtonIDController::Instance->Register(*this); }
void ButtonID::OnDisabled() {
  // The controller may already be gone when a scene is taken down, and its registry with it.
  if (const auto controller = ButtonIDController::Instance.GetStored()) controller->Unregister(*this);
}
void ButtonID::OnReset() { FillOwn(*this, _button); }

DESCRIBE(ButtonIDController)

Ref<ButtonID> ButtonIDController::GetButtonID(const std::string& id) const {
  // Only enabled buttons are registered, so one that is disabled counts as not found, too.
  const Ref<ButtonID> found = _buttonIDs.Find(id);
  if (!found) LogError("ButtonID \"", id, "\" not found!");
  return found;
}

// -------------------------------------------------------------------------------------------------- how buttons answer

DESCRIBE(ButtonPressActivateEffect, FIELDS(_pressedObject, _releasedObject))

void ButtonPressActivateEffect::Show(bool isPressed) {
  _pressedObject->SetActive(isPressed);
  _releasedObject->SetActive(!isPressed);
}

DESCRIBE(ButtonPressOffsetEffect, FIELDS(_button, _targetOffsetTransform, _offset))

void ButtonPressOffsetEffect::OnReset() {
  FillOwn(*this, _button);
  // A target that is already assigned is kept. Otherwise the button's face is moved, or the
  // button's own rectangle if it has no face.
  if (!_targetOffsetTransform && _button)
    _targetOffsetTransform = _button->Face ? &_button->Face->GetRectangle() : _button->Find<Rectangle>();
}
void ButtonPressOffsetEffect::OnCreated() {
  // The resting place is read once. Anything that moves the target later is undone by the next
  // press or release.
  _initialLocalPosition = _targetOffsetTransform->GetTransform().GetLocalPosition();
}
void ButtonPressOffsetEffect::OnPointerDown(const PointerEvent&) {
  // Counted from the resting place, not from where the target is now, so two presses without a
  // release between them don't sink it twice.
  _targetOffsetTransform->GetTransform().SetLocalPosition(_initialLocalPosition + _offset);
}
void ButtonPressOffsetEffect::OnPointerUp(const PointerEvent&) {
  _targetOffsetTransform->GetTransform().SetLocalPosition(_initialLocalPosition);
}

DESCRIBE(ButtonToggleController,
         FIELDS(_button, _activeObject, _inactiveObject, _initialIsActive, _isActive, _storedKey, OnSetActive,
                OnSetInactive, OnSetActiveValue),
         OPERATIONS(SetIsActive, ToggleActive, SetActiveValue, SetActive, SetInactive))

void ButtonToggleController::OnReset() { FillOwn(*this, _button); }
void ButtonToggleController::OnCreated() {
  // The initial state becomes 1 or 0 as the default, so a key that was never stored gives the
  // initial state. Where the result equals _isActive, SetIsActive does nothing, so the two objects
  // have to be set up to match _isActive beforehand.
  SetIsActive(_storedKey.empty() ? _initialIsActive : StoredSettings::GetInt(_storedKey, _initialIsActive) == 1);
  _button->OnClick.AddListener({this, &Self::ToggleActive});
}
void ButtonToggleController::SetIsActive(bool isActive) {
  // Also ends the circle when a listener of OnSetActiveValue sets the same value again.
  if (isActive == _isActive) return;
  // State, storage and objects are all up to date before the events, so listeners see the new
  // state.
  _isActive = isActive;
  if (!_storedKey.empty()) Store(_storedKey, isActive);
  if (_activeObject) _activeObject->SetActive(isActive);
  if (_inactiveObject) _inactiveObject->SetActive(!isActive);
  (isActive ? OnSetActive : OnSetInactive).Invoke();
  OnSetActiveValue.Invoke(isActive);
}
