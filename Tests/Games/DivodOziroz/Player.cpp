/*
 * Steers the DivodOziroz runner by weighing what lies ahead. LookAhead turns obstacles, debris,
 * water, slings and tornadoes into Sights; Win adds up their worth for each x in steps of 0.1 and
 * slides towards the best sum, afresh in each frame.
 */
#include "Tests/Games/Player.h"

#include "Games/DivodOziroz/DivodOzirozBonus.h"
#include "Games/DivodOziroz/DivodOzirozPlayerController.h"
#include "Games/DivodOziroz/DivodOzirozScore.h"
#include "Games/DivodOziroz/DivodOzirozSling.h"
#include "Games/DivodOziroz/DivodOzirozWind.h"
#include "Tests/Games/Choosing.h"

using namespace engine;

namespace {

struct Sight {
  float x, reach, worth;  // below 0: a danger
};

std::vector<Sight> LookAhead(float z) {
  std::vector<Sight> sights;
  // Near things weigh more: an obstacle 8 ahead counts -30 / 10 = -3. Nothing further back than 1
  // is taken, which keeps the divisor above 1.
  const auto see = [&](const auto& things, float range, float reach, float worth) {
    for (const auto& thing : things)
      if (const Vector3 place = thing->GetTransform().GetPosition(); place.z > z - 1 && place.z < z + range)
        sights.push_back({place.x, reach, worth / (2 + place.z - z)});
  };
  see(FindAllInScenes<DivodOzirozObstacle>(), 10, 1.7f, -30);
  see(FindAllInScenes<DivodOzirozFlyingObject>(), 60, 2.2f, -300);
  see(FindObjectsWithTag("Water"), 9, 1, 1);
  for (const auto& sling : FindAllInScenes<DivodOzirozSlingStartTrigger>())
    see(std::array{sling}, 12, 2, sling->GetTransform().GetParent()->GetObject().Name == "Sling" ? 100.f : -100.f);
  // It takes one tornado if it can, and then goes for the win.
  see(FindAllInScenes<DivodOzirozTornado>(), 9, 3.5f, FindAllInScenes<DivodOzirozMinigame>().size() < 2 ? 10.f : -10.f);
  return sights;
}

struct StormPlayer : Player {
  StormPlayer() { PortraitShare = 0.55f; }

  void Win() override {
    const DivodOzirozPlayerController& runner = *FindInScenes<DivodOzirozPlayerController>();
    for (float tremble = 0.03f;; tremble = -tremble, Frame()) {  // a finger at rest doesn't steer against the wind
      const Vector3 place = runner.GetTransform().GetPosition();
      const std::vector<Sight> sights = LookAhead(place.z);
      const float best = BestOf(Steps(-2.8f, 2.9f, 0.1f), [&](float x) {
        // A small cost of moving settles ties in favour of staying.
        float worth = -0.01f * std::abs(x - place.x);
        // Full worth at its own x, fading to nothing at its reach: half of it at 0.85 from an
        // obstacle, which reaches 1.7.
        for (const Sight& sight : sights) worth += sight.worth * Clamp01(1 - std::abs(sight.x - x) / sight.reach);
        // The product below is negative when the debris lies between the runner and x: with the
        // runner at 0 and debris at 1, x = 2 gives 1 * -1.
        for (const auto& debris : FindAllInScenes<DivodOzirozFlyingObject>())  // too fast to cross in front of
          if (const Vector3 seen = debris->GetTransform().GetPosition();
              seen.z > place.z - 1 && std::abs(seen.x - place.x) > 0.8f && (seen.x - place.x) * (seen.x - x) < 0)
            worth -= 100;
        return worth;
      });
      Slide({InverseLerp(runner.LimitX.x, runner.LimitX.y, best + tremble) - GetPlace().x, 0});
    }
  }
};

}  // namespace

PLAYER(DivodOziroz, StormPlayer)
