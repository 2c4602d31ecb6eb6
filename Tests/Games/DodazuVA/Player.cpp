#include "Tests/Games/Player.h"

#include "Games/DodazuVA/DodazuVAKillZone.h"
#include "Games/DodazuVA/DodazuVAManagers.h"
#include "Tests/Games/Choosing.h"

using namespace engine;

namespace {

// Keeps well inside the circle, stands to shoot whoever is in range, and else goes for the nearest.
struct DodazuVAFinger : Player {
  DodazuVAFinger() {
    PortraitLevel = 3;
    StartsByChance = true;    // at any spawn point
    Lasting = {"Showpiece"};  // dressed anew each time
    PortraitShare = 0.5f;
  }

  static DodazuVAPlayer& Me() { return *DodazuVAPlayerManager::Instance->Player; }
  static Vector3 Here() { return Me().MyTransform->GetPosition(); }

  void Head(const Vector3& goal) {
    const Vector3 way = (NextCorner(Here(), goal, 0.6f) - Here()).Normalized();
    Push({way.x, way.z});
  }

  void Win() override {
    const DodazuVAKillZoneManager& zone = *DodazuVAKillZoneManager::Instance;
    for (;; Wait(0.1f)) {
      const Ref<Transform> target = Me().Targeting->GetTarget();
      if (zone.IsInKillZone(Here(), IsDown() ? 1.5f : 0.8f)) {
        Head(zone.SafeTransform->GetPosition());
      } else if (target && Me().Targeting->IsCurrentTargetVisible() &&
                 Me().GetDistanceToTarget() > DodazuVAPlayerManager::Instance->ManualFireDistance &&
                 !Me().Weapon->IsFiring && !zone.IsInKillZone(target->GetPosition(), 1.5f)) {
        Head(target->GetPosition());
      } else {
        Up();
      }
    }
  }

  void Lose() override {  // never lifts the finger, and so never shoots
    for (;; Frame()) Head(Vector3::Zero);
  }
};

}  // namespace

PLAYER(DodazuVA, DodazuVAFinger)
