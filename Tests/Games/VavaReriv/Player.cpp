/*
 * Runs up the tower by choosing a direction anew in each frame. ChooseTarget names a place,
 * ChooseStick finds the way to it and tries directions around that way, and GetDanger says what
 * each of them would risk. Win turns the result into a drag on level 4 and into a push of the
 * stick on the others.
 */
#include "Tests/Games/Player.h"

#include "Engine/Navigation/Navigation.h"
#include "Games/VavaReriv/VavaRerivEnemies.h"
#include "Games/VavaReriv/VavaRerivHumans.h"
#include "Games/VavaReriv/VavaRerivLadders.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

struct VavaRerivPlayer : Player {
  VavaRerivPlayer() {
    PortraitLevel = 4;
    PortraitShare = 0.91f;
  }

  static Vector3 PlaceOf(const Component& thing) { return thing.GetTransform().GetPosition(); }

  // The goal; a free spot that his humans would make a ladder of; or the nearest human, rather ahead than behind.
  static Vector3 ChooseTarget(const VavaRerivPlayerController& me) {
    const VavaRerivLevelTemplateData& tower = *me.LevelData;
    const Vector3 here = PlaceOf(me);
    if (me.CurrentFloor == tower.LevelNum) return {here.x, here.y, tower.GoalPosition.z + 1};
    const auto spot = LeastOf(tower.BuildAreas[me.CurrentFloor], [&](VavaRerivLadderBuildArea& area) {
      // Humans already piled up at the spot count together with those in the trail, so a pile
      // begun earlier is finished with fewer.
      const bool isEnough = area.HumanStack->GetCount() + me.TrailController->GetCurrentStackItemCount() >= 5;
      return isEnough && !area.AreaOccupied ? Distance(here, PlaceOf(area)) : Infinity;
    });
    if (spot) return PlaceOf(*spot);
    const auto human = LeastOf(tower.Pickups[me.CurrentFloor], [&](VavaRerivPickupHuman& loose) {
      // With the player at z = 0, a human 4 ahead costs 4 - 1.2 = 2.8 and one 4 behind costs 4 +
      // 1.2 = 5.2.
      return Distance(here, PlaceOf(loose)) - 0.3f * PlaceOf(loose).z;
    });
    return human ? PlaceOf(*human) : here;
  }

  static float GetDanger(const VavaRerivPlayerController& me, const Vector3& way) {
    const Vector3 here = PlaceOf(me);
    float danger = 0;
    const auto shun = [&](const Vector3& other) {
      // Dividing by the distance ahead makes near trouble weigh more: a rival right on the first
      // point adds 3.2 / 0.6, about 5.3, there, but on the last only 3.2 / 2.4, about 1.3.
      for (const float ahead : {0.6f, 1.4f, 2.4f})
        danger += 2 * std::max(0.f, 1.6f - Distance(here + way * ahead, other)) / ahead;
    };
    for (const auto& rival : FindAllInScenes<VavaRerivEnemyController>()) {
      shun(PlaceOf(*rival));
      shun(PlaceOf(*rival) + rival->MoveDirection * 1.5f);
      for (const auto& human : rival->TrailController->StackItemList) shun(PlaceOf(*human));
    }
    const Vector3 next = here + way + Vector3::Up * 0.5f;
    // The ray starts half a unit above the floor and is 1 long. A missing floor costs 10, more
    // than the wish to go straight on can make up for, as that varies by 2.4 at most.
    if (!Physics::Raycast({next, Vector3::Down}, 1, me.FloorLayerMask)) danger += 10;
    if (!OwnersOf<VavaRerivObstacle>(Physics::OverlapSphere(next, 0.4f)).empty()) danger += 10;
    return danger;
  }

  static Vector2 ChooseStick(const VavaRerivPlayerController& me) {
    const Vector3 here = PlaceOf(me);
    Vector3 next = ChooseTarget(me);
    if (NavigationPath path; Navigation::FindPath(here, next, path))
      for (std::size_t i = path.Corners.size() - 1; i-- > 1;)
        if (Distance(here, path.Corners[i]) > 0.5f) next = path.Corners[i];
    const Vector3 wanted = Vector3(next.x - here.x, 0, next.z - here.z).Normalized();
    Vector3 best;
    float least = Infinity;
    for (float turn = 0; turn < 360; turn += 20) {
      const Vector3 way = Quaternion::Euler(0, turn, 0) * wanted;
      // The last term favours the present direction, so that two equally good ways don't make him
      // waver.
      if (const float cost = GetDanger(me, way) - Dot(way, wanted) - 0.2f * Dot(way, me.MoveDirection); cost < least)
        least = cost, best = way;
    }
    return {best.x, best.z};
  }

  // The thumb is put back when it comes near the screen's edge.
  void TurnByDrag(const VavaRerivPlayerController& me, const Vector2& way) {
    if (IsDown() && std::abs(GetPlace().x - kThumb.x) > 0.42f) return Up();
    const float turn = SignedAngle(me.MoveDirection, Vector3(way.x, 0, way.y), Vector3::Up);
    // Each frame asks for 0.6 of the angle still missing, so the turn closes in on the wanted way.
    Slide({0.6f * turn / me.DeltaDirectionRotFactor, 0});
  }

  void Win() override {
    for (;; Frame()) {
      const Ref<VavaRerivPlayerController> me = FindInScenes<VavaRerivPlayerController>();
      // Frame() also runs after continue, so waiting for a player who is gone or busy still lets
      // the game go on.
      if (!me || !me->IsRoaming()) continue;
      if (Level() == 4) {
        TurnByDrag(*me, ChooseStick(*me));
      } else {
        Push(ChooseStick(*me));
      }
    }
  }
};

}  // namespace

PLAYER(VavaReriv, VavaRerivPlayer)
