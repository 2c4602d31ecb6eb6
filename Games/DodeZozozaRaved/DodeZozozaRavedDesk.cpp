#include "Games/DodeZozozaRaved/DodeZozozaRavedDesk.h"

#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(DodeZozozaRavedHandSwitchButtonController, FIELDS(_handTypeID, _activeMaterial, OnPressed, OnSetActive))

void DodeZozozaRavedHandSwitchButtonController::SetActive(bool value, bool canInvokeSetActive) {
  _isActive = value;
  Wear(value ? _activeMaterial : _inactiveMaterial);
  if (value && canInvokeSetActive) OnSetActive.Invoke();
}

DESCRIBE(DodeZozozaRavedHandSwitchButtonMainController, FIELDS(_mainController, _buttonList))

void DodeZozozaRavedHandSwitchButtonMainController::OnFirstFrame() {
  for (const auto& button : _buttonList) button->OnPressed.AddListener({this, &Self::OnPressed});
}

void DodeZozozaRavedHandSwitchButtonMainController::Setup() {
  for (const auto& button : _buttonList) button->SetActive(button == _buttonList.front(), false);
}

void DodeZozozaRavedHandSwitchButtonMainController::OnPressed(std::string id) {
  if (!GameplayManager::Instance->IsInGameplay() ||
      !_mainController->IsRobotIn(DodeZozozaRavedRobotController::StateType::Arm))
    return;
  const auto hands = _mainController->GetRobotControllerInstance()->GetHandSwitchController();
  if (hands->GetJointByID(id))
    for (const auto& button : _buttonList) button->SetActive(button->GetHandTypeID() == id, true);
  hands->SetHandTypeID(id);
}

DESCRIBE(DodeZozozaRavedWireColorCodedRingController, FIELDS(_renderer, _inactiveMaterial, _id),
         OPERATIONS(SetActive, Deactivate))

DESCRIBE(DodeZozozaRavedVisualJoystickController, FIELDS(_mainController, _colorCodedRingList))

void DodeZozozaRavedVisualJoystickController::OnCreated() {
  _mainController->OnJoystickDelta.AddListener({this, &Self::OnJoystickDelta});
  _mainController->OnJoystickRelease.AddListener({this, [this] { Rest(); }});
}

void DodeZozozaRavedVisualJoystickController::Setup() {
  const auto bomb = FindInScenes<DodeZozozaRavedBombController>();
  if (!bomb) return LogError("The level has no bomb");
  bomb->OnCutWire.AddListener({this, &Self::OnCutWire});
  const auto wires = bomb->GetWiresToCut();
  for (std::size_t i = 0; i < _colorCodedRingList.size(); ++i) {
    auto& ring = *_colorCodedRingList[i];
    ring.SetActive(i < wires.size());
    if (i >= wires.size()) continue;
    ring.SetID(wires[i]->GetID());
    ring.SetMaterial(DodeZozozaRavedWireColorController::Instance->GetMaterialForID(ring.GetID()));
  }
}

void DodeZozozaRavedVisualJoystickController::OnJoystickDelta(Vector2 delta) {
  if (_mainController->IsRobotIn(DodeZozozaRavedRobotController::StateType::Arm)) Tilt(delta);
}

void DodeZozozaRavedVisualJoystickController::OnCutWire(DodeZozozaRavedWireController& wire) {
  for (const auto& ring : _colorCodedRingList)
    if (ring->GetID() == wire.GetID()) return ring->Deactivate();
}

DESCRIBE(DodeZozozaRavedVisualJoystickStateView,
         FIELDS(_activeJointIndex, _renderer, _activeMaterial, _inactiveMaterial, _colorToggleDelay))

void DodeZozozaRavedVisualJoystickStateView::SetActive(int activeJointIndex, bool isBlinkingActive) {
  const bool isMine = activeJointIndex == _activeJointIndex;
  if (isMine && isBlinkingActive) {
    if (!std::exchange(_wasBlinkingActive, true)) StartRoutine(BlinkCRT());
    return;
  }
  StopAllRoutines();
  _wasBlinkingActive = false;
  Light(isMine);
}

Routine DodeZozozaRavedVisualJoystickStateView::BlinkCRT() {
  for (bool isOn = true;; isOn = !isOn) {
    Light(isOn);
    co_await Seconds(_colorToggleDelay);
  }
}

DESCRIBE(DodeZozozaRavedVisualJoystickView, FIELDS(_mainController, _stateList, _joystickTopRenderer,
                                                   _joystickTopInactiveMaterial, _joystickTopActiveMaterial))

void DodeZozozaRavedVisualJoystickView::OnCreated() {
  _mainController->OnJoystickDelta.AddListener({this, &Self::OnJoystickDelta});
}

void DodeZozozaRavedVisualJoystickView::Setup() {
  const auto robot = _mainController->GetRobotControllerInstance();
  if (!robot) return;
  robot->OnCurrentStateChanged.AddListener({this, &Self::OnRobotStateChanged});
  robot->OnActiveJointIndexChanged.AddListener({this, [this] { Refresh(false); }});
  Refresh(false);
}

void DodeZozozaRavedVisualJoystickView::OnJoystickDelta(Vector2 delta) {
  if (!_mainController->IsRobotIn(DodeZozozaRavedRobotController::StateType::ArmWaitingToSwitchHand))
    Refresh(delta != Vector2());
}

void DodeZozozaRavedVisualJoystickView::OnRobotStateChanged(DodeZozozaRavedRobotController::StateType state) {
  Refresh(false);
  LightTop(state == DodeZozozaRavedRobotController::StateType::Arm);
}

void DodeZozozaRavedVisualJoystickView::Refresh(bool isBlinking) {
  const int index = _mainController->GetRobotControllerInstance()->GetCurrentlyControlledJointIndex();
  for (const auto& lamp : _stateList) lamp->SetActive(index, isBlinking);
}

void DodeZozozaRavedVisualJoystickView::LightTop(bool isOn) {
  _joystickTopRenderer->SetSharedMaterial(isOn ? _joystickTopActiveMaterial : _joystickTopInactiveMaterial);
}
