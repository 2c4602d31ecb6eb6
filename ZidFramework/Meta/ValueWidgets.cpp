#include "ZidFramework/Meta/ValueWidgets.h"

#include <charconv>
#include <numeric>

#include "Engine/Platform/Input.h"
#include "Engine/Platform/Log.h"
#include "Engine/Platform/Screen.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/MetaHelpers.h"

using engine::Vector2;

// ---------------------------------------------------------------------------------------- the shares of several values

void TripleValueUIBar::SetValues(float left, float middle, float right) {
  float sum = left + middle + right;
  if (!(sum > 0)) left = middle = right = 1, sum = 3;
  LeftSlider->SetValue(left / sum);
  MiddleSlider->SetValue((left + middle) / sum);
  RightSlider->SetValue(right / sum);
}
DESCRIBE(TripleValueUIBar, FIELDS(LeftSlider, MiddleSlider, RightSlider))

void MultipleValueUIBar::SetValues(const std::vector<float>& values) {
  const std::size_t count = std::min(values.size(), SliderList.size());
  if (count < values.size())
    engine::Log(engine::LogLevel::Error,
                engine::Join(values.size(), " values for ", count, " sliders, the rest is left out"), this);
  for (std::size_t i = 0; i < SliderList.size(); ++i) SliderList[i]->GetObject().SetActive(i < count);
  const float total = std::accumulate(values.begin(), values.begin() + count, 0.f);
  float sum = 0;
  for (std::size_t i = 0; i < count; ++i) {
    sum += total > 0 ? values[i] / total : 1 / static_cast<float>(count);
    SliderList[i]->SetValue(i + 1 == count ? 1 : sum);
  }
}
void MultipleValueUIBar::SetColor(int index, const engine::Color& color) {
  if (HasEntry(SliderList, index, *this)) SliderList[index]->Fill->Color = color;
}
DESCRIBE(MultipleValueUIBar, FIELDS(SliderList), OPERATIONS(SetValues))

// -------------------------------------------------------------------------------------------------------- more sliders

void UISliderTimed::OnReset() { FillOwn(*this, Slider); }

void UISliderTimed::SetValue(float value, bool instant) {
  StopRoutines("MoveCRT");
  _targetValue = value;
  instant ? Slider->SetValue(value) : void(StartRoutine(MoveCRT()));
}

engine::Routine UISliderTimed::MoveCRT() {
  const float start = Slider->GetValue(), end = _targetValue;
  float duration = LerpTime;
  if (LerpType == UISliderLerpType::Value) {
    LerpValuePerSecond = std::max(LerpValuePerSecond, 0.01f);
    duration = std::abs(end - start) / LerpValuePerSecond;
  }
  co_await OverTime(duration, [&](float t) { Slider->SetValue(engine::Lerp(start, end, LerpCurve.Evaluate(t))); });
  Slider->SetValue(end);
}
DESCRIBE(UISliderTimed, FIELDS(Slider, LerpType, LerpCurve, LerpTime, LerpValuePerSecond), OVERLOAD(SetValue, float))

void UISliderGradientColorValueChangeView::OnFirstFrame() {
  _slider->OnValueChanged.AddListener({this, &UISliderGradientColorValueChangeView::OnValueChanged});
  OnValueChanged(_slider->GetValue());
}
DESCRIBE(UISliderGradientColorValueChangeView, FIELDS(_gradient, _slider))
DESCRIBE(UISliderGradientColorValueChangeImageView, FIELDS(_image))
DESCRIBE(UISliderGradientColorValueChangeTextView, FIELDS(_text))

// ------------------------------------------------------------------------------------------------------------- numbers

void UIDraggableInt::ChangeValue(float newValue) {
  CurrentValue = engine::Clamp(newValue, MinimumValue, MaximumValue);
  Text->Text = engine::ToText(CurrentValue, DecimalCount);
  OnValueChanged.Invoke(CurrentValue);
}

void UIDraggableInt::OnEnabled() {
  ChangeValue(CurrentValue);
  _isPressed = false;
}

void UIDraggableInt::OnPointerDown(const engine::PointerEvent& event) {
  _isPressed = true;
  _pressedPosition = _lastAppliedPosition = event.Position;
  _pressedValue = CurrentValue;
}

void UIDraggableInt::OnFrame() {
  if (engine::Input::IsMouseReleased(0)) _isPressed = false;
  if (_isPressed) Drag(engine::Input::GetMousePosition());
}

void UIDraggableInt::Drag(const Vector2& pointer) {
  const Vector2 way = pointer - _pressedPosition;
  if (DistanceMode == DistanceType::RadialCW) {
    ChangeValue(CurrentValue + engine::SignedAngle(_lastAppliedPosition - _pressedPosition, way) * AnglesPerValue);
    _lastAppliedPosition = pointer;
    return;
  }
  const float screenWidth = static_cast<float>(engine::Screen::Width);
  float distance = DistanceMode == DistanceType::Vertical     ? way.y
                   : DistanceMode == DistanceType::Horizontal ? way.x
                                                              : (way.x + way.y) / std::sqrt(2.f);
  if (UseDistanceCurve) {
    const float length = std::abs(distance), curveEnd = MaxCurveDistanceWidthPercentage * screenWidth;
    distance *= DistanceCurve.Evaluate(length < curveEnd ? length / curveEnd : 1);
  }
  ChangeValue(_pressedValue + std::floor(ValueDeltaInWidth * distance / screenWidth));
}

DESCRIBE(UIDraggableInt,
         FIELDS(MinimumValue, MaximumValue, ValueDeltaInWidth, Text, CurrentValue, UseDistanceCurve, DistanceCurve,
                MaxCurveDistanceWidthPercentage, AnglesPerValue, DistanceMode, DecimalCount),
         OPERATIONS(ChangeValue))

void IntInputField::OnCreated() {
  InputField->OnValueChanged.AddListener({this, &IntInputField::OnTextChanged});
  InputField->OnDeselected.AddListener({this, &IntInputField::OnDeselected});
  InputField->Kind = engine::InputKind::Integer;
  SetCurrentNumberExternal(CurrentNumber);
}

void IntInputField::SetCurrentNumber(int n) {
  CurrentNumber = n;
  TextToPreview->SetNumber(n);
  InputFieldBGImage->Color = OkColor;
  OnValueChanged.Invoke(n);
}
void IntInputField::SetCurrentNumberExternal(int n) { InputField->SetText(engine::ToText(n)); }

bool IntInputField::Reads(const std::string& text, int& number) const {
  const std::string_view digits = Trimmed(text);
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  return error == std::errc() && end == digits.data() + digits.size() && number >= MinValue && number <= MaxValue;
}

void IntInputField::OnTextChanged(const std::string& text) {
  try {
    int number = 0;
    Reads(text, number) ? SetCurrentNumber(number) : InputFieldBGImage->SetColor(NotOkColor);
  } catch (const std::exception& failure) {
    engine::LogError("Kes - exception ", failure.what());
  }
}

void IntInputField::OnDeselected(const std::string& text) {
  int number = 0;
  if (!Reads(text, number)) SetCurrentNumberExternal(CurrentNumber);
}

DESCRIBE(IntInputField,
         FIELDS(InputFieldBGImage, OkColor, NotOkColor, InputField, CurrentNumber, TextToPreview, MinValue, MaxValue),
         OPERATIONS(SetCurrentNumber, SetCurrentNumberExternal))

void SetRandomUINumberView::Setup() { NumberText->SetNumber(VectorUtilityZid::Random(NumberRange)); }
DESCRIBE(SetRandomUINumberView, FIELDS(NumberText, NumberRange))
