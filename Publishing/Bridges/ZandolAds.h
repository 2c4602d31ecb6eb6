#pragma once

#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Button;
}
class State;

enum class VideoIntentType { NoRings, OldGameOverSkip, GameOverForceNext, GameWonDoubleCoins };

// Stands between the game's states and the ads of the publisher Zandol. Its SDK is not part of this build: nothing is
// shown, and the callbacks at the end are where its results would arrive.
class KestraneZandolAdsManager : public engine::Component {
 public:
  inline static Singleton<KestraneZandolAdsManager> Instance;

  int EveryXGames = 3;       // an interstitial is due after so many games,
  float EveryXSeconds = 30;  // or so many real seconds
  int CurrentGames = 0;
  float LastTimeShown = 0;
  SafeEvent<> OnInterstitialCompleteEvent;
  SafeEvent<bool, VideoIntentType> OnRewardVideoCompletedEvent;  // whether it was watched to its end
  SafeEvent<VideoIntentType> OnShowingRewardVideo;
  bool IsRewardVideoAvailableFlag = false;
  std::vector<engine::Ref<engine::Button>> RewardVideoButtonsList;
  VideoIntentType NextVideoIntentType = VideoIntentType::NoRings;
  bool ShouldShowInterstitial = false;  // on leaving game over

  void ShowBanner() {}
  void HideBanner() {}
  void ShowInterstitial(bool ignoreConditions) {}
  void ShowRewardVideo() {}
  void TestShowInterstitial() {}
  void TestShowRateBox() {}
  void SetupOnGameWon() {}
  bool IsRewardVideoAvailable() const { return true; }

  void SetNextVideoIntent(VideoIntentType intent) { NextVideoIntentType = intent; }
  void ShowRewardVideoWithOldGameOverIntent() { SetNextVideoIntent(VideoIntentType::OldGameOverSkip); }
  void ShowRewardVideoWithGameOverForceNextIntent() { SetNextVideoIntent(VideoIntentType::GameOverForceNext); }
  void ShowRewardVideoGameWonDoubleCoinsIntent() { SetNextVideoIntent(VideoIntentType::GameWonDoubleCoins); }
  void SetShowInterstitialAndGoToPostOver();
  void CheckInterstitial();  // counts a game

  void OnBannerDisplayedCallback(float height);
  void OnInterstitialCompleteCallback();
  void OnRewardVideoCompletedCallback(bool isWatchedUntilEnd);

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void OnRewardVideoCompleted(bool isWatchedUntilEnd, VideoIntentType intent);
  void OnGameStateChanged(engine::Ref<State> lastState, engine::Ref<State> newState);

  bool _wasGameOverFirstTime = false;  // the clock between interstitials runs
  COMPONENT(KestraneZandolAdsManager, engine::Component)
};
