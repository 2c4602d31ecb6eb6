/*
 * Turns the main controller's modelling events into a repeating haptic buzz. Listeners are
 * attached once in OnCreated, so Setup has nothing to do, while Stop and Unsetup silence a buzz
 * that is still running.
 */
#pragma once

#include "Engine/Platform/Haptics.h"
#include "Games/Zuruviz/ZuruvizMainController.h"

// Buzzes while the player models: weaker over the inner zone, stronger over the outer one.
class ZuruvizVibrationController : public GameplayBehaviourBase {
 public:
  void Vibrate(engine::HapticKind mode, float delay);
  void StopVibration();
  void Setup() override {}
  void Stop() override { StopVibration(); }
  void Unsetup(bool isQuittingGameplay) override { StopVibration(); }
  void OnCreated() override;

 private:
  void CheckAndVibrate(engine::Vector3 screenSpacePos);
  engine::Routine BuzzCRT();

  engine::Ref<ZuruvizMainController> _mainController;
  engine::HapticKind _weakerHapticType = engine::HapticKind::Light;
  float _weakerDelay = 0.075f;  // seconds between buzzes
  engine::HapticKind _strongerHapticType = engine::HapticKind::Medium;
  float _strongerDelay = 0.1f;
  engine::LayerMask _castLayerMask = engine::LayerMask::All();
  float _castRadius = 0.5f;
  std::string _tagInner = "Player";
  std::string _tagOuter = "Enemy";
  // None means that nothing is buzzing. Otherwise it is the kind being repeated, which
  // CheckAndVibrate compares with the new one to avoid needless restarts.
  engine::HapticKind _currentHapticType = engine::HapticKind::None;
  float _currentDelay = 0;
  COMPONENT(ZuruvizVibrationController, GameplayBehaviourBase)
};
