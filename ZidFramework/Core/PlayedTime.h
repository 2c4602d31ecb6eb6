#pragma once

#include "Engine/Scene/World.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/OverTime.h"

// Real time as far as it is played, for what slow motion must not stretch: it stands still in a pause and under an ad.

// Seconds of this frame.
inline float GetPlayedStep() {
  return IsGamePaused() || engine::World::Get().IsHeld() ? 0 : engine::Time::UnscaledStep;
}

// Parts of a routine: a wait, and what OverTime is for the game's own time.
inline engine::Routine SecondsOfPlay(float seconds) {
  for (; seconds > 0; seconds -= GetPlayedStep()) co_await engine::NextFrame();
}
template <class Apply>
engine::Routine OverPlayedTime(float seconds, Apply apply) {
  return OverSteps(GetPlayedStep, seconds, std::move(apply));
}
