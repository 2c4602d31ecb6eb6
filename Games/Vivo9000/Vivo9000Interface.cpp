/*
 * Keeps the level's interface in step with the game. An enemy's bar listens for damage and death
 * and is placed anew late in the frame, while the controller refreshes the evolution meter
 * whenever the fighter's power or form changes. Setup wires up the meter only if the fighter
 * already exists, since it subscribes to his events and reads his power.
 */
#include "Games/Vivo9000/Vivo9000Interface.h"

#include <utility>

#include "Engine/Rendering/Camera.h"
#include "Games/Vivo9000/Vivo9000Enemies.h"
#include "Games/Vivo9000/Vivo9000Player.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

DESCRIBE(Vivo9000UIEvolutionMeter)

// ---------------------------------------------------------------------------------------------------------- health bar

DESCRIBE(Vivo9000EnemyUI, FIELDS(_enemy, _offset, _rootTransform))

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
  // The way goes from world to screen, from screen to the canvas's own plane, and back to the
  // world, because the bar is placed by world position. A screen point that can't be put on the
  // canvas falls back to the canvas's local origin.
  const Vector2 onScreen(Camera::GetMain()->WorldToScreen(worldPosition));
  const Vector2 onCanvas = parentCanvas.Find<Rectangle>()->ToLocalPoint(onScreen).value_or(Vector2());
  return parentCanvas.GetTransform().ToWorldPoint(Vector3(onCanvas));
}

void Vivo9000EnemyUI::OnLateFrame() {
  const Transform& enemy = _enemy->GetTransform();
  const Vector3 point = enemy.GetPosition() + enemy.GetForward() + _offset;
  // A point behind the camera still has screen coordinates, and only its depth tells it apart.
  _canvas->SetEnabled(!_isDead && Camera::GetMain()->WorldToScreen(point).z > 0);
  if (_canvas->IsEnabled()) _rootTransform->GetTransform().SetPosition(WorldToUISpace(*_canvas, point));
}

// ---------------------------------------------------------------------------------------------------------- controller

DESCRIBE(Vivo9000UIController,
         FIELDS(_currencyVisualController, _rootCanvas, _levelUICanvas, _evolutionMeter, _gameplayTextRoot,
                _helpTextDuration, _bossNotificationRoot, _bossNotificationDuration, _bossNotificationAudio))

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
  // Power and threshold are both shown less one, so that power 1 is an empty bar: power 3 of 5
  // fills 2 of 4.
  _evolutionMeter->SetValue(static_cast<float>(player.GetCurrentPowerPerForm() - 1),
                            static_cast<float>(player.GetEvolutionThresholdFactor() - 1), player.GetLevel() + 1,
                            Vivo9000Player::kFormCount, false);
  // The flag is touched only in the Super form and stays set until the next Setup, so falling back
  // and evolving again brings no second notice.
  if (player.GetForm() != Vivo9000PlayerForm::Super || std::exchange(_bossPhaseReached, true)) return;
  _bossNotificationRoot->SetActive(true);
  _bossNotificationAudio->Play();
  ThisLevel::Run(this, HideCRT(_bossNotificationRoot, _bossNotificationDuration));
}

// The reference is taken by value because the routine goes on after its caller has returned.
Routine Vivo9000UIController::HideCRT(Ref<SceneObject> object, float seconds) {
  co_await Seconds(seconds);
  object->SetActive(false);
}
