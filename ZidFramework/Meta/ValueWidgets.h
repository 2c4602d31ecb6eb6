#pragma once

#include <vector>

#include "Engine/Interface/Widgets.h"
#include "Engine/Math/Curve.h"
#include "Engine/Math/Gradient.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"

// ---------------------------------------------------------------------------------------- the shares of several values

// The middle slider reaches up to where the right one begins and lies behind the left one; the right one fills from the
// right.
class TripleValueUIBar : public engine::Component {
 public:
  engine::Ref<engine::Slider> LeftSlider;
  engine::Ref<engine::Slider> MiddleSlider;
  engine::Ref<engine::Slider> RightSlider;

  void SetValues(float left, float middle, float right);
  COMPONENT(TripleValueUIBar, engine::Component)
};

// Each slider reaches from the start to the end of its share and lies behind the one before it.
class MultipleValueUIBar : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Slider>> SliderList;  // no fewer than there are values

  void SetValues(const std::vector<float>& values);
  void SetColor(int index, const engine::Color& color);
  COMPONENT(MultipleValueUIBar, engine::Component)
};

// -------------------------------------------------------------------------------------------------------- more sliders

enum class UISliderLerpType {
  Time,   // as long for every way
  Value,  // as fast
};

// Glides to its new value.
class UISliderTimed : public engine::Component {
 public:
  engine::Ref<engine::Slider> Slider;
  UISliderLerpType LerpType = UISliderLerpType::Value;
  engine::Curve LerpCurve = engine::Curve::Linear();
  float LerpTime = 0.5f;  // seconds
  float LerpValuePerSecond = 1;

  void SetValue(float value) { SetValue(value, false); }
  void SetValue(float value, bool instant);

  void OnReset() override;

 private:
  engine::Routine MoveCRT();
  float _targetValue = 0;
  COMPONENT(UISliderTimed, engine::Component)
};

// Colours something by a slider's value: health from green to red.
class UISliderGradientColorValueChangeView : public engine::Component {
 public:
  void OnFirstFrame() override;

 protected:
  virtual engine::Graphic& GetGraphic() const = 0;

 private:
  void OnValueChanged(float value) { GetGraphic().Color = _gradient.Evaluate(value); }
  engine::Gradient _gradient;
  engine::Ref<engine::Slider> _slider;
  COMPONENT(UISliderGradientColorValueChangeView, engine::Component)
};
class UISliderGradientColorValueChangeImageView : public UISliderGradientColorValueChangeView {
  engine::Graphic& GetGraphic() const override { return *_image; }
  engine::Ref<engine::Image> _image;
  COMPONENT(UISliderGradientColorValueChangeImageView, UISliderGradientColorValueChangeView)
};
class UISliderGradientColorValueChangeTextView : public UISliderGradientColorValueChangeView {
  engine::Graphic& GetGraphic() const override { return *_text; }
  engine::Ref<engine::Label> _text;
  COMPONENT(UISliderGradientColorValueChangeTextView, UISliderGradientColorValueChangeView)
};

// ------------------------------------------------------------------------------------------------------------- numbers

// A number that the player changes by dragging from it.
class UIDraggableInt : public engine::Component {
 public:
  enum class DistanceType {
    Vertical,
    Horizontal,
    Both,      // up and to the right
    RadialCW,  // around the place where it was pressed
  };

  float MinimumValue = 0;
  float MaximumValue = 0;
  float ValueDeltaInWidth = 2;  // steps for a drag as long as the screen is wide
  engine::Ref<engine::Label> Text;
  float CurrentValue = 0;
  SafeEvent<float> OnValueChanged;
  bool UseDistanceCurve = false;  // slower at first
  engine::Curve DistanceCurve = engine::Curve::EaseInOut();
  float MaxCurveDistanceWidthPercentage = 0.5f;  // of the screen's width, where the curve ends
  float AnglesPerValue = 1;                      // value per degree, going around
  DistanceType DistanceMode = DistanceType::Horizontal;
  int DecimalCount = 2;

  void ChangeValue(float newValue);

  void OnEnabled() override;
  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnFrame() override;

 private:
  void Drag(const engine::Vector2& pointer);
  bool _isPressed = false;
  engine::Vector2 _pressedPosition;  // pixels on the screen, like the next
  engine::Vector2 _lastAppliedPosition;
  float _pressedValue = 0;
  COMPONENT(UIDraggableInt, engine::Component)
};

// Takes whole numbers within a range, and says by its colour whether what is typed is one.
class IntInputField : public engine::Component {
 public:
  engine::Ref<engine::Image> InputFieldBGImage;
  engine::Color OkColor = engine::Color::Green;
  engine::Color NotOkColor = engine::Color::Red;
  engine::Ref<engine::InputField> InputField;
  int CurrentNumber = 1;
  engine::Ref<engine::Label> TextToPreview;
  SafeEvent<int> OnValueChanged;
  int MinValue = 1;
  int MaxValue = 2147483647;

  void SetCurrentNumber(int n);
  void SetCurrentNumberInternal(int n) { SetCurrentNumber(n); }
  void SetCurrentNumberExternal(int n);  // as if it were typed

  void OnCreated() override;

 private:
  bool Reads(const std::string& text, int& number) const;
  void OnTextChanged(const std::string& text);
  void OnDeselected(const std::string& text);
  COMPONENT(IntInputField, engine::Component)
};

// Another number for each level.
class SetRandomUINumberView : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::Label> NumberText;
  engine::Vector2Int NumberRange{12, 100};  // without the upper end

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(SetRandomUINumberView, GameplayBehaviourBase)
};
