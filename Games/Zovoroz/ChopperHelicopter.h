#pragma once

#include "Engine/Physics/Rigidbody.h"
#include "Games/Zovoroz/ChopperCamera.h"

// The air above a pad, where a slow helicopter only climbs or sinks. A take-off pad goes once it is left.
class ChopperImportantZoneTrigger : public engine::Component {
 public:
  bool IsLandingTrigger = false;

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  COMPONENT(ChopperImportantZoneTrigger, engine::Component)
};

// A body that is flown by a stick and a yaw factor, at one height except over pads.
class ChopperHelicopterMover : public engine::Component {
 public:
  static constexpr engine::Vector3 MaskVec{1, 0, 1};
  static engine::Vector3 MaskVector(const engine::Vector3& v) { return Scale(v, MaskVec); }

  engine::Vector3 GetControlsVector() const { return engine::Vector3(_controlsVector); }
  void SetControlsVector(const engine::Vector3& stick);  // x sideways, y forward
  float GetRotationFactor() const { return _rotationFactor; }
  void SetRotationFactor(float value) { _rotationFactor = engine::Clamp(value, -1.f, 1.f); }
  const engine::Ref<ChopperImportantZoneTrigger>& GetCurrentZoneTrigger() const { return _currentZoneTrigger; }
  void SetCurrentZoneTrigger(const engine::Ref<ChopperImportantZoneTrigger>& pad) { _currentZoneTrigger = pad; }

  void SetStartPosition(const engine::Vector3& worldPosition) { _rigidbody->MovePosition(worldPosition); }
  void Drop();
  void StopChopper() { SetControlsVector({}); }
  engine::Vector3 CalculateForceForMovement(const engine::Vector3& currentSpeed,
                                            const engine::Vector3& goalSpeed) const;
  engine::Routine ChangePropellerRotation(bool isStart);

  void OnCreated() override;
  void OnFrame() override;
  void OnPhysicsStep() override;

 private:
  void SteerOverPad();
  void SteerFreely();

  float _maxChopperSpeed = 0;      // metres per second, at any deflection
  float _maxRiseChopperSpeed = 0;  // over a pad
  float _rotationSpeed = 0;        // degrees per second of yaw
  float _maxXRotation = 0;         // degrees of pitch
  float _maxZRotation = 0;         // and of roll
  float _rotationLerpSpeed = 0;    // share of the way to its tilt per second, while steered
  float _xzRotationSpeed = 0;      // degrees per second that the tilt grows by
  float _accelerationTime = 0;     // seconds to full speed
  float _derotationLerpSpeed = 0;  // as _rotationLerpSpeed, with the stick centred
  float _maximumHorizontalSpeedToLand = 0;
  engine::Ref<engine::Transform> _mainPropellerTransform;  // spins about its y
  engine::Ref<engine::Transform> _sidePropellerTransform;  // about its z
  float _goalPropelerSpeed = 0;                            // degrees per second
  float _startupTime = 0;                                  // seconds
  bool _startsInAir = false;

  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Vector3 _velocityVector;  // the goal
  engine::Vector2 _controlsVector;
  float _rotationFactor = 0;
  float _currentXRotation = 0, _currentZRotation = 0;
  float _currentXRotationGoal = 0, _currentZRotationGoal = 0;
  float _currentPropelerSpeed = 0;
  bool _isSpinningUp = false;
  engine::Ref<ChopperImportantZoneTrigger> _currentZoneTrigger;
  COMPONENT(ChopperHelicopterMover, engine::Component)
};

// Owns the level's helicopter, and is what the scene's controls are wired to.
class ChopperPlayerMover : public engine::Component {
 public:
  void CreateChopper(const engine::Transform& spawnPoint, const engine::Ref<engine::SceneObject>& chopperToSpawn);
  void DropChopper();
  void DestroyChopper();
  void SetControlsVector(const engine::Vector3& stick);
  void SetRotationFactor(float value);

 private:
  engine::Ref<ChopperCameraController> _cameraController;
  engine::Ref<ChopperHelicopterMover> _currentChopper;
  COMPONENT(ChopperPlayerMover, engine::Component)
};
