/*
 * Steers a bike by pushing towards a goal on the ground plane that is chosen anew each frame. The
 * push is normalized, so the throttle stays full whatever the distance.
 */
#include "Tests/Games/Player.h"

#include "Games/ZoroDido/ZoroDidoPlayer.h"
#include "ZidFramework/Meta/CurrencyPickups.h"

using namespace engine;

namespace {

// Rides at full throttle from coin to coin, and then to the finish.
struct ZoroDidoPlayer : Player {
  ZoroDidoPlayer() { PortraitShare = 0.3f; }

  void Win() override {
    const Transform& bike = FindInScenes<ZoroDidoPlayerController>()->GetTransform();
    for (;; Frame()) {
      Vector3 goal = FindInScenes<ZoroDidoEndTrigger>()->GetTransform().GetPosition();
      for (const auto& coin : FindAllInScenes<CurrencyPickupController>()) {
        const Vector3 place = coin->GetTransform().GetPosition();
        // Each coin accepted lowers the limit for the next, which leaves the nearest. With the
        // bike at z 10 and coins at 12, 20 and 15, the first is too close to turn to and 15 wins.
        if (place.z > bike.GetPosition().z + 2.5f && place.z < goal.z) goal = place;
      }
      const Vector3 way = goal - bike.GetPosition();
      Push(Vector2(way.x, way.z).Normalized());
    }
  }
};

}  // namespace

PLAYER(ZoroDido, ZoroDidoPlayer)
