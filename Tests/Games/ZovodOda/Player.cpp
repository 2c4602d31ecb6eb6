/*
 * Steers a crowd by the nearest thing ahead that matters, chosen anew each frame. Win and Lose
 * share Run and differ in isGreedy, which goes for the heavier piece of loot whatever the crowd
 * can carry.
 */
#include "Tests/Games/Player.h"

#include "Engine/Physics/Collider.h"
#include "Games/ZovodOda/ZovodOdaCrowd.h"
#include "Games/ZovodOda/ZovodOdaThiefController.h"
#include "Games/ZovodOda/ZovodOdaTrackObjects.h"

using namespace engine;

namespace {

// Deals with whatever comes next: fetches thieves, gives traps a wide berth, and steals what it can afford.
struct CrowdPlayer : Player {
  CrowdPlayer() { PortraitShare = 0.54f; }

  void Win() override { Run(false); }
  void Lose() override { Run(true); }

  void Run(bool isGreedy) {
    for (;; Frame()) {
      const Ref<ZovodOdaPlayerController> crowd = FindInScenes<ZovodOdaPlayerController>();
      const Vector3 here = crowd->GetTransform().GetPosition();
      float nearest = here.z + 14, goal = 0;
      // Each thing accepted lowers nearest, so the closest within 14 wins whatever the order of
      // the loops; with none the goal is the middle. The offset passed tells how long a thing
      // matters: a trap until it is 3 behind, as the rest of the crowd still has to get by, loot
      // only while more than 0.5 ahead.
      const auto consider = [&](const Component& thing, float passed, float x) {
        const float z = thing.GetTransform().GetPosition().z;
        if (z > here.z + passed && z < nearest) nearest = z, goal = x;
      };
      for (const auto& thief : FindAllInScenes<ZovodOdaThiefController>())
        if (!thief->IsInCrowd()) consider(*thief, 0, Clamp(thief->GetTransform().GetPosition().x, -2.4f, 2.4f));
      for (const auto& trap : FindAllInScenes<ZovodOdaObstacleController>())
        consider(*trap, -3, trap->GetTransform().GetPosition().x > 0 ? -3 : 3);
      const int free = crowd->GetThiefCount() - crowd->GetCarriedWeight();
      for (const auto& loot : FindAllInScenes<ZovodOdaStealableObjectController>()) {
        const int other = loot->PartnerObject->Weight;
        // Takes the heavier piece only if three thieves stay free. With weights 5 and 7, ten free
        // thieves go for the 7 and nine for the 5.
        const bool wantsHeavy = isGreedy || std::max(loot->Weight, other) <= free - 3;
        if (loot->Find<Collider>()->IsEnabled() && (loot->Weight > other) == wantsHeavy)
          consider(*loot, 0.5f, Sign(loot->GetTransform().GetPosition().x) * 2.8f);
      }
      Steer((goal - here.x) * 0.2f, 10);
    }
  }
};

}  // namespace

PLAYER(ZovodOda, CrowdPlayer)
