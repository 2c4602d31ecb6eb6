/*
 * Fades and recolours images, lines and sprites, and moves blend shape weights, with routines that
 * follow a curve. A component starts a private routine, whose steps put the curve's value at t
 * into a Lerp between two ends and write the result to the target. The image tweens and the
 * repeating blend shape stop their routine by the name "TweenCRT", so a rename of that method must
 * reach those strings too; lines and sprites keep a handle instead. Line and sprite changes set
 * out from the colour on show, the others from values in their fields.
 */
#include "ZidFramework/Effects/LookTweens.h"

#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

// -------------------------------------------------------------------------------------------------------------- images

DESCRIBE(RestartableImageAlphaTween, FIELDS(Image, StartEndAlphaValue, Curve, Duration, StartOnEnable),
         OPERATIONS(StartTween))

void RestartableImageAlphaTween::OnReset() { FillOwn(*this, Image); }
void RestartableImageAlphaTween::OnEnabled() {
  if (StartOnEnable) StartTween();
}
// The old routine goes first; two at once would both write the image's colour and it would flicker
// between them.
void RestartableImageAlphaTween::StartTween() {
  StopRoutines("TweenCRT");
  StartRoutine(TweenCRT());
}
Routine RestartableImageAlphaTween::TweenCRT() {
  // Taken once as the routine begins. Red, green and blue are written back from this copy at the
  // steps, so a colour set by others during the fade is overwritten. The old alpha doesn't matter,
  // as WithAlpha replaces it.
  const Color color = Image->Color;
  co_await Glide(Duration, [&](float t) {
    Image->SetColor(color.WithAlpha(VectorUtilityZid::Lerp(StartEndAlphaValue, Curve.Evaluate(t))));
  });
}

DESCRIBE(RestartableImageColorTween,
         FIELDS(Image, StartColor, EndColor, Curve, Duration, UseScaledTime, StartOnEnable, StopOnDisable),
         OPERATIONS(StartTween, StopTween))

void RestartableImageColorTween::OnReset() { FillOwn(*this, Image); }
void RestartableImageColorTween::OnEnabled() {
  if (StartOnEnable) StartTween();
}
void RestartableImageColorTween::OnDisabled() {
  if (StopOnDisable) StopTween();
}
void RestartableImageColorTween::StartTween() {
  StopTween();
  StartRoutine(TweenCRT());
}
// Leaves the image in the colour it has reached. Neither end is restored.
void RestartableImageColorTween::StopTween() { StopRoutines("TweenCRT"); }
Routine RestartableImageColorTween::TweenCRT() {
  co_await OverTime(
      Duration, [this](float t) { Image->SetColor(Lerp(StartColor, EndColor, Curve.Evaluate(t))); }, UseScaledTime);
  // Lands on EndColor even where the curve doesn't finish at exactly 1.
  Image->SetColor(EndColor);
}

DESCRIBE(RepeatableImageAlphaTween,
         FIELDS(Image, StartEndAlphaValue, Curve, Duration, UseMirroredSampling, UseScaledTime, StartOnEnable,
                StopOnDisable),
         OPERATIONS(StartTween))

void RepeatableImageAlphaTween::OnReset() { FillOwn(*this, Image); }
void RepeatableImageAlphaTween::OnEnabled() {
  if (StartOnEnable) StartTween();
}
void RepeatableImageAlphaTween::OnDisabled() {
  if (!StopOnDisable) return;
  StopRoutines("TweenCRT");
  // The routine has to be stopped before this, or a later step could write over the start value.
  // With the default range of 0 to 1 the image is left invisible.
  if (Image) Image->SetAlpha(StartEndAlphaValue.x);
}
void RepeatableImageAlphaTween::StartTween() {
  StopRoutines("TweenCRT");
  StartRoutine(TweenCRT());
}
// With a range of 0 to 1, a curve value of 0.25 shows the image at alpha 0.25. The range and the
// curve are read anew at the steps, so changes to them take effect while it runs; the base colour
// stays the one copied here.
Routine RepeatableImageAlphaTween::TweenCRT() {
  const Color color = Image->Color;
  co_await OverAndOver(
      Duration, UseMirroredSampling,
      [&](float t) { Image->SetColor(color.WithAlpha(VectorUtilityZid::Lerp(StartEndAlphaValue, Curve.Evaluate(t)))); },
      UseScaledTime);
}

// --------------------------------------------------------------------------------------------------- lines and sprites

DESCRIBE(LineRendererColorTween, FIELDS(MyLineRenderer, ColorChangeCurve, TestStartColor, TestEndColor, TestTime),
         OPERATIONS(TestCacheColorsFromLR, TestChangeColors))

void LineRendererColorTween::SetLineRendererColor(const Color& color, bool isStart) {
  if (isStart) {
    MyLineRenderer->SetStartColor(color);
  } else {
    MyLineRenderer->SetEndColor(color);
  }
}
void LineRendererColorTween::ChangeColor(const Color& newColor, bool isStartColor, float time) {
  // A reference, so that the handle stored below lands in the right member. Both ends run
  // ChangeCRT, and the handles let one be stopped while the other goes on.
  RoutineHandle& running = isStartColor ? _startCoroutine : _endCoroutine;
  StopRoutine(running);
  // Without a time the colour is set at once. The old routine has been stopped by then, so it
  // can't write over the new colour.
  if (time > 0) {
    running = StartRoutine(ChangeCRT(newColor, isStartColor, time));
  } else {
    SetLineRendererColor(newColor, isStartColor);
  }
}
void LineRendererColorTween::ChangeBothColors(const Color& newStartColor, const Color& newEndColor, float time) {
  ChangeColor(newStartColor, true, time);
  ChangeColor(newEndColor, false, time);
}
// The colour comes by value because the routine outlives the call: a reference to the caller's
// colour could dangle after the first wait.
Routine LineRendererColorTween::ChangeCRT(Color newColor, bool isStart, float time) {
  // Where the line stands now, perhaps halfway through a change that was cut off, so a takeover
  // shows no jump. From 0.2 to 1 in one channel, a curve value of 0.5 gives 0.6.
  const Color old = isStart ? MyLineRenderer->GetStartColor() : MyLineRenderer->GetEndColor();
  co_await OverTime(time,
                    [&](float t) { SetLineRendererColor(Lerp(old, newColor, ColorChangeCurve.Evaluate(t)), isStart); });
  SetLineRendererColor(newColor, isStart);
}
// Copies what the line shows into the test fields; TestChangeColors then leads back to these
// colours after others have been tried.
void LineRendererColorTween::TestCacheColorsFromLR() {
  TestStartColor = MyLineRenderer->GetStartColor();
  TestEndColor = MyLineRenderer->GetEndColor();
}

DESCRIBE(MultipleSpriteColorTween, FIELDS(SpriteRendererList, ColorChangeCurve, TestColor, TestTime),
         OPERATIONS(SetSpritesColor, TestCacheColorsFromSprites, TestChangeColors))

void MultipleSpriteColorTween::SetSpritesColor(const Color& newColor) {
  for (const Ref<SpriteRenderer>& sprite : SpriteRendererList)
    if (sprite) sprite->SetColor(newColor);
}
void MultipleSpriteColorTween::ChangeColor(const Color& newColor, float time) {
  StopRoutine(_startCoroutine);
  // ChangeCRT reads the first sprite, so an empty list must not get that far. A time of 0 has no
  // path of its own here, unlike with lines, but goes through the routine too.
  if (!SpriteRendererList.empty()) _startCoroutine = StartRoutine(ChangeCRT(newColor, time));
}
Routine MultipleSpriteColorTween::ChangeCRT(Color newColor, float time) {
  const Color old = SpriteRendererList.front()->Color;
  // All sprites get the same blend from the first one's colour. One that looked different before
  // jumps to it at the first step.
  co_await OverTime(time, [&](float t) { SetSpritesColor(Lerp(old, newColor, ColorChangeCurve.Evaluate(t))); });
  SetSpritesColor(newColor);
}
void MultipleSpriteColorTween::TestCacheColorsFromSprites() {
  if (!SpriteRendererList.empty()) TestColor = SpriteRendererList.front()->Color;
}

// -------------------------------------------------------------------------------------------------------- blend shapes

DESCRIBE(TweenSkinnedMeshRendererBlendShapeEffect,
         FIELDS(_skinnedMeshRenderer, _blendShapeIndex, _startEndValue, _duration, _curve), OPERATIONS(StartBlend))

Routine TweenSkinnedMeshRendererBlendShapeEffect::BlendCRT() {
  // With the default range of 0 to 100, a curve value of 0.25 gives a weight of 25. Nothing is
  // written after the glide, so the shape stays at what the last step gave.
  co_await Glide(_duration, [this](float t) {
    _skinnedMeshRenderer->SetBlendShapeWeight(_blendShapeIndex,
                                              VectorUtilityZid::Lerp(_startEndValue, _curve.Evaluate(t)));
  });
}

DESCRIBE(RepetableTweenSkinnedMeshRendererBlendShapeEffect,
         FIELDS(_skinnedMeshRenderer, _blendShapeIndex, _startEndValue, _duration, _curve, _randomTimeStart,
                _startOnEnable),
         OPERATIONS(SetRandomTimeStart, StartTween, StopTween))

void RepetableTweenSkinnedMeshRendererBlendShapeEffect::OnEnabled() {
  // Needs no stop before it, as OnDisabled ends the routine and puts the weight back.
  if (_startOnEnable) StartRoutine(TweenCRT());
}
void RepetableTweenSkinnedMeshRendererBlendShapeEffect::StartTween() {
  StopTween();
  StartRoutine(TweenCRT());
}
void RepetableTweenSkinnedMeshRendererBlendShapeEffect::StopTween() {
  StopRoutines("TweenCRT");
  // Comes after the stop, so that no later step replaces the start value.
  if (_skinnedMeshRenderer) _skinnedMeshRenderer->SetBlendShapeWeight(_blendShapeIndex, _startEndValue.x);
}
// Mirroring is off, so a smooth way back has to be in the curve itself: one that ends at 1 leaps
// to the start with the next round. The last argument is drawn once a run, between 0 and
// _duration, or is 0 when the random start is off.
Routine RepetableTweenSkinnedMeshRendererBlendShapeEffect::TweenCRT() {
  co_await OverAndOver(
      _duration, false,
      [this](float t) {
        _skinnedMeshRenderer->SetBlendShapeWeight(_blendShapeIndex,
                                                  VectorUtilityZid::Lerp(_startEndValue, _curve.Evaluate(t)));
      },
      true, _randomTimeStart ? Random::Range(0.f, _duration) : 0);
}
