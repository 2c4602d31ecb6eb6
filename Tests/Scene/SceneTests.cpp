/*
 * Plays small scenes written as text and checks how the engine treats them: the order of
 * callbacks, events, routines, copies, searches, physics steps and the messages for faulty
 * content. The components at the top are probes that note calls in a shared list or in plain
 * fields, and their DESCRIBE lines name what content may set and call. A test opens a scene, lets
 * frames or seconds pass and compares the notes. The diary's list is static, so the fixture
 * empties it before a test, and Take empties it between two steps.
 */
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/Time.h"
#include "Engine/Types/Untyped.h"
#include "Tests/Play.h"
#include "ZidFramework/Core/Overloads.h"

using namespace engine;

namespace {

// Writes down what happens to it.
class Diary : public Component {
 public:
  // Shared by the diaries of a scene, so that the order between objects shows, and still readable
  // after the components that wrote it are gone.
  static inline std::vector<std::string> Lines;
  bool DisablesItself = false;
  bool Fails = false;
  int Frames = 0;

  void Write(const std::string& line) { Lines.push_back(GetObject().Name + " " + line); }
  void OnCreated() override { Write("created"); }
  void OnEnabled() override {
    Write("enabled");
    // Switches itself off from inside the callback, so "disabled" follows "enabled" at once and no
    // first frame comes.
    if (DisablesItself) SetEnabled(false);
  }
  void OnFirstFrame() override { Write("first"); }
  void OnFrame() override {
    // Counted before the throw, so a test can see that the call came again after a failure.
    ++Frames;
    if (Fails) throw std::runtime_error("out of ink");
  }
  void OnDisabled() override { Write("disabled"); }
  void OnDestroyed() override { Write("destroyed"); }
  void OnQuitting() override { Write("quitting"); }
  // Overrides nothing: it is reached by its name, through SendMessage, and so must stand among the
  // OPERATIONS.
  void OnSpawned() { Write("spawned"); }
  COMPONENT(Diary, Component)
};
DESCRIBE(Diary, FIELDS(DisablesItself, Fails), OPERATIONS(OnSpawned, Write))

// Leaves the stage to another.
class Understudy : public Component {
 public:
  // Used while the object goes away, when the star may have been destroyed already. The test that
  // closes a scene relies on it being reachable even then.
  Ref<SceneObject> Star;
  void OnDisabled() override { Star->SetActive(true); }
  void OnDestroyed() override { Star->Find<Diary>()->Write("thanked"); }
  COMPONENT(Understudy, Component)
};
DESCRIBE(Understudy, FIELDS(Star))

// Counts the steps and the real time that they cover.
namespace Tools {
class Clock : public Component {
 public:
  // Wider than 32 bits, since a test starts it at 9000000000.
  long long Ticks = 0;
  float Seconds = 0;
  void OnPhysicsStep() override {
    ++Ticks;
    // Adds the unscaled length of the step, so the sum follows real time at whatever scale the
    // game runs.
    Seconds += Time::UnscaledStep;
  }
  COMPONENT(Clock, Component)
};
}  // namespace Tools
DESCRIBE(Tools::Clock, FIELDS(Ticks))

enum class Mood { Calm, Wild = 4 };
struct Stage {
  std::string Title;
  int Points = 0;
  SceneEvent OnReached;
  Ref<Component> Judge;
  RECORD(Stage)
};
DESCRIBE(Stage, FIELDS(Title, Points, OnReached, Judge))

class Counter : public Component {
 public:
  std::vector<Stage> Stages;
  std::vector<Ref<SceneObject>> Friends;
  Mood Temper = Mood::Calm;
  float Weight = 0;
  SceneEventOf<int> OnChanged;
  int Current = 0;

  void Add(int points) {
    // A stage is reached by the call that crosses its Points: with Points 10, going from 0 to 12
    // invokes it, and a later Add from 12 does not. Points 0 is not reached from 0, as 0 is not
    // below 0.
    for (Stage& stage : Stages)
      if (Current < stage.Points && Current + points >= stage.Points) stage.OnReached.Invoke();
    // Added to what Current is after the stage events, so a Cheer called by one of them is kept:
    // 0, then 100, then 112 for Add(12).
    Current += points;
    OnChanged.Invoke(Current);
  }
  void Cheer() { Current += 100; }
  // Takes one off before it first waits, so starting it already counts: 100 is 99 as soon as
  // StartRoutine returns.
  Routine DrainCRT() {
    while (Current > 0) {
      --Current;
      co_await NextFrame();
    }
  }
  // Adds a letter after each wait, so the log tells how far it has come. The string belongs to the
  // caller and must outlive the routine.
  Routine WaitCRT(std::string* log) {
    *log += "a";
    co_await engine::Seconds(0);
    *log += "b";
    co_await RealSeconds(0);
    *log += "c";
    co_await InnerCRT(log);
    *log += "e";
    co_await EndOfFrame();
    *log += "f";
  }
  // Switches its own object off before the first wait, which is while StartRoutine is still
  // running it.
  Routine LeaveCRT(std::string* log) {
    *log += "going";
    GetObject().SetActive(false);
    co_await NextFrame();
    *log += " on";
  }
  Routine InnerCRT(std::string* log) {
    *log += "d";
    co_await engine::Seconds(0.5);
  }
  COMPONENT(Counter, Component)
};
// Current is left out on purpose of the checks below: it is neither copied nor writable by name.
DESCRIBE(Counter, FIELDS(Stages, Friends, Temper, Weight, OnChanged), OPERATIONS(Add, Cheer))

// Has a name for many things.
class Radio : public Component {
 public:
  std::string Heard;
  void Play() { Heard += "on, "; }
  void Play(const std::string& song) { Heard += "song " + song + ", "; }
  void Play(int channel) { Heard += Join("channel ", channel, ", "); }
  void Play(Mood mood) { Heard += mood == Mood::Wild ? "wild, " : "calm, "; }
  void Play(const Ref<SceneObject>& listener, float volume) { Heard += Join("at ", volume, " to ", listener->Name); }
  SceneEvent OnSwitched;
  COMPONENT(Radio, Component)
};
// The overloads share one name, so each is listed with its argument types for a fixed argument to
// be matched against.
DESCRIBE(Radio, FIELDS(OnSwitched), OVERLOAD(Play, const std::string&), OVERLOADS(Play, int), OVERLOAD(Play, Mood),
         OVERLOAD(Play, const Ref<SceneObject>&, float))

struct SceneTest : Play {
  SceneTest() { Diary::Lines.clear(); }
  // Hands over the lines and leaves an empty list, so the next check sees just what came after
  // this one.
  std::vector<std::string> Take() { return std::exchange(Diary::Lines, {}); }
  using Lines = std::vector<std::string>;
};

TEST_F(SceneTest, LifeFollowsTheSwitches) {
  Open(R"(
A:
  components: { Diary: {} }
  children: { B: { active: false, components: { Diary: {} } } }
C: { components: { Diary: { enabled: false } } }
)");
  // B is on an inactive object and is not even created; C is merely a disabled component, so it is
  // created but not enabled.
  EXPECT_EQ(Take(), (Lines{"A created", "A enabled", "C created"}));
  Frames(1);
  EXPECT_EQ(Take(), (Lines{"A first"}));
  // Reached through its parent, because FindObject passes over inactive objects.
  FindObject("A")->GetTransform().GetChild(0)->GetObject().SetActive(true);
  FindObject("C")->Find<Diary>()->SetEnabled(true);
  EXPECT_EQ(Take(), (Lines{"B created", "B enabled", "C enabled"}));
  Frames(2);
  EXPECT_EQ(Take(), (Lines{"B first", "C first"}));
  // The first frame calls OnFrame too, so two frames count 2.
  EXPECT_EQ(FindObject("B")->Find<Diary>()->Frames, 2);
  const Ref<SceneObject> a = FindObject("A");
  Destroy(a);
  // Asking twice must not write the lines twice. The object stays valid until the frame has run,
  // hence the true and then false below.
  Destroy(a);
  EXPECT_TRUE(a);
  Frames(1);
  EXPECT_FALSE(a);
  // The whole tree is disabled before the first part of it is destroyed, parents ahead of
  // children.
  EXPECT_EQ(Take(), (Lines{"A disabled", "B disabled", "A destroyed", "B destroyed"}));
  World::Get().Quit();
  EXPECT_EQ(Take(), (Lines{"C quitting", "C disabled", "C destroyed"}));
}

TEST_F(SceneTest, InASceneThatClosesAllStillFindEachOther) {
  Open("A: { components: { Diary: {} } }\nB: { components: { Understudy: { Star: A } } }");
  Take();
  World::Get().Quit();
  // B's Understudy switches A on while the world closes, and no "A enabled" may follow. It then
  // writes through A's diary after that was destroyed, which gives "A thanked".
  EXPECT_EQ(Take(), (Lines{"A quitting", "A disabled", "A destroyed", "A thanked"}));
  EXPECT_TRUE(Logged.Lines.empty());
}

TEST_F(SceneTest, AFailureEndsOnlyThatCall) {
  Open("A: { components: { Diary: { Fails: true } } }\nB: { components: { Diary: { DisablesItself: true } } }");
  Frames(2);
  EXPECT_EQ(FindObject("A")->Find<Diary>()->Frames, 2);
  // B has no "first" line, since it was disabled before the first frame.
  EXPECT_EQ(Take(), (Lines{"A created", "A enabled", "B created", "B enabled", "B disabled", "A first"}));
  EXPECT_TRUE(Logged.Has("Diary on \"A\": out of ink"));
  EXPECT_EQ(Logged.Lines.size(), 1u);  // though it fails in every frame
}

TEST_F(SceneTest, EventsThatGoInCirclesEnd) {
  // A passes its value to B twice, and B calls A again with 1, so the calls would double with each
  // round if nothing stopped them.
  Open(R"(
A: { components: { Counter: { OnChanged: [ { target: B, call: Add }, { target: B, call: Add } ] } } }
B: { components: { Counter: { OnChanged: [ { target: A, call: Add, with: 1 }, { target: A, call: Weight } ] } } }
)");
  for (int i = 0; i < 2; ++i) FindObject("A")->Find<Counter>()->Add(0);
  EXPECT_TRUE(Logged.Has("the events that call it go round in a circle"));
  // Two runs, yet a single line: the same circle is reported once.
  EXPECT_EQ(Logged.Lines.size(), 1u);
}

TEST_F(SceneTest, AFixedArgumentFindsTheOperationThatTakesIt) {
  // The value picks the overload: 7 is a channel, Wild a Mood, Wild Horses no Mood and so a song,
  // and a list gives one argument per entry.
  Open(R"(
Radio:
  components:
    Radio: { OnSwitched: [ { call: Play, with: 7 }, { call: Play, with: Wild }, { call: Play, with: Wild Horses }, { call: Play, with: [Bear, 0.5] } ] }
Bear: {}
)");
  // Works on a copy, so the fixed arguments and the reference to Bear must have been copied as
  // well.
  const Ref<Radio> radio = Copy(FindInScenes<Radio>());
  radio->GetObject().SendMessage("Play");
  radio->OnSwitched.Invoke();
  EXPECT_EQ(radio->Heard, "on, channel 7, wild, song Wild Horses, at 0.5 to Bear");
}

TEST_F(SceneTest, CopiesReferToThemselves) {
  Open(R"(
Runner:
  at: [1, 2, 3]
  components:
    Counter:
      Temper: Wild
      Friends: [ Hand, Gate ]
      OnChanged: [ { target: Hand, call: Weight } ]
      Stages: [ { Title: Frog, Points: 10, OnReached: [ { target: Runner, call: Cheer } ], Judge: "Hand:Counter" } ]
  children: { Hand: { components: { Counter: {} } } }
Gate: {}
)");
  const Ref<SceneObject> original = FindObject("Runner");
  // Set after loading, to show that a copy starts from the described fields.
  original->Find<Counter>()->Current = 5;
  const Ref<Counter> copy = Copy(original->Find<Counter>(), Vector3(0, 0, 9), Quaternion::Identity);
  EXPECT_EQ(copy->Current, 0);  // what happened since is not copied
  EXPECT_EQ(copy->Temper, Mood::Wild);
  EXPECT_EQ(copy->GetTransform().GetPosition(), Vector3(0, 0, 9));
  const Ref<SceneObject> hand = &copy->GetTransform().GetChild(0)->GetObject();
  // Hand lies inside what was copied, so the copy refers to its own Hand. Gate lies outside and
  // stays the same object.
  EXPECT_EQ(copy->Friends[0], hand);
  EXPECT_EQ(copy->Friends[1], FindObject("Gate"));
  EXPECT_EQ(copy->Stages[0].Judge, Ref<Component>(hand->Find<Counter>()));
  copy->Add(12);
  // Current goes from 0 past the stage's 10, whose event cheers the copy for 100, and then 12 is
  // added: 112. OnChanged hands that to the copy's Hand as Weight, and the original keeps its 5.
  EXPECT_EQ(copy->Current, 112);
  EXPECT_EQ(hand->Find<Counter>()->Weight, 112);
  EXPECT_EQ(original->Find<Counter>()->Current, 5);
}

TEST_F(SceneTest, RoutinesWaitAsTheySay) {
  Open("A: { components: { Counter: {} } }\nB: { components: { Counter: {} } }");
  const Ref<Counter> a = FindObject("A")->Find<Counter>();
  const Ref<Counter> b = FindObject("B")->Find<Counter>();
  std::string log;
  const RoutineHandle routine = a->StartRoutine(a->WaitCRT(&log));
  // StartRoutine runs the routine up to its first wait before it returns.
  EXPECT_EQ(log, "a");
  Frames(1);
  // Waits of zero seconds and the start of the inner routine pass within one frame; the inner 0.5
  // seconds hold it at "d".
  EXPECT_EQ(log, "abcd");
  // With the scale at 0, scaled waiting stands still however much real time passes.
  Time::Scale = 0;
  Seconds(1);
  EXPECT_EQ(log, "abcd");
  Time::Scale = 1;
  Seconds(0.6);
  EXPECT_EQ(log, "abcdef");
  // The handle turns false once the routine has ended.
  EXPECT_FALSE(routine);

  // Another one's method: it belongs to who started it, and outlives its own object.
  b->Current = 100;
  a->StartRoutine(b->DrainCRT());
  Destroy(&b->GetObject());
  Frames(3);
  EXPECT_FALSE(b);
  // Stopped by name through the starter, as b is gone.
  a->StopRoutines("DrainCRT");

  a->Current = 100;
  a->StartRoutine(a->DrainCRT());
  Frames(2);
  // One at the start and one in each of two frames: 100 - 3 = 97.
  EXPECT_EQ(a->Current, 97);
  a->SetEnabled(false);
  Frames(1);
  // Disabling the component does not stop its routines; deactivating the object below does, and
  // the count stays at 96.
  EXPECT_EQ(a->Current, 96);
  a->GetObject().SetActive(false);
  Frames(1);
  EXPECT_EQ(a->Current, 96);
  // An inactive object starts nothing and gives back an empty handle.
  EXPECT_FALSE(a->StartRoutine(a->DrainCRT()));
}

TEST_F(SceneTest, PhysicsStepsKnowTheRealTimeAndStopInAPause) {
  Open("A: { components: { Tools.Clock: { Ticks: 9000000000 } } }");
  const Ref<Tools::Clock> clock = FindInScenes<Tools::Clock>();
  Time::Scale = 0.25f;
  Seconds(2);
  // Two real seconds at a quarter of the speed are 0.5 game seconds, which makes 25 steps of 0.02.
  // Each covers 0.08 real seconds, so Seconds comes to about 2.
  EXPECT_EQ(clock->Ticks, 9000000025);
  EXPECT_NEAR(clock->Seconds, 2, 0.05);
  Frames(1);  // leaves a part of a step over
  // Against so short a step the part left over would be worth many steps. None may run while the
  // scale is 0, nor be caught up afterwards.
  Time::PhysicsStep = 0.0001f;
  Time::Scale = 0;
  Frames(1);
  EXPECT_EQ(clock->Ticks, 9000000025) << "shorter steps are not due in a pause";
  Time::Scale = 0.01f;
  Frames(1);
  // A frame of 0.02 s, for example, gives 0.0002 s at this scale, or two steps; the tolerance
  // covers one more or less.
  EXPECT_NEAR(clock->Ticks, 9000000027, 1) << "nor made up for later";
}

TEST_F(SceneTest, ARoutineMayStopItselfWithItsFirstWords) {
  Open("A: { components: { Counter: {} } }");
  const Ref<Counter> a = FindObject("A")->Find<Counter>();
  std::string log;
  a->StartRoutine(a->LeaveCRT(&log));
  EXPECT_EQ(log, "going");
  // Activating the object again must not wake the routine that ended with it.
  a->GetObject().SetActive(true);
  Frames(3);
  EXPECT_EQ(log, "going");
}

TEST_F(SceneTest, FindsByClassBaseAndState) {
  Open(R"(
A: { active: false, components: { Counter: {} } }
B: { components: { Diary: {}, Counter: {} }, children: { C: { active: false, components: { Counter: {} } } } }
)");
  EXPECT_EQ(FindInScenes<Counter>(), FindObject("B")->Find<Counter>());
  // The Counters of A and C are on inactive objects and are not counted; passing true, as below,
  // takes C's in.
  EXPECT_EQ(FindAllInScenes<Counter>().size(), 1u);
  EXPECT_EQ(FindObject("B")->FindAllInChildren<Component>().size(), 3u);  // with the transform
  EXPECT_EQ(FindObject("B")->FindAllInChildren<Counter>(true).size(), 2u);
  EXPECT_FALSE(FindObject("A"));
  FindObject("B")->SendMessage("OnSpawned");
  EXPECT_EQ(Take().back(), "B spawned");
}

TEST_F(SceneTest, ANameMeansTheNearestObjectThatFits) {
  // Two objects are called Hand. The direct child is nearer and will do for Friends, but it has no
  // Counter, so Weight and Judge go on to the one under Arm. A single value also stands for a list
  // of one.
  Open(R"(
A:
  components: { Counter: { Friends: Hand, OnChanged: { target: Hand, call: Weight }, Stages: { Judge: "Hand:Counter" } } }
  children:
    Arm: { children: { Hand: { components: { Counter: {} } } } }
    Hand: { tag: Near }
)");
  const Ref<Counter> a = FindObject("A")->Find<Counter>();
  const Ref<Counter> far = FindObject("Arm")->FindInChildren<Counter>();
  EXPECT_EQ(a->Friends[0]->Tag, "Near");
  EXPECT_EQ(a->Stages[0].Judge, far.Get());
  a->Add(3);
  EXPECT_EQ(far->Weight, 3);
}

TEST_F(SceneTest, AReferenceThatIsNoneIsNamedByItsField) {
  Open(
      "A: { components: { Counter: { Stages: [ { Judge: . }, {} ], Friends: none } } }\nB: { components: { Diary: {} } "
      "}");
  const Ref<Counter> a = FindInScenes<Counter>();
  // Adds an empty reference at run time, so the message has to find the field it sits in now, not
  // where content put it.
  a->Friends.emplace_back();
  // Guard turns what is thrown into a log line under the component's name, and the test goes on.
  World::Guard(*a, [&] { a->Stages[1].Judge->SetEnabled(false); });
  World::Guard(*FindInScenes<Diary>(), [&] { Copy(a->Friends[0]); });
  ASSERT_EQ(Logged.Lines.size(), 2u);
  EXPECT_EQ(Logged.Lines[0].text, "Counter on \"A\": the reference to a Component is none, in `Stages[1].Judge`");
  // The caller is B but the empty reference belongs to A, so the message names the owner too.
  EXPECT_EQ(Logged.Lines[1].text,
            "Diary on \"B\": the reference to a SceneObject is none, in `Friends[0]` of Counter on \"A\"");
}

TEST_F(SceneTest, FieldsAreWrittenByNameFromUntypedValues) {
  Open("A: { components: { Counter: {}, Tools.Clock: {} } }");
  const Ref<Component> counter = FindInScenes(*FindType("Counter"));
  const Ref<Component> clock = FindInScenes(*FindType("Tools.Clock"));
  SetField(*counter, "Weight", 2.5f);
  // Holds the value as it was: still 2.5 after the field becomes 7.
  const Untyped before = GetField(*counter, "Weight");
  SetField(*counter, "Weight", 7);
  SetField(*clock, "Ticks", 3);
  EXPECT_EQ(before.As<float>(), 2.5f);
  // As wants the exact type, while SetField takes a whole number for a float field. A float for a
  // whole-number field is refused, and so is a double for a float.
  EXPECT_THROW(Untyped(7).As<float>(), TypeError);
  for (const Untyped& wrong : {Untyped(1.5), Untyped("heavy"), Untyped(true), Untyped()})
    EXPECT_THROW(SetField(*counter, "Weight", wrong), TypeError);
  EXPECT_THROW(SetField(*clock, "Ticks", 1.f), TypeError);
  EXPECT_THROW(SetField(*counter, "Current", 1), TypeError) << "run-time state is no field";
  EXPECT_EQ(Cast<Counter>(counter)->Weight, 7);
  EXPECT_EQ(Cast<Tools::Clock>(clock)->Ticks, 3);
}

TEST_F(SceneTest, WrongContentSaysWhereAndWhatWasMeant) {
  // Pairs content with its full message. Line and column count from one and point at the key or
  // list entry at fault: in the `heavy` case column 31 is the W of Weight.
  const struct {
    const char* content;
    const char* fault;
  } kCases[] = {
      {"A:\n  components:\n    Counter: { Wieght: 1 }",
       "test.yaml:3:16: no field `Wieght` in Counter; did you mean `Weight`?"},
      {"A: { components: { Conuter: {} } }", "test.yaml:1:20: no component `Conuter`; did you mean `Counter`?"},
      {"A: { components: { Counter: { Weight: heavy } } }", "test.yaml:1:31: expected a number, found \"heavy\""},
      {"A: { components: { Counter: { Temper: Mild } } }",
       "test.yaml:1:31: expected one of Calm, Wild, found \"Mild\""},
      {"A: { components: { Counter: { OnChanged: { target: A, call: Fly } } } }",
       "test.yaml:1:55: no operation `Fly` on \"A\""},
      {"A: { components: { Counter: { OnChanged: { target: A, call: Add, with: two } } } }",
       "test.yaml:1:66: expected a whole number, found \"two\", for `Counter.Add`"},
      {"A: { components: { Radio: { OnSwitched: { call: Play, with: [B] } } } }",
       "test.yaml:1:55: expected a whole number, for `Radio.Play`"},
      {"A: { components: { Counter: { Friends: [ Gaet ] } } }\nGate: {}",
       "test.yaml:1:42: no object or template \"Gaet\"; did you mean `Gate`?"},
      {"A: { components: { Counter: { OnChanged: { target: Gaet, call: Add } } } }\nB: { children: { Gate: {} } }",
       "test.yaml:1:44: no object or asset \"Gaet\"; did you mean `Gate`?"},
      {"A: { components: { Counter: { Weight: \"1\\n2\" } } }", "test.yaml:1:31: expected a number, found \"1..."},
      {"A: { layer: Defalt }", "test.yaml:1:6: no layer \"Defalt\"; did you mean `Default`?"},
      {"A: { components: { Counter: { Friends: B } }, children: { L: { children: { B: {} } }, R: { children: { B: {} } "
       "} } }",
       "test.yaml:1:31: \"B\" may be \"A/L/B\" or \"A/R/B\"; write more of the path, or name them apart"},
      {"A: { components: { Counter: { OnChanged: { target: B, call: SetActive, with: true } } } }\nB: {}\nB: {}",
       "test.yaml:1:44: \"B\" may be \"B\" or \"B\"; write more of the path, or name them apart"},
      {"A: [", "test.yaml:1:1: after `A` a comma, a bracket or a quote is missing"},
      {"A: b: c", "test.yaml:1:5: illegal map value"},
      {"A:\n  tag: B\n\tlayer: C", "test.yaml:3:1: a tab begins this line; indent with spaces"},
      {"A: { at: [0, 0, 0] tag: B }", "test.yaml:1:6: after `at` a comma, a bracket or a quote is missing"},
      {"A: { tag: B\nC: { tag: D }", "test.yaml:1:6: after `tag` a comma, a bracket or a quote is missing"},
      {"A: { tag: \"B }\nC: { tag: \"D\" }", "test.yaml:1:6: after `tag` a comma, a bracket or a quote is missing"},
      {"A:\n  tag: \"B\nC: {}\n", "test.yaml:2:3: after `tag` a comma, a bracket or a quote is missing"},
      {"A: &a { children: { B: *a } }", "test.yaml:1:4: this contains itself"},
  };
  for (const auto& [content, fault] : kCases) EXPECT_EQ(Fault(content), fault);
  // Content that fails leaves no object behind.
  EXPECT_FALSE(FindObject("A"));
}

}  // namespace
