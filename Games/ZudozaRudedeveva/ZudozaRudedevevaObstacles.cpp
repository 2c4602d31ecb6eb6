/*
 * Cuts obstacles apart and handles what follows. Cut on the obstacle ends its highlight, raises
 * its events and asks the sliceable to slice; once the base class has a result, the pieces are
 * given layers, physics and a push, and may shrink and vanish. Those later effects run as routines
 * over several frames, so they check that the body still exists. The blink component shows
 * selection through the materials' emission.
 */
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaObstacles.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(ZudozaRudedevevaSliceable,
         FIELDS(_delayBetweenSlices, _setResultObjectsToDynamicOnSliced, _changeLayerOnSliced, _newLayerName,
                _canBeSlicedOnce, _addForceOnSliced, _forceRange, _worldForwardForceRange, _forceMode, _torqueRange,
                _torqueMode, _scaleOnSliced, _scaleTime, _scaleCurve, _destroyOnSliced, _destroyDelay, OnSliced))
DESCRIBE(ZudozaRudedevevaCuttableObjectController,
         FIELDS(_sliceable, _myTransform, _isStoppingPlayer, OnSwingStart, OnCut, OnCutAxePosition, OnSetSelected),
         OPERATIONS(SetSelected))
DESCRIBE(ZudozaRudedevevaCuttableBlinkController,
         FIELDS(_rendererList, _blinkTime, _blinkValueRange, _blinkCurve, _blinkEmissionPermanentValue),
         OPERATIONS(SetSelected))

void ZudozaRudedevevaSliceable::Slice(const Plane& plane, int sliceId, const OnDone& callback) {
  // Id 0 is limited by time: with a delay of 0.5, a slice at 10 blocks one at 10.3 but not one at
  // 10.6. Other ids ignore the time and are refused only when they repeat the last one, so a
  // single swing can't cut twice under its own id.
  if (sliceId == 0 ? Time::Now < _lastSliceTime + _delayBetweenSlices : sliceId == _sliceId) return;
  _sliceId = sliceId;
  _lastSliceTime = Time::Now;
  // Kept before the base class slices, because OnSliceFinished pushes the pieces along this
  // plane's normal.
  _slicePlane = plane;
  Super::Slice(plane, callback);
}

void ZudozaRudedevevaSliceable::OnSliceFinished(const SliceResult& result) {
  if (!result.IsSliced || (_canBeSlicedOnce && _isSliced)) return;
  _isSliced = true;
  OnSliced.Invoke();
  for (const Ref<SceneObject>& piece : {result.Positive, result.Negative}) {
    if (_changeLayerOnSliced)
      for (const Ref<Collider>& collider : piece->FindAllInChildren<Collider>())
        collider->GetObject().Layer = Layers::Find(_newLayerName);
    // A piece that is not made dynamic is finished here, with no push, shrinking or removal.
    if (!_setResultObjectsToDynamicOnSliced) continue;
    const Body body = piece->FindInChildren<Rigidbody>();
    body->IsKinematic = false;
    body->UseGravity = true;
    if (!_addForceOnSliced) continue;
    // The pieces get opposite directions, so that they part.
    StartRoutine(NextFrameCRT(body, piece == result.Positive ? _slicePlane.Normal : -_slicePlane.Normal));
    if (_scaleOnSliced) StartRoutine(ScaleCRT(body));
    if (_destroyOnSliced && _destroyDelay > 0) StartRoutine(DestroyCRT(body));
  }
}

Routine ZudozaRudedevevaSliceable::NextFrameCRT(Body body, Vector3 away) {
  co_await NextFrame();
  if (!body) co_return;
  body->AddForce(away * VectorUtilityZid::Random(_forceRange), _forceMode);
  body->AddForce(Vector3::Forward * VectorUtilityZid::Random(_worldForwardForceRange), _forceMode);
  const float spin = VectorUtilityZid::Random(_torqueRange);
  body->AddTorque(Random::InSphere() * spin, _torqueMode);
}

Routine ZudozaRudedevevaSliceable::ScaleCRT(Body body) {
  // Only x is read and used for all three axes, so pieces are expected to be scaled evenly.
  const float size = body->GetTransform().GetLocalScale().x;
  co_await OverTime(_scaleTime, [&](float t) {
    if (body) body->GetTransform().SetLocalScale(Vector3::One * (size * _scaleCurve.Evaluate(t)));
  });
  // Ends at zero whatever the curve's last value is.
  if (body) body->GetTransform().SetLocalScale(Vector3::Zero);
}

Routine ZudozaRudedevevaSliceable::DestroyCRT(Body body) {
  co_await Seconds(_destroyDelay);
  if (body) Destroy(&body->GetObject());
}

void ZudozaRudedevevaCuttableObjectController::OnReset() {
  if (!_myTransform) _myTransform = &GetTransform();
}

void ZudozaRudedevevaCuttableObjectController::Cut(float, const Vector3& axePosition, bool, const Plane& cutPlane) {
  SetSelected(false);
  OnCut.Invoke();
  OnCutAxePosition.Invoke(axePosition);
  // The events above are raised even if the slice is refused by the delay. For that reason the
  // flag is read back from the sliceable instead of being set to true.
  _sliceable->Slice(cutPlane, 0, {this, [this](const SliceResult&) { _isSliced = _sliceable->IsSliced(); }});
}

void ZudozaRudedevevaCuttableBlinkController::OnReset() {
  if (_rendererList.empty()) _rendererList = FindAllInChildren<MeshRenderer>();
}

void ZudozaRudedevevaCuttableBlinkController::SetSelected(bool value) {
  if (!value) return SetBrightness(_blinkEmissionPermanentValue);
  StartRoutine(BlinkCRT());
}

Routine ZudozaRudedevevaCuttableBlinkController::BlinkCRT() {
  co_await OverTime(_blinkTime, [this](float t) {
    // The curve picks a point in the range: from 0 to 2, a curve value of 0.25 gives a brightness
    // of 0.5.
    SetBrightness(Lerp(_blinkValueRange.x, _blinkValueRange.y, _blinkCurve.Evaluate(t)));
  });
  // The curve may end anywhere, so the resting value is put back explicitly.
  SetBrightness(_blinkEmissionPermanentValue);
}

void ZudozaRudedevevaCuttableBlinkController::SetBrightness(float value) {
  for (const Ref<MeshRenderer>& renderer : _rendererList)
    for (const Ref<Material>& material : renderer->GetMaterials())
      material->SetColor("_EmissionColor", {value, value, value, 1});
}
