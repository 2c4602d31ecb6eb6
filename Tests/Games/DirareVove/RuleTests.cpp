/*
 * Checks how DirareVove lays out pickups, empties and fills the magazine, turns the body with a
 * shot and loses a level. Begin has to come first in a test, as it launches the level and finds
 * Hero and Pickups; calling it again starts afresh. The tests then mostly call the controllers
 * directly instead of playing.
 */
#include "Engine/Physics/Collider.h"
#include "Games/DirareVove/DirareVoveCourse.h"
#include "Games/DirareVove/DirareVoveViews.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct DirareVoveRules : Match {
  void Begin() {
    Launch();
    GetIntoPlay();
    Hero = FindInScenes<DirareVovePlayerController>();
    Pickups = FindInScenes<DirareVovePickupController>();
    // The level may have laid its own pickups by now. With them gone and one entry left in
    // DataList, InstanceList holds just what a test generates.
    Pickups->DestroyPickups();
    Pickups->DataList.resize(1);
  }
  Collider& Limb() { return *Hero->FindInChildren<Collider>(); }

  Ref<DirareVovePlayerController> Hero;
  Ref<DirareVovePickupController> Pickups;
};

TEST_F(DirareVoveRules, ASpacingOfNothingEndsTheWalk) {
  Begin();
  // Steps of 0 or less would never reach the end of the course, so the walk has to stop after its
  // first pickup.
  for (const float spacing : {0.f, -2.f}) {
    Pickups->DataList[0].ZOffsetRange = {spacing, spacing};
    Pickups->GeneratePickups();
    EXPECT_EQ(Pickups->InstanceList.size(), 1u);
    Pickups->DestroyPickups();
  }
}

TEST_F(DirareVoveRules, AShorterStripGivesItsLastPoint) {
  Begin();
  PerlinOneDirectionalTerrain& floor = *Pickups->BottomTerrain->Terrain;
  floor.Points.resize(2);
  Pickups->DataList[0].CurrentAnchoringType = DirareVovePickupController::PickupData::AnchoringType::Bottom;
  Pickups->DataList[0].YRange = {};
  Pickups->GeneratePickups();
  ASSERT_GT(Pickups->InstanceList.size(), 1u);
  const Vector3 last = Pickups->InstanceList.back()->GetTransform().GetPosition();
  EXPECT_LT(Distance(last, floor.GetTransform().ToWorldPoint(floor.Points[1])), 0.001f);
}

TEST_F(DirareVoveRules, TheMagazineEmptiesAndIsRefilled) {
  Begin();
  for (int shot = 0; shot < 13; ++shot) Hero->Fire();
  EXPECT_EQ(Hero->BulletInstanceList.size(), 12u);
  const auto pickup = NewObject("Bullets")->Add<DirareVoveBulletPickup>();
  pickup->UseAmount = false;
  // A fifth of 12 bullets is 2.4, which has to be rounded up to 3.
  pickup->BulletRefillPercentage = 0.2f;
  pickup->OnTriggerEnter(Limb());
  const auto view = FindInScenes<DirareVoveBulletControllerView>();
  EXPECT_EQ(view->RichTextText->Text, "3");
  EXPECT_TRUE(view->BulletViewList[2]->ColoredImage->IsEnabled());
  EXPECT_FALSE(view->BulletViewList[3]->ColoredImage->IsEnabled());
  pickup->UseAmount = true;
  pickup->OnTriggerEnter(Limb());
  EXPECT_EQ(Hero->GetCurrentBulletCount(), 12);
}

TEST_F(DirareVoveRules, WhoeverIsFlungAgainstTheRoofComesDownAgain) {
  for (int tenths = 3; tenths <= 7; ++tenths) {
    Begin();
    Hero->MaxBulletCount = 100;
    Hero->SetCurrentBulletCount(100);
    Let(
        [&] {
          // Taps until Let cuts it off at 12. With at least 0.3 between taps that makes some 40
          // shots at most, so the 100 bullets can't run out.
          for (;; Someone->Wait(0.1f * tenths)) Someone->Tap();
        },
        12);
    // Left alone, the level has to end; None would mean that the body hangs on at the roof.
    EXPECT_TRUE(!IsInPlay() || PlayLevel(nullptr, 10) != Ending::None) << tenths;
  }
}

TEST_F(DirareVoveRules, AShotTurnsTheBodyOver) {
  Begin();
  Rigidbody& body = *Hero->RigidbodyToForceOnFire;
  Hero->UseAngularVelocity = true;
  // At -80 the body turns one way and at -100 the other: past a quarter turn the sense flips.
  for (const auto& [pitch, sense] : {std::pair{0.f, -1}, {-80.f, -1}, {135.f, 1}, {-100.f, 1}}) {
    body.GetTransform().SetRotation(Quaternion::Euler(pitch, 0, 0));
    Hero->Fire();
    EXPECT_NEAR(body.GetAngularVelocity().x, sense * Hero->ZRotationForce, 0.001f) << pitch;
  }
}

TEST_F(DirareVoveRules, ComingBackIntoViewInTimeSavesTheLevel) {
  Begin();
  Hero->VisibleChanged(false);
  Someone->Wait(0.3f);
  Hero->VisibleChanged(true);
  EXPECT_TRUE(PlayLevel(nullptr, 2) == Ending::None);
  Hero->VisibleChanged(false);
  EXPECT_TRUE(PlayLevel(nullptr, 2) == Ending::Lost);
}

}  // namespace
