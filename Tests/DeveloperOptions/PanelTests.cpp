/*
 * Drives the developer options panel as a tester would, by tapping and typing, and checks that the
 * values arrive in the scene. A control changes an option of the controller's data, and the
 * option's reflection names say which target and member receive the value. Most panel tests open
 * it with the corner code first, because its controls can be tapped only while it is shown. The
 * rest covers the frame rate display, the unlock code, limited properties and feature sets, some
 * of it without a scene.
 */
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Light.h"
#include "Engine/Rendering/Renderer.h"
#include "Tests/DeveloperOptions/Tools.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/DeveloperOptions/FeatureSets.h"
#include "ZidFramework/DeveloperOptions/FrameRate.h"
#include "ZidFramework/DeveloperOptions/Panel.h"
#include "ZidFramework/DeveloperOptions/SceneAreas.h"
#include "ZidFramework/DeveloperOptions/UnlockGrid.h"

using namespace engine;
using namespace Kestrane::DeveloperOptions;

namespace {

struct Panel : Tools {
  Panel() { Show("Panel"); }
  void TapCode() {
    // The code is an ordered walk round the four corners, so the points can't be rearranged. Each
    // tap takes four frames, sixteen in all.
    for (const Vector2& corner : {Vector2(10, 1270), Vector2(710, 1270), Vector2(710, 10), Vector2(10, 10)})
      TapAt(corner.x, corner.y);
  }
  static bool IsOpen() { return FindObject("Tinker")->Find<Canvas>()->IsEnabled(); }
  static OptionProperty& Option(const char* id) {
    // Returns the stored option itself and not a copy, so a test can change it in place. The id
    // has to exist in the "Game" feature, as the result is dereferenced at once.
    return *DeveloperOptionsController::Instance->Data->GetFeatureByID("Game")->GetPropertyByID(id);
  }
};

TEST_F(Panel, OpensByItsCodeAndTunesTheScene) {
  EXPECT_FALSE(IsOpen());
  TapCode();
  ASSERT_TRUE(IsOpen());

  Tap(At("FloatOption")->FindChild("Bar"), 0.999f);
  EXPECT_EQ(Camera::GetMain()->FieldOfView, 100);
  EXPECT_EQ(FindObject("Now")->Find<Label>()->Text, "100.00");
  Tap(At("FloatOption")->FindChild("Reset"));
  EXPECT_EQ(Camera::GetMain()->FieldOfView, 60);
  Tap(At("IntOption")->FindChild("Bar"));
  EXPECT_TRUE(Logged.Has("Value changed to 5"));
  Tap("Check");
  EXPECT_TRUE(Logged.Has("On property ID changed \"Fog\""));

  FindObject("Tinker")->Find<DeveloperOptionsFeatureValueRestoreBridge>()->SetEnabled(false);
  // The options are read only after the restore bridge has been disabled: Count is 0 then,
  // although the tap on the int bar had logged a 5.
  EXPECT_EQ(Option("Count").GetCurrentValueAsObject().As<int>(), 0);
  EXPECT_TRUE(Option("Fog").GetCurrentValueAsObject().As<bool>());

  // Choosing the second feature replaces the controls, so the float option of the first can no
  // longer be found, and "Check" now means a control of the new feature.
  Tap(At("Features")->GetChild(1));
  EXPECT_FALSE(FindObject("FloatOption"));
  Tap("Check");
  EXPECT_FALSE(Camera::GetMain()->IsOrthographic) << "nobody has subscribed to that feature";
  Tap("Close Options");
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(Logged.Count(LogLevel::Error), 0);
}

TEST_F(Panel, KeepsTheLastColourThatWasValid) {
  TapCode();
  ColorInputField& field = *FindInScenes<ColorInputField>();
  const struct {
    const char *typed, *left;
    // The order matters: the first row makes the light red, and the two invalid ones must leave it
    // so. "f00" is short for FF0000, each digit being doubled. "12345" has a wrong length and
    // gives way to the last valid text, while "blue" stays in the field without reaching the
    // light.
    bool isValid;
  } kCases[] = {{"f00", "FF0000", true}, {"12345", "FF0000", false}, {"blue", "blue", false}};
  for (const auto& [typed, left, isValid] : kCases) {
    field.InputField->Select();
    field.InputField->SetText(typed);
    // The background judges the text while it is being edited, whereas the text itself is settled
    // only by leaving the field, so it is compared after Deselect.
    EXPECT_EQ(field.InputFieldBGImage->Color, isValid ? field.OkColor : field.NotOkColor) << typed;
    field.InputField->Deselect();
    EXPECT_EQ(field.InputField->GetText(), left);
    EXPECT_EQ(FindInScenes<Light>()->Color, Color::Red) << typed;
  }
}

TEST_F(Panel, TakesNumbersTextsAndVectorsThatAreTyped) {
  TapCode();
  Tap(At("Features")->GetChild(2));
  const auto controls = FindAllInScenes<DeveloperOptionsPropertyViewTyped>();
  ASSERT_EQ(controls.size(), 5u);
  const struct {
    int control, part;
    // Rows for the same control build on each other: "nan" and "3x" fall back to the 12.5 entered
    // before them, and "1.5" falls back to -3 because that option takes whole numbers. The 40 is a
    // valid number but over the limit, so it becomes 9.
    const char *typed, *left;
  } kEntries[] = {{0, 0, "12.5", "12.5"}, {0, 0, "nan", "12.5"}, {0, 0, "3x", "12.5"}, {1, 0, "0 fps", "0 fps"},
                  {2, 0, "-3", "-3"},     {2, 0, "1.5", "-3"},   {3, 2, "40", "9"},    {4, 1, "5", "5"}};
  for (const auto& [control, part, typed, left] : kEntries) {
    InputField& field = *controls[control]->InputFields[part];
    // Tap aims at a position on the screen, so the list is scrolled before the fourth control is
    // used. It stays scrolled for the fifth.
    if (control == 3) FindObject("Property List")->Find<ScrollView>()->SetValue({0, 0});
    Tap(&field.GetTransform());
    // The old text is emptied so that the field holds only what is typed. The tap elsewhere then
    // ends the editing, and only after that is the text compared.
    field.SetText("");
    Input::Type(typed);
    Frames(1);
    TapAt(360, 1200);
    EXPECT_EQ(field.GetText(), left) << typed;
  }
  EXPECT_EQ(Camera::GetMain()->Far, 12.5f);
  EXPECT_EQ(FindInScenes<FPSDisplayUI>()->FPSFormat, "0 fps");
  EXPECT_EQ(Camera::GetMain()->Order, -3);
  EXPECT_EQ(FindInScenes<AreaSamplerCube>()->Size, Vector3(1, 1, 9));
  EXPECT_EQ(FindInScenes<InputGridUnlockController>()->GridSubdivision, Vector2Int(3, 5));
  // One control serves vectors of different lengths. A vector of two numbers fills the first two
  // fields and hides the third.
  EXPECT_FALSE(controls[4]->InputFields[2]->GetObject().IsActive());

  Tap(&controls[3]->ResetButton->GetTransform());
  EXPECT_EQ(FindInScenes<AreaSamplerCube>()->Size, Vector3::One);
  EXPECT_EQ(controls[3]->InputFields[2]->GetText(), "1");
  EXPECT_EQ(Logged.Count(LogLevel::Error), 0);
}

TEST_F(Panel, HasAControlForEveryKind) {
  for (const std::string& kind : ViewDataMapping::GetFilteredTypeList())
    EXPECT_TRUE(FindInScenes<DeveloperOptionsViewDataMappingController>()->GetTemplateForType(*FindType(kind))) << kind;
}

TEST_F(Tools, TheStockOptionsReachAGame) {
  Open(R"(
Game: { copy: LevelGame }
Tinker: { copy: DeveloperOptions, components: { Kestrane.DeveloperOptions.DeveloperOptionsController: { Data: Common/DeveloperFeatures } } }
)");
  Frames(5);
  // Opens the panel directly, since this scene is about the stock data reaching the game and not
  // about the code.
  DeveloperOptionsController::Instance->SetVisible(true);
  Tap(At("BoolOption")->FindChild("Check"));
  Tap(At("IntOption")->FindChild("Bar"), 0.999f);
  EXPECT_TRUE(GameplayManager::Instance->OverridePreventLose);
  EXPECT_EQ(LevelManager::Instance->OverrideNextLevelIndex, 14);
}

TEST_F(Tools, APanelThatBeginsVisibleIsSeen) {
  Open(
      "Tinker: { copy: DeveloperOptions, components: { Kestrane.DeveloperOptions.DeveloperOptionsController: "
      "{ IsVisible: true } } }");
  EXPECT_TRUE(FindInScenes<Canvas>()->IsEnabled());
}

TEST_F(Panel, LogsTheWritesThatFail) {
  const struct {
    std::vector<std::string> names;
    // The names give a target and then a member. An unknown target is no error, as nobody has to
    // listen, but a list without a member, an unknown member and a number meant for a string each
    // log one.
    int errors;
  } kCases[] = {{{"Nothing", "Value"}, 0}, {{"Camera"}, 1},        {{}, 1},
                {{"Camera", "Zoom"}, 1},   {{"Label", "Text"}, 1}, {{"Camera", "Near"}, 0}};
  for (const auto& [names, errors] : kCases) {
    // The log is emptied for each case, otherwise the errors of earlier cases would be counted
    // again.
    Logged.Lines.clear();
    Option("Count").ReflectionNamesList = names;
    DeveloperOptionsController::Instance->InvokeFeaturePropertyValueChanged("Game", "Count", Option("Count"));
    EXPECT_EQ(Logged.Count(LogLevel::Error), errors) << testing::PrintToString(names);
  }
}

TEST_F(Tools, APropertyWithoutAControlIsNamed) {
  EXPECT_EQ(ViewDataMapping::GetFilteredTypeList().size(), 13u);
  Open(R"(
Tinker:
  copy: DeveloperOptions
  components:
    Kestrane.DeveloperOptions.DeveloperOptionsViewDataMappingController:
      ViewDataMappingList: [{ TypeName: Kestrane.DeveloperOptions.DevOpsLimitedInt, Template: IntOption }]
)");
  // The scene maps the limited int only, so the colour option has no template and is named in the
  // log. The int control must be built all the same.
  EXPECT_TRUE(Logged.Has("for property type Kestrane.DeveloperOptions.DevOpsColor"));
  EXPECT_TRUE(FindObject("IntOption"));
}

TEST_F(Tools, AControlWithTooFewFieldsIsNamed) {
  Open(R"(
Panel: { components: { Canvas: {} }, children: { Narrow: { copy: TypedOption, components: {
  Kestrane.DeveloperOptions.DeveloperOptionsPropertyViewTyped: { InputFields: [X, Y] } } } } }
)");
  DevOpsVector3 place;
  place.ID = "Place";
  FindInScenes<DeveloperOptionsPropertyViewBase>()->Setup(place);
  EXPECT_TRUE(Logged.Has("\"Narrow\" has 2 InputFields, but \"Place\" needs 3"));
}

TEST_F(Panel, ShowsTheFrameRateThroughAPause) {
  Seconds(0.2);
  Time::Scale = 0;
  // These frames last six seconds at 10 fps. They must leave no trace in the figure, and at half
  // speed it must still read 60: measured in scaled time it would be 120.
  Frames(60, 0.1f);  // slow ones, which would pull the figure down
  Time::Scale = 0.5f;
  Seconds(1);
  const Label& figure = *FindObject("Figure")->Find<Label>();
  EXPECT_EQ(figure.Text, "60.00");
  EXPECT_EQ(figure.Color, Color::Green);
  Time::Scale = 1;
  // Four seconds at 25 fps are enough to replace the earlier average. A frame of 1/25 s is the 40
  // ms in the text.
  Frames(100, 1 / 25.f);
  EXPECT_EQ(figure.Color, Color::Red);
  EXPECT_EQ(FindObject("Words")->Find<Label>()->Text, "40.0ms 25fps");

  Input::KeyDown(KeyCode::F12);
  Frames(1);
  Input::KeyUp(KeyCode::F12);
  EXPECT_FALSE(FindInScenes<FPSDisplayUI>()->Canvas->IsEnabled());
  EXPECT_FALSE(FindInScenes<Kestrane::FPSCounter>()->IsEnabled());
}

TEST(Properties, LimitWhatTestersSetAndNothingElse) {
  DevOpsLimitedVector2Int cell;
  cell.MinimumValue = {0, 10};
  cell.MaximumValue = {5, 20};
  // Each part is limited by itself: 7 comes down to 5, and 3 goes up to 10. The setter that takes
  // an object stores (9, 9) as it is, though both parts are out of range, and the default (0, 0)
  // is not limited either.
  cell.SetValue({7, 3});
  EXPECT_EQ(cell.CurrentValue, Vector2Int(5, 10));
  cell.SetCurrentValueFromObject(Vector2Int(9, 9));
  EXPECT_EQ(cell.CurrentValue, Vector2Int(9, 9));
  EXPECT_THROW(cell.SetCurrentValueFromObject(3), TypeError);
  cell.ResetToDefault();
  EXPECT_EQ(cell.CurrentValue, Vector2Int(0, 0));
}

TEST(UnlockCode, BeginsAnewAfterAWrongTap) {
  using enum InputGridUnlockResultType;
  InputGridUnlockController::InputGridCodeData code;
  EXPECT_EQ(code.CheckInput({0, 0}), Fail) << "without cells";
  code.CodeCoordinateList = {{0, 0}, {1, 0}};
  code.LockType = LockType::Toggle;
  // The second tap repeats cell 0 where cell 1 is due, so it fails and the progress is lost. It
  // does not count as a new beginning, or the following tap on 1 would unlock. Only a fresh 0 and
  // then 1 do.
  const std::pair<int, InputGridUnlockResultType> kTaps[] = {
      {0, Progress}, {0, Fail}, {1, Fail}, {0, Progress}, {1, Unlock}};
  for (const auto& [x, result] : kTaps) EXPECT_EQ(code.CheckInput({x, 0}), result);
  EXPECT_TRUE(code.IsUnlocked);
}

TEST_F(Tools, FeatureSetsSwitchObjectsAndMaterials) {
  Show("FeatureSets");
  const struct {
    // Paint and plant are checked after each tap, so every row depends on those before it. The
    // fifth step returns to the set of the third, whose short list again leaves the block alone:
    // orange stayed then, green stays now.
    const char *button, *paint, *plant;
  } kSteps[] = {{"Next", "OrangePaint", "Tree"},       {"Next", "OrangePaint", "Cactus"},
                {"Next", "OrangePaint", "Tree"},  // a list that is too short leaves the block as it is
                {"Next", "GreenPaint", "Tree"},        {"Previous", "GreenPaint", "Tree"},
                {"Previous", "OrangePaint", "Cactus"}, {"Default", "GreenPaint", "Tree"}};
  for (const auto& [button, paint, plant] : kSteps) {
    Tap(button);
    EXPECT_EQ(FindObject("Block")->Find<Renderer>()->GetSharedMaterial()->Name, paint);
    EXPECT_TRUE(FindObject(plant));
    EXPECT_FALSE(FindObject("Tree") && FindObject("Cactus"));
  }

  FeatureSetRuntimeManager& manager = *FeatureSetRuntimeManager::Instance;
  // The default pairs come first, and of equal keys among them the first wins, so A3 is dropped.
  // The set's B5 replaces B2 in its place, and its new keys are appended, both C6 and C7, as they
  // are compared with the defaults only.
  manager.FeatureSetDataManager->DefaultFeatureSet.KeyValueList = {{"A", "1"}, {"B", "2"}, {"A", "3"}};
  manager.FeatureSetDataManager->FeatureSetDataList[0].KeyValueList = {{"B", "5"}, {"C", "6"}, {"C", "7"}};
  manager.SetCurrentFeatureSetIndex(0);
  std::string merged;
  for (const StringPair& pair : manager.CurrentFeatureList) merged += pair.Key + pair.Value;
  EXPECT_EQ(merged, "A1B5C6C7");
}

}  // namespace
