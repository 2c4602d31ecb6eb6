/*
 * Plays with widgets the way a user does: input goes in, frames run, and the events, values and
 * captions that come out are compared. Listeners collect what a widget reports into local
 * variables, so a test sees not just the final value but also how often a change was announced.
 * Setting a value from code and changing it by touch are both covered. The last test opens the
 * gallery pack instead of a scene written in place.
 */
#include <filesystem>

#include "Engine/Content/Pack.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Input.h"
#include "Engine/Scene/Time.h"
#include "Tests/Play.h"

namespace {

using namespace engine;

class WidgetTest : public Play {
 protected:
  // Presses and releases in the middle of the object's rectangle, so the object needs a Rectangle
  // and nothing that takes touches may cover that point. Press and release fall into separate
  // frames, and the frames after the release let its effects settle before the caller looks.
  void Tap(const Ref<SceneObject>& object) {
    const auto corners = object->Find<Rectangle>()->GetCorners();
    const Vector3 middle = (corners[0] + corners[2]) / 2;
    Input::Down(0, middle.x, middle.y);
    Frames(1);
    Input::Up(0, middle.x, middle.y);
    Frames(2);
  }
};

TEST_F(WidgetTest, NoTimePassesInTheFrameOfAPauseButton) {
  Open("C: { components: { Canvas: {} }, children: { Pause: { components: { Image: {}, Button: {} } } } }");
  const Ref<Button> button = FindInScenes<Button>();
  double lastOfPlay = -1;
  button->OnClick.AddListener([&] {
    // Now already includes this frame's step, so the difference is the time at which the frame
    // before ended. The check after the tap expects the clock to stand there: the step of the
    // pausing frame is taken back, and the frames after it add nothing.
    lastOfPlay = Time::Now - Time::Step;
    Time::Scale = 0;
  });
  Tap(&button->GetObject());
  EXPECT_NEAR(Time::Now, lastOfPlay, 1e-6);
}

TEST_F(WidgetTest, ButtonsObeyTheirSwitches) {
  Open(R"(
C:
  components: { Canvas: {}, CanvasGroup: {} }
  children: { Go: { components: { Image: {}, Button: {} } } }
)");
  const Ref<Button> button = FindInScenes<Button>();
  int clicks = 0;
  button->OnClick.AddListener([&] { ++clicks; });
  // Starts counting afresh, so a result belongs to one tap alone.
  const auto taps = [&] {
    clicks = 0;
    Tap(&button->GetObject());
    return clicks;
  };
  EXPECT_EQ(taps(), 1);
  button->Interactable = false;
  EXPECT_EQ(taps(), 0);
  // One switch is restored before the next is turned off, so that a count of 0 has a single cause.
  button->Interactable = true;
  // The group sits on the parent, and its switch reaches the button below it.
  FindInScenes<CanvasGroup>()->Interactable = false;
  EXPECT_EQ(taps(), 0);
  FindInScenes<CanvasGroup>()->Interactable = true;
  button->SetEnabled(false);
  EXPECT_EQ(taps(), 0);
  button->SetEnabled(true);
  EXPECT_EQ(taps(), 1);
  // One listener's failure doesn't take the others or the game down.
  button->OnClick.AddListener([] { throw std::runtime_error("broken"); });
  // The exception is caught on the way and its message ends up in the log.
  EXPECT_EQ(taps(), 1);
  EXPECT_TRUE(Logged.Has("broken"));
}

TEST_F(WidgetTest, OnlyAnotherValueIsAChange) {
  Open(R"(
C:
  components: { Canvas: {} }
  children:
    Volume: { components: { Rectangle: { Anchor: BottomLeft, Size: [200, 50] }, Image: {}, Slider: { MaxValue: 10, Value: 4, Fill: Bar, OnValueChanged: [ { target: Echo, call: Value } ] } }, children: { Bar: { components: { Image: {} } } } }
    Echo: { components: { Slider: { MaxValue: 8 } } }
    Sound: { components: { Rectangle: { Anchor: Top }, Image: {}, Toggle: { Value: true, Mark: Hook } }, children: { Hook: { components: { Label: {} } } } }
)");
  const Ref<Slider> slider = FindObject("Volume")->Find<Slider>(), echo = FindObject("Echo")->Find<Slider>();
  std::vector<float> values;
  slider->OnValueChanged.AddListener([&](float value) {
    values.push_back(value);
    // Ends at once because the value is already set. If an equal value counted as a change, this
    // would call itself without end.
    slider->SetValue(value);  // feeds back
  });
  // 4 of 10 fills 0.4 of the 200 wide slider.
  EXPECT_EQ(FindObject("Bar")->Find<Rectangle>()->GetWidth(), 80);
  slider->SetValue(4);
  slider->SetValue(7);
  EXPECT_EQ(FindObject("Bar")->Find<Rectangle>()->GetWidth(), 140);
  slider->SetValue(25);
  slider->SetValue(11);
  slider->SetValue(-3);
  slider->SetValueQuietly(5);
  // 4 was the value already; 25 is limited to 10, which makes 11 no change; -3 is limited to 0;
  // the quiet 5 isn't announced.
  EXPECT_EQ(values, (std::vector<float>{7, 10, 0}));
  // The echo is wired up in the scene and hears announced values alone, so it stays at 0 while the
  // slider is at 5. It applies its own limit too: 9 arrives as 8.
  EXPECT_EQ(echo->GetValue(), 0);
  slider->SetValue(9);
  EXPECT_EQ(echo->GetValue(), 8);

  values.clear();
  slider->WholeNumbers = true;
  // With one canvas unit to a pixel, 52 of 200 is 2.6 of 10 and becomes 3, while 130 gives 6.5 and
  // has to become 6.
  Input::Down(0, 52, 25);
  Frames(1);
  // Far above the slider, which is 50 high: a drag that began on it goes on outside, and x alone
  // counts. Releasing at the same point adds no further change.
  Input::Move(0, 130, 400);
  Frames(1);
  Input::Up(0, 130, 400);
  Frames(1);
  EXPECT_EQ(values, (std::vector<float>{3, 6}));

  const Ref<Toggle> toggle = FindInScenes<Toggle>();
  int changes = 0;
  toggle->OnValueChanged.AddListener([&](bool) { ++changes; });
  toggle->SetValue(true);
  EXPECT_EQ(changes, 0);
  Tap(&toggle->GetObject());
  EXPECT_EQ(changes, 1);
  EXPECT_FALSE(toggle->GetValue());
  // Mark names the label that shows the state; it is disabled, not removed.
  EXPECT_FALSE(toggle->Mark->IsEnabled());
}

TEST_F(WidgetTest, ADropdownOffersItsOptions) {
  Open(R"(
C:
  components: { Canvas: {} }
  children: { Language: { components: { Rectangle: { Size: [300, 80] }, Image: {}, Dropdown: { Caption: Word } }, children: { Word: { components: { Label: {} } } } } }
)");
  const Ref<Dropdown> dropdown = FindInScenes<Dropdown>();
  const Ref<Label> caption = FindObject("Word")->Find<Label>();
  std::vector<int> choices;
  dropdown->OnValueChanged.AddListener([&](int choice) { choices.push_back(choice); });
  dropdown->ClearOptions();
  for (const char* text : {"English", "中文", "Deutsch"}) dropdown->AddOption(text);
  // The first option shows without being chosen, and filling the list raises no event, as the
  // choices below confirm.
  EXPECT_EQ(caption->Text, "English");
  Tap(&dropdown->GetObject());
  ASSERT_TRUE(dropdown->IsOpen());
  // While the list is open there is an object named after the option's text. Choosing closes the
  // list and removes these objects, so the next lookup finds none.
  Tap(FindObject("中文"));
  EXPECT_FALSE(dropdown->IsOpen());
  EXPECT_EQ(FindObject("Deutsch"), nullptr);
  EXPECT_EQ(caption->Text, "中文");
  // Already chosen, so nothing is announced a second time.
  dropdown->SetValue(1);
  EXPECT_EQ(choices, std::vector<int>{1});
  Tap(&dropdown->GetObject());
  Input::Down(0, 5, 5);  // beside the list
  Frames(1);
  Input::Up(0, 5, 5);
  Frames(2);
  EXPECT_FALSE(dropdown->IsOpen());
}

TEST_F(WidgetTest, AFieldTakesWhatFits) {
  Open(R"(
C:
  components: { Canvas: {} }
  children: { Name: { components: { Rectangle: { Size: [300, 80] }, Image: {}, InputField: { TextLabel: Word } }, children: { Word: { components: { Label: {} } } } } }
)");
  const Ref<InputField> field = FindInScenes<InputField>();
  std::vector<std::string> texts;
  std::string left;
  field->OnValueChanged.AddListener([&](const std::string& text) { texts.push_back(text); });
  field->OnDeselected.AddListener([&](const std::string& text) { left = text; });
  const auto type = [&](const char* text) {
    Input::Type(text);
    Frames(1);
  };
  // Typed before the field is selected, so it must not turn up in the texts below.
  type("unseen");
  Tap(&field->GetObject());
  EXPECT_TRUE(Input::WantsText);
  type("小a");
  type("明");
  // Removes a whole character: 明 takes three bytes in UTF-8, and taking one would leave broken
  // text.
  Input::KeyDown(KeyCode::Backspace);
  Frames(1);
  Input::KeyUp(KeyCode::Backspace);
  // Return ends the editing and hands over the final text, without adding a line break or
  // announcing another change.
  Input::KeyDown(KeyCode::Return);
  Frames(1);
  EXPECT_EQ(texts, (std::vector<std::string>{"小a", "小a明", "小a"}));
  EXPECT_EQ(left, "小a");
  EXPECT_EQ(FindObject("Word")->Find<Label>()->Text, "小a");

  texts.clear();
  field->Kind = InputKind::Integer;
  field->CharacterLimit = 4;
  // The minus is accepted in first place alone and the letter is dropped, leaving -12345. The
  // limit of 4 counts the minus as well, hence -123, and setting that again is no change.
  field->SetText("-1a2-345");
  field->SetText("-123");
  EXPECT_EQ(texts, std::vector<std::string>{"-123"});
}

// The gallery shows every stock template, so one that is broken or missing there is found here.
TEST_F(WidgetTest, EveryStockTemplateIsInTheGallery) {
  Pack::Get().Open("Content/Gallery");
  const ContentNode& gallery = Pack::Get().GetScene(0);
  World::Get().Open("Gallery", gallery);
  Frames(2);
  // The whole gallery has to load and run two frames without a single line in the log.
  EXPECT_EQ(Logged.Lines.size(), 0u);
  std::string copied;
  // A lambda can't name itself, so it is passed along as self. The return type must be written
  // out, because it can't be deduced while the body calls itself.
  const auto collect = [&](const ContentNode& node, const auto& self) -> void {
    if (node.Key == "copy") copied += node.Text + " ";
    for (const ContentNode& item : node.Items) self(item, self);
  };
  collect(gallery, collect);
  // Looks at the files directly in this folder. The space after the stem keeps it from matching
  // the beginning of a longer name. The path is relative, so the test has to run from the
  // directory that holds Content.
  for (const auto& file : std::filesystem::directory_iterator("Content/Common/Interface"))
    EXPECT_NE(copied.find(file.path().stem().string() + " "), std::string::npos) << file.path();
  Pack::Get().Close();
}

}  // namespace
