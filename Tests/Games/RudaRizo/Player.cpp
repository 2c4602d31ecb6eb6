/*
 * Steers the baby by price: each frame Win asks Cost for the price of places across the track and
 * steers towards the cheapest. Cost adds up what lies from just behind the baby to 7 ahead.
 */
#include "Tests/Games/Player.h"

#include "Games/RudaRizo/RudaRizoPlayer.h"
#include "Games/RudaRizo/RudaRizoTrackObjects.h"
#include "Tests/Games/Choosing.h"

using namespace engine;

namespace {

// Goes for the next green side of a gate or the next bottle, and around the puddles before it.
struct BabyPlayer : Player {
  BabyPlayer() { PortraitShare = 0.22f; }

  static float Cost(const Vector3& baby, float x) {
    float cost = 0.01f * std::abs(x - baby.x);
    for (const auto& thing : FindAllInScenes<RudaRizoTrackObject>()) {
      const Vector3 place = thing->GetTransform().GetPosition();
      // The weight falls with distance: 1 beside the baby, 1/5 at 2 ahead, 1/50 at 7.
      const float ahead = place.z - baby.z, weight = 1 / (1 + ahead * ahead);
      if (ahead < -1.2f || ahead > 7) continue;
      if (const auto gate = Cast<RudaRizoGatesController>(thing))
        cost += 20 * weight * std::abs(x - (gate->IsCorrect(0) ? -1.3f : 1.3f));
      if (thing->GetObject().Name == "Soap") cost += 10 * weight * std::abs(x - place.x);
      // A puddle costs nothing from 1.4 to the side; at 0.4 it costs 40 times the weight.
      if (thing->GetObject().Name == "Puddle") cost += 40 * weight * std::max(1.4f - std::abs(x - place.x), 0.f);
    }
    return cost;
  }

  void Win() override {
    for (;; Frame()) {
      const Vector3 baby = FindInScenes<RudaRizoPlayerController>()->GetTransform().GetPosition();
      const float best = CheapestOf(Steps(-1.8f, 1.9f, 0.2f), [&](float x) { return Cost(baby, x); });
      // A finger within 0.02 of the screen's edge has no room left, so it is lifted to start
      // afresh.
      if (std::abs(GetPlace().x - 0.5f) > 0.48f && IsDown()) {
        Up();
      } else {
        Steer((best - baby.x) * 0.12f, 6);
      }
    }
  }
};

}  // namespace

PLAYER(RudaRizo, BabyPlayer)
