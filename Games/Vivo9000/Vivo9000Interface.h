#pragma once

#include <string>

#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Math/Gradient.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SceneEvents.h"

class CurrencyVisualController;
class Vivo9000Enemy;

// A bar with two fills: one jumps to each new value, the other trails it.
class Vivo9000FillBar : public engine::Component {
 public:
  SceneEventFloat OnValueChangedNormalized;

  float GetCurrentValue() const { return _currentValue; }
  float GetCurrentValue01() const { return _currentValue01; }
  float GetMinValue() const { return 0; }
  float GetMaxValue() const { return _maxValue; }
  void Refresh(bool isInstant);

 protected:
  void Fill(float currentValue, float maxValue, bool isInstant);
  void FitTo(const engine::Rectangle& frame);

 private:
  void Draw(engine::Rectangle& fill, const engine::Gradient& gradient, float share) const;

  engine::Ref<engine::Rectangle> _fillRect;  // both have an image
  engine::Ref<engine::Rectangle> _smoothFillRect;
  engine::Gradient _fillGradient;  // from empty to full
  engine::Gradient _smoothFillGradient;
  float _fillTime = 0.5f;  // seconds that the trailing one takes

  float _barWidth = 0;
  float _currentValue = 0;
  float _maxValue = 0;
  float _currentValue01 = 0;
  COMPONENT(Vivo9000FillBar, engine::Component)
};

// The way to the next form; as wide as its own rectangle.
class Vivo9000UIEvolutionMeter : public Vivo9000FillBar {
 public:
  void SetValue(float currentValue, float maxValue, int currentEvolutionLevel, int maxEvolutionLevel,
                bool isInstantFillRefresh);
  void ShowValue(bool show);
  void ShowLevels(bool show);

  void OnEnabled() override;

 private:
  engine::Ref<engine::SceneObject> _meterPanelRoot;
  engine::Ref<engine::SceneObject> _maxLevelPanelRoot;  // in its place at the top level
  engine::Ref<engine::Label> _valueText;
  engine::Ref<engine::Label> _currentLevelText;
  engine::Ref<engine::Label> _nextLevelText;
  std::string _maxLevelCaption = "MAX";  // empty: the number
  bool _showLevels = true;
  bool _showValue = true;
  bool _showMaxLevelPanel = true;

  int _lastEvolutionLevel = -1;
  COMPONENT(Vivo9000UIEvolutionMeter, Vivo9000FillBar)
};

// An enemy's health, on a canvas of its own. It isn't drawn for the dead, nor for one behind the camera.
class Vivo9000EnemyUI : public Vivo9000FillBar {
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
  COMPONENT(Vivo9000EnemyUI, Vivo9000FillBar)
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
