// A frame of a crowd: a horde that is sent after its leader anew in each frame, and figures that walk.

#include <benchmark/benchmark.h>

#include "Engine/Animation/Animator.h"
#include "Engine/Content/ContentNode.h"
#include "Engine/Navigation/Navigation.h"
#include "Engine/Scene/World.h"

namespace {

using namespace engine;

// Measures what a frame costs with many copies of one object. Both benchmarks hand OpenCrowd a
// scene as text and a count; it opens the scene in the shared World and copies the object "One",
// and then they time frames of a sixtieth of a second. They reset the World at the end, so that
// nothing is left for the next benchmark.
void OpenCrowd(const char* content, long count) {
  World::Get().Reset();
  World::Get().Open("Crowd", ContentNode::Parse(content, "crowd.yaml"));
  // Starts at 1 because the original counts too: 300 takes 299 copies.
  for (int i = 1; i < count; ++i) Copy(FindObject("One"));
}

void Horde(benchmark::State& state) {
  OpenCrowd(R"(
Field: { components: { NavigationSurface: {}, BoxCollider: { Center: [0, -0.5, 0], Size: [60, 1, 60] } } }
One: { components: { NavigationAgent: { Radius: 0.25, Speed: 6, Acceleration: 30, Avoidance: Highest } } }
)",
            state.range(0));
  const auto agents = FindAllInScenes<NavigationAgent>();
  // One frame goes by untimed, so that the work of the first isn't measured.
  World::Get().Frame(1 / 60.0f);
  for (auto _ : state) {
    // The leader circles the middle at a distance of 15, well inside the field, which reaches 30
    // to each side. At 15 degrees a second it covers about 3.9 units a second, so agents with a
    // speed of 6 can keep up.
    const Vector3 leader = Quaternion::Euler(0, static_cast<float>(Time::Now) * 15, 0) * Vector3(0, 0, 15);
    for (const auto& agent : agents) agent->SetDestination(leader);
    World::Get().Frame(1 / 60.0f);
  }
  World::Get().Reset();
}
BENCHMARK(Horde)->Arg(300)->Iterations(1000)->Unit(benchmark::kMicrosecond);

// A figure has ten objects, so 300 make 3000. The clip swings six parts and moves two by tracks.
// It gives no Length and so lasts the default second, where the last keys equal the first and the
// loop has no jump.
void WalkingFigures(benchmark::State& state) {
  OpenCrowd(R"(
One:
  components:
    Animator:
      Controller:
        States:
          Name: Walk
          Clip:
            Loops: true
            Travel: [0, 0, 1]
            Swings: { Parts: [LegL, LegR, ShinL, ShinR, ArmL, ArmR], Turn: [30, 0, 0] }
            Tracks:
              - { Part: Hips, Move: { 0: [0, 0, 0], 0.5: [0, 0.1, 0], 1: [0, 0, 0] } }
              - { Part: Chest, Turn: { 0: [5, 9, 0], 0.5: [5, -9, 0], 1: [5, 9, 0] } }
  children:
    Hips:
      children:
        LegL: { children: { ShinL: {} } }
        LegR: { children: { ShinR: {} } }
        Chest: { children: { ArmL: {}, ArmR: {}, Head: {} } }
)",
            state.range(0));
  for (auto _ : state) World::Get().Frame(1 / 60.0f);
  World::Get().Reset();
}
BENCHMARK(WalkingFigures)->Arg(300)->Iterations(1000)->Unit(benchmark::kMicrosecond);

}  // namespace
