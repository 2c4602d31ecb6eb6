/*
 * Checks which touches count as play and how a drag is measured. The screen has a panel over its
 * lower 600 pixels, so a touch at height 700 is on the level and one at 500 is on the interface.
 * PauseFor and Hear write what the pointer reports frame by frame into one string.
 */
#include "Tests/Core/Game.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

namespace {

// A level is being played; a panel of the interface lies over the screen's lower half.
struct PrimaryPointerTest : Game {
  PrimaryPointerTest() {
    OpenGame("", "", R"(
Interface:
  components: { Canvas: { ReferenceSize: [0, 0] } }
  children: { Panel: { components: { Rectangle: { Anchor: BottomLeft, Size: [720, 600] }, Image: {} } } }
)");
    GameplayManager::Instance->GoToSetup();
    Frames(1);
  }
  void PauseFor(const std::function<void()>& act) {
    GameLogic::Instance->ChangeState<GameStatePaused>();
    act();
    Frames(1);
    // The bar marks the end of the pause, so entries before it were heard while paused.
    Heard += "| ";
    GameLogic::Instance->ChangeState<GameStateGameplay>();
  }
  void Hear() {
    Frames(1);
    Heard += PrimaryPointer::IsPressed() ? "pressed " : "";
    Heard += PrimaryPointer::IsHeld() ? "held " : "";
    Heard += PrimaryPointer::IsReleased() ? "released " : "";
  }
  void Touch(float from, float to) {
    Input::Down(0, 100, from);
    Hear();
    Input::Up(0, 100, to);
    Hear();
  }
  std::string Heard;
};

TEST_F(PrimaryPointerTest, OnlyTouchesOfPlayCount) {
  // Where the touch begins decides: from 700 to 500 it counts to its end, from 500 to 700 not at
  // all.
  Touch(700, 500);
  EXPECT_EQ(std::exchange(Heard, ""), "pressed held released ");
  Touch(500, 700);
  EXPECT_EQ(Heard, "");
  PauseFor([this] { Touch(700, 700); });
  EXPECT_EQ(std::exchange(Heard, ""), "| ");
  Input::Down(0, 100, 700);
  Hear();
  // A finger that stays down is silent during the pause and held again afterwards, without a
  // second press.
  PauseFor([this] { Hear(); });
  Hear();
  EXPECT_EQ(std::exchange(Heard, ""), "pressed held | held ");
  PauseFor([] { Input::Up(0, 100, 700); });
  Hear();
  EXPECT_EQ(Heard, "| ") << "nothing is thrown by a finger that left in a pause";
}

TEST_F(PrimaryPointerTest, ADragMakesNoJumpWhereItsReaderMissedSomething) {
  RelativeDrag drag;
  Input::Down(0, 100, 700);
  Frames(1);
  EXPECT_EQ(drag.TakePixels(), Vector2::Zero);
  // From 100 to 460 is 360 pixels, half of a width of 720. Taking the distance uses it up, so the
  // next call gives zero.
  Input::Move(0, 460, 700);
  Frames(2);
  EXPECT_EQ(drag.TakeScreenWidths(), Vector2(0.5f, 0));
  EXPECT_EQ(drag.TakePixels(), Vector2::Zero);
  // A new touch at 10 must not be read as a move of -450 from the old one.
  Input::Up(0, 460, 700);
  Input::Down(0, 10, 700);
  Frames(4);
  EXPECT_EQ(drag.TakePixels(), Vector2::Zero) << "another touch";
  PauseFor([] { Input::Move(0, 200, 700); });
  EXPECT_EQ(drag.TakePixels(), Vector2::Zero) << "a pause";
}

}  // namespace
