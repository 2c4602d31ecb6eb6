/*
 * Joins buttons to ChannelAds::WatchVideo and turns its answer into a step of the game: a skipped
 * level, a win or a revival. WatchVideo takes a callback and returns before the video is over, so
 * what follows a video stands in the method given to it. The two skippers ask the LevelManager to
 * move on before they change the state. AdsManager instead plays a win through over several
 * frames, in a routine on the gameplay manager.
 */
#include "Publishing/Channel/RewardedFlows.h"

#include "Engine/Interface/Widgets.h"
#include "Publishing/Channel/UmengEvents.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

// --------------------------------------------------------------------------------------------------------- level skips

DESCRIBE(PassLevel, FIELDS(pastOverState), OPERATIONS(PassAds))

void PassLevel::PassAds() { ChannelAds::WatchVideo({this, &Self::OnVideoWatched}); }

void PassLevel::OnVideoWatched() {
  ChannelAds::RestoreBanner();
  LevelManager::Instance->GoToFollowingLevel();
  // The analytics may be absent, and the skip must work all the same. The lists passed are empty
  // because its override sends from its own.
  const Ref<RiradaDovUmengManager> analytics = RiradaDovUmengManager::instance;
  if (analytics) analytics->GameWonEvent({}, {});
  pastOverState->ChangeToThisState();
  if (analytics) analytics->ShowRewardCountEvent(3, "event_3");
}

void PassLevel::OnFocus(bool hasFocus) {
  if (hasFocus) SDKManager::Instance->ShowInters();
}

DESCRIBE(TulvoAdsManagerBase, FIELDS(postOverState), OPERATIONS(WatchAdsToPassLevel, NextLevel))

void TulvoAdsManagerBase::WatchAdsToPassLevel() { ChannelAds::WatchVideo({this, &Self::OnVideoWatched}); }

void TulvoAdsManagerBase::OnVideoWatched() {
  LevelManager::Instance->GoToFollowingLevel();
  NextLevel();
}

void TulvoAdsManagerBase::NextLevel() { postOverState->ChangeToThisState(); }

void TulvoAdsManagerBase::OnFocus(bool hasFocus) {
  if (hasFocus) SDKManager::Instance->ShowInters();
}

DESCRIBE(ZivaduRuridoAdsManager)

// -------------------------------------------------------------------------------------------------------- a level pass

DESCRIBE(AdsManager, FIELDS(nextLevelState, pausedState, winCanvas), OPERATIONS(HideBigNative, WatchAds, NextLevel))

void AdsManager::HideBigNative() { ChannelAds::RestoreBanner(); }

void AdsManager::WatchAds() { ChannelAds::WatchVideo({this, &Self::NextLevel}); }

void AdsManager::NextLevel() {
  GameplayManager::Instance->StartRoutine(PassCRT());  // this component may stand on a screen that goes
  HideBigNative();
}

// A level is only won in play, so it begins once more.
Routine AdsManager::PassCRT() {
  GameplayManager& game = *GameplayManager::Instance;
  LevelManager::Instance->Next = ::NextLevel::AgainWithScore;
  nextLevelState->ChangeToThisState();
  co_await NextFrame();
  co_await EndOfFrame();  // the gameplay manager leaves post-over in this frame, perhaps after this routine
  game.GameWon();
  // The win's screen is put away and the same state entered a second time, now with the level won.
  winCanvas->SetActive(false);
  nextLevelState->ChangeToThisState();
  if (!pausedState) co_return;
  co_await NextFrame();
  co_await EndOfFrame();
  // Two waits have passed, so play may have ended meanwhile; pausing then would pull the game out
  // of its new state.
  if (game.IsInGameplay()) pausedState->ChangeToThisState();
}

DESCRIBE(MyAdsManager)

// ------------------------------------------------------------------------------------------------------------ revivals

DESCRIBE(RebirthManager, FIELDS(myRebirth, dieEvent, rebirthBtn, deadBtn), OPERATIONS(WatchAdsToRebirth, ToDie))

void RebirthManager::OnEnabled() {
  // Enabling can happen many times; without the flag, a second one would add the listeners again,
  // and one click would ask for two videos.
  if (_isBound) return;
  _isBound = true;
  rebirthBtn->OnClick.AddListener({this, &Self::WatchAdsToRebirth});
  deadBtn->OnClick.AddListener({this, &Self::ToDie});
}

void RebirthManager::WatchAdsToRebirth() { ChannelAds::WatchVideo({this, &Self::OnVideoWatched}); }
void RebirthManager::OnVideoWatched() { myRebirth.Invoke(); }
void RebirthManager::ToDie() { dieEvent.Invoke(); }

DESCRIBE(ShowRebirthUI, FIELDS(startGameCanvas, rebirthCanvas), OPERATIONS(ShowCanvas))

void ShowRebirthUI::ShowCanvas() {
  startGameCanvas->SetActive(true);
  rebirthCanvas->SetActive(false);
}

// However this component gets disabled, the start canvas is back for the next time.
void ShowRebirthUI::OnDisabled() { ShowCanvas(); }
