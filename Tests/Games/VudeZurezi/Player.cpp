/*
 * Gives each prompt a single tap: it waits for either prompt object, taps a quarter of a second
 * later, and starts over once both are gone.
 */
#include "Tests/Games/Player.h"

using namespace engine;

namespace {

// Taps a moment after it is told to.
struct YoyoPlayer : Player {
  YoyoPlayer() {
    LevelToLose = 2;
    PortraitLevel = 2;
    PortraitShare = 0.305f;
  }

  static bool IsCalledOn() { return FindObject("Tap Now") || FindObject("Lesson Line"); }

  void Win() override {
    for (;;) {
      WaitUntil(IsCalledOn);
      Wait(0.25f);
      Tap();
      WaitUntil([] { return !IsCalledOn(); });
    }
  }
};

}  // namespace

PLAYER(VudeZurezi, YoyoPlayer)
