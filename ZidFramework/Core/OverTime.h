#pragma once

#include <cmath>

#include "Engine/Scene/Routine.h"
#include "Engine/Scene/Time.h"

// Part of a timed routine: calls `apply` once a frame with the share of the time that has passed, from 0 to just
// below 1. What is to stand at the end, the routine sets itself:
//
//   co_await OverTime(FadeTime, [&](float t) { CanvasGroup->Alpha = 1 - t; });
//   CanvasGroup->Alpha = 0;
//
// Unscaled, it goes by the clock on the wall, also while the game is paused.
template <class Apply>
engine::Routine OverTime(float seconds, Apply apply, bool isScaled = true) {
  for (float t = 0; t < seconds; t += isScaled ? engine::Time::Step : engine::Time::UnscaledStep) {
    apply(t / seconds);
    co_await engine::NextFrame();
  }
}
template <class Apply>
engine::Routine OverRealTime(float seconds, Apply apply) {
  return OverTime(seconds, std::move(apply), false);
}

// The same without an end: the share begins anew after so many seconds, or runs there and back again. A
// round that takes no time stands at its end.
template <class Apply>
engine::Routine OverAndOver(float seconds, bool isThereAndBack, Apply apply, bool isScaled = true, float start = 0) {
  if (seconds <= 0) {
    apply(1.f);
    co_return;
  }
  for (double t = start;; t += isScaled ? engine::Time::Step : engine::Time::UnscaledStep) {
    const double times = t / seconds;
    const double share = times - std::floor(times);
    const bool isOnWayBack = isThereAndBack && std::fmod(std::floor(times), 2) == 1;
    apply(static_cast<float>(isOnWayBack ? 1 - share : share));
    co_await engine::NextFrame();
  }
}
