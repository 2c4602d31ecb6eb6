#pragma once

#include "Engine/Scene/Callback.h"

// The rows of calls to the channel that games make around a level's end.
namespace ChannelAds {

void SwapBannerForBigNative();
void ShowEndAds();                               // the same, then an interstitial
void RestoreBanner();                            // the large native ad goes, the banner is back
void WatchVideo(engine::Callback<> onRewarded);  // called only if it was watched to its end

}  // namespace ChannelAds
