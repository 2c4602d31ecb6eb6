/*
 * Drives animators through the components around them and checks the state they end up in. One
 * controller passes on speed and triggers, a registry finds animators by the ID of their
 * character, and a third component spreads a crowd over the length of a clip. The scenes are
 * written as text, and the first two tests share one state machine. Its transitions take 0
 * seconds, so a few frames are enough to see the new state.
 */
#include "Engine/Animation/Animator.h"
#include "Tests/Play.h"
#include "ZidFramework/Components/AnimatorComponents.h"

using engine::FindObject;

namespace {

// Pasted right behind "Animator:", so it begins with a line break, and its indentation must stay
// deeper than that key's.
const std::string kMoves = R"(
      Controller:
        States:
          - { Name: Idle, Clip: { Length: 2, Loops: true }, Next: { To: Run, When: Speed > 0.5, Seconds: 0 } }
          - { Name: Run, Clip: { Length: 1, Loops: true } }
          - { Name: AttackLow, Clip: { Length: 1 } }
          - { Name: Die, Clip: { Length: 1 } }
        FromAny: { To: AttackLow, When: Strike, Seconds: 0 }
)";

struct AnimatorComponents : Play {
  // Both the object and its animator must be there, as neither is checked before use.
  engine::Animator& AnimatorOf(const char* name) { return *FindObject(name)->Find<engine::Animator>(); }
};

TEST_F(AnimatorComponents, CharactersAreToldWhatToDo) {
  Open("Hero:\n  components:\n    SimpleAnimationController: { Animator: Hero }\n    Animator:" + kMoves +
       "Statue: { components: { SimpleAnimationController: {} } }");
  auto& hero = *FindObject("Hero")->Find<SimpleAnimationController>();
  // Above the 0.5 that leads from Idle to Run; the transition needs frames to happen, while Die
  // below shows at once.
  hero.SetSpeed(1);
  Frames(2);
  EXPECT_TRUE(hero.Animator->IsPlaying("Run"));
  hero.Die();
  EXPECT_TRUE(hero.Animator->IsPlaying("Die"));
  // Set and taken back before a frame runs, so the transition from any state to AttackLow finds no
  // trigger and Die plays on.
  hero.SetTrigger("Strike");
  hero.ResetTrigger("Strike");
  Frames(2);
  EXPECT_TRUE(hero.Animator->IsPlaying("Die"));
  FindObject("Statue")->Find<SimpleAnimationController>()->Victory();  // has no animator
}

TEST_F(AnimatorComponents, AnimatorsAreFoundByTheirCharacter) {
  Open("Registry: { components: { AnimatorIDMainController: {} } }\nSword: { active: false }\nShield: {}\n" +
       std::string("Hero:\n  components:\n    Animator:") + kMoves + R"(
    AnimatorID: { _id: Hero, _animator: Hero }
    AnimatorIDStringObjectActivation:
      _animationDataList: { ContainedString: Attack, ObjectsToActivateList: Sword, ObjectsToDeactivateList: Shield }
Double: { active: false, components: { AnimatorID: { _id: Hero } } }
)");
  AnimatorIDMainController& registry = *AnimatorIDMainController::Instance;
  // Sword is the second root of the scene. It starts switched off and is taken by its place, not
  // by its name.
  const auto sword = FindObject("Registry")->GetScene()->GetRoots()[1];
  registry.Play("Hero", "AttackLow", false, 0);
  EXPECT_TRUE(AnimatorOf("Hero").IsPlaying("AttackLow"));
  EXPECT_TRUE(sword->IsActive());
  // "AttackLow" contains "Attack", which switched Sword on; "Run" doesn't, so Sword goes off
  // again.
  registry.Play("Hero", "Run", false, 0);
  EXPECT_FALSE(sword->IsActive());
  EXPECT_TRUE(FindObject("Shield"));
  FindObject("Hero")->Find<AnimatorIDStringObjectActivation>()->SetEnabled(false);
  registry.Play("Hero", "Attack", true, 0);  // a trigger of that name, not a state; heard all the same
  EXPECT_TRUE(sword->IsActive());

  EXPECT_FALSE(registry.Play("Villain", "Run", false, 0));
  EXPECT_TRUE(Logged.Has("CharacterID \"Villain\" not found!"));

  // A second one of the same ID is refused, and leaves the ID alone when it goes.
  const auto twin = FindObject("Registry")->GetScene()->GetRoots().back();
  // Switching it on is what makes it register, under an ID that Hero already has.
  twin->SetActive(true);
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 2);
  EXPECT_EQ(&registry.GetAnimatorID("Hero")->GetObject(), FindObject("Hero").Get());
  twin->SetActive(false);
  EXPECT_TRUE(registry.GetAnimatorID("Hero"));
  EXPECT_TRUE(Logged.Has("duplicate AnimatorID ID \"Hero\""));
}

TEST_F(AnimatorComponents, CrowdsMoveInAWave) {
  std::string crowd = "Crowd:\n  components: { SetAnimatorsInWave: { UseRandomOffsync: false } }\n  children:\n";
  for (const char* name : {"A", "B", "C", "D"})
    crowd += engine::Join("    ", name,
                          ": { components: { Animator: { Controller: { States: { Name: Idle, Clip: { Length: 1, Loops: "
                          "true } } } } } }\n");
  Open(crowd);
  auto& wave = *engine::FindInScenes<SetAnimatorsInWave>();
  // Four animators share one cycle, so neighbours are 1/4 apart. The first is furthest ahead, at
  // 0.75, and the last is at 0. Quarters are exact in floating point, so they can be compared with
  // EXPECT_EQ.
  EXPECT_EQ(wave.NormalizedOffsync, 0.25f);
  const float expected[] = {0.75f, 0.5f, 0.25f, 0};
  for (int i = 0; i < 4; ++i) EXPECT_EQ(wave.AnimatorList[i]->GetCurrentState().NormalizedTime, expected[i]) << i;

  wave.UseRandomOffsync = true;
  // The offsets are dealt out when the component is enabled, so it has to go off and on for the
  // new setting to count.
  wave.SetEnabled(false);
  wave.SetEnabled(true);
  EXPECT_NE(wave.AnimatorList[0]->GetCurrentState().NormalizedTime,
            wave.AnimatorList[1]->GetCurrentState().NormalizedTime);
}

}  // namespace
