#pragma once

#include "Engine/Scene/Routine.h"
#include "Engine/Scene/Time.h"

// Part of a timed routine: calls `apply` once a frame with the share of the time that has passed, from 0 to just
// below 1. What is to stand at the end, the routine sets itself:
//
//   co_await OverTime(FadeTime, [&](float t) { CanvasGroup->Alpha = 1 - t; });
//   CanvasGroup->Alpha = 0;
template <class Apply>
engine::Routine OverTime(float seconds, Apply apply) {
  for (float t = 0; t < seconds; t += engine::Time::Step) {
    apply(t / seconds);
    co_await engine::NextFrame();
  }
}
// The same by the clock on the wall, also while the game is paused.
template <class Apply>
engine::Routine OverRealTime(float seconds, Apply apply) {
  for (float t = 0; t < seconds; t += engine::Time::UnscaledStep) {
    apply(t / seconds);
    co_await engine::NextFrame();
  }
}
