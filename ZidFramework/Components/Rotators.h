#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"

namespace engine {
class Rigidbody;
class Rigidbody2D;
}  // namespace engine

// ----------------------------------------------------------------------------------------------------- that never stop

class ObjectRotator3D : public engine::Component {
 public:
  bool IsLocal = true;
  engine::Vector3 RotationSpeed;  // degrees per second for each Euler angle
  bool UsePositionBasedTimeOffset = false;
  engine::Vector3 PositionBasedTimeOffset{0, 0, 1};  // seconds per unit along each axis, turned ahead at each enable
  float TimeOffset = 0;

  void OnEnabled() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Transform> _transform;
  COMPONENT(ObjectRotator3D, engine::Component)
};

class ObjectRotatorY : public engine::Component {
 public:
  float YRotationSpeed = 0;     // degrees per second
  bool IsRotationLocal = true;  // about its own up axis, else the world's

  void OnLateFrame() override;
  COMPONENT(ObjectRotatorY, engine::Component)
};

class ConstantRotationSpeed : public engine::Component {
 public:
  engine::Vector3 Axis{0, 1, 0};  // its own
  float Speed = 360;              // degrees per second

  void OnFrame() override;
  COMPONENT(ConstantRotationSpeed, engine::Component)
};

// These three turn bodies, which take along what stands on them.
class ObjectRotatorPhysics : public engine::Component {
 public:
  engine::Vector3 RotationSpeed{0, 1, 0};  // degrees per second for each Euler angle
  bool IsLocal = false;                    // on: about the axes of the world; off: about its own

  void OnFirstFrame() override;
  void OnPhysicsStep() override;

 private:
  engine::Ref<engine::Rigidbody> _myRB;
  COMPONENT(ObjectRotatorPhysics, engine::Component)
};

class ObjectRotatorPhysics2D : public engine::Component {
 public:
  float RotationSpeed = 1;  // degrees per second

  void OnFirstFrame() override;
  void OnPhysicsStep() override;

 private:
  engine::Ref<engine::Rigidbody2D> _myRB;
  COMPONENT(ObjectRotatorPhysics2D, engine::Component)
};

class ObjectRotator2DPhysics : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody2D> RB;
  float RotationSpeedZ = 30;  // degrees per second

  void OnReset() override;
  void OnPhysicsStep() override;
  COMPONENT(ObjectRotator2DPhysics, engine::Component)
};

// --------------------------------------------------------------------------------------------- by place or by movement

// Turns like things in a row differently, by where they stand, at each enable.
class ObjectInitialRotationByPosition : public engine::Component {
 public:
  engine::Vector3 SourcePositionScale{0, 0, 1};
  engine::Vector3 TargetRotationOffsetScale{0, 90, 0};  // degrees per unit of the scaled distance from the origin
  bool QuantizeSourceMagnitude = false;                 // only whole units count

  void OnEnabled() override;
  COMPONENT(ObjectInitialRotationByPosition, engine::Component)
};

// Turns with the way it goes, and back again when it goes back.
class RotateByDistance : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Vector3 RotationByDistance{90, 0, 0};  // degrees per unit
  engine::Vector3 DistanceFactor{0, 0, 1};       // how much of the way along each axis counts
  bool UseLocalRotation = false;
  engine::Vector3 LastPosition;

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;
  COMPONENT(RotateByDistance, engine::Component)
};

// A ball that rolls the way it goes.
class RotateByDistanceInDirection : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  float Radius = 0.5f;

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  engine::Vector3 _lastPosition;
  COMPONENT(RotateByDistanceInDirection, engine::Component)
};

// Faces where it goes; upright, and forward again when it stands still.
class RotationByDeltaPositionController : public engine::Component {
 public:
  void OnReset() override;
  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Transform> _transformToCachePosition;  // whose movement is watched
  engine::Ref<engine::Transform> _transformToRotate;
  engine::Vector3 _lastPosition;
  bool _useInstantRotation = true;
  float _lerpFactor = 0.75f;  // share of the turn; per second, where it isn't instant
  float _xFactor = 1;         // how much sideways movement counts
  bool _useLocalRotation = true;
  engine::Quaternion _targetRotation;
  engine::Quaternion _currentRotation;
  float _ignoreDelay = 0.1f;  // seconds before it looks for a new heading, where it isn't instant
  float _currentIgnoreDelay = 0;
  COMPONENT(RotationByDeltaPositionController, engine::Component)
};

// ---------------------------------------------------------------------------------------------------- facing something

class ObjectLookAt : public engine::Component {
 public:
  engine::Ref<engine::Transform> LookAtObject;

  void LookAt();
  COMPONENT(ObjectLookAt, engine::Component)
};

class RotateToMainCamera : public engine::Component {
 public:
  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Transform> _transformToRotate;
  engine::Ref<engine::Transform> _targetTransform;
  COMPONENT(RotateToMainCamera, engine::Component)
};

// Faces the same way as its target: a label that can be read from the camera.
class RotateToTarget : public engine::Component {
 public:
  engine::Ref<engine::Transform> SourceTransform;  // what is turned
  engine::Ref<engine::Transform> TargetTransform;  // none: the camera

  void OnLateFrame() override;
  COMPONENT(RotateToTarget, engine::Component)
};

// Turns from how it was towards its target, as far as it is told.
class RotateToTransformByFloatFactorController : public engine::Component {
 public:
  void UpdateFactor(float f) { _lastFactor = f; }  // 0 to 1; it gets there smoothly

  void OnReset() override;
  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Transform> _transform;
  engine::Ref<engine::Transform> _targetTransform;  // none: straight, within its parent
  float _rotationFactorToTarget = 0.5f;             // share of the turn at factor 1
  engine::Quaternion _initialLocalRotation;
  float _lastFactor = -1;
  float _currentFactor = -1;
  float _lerpSpeed = 0.5f;  // per second
  COMPONENT(RotateToTransformByFloatFactorController, engine::Component)
};

// -------------------------------------------------------------------------------------------------------------- swings

// Swings between two rotations within its parent, in physics steps.
class RotationSineFixedUpdate : public engine::Component {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  engine::Vector3 Min{-60, 0, 0};  // degrees
  engine::Vector3 Max{60, 0, 0};
  engine::Curve Curve = engine::Curve::EaseInOut();
  float Period = 1;                 // seconds from one end to the other
  float PeriodOffsetFactor = 0.5f;  // where it begins, 0 to 1

  void OnReset() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnPhysicsStep() override;

 private:
  engine::Quaternion _minQ;
  engine::Quaternion _maxQ;
  float _t = 0;
  COMPONENT(RotationSineFixedUpdate, engine::Component)
};
