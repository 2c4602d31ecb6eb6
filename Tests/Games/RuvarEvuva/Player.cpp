/*
 * Steers a rider by scoring places across the track. Each frame `Win` rates places half a metre
 * apart between the rider's limits with `GainAt` and steers to the best, while `Lose` keeps to the
 * upper limit.
 */
#include "Tests/Games/Player.h"

#include "Games/RuvarEvuva/RuvarEvuvaCubes.h"
#include "Games/RuvarEvuva/RuvarEvuvaEntityController.h"
#include "Games/RuvarEvuva/RuvarEvuvaMainController.h"
#include "Games/RuvarEvuva/RuvarEvuvaObstacles.h"
#include "Tests/Games/Choosing.h"

using namespace engine;

namespace {

// Rides where the next metres gain most cubes and cost fewest.
struct CubeRider : Player {
  CubeRider() { PortraitShare = 0.3f; }

  static RuvarEvuvaEntityController& Me() { return *FindInScenes<RuvarEvuvaPlayerController>()->Entity; }

  static float GainAt(float x) {
    const Vector3 here = Me().MainRigidbody->GetPosition();
    // Near things weigh more: 0 metres ahead gives 1/2, 2 give 1/4, 10 give 1/12, and beyond 12
    // nothing counts.
    const auto nearness = [&](float z) { return z < here.z - 0.5f || z > here.z + 12 ? 0 : 1 / (2 + z - here.z); };
    // A small price for going sideways, which settles ties in favour of staying.
    float gain = -0.004f * std::abs(x - here.x);
    for (const auto& cube : FindAllInScenes<RuvarEvuvaCubePickup>())
      if (const Vector3 at = cube->MyTransform->GetPosition(); std::abs(at.x - x) < 0.6f && at.z > here.z + 0.7f)
        gain += cube->StackItemCountOffset * nearness(at.z);
    // A wall costs twice the higher of its columns at 0.2 to either side: height 3 at 4 metres
    // costs 2 * 3 / 6 = 1.
    for (const auto& wall : FindAllInScenes<RuvarEvuvaObstacleWall>())
      gain -= 2 * std::max(wall->GetHeightAt(x - 0.2f), wall->GetHeightAt(x + 0.2f)) *
              nearness(wall->MyTransform->GetPosition().z);
    for (const auto& area : FindAllInScenes<RuvarEvuvaMeltingArea>())
      if (const Vector3 at = area->Find<Collider>()->ClosestPoint({x, 0, here.z}); std::abs(at.x - x) < 0.6f)
        gain -= nearness(at.z);
    return gain;
  }

  void Win() override {
    for (;; Frame()) {
      const float best = BestOf(Steps(Me().LimitX.x, Me().LimitX.y, 0.5f), GainAt);
      Steer(best - Me().CurrentX, Me().XDeltaPositionFactor);
    }
  }
  void Lose() override {  // along the edge where the first wall is highest
    for (;; Frame()) Steer(Me().LimitX.y - Me().CurrentX, Me().XDeltaPositionFactor);
  }
};

}  // namespace

PLAYER(RuvarEvuva, CubeRider)
