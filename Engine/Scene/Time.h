#pragma once

namespace engine {

// The game's clock, in seconds. Inside a physics step, Step, UnscaledStep and Now read as the step's own.
struct Time {
  static inline float Step = 0;             // of this frame, scaled; never above MaximumStep x Scale
  static inline float UnscaledStep = 0;     // of this frame, whatever the scale
  static inline float SmoothedStep = 0;     // of the last frames, scaled: one that is late counts little
  static inline double Now = 0;             // scaled, since the start
  static inline double Unscaled = 0;        // since the start, at the pace of frames
  static inline float PhysicsStep = 0.02f;  // length of a physics step; may be written
  static inline float Scale = 1;            // 0 stands still; may be written at any time
  static inline long long Frame = 0;        // frames so far
  static inline int TargetFrameRate = -1;   // frames a second in a window; below 0: as the display shows them
  static inline int VerticalSync = 1;       // display refreshes a frame; 0 doesn't wait for the display

  static constexpr float MaximumStep = 1 / 3.0f;  // a stall never gives a longer frame

  // Scaled, since the open scene was loaded.
  static double SinceSceneLoaded() { return Now - SceneLoadedAt; }
  static inline double SceneLoadedAt = 0;

  // Seconds since the start by the machine's clock; without a window, by the frames, so that runs repeat.
  static double Real();
  static inline double (*Clock)() = nullptr;  // the machine's, in seconds; none without a window
};

}  // namespace engine
