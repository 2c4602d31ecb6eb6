/*
 * Steers a creature that grows by eating. Each frame Walk lets Weigh judge the places from -3.5 to
 * 3.5, turns the best one into a heading and slides the finger by what the creature still has to
 * turn. Win and Lose share all this and differ in which bugs attract.
 */
#include "Tests/Games/Player.h"

#include "Games/VevaVevUdove/VevaVevUdoveCreature.h"
#include "Games/VevaVevUdove/VevaVevUdoveWildlife.h"
#include "Tests/Games/Choosing.h"

using namespace engine;

namespace {

// Weighs each place across the way by what lies ahead of it: food draws, stronger bugs and large plants repel.
struct SpiderPlayer : Player {
  SpiderPlayer() { PortraitLevel = 1, PortraitShare = 0.36f; }

  void Win() override { Walk(false); }
  void Lose() override { Walk(true); }

  void Walk(bool isReckless) {
    Wait(0.5f);  // until it obeys
    for (const auto creature = FindInScenes<VevaVevUdove_PlayerGrow>();; Frame()) {
      const Vector3 here = creature->GetTransform().GetPosition();
      const float goal = BestOf(Steps(-3.5f, 3.5f, 0.25f),
                                [&](float x) { return Weigh(x, here, creature->AmountOfBugsEaten, isReckless); });
      // Turns 28 degrees for each unit of distance, so from about 1.6 units on it is the full 45.
      const float wanted = Clamp((goal - here.x) * 28, -45.f, 45.f);
      // Near the edge of the screen there is no room left to slide.
      if (std::abs(GetPlace().x - 0.5f) > 0.47f && IsDown()) Up(), Frame();  // to take hold anew
      Slide({DeltaAngle(creature->GetTransform().GetEuler().y, wanted) * 0.0015f, 0});
    }
  }

  static float Weigh(float x, const Vector3& here, int count, bool isReckless) {
    // A slight cost of distance, so that among equal places it does not waver.
    float worth = -0.01f * std::abs(x - here.x);
    const auto avoid = [&](const Vector3& place) {
      const float ahead = place.z - here.z;
      if (ahead < -1.5f || ahead > 8) return;
      // Where it will be on reaching the place, at 0.6 sideways for each unit ahead: making for 3
      // from 0, it is at 1.2 after two units. Both this point and the final one must keep clear.
      const float xThere = MoveTowards(here.x, x, std::max(ahead, 1.f) * 0.6f);
      worth -= 20 * (std::max(0.f, 2.4f - std::abs(place.x - xThere)) + std::max(0.f, 2.4f - std::abs(place.x - x)));
    };
    for (const auto& bug : FindAllInScenes<VevaVevUdove_BugController>()) {
      if (!bug->IsEnabled()) continue;
      const Vector3 place = bug->GetTransform().GetPosition();
      const float ahead = place.z - here.z;
      // A bug of equal strength can still be eaten. When reckless, the roles are swapped: stronger
      // bugs attract and the others are passed over.
      if ((bug->BugHP > count) != isReckless) {
        if (!isReckless) avoid(place);
      } else if (ahead > 0 && ahead < 14 && std::abs(place.x - here.x) < ahead + 0.8f) {
        // Nearer food counts for more: a gain of 1, lying 0.4 aside and 2 ahead, is worth 1 * 1 *
        // 4 / 4 = 1.
        worth += static_cast<float>(bug->BugHPgain) * std::max(0.f, 1.4f - std::abs(place.x - x)) * 4 / (2 + ahead);
      }
    }
    // Large plants are avoided even when reckless, since it is a bug that should end the game.
    for (const auto& plant : FindAllInScenes<VevaVevUdove_EnemyPlant>())
      if (plant->HPAmount > 10) avoid(plant->GetTransform().GetPosition());
    return worth;
  }
};

}  // namespace

PLAYER(VevaVevUdove, SpiderPlayer)
