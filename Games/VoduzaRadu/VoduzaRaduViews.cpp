/*
 * Shows the streak's count with a short pulse for each new value, and handles the ads around the
 * win view: the banner is swapped on enabling, an interstitial is asked for half a second later,
 * and the banner returns on disabling.
 */
#include "Games/VoduzaRadu/VoduzaRaduViews.h"

#include "Engine/Platform/Text.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(VoduzaRaduPerfectTextCounter, FIELDS(_counterText, _tweenLength, _maxSizeMultiplier))

void VoduzaRaduPerfectTextCounter::OnCreated() {
  _perfectText = Find<Label>();
  SetShown(false);
  // Taken once, so that a pulse cut short can't become the new resting size.
  _startScale = GetTransform().GetLocalScale().x;
}

void VoduzaRaduPerfectTextCounter::SetShown(bool value) {
  _perfectText->SetEnabled(value);
  _counterText->SetEnabled(value);
}

void VoduzaRaduPerfectTextCounter::SetCounter(int amount) {
  SetShown(amount != 0);
  if (amount == 0) return;
  _counterText->Text = Join("x", amount);
  StopRoutine(_c);
  _c = StartRoutine(Tween());
}

Routine VoduzaRaduPerfectTextCounter::Tween() {
  co_await Glide(_tweenLength, [this](float t) {
    // The factor runs 1, 0, 1, so a scale of 1 with a _maxSizeMultiplier of 1.5 peaks at 1.5
    // halfway and ends at 1.
    const float scale = Lerp(_maxSizeMultiplier, _startScale, std::abs(2 * t - 1));
    GetTransform().SetLocalScale({scale, scale, 0});
  });
}

DESCRIBE(WinShowAds)

void WinShowAds::OnEnabled() {
  ChannelAds::SwapBannerForBigNative();
  StartRoutine(WaitTime());
}

Routine WinShowAds::WaitTime() {
  co_await Seconds(0.5f);
  SDKManager::Instance->ShowInters();
}

void WinShowAds::OnDisabled() { ChannelAds::RestoreBanner(); }
