#pragma once

#include "Games/DodeZozozaRaved/DodeZozozaRavedMainController.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Play/Desk.h"

// Asks for a tool.
class DodeZozozaRavedHandSwitchButtonController : public DeskButton {
 public:
  SceneEventString OnPressed;
  engine::SceneEvent OnSetActive;

  const std::string& GetHandTypeID() const { return _handTypeID; }
  bool IsActive() const { return _isActive; }
  void Press() override { OnPressed.Invoke(_handTypeID); }
  void SetActive(bool value, bool canInvokeSetActive);

 private:
  std::string _handTypeID;
  engine::Ref<engine::Material> _activeMaterial;
  bool _isActive = false;
  COMPONENT(DodeZozozaRavedHandSwitchButtonController, DeskButton)
};

// The row of tool buttons.
class DodeZozozaRavedHandSwitchButtonMainController : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  void OnFirstFrame() override;

 private:
  void OnPressed(std::string id);

  engine::Ref<DodeZozozaRavedMainController> _mainController;
  // First that of the tool the robot comes with.
  std::vector<engine::Ref<DodeZozozaRavedHandSwitchButtonController>> _buttonList;
  COMPONENT(DodeZozozaRavedHandSwitchButtonMainController, GameplayBehaviourBase)
};

// Shows the colour of one wire that is to be cut.
class DodeZozozaRavedWireColorCodedRingController : public engine::Component {
 public:
  const std::string& GetID() const { return _id; }
  void SetID(const std::string& id) { _id = id; }
  void SetMaterial(const engine::Ref<engine::Material>& material) { _renderer->SetSharedMaterial(material); }
  void SetActive(bool value) { GetObject().SetActive(value); }
  void Deactivate() { SetMaterial(_inactiveMaterial); }

 private:
  engine::Ref<engine::Renderer> _renderer;
  engine::Ref<engine::Material> _inactiveMaterial;
  std::string _id;
  COMPONENT(DodeZozozaRavedWireColorCodedRingController, engine::Component)
};

// The desk's stick, and the rings.
class DodeZozozaRavedVisualJoystickController : public DeskStick {
 public:
  void Setup() override;
  void OnCreated() override;

 private:
  void OnJoystickDelta(engine::Vector2 delta);
  void OnCutWire(DodeZozozaRavedWireController& wire);

  engine::Ref<DodeZozozaRavedMainController> _mainController;
  std::vector<engine::Ref<DodeZozozaRavedWireColorCodedRingController>> _colorCodedRingList;
  COMPONENT(DodeZozozaRavedVisualJoystickController, DeskStick)
};

// A joint's lamp: lit while it has the stick, blinking while it moves.
class DodeZozozaRavedVisualJoystickStateView : public engine::Component {
 public:
  void SetActive(int activeJointIndex, bool isBlinkingActive);

 private:
  engine::Routine BlinkCRT();
  void Light(bool isOn) { _renderer->SetSharedMaterial(isOn ? _activeMaterial : _inactiveMaterial); }

  int _activeJointIndex = 0;
  engine::Ref<engine::Renderer> _renderer;
  engine::Ref<engine::Material> _activeMaterial;
  engine::Ref<engine::Material> _inactiveMaterial;
  float _colorToggleDelay = 0.5f;  // seconds
  bool _wasBlinkingActive = false;
  COMPONENT(DodeZozozaRavedVisualJoystickStateView, engine::Component)
};

// Keeps the lamps and the stick's top in step with the robot.
class DodeZozozaRavedVisualJoystickView : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { LightTop(false); }
  void OnCreated() override;

 private:
  void OnJoystickDelta(engine::Vector2 delta);
  void OnRobotStateChanged(DodeZozozaRavedRobotController::StateType state);
  void Refresh(bool isBlinking);
  void LightTop(bool isOn);

  engine::Ref<DodeZozozaRavedMainController> _mainController;
  std::vector<engine::Ref<DodeZozozaRavedVisualJoystickStateView>> _stateList;
  engine::Ref<engine::Renderer> _joystickTopRenderer;
  engine::Ref<engine::Material> _joystickTopInactiveMaterial;
  engine::Ref<engine::Material> _joystickTopActiveMaterial;
  COMPONENT(DodeZozozaRavedVisualJoystickView, GameplayBehaviourBase)
};
