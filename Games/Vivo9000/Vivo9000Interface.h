#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Canvas.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Play/TrailingBar.h"

class CurrencyVisualController;
class Vivo9000Enemy;

// The fighter's way to his next form.
class Vivo9000UIEvolutionMeter : public EvolutionMeterBase {
  COMPONENT(Vivo9000UIEvolutionMeter, EvolutionMeterBase)
};

// An enemy's health, on a canvas of its own. It isn't drawn for the dead, nor for one behind the camera.
class Vivo9000EnemyUI : public TrailingBar {
 public:
  void SetValue(float currentValue, float maxValue, bool isInstantFillRefresh);
  void OnDamageTakenEventHandler();
  static engine::Vector3 WorldToUISpace(const engine::Canvas& parentCanvas, const engine::Vector3& worldPosition);

  void OnCreated() override;
  void OnEnabled() override { FitTo(*_rootTransform); }
  void OnLateFrame() override;

 private:
  engine::Ref<Vivo9000Enemy> _enemy;
  engine::Vector3 _offset{0, 2, 0};  // from a metre before the enemy
  engine::Ref<engine::Rectangle> _rootTransform;

  engine::Ref<engine::Canvas> _canvas;
  bool _isDead = false;
  COMPONENT(Vivo9000EnemyUI, TrailingBar)
};

// Shows the level's interface, feeds the meter and announces the bosses. It is set up after the main controller.
class Vivo9000UIController : public GameplayBehaviourBase {
 public:
  void UpdatePlayerPowerText();

  void OnCreated() override { Show(false); }
  void Setup() override;
  void Unsetup(bool) override { Show(false); }

 private:
  void Show(bool show);
  static engine::Routine HideCRT(engine::Ref<engine::SceneObject> object, float seconds);

  engine::Ref<CurrencyVisualController> _currencyVisualController;
  engine::Ref<engine::Canvas> _rootCanvas;
  engine::Ref<engine::SceneObject> _levelUICanvas;
  engine::Ref<Vivo9000UIEvolutionMeter> _evolutionMeter;
  engine::Ref<engine::SceneObject> _gameplayTextRoot;  // help, seen once in the first level
  float _helpTextDuration = 3;                         // seconds
  engine::Ref<engine::SceneObject> _bossNotificationRoot;
  float _bossNotificationDuration = 3;
  engine::Ref<engine::AudioSource> _bossNotificationAudio;

  bool _bossPhaseReached = false;
  COMPONENT(Vivo9000UIController, GameplayBehaviourBase)
};
