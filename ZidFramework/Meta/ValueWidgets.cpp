/*
 * Widgets that show or take numbers: bars divided into shares, sliders that glide or colour
 * something, and two number inputs. The bars turn raw values into fractions of their sum. The
 * draggable number notes where it was pressed and then follows the pointer each frame, passing
 * each result through ChangeValue, which clamps, shows and announces it. The typed one checks each
 * change of its text and takes over only whole numbers within its range, keeping the last good one
 * to fall back on.
 */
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

using namespace engine;

// ---------------------------------------------------------------------------------------- the shares of several values

DESCRIBE(TripleValueUIBar, FIELDS(LeftSlider, MiddleSlider, RightSlider))

void TripleValueUIBar::SetValues(float left, float middle, float right) {
  const float sum = left + middle + right;
  // Written this way round so that NaN ends up here too, as well as zero and negative sums. The
  // second call has a sum of 3, so it goes no deeper and shows equal thirds.
  if (!(sum > 0)) return SetValues(1, 1, 1);
  LeftSlider->SetValue(left / sum);
  // The left slider covers the start of this one, so this must include its share: 2, 3 and 5 give
  // 0.2, 0.5 and 0.5.
  MiddleSlider->SetValue((left + middle) / sum);
  RightSlider->SetValue(right / sum);
}

DESCRIBE(MultipleValueUIBar, FIELDS(SliderList), OPERATIONS(SetValues))

void MultipleValueUIBar::SetValues(const std::vector<float>& values) {
  const std::size_t count = std::min(values.size(), SliderList.size());
  if (count < values.size())
    Log(LogLevel::Error, Join(values.size(), " values for ", count, " sliders, the rest is left out"), this);
  for (std::size_t i = 0; i < SliderList.size(); ++i) SliderList[i]->GetObject().SetActive(i < count);
  // Only the values that have a slider count, so the visible shares still fill the whole bar.
  const float total = std::accumulate(values.begin(), values.begin() + count, 0.f);
  float sum = 0;
  for (std::size_t i = 0; i < count; ++i) {
    // The running sum turns 1, 1, 2 into ends at 0.25, 0.5 and 1. Without a positive total, all
    // shares are equal. The last end is set to exactly 1, so that rounding leaves no gap.
    sum += total > 0 ? values[i] / total : 1 / static_cast<float>(count);
    SliderList[i]->SetValue(i + 1 == count ? 1 : sum);
  }
}
void MultipleValueUIBar::SetColor(int index, const Color& color) {
  if (HasEntry(SliderList, index, *this)) SliderList[index]->Fill->Color = color;
}

// -------------------------------------------------------------------------------------------------------- more sliders

DESCRIBE(UISliderTimed, FIELDS(Slider, LerpType, LerpCurve, LerpTime, LerpValuePerSecond), OVERLOAD(SetValue, float))

void UISliderTimed::OnReset() { FillOwn(*this, Slider); }

void UISliderTimed::SetValue(float value, bool instant) {
  // A glide still under way would go on writing its own values against the new one, even after an
  // instant change.
  StopRoutines("MoveCRT");
  _targetValue = value;
  if (instant) {
    Slider->SetValue(value);
  } else {
    StartRoutine(MoveCRT());
  }
}

Routine UISliderTimed::MoveCRT() {
  // Starting from where the slider stands lets a new target take over in mid-glide without a jump.
  const float start = Slider->GetValue(), end = _targetValue;
  float duration = LerpTime;
  if (LerpType == UISliderLerpType::Value) {
    // Keeps the division below from meeting zero or a negative speed. At 1 per second, going from
    // 0.2 to 0.8 takes 0.6 seconds.
    LerpValuePerSecond = std::max(LerpValuePerSecond, 0.01f);
    duration = std::abs(end - start) / LerpValuePerSecond;
  }
  co_await OverTime(duration, [&](float t) { Slider->SetValue(Lerp(start, end, LerpCurve.Evaluate(t))); });
  // Lands exactly on the target, even if the curve does not end at 1.
  Slider->SetValue(end);
}

DESCRIBE(UISliderGradientColorValueChangeView, FIELDS(_gradient, _slider))

void UISliderGradientColorValueChangeView::OnFirstFrame() {
  _slider->OnValueChanged.AddListener({this, &Self::OnValueChanged});
  // The listener hears only later changes, so the first colour is set by hand.
  OnValueChanged(_slider->GetValue());
}

DESCRIBE(UISliderGradientColorValueChangeImageView, FIELDS(_image))
DESCRIBE(UISliderGradientColorValueChangeTextView, FIELDS(_text))

// ------------------------------------------------------------------------------------------------------------- numbers

DESCRIBE(UIDraggableInt,
         FIELDS(MinimumValue, MaximumValue, ValueDeltaInWidth, Text, CurrentValue, UseDistanceCurve, DistanceCurve,
                MaxCurveDistanceWidthPercentage, AnglesPerValue, DistanceMode, DecimalCount),
         OPERATIONS(ChangeValue))

void UIDraggableInt::ChangeValue(float newValue) {
  CurrentValue = Clamp(newValue, MinimumValue, MaximumValue);
  Text->Text = ToText(CurrentValue, DecimalCount);
  OnValueChanged.Invoke(CurrentValue);
}

void UIDraggableInt::OnEnabled() {
  // Brings a preset value into range, shows it and tells listeners; a press left over from before
  // is then dropped.
  ChangeValue(CurrentValue);
  _isPressed = false;
}

void UIDraggableInt::OnPointerDown(const PointerEvent& event) {
  _isPressed = true;
  _pressedPosition = _lastAppliedPosition = event.Position;
  _pressedValue = CurrentValue;
}

void UIDraggableInt::OnFrame() {
  // The release is read from the input itself, so a drag also ends when the pointer has left the
  // number.
  if (Input::IsMouseReleased(0)) _isPressed = false;
  if (_isPressed) Drag(Input::GetMousePosition());
}

void UIDraggableInt::Drag(const Vector2& pointer) {
  const Vector2 way = pointer - _pressedPosition;
  if (DistanceMode == DistanceType::RadialCW) {
    // Adds just the turn since the last applied position, so several full circles add up. With
    // AnglesPerValue at 0.5, a turn of 20 degrees changes the value by 10.
    ChangeValue(CurrentValue + SignedAngle(_lastAppliedPosition - _pressedPosition, way) * AnglesPerValue);
    _lastAppliedPosition = pointer;
    return;
  }
  const float screenWidth = static_cast<float>(Screen::Width);
  float distance = DistanceMode == DistanceType::Vertical     ? way.y
                   : DistanceMode == DistanceType::Horizontal ? way.x
                                                              : (way.x + way.y) / std::sqrt(2.f);
  if (UseDistanceCurve) {
    const float length = std::abs(distance), curveEnd = MaxCurveDistanceWidthPercentage * screenWidth;
    // On a screen 1000 wide with the default 0.5, the curve scales drags under 500 pixels and its
    // end value applies beyond. The comparison also avoids dividing by a curve length of zero.
    distance *= DistanceCurve.Evaluate(length < curveEnd ? length / curveEnd : 1);
  }
  // Counted from the value at the press, not the last frame's, so nothing builds up. Steps are
  // whole and rounded down: 2.5 gives 2, but -2.5 gives -3.
  ChangeValue(_pressedValue + std::floor(ValueDeltaInWidth * distance / screenWidth));
}

DESCRIBE(IntInputField,
         FIELDS(InputFieldBGImage, OkColor, NotOkColor, InputField, CurrentNumber, TextToPreview, MinValue, MaxValue),
         OPERATIONS(SetCurrentNumber, SetCurrentNumberExternal))

void IntInputField::OnCreated() {
  InputField->OnValueChanged.AddListener({this, &Self::OnTextChanged});
  InputField->OnDeselected.AddListener({this, &Self::OnDeselected});
  InputField->Kind = InputKind::Integer;
  SetCurrentNumberExternal(CurrentNumber);
}

void IntInputField::SetCurrentNumber(int n) {
  // Leaves the input field's text alone, so typing is not disturbed, and does not check the range;
  // OnTextChanged does that beforehand through Reads.
  CurrentNumber = n;
  TextToPreview->SetNumber(n);
  InputFieldBGImage->Color = OkColor;
  OnValueChanged.Invoke(n);
}
void IntInputField::SetCurrentNumberExternal(int n) { InputField->SetText(ToText(n)); }

bool IntInputField::Reads(const std::string& text, int& number) const {
  const std::string_view digits = Trimmed(text);
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  // The whole text must be used up, so "12a" fails, as do an empty text and a number too big for
  // an int. A number outside the range has already been written to the output, so callers may use
  // it only on true.
  return error == std::errc() && end == digits.data() + digits.size() && number >= MinValue && number <= MaxValue;
}

void IntInputField::OnTextChanged(const std::string& text) {
  try {
    int number = 0;
    if (Reads(text, number)) {
      SetCurrentNumber(number);
    } else {
      InputFieldBGImage->SetColor(NotOkColor);
    }
  } catch (const std::exception& failure) {
    LogError("Kes - exception ", failure.what());
  }
}

void IntInputField::OnDeselected(const std::string& text) {
  int number = 0;
  // Puts the last good number back: after 5, leaving the field with "abc" in it shows 5 again.
  if (!Reads(text, number)) SetCurrentNumberExternal(CurrentNumber);
}

DESCRIBE(SetRandomUINumberView, FIELDS(NumberText, NumberRange))

void SetRandomUINumberView::Setup() { NumberText->SetNumber(VectorUtilityZid::Random(NumberRange)); }
