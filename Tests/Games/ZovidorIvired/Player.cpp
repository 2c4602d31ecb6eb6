/*
 * Steers a monster along a street with one sliding finger and then fights the boss by tapping.
 * Until the fight has a boss, each frame ChooseX names the x to head for and Win turns the
 * distance to it into a heading; afterwards it taps without end.
 */
#include "Tests/Games/Player.h"

#include "Games/ZovidorIvired/ZovidorIviredFight.h"
#include "Games/ZovidorIvired/ZovidorIviredStreet.h"

using namespace engine;

namespace {

// Heads for the stickman that is easiest to reach, goes around buildings, and taps the boss. It loses by not tapping.
struct MonsterPlayer : Player {
  MonsterPlayer() { PortraitLevel = 4, PortraitShare = 0.3f; }

  void Win() override {
    const auto fight = FindInScenes<ZovidorIvired_MonsterFight>();
    Wait(0.5f);  // until it obeys
    for (; !fight->Boss; Frame()) {
      const Transform& monster = fight->GetTransform();
      // Asks for 22 degrees per unit of distance, up to 40: a goal 1 to the right gives 22, one 2
      // to the right gives 40. The heading flattens as the goal comes near, which avoids weaving.
      const float wanted = Clamp((ChooseX(monster.GetPosition()) - monster.GetPosition().x) * 22, -40.f, 40.f);
      if (std::abs(GetPlace().x - 0.5f) > 0.47f && IsDown()) Up(), Frame();  // to take hold anew
      Slide({DeltaAngle(monster.GetEuler().y, wanted) * 0.0015f, 0});
    }
    for (;; Wait(0.15f)) Tap();
  }

  // The effort is the way ahead plus the way aside, so a stickman 6 ahead and 2 aside costs 8; one
  // further aside than ahead is passed over. With none in reach the monster keeps its x. Buildings
  // then push the goal towards the middle: one at x 3 turns a goal of 2 into -0.4.
  static float ChooseX(const Vector3& here) {
    float goal = here.x, least = 30;
    for (const auto& stickman : FindAllInScenes<ZovidorIvired_Stickman>()) {
      const Vector3 way = stickman->GetTransform().GetPosition() - here;
      const float effort = way.z + std::abs(way.x);
      if (stickman->IsEnabled() && way.z > std::abs(way.x) && effort < least) least = effort, goal = here.x + way.x;
    }
    for (const auto& building : FindAllInScenes<ZovidorIvired_Building>()) {
      const Vector3 place = building->GetTransform().GetPosition();
      if (!building->Building->IsActive() || place.y > 1 || place.z < here.z - 2 || place.z > here.z + 10) continue;
      if (std::abs(goal - place.x) < 3.2f) goal = place.x + (place.x > 0 ? -3.4f : 3.4f);
    }
    return Clamp(goal, -4.f, 4.f);
  }
};

}  // namespace

PLAYER(ZovidorIvired, MonsterPlayer)
