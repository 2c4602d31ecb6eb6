/*
 * Drives by rating every lane of the road in each frame and steering towards the best. RateStrips
 * weighs what changes the speed, RateRivals the cars close by, and Drive adds them up and charges
 * a little for moving over. Win and Lose share all this and differ only in the sign given to the
 * ratings.
 */
#include "Tests/Games/Player.h"

#include "Games/VavoZaruz/VavoZaruzPlayerCar.h"
#include "Games/VavoZaruz/VavoZaruzRivals.h"
#include "Games/VavoZaruz/VavoZaruzRoadManager.h"

using namespace engine;

namespace {

// Keeps to the lane with the most ramps and the least trouble ahead.
struct LaneRacer : Player {
  LaneRacer() {
    Buttons.push_back("Left Car");
    MeantErrors = {"Generate next segment from the car"};
    Lasting = {"Road", "Rivals"};  // drawn anew each time
    LevelToLose = 2;               // the first race forgives nearly everything
    PortraitLevel = 4;
    PortraitShare = 0.566f;
  }

  static VavoZaruzCarInputManager& Car() { return *VavoZaruzCarInputManager::Instance; }

  static float RateStrips(float offset) {
    const VavoZaruzRoadManager& road = *VavoZaruzRoadManager::Instance;
    float worth = 0;
    for (const auto& strip : FindAllInScenes<VavoZaruzPickupBarrier>()) {
      const Vector3 place = strip->GetTransform().GetPosition();
      const float ahead = Car().GetTransform().ToLocalPoint(place).z;
      if (ahead < -3 || ahead > 45) continue;
      // The whole part of the position is the segment and the rest the place within it: half a
      // segment ahead of 3.8 is 4.3, so segment 4 at 0.3. The frame there gives the strip's
      // sideways place even in a bend.
      const RoadFrame frame = road.GetFrame(FloorToInt(Car().GetFinalT() + ahead / road.SegmentLength),
                                            Repeat(Car().GetFinalT() + ahead / road.SegmentLength, 1));
      const float x = Dot(frame.GetSide(), place - frame.Position), own = Car().XPositionCurrent;
      // The product is negative when the strip lies between the car and the lane. Only strips that
      // slow the car count here, and not one it is already on.
      const bool isOnTheWay =
          ahead < 16 && strip->SpeedChange < 0 && (x - own) * (x - offset) < 0 && std::abs(x - own) > 2;
      // Nearness counts: a strip at 0 weighs 4 / 10 of its change, one at 30 only 4 / 40.
      if (std::abs(x - offset) < 2 || isOnTheWay) worth += 4 * strip->SpeedChange / (ahead + 10);
    }
    return worth;
  }

  static float RateRivals(float offset) {
    const float own = Car().XPositionCurrent;
    float worth = 0;
    for (const auto& rival : VavoZaruzCarAIManager::Instance->CarAIList) {
      const float ahead = (rival->GetFinalT() - Car().GetFinalT()) * VavoZaruzRoadManager::Instance->SegmentLength;
      const float x = rival->XPositionCurrent;
      // A rival that no longer updates its position, as after being knocked off the road, is no
      // obstacle.
      if (!rival->CanUpdatePosition || ahead < -5 || ahead > 14) continue;
      if (std::abs(x - offset) < 2.6f || (ahead < 6 && (x - own) * (x - offset) < 0 && std::abs(x - own) > 2))
        worth -= 4;
    }
    return worth;
  }

  void Drive(float care) {
    Down();
    for (Frame();; Frame()) {
      const VavoZaruzLanes lanes = VavoZaruzLanes::OfRoad();
      float best = 0, bestWorth = -Infinity;
      for (int lane = 0; lane < lanes.Count; ++lane) {
        const float x = lanes.GetCenter(lane);
        // The sign of care turns the ratings round, but not the charge for distance, so a loser
        // too takes the nearer of two equal lanes.
        const float worth = care * (RateStrips(x) + RateRivals(x)) - 0.03f * std::abs(x - Car().XPositionCurrent);
        if (worth > bestWorth) best = x, bestWorth = worth;
      }
      Steer(Clamp(best - Car().XPositionFinalDirectInput, -0.5f, 0.5f), 2 * Car().XOffsetDirectInputAmplitude);
    }
  }

  void Win() override { Drive(1); }
  void Lose() override { Drive(-1); }
};

}  // namespace

PLAYER(VavoZaruz, LaneRacer)
