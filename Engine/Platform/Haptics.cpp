/*
 * Turns haptic kinds and patterns into timed rumbles on an SDL device. A request is cut into
 * pulses with start times on the real clock, which replace those still queued. Update then starts
 * the pulses whose time has come, so a pattern goes on only while Update is being called. Without
 * a motor, a log line stands in for the pulses.
 */
#include "Engine/Platform/Haptics.h"

#include <SDL2/SDL.h>

#include <algorithm>

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"

namespace engine {
namespace {

struct Pulse {
  double begin;  // by the machine's clock
  int milliseconds;
  float strength;  // 0 to 1
};
std::vector<Pulse> pulses;

// The first motor that SDL knows, opened when it is first needed.
SDL_Haptic* Motor() {
  static SDL_Haptic* motor = nullptr;
  static bool isSearched = false;
  // Before SDL's haptic part is up, this returns null without marking the search as done, so that
  // a later call can still find the motor.
  if (isSearched || !SDL_WasInit(SDL_INIT_HAPTIC)) return motor;
  isSearched = true;
  motor = SDL_NumHaptics() > 0 ? SDL_HapticOpen(0) : nullptr;
  // A device that can't do the simple rumble counts as no motor.
  if (motor && SDL_HapticRumbleInit(motor) != 0) motor = nullptr;
  return motor;
}

void PlayPulses(const std::vector<long long>& milliseconds, const std::vector<int>& strengths) {
  pulses.clear();
  double at = Time::Real();
  for (std::size_t i = 0; i < milliseconds.size(); ++i) {
    // The clamp keeps the cast within int, and a negative length from turning the time back.
    const int length = static_cast<int>(std::clamp(milliseconds[i], 0LL, 60'000LL));
    const float strength = i < strengths.size() ? std::clamp(strengths[i], 0, 255) / 255.0f : 1;
    // Odd places are motion, even ones rest, and both move the time on: {0, 20, 80, 30} gives
    // pulses at 0 and 0.1 s, of 20 and 30 ms.
    if (i % 2 == 1 && length > 0 && strength > 0) pulses.push_back({at, length, strength});
    at += length / 1000.0;
  }
  // A pulse that is due at once need not wait for the next frame.
  Haptics::Update();
}

}  // namespace

void Haptics::Play(HapticKind kind) {
  if (kind == HapticKind::None) return;
  if (!Motor()) {
    LogInfo("haptic: ", kind);
    return;
  }
  switch (kind) {
    case HapticKind::Selection:
      return PlayPulses({0, 10}, {0, 80});
    case HapticKind::Success:
      return PlayPulses({0, 20, 80, 30}, {0, 130, 0, 220});
    case HapticKind::Warning:
      return PlayPulses({0, 30, 100, 20}, {0, 220, 0, 130});
    case HapticKind::Failure:
      return PlayPulses({0, 30, 60, 30, 60, 50}, {0, 180, 0, 180, 0, 255});
    case HapticKind::Light:
      return PlayPulses({0, 20}, {0, 90});
    case HapticKind::Medium:
      return PlayPulses({0, 30}, {0, 150});
    case HapticKind::Heavy:
      return PlayPulses({0, 40}, {0, 255});
    case HapticKind::Rigid:
      return PlayPulses({0, 15}, {0, 200});
    case HapticKind::Soft:
      return PlayPulses({0, 45}, {0, 100});
    case HapticKind::None:
      break;
  }
}

void Haptics::PlayPattern(const std::vector<long long>& milliseconds, const std::vector<int>& strengths) {
  if (Motor()) {
    PlayPulses(milliseconds, strengths);
  } else {
    std::string text;
    for (const long long length : milliseconds) text += " " + ToText(length);
    LogInfo("haptic: pattern", text);
  }
}

void Haptics::PlayContinuous(float intensity, float sharpness, float seconds) {
  if (Motor()) {
    PlayPulses({0, static_cast<long long>(seconds * 1000)}, {0, static_cast<int>(intensity * 255)});
  } else {
    LogInfo("haptic: continuous ", intensity, " for ", seconds, " s");
  }
}

void Haptics::Stop() {
  // Without this, Update would start the rest of the pattern after the stop.
  pulses.clear();
  if (Motor()) {
    SDL_HapticRumbleStop(Motor());
  } else {
    LogInfo("haptic: stop");
  }
}

void Haptics::Update() {
  // Pulses are queued in order of time, so looking at the front is enough. They are queued only
  // once a motor is found, so Motor() isn't null in the loop.
  while (!pulses.empty() && pulses.front().begin <= Time::Real()) {
    SDL_HapticRumblePlay(Motor(), pulses.front().strength, static_cast<Uint32>(pulses.front().milliseconds));
    pulses.erase(pulses.begin());
  }
}

}  // namespace engine
