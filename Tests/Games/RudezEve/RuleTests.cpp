/*
 * Checks how poses are scored and turned into followers. Most tests reach a pose, drag one part
 * some share of its way, wait until the canvas closes and then read the precision or the follower
 * count.
 */
#include "Engine/Platform/Input.h"
#include "Games/RudezEve/RudezEveIKController.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

class RudezEveRules : public Match {
 protected:
  void ReachFirstPose(int level) {
    Launch(level);
    GetIntoPlay();
    Someone->WaitUntil([] { return Model().IK_Canvas->IsEnabled(); });
    Someone->Wait(0.5f);
  }
  // A share of 1 ends on the ring, 0.5 halfway, and a negative one leads away from it.
  void DragTowardsRing(BodyPartIK part, float share) {
    const Vector2 from = Player::OnScreen(Model().GetHandle(part).GetObject());
    Someone->Drag(from, from + (Player::OnScreen(Model().GetMarker(part).GetObject()) - from) * share);
  }
  void SitOutPose() {
    Someone->WaitUntil([] { return !Model().IK_Canvas->IsEnabled(); });
  }
  static RudezEve::RudezEveIKController& Model() { return *FindInScenes<RudezEve::RudezEveIKController>(); }
  // The text has a plus sign in front, which stoi accepts: "+1" gives 1.
  static int Followers() { return std::stoi(Model().FolowersTxt->Text); }
};

TEST_F(RudezEveRules, APartScoresByHowMuchOfItsWayItCameAndUntouchedOnesDoNotCount) {
  // Half the way scores 50, and moving away scores 0, not less. The parts left alone would pull
  // 100 down if they counted.
  for (const auto& [share, precision] : {std::pair(1.f, 100), {0.5f, 50}, {-0.3f, 0}}) {
    ReachFirstPose(2);
    DragTowardsRing(BodyPartIK::L_Hand, share);
    SitOutPose();
    EXPECT_NEAR(Model().GetPrecision(), precision, 2) << share;
  }
}

TEST_F(RudezEveRules, GoodPosesEarnNearlyAllFollowers) {
  Launch(3);
  GetIntoPlay();
  PlayLevel(&Player::Win);
  // The count runs up over time, so it is read after a pause.
  Someone->Wait(3);
  EXPECT_GT(Followers(), Model().LvlData->MaxNumberOfFollowers * 0.95f);
  EXPECT_LE(Followers(), Model().LvlData->MaxNumberOfFollowers);
}

TEST_F(RudezEveRules, DoingNothingEarnsNobodyAndAPrecisionOfZero) {
  Launch();
  GetIntoPlay();
  EXPECT_TRUE(PlayLevel(nullptr) == Ending::Won);
  EXPECT_EQ(Model().FolowersTxt->Text, "+1");
  EXPECT_EQ(Model().GetPrecision(), 0);
  // A pose in which no part was moved has nothing to average, yet must not log a NaN.
  EXPECT_FALSE(Logged.Has("NaN")) << "a pose's own precision";
}

TEST_F(RudezEveRules, TheCountUpEndsWithFewFollowersToo) {
  ReachFirstPose(1);
  Model().LvlData->MaxNumberOfFollowers = 30;
  DragTowardsRing(BodyPartIK::R_Hand, 0.305f);
  SitOutPose();
  Someone->Wait(3);
  // That makes 9.9, of which the count shows the whole 9.
  EXPECT_EQ(Followers(), 9);  // 30 % of the 33 that a pose of this level is worth
}

TEST_F(RudezEveRules, DesignModeHoldsThePoseWithAllHandles) {
  Launch();
  GetIntoPlay();
  Model().LVL_DESIGN_MODE = true;
  // Far longer than a pose is left open in normal play.
  Someone->Wait(12);
  for (const BodyPartIK part : kPosedParts) EXPECT_TRUE(Model().GetHandle(part).GetObject().IsActive());
  EXPECT_TRUE(Model().IK_Canvas->IsEnabled());
}

TEST_F(RudezEveRules, TheSpaceKeyStartsThePoseAtOnce) {
  Launch();
  GetIntoPlay();
  Input::KeyDown(KeyCode::Space);
  Someone->Wait(0.5f);
  // Lets the key go before the check, so that it doesn't stay pressed.
  Input::KeyUp(KeyCode::Space);
  EXPECT_TRUE(Model().IK_Canvas->IsEnabled());
}

}  // namespace
