/*
 * Ties rewarded videos and interstitials to the game's states. The intent set before a video is
 * sent with its result through OnRewardVideoCompletedEvent, and the manager's own listener, added
 * in OnFirstFrame, turns it into the next level, a retry or the post-over state.
 * OnGameStateChanged shows the video buttons at game over and passes straight through post-over
 * when no interstitial is wanted. ShouldShowInterstitial is what the two sides share, so it has to
 * be set before the change to post-over.
 */
#include "Publishing/Bridges/ZandolAds.h"

#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

DESCRIBE(KestraneZandolAdsManager,
         FIELDS(EveryXGames, CurrentGames, EveryXSeconds, LastTimeShown, RewardVideoButtonsList, NextVideoIntentType,
                ShouldShowInterstitial),
         OPERATIONS(ShowBanner, HideBanner, ShowInterstitial, ShowRewardVideo, TestShowInterstitial, TestShowRateBox,
                    SetupOnGameWon, SetNextVideoIntent, ShowRewardVideoWithOldGameOverIntent,
                    ShowRewardVideoWithGameOverForceNextIntent, ShowRewardVideoGameWonDoubleCoinsIntent,
                    SetShowInterstitialAndGoToPostOver, CheckInterstitial))

namespace {

// A scene without a TutorialManager counts as not being in a tutorial.
bool IsTutorial() { return TutorialManager::Instance && TutorialManager::Instance->IsPlayingTutorial; }

}  // namespace

void KestraneZandolAdsManager::OnFirstFrame() {
  LastTimeShown = 0;
  CurrentGames = 0;
  GameplayManager::Instance->OnGameStateChanged.AddListener({this, &Self::OnGameStateChanged});
  OnRewardVideoCompletedEvent.AddListener({this, &Self::OnRewardVideoCompleted});
}

void KestraneZandolAdsManager::OnFrame() {
  IsRewardVideoAvailableFlag = true;
  // Empty entries and buttons on inactive objects are passed over.
  for (const Ref<Button>& button : RewardVideoButtonsList)
    if (button && button->IsOnActiveObject()) button->Interactable = IsRewardVideoAvailableFlag;
}

void KestraneZandolAdsManager::SetShowInterstitialAndGoToPostOver() {
  ShouldShowInterstitial = true;
  GameLogic::Instance->ChangeState<GameStatePostOver>();
}

void KestraneZandolAdsManager::CheckInterstitial() {
  const float now = static_cast<float>(Time::Real());
  // The first call starts the clock, so time spent before the first counted game doesn't make an
  // interstitial due.
  if (!_wasGameOverFirstTime) LastTimeShown = now;
  _wasGameOverFirstTime = true;
  ++CurrentGames;
  // Either limit is enough. With 3 games and 30 seconds, calls at 100, 110 and 120 seconds reach
  // the limit on the third, after 20 seconds; calls at 100 and 140 reach it on the second, after
  // 40. Both counts then start again.
  if (now - LastTimeShown < EveryXSeconds && CurrentGames < EveryXGames) return;
  CurrentGames = 0;
  LastTimeShown = now;
}

void KestraneZandolAdsManager::OnBannerDisplayedCallback(float height) { LogWarning("KES - OnBannerDisplayed"); }

void KestraneZandolAdsManager::OnInterstitialCompleteCallback() {
  LogWarning("KES - On Interstitial Complete");
  // Listeners hear of the end before the game is sent on to setup.
  OnInterstitialCompleteEvent.Invoke();
  GameLogic::Instance->ChangeState<GameStateSetup>();
}

void KestraneZandolAdsManager::OnRewardVideoCompletedCallback(bool isWatchedUntilEnd) {
  LogWarning("KES - OnRewardVideoCompletedCallback ", isWatchedUntilEnd);
  // The intent isn't cleared afterwards, so it stays in force until another one is set.
  OnRewardVideoCompletedEvent.Invoke(isWatchedUntilEnd, NextVideoIntentType);
}

void KestraneZandolAdsManager::OnRewardVideoCompleted(bool isWatchedUntilEnd, VideoIntentType intent) {
  const bool isGameLost = GameplayManager::Instance->IsGameLost();
  if (intent == VideoIntentType::GameOverForceNext) {
    // A video broken off, or one that ends when the game isn't lost, changes nothing here.
    if (isGameLost && isWatchedUntilEnd) GameplayManager::Instance->DoNextLevelKeepScore();
  } else if (intent == VideoIntentType::OldGameOverSkip && isGameLost) {
    if (isWatchedUntilEnd) {
      GameplayManager::Instance->DoResetLevelKeepScore();
    } else {
      // Cleared before the state changes, because OnGameStateChanged reads it on the way from game
      // over to post-over and then moves on to setup.
      ShouldShowInterstitial = false;
      GameLogic::Instance->ChangeState<GameStatePostOver>();
    }
  } else {
    LogError("KES - OnRewardVideo Callback - Game not in state GameStateGameOver");
  }
}

void KestraneZandolAdsManager::OnGameStateChanged(Ref<State> lastState, Ref<State> newState) {
  // Also hides the buttons during the tutorial, where no video is offered after a loss.
  if (IsState<GameStateGameOver>(newState))
    for (const Ref<Button>& button : RewardVideoButtonsList)
      if (button) button->GetObject().SetActive(!IsTutorial());
  if (!IsState<GameStatePostOver>(newState)) return;
  // These cases skip post-over. In the others, such as a win outside the tutorial, the game stays
  // there until something else moves it on, for example OnInterstitialCompleteCallback.
  if ((IsState<GameStateLevelWon>(lastState) && IsTutorial()) ||
      (IsState<GameStateGameOver>(lastState) && (IsTutorial() || !ShouldShowInterstitial)))
    GameLogic::Instance->ChangeState<GameStateSetup>();
}
