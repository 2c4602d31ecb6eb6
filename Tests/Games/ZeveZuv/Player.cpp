/*
 * Rides toward ramps and coins and round obstacles by picking one of three lanes. ChooseLane rates
 * each lane from how near its pieces are, and Win turns the chosen lane into finger movement for
 * whichever of the kite's three move modes is set. The choice is renewed each frame, but only in
 * the normal movement state.
 */
#include "Tests/Games/Player.h"

#include "Games/ZeveZuv/ZeveZuvPlayerController.h"
#include "Tests/Games/Choosing.h"
#include "ZidFramework/Meta/CurrencyPickups.h"

using namespace engine;

namespace {

constexpr float kLane = 2.2f;

// How near the next such piece in that lane is: 1 right here, 0 out of sight.
template <class Piece>
float Nearness(float lane, float z, float sight) {
  // A piece 9 units ahead with a sight of 18 gives 0.5. Beyond the sight the value would be
  // negative, so it stays 0; up to 1.3 units behind, a piece still counts.
  float nearness = 0;
  for (const Ref<Piece>& piece : FindAllInScenes<Piece>())
    if (const Vector3 place = piece->GetTransform().GetPosition(); std::abs(place.x - lane) < 1 && place.z > z - 1.3f)
      nearness = std::max(nearness, 1 - (place.z - z) / sight);
  return nearness;
}

float ChooseLane(const Vector3& rider) {
  return BestOf({0, -kLane, kLane}, [&](float lane) {
    // A ramp 9 units ahead is worth 15 and an obstacle 7 units ahead costs 5. The small price on
    // distance only settles near ties.
    float worth = 30 * Nearness<ZeveZuvRamp>(lane, rider.z, 18) +
                  Nearness<CurrencyPickupController>(lane, rider.z, 15) -
                  10 * Nearness<ZeveZuvObstacle>(lane, rider.z, 14) - 0.02f * std::abs(lane - rider.x);
    // Changing from one side to the other passes the middle, so that lane is checked as well. The
    // 100 outweighs what ramps and coins can offer.
    for (const float crossed : {0.f, lane})
      if (std::abs(crossed - rider.x) > 1 && Nearness<ZeveZuvObstacle>(crossed, rider.z, 3) > 0) worth -= 100;
    return worth;
  });
}

// Goes for ramps and coins, in whichever way the level is steered.
struct Surfer : Player {
  Surfer() {
    PortraitLevel = 1;
    PortraitShare = 0.362f;
  }

  void Win() override {
    const ZeveZuvPlayerController& rider = *FindInScenes<ZeveZuvPlayerController>();
    const ZeveZuvKiteController& kite = *rider.KiteController;
    for (float lane = 0;; Frame()) {
      if (rider.CurrentMovementState == ZeveZuvPlayerController::MovementStateType::Normal)
        lane = ChooseLane(rider.PlayerTransform->GetPosition());
      // Both are shares of the full range: goal is where the rider should be, way is how far the
      // kite still is from it.
      const float goal = lane / rider.OffsetRangeX,
                  way = goal - kite.KiteTransform->GetLocalPosition().x / kite.OffsetRange.x;
      using enum ZeveZuvKiteController::MoveType;
      if (kite.MoveMode == InstantPressedOffset)
        Slide({Clamp(way * kite.ScreenWidthPercentageToFullDistance, -0.025f, 0.025f), 0});
      if (kite.MoveMode == JoystickSpeed) Push({Clamp(way * 6, -1.f, 1.f), 0.1f});
      // In this mode the stick stands for the place itself, so it gets the goal and not the
      // remaining way.
      if (kite.MoveMode == JoystickInstant) Push({goal * 0.77f + 0.02f, 0.1f});
    }
  }
};

}  // namespace

PLAYER(ZeveZuv, Surfer)
