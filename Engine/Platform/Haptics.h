#pragma once

#include <vector>

namespace engine {

enum class HapticKind {
  Selection,
  Success,
  Warning,
  Failure,
  Light,
  Medium,
  Heavy,
  Rigid,
  Soft,
  None,
};

// What the player's hand feels. Where there is no motor, a line in the log tells of it: "haptic: Success".
class Haptics {
 public:
  static void Play(HapticKind kind);
  // Milliseconds of rest and of motion by turns, rest first, with a strength of 0 to 255 each; without strengths, full.
  static void PlayPattern(const std::vector<long long>& milliseconds, const std::vector<int>& strengths = {});
  static void PlayContinuous(float intensity, float sharpness, float seconds);  // both 0 to 1
  static void Stop();

  static void Update();  // drives the motor; the main loop calls it each frame
};

}  // namespace engine
