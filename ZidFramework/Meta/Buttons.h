#pragma once

#include <string>

#include "Engine/Interface/Pointer.h"
#include "Engine/Interface/Widgets.h"
#include "ZidFramework/Core/Registries.h"
#include "ZidFramework/Core/SceneEvents.h"

// Calls that come the moment a finger goes down, not when it has clicked. Each adds one more.
namespace UIUtilityZid {

void OnButtonDown(const engine::Ref<engine::Button>& button, const engine::Callback<>& action);
void AddTriggerEventPointerDown(const engine::Ref<engine::Button>& button, const engine::Callback<>& action);
void AddEventType(const engine::Ref<engine::EventTrigger>& trigger, engine::PointerEventKind type,
                  const engine::Callback<const engine::PointerEvent&>& callback);
void AddEventType(const engine::Ref<engine::EventTrigger>& trigger, engine::PointerEventKind type,
                  const engine::Callback<>& action);
void Switch(const engine::Ref<engine::Toggle>& toggle);  // on or off, whichever it wasn't

}  // namespace UIUtilityZid

namespace UIUtilityExtension2 {

void OnToggleDown(const engine::Ref<engine::Toggle>& toggle, const engine::Callback<>& action);

}  // namespace UIUtilityExtension2

// ------------------------------------------------------------------------------------------------------- buttons by ID

class ButtonID : public engine::Component {
 public:
  const std::string& GetID() const { return _id; }
  const engine::Ref<engine::Button>& GetButton() const { return _button; }

  void OnEnabled() override;
  void OnDisabled() override;
  void OnReset() override;

 private:
  std::string _id;
  engine::Ref<engine::Button> _button;
  COMPONENT(ButtonID, engine::Component)
};

class ButtonIDController : public engine::Component {
 public:
  inline static Singleton<ButtonIDController> Instance;

  void Register(ButtonID& buttonID) { _buttonIDs.Register(*this, buttonID); }
  void Unregister(ButtonID& buttonID) { _buttonIDs.Unregister(buttonID); }
  engine::Ref<ButtonID> GetButtonID(const std::string& id) const;  // a missing one is logged

 private:
  IDRegistry<ButtonID> _buttonIDs;
  COMPONENT(ButtonIDController, engine::Component)
};

// -------------------------------------------------------------------------------------------------- how buttons answer

// Another picture while it is pressed.
class ButtonPressActivateEffect : public engine::Component {
 public:
  void OnCreated() override { Show(false); }
  void OnPointerDown(const engine::PointerEvent&) override { Show(true); }
  void OnPointerUp(const engine::PointerEvent&) override { Show(false); }

 private:
  void Show(bool isPressed);
  engine::Ref<engine::SceneObject> _pressedObject;
  engine::Ref<engine::SceneObject> _releasedObject;
  COMPONENT(ButtonPressActivateEffect, engine::Component)
};

// Its picture sinks while it is pressed.
class ButtonPressOffsetEffect : public engine::Component {
 public:
  void OnCreated() override;
  void OnPointerDown(const engine::PointerEvent&) override;
  void OnPointerUp(const engine::PointerEvent&) override;
  void OnReset() override;

 private:
  engine::Ref<engine::Button> _button;
  engine::Ref<engine::Rectangle> _targetOffsetTransform;
  engine::Vector3 _offset{0, -10, 0};  // within its parent
  engine::Vector3 _initialLocalPosition;
  COMPONENT(ButtonPressOffsetEffect, engine::Component)
};

// A button that is on or off.
class ButtonToggleController : public engine::Component {
 public:
  engine::SceneEvent OnSetActive;
  engine::SceneEvent OnSetInactive;
  SceneEventBool OnSetActiveValue;  // after either

  bool GetIsActive() const { return _isActive; }
  void SetIsActive(bool isActive);
  void ToggleActive() { SetIsActive(!_isActive); }
  void SetActiveValue(bool isActive) { SetIsActive(isActive); }
  void SetActive() { SetIsActive(true); }
  void SetInactive() { SetIsActive(false); }

  void OnCreated() override;
  void OnReset() override;

 private:
  engine::Ref<engine::Button> _button;
  engine::Ref<engine::SceneObject> _activeObject;  // seen while it is on
  engine::Ref<engine::SceneObject> _inactiveObject;
  bool _initialIsActive = true;
  bool _isActive = true;
  std::string _storedKey;  // under which it is remembered from one run to the next; empty: it isn't
  COMPONENT(ButtonToggleController, engine::Component)
};
