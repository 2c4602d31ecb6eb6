/*
 * Plays by a list of choices gone through anew each frame, where the first that fits decides the
 * move. Leaving comes before safety, safety before tiles, and tiles before charging; with nothing
 * else to do he walks up to the nearest enemy. Head pushes the stick straight in a direction,
 * while WalkTo goes by way of the next corner. Lose shares these helpers but always runs at the
 * enemy.
 */
#include "Tests/Games/Player.h"

#include "Games/RorudOvuz/RorudOvuzCharacters.h"
#include "Games/RorudOvuz/RorudOvuzMainController.h"
#include "Games/RorudOvuz/RorudOvuzTiles.h"
#include "Tests/Games/Choosing.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Keeps his stack filled, charges it where he can, and lets the enemies come to him.
struct StackerPlayer : Player {
  StackerPlayer() {
    LevelToLose = 3;
    PortraitLevel = 3;
    PortraitShare = 0.28f;
  }

  static StickShooterRoster& Roster() { return *StickShooterRoster::Instance; }
  static RorudOvuzPlayerStackController& Stack() { return *FindInScenes<RorudOvuzPlayerStackController>(); }
  static Vector3 Here() { return Roster().MainController->PlayerInstance->GetPosition(); }
  static Vector3 PlaceOf(const Component& thing) { return thing.GetTransform().GetPosition(); }

  void Head(const Vector3& way, float pace = 1) { Push(Vector2(way.x, way.z).Normalized() * pace); }
  void WalkTo(const Vector3& goal, float pace = 1) { Head(NextCorner(Here(), goal, 0.4f) - Here(), pace); }
  void Leave() {
    const Vector3 exit = FindObject("Exit")->GetTransform().GetPosition();
    const Vector3 doorstep = PlaceOf(*FindInScenes<RorudOvuzDoorController>()) - Vector3(0, 0, 1.2f);
    // Only from the doorstep, 1.2 before the door and within 1 to either side, does he head
    // straight for the exit; until then he needs the path round the corners.
    if (Here().z > doorstep.z - 0.5f && std::abs(Here().x - doorstep.x) < 1) {
      Head(exit - Here());
    } else {
      WalkTo(doorstep);
    }
  }

  void Win() override {
    for (;; Frame()) {
      const auto enemy = NearestOf(Roster().AllAgents, Here());
      const int tiles = Stack().GetCurrentStackItemCount();
      // With fewer than two tiles he looks up to 50 away, otherwise he takes just what lies within
      // 4.5.
      const auto pickup = NearestOf(FindAllInScenes<RorudOvuzPickupTile>(), Here(), tiles < 2 ? 50 : 4.5f);
      const auto charger = NearestOf(FindAllInScenes<RorudOvuzChargingArea>(), Here(), 5);
      // Infinity for no enemy fails both distance checks below, so neither flight nor standing
      // still touches an empty one.
      const float danger = enemy ? Distance(PlaceOf(*enemy), Here()) : Infinity;
      // The stack takes no more tiles once the last enemy is dead, which makes this the sign to
      // go.
      if (!Stack().CanPickup) {
        Leave();
      } else if (danger < 3.5f) {
        Head(Here() - PlaceOf(*enemy));
      } else if (danger < 6 && tiles > 0 && Cast<RorudOvuzEnemyController>(enemy)->Target) {
        // Between 3.5 and 6 away from an enemy that has seen him he stands still, as long as he
        // has tiles.
        Push({});
      } else if (pickup && tiles < 12) {
        WalkTo(PlaceOf(*pickup), 0.8f);
      } else if (charger && tiles > 3 && !Stack().StackItemList[Stack().IsCharging() ? 3 : 0]->IsCharged()) {
        // Charging runs from the bottom up. He starts when tile 0 is uncharged, and once at it
        // goes on until tile 3 is charged too, so he does not leave after the first. Having more
        // than three tiles makes index 3 valid.
        if (Distance(PlaceOf(*charger), Here()) > 0.5f) {
          WalkTo(PlaceOf(*charger));
        } else {
          Push({});
        }
      } else {
        WalkTo(PlaceOf(*enemy), 0.7f);
      }
    }
  }

  // Runs at the enemies, without caring for tiles.
  void Lose() override {
    for (;; Frame())
      if (const auto enemy = NearestOf(Roster().AllAgents, Here())) WalkTo(PlaceOf(*enemy));
  }
};

}  // namespace

PLAYER(RorudOvuz, StackerPlayer)
