/*
 * Checks which element a finger reaches and what it is told, from single taps to two thumbs and
 * dragged lists. Tests feed Input with touches and let frames pass, as events are only handed out
 * then. Diary components add what they hear to one shared string, so a comparison covers the order
 * of events across objects as well. Positions are in pixels from the bottom left.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Pointer.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Input.h"
#include "Tests/Play.h"

namespace {

using namespace engine;

// Writes down what the pointer does to its object.
class PointerDiary : public Component {
 public:
  // Shared by all diaries and kept from test to test, so it has to be cleared before use.
  inline static std::string Entries;
  // The sum of the drag's steps.
  Vector2 Way;

  void OnPointerDown(const PointerEvent&) override { Write("down"); }
  void OnPointerUp(const PointerEvent&) override { Write("up"); }
  void OnPointerClick(const PointerEvent&) override { Write("click"); }
  COMPONENT(PointerDiary, Component)

 protected:
  void Write(const char* what) { Entries += GetObject().Name + " " + what + ", "; }
};
DESCRIBE(PointerDiary)

class DragDiary : public PointerDiary {
 public:
  void OnPointerDragBegin(const PointerEvent&) override { Write("begin"); }
  // Only adds up, because the number of these events depends on how the moves fall into frames.
  void OnPointerDrag(const PointerEvent& event) override { Way += event.Delta; }
  void OnPointerDragEnd(const PointerEvent&) override { Write("end"); }
  void OnPointerEnter(const PointerEvent&) override { Write("enter"); }
  void OnPointerExit(const PointerEvent&) override { Write("exit"); }
  COMPONENT(DragDiary, PointerDiary)
};
DESCRIBE(DragDiary)

class PointerTest : public Play {
 protected:
  PointerTest() { PointerDiary::Entries.clear(); }

  void Tap(float x, float y) {
    Input::Down(0, x, y);
    // Down and up need separate frames to be seen as a press and a release. The second frame after
    // the release lets the finger be forgotten, since it still counts in the first.
    Frames(1);
    Input::Up(0, x, y);
    Frames(2);
  }
  std::string After(float x, float y) {
    PointerDiary::Entries.clear();
    Tap(x, y);
    return PointerDiary::Entries;
  }
};

TEST_F(PointerTest, TheFrontElementIsTouchedAndTellsWhoListensAbove) {
  Open(R"(
Eye: { at: [0, 0, -10], components: { Camera: { IsOrthographic: true, OrthographicSize: 6.4 } } }
Ball: { components: { SphereCollider: { Radius: 3 }, PointerDiary: {} } }
Back:
  components: { Canvas: {} }
  children:
    Panel:
      components: { Rectangle: { Anchor: BottomLeft, Size: [200, 200] }, Image: {}, PointerDiary: {} }
      children:
        Picture: { components: { Rectangle: { Anchor: BottomLeft, Size: [100, 100] }, Image: {} } }
        Words: { components: { Rectangle: { Anchor: TopRight, Size: [50, 50] }, Label: { Text: Hi } } }
    Beside: { components: { Rectangle: { Anchor: TopLeft, Size: [200, 200] }, Image: {} } }
Front:
  components: { Canvas: { SortingOrder: 1 } }
  children:
    Cover: { components: { Rectangle: { Anchor: BottomLeft, Size: [50, 50] }, Image: {}, PointerDiary: {} } }
)");
  EXPECT_EQ(After(10, 10), "Cover down, Cover up, Cover click, ");
  EXPECT_EQ(After(70, 70), "Panel down, Panel up, Panel click, ");    // through the picture's parent
  EXPECT_EQ(After(190, 190), "Panel down, Panel up, Panel click, ");  // labels let touches through
  EXPECT_EQ(After(360, 640), "Ball down, Ball up, Ball click, ");
  EXPECT_EQ(After(10, 1270), "");  // an element that nobody listens to hides the world all the same

  // The same spot is tried three more times. A disabled canvas and one whose PointerInput is off
  // both let the touch through to Panel, and once Back's group stops blocking too, nothing is
  // found there.
  const Ref<Canvas> front = FindObject("Front")->Find<Canvas>();
  front->SetEnabled(false);
  EXPECT_EQ(After(10, 10), "Panel down, Panel up, Panel click, ");
  front->SetEnabled(true);
  FindObject("Front")->Add<PointerInput>()->SetEnabled(false);
  EXPECT_EQ(After(10, 10), "Panel down, Panel up, Panel click, ");
  FindObject("Back")->Add<CanvasGroup>()->BlocksPointer = false;
  EXPECT_EQ(After(10, 10), "");
  EXPECT_EQ(FindInterfaceAt({10, 10}), nullptr);
}

TEST_F(PointerTest, WhoWasPressedIsLetGoWhereverTheFingerIs) {
  Open(R"(
C:
  components: { Canvas: {} }
  children:
    A: { components: { Rectangle: { Anchor: BottomLeft, Size: [100, 100] }, Image: {}, DragDiary: {} } }
    B: { components: { Rectangle: { Anchor: TopRight, Size: [100, 100] }, Image: {}, PointerDiary: {} } }
)");
  Input::Down(0, 50, 50);
  Frames(1);
  EXPECT_TRUE(IsPointerOverInterface());
  // Two pixels are too few to begin a drag; no event may come of it.
  Input::Move(0, 52, 50);  // trembles
  Frames(1);
  Input::Move(0, 300, 50);
  Frames(1);
  EXPECT_FALSE(IsPointerOverInterface());
  Input::Down(1, 700, 1270);
  Input::Move(0, 300, 400);
  Frames(1);
  EXPECT_FALSE(IsPointerOverInterface(0));
  EXPECT_TRUE(IsPointerOverInterface(1));
  // The first finger lifts over B, but A was pressed and so A hears up and end, without a click. B
  // stays pressed by the second finger.
  Input::Up(0, 700, 1270);
  Frames(1);
  EXPECT_TRUE(IsPointerOverInterface(0));  // for the finger that just left, too
  Frames(1);
  EXPECT_FALSE(IsPointerOverInterface(0));
  EXPECT_EQ(PointerDiary::Entries, "A enter, A down, A exit, A begin, B down, A up, A end, ");
  // The way counts from 52, where the trembling ended, to (300, 400): 248 and 350. Neither the
  // tremble nor the jump on release is part of it.
  EXPECT_EQ(FindObject("A")->Find<DragDiary>()->Way, Vector2(248, 350));
}

TEST_F(PointerTest, TheOtherThumbPressesWhatItCameDownOn) {
  Open(R"(
C:
  components: { Canvas: {} }
  children:
    B: { components: { Rectangle: { Anchor: BottomLeft, Size: [200, 100] }, Image: {}, PointerDiary: {} } }
    Grip:
      components:
        Rectangle: { Anchor: TopLeft, Size: [200, 100] }
        Image: {}
        EventTrigger: { Triggers: [ { Kind: Down, Calls: [ { target: B, call: SetActive, with: false } ] } ] }
)");
  // Describes what the second finger does on B while the first one, which came down on empty
  // space, holds the screen or leaves.
  struct Case {
    const char* what;
    bool doesOtherLeave;     // before it does what follows
    std::vector<float> way;  // to the right, from where it came down
    bool isCancelled;
    const char* told;  // to B, in all
  };
  // B is 200 wide and the finger lands at 50. Moving by 60 stays on B and still ends in a click,
  // while 300 leaves it and ends in up alone. Cancelling never clicks. When the first finger has
  // left, a move of 30 makes the second one the finger that plays, and B must not hear a second
  // down for it.
  const Case cases[] = {
      {"taps", false, {15}, false, "B down, B up, B click, "},
      {"comes back from a way", false, {60, 0}, false, "B down, B up, B click, "},
      {"slides off", false, {60, 300}, false, "B down, B up, "},
      {"is broken off", false, {}, true, "B down, B up, "},
      {"rests when the other leaves", true, {3}, false, "B down, B up, B click, "},
      {"is broken off once it plays", true, {30}, true, "B down, B up, "},
      {"moves on when the other has left", true, {30}, false, "B down, B up, B click, "},
  };
  for (const Case& c : cases) {
    PointerDiary::Entries.clear();
    Input::Down(0, 700, 700);
    Frames(1);
    Input::Down(1, 50, 50);
    Frames(1);
    EXPECT_EQ(PointerDiary::Entries, "B down, ") << c.what;
    if (c.doesOtherLeave) Input::Up(0, 700, 700);
    Frames(2);
    for (const float x : c.way) {
      Input::Move(1, 50 + x, 50);
      Frames(1);
    }
    // Up to the release, neither the moves nor the other finger's leaving may tell B anything.
    EXPECT_EQ(PointerDiary::Entries, "B down, ") << c.what;
    if (c.isCancelled) {
      Input::Cancel(1);
    } else {
      // A row that isn't cancelled needs at least one step in its way, as back() of an empty
      // vector is undefined.
      Input::Up(1, 50 + c.way.back(), 50);
    }
    Frames(1);
    EXPECT_EQ(PointerDiary::Entries, c.told) << c.what;
    // In some rows the first finger is still down and would otherwise carry over into the next.
    Input::ReleaseAll();
    Frames(2);
  }

  const Ref<SceneObject> button = FindObject("B");
  for (const float way : {0.f, 30.f}) {  // with the latter it plays at last
    PointerDiary::Entries.clear();
    Input::Down(0, 700, 700);
    Frames(1);
    // B is away while the second finger lands and returns beneath it. Having missed the press, it
    // must hear nothing, even when that finger moves on and plays.
    button->SetActive(false);
    Input::Down(1, 50, 50);
    Frames(1);
    button->SetActive(true);
    Input::Up(0, 700, 700);
    Frames(1);
    Input::Move(1, 50 + way, 50);
    Frames(1);
    Input::Up(1, 50 + way, 50);
    Frames(2);
    EXPECT_EQ(PointerDiary::Entries, "") << "it came up under a resting finger";
  }

  // Grip's trigger would switch B off. Resting there doesn't set it off, but moving by 30 after
  // the first finger has left does. The still case has to come first, since B isn't switched on
  // again.
  for (const float way : {0.f, 30.f}) {
    Input::Down(0, 700, 700);
    Frames(1);
    Input::Down(1, 50, 1250);
    Frames(1);
    Input::Up(0, 700, 700);
    Frames(1);
    Input::Move(1, 50 + way, 1250);
    Frames(1);
    EXPECT_EQ(button->IsActive(), way == 0) << "a grip is pressed only by the finger that plays";
    Input::Up(1, 50 + way, 1250);
    Frames(2);
  }
}

TEST_F(PointerTest, TriggersCallWhatDesignersAndCodeBind) {
  Open(R"(
C:
  components: { Canvas: {} }
  children:
    Pedal:
      components:
        Rectangle: { Anchor: BottomLeft, Size: [100, 100] }
        Image: {}
        EventTrigger: { Triggers: [ { Kind: Down, Calls: [ { target: Lamp, call: SetActive, with: true } ] } ] }
        Button: { OnClick: [ { target: Lamp, call: SetActive, with: false } ] }
Lamp: { active: false }
)");
  const Ref<EventTrigger> trigger = FindInScenes<EventTrigger>();
  // Lamp is the second root, after C, and starts out inactive.
  const Ref<SceneObject> lamp = GetActiveScene()->GetRoots()[1];
  Vector2 released;
  trigger->Add(PointerEventKind::Up, [&](const PointerEvent& event) { released = event.Position; });
  Input::Down(0, 20, 30);
  Frames(1);
  EXPECT_TRUE(lamp->IsActive());
  // Twenty pixels from where it came down, the release still counts as a click, so the button
  // switches the lamp off. The handler bound in code is given the place of the release.
  Input::Up(0, 40, 30);
  Frames(1);
  EXPECT_FALSE(lamp->IsActive());
  EXPECT_EQ(released, Vector2(40, 30));
}

TEST_F(PointerTest, AListIsDraggedByWhatLiesOnIt) {
  Open(R"(
C:
  components: { Canvas: {} }
  children:
    Window:
      components: { Rectangle: { Anchor: BottomLeft, Size: [200, 300] }, Image: {}, ScrollView: {} }
      children:
        List:
          components: { Rectangle: { Anchor: StretchTop, Size: [0, 900] } }
          children:
            Item: { components: { Rectangle: { Anchor: Top, Size: [200, 300] }, Image: {}, PointerDiary: {} } }
            Last: { components: { Rectangle: { Anchor: Bottom, Size: [200, 300] }, Image: {}, PointerDiary: {} } }
)");
  const Ref<ScrollView> view = FindInScenes<ScrollView>();
  EXPECT_EQ(view->GetValue().y, 1);
  EXPECT_EQ(After(100, 150), "Item down, Item up, Item click, ");
  PointerDiary::Entries.clear();
  Input::Down(0, 100, 50);
  Frames(1);
  // The finger climbs 200 pixels and the list follows it. Once the drag belongs to the list, Item
  // is let go without a click.
  for (int y = 50; y <= 250; y += 50) {
    Input::Move(0, 100, static_cast<float>(y));
    Frames(1);
  }
  EXPECT_EQ(PointerDiary::Entries, "Item down, Item up, ");  // no click: the list was meant
  EXPECT_NEAR(view->Content->GetPosition().y, 200, 1);
  Input::Up(0, 100, 250);
  Seconds(3);
  EXPECT_GT(view->Content->GetPosition().y, 250);  // it had way on
  view->SetValue({0, 0});
  // The list is 900 high in a window of 300, so it can move by 600. A value of 1 is its top and 0
  // its bottom.
  EXPECT_EQ(view->Content->GetPosition().y, 600);
  EXPECT_EQ(After(100, 150), "Last down, Last up, Last click, ");
  EXPECT_EQ(After(100, 350), "");  // what lies outside the window can't be touched

  // Dragged beyond its end, it comes back.
  Input::Down(0, 100, 50);
  Frames(1);
  Input::Move(0, 100, 290);
  Frames(2);
  // The list was already at its end and gives way beyond 600 while held; released, it must settle
  // at 600 again.
  EXPECT_GT(view->Content->GetPosition().y, 610);
  Input::Up(0, 100, 290);
  Seconds(2);
  EXPECT_NEAR(view->Content->GetPosition().y, 600, 0.01f);
}

}  // namespace
