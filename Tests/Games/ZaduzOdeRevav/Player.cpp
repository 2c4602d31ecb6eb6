/*
 * Drops one ball at a time and gives it 4 seconds before choosing the next target, as the panes
 * may have changed by then. To lose, it taps near the left edge twice a second and so wastes its
 * balls.
 */
#include "Tests/Games/Player.h"

#include "Games/ZaduzOdeRevav/ZaduzOdeRevavBalls.h"

using namespace engine;

namespace {

// Drops a ball on the highest pane that lies open, else down a chute, and watches what becomes of it.
struct GlazierPlayer : Player {
  GlazierPlayer() {
    LevelToLose = 2;
    PortraitLevel = 4;
    PortraitShare = 0.36f;
  }

  static std::optional<Vector3> FindOpenPane() {
    std::optional<Vector3> best;
    for (const auto& pane : FindInScenes<ZaduzOdeRevavGlassMainController>()->GlassInstancesList) {
      const Vector3 place = pane->GetTransform().GetPosition();
      // Casts a ball-sized sphere straight down from y = 12 at the pane's x. The pane counts as
      // open only if the first solid thing hit is glass, so one under a barrier is passed over.
      const Hit hit =
          Physics::SphereCast({{place.x, 12, 0}, Vector3::Down}, 0.35f, 20, LayerMask::All(), Triggers::Ignore);
      if (hit && hit.Collider->FindInParents<ZaduzOdeRevavGlassController>() && (!best || place.y > best->y))
        best = place;
    }
    return best;
  }

  void Win() override {
    for (Wait(0.5f);; Wait(4)) {
      if (const auto pane = FindOpenPane()) {
        Tap(OnScreen(*pane));
      } else if (const auto chute = FindObject("Chute")) {
        Tap(OnScreen(chute->GetTransform().GetPosition()));
      }
    }
  }

  void Lose() override {
    for (;; Wait(0.5f)) Tap({0.01f, 0.5f});
  }
};

}  // namespace

PLAYER(ZaduzOdeRevav, GlazierPlayer)
