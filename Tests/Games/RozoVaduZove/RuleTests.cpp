/*
 * Checks the course, the dive, the restart, the camera and the jump curve. The course and the
 * curve are tested by sampling their geometry; the dive is played twice, steered and unsteered,
 * and compared.
 */
#include "Games/RozoVaduZove/RozoVaduZoveStates.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

Ref<RozoVaduZoveMainController> Rules() { return FindInScenes<RozoVaduZoveMainController>(); }

TEST_F(Match, PathsJoinSmoothlyAndEndInThePool) {
  Launch(3);
  RozoVaduZoveLevelController& course = *Rules()->LevelController;
  // Starts at 1 because the first ramp is there before NextPath is called; five more make 6.
  int count = 1;
  for (auto last = course.GetCurrentRamp(); course.NextPath(); last = course.GetCurrentRamp(), ++count) {
    // A ramp's line reaches back to -5, and there it must meet the end of the one before.
    EXPECT_LT(Distance(last->GetEndPoint(), course.GetCurrentRamp()->SamplePosition(-5)), 0.01f);
    // A distance far past the ramp's length stands for its end.
    EXPECT_LT(Angle(last->SampleTangent(1e6f), course.GetCurrentRamp()->SampleTangent(0)), 0.1f);
  }
  EXPECT_EQ(count, 6);
  EXPECT_NEAR(course.GetCurrentRamp()->GetEndPoint().y, 0, 0.01f);
  EXPECT_EQ(course.EndObject->GetTransform().GetPosition(), course.GetCurrentRamp()->GetEndPoint());
  float lowest = Infinity;
  for (const auto& ramp : course.FindAllInChildren<RozoVaduZoveRampGenerator>())
    lowest = std::min(lowest, ramp->GetMinY());
  EXPECT_NEAR(lowest, course.RampHeightOffset, 0.01f);
}

TEST_F(Match, GoodSteeringDivesDeeperAndTheScoreIsTheDepth) {
  const auto dive = [&](void (Player::*way)()) {
    Launch(2);
    GetIntoPlay();
    Someone->Tap();
    EXPECT_TRUE(PlayLevel(way) == Ending::Won);
    EXPECT_NEAR(Rules()->PlayerInstance->GetTransform().GetPosition().y, -Rules()->Score, 2);
    // The cast cuts the fraction off: a score of 12.7 is shown as 12 m.
    EXPECT_EQ(FindInScenes<RozoVaduZoveStateDive>()->DepthDisplayText->Text,
              Join(static_cast<int>(Rules()->Score), " m"));
    return Rules()->Score;
  };
  // Each dive launches the level anew, so it doesn't matter which of the two runs first.
  EXPECT_GT(dive(&Player::Win), 1.5f * dive(nullptr));
}

TEST_F(Match, ALevelLeftBeforeTheFirstTapBeginsAnew) {
  Launch();
  GetIntoPlay();
  Someone->TapButton("Pause");
  Someone->TapButton("Restart");
  GetIntoPlay();
  EXPECT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
}

TEST_F(Match, ASidewaysOffsetDoesNotCarryTheCameraAway) {
  Launch();
  GetIntoPlay();
  Rules()->CameraController->PositionOffset.x = 1;
  Someone->Wait(1);
  // After a second of frames the offset must have been applied once, not added up.
  EXPECT_FLOAT_EQ(Rules()->CameraController->CameraRootTransform->GetPosition().x, 1);
}

TEST_F(Play, AJumpThatCannotLandHasNoLength) {
  Open("Jump: { components: { RozoVaduZoveJumpCurve: {} } }");
  const auto jump = FindInScenes<RozoVaduZoveJumpCurve>();
  // Neither acceleration gives a landing; both must log an error and leave a curve that is just
  // its start point.
  for (const float acceleration : {-10.0f, 0.0f}) {
    jump->Generate(acceleration, {0, 0, 10}, {0, 5, 0}, 1);
    EXPECT_EQ(jump->SamplePosition(0), Vector3(0, 5, 0));
    EXPECT_EQ(jump->GetTotalLength(), 0);
  }
  EXPECT_EQ(Logged.Count(LogLevel::Error), 2);
}

}  // namespace
