/*
 * Checks single rules of the rail game in a running level: where hands reach, how the finger
 * steers, what ends a run and how the winner comes to rest. Most tests launch a level, get into
 * play and read the main controller; the last one opens a lone rail instead and looks at its mesh
 * and sag.
 */
#include "Games/DovAreRiroz/DovAreRirozMainController.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

DovAreRirozMainController& Main() { return *FindInScenes<DovAreRirozMainController>(); }

TEST_F(Match, APartialReachOfExactlyTheSnapDistanceGoesAllTheWay) {
  Launch();
  GetIntoPlay();
  Main().DoInterpolate = true;
  Main().RailSnapDistance = 0.45f;
  // Lane 2 lies at x = 0.45, exactly the snap distance from the middle, so the limit itself must
  // count as within reach.
  EXPECT_EQ(Main().GetPlayerHandTarget(9999, {0, 0, 3}, 2, 0.45f), Vector3(0.45f, 0, 3));
}

TEST_F(Match, BetweenTwoRailsOneHandReachesOver) {
  Launch();
  GetIntoPlay();
  Main().DoInterpolate = false;
  // 0.2 lies between the rails at 0 and 0.45, so the left hand belongs on the first and the right
  // hand on the second.
  Main().UpdatePlayerRails(0.2f);
  EXPECT_NEAR(Main().PlayerInstance->LeftHandTargetPosition.x, 0, 0.05f);
  EXPECT_NEAR(Main().PlayerInstance->RightHandTargetPosition.x, 0.45f, 0.05f);
}

TEST_F(Match, OnlyTheLastLevelPutsTheCharacterUnderTheFinger) {
  for (const auto& [level, x] : {std::pair(1, 0.f), {3, 0.4f}}) {
    Launch(level);
    GetIntoPlay();
    // A finger that rests without sliding leaves the target at 0 in level 1, while level 3 takes
    // its place on the screen.
    Someone->Hold({0.9f, 0.3f}, 0.3f);
    EXPECT_NEAR(Main().PlayerInstance->TargetXPosition, x, 0.01f);
  }
}

TEST_F(Match, ALiveRailKnocksTheCharacterOff) {
  Launch(2);
  GetIntoPlay();
  PlayLevel(nullptr, 4);
  EXPECT_FALSE(Main().PlayerInstance->IsEnabled());
  // The middle rail exists where he went down, so a gap can't be what threw him off.
  EXPECT_TRUE(Main().LevelController->GetRail(Main().PlayerInstance->GetTransform().GetPosition().z, 1));
}

TEST_F(Match, TheWinnerRollsOnceAndStandsOnAPlatform) {
  Launch();
  GetIntoPlay();
  ASSERT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
  Someone->Wait(2);
  const DovAreRirozPlayerController& character = *Main().PlayerInstance;
  EXPECT_TRUE(character.Rigidbody->IsKinematic);
  EXPECT_GT(character.Rigidbody->Drag, 1);
  EXPECT_GT(character.GetTransform().GetUp().y, 0.95f);
  EXPECT_GT(character.HipTransform->GetPosition().y, Main().LevelController->FloorOffset.y);
}

TEST_F(Match, TheCharacterSlidesEvenlyFromFrameToFrame) {
  Launch();
  GetIntoPlay();
  Someone->Wait(0.5f);
  for (int i = 0; i < 12; ++i) {
    const float before = Main().PlayerInstance->GetTransform().GetPosition().z;
    Someone->Frame();
    // 5 units a second at 60 frames a second make about 0.083 a frame.
    EXPECT_NEAR(Main().PlayerInstance->GetTransform().GetPosition().z - before, 5 / 60.f, 0.01f);
  }
}

TEST_F(Play, ARailSagsLessNearItsEndsAndStraightensWhenLeft) {
  Open("Rail: { components: { MeshFilter: {}, DovAreRirozRail: { MeshFilter: . } } }");
  const auto rail = FindInScenes<DovAreRirozRail>();
  rail->Generate(10);
  EXPECT_EQ(rail->MeshFilter->Mesh->GetVertexCount(), 32);
  EXPECT_EQ(rail->MeshFilter->Mesh->GetTriangles().size(), 3u * (6 + 2 * 21));
  rail->SamplesPerUnit = 100;
  rail->Generate(10);
  for (const auto& [z, sag] : {std::pair(0.f, 0.f), {1.f, 0.0669f}, {5.f, 0.1f}}) {
    // The load sits at the very z that is read, so each pair gives the sag right under it.
    rail->SetBendPosition(z);
    EXPECT_NEAR(rail->GetPosition(z).y, -sag, 0.002f);
  }
  rail->SetBendPosition(std::nullopt);
  rail->OnFrame();
  EXPECT_NEAR(rail->GetPosition(5).y, 0, 1e-6f);
}

}  // namespace
