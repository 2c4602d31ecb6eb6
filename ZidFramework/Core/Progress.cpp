/*
 * Keeps the progress through a level and the count of lives, and brings both to the screen. The
 * controllers hold the values and raise events when they change, the bridges call the controllers
 * when GameplayManager starts a game, and the views listen and draw. Lives also flow back: at
 * zero, LivesBridge ends the game through GameplayManager. Listeners join on the first frame, so a
 * change raised before that does not reach them.
 */
#include "ZidFramework/Core/Progress.h"

#include "Engine/Interface/Widgets.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------------ progress

DESCRIBE(ProgressController, FIELDS(CanReduceValue, ProgressPointValues, ProgressPointsPassed),
         OPERATIONS(SetProgress, ResetProgress))

void ProgressController::OnFirstFrame() {
  GameplayManager& manager = *GameplayManager::Instance;
  manager.OnGameStart.AddListener({this, &Self::OnGameStart});
  manager.OnGameOver.AddListener({this, &Self::OnGameEnd});
  manager.OnGameWon.AddListener({this, &Self::OnGameEnd});
}

// The reset comes first: its event gives the slider its range and a smoothed view its new target.
// The second event then puts the display at zero without a glide down.
void ProgressController::OnGameStart(int levelIndex) {
  ResetProgress();
  OnInstantlyUpdateProgress.Invoke(0);
}

// A smoothed display may still be on its way to the last value, so it is told to jump there.
void ProgressController::OnGameEnd(int levelIndex) { OnInstantlyUpdateProgress.Invoke(ProgressValue); }

void ProgressController::SetProgress(float newProgress) {
  // An equal value is let through and raises the event again.
  if (newProgress < ProgressValue && !CanReduceValue) return;
  ProgressValue = newProgress;
  bool didPass = false;
  // Adapts to points added since the last reset: flags already set are kept, new ones start as
  // false.
  ProgressPointsPassed.resize(ProgressPointValues.size());
  for (std::size_t i = 0; i < ProgressPointValues.size(); ++i) {
    // A point has to be exceeded, not just reached. With points at 0.3 and 0.6, a step from 0.2 to
    // 0.7 sets both flags and gives a single report.
    if (ProgressPointsPassed[i] || ProgressValue <= ProgressPointValues[i]) continue;
    ProgressPointsPassed[i] = didPass = true;
  }
  OnProgressValueChanged.Invoke(ProgressValue);
  if (didPass) OnReportProgressPointPassed.Invoke();
}

void ProgressController::ResetProgress() {
  // Written directly, as SetProgress would refuse to go down to 0 while CanReduceValue is off.
  ProgressValue = 0;
  ProgressPointsPassed.assign(ProgressPointValues.size(), false);
  OnProgressValueChanged.Invoke(0);
}

DESCRIBE(ProgressBridge)

void ProgressBridge::OnFirstFrame() { GameplayManager::Instance->OnGameStart.AddListener({this, &Self::OnGameStart}); }

void ProgressBridge::OnGameStart(int levelIndex) { ProgressController::Instance->ResetProgress(); }

DESCRIBE(ProgressView,
         FIELDS(ProgressSlider, ProgressText, ProgressText_RichText, UseSmoothedProgressDisplay, UseDeltaUpdatePerFrame,
                LerpSpeed),
         OPERATIONS(UpdateProgressUI, SetProgressSliderActive))

void ProgressView::OnFirstFrame() {
  if (!ProgressController::Instance) return SetEnabled(false);
  ProgressController& progress = *ProgressController::Instance;
  progress.OnProgressValueChanged.AddListener({this, &Self::OnProgressUpdateListener});
  progress.OnInstantlyUpdateProgress.AddListener({this, &Self::UpdateProgressUI});
}

void ProgressView::OnProgressUpdateListener(float value) {
  if (!ProgressSlider) return;
  if (value <= 0) {
    ProgressSlider->MinValue = 0;
    ProgressSlider->MaxValue = 1;
  }
  if (UseSmoothedProgressDisplay) {
    // Just the target is noted here; OnFrame moves the slider towards it.
    _targetValue = value;
  } else {
    UpdateProgressUI(value);
  }
}

void ProgressView::UpdateProgressUI(float t) {
  if (ProgressSlider) ProgressSlider->SetValue(t);
  const bool isPlain = ProgressText && ProgressText->GetObject().IsActive();
  const Ref<Label> label = isPlain ? ProgressText : ProgressText_RichText;
  // Rounded down, so 0.999 shows 99% and 100% waits for the full value.
  if (label && label->GetObject().IsActive()) label->Text = Join(FloorToInt(t * 100), "%");
}

void ProgressView::OnFrame() {
  if (!UseSmoothedProgressDisplay || !ProgressSlider) return;
  const float value = ProgressSlider->GetValue();
  if (value == _targetValue) return;
  // The slider's own value is the state of the smoothing. With LerpSpeed 5 and a step of 0.02
  // seconds, a tenth of the remaining way is covered: 0 to 0.1, then 0.19 for a target of 1.
  UpdateProgressUI(UseDeltaUpdatePerFrame ? MoveTowards(value, _targetValue, Time::Step)
                                          : Lerp(value, _targetValue, Time::Step * LerpSpeed));
}

void ProgressView::SetProgressSliderActive(bool value) { ProgressSlider->GetObject().SetActive(value); }

// --------------------------------------------------------------------------------------------------------------- lives

DESCRIBE(LivesController, FIELDS(InitialLives, CanLoseLives), OPERATIONS(SetNewLives, LoseALife, ResetLives))

void LivesController::SetNewLives(int value) {
  // The new count is in place before the events, and the views hear of it before OnLifeLost can
  // end the game. A drop from 3 to 1 raises OnLifeLost once, with 1.
  const int old = std::exchange(CurrentLives, value);
  OnLivesChanged.Invoke(old, value);
  if (value < old) OnLifeLost.Invoke(value);
}

void LivesController::LoseALife() {
  if (CanLoseLives && CurrentLives > 0) SetNewLives(CurrentLives - 1);
}

DESCRIBE(LivesBridge)

void LivesBridge::OnFirstFrame() {
  GameplayManager::Instance->OnGameStart.AddListener({this, &Self::OnGameStart});
  LivesController::Instance->OnLifeLost.AddListener({this, &Self::OnLifeLost});
}

void LivesBridge::OnGameStart(int levelIndex) { LivesController::Instance->ResetLives(); }

void LivesBridge::OnLifeLost(int lives) {
  if (lives == 0) GameplayManager::Instance->GameOver();
}

DESCRIBE(LivesView, FIELDS(LivesImageList, LifeLostColor, LifeNormalColor))

void LivesView::OnFirstFrame() {
  if (!LivesController::Instance) return SetEnabled(false);
  LivesController::Instance->OnLivesChanged.AddListener({this, &Self::OnLivesChanged});
}

void LivesView::OnLivesChanged(int oldLives, int newLives) {
  // With three images and two lives, images 0 and 1 get the normal colour and image 2 the lost
  // one.
  for (int i = 0; i < static_cast<int>(LivesImageList.size()); ++i)
    LivesImageList[i]->Color = i < newLives ? LifeNormalColor : LifeLostColor;
}
