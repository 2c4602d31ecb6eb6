#include "Games/Vivo9000/Vivo9000Interface.h"

#include <utility>

#include "Engine/Interface/Graphic.h"
#include "Games/Vivo9000/Vivo9000Enemies.h"
#include "Games/Vivo9000/Vivo9000Player.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

void Vivo9000FillBar::FitTo(const Rectangle& frame) {
  _barWidth = frame.GetWidth();
  Refresh(true);
}

void Vivo9000FillBar::Fill(float currentValue, float maxValue, bool isInstant) {
  _maxValue = maxValue;
  _currentValue = Clamp(currentValue, 0, maxValue);
  _currentValue01 = InverseLerp(0, maxValue, currentValue);
  Refresh(isInstant);
  OnValueChangedNormalized.Invoke(_currentValue01);
}

void Vivo9000FillBar::Refresh(bool isInstant) {
  StopAllRoutines();
  Draw(*_fillRect, _fillGradient, _currentValue01);
  const auto trail = [this, from = InverseLerp(0, _barWidth, _smoothFillRect->GetWidth())](float t) {
    Draw(*_smoothFillRect, _smoothFillGradient, Lerp(from, _currentValue01, t));
  };
  if (isInstant || !IsOnActiveObject()) return trail(1);
  StartRoutine(Glide(_fillTime, trail));
}

void Vivo9000FillBar::Draw(Rectangle& fill, const Gradient& gradient, float share) const {
  fill.SetWidth(_barWidth * share);
  fill.Find<Image>()->Color = gradient.Evaluate(share);
}

DESCRIBE(Vivo9000FillBar,
         FIELDS(_fillRect, _smoothFillRect, _fillGradient, _smoothFillGradient, _fillTime, OnValueChangedNormalized),
         OPERATIONS(Refresh))

// --------------------------------------------------------------------------------------------------------------- meter

void Vivo9000UIEvolutionMeter::OnEnabled() {
  ShowValue(_showValue);
  ShowLevels(_showLevels);
  FitTo(*Find<Rectangle>());
}

void Vivo9000UIEvolutionMeter::ShowValue(bool show) {
  _showValue = show;
  _valueText->GetObject().SetActive(show);
}

void Vivo9000UIEvolutionMeter::ShowLevels(bool show) {
  _showLevels = show;
  _currentLevelText->GetObject().SetActive(show);
  _nextLevelText->GetObject().SetActive(show);
}

void Vivo9000UIEvolutionMeter::SetValue(float currentValue, float maxValue, int currentEvolutionLevel,
                                        int maxEvolutionLevel, bool isInstantFillRefresh) {
  const bool isAtTop = _showMaxLevelPanel && currentEvolutionLevel >= maxEvolutionLevel;
  _meterPanelRoot->SetActive(!isAtTop);
  _maxLevelPanelRoot->SetActive(isAtTop);
  _valueText->Text = Join(Clamp(currentValue, 0, maxValue), "/", maxValue);
  _currentLevelText->Text = ToText(currentEvolutionLevel);
  const int next = std::min(currentEvolutionLevel + 1, maxEvolutionLevel);
  _nextLevelText->Text = next < maxEvolutionLevel || _maxLevelCaption.empty() ? ToText(next) : _maxLevelCaption;
  const bool isNewLevel = std::exchange(_lastEvolutionLevel, currentEvolutionLevel) != currentEvolutionLevel;
  Fill(currentValue, maxValue, isInstantFillRefresh || isNewLevel);
}

DESCRIBE(Vivo9000UIEvolutionMeter,
         FIELDS(_meterPanelRoot, _maxLevelPanelRoot, _valueText, _currentLevelText, _nextLevelText, _maxLevelCaption,
                _showLevels, _showValue, _showMaxLevelPanel),
         OPERATIONS(ShowValue, ShowLevels))

// ---------------------------------------------------------------------------------------------------------- health bar

void Vivo9000EnemyUI::OnCreated() {
  _canvas = Find<Canvas>();
  _enemy->OnDamageTaken.AddListener({this, &Self::OnDamageTakenEventHandler});
  _enemy->OnDeath.AddListener({this, [this] { _isDead = true; }});
  OnDamageTakenEventHandler();
}

void Vivo9000EnemyUI::OnDamageTakenEventHandler() {
  SetValue(static_cast<float>(_enemy->GetCurrentHealth()), static_cast<float>(_enemy->GetMaxHealth()), false);
}

void Vivo9000EnemyUI::SetValue(float currentValue, float maxValue, bool isInstantFillRefresh) {
  Fill(currentValue, maxValue, isInstantFillRefresh);
}

Vector3 Vivo9000EnemyUI::WorldToUISpace(const Canvas& parentCanvas, const Vector3& worldPosition) {
  const Vector2 onScreen(Camera::GetMain()->WorldToScreen(worldPosition));
  const Vector2 onCanvas = parentCanvas.Find<Rectangle>()->ToLocalPoint(onScreen).value_or(Vector2());
  return parentCanvas.GetTransform().ToWorldPoint(Vector3(onCanvas));
}

void Vivo9000EnemyUI::OnLateFrame() {
  const Transform& enemy = _enemy->GetTransform();
  const Vector3 point = enemy.GetPosition() + enemy.GetForward() + _offset;
  _canvas->SetEnabled(!_isDead && Camera::GetMain()->WorldToScreen(point).z > 0);
  if (_canvas->IsEnabled()) _rootTransform->GetTransform().SetPosition(WorldToUISpace(*_canvas, point));
}

DESCRIBE(Vivo9000EnemyUI, FIELDS(_enemy, _offset, _rootTransform))

// ---------------------------------------------------------------------------------------------------------- controller

void Vivo9000UIController::Show(bool show) {
  _levelUICanvas->SetActive(show);
  _currencyVisualController->RootRectTransform->GetObject().SetActive(show);
  _rootCanvas->GetObject().SetActive(show);
}

void Vivo9000UIController::Setup() {
  _bossPhaseReached = false;
  _bossNotificationRoot->SetActive(false);
  Show(true);
  if (!Vivo9000Player::Instance) return;
  Vivo9000Player& player = *Vivo9000Player::Instance;
  for (SceneEvent* event : {&player.OnPowerIncrease, &player.OnDamageTaken, &player.OnEvolve, &player.OnUnevolve})
    event->AddListener({this, &Self::UpdatePlayerPowerText});
  UpdatePlayerPowerText();
  _evolutionMeter->Refresh(true);
  if (ThisLevel::GetIndex() > 0) return _gameplayTextRoot->SetActive(false);
  ThisLevel::Run(this, HideCRT(_gameplayTextRoot, _helpTextDuration));
}

void Vivo9000UIController::UpdatePlayerPowerText() {
  const Vivo9000Player& player = *Vivo9000Player::Instance;
  _evolutionMeter->SetValue(static_cast<float>(player.GetCurrentPowerPerForm() - 1),
                            static_cast<float>(player.GetEvolutionThresholdFactor() - 1), player.GetLevel() + 1,
                            Vivo9000Player::kFormCount, false);
  if (player.GetForm() != Vivo9000PlayerForm::Super || std::exchange(_bossPhaseReached, true)) return;
  _bossNotificationRoot->SetActive(true);
  _bossNotificationAudio->Play();
  ThisLevel::Run(this, HideCRT(_bossNotificationRoot, _bossNotificationDuration));
}

Routine Vivo9000UIController::HideCRT(Ref<SceneObject> object, float seconds) {
  co_await Seconds(seconds);
  object->SetActive(false);
}

DESCRIBE(Vivo9000UIController,
         FIELDS(_currencyVisualController, _rootCanvas, _levelUICanvas, _evolutionMeter, _gameplayTextRoot,
                _helpTextDuration, _bossNotificationRoot, _bossNotificationDuration, _bossNotificationAudio))
