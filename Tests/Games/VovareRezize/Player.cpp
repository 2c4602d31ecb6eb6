/*
 * Steers a bouncing stick from pad to pad. HopOnto brings it beside a pad until it is high enough,
 * then over the middle, and returns after a bounce. Win goes through the children of "Pads" in
 * order and repeats a hop until the pad's wall has the target colour, or once if it has no wall.
 * After that it keeps hopping on the last pad, since nothing in Win ends the loop.
 */
#include "Tests/Games/Player.h"

#include "Games/VovareRezize/VovareRezizeGoals.h"

using namespace engine;

namespace {

// Takes the pads in their order, and hops on each until it has the colour.
struct Hopper : Player {
  Hopper() {
    LevelToLose = 0;
    Patience = 70;
    PortraitLevel = 5;
    PortraitShare = 0.72f;
  }

  static Rigidbody& Stick() { return *FindInScenes<VovareRezizeStickController>()->Find<Rigidbody>(); }

  void HopOnto(const Transform& pad) {
    const Vector3 middle = pad.GetPosition(), half = pad.GetLocalScale() / 2;
    // A bounce is a fall faster than 1 followed by a rise of at least 4. The fall has to be seen
    // first, or the rise from the bounce before would end the hop at once.
    for (bool isFalling = false; !isFalling || Stick().GetVelocity().y < 4; Frame()) {
      const Vector3 stick = Stick().GetPosition();
      const bool isOver = std::abs(stick.x - middle.x) < half.x;
      const bool isHighEnough = stick.y - 0.8f > middle.y + half.y + (isOver ? -0.3f : 0.1f);
      // Too low, it waits 0.6 outside the edge on its own side, so as not to hit the pad from
      // below: for a pad at 2 with half width 1 and the stick at 0, that is 0.4.
      const float x = isHighEnough ? middle.x : middle.x + Sign(stick.x - middle.x) * (half.x + 0.6f);
      const bool needsKick =
          Level() == 6 && !isHighEnough && std::abs(x - stick.x) < 0.3f && Stick().GetVelocity().y < 0;
      if (needsKick && IsDown()) {
        Up();
      } else {
        Steer((x - stick.x) * 0.6f, 12);
      }
      isFalling |= Stick().GetVelocity().y < -1;
    }
  }

  static bool IsDone(const Transform& pad) {
    const auto wall = pad.Find<VovareRezizeWallController2>();
    return !wall ||
           wall->GetCurrentColorIndex() == FindInScenes<VovareRezizeMainWallController>()->GetTargetColorIndex();
  }

  void Win() override {
    WaitUntil([] { return Stick().GetVelocity().y > 4; });
    const auto pads = FindObject("Pads")->GetTransform().GetChildren();
    for (const auto& pad : pads) {
      do HopOnto(*pad);
      while (!IsDone(*pad));
    }
    for (;;) HopOnto(*pads.back());
  }
};

}  // namespace

PLAYER(VovareRezize, Hopper)
