/*
 * Drives the vaulter through its states and checks where each one leaves him, his pole and his
 * speed. The tests start a level, then force a state or plant the pole, and wait for the next
 * state to come about by itself. Where a test needs a certain spot, it moves the vaulter there
 * first.
 */
#include "Engine/Physics/Physics.h"
#include "Games/VuvaVadored/VuvaVadoredMainController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Components/Ragdoll.h"

using namespace engine;

namespace {

using VaulterState = VuvaVadoredPlayerController::VuvaVadoredStateType;

struct Vault : Match {
  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
    Vaulter = FindInScenes<VuvaVadoredPlayerController>();
    Pole = Vaulter->PoleController;
  }
  void Await(VaulterState state) {
    // Bounds the wait, so a state that never comes fails the check below instead of hanging the
    // test. That check leaves only this helper; the test itself goes on.
    Let([&] { Someone->WaitUntil([&] { return Vaulter->CurrentState == state; }); }, 8);
    ASSERT_EQ(Vaulter->CurrentState, state);
  }
  void PutAt(float z, float y = 0) {
    Vaulter->GetTransform().SetPosition({0, y, z});
    // Moving the transform alone could leave physics with the old place, so it is brought up to
    // date before the next step.
    Physics::Sync();
  }
  void Plant() {
    // A pull far beyond what a finger gives, so the pole is planted with a single call.
    Vaulter->ChangePoleAngle({0, -1000, 0});
    Await(VaulterState::BendingApproaching);
  }
  // The gap between the end of the drawn pole and the point where it should end; near 0 when the
  // two agree.
  float GetTipMiss() const {
    return Distance(Pole->BendingPoleController->EndSegmentTransform->GetPosition(), Pole->EndTransform->GetPosition());
  }

  Ref<VuvaVadoredPlayerController> Vaulter;
  Ref<VuvaVadoredPoleController> Pole;
};

TEST_F(Vault, ThePoleSpansFromGripToTipAndBulgesUpwards) {
  Begin(2);
  BendingPoleController& pole = *Pole->BendingPoleController;
  for (const Vector3& way : {Vector3(0, -1, 3), Vector3(0, -2, -3), Vector3(0, 0, 5)}) {
    const Vector3 grip = pole.StartTransform->GetPosition();
    pole.EndTransform->SetPosition(grip + way);
    pole.SetupByStartEndTransform();
    Ref<Transform> segment;
    // A parameter of 2 lies past the end and must give the tip, not a point beyond it.
    EXPECT_LT(Distance(pole.GetParametrizedPosition(2, segment), grip + way), 0.05f);
    // Half way along, the pole may not sag below the straight line: with the tip 1 below the grip,
    // that line is 0.5 down and the limit 0.51.
    EXPECT_GT(pole.GetParametrizedPosition(0.5f, segment).y, grip.y + way.y / 2 - 0.01f);
  }
}

TEST_F(Vault, WithoutAReleaseItEndsAPoleBeyondTheTip) {
  Begin(2);
  Plant();
  const float tip = Pole->EndTransform->GetPosition().z;
  Await(VaulterState::Running);
  EXPECT_NEAR(Vaulter->GetMyRigidbodyPosition().z, tip + 4.6f, 0.5f);
  Someone->Wait(0.5f);
  Plant();
}

TEST_F(Vault, APoleThatIsPlantedOnBoxesFeelsNoWallBetweenThem) {
  Begin(1);
  // Plants at 21 or so spots, 0.2 apart, so that some come close to where one box meets the next.
  for (float z = 100; z < 104; z += 0.2f) {
    // Ends the vault of the round before, as the slide below works only on a running vaulter.
    Vaulter->ChangeState(VaulterState::Running);
    PutAt(z, 2);
    Let(
        [&] {
          for (; Vaulter->CurrentState == VaulterState::Running; Someone->Frame()) Someone->Slide({0, -0.02f});
        },
        1);
    Someone->Up();
    EXPECT_EQ(Vaulter->CurrentState, VaulterState::BendingApproaching) << z;
  }
}

TEST_F(Vault, HedgesAndWallsSendTheVaulterBack) {
  for (const int level : {1, 2}) {
    Begin(level);
    Await(VaulterState::Returning);
    Await(VaulterState::Running);
    // Both levels must send him back to about 15, the result of 28 - 13.
    EXPECT_NEAR(Vaulter->GetMyRigidbodyPosition().z, 28 - 13, 0.4f) << level;
  }
}

TEST_F(Vault, AnEarlyReleaseWaitsForTheTopInTheFirstLevelOnly) {
  for (const int level : {1, 2}) {
    Begin(level);
    Plant();
    Vaulter->Release();
    Await(VaulterState::Flying);
    // In level 1 the release is held back until he is above 3.5; in level 2 it works at once,
    // while he is still low, and so throws him backwards.
    EXPECT_EQ(Vaulter->GetMyRigidbodyPosition().y > 3.5f, level == 1);
    Someone->Wait(0.1f);
    EXPECT_EQ(Vaulter->MyRigidbody->GetVelocity().z < 0, level == 2) << "thrown backwards";
  }
}

TEST_F(Vault, OneThatIsCutShortLeavesNothingToTheNext) {
  for (const VaulterState state : {VaulterState::Running, VaulterState::Returning}) {
    Begin(1);
    Plant();
    Vaulter->Release();
    Vaulter->ChangeState(state);
    // The release waiting for the top must go with the vault it belonged to, or it would let go of
    // the next pole.
    EXPECT_FALSE(Pole->ShouldReleaseOnFlipUp);
    Someone->Wait(0.4f);
    EXPECT_LT(Vaulter->GetMyRigidbodyPosition().y, 0.1f);
    Pole->BendFromExternalInput(-10);
    Someone->Wait(0.1f);
    EXPECT_LT(GetTipMiss(), 0.05f);
  }
}

TEST_F(Vault, ThePoleThatIsStillStraighteningStaysWhereItIsPlanted) {
  Begin(2);
  PutAt(50);
  Plant();
  Vaulter->Release();
  Await(VaulterState::Flying);
  // Cuts the flight short, so the second planting comes right after the release of the first pole.
  Vaulter->ChangeState(VaulterState::Running);
  Plant();
  const Vector3 tip = Pole->EndTransform->GetPosition();
  Someone->Wait(0.2f);
  EXPECT_EQ(Pole->EndTransform->GetPosition(), tip);
}

TEST_F(Vault, APoleInAWallPullsNobodyIn) {
  Begin(2);
  PutAt(27.7f);
  Await(VaulterState::Returning);
  // Forces the vault that the wall has just refused; even then the pole may not carry him to 28 or
  // past it.
  Vaulter->ChangeState(VaulterState::BendingApproaching);
  Someone->Wait(0.4f);
  EXPECT_LT(Vaulter->GetMyRigidbodyPosition().z, 28);
}

TEST_F(Vault, ThrowsBackwardsEndInTheNet) {
  Begin(2);
  // Each early release in level 2 throws him further back, so 20 of them would take him far beyond
  // -8 if nothing stopped him.
  for (int i = 0; i < 20; ++i) {
    Plant();
    Vaulter->Release();
    Await(VaulterState::Flying);
    Await(VaulterState::Running);
  }
  EXPECT_NEAR(Vaulter->GetMyRigidbodyPosition().z, -8, 1);
}

TEST_F(Vault, CoinsBecomeRingsOnThePole) {
  Begin(1);
  PlayLevel(&Player::Win);
  const auto& rings = FindInScenes<VuvaVadoredPoleRingController>()->RingDataList;
  ASSERT_GE(rings.size(), 3u);
  // Rings start at 0.2 and lie 0.14 / 5 = 0.028 apart, which puts the third at 0.256.
  EXPECT_NEAR(rings[2].CurrentT, 0.2f + 2 * 0.14f / 5, 0.001f);
}

TEST_F(Vault, TheWalkBackEndsAtAHigherBox) {
  Begin(2);
  Await(VaulterState::Returning);
  // Placed only once he is on his way back, so it can't affect the run-up. He must stop before it,
  // beyond 18, and not go on to about 15.
  Copy(FindObject("Block 4"), Vector3(0, 0, 14), Quaternion::Identity);
  Await(VaulterState::Running);
  EXPECT_GT(Vaulter->GetMyRigidbodyPosition().z, 18);
}

TEST_F(Vault, AWallThatIsMetFromAboveStopsNobody) {
  Begin(1);
  // Puts the wall's end height below the ground, so he meets it from above while simply running.
  FindObjectWithTag("Wall")->FindInParents<VuvaVadoredLevelElement>()->EndYPosition = -1;
  Someone->Wait(4.5f);
  EXPECT_GT(Vaulter->GetMyRigidbodyPosition().z, 30);
}

TEST_F(Vault, ASandPitEndsTheFlight) {
  Begin(1);
  // Starts just above the sand, so that the height at the end tells whether the pit or the floor
  // stopped him.
  Vaulter->MyRigidbody->SetPosition(FindObject("Sand Pit")->GetTransform().GetPosition() + Vector3::Up * 0.8f);
  Vaulter->ChangeState(VaulterState::Flying);
  Await(VaulterState::Running);
  EXPECT_GT(Vaulter->GetMyRigidbodyPosition().y, 0.1f) << "before the floor does";
}

TEST_F(Vault, ADeadVaulterStaysDead) {
  Begin(1);
  Vaulter->Ragdoll = Vaulter->GetObject().Add<GenericRagdoll>();
  // The added ragdoll shares the vaulter's own body, and must have it before the change to Dead.
  Vaulter->Ragdoll->MyRigidbody = Vaulter->MyRigidbody;
  Vaulter->ChangeState(VaulterState::Dead);
  Someone->Drag({0.5f, 0.6f}, {0.5f, 0.2f});
  EXPECT_TRUE(Vaulter->Ragdoll->IsDead());
  EXPECT_EQ(Vaulter->CurrentState, VaulterState::Dead);
}

}  // namespace
