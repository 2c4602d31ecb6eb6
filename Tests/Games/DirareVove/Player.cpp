/*
 * Plays DirareVove by tapping to fire. GetHeightToFireAt picks a height from the bullets and
 * crystals ahead, and Win fires when the body is below it and not rising enough. Win doesn't
 * return by itself, while Lose fires twice and then stops.
 */
#include "Tests/Games/Player.h"

#include "Games/DirareVove/DirareVoveCourse.h"
#include "Games/DirareVove/DirareVovePlayer.h"

using namespace engine;

namespace {

// Fires whenever it sinks to the height that it wants to keep: that of the next bullets, as far as crystals allow.
struct RecoilPlayer : Player {
  RecoilPlayer() { PortraitShare = 0.4f; }

  static float GetHeightToFireAt(const Vector3& body) {
    const auto ahead = [&](const Component& thing) { return thing.GetTransform().GetPosition().z - body.z; };
    float wanted = 5, nearest = 10, lowest = 3.4f, highest = 9;
    for (const auto& bullets : FindAllInScenes<DirareVoveBulletPickup>())
      if (ahead(*bullets) > 0 && ahead(*bullets) < nearest && bullets->UseAmount) {
        nearest = ahead(*bullets);
        wanted = bullets->GetTransform().GetPosition().y - 1;
      }
    for (const auto& crystal : FindAllInScenes<DirareVoveObstacle>()) {
      if (!crystal->ScalePivot || ahead(*crystal) < -1.5f || ahead(*crystal) > 8) continue;
      const float tip = crystal->ScalePivot->ToWorldPoint(Vector3::Up).y;
      if (crystal->ScalePivot->GetUp().y > 0) {
        // The body keeps 1.6 above a standing tip and 3.8 below a hanging one: a standing tip at
        // 2.5 raises the floor from 3.4 to 4.1.
        lowest = std::max(lowest, tip + 1.6f);
      } else {
        highest = std::min(highest, tip - 3.8f);
      }
    }
    // Where the two limits cross, the floor wins over the ceiling.
    return std::max(std::min(wanted, highest), lowest);
  }

  void Win() override {
    const auto body = FindInScenes<DirareVovePlayerController>()->RigidbodyToForceOnFire;
    Tap();
    for (;; Frame()) {
      const float lack = GetHeightToFireAt(body->GetPosition()) - body->GetPosition().y;
      // Far below, it fires unless it already rises faster than 1; within 1 of the height it waits
      // until it sinks at 1 or more.
      if (lack < 0 || body->GetVelocity().y > (lack > 1 ? 1 : -1)) continue;
      Tap();
      Wait(0.15f);
    }
  }
  void Lose() override {
    for (int shot = 0; shot < 2; ++shot, Wait(0.8f)) Tap();
  }
};

}  // namespace

PLAYER(DirareVove, RecoilPlayer)
