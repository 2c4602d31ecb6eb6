/*
 * Tests steering, crashes, camera and progress of a bike ride. Begin launches a level and fills
 * Rules and Bike, so it has to come before anything that uses them. Short checks then set the
 * bike's state by hand and call its methods directly, while longer ones let Player::Win ride, or
 * nobody, through PlayLevel and judge by the ending.
 */
#include "Games/ZoroDido/ZoroDidoViews.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

struct Ride : Match {
  void Begin(int level = 1) {
    Launch(level);
    GetIntoPlay();
    Rules = FindInScenes<ZoroDidoMainController>();
    Bike = Rules->PlayerInstance;
  }
  Ref<ZoroDidoMainController> Rules;
  Ref<ZoroDidoPlayerController> Bike;
};

TEST_F(Ride, TheJoystickGivesHeadingAndThrottle) {
  Begin();
  // The throttle is the length of the stick, capped at 1: (-3, 0) gives 1 and (0, 0.5) gives 0.5.
  // A stick to the left gives heading 90, one to the right -90, and inversion swaps them.
  const struct {
    Vector2 delta;
    bool isInverted;
    float heading, throttle;
  } cases[] = {{{0, 0.5f}, false, 0, 0.5f},
               {{-3, 0}, false, 90, 1},
               {{1, 0}, false, -90, 1},
               {{1, 0}, true, 90, 1},
               {{}, false, 0, 0}};
  for (const auto& [delta, isInverted, heading, throttle] : cases) {
    Rules->InvertX = Rules->InvertY = isInverted;
    Rules->OnJoystickDeltaChanged(delta);
    // Compared as a difference of angles, so that 270 would pass for -90.
    EXPECT_NEAR(DeltaAngle(Bike->TargetAngle, heading), 0, 0.01f);
    EXPECT_FLOAT_EQ(Bike->TargetMaxSpeedModifier, throttle);
  }
  // For a bike that faces 0, the short way to 350 is 10 degrees back, hence the negative sign; the
  // turn is limited to one step's worth.
  Bike->TargetAngle = 350;
  EXPECT_FLOAT_EQ(Bike->CalculateDeltaYAngleToApply(), -Bike->RotationSpeed * 0.02f);
}

TEST_F(Ride, OnlyADeepDropCrashes) {
  Begin();
  // First a drop just under the threshold, then one just over it. The order matters, since the
  // second ends the driving.
  for (const float more : {-0.1f, 0.1f}) {
    Bike->LastGroundedHeight = Bike->MainRigidbody->GetPosition().y + Bike->FallHeightThreshold + more;
    Bike->OnGroundedChanged(true);
    EXPECT_EQ(Bike->IsDriving(), more < 0);
  }
  EXPECT_TRUE(PlayLevel(nullptr, 10) == Ending::Lost);
}

TEST_F(Ride, TheBikeFlipsOverCliffsAndNeverStandsOnItsNose) {
  Begin(2);
  float steepest = 0, flipped = 0;
  // The y of the forward vector is the sine of the pitch, so 0.7 stands for some 44 degrees. The y
  // of the up vector is -1 when the bike is upside down, so below -0.9 it has turned over almost
  // fully.
  Bike->OnTurningFactorChanged.AddListener({Bike.Get(), [&](float) {
                                              steepest =
                                                  std::max(steepest, std::abs(Bike->RootTransform->GetForward().y));
                                              flipped = std::min(flipped, Bike->SpinReference->GetUp().y);
                                            }});
  EXPECT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
  EXPECT_LT(steepest, 0.7f);
  EXPECT_LT(flipped, -0.9f);
  EXPECT_GT(FindInScenes<ZoroDidoProgressView>()->Slider->GetValue(), 0.95f);
}

TEST_F(Ride, ACrashInTheAirEndsTheLookOfFalling) {
  Begin();
  // High enough to be still falling after 0.4 seconds, so that the crash comes without a landing.
  Bike->GetTransform().Translate({0, 10, 0});
  Someone->Wait(0.4f);
  ASSERT_TRUE(Rules->FallingEffectParticles->IsEmitting());
  Bike->ProcessGameOver();
  Someone->Wait(0.5f);
  EXPECT_FALSE(Rules->FallingEffectParticles->IsEmitting());
  EXPECT_EQ(FindInScenes<ZoroDidoCameraController>()->CameraPositionTransform->GetLocalPosition().y, 0);
}

TEST_F(Ride, AfterALossTheCameraLooksAheadAgain) {
  Begin();
  // Kept from the start of the ride as the measure for both later views.
  const Vector3 view = Rules->CameraRotationTransform->GetForward();
  ASSERT_TRUE(PlayLevel(nullptr) == Ending::Lost);
  Someone->Wait(1);
  EXPECT_GT(Distance(Rules->CameraRotationTransform->GetForward(), view), 0.5f);  // it has risen over the fallen
  Let([&] { Someone->TapButton("Again"); }, 5);
  Let([&] { Someone->WaitUntil(IsInPlay); }, 10);
  EXPECT_LT(Distance(Rules->CameraRotationTransform->GetForward(), view), 0.01f);
}

TEST_F(Ride, EveryCrashComesToRest) {
  // Crashes at seventeen moments of the ride, each in a freshly launched level. Odd seconds end
  // the game directly; even ones turn the bike, to 10 degrees after 2 seconds and to 170 after 4,
  // and leave it to ride on without a player.
  for (int seconds = 1; seconds < 18; ++seconds) {
    Begin(3);
    PlayLevel(&Player::Win, seconds);
    Someone->Wait(0.05f);
    seconds % 2 ? Bike->ProcessGameOver() : Bike->SetAngle(seconds % 4 ? 10 : 170);  // or off the side
    EXPECT_TRUE(PlayLevel(nullptr, 12) == Ending::Lost) << seconds;
  }
}

TEST_F(Ride, AVideoPassesTheLostLevel) {
  Begin();
  ASSERT_TRUE(PlayLevel(nullptr) == Ending::Lost);
  Let([&] { Someone->TapButton("Skip"); }, 5);
  Let([&] { Someone->WaitUntil([] { return Player::Level() == 2 && IsInPlay(); }); }, 10);
  EXPECT_EQ(Player::Level(), 2);
  // The level reached by skipping must be playable to the end, not merely shown.
  EXPECT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
}

}  // namespace
