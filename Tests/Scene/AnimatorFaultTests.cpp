/*
 * Checks what an animator says about a controller written wrongly, and that a correct condition
 * moves it on. Faults in the text stop the loading and carry a place, while parts that a clip
 * can't find are only logged.
 */
#include "Engine/Animation/Animator.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

struct AnimatorFaultTest : Play {
  static std::string FigureWith(const std::string& controller) {
    return "Man:\n  children: { Leg: {} }\n  components: { Animator: { Controller: {\n" + controller + " } } }";
  }
};

TEST_F(AnimatorFaultTest, ATransitionMustLeadToAStateOfItsLayer) {
  EXPECT_EQ(Fault(FigureWith("    States: [ { Name: Idle, Next: { To: Wlak } }, { Name: Walk } ]")),
            "test.yaml:4:37: no state `Wlak` in this layer; did you mean `Walk`?");
  // Aiming's layer has no Idle; the one in the outer layer doesn't count.
  EXPECT_EQ(
      Fault(FigureWith("    States: { Name: Idle }, Layers: { States: { Name: Aiming }, FromAny: { To: Idle } }")),
      "test.yaml:4:76: no state `Idle` in this layer");
}

TEST_F(AnimatorFaultTest, AConditionMayHaveTwoEqualSigns) {
  Open(FigureWith("    States: [ { Name: Walk, Next: { To: Idle, When: Walk == 2 } }, { Name: Idle } ]"));
  const Ref<Animator> animator = FindInScenes<Animator>();
  // Walk is a state and a number at once, and only the number's value 2 opens the way.
  animator->SetInt("Walk", 3);
  Frames(2);
  EXPECT_TRUE(animator->IsPlaying("Walk"));
  animator->SetInt("Walk", 2);
  Frames(2);
  EXPECT_TRUE(animator->IsPlaying("Idle"));
}

TEST_F(AnimatorFaultTest, WhatAClipDoesNotFindIsLogged) {
  Open(FigureWith(R"(
    States: [ { Name: A, Clip: { Swings: { Parts: [Leg, Lag] }, Tracks: [ { Part: Arm }, { Field: Light.Range } ] } },
              { Name: B, Clip: { MayLackParts: true, Swings: { Parts: Tail } } } ])"));
  Frames(2);
  for (const char* lack : {"\"Man\": no part \"Lag\" for the clip", "no part \"Arm\"", "no `Light.Range`"})
    EXPECT_TRUE(Logged.Has(lack)) << lack;
  // Leg exists and B may lack its Tail, so three lines remain, and the second frame must not
  // repeat them.
  EXPECT_EQ(Logged.Lines.size(), 3u);
}

}  // namespace
