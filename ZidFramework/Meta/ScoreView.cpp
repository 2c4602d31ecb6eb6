/*
 * Shows scores, turns pickups into points, times the fever and lights the stars. A pickup spawns
 * floating texts, and its points are added only when a text completes; the display score is then
 * brought up to date, and ScoreView hears of that through the score manager's events. Fever and
 * stars are separate: each keeps a small state and raises an event when it is set.
 */
#include "ZidFramework/Meta/ScoreView.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Progress.h"
#include "ZidFramework/Core/Registries.h"
#include "ZidFramework/Core/Score.h"
#include "ZidFramework/Meta/FloatingTexts.h"
#include "ZidFramework/Meta/MetaHelpers.h"

using namespace engine;

DESCRIBE(ScoreView,
         FIELDS(HighScoreMenuText, HighScoreMenuText_RichText, HighScoreGameOver, HighScoreGameOver_RichText,
                CurrentScoreGameplay, CurrentScoreGameplay_RichText, UseGameplayScoreScalingOnChange,
                CurrentScoreGameplayTransform, ScoreScalingCurve, ScoreScalingTime, ScoreScalingAmplitude,
                NewRecordGameOver, FloatingTextScoreTemplate, ScoreFloatingTextTargetTransform, FloatingTextStartOffset,
                FloatingTextEndOffset),
         OPERATIONS(ApplyPerfectWin))

void ScoreView::OnFirstFrame() {
  // Without a score manager nothing is subscribed, so the "Perfect!" text on a win is gone too.
  if (!ScoreManager::Instance) return SetEnabled(false);
  ScoreManager& score = *ScoreManager::Instance;
  score.OnDisplayScoreChanged.AddListener({this, &Self::OnDisplayScoreChanged});
  score.OnMaxScoreChanged.AddListener({this, &Self::OnMaxScoreChanged});
  score.OnCurrentScoreChangedNewRecordReached.AddListener({this, &Self::OnNewRecordReached});
  score.OnScoreAddedAtPosition.AddListener({this, &Self::OnScoreAdded});
  // The record may have been set before this view began to listen, so it is written once by hand.
  OnMaxScoreChanged(score.MaxScore);
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnGameWon});
}

void ScoreView::OnDisplayScoreChanged(int score) {
  WriteText(CurrentScoreGameplay, CurrentScoreGameplay_RichText, ToText(score));
  if (!UseGameplayScoreScalingOnChange || !GetObject().IsActive()) return;  // points arrive as the scene closes too
  // Points can come faster than the scaling ends, and two routines would then fight over the same
  // scale. The routine is found by its name, so the text must match the method.
  StopRoutines("ScaleCRT");
  StartRoutine(ScaleCRT());
}

Routine ScoreView::ScaleCRT() {
  const auto scaleTo = [&](float scale) { CurrentScoreGameplayTransform->SetLocalScale({scale, scale, scale}); };
  // The product is the whole scale, not an addition to 1: an amplitude of 1.2 gives 1.2 where the
  // curve is 1, and 0 where it is 0. The line after it restores the normal size wherever the curve
  // ends.
  co_await OverTime(ScoreScalingTime, [&](float t) { scaleTo(ScoreScalingAmplitude * ScoreScalingCurve.Evaluate(t)); });
  scaleTo(1);
}

void ScoreView::OnMaxScoreChanged(int score) {
  WriteText(HighScoreMenuText, HighScoreMenuText_RichText, ToText(score));
  WriteText(HighScoreGameOver, HighScoreGameOver_RichText, ToText(score));
}

void ScoreView::OnNewRecordReached(bool isRecord) {
  if (NewRecordGameOver) NewRecordGameOver->SetActive(isRecord);
}

void ScoreView::OnScoreAdded(int amount, Vector2 screenPosition) {
  FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(
      Join("+", amount), nullptr, FloatingTextScoreTemplate, {screenPosition.x, screenPosition.y, 0},
      FloatingTextStartOffset, FloatingTextEndOffset, ScoreFloatingTextTargetTransform);
}

void ScoreView::OnGameWon(int levelIndex) {
  // A game without lives has none to lose, so each win counts as perfect there. The next line
  // still wants a tutorial manager that isn't playing a tutorial.
  const bool isPerfect = !LivesController::Instance || LivesController::Instance->HasAllLives();
  if (isPerfect && TutorialManager::Instance && !TutorialManager::Instance->IsPlayingTutorial) ApplyPerfectWin();
}

void ScoreView::ApplyPerfectWin() { FloatingTextUI::Instance->SpawnScreenSpaceFloatingText("Perfect!"); }

// ------------------------------------------------------------------------------------------------------- score pickups

DESCRIBE(PickupScoreComponent, FIELDS(ScoreAmount))

DESCRIBE(PickupScoreController,
         FIELDS(PickupTweenTargetTransform, PickupTemplate, SpawnTime, UseSingleScorePickup, UseCollisionScreenPoint,
                SpawnReferenceTransform, IsSpawnReferenceTransformScreenPoint, UseOnTriggerEnter,
                FloatingTextStartOffset, FloatingTextEndOffset))

void PickupScoreController::OnTriggerEnter(Collider& other) {
  if (UseOnTriggerEnter) ProcessCollider(other);
}

// Colliders that don't belong to a pickup are ignored. Position and amount are taken now and
// passed by value, so the routine has no need of the pickup later.
void PickupScoreController::ProcessCollider(Collider& collider) {
  if (const auto pickup = OwnerOf<PickupScoreComponent>(collider))
    ThisLevel::Run(this, PickupCRT(FindScreenPosition(collider), pickup->ScoreAmount));
}

// SpawnReferenceTransform is touched only when UseCollisionScreenPoint is off, and only then does
// it matter whether it is already in screen space. World positions go through the camera.
Vector3 PickupScoreController::FindScreenPosition(const Collider& collider) const {
  const Vector3 position = (UseCollisionScreenPoint ? collider.GetTransform() : *SpawnReferenceTransform).GetPosition();
  if (!UseCollisionScreenPoint && IsSpawnReferenceTransformScreenPoint) return position;
  return CameraManager::Instance->Camera->WorldToScreen(position);
}

// Either one text carries the whole amount, or there is a text for each point, spread over
// SpawnTime: 5 points in 1 second come 0.2 seconds apart. The sum is the same. With an amount of 0
// the loop never runs, so nothing is divided by zero.
Routine PickupScoreController::PickupCRT(Vector3 position, int amount) {
  if (!UseSingleScorePickup) {
    Spawn(position, ToText(amount), amount);
    co_return;
  }
  for (int i = 0; i < amount; ++i) {
    Spawn(position, "", 1);
    co_await Seconds(SpawnTime / static_cast<float>(amount));
  }
}

void PickupScoreController::Spawn(const Vector3& position, const std::string& text, int score) {
  const Ref<Rectangle> target = TransformCacheController::Instance->GetRectTransformForID("ScoreFloatingTextRoot");
  const Ref<SceneObject> spawned =
      FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(text, PickupTweenTargetTransform, PickupTemplate, position,
                                                             FloatingTextStartOffset, FloatingTextEndOffset, target);
  // The points wait for the text to arrive. The score is captured by value because the listener
  // runs long after this call has returned, and it is added first, since the display score is then
  // set from the current one.
  spawned->Find<FloatingText>()->OnCompleted.AddListener([score] {
    ScoreManager::Instance->AddToCurrentScore(score);
    ScoreManager::Instance->SetDiplayScoreToCurrentScore();
  });
}

void PickupScoreController::OnCompletedAddSingleScore(Ref<FloatingText> text) {
  text->OnCompletedSafe.RemoveListener({this, &Self::OnCompletedAddSingleScore});
  ScoreManager::Instance->AddToCurrentScore(1);
  ScoreManager::Instance->SetDiplayScoreToCurrentScore();
}

// ----------------------------------------------------------------------------------------------------- fever and stars

DESCRIBE(FeverManager, FIELDS(FeverDuration), OPERATIONS(StartFever, StopFever))

void FeverManager::OnFirstFrame() {
  GameplayManager::Instance->OnGameOver.AddListener({this, &Self::OnGameEnd});
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnGameEnd});
}

void FeverManager::StartFever() {
  IsInFever = true;
  OnIsInFeverChanged.Invoke(true, true);
  StartRoutine(FeverCRT());
}

Routine FeverManager::FeverCRT() {
  co_await Seconds(FeverDuration);
  StopFever(true);
}

// On a timeout the call comes from FeverCRT itself, which is at its end. Otherwise the timer has
// to be stopped, or it would run on and end a fever started later. Listeners learn from the second
// argument which of the two it was.
void FeverManager::StopFever(bool internalTimeout) {
  if (!internalTimeout) StopRoutines("FeverCRT");
  IsInFever = false;
  OnIsInFeverChanged.Invoke(false, internalTimeout);
}

void FeverManager::EndWithLevel() {
  // StopFever raises its event even when there is no fever, hence the test.
  if (IsInFever) StopFever(false);  // the level was left in the middle
}

DESCRIBE(CompletionStarsController, FIELDS(PercentageThresholdPerStarList), OPERATIONS(SetStarCount))

void CompletionStarsController::SetStarCount(int count) {
  CurrentStarCount = count;
  OnStarCountChanged.Invoke(count);
}

DESCRIBE(CompletionStarsView, FIELDS(StarImageList))

void CompletionStarsView::OnCreated() {
  // Stars are optional: without a controller in the scenes the view switches itself off.
  const auto controller = FindInScenes<CompletionStarsController>();
  if (!controller) return SetEnabled(false);
  controller->OnStarCountChanged.AddListener({this, &Self::OnStarCountChanged});
}

void CompletionStarsView::OnStarCountChanged(int count) {
  // A count of 2 lights images 0 and 1 and turns off the rest; a count beyond the list lights them
  // all. The cast keeps the comparison signed, so a negative count lights none.
  for (std::size_t i = 0; i < StarImageList.size(); ++i) StarImageList[i]->SetEnabled(static_cast<int>(i) < count);
}
