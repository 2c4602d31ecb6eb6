#include "ZidFramework/Core/Progress.h"

#include "Engine/Interface/Widgets.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"

// ------------------------------------------------------------------------------------------------------------ progress

void ProgressController::OnFirstFrame() {
  GameplayManager& manager = *GameplayManager::Instance;
  manager.OnGameStart.AddListener({this, &ProgressController::OnGameStart});
  manager.OnGameOver.AddListener({this, &ProgressController::OnGameEnd});
  manager.OnGameWon.AddListener({this, &ProgressController::OnGameEnd});
}

void ProgressController::OnGameStart(int levelIndex) {
  ResetProgress();
  OnInstantlyUpdateProgress.Invoke(0);
}

void ProgressController::OnGameEnd(int levelIndex) { OnInstantlyUpdateProgress.Invoke(ProgressValue); }

void ProgressController::SetProgress(float newProgress) {
  if (newProgress < ProgressValue && !CanReduceValue) return;
  ProgressValue = newProgress;
  bool didPass = false;
  ProgressPointsPassed.resize(ProgressPointValues.size());
  for (std::size_t i = 0; i < ProgressPointValues.size(); ++i) {
    if (ProgressPointsPassed[i] || ProgressValue <= ProgressPointValues[i]) continue;
    ProgressPointsPassed[i] = didPass = true;
  }
  OnProgressValueChanged.Invoke(ProgressValue);
  if (didPass) OnReportProgressPointPassed.Invoke();
}

void ProgressController::ResetProgress() {
  ProgressValue = 0;
  ProgressPointsPassed.assign(ProgressPointValues.size(), false);
  OnProgressValueChanged.Invoke(0);
}

DESCRIBE(ProgressController, FIELDS(CanReduceValue, ProgressPointValues, ProgressPointsPassed),
         OPERATIONS(SetProgress, ResetProgress))

void ProgressBridge::OnFirstFrame() {
  GameplayManager::Instance->OnGameStart.AddListener({this, &ProgressBridge::OnGameStart});
}

void ProgressBridge::OnGameStart(int levelIndex) { ProgressController::Instance->ResetProgress(); }

DESCRIBE(ProgressBridge)

void ProgressView::OnFirstFrame() {
  if (!ProgressController::Instance) return SetEnabled(false);
  ProgressController& progress = *ProgressController::Instance;
  progress.OnProgressValueChanged.AddListener({this, &ProgressView::OnProgressUpdateListener});
  progress.OnInstantlyUpdateProgress.AddListener({this, &ProgressView::UpdateProgressUI});
}

void ProgressView::OnProgressUpdateListener(float value) {
  if (!ProgressSlider) return;
  if (value <= 0) {
    ProgressSlider->MinValue = 0;
    ProgressSlider->MaxValue = 1;
  }
  if (UseSmoothedProgressDisplay) {
    _targetValue = value;
  } else {
    UpdateProgressUI(value);
  }
}

void ProgressView::UpdateProgressUI(float t) {
  if (ProgressSlider) ProgressSlider->SetValue(t);
  const bool isPlain = ProgressText && ProgressText->GetObject().IsActive();
  const engine::Ref<engine::Label> label = isPlain ? ProgressText : ProgressText_RichText;
  if (label && label->GetObject().IsActive()) label->Text = engine::Join(engine::FloorToInt(t * 100), "%");
}

void ProgressView::OnFrame() {
  if (!UseSmoothedProgressDisplay || !ProgressSlider) return;
  const float value = ProgressSlider->GetValue();
  if (value == _targetValue) return;
  UpdateProgressUI(UseDeltaUpdatePerFrame ? engine::MoveTowards(value, _targetValue, engine::Time::Step)
                                          : engine::Lerp(value, _targetValue, engine::Time::Step * LerpSpeed));
}

void ProgressView::SetProgressSliderActive(bool value) { ProgressSlider->GetObject().SetActive(value); }

DESCRIBE(ProgressView,
         FIELDS(ProgressSlider, ProgressText, ProgressText_RichText, UseSmoothedProgressDisplay, UseDeltaUpdatePerFrame,
                LerpSpeed),
         OPERATIONS(UpdateProgressUI, SetProgressSliderActive))

// --------------------------------------------------------------------------------------------------------------- lives

void LivesController::SetNewLives(int value) {
  const int old = std::exchange(CurrentLives, value);
  OnLivesChanged.Invoke(old, value);
  if (value < old) OnLifeLost.Invoke(value);
}

void LivesController::LoseALife() {
  if (CanLoseLives && CurrentLives > 0) SetNewLives(CurrentLives - 1);
}

DESCRIBE(LivesController, FIELDS(InitialLives, CanLoseLives), OPERATIONS(SetNewLives, LoseALife, ResetLives))

void LivesBridge::OnFirstFrame() {
  GameplayManager::Instance->OnGameStart.AddListener({this, &LivesBridge::OnGameStart});
  LivesController::Instance->OnLifeLost.AddListener({this, &LivesBridge::OnLifeLost});
}

void LivesBridge::OnGameStart(int levelIndex) { LivesController::Instance->ResetLives(); }

void LivesBridge::OnLifeLost(int lives) {
  if (lives == 0) GameplayManager::Instance->GameOver();
}

DESCRIBE(LivesBridge)

void LivesView::OnFirstFrame() {
  if (!LivesController::Instance) return SetEnabled(false);
  LivesController::Instance->OnLivesChanged.AddListener({this, &LivesView::OnLivesChanged});
}

void LivesView::OnLivesChanged(int oldLives, int newLives) {
  for (int i = 0; i < static_cast<int>(LivesImageList.size()); ++i)
    LivesImageList[i]->Color = i < newLives ? LifeNormalColor : LifeLostColor;
}

DESCRIBE(LivesView, FIELDS(LivesImageList, LifeLostColor, LifeNormalColor))
