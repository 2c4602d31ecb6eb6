#pragma once

#include "Engine/Interface/Graphic.h"
#include "Engine/Math/Curve.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/SpriteRenderer.h"

// Components that change colours, opacity and shapes along a curve. Durations are seconds; of game time, where there is
// no UseScaledTime. Started again, those that have one routine begin anew.

// -------------------------------------------------------------------------------------------------------------- images

class RestartableImageAlphaTween : public engine::Component {
 public:
  engine::Ref<engine::Image> Image;
  engine::Vector2 StartEndAlphaValue{0, 1};
  engine::Curve Curve = engine::Curve::EaseInOut();
  float Duration = 0.25f;
  bool StartOnEnable = false;

  void StartTween();

  void OnEnabled() override;
  void OnReset() override;

 private:
  engine::Routine TweenCRT();
  COMPONENT(RestartableImageAlphaTween, engine::Component)
};

class RestartableImageColorTween : public engine::Component {
 public:
  engine::Ref<engine::Image> Image;
  engine::Color StartColor = engine::Color::White;
  engine::Color EndColor = engine::Color::Black;
  engine::Curve Curve = engine::Curve::EaseInOut();
  float Duration = 0.25f;
  bool UseScaledTime = true;
  bool StartOnEnable = false;
  bool StopOnDisable = true;

  void StartTween();
  void StopTween();

  void OnEnabled() override;
  void OnDisabled() override;
  void OnReset() override;

 private:
  engine::Routine TweenCRT();
  COMPONENT(RestartableImageColorTween, engine::Component)
};

// Blinks.
class RepeatableImageAlphaTween : public engine::Component {
 public:
  engine::Ref<engine::Image> Image;
  engine::Vector2 StartEndAlphaValue{0, 1};
  engine::Curve Curve = engine::Curve::EaseInOut();
  float Duration = 0.25f;
  bool UseMirroredSampling = true;  // back again too; off: it leaps back
  bool UseScaledTime = true;
  bool StartOnEnable = false;
  bool StopOnDisable = false;  // and takes on its start value

  void StartTween();

  void OnEnabled() override;
  void OnDisabled() override;
  void OnReset() override;

 private:
  engine::Routine TweenCRT();
  COMPONENT(RepeatableImageAlphaTween, engine::Component)
};

// --------------------------------------------------------------------------------------------------- lines and sprites

// A new change of a colour takes over from the one that is running, wherever that has got to.

class LineRendererColorTween : public engine::Component {
 public:
  engine::Ref<engine::LineRenderer> MyLineRenderer;
  engine::Curve ColorChangeCurve;
  engine::Color TestStartColor;
  engine::Color TestEndColor;
  float TestTime = 3;  // seconds

  void ChangeColor(const engine::Color& newColor, bool isStartColor, float time);  // seconds
  void ChangeBothColors(const engine::Color& newStartColor, const engine::Color& newEndColor, float time);
  void SetLineRendererColor(const engine::Color& color, bool isStart);

  // For designers who try colours out.
  void TestCacheColorsFromLR();
  void TestChangeColors() { ChangeBothColors(TestStartColor, TestEndColor, TestTime); }

 private:
  engine::Routine ChangeCRT(engine::Color newColor, bool isStart, float time);
  engine::RoutineHandle _startCoroutine;
  engine::RoutineHandle _endCoroutine;
  COMPONENT(LineRendererColorTween, engine::Component)
};

class MultipleSpriteColorTween : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SpriteRenderer>> SpriteRendererList;  // all begin with the colour of the first
  engine::Curve ColorChangeCurve;
  engine::Color TestColor;
  float TestTime = 3;  // seconds

  void ChangeColor(const engine::Color& newColor, float time);  // seconds
  void SetSpritesColor(const engine::Color& newColor);

  // For designers who try colours out.
  void TestCacheColorsFromSprites();
  void TestChangeColors() { ChangeColor(TestColor, TestTime); }

 private:
  engine::Routine ChangeCRT(engine::Color newColor, float time);
  engine::RoutineHandle _startCoroutine;
  COMPONENT(MultipleSpriteColorTween, engine::Component)
};

// -------------------------------------------------------------------------------------------------------- blend shapes

class TweenSkinnedMeshRendererBlendShapeEffect : public engine::Component {
 public:
  void StartBlend() { StartRoutine(BlendCRT()); }  // beside one that is running

 private:
  engine::Routine BlendCRT();
  engine::Ref<engine::SkinnedMeshRenderer> _skinnedMeshRenderer;
  int _blendShapeIndex = 0;
  engine::Vector2 _startEndValue{0, 100};  // percent
  float _duration = 0.5f;
  engine::Curve _curve = engine::Curve::EaseInOut();
  COMPONENT(TweenSkinnedMeshRendererBlendShapeEffect, engine::Component)
};

// Breathes.
class RepetableTweenSkinnedMeshRendererBlendShapeEffect : public engine::Component {
 public:
  bool GetRandomTimeStart() const { return _randomTimeStart; }
  void SetRandomTimeStart(bool randomTimeStart) { _randomTimeStart = randomTimeStart; }
  void StartTween();
  void StopTween();  // and goes back to the start

  void OnEnabled() override;
  void OnDisabled() override { StopTween(); }

 private:
  void Show(float share);
  engine::Routine TweenCRT();
  engine::Ref<engine::SkinnedMeshRenderer> _skinnedMeshRenderer;
  int _blendShapeIndex = 0;
  engine::Vector2 _startEndValue{0, 100};  // percent
  float _duration = 0.5f;
  engine::Curve _curve = engine::Curve::EaseInOut();
  bool _randomTimeStart = true;  // so that a crowd doesn't breathe in step
  bool _startOnEnable = true;
  COMPONENT(RepetableTweenSkinnedMeshRendererBlendShapeEffect, engine::Component)
};
