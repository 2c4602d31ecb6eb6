/*
 * Checks how the boxer answers to dragging and aiming, and what hits, coins and pauses do. Level 3
 * is used for the tests of dragging and level 1 for those of aiming. Several tests call an event,
 * a hit or a release directly, to reach a moment that a finger could hardly time.
 */
#include <set>

#include "Engine/Physics/Physics.h"
#include "Games/RizoraVodav/RizoraVodavArms.h"
#include "Games/RizoraVodav/RizoraVodavHittables.h"
#include "Games/RizoraVodav/RizoraVodavInput.h"
#include "Games/RizoraVodav/RizoraVodavMainController.h"
#include "Games/RizoraVodav/RizoraVodavPlayerController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

namespace {

// Needs a launched level with its boxer in place; the test that takes him away asks PlayerInstance
// itself instead.
RizoraVodavPlayerController& TheBoxer() { return *RizoraVodavMainController::Instance->PlayerInstance; }

TEST_F(Match, DragsAddUpAndEndAtTheEdge) {
  Launch(3);
  GetIntoPlay();
  // Each drag of a tenth of the screen moves him 0.8. The third would bring him to -2.4, but the
  // track ends at -2.
  for (const float x : {-0.8f, -1.6f, -2.f}) {
    Someone->Drag({0.5f, 0.3f}, {0.4f, 0.3f}, 0.1f);
    Someone->Wait(0.1f);
    EXPECT_NEAR(TheBoxer().GetTransform().GetPosition().x, x, 0.05f);
  }
}

TEST_F(Match, ADragOrAReleaseWithoutABoxerDoesNothing) {
  Launch(3);
  // Takes the boxer away while the finger's events can still fire. Their listeners then meet an
  // empty PlayerInstance and must not throw.
  GameplayManager::Instance->Unsetup(true);
  Frames(1);
  ASSERT_FALSE(RizoraVodavMainController::Instance->PlayerInstance);
  const auto finger = FindInScenes<GameplayBehaviourInputManagerDraggable>();
  EXPECT_NO_THROW(finger->OnDragChangedDeltaFromLastMove.Invoke(Vector3(10, 0, 0)));
  EXPECT_NO_THROW(finger->OnDragReleased.Invoke());
}

TEST_F(Match, AimFollowsTheFingerAheadAndOpposesItBehindWhileTimeSlows) {
  Launch();
  GetIntoPlay();
  const auto aim = TheBoxer().Find<RizoraVodavInputController>();
  // The right edge of the screen is 30 degrees, whose sine is 0.5. High up the aim goes to the
  // finger's side, and low down to the other.
  for (const auto& [height, x] : {std::pair(0.55f, 0.5f), std::pair(0.1f, -0.5f)}) {
    Someone->Down({1, height});
    Someone->Wait(0.6f);
    EXPECT_NEAR(aim->GetCurrentAimRay().Direction.x, x, 0.01f);
  }
  EXPECT_FLOAT_EQ(Time::Scale, 0.3f);
  Someone->Up();
  Someone->Wait(0.6f);
  EXPECT_FLOAT_EQ(Time::Scale, 1);
}

TEST_F(Match, TheFinishLiesBehindTheLastCell) {
  Launch();
  EXPECT_FLOAT_EQ(TheBoxer().FinishLineZPosition, 28 * 4 + 12);
}

TEST_F(Match, CellsOfOneIDDrawAmongItsPieces) {
  Launch(2);
  // A set drops repeats, so the test asks just that both kinds occur, not how often or where.
  std::set<std::string> names;
  for (const auto& piece : FindInScenes<RizoraVodavLevelController>()->InstanceList) names.insert(piece->Name);
  EXPECT_TRUE(names.contains("BrickWall") && names.contains("CratePile"));
}

TEST_F(Match, APauseNeitherAimsNorLetsAHeldPunchGo) {
  Launch();
  GetIntoPlay();
  const auto aim = TheBoxer().Find<RizoraVodavInputController>();
  Someone->Down(Player::OnScreen(*Player::FindTouchable("Pause")));
  Someone->Wait(0.1f);
  EXPECT_FALSE(aim->IsDragging());
  Someone->Up();
  Someone->Wait(0.5f);
  ASSERT_TRUE(IsGamePaused());
  // The arm is switched off by hand, so a punch let go by the next line would show as the arm
  // coming on again. Ending the drag must not set the time going either, hence the last check.
  TheBoxer().LeftArm->SetEnabled(false);
  aim->SetIsDragging(false);
  EXPECT_FALSE(TheBoxer().LeftArm->IsEnabled());
  EXPECT_EQ(Time::Scale, 0);
}

TEST_F(Match, CoinsPayOnArrivalOrWhenTheLevelIsLeft) {
  Launch();
  GetIntoPlay();
  const auto treasure = FindInScenes<RizoraVodavEventHittable>();
  // A range from 3 to 3 takes chance out of the sum.
  treasure->SpawnCoinsRange = {3, 3};
  treasure->Hit({});
  Someone->Wait(0.5f);
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), 0);
  Someone->Wait(0.6f);
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), 3);
  // The first coins took more than 0.5 seconds to pay, so after 0.4 these are still on their way,
  // and leaving the level has to pay them at once: 3 + 3 = 6.
  treasure->Hit({});
  Someone->Wait(0.4f);
  GameplayManager::Instance->Unsetup(true);
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), 6);
}

// The scene holds nothing but the pile and its piece. With the random part fixed at 1, a hit adds
// 3 + 1 = 4 across and 2 ahead, so the second must bring the piece to 8 and 4. It has to work
// although the first hit has already removed the pile's collider.
TEST_F(Play, AnExplosiveHittableNeedsNoTrackAndPushesAtEveryHit) {
  Open(R"(
Pile:
  components:
    BoxCollider: {}
    RizoraVodavExplosionForceHittable:
      { ComponentsToRemove: [".:BoxCollider"], _bodies: [Piece], _useExplosionForce: false, ForceInDirection: 3,
        ForceForward: 2, ForceUp: 0, RandomHorizontalSign: false, RandomForceHorizontal: [1, 1] }
Piece: { at: [5, 9, 0], layer: 3 })");
  const auto pile = FindInScenes<RizoraVodavHittable>();
  for (const float hits : {1.f, 2.f}) {
    pile->Hit({});
    Frames(3);
    const Vector3 velocity = FindObject("Piece")->Find<Rigidbody>()->GetVelocity();
    EXPECT_NEAR(velocity.x, 4 * hits, 0.1f);
    EXPECT_NEAR(velocity.z, 2 * hits, 0.1f);
  }
  EXPECT_FALSE(pile->Find<Collider>());
  EXPECT_EQ(FindObject("Piece")->Layer, 0);
}

}  // namespace
