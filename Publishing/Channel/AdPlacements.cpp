/*
 * Ties ad requests to the opening and closing of screens. The base classes hold the behaviour for
 * menu, game over, win and gameplay, and many of the derived ones merely inherit it. Menus wait a
 * moment before asking for the large native ad and end screens ask at once; closing either
 * restores the banner. Waits run as routines on the component, and a screen that can close early
 * stops its own, so that a late request doesn't land on the next screen.
 */
#include "Publishing/Channel/AdPlacements.h"

#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"

using namespace engine;

DESCRIBE(GameMenuShowAdsBase)
DESCRIBE(GameOverShowAdsBase)
DESCRIBE(GameWonShowAdsBase)
DESCRIBE(GamePlayShowAdsBase, FIELDS(showBannerTimes))
DESCRIBE(GameOverShowAds, FIELDS(nextBtn))
DESCRIBE(GameWonShowAds, FIELDS(nextBtn))
DESCRIBE(ZivaduRuridoOverAds, FIELDS(nextBtn))
DESCRIBE(GameMenuShowAds)
DESCRIBE(MenuShowAds)
DESCRIBE(ZivaduRuridoMenuAds)
DESCRIBE(OverShowAds)
DESCRIBE(GamePlayShowAds)
DESCRIBE(PlayShowAds)
DESCRIBE(ZivaduRuridoPlayAds)
DESCRIBE(MenuShow)
DESCRIBE(ShowAds)
DESCRIBE(StartShowBanner)

namespace {

// The reference is taken by value so that the routine keeps its own copy during the wait, after
// the caller has returned.
Routine ShowLaterCRT(Ref<SceneObject> button) {
  button->SetActive(false);
  co_await Seconds(2);
  button->SetActive(true);
}

}  // namespace

void GameMenuShowAdsBase::OnFirstFrame() { StartRoutine(ShowAdCRT()); }

Routine GameMenuShowAdsBase::ShowAdCRT() {
  co_await Seconds(0.5);
  SDKManager::Instance->ShowBigNative();
}

void GameMenuShowAdsBase::OnDisabled() {
  // Closed within the first half second, the menu must drop its pending request, or the native ad
  // would come after the banner is restored.
  StopAllRoutines();
  ChannelAds::RestoreBanner();
}

void GameOverShowAdsBase::OnEnabled() { ChannelAds::ShowEndAds(); }
void GameOverShowAdsBase::OnDisabled() { ChannelAds::RestoreBanner(); }
void GameWonShowAdsBase::OnEnabled() { ChannelAds::ShowEndAds(); }
void GameWonShowAdsBase::OnDisabled() { ChannelAds::RestoreBanner(); }

void GamePlayShowAdsBase::OnEnabled() { StartRoutine(RefreshBannerCRT()); }

Routine GamePlayShowAdsBase::RefreshBannerCRT() {
  while (true) {
    co_await RealSeconds(1);
    // Counts seconds: 1 to 7 go round again, the 8th asks for the banner and starts over. The
    // first request thus comes 8 seconds after opening, not at once.
    if (++showBannerTimes < 8) continue;
    SDKManager::Instance->ShowBanner("0");
    showBannerTimes = 0;
  }
}

void GamePlayShowAdsBase::OnDisabled() {
  StopRoutines("RefreshBannerCRT");
  // Without this, a reopened screen would carry on from the old count and ask too early.
  showBannerTimes = 0;
}

void GameOverShowAds::OnEnabled() {
  // The base asks for the end ads; an override that leaves this call out loses them.
  Super::OnEnabled();
  StartRoutine(ShowLaterCRT(nextBtn));
}

void GameWonShowAds::OnEnabled() {
  Super::OnEnabled();
  StartRoutine(ShowLaterCRT(nextBtn));
}

void ZivaduRuridoOverAds::OnEnabled() {
  StartRoutine(ShowLaterCRT(nextBtn));
  Super::OnEnabled();
}

void MenuShow::OnEnabled() { StartRoutine(ShowAdCRT()); }

Routine MenuShow::ShowAdCRT() {
  co_await Seconds(1);
  SDKManager::Instance->ShowBigNative();
}

void MenuShow::OnDisabled() {
  // The name has to match the method above, as routines are found by their text.
  StopRoutines("ShowAdCRT");
  ChannelAds::RestoreBanner();
}

void ShowAds::OnFirstFrame() { StartRoutine(ShowAdsCRT()); }

Routine ShowAds::ShowAdsCRT() {
  co_await RealSeconds(2);
  SDKManager::Instance->ShowBanner("0");
  SDKManager::Instance->ShowInters();
}

// Asks for the large native ad at each opening, without a wait.
void StartShowBanner::OnEnabled() { SDKManager::Instance->ShowBigNative(); }
