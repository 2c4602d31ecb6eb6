// The scene core beside the bare thing it wraps, in the same run: each line prints how many times as long it takes.

#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdio>
#include <memory>

#include "Engine/Content/ContentNode.h"
#include "Engine/Scene/World.h"

namespace {

using namespace engine;

// Compares three services of the scene core with the least that could do the same: calling
// components each frame with plain virtual calls, copying and destroying objects with bare
// allocations, and running routines with advancing them by hand. Each benchmark fills the shared
// World, has Nanoseconds time both sides, resets the World and passes the results to Report.
// Ticker and Waiter are the components that this is tried on.
class Ticker : public Component {
 public:
  int Count = 0;
  float A = 1, B = 2, C = 3, D = 4;
  Ref<SceneObject> Target;
  void OnFrame() override { ++Count; }
  COMPONENT(Ticker, Component)
};
DESCRIBE(Ticker, FIELDS(A, B, C, D, Target))

class Waiter : public Component {
 public:
  long long Count = 0;
  // Never ends by itself: each time it is advanced it counts once and gives control back at the
  // co_await.
  Routine CountCRT() {
    while (true) {
      ++Count;
      co_await NextFrame();
    }
  }
  COMPONENT(Waiter, Component)
};
DESCRIBE(Waiter)

// Two kinds of it, or the compiler would see through the call.
struct Bare {
  virtual ~Bare() = default;
  virtual void Tick() { ++Count; }
  int Count = 0;
  // Fills the object up to the size of a Ticker, less the count and the pointer to the virtual
  // table, so that both loops walk over objects of equal size.
  char Rest[sizeof(Ticker) - sizeof(int) - sizeof(void*)];
};
struct OtherBare : Bare {
  void Tick() override { --Count; }
};

// Gives the time of one call: the average within a round, and the least of seven rounds. The work
// runs seven times as often as asked, so it must bear repeating.
double Nanoseconds(int times, const auto& work) {
  double best = 1e30;
  for (int round = 0; round < 7; ++round) {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < times; ++i) work();
    const std::chrono::duration<double, std::nano> spent = std::chrono::steady_clock::now() - start;
    best = std::min(best, spent.count() / times);
  }
  return best;
}

void Report(benchmark::State& state, double own, double bare) {
  // The measuring is over by now; the loop runs because the library expects every benchmark to go
  // through it.
  for (auto _ : state) benchmark::DoNotOptimize(own);
  state.counters["ratio"] = own / bare;
  // From nanoseconds to microseconds.
  state.counters["own_us"] = own / 1000;
  state.counters["bare_us"] = bare / 1000;
}

void FrameCalls(benchmark::State& state) {
  World& world = World::Get();
  world.Reset();
  for (int i = 0; i < 10000; ++i) NewObject("T")->Add<Ticker>();
  // The first frame after adding the components is left out of the measurement.
  world.Frame(1 / 60.0f);
  // The cost of the timing loop itself, which is taken off the engine's time.
  const double empty = [&] { return Nanoseconds(100, [&] { benchmark::DoNotOptimize(world); }); }();
  const double own = Nanoseconds(100, [&] { world.Frame(1 / 60.0f); }) - empty;
  std::vector<std::unique_ptr<Bare>> objects;
  // Only the first object is of the other kind; that is enough to keep the calls virtual.
  for (int i = 0; i < 10000; ++i) objects.push_back(i ? std::make_unique<Bare>() : std::make_unique<OtherBare>());
  const double bare = Nanoseconds(100, [&] {
    for (const auto& object : objects) object->Tick();
  });
  world.Reset();
  Report(state, own, bare);
}
BENCHMARK(FrameCalls)->Iterations(1);

void CopyingTemplates(benchmark::State& state) {
  World& world = World::Get();
  world.Reset();
  const Ref<SceneObject> original = NewObject("Template");
  for (int i = 0; i < 5; ++i) original->Add<Ticker>();
  world.Frame(1 / 60.0f);
  const double own = Nanoseconds(3, [&] {
    std::vector<Ref<SceneObject>> copies;
    copies.reserve(1000);
    for (int i = 0; i < 1000; ++i) copies.push_back(Copy(original));
    for (const Ref<SceneObject>& copy : copies) Destroy(copy);
    // Belongs to the timed work, so that whatever destroying leaves for the next frame counts too.
    world.Frame(0);
  });
  const double bare = Nanoseconds(3, [&] {
    std::vector<void*> blocks;
    // Seven blocks a copy: the object, its Transform and five Tickers. Reserving keeps the
    // vector's growth out of the time.
    blocks.reserve(7000);
    for (int i = 0; i < 1000; ++i) {
      blocks.push_back(::operator new(sizeof(SceneObject)));
      blocks.push_back(::operator new(sizeof(Transform)));
      for (int j = 0; j < 5; ++j) blocks.push_back(::operator new(sizeof(Ticker)));
    }
    for (void* block : blocks) {
      benchmark::DoNotOptimize(block);
      ::operator delete(block);
    }
  });
  world.Reset();
  Report(state, own, bare);
}
BENCHMARK(CopyingTemplates)->Iterations(1);

void Routines(benchmark::State& state) {
  World& world = World::Get();
  world.Reset();
  const Ref<Waiter> waiter = NewObject("W")->Add<Waiter>();
  // The same world before any routine is started; taking it off leaves the cost of the thousand
  // routines.
  const double empty = Nanoseconds(100, [&] { world.Frame(1 / 60.0f); });
  for (int i = 0; i < 1000; ++i) waiter->StartRoutine(waiter->CountCRT());
  const double own = Nanoseconds(100, [&] { world.Frame(1 / 60.0f); }) - empty;
  std::vector<Routine> routines;
  // These aren't started on the waiter, so the loop below advances them itself.
  for (int i = 0; i < 1000; ++i) routines.push_back(waiter->CountCRT());
  const double bare = Nanoseconds(100, [&] {
    for (Routine& routine : routines) routine.Advance();
  });
  // Before the reset, because the routines work on the waiter, which the World holds.
  routines.clear();
  world.Reset();
  Report(state, own, bare);
}
BENCHMARK(Routines)->Iterations(1);

}  // namespace
