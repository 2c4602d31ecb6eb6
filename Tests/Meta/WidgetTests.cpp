/*
 * Tries interface widgets in small scenes written as text: buttons, sliders, number fields,
 * animated text, canvases and groups. Most tests open a Screen with OpenScreen, fetch components
 * by type or object name, and then act through fingers, setters or passing time before they
 * compare what is shown. Lookups by type alone expect one such component in the scene. FindObject
 * gives nothing for an inactive object, and some tests use exactly that to ask whether something
 * is visible.
 */
#include "Engine/Platform/Input.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "Tests/Play.h"
#include "ZidFramework/Effects/AnimationPlayers.h"
#include "ZidFramework/Meta/AudioComponents.h"
#include "ZidFramework/Meta/Buttons.h"
#include "ZidFramework/Meta/CanvasWidgets.h"
#include "ZidFramework/Meta/NormalizedControllers.h"
#include "ZidFramework/Meta/PostLevelRewards.h"
#include "ZidFramework/Meta/SkinShop.h"
#include "ZidFramework/Meta/Upgrades.h"
#include "ZidFramework/Meta/ValueWidgets.h"

using namespace engine;

namespace {

class MetaWidgetTest : public Play {
 protected:
  // The text is pasted below the children key, so its lines have to be indented deeper than that
  // key.
  void OpenScreen(const std::string& children) {
    Open("Screen:\n  components: { Canvas: {} }\n  children:\n" + children);
    Frames(1);
  }
  static Vector2 PlaceOf(const std::string& object) {
    return Vector2(FindObject(object)->GetTransform().GetPosition());
  }
  void Press(const std::string& object) {
    Input::Down(0, PlaceOf(object).x, PlaceOf(object).y);
    Frames(1);
  }
  // Lifts the finger at (0, 0) and not over the object, so the press ends without a click. Tap is
  // for tests that want the click.
  void Release() {
    Input::Up(0, 0, 0);
    Frames(1);
  }
  void Tap(const std::string& object) {
    // The place is read before the press, because a press can move the object, as
    // ButtonPressOffsetEffect does.
    const Vector2 place = PlaceOf(object);
    Press(object);
    Input::Up(0, place.x, place.y);
    Frames(1);
  }
};

TEST_F(MetaWidgetTest, ButtonsAnswerToThePress) {
  OpenScreen(R"(
    Go:
      components:
        Image: {}
        Button: {}
        ButtonPressActivateEffect: { _pressedObject: Down, _releasedObject: Up }
      children: { Up: {}, Down: {} }
    Sink: { components: { Rectangle: { Position: [200, 200] }, Image: {}, Button: {}, ButtonPressOffsetEffect: {} } }
    Switch: { components: { Rectangle: { Position: [-200, 200] }, Image: {}, Toggle: {} } }
)");
  const Ref<Button> go = FindObject("Go")->Find<Button>();
  const Ref<Toggle> toggle = FindInScenes<Toggle>();
  int presses = 0, releases = 0, switches = 0;
  // Registered twice below, through two different helpers, so a single press counts as 2.
  const auto count = [&] { ++presses; };
  UIUtilityZid::OnButtonDown(go, count);
  UIUtilityZid::AddTriggerEventPointerDown(go, count);
  UIUtilityZid::AddEventType(go->Find<EventTrigger>(), PointerEventKind::Up,
                             [&](const PointerEvent& event) { releases += event.Finger == 0; });
  UIUtilityExtension2::OnToggleDown(toggle, [&] { ++switches; });
  // The handlers share one EventTrigger; adding another handler must not add another component.
  EXPECT_EQ(go->FindAll<EventTrigger>().size(), 1u);

  const Transform& transform = go->GetTransform();
  // Looks through the parent, since FindChild also reaches children that are inactive.
  const auto shows = [&](const char* child) { return transform.FindChild(child)->GetObject().IsActive(); };
  EXPECT_TRUE(shows("Up") && !shows("Down"));
  Press("Go");
  EXPECT_TRUE(!shows("Up") && shows("Down"));
  EXPECT_EQ(presses, 2);
  EXPECT_EQ(releases, 0);
  Release();
  EXPECT_TRUE(shows("Up") && !shows("Down"));
  EXPECT_EQ(releases, 1);

  const Vector2 place = PlaceOf("Sink");
  Press("Sink");
  // The button sinks by 10 while it is held and returns to the exact place afterwards.
  EXPECT_EQ(PlaceOf("Sink"), place - Vector2(0, 10));
  Release();
  EXPECT_EQ(PlaceOf("Sink"), place);

  Press("Switch");
  // The toggle's handler runs on the press already, before the finger is lifted.
  EXPECT_EQ(switches, 1);
  Release();
  // The release happened elsewhere and left the toggle off, so this one switch turns it on.
  UIUtilityZid::Switch(toggle);
  EXPECT_TRUE(toggle->GetValue());
}

TEST_F(MetaWidgetTest, AButtonCanBeASwitch) {
  OpenScreen(R"(
    Mute: { components: { Image: {}, Button: {}, ButtonToggleController: { _activeObject: On, _inactiveObject: Off,
      _initialIsActive: false, OnSetInactive: [ { target: Sign, call: Label.Text, with: off } ] } } }
    Sign: { components: { Label: {} } }
    On: {}
    Off: { active: false }
)");
  const Ref<ButtonToggleController> mute = FindInScenes<ButtonToggleController>();
  // The scene has On visible and Off hidden, while _initialIsActive says false. The controller
  // puts that right at the start and also runs OnSetInactive, which writes the sign.
  EXPECT_FALSE(FindObject("On"));
  EXPECT_TRUE(FindObject("Off"));
  EXPECT_EQ(FindObject("Sign")->Find<Label>()->Text, "off") << "the scene differs from how it begins";
  std::string values;
  // Added after the start, so the first change to inactive is not recorded.
  mute->OnSetActiveValue.AddListener([&](bool isActive) { values += isActive ? "+" : "-"; });
  Tap("Mute");
  // The tap has already made it active, so this call changes nothing and adds no second "+".
  mute->SetActive();
  EXPECT_TRUE(FindObject("On"));
  EXPECT_FALSE(FindObject("Off"));
  Tap("Mute");
  EXPECT_EQ(values, "+-");
}

TEST_F(MetaWidgetTest, ButtonsAreFoundByID) {
  OpenScreen(R"(
    Buttons: { components: { ButtonIDController: {} } }
    A: { components: { Button: {}, ButtonID: { _id: Play } } }
    B: { components: { Button: {}, ButtonID: { _id: Play } } }
)");
  ButtonIDController& buttons = *ButtonIDController::Instance;
  // Both buttons claim the same ID. The first keeps it, and the second causes the one error.
  EXPECT_EQ(buttons.GetButtonID("Play")->GetButton(), FindObject("A")->Find<Button>());
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1);
  // B was refused, so its going must not take away the entry that belongs to A.
  FindObject("B")->SetActive(false);
  EXPECT_TRUE(buttons.GetButtonID("Play"));
  // Now the owner of the ID goes too. The lookup gives nothing and logs a line.
  FindObject("A")->SetActive(false);
  EXPECT_FALSE(buttons.GetButtonID("Play"));
  EXPECT_TRUE(Logged.Has("ButtonID \"Play\" not found!"));
}

TEST_F(MetaWidgetTest, BarsShowShares) {
  OpenScreen(R"(
    A: { components: { Slider: {} } }
    B: { components: { Slider: {} } }
    C: { components: { Slider: {} } }
    Bars: { components: { TripleValueUIBar: { LeftSlider: A, MiddleSlider: B, RightSlider: C },
                          MultipleValueUIBar: { SliderList: [A, B, C] } } }
)");
  const Ref<Slider> sliders[] = {FindObject("A")->Find<Slider>(), FindObject("B")->Find<Slider>(),
                                 FindObject("C")->Find<Slider>()};
  const auto shown = [&] {
    std::string text;
    for (const Ref<Slider>& slider : sliders)
      text += slider->GetObject().IsActive() ? ToText(slider->GetValue(), 2) + " " : "- ";
    return text;
  };
  const Ref<TripleValueUIBar> triple = FindInScenes<TripleValueUIBar>();
  // The sum is 4. Left and right show their own shares, 1/4 and 2/4, while the middle one shows
  // left and middle together: (1 + 1)/4 = 0.5.
  triple->SetValues(1, 1, 2);
  EXPECT_EQ(shown(), "0.25 0.50 0.50 ");
  // A sum of zero cannot be divided by, so the values count as equal thirds; the middle one again
  // includes the left.
  triple->SetValues(0, 0, 0);
  EXPECT_EQ(shown(), "0.33 0.67 0.33 ");

  const Ref<MultipleValueUIBar> multiple = FindInScenes<MultipleValueUIBar>();
  // Here the shares add up from slider to slider: 1 and 3 give 1/4 and 4/4. Sliders without a
  // value are hidden. In the last row the 9 has no slider and is left out of the sum too, or the
  // first share would be 1/13.
  for (const auto& [values, expected] : {std::pair(std::vector<float>{1, 3}, "0.25 1.00 - "),
                                         {{0, 0, 0}, "0.33 0.67 1.00 "},
                                         {{}, "- - - "},
                                         {{1, 1, 2, 9}, "0.25 0.50 1.00 "}}) {
    multiple->SetValues(values);
    EXPECT_EQ(shown(), expected);
  }
  // Too few values, or none, are fine and log nothing; only the surplus value does.
  EXPECT_TRUE(Logged.Has("4 values for 3 sliders") && Logged.Lines.size() == 1);
}

TEST_F(MetaWidgetTest, SlidersGlideAndColour) {
  OpenScreen(R"(
    Bar:
      components:
        Slider: {}
        UISliderTimed: {}
        Image: {}
        UISliderGradientColorValueChangeImageView: { _gradient: [ red, green ], _slider: Bar, _image: Bar }
)");
  const Ref<Slider> slider = FindInScenes<Slider>();
  const Ref<UISliderTimed> timed = FindInScenes<UISliderTimed>();
  // The colour fits the value 0 before anything has moved.
  EXPECT_EQ(slider->Find<Image>()->Color, Color::Red);
  timed->SetValue(1);
  // The value moves by one per second, so half a second brings 0.5, which is also an equal mix of
  // the two colours.
  Seconds(0.5);
  EXPECT_NEAR(slider->GetValue(), 0.5f, 0.02f);
  EXPECT_NEAR(slider->Find<Image>()->Color.g, 0.5f, 0.02f);
  // The new target replaces the old one, and the slider stops there exactly instead of running on
  // to 1.
  timed->SetValue(0.5f);  // takes over
  Seconds(0.1);
  EXPECT_EQ(slider->GetValue(), 0.5f);
  // The second argument skips the glide: the value is there without a frame in between.
  timed->SetValue(0.2f, true);
  EXPECT_EQ(slider->GetValue(), 0.2f);
  // In this mode the time for the way is fixed, not the speed. From 0.2 to 0.3 the slider is
  // halfway after 0.25 seconds; at one per second it would have arrived after 0.1.
  timed->LerpType = UISliderLerpType::Time;
  timed->SetValue(0.3f);
  Seconds(0.25);
  EXPECT_NEAR(slider->GetValue(), 0.25f, 0.005f);
}

TEST_F(MetaWidgetTest, NumbersAreDragged) {
  OpenScreen(R"(
    Number: { components: { Image: {}, Label: {}, UIDraggableInt: { Text: Number, MinimumValue: -5, MaximumValue: 5 } } }
)");
  const Ref<UIDraggableInt> number = FindInScenes<UIDraggableInt>();
  // Starts from 0 and moves in two steps, at 30% and at the full way, so the result must come from
  // the whole distance and not from the last step alone.
  const auto drag = [&](const Vector2& way) {
    number->ChangeValue(0);
    const Vector2 place = PlaceOf("Number");
    Press("Number");
    for (float share : {0.3f, 1.f}) {
      Input::Move(0, place.x + way.x * share, place.y + way.y * share);
      Frames(1);
    }
    Release();
    return number->Text->Text;
  };
  EXPECT_EQ(drag({360, 0}), "1.00");
  // Values are rounded down, so the smallest way to the left already gives -1.
  EXPECT_EQ(drag({-1, 0}), "-1.00");
  // Far beyond the range, the value stops at MaximumValue.
  EXPECT_EQ(drag({9999, 0}), "5.00");
  // In the mode set at the start, only the horizontal part of the way counts.
  EXPECT_EQ(drag({0, 360}), "0.00");
  number->UseDistanceCurve = true;
  // Makes the distance that the curve is measured against zero. A finger that stays in place must
  // still give 0.00, and a real drag a proper number.
  number->MaxCurveDistanceWidthPercentage = 0;
  EXPECT_EQ(drag({0, 0}), "0.00");
  EXPECT_EQ(drag({360, 0}), "1.00");
  number->DistanceMode = UIDraggableInt::DistanceType::Vertical;
  EXPECT_EQ(drag({0, 360}), "1.00");
  number->DistanceMode = UIDraggableInt::DistanceType::RadialCW;
  number->AnglesPerValue = 0.01f;
  EXPECT_EQ(drag({0, 100}), "0.00") << "the first way off the middle is no turn";
  const Vector2 place = PlaceOf("Number");
  Press("Number");
  // The first point only sets the direction to turn from. The other two turn by 90 and about 91.15
  // degrees, and 181.15 * 0.01 is about 1.81. Turns are added up step by step; the angle between
  // the first and last direction alone would flip its sign past 180.
  for (const Vector2& way : {Vector2(50, 0), Vector2(0, 50), Vector2(-50, -1)}) {
    Input::Move(0, place.x + way.x, place.y + way.y);
    Frames(1);
  }
  EXPECT_NEAR(number->CurrentValue, 1.81f, 0.01f);
}

TEST_F(MetaWidgetTest, OnlyNumbersInRangeAreTaken) {
  OpenScreen(R"(
    Field: { components: { Image: {}, InputField: {}, IntInputField: { InputFieldBGImage: Field, InputField: Field,
                                                                       TextToPreview: Preview, MaxValue: 50 } } }
    Preview: { components: { Label: {} } }
)");
  const Ref<IntInputField> field = FindInScenes<IntInputField>();
  const Ref<InputField> input = FindInScenes<InputField>();
  EXPECT_EQ(input->GetText(), "1");
  // The field is selected while the texts are typed, so that leaving it below has an effect.
  input->Select();
  // Only 42 is taken. The others are too small, too large, too long for an int, or no number at
  // all; they change the colour but leave the number and the preview as they were.
  for (const auto& [text, number, isOk] :
       {std::tuple("42", 42, true), {"0", 42, false}, {"51", 42, false}, {"99999999999", 42, false}, {"", 42, false}}) {
    input->SetText(text);
    EXPECT_EQ(field->CurrentNumber, number) << text;
    EXPECT_EQ(field->TextToPreview->Text, "42");
    EXPECT_EQ(field->InputFieldBGImage->Color, isOk ? field->OkColor : field->NotOkColor) << text;
  }
  // Leaving the field replaces the rejected text by the last number that was taken.
  input->Deselect();
  EXPECT_EQ(input->GetText(), "42");
  EXPECT_EQ(field->InputFieldBGImage->Color, field->OkColor);
  // An exception thrown by a listener is caught and logged, so it does not get out of SetText. The
  // 7 is in range and therefore reaches the listener.
  field->OnValueChanged.AddListener([](int) { throw std::runtime_error("too hot"); });
  input->SetText("7");
  EXPECT_TRUE(Logged.Has("Kes - exception too hot"));
}

TEST_F(MetaWidgetTest, FactorsSetSizes) {
  OpenScreen(R"(
    Text: { components: { RichLabel: { Text: "a b", FontSize: 30 }, ScaleRichTextTextFontSize: { Text: Text } } }
    Sized: { components: { RichLabel: {}, RichTextTextSizeNormalizedController: {} } }
    Scaled: { components: { ScaleNormalizedController: {} } }
    Faded: { components: { CanvasGroup: {}, CanvasGroupNormalizedController: { ValueRange: [1, 0], Curve: [[0, 0], [1, 2]] } } }
)");
  // Reaches every NormalizedController in the scenes, so one call changes the text, the scale and
  // the group together.
  const auto set = [](float factor) {
    for (const auto& controller : FindAllInScenes<NormalizedController>())
      controller->UpdateValueByNormalizedFactor(factor);
  };
  const auto sizes = [] {
    return Join(FindObject("Sized")->Find<Label>()->FontSize, " ",
                FindObject("Scaled")->GetTransform().GetLocalScale().x, " ", FindInScenes<CanvasGroup>()->Alpha);
  };
  EXPECT_EQ(sizes(), "50 1 1");
  set(1);
  // Size and scale grow by half. The alpha is not clamped: the curve gives 2 at the factor 1, and
  // going twice the way from 1 to 0 ends at -1.
  EXPECT_EQ(sizes(), "75 1.5 -1");
  FindInScenes<ScaleRichTextTextFontSize>()->Scale(2);
  EXPECT_EQ(FindObject("Text")->Find<Label>()->FontSize, 60);
}

TEST_F(MetaWidgetTest, AWaveRunsThroughTheLetters) {
  OpenScreen(R"(
    Text: { components: { RichLabel: { Text: "a ab" }, TextAnimationIncrease: { TextComponent: Text, Amplitude: 0.5,
                                                                                WaveSize: 3.14159265 } } }
)");
  const Ref<Label> label = FindInScenes<Label>();
  const auto widths = [&] {
    std::vector<float> widths;
    // Corners 0 and 2 lie opposite each other, so their difference in x is the width of the
    // letter.
    for (const Label::Character& character : label->GetCharacters())
      widths.push_back(character.Corners[2].x - character.Corners[0].x);
    return widths;
  };
  // The wave has to run on while the game's time stands still.
  Time::Scale = 0;
  Frames(1);
  const std::vector<float> one = widths();
  // With a WaveSize of pi the letters at 0 and 2 are a full 2 pi apart and equally wide. Without
  // the blank they would be half a wave apart.
  EXPECT_NEAR(one[0], one[2], 0.01f) << "the blank counts in the wave: both are as far";
  Frames(19);  // half a wave later
  const std::vector<float> other = widths();
  EXPECT_GT(std::abs(one[0] - other[0]), 5);
}

TEST_F(MetaWidgetTest, CanvasesTakeTurns) {
  OpenScreen(R"(
    Guide:
      components: { CanvasEnablingAnimationController: {} }
      children:
        Swipe:
          components: { CanvasEnablingAnimationView: { ID: Swipe, DataList: [ { Canvas: S1 }, { Canvas: S2, Time: 0.5 } ] } }
          children: { S1: { components: { Canvas: {} } }, S2: { components: { Canvas: {} } } }
        Tap:
          components: { CanvasEnablingAnimationView: { ID: Tap, DataList: [ { Canvas: T1 } ] } }
          children: { T1: { components: { Canvas: {} } } }
)");
  const auto shown = [] {
    std::string names;
    // The outermost canvas, Screen, is left out because it is enabled throughout.
    for (const auto& canvas : FindAllInScenes<Canvas>())
      if (canvas->IsEnabled() && !canvas->IsOutermost()) names += canvas->GetObject().Name;
    return names;
  };
  const Ref<CanvasEnablingAnimationController> guide = FindInScenes<CanvasEnablingAnimationController>();
  EXPECT_EQ(shown(), "");
  // S1 gives no Time and is shown for about a second, as the default has it.
  guide->ShowAnimationWithID("Swipe");
  EXPECT_EQ(shown(), "S1");
  Time::Scale = 0;  // a paused game still explains
  Seconds(1.1);
  EXPECT_EQ(shown(), "S2");
  guide->ShowAnimationWithID("Swipe");
  EXPECT_EQ(shown(), "S1") << "it begins anew, alone";
  Seconds(1.1);
  EXPECT_EQ(shown(), "S2");
  // S2 lasts 0.5 seconds, after which the list starts over with S1.
  Seconds(0.5);
  EXPECT_EQ(shown(), "S1");
  // Showing one view ends the other. The long wait makes sure that the loop of Swipe does not come
  // back, and that a list of one stays visible.
  guide->ShowAnimationWithID("Tap");
  Seconds(2.5);
  EXPECT_EQ(shown(), "T1");
  guide->HideAll();
  EXPECT_EQ(shown(), "");
}

TEST_F(MetaWidgetTest, WhatAListLacksIsLoggedInOneLine) {
  Open(R"(
It:
  components:
    PlayRandomAnimation: { ExecuteOnEnable: false }
    PlayAudioCustomPitchEffect: {}
    PlayAudioClipVolumeIndexed: {}
    CanvasEnablingAnimationView: {}
    PostGameplayRewardController: {}
    SkinRuntimePurchaseManager: { SkinPurchaseDataManager: {} }
    UpgradeController: { Data: { UpgradeDataList: { UpgradeDataSOFloat: { ID: Speed } } } }
)");
  // Each call asks for an entry that its component does not have.
  const std::function<void()> calls[] = {
      [] { FindInScenes<PlayRandomAnimation>()->Execute(); },
      [] { FindInScenes<PlayAudioCustomPitchEffect>()->PlayScaleOffset(11); },
      [] { FindInScenes<PlayAudioClipVolumeIndexed>()->Execute(); },
      [] { FindInScenes<CanvasEnablingAnimationView>()->Show(); },
      [] { FindInScenes<PostGameplayRewardController>()->GetCurrentlyAchievingReward(); },
      [] { FindInScenes<SkinRuntimePurchaseManager>()->ExternalAttemptToPurchaseAtIndex(-1); },
      [] { EXPECT_EQ(FindInScenes<UpgradeController>()->GetCurrentFactorForID("Speed"), 0); },
  };
  // The log is emptied before each call, so every one has to bring exactly one error of its own.
  // The pointer difference is the position of the failing call in the array.
  for (const auto& call : calls) {
    Logged.Lines.clear();
    EXPECT_NO_THROW(call()) << &call - calls;
    EXPECT_EQ(Logged.Count(LogLevel::Error), 1) << &call - calls;
    // This name appears in the text of the exception that libstdc++ throws from vector::at.
    // Finding it would mean that the bare exception was logged instead of a helpful message.
    EXPECT_FALSE(Logged.Has("_M_range_check")) << &call - calls;
  }
}

TEST_F(MetaWidgetTest, GroupsFadeAndBlink) {
  OpenScreen(R"(
    Fading: { components: [ CanvasGroup: {}, CanvasGroupAlphaFade: { Duration: 1, AlphaCurve: [[0, 1], [1, 0]] } ] }
    Blinking: { components: { CanvasGroup: {}, CanvasGroupBlink: { CanvasGroup: Blinking, Duration: 2, BlinkDataList: [
      { TotalDurationFactor: 0.5 }, { TotalDurationFactor: 0.5, BlinkCount: 4 } ] } } }
)");
  const Ref<CanvasGroup> fading = FindObject("Fading")->Find<CanvasGroup>();
  const Ref<CanvasGroupAlphaFade> fade = FindInScenes<CanvasGroupAlphaFade>();
  fade->StartTween();
  Seconds(0.5);
  // Stopped halfway, the group keeps its alpha during the wait that follows.
  fade->StopTween();
  Seconds(0.2);
  EXPECT_NEAR(fading->Alpha, 0.5f, 0.02f);
  // With no duration the end of the curve is applied at once, without a division by zero.
  fade->Duration = 0;
  fade->StartTween();
  EXPECT_EQ(fading->Alpha, 0);

  const Ref<CanvasGroup> blinking = FindObject("Blinking")->Find<CanvasGroup>();
  FindInScenes<CanvasGroupBlink>()->StartBlink();
  int blinks = 0, visible = 0;
  float last = 0;
  Frames(2);  // the delay of no time
  for (int i = 0; i < 150; ++i) {
    // Counts the rises from dark to visible. The alpha jumps and does not glide, so a blink adds
    // just one.
    blinks += blinking->Alpha > last;
    last = blinking->Alpha;
    visible += last > 0;
    Frames(1);
  }
  // One blink comes from the first entry, which gives no BlinkCount, and four from the second.
  EXPECT_EQ(blinks, 5);
  // The group is visible for about half of the two seconds; the tolerance covers the frames at the
  // edges of the blinks.
  EXPECT_NEAR(visible, 60, 6);
  EXPECT_EQ(blinking->Alpha, 0);
}

TEST_F(MetaWidgetTest, ACameraCanDrawWhatLiesOverThePicture) {
  Open(R"(
Eye: { components: { Camera: { Near: 1 }, CameraManager: {} } }
Over: { components: { Canvas: { PlaneDistance: 7 } }, children: { Part: { components: { Canvas: {} } } } }
Hidden: { active: false, components: { Canvas: {} } }
Sign: { components: { Canvas: { Mode: World }, WorldSpaceAssignCamera: {} } }
)");
  const Ref<Canvas> over = FindObject("Over")->Find<Canvas>();
  EXPECT_EQ(FindObject("Sign")->Find<Canvas>()->Camera, FindInScenes<Camera>());
  // An overlay canvas counts even when its object is inactive, as the end of this test shows. That
  // none is left after the next call means that the hidden one was switched as well.
  EXPECT_TRUE(CanvasesAdjuster::AnyOverlayCameras());
  CanvasesAdjuster::ForceCameraRenderMode(FindInScenes<Camera>());
  EXPECT_FALSE(CanvasesAdjuster::AnyOverlayCameras());
  EXPECT_EQ(over->Mode, CanvasMode::Camera);
  // The canvas moves to just behind the camera's near plane, which is at 1.
  EXPECT_FLOAT_EQ(over->PlaneDistance, 1.1f);
  // Mode, distance and camera all have to return to what they were, so the old values are kept
  // while the camera draws the canvases.
  CanvasesAdjuster::RestoreOriginalRenderModes();
  EXPECT_EQ(over->Mode, CanvasMode::Overlay);
  EXPECT_EQ(over->PlaneDistance, 7);
  EXPECT_FALSE(over->Camera);
  Destroy(Ref<SceneObject>(&over->GetObject()));
  Frames(1);
  EXPECT_TRUE(CanvasesAdjuster::AnyOverlayCameras()) << "the hidden one is left";
}

}  // namespace
