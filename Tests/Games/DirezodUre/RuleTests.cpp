/*
 * Tests the race of DirezodUre on a level that the fixture's constructor has already launched and
 * started. The tests wait for places and events with RunUntil, push the runner off the track with
 * FallOff, or call methods of Hero directly. Hero's CanUpdate ties the falls together: it goes
 * false when the runner is down and true again when he is back.
 */
#include <set>

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Camera.h"
#include "Games/DirezodUre/DirezodUreMainController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Components/Movers.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct Racing : Match {
  Racing() {
    Launch();
    GetIntoPlay();
    Hero = FindInScenes<DirezodUreMainController>()->PlayerInstance;
    Someone->Wait(0.4f);
  }
  Vector3 GetPlace() const { return Hero->MainRigidbody->GetPosition(); }
  void RunUntil(const std::function<bool()>& condition) {
    Let([&] { Someone->WaitUntil(condition); }, 10);
  }
  void FallOff() {
    Hero->MainRigidbody->SetPosition(GetPlace() + Vector3(10, -1, 0));
    RunUntil([&] { return !Hero->CanUpdate; });
  }
  Ref<DirezodUrePlayerController> Hero;
};

TEST_F(Racing, EachGapIsOneJump) {
  int jumps = 0;
  Hero->OnJump.AddListener([&](const Vector3&) { ++jumps; });
  RunUntil([&] { return GetPlace().z > 12; });
  EXPECT_EQ(jumps, 1);
}

TEST_F(Racing, AFallLeadsBackToTheLastPlatform) {
  RunUntil([&] { return GetPlace().z > 14; });
  FallOff();
  RunUntil([&] { return Hero->CanUpdate; });
  // He fell at x 10 and beyond z 14, so both coordinates must have been set back to the platform
  // at z 12.
  EXPECT_LT(Distance(GetPlace(), Vector3(0, 2, 12)), 0.2f);
}

TEST_F(Racing, WithoutCheckpointsAFallLoses) {
  Hero->UseCheckpoints = false;
  FallOff();
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
  EXPECT_FALSE(Hero->Ragdoll->RagdollRigidbodies.at(0)->IsKinematic);
}

TEST_F(Racing, WhoIsDownWhenTheRaceEndsStaysDown) {
  FallOff();
  // The game ends while the runner still waits to be put back, and that return has to be called
  // off.
  GameplayManager::Instance->GameOver();
  Someone->Wait(1);
  EXPECT_FALSE(Hero->CanUpdate);
}

TEST_F(Racing, ALoserInTheWaterFloatsInView) {
  FallOff();
  GameplayManager::Instance->GameOver();
  Someone->Wait(3);
  const Vector3 body = Hero->Ragdoll->RagdollRigidbodies.at(0)->GetPosition();
  EXPECT_GT(body.y, FindObject("Water")->GetTransform().GetPosition().y - 0.1f);
  EXPECT_TRUE(Player::IsInView(body));
  EXPECT_GT(Player::OnScreen(body).y, Player::OnScreen(*FindObject("Again")).y);
}

TEST_F(Racing, NoBoardHidesALoserWhoFellBetweenTwo) {
  bool hasJumped = false;
  Hero->OnJump.AddListener([&](const Vector3&) { hasJumped = true; });
  RunUntil([&] { return hasJumped; });
  Hero->MainRigidbody->SetPosition(GetPlace() + Vector3(0, -1, 1.5f));
  GameplayManager::Instance->GameOver();
  Someone->Wait(3);
  const Vector3 eye = Camera::GetMain()->GetTransform().GetPosition();
  const Vector3 way = Hero->Ragdoll->RagdollRigidbodies.at(0)->GetPosition() - eye;
  // The ray is exactly as long as the way from the camera to the body, so ground behind him
  // doesn't count.
  EXPECT_FALSE(Physics::Raycast({eye, way}, way.Length(), Hero->GroundLayerMask));
}

TEST_F(Racing, TheCameraStaysBehindALoserForHeMayStandBeforeTheBunting) {
  GameplayManager::Instance->GameOver();
  Someone->Wait(3);
  EXPECT_LT(Camera::GetMain()->GetTransform().GetPosition().z, Hero->GetTransform().GetPosition().z);
}

TEST_F(Racing, TiltWeakensTheDrive) {
  const auto board = FindObject("Board")->Find<Rigidbody>();
  // The numbers fit a loss of a hundredth for each degree either way, held at a half: 25 leaves
  // 0.75, while 60 would leave 0.4 but gives 0.5.
  for (const auto& [roll, factor] : {std::pair(25.f, 0.75f), std::pair(-60.f, 0.5f), std::pair(0.f, 1.f)}) {
    board->GetTransform().SetEuler({0, 0, roll});
    Hero->MainRigidbody->SetPosition(board->GetPosition());
    Hero->CalculateAngledFactor();
    EXPECT_NEAR(Hero->CurrentForwardSpeedAngledFactor, factor, 0.001f) << roll;
  }
}

TEST_F(Racing, ASecondBumpDoesNotSlowAgain) {
  const auto rival = FindInScenes<DirezodUreEnemyAIController>()->Find<Collider>();
  Hero->OnTriggerEnter(*rival);
  Hero->OnTriggerEnter(*rival);
  // One bump gives 5.95; a second cut would make it 5.06.
  EXPECT_FLOAT_EQ(Hero->ForwardSpeed, 7 * 0.85f);
  Hero->UseSlowdown = false;
  Someone->Wait(0.5f);
  EXPECT_FLOAT_EQ(Hero->ForwardSpeed, 7);
}

TEST_F(Racing, ABodyThatIsMovedDirectlyTakesEachStepOnce) {
  Hero->UseMovementWithMovementComponent = false;
  const Vector3 start = GetPlace();
  Hero->MoveDeltaXLocal(5);
  Hero->MoveDeltaXLocal(1);
  Hero->Move();
  Hero->Move();
  // One XDeltaFactor is what the last delta of 1 gives: the 5 before it isn't added, and the
  // second Move finds no delta left. The forward step is taken by both Moves.
  EXPECT_NEAR(GetPlace().x - start.x, Hero->XDeltaFactor, 0.001f);
  EXPECT_NEAR(GetPlace().z - start.z, 2 * 7 * Time::Step, 0.001f);
}

TEST_F(Racing, NoTwoRivalsLookAlike) {
  // Sets drop duplicates, so three entries mean three rivals that differ. Materials are told apart
  // by address, hats by name.
  std::set<const Material*> materials;
  std::set<std::string> hats;
  for (const auto& rival : FindInScenes<DirezodUreEnemyMainController>()->EnemyInstanceList) {
    materials.insert(rival->MainRenderer->GetSharedMaterial().Get());
    hats.insert(rival->HeadgearReferenceTransform->GetChild(0)->GetObject().Name);
  }
  EXPECT_EQ(materials.size(), 3u);
  EXPECT_EQ(hats.size(), 3u);
}

TEST_F(Racing, AFloorThatMovesTakesItsRiderAlong) {
  const auto board = FindObject("Board")->Find<Rigidbody>();
  Hero->ParentToFloorRigidbody = true;
  Destroy(board->Find<AngledPlatformController>());
  Hero->ForwardSpeed = 0;
  // Without friction, and with his own speed at 0, the runner can't be dragged along by the
  // surface; being tied to the floor has to carry him.
  board->Find<Collider>()->Friction = Hero->Find<Collider>()->Friction = 0;
  Hero->MainRigidbody->SetPosition(board->GetPosition() + Vector3(0, 0.3f, 3));
  for (const auto& rival : FindInScenes<DirezodUreEnemyMainController>()->EnemyInstanceList) rival->Stop(true, false);
  Someone->Wait(0.5f);
  const float start = GetPlace().x;
  // Each shift builds on the position that the board is already due to take, so 60 shifts of 0.02
  // add up to 1.2.
  for (int frame = 0; frame < 60; ++frame, Someone->Frame())
    board->MovePosition(board->GetNextPosition() + Vector3(0.02f, 0, 0));
  EXPECT_NEAR(GetPlace().x - start, 1.2f, 0.1f);
}

TEST_F(Racing, TheFirstRaceCanBeWonAfterAFall) {
  PlayLevel(&Player::Win, 5);
  FallOff();
  EXPECT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
}

}  // namespace
