/*
 * Drives the robot on the desk and checks its tools, joints and wires. Most tests launch a level,
 * wait in DriveUp until the arm can be steered, and then compare the place of the tip before and
 * after a drag, a tool change or a pause. Tool changes are asked for through the hand switch and
 * take 1.5 s, so the waits around them decide which phase is seen. The last test needs no level
 * and turns a joint from scene text.
 */
#include "Games/DodeZozozaRaved/DodeZozozaRavedDesk.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/SceneEvents.h"

using namespace engine;

namespace {

struct DodeZozozaRavedRules : Match {
  // Being in play is not enough: the arm answers the stick only after the drive up, so a drag made
  // earlier would prove nothing.
  void DriveUp() {
    GetIntoPlay();
    Someone->Wait(3.2f);
  }
  static DodeZozozaRavedRobotController& Robot() { return *FindInScenes<DodeZozozaRavedRobotController>(); }
  static Vector3 Tip() { return FindObject("Tip")->GetTransform().GetPosition(); }
};

TEST_F(DodeZozozaRavedRules, AListedWireThatIsMissingIsSkipped) {
  Someone->MeantErrors = {"has no wire \"Green\""};
  Launch(2);
  GetIntoPlay();
  const auto level = LevelManager::Instance->GetLevelData<LevelDataTemplateSerializable>()->Template;
  // The wire is taken out of the level's template, not out of the bomb on the desk. That is why
  // the round is ended and begun again: only a new bomb is made without it.
  Destroy(&level->FindInChildren<DodeZozozaRavedBombController>(true)->GetWireAtIDToCutIndex(0)->GetObject());
  Someone->Wait(0.1f);
  GameplayManager::Instance->GameOver();
  GetIntoPlay();
  Someone->Frame();
  EXPECT_TRUE(
      std::ranges::any_of(Logged.Lines, [](const auto& line) { return line.text.ends_with("\"Green\" to cut"); }));
  const auto rings = FindAllInScenes<DodeZozozaRavedWireColorCodedRingController>();
  // Two wires were listed, and the missing one must not leave a ring behind.
  ASSERT_EQ(rings.size(), 1u);
  EXPECT_EQ(rings[0]->GetID(), "Yellow");
  const auto wire = FindInScenes<DodeZozozaRavedBombController>()->GetWireAtIDToCutIndex(1);
  wire->Cut();
  EXPECT_FALSE(wire->IsCut()) << "below its cover";
  wire->Activate();
  wire->Cut();
  // Yellow is the only listed wire left, so cutting it must win although Green never was cut.
  EXPECT_TRUE(GameplayManager::Instance->IsGameWon());
}

TEST_F(DodeZozozaRavedRules, AnUnknownToolIsRefused) {
  Someone->MeantErrors = {"has no tool"};
  Launch();
  DriveUp();
  const auto button = FindObject("Gripper Button")->Find<DodeZozozaRavedHandSwitchButtonController>();
  button->OnPressed.Invoke("Hammer");
  // A refused tool must not start a change, or the robot would be stuck waiting for a hand that
  // does not exist.
  EXPECT_TRUE(Robot().GetCurrentState() == DodeZozozaRavedRobotController::StateType::Arm);
  EXPECT_TRUE(button->IsActive());
}

TEST_F(DodeZozozaRavedRules, LeavingDuringAToolChangeFreesTheStick) {
  Launch();
  DriveUp();
  Robot().GetHandSwitchController()->SetHandTypeID("Cutter");
  const auto stick = FindInScenes<GameplayBehaviourInputManagerJoystick>();
  // The change has locked the stick. Taking the level down in the middle must unlock it, since the
  // change will never reach its end.
  ASSERT_FALSE(stick->CanUseInput);
  GameplayManager::Instance->Unsetup(true);
  EXPECT_TRUE(stick->CanUseInput);
}

TEST_F(DodeZozozaRavedRules, TheArmStaysWhereItWasLeftAlsoOverAToolChange) {
  Launch();
  DriveUp();
  const Vector3 start = Tip();
  // The finger goes left by 0.2 and up by 0.1, and the tip has to follow in both directions.
  Someone->Drag({0.5f, 0.4f}, {0.3f, 0.5f}, 0.6f);
  const Vector3 left = Tip();
  EXPECT_LT(left.x, start.x - 0.1f);
  EXPECT_GT(left.y, start.y + 0.1f);
  Someone->Wait(0.2f);
  // Lifting the finger after a drag hands the stick to the next joint.
  EXPECT_EQ(Robot().GetCurrentlyControlledJointIndex(), 1);
  Robot().GetHandSwitchController()->SetHandTypeID("Cutter");
  Someone->Wait(2);
  EXPECT_TRUE(FindObject("Cutter"));
  EXPECT_LT(Distance(Tip(), left), 0.03f);
}

TEST_F(DodeZozozaRavedRules, AFingerOnAToolButtonPassesNoJointOn) {
  Launch();
  DriveUp();
  const Vector3 start = Tip();
  for (const char* tool : {"Gripper", "Cutter"}) {  // the first is mounted, and changing to the other takes 1.5 s
    // Two seconds outlast the change, so the finger is lifted when the arm is free again. Even
    // then the lift must not count as one that passes the joint on.
    Someone->Hold(Player::OnScreen(*FindObject(Join(tool, " Button"))), 2);
    Someone->Wait(0.1f);
    EXPECT_EQ(Robot().GetCurrentlyControlledJointIndex(), 0) << tool;
  }
  EXPECT_TRUE(FindObject("Cutter"));
  // The arm, joint 0, must still be the one that follows the stick.
  Someone->Drag({0.5f, 0.4f}, {0.3f, 0.5f}, 0.6f);
  EXPECT_LT(Tip().x, start.x - 0.1f);
}

TEST_F(DodeZozozaRavedRules, AFingerThatRestedOnAToolButtonSteersInTheNextLevel) {
  Launch();
  DriveUp();
  // This finger is never lifted: it stays down through the reset, and what it began on a button
  // must be forgotten by the next level.
  Someone->Down(Player::OnScreen(*FindObject("Gripper Button")));
  Someone->Wait(0.1f);
  GameplayManager::Instance->DoResetLevelKeepScore();
  Someone->WaitUntil(IsInPlay);
  Someone->Wait(3.2f);
  const Vector3 start = Tip();
  Someone->MoveTo({0.3f, 0.5f}, 0.6f);
  EXPECT_GT(Distance(Tip(), start), 0.1f);
}

TEST_F(DodeZozozaRavedRules, ABoomLiftsForAToolChangeAndComesBack) {
  Launch(4);
  DriveUp();
  Someone->Drag({0.5f, 0.4f}, {0.45f, 0.42f}, 0.3f);
  const Vector3 left = Tip();
  Robot().GetHandSwitchController()->SetHandTypeID("Driver");
  // After 0.5 s the change is still under way and the boom is up; at 1.5 s it is over and the tip
  // must be back.
  Someone->Wait(0.5f);
  EXPECT_GT(Tip().y, left.y + 0.5f);
  Someone->Wait(1);
  EXPECT_LT(Distance(Tip(), left), 0.01f);
}

TEST_F(DodeZozozaRavedRules, APauseLeavesTheBoomWhereTheStickPutIt) {
  Launch(4);
  DriveUp();
  Someone->Down({0.5f, 0.5f});
  Someone->MoveTo({0.62f, 0.53f}, 0.5f);
  const Vector3 left = Tip();
  GameplayManager::Instance->Pause();
  // The finger leaves during the pause, so the next touch begins a new drag. A move of only 0.005
  // must then shift the tip a little and not throw it back to where the boom started.
  Someone->Up();
  Someone->Wait(0.1f);
  GameplayManager::Instance->Resume();
  Someone->Down({0.5f, 0.5f});
  Someone->Wait(0.1f);
  Someone->MoveTo({0.505f, 0.503f}, 0.1f);
  EXPECT_LT(Distance(Tip(), left), 0.1f);
}

TEST_F(DodeZozozaRavedRules, AScrewdriverThatWasPutAwayForgetsItsScrew) {
  Launch(2);
  DriveUp();
  const auto hands = Robot().GetHandSwitchController();
  const auto driver = Cast<DodeZozozaRavedJointScrew>(hands->GetJointByID("Driver"));
  const auto screw = FindInScenes<DodeZozozaRavedBombScrewController>();
  hands->SetHandTypeID("Driver");
  Someone->Wait(1.5f);
  // The contact is reported by hand, so the driver holds the screw without having been steered to
  // it.
  driver->OnTriggerEnter(*screw->Find<Collider>());
  for (const char* tool : {"Cutter", "Driver"}) {
    hands->SetHandTypeID(tool);
    Someone->Wait(1.5f);
  }
  // Two seconds or so of turning would undo a held screw, but the driver was put away and mounted
  // again without touching one.
  for (int i = 0; i < 120; ++i) driver->UpdateToJoystickDelta({0, 1});
  EXPECT_FALSE(screw->IsUnscrewed());
}

TEST_F(Play, DesignersTurnAJoint) {
  Open(R"(
Wrist:
  components:
    DodeZozozaRavedJointRotation: { _rotationYAxisXInput: ., _rotationXAxisYInput: Pitch }
    SceneEventBoolEffect:
      OnTrue: { call: RotateToCustomRotations, with: [10, 20, 0.5, { linear: [0, 0, 1, 1] }] }
      OnFalse: { call: RotateToCachedRotations, with: [0, 1] }
  children: { Pitch: {} }
)");
  const auto angles = [] {
    return Vector2(FindObject("Pitch")->GetTransform().GetLocalEuler().x,
                   FindObject("Wrist")->GetTransform().GetEuler().y);
  };
  FindInScenes<SceneEventBoolEffect>()->Trigger(true);
  Seconds(1);
  // The first angle goes to Pitch about x and the second to the Wrist about y, each over 0.5 s.
  EXPECT_LT(Distance(angles(), Vector2(10, 20)), 0.01f);
  FindInScenes<SceneEventBoolEffect>()->Trigger(false);
  // A duration of 0 must turn the joint back at once, so no time passes before this check.
  EXPECT_LT(Distance(angles(), Vector2(0, 0)), 0.01f);
}

}  // namespace
