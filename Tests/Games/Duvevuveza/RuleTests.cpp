/*
 * Checks how the balloon takes in bullets, fires them and meets mines and hoops. The fixture halts
 * the balloon in the first level, and the tests put copies of the level's own pieces at a chosen
 * distance ahead of it, then hold or release the finger and let time pass.
 */
#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Input.h"
#include "Games/Duvevuveza/BallooningMainController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

class Duvevuveza : public Match {
 protected:
  void SetUp() override {
    Match::SetUp();
    Launch();
    GetIntoPlay();
    // Standing still keeps the distances that BringAhead sets.
    Balloon().IsMoving = false;
  }
  static BallooningPlayerController& Balloon() { return *FindInScenes<BallooningPlayerController>(); }
  static Ref<BallooningObstacle> BringAhead(bool isBullet, float metres) {
    const auto pieces = FindAllInScenes<BallooningObstacle>();
    // The level must contain a piece of the wanted kind, since there is nothing else to copy.
    const auto piece = *std::ranges::find_if(pieces, [&](const auto& one) { return one->IsBullet == isBullet; });
    return Copy(piece, Balloon().Rigidbody->GetPosition() + Vector3(0, 0, metres), Quaternion::Identity);
  }
};

TEST_F(Duvevuveza, HoldingSucksInAndLettingGoFiresOneByOne) {
  for (int i = 0; i < 3; ++i) BringAhead(true, 2)->GetObject().Add<SphereCollider>()->IsTrigger = true;
  Someone->Down();
  Someone->Wait(0.5f);
  EXPECT_EQ(Balloon().GetCurrentBulletCount(), 3);
  EXPECT_FLOAT_EQ(Balloon().GetCurrentSize(), Balloon().InitialSize + 3 * Balloon().InflateAmount);

  Someone->Up();
  Someone->Wait(0.1f);
  EXPECT_EQ(Balloon().GetCurrentBulletCount(), 2);
  Someone->Hold(Player::kThumb, 2);
  // Holding again must stop the firing: one more shot may slip out, but not both in these 2 s,
  // though the same time without a finger empties the balloon.
  EXPECT_GE(Balloon().GetCurrentBulletCount(), 1);
  Someone->Wait(2);
  EXPECT_EQ(Balloon().GetCurrentBulletCount(), 0);
  EXPECT_EQ(Balloon().GetCurrentFaceState(), FaceStateType::Still);
}

TEST_F(Duvevuveza, AHoldGoesOnAfterAPauseButNotAfterACall) {
  Someone->Down();
  Someone->Wait(0.1f);
  GameplayManager::Instance->Pause();
  Someone->Wait(0.1f);
  GameplayManager::Instance->Resume();
  Someone->Wait(0.1f);
  EXPECT_EQ(Balloon().GetCurrentInflatingState(), InflatingStateType::Inflating);
  // The finger is never lifted by the player here; the input drops it, and unlike after Resume the
  // balloon must let go.
  Input::ReleaseAll();
  Someone->Wait(0.1f);
  EXPECT_EQ(Balloon().GetCurrentInflatingState(), InflatingStateType::Deflating);
}

TEST_F(Duvevuveza, OnlyABlastMakesHarmless) {
  for (const bool isBlast : {false, true}) {
    const auto mine = BringAhead(false, 6);
    // Either shot knocks the mine away, but only the one with the sphere overlap may take its
    // deadliness.
    Balloon().BulletTemplate->UseSphereOverlap = isBlast;
    Balloon().Fire();
    Someone->Wait(0.6f);
    EXPECT_GT(mine->Rigidbody->GetVelocity().Length(), 1);
    EXPECT_EQ(mine->IsDeadly, !isBlast);
  }
}

TEST_F(Duvevuveza, ALargeBalloonBurstsInAHoop) {
  Launch(2);
  GetIntoPlay();
  Balloon().SetCurrentSize(Balloon().SizeLimits.y);
  // The new launch undoes the halt from SetUp, so the balloon flies the last three metres into the
  // hoop itself.
  Balloon().Rigidbody->SetPosition({0, 0, FindObjectWithTag("Hoop")->GetTransform().GetPosition().z - 3});
  Someone->Wait(0.7f);
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
}

}  // namespace
