/*
 * Checks steering, jumps, the dolphin's states and the kite line. HoldStick drives the kite
 * through real touches, while other tests raise the rider's events or the game's ending directly
 * and look at the state that follows. Rider and Kite search the scene at each call, so they follow
 * a level change.
 */
#include "Engine/Rendering/LineRenderer.h"
#include "Games/ZeveZuv/ZeveZuvDolphin.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

class ZeveZuv : public Match {
 protected:
  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
  }
  void HoldStick(const Vector2& stick, float seconds) {
    Someone->Down();
    Someone->Frame();
    Someone->Push(stick);
    // The finger stays down on return, so a test can end the level in the middle of a hold.
    Someone->Wait(seconds);
  }
  static ZeveZuvPlayerController& Rider() { return *FindInScenes<ZeveZuvPlayerController>(); }
  static ZeveZuvKiteController& Kite() { return *Rider().KiteController; }
  static float KiteX() { return Kite().KiteTransform->GetLocalPosition().x; }
};

TEST_F(ZeveZuv, AKiteBeyondItsDistanceComesDownToTheRidersHeight) {
  Begin(3);
  // With the distance cut to 0.5, a kite more than 3 units to the side is well beyond it and has
  // no height left above the rider.
  Kite().InitialPlayerKiteXYDistance = 0.5f;
  HoldStick({1, 0.1f}, 0.1f);
  EXPECT_GT(KiteX(), 3);
  EXPECT_NEAR(Kite().KiteTransform->GetPosition().y, Rider().PlayerTransform->GetPosition().y, 0.001f);
}

TEST_F(ZeveZuv, TheRiderFollowsTheKiteToTheEdge) {
  Begin(2);
  HoldStick({1, 0}, 1.5f);
  EXPECT_EQ(KiteX(), Kite().OffsetRange.x);
  EXPECT_NEAR(Rider().PlayerTransform->GetPosition().x, Rider().OffsetRangeX, 0.001f);
}

TEST_F(ZeveZuv, AStickHeldAtALevelsEndDoesNotSteerTheNext) {
  Begin(2);
  HoldStick({1, 0.1f}, 0.2f);
  // The level ends under a held stick, and the finger lifts only afterwards. The next level must
  // start with the kite at 0 and stay there.
  GameplayManager::Instance->GameOver();
  Someone->Up();
  GetIntoPlay();
  Someone->Wait(0.5f);
  EXPECT_EQ(KiteX(), 0);
}

TEST_F(ZeveZuv, ARampIsClimbedAndLeftInOneJump) {
  Begin(1);
  int landings = 0;
  float foot = Infinity, leftAt = 0, landedAt = 0;
  for (const auto& ramp : FindAllInScenes<ZeveZuvRamp>())
    foot = std::min(foot, ramp->RampStartTransform->GetPosition().z);
  const auto body = Rider().Find<Rigidbody>();
  Rider().OnExitWater.AddListener([&] { leftAt = body->GetPosition().z; });
  // Counting the landings catches a rider who touches the water more than once, for instance
  // between climbing and jumping.
  Rider().OnEnterWater.AddListener([&] { ++landings, landedAt = body->GetPosition().z; });
  PlayLevel(&Player::Win, 14);
  EXPECT_EQ(landings, 1);
  // The rider leaves the water mode 4 units past the foot of the nearest ramp and lands one
  // RampJumpLength later, back at a height of exactly 0.
  EXPECT_NEAR(leftAt, foot + 4, 0.4f);
  EXPECT_NEAR(landedAt, foot + 4 + Rider().RampJumpLength, 0.2f);
  EXPECT_EQ(body->GetPosition().y, 0);
}

TEST_F(ZeveZuv, TheDolphinsJumpCutsASpinShortAndIsNotCutItself) {
  using enum ZeveZuvDolphin::DolphinStateType;
  Begin(1);
  // A rider who stands still meets no coins or ramps, so the events raised here are the only ones.
  Rider().CanMove = false;
  ZeveZuvDolphin& dolphin = *FindInScenes<ZeveZuvDolphin>();
  Rider().OnPickup.Invoke();
  EXPECT_EQ(dolphin.CurrentState, Spin);
  Rider().OnJumpStart.Invoke();
  Someone->Wait(1);  // longer than a spin
  // By now the first spin would have run out. The second round shows that the jump again replaces
  // a fresh spin, and that it ends in Swim.
  Rider().OnPickup.Invoke();
  Rider().OnJumpStart.Invoke();
  EXPECT_EQ(dolphin.CurrentState, Jump);
  Someone->Wait(0.5f);
  EXPECT_EQ(dolphin.CurrentState, Swim);
}

TEST_F(ZeveZuv, ALineCanCountFromItsOwnPlaceAndGoesWithItsController) {
  Begin(1);
  Rider().CanMove = false;
  ZeveZuvLineRendererController& line = *FindInScenes<ZeveZuvLineRendererController>();
  line.UseWorldSpaceTransformValues = false;
  line.MyTransform->SetPosition({1, 2, 3});
  Someone->Wait(0.2f);
  // In its own space the line must give the end point less the controller's place, here (1, 2, 3).
  EXPECT_LT(Distance(line.LR->GetPoint(1), line.EndPoint->GetPosition() - Vector3(1, 2, 3)), 0.01f);
  GameplayManager::Instance->GameWon();
  EXPECT_FALSE(line.LR->IsEnabled());
  EXPECT_EQ(line.LR->GetPoint(1), Vector3::Zero);
}

}  // namespace
