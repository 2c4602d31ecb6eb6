#include "Publishing/Channel/RewardedFlows.h"

#include "Engine/Interface/Widgets.h"
#include "Publishing/Channel/ChannelAds.h"
#include "Publishing/Channel/UmengEvents.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

DESCRIBE(PassLevel, FIELDS(pastOverState), OPERATIONS(PassAds))
DESCRIBE(TulvoAdsManagerBase, FIELDS(postOverState), OPERATIONS(WatchAdsToPassLevel, NextLevel))
DESCRIBE(ZivaduRuridoAdsManager)
DESCRIBE(AdsManager, FIELDS(nextLevelState, pausedState, winCanvas), OPERATIONS(HideBigNative, WatchAds, NextLevel))
DESCRIBE(MyAdsManager)
DESCRIBE(RebirthManager, FIELDS(myRebirth, dieEvent, rebirthBtn, deadBtn), OPERATIONS(WatchAdsToRebirth, ToDie))
DESCRIBE(ShowRebirthUI, FIELDS(startGameCanvas, rebirthCanvas), OPERATIONS(ShowCanvas))

namespace {

// The latest caller hears the result.
template <class T>
void ShowReward(T* caller, void (T::*handler)(const std::string&)) {
  ChannelSdk::Instance->OnRewardVideoResult = {caller, handler};
  SDKManager::Instance->ShowReward();
}

void SkipLevel() { LevelManager::Instance->SetCurrentLevelIndex(LevelManager::Instance->GetCurrentLevelIndex() + 1); }

}  // namespace

void PassLevel::PassAds() { ShowReward(this, &PassLevel::OnResult); }

void PassLevel::OnResult(const std::string& code) {
  if (code != "1") return;
  ChannelAds::RestoreBanner();
  SkipLevel();
  const Ref<RiradaDovUmengManager> analytics = RiradaDovUmengManager::instance;
  if (analytics) analytics->GameWonEvent({}, {});
  pastOverState->ChangeToThisState();
  if (analytics) analytics->ShowRewardCountEvent(3, "event_3");
}

void PassLevel::OnFocus(bool hasFocus) {
  if (hasFocus) SDKManager::Instance->ShowInters();
}

void TulvoAdsManagerBase::WatchAdsToPassLevel() { ShowReward(this, &TulvoAdsManagerBase::OnResult); }

void TulvoAdsManagerBase::OnResult(const std::string& code) {
  if (code != "1") return;
  SkipLevel();
  NextLevel();
}

void TulvoAdsManagerBase::NextLevel() { postOverState->ChangeToThisState(); }

void TulvoAdsManagerBase::OnFocus(bool hasFocus) {
  if (hasFocus) SDKManager::Instance->ShowInters();
}

void AdsManager::HideBigNative() { ChannelAds::RestoreBanner(); }

void AdsManager::WatchAds() { ShowReward(this, &AdsManager::OnResult); }

void AdsManager::OnResult(const std::string& code) {
  if (code == "1") NextLevel();
}

void AdsManager::NextLevel() { StartRoutine(PassCRT()); }

Routine AdsManager::PassCRT() {
  nextLevelState->ChangeToThisState();
  co_await Seconds(0.5);
  GameplayManager::Instance->GameWon();
  winCanvas->SetActive(false);
  nextLevelState->ChangeToThisState();
  co_await NextFrame();
  pausedState->ChangeToThisState();
}

void RebirthManager::OnEnabled() {
  if (_isBound) return;
  _isBound = true;
  rebirthBtn->OnClick.AddListener({this, &RebirthManager::WatchAdsToRebirth});
  deadBtn->OnClick.AddListener({this, &RebirthManager::ToDie});
}

void RebirthManager::WatchAdsToRebirth() { ShowReward(this, &RebirthManager::OnResult); }

void RebirthManager::OnResult(const std::string& code) {
  if (code == "1") myRebirth.Invoke();
}

void RebirthManager::ToDie() { dieEvent.Invoke(); }

void ShowRebirthUI::ShowCanvas() {
  startGameCanvas->SetActive(true);
  rebirthCanvas->SetActive(false);
}

void ShowRebirthUI::OnDisabled() { ShowCanvas(); }
