/*
 * Ties ad calls to the enabling and disabling of screens: what the game-over and revive screens
 * show late waits in a routine, and disabling them stops it. At the start, two states are found by
 * name and entered a frame later, setup first, then pause. The banner timer runs apart from these,
 * from frame to frame.
 */
#include "Publishing/Channel/StateAds.h"

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/GameStates.h"

using namespace engine;

DESCRIBE(MyStartGame, FIELDS(setUpState, pausedState))
DESCRIBE(MyStateManager, FIELDS(pastOverState), OPERATIONS(ToPastOverState))
DESCRIBE(MyBannerShow, FIELDS(canShowBanner, showBannerTimes))
DESCRIBE(MyGameOver, FIELDS(retryBtn))
DESCRIBE(MyGameWin)
DESCRIBE(MyShowBtn, FIELDS(startBtn, dieBtn))

namespace {

template <class T>
Ref<State> FindState(const char* name) {
  // Gives null when no object has the name, so the states asked for here must stand in the scene.
  const Ref<SceneObject> object = FindObject(name);
  return object ? object->Find<T>() : nullptr;
}

}  // namespace

void MyStartGame::OnFirstFrame() {
  setUpState = FindState<GameStateSetup>("GS Setup");
  pausedState = FindState<GameStatePaused>("GS Paused");
  SDKManager::Instance->ShowBanner("0");
  SDKManager::Instance->ShowInters();
  StartRoutine(StartCRT());
}

Routine MyStartGame::StartCRT() {
  co_await NextFrame();
  setUpState->ChangeToThisState();
  pausedState->ChangeToThisState();
}

void MyStateManager::OnCreated() { pastOverState = FindState<GameStatePostOver>("GS Post Over"); }

void MyStateManager::ToPastOverState() {
  pastOverState->ChangeToThisState();
  ChannelAds::RestoreBanner();
}

void MyBannerShow::OnCreated() {
  if (!instance) instance = this;
}

void MyBannerShow::OnEnabled() { canShowBanner = true; }

void MyBannerShow::OnFrame() {
  if (!canShowBanner) return;
  showBannerTimes += Time::Step;
  if (showBannerTimes < 8) return;
  // Any surplus is dropped: at 8.02 seconds the count restarts from 0. A banner that still stands
  // is kept, not opened twice.
  showBannerTimes = 0;
  SDKManager::Instance->ShowBanner("0");
}

void MyBannerShow::OnDisabled() {
  showBannerTimes = 0;
  canShowBanner = false;
}

void MyGameOver::OnEnabled() {
  retryBtn->SetActive(false);
  StartRoutine(ShowAdsCRT());
}

// Without this, the button and the interstitial could still come after a screen that was left
// within its 2 seconds.
void MyGameOver::OnDisabled() { StopAllRoutines(); }

Routine MyGameOver::ShowAdsCRT() {
  ChannelAds::SwapBannerForBigNative();
  co_await Seconds(2);
  retryBtn->SetActive(true);
  SDKManager::Instance->ShowInters();
}

void MyGameWin::OnEnabled() { ChannelAds::ShowEndAds(); }

void MyShowBtn::OnEnabled() {
  startBtn->SetActive(false);
  dieBtn->SetActive(false);
  StartRoutine(ShowDieButtonCRT());
}

void MyShowBtn::OnDisabled() {
  StopAllRoutines();
  startBtn->SetActive(true);
}

Routine MyShowBtn::ShowDieButtonCRT() {
  co_await RealSeconds(2);
  dieBtn->SetActive(true);
}
