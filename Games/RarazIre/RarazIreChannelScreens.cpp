/*
 * Puts up the right canvases on a pause and chains its timed steps: ShowCanvas starts ShowTryBtn,
 * which in turn starts ShowInterAds. The two other components only enter the state they are given,
 * one after a delay and one at once with ads.
 */
#include "Games/RarazIre/RarazIreChannelScreens.h"

#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/StateMachine.h"

using namespace engine;

DESCRIBE(RarazIreGSPaused, FIELDS(startCanvas, hintCanvas, gameOverCanvas, tryBtn, gameStart),
         OPERATIONS(GameStart, ShowCanvas))

void RarazIreGSPaused::ShowCanvas() {
  startCanvas->SetActive(!gameStart);
  hintCanvas->SetActive(!gameStart);
  tryBtn->SetActive(false);
  gameOverCanvas->SetActive(gameStart);
  if (!gameStart) return;
  ChannelAds::SwapBannerForBigNative();
  StartRoutine(ShowTryBtn(2));
}

Routine RarazIreGSPaused::ShowTryBtn(float waitTime) {
  // Each wait starts when the one before has ended: the button comes after 2 real seconds, the
  // interstitial after 3.
  co_await RealSeconds(waitTime);
  tryBtn->SetActive(true);
  StartRoutine(ShowInterAds(1));
}

Routine RarazIreGSPaused::ShowInterAds(float waitTime) {
  co_await RealSeconds(waitTime);
  SDKManager::Instance->ShowInters();
}

DESCRIBE(RarazIreGameManagerCN, FIELDS(gameState), OPERATIONS(SwitchState))

Routine RarazIreGameManagerCN::SwitchStateCRT() {
  co_await Seconds(0.5f);
  gameState->ChangeToThisState();
}

DESCRIBE(RarazIreGameStart, FIELDS(gameState))

void RarazIreGameStart::OnFirstFrame() {
  gameState->ChangeToThisState();
  SDKManager::Instance->ShowBanner("0");
  SDKManager::Instance->ShowInters();
}
