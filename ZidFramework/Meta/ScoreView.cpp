#include "ZidFramework/Meta/ScoreView.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Progress.h"
#include "ZidFramework/Core/Registries.h"
#include "ZidFramework/Core/Score.h"
#include "ZidFramework/Meta/FloatingTexts.h"
#include "ZidFramework/Meta/MetaHelpers.h"

void ScoreView::OnFirstFrame() {
  if (!ScoreManager::Instance) return SetEnabled(false);
  ScoreManager& score = *ScoreManager::Instance;
  score.OnDisplayScoreChanged.AddListener({this, &ScoreView::OnDisplayScoreChanged});
  score.OnMaxScoreChanged.AddListener({this, &ScoreView::OnMaxScoreChanged});
  score.OnCurrentScoreChangedNewRecordReached.AddListener({this, &ScoreView::OnNewRecordReached});
  score.OnScoreAddedAtPosition.AddListener({this, &ScoreView::OnScoreAdded});
  OnMaxScoreChanged(score.MaxScore);
  GameplayManager::Instance->OnGameWon.AddListener({this, &ScoreView::OnGameWon});
}

void ScoreView::OnDisplayScoreChanged(int score) {
  WriteText(CurrentScoreGameplay, CurrentScoreGameplay_RichText, engine::ToText(score));
  if (!UseGameplayScoreScalingOnChange || !GetObject().IsActive()) return;  // points arrive as the scene closes too
  StopRoutines("ScaleCRT");
  StartRoutine(ScaleCRT());
}

engine::Routine ScoreView::ScaleCRT() {
  const auto scaleTo = [&](float scale) { CurrentScoreGameplayTransform->SetLocalScale({scale, scale, scale}); };
  co_await OverTime(ScoreScalingTime, [&](float t) { scaleTo(ScoreScalingAmplitude * ScoreScalingCurve.Evaluate(t)); });
  scaleTo(1);
}

void ScoreView::OnMaxScoreChanged(int score) {
  WriteText(HighScoreMenuText, HighScoreMenuText_RichText, engine::ToText(score));
  WriteText(HighScoreGameOver, HighScoreGameOver_RichText, engine::ToText(score));
}

void ScoreView::OnNewRecordReached(bool isRecord) {
  if (NewRecordGameOver) NewRecordGameOver->SetActive(isRecord);
}

void ScoreView::OnScoreAdded(int amount, engine::Vector2 screenPosition) {
  FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(
      engine::Join("+", amount), nullptr, FloatingTextScoreTemplate, {screenPosition.x, screenPosition.y, 0},
      FloatingTextStartOffset, FloatingTextEndOffset, ScoreFloatingTextTargetTransform);
}

void ScoreView::OnGameWon(int levelIndex) {
  const bool isPerfect = !LivesController::Instance || LivesController::Instance->HasAllLives();
  if (isPerfect && TutorialManager::Instance && !TutorialManager::Instance->IsPlayingTutorial) ApplyPerfectWin();
}

void ScoreView::ApplyPerfectWin() { FloatingTextUI::Instance->SpawnScreenSpaceFloatingText("Perfect!"); }

DESCRIBE(ScoreView,
         FIELDS(HighScoreMenuText, HighScoreMenuText_RichText, HighScoreGameOver, HighScoreGameOver_RichText,
                CurrentScoreGameplay, CurrentScoreGameplay_RichText, UseGameplayScoreScalingOnChange,
                CurrentScoreGameplayTransform, ScoreScalingCurve, ScoreScalingTime, ScoreScalingAmplitude,
                NewRecordGameOver, FloatingTextScoreTemplate, ScoreFloatingTextTargetTransform, FloatingTextStartOffset,
                FloatingTextEndOffset),
         OPERATIONS(ApplyPerfectWin))

// ------------------------------------------------------------------------------------------------------- score pickups

DESCRIBE(PickupScoreComponent, FIELDS(ScoreAmount))

void PickupScoreController::OnTriggerEnter(engine::Collider& other) {
  if (UseOnTriggerEnter) ProcessCollider(other);
}

void PickupScoreController::ProcessCollider(engine::Collider& collider) {
  if (const auto pickup = collider.FindInParents<PickupScoreComponent>())
    StartRoutine(PickupCRT(FindScreenPosition(collider), pickup->ScoreAmount));
}

engine::Vector3 PickupScoreController::FindScreenPosition(const engine::Collider& collider) const {
  const engine::Vector3 position =
      (UseCollisionScreenPoint ? collider.GetTransform() : *SpawnReferenceTransform).GetPosition();
  if (!UseCollisionScreenPoint && IsSpawnReferenceTransformScreenPoint) return position;
  return CameraManager::Instance->Camera->WorldToScreen(position);
}

engine::Routine PickupScoreController::PickupCRT(engine::Vector3 position, int amount) {
  if (!UseSingleScorePickup) {
    Spawn(position, engine::ToText(amount), amount);
    co_return;
  }
  for (int i = 0; i < amount; ++i) {
    Spawn(position, "", 1);
    co_await engine::Seconds(SpawnTime / static_cast<float>(amount));
  }
}

void PickupScoreController::Spawn(const engine::Vector3& position, const std::string& text, int score) {
  const engine::Ref<engine::Rectangle> target =
      TransformCacheController::Instance->GetRectTransformForID("ScoreFloatingTextRoot");
  const engine::Ref<engine::SceneObject> spawned =
      FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(text, PickupTweenTargetTransform, PickupTemplate, position,
                                                             FloatingTextStartOffset, FloatingTextEndOffset, target);
  spawned->Find<FloatingText>()->OnCompleted.AddListener([score] {
    ScoreManager::Instance->AddToCurrentScore(score);
    ScoreManager::Instance->SetDiplayScoreToCurrentScore();
  });
}

void PickupScoreController::OnCompletedAddSingleScore(engine::Ref<FloatingText> text) {
  text->OnCompletedSafe.RemoveListener({this, &PickupScoreController::OnCompletedAddSingleScore});
  ScoreManager::Instance->AddToCurrentScore(1);
  ScoreManager::Instance->SetDiplayScoreToCurrentScore();
}

DESCRIBE(PickupScoreController,
         FIELDS(PickupTweenTargetTransform, PickupTemplate, SpawnTime, UseSingleScorePickup, UseCollisionScreenPoint,
                SpawnReferenceTransform, IsSpawnReferenceTransformScreenPoint, UseOnTriggerEnter,
                FloatingTextStartOffset, FloatingTextEndOffset))

// ----------------------------------------------------------------------------------------------------- fever and stars

void FeverManager::OnFirstFrame() {
  GameplayManager::Instance->OnGameOver.AddListener({this, &FeverManager::OnGameEnd});
  GameplayManager::Instance->OnGameWon.AddListener({this, &FeverManager::OnGameEnd});
}

void FeverManager::StartFever() {
  IsInFever = true;
  OnIsInFeverChanged.Invoke(true, true);
  StartRoutine(FeverCRT());
}

engine::Routine FeverManager::FeverCRT() {
  co_await engine::Seconds(FeverDuration);
  StopFever(true);
}

void FeverManager::StopFever(bool internalTimeout) {
  if (!internalTimeout) StopRoutines("FeverCRT");
  IsInFever = false;
  OnIsInFeverChanged.Invoke(false, internalTimeout);
}

DESCRIBE(FeverManager, FIELDS(FeverDuration), OPERATIONS(StartFever, StopFever))

void CompletionStarsController::SetStarCount(int count) {
  CurrentStarCount = count;
  OnStarCountChanged.Invoke(count);
}

DESCRIBE(CompletionStarsController, FIELDS(PercentageThresholdPerStarList), OPERATIONS(SetStarCount))

void CompletionStarsView::OnCreated() {
  const auto controller = engine::FindInScenes<CompletionStarsController>();
  if (!controller) return SetEnabled(false);
  controller->OnStarCountChanged.AddListener({this, &CompletionStarsView::OnStarCountChanged});
}

void CompletionStarsView::OnStarCountChanged(int count) {
  for (std::size_t i = 0; i < StarImageList.size(); ++i) StarImageList[i]->SetEnabled(static_cast<int>(i) < count);
}

DESCRIBE(CompletionStarsView, FIELDS(StarImageList))
