/*
 * Steers toward the best of three lanes in each frame while the finger stays down. Win reads the
 * warrior's place afresh, has Judge score the lanes at x 0, -2 and 2, and turns the distance to
 * the winner into a limited sidestep. Judge keeps no state, so a choice can change from one frame
 * to the next. The loop in Win has no exit of its own.
 */
#include "Tests/Games/Player.h"

#include "Games/RededaruVaridiz/RededaruVaridizCore.h"
#include "Tests/Games/Choosing.h"

using namespace engine;

namespace {

// Makes for the next formation, and for the nearest free lane while an obstacle is in the way.
struct WarriorPlayer : Player {
  WarriorPlayer() {
    PortraitLevel = 1;
    PortraitShare = 0.3f;
  }

  static float Judge(const Vector3& own, float lane) {
    float worth = -0.01f * std::abs(lane - own.x);
    for (const auto& formation : FindObjectsWithTag("Formation")) {
      const Vector3 place = formation->GetTransform().GetPosition();
      // The worth falls with the square of the distance: two units ahead gives 50 / 16, about 3.1,
      // ten ahead 50 / 144, about 0.35.
      if (place.x == lane && place.z > own.z - 1) worth += 1 / (place.z - own.z + 2) / (place.z - own.z + 2) * 50;
    }
    for (const auto& obstacle : FindObjectsWithTag("Obstacle")) {
      const Vector3 place = obstacle->GetTransform().GetPosition();
      const float ahead = place.z - own.z;
      if (ahead > -1.2f && ahead < 3.8f && place.x == lane) worth -= 100;
      // The product is negative only if the obstacle stands between the warrior and the lane.
      // Crossing it costs more than staying in a blocked lane.
      if (ahead > -1.2f && ahead < 2.6f && (place.x - own.x) * (place.x - lane) < 0) worth -= 1000;
    }
    return worth;
  }

  void Win() override {
    Down();
    for (Frame();; Frame()) {
      const Vector3 own = RededaruVaridiz_Core::Instance->Player->GetPosition();
      const float best = BestOf({0, -2, 2}, [&](float lane) { return Judge(own, lane); });
      Steer(Clamp(best - own.x, -0.3f, 0.3f), 7);
    }
  }
};

}  // namespace

PLAYER(RededaruVaridiz, WarriorPlayer)
