#pragma once

#include <vector>

#include "Games/DizozivirazUru/DizozivirazUruRacers.h"

// Shows the buttons of the vehicles that a level offers.
class DizozivirazUruUIManager : public engine::Component {
 public:
  void Initialize(const std::vector<DizozivirazUruType>& obstaclesUsed);

 private:
  std::vector<engine::Ref<engine::SceneObject>> _buttons;  // by vehicle
  COMPONENT(DizozivirazUruUIManager, engine::Component)
};

// A toggle for each vehicle: pressing one takes it, and only that of the player's vehicle is on. In the behaviour list
// it stands after the player.
class DizozivirazUruToggleUIView : public GameplayBehaviourBase {
 public:
  void OnCurrentVehicleTypeChanged(DizozivirazUruType vehicleType, DizozivirazUruType obstacleType) {
    Show(vehicleType);
  }

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  void OnCreated() override;

 private:
  void Take(DizozivirazUruType vehicle);
  void Show(DizozivirazUruType vehicle);
  void ShowCurrent();

  engine::Ref<DizozivirazUruPlayerController> _playerController;
  std::vector<engine::Ref<engine::Toggle>> _toggleList;  // by vehicle; may have gaps
  COMPONENT(DizozivirazUruToggleUIView, GameplayBehaviourBase)
};
