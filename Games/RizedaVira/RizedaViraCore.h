#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Components/Driving.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

class RizedaVira_SverweInput;

// The fuel bar. It begins switched off, and the core switches it on.
class RizedaVira_UI : public engine::Component {
 public:
  engine::Ref<engine::Image> FuelBar;

  float GetFuelUnitPerPercent() const;
  void SetFillBarAmount();

  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(RizedaVira_UI, engine::Component)
};

// A runner crosses the water on a path that is laid just ahead of it, and that the finger bends. Laying it burns fuel:
// cans refill the tank, the finish wins, and an empty tank ends in the water.
class RizedaVira_Core : public GameplayBehaviourBase {
 public:
  inline static Singleton<RizedaVira_Core> Instance;

  engine::Ref<ZeduvErideCameraMovement> CameraScript;
  engine::Ref<engine::Camera> Camera1;  // CameraOn switches this one on, and the other off
  engine::Ref<engine::Camera> Camera2;
  engine::Ref<RizedaVira_UI> UIscript;
  int PlayerFuelStart = 0;
  int PlayerFuelMax = 0;
  int PlayerFuelUsagePerPathCreated = 0;  // every 0.15 s
  float MaxSteering = 0;                  // degrees that one Bezier piece turns at most
  engine::Ref<RizedaVira_SverweInput> SverweInput;
  SafeEvent<> OnPlayerFuelChange;
  engine::Ref<engine::Canvas> GameplayCanvas;
  engine::Ref<engine::Transform> Player;  // the third child of the level

  int GetPlayerFuel() const { return _playerFuel; }  // may be below 0
  void SetPlayerFuel(int value);
  void UsePlayerFuel() { SetPlayerFuel(_playerFuel - PlayerFuelUsagePerPathCreated); }
  void ChangePlayerFuel(int fuelAmount) { SetPlayerFuel(std::min(_playerFuel + fuelAmount, PlayerFuelMax)); }
  engine::Routine CameraOn();

  void OnFirstFrame() override;
  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { Stop(); }

 private:
  int _playerFuel = 0;
  engine::Ref<engine::SceneObject> _lvlTemplate;  // the level's copy
  COMPONENT(RizedaVira_Core, GameplayBehaviourBase)
};

// A can. It fills the tank when it is touched, and then flies after the runner.
class RizedaVira_Fuel : public engine::Component {
 public:
  int FuelAmount = 0;

  void OnTriggerEnter(engine::Collider& other) override;
  void OnPhysicsStep() override;

 private:
  engine::Ref<engine::Transform> _player;  // once it was touched
  float _lerp = 0;
  COMPONENT(RizedaVira_Fuel, engine::Component)
};

// Triggers that win, and that lose.
class RizedaVira_Finish : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RizedaVira_Finish, engine::Component)
};
class RizedaVira_GameOver : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RizedaVira_GameOver, engine::Component)
};
