/*
 * Plays the level with one finger. Each frame scores thirteen lanes by the tagged things near the
 * runner and nudges him towards the best, until control is taken from him; then the finger lifts,
 * and a second after the photo canvas shows it taps once.
 */
#include "Tests/Games/Player.h"

#include "Engine/Platform/Screen.h"
#include "Games/VezuvEvedEra/VezuvEvedEraPlayerController.h"

using namespace engine;

namespace {

// Where on the boardwalk it is best to be.
float ChooseLane(const Vector3& runner) {
  const struct {
    const char* tag;
    float reach, worth;
  } kinds[] = {{"Obstacle", 1.7f, -60}, {"Water", 1, 5},    {"Death", 1, 5},
               {"Sand", 1, 10},         {"Waypoint", 1, 4}, {"Platform", 1, 0.5f}};
  constexpr int kLanes = 13;
  const auto xOf = [](int lane) { return static_cast<float>(lane - kLanes / 2) / 3; };
  std::array<float, kLanes> worths;
  // This slight cost of distance settles ties, so on an empty stretch he keeps to the lane nearest
  // him.
  for (int lane = 0; lane < kLanes; ++lane) worths[lane] = -0.01f * std::abs(xOf(lane) - runner.x);
  for (const auto& [tag, reach, worth] : kinds)
    for (const Ref<SceneObject>& thing : FindObjectsWithTag(tag)) {
      const Vector3 place = thing->GetTransform().GetPosition();
      if (place.z < runner.z - 1 || place.z > runner.z + 7) continue;
      // The filter above keeps the divisor at 1 or more. An obstacle 2 ahead takes 60 / 4 = 15
      // from the lane it stands in, fading to nothing 1.7 to either side.
      for (int lane = 0; lane < kLanes; ++lane)
        worths[lane] += worth * Clamp01(1 - std::abs(place.x - xOf(lane)) / reach) / (2 + place.z - runner.z);
    }
  return xOf(static_cast<int>(std::ranges::max_element(worths) - worths.begin()));
}

struct BeachPlayer : Player {
  BeachPlayer() { PortraitShare = 0.245f; }

  void Win() override {
    const VezuvEvedEraPlayerController& runner = *FindInScenes<VezuvEvedEraPlayerController>();
    for (; runner.IsControlable; Frame()) {
      const Vector3 place = runner.MyRigidbody->GetPosition();
      Steer(Clamp(ChooseLane(place) - place.x, -0.15f, 0.15f),
            -runner.SwerveFactor * static_cast<float>(Screen::Width));
    }
    Up();
    WaitUntil([&] { return runner.PhotoshotCanvas->IsEnabled(); });
    Wait(1);
    Tap();
  }
};

}  // namespace

PLAYER(VezuvEvedEra, BeachPlayer)
