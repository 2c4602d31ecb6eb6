/*
 * Checks chains of effects in which each step starts the next when it completes. The fixture
 * builds a chain from the children of one object, and steps write words into a diary, so the order
 * of the words is the order of play. Steps that take no time run inside one another's calls; those
 * that wait go on in later frames. Reading the diary empties it, so each check sees just what was
 * written since the one before.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Platform/StoredSettings.h"
#include "Engine/Scene/Time.h"
#include "Tests/Effects/Diary.h"
#include "ZidFramework/Effects/SequenceSteps.h"

using engine::FindObject;

namespace {

// A step that writes its object's name into the diary.
class Note : public SequenceEffectBase {
 protected:
  // The name is written before Complete, because Complete can run the rest of the chain within
  // this call. The other way round, later steps would write first. The scene must have a Diary.
  void CustomExecute() override {
    FindObject("Diary")->Find<Diary>()->Write(GetObject().Name);
    Complete();
  }
  COMPONENT(Note, SequenceEffectBase)
};
DESCRIBE(Note)

struct Sequences : EffectPlay {
  // A chain of these steps, which begins with the scene.
  void Chain(const std::string& steps, const std::string& others = "") {
    // The texts are joined as they are: steps have to be indented as children of Chain, and others
    // has to begin with a line break, since the Registry line ends without one.
    OpenWithDiary("Registry: { components: { ProxyIDEffectController: {} } }" + others + R"(
Chain:
  components:
    CompositeEffect: { _id: chain, OnExecute: { target: Diary, call: Write, with: end } }
    SequenceEffectController: { _effect: Chain }
  children:)" + steps);
  }
  CompositeEffect& GetChain() { return Get<CompositeEffect>("Chain"); }
};

TEST_F(Sequences, StepsPlayOneAfterTheOtherAndNest) {
  Chain(R"(
    A: { components: { Note: {} } }
    Wait: { components: { DelayEffect: { _delay: 0.5 } } }
    B:
      components:
        Note:
          _shouldSkip: true
          OnPreExecute: { target: Diary, call: Write, with: before }
          OnExecute: { target: Diary, call: Write, with: after }
    Inner:
      components: { CompositeEffect: {} }
      children: { C: { components: { Note: {} } }, D: { components: { Note: {} } } }
    Off: { active: false, components: { DelayEffect: {} } }
    E: { components: { Note: {} } }
)");
  EXPECT_EQ(Take(), "A");  // inside the call that loaded the scene
  // A, Wait, B, Inner and E; the inactive Off is left out, and C and D belong to Inner.
  EXPECT_EQ(GetChain().GetSequenceEffectList().size(), 5u);
  engine::Time::Scale = 0;
  Seconds(2);
  EXPECT_EQ(Take(), "");
  engine::Time::Scale = 1;
  Seconds(0.4);
  EXPECT_EQ(Take(), "");
  Seconds(0.2);
  // B is skipped, so its name is missing, but both its events fire. Its OnExecute comes last
  // because completing B first runs Inner, E and the end of the chain, all inside the same call.
  EXPECT_EQ(Take(), "before C D E end after");

  GetChain().Execute();  // at its end, it has nothing left to play
  EXPECT_EQ(Take(), "end");
  GetChain().ResetToFirstStep();
  GetChain().Execute();
  EXPECT_EQ(Take(), "A");
  EXPECT_TRUE(Logged.Has("Executing effect of type \"DelayEffect\" on object \"Wait\""));
  EXPECT_TRUE(Logged.Has("On Executed listener DelayEffect on composite Chain"));
  Destroy(FindObject("B"));  // a chain gets over the loss of a step
  Seconds(0.6);
  EXPECT_EQ(Take(), "E end");  // the inner one stands at its end
}

TEST_F(Sequences, CompositesLeaveEachOtherTheirSteps) {
  Open(R"(
Outer:
  components: [ CompositeEffect: {}, CompositeEffect: {} ]  # two on one object must not look for each other's steps
  children:
    Middle:
      components: { CompositeEffect: {} }
      children:
        A: { components: { Note: {} } }
        Inner:
          components: { CompositeEffect: {} }
          children: { B: { components: { Note: {} } } }
)");
  CompositeEffect& outer = Get<CompositeEffect>("Outer");
  outer.CacheEffectsFromChildren();
  std::string names;
  for (const auto& step : outer.GetSequenceEffectList()) names += step->GetObject().Name + " ";
  // The first name is the second composite on Outer itself. A and Inner are steps of Middle and
  // are taken out, but B, which Inner owns, isn't removed by the outer composite.
  EXPECT_EQ(names, "Outer Middle B ");  // what lies two levels down stays
}

TEST_F(Sequences, ChainsJump) {
  Chain(R"(
    A: { components: { Note: { _id: a } } }
    Gate: { components: { ExternallyEnabledEffect: { _canContinue: false } } }
    B: { components: { Note: {} } }
    Back: { components: { GoToSequenceStepIDEffect: { _cacheCompositeEffect: true, _sequenceEffectStepID: a } } }
    C: { components: { Note: { _id: c } } }
)");
  EXPECT_EQ(Take(), "A");
  auto& gate = Get<ExternallyEnabledEffect>("Gate");
  // While the gate may not continue, the call is dropped and not kept for later: allowing it alone
  // doesn't release the chain, a second Continue does.
  gate.Continue();
  EXPECT_EQ(Take(), "");
  gate.SetCanContinue(true);
  gate.Continue();
  // Back leads to A again, and the chain then stops at the gate, which waits for a new Continue.
  // Without that halt this would be a circle.
  EXPECT_EQ(Take(), "B A");
  GetChain().PlayEffectWithID("c");
  EXPECT_EQ(Take(), "C");  // before its first frame, designers don't hear of a step's end
  GetChain().PlayEffectWithID("x");
  GetChain().PlayEffect(nullptr);
  EXPECT_EQ(Take(), "");
  EXPECT_TRUE(Logged.Has("PlayEffectWithID \"x\" not found in sequence Chain"));
}

TEST_F(Sequences, ACircleWithoutTimeIsCaught) {
  Chain(R"(
    A: { components: { Note: { _id: a } } }
    Back: { components: { GoToSequenceStepIDEffect: { _cacheCompositeEffect: true, _sequenceEffectStepID: a } } }
)");
  EXPECT_TRUE(Logged.Has("a circle of steps, none of which takes time"));
  GetChain().ResetToFirstStep();
  // The same circle was met while the scene loaded, where it ended up in the log. Called directly,
  // it has to throw to the caller.
  EXPECT_THROW(GetChain().Execute(), std::runtime_error);
}

TEST_F(Sequences, ProxiesRunStepsElsewhere) {
  const struct {
    const char *proxy, *atOnce, *later;
  } cases[] = {
      {"_otherEffectID: far", "First A", "B Last end"},
      {"_otherEffectID: far, _waitForOtherEffect: false", "First A Last", "B"},
      {"_otherEffectID: gone", "First", ""},
      {"_otherEffectID: gone, _requiresOtherEffect: false", "First Last", ""},
      {"_otherEffectID: gate, _continue: true", "First Released", ""},
  };
  // Far writes A, waits a second and writes B. A proxy that waits holds Last back until then; one
  // that doesn't lets Last go at once. A missing target holds the chain unless it isn't required.
  // With _continue, the proxy opens the gate of another chain, which goes on to Released.
  for (const auto& test : cases) {
    SCOPED_TRACE(test.proxy);
    Chain(std::string(R"(
    First: { components: { Note: {} } }
    Proxy: { components: { ProxyIDEffect: { )") +
              test.proxy + R"( } } }
    Last: { components: { Note: {} } }
)",
          R"(
Far:
  components: { CompositeEffect: { _id: far, _cacheInEnable: true, _setupInEnable: true } }
  children:
    A: { components: { Note: {} } }
    Wait: { components: { DelayEffect: {} } }
    B: { components: { Note: {} } }
Gated: { components: { CompositeEffect: { _sequenceEffectList: [Gate, Released], _setupInEnable: true } } }
Gate: { components: { ExternallyEnabledEffect: { _id: gate } } }
Released: { components: { Note: {} } }
)");
    EXPECT_EQ(Take(), test.atOnce);
    Seconds(1.1);
    EXPECT_EQ(Take(), test.later);
    // Objects of one case must not be found by the next. The log isn't cleared, so the messages of
    // all cases can be checked after the loop.
    engine::World::Get().Reset();
  }
  EXPECT_TRUE(Logged.Has("ProxyIDEffectController - Cannot find effect with ID = \"gone\""));
  EXPECT_TRUE(Logged.Has("Cannot find Effect with ID = \"gone\" - from game object name \"Proxy\""));
  EXPECT_TRUE(Logged.Has("Cannot find Effect with ID = \"gone\" on ProxyIDEffect on Proxy"));
}

TEST_F(Sequences, AProxyMayLeadBackToItsOwnChain) {
  Chain(R"(
    A: { components: { Note: {} } }
    Wait: { components: { DelayEffect: {} } }
    Again: { components: { ProxyIDEffect: { _otherEffectID: chain, _waitForOtherEffect: false, _resetIfComposite: true } } }
)");
  Seconds(2.5);
  // The first A comes at the start. After a second the proxy restarts its own chain, which writes
  // A and waits again, and the outer call then runs to its end. A second later the same happens
  // once more. The wait in each round keeps it from counting as a circle.
  EXPECT_EQ(Take(), "A A end A end");
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 0);
}

TEST_F(Sequences, TheFirstStepOfAnIDIsKnown) {
  Open(R"(
Registry: { components: { ProxyIDEffectController: {} } }
A: { components: { Note: { _id: x, _register: true } } }
B: { components: { Note: { _id: x, _register: true } } }
)");
  auto& registry = *ProxyIDEffectController::Instance;
  EXPECT_TRUE(
      Logged.Has("ProxyIDEffectController - duplicate SequenceEffectBase ID \"x\" on game object \"B\" and \"A\""));
  EXPECT_EQ(registry.GetEffect("x")->GetObject().Name, "A");
  // B was refused, so its going must leave A's entry in place; just when A goes as well is the ID
  // free.
  FindObject("B")->SetActive(false);
  EXPECT_EQ(registry.GetEffect("x")->GetObject().Name, "A");
  FindObject("A")->SetActive(false);
  EXPECT_FALSE(registry.GetEffect("x"));
}

TEST_F(Sequences, AnUnknownCharacterHoldsItsStepAndNothingElse) {
  for (const char* registry : {"", "AnimatorIDMainController: {}"}) {
    engine::World::Get().Reset();
    // Cleared for each case, since each has to cost exactly one line, whether there is no
    // controller at all or one that doesn't know the ID.
    Logged.Lines.clear();
    OpenWithDiary(
        engine::Join("Step: { components: { PlayAnimationEffect: { _characterID: nobody, "
                     "OnExecute: { target: Diary, call: Write, with: done } }, ",
                     registry, " } }"));
    Get<PlayAnimationEffect>("Step").Execute();
    EXPECT_EQ(Take(), "");
    EXPECT_EQ(Logged.Lines.size(), 1u) << registry;
  }
}

TEST_F(Sequences, AnUnknownLabelOrImageHaltsTheChain) {
  for (const char* step :
       {"SetTextContentEffect: { _textID: nobody }", "SetUIImageIDContentEffect: { _uiImageID: nobody }"}) {
    Chain(engine::Join("\n    Lost: { components: { ", step, " } }\n    Next: { components: { Note: {} } }"),
          "\nIDs: { components: { TextIDMainController: {}, UIImageIDMainController: {} } }");
    EXPECT_EQ(Take(), "") << step;
    engine::World::Get().Reset();
  }
}

TEST_F(Sequences, StepsWaitForAnimators) {
  const struct {
    const char* fields;
    int atFrame;  // when it goes on; the figure strikes in frame 30 and is idle again in frame 60
    bool beginsWithTheScene = false;
  } cases[] = {{"_stateName: Idle", 7},
               {"_stateName: Idle", 1, true},
               {"_stateName: Strike", 31},
               {"_stateName: Idle, _waitForOtherStateAndBack: true", 61},
               {"_stateName: Idle, _waitForOtherStateAndBack: true", 61, true},
               {"_stateName: Idle, _delayAfterStateBeforeExecute: 0.5", 37}};
  // The delay of 0.1 seconds is 6 frames, and the state is seen in the next, hence 7; without the
  // delay it is 1. Waiting another 0.5 seconds adds 30 frames and gives 37. A wait for the way
  // there and back has to last past the strike, until 61.
  for (const auto& test : cases) {
    Chain(std::string(R"(
    Delay: { components: { DelayEffect: { _delay: 0.1, _shouldSkip: )") +
              (test.beginsWithTheScene ? "true" : "false") + R"( } } }
    Wait: { components: { WaitAnimatorStateEffect: { _characterID: hero, )" +
              test.fields + " } } }",
          R"(
Hero:
  components:
    Animator: { Controller: { States: [ { Name: Idle, Clip: { Length: 1, Loops: true } }, { Name: Strike, Clip: { Length: 9 } } ] } }
    AnimatorID: { _id: hero, _animator: Hero }
Animators: { components: { AnimatorIDMainController: {} } }
Strike: { components: { PlayAnimationEffect: { _characterID: hero, _animationID: Strike } } }
Rest: { components: { PlayAnimationEffect: { _characterID: hero, _animationID: Idle } } }
)");
    int frame = 0;
    // The end of the chain is the one thing written here, so the first entry marks the frame in
    // which the wait was over. If nothing comes, the count stops at 100 and the check fails.
    for (; Take().empty() && frame < 100; ++frame) {
      if (frame == 30) Get<PlayAnimationEffect>("Strike").Execute();
      if (frame == 60) Get<PlayAnimationEffect>("Rest").Execute();
      Frames(1);
    }
    EXPECT_NEAR(frame, test.atFrame, 1) << test.fields;
    engine::World::Get().Reset();
  }
}

TEST_F(Sequences, StepsSetThings) {
  Chain(R"(
    Store: { components: { SetStoredIntEffect: { _storedKey: Seen, _storedValue: 7 } } }
    Text: { components: { SetRichTextTextEffect: { _textContent: hello } }, children: { Label: { components: { RichLabel: {} } } } }
    ByID: { components: { SetTextContentEffect: { _textID: title, _textContent: done } } }
    Place: { components: { SetTransformPropertyEffect: { _transformId: car, _sourceTransform: Goal } } }
    Rest: { components: { SetTransformPropertyEffect: { _transformId: car, _sourceTransform: Goal, _isLocal: true, _applyPosition: false, _applyRotation: true, _applyScale: true } } }
    Choice: { components: { SwitchEventEffect: { _currentIndex: 1, _eventList: [ [], { target: Diary, call: Write, with: second } ] } } }
    Lost: { components: { SetTransformPropertyEffect: { _transformId: nobody, _sourceTransform: Goal } } }
)",
        R"(
Texts: { components: { TextIDMainController: {}, TransformIDMainController: {} } }
Title: { components: { Label: {}, TextID: { _id: title } } }
Car: { components: { TransformID: { _id: car, _transform: Car } } }
World: { at: [1, 0, 0], children: { Goal: { at: [1, 2, 3], turn: [0, 90, 0], scale: 2 } } }
)");
  EXPECT_EQ(engine::StoredSettings::GetInt("Seen"), 7);
  EXPECT_EQ(Get<engine::RichLabel>("Label").Text, "hello");
  EXPECT_EQ(Get<engine::Label>("Title").Text, "done");
  // The first step copies the world place, 1 + 1 along x. The second is local but applies just
  // turn and scale; had it applied the position too, x would be 1.
  EXPECT_EQ(At("Car").GetPosition(), engine::Vector3(2, 2, 3));
  EXPECT_NEAR(At("Car").GetEuler().y, 90, 0.001f);
  EXPECT_EQ(At("Car").GetLocalScale(), engine::Vector3(2, 2, 2));
  EXPECT_TRUE(Logged.Has("TransformID \"nobody\" not found!"));
  Frames(2);
  EXPECT_EQ(Take(), "second");  // and the chain has halted
}

}  // namespace
