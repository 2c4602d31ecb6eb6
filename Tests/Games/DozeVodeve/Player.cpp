/*
 * Steers the horde by pushing in a direction that it chooses anew every 0.1 s. The way to the next
 * village is the default, and the other hordes can bend or replace it.
 */
#include "Tests/Games/Player.h"

#include "Games/DozeVodeve/DozeVodeveGameManager.h"
#include "Games/DozeVodeve/DozeVodeveLeaders.h"
#include "Games/DozeVodeve/DozeVodeveVillage.h"

using namespace engine;

namespace {

// Follows the arrow from village to village, falls on much smaller hordes on the way, and shuns larger ones.
struct DozeVodeveFinger : Player {
  DozeVodeveFinger() {
    PortraitLevel = 3;
    PortraitShare = 0.3f;
  }

  static Vector3 ChooseWay(const DozeVodevePlayerController& me) {
    const DozeVodeveGameManager& game = *DozeVodeveGameManager::Instance;
    const auto village = game.FindNewVillage(me);
    Vector3 way = village ? ClampLength(village->GetPosition() - me.GetPosition(), 1) : Vector3();
    const bool isCapturing = village && village->GetLeaderInside().Get() == &me;
    for (int place = game.GetNumberOfLeaders() - 1; place >= 0; --place) {
      const DozeVodeveAbstractHordeLeader& other = game[place];
      if (other.IsPlayer) continue;
      const Vector3 there = other.GetPosition() - me.GetPosition();
      const int lead = me.GetStickmenCount() - other.GetStickmenCount();
      // Flight returns at once, while prey below only replaces the way and the search goes on, so
      // a larger horde met later in the loop still wins.
      if (lead < 0 && there.Length() < 7) return way * 0.6f - there.Normalized();
      // With a lead of 8 it leaves the other alone, with 9 it attacks. Once no village is left to
      // take, distance no longer matters.
      if (lead > 8 && !isCapturing && ((there.Length() < 7 && there.Length() > 2) || !village))
        way = there.Normalized();
    }
    return way;
  }

  void Win() override {
    for (;; Wait(0.1f)) {
      const Vector3 way = ChooseWay(*FindInScenes<DozeVodevePlayerController>());
      Push({way.x, way.z});
    }
  }
};

}  // namespace

PLAYER(DozeVodeve, DozeVodeveFinger)
