/*
 * Checks how the beach runner reacts to what he touches. The fixture launches the game and holds
 * him in place, and the tests then drop tagged triggers onto him one by one, so the order of the
 * calls is the story of the level. Results are read from the runner, the log and the manager's
 * lost state.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Collider.h"
#include "Games/VezuvEvedEra/VezuvEvedEraPlayerController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

// The runner stands still, and things come to it.
struct BeachRules : Match {
  BeachRules() { Begin(); }
  void Begin() {
    Launch();
    GetIntoPlay();
    Runner().CanMove = false;
  }
  // Looked up on every call, because Begin can launch the game again within one test and a kept
  // reference would belong to the earlier run.
  static VezuvEvedEraPlayerController& Runner() { return *FindInScenes<VezuvEvedEraPlayerController>(); }
  static bool IsLost() { return GameplayManager::Instance->IsGameLost(); }
  Ref<SceneObject> Bring(const char* tag, const char* name = "Thing") {
    const Ref<SceneObject> thing = NewObject(name);
    thing->Tag = tag;
    thing->GetTransform().SetPosition(Runner().GetTransform().GetPosition() + Vector3::Up);
    thing->Add<SphereCollider>()->IsTrigger = true;
    // Gives physics a few frames to report the contact, so callers can check the effect as soon as
    // Bring returns.
    Someone->Wait(0.1f);
    return thing;
  }
  float BurnWithin(float seconds) {
    const float before = Runner().SunBurnLvl;
    Someone->Wait(seconds);
    return Runner().SunBurnLvl - before;
  }
};

TEST_F(BeachRules, AnItemOfNoKnownKindIsReportedAndHidden) {
  Someone->MeantErrors = {"Invalid asset nameHat", "Invalid asset nameItem_Hat"};
  EXPECT_FALSE(Bring("Waypoint", "Hat")->IsActive());
  EXPECT_FALSE(Bring("Waypoint", "Item_Hat")->IsActive());
  for (const char* line : {"Invalid asset nameHat", "Picked obj: Hat", "Invalid asset nameItem_Hat"})
    EXPECT_TRUE(Logged.Has(line)) << line;
}

TEST_F(BeachRules, SunscreenHoldsTheBurnForWholeSecondsOrUntilOil) {
  Runner().CremeBuffTime = 1.5f;
  Bring("Death");
  // The 1.5 seconds of cream count as two whole ones: Bring has used 0.1, so this ends at 1.9
  // without any burn, and the next 0.4 runs past 2.
  EXPECT_EQ(BurnWithin(1.8f), 0);
  EXPECT_GT(BurnWithin(0.4f), 0);
  Bring("Death");
  Bring("Sand");
  EXPECT_NEAR(BurnWithin(1), Runner().SunBurnPerSec, 0.2f);
  Bring("Water");
  EXPECT_NEAR(Runner().SunBurnLvl, 0.5f, 0.5f);
  Someone->Wait(Runner().SunBurnMaxLvl / Runner().SunBurnPerSec);
  EXPECT_TRUE(IsLost());
}

TEST_F(BeachRules, ASlideNeedsOilAndWhoFellFinishesNothing) {
  Bring("Sand");
  Bring("Ground");
  EXPECT_FALSE(IsLost());
  // Starting afresh drops the oil from the first half, so the same ground now makes him lose.
  Begin();
  Bring("Ground");
  EXPECT_TRUE(IsLost());
  Bring("Finish");
  Someone->Wait(5);
  EXPECT_FALSE(Runner().PhotoshotCanvas->IsEnabled());
}

TEST_F(BeachRules, SandalsLastForOneHotSand) {
  Bring("Waypoint", "Item_Sandals_2");
  EXPECT_TRUE(Runner().LSandals->IsActive());
  // The hot sand has already been touched inside Bring; moving it 9 back ends the contact, and
  // that is what uses up the sandals.
  Bring("GameController")->GetTransform().Translate({0, 0, -9});
  Someone->Wait(0.1f);
  EXPECT_FALSE(Runner().LSandals->IsActive());
}

TEST_F(BeachRules, APauseStopsTheFingerAndOnlyATapInTheShootTakesThePhoto) {
  Someone->TapButton("Pause");
  Someone->Drag({0.1f, 0.1f}, {0.9f, 0.1f});
  Someone->TapButton("Resume");
  EXPECT_NEAR(Runner().MyRigidbody->GetPosition().x, 0, 0.001f);

  Bring("Finish");
  // This tap comes too early and must not count: ten idle seconds later the level is still open.
  // After the later tap the win falls between 4.5 and 5.5 seconds.
  Someone->Tap();
  Someone->Wait(5);
  Someone->TapButton("Pause");
  Someone->TapButton("Resume");
  EXPECT_TRUE(PlayLevel(nullptr, 10) == Ending::None);
  Someone->Tap();
  EXPECT_TRUE(PlayLevel(nullptr, 4.5f) == Ending::None);
  EXPECT_TRUE(PlayLevel(nullptr, 1) == Ending::Won);
}

TEST_F(BeachRules, SandalsFoundOnHotSandEndTheHopping) {
  Runner().CanMove = true;
  Someone->Wait(0.5f);
  // He runs in this test, so the sand is made wide enough that he is still on it when the sandals
  // arrive.
  Bring("GameController")->Find<SphereCollider>()->Radius = 30;
  const auto figure = Runner().FindInChildren<Animator>();
  Someone->Wait(0.3f);
  ASSERT_TRUE(figure->IsPlaying("Hop"));
  Bring("Waypoint", "Item_Sandals");
  Someone->Wait(0.3f);
  EXPECT_TRUE(figure->IsPlaying("Run"));
}

}  // namespace
