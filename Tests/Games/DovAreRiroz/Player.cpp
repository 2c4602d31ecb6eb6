/*
 * Plays a level by steering alone. In each frame it measures how far the three lanes stay clear
 * ahead, weighs them against each other and slides the finger a small step towards the best one,
 * so a choice is never kept longer than a frame.
 */
#include "Tests/Games/Player.h"

#include "Games/DovAreRiroz/DovAreRirozMainController.h"
#include "Games/DovAreRiroz/DovAreRirozProps.h"

using namespace engine;

namespace {

// Takes the rail that stays clear for longest, and coins where it has the choice.
struct RailPlayer : Player {
  RailPlayer() { PortraitShare = 0.378f; }

  static bool IsIn(const Vector3& place, int lane) { return std::abs(place.x - (lane - 1) * 0.45f) < 0.1f; }

  static float ClearWay(const DovAreRirozLevelController& level, int lane, float z) {
    float way = 0;
    while (way < 4 && (z + way >= level.TotalLevelLength || level.GetRail(z + way, lane))) way += 0.25f;
    // No rail just behind z makes the lane worthless, however clear it is further on. An obstacle
    // up to 0.7 behind still counts below, and makes the way negative, which is worse still.
    if (!level.GetRail(z - 0.2f, lane)) way = 0;
    for (const auto& obstacle : FindAllInScenes<DovAreRirozObstacleCollider>()) {
      const Vector3 place = obstacle->GetTransform().GetPosition();
      if (IsIn(place, lane) && place.z > z - 0.7f) way = std::min(way, place.z - z);
    }
    return way;
  }

  static int ChooseLane(const DovAreRirozLevelController& level, int own, float z) {
    const auto judge = [&](int lane) {
      if (std::abs(lane - own) == 2 && ClearWay(level, 1, z) < 1.5f) return -Infinity;
      // One step of 0.25 in clear way is worth 2.5, as much as five coins, so coins decide mainly
      // between lanes that are equally clear.
      float worth = 10 * ClearWay(level, lane, z) - 0.1f * std::abs(lane - own);
      for (const auto& coin : FindObjectsWithTag("Coin"))
        if (const Vector3 place = coin->GetTransform().GetPosition();
            IsIn(place, lane) && place.z > z && place.z < z + 3)
          worth += 0.5f;
      return worth;
    };
    return std::ranges::max({0, 1, 2}, {}, judge);
  }

  // It slides until the character is there, which suits both ways to steer.
  void Win() override {
    const auto main = FindInScenes<DovAreRirozMainController>();
    Down();
    for (Frame();; Frame()) {
      const float x = main->PlayerInstance->TargetXPosition, z = main->PlayerInstance->GetTransform().GetPosition().z;
      const int lane = ChooseLane(*main->LevelController, RoundToInt(x / 0.45f) + 1, z);
      Slide({Clamp(((lane - 1) * 0.45f - x) / 2, -0.04f, 0.04f), 0});
    }
  }
};

}  // namespace

PLAYER(DovAreRiroz, RailPlayer)
