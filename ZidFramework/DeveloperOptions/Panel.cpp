/*
 * Builds a panel of controls for the properties of features, and carries changes back to them.
 * Setup links the view to its controller; CreateData then has CreateFeature copy a button, a root
 * and the controls, each control from the template mapped to its property's type. A control writes
 * what is entered into its property and raises OnCurrentValueChanged, which the view passes to the
 * controller with the IDs of feature and property. The controls keep plain pointers to the
 * properties, so the controller's data has to outlive them.
 */
#include "ZidFramework/DeveloperOptions/Panel.h"

#include <charconv>

#include "ZidFramework/Meta/Buttons.h"

using namespace engine;

namespace Kestrane::DeveloperOptions {

DESCRIBE_OPTION(ColorInputField, FIELDS(InputFieldBGImage, OkColor, NotOkColor, InputField, CurrentColor, ImageToColor),
                OPERATIONS(SetCurrentColorExternal))

void ColorInputField::SetCurrentColorExternal(const Color& c) { InputField->SetText(c.ToHex()); }

// CurrentColor and the sample change only for a readable colour. A half-typed text merely switches
// the background to NotOkColor, and the last good colour stays.
void ColorInputField::OnValueChanged(const std::string& colorText) {
  try {
    const std::optional<Color> color = Color::FromHex("#" + colorText);
    InputFieldBGImage->Color = color ? OkColor : NotOkColor;
    if (!color) return;
    // Stored before the listeners are called, so they already find the new colour in CurrentColor.
    ImageToColor->Color = CurrentColor = *color;
    OnColorChanged.Invoke(*color);
  } catch (const std::exception& failure) {
    LogError("Kes - exception ", failure.what());
  }
}

void ColorInputField::OnDeselect(const std::string& text) {
  if (!Color::FromText(text)) SetCurrentColorExternal(CurrentColor);
}

void ColorInputField::OnCreated() {
  InputField->OnValueChanged.AddListener({this, &Self::OnValueChanged});
  InputField->OnDeselected.AddListener({this, &Self::OnDeselect});
  InputField->Kind = InputKind::Alphanumeric;
  // Comes last, because the text has to pass through the listener added above: only OnValueChanged
  // fills ImageToColor.
  SetCurrentColorExternal(CurrentColor);
}

// ------------------------------------------------------------------------------------------------------------ controls

DESCRIBE_OPTION(DeveloperOptionsHeading, FIELDS(TitleText, DescriptionText, DescriptionRoot))

void DeveloperOptionsHeading::Show(const std::string& title, const std::string& description) {
  TitleText->Text = title;
  DescriptionRoot->SetActive(!description.empty());
  DescriptionText->Text = description;
}

DESCRIBE_OPTION(DeveloperOptionsPropertyViewBase, FIELDS(ResetButton))

void DeveloperOptionsPropertyViewBase::Setup(OptionProperty& data) {
  Show(data.TitleText, data.DescriptionText);
  CustomSetup(data);
}

DESCRIBE_OPTION(DeveloperOptionsPropertyViewBool, FIELDS(Toggle))

void DeveloperOptionsPropertyViewBool::CustomSetup(OptionProperty& data) {
  DevOpsBool* property = dynamic_cast<DevOpsBool*>(&data);
  // A property of another type leaves the control without listeners.
  if (!property) return;
  const auto take = [=, this](bool value) {
    property->SetValue(value);
    OnCurrentValueChanged.Invoke();
  };
  const auto reset = [=, this] {
    property->ResetToDefault();
    // Setting the toggle leads to take, which reports the change, so reset doesn't report it
    // itself.
    Toggle->SetValue(property->CurrentValue);
  };
  // Done quietly, as showing the stored value is no change.
  Toggle->SetValueQuietly(property->CurrentValue);
  Toggle->OnValueChanged.AddListener({this, take});
  UIUtilityZid::AddTriggerEventPointerDown(ResetButton, {this, reset});
}

DESCRIBE_OPTION(DeveloperOptionsPropertyViewColor, FIELDS(ColorInputField))

void DeveloperOptionsPropertyViewColor::CustomSetup(OptionProperty& data) {
  DevOpsColor* property = dynamic_cast<DevOpsColor*>(&data);
  if (!property) return;
  const auto take = [=, this](const Color& value) {
    property->SetValue(value);
    OnCurrentValueChanged.Invoke();
  };
  // Goes by way of the text: the field reads the default back as a colour, and take stores and
  // reports it.
  const auto reset = [=, this] { ColorInputField->SetCurrentColorExternal(property->DefaultValue); };
  // Set before take is added, so that the first text isn't reported as a change.
  ColorInputField->SetCurrentColorExternal(property->CurrentValue);
  ColorInputField->OnColorChanged.AddListener({this, take});
  UIUtilityZid::AddTriggerEventPointerDown(ResetButton, {this, reset});
}

DESCRIBE_OPTION(DeveloperOptionsPropertyViewSlider, FIELDS(MinValueText, Slider, MaxValueText, CurrentValueText))

template <class Limited>
void DeveloperOptionsPropertyViewSlider::SetupSlider(OptionProperty& data, int decimals) {
  Limited* property = dynamic_cast<Limited*>(&data);
  if (!property) return;
  constexpr bool kIsWhole = std::is_same_v<Limited, DevOpsLimitedInt>;
  const auto take = [=, this](float value) {
    // The slider counts in floats, so a whole number is rounded and not cut off: 2.9999 gives 3.
    property->SetValue(kIsWhole ? RoundToInt(value) : value);
    // Read back from the property, so the text shows what was stored and not where the slider
    // stands.
    CurrentValueText->Text = ToText(property->CurrentValue, decimals);
    OnCurrentValueChanged.Invoke();
  };
  // Moving the slider leads to take, which stores, shows and reports the default.
  const auto reset = [=, this] { Slider->SetValue(property->DefaultValue); };
  MinValueText->Text = ToText(property->MinimumValue, decimals);
  MaxValueText->Text = ToText(property->MaximumValue, decimals);
  CurrentValueText->Text = ToText(property->CurrentValue, decimals);
  // The range goes in before the value, so that the value meets its own limits.
  Slider->MinValue = property->MinimumValue;
  Slider->MaxValue = property->MaximumValue;
  Slider->WholeNumbers = kIsWhole;
  Slider->SetValueQuietly(property->CurrentValue);
  Slider->OnValueChanged.AddListener({this, take});
  UIUtilityZid::AddTriggerEventPointerDown(ResetButton, {this, reset});
}

DESCRIBE_OPTION(DeveloperOptionsPropertyViewLimitedFloat, FIELDS(DecimalCount))

void DeveloperOptionsPropertyViewLimitedFloat::CustomSetup(OptionProperty& data) {
  SetupSlider<DevOpsLimitedFloat>(data, DecimalCount);
}

DESCRIBE_OPTION(DeveloperOptionsPropertyViewLimitedInt)

void DeveloperOptionsPropertyViewLimitedInt::CustomSetup(OptionProperty& data) {
  SetupSlider<DevOpsLimitedInt>(data, 0);
}

namespace {

// Gives pointers to the parts of a value, so that the same code can edit numbers, texts and
// vectors: a Vector2 gives {&x, &y}, an int a single pointer to itself. z is tested before y
// because a Vector3 has both. The pointers hold only as long as the value stays where it is.
template <class T>
auto PartsOf(T& value) {
  if constexpr (requires { value.z; }) {
    return std::array{&value.x, &value.y, &value.z};
  } else if constexpr (requires { value.y; }) {
    return std::array{&value.x, &value.y};
  } else {
    return std::array{&value};
  }
}

// Preferred to the template below for text, where an entry is taken as it stands.
void ReadEntry(const std::string& entry, std::string& text) { text = entry; }

template <class Number>
void ReadEntry(const std::string& entry, Number& number) {
  Number read{};
  const auto [end, failure] = std::from_chars(entry.data(), entry.data() + entry.size(), read);
  // An entry counts only as a whole: "1.5" is read into a float, but "1.5m", "inf", an empty entry
  // or a number out of range leaves the old number.
  if (failure == std::errc() && end == entry.data() + entry.size() && std::isfinite(read)) number = read;
}

}  // namespace

DESCRIBE_OPTION(DeveloperOptionsPropertyViewTyped, FIELDS(InputFields))

template <class T>
void DeveloperOptionsPropertyViewTyped::SetupFields(OptionProperty& data) {
  auto* property = dynamic_cast<DeveloperOptionsDataSerializableValue<T>*>(&data);
  // CustomSetup tries one type after another, and this ends the attempts that don't fit.
  if (!property) return;
  // These point into the property itself, so show gives the current value whenever it runs.
  const auto parts = PartsOf(property->CurrentValue);
  if (parts.size() > InputFields.size())
    return LogError("\"", GetObject().Name, "\" has ", InputFields.size(), " InputFields, but \"", data.ID, "\" needs ",
                    parts.size());
  const auto show = [=, this] {
    for (std::size_t i = 0; i < parts.size(); ++i) InputFields[i]->SetTextQuietly(ToText(*parts[i]));
  };
  const auto take = [=, this](std::size_t part, const std::string& entry) {
    // Leaving a field without an edit is no change.
    if (entry == ToText(*parts[part])) return;
    // A copy is edited and handed over whole, so SetValue gets the complete value: with (3, 4),
    // the entry "7" for part 1 gives (3, 7).
    T value = property->CurrentValue;
    ReadEntry(entry, *PartsOf(value)[part]);
    property->SetValue(value);
    // Also puts the stored number back in place of an entry that couldn't be read.
    show();
    OnCurrentValueChanged.Invoke();
  };
  const auto reset = [=, this] {
    property->ResetToDefault();
    show();
    // The fields are filled quietly, so unlike the resets of the toggle and the slider this one
    // has to report the change itself.
    OnCurrentValueChanged.Invoke();
  };
  show();
  for (std::size_t i = 0; i < InputFields.size(); ++i) {
    // Spare fields are hidden: a Vector2 in a control with three fields shows the first two.
    InputFields[i]->GetObject().SetActive(i < parts.size());
    InputFields[i]->OnDeselected.AddListener({this, [=](const std::string& entry) { take(i, entry); }});
  }
  UIUtilityZid::AddTriggerEventPointerDown(ResetButton, {this, reset});
}

void DeveloperOptionsPropertyViewTyped::CustomSetup(OptionProperty& data) {
  SetupFields<int>(data);
  SetupFields<float>(data);
  SetupFields<std::string>(data);
  SetupFields<Vector2>(data);
  SetupFields<Vector3>(data);
  SetupFields<Vector2Int>(data);
}

DESCRIBE_OPTION(ViewDataMapping, FIELDS(TypeName, Template))

std::vector<std::string> ViewDataMapping::GetFilteredTypeList() {
  std::vector<std::string> names;
  for (const Type* type : TypesDerivedFrom(OptionProperty::Describe()))
    if (type->makeRecord) names.emplace_back(type->name);
  return names;
}

DESCRIBE_OPTION(DeveloperOptionsViewDataMappingController, FIELDS(ViewDataMappingList))

Ref<SceneObject> DeveloperOptionsViewDataMappingController::GetTemplateForType(const Type& t) const {
  // Goes by the exact name, so a type derived from a mapped one needs an entry of its own. Of two
  // entries for one name the first counts.
  const auto mapping = std::ranges::find(ViewDataMappingList, t.name, &ViewDataMapping::TypeName);
  return mapping == ViewDataMappingList.end() ? nullptr : mapping->Template;
}

// ----------------------------------------------------------------------------------------------------------- the panel

DESCRIBE_OPTION(DeveloperOptionsView,
                FIELDS(ViewDataMappingController, Canvas, CloseButton, FeatureRootTransform, PropertyRootTransform,
                       FeatureButtonTemplate, PropertyRootTemplate, CurrentFeatureID),
                OPERATIONS(SetCurrentFeature, SetVisibleToController))

void DeveloperOptionsView::OnCreated() {
  Canvas->SetEnabled(_controller && _controller->IsVisible);  // it may have been set up already
  UIUtilityZid::AddTriggerEventPointerDown(CloseButton, {this, [this] { SetVisibleToController(false); }});
}

// Meant to run once: a second call with the same features would find their IDs taken and log each
// as a double.
void DeveloperOptionsView::Setup(const Ref<DeveloperOptionsController>& controller) {
  _controller = controller;
  controller->OnIsVisibleChanged.AddListener({this, &Self::SetVisibleCallback});
  // The event tells of later changes only, so the present state is applied by hand.
  SetVisibleCallback(controller->IsVisible);
  CreateData();
}

void DeveloperOptionsView::CreateData() {
  const auto& features = _controller->Data->FeatureList;
  for (const Ref<DeveloperOptionsDataSO>& feature : features) {
    // The ID is the key of _featureRoots, where a second feature would push out the first. It is
    // logged and left out, and the rest are still made.
    if (!_featureRoots.contains(feature->ID)) {
      CreateFeature(*feature);
    } else {
      LogError("Two features of the developer options have the ID \"", feature->ID, "\"");
    }
  }
  // CreateFeature leaves its root hidden, so one has to be chosen here. The first feature is sure
  // to have a root, as doubles are dropped in favour of the earlier one.
  if (!features.empty()) SetCurrentFeature(features.front()->ID);
}

void DeveloperOptionsView::CreateFeature(const DeveloperOptionsDataSO& feature) {
  // The listeners keep their own copies of this string, so they don't depend on the feature's.
  const std::string id = feature.ID;
  const Ref<SceneObject> button = Copy(FeatureButtonTemplate, FeatureRootTransform);
  button->FindInChildren<Label>()->Text = feature.TitleText;
  UIUtilityZid::AddTriggerEventPointerDown(button->FindInChildren<Button>(),
                                           {this, [=, this] { SetCurrentFeature(id); }});

  const auto view = Copy(PropertyRootTemplate, PropertyRootTransform)->Find<DeveloperOptionsFeatureView>();
  view->Setup(feature);
  for (const Owned<OptionProperty>& owned : feature.PropertyList) {
    OptionProperty* property = owned.Get();
    // An empty place in the list gets no control.
    if (!property) continue;
    const Ref<SceneObject> original = ViewDataMappingController->GetTemplateForType(property->GetType());
    if (!original) {
      Log(LogLevel::Error,
          Join("Template not found in ViewDataMappingController for property type ", property->GetType().name), this);
      continue;
    }
    // Each template needs a DeveloperOptionsPropertyViewBase, as the result of Find is used at
    // once.
    const auto control = Copy(original, view->RootTransform)->Find<DeveloperOptionsPropertyViewBase>();
    control->Setup(*property);
    // Added only after Setup, so filling in the control doesn't tell the controller of a change.
    control->OnCurrentValueChanged.AddListener(
        {this, [=, this] { OnPropertyValueChangedListener(id, property->ID, *property); }});
  }
  _featureRoots[id] = &view->RootTransform->GetObject();
  _featureRoots[id]->SetActive(false);
}

// Shows the root with this ID and hides the others. An ID that isn't in the map hides them all.
void DeveloperOptionsView::SetCurrentFeature(const std::string& id) {
  CurrentFeatureID = id;
  for (const auto& [featureID, root] : _featureRoots) root->SetActive(featureID == id);
}

void DeveloperOptionsView::OnPropertyValueChangedListener(const std::string& featureID, const std::string& propertyID,
                                                          OptionProperty& propertyValue) {
  _controller->InvokeFeaturePropertyValueChanged(featureID, propertyID, propertyValue);
}

}  // namespace Kestrane::DeveloperOptions

DESCRIBE_OPTION(DeveloperOptionsFeatureView, FIELDS(RootTransform))
