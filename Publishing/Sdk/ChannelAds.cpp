/*
 * Strings SDKManager calls into fixed rows, hiding one ad before its replacement is shown.
 */
#include "Publishing/Sdk/ChannelAds.h"

#include "Publishing/Sdk/SDKManager.h"

using namespace engine;

void ChannelAds::SwapBannerForBigNative() {
  SDKManager::Instance->HidenBanner();
  SDKManager::Instance->ShowBigNative();
}

void ChannelAds::ShowEndAds() {
  SwapBannerForBigNative();
  SDKManager::Instance->ShowInters();
}

void ChannelAds::RestoreBanner() {
  SDKManager::Instance->HideBigNative();
  SDKManager::Instance->ShowBanner("0");
}

void ChannelAds::WatchVideo(Callback<> onRewarded) {
  // Set before the call, as ChannelSdk keeps one handler and the next video replaces it; codes
  // other than "1" are dropped.
  ChannelSdk::Instance->OnRewardVideoResult = [onRewarded](const std::string& code) {
    if (code == "1") onRewarded();
  };
  SDKManager::Instance->ShowReward();
}
