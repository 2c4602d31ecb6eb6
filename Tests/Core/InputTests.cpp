/*
 * Feeds fingers, mouse and keys into the input components frame by frame and compares what their
 * events report. The fixture starts a level with an interface panel over the lower part of the
 * screen, and listeners append each event to one string, so a single comparison checks which
 * events came, in what order and with which values. Taking the string empties it, which separates
 * one touch from the next. Much of this concerns touches that begin, rest or end while the game is
 * paused, input is blocked or the interface lies under the finger.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Core/InputComponents.h"
#include "ZidFramework/Core/SwipeGestures.h"

using engine::Input;
using engine::Vector2;
using engine::Vector3;

namespace {

// Leaves z out, since screen places and ways have no use for it.
std::string Place(const Vector3& place) { return engine::Join("(", place.x, ",", place.y, ")"); }

struct InputManagers : Game {
  std::string Heard;
  std::string Take() { return std::exchange(Heard, ""); }

  // A level is being played; something of the interface lies over the screen's lower half.
  void Play(const std::string& manager, const std::string& more = "") {
    // The panel covers y from 0 to 600, so in these tests a touch at y 500 is on the interface and
    // one at y 700 belongs to the game. The extra text must start at the outermost level of the
    // scene.
    OpenGame("GameplayBehaviourList: [ Hand ]", "", "Hand: { components: { " + manager + " } }\n" + more + R"(
Interface:
  components: { Canvas: { ReferenceSize: [0, 0] } }
  children: { Panel: { components: { Rectangle: { Anchor: BottomLeft, Size: [720, 600] }, Image: {} } } }
)");
    GameplayManager::Instance->GoToSetup();
    Frames(1);
  }
  // Each event adds its own word, so the order of the words in Heard is the order of the calls.
  void ListenTo(GameplayBehaviourInputManagerDraggable& drags) {
    drags.OnDragPressed.AddListener([this](Vector3 place) { Heard += "down" + Place(place) + " "; });
    drags.OnDragChangedDeltaFromLastMove.AddListener([this](Vector3 way) { Heard += "step" + Place(way) + " "; });
    drags.OnDragChangedDelta.AddListener([this](Vector3 way) { Heard += "way" + Place(way) + " "; });
    drags.OnDragChangedNewPosition.AddListener([this](Vector3 place) { Heard += "at" + Place(place) + " "; });
    drags.OnDragReleased.AddListener([this] { Heard += "up "; });
    drags.OnDragReleasedPosition.AddListener([this](Vector3 place) { Heard += "up" + Place(place) + " "; });
    drags.OnDragOver.AddListener([this] { Heard += "over "; });
  }
  // Every step gets its own frame, so that no two of them fall together into one update. At least
  // one place is needed; a single one makes a tap.
  void Touch(const std::vector<Vector2>& places) {
    Input::Down(0, places[0].x, places[0].y);
    Frames(1);
    for (std::size_t i = 1; i < places.size(); ++i) {
      Input::Move(0, places[i].x, places[i].y);
      Frames(1);
    }
    Input::Up(0, places.back().x, places.back().y);
    Frames(1);
  }
};

TEST_F(InputManagers, ADragIsToldFromPressToRelease) {
  Play("GameplayBehaviourInputManagerDraggable: { ShouldWaitForUpSetup: false }");
  ListenTo(*engine::FindInScenes<GameplayBehaviourInputManagerDraggable>());
  // The step is counted from the last place and the way from the press: at (130,705) they are
  // (20,5) and (30,5).
  Touch({{100, 700}, {110, 700}, {130, 705}});
  EXPECT_EQ(Take(),
            "down(100,700) step(10,0) way(10,0) at(110,700) step(20,5) way(30,5) at(130,705) up up(130,705) over ");
  Touch({{100, 700}, {100, 500}, {100, 550}});  // onto the panel
  // Moves over the panel are kept back, but the release is still told, with the place where it
  // happened.
  EXPECT_EQ(Take(), "down(100,700) up up(100,550) over ");
  Touch({{100, 500}, {100, 700}, {100, 800}});  // off the panel
  // What counts is where a touch began, so leaving the panel later doesn't turn it into a drag.
  EXPECT_EQ(Take(), "");
  GameLogic::Instance->ChangeState<GameStatePaused>();
  Touch({{100, 700}});
  EXPECT_EQ(Take(), "");
}

TEST_F(InputManagers, TheFingerThatLeftTheMenuIsNotTheGames) {
  // ShouldWaitForUpSetup is left at its default here, and the manager stays silent until a finger
  // has been lifted.
  Play("GameplayBehaviourInputManagerDraggable: {}");
  ListenTo(*engine::FindInScenes<GameplayBehaviourInputManagerDraggable>());
  Frames(1);
  Input::Down(0, 100, 700);
  Frames(1);
  Input::Cancel(0);  // no end that counts
  Frames(1);
  // The cancelled finger was not lifted, so the wait goes on. This touch ends it with its release
  // but is itself swallowed whole; the next one is heard.
  Touch({{100, 700}, {120, 700}});
  EXPECT_EQ(Take(), "");
  Touch({{100, 700}});
  EXPECT_EQ(Take(), "down(100,700) up up(100,700) over ");
}

TEST_F(InputManagers, ATouchCanEndOverTheInterface) {
  Play("GameplayBehaviourInputManagerDraggable: { ShouldWaitForUpSetup: false, EndTouchOnPointerOverObjects: true }");
  ListenTo(*engine::FindInScenes<GameplayBehaviourInputManagerDraggable>());
  // With this setting the touch is over at the first move onto the panel, at (100,500). Neither
  // going on, nor leaving the panel, nor the lift adds anything.
  Touch({{100, 700}, {100, 500}, {100, 400}, {100, 800}});
  EXPECT_EQ(Take(), "down(100,700) up up(100,500) over ");
  Touch({{100, 500}, {100, 700}, {100, 800}});
  EXPECT_EQ(Take(), "");
}

TEST_F(InputManagers, APauseEndsATouch) {
  Play("GameplayBehaviourInputManagerDraggable: { ShouldWaitForUpSetup: false }");
  ListenTo(*engine::FindInScenes<GameplayBehaviourInputManagerDraggable>());
  Input::Down(0, 100, 700);
  Frames(1);
  // Throws away the report of the press, so that the next check sees only what the pause causes.
  Take();
  GameLogic::Instance->ChangeState<GameStatePaused>();
  // The state change itself ends the touch, before another frame runs, and without a release.
  EXPECT_EQ(Take(), "over ") << "he didn't let go";
  Input::Move(0, 500, 700);
  Frames(1);
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  Frames(1);
  Input::Move(0, 505, 700);  // it rests, as well as a finger can
  Frames(1);
  EXPECT_EQ(Take(), "");
  Input::Move(0, 520, 700);
  Frames(1);
  // The way is counted from x 500, where the finger was when play went on: not from the press at
  // 100, nor from 505, whose small move was ignored but isn't lost.
  EXPECT_EQ(Take(), "step(20,0) way(20,0) at(520,700) ");
  Input::Up(0, 520, 700);
  Frames(1);
  EXPECT_EQ(Take(), "up up(520,700) over ");
}

TEST_F(InputManagers, AFingerThatRestedThroughThePauseDoesNothingWhenItLeaves) {
  Play("GameplayBehaviourInputManagerDraggable: { ShouldWaitForUpSetup: false }");
  ListenTo(*engine::FindInScenes<GameplayBehaviourInputManagerDraggable>());
  GameLogic::Instance->ChangeState<GameStatePaused>();
  // This finger comes down during the pause and never moves, so the game has heard no press, and a
  // release without one would confuse its listeners.
  Input::Down(0, 100, 700);
  Frames(1);
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  Frames(2);
  Input::Up(0, 100, 700);
  Frames(1);
  EXPECT_EQ(Take(), "");
}

TEST_F(InputManagers, TheJoystickAppearsUnderTheFinger) {
  Play(
      "GameplayBehaviourInputManagerJoystick: { ShouldWaitForUpSetup: false, Joystick: Knob, JoystickRoot: Stick, "
      "JoystickBaseTransform: Base, ResetJoystickRootOnTouchEnd: true }",
      "Stick: { children: { Base: { at: [50, 60, 0], children: { Knob: { components: { JoystickController: {} } } } } "
      "} }");
  GameplayBehaviourInputManagerJoystick& stick = *engine::FindInScenes<GameplayBehaviourInputManagerJoystick>();
  stick.OnJoystickDeltaChanged.AddListener([this](Vector2 way) { Heard += Place(Vector3(way)); });
  stick.OnJoystickReleased.AddListener([this] { Heard += "up"; });
  EXPECT_FALSE(stick.JoystickRoot->IsActive());
  Input::Down(0, 200, 700);
  Frames(1);
  EXPECT_TRUE(stick.JoystickRoot->IsActive());
  // The base jumps from its place in the scene, (50, 60), to the finger, so a touch begins with no
  // deflection.
  EXPECT_EQ(stick.GetBaseTransformPosition(), Vector3(200, 700, 0));
  Input::Move(0, 450, 700);
  Frames(1);
  EXPECT_EQ(Take(), "(-1,0)");  // to the left is positive
  // The finger is 250 to the right, but the knob stops 100 from the base. That distance is the
  // full deflection of 1.
  EXPECT_EQ(stick.Joystick->GetTransform().GetPosition(), Vector3(300, 700, 0));
  Input::Move(0, 200, 730.7f);
  Frames(1);
  // 30.7 of 100 is 0.307, which is heard as 0.3. Upwards is positive.
  EXPECT_EQ(Take(), "(0,0.3)");
  Input::Up(0, 200, 730.7f);
  Frames(1);
  // The stick returns to zero before the release is told, so a listener that only reads the
  // deflection stops as well.
  EXPECT_EQ(Take(), "(0,0)up");
  EXPECT_FALSE(stick.JoystickRoot->IsActive());

  Input::Down(0, 200, 700);
  Frames(1);
  Input::Move(0, 100, 700);
  Frames(1);
  Take();
  // The finger is still down and fully deflected when the pause comes; the stick must not go on
  // steering with that value.
  GameLogic::Instance->ChangeState<GameStatePaused>();
  EXPECT_EQ(Take(), "(0,0)") << "it rests in a pause, and nobody let go";
  EXPECT_FALSE(stick.JoystickRoot->IsActive());
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  EXPECT_EQ(Take(), "(0,0)") << "also for who listens only in play";
  Input::Move(0, 200, 700);
  Frames(1);
  // Input is blocked while the finger is down, so the lift falls into the blocked time. The
  // deflection must still end at zero, or the stick would keep steering without a finger.
  stick.CanUseInput = false;
  Input::Up(0, 200, 700);
  Frames(1);
  EXPECT_EQ(stick.Joystick->DeltaOffset, Vector2::Zero) << "let go while it was blocked";
  GameplayManager::Instance->GameWon();
  // When the level is won, the base is back where the scene had put it.
  EXPECT_EQ(stick.GetBaseTransformPosition(), Vector3(50, 60, 0));
}

TEST_F(InputManagers, AStickThatIsHeldTooEarlySteersAsSoonAsItCan) {
  Play(
      "GameplayBehaviourInputManagerJoystick: { ShouldWaitForUpSetup: false, CanUseInput: false, Joystick: Knob, "
      "JoystickRoot: Stick, JoystickBaseTransform: Base }",
      "Stick: { children: { Base: { children: { Knob: { components: { JoystickController: {} } } } } } }");
  GameplayBehaviourInputManagerJoystick& stick = *engine::FindInScenes<GameplayBehaviourInputManagerJoystick>();
  stick.OnJoystickDeltaChanged.AddListener([this](Vector2 way) { Heard += Place(Vector3(way)); });
  stick.OnJoystickReleased.AddListener([this] { Heard += "up"; });
  // A whole touch during the block leaves no trace, not even a release.
  Touch({{200, 700}, {250, 700}});
  EXPECT_EQ(Take(), "") << "nothing that counts";
  Input::Down(0, 200, 700);
  Frames(1);
  Input::Move(0, 250, 700);
  Frames(1);
  EXPECT_EQ(Take(), "");
  stick.CanUseInput = true;
  Frames(1);
  // (200 - 250) / 100 = -0.5. Had the stick started from where the finger was when the block
  // ended, this would be zero.
  EXPECT_EQ(Take(), "(-0.5,0)") << "from where it came down";
  Input::Up(0, 250, 700);
  Frames(1);
  EXPECT_EQ(Take(), "(0,0)up");
}

TEST_F(InputManagers, AStickThatIsAlwaysSeenRestsInItsMiddleAndSteersOnlyWhileItIsSeen) {
  Play(
      "GameplayBehaviourInputManagerJoystick: { ShouldWaitForUpSetup: false, KeepJoystickVisibleInGameplay: true, "
      "ResetJoystickRootOnTouchEnd: true, Joystick: Knob, JoystickRoot: Stick, JoystickBaseTransform: Base }",
      "Stick: { children: { Base: { children: { Knob: { components: { JoystickController: {} } } } } } }");
  GameplayBehaviourInputManagerJoystick& stick = *engine::FindInScenes<GameplayBehaviourInputManagerJoystick>();
  // One tap is allowed and one is blocked, both at x 200. The listener is added only afterwards,
  // so Heard holds just the third touch.
  Touch({{200, 700}});
  stick.CanUseInput = false;
  Touch({{200, 700}});
  stick.CanUseInput = true;
  stick.OnJoystickDeltaChanged.AddListener([this](Vector2 way) { Heard += Place(Vector3(way)); });
  Input::Down(0, 400, 700);
  Frames(1);
  Input::Move(0, 450, 700);
  Frames(1);
  // (400 - 450) / 100 = -0.5, counted from where this finger came down.
  EXPECT_EQ(Take(), "(-0.5,0)") << "a tap while it was blocked has moved nothing";
  stick.HideJoystick();
  Frames(2);
  // The finger is still down, yet hiding the stick brings it to zero, and two frames later that
  // has been told only once.
  EXPECT_EQ(Take(), "(0,0)");
}

TEST_F(InputManagers, AFingerThatIsTakenAwayThrowsNothing) {
  Play("GameplayBehaviourInputManagerDraggable: { ShouldWaitForUpSetup: false }");
  ListenTo(*engine::FindInScenes<GameplayBehaviourInputManagerDraggable>());
  Input::Down(0, 100, 700);
  Frames(1);
  Input::Cancel(0);
  Frames(2);
  // Listeners hear that the drag is over but get neither a release nor a place, so nothing that
  // acts on letting go is set off.
  EXPECT_EQ(Take(), "down(100,700) over ");
}

TEST_F(InputManagers, AimingTakesTwoTaps) {
  // Across runs over x 100 to 200 and Up over y 100 to 200. Their handles have no size, so a
  // handle's position is exactly the point its value stands for.
  Play(
      "InputManagerDoubleAxisAim: { AimingCanvas: Aim, CanvasGroup: Aim, SliderHorizontal: Across, SliderVertical: Up, "
      "HorizontalHandleTransform: AcrossHandle, VerticalHandleTransform: UpHandle, TargetTransform: Cross, "
      "CenterTransform: Cross }",
      R"(
Aim:
  components: { Canvas: { ReferenceSize: [0, 0] }, CanvasGroup: {} }
  children:
    Cross: { components: { Rectangle: {} } }
    Across:
      components: { Rectangle: { Anchor: BottomLeft, Size: [100, 10], Position: [100, 0] }, Slider: { Handle: AcrossHandle } }
      children: { AcrossHandle: { components: { Rectangle: { Size: [0, 0] }, Image: {} } } }
    Up:
      components: { Rectangle: { Anchor: BottomLeft, Size: [10, 100], Position: [0, 100] }, Slider: { Direction: BottomToTop, Handle: UpHandle } }
      children: { UpHandle: { components: { Rectangle: { Size: [0, 0] }, Image: {} } } }
)");
  InputManagerDoubleAxisAim& aim = *engine::FindInScenes<InputManagerDoubleAxisAim>();
  Vector3 shot;
  aim.OnAimComplete.AddListener([&](Vector3 place) { shot = place; });
  aim.StartAiming();
  Seconds(0.2);
  // A tap on the interface must not stop the first slider; it goes on moving until the next press.
  Touch({{1, 1}});  // on the panel
  Frames(1);
  Input::Down(0, 1, 700);
  Frames(1);
  // The first press fixes the horizontal axis, near its far end: x = 100 + 100 * 1 = 200.
  EXPECT_GT(aim.SliderHorizontal->GetValue(), 0.99f);
  Input::Up(0, 1, 700);
  Seconds(0.75);
  // The second press fixes the vertical axis, which is back at its low end after 0.75 seconds: y =
  // 100 + 100 * 0 = 100.
  Input::Down(0, 1, 700);
  Frames(1);
  EXPECT_NEAR(shot.x, 200, 1);
  EXPECT_NEAR(shot.y, 100, 1);
  EXPECT_TRUE(Logged.Has("On fire ("));
  Seconds(0.5);
  // The canvas fades out over about a second: half gone after 0.5, and switched off once the fade
  // is done.
  EXPECT_NEAR(aim.CanvasGroup->Alpha, 0.5f, 0.05f);
  Seconds(0.6);
  EXPECT_FALSE(aim.AimingCanvas->IsEnabled());
}

TEST_F(InputManagers, DragsAndKeysTurnOneValue) {
  Open("Wheel: { components: { HorizontalPositionInput: {} } }");
  HorizontalPositionInput& wheel = *engine::FindInScenes<HorizontalPositionInput>();
  // All rows drive the same wheel without a reset between them. Dragging back stops at 0 and
  // dragging far stops at 640, so the value never leaves that range here.
  const std::pair<float, float> kWaysAndValues[] = {{370, 10}, {-370, 0}, {900, 540}, {5000, 640}};
  for (const auto& [way, value] : kWaysAndValues) {
    Touch({{0, 0}, {way, 0}});
    EXPECT_EQ(wheel.CurrentValue, value) << way;
  }
  wheel.ResetPosition();
  wheel.UseKeyboardAxisRaw = true;
  Input::KeyDown(engine::KeyCode::D);
  Seconds(1);
  // A held key turns the value by about 100 a second; the tolerance allows for the length of a
  // frame.
  EXPECT_NEAR(wheel.CurrentValue, 100, 5);
}

class Clay : public engine::Component, public IProxyMovable {
 public:
  Vector2 Moved;
  // Sums up the moves, so the test can check the whole way however many frames it was spread over.
  void MoveBy(const Vector2& v) override { Moved += v; }
  COMPONENT(Clay, engine::Component)
};
DESCRIBE(Clay)

TEST_F(InputManagers, AThingIsDraggedOverItsPlane) {
  // The view is 2 * 6.4 = 12.8 units high on a screen of 1280 pixels, so 100 pixels are one unit.
  // The drag of (100, -50) is (1, -0.5), and the speed of 2 makes it (2, -1).
  Play("ProxyMovableMouseInputController: { IProxyMovableBehaviour: Clay, Speed: 2 }", R"(
Clay: { components: { Clay: {} } }
Eye: { at: [0, 0, -10], components: { Camera: { IsOrthographic: true, OrthographicSize: 6.4 }, CameraManager: {} } }
)");
  Touch({{100, 700}, {200, 650}});
  EXPECT_TRUE(engine::IsNear(engine::FindInScenes<Clay>()->Moved, {2, -1}));
}

TEST_F(InputManagers, SwipesAndTaps) {
  Open("Recognizer: { components: { SwipeGestureRecognizer: {} } }");
  SwipeGestureRecognizer& swipes = *SwipeGestureRecognizer::Instance;
  swipes.OnSwipeCompleted.AddListener([this](SwipeDirection direction) { Heard += engine::ToText(direction) + " "; });
  swipes.OnTapCompleted.AddListener([this] { Heard += "tap "; });
  swipes.OnSwipeEnded.AddListener([this] { Heard += "end "; });
  swipes.OnSwipeCancelled.AddListener([this] { Heard += "cancel "; });
  // The finger first moves by one pixel and then waits, so the time passes between two moves of
  // the same touch. The big move comes at the end, and everything heard on the way is returned.
  const auto swipe = [&](Vector2 way, double seconds) {
    Input::Down(0, 300, 600);
    Frames(1);
    Input::Move(0, 300, 601);
    Seconds(seconds);
    Input::Move(0, 300 + way.x, 600 + way.y);
    Frames(1);
    Input::Up(0, 300 + way.x, 600 + way.y);
    Frames(1);
    return Take();
  };
  using Tracking = SwipeGestureRecognizer::SwipeTrackingType;
  // A recognised swipe reports only its direction; a short or hasty one ends as a tap, and a touch
  // held for 0.3 seconds is not even that. Exact diagonals have a fixed winner: up-right is Right,
  // up-left is Up and down-left is Down. When only one axis is tracked, a stroke straight across
  // it isn't dropped but still gives Left or Up.
  const struct {
    Tracking type;
    Vector2 way;
    double seconds;
    const char* heard;
  } kCases[] = {
      {Tracking::FourDirections, {128, 0}, 0.1, "Right "},  // a tenth of the screen's height is enough
      {Tracking::FourDirections, {127, 0}, 0.1, "tap end "},
      {Tracking::FourDirections, {300, 0}, 0, "tap end "},  // too quick
      {Tracking::FourDirections, {0, 0}, 0.3, "end "},
      {Tracking::FourDirections, {200, 200}, 0.1, "Right "},
      {Tracking::FourDirections, {-200, 200}, 0.1, "Up "},
      {Tracking::FourDirections, {-200, -200}, 0.1, "Down "},
      {Tracking::FourDirections, {-200, -10}, 0.1, "Left "},
      {Tracking::LeftRight, {0, 200}, 0.1, "Left "},
      {Tracking::UpDown, {-200, 0}, 0.1, "Up "},
  };
  for (const auto& c : kCases) {
    swipes.TrackingType = c.type;
    EXPECT_EQ(swipe(c.way, c.seconds), c.heard) << c.way.x << ", " << c.way.y;
  }
  Input::Down(0, 300, 600);
  Frames(1);
  Input::Cancel(0);
  Frames(1);
  // A finger taken away is neither a tap nor an ordinary end.
  EXPECT_EQ(Take(), "cancel ");
  EXPECT_EQ(SwipeDirectionUtilities::ToSwipeDirection("left"), SwipeDirection::Left);
  EXPECT_EQ(SwipeDirectionUtilities::ToSwipeDirection("Up"), SwipeDirection::Right);
  // On the ground, up and down on the screen become forward and back along z.
  EXPECT_EQ(SwipeDirectionUtilities::ToVector3XZ(SwipeDirection::Down), Vector3(0, 0, -1));
}

TEST_F(InputManagers, TheMarkerFollowsThePointerOrTheTutorial) {
  Open(R"(
Tracker: { components: { InputTrackerView: { Transform: Marker, PressedImage: On, UnpressedImage: Off } } }
Marker: { children: { On: { components: { Image: {} } }, Off: { components: { Image: {} } } } }
)");
  InputTrackerView& tracker = *InputTrackerView::Instance;
  int finished = 0;
  tracker.OnTweenFinished.AddListener([&] { ++finished; });
  Input::Down(0, 30, 40);
  Frames(1);
  EXPECT_EQ(tracker.Transform->GetPosition(), Vector3(30, 40, 0));
  EXPECT_TRUE(tracker.PressedImage->IsEnabled());
  // The pointer is still down at (30, 40), so the marker has to be handed over before it can go
  // anywhere else.
  tracker.IsManuallyControlled = true;
  tracker.TweenToPosition({130, 40, 0});
  Seconds(0.25);
  // Halfway from 30 to 130 after a quarter of a second, so the whole move takes about half a
  // second.
  EXPECT_NEAR(tracker.Transform->GetPosition().x, 80, 5);
  tracker.SetPosition({0, 0, 0});
  Seconds(1);
  // Setting a position stops the running move for good, and a move that was cut short must not
  // count as finished.
  EXPECT_EQ(finished, 0);
  tracker.TweenToPosition({130, 40, 0});
  Seconds(0.6);
  EXPECT_EQ(tracker.Transform->GetPosition(), Vector3(130, 40, 0));
  EXPECT_EQ(finished, 1);
}

}  // namespace
