/*
 * Checks how slow motion begins, ends and outlasts a pause, and what tacklers, pitchers and
 * ragdolls do around it. Tests reach it either by running until time slows, through
 * ReachSlowMotion, or by calling EnterAttackZone and ExitSlowMo on a carrier that stands still.
 * ExpectPace then tells whether time and physics agree on the pace.
 */
#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Input.h"
#include "Games/VavododOzuvuz/VavododOzuvuz_IKcontroller.h"
#include "Games/VavododOzuvuz/VavododOzuvuz_Opponents.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

class VavododOzuvuz : public Match {
 protected:
  void Begin(int level = 1) {
    Launch(level);
    GetIntoPlay();
  }
  void ReachSlowMotion() {
    Begin();
    Let([&] { Someone->WaitUntil([] { return Time::Scale < 1; }); }, 10);
    Someone->Wait(0.2f);
  }
  static VavododOzuvuz_IKcontroller& Carrier() { return *FindInScenes<VavododOzuvuz_IKcontroller>(); }
  static void ExpectPace(float scale) {
    EXPECT_FLOAT_EQ(Time::Scale, scale);
    // The physics step shrinks with time, to 0.002 at a scale of 0.1, so slow motion has as many
    // steps per real second as full speed.
    EXPECT_FLOAT_EQ(Time::PhysicsStep, 0.02f * scale);
  }
};

TEST_F(VavododOzuvuz, ALaneThatIsTouchedDuringTheExitLeadsToNoSecondExit) {
  Begin();
  // A carrier without speed does not run into lanes of its own accord, so the calls below are the
  // ones that count.
  Carrier().PlayerCurrentSpeed = 0;
  Carrier().EnterAttackZone();
  Someone->Wait(0.5f);
  ExpectPace(0.1f);
  Carrier().ExitSlowMo();
  Someone->Wait(0.5f);
  // This falls into the exit that began half a second ago, which must still run to its end.
  Carrier().EnterAttackZone();
  Someone->Wait(2);
  ExpectPace(1);
  // Leaves the lane touched during the exit. Time already runs at full pace and must stay there.
  Carrier().ExitSlowMo();
  Someone->Wait(1.5f);
  ExpectPace(1);
  EXPECT_FALSE(Carrier().SpeedEffect->IsEmitting());
}

TEST_F(VavododOzuvuz, ALaneThatIsLeftDuringTheExitDoesNotEndTheNextAttack) {
  Begin();
  Carrier().PlayerCurrentSpeed = 0;
  // The second lane is entered right after the first is left, so two exits are begun within about
  // half a second.
  for (int lane = 0; lane < 2; ++lane) {
    Carrier().EnterAttackZone();
    Someone->Wait(0.5f);
    Carrier().ExitSlowMo();
  }
  Someone->Wait(0.75f);
  // Comes while an earlier exit may still be under way. A second later time must still be slow, so
  // no leftover exit may have reset it.
  Carrier().EnterAttackZone();
  Someone->Wait(1);
  ExpectPace(0.1f);
}

TEST_F(VavododOzuvuz, APauseNeitherEndsSlowMotionNorIsEndedByIt) {
  ReachSlowMotion();
  // The exit is begun just before the pause. It may not set time going while paused, and shortly
  // after resuming the pace is still 0.1, so the pause did not use up its delay.
  Carrier().ExitSlowMo();
  Someone->TapButton("Pause");
  Someone->Wait(3);
  EXPECT_EQ(Time::Scale, 0);
  Someone->TapButton("Resume");
  Someone->Wait(0.1f);
  ExpectPace(0.1f);
}

TEST_F(VavododOzuvuz, ALaneThatIsHiddenLetsTheCarrierGo) {
  ReachSlowMotion();
  // The lane vanishes while the carrier is in it, without his walking out, and yet the count of
  // rays must come down to zero.
  FindInScenes<VavododOzuvuz_Ray>()->GetObject().SetActive(false);
  Someone->Wait(1.2f);
  EXPECT_EQ(Carrier().RaysOnPlayer, 0);
  ExpectPace(1);
}

TEST_F(VavododOzuvuz, HandsMeetButDoNotCross) {
  ReachSlowMotion();
  // Aims far beyond both limits: sideways the left hand stops at the right one, and upwards at the
  // bounds of the arms.
  Someone->Drag(Player::OnScreen(Carrier().L_Hand_IK->GetObject()), {0.99f, 0.99f});
  EXPECT_NEAR(Carrier().L_Hand_IK_transform->GetPosition().x, Carrier().R_Hand_IK_transform->GetPosition().x, 0.001f);
  EXPECT_NEAR(Carrier().L_Hand_IK_transform->GetPosition().y, Carrier().Arms_Bounds.MaxY, 0.001f);
}

TEST_F(VavododOzuvuz, ARagdollOfFewBodiesIsLaunchedToo) {
  Begin();
  // The launch must manage with two bodies, and the last of them must get the speed too.
  Carrier().Ragdoll->RagdollRigidbodies.resize(2);
  Carrier().Die();
  EXPECT_EQ(Carrier().Ragdoll->RagdollRigidbodies[1]->GetVelocity().z, Carrier().PlayerCurrentSpeed);
}

TEST_F(VavododOzuvuz, SpringboardsLiftTacklersAndPitchersThrow) {
  Begin(3);
  PlayLevel(&Player::Win);
  EXPECT_TRUE(std::ranges::any_of(FindAllInScenes<VavododOzuvuz_Enemy>(),
                                  [](const auto& tackler) { return tackler->GetTransform().GetPosition().y > 0.5f; }));
  const auto pitcher = FindInScenes<VavododOzuvuz_BaseballBall>();
  EXPECT_GT(Distance(pitcher->Ball->GetPosition(), pitcher->GetTransform().GetPosition()), 20);
}

TEST_F(VavododOzuvuz, AFallenTacklerTacklesNobody) {
  Begin();
  const auto tackler = FindInScenes<VavododOzuvuz_Enemy>();
  // Fells the tackler directly, then reports a touch with the player by hand, which would
  // otherwise be a tackle.
  tackler->Ragdoll->Die({});
  tackler->OnTriggerEnter(*FindObjectWithTag("Player")->Find<Collider>());
  EXPECT_TRUE(IsInPlay());
}

TEST_F(VavododOzuvuz, TheSpaceKeyStopsTimeAndGivesSlowMotionBack) {
  ReachSlowMotion();
  // The first press stops time, and the second brings back 0.1, not full speed.
  for (const float scale : {0.f, 0.1f}) {
    Input::KeyDown(KeyCode::Space);
    // A frame passes between press and release, so that the game sees both.
    Someone->Frame();
    Input::KeyUp(KeyCode::Space);
    Someone->Frame();
    EXPECT_FLOAT_EQ(Time::Scale, scale);
  }
}

}  // namespace
