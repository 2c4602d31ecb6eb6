/*
 * Puts racers into set situations in launched levels and checks the rules of the race: falls and
 * returns, the price of walls, edges, rivals, the spawning of food, the tutorial's freeze and the
 * end of a level. Tests call Begin first, then arrange things with helpers such as Put and
 * ClearFood, and let time pass through Someone, who also works the stick.
 */
#include "Games/DadazUredideDeda/DadazUredideDedaAiController.h"
#include "Games/DadazUredideDeda/DadazUredideDedaMainController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

using Racer = DadazUredideDedaCharacterController;

struct BellyRules : Match {
  void Begin(int level = 1) {
    Launch(level);
    GetIntoPlay();
  }
  // Gives null while the team's racer is down. A reference kept from before a fall doesn't lead to
  // the racer who comes back, so tests ask again.
  static Ref<Racer> OfTeam(int team) {
    for (const Ref<Racer>& racer : FindAllInScenes<Racer>())
      if (racer->Team == team) return racer;
    return nullptr;
  }
  static DadazUredideDedaBridge& FirstBridge(int team) {
    return *FindInScenes<DadazUredideDedaLevel>()->Platforms[0]->Bridges[team];
  }
  // Sets a fixed height of 0.5 and ignores that of the given place, so positions of walls and
  // bridges can be passed as they are.
  static void Put(Racer& racer, const Vector3& ground) { racer.GetTransform().SetPosition({ground.x, 0.5f, ground.z}); }
  static void ClearFood() {
    for (const auto& pickup : FindAllInScenes<DadazUredideDedaFatPickup>()) Destroy(&pickup->GetObject());
  }
  void Walk(const Vector2& stick, float seconds) {
    for (float t = 0; t < seconds; t += 1 / 60.f, Someone->Frame()) Someone->Push(stick);
    Someone->Up();
  }
};

TEST_F(BellyRules, ARespawnThatIsDueAfterTheLevelAddsNoRacerToTheNext) {
  Begin();
  OfTeam(0)->FallOverTest();
  OfTeam(1)->FallOverTest();
  // Leaves the level before the racers are due back; the 2 s that follow are long enough for a
  // leftover return to show as a third racer.
  Someone->Wait(0.5f);
  GameplayManager::Instance->GoToSetup();
  Someone->Wait(2);
  EXPECT_EQ(FindAllInScenes<Racer>().size(), 2u);
  EXPECT_EQ(FindAllInScenes<DadazUredideDedaCharacterViewController>().size(), 2u);
}

TEST_F(BellyRules, OnlyTheThinnerFallsAndComesBackAtTheStartWithoutFat) {
  // With 0.3 against 0.4 the thinner falls; with 0.4 on both sides nobody does, and there is no
  // return to wait for.
  for (const float fat : {0.3f, 0.4f}) {
    Begin();
    ClearFood();
    const Vector3 start = OfTeam(0)->GetTransform().GetPosition();
    OfTeam(0)->ChangeFat(fat);
    OfTeam(1)->ChangeFat(0.4f);
    Put(*OfTeam(0), OfTeam(1)->GetTransform().GetPosition() + Vector3(0.9f, 0, 0));
    Someone->Wait(0.5f);
    EXPECT_TRUE(OfTeam(1));
    ASSERT_EQ(!OfTeam(0), fat < 0.4f);
    if (OfTeam(0)) continue;
    Someone->Wait(1.7f);
    EXPECT_LT(Distance(OfTeam(0)->GetTransform().GetPosition(), start), 0.1f);
    EXPECT_EQ(OfTeam(0)->GetCurrentFatAmount(), 0);
  }
}

TEST_F(BellyRules, AWallTakesItsPriceAndBreaksOnlyIfThatIsPaid) {
  // The price lies above 0.2 and is at most 0.25. Too little fat is taken all the same, so both
  // cases end at 0, but only the second breaks the wall.
  for (const float fat : {0.2f, 0.25f}) {
    Begin();
    ClearFood();
    const Ref<DadazUredideDedaWall> wall = FirstBridge(0).GetFirstObstacle();
    OfTeam(0)->ChangeFat(fat);
    Put(*OfTeam(0), wall->GetTransform().GetPosition() - Vector3(0, 0, 1.5f));
    Walk({0, 1}, 0.45f);
    Someone->Wait(0.6f);
    EXPECT_EQ(!wall, fat == 0.25f);
    EXPECT_EQ(OfTeam(0)->GetCurrentFatAmount(), 0);
  }
}

TEST_F(BellyRules, ARacerStopsAtEdgesAndForeignBridgesAndIsNotShovedOff) {
  Begin();
  ClearFood();
  const Transform& me = OfTeam(0)->GetTransform();
  const Bounds floor = FindInScenes<DadazUredideDedaLevel>()->Platforms[0]->GetBounds();
  Put(*OfTeam(0), FirstBridge(1).Start->GetPosition() - Vector3::Forward);
  Walk({0, 1}, 1);
  EXPECT_NEAR(me.GetPosition().z, floor.Center.z + floor.Extents.z, 0.15f);
  Put(*OfTeam(0), {floor.Extents.x - 1, 0, floor.Center.z});
  Walk({1, 0}, 1);
  EXPECT_NEAR(me.GetPosition().x, floor.Extents.x, 0.15f);
  // Starts 0.3 outside the floor: the edge that stops a racer on the way out must let him back in.
  Put(*OfTeam(0), {floor.Extents.x + 0.3f, 0, floor.Center.z});
  Walk({-1, 0}, 0.6f);
  EXPECT_LT(me.GetPosition().x, floor.Extents.x - 1);
}

TEST_F(BellyRules, ARivalTakesHisOwnBridgeWhereAnotherIsShorter) {
  Begin(3);
  ClearFood();
  for (const auto& wall : FindAllInScenes<DadazUredideDedaWall>()) Destroy(&wall->GetObject());
  const Ref<Racer> rival = OfTeam(2);
  rival->FallOverTest();
  // Both halves are needed: the old racer has to be gone and the new one there before he can be
  // moved.
  Someone->WaitUntil([&] { return !rival && OfTeam(2); });
  Put(*OfTeam(2), FirstBridge(3).Start->GetPosition() - Vector3(0, 0, 0.3f));
  Someone->Wait(7);
  EXPECT_GT(OfTeam(2)->GetTransform().GetPosition().z, FirstBridge(2).End->GetPosition().z - 1);
}

TEST_F(BellyRules, ColoursAreDealtEvenlyOverAGridWithAMargin) {
  Begin();
  const auto spawner = NewObject("Spawner")->Add<DadazUredideDedaGridSpawner>();
  spawner->PickupTemplate = FindInScenes<DadazUredideDedaSpawner>()->PickupTemplate;
  spawner->PerWidth = 2;
  spawner->PerHeight = 1;
  // Two columns part the width into thirds, so the second lies at 2/3 of 10, and the single row at
  // half of 10.
  EXPECT_LT(Distance(spawner->GetSpawnPoint(1), {6.667f, 0, 5}), 0.01f);
  spawner->Initialize(3);
  for (int round = 0; round < 5; ++round) {
    int teams = 0;
    // Each team sets one bit, so teams 0, 1 and 2 make 1 + 2 + 4 = 7. A repeat such as 0, 1, 1
    // would give only 3.
    for (int i = 0; i < 3; ++i) teams |= 1 << spawner->FillSpawnPoint(0)->Team;
    EXPECT_EQ(teams, 7);
  }
}

TEST_F(BellyRules, TheHandFreezesTheGameForItsPassesButEndsNoPause) {
  for (const bool pauses : {false, true}) {
    Begin();
    const auto hand = FindInScenes<DadazUredideDedaLevel>()->FindInChildren<DadazUredideDedaTutorialHand>(true);
    hand->DoPauseTime = true;
    Someone->WaitUntil([&] { return hand->IsOnActiveObject(); });
    Someone->Wait(5.5f);
    EXPECT_EQ(Time::Scale, 0);
    // Pauses while the hand still holds the time at 0. In the next second the hand goes away,
    // which sets time going again only if there is no pause.
    if (pauses) Someone->TapButton("Pause");
    Someone->Wait(1);
    EXPECT_FALSE(hand->IsOnActiveObject());
    EXPECT_EQ(Time::Scale, pauses ? 0 : 1);
  }
}

TEST_F(BellyRules, RivalsFindTheirWayToTheGoalButLeaveTimeToRace) {
  for (int level = 1; level <= 3; ++level) {
    Begin(level);
    const int start = Run.GetFrame();
    // Nobody plays for the first racer, so the level has to be lost to a rival, and not before
    // 1800 frames, half a minute at sixty a second.
    EXPECT_TRUE(PlayLevel(nullptr, 150) == Ending::Lost) << level;
    EXPECT_GT(Run.GetFrame() - start, 30 * 60) << level;
    const Vector3 goal = FindInScenes<DadazUredideDedaGoalPlatform>()->GetTransform().GetPosition();
    EXPECT_NEAR(Player::OnScreen(goal).x, 0.5f, 0.05f) << "the winner is to be seen in level " << level;
  }
}

TEST_F(BellyRules, TheWinnerKeepsThePodiumWhoeverComesLater) {
  Begin();
  ASSERT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
  // Looked up after the win, since racers may have been replaced on the way there.
  const Ref<Racer> me = OfTeam(0), rival = OfTeam(1);
  rival->ChangeFat(1);
  Put(*rival, me->GetTransform().GetPosition() + Vector3(2, 0, 0));
  Someone->Wait(5);
  ASSERT_TRUE(me) << "he was knocked over";
  EXPECT_EQ(FindInScenes<DadazUredideDedaCameraController>()->Target, &me->GetTransform());
}

TEST_F(BellyRules, ALevelThatIsBuiltInTheMenuIsRacedOnAndNotBuiltAgain) {
  Begin();
  GameplayManager::Instance->ShouldSetupGameplayInMenu = true;
  GameplayManager::Instance->GoToMenu();
  Someone->Wait(0.5f);
  const Ref<DadazUredideDedaLevel> built = FindInScenes<DadazUredideDedaLevel>();
  ASSERT_TRUE(built);
  // Not Begin, which would launch the level afresh. The list must then hold the very level from
  // the menu and no second one.
  GetIntoPlay();
  EXPECT_EQ(FindAllInScenes<DadazUredideDedaLevel>(), std::vector{built});
  EXPECT_EQ(FindAllInScenes<Racer>().size(), 2u);
}

TEST_F(BellyRules, AnInvertedBoneShrinksAsOthersSwell) {
  Begin();
  const Ref<Transform> bone = &NewObject("Bone")->GetTransform();
  const auto look = NewObject("Look")->Add<DadazUredideDedaViewInflationBone>();
  look->Bones.resize(1);
  look->Bones[0].ScaleTransform = bone;
  look->Bones[0].ScaleRangeMax = {2, 2, 2};
  for (const bool isInverted : {false, true}) {
    look->Bones[0].IsInvertedValue = isInverted;
    // Both rounds use the same bone, so the scale has to be set and not multiplied: 2 times 0.5
    // would give 1 in the second.
    look->RefreshInternalValue(1);
    EXPECT_EQ(bone->GetLocalScale(), Vector3::One * (isInverted ? 0.5f : 2.f));
  }
}

}  // namespace
