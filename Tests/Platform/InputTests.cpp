/*
 * Feeds raw touches, keys and text to Input and checks what a game sees frame by frame. Events
 * wait until the next frame, and a press and its release are spread over two frames so that
 * neither is lost. One finger at a time also plays the mouse, and the tests follow how that role
 * passes on. Hands turns fingers and mouse into one short text, so a whole frame compares as a
 * string.
 */
#include "Engine/Platform/Input.h"
#include "Engine/Types/Type.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

// "B10 M20" says: a finger began at x = 10, another moved to 20. Then the mouse: p pressed, h held, r released.
std::string Hands() {
  std::string text;
  for (const Finger& finger : Input::GetFingers())
    text += ToText(finger.Phase).substr(0, 1) + ToText(finger.Position.x) + " ";
  if (Input::IsMousePressed(0)) text += "p";
  if (Input::IsMouseHeld(0)) text += "h";
  if (Input::IsMouseReleased(0)) text += "r";
  return text + ToText(Input::GetMousePosition().x);
}

class InputTest : public Play {};

TEST_F(InputTest, OneFingerIsAlsoTheMouse) {
  // A move without a press moves the mouse but makes no finger.
  Input::Move(0, 5, 5);
  Frames(1);
  EXPECT_EQ(Hands(), "5");
  Input::Down(0, 10, 50);
  EXPECT_EQ(Hands(), "5") << "seen from the next frame on";
  Frames(1);
  EXPECT_EQ(Hands(), "B10 ph10");
  Frames(1);
  EXPECT_EQ(Hands(), "S10 h10");
  Input::Move(0, 20, 50);
  // Moves within one frame merge, and the last one counts.
  Input::Move(0, 30, 50);
  Frames(1);
  EXPECT_EQ(Hands(), "M30 h30");
  Input::Up(0, 35, 50);
  Frames(1);
  EXPECT_EQ(Hands(), "E35 r35");
  // The finger is gone a frame after it ended, but the mouse stays where it was let go.
  Frames(1);
  EXPECT_EQ(Hands(), "35");
}

TEST_F(InputTest, NoTapIsTooShortToBeSeen) {
  Input::Down(0, 10, 0);
  Input::Move(0, 11, 0);
  Input::Up(0, 12, 0);
  Input::Down(0, 20, 0);
  Input::Up(0, 20, 0);
  Input::KeyDown(KeyCode::Space);
  Input::KeyUp(KeyCode::Space);
  // Five events become four frames: the move to 11 merges into the release at 12, and the second
  // tap waits until the first has ended.
  const char* const frames[] = {"B10 ph10", "E12 r12", "B20 ph20", "E20 r20", "20"};
  for (int i = 0; i < 5; ++i) {
    Frames(1);
    EXPECT_EQ(Hands(), frames[i]) << i;
    EXPECT_EQ(Input::IsKeyPressed(KeyCode::Space), i == 0);
    EXPECT_EQ(Input::IsKeyReleased(KeyCode::Space), i == 1);
  }
}

TEST_F(InputTest, OneOfTwoFingersPlays) {
  Input::Down(3, 10, 0);
  Frames(1);
  // A second finger doesn't take the mouse from the first, which stays at 10.
  Input::Down(7, 50, 0);
  Frames(1);
  EXPECT_EQ(Hands(), "S10 B50 h10");
  Input::Up(3, 10, 0);
  Frames(1);
  EXPECT_EQ(Hands(), "E10 S50 r10");
  Input::Move(7, 59, 0);  // it trembles
  Frames(1);
  // Nine units are too few for a resting finger to take over, so the mouse keeps its 10.
  EXPECT_EQ(Hands(), "M59 10");
  Input::Up(7, 59, 0);
  Input::Down(3, 20, 0);  // thumbs that take turns: each tap counts
  Frames(1);
  EXPECT_EQ(Hands(), "B20 E59 ph20");
  Input::Up(3, 20, 0);
  Input::Down(7, 70, 0);
  Frames(1);
  // Finger 7 is already down but isn't listed yet. Its start is held back a frame, so the mouse
  // shows a release before the next press.
  EXPECT_EQ(Hands(), "E20 r20");
  Frames(1);
  EXPECT_EQ(Hands(), "B70 ph70");
}

TEST_F(InputTest, AFingerThatRestsLeavesTheTurnToOthersUntilItMoves) {
  Input::Down(0, 10, 0);
  Input::Down(1, 50, 0);
  Frames(2);
  Input::Up(0, 10, 0);
  Frames(2);
  EXPECT_EQ(Hands(), "S50 10");
  EXPECT_FALSE(Input::GetPlayingFinger());
  Input::Down(0, 20, 0);
  Frames(1);
  EXPECT_EQ(Hands(), "B20 S50 ph20");
  Input::Up(0, 20, 0);
  // The tenth unit is enough to take over. That move is held back as well: this frame shows 59,
  // and the next begins a press at 60.
  for (int x = 51; x <= 60; ++x) Input::Move(1, x, 0);
  Frames(1);
  EXPECT_EQ(Hands(), "E20 M59 r20");
  Frames(1);
  EXPECT_EQ(Hands(), "B60 ph60") << "with a press of its own";
  Input::Move(1, 61, 0);
  Frames(1);
  EXPECT_EQ(Hands(), "M61 h61");
  Input::Up(1, 61, 0);
  Frames(1);
  EXPECT_EQ(Hands(), "E61 r61");
}

TEST_F(InputTest, LosingThePlayersAttentionLetsGoOfEverything) {
  Input::Down(0, 10, 0);
  Input::KeyDown(KeyCode::W);
  Input::MouseDown(1);
  Frames(1);
  // This press is still waiting when everything is let go, and it must not come through afterwards
  // as a held key.
  Input::KeyDown(KeyCode::A);
  Input::ReleaseAll();
  Frames(1);
  EXPECT_EQ(Hands(), "C10 r10");
  Frames(1);
  EXPECT_EQ(Hands(), "10");
  EXPECT_FALSE(Input::IsKeyHeld(KeyCode::W) || Input::IsKeyHeld(KeyCode::A) || Input::IsMouseHeld(1));
}

TEST_F(InputTest, AxesGlideAndTurnAtOnce) {
  Input::KeyDown(KeyCode::D);
  Frames(10, 1 / 60.0f);
  EXPECT_EQ(Input::GetRawAxis("Horizontal"), 1);
  // Ten frames of 1/60 second reach 0.5, so the axis gains 0.05 a frame. Twenty more would make
  // 1.5, but it stops at 1.
  EXPECT_NEAR(Input::GetAxis("Horizontal"), 0.5f, 1e-4f);
  Frames(20, 1 / 60.0f);
  EXPECT_EQ(Input::GetAxis("Horizontal"), 1);
  Input::KeyUp(KeyCode::D);
  Input::KeyDown(KeyCode::Left);
  Frames(1, 1 / 60.0f);
  // The opposite key drops the old value at once, so the first frame is one step from 0 and not
  // from 1.
  EXPECT_NEAR(Input::GetAxis("Horizontal"), -0.05f, 1e-4f);
  EXPECT_EQ(Input::GetAxis("Vertical"), 0);
  EXPECT_EQ(Input::GetAxis("Sideways"), 0);
}

TEST_F(InputTest, TypedTextIsSeenForOneFrame) {
  Input::Type("小");
  Input::Type("明");
  Frames(1);
  EXPECT_EQ(Input::GetTypedText(), "小明");
  Frames(1);
  EXPECT_EQ(Input::GetTypedText(), "");
}

class Shortcut : public Component {
 public:
  KeyCode Key = KeyCode::None;
  COMPONENT(Shortcut, Component)
};
DESCRIBE(Shortcut, FIELDS(Key))

TEST_F(InputTest, DesignersSetKeysByName) {
  Open("Panel: { components: { Shortcut: { Key: LeftShift } } }");
  EXPECT_EQ(FindInScenes<Shortcut>()->Key, KeyCode::LeftShift);
  // A misspelt key has to be reported, or it would go unnoticed as a key that does nothing.
  EXPECT_NE(Fault("Panel: { components: { Shortcut: { Key: Shfit } } }"), "none");
}

}  // namespace
