/*
 * Plays small scenes written as YAML through the Animator, and checks states, poses, calls and
 * root motion at chosen times. Begin opens a scene and runs a frame; a test then sets parameters
 * or plays a state, and Frames moves time on, mostly by an eighth of a second, which a float holds
 * exactly. Small components in the scene record what the Animator tells them.
 */
#include <cmath>

#include "Engine/Animation/Animator.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/SceneEvent.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

// A figure of boxes and what happens to it.
class Stroller : public Component {
 public:
  void Step() { ++Steps; }
  void Done() { ++Dones; }
  int Steps = 0, Dones = 0;
  COMPONENT(Stroller, Component)
};
DESCRIBE(Stroller, OPERATIONS(Step, Done))

class Orders : public Component {
 public:
  SceneEventOf<std::string> OnOrder;
  COMPONENT(Orders, Component)
};
DESCRIBE(Orders, FIELDS(OnOrder))

class Brake : public Component {
 public:
  // Having this method takes the root motion over: the step is added up here, and the object stays
  // where it is.
  void OnAnimatorMove() override { Way += Find<Animator>()->GetStepMove(); }
  Vector3 Way;
  COMPONENT(Brake, Component)
};
DESCRIBE(Brake)

struct CountReset : StateBehaviour {
  std::string Parameter;
  // Entering sets the named parameter to 0, leaving adds one to "Left", so a test can tell the two
  // apart.
  void OnStateEntered(Animator& animator) override { animator.SetInt(Parameter, 0); }
  void OnStateLeft(Animator& animator) override { animator.SetInt("Left", animator.GetInt("Left") + 1); }
  POLYMORPHIC_RECORD(CountReset, StateBehaviour)
};
DESCRIBE(CountReset, FIELDS(Parameter))

const char* const kFigure = R"(
Figure:
  at: [0, 1, 0]
  components:
    Stroller:
    Animator:
      Controller:
        States:
          - { Name: Idle, Next: { To: Move, When: Speed > 0.1 } }
          - Name: Move
            SpeedParameter: Speed
            OffsetParameter: Offset
            Next: { To: Idle, When: Speed <= 0.1, Seconds: 0 }
            Clip:
              Length: 1
              Loops: true
              Travel: [0, 0, 2]
              Swings:
                - { Parts: [LegL, ArmR], Turn: [30, 0, 0] }
                - { Parts: LegR, Turn: [-30, 0, 0] }
              Calls: [ { At: 0.25, Call: Step }, { At: 0.75, Call: Step } ]
          - Name: Hit
            Behaviours: { CountReset: { Parameter: Attack } }
            Next: { To: Idle, Seconds: 0 }
            Clip:
              Length: 0.5
              Tracks: { Part: Body, Turn: { 0: [0, 0, 0], 0.5: [-90, 0, 0] } }
              Calls: { At: 0.5, Call: Done }
        FromAny: [ { To: Hit, When: Ouch, Seconds: 0 }, { To: Hit, When: Attack > 2, Seconds: 0 } ]
        Layers:
          Name: Arms
          States:
            - { Name: Rest }
            - Name: Wave
              Clip: { Length: 1, Tracks: { Part: ArmR, Turn: [0, 0, 90] } }
            - { Name: Sidle, Clip: { Loops: true, Travel: [2, 0, 0] } }
  children:
    Body: { at: [0, 1, 0], turn: [0, 0, 10] }
    LegL: { children: { Foot: {} } }
    LegR: {}
    ArmR: {}
)";

// Works on kFigure unless a test brings its own scene. Its Move lasts a second, swings LegL to 30
// degrees at a quarter and to -30 at three quarters, calls Step at both, and travels 2 units.
class AnimatorTest : public Play {
 protected:
  Animator& Begin(const std::string& content = kFigure) {
    Open(content);
    Frames(1);
    return *FindInScenes<Animator>();
  }
  void Half() { Frames(4, 0.125f); }
  static Vector3 TurnOf(const char* part) {
    // Brings the angles to between -180 and 180, so that 330 compares as -30.
    const Vector3 euler = FindObject(part)->GetTransform().GetLocalEuler();
    return {DeltaAngle(0, euler.x), DeltaAngle(0, euler.y), DeltaAngle(0, euler.z)};
  }
  static void ExpectTurn(const char* part, const Vector3& turn) {
    EXPECT_LT(Distance(TurnOf(part), turn), 0.1f)
        << part << " " << TurnOf(part).x << " " << TurnOf(part).y << " " << TurnOf(part).z;
  }
};

TEST_F(AnimatorTest, AFigureOfBoxesWalksInAFewLines) {
  Animator& animator = Begin();
  EXPECT_TRUE(animator.IsPlaying("Idle"));
  animator.SetFloat("Speed", 1);
  Frames(1, 0.125f);
  EXPECT_TRUE(animator.IsPlaying("Move"));
  // The frame before entered Move at time 0; two more reach 0.25, the peak of the swing.
  Frames(2, 0.125f);
  ExpectTurn("LegL", {30, 0, 0});
  ExpectTurn("LegR", {-30, 0, 0});
  ExpectTurn("Body", {0, 0, 10});  // no state that plays names it
  Half();
  ExpectTurn("LegL", {-30, 0, 0});
  EXPECT_EQ(FindInScenes<Stroller>()->Steps, 2);
  EXPECT_TRUE(IsNear(animator.GetTransform().GetPosition(), {0, 1, 1.5f}));
  animator.SetFloat("Speed", 0.5f);  // at half the pace
  Half();
  // 0.75 plus half a second at half the pace is 1; no call lies between, so Steps stays at 2.
  EXPECT_FLOAT_EQ(animator.GetCurrentState().NormalizedTime, 1);
  EXPECT_EQ(FindInScenes<Stroller>()->Steps, 2);
  animator.SetFloat("Speed", 0);
  Frames(1, 0.125f);
  EXPECT_TRUE(animator.IsPlaying("Idle"));
  ExpectTurn("LegL", {0, 0, 0});
}

TEST_F(AnimatorTest, EventsThatTellATextChooseTheState) {
  const std::string boss = "Boss: { components: { Orders: { OnOrder: { target: Figure, call: Play } } } }";
  Animator& animator = Begin(kFigure + boss);
  // Play gets no layer here and still finds Wave, on the second one.
  FindInScenes<Orders>()->OnOrder.Invoke("Wave");
  EXPECT_TRUE(animator.IsPlaying("Wave", 1));
}

TEST_F(AnimatorTest, TriggersAreUsedOnceAndBehavioursHearOfStates) {
  Animator& animator = Begin();
  animator.SetTrigger("Ouch");
  animator.SetTrigger("Nonsense");
  // Not above 2, so it is Ouch that leads to Hit; entering then sets this to 0 through CountReset.
  animator.SetInt("Attack", 2);
  Frames(1, 0.125f);
  EXPECT_TRUE(animator.IsPlaying("Hit"));
  EXPECT_EQ(animator.GetInt("Attack"), 0);
  EXPECT_FALSE(animator.GetBool("Ouch"));
  // 0.375 seconds in, short of the call at 0.5. The next half second passes it, and Hit ends in
  // Idle.
  Frames(3, 0.125f);
  EXPECT_EQ(FindInScenes<Stroller>()->Dones, 0);
  Half();
  EXPECT_EQ(FindInScenes<Stroller>()->Dones, 1);
  EXPECT_TRUE(animator.IsPlaying("Idle"));
  EXPECT_EQ(animator.GetInt("Left"), 1);
  animator.SetInt("Attack", 3);
  Frames(1);
  EXPECT_TRUE(animator.IsPlaying("Hit"));
}

TEST_F(AnimatorTest, PlaysAndCrossFadesByNameAndId) {
  Animator& animator = Begin();
  static constexpr AnimatorId kHit("Hit");
  animator.Speed = 0;
  animator.PlayAt(kHit, 0, 0.5f);
  EXPECT_TRUE(animator.IsPlaying(kHit));
  Frames(1, 0.125f);
  const auto fall = [] {
    return Angle(FindObject("Body")->GetTransform().GetLocalRotation(), Quaternion::Euler(0, 0, 10));
  };
  // Halfway to 90 degrees, measured from the 10 the Body rests at, since tracks turn from the rest
  // pose.
  EXPECT_NEAR(fall(), 45, 0.1f);
  // Id 0 stands for the state already playing; 0.999 of 90 degrees is 89.9.
  animator.PlayAt(0, 0, 0.999f);  // the same state elsewhere
  Half();
  EXPECT_FLOAT_EQ(animator.GetCurrentState().NormalizedTime, 0.999f);
  EXPECT_NEAR(fall(), 90, 0.2f);

  animator.Speed = 1;
  animator.SetFloat("Speed", 1);
  animator.PlayAt("Hit", 0, 0);
  animator.CrossFade("Move", 1, 0);  // over half a second, the length of Hit
  // After 0.25 of the 0.5 seconds the fade is half done: half of Move's peak of 30 is 15.
  Frames(2, 0.125f);
  ExpectTurn("LegL", {15, 0, 0});
  animator.CrossFadeInSeconds("Move", 0);  // ends the fade
  Frames(1, 0);
  ExpectTurn("LegL", {30, 0, 0});
  animator.CrossFadeInSeconds("Move", 0, 0, 0.75f);
  Frames(1, 0);
  ExpectTurn("LegL", {-30, 0, 0});

  animator.Play("Nowhere");
  animator.PlayAt("Hit", 7);
  animator.CrossFade("Nowhere", 0.1f);
  EXPECT_TRUE(animator.IsPlaying("Move"));
  EXPECT_EQ(Logged.Lines.size(), 0u);
}

TEST_F(AnimatorTest, PlayingWhatIsPlayedGoesOnUntilItHasRunThrough) {
  Animator& animator = Begin();
  animator.SetFloat("Speed", 1);
  animator.Play("Move");
  for (int i = 0; i < 4; ++i) {
    // Starting over each time would leave the clock at 0.125 instead of four steps of it, 0.5.
    animator.Play("Move");
    Frames(1, 0.125f);
  }
  EXPECT_FLOAT_EQ(animator.GetCurrentState().NormalizedTime, 0.5f);
}

TEST_F(AnimatorTest, LayersCoverWhatTheyNameByTheirWeight) {
  Animator& animator = Begin();
  animator.SetFloat("Speed", 1);
  animator.Play("Move");
  const int arms = animator.FindLayer("Arms");
  animator.PlayAt("Wave", arms);
  Frames(2, 0.125f);
  // Wave covers the arm; LegL is not named in the layer and keeps the swing of Move.
  ExpectTurn("ArmR", {0, 0, 90});
  ExpectTurn("LegL", {30, 0, 0});
  animator.SetLayerWeight(arms, 0);
  Frames(4, 0.125f);
  ExpectTurn("ArmR", {-30, 0, 0});
  EXPECT_EQ(animator.FindLayer("Legs"), -1);
  EXPECT_EQ(animator.GetLayerWeight(5), 0);
}

TEST_F(AnimatorTest, ACrossFadeThatIsAskedForEachFrameGoesOn) {
  Animator& animator = Begin();
  animator.SetFloat("Speed", 1);
  for (int i = 0; i < 10; ++i) {
    // Were the fade begun anew each time, it could not finish. Ten steps make 1.25, a quarter into
    // the second run, where LegL is at its peak.
    animator.CrossFadeInSeconds("Move", 0.5f);
    Frames(1, 0.125f);
  }
  EXPECT_FLOAT_EQ(animator.GetCurrentState().NormalizedTime, 1.25f);
  ExpectTurn("LegL", {30, 0, 0});
}

TEST_F(AnimatorTest, AStateWithoutAClipIsFadedToLikeAnyOther) {
  Animator& animator = Begin();
  animator.Play("Wave");
  animator.CrossFadeInSeconds("Rest", 1);
  Half();
  // A state without a clip stands for the rest pose: halfway through the fade, half of 90 is left.
  ExpectTurn("ArmR", {0, 0, 45});
}

TEST_F(AnimatorTest, AParameterPutsAClipAheadWithItsCalls) {
  Animator& animator = Begin();
  animator.SetFloat("Speed", 1);
  animator.Play("Move");
  animator.SetFloat("Offset", 0.625f);
  Frames(1, 0.125f);
  // The pose is that of 0.125 + 0.625 = 0.75. The jump skips the call at 0.25 but makes the one at
  // 0.75, and the travel counts just the 0.125 played: 0.25 units.
  ExpectTurn("LegL", {-30, 0, 0});
  EXPECT_EQ(FindInScenes<Stroller>()->Steps, 1);
  EXPECT_TRUE(IsNear(animator.GetTransform().GetPosition(), {0, 1, 0.25f}));
}

TEST_F(AnimatorTest, LayersCoverRootMotionOnlyWithClipsThatTravel) {
  Animator& animator = Begin();
  animator.SetFloat("Speed", 1);
  animator.Play("Move");
  // In half a second Move goes 1 unit along z and Sidle 1 along x. At weight 0.25 they mix to 0.75
  // and 0.25; Wave has no travel, and leaves Move its whole way even at full weight.
  const struct {
    const char* state;
    float weight;
    Vector3 way;
  } cases[] = {
      {"Wave", 0, {0, 0, 1}}, {"Wave", 1, {0, 0, 1}}, {"Sidle", 0, {0, 0, 1}}, {"Sidle", 0.25f, {0.25f, 0, 0.75f}}};
  for (const auto& c : cases) {
    animator.GetTransform().SetPosition({});
    animator.PlayAt(c.state, 1);
    animator.SetLayerWeight(1, c.weight);
    Half();
    EXPECT_TRUE(IsNear(animator.GetTransform().GetPosition(), c.way)) << c.state << " " << c.weight;
  }
}

TEST_F(AnimatorTest, TheCopyOfAMovingFigureRestsAsItsOriginalDoes) {
  Animator& animator = Begin(R"(
Figure:
  components:
    Animator:
      Controller:
        States:
          - { Name: Idle }
          - Name: Jump
            Clip:
              Tracks:
                - { Move: [0, 1, 0] }
                - { Part: Leg, Turn: [40, 0, 0], Field: Animator.Speed, Value: [[0, 5]] }
                - { Part: Hat, Move: [0, 1, 0] }
  children: { Leg: { turn: [10, 0, 0], components: { Animator: } }, Hat: {} }
)");
  animator.Play("Jump");
  Frames(1);
  const Ref<SceneObject> hat = FindObject("Hat");
  hat->GetTransform().SetParent(nullptr);
  const Ref<SceneObject> beside = Copy(Ref(&animator.GetObject()), {3, 0, 0}, Quaternion::Identity);
  // Copied without a place, it must stand at the original's rest, not a unit up where Jump has put
  // it.
  const Ref<SceneObject> inPlace = Copy(Ref(&animator.GetObject()));
  Frames(1);
  EXPECT_EQ(beside->GetTransform().GetPosition(), Vector3(3, 0, 0));
  EXPECT_EQ(inPlace->GetTransform().GetPosition(), Vector3::Zero);
  const Ref<Transform> leg = beside->GetTransform().FindChild("Leg");
  // 10 is the rest, 50 the animated turn with the 40 of Jump; Speed is likewise back at 1 rather
  // than 5.
  EXPECT_NEAR(leg->GetLocalEuler().x, 10, 0.01f);
  EXPECT_EQ(leg->Find<Animator>()->Speed, 1);
  ExpectTurn("Leg", {50, 0, 0});  // the original's, like the hat
  EXPECT_EQ(hat->GetTransform().GetPosition().y, 1);
}

TEST_F(AnimatorTest, RootMotionCanBeTakenOverOrSwitchedOff) {
  Animator& animator = Begin();
  animator.SetFloat("Speed", 1);
  animator.Play("Move");
  const Ref<Brake> brake = animator.GetObject().Add<Brake>();
  Half();
  EXPECT_TRUE(IsNear(brake->Way, {0, 0, 1}));
  EXPECT_EQ(animator.GetTransform().GetPosition().z, 0);
  brake->SetEnabled(false);
  // With the Brake off, the switch alone has to hold the figure in place.
  animator.ApplyRootMotion = false;
  Half();
  EXPECT_EQ(animator.GetTransform().GetPosition().z, 0);
}

TEST_F(AnimatorTest, SwitchedOffItHoldsItsPoseAndDeactivatedItBeginsAnew) {
  Animator& animator = Begin();
  animator.Play("Hit");
  Frames(3, 0.125f);
  const Vector3 pose = TurnOf("Body");
  animator.SetEnabled(false);
  // Longer than what is left of Hit, so a clock that ran on would have left the state.
  Half();
  EXPECT_TRUE(IsNear(TurnOf("Body"), pose));
  animator.SetEnabled(true);
  EXPECT_TRUE(animator.IsPlaying("Hit"));
  // Deactivating forgets the state and puts the parts back to rest, unlike disabling the
  // component.
  animator.GetObject().SetActive(false);
  animator.GetObject().SetActive(true);
  Frames(1);
  EXPECT_TRUE(animator.IsPlaying("Idle"));
  ExpectTurn("Body", {0, 0, 10});
}

TEST_F(AnimatorTest, ClipsSetFieldsAndScale) {
  Animator& animator = Begin(R"(
Lamp:
  components:
    Animator:
      Controller:
        States:
          Name: Glow
          Clip:
            Length: 1
            Tracks:
              - { Part: Bulb/Wire, Field: Animator.Speed, Value: [[0, 2, 4, 4], [1, 6, 4, 4]] }
              - { Part: Bulb, Scale: { 0: [1, 1, 1], 1: [3, 1, 1] }, Move: [0, 1, 0] }
              - { Part: Missing, Move: [0, 1, 0] }
  children:
    Bulb: { at: [0, 2, 0], scale: 2, children: { Wire: { components: { Animator: } } } }
)");
  EXPECT_TRUE(animator.IsPlaying("Glow"));
  Half();
  Half();
  // The full second ends the tracks: Speed reaches 6, the x scale of 2 is multiplied by 3, and the
  // move adds 1 to the resting height of 2. The track for a missing part is passed over.
  EXPECT_FLOAT_EQ(FindObject("Wire")->Find<Animator>()->Speed, 6);
  EXPECT_TRUE(IsNear(FindObject("Bulb")->GetTransform().GetLocalScale(), {6, 2, 2}));
  EXPECT_TRUE(IsNear(FindObject("Bulb")->GetTransform().GetLocalPosition(), {0, 3, 0}));
}

TEST_F(AnimatorTest, WithoutAControllerEverythingIsHarmless) {
  Animator& animator = Begin("Figure: { components: { Animator: } }");
  animator.Play("Idle");
  animator.PlayAt("Idle", 0);
  animator.CrossFade("Idle", 1);
  animator.SetTrigger("Go");
  animator.SetTime(0);
  animator.SetLayerWeight(1, 1);
  Frames(2);
  EXPECT_FALSE(animator.IsPlaying("Idle"));
  EXPECT_EQ(animator.GetFloat("Speed"), 0);
  EXPECT_EQ(Logged.Lines.size(), 0u);
}

TEST_F(AnimatorTest, AWrongConditionIsSaidWithItsLine) {
  const std::string fault =
      Fault("A: { components: { Animator: { Controller: { FromAny: { To: B, When: Speed > } } } } }");
  EXPECT_NE(fault.find("test.yaml:1"), std::string::npos) << fault;
}

}  // namespace
