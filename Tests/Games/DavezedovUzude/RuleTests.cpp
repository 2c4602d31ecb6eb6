/*
 * Plays the slingshot game with a simulated finger and checks when the crowd may be launched,
 * where it lands and when the level is lost. SetUp brings a level into play before a test body
 * runs. The launch tests read CanAim as their sign: it stays true while the shot waits and turns
 * false once the crowd has gone.
 */
#include "Games/DavezedovUzude/DavezedovUzudeCore.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

class DavezedovUzude : public Match {
 protected:
  void SetUp() override {
    Match::SetUp();
    Launch();
    GetIntoPlay();
  }
  static DavezedovUzudeCrowdControll& Crowd() { return *FindInScenes<DavezedovUzudeCrowdControll>(); }
  void WaitFor(const std::function<bool()>& condition) {
    Let([&] { Someone->WaitUntil(condition); }, 30);
  }
};

TEST_F(DavezedovUzude, TheLastDeathLosesWhereverTheAnchorIs) {
  for (const auto& unit : Crowd().Units) Destroy(&unit->GetObject());
  Someone->Wait(0.1f);
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
}

TEST_F(DavezedovUzude, LiftingTheSteeringFingerLaunchesNothing) {
  Someone->Down();
  // The wait also ends if the level does, so a lost level cannot hang it.
  Someone->WaitUntil([] { return Crowd().CanAim() || !IsInPlay(); });
  Someone->Wait(0.2f);
  Someone->Up();
  Someone->Wait(0.2f);
  EXPECT_TRUE(Crowd().CanAim());
}

TEST_F(DavezedovUzude, OnlyAPullLaunches) {
  WaitFor([] { return Crowd().CanAim(); });
  Someone->Drag({0.3f, 0.4f}, {0.7f, 0.4f});  // as if to steer
  EXPECT_TRUE(Crowd().CanAim());
  Someone->Down({0.5f, 0.4f});
  // The finger goes down by 0.2 of the screen and returns to its starting height, so no pull is
  // left when it lifts.
  Someone->MoveTo({0.5f, 0.2f}, 0.3f);
  Someone->MoveTo({0.5f, 0.4f}, 0.3f);  // and takes it back
  Someone->Up();
  Someone->Frame();
  EXPECT_TRUE(Crowd().CanAim());
}

TEST_F(DavezedovUzude, APullThatBeginsWhileTheSlingshotIsLoadedLaunches) {
  const Transform& anchor = Crowd().GetTransform();
  float last = -1;
  // Compares the anchor's z with that of the check before, so the wait ends once the anchor has
  // stopped.
  WaitFor([&] { return std::exchange(last, anchor.GetPosition().z) == anchor.GetPosition().z; });
  // The finger must go down before aiming is allowed, or the test would prove nothing.
  ASSERT_FALSE(Crowd().CanAim());
  Someone->Down();
  WaitFor([] { return Crowd().CanAim(); });
  Someone->MoveTo({0.5f, 0.2f}, 0.3f);
  Someone->Up();
  Someone->Wait(0.1f);
  EXPECT_FALSE(Crowd().CanAim());
}

TEST_F(DavezedovUzude, TheCrowdLandsWhereThePreviewMeetsTheGround) {
  WaitFor([] { return Crowd().CanAim(); });
  Someone->Drag({0.5f, 0.4f}, {0.45f, 0.25f});
  Someone->Wait(0.5f);
  const auto& arc = Crowd().Trajectory->GetPoints();
  // The first point under the ground lies slightly past the true crossing, hence the tolerance
  // below.
  const auto landing = std::ranges::find_if(arc, [](const Vector3& point) { return point.y < 0; });
  ASSERT_NE(landing, arc.end());
  WaitFor([] { return Crowd().GetTransform().GetPosition().y == 0; });
  EXPECT_LT(Distance(Crowd().GetTransform().GetPosition(), *landing), 0.6f);
}

}  // namespace
