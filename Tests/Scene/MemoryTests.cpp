/*
 * Checks that objects, routines and callbacks stay correct when memory goes away or when a class
 * puts an interface before its engine base. Bell serves both: it has an interface as first base,
 * and routines that can outlive it.
 */
#include <ctime>

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/SceneEvent.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

struct IRinging {
  virtual ~IRinging() = default;
  virtual void Ring() = 0;
  // Pushes the bases that follow away from the start of the object, so a cast that forgets to
  // shift the pointer lands in these numbers.
  long long Padding[3] = {1, 2, 3};
};

struct Chime {
  virtual ~Chime() = default;
  int Pitch = 0;
  POLYMORPHIC_RECORD(Chime)
};
DESCRIBE(Chime, FIELDS(Pitch))

struct LongChime : IRinging, Chime {
  int Length = 0;
  void Ring() override {}
  POLYMORPHIC_RECORD(LongChime, Chime)
};
DESCRIBE(LongChime, FIELDS(Length))

class Clapper : public Component {
 public:
  int Weight = 0;
  COMPONENT(Clapper, Component)
};
DESCRIBE(Clapper, FIELDS(Weight))

// Lists its interface first.
class Bell : public IRinging, public Clapper {
 public:
  static inline int Rings = 0;
  int Size = 0;
  Owned<Chime> Sound;
  Ref<IRinging> Other;
  SceneEvent OnStruck;

  void Ring() override { ++Rings; }
  void Grow(int more) { Size += more; }
  Routine NameCRT(std::string* log) {
    co_await NextFrame();
    co_await NextFrame();
    *log += ToText(Size);
    *log += GetObject().Name;
  }
  Routine WaitCRT() { co_await Seconds(100); }
  COMPONENT(Bell, Clapper)
};
DESCRIBE(Bell, FIELDS(Size, Sound, Other, OnStruck), OPERATIONS(Grow))

using MemoryTest = Play;

TEST_F(MemoryTest, ARoutineThatOutlivesItsObjectMeetsNoStranger) {
  // Once the object goes as a whole, once the component goes before it.
  for (const bool isWholeObject : {true, false}) {
    const Ref<Clapper> host = NewObject("Host")->Add<Clapper>();
    const Ref<SceneObject> object = NewObject("Gone");
    const Ref<Bell> bell = object->Add<Bell>();
    bell->Size = 5;
    std::string log;
    const RoutineHandle routine = host->StartRoutine(bell->NameCRT(&log));
    if (!isWholeObject) Destroy(bell);
    Destroy(object);
    Frames(1);
    // Made while the routine still waits, so that it could take the place of the destroyed object.
    NewObject("Stranger");
    Frames(1);
    // The routine can still read Size, but GetObject fails and ends it before a name is added. It
    // must have ended by now, as it writes to a string of this loop.
    EXPECT_EQ(log, "5");
    EXPECT_FALSE(routine);
  }
  EXPECT_TRUE(Logged.Has("Clapper on \"Host\": a destroyed Bell has no object"));
}

TEST_F(MemoryTest, BasesMayStandInAnyOrder) {
  Open(R"(
A:
  components:
    Bell:
      Weight: 4
      Size: 2
      Sound: { LongChime: { Pitch: 7, Length: 9 } }
      Other: .
      OnStruck: [ { call: Grow, with: 3 }, { call: Weight, with: 6 } ]
)");
  // The copy's Other must point to the copy itself, through the shifted address of its interface.
  const Ref<Bell> bell = Copy(FindInScenes<Bell>());
  EXPECT_EQ(bell->Weight, 4);
  // Grow adds 3 to the 2, and the second entry sets the inherited field Weight to 6.
  bell->OnStruck.Invoke();
  EXPECT_EQ(bell->Size, 5);
  EXPECT_EQ(bell->Weight, 6);
  EXPECT_EQ(bell->Sound->Pitch, 7);
  EXPECT_EQ(dynamic_cast<LongChime&>(*bell->Sound).Length, 9);
  EXPECT_EQ(bell->Other.Get(), static_cast<IRinging*>(bell.Get()));
  EXPECT_EQ(bell->Padding[0] + bell->Padding[1] + bell->Padding[2], 6);
}

TEST_F(MemoryTest, ACallbackThroughAnInterfaceDiesWithItsObject) {
  const Ref<SceneObject> object = NewObject("A");
  const Ref<IRinging> ringing = object->Add<Bell>();
  const Callback<> ring(ringing, &IRinging::Ring);
  Bell::Rings = 0;
  ring();
  DestroyNow(object);
  ASSERT_TRUE(ring.IsDead());
  // Neither a dead callback nor one made from a dead reference may ring, so the count stays at the
  // one call made before.
  ring();
  Callback<>(ringing, &IRinging::Ring)();
  EXPECT_EQ(Bell::Rings, 1);
}

TEST_F(MemoryTest, RoutinesAddLittleToTheCostOfDestroying) {
  const auto measure = [&](bool withRoutines) {
    const Ref<SceneObject> crowd = NewObject("Crowd");
    for (int i = 0; i < 5000; ++i) {
      const Ref<Bell> bell = NewObject("Bell", &crowd->GetTransform())->Add<Bell>();
      if (withRoutines) bell->StartRoutine(bell->WaitCRT());
    }
    const std::clock_t start = std::clock();  // of this process: a busy machine doesn't count
    DestroyNow(crowd);
    return std::clock() - start;
  };
  // The hundredth of a second keeps the ratio from failing on times too short to measure.
  EXPECT_LT(measure(true), 10 * measure(false) + CLOCKS_PER_SEC / 100);
}

}  // namespace
