#pragma once

#include "Engine/Interface/Canvas.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Play/TrailingBar.h"

class CurrencyVisualController;

// The bomb's way to its next level.
class VidodivarAveUIEvolutionMeter : public EvolutionMeterBase {
  COMPONENT(VidodivarAveUIEvolutionMeter, EvolutionMeterBase)
};

// Shows a level's interface and keeps the meter in step with the bomb. It stands after the main controller in the list.
class VidodivarAveUIController : public GameplayBehaviourBase {
 public:
  inline static Singleton<VidodivarAveUIController> Instance;

  void UpdateEvolutionMeter();

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnCreated() override;

 private:
  void ShowInterface(bool show);

  engine::Ref<engine::Canvas> _rootCanvas;
  engine::Ref<VidodivarAveUIEvolutionMeter> _evolutionMeter;
  engine::Ref<CurrencyVisualController> _currencyVisualController;
  engine::Ref<engine::SceneObject> _tutorial;
  float _tutorialMaxLevel = 1;  // the last level that shows it, from 1
  float _tutorialDuration = 5;  // seconds
  COMPONENT(VidodivarAveUIController, GameplayBehaviourBase)
};
