/*
 * Works through a building's chores with one finger. Each frame Win first sends away the checklist
 * if it is showing, then looks for each kind of chore in the scene and hands it to the matching Do
 * or to TapTheOpenOne. These read the chore's state anew each time and return early when there is
 * nothing to do, so a chore may take several rounds.
 */
#include "Tests/Games/Player.h"

#include "Games/RudezeVozuzud/RudezeVozuzudBulbChange.h"
#include "Games/RudezeVozuzud/RudezeVozuzudCore.h"
#include "Games/RudezeVozuzud/RudezeVozuzudDrilling.h"
#include "Games/RudezeVozuzud/RudezeVozuzudLeaves.h"
#include "Games/RudezeVozuzud/RudezeVozuzudRepositionCamera.h"
#include "Games/RudezeVozuzud/RudezeVozuzudSorting.h"
#include "Games/RudezeVozuzud/RudezeVozuzudUnclogging.h"

using namespace engine;

namespace {

// Taps the checklist away, and does whatever chore it finds before it.
struct Janitor : Player {
  Janitor() {
    LevelToLose = 0;
    Patience = 90;
    PortraitLevel = 4;
    PortraitShare = 0.45f;
  }

  void Win() override {
    for (;; Frame()) {
      // The list counts as showing once its local x is above -1. The finger is lifted first, as a
      // chore may have left it down.
      if (RudezeVozuzudCore::Instance->UIController->Todolist->GetTransform().GetLocalPosition().x > -1) {
        Up();
        Wait(0.7f);
        Tap({0.5f, 0.1f});
        Wait(0.7f);
      }
      if (const auto chore = FindInScenes<RudezeVozuzudBulbChange>()) Do(*chore);
      if (const auto chore = FindInScenes<RudezeVozuzudDrillingWall>()) Do(*chore);
      if (const auto chore = FindInScenes<RudezeVozuzudBlowLeaf>()) Do(*chore);
      if (const auto chore = FindInScenes<RudezeVozuzudRepositionCamera>()) Do(*chore);
      if (const auto chore = FindInScenes<RudezeVozuzudUnclogging>()) Do(*chore);
      if (const auto chore = FindInScenes<RudezeVozuzudVendingMachineSort>()) TapTheOpenOne(chore->RowColliders, 0.5f);
      if (const auto chore = FindInScenes<RudezeVozuzudTrashSort>())
        TapTheOpenOne({chore->Paper, chore->Plastic, chore->Glass}, 1.2f);
    }
  }

  void Do(const RudezeVozuzudBulbChange& lamp) {
    if (lamp.PointLight->IsEnabled()) return;
    const Vector2 left{0.2f, 0.6f}, right{0.8f, 0.6f};
    // A bulb that isn't plugged in is tapped first; the drags that turn it come in later rounds.
    if (!lamp.IsBulbPluggedIn()) return Tap(OnScreen(*FindObjectWithTag("Bulb")));
    if (lamp.IsGoingUp()) {
      Drag(right, left, 0.5f);
    } else {
      Drag(left, right, 0.5f);
    }
  }

  void Do(const RudezeVozuzudDrillingWall& wall) {
    if (wall.IsDrillStage() || wall.IsScrewStage()) {
      Wait(1.1f);
      // The finger stays down through drilling or screwing and is lifted when the wall is in
      // neither stage.
      Down(wall.IsDrillStage() ? OnScreen(*wall.ObjectToInteract) : OnScreen(wall.DrillSpot));
      WaitUntil([&] { return !wall.IsDrillStage() && !wall.IsScrewStage(); });
      Up();
    } else if (wall.Screw->IsEnabled() && !wall.ScrewingTip->GetObject().IsActive()) {
      Wait(1.1f);
      Tap(OnScreen(wall.DrillSpot));
    }
  }

  // Goes for the leaf that lies nearest to the middle of the path.
  void Do(const RudezeVozuzudBlowLeaf& yard) {
    // All piles are done, and an index past the end must not be used below.
    if (yard.currentLeafStack >= std::ssize(yard.Leaves)) return Up();
    const ParticleSystem& pile = *yard.Leaves[yard.currentLeafStack]->System;
    const Vector3 middle = pile.GetTransform().GetPosition(), spot = yard.BlowSpot->GetPosition();
    Vector3 goal = middle;
    float least = Infinity;
    for (const Particle& leaf : pile.GetAlive()) {
      const Vector3 at = pile.GetTransform().ToWorldPoint(leaf.Position);
      // Leaves 2 or more before or behind the middle are passed over; if none is left, the middle
      // itself is the goal.
      if (std::abs(at.z - middle.z) < 2 && Distance(at, middle) < least) least = Distance(at, middle), goal = at;
    }
    // Aims 0.3 from the leaf towards the middle, not at the leaf itself.
    const Vector3 way = MoveTowards(goal, middle, 0.3f) - spot;
    Push(Vector2(way.x, way.z * 0.4f));
  }

  // Tries the buttons until the monitor complains, and follows its arrow.
  void Do(const RudezeVozuzudRepositionCamera& desk) {
    if (!RudezeVozuzudCore::Instance->Joystick->IsActive()) return Up();
    Wait(1);
    // Goes through the buttons as 0, 1, 3 and back to 0, leaving out 2.
    for (int button = 0; !desk.CameraBAD->IsEnabled(); button = button == 1 ? 3 : (button + 1) % 4) {
      Tap(OnScreen(desk.Buttons[button]->GetObject()));
      Wait(0.6f);
    }
    // The push goes against the pointer's up direction, read anew each frame as the pointer turns.
    for (; desk.CameraBAD->IsEnabled(); Frame()) Push(Vector2(desk.CameraPointer->GetTransform().GetUp()) * -0.7f);
  }

  void Do(const RudezeVozuzudUnclogging& sink) {
    if (sink.LerpMultiplier != 0.5f) return;  // it was pumped already
    Wait(0.6f);
    Tap(OnScreen(sink.Tool->ToWorldPoint({0, 0.25f, 0})));
    WaitUntil([&] { return sink.IsUnclogging(); });
    Down({0.5f, 0.4f});
    // Pumps between 0.53 and 0.27 of the height, changing side until the sink is clear.
    for (float side = 1; sink.IsUnclogging(); side = -side) {
      MoveTo({0.5f, 0.4f + side * 0.13f}, 0.2f);
      Wait(0.3f);
    }
    Up();
    // Holds Win here until the checklist is back.
    WaitUntil(
        [] { return RudezeVozuzudCore::Instance->UIController->Todolist->GetTransform().GetLocalPosition().x > -1; });
  }

  void TapTheOpenOne(const std::vector<Ref<BoxCollider>>& colliders, float thinking) {
    const auto findOpen = [&] { return std::ranges::find_if(colliders, [](auto& each) { return each->IsEnabled(); }); };
    if (findOpen() == colliders.end()) return;
    Wait(thinking);
    // Looks again, because the open one may have closed or changed during the wait.
    if (findOpen() != colliders.end()) Tap(OnScreen((*findOpen())->GetObject()));
  }
};

}  // namespace

PLAYER(RudezeVozuzud, Janitor)
