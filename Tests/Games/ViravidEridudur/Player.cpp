/*
 * Plays the shopper by taking the nearest obstacle or item ahead and finishing with it before
 * looking for the next. Obstacles are avoided by dragging the body, items are reached for with a
 * hand or a leg. The finger stays down until the thing is gone, switched off or passed.
 */
#include "Tests/Games/Player.h"

#include "Engine/Physics/Collider.h"
#include "Games/ViravidEridudur/ViravidEridudur_Shop.h"
#include "Games/ViravidEridudur/ViravidEridudur_Shopper.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Deals with one thing after the other: dodges it, ducks under it or grabs it.
struct BargainHunter : Player {
  BargainHunter() {
    PortraitLevel = 4;
    PortraitShare = 0.085f;
  }

  static ViravidEridudur_IKcontroller& Shopper() { return *FindInScenes<ViravidEridudur_IKcontroller>(); }
  static float Z() { return Shopper().GetTransform().GetPosition().z; }

  void Win() override {
    for (Wait(0.3f);; Frame()) {
      const auto next = LeastOf(
          FindAllInScenes<Collider>(),
          [z = Z()](Collider& thing) {
            const bool matters = thing.GetObject().Tag == "Obstacle" || thing.Find<ViravidEridudur_RandomItem>();
            const float ahead = thing.GetBounds().Center.z - z;
            return matters && thing.IsEnabled() && ahead > 0.5f ? ahead : Infinity;
          },
          4);
      if (!next) continue;
      // A copy, since the thing may be destroyed before the wait below last needs its far edge.
      const Bounds bounds = next->GetBounds();
      if (next->GetObject().Tag == "Obstacle") {
        Dodge(bounds);
      } else {
        Grab(bounds.Center);
      }
      WaitUntil([&] { return !next || !next->IsEnabled() || Z() > bounds.Max().z + 0.3f; });
      Up();
    }
  }

  void Dodge(const Bounds& obstacle) {
    // A bar whose underside is above 1.5 is ducked under by pulling the body down to 0.4; for
    // anything else the body moves to the side away from the obstacle's centre.
    const bool isOverhead = obstacle.Min().y > 1.5f;
    Down(OnScreen(Shopper().Body_IK->GetObject()));
    Frame();
    MoveTo(OnScreen(isOverhead ? Vector3(0, 0.4f, Z()) : Vector3(-0.5f * Sign(obstacle.Center.x), 1, Z())), 0.25f);
  }

  void Grab(const Vector3& item) {
    const bool isLow = item.y < 0.8f;
    // Where the finger lands picks the limb: height 0.3 takes a leg for items below 0.8, height
    // 0.5 takes a hand, and the half of the screen decides left or right.
    Down({item.x < 0 ? 0.3f : 0.7f, isLow ? 0.3f : 0.5f});
    Frame();
    MoveTo(OnScreen(Vector3(item.x * 1.3f, item.y, Z() + (isLow ? 0 : 0.5f))), 0.2f);
  }
};

}  // namespace

PLAYER(ViravidEridudur, BargainHunter)
