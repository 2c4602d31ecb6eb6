/*
 * Plays the levels by itself, steering the runner around obstacles. Before setting off, the
 * obstacles are turned into road coordinates; then in each frame a row of candidate positions is
 * priced and the finger slides towards the cheapest. To lose, it sets off and never steers.
 */
#include "Tests/Games/Player.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Scene/Layers.h"
#include "Games/DedivudodAri2/DedivudodAri2LevelController.h"
#include "Games/Quarnovex/QuarnovexPlayerController.h"
#include "Tests/Games/Choosing.h"

using namespace engine;

namespace {

struct Obstacle {
  float t = 0, x = 0;  // on the road
  float reach = 1;     // to each side
};

// Tries 1001 points along the road and keeps the one nearest to the collider, so t is known in
// steps of 0.001. The offset to the side is measured along the cross product of the road's normal
// and forward there.
Obstacle Look(const QuarnovexPlayerController& runner, const Collider& collider) {
  const Vector3 place = collider.GetTransform().GetPosition();
  Obstacle seen;
  float nearest = INFINITY;
  for (int i = 0; i <= 1000; ++i) {
    const float t = static_cast<float>(i) / 1000;
    Vector3 normal, forward;
    const Vector3 way = place - runner.LevelController->GetPositionForwardNormalForT(t, normal, forward);
    if (way.SquaredLength() > nearest) continue;
    nearest = way.SquaredLength();
    seen = {t, Dot(way, Cross(normal, forward))};
  }
  // With the margin of 0.1 in FindDanger this blocks the road up to 2.3 on both sides, so of the
  // candidates only -2.5 and 2.5 are free.
  if (collider.GetObject().Name == "Roller") seen = {seen.t, 0, 2.2f};  // a saw, anywhere on its rail
  return seen;
}

float FindDanger(const QuarnovexPlayerController& runner, const std::vector<Obstacle>& obstacles, float x) {
  float danger = 0;
  for (const Obstacle& obstacle : obstacles) {
    const float distance = (obstacle.t - runner.TCurrent) * runner.LevelController->MeshGenerator->TotalLength;
    if (distance < -1 || distance > 14) continue;
    // What is reached before the runner gets aside lies on the way.
    const bool isOnTheWay = distance < 2 + 1.5f * std::abs(x - runner.XCurrent);
    // On the way, the closest point of the whole sideways path counts, not just its end. Going
    // from 0 to 2 past an obstacle at 1 gives 1, a full hit, although 2 itself may be clear.
    const float nearest =
        isOnTheWay ? Clamp(obstacle.x, std::min(x, runner.XCurrent), std::max(x, runner.XCurrent)) : x;
    // For a reach of 1 the cost is full up to 0.85 from the obstacle's middle and fades to nothing
    // at 1.1. Nearness weighs in as well: 14 at a distance of 1, but 1 at a distance of 14.
    danger += Clamp01((obstacle.reach + 0.1f - std::abs(nearest - obstacle.x)) * 4) * (15 - distance);
  }
  // The small price for moving settles ties, so the runner stays where it is when nothing
  // threatens.
  return danger + 0.05f * std::abs(x - runner.XCurrent);
}

// Keeps clear of the obstacles, with an unhurried finger.
struct QuarnovexPlayer : Player {
  QuarnovexPlayer() {
    LevelToLose = 4;
    Buttons = {"Decline", "Skip", "Next Button", "Retry Button", "Start Screen"};
    PauseButton = "Pause Button";
    ResumeButton = "Resume Button";
    HomeButton = "";
  }

  void Win() override {
    const QuarnovexPlayerController& runner = *FindInScenes<QuarnovexPlayerController>();
    std::vector<Obstacle> obstacles;
    for (const Ref<Collider>& collider : FindAllInScenes<Collider>())
      if (collider->GetObject().Layer == Layers::Find("Obstacle")) obstacles.push_back(Look(runner, *collider));
    SetOff();
    // The loop has no exit of its own; the end has to come from a call inside it.
    for (;; Frame()) {
      const float best =
          CheapestOf(Steps(-2.5f, 2.5f, 0.25f), [&](float x) { return FindDanger(runner, obstacles, x); });
      // Dividing by the factor turns road units into a share of the screen. The finger moves at
      // most a sixtieth of the screen per frame, so a longer way takes several frames.
      Slide({Clamp((best - runner.XCurrent) / runner.XDeltaFactor, -1 / 60.f, 1 / 60.f), 0});
    }
  }
  void Lose() override { SetOff(); }

  void SetOff() {  // the runner waits for a first drag
    Down();
    Frame();
    MoveTo(kThumb + Vector2(0.002f, 0), 0.05f);
  }
};

}  // namespace

PLAYER(Quarnovex, QuarnovexPlayer)
