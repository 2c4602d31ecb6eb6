/*
 * Checks the rules of the bending stack: how a level line is read, when pieces fall off, what
 * steps and balls do, and what the gauges and the tutorial show. Some tests set the bend or the
 * level's elements directly and look at the result at once, others move the finger of Someone and
 * let time pass. Tests that change the elements have to call SpawnLevel afterwards, as the track
 * in play was made from the old ones.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/Rizora/LimberMainController.h"
#include "Games/Rizora/LimberStack.h"
#include "Games/Rizora/LimberTrackObjects.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Score.h"

using namespace engine;

namespace {

// Begin has to come first in a test, since the controller it returns is looked up in the level
// that it launches.
struct BendingStack : Match {
  LimberPlayerController& Begin(int level = 1) {
    Launch(level);
    GetIntoPlay();
    return *FindInScenes<LimberPlayerController>();
  }
};

TEST_F(Play, ALevelLineIsReadWholeOrNotAtAll) {
  using enum LevelDataSerializable_Limber::LimberLevelElementType;
  const auto level = Make<LevelDataSO_Limber>();
  // Each entry of the line takes 7 units, an empty "_" too: x_30 is the third, so it stands at 2 *
  // 7 = 14 with a bend of 0.3, and s, the eighth, at 7 * 7 = 49.
  const std::vector expected{std::tuple(14.f, Obstacle, 0.3f), {21, Pickup, 0.2f},
                             {28, ObstacleCoins, 0.45f},       {35, Ball, 0.2f},
                             {42, ObstacleBendBack, 1.f},      {49, Step, 0.2f}};
  // The good line must come first. The broken ones are read into the same object and have to leave
  // its elements as they were.
  for (const char* text : {"_;_;x_30;p;oc_45;b;op_100;s", "p;;b", "p;", "o_", "o30"}) {
    level->GenerationText = text;
    level->FillData();
    // The const of expected has to go, or nothing could be added to the list.
    std::remove_const_t<decltype(expected)> read;
    for (const auto& one : level->LevelDataSerializable.LevelElements)
      read.emplace_back(one.Distance, one.Type, one.BendRequired);
    EXPECT_TRUE(read == expected) << text;
  }
}

// The component is given a renderer but no materials to choose from, so the red set in the scene
// must stay.
TEST_F(Play, AnEmptyListOfMaterialsChangesNothing) {
  Open(
      "Thing: { components: { MeshRenderer: { Materials: { _Color: red } }, LimberRandomMaterial: { _renderers: [.] } "
      "} }");
  EXPECT_EQ(FindInScenes<Renderer>()->GetSharedMaterial()->GetColor(), Color::Red);
}

TEST_F(BendingStack, TheGoalGoesWithItsLevelAndNeedsNoElements) {
  LimberPlayerController& stack = Begin();
  LevelManager::Instance->GetLevelData<LevelDataSerializable_Limber>()->LevelElements.clear();
  const auto level = FindInScenes<LimberLevelController>();
  // A Ref turns false when its object is destroyed, so this one, taken before the respawn, tells
  // the old goal from the new one of the same name.
  const Ref<SceneObject> oldGoal = FindObject("Goal");
  ASSERT_TRUE(oldGoal);
  level->SpawnLevel(&stack);
  PlayLevel(nullptr, 0.1f);
  EXPECT_FALSE(oldGoal);
  EXPECT_EQ(FindObject("Goal")->GetTransform().GetPosition().x, 18);
}

// A lean of 0.8 to one side keeps all three pieces, and 0.81 to the other drops them all. The
// camera is then placed for a stack of none, and must still come to rest at a plain distance of
// -5.
TEST_F(BendingStack, FallsPastItsLimitAndTheCameraBearsThat) {
  LimberPlayerController& stack = Begin();
  stack.SetBendAmount(-0.8f);
  EXPECT_EQ(stack.GetStackCount(), 3);
  stack.SetBendAmount(0.81f);
  EXPECT_EQ(stack.GetStackCount(), 0);
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
  FindInScenes<LimberMainController>()->RefreshCameraPosition(true);
  EXPECT_EQ(CameraManager::Instance->CameraTransform->GetLocalPosition().z, -5);
}

// The height is asked for while the stack is not yet bent, then compared with the real one at that
// bend. The last check asks for the opposite lean while the stack is bent at 0.6, so neither the
// side nor the present bend may change the answer.
TEST_F(BendingStack, ABarsHeightIsWhatTheStackReachesHoweverItLeansJustThen) {
  LimberPlayerController& stack = Begin();
  const float promised = stack.GetBendHeight(0.6f, -1);
  stack.SetBendAmount(0.6f);
  EXPECT_NEAR(stack.GetHeightTotal(), promised, 0.001f);
  EXPECT_FLOAT_EQ(stack.GetBendHeight(-0.6f, -1), promised);
}

TEST_F(BendingStack, AStepTakesTheBottomPieceAndTheRestRunOverIt) {
  LimberPlayerController& stack = Begin();
  auto& elements = LevelManager::Instance->GetLevelData<LevelDataSerializable_Limber>()->LevelElements;
  elements = {{4, LevelDataSerializable_Limber::LimberLevelElementType::Step}};
  FindInScenes<LimberLevelController>()->SpawnLevel(&stack);
  PlayLevel(nullptr, 1.2f);
  EXPECT_NEAR(stack.GetPosition().y, 1, 0.1f);
  PlayLevel(nullptr, 1.5f);
  EXPECT_NEAR(stack.GetPosition().y, 0, 0.1f);
  EXPECT_EQ(stack.GetStackCount(), 2);
}

TEST_F(BendingStack, EachHeadedBallMultipliesTheScoreAtTheGoal) {
  Begin();
  const auto main = FindInScenes<LimberMainController>();
  std::vector<int> scores;  // from the last one of the run on
  ScoreManager::Instance->OnCurrentScoreChanged.AddListener([&](int score) {
    // Clearing before each push during Core leaves just the last score of the run in front. The
    // two balls follow it, so a list might read 10, 20, 60.
    if (main->GetCurrentState() == LimberMainController::State::Core) scores.clear();
    scores.push_back(score);
  });
  ASSERT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
  ASSERT_EQ(scores.size(), 3u);
  for (const int i : {1, 2}) EXPECT_TRUE(scores[i] == scores[i - 1] * 2 || scores[i] == scores[i - 1] * 3);
}

TEST_F(BendingStack, TheUprightGaugeShowsTheBendUntilTheGoal) {
  const LimberPlayerController& stack = Begin();
  Someone->Down();
  // A thumb 0.2 of the screen to the left makes a bend of 0.4, which puts the marker at -280 * 0.4
  // = -112.
  Someone->MoveTo(Player::kThumb - Vector2(0.2f, 0), 0.3f);
  Someone->Wait(1);
  EXPECT_NEAR(stack.GetBendAmount(), 0.4f, 0.02f);
  EXPECT_NEAR(FindObject("Marker")->Find<Rectangle>()->GetPosition().y, -280 * stack.GetBendAmount(), 1);
  EXPECT_NEAR(FindObject("Too Much")->Find<Image>()->FillAmount, 1 - stack.FallOverBend, 0.001f);
  Someone->Up();
  PlayLevel(&Player::Win, 22);
  EXPECT_FALSE(FindObject("Ducking Gauge")->Find<Canvas>()->IsEnabled());
  EXPECT_TRUE(FindObject("Balance Gauge")->Find<Canvas>()->IsEnabled());
}

// As when a second finger presses the buttons.
TEST_F(BendingStack, AFingerThatSlidesInAPauseGoesOnFromTheSameBend) {
  const LimberPlayerController& stack = Begin();
  Someone->Down();
  Someone->MoveTo(Player::kThumb - Vector2(0.2f, 0), 0.3f);
  GameLogic::Instance->ChangeState<GameStatePaused>();
  // If this slide counted, the bend would be 0.45 * 2 = 0.9, enough to drop the stack. It has to
  // be 0.4 still when play goes on.
  Someone->MoveTo(Player::kThumb - Vector2(0.45f, 0), 0.3f);
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  Someone->Wait(0.2f);
  EXPECT_NEAR(stack.GetBendAmount(), 0.4f, 0.02f);
}

TEST_F(BendingStack, TheTutorialsHandPressesForHalfOfEachSecond) {
  Begin();
  int pressed = 0;
  // At 60 frames a second this covers three whole seconds, so it makes no difference where in its
  // cycle the hand starts.
  for (int frame = 0; frame < 180; ++frame, Someone->Frame())
    pressed += FindObject("Pressing Hand")->Find<Image>()->IsEnabled();
  EXPECT_NEAR(pressed, 90, 6);
}

}  // namespace
