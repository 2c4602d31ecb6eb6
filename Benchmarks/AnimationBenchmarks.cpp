// Frames full of tweens and particles beside the bare loops that do the same, in the same run: each line prints how
// many times as long they take.

#include <benchmark/benchmark.h>

#include <chrono>
#include <vector>

#include "Engine/Animation/Tween.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Time.h"
#include "Engine/Scene/World.h"

namespace {

using namespace engine;

// In turn, so that both meet the same machine; the best of many rounds counts.
template <class Bare>
void Compare(benchmark::State& state, const Bare& bare) {
  const auto measure = [](double& best, const auto& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    const std::chrono::duration<double, std::micro> spent = std::chrono::steady_clock::now() - start;
    best = std::min(best, spent.count());
  };
  double ownTime = 1e30, bareTime = 1e30;
  for (auto _ : state)
    for (int round = 0; round < 1000; ++round) {
      measure(ownTime, [] { World::Get().Frame(0.01f); });
      measure(bareTime, bare);
    }
  state.counters["ratio"] = ownTime / bareTime;
  state.counters["own_us"] = ownTime;
  state.counters["bare_us"] = bareTime;
}

void Tweens(benchmark::State& state) {
  constexpr int kCount = 1000;
  constexpr float kSeconds = 100;
  World::Get().Reset();
  struct Way {
    Ref<Transform> transform;  // it may be destroyed any time, as that of a tween
    Vector3 start, end;
    float passed = 0;
  };
  std::vector<Way> ways;
  for (int i = 0; i < kCount; ++i) {
    const Ref<Transform> transform = &NewObject("T")->GetTransform();
    ways.push_back({transform, {}, {static_cast<float>(i), 1, 2}});
    MoveTo(transform, ways.back().end, kSeconds);
  }
  World::Get().Frame(0.01f);
  const auto bare = [&] {
    for (Way& way : ways) {
      if (!way.transform) continue;
      way.passed += Time::Step;
      const float share = Clamp01(way.passed / kSeconds);
      way.transform->SetPosition(LerpUnclamped(way.start, way.end, share * (2 - share)));
    }
  };
  Compare(state, bare);
  World::Get().Reset();
}
BENCHMARK(Tweens)->Iterations(1);

void Particles(benchmark::State& state) {
  constexpr int kCount = 10000;
  World::Get().Reset();
  const Ref<ParticleSystem> system = NewObject("P")->Add<ParticleSystem>();
  system->Stop();
  system->MaxParticles = kCount;
  system->StartLifetime = 1000;
  system->Gravity = 1;
  system->Emit(kCount);
  NewObject("Eye")->Add<Camera>();  // it is asked whether it sees them
  World::Get().Frame(0.01f);
  std::vector<Particle> particles = system->GetAlive();
  const auto bare = [&] {
    const float seconds = Time::Step;
    const Vector3 push = Physics::Gravity * seconds;
    for (Particle& particle : particles) {
      particle.RemainingLifetime -= seconds;
      particle.Velocity += push;
      particle.Position += particle.Velocity * seconds;
      particle.Rotation += particle.Spin * seconds;
    }
    benchmark::ClobberMemory();
  };
  Compare(state, bare);
  World::Get().Reset();
}
BENCHMARK(Particles)->Iterations(1);

}  // namespace
