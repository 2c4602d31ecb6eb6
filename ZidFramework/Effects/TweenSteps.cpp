/*
 * Plays a change of some visible value as one step of a chain, and calls Complete() when the chain
 * may go on. CustomExecute starts TweenCRT, which puts the target at its start, reads what must
 * stay fixed, shows the change share by share and finishes on the end. Derived steps supply Show,
 * or ShowValue where a curve comes between. Completing is separate from showing: by the execution
 * type it comes with the end, after a delay of its own, or at once.
 */
#include "ZidFramework/Effects/TweenSteps.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Light.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Effects/Lighting.h"

using namespace engine;

DESCRIBE(TweenEffectBase, FIELDS(_duration, _customExecuteDelay))

void TweenEffectBase::CustomExecute() {
  // Without a duration there is no routine and no GoToStart, as the end is shown within this call.
  // ReadStart is still needed, for ShowEnd can depend on the values it keeps.
  if (_duration <= 0) {
    ReadStart();
    Finish();
  } else if (!StartRoutine(TweenCRT())) {
    return;  // it has nothing to change
  }
  // Runs beside the tween: with the defaults of 0.5 s and 0.25 s the chain goes on when half the
  // time has passed.
  if (GetExecutionType() == ExecutionType::UseCustomExecuteDelay) StartRoutine(DelayedExecuteCRT());
  if (GetExecutionType() == ExecutionType::ExecuteImmediately) Complete();
}
Routine TweenEffectBase::TweenCRT() {
  GoToStart();
  ReadStart();
  co_await OverTime(_duration, [this](float share) { Show(share); });
  Finish();
}
void TweenEffectBase::Finish() {
  // Shown before Complete(), so the next step finds the end value in place.
  ShowEnd();
  if (GetExecutionType() == ExecutionType::UseDurationToExecute) Complete();
}
Routine TweenEffectBase::DelayedExecuteCRT() {
  co_await Seconds(_customExecuteDelay);
  Complete();
}

DESCRIBE(CurveTweenEffectBase, FIELDS(_executionType, _curve))

// -------------------------------------------------------------------------------------------------------- plain values

DESCRIBE(TweenCanvasGroupAlphaEffect, FIELDS(_canvasGroup, _startEndValue))
DESCRIBE(TweenImageFillEffect, FIELDS(_image, _startEndValue))
DESCRIBE(TweenSliderFillEffect, FIELDS(_slider, _startEndValue))

void TweenCanvasGroupAlphaEffect::ShowValue(float factor) {
  _canvasGroup->SetAlpha(VectorUtilityZid::Lerp(_startEndValue, factor));
}
void TweenImageFillEffect::ShowValue(float factor) {
  _image->SetFillAmount(VectorUtilityZid::Lerp(_startEndValue, factor));
}
void TweenSliderFillEffect::ShowValue(float factor) {
  _slider->SetValue(VectorUtilityZid::Lerp(_startEndValue, factor));
}

DESCRIBE(LightColorTweenEffect, FIELDS(_light, _useLightID, _lightID, _useGradient, _gradient, _startColor, _endColor))

void LightColorTweenEffect::ReadStart() {
  // Looked up anew for each run, then kept for ShowValue. The ID must be known to the controller
  // by now, since the result is used at once.
  _cachedLight = _useLightID ? LightIDController::Instance->GetLightID(_lightID)->GetLight() : _light;
}
void LightColorTweenEffect::ShowValue(float factor) {
  _cachedLight->SetColor(_useGradient ? _gradient.Evaluate(factor) : Lerp(_startColor, _endColor, factor));
}

DESCRIBE(MaterialUVTweenEffect, FIELDS(_material, _curveX, _curveY, _uvID, _executeImmediately, _useDurationToExecute))

TweenEffectBase::ExecutionType MaterialUVTweenEffect::GetExecutionType() const {
  // With both switches on, _executeImmediately wins; with both off, the delay counts.
  return _executeImmediately     ? ExecutionType::ExecuteImmediately
         : _useDurationToExecute ? ExecutionType::UseDurationToExecute
                                 : ExecutionType::UseCustomExecuteDelay;
}
void MaterialUVTweenEffect::Show(float share) {
  const Property uv = _uvID;
  // Read back first so that x and y, the scale, survive: (2, 2, 0, 0) with curve values of 0.5 and
  // 0 becomes (2, 2, 0.5, 0).
  Vector4 place = _material->GetVector(uv);
  place.z = _curveX.Evaluate(share);
  place.w = _curveY.Evaluate(share);
  _material->SetVector(uv, place);
}

// -------------------------------------------------------------------------------------------------------------- places

DESCRIBE(TweenPositionRotationScaleEffect,
         FIELDS(_targetTransform, _startTransform, _endTransform, _targetTransformRect, _startTransformRect,
                _endTransformRect, _useCameraManagerTransformAsTarget, _interpolateRotationInEuler,
                _useAnchoredPosition, _isPositionLocal, _useCustomScaleCurve, _scaleCurve),
         OPERATIONS(SetTarget))

void TweenPositionRotationScaleEffect::CustomExecute() {
  // Comes before Super, which may already move the target. It replaces one given by SetTarget().
  if (_useCameraManagerTransformAsTarget) _targetTransform = CameraManager::Instance->CameraTransform;
  Super::CustomExecute();
}

void TweenPositionRotationScaleEffect::GoToStart() {
  if (_useAnchoredPosition) {
    _targetTransformRect->SetPosition(_startTransformRect->GetPosition());
  } else {
    Place(*_targetTransform, _isPositionLocal, PositionOf(*_startTransform, _isPositionLocal));
  }
  _targetTransform->SetRotation(_startTransform->GetRotation());
  _targetTransform->SetLocalScale(_startTransform->GetLocalScale());
}

void TweenPositionRotationScaleEffect::ReadStart() {
  // The start is kept while the end is read afresh at each step, so the start transform may be the
  // target itself without its start running along. This position is read for anchored rectangles
  // too, because ShowEnd() places by it.
  _startPosition3 = PositionOf(*_startTransform, _isPositionLocal);
  _startPosition2 = _useAnchoredPosition ? _startTransformRect->GetPosition() : Vector2();
  _startRotationQuaternion = _startTransform->GetRotation();
  _startRotationEuler = _startTransform->GetEuler();
  _startScale = _startTransform->GetLocalScale();
}

void TweenPositionRotationScaleEffect::ShowPosition(float factor) {
  Place(*_targetTransform, _isPositionLocal,
        Lerp(_startPosition3, PositionOf(*_endTransform, _isPositionLocal), factor));
}

void TweenPositionRotationScaleEffect::ShowValue(float factor) {
  if (_useAnchoredPosition) {
    _targetTransformRect->SetPosition(Lerp(_startPosition2, _endTransformRect->GetPosition(), factor));
  } else {
    ShowPosition(factor);
  }
  // From 350 to 10 degrees, the Euler way passes through 180 and Slerp through 0.
  _targetTransform->SetRotation(_interpolateRotationInEuler
                                    ? Quaternion::Euler(Lerp(_startRotationEuler, _endTransform->GetEuler(), factor))
                                    : Slerp(_startRotationQuaternion, _endTransform->GetRotation(), factor));
  _targetTransform->SetLocalScale(Lerp(_startScale, _endTransform->GetLocalScale(), factor));
}

void TweenPositionRotationScaleEffect::Show(float share) {
  ShowValue(_curve.Evaluate(share));
  // Follows ShowValue, which has just set a scale of its own. It takes the plain share of time, so
  // _curve does not bend it.
  if (_useCustomScaleCurve) _targetTransform->SetLocalScale(Vector3::One * _scaleCurve.Evaluate(share));
}

void TweenPositionRotationScaleEffect::ShowEnd() {
  const float factor = _curve.Evaluate(1);
  ShowValue(factor);
  if (_useAnchoredPosition) ShowPosition(factor);  // whatever holds the two rectangles
  if (_useCustomScaleCurve) _targetTransform->SetLocalScale(Vector3::One * _scaleCurve.Evaluate(factor));
}
