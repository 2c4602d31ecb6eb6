/*
 * Connects the vehicle buttons to the player. A press goes through Take to the player controller;
 * the body's change event then comes back to Show, which sets the toggles from the vehicle really
 * in use, so that they follow the race and not the clicks.
 */
#include "Games/DizozivirazUru/DizozivirazUruButtons.h"

#include <algorithm>

#include "ZidFramework/Meta/Buttons.h"

using namespace engine;

DESCRIBE(DizozivirazUruUIManager, FIELDS(_buttons))

void DizozivirazUruUIManager::Initialize(const std::vector<DizozivirazUruType>& obstaclesUsed) {
  // The position in the list is the enum value: with NATURAL and LAVA on offer, buttons 0 and 3
  // are shown.
  for (std::size_t i = 0; i < _buttons.size(); ++i)
    if (_buttons[i]) _buttons[i]->SetActive(std::ranges::count(obstaclesUsed, static_cast<DizozivirazUruType>(i)) > 0);
}

DESCRIBE(DizozivirazUruToggleUIView, FIELDS(_playerController, _toggleList))

void DizozivirazUruToggleUIView::OnCreated() {
  for (std::size_t i = 0; i < _toggleList.size(); ++i) {
    if (!_toggleList[i]) continue;
    UIUtilityExtension2::OnToggleDown(_toggleList[i], {this, [this, i] { Take(static_cast<DizozivirazUruType>(i)); }});
    // The click that ends the press would switch it off again.
    _toggleList[i]->OnValueChanged.AddListener({this, [this](bool) { ShowCurrent(); }});
  }
}

void DizozivirazUruToggleUIView::Setup() {
  _playerController->GetSpawnedEntity()->OnCurrentVehicleTypeChanged.AddListener(
      {this, &Self::OnCurrentVehicleTypeChanged});
  ShowCurrent();
}

void DizozivirazUruToggleUIView::Take(DizozivirazUruType vehicle) {
  // Pressing the current vehicle's toggle does nothing, so it cannot set off another change; nor
  // does a press before there is a body.
  if (_playerController->GetSpawnedEntity() && _playerController->GetCurrentVehicle() != vehicle)
    _playerController->ChangeVehicle(vehicle);
}

void DizozivirazUruToggleUIView::ShowCurrent() {
  if (_playerController->GetSpawnedEntity()) Show(_playerController->GetCurrentVehicle());
}

void DizozivirazUruToggleUIView::Show(DizozivirazUruType vehicle) {
  for (std::size_t i = 0; i < _toggleList.size(); ++i)
    if (_toggleList[i]) _toggleList[i]->SetValue(static_cast<DizozivirazUruType>(i) == vehicle);
}
