/*
 * Plays dragging with a simulated finger: world points are turned into screen positions, fed to
 * the input, and after some frames the positions of bodies and the events heard are checked.
 * PlayWith starts a level with a camera, an input manager and a dragger, to which a test adds its
 * own objects. Press, Move and Release act on that level, and Take tells which events came since
 * it was last asked. Tests that only need geometry or direct calls open a plain scene instead.
 */
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Components/Dragging.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"

using engine::FindObject;
using engine::Input;
using engine::Vector2;
using engine::Vector3;

namespace {

// Counts what designers' events tell.
class DragCounter : public engine::Component {
 public:
  // One word for each event in the order they came, so a test checks number and order at once.
  std::string Heard;
  void Start() { Heard += "start "; }
  void Stop() { Heard += "stop "; }
  void Press() { Heard += "press "; }
  // Empties the record as it is read, so that an expectation covers just what happened since the
  // one before.
  std::string Take() { return std::exchange(Heard, ""); }
  COMPONENT(DragCounter, engine::Component)
};
// Lets the levels name these operations, as kEvents does with "call: Start".
DESCRIBE(DragCounter, OPERATIONS(Start, Stop, Press))

const std::string kEvents =
    "OnDragStart: { target: Counter, call: Start }, OnDragStop: { target: Counter, call: Stop }";

// A level is played; the camera looks along z from 10 metres away.
struct Dragging : Game {
  void PlayWith(const std::string& objects) {
    OpenGame("GameplayBehaviourList: [ Dragger, Hand ]", "", R"(
Eye: { at: [0, 0, -10], components: { Camera: {}, CameraManager: {} } }
Counter: { components: { DragCounter: {} } }
Hand: { components: { GameplayBehaviourInputManagerDraggable: { ShouldWaitForUpSetup: false } } }
Dragger: { components: { DraggableObjectController: { _inputManager: Hand } } }
)" + objects + "\n");
    // The level has to be in play before a finger goes down, so this comes before any Press.
    GameplayManager::Instance->GoToSetup();
    Frames(1);
  }
  // Needs the main camera of the level, so it works only after PlayWith. Points in the world stay
  // readable in the tests whatever the size of the screen.
  Vector2 OnScreen(const Vector3& point) { return Vector2(engine::Camera::GetMain()->WorldToScreen(point)); }
  void Press(const Vector3& point) {
    Input::Down(0, OnScreen(point).x, OnScreen(point).y);
    Frames(2);
  }
  void Move(const Vector3& point) {
    Input::Move(0, OnScreen(point).x, OnScreen(point).y);
    Frames(3);
  }
  void Release() {
    // Lifts the finger where it last was, so that letting go is not a move of its own.
    Input::Up(0, Input::GetMousePosition().x, Input::GetMousePosition().y);
    Frames(2);
  }
  std::string Take() { return engine::FindInScenes<DragCounter>()->Take(); }
};

TEST_F(Dragging, BodiesFollowTheFingerInTheirPlaneAndWithinLimits) {
  PlayWith(R"(
Box:
  at: [0, 0, 1]
  components:
    Rigidbody: { IsKinematic: true }
    DraggableObjectPosition2AxisController: { _axis1PositionLimits: [-2, 2], _axis2PositionLimits: [-1, 3], )" +
           kEvents + R"( }
  children: { Handle: { components: { BoxCollider: {} } } }
Locked: { at: [0, 0, -1], components: { BoxCollider: {}, ClickableInteractiveObjectController: { _canBeInteracted: false } } }
)");
  const engine::Transform& box = FindObject("Box")->GetTransform();
  Press({0, 0, 1});  // past what is before it but can't be touched
  EXPECT_EQ(Take(), "start ");
  Move({1, 2, 1});
  EXPECT_NEAR(engine::Distance(box.GetPosition(), {1, 2, 1}), 0, 0.01f);
  // Beyond both limits: x is cut from 3 to 2 and y from -3 to -1, while z stays in the plane of
  // the box.
  Move({3, -3, 1});
  EXPECT_NEAR(engine::Distance(box.GetPosition(), {2, -1, 1}), 0, 0.01f);
  Release();
  EXPECT_EQ(Take(), "stop ");
  Press({-2, -2, 1});  // nothing there
  Move({0, 0, 1});
  Release();
  EXPECT_EQ(Take(), "");

  // Taken from the player's hand.
  auto& controller = *engine::FindInScenes<DraggableObjectPosition2AxisController>();
  Press(box.GetPosition());
  // Taking away the permission in mid-drag ends the drag at once: stop is heard, and the move that
  // follows leaves the box where it is.
  controller.SetCanBeInteracted(false);
  const Vector3 place = box.GetPosition();
  Move({0, 0, 1});
  Release();
  EXPECT_EQ(Take(), "start stop ");
  EXPECT_EQ(box.GetPosition(), place);
}

TEST_F(Dragging, OnlyWhatIsHeldCanBeTakenFromTheHand) {
  PlayWith("Button: { at: [3, 0, 0], components: { BoxCollider: {}, ClickableInteractiveObjectController: {} } }\n" +
           std::string("Box: { components: { Rigidbody: { IsKinematic: true }, BoxCollider: {}, "
                       "DraggableObjectPosition2AxisController: { ") +
           kEvents + " } } }");
  Press({3, 0, 0});
  Release();
  Press({0, 0, 0});
  // The button was let go before the box was picked up, so forbidding it must not end the drag of
  // the box. No stop is heard, and the box still follows.
  engine::FindInScenes<ClickableInteractiveObjectController>()->SetCanBeInteracted(false);
  Move({1, 1, 0});
  EXPECT_EQ(Take(), "start ");
  EXPECT_NEAR(engine::Distance(FindObject("Box")->GetTransform().GetPosition(), {1, 1, 0}), 0, 0.01f);
  GameplayManager::Instance->GoToMenu();
  EXPECT_EQ(Take(), "stop ") << "the level was left with it in the hand";
}

TEST_F(Dragging, AButtonWorksOnce) {
  PlayWith(
      "Button: { components: { BoxCollider: {}, ClickableInteractiveObjectController: { OnInteracted: { target: "
      "Counter, call: Press }, " +
      kEvents + " } } }");
  // The first click uses the button up, so the second one is silent.
  for (const char* heard : {"start stop press ", ""}) {
    Press({0, 0, 0});
    Release();
    EXPECT_EQ(Take(), heard);
  }
  engine::FindInScenes<ClickableInteractiveObjectController>()->SetCanBeInteracted(true);
  Press({0, 0, 0});
  // No release is needed here: the press alone brings start, stop and press. Being allowed again
  // must not sign the button up twice, which is what the logged line is about.
  EXPECT_EQ(Take(), "start stop press ");
  EXPECT_TRUE(Logged.Has("Prevented adding duplicate listener."));
}

TEST_F(Dragging, RaysMeetThePlane) {
  Open(R"(
Box: { at: [1, 2, 3], components: { Rigidbody: { UseGravity: false }, DraggableObjectPosition2AxisController: {} } }
Flat: { at: [1, 2, 3], components: { Rigidbody: { UseGravity: false }, DraggableObjectPosition2AxisController: { _2axisType: XZ } } }
Side: { at: [1, 2, 3], components: { Rigidbody: { UseGravity: false }, DraggableObjectPosition2AxisController: { _2axisType: YZ, _axis1PositionLimits: [0, 5], _axis2PositionLimits: [4, 6] } } }
)");
  // At z = 3 the ray has gone 13 steps and is at y = 10 - 6.5 = 3.5. At y = 2 it has gone 16 steps
  // and is at z = 6. Its x stays 0, so it never meets the plane x = 1 of Side.
  const engine::Ray ray{{0, 10, -10}, {0, -0.5f, 1}};
  const auto meet = [&](const char* name) {
    return FindObject(name)->Find<DraggableObjectPosition2AxisController>()->RayToAxisPlanePos(ray);
  };
  EXPECT_TRUE(IsNear(meet("Box"), {0, 3.5f, 3}));
  EXPECT_TRUE(IsNear(meet("Flat"), {0, 2, 6}));
  EXPECT_TRUE(IsNear(meet("Side"), {1, 2, 3}));  // alongside: it stays
  // For YZ the first limits hold y, cut from 9 to 5, and the second hold z, raised from 0 to 4.
  // The x of 9 is outside the plane and is left alone.
  EXPECT_EQ(FindObject("Side")->Find<DraggableObjectPosition2AxisController>()->ClampPosition({9, 9, 0}),
            Vector3(9, 5, 4));
}

TEST_F(Dragging, TheGuideShowsTheLimitsDuringASlowDown) {
  Open(R"(
Box:
  components:
    Rigidbody: { IsKinematic: true }
    DraggableObjectPosition2AxisController: { _2axisType: XZ, _axis1PositionLimits: [-3, 0], _axis2PositionLimits: [0, 4] }
  children:
    Line: { components: { LineRenderer: {}, DraggableObjectPosition2AxisView: {} } }
    Strip:
      components:
        MeshRenderer: { Materials: { _Color: red } }
        DraggableObjectPosition2AxisView: { _useLineRenderer: false }
)");
  const auto line = engine::FindInScenes<engine::LineRenderer>();
  // From the lower limits to the upper ones, x -3 to 0 and z 0 to 4, raised by 0.01.
  EXPECT_EQ(line->GetPoints(), (std::vector<Vector3>{{-3, 0.01f, 0}, {0, 0.01f, 4}}));
  const engine::Transform& strip = FindObject("Strip")->GetTransform();
  // The strip is stretched so that one unit along its own z ends at the same far corner as the
  // line.
  EXPECT_TRUE(IsNear(strip.ToWorldPoint({0, 0, 1}), {0, 0.01f, 4}));
  const auto mesh = engine::FindInScenes<engine::MeshRenderer>();
  // The diagonal of 3 by 4 is 5 long, and the texture repeats 20 times along it.
  EXPECT_EQ(mesh->GetSharedMaterial()->GetTextureScale(), Vector2(20, 1));
  EXPECT_FALSE(mesh->IsEnabled());
  auto& view = *mesh->Find<DraggableObjectPosition2AxisView>();
  view.OnSlowdownStarted();
  EXPECT_TRUE(mesh->IsEnabled());
  view.OnSlowdownFinished();
  EXPECT_FALSE(mesh->IsEnabled());
}

TEST_F(Dragging, ABodyMovesAsTheFingerDoes) {
  PlayWith(R"(
Ball: { at: [0.5, 0, 0], components: { Rigidbody: { UseGravity: false } } }
Home: {}
Mover: { components: { DragObjectController: { InputDraggable: Hand, InitialPositionTransform: Home, RigidbodyToMove: Ball, DragSpeed: 2 } } }
)");
  auto& mover = *engine::FindInScenes<DragObjectController>();
  std::vector<Vector3> moves;
  mover.OnPositionChanged.AddListener([&](Vector3 way) { moves.push_back(way); });
  Input::Down(0, 100, 100);
  Frames(1);
  // Both ways are measured in screen widths: 0.5 and 0.25, times the DragSpeed of 2, ask for a
  // move of 1 and 0.5. The ball starts at x = 0.5 and is stopped at 1, so the event tells of 0.5,
  // the way really gone.
  Input::Move(0, 100 + engine::Screen::Width / 2, 100 + engine::Screen::Width / 4);
  Frames(1);
  ASSERT_FALSE(moves.empty());
  EXPECT_TRUE(IsNear(moves.back(), {0.5f, 0.5f, 0}));  // as far as the box lets it
  EXPECT_TRUE(IsNear(mover.RigidbodyToMove->GetPosition(), {1, 0.5f, 0}));
  Frames(1);  // held still
  // A finger that is held still goes on reporting, with a move of zero; with CanMove off there is
  // no report at all.
  EXPECT_EQ(moves.back(), Vector3::Zero);
  moves.clear();
  mover.CanMove = false;
  Input::Move(0, 100, 100);
  Frames(1);
  EXPECT_TRUE(moves.empty());
}

TEST_F(Dragging, ABodyNeverMakesUpForWhatItMissed) {
  PlayWith(R"(
Ball: { components: { Rigidbody: { IsKinematic: true } } }
Mover: { components: { DragObjectController: { InputDraggable: Hand, InitialPositionTransform: Hand, RigidbodyToMove: Ball, MinLimit: [-9, 0, 0], MaxLimit: [9, 0, 0] } } }
)");
  auto& mover = *engine::FindInScenes<DragObjectController>();
  // Moves the finger to a share of the width and returns the x of the body. The drag speed is left
  // at its default, where a tenth of the width moves the body by 0.1.
  const auto moveTo = [&](float share) {  // of the screen's width
    Input::Move(0, share * engine::Screen::Width, 100);
    Frames(3);
    return mover.RigidbodyToMove->GetPosition().x;
  };
  const auto pause = [&](bool isOn) {
    if (isOn) {
      GameLogic::Instance->ChangeState<GameStatePaused>();
    } else {
      GameLogic::Instance->ChangeState<GameStateGameplay>();
    }
    Frames(1);
  };
  Input::Down(0, 0.2f * engine::Screen::Width, 100);
  Frames(2);
  EXPECT_NEAR(moveTo(0.3f), 0.1f, 0.01f);
  mover.CanMove = false;  // stunned
  // From 0.3 to 0.8 without effect. Going back to 0.7 then counts as -0.1 and brings the body from
  // 0.1 to 0; making up for the missed way would put it at 0.5.
  moveTo(0.8f);
  mover.CanMove = true;
  EXPECT_NEAR(moveTo(0.7f), 0, 0.01f);
  pause(true);
  // From 0.7 to 0.1 during the pause is dropped too, so the step to 0.2 afterwards adds just 0.1.
  moveTo(0.1f);
  pause(false);
  EXPECT_NEAR(moveTo(0.2f), 0.1f, 0.01f);

  GameplayManager::Instance->GoToMenu();
  // This jump of 0.7 happens in the menu and must not show in the position once play begins again.
  moveTo(0.9f);
  GameplayManager::Instance->GoToSetup();  // the finger is down before play
  Frames(2);
  EXPECT_NEAR(moveTo(0.8f), 0, 0.01f);
}

TEST_F(Dragging, APauseTakesAnObjectOutOfTheHand) {
  PlayWith(
      "Box: { components: { Rigidbody: { IsKinematic: true }, BoxCollider: {}, "
      "DraggableObjectPosition2AxisController: { " +
      kEvents + " } } }");
  const engine::Transform& box = FindObject("Box")->GetTransform();
  Press({0, 0, 0});
  Move({1, 0, 0});
  GameLogic::Instance->ChangeState<GameStatePaused>();
  Move({3, 0, 0});
  EXPECT_EQ(Take(), "start stop ");
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  // The finger is still down after the pause, but the box was let go and stays at x = 1. It takes
  // a new press to pick it up.
  Move({2, 0, 0});
  Release();
  EXPECT_NEAR(box.GetPosition().x, 1, 0.01f);
  Press({1, 0, 0});
  Move({0, 1, 0});
  EXPECT_NEAR(box.GetPosition().y, 1, 0.01f);
}

TEST_F(Dragging, AKinematicBodyMakesEveryMoveOfAStep) {
  Open(R"(
Hand: { components: { GameplayBehaviourInputManagerDraggable: {} } }
Ball:
  components:
    Rigidbody: { IsKinematic: true }
    DragObjectController: { InputDraggable: Hand, InitialPositionTransform: Ball, RigidbodyToMove: Ball, MaxLimit: [9, 9, 9] }
Box: { components: { Rigidbody: { IsKinematic: true }, DraggableObjectPosition2AxisController: {} } }
)");
  // Three moves come before a frame has run. Were each to start from where the body still stands,
  // the last would win and x would be 1; they have to add up to 3. The MaxLimit of 9 keeps the
  // ball's limits out of it.
  for (int i = 0; i < 3; ++i) {
    engine::FindInScenes<DragObjectController>()->MoveRigidbody({1, 0, 0});
    engine::FindInScenes<DraggableObjectPosition2AxisController>()->OffsetPosition({1, 0, 0});
  }
  Frames(2);
  for (const char* name : {"Ball", "Box"}) EXPECT_NEAR(FindObject(name)->GetTransform().GetPosition().x, 3, 1e-4f);
}

}  // namespace
