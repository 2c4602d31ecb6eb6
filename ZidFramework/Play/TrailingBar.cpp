/*
 * Draws a bar whose second fill glides after the first, and a level meter on top of it. Fill
 * stores the value and its share of the maximum, Refresh draws both fills from that share, and
 * listeners are told last. The meter's SetValue chooses the panel, writes the labels and then
 * calls Fill. FitTo has to supply the width before fills can show, which OnEnabled sees to.
 */
#include "ZidFramework/Play/TrailingBar.h"

#include <utility>

#include "Engine/Interface/Graphic.h"
#include "Engine/Platform/Text.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(TrailingBar,
         FIELDS(_fillRect, _smoothFillRect, _fillGradient, _smoothFillGradient, _fillTime, OnValueChangedNormalized),
         OPERATIONS(Refresh))

void TrailingBar::FitTo(const Rectangle& frame) {
  _barWidth = frame.GetWidth();
  Refresh(true);
}

void TrailingBar::Fill(float currentValue, float maxValue, bool isInstant) {
  _maxValue = maxValue;
  _currentValue = Clamp(currentValue, MIN_VALUE, maxValue);
  _currentValue01 = InverseLerp(MIN_VALUE, maxValue, currentValue);
  Refresh(isInstant);
  OnValueChangedNormalized.Invoke(_currentValue01);
}

void TrailingBar::Refresh(bool isInstant) {
  // An earlier glide would go on setting the same fill's width, so it ends here.
  StopAllRoutines();
  Draw(*_fillRect, _fillGradient, _currentValue01);
  // Starts from the width on screen, so an interrupted glide carries on without a jump: 150 of 200
  // gives 0.75, and halfway to 0.25 it shows 0.5.
  const auto trail = [this, from = InverseLerp(0, _barWidth, _smoothFillRect->GetWidth())](float t) {
    Draw(*_smoothFillRect, _smoothFillGradient, Lerp(from, _currentValue01, t));
  };
  // Without an active object to run the routine, the fill goes straight to its end.
  if (isInstant || !IsOnActiveObject()) return trail(1);
  StartRoutine(Glide(_fillTime, trail));
}

void TrailingBar::Draw(Rectangle& fill, const Gradient& gradient, float share) const {
  fill.SetWidth(_barWidth * share);
  fill.Find<Image>()->Color = gradient.Evaluate(share);
}

// --------------------------------------------------------------------------------------------------------------- meter

DESCRIBE(EvolutionMeterBase,
         FIELDS(_meterPanelRoot, _maxLevelPanelRoot, _valueText, _currentLevelText, _nextLevelText, _maxLevelCaption,
                _showLevels, _showValue, _showMaxLevelPanel),
         OPERATIONS(ShowValue, ShowLevels))

void EvolutionMeterBase::OnEnabled() {
  ShowValue(_showValue);
  ShowLevels(_showLevels);
  FitTo(*Find<Rectangle>());
}

void EvolutionMeterBase::ShowValue(bool show) {
  // Kept so that OnEnabled applies the latest choice again.
  _showValue = show;
  _valueText->GetObject().SetActive(show);
}

void EvolutionMeterBase::ShowLevels(bool show) {
  _showLevels = show;
  _currentLevelText->GetObject().SetActive(show);
  _nextLevelText->GetObject().SetActive(show);
}

void EvolutionMeterBase::SetValue(float currentValue, float maxValue, int currentEvolutionLevel, int maxEvolutionLevel,
                                  bool isInstantFillRefresh) {
  const bool isAtTop = _showMaxLevelPanel && currentEvolutionLevel >= maxEvolutionLevel;
  _meterPanelRoot->SetActive(!isAtTop);
  _maxLevelPanelRoot->SetActive(isAtTop);
  _valueText->Text = Join(Clamp(currentValue, MIN_VALUE, maxValue), "/", maxValue);
  _currentLevelText->Text = ToText(currentEvolutionLevel);
  const int next = std::min(currentEvolutionLevel + 1, maxEvolutionLevel);
  // With a maximum of 5, level 3 shows "4" next, and level 4 shows the caption.
  _nextLevelText->Text = next < maxEvolutionLevel || _maxLevelCaption.empty() ? ToText(next) : _maxLevelCaption;
  // A new level fills at once instead of gliding from the old level's share. The initial -1 makes
  // the first call for a level from 0 up instant too.
  const bool isNewLevel = std::exchange(_lastEvolutionLevel, currentEvolutionLevel) != currentEvolutionLevel;
  Fill(currentValue, maxValue, isInstantFillRefresh || isNewLevel);
}
