#pragma once

#include <string>

#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Math/Gradient.h"
#include "ZidFramework/Core/SceneEvents.h"

// A bar with two fills: one jumps to each new value, the other trails it.
class TrailingBar : public engine::Component {
 public:
  static constexpr float MIN_VALUE = 0;

  SceneEventFloat OnValueChangedNormalized;

  float GetCurrentValue() const { return _currentValue; }
  float GetCurrentValue01() const { return _currentValue01; }
  static float GetMinValue() { return MIN_VALUE; }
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
  COMPONENT(TrailingBar, engine::Component)
};

// The way from one level of growth to the next, as wide as its own rectangle. At the top a panel takes its place.
class EvolutionMeterBase : public TrailingBar {
 public:
  void SetValue(float currentValue, float maxValue, int currentEvolutionLevel, int maxEvolutionLevel,
                bool isInstantFillRefresh);
  void ShowValue(bool show);
  void ShowLevels(bool show);

  void OnEnabled() override;

 private:
  engine::Ref<engine::SceneObject> _meterPanelRoot;
  engine::Ref<engine::SceneObject> _maxLevelPanelRoot;
  engine::Ref<engine::Label> _valueText;
  engine::Ref<engine::Label> _currentLevelText;
  engine::Ref<engine::Label> _nextLevelText;
  std::string _maxLevelCaption = "MAX";  // empty: the number
  bool _showLevels = true;
  bool _showValue = true;
  bool _showMaxLevelPanel = true;

  int _lastEvolutionLevel = -1;
  COMPONENT(EvolutionMeterBase, TrailingBar)
};
