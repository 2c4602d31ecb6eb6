/*
 * Plays by rating the three lanes at x = 0, -2 and 2 anew in every frame and steering towards the
 * best. The finger stays down all the while, and no plan is kept between frames: Judge looks only
 * at the pieces and obstacles now in the scene.
 */
#include "Tests/Games/Player.h"

#include "Games/RuzovuruVazozir/RuzovuruVazozirMainController.h"
#include "Games/RuzovuruVazozir/RuzovuruVazozirPlayerController.h"
#include "Games/RuzovuruVazozir/RuzovuruVazozirStack.h"
#include "Tests/Games/Choosing.h"

using namespace engine;

namespace {

// Takes the lane that promises most, and changes only where nothing is in the way.
struct CourierPlayer : Player {
  CourierPlayer() { PortraitShare = 0.27f; }

  static float Judge(const Vector3& own, float lane) {
    float worth = -0.01f * std::abs(lane - own.x);
    const auto isAhead = [&](const Vector3& way, float reach) { return way.z > 0 && way.z < reach; };
    for (const auto& piece : FindAllInScenes<RuzovuruVazozirStackPieceModifier>()) {
      const Vector3 place = piece->GetTransform().GetPosition();
      if (piece->DidTrigger || place.x != lane || !isAhead(place - own, 14)) continue;
      // Near gains outweigh far ones: a piece that adds one item is worth 5 / 5 = 1 at 4 units
      // ahead, but 5 / 10 = 0.5 at 9.
      worth += (piece->StackItemCountChange + 0.4f * piece->StackFragmentCountChange) * 5 / (place.z - own.z + 1);
    }
    for (const auto& obstacle : FindAllInScenes<RuzovuruVazozirObstacle>()) {
      const Vector3 place = obstacle->GetTransform().GetPosition(), way = place - own;
      if (place.x == lane && isAhead(way, 14)) worth -= obstacle->IsSlowdown ? 0.5f : 100;
      // Looks at the whole span to be crossed, so going from -2 to 2 is also barred by an obstacle
      // at 0.
      const bool isCrossed = place.x > std::min(own.x, lane) - 1.2f && place.x < std::max(own.x, lane) + 1.2f;
      if (!obstacle->IsSlowdown && isCrossed && way.z > -2.4f && way.z < 5) worth -= 1000;
    }
    return worth;
  }

  void Win() override {
    const RuzovuruVazozirPlayerController& rider = *FindInScenes<RuzovuruVazozirMainController>()->PlayerInstance;
    Down();
    for (Frame();; Frame()) {
      const Vector3 own = rider.GetTransform().GetPosition();
      const float best = BestOf({0, -2, 2}, [&](float lane) { return Judge(own, lane); });
      if (rider.CurrentHorizontalMovementModeType == decltype(rider.CurrentHorizontalMovementModeType)::Velocity) {
        // The thumb is held at an offset that grows with the distance left and reaches its cap of
        // 9 at about 1.3 units.
        Down(kThumb + Vector2(Clamp((best - own.x) * 7, -9.f, 9.f) / rider.XDeltaPositionFactor, 0));
      } else {
        Steer(Clamp(best - rider.TargetX, -0.16f, 0.16f), rider.XDeltaPositionFactor);
      }
    }
  }
};

}  // namespace

PLAYER(RuzovuruVazozir, CourierPlayer)
