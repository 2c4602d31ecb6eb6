#include "Games/VidodivarAve/VidodivarAveUI.h"

#include "Games/VidodivarAve/VidodivarAvePlayer.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(VidodivarAveUIEvolutionMeter,
         FIELDS(_meterPanelRoot, _maxLevelPanelRoot, _fillRect, _smoothFillRect, _valueText, _currentLevelText,
                _nextLevelText, _fillGradient, _smoothFillGradient, _fillTime, _maxLevelCaption, _showLevels,
                _showValue, _showMaxLevelPanel, OnValueChangedNormalized),
         OPERATIONS(Refresh, ShowValue, ShowLevels))
DESCRIBE(VidodivarAveUIController,
         FIELDS(_rootCanvas, _evolutionMeter, _currencyVisualController, _tutorial, _tutorialMaxLevel,
                _tutorialDuration),
         OPERATIONS(UpdateEvolutionMeter))

void VidodivarAveUIEvolutionMeter::OnEnabled() {
  _barWidth = Find<Rectangle>()->GetWidth();
  ShowValue(_showValue);
  ShowLevels(_showLevels);
  Refresh(true);
}

void VidodivarAveUIEvolutionMeter::ShowValue(bool show) {
  _showValue = show;
  _valueText->GetObject().SetActive(show);
}

void VidodivarAveUIEvolutionMeter::ShowLevels(bool show) {
  _showLevels = show;
  _currentLevelText->GetObject().SetActive(show);
  _nextLevelText->GetObject().SetActive(show);
}

void VidodivarAveUIEvolutionMeter::SetValue(float currentValue, float maxValue, int currentEvolutionLevel,
                                            int maxEvolutionLevel, bool isInstantFillRefresh) {
  const bool showsMaxPanel = _showMaxLevelPanel && currentEvolutionLevel >= maxEvolutionLevel;
  _meterPanelRoot->GetObject().SetActive(!showsMaxPanel);
  _maxLevelPanelRoot->GetObject().SetActive(showsMaxPanel);

  _maxValue = maxValue;
  _currentValue = Clamp(currentValue, MIN_VALUE, maxValue);
  _currentValue01 = InverseLerp(MIN_VALUE, maxValue, currentValue);
  _valueText->Text = Join(_currentValue, "/", _maxValue);
  _currentLevelText->SetNumber(currentEvolutionLevel);
  const int next = std::min(currentEvolutionLevel + 1, maxEvolutionLevel);
  _nextLevelText->Text = next < maxEvolutionLevel || _maxLevelCaption.empty() ? Join(next) : _maxLevelCaption;

  Refresh(isInstantFillRefresh || currentEvolutionLevel != _lastEvolutionLevel);
  _lastEvolutionLevel = currentEvolutionLevel;
  OnValueChangedNormalized.Invoke(_currentValue01);
}

void VidodivarAveUIEvolutionMeter::Refresh(bool isInstant) {
  StopAllRoutines();
  const float from = _smoothFillRect->GetWidth(), to = _barWidth * _currentValue01;
  Fill(*_fillRect, _fillGradient, to);
  const auto catchUp = [this, from, to](float t) { Fill(*_smoothFillRect, _smoothFillGradient, Lerp(from, to, t)); };
  if (isInstant || !IsOnActiveObject()) return catchUp(1);
  StartRoutine(Glide(_fillTime, catchUp));
}

void VidodivarAveUIEvolutionMeter::Fill(Rectangle& fill, const Gradient& colors, float width) const {
  fill.SetWidth(width);
  fill.Find<Image>()->Color = colors.Evaluate(InverseLerp(0.f, _barWidth, width));
}

void VidodivarAveUIController::OnCreated() {
  Instance = this;
  Unsetup(false);
}

void VidodivarAveUIController::Setup() {
  _evolutionMeter->GetObject().SetActive(true);
  ShowInterface(true);
  ThisLevel::ShowHint(_tutorial, FloorToInt(_tutorialMaxLevel - 1), _tutorialDuration);
  VidodivarAvePlayer& bomb = *VidodivarAvePlayer::Instance;
  ThisLevel::Listen(bomb.OnPickup, {this, &VidodivarAveUIController::UpdateEvolutionMeter});
  ThisLevel::Listen(bomb.OnEvolution, {this, &VidodivarAveUIController::UpdateEvolutionMeter});
  UpdateEvolutionMeter();
  _evolutionMeter->Refresh(true);  // last, so that nothing of the level before drains away
}

void VidodivarAveUIController::UpdateEvolutionMeter() {
  const VidodivarAvePlayer& bomb = *VidodivarAvePlayer::Instance;
  // Full one pickup early: the last one empties it.
  _evolutionMeter->SetValue(static_cast<float>(bomb.GetCurrentPickups()),
                            static_cast<float>(bomb.GetMaxEvolution() - 1), bomb.GetCurrentLevel(), bomb.GetMaxLevel(),
                            false);
}

void VidodivarAveUIController::Stop() { _evolutionMeter->GetObject().SetActive(false); }

void VidodivarAveUIController::Unsetup(bool isQuittingGameplay) {
  ShowInterface(false);
  if (_tutorial) _tutorial->SetActive(false);
}

void VidodivarAveUIController::ShowInterface(bool show) {
  _rootCanvas->GetObject().SetActive(show);
  _currencyVisualController->RootRectTransform->GetObject().SetActive(show);
}
