/*
 * Connects the progress view to the pair's controller, and shows ads on the winning screen while
 * holding back its continue button.
 */
#include "Games/DizoriRuz/DizoriRuzViews.h"

#include "Publishing/Sdk/ChannelAds.h"

using namespace engine;

DESCRIBE(DizoriRuzCharacterMainView, FIELDS(_controller, _canvas, _slider))

void DizoriRuzCharacterMainView::OnEnabled() {
  _canvas->SetEnabled(false);
  _controller->OnProgressChanged.AddListener({this, &Self::ShowProgress});
}

void DizoriRuzCharacterMainView::OnDisabled() {
  // The controller may be gone before this view when a scene closes.
  if (_controller) _controller->OnProgressChanged.RemoveListener({this, &Self::ShowProgress});
}

DESCRIBE(DizoriRuzWon, FIELDS(continueBtn))

void DizoriRuzWon::OnEnabled() {
  ChannelAds::ShowEndAds();
  StartRoutine(DelayButtonCRT());
}

Routine DizoriRuzWon::DelayButtonCRT() {
  constexpr float kDelay = 3;  // seconds, with those that the ad takes
  continueBtn->SetActive(false);
  // Counts real time, so a paused or slowed game doesn't keep the button hidden for longer.
  co_await RealSeconds(kDelay);
  continueBtn->SetActive(true);
}

void DizoriRuzWon::OnDisabled() { ChannelAds::RestoreBanner(); }
