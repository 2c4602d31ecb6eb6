#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Math/Curve.h"
#include "Engine/Scene/Component.h"

// Lets a factor, 0 to 1, set a size or an opacity: bind UpdateValueByNormalizedFactor to an event that gives one.
class NormalizedController : public engine::Component {
 public:
  engine::Curve Curve = engine::Curve::EaseInOut();  // from the factor to the share of the range
  bool SetValueOnEnable = true;
  float ValueOnEnable = 0;  // a factor

  void UpdateValueByNormalizedFactor(float t);

  void OnEnabled() override;

 protected:
  virtual engine::Vector2 GetRange() const = 0;
  virtual void Apply(float value) = 0;
  COMPONENT(NormalizedController, engine::Component)
};

class RichTextTextSizeNormalizedController : public NormalizedController {
 public:
  engine::Ref<engine::Label> Text;
  engine::Vector2 TextSizeRange{50, 75};

  void OnReset() override;

 protected:
  engine::Vector2 GetRange() const override { return TextSizeRange; }
  void Apply(float value) override { Text->FontSize = value; }
  COMPONENT(RichTextTextSizeNormalizedController, NormalizedController)
};

class ScaleNormalizedController : public NormalizedController {
 public:
  engine::Ref<engine::Transform> Transform;
  engine::Vector2 ValueRange{1, 1.5f};

  void OnReset() override;

 protected:
  engine::Vector2 GetRange() const override { return ValueRange; }
  void Apply(float value) override { Transform->SetLocalScale(engine::Vector3::One * value); }
  COMPONENT(ScaleNormalizedController, NormalizedController)
};

class CanvasGroupNormalizedController : public NormalizedController {
 public:
  engine::Ref<engine::CanvasGroup> CanvasGroup;
  engine::Vector2 ValueRange{0, 1};

  void OnReset() override;

 protected:
  engine::Vector2 GetRange() const override { return ValueRange; }
  void Apply(float value) override { CanvasGroup->Alpha = value; }
  COMPONENT(CanvasGroupNormalizedController, NormalizedController)
};

// ---------------------------------------------------------------------------------------------------------- text sizes

// Makes a text larger or smaller than it was when enabled.
class ScaleRichTextTextFontSize : public engine::Component {
 public:
  engine::Ref<engine::Label> Text;
  float FontSizeFactor = 1;
  float InitialFontSize = 50;

  void Scale(float s);

  void OnEnabled() override;
  COMPONENT(ScaleRichTextTextFontSize, engine::Component)
};

// Lets the letters swell one after the other, as if a wave ran through the text; also while the game is paused.
class TextAnimationIncrease : public engine::Component {
 public:
  engine::Ref<engine::Label> TextComponent;
  float BaseSize = 1;  // times the letter's own
  float Amplitude = 1.5f;
  float Frequency = -10;  // radians per second; below 0 the wave runs on towards the end
  float WaveSize = 0.5f;  // radians from letter to letter

  void OnFrame() override;
  COMPONENT(TextAnimationIncrease, engine::Component)
};
