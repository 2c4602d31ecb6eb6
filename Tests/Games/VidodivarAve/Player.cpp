/*
 * Steers the bomb along the road by comparing positions across it. Each frame rates the present
 * position and thirteen others against the saws, obstacles and pickups close by, then moves a
 * small step towards the best. Win has no exit of its own.
 */
#include "Tests/Games/Player.h"

#include "Games/VidodivarAve/VidodivarAveLevelRunner.h"
#include "Games/VidodivarAve/VidodivarAvePlayer.h"

using namespace engine;

namespace {

// How good it is to run so far from the road's middle: obstacles count far more than pickups, and what is near most.
float RateLane(const Transform& path, float x) {
  float worth = 0;
  for (const auto& thing : FindAllInScenes<VidodivarAveInteractable>()) {
    const bool isSaw = thing->GetObject().Name == "Blade";  // anywhere on its rail
    const Transform& place = isSaw ? *thing->GetTransform().GetParent() : thing->GetTransform();
    const Vector3 seen = path.ToLocalPoint(place.GetPosition());
    // Things on a stretch turned more than about 8 degrees from the path are skipped, since their
    // local position says little about the way there.
    if (Dot(place.GetForward(), path.GetForward()) < 0.99f || seen.z < -1.2f || seen.z > 7) continue;
    const float aside = std::abs(seen.x - x), nearness = 1 / (2 + seen.z);
    if (thing->GetInteractableType() == VidodivarAveInteractableType::Obstacle) {
      // An obstacle 3 ahead and straight on costs 50 / 5 = 10, while a pickup there earns 1 / 25 =
      // 0.04, so no ordinary pickup is worth a hit.
      worth -= 50 * nearness * Clamp01((isSaw ? 2.2f : 1.7f) - aside);
    } else if (seen.z > 0.5f) {
      worth += nearness * nearness * Clamp01(1 - aside);
    }
  }
  return worth;
}

struct BombPlayer : Player {
  BombPlayer() { PortraitShare = 0.42f; }

  void Win() override {
    const VidodivarAveLevelRunner& runner = *VidodivarAveLevelRunner::Instance;
    for (;; Frame()) {
      const float now = runner.GetPathTrackerX()->GetLocalPosition().x;
      float best = now, most = RateLane(*runner.GetPathTracker(), now);
      // The comparison is strict, so with nothing in sight the bomb stays where it is.
      for (float x = -1.8f; x < 1.9f; x += 0.3f)
        if (const float worth = RateLane(*runner.GetPathTracker(), x); worth > most) best = x, most = worth;
      Steer(Clamp(best - now, -0.2f, 0.2f), 6);
    }
  }
};

}  // namespace

PLAYER(VidodivarAve, BombPlayer)
