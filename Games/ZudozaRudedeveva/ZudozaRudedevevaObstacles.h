#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/Slicing.h"
#include "ZidFramework/Core/SceneEvents.h"

// Whatever the tool can cut.
class IZudozaRudedevevaCuttable {
 public:
  virtual ~IZudozaRudedevevaCuttable() = default;
  virtual void Cut(float changeHealth, const engine::Vector3& axePosition, bool isFromLeft,
                   const engine::Plane& cutPlane) = 0;
};

// Splits along a plane; its two pieces fly apart, shrink and go.
class ZudozaRudedevevaSliceable : public engine::Sliceable {
 public:
  engine::SceneEvent OnSliced;

  bool IsSliced() const { return _isSliced; }
  // Refused in silence: the last ID once more, and ID 0 too soon after the last request.
  virtual void Slice(const engine::Plane& plane, int sliceId, const OnDone& callback);

 private:
  using Body = engine::Ref<engine::Rigidbody>;

  void OnSliceFinished(const engine::SliceResult& result) override;
  engine::Routine NextFrameCRT(Body body, engine::Vector3 away);
  engine::Routine ScaleCRT(Body body);
  engine::Routine DestroyCRT(Body body);

  float _delayBetweenSlices = 1;  // seconds
  bool _setResultObjectsToDynamicOnSliced = true;
  bool _changeLayerOnSliced = true;
  std::string _newLayerName = "NonPlayer";
  bool _canBeSlicedOnce = true;
  bool _addForceOnSliced = true;  // only pieces that are pushed shrink and go
  engine::Vector2 _forceRange{10, 20};
  engine::Vector2 _worldForwardForceRange{10, 20};
  engine::ForceMode _forceMode = engine::ForceMode::VelocityChange;
  engine::Vector2 _torqueRange{10, 20};
  engine::ForceMode _torqueMode = engine::ForceMode::VelocityChange;
  bool _scaleOnSliced = true;
  float _scaleTime = 2;  // seconds
  engine::Curve _scaleCurve = engine::Curve::EaseInOut(0, 1, 1, 0);
  bool _destroyOnSliced = true;
  float _destroyDelay = 2;  // seconds

  int _sliceId = 0;
  double _lastSliceTime = -engine::Infinity;
  engine::Plane _slicePlane;
  bool _isSliced = false;
  COMPONENT(ZudozaRudedevevaSliceable, engine::Sliceable)
};

// Stands by the path, or on it until it is sliced.
class ZudozaRudedevevaCuttableObjectController : public engine::Component, public IZudozaRudedevevaCuttable {
 public:
  engine::SceneEvent OnSwingStart;  // the tool met anything while the player was slowing for this one
  engine::SceneEvent OnCut;
  SceneEventVector3 OnCutAxePosition;
  SceneEventBool OnSetSelected;

  engine::Ref<engine::Transform> GetMyTransform() const { return _myTransform; }
  bool IsStoppingPlayer() const { return _isStoppingPlayer; }
  const engine::Vector3& GetPosition() const { return _position; }
  bool IsSliced() const { return _isSliced; }

  void Initialize() { _position = _myTransform->GetPosition(); }
  void SetSelected(bool value) { OnSetSelected.Invoke(value); }
  void Cut(float changeHealth, const engine::Vector3& axePosition, bool isFromLeft,
           const engine::Plane& cutPlane) override;
  void OnReset() override;

 private:
  engine::Ref<ZudozaRudedevevaSliceable> _sliceable;
  engine::Ref<engine::Transform> _myTransform;
  bool _isStoppingPlayer = true;
  engine::Vector3 _position;
  bool _isSliced = false;
  COMPONENT(ZudozaRudedevevaCuttableObjectController, engine::Component)
};

// Flashes an obstacle whose turn has come.
class ZudozaRudedevevaCuttableBlinkController : public engine::Component {
 public:
  void SetSelected(bool value);
  void OnReset() override;

 private:
  engine::Routine BlinkCRT();
  void SetBrightness(float value);

  std::vector<engine::Ref<engine::MeshRenderer>> _rendererList;
  float _blinkTime = 0.25f;  // seconds
  engine::Vector2 _blinkValueRange{0, 1};
  engine::Curve _blinkCurve = engine::Curve::EaseInOut();
  float _blinkEmissionPermanentValue = 0.2f;  // what stays afterwards
  COMPONENT(ZudozaRudedevevaCuttableBlinkController, engine::Component)
};
