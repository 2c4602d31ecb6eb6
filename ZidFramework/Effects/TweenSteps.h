#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Math/Gradient.h"
#include "ZidFramework/Effects/SequenceEffects.h"

namespace engine {
class CanvasGroup;
class Image;
class Light;
class Material;
class Rectangle;
class Slider;
}  // namespace engine

// A step that changes one visible value over some game time, and says when the chain goes on.
class TweenEffectBase : public SequenceEffectBase {
 public:
  enum class ExecutionType {
    ExecuteImmediately,
    UseDurationToExecute,   // when the end is reached
    UseCustomExecuteDelay,  // after a time of its own, however long this takes
  };

 protected:
  void CustomExecute() override;
  virtual ExecutionType GetExecutionType() const = 0;
  virtual void ReadStart() {}          // values and targets that are to stay as they are now
  virtual void GoToStart() {}          // before that, if it takes time
  virtual void Show(float share) = 0;  // of the duration that has passed
  virtual void ShowEnd() { Show(1); }

  float _duration = 0.5f;             // seconds
  float _customExecuteDelay = 0.25f;  // seconds

 private:
  engine::Routine TweenCRT();
  engine::Routine DelayedExecuteCRT();
  void Finish();
  COMPONENT(TweenEffectBase, SequenceEffectBase)
};

// One whose value follows a curve.
class CurveTweenEffectBase : public TweenEffectBase {
 protected:
  ExecutionType GetExecutionType() const override { return _executionType; }
  void Show(float share) override { ShowValue(_curve.Evaluate(share)); }
  virtual void ShowValue(float factor) = 0;  // from its start, 0, to its end, 1

  ExecutionType _executionType = ExecutionType::UseDurationToExecute;
  engine::Curve _curve = engine::Curve::EaseInOut();
  COMPONENT(CurveTweenEffectBase, TweenEffectBase)
};

class TweenCanvasGroupAlphaEffect : public CurveTweenEffectBase {
  void ShowValue(float factor) override;

  engine::Ref<engine::CanvasGroup> _canvasGroup;
  engine::Vector2 _startEndValue{0, 1};
  COMPONENT(TweenCanvasGroupAlphaEffect, CurveTweenEffectBase)
};

class TweenImageFillEffect : public CurveTweenEffectBase {
  void ShowValue(float factor) override;

  engine::Ref<engine::Image> _image;
  engine::Vector2 _startEndValue{0, 1};
  COMPONENT(TweenImageFillEffect, CurveTweenEffectBase)
};

class TweenSliderFillEffect : public CurveTweenEffectBase {
  void ShowValue(float factor) override;

  engine::Ref<engine::Slider> _slider;
  engine::Vector2 _startEndValue{0, 1};
  COMPONENT(TweenSliderFillEffect, CurveTweenEffectBase)
};

class LightColorTweenEffect : public CurveTweenEffectBase {
 public:
  LightColorTweenEffect() { _duration = 1; }

 private:
  void ReadStart() override;
  void ShowValue(float factor) override;

  engine::Ref<engine::Light> _light;
  bool _useLightID = true;  // the light known by _lightID, in place of _light
  std::string _lightID = "MainDirectionalLight";
  bool _useGradient = true;  // else from the start colour to the end colour
  engine::Gradient _gradient;
  engine::Color _startColor = engine::Color::White;
  engine::Color _endColor = engine::Color::White;
  engine::Ref<engine::Light> _cachedLight;
  COMPONENT(LightColorTweenEffect, CurveTweenEffectBase)
};

// Moves a texture over everything that has the material.
class MaterialUVTweenEffect : public TweenEffectBase {
  ExecutionType GetExecutionType() const override;
  void Show(float share) override;

  engine::Ref<engine::Material> _material;
  engine::Curve _curveX = engine::Curve::EaseInOut();
  engine::Curve _curveY = engine::Curve::Constant(0);
  std::string _uvID = "_MainTex_ST";  // a vector: scale, then offset
  bool _executeImmediately = false;
  bool _useDurationToExecute = true;
  COMPONENT(MaterialUVTweenEffect, TweenEffectBase)
};

// Moves, turns and scales a transform from where one is to where another is, also while that one moves.
class TweenPositionRotationScaleEffect : public CurveTweenEffectBase {
 public:
  void SetTarget(const engine::Ref<engine::Transform>& target) { _targetTransform = target; }

 private:
  void CustomExecute() override;
  void GoToStart() override;
  void ReadStart() override;
  void Show(float share) override;
  void ShowValue(float factor) override;
  void ShowEnd() override;
  void ShowPosition(float factor);

  engine::Ref<engine::Transform> _targetTransform, _startTransform, _endTransform;
  engine::Ref<engine::Rectangle> _targetTransformRect, _startTransformRect, _endTransformRect;
  bool _useCameraManagerTransformAsTarget = false;
  bool _interpolateRotationInEuler = false;  // can turn the long way round
  bool _useAnchoredPosition = false;         // of the rectangles, from where their anchors hold them
  bool _isPositionLocal = false;
  bool _useCustomScaleCurve = false;  // the scale on all axes, whatever start and end have
  engine::Curve _scaleCurve = engine::Curve::EaseInOut();

  engine::Vector3 _startPosition3;
  engine::Vector2 _startPosition2;
  engine::Quaternion _startRotationQuaternion;
  engine::Vector3 _startRotationEuler;
  engine::Vector3 _startScale;
  COMPONENT(TweenPositionRotationScaleEffect, CurveTweenEffectBase)
};
