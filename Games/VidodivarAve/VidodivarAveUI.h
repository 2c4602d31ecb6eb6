#pragma once

#include <string>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Math/Gradient.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Singleton.h"

class CurrencyVisualController;

// A bar between two levels, as wide as its own rectangle: one fill jumps to the value and another catches up. At the
// highest level a panel takes its place.
class VidodivarAveUIEvolutionMeter : public engine::Component {
 public:
  static constexpr float MIN_VALUE = 0;

  SceneEventFloat OnValueChangedNormalized;

  float GetCurrentValue() const { return _currentValue; }
  float GetCurrentValue01() const { return _currentValue01; }
  static float GetMinValue() { return MIN_VALUE; }
  float GetMaxValue() const { return _maxValue; }

  void SetValue(float currentValue, float maxValue, int currentEvolutionLevel, int maxEvolutionLevel,
                bool isInstantFillRefresh);
  void Refresh(bool isInstant);
  void ShowValue(bool show);
  void ShowLevels(bool show);

  void OnEnabled() override;

 private:
  void Fill(engine::Rectangle& fill, const engine::Gradient& colors, float width) const;

  engine::Ref<engine::Rectangle> _meterPanelRoot;
  engine::Ref<engine::Rectangle> _maxLevelPanelRoot;
  engine::Ref<engine::Rectangle> _fillRect;  // both with an image
  engine::Ref<engine::Rectangle> _smoothFillRect;
  engine::Ref<engine::Label> _valueText;
  engine::Ref<engine::Label> _currentLevelText;
  engine::Ref<engine::Label> _nextLevelText;
  engine::Gradient _fillGradient;  // from empty to full
  engine::Gradient _smoothFillGradient;
  float _fillTime = 0.5f;                // seconds to catch up
  std::string _maxLevelCaption = "MAX";  // empty: its number
  bool _showLevels = true;
  bool _showValue = true;
  bool _showMaxLevelPanel = true;

  float _barWidth = 0;
  int _lastEvolutionLevel = -1;
  float _currentValue = 0;
  float _maxValue = 0;
  float _currentValue01 = 0;
  COMPONENT(VidodivarAveUIEvolutionMeter, engine::Component)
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
