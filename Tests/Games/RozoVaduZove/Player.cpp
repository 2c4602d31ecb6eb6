/*
 * Steers the roller by sliding a finger that stays down for the whole run. Each frame Win rates
 * three lanes by the zones and coins ahead of them and slides towards the best.
 */
#include "Tests/Games/Player.h"

#include "Games/RozoVaduZove/RozoVaduZoveMainController.h"
#include "ZidFramework/Meta/CurrencyPickups.h"

using namespace engine;

namespace {

// Keeps the finger below the lane that promises most.
struct RozoVaduZovePlayer : Player {
  RozoVaduZovePlayer() {
    LevelToLose = 0;
    PortraitShare = 0.075f;
  }

  void Win() override {
    Wait(0.3f);
    const auto roller = FindInScenes<RozoVaduZovePlayerControllerRoll>();
    const auto zones = FindAllInScenes<RozoVaduZoveSpeedModificationObstacle>();
    const auto coins = FindAllInScenes<CurrencyPickupController>();
    for (Down();; Frame()) {
      const Vector3 here = roller->GetTransform().GetPosition();
      const auto promise = [&](float x) {
        const auto nearness = [&](const Component& thing) {
          const Vector3 there = thing.GetTransform().GetPosition();
          // Near things count most: 1 at the roller's own place, exp(-1) = 0.37 at 6 ahead,
          // nothing once more than 2 behind.
          return there.z + 2 > here.z && std::abs(there.x - x) < 1 ? std::exp((here.z - there.z) / 6) : 0;
        };
        // Settles ties in favour of the lane closest to the roller.
        float sum = -1e-6f * std::abs(x - here.x);
        for (const auto& zone : zones) sum += nearness(*zone) * (zone->SpeedMultiplier > 1 ? 1 : -3);
        // A coin may be gone by now, as the list was made at the start.
        for (const auto& coin : coins) sum += coin ? nearness(*coin) * 0.05f : 0;
        return sum;
      };
      const float lane = std::ranges::max({-1.89f, 0.0f, 1.89f}, {}, promise);
      // Turns the lane into a finger place from 0 to 1 and slides by what is missing.
      Slide({InverseLerp(roller->MovementRangeX.x, roller->MovementRangeX.y, lane) - GetPlace().x, 0});
    }
  }
};

}  // namespace

PLAYER(RozoVaduZove, RozoVaduZovePlayer)
