/*
 * Shows the state of a match: health bars, target markers, hit effects, figure animation,
 * counters, stars and vibration. Most of it is driven by events, from an agent's stats, weapon and
 * targeting or from the managers, and changes nothing in the rules of play. What must follow a
 * moving agent is placed in the late frame. Agents' own views look up their sources when enabled,
 * while match-wide ones subscribe in their first frame.
 */
#include "Games/DodazuVA/DodazuVAViews.h"

#include "Engine/Animation/Animator.h"
#include "Games/DodazuVA/DodazuVAManagers.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Meta/StartCountdownView.h"
#include "ZidFramework/Meta/Vibration.h"
#include "ZidFramework/Play/Gait.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DodazuVAAgentUI,
         FIELDS(MyAgent, MyRectTransform, MyCanvas, HealthSlider, AlwaysShow, XSecondsToShowAfterChange), ORDER(10))

void DodazuVAAgentUI::OnEnabled() {
  MyAgent->Stats->OnStatValueChanged.AddListener({this, &Self::OnStatValueChanged});
  HealthSlider->SetValue(1);
  MyCanvas->SetEnabled(AlwaysShow);
}

void DodazuVAAgentUI::OnDisabled() {
  MyAgent->Stats->OnStatValueChanged.RemoveListener({this, &Self::OnStatValueChanged});
}

// Shows the new value as a share of the maximum, so 3 of 10 gives 0.3; a maximum of 0 counts as
// empty instead of dividing. An empty bar is hidden even with AlwaysShow.
void DodazuVAAgentUI::OnStatValueChanged(DodazuVAStatType type, float oldValue, float newValue) {
  const float most = MyAgent->Stats->GetStatOfType(type).MaxValue;
  HealthSlider->SetValue(most > 0 ? newValue / most : 0);
  if (HealthSlider->GetValue() <= 0) return MyCanvas->SetEnabled(false);
  if (AlwaysShow) return;
  MyCanvas->SetEnabled(true);
  // Starts the wait afresh: with 2 s to show, changes at 0 and 1.5 s hide the bar at 3.5 s, not at
  // 2.
  StopAllRoutines();
  StartRoutine(HideCRT());
}

Routine DodazuVAAgentUI::HideCRT() {
  co_await Seconds(XSecondsToShowAfterChange);
  MyCanvas->SetEnabled(false);
}

void DodazuVAAgentUI::OnLateFrame() {
  MyCanvas->Fit();  // the agent has carried it along since
  PlaceOver(MyRectTransform->GetTransform(), MyAgent->MyTransform->GetPosition(), CameraManager::Instance->Camera);
}

DESCRIBE(DodazuVATargetMarker, FIELDS(MyAgent, MarkerObject, MarkerTransform))

void DodazuVATargetMarker::OnEnabled() {
  MyAgent->Targeting->OnTargetChanged.AddListener({this, &Self::OnTargetChanged});
}

void DodazuVATargetMarker::OnTargetChanged(Ref<Transform> target) {
  Target = target;
  // Applies the change at once, so the marker doesn't linger on the old target until the next late
  // frame.
  OnLateFrame();
}

void DodazuVATargetMarker::OnLateFrame() {
  // Moved before it is activated, so it doesn't appear at its former place. Without a target it is
  // switched off.
  if (Target) MarkerTransform->SetPosition(Target->GetPosition());
  MarkerObject->SetActive(static_cast<bool>(Target));
}

DESCRIBE(DodazuVADamageVFX, FIELDS(PS, EmitCount, OnHealthDamaged), OPERATIONS(Apply))

void DodazuVADamageVFX::OnEnabled() {
  MyAgent = FindInParents<DodazuVAAgent>();
  MyAgent->Stats->OnStatValueChanged.AddListener({this, &Self::OnStatValueChanged});
}

void DodazuVADamageVFX::OnDisabled() {
  MyAgent->Stats->OnStatValueChanged.RemoveListener({this, &Self::OnStatValueChanged});
}

void DodazuVADamageVFX::OnStatValueChanged(DodazuVAStatType type, float oldValue, float newValue) {
  // Healing and unchanged values are announced too, such as a hit on health already at its
  // minimum; neither is damage.
  if (type != DodazuVAStatType::Health || newValue >= oldValue) return;
  Apply();
  OnHealthDamaged.Invoke();
}

// ---------------------------------------------------------------------------------------------------------- the figure

DESCRIBE(DodazuVAAnimationControllerBridge,
         FIELDS(Agent, AC, Weapon, Stats, IdleStateSpeedThreshold, SpeedFactor, MaxSpeed, ShouldDisableACGOOnDie))

void DodazuVAAnimationControllerBridge::OnEnabled() {
  // Without this the first late frame would measure a jump from a stale position.
  _lastPosition = Agent->MyTransform->GetPosition();
  GameplayManager::Instance->OnGameStop.AddListener({this, &Self::OnGameStop});
  Weapon->OnFire.AddListener({this, &Self::OnFire});
  Stats->OnStatValueChanged.AddListener({this, &Self::OnStatValueChanged});
}

void DodazuVAAnimationControllerBridge::OnDisabled() {
  // The game manager may be gone by the time this is disabled, so it is tested before use.
  if (const Ref<GameplayManager> game = GameplayManager::Instance.GetStored())
    game->OnGameStop.RemoveListener({this, &Self::OnGameStop});
  Weapon->OnFire.RemoveListener({this, &Self::OnFire});
  Stats->OnStatValueChanged.RemoveListener({this, &Self::OnStatValueChanged});
}

void DodazuVAAnimationControllerBridge::OnLateFrame() {
  const Vector3 position = Agent->MyTransform->GetPosition();
  // Measures the way really covered since the last late frame, whatever moved the agent; the
  // exchange stores the new position for the next one.
  DebugSpeed = SpeedInThisFrame(std::exchange(_lastPosition, position), position);
  // A speed of 3 with a SpeedFactor of 0.5 gives 1.5, then held between 0 and MaxSpeed.
  ShowGait(*AC, Clamp(DebugSpeed * SpeedFactor, 0.f, MaxSpeed), IdleStateSpeedThreshold);
}

void DodazuVAAnimationControllerBridge::OnFire() { AC->Shoot(); }

void DodazuVAAnimationControllerBridge::OnStatValueChanged(DodazuVAStatType type, float oldValue, float newValue) {
  // Also keeps a further hit on a dead figure, from 0 to 0, from playing the death again.
  if (newValue >= oldValue) return;
  if (newValue > 0) return AC->Damage();
  AC->Die();
  if (ShouldDisableACGOOnDie) AC->GetObject().SetActive(false);
}

void DodazuVAAnimationControllerBridge::OnGameStop() {
  // The two sides being equal means a player who won or an enemy after a loss; the dead don't
  // cheer. It needs IsGameWon to be settled before OnGameStop is raised.
  if (!Agent->IsDead && Agent->IsPlayer() == GameplayManager::Instance->IsGameWon()) AC->Victory();
  Agent->RenderingTracker->SetWeaponRendererActive(false);
}

// ----------------------------------------------------------------------------------------------------------- the match

DESCRIBE(DodazuVAKillTrackingUI, FIELDS(AliveText, KilledText))

void DodazuVAKillTrackingUI::OnFirstFrame() {
  // Only listens: a count announced before this frame isn't fetched.
  DodazuVAAgentManager& match = *DodazuVAAgentManager::Instance;
  match.OnAliveEnemyCountChanged.AddListener({this, [this](int count) { AliveText->SetNumber(count); }});
  match.OnPlayerKilledCountChanged.AddListener({this, [this](int count) { KilledText->SetNumber(count); }});
}

DESCRIBE(DodazuVAStarUI, FIELDS(StarImageList, PercentageForStar3, PercentageForStar2))

int DodazuVAStarUI::CountStars(int kills, int enemies) const {
  // The thresholds are fractions of 1. With 5 kills of 7 the ratio is about 0.71, which at
  // thresholds of 0.9 and 0.5 gives 2 stars. A single kill earns one star at least, and the max
  // avoids dividing by 0.
  const float ratio = static_cast<float>(kills) / std::max(enemies, 1);
  return ratio >= PercentageForStar3 ? 3 : ratio >= PercentageForStar2 ? 2 : kills > 0 ? 1 : 0;
}

void DodazuVAStarUI::Stop() {
  // EnemyCount still holds the number that started, not those left alive, which makes it the right
  // divisor.
  Show(CountStars(DodazuVAPlayerManager::Instance->Player->KillCount, DodazuVAAgentManager::Instance->EnemyCount));
}

void DodazuVAStarUI::Show(int stars) {
  // Counts down along the list: 2 stars on three images give on, on, off.
  for (const Ref<Image>& star : StarImageList) star->SetEnabled(stars-- > 0);
}

DESCRIBE(DodazuVAVibrationBridge)

void DodazuVAVibrationBridge::OnFirstFrame() {
  _vm = VibrationManager::Instance;
  // The start countdown is optional; without it only hurting the player vibrates.
  if (StartCountdownView::Instance)
    StartCountdownView::Instance->OnCountdownEnd.AddListener({this, [this] { _vm->Vibrate(HapticKind::Medium); }});
  DodazuVAPlayerManager::Instance->OnPlayerHurt.AddListener({this, [this] { _vm->Vibrate(HapticKind::Light); }});
}

DESCRIBE(RotatingScript, FIELDS(xRotation, yRotation, zRotation, SpeedRotation))

void RotatingScript::OnFrame() {
  const Quaternion turn = Quaternion::AngleAxis(SpeedRotation, {xRotation, yRotation, zRotation});
  // Multiplied on to the current rotation, so the turns add up from frame to frame.
  GetTransform().SetLocalRotation(GetTransform().GetLocalRotation() * turn);
}

DESCRIBE(SaveTemplate, FIELDS(saveObject, savePathText), OPERATIONS(Save))
