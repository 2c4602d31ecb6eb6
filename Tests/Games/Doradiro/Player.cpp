/*
 * Plays the gunner by picking a direction in every frame. Win chooses a goal, near an enemy or at
 * the exit, and Approach rates sixteen directions towards it, using IsBlocked and the floor to
 * rule some out and FindRisk to keep clear of bullets. Lifting the finger slows time by the tiles
 * that were lit, so Win does it only with enough of them and a bullet close.
 */
#include "Tests/Games/Player.h"

#include "Games/Doradiro/DoradiroEntities.h"
#include "Games/Doradiro/DoradiroFloor.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"

using namespace engine;

namespace {

// Weaves over fresh tiles towards the nearest enemy, steps out of the way of bullets, and lifts the finger when one is
// close and enough tiles are lit.
struct GunnerPlayer : Player {
  GunnerPlayer() {
    LevelToLose = 3;
    PortraitLevel = 1;
    PortraitShare = 0.594f;  // the finger is up
  }

  static StickShooterRoster& Roster() { return *StickShooterRoster::Instance; }
  static StickShooterBody& Gunner() { return *Roster().MainController->PlayerInstance; }
  static Vector3 Here() { return Gunner().GetPosition(); }
  static bool IsBlocked(const Vector3& from, const Vector3& way, float length) {
    return !!Physics::SphereCast({from + Vector3::Up * 0.6f, way}, 0.35f, length, Gunner().FireCheckLayerMask);
  }

  // How near the bullets would come to somebody who walks that way.
  static float FindRisk(const Vector3& way) {
    float risk = 0;
    for (const auto& bullet : FindAllInScenes<DoradiroBullet>()) {
      if (bullet->IsPlayersBullet) continue;
      const Vector3 gap = Flat(bullet->MyTransform->GetPosition() - Here());
      const Vector3 closing = bullet->MyTransform->GetForward() * bullet->Speed - way * Gunner().Speed;
      // This is the moment when bullet and walker are closest, at most 0.7 s ahead. A bullet 2
      // away that closes at 10 gives 2 * 10 / 100 = 0.2 s. The lower bound of 0.01 prevents a
      // division by zero when both move alike.
      const float when = Clamp(-Dot(gap, closing) / std::max(closing.SquaredLength(), 0.01f), 0, 0.7f);
      risk += std::max(0.f, 1.1f - (gap + closing * when).Length());
    }
    return risk;
  }

  void Approach(const Vector3& goal, Vector3& last) {
    Vector3 best;
    float bestWorth = -Infinity;
    for (int turn = 0; turn < 16; ++turn) {
      const Vector3 way = Quaternion::Euler(0, 22.5f * turn, 0) * Vector3::Forward;
      // A direction is dropped if something stands within 0.9 or if there is no floor 0.6 ahead.
      // If all are dropped, best stays zero and the stick rests in the middle.
      if (IsBlocked(Here(), way, 0.9f) ||
          !Physics::Raycast({Here() + way * 0.6f + Vector3::Up, Vector3::Down}, 2, Gunner().FloorLayerMask))
        continue;
      // Goal and habit together give at most 1.6, while a direct hit costs 8 * 1.1 = 8.8, so
      // dodging wins.
      const float worth = Dot(way, (goal - Here()).Normalized()) + 0.6f * Dot(way, last) - 8 * FindRisk(way);
      if (worth > bestWorth) best = way, bestWorth = worth;
    }
    Push({best.x, best.z});
    last = best;
  }

  void Win() override {
    Vector3 last;
    for (float side = 1;; Frame()) {
      // The goal lies at 3.6 but the side flips at 2.6, so the gunner turns before reaching it and
      // keeps finding fresh tiles.
      if (Here().x * side > 2.6f) side = -side;
      const auto enemy = NearestOf(Roster().AllAgents, Here());
      const Vector3 exit = FindObject("Exit")->GetTransform().GetPosition();
      if (!enemy || Gunner().GetCurrentEnemyKilledCount() >= Roster().RequiredKillCount) {
        Approach({0, 0, std::min(exit.z, Here().z + 4)}, last);
      } else if (Time::Scale == 1 && FindInScenes<DoradiroFloorController>()->EnteredTileList.size() > 9 &&
                 FindRisk({}) > 0) {
        Up();
        Wait(0.15f);
      } else {
        Approach({side * 3.6f, 0, Clamp(enemy->GetBody().GetPosition().z - 5, Here().z - 2, Here().z + 3)}, last);
      }
    }
  }

  void Lose() override {
    // At z = 6 the gunner stops for good and waits to be shot.
    for (; Here().z < 6; Frame()) Push({0, 1});
    Up();
  }
};

}  // namespace

PLAYER(Doradiro, GunnerPlayer)
