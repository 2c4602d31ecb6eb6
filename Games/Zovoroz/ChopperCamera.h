#pragma once

#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/InputManagers.h"

// The pivot that the camera hangs behind: follows the helicopter and its heading, is orbited by drags, and draws the
// camera in when something is in the way.
class ChopperCameraController : public engine::Component {
 public:
  SceneEventFloat OnDistanceChanged;  // when it has moved in: 0 to 1 within its range

  const engine::Ref<engine::Transform>& GetTarget() const { return _target; }
  void SetTarget(const engine::Ref<engine::Transform>& target);
  bool IsRotationStopped() const { return _isRotationStopped; }
  void SetRotationStopped(bool value) { _isRotationStopped = value; }

  void DragRotation(const engine::Vector3& delta);  // pixels
  void ChangeDistance(float t) { _distance = engine::Lerp(_minMaxDistance.x, _minMaxDistance.y, t); }
  void ReduceDistance();

  void OnCreated() override { _rotation = _rotationOffset; }
  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  void OnDrawLines() override;

 private:
  bool IsObstructed() const;

  float _lerpSpeed = 0;             // share of the way per second
  engine::Vector3 _rotationOffset;  // degrees: the orbit at rest
  engine::Ref<engine::Transform> _target;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _dragManager;
  float _zoomSpeed = 0;  // metres per second
  engine::Ref<engine::Transform> _cameraTransform;
  float _distance = 0;
  engine::Vector2 _minMaxDistance;
  float _rotationMultiplication = 0;  // degrees for a drag across the screen
  engine::Vector2 _xyMaxAngles;       // pitch and yaw, to either side

  engine::Vector3 _rotation;
  bool _isRotationStopped = false;
  COMPONENT(ChopperCameraController, engine::Component)
};

// On the camera: takes the colour out of its picture.
class ChopperCameraSaturationScript : public engine::Component {
 public:
  float GetSaturationAmount() const { return _saturationAmount; }
  void SetSaturationAmount(float value);  // 1 is full colour; ends a return that is under way
  void LerpBackSaturation();

  void OnImageEffect(engine::RenderTexture& source, engine::RenderTexture& target) override;

 private:
  engine::Routine SaturationLerp();

  float _saturationAmount = 1;
  engine::Ref<engine::Material> _desaturizerMaterial;  // with "_SaturationRange"
  float _saturationLerpTimer = 0;                      // seconds from grey back to full colour

  engine::RoutineHandle _lerpBackCoroutine;
  COMPONENT(ChopperCameraSaturationScript, engine::Component)
};
