#pragma once

// Parts of timed routines in which something changes little by little.

#include <cmath>
#include <functional>
#include <type_traits>

#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Routine.h"
#include "Engine/Scene/Time.h"

// What the ones below are made of: by any clock that tells how long a frame took.
template <class GetStep, class Apply>
engine::Routine OverSteps(GetStep getStep, float seconds, Apply apply, float start = 0) {
  for (float t = start; t < seconds; t += getStep()) {
    apply(t / seconds);
    do co_await engine::NextFrame();
    while (getStep() == 0);  // or what goes on from where it is would creep on in a pause
  }
}

// Calls `apply` in each frame that takes time, with the share that has passed, from 0 to just below 1. What is to stand
// at the end, the routine sets itself:
//
//   co_await OverTime(FadeTime, [&](float t) { CanvasGroup->Alpha = 1 - t; });
//   CanvasGroup->Alpha = 0;
//
// Unscaled, it goes by the clock on the wall, also while the game is paused.
template <class Apply>
engine::Routine OverTime(float seconds, Apply apply, bool isScaled = true, float start = 0) {
  return OverSteps([isScaled] { return isScaled ? engine::Time::Step : engine::Time::UnscaledStep; }, seconds,
                   std::move(apply), start);
}

enum class GlideStart {
  Now,        // with 0, in the call that starts it
  NextFrame,  // nothing until then, and that frame counts already
};

// The same for what ends as it went on: at last `apply` is called with exactly 1, also when it takes no time.
template <class Apply>
engine::Routine Glide(float seconds, Apply apply, GlideStart start = GlideStart::Now) {
  const bool isNow = start == GlideStart::Now;
  if (!isNow) co_await engine::NextFrame();
  co_await OverTime(seconds, std::ref(apply), true, isNow ? 0 : engine::Time::Step);
  apply(1.f);
}

// And for a number, vector, colour or rotation, along a curve over 0 to 1 that may swing beyond the two. It ends on
// `to`, wherever the curve ends.
//
//   co_await Glide(OpenTime, OpenCurve, closed, open, [&](const Vector3& at) { Leaf->SetLocalPosition(at); });
template <class Value, class Set>
engine::Routine Glide(float seconds, engine::Curve curve, std::type_identity_t<Value> from, Value to, Set set,
                      GlideStart start = GlideStart::Now) {
  return Glide(
      seconds,
      [=](float t) mutable {
        using engine::LerpUnclamped;
        set(t < 1 ? LerpUnclamped(from, to, curve.Evaluate(t)) : to);
      },
      start);
}

// Without an end: the share begins anew after so many seconds, or runs there and back again. A round that takes no time
// stands at its end.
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
