#pragma once

#include "Engine/Platform/Haptics.h"
#include "ZidFramework/Play/StickShooter.h"

class DoradiroTimeController;

// A gunner, steered by joystick over tiles that light up, fires by himself at enemies who fire back, and once more for
// each fresh tile. When the finger lifts, time slows for as long as the lit tiles take to fade.
class DoradiroMainController : public StickShooterMain {
 public:
  engine::Ref<DoradiroTimeController> TimeController;
  bool DestroyAllBulletsOnWin = true;
  SafeEvent<> OnJoystickReleasedEvent;  // only in play

  void OnJoystickReleased();

  void OnCreated() override;
  void Setup() override;
  void Stop() override;
  COMPONENT(DoradiroMainController, StickShooterMain)
};

// The roster of enemies that stand and shoot.
class DoradiroTargetController : public StickShooterRoster {
 public:
  float EnemyPercentageKilledThreshold = 1;  // the share of the level's enemies that opens the doors, 0 to 1

  void Setup() override;

 private:
  engine::Routine CRT();
  COMPONENT(DoradiroTargetController, StickShooterRoster)
};

class DoradiroDoorController : public StickShooterDoor {
  COMPONENT(DoradiroDoorController, StickShooterDoor)
};

// Lets the player feel shots and deaths. It is set up after the main and the target controller.
class DoradiroVibrationController : public GameplayBehaviourBase {
 public:
  engine::Ref<DoradiroMainController> MainController;
  engine::Ref<DoradiroTargetController> TargetController;
  engine::HapticKind PlayerDieVibrationType = engine::HapticKind::Heavy;
  engine::HapticKind EnemyDieVibrationType = engine::HapticKind::Heavy;  // of those that the level begins with
  engine::HapticKind PlayerFireBulletVibrationType = engine::HapticKind::Light;

  void OnPlayerDie(engine::Vector3 p);
  void OnPlayerBulletFired(engine::Vector3 p);
  void OnEnemyDie(engine::Vector3 p);

  void Setup() override;
  void Unsetup(bool) override {}
  COMPONENT(DoradiroVibrationController, GameplayBehaviourBase)
};
