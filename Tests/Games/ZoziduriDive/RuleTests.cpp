/*
 * Checks the desk and the rooms it watches: patrol routes, trap and camera buttons, the alarm of a
 * room and the ways to turn the camera. Begin has to come first in a test, since Button and the
 * searches look for objects of the running level. Some tests press a button directly; those about
 * the camera and the stick go through Someone's touches, as the input itself is in question there.
 */
#include "Games/ZoziduriDive/ZoziduriDiveDesk.h"
#include "Games/ZoziduriDive/ZoziduriDiveEnemies.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct ZoziduriDiveRules : Match {
  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
  }
  static ZoziduriDiveButtonController& Button(const std::string& name) {
    return *FindObject(name)->Find<ZoziduriDiveButtonController>();
  }
};

TEST_F(ZoziduriDiveRules, AToAndFroRouteOfOnePointStaysThere) {
  Someone->MeantErrors = {"Empty patrolling list"};
  Begin(1);
  const auto thief = FindInScenes<ZoziduriDivePatrollingMovementController>();
  for (const char* point : {"Route/Left", "Route/Right"})
    Destroy(&thief->GetTransform().GetParent()->FindChild(point)->GetObject());
  // The route is gathered when the component is enabled, so it is off while both points go and on
  // again once they are gone; only then does it count the single point left.
  thief->SetEnabled(false);
  Someone->Wait(0.1f);
  Someone->MeantErrors.push_back("a point without a place");
  thief->SetEnabled(true);
  ASSERT_EQ(thief->GetPatrollingDataCount(), 1);
  const Vector3 place = thief->RootTransform->GetPosition();
  Someone->Wait(4);
  EXPECT_LT(Distance(thief->RootTransform->GetPosition(), place), 0.001f);
}

TEST_F(ZoziduriDiveRules, TrapButtonsAreSortedAndFollowTheWatchedRoom) {
  Begin(3);
  std::string row;
  for (int i = 1; i <= 4; ++i) row += Button(Join("Trap Button ", i)).GetID() + " ";
  EXPECT_EQ(row, "Laser Mine Trapdoor Turret ");
  auto& laser = Button("Trap Button 1");
  laser.Press();
  // One button object serves both rooms: it comes up when room 2 is watched, is down again back in
  // room 1 while that laser runs, and rises by itself within two seconds.
  Button("Camera Button 2").Press();
  EXPECT_FALSE(laser.IsPressed());
  Button("Camera Button 1").Press();
  EXPECT_TRUE(laser.IsPressed()) << "it still runs";
  Someone->Wait(2);
  EXPECT_FALSE(laser.IsPressed());
}

TEST_F(ZoziduriDiveRules, AButtonWithoutATrapInTheRoomStaysDownUntilAnotherIsWatched) {
  Begin(3);
  auto& mine = Button("Trap Button 2");
  mine.Press();
  // A running trap lets its button up when it ends, as the laser does; here none runs, so five
  // seconds pass without a change.
  Someone->Wait(5);
  EXPECT_TRUE(mine.IsPressed());
  Button("Camera Button 2").Press();
  EXPECT_FALSE(mine.IsPressed());
}

TEST_F(ZoziduriDiveRules, OneThiefClearsTheThreatOfARoomThatHoldsAnother) {
  Begin(3);
  const auto room = FindInScenes<ZoziduriDiveLevelController>()->GetRoomAtIndex(0);
  const auto thieves = room->FindAllInChildren<ZoziduriDiveCharacterController>();
  for (const auto& thief : thieves) thief->SetRoomThreatActive(true);
  ASSERT_TRUE(room->IsThreatActive());
  // The room keeps one flag, not a count of thieves: all of them set it, and the second alone
  // clears it.
  thieves.at(1)->SetRoomThreatActive(false);
  EXPECT_FALSE(room->IsThreatActive());
}

TEST_F(ZoziduriDiveRules, SpareButtonsAreHiddenAndThreatenedRoomsBlink) {
  Begin(1);
  Someone->Wait(3);
  EXPECT_FALSE(FindObject("Camera Button 3"));
  EXPECT_FALSE(FindObject("Trap Button 3"));
  EXPECT_TRUE(Button("Camera Button 2").GetTransform().FindChild("Alarm")->GetObject().IsActive());
  Button("Camera Button 2").Press();
  EXPECT_FALSE(Button("Camera Button 2").GetTransform().FindChild("Alarm")->GetObject().IsActive());
}

TEST_F(ZoziduriDiveRules, EachLevelHasItsWayToTurnTheCamera) {
  const struct {
    int level;
    bool byDrag, byStick;
  } cases[] = {{1, false, false}, {2, true, true}, {3, false, true}};
  for (const auto& [level, byDrag, byStick] : cases) {
    Begin(level);
    const auto turnsFrom = [&](const Vector2& place) {
      const auto camera = FindInScenes<ZoziduriDiveCameraController>();
      camera->ResetRotation();
      Someone->Drag(place, place - Vector2(0.1f, 0));
      // DeltaAngle gives the signed turn, so a yaw of 350 reads as -10 and counts as turned, while
      // a camera left at 0 does not.
      return DeltaAngle(0, camera->GetTransform().GetLocalEuler().y) < -1;
    };
    EXPECT_EQ(turnsFrom({0.5f, 0.6f}), byDrag) << "level " << level;
    EXPECT_EQ(turnsFrom(Player::OnScreen(FindObject("Desk Stick")->GetTransform().GetPosition())), byStick)
        << "level " << level;
  }
}

TEST_F(ZoziduriDiveRules, AStickThatIsLetGoStandsUpright) {
  Begin(3);
  const auto stick = FindInScenes<ZoziduriDiveJoystickController>();
  const Quaternion upright = stick->GetTransform().GetLocalRotation();
  const Vector2 place = Player::OnScreen(FindObject("Desk Stick")->GetTransform().GetPosition());
  Someone->Drag(place, place + Vector2(0.1f, 0));
  Someone->Wait(1);
  EXPECT_LT(Angle(stick->GetTransform().GetLocalRotation(), upright), 1);
}

TEST_F(ZoziduriDiveRules, AStickThatAPauseTookTurnsNothingAtTheNextDrag) {
  Begin(3);
  Someone->Down(Player::OnScreen(FindObject("Desk Stick")->GetTransform().GetPosition()));
  Someone->Wait(0.1f);
  // The finger lifts during the pause. The later drag starts away from the stick, which on level 3
  // turns nothing by itself, so a turn found there would come from a stick still held.
  GameplayManager::Instance->Pause();
  Someone->Up();
  Someone->Wait(0.1f);
  GameplayManager::Instance->Resume();
  const auto camera = FindInScenes<ZoziduriDiveCameraController>();
  camera->ResetRotation();
  Someone->Drag({0.5f, 0.6f}, {0.4f, 0.6f});
  EXPECT_NEAR(DeltaAngle(0, camera->GetTransform().GetLocalEuler().y), 0, 0.01f);
}

}  // namespace
