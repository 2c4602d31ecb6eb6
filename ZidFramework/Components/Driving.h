#pragma once

#include "Engine/Math/Vector.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"

namespace engine {
class Rigidbody;
}

// Drives a body like a car: throttle pushes it, steering turns it, the more the faster it goes.
class DriftMovementBehaviour : public engine::Component {
 public:
  engine::Vector2 ExternalInputDirection;  // written by who drives: x steers, y is the throttle, -1 to 1
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Ref<engine::Transform> MyTransform;
  float Speed = 5000;  // newtons for each second of the step
  float Steering = 5;  // degrees per metre

  void Move();

  void OnReset() override;
  void OnPhysicsStep() override { Move(); }
  COMPONENT(DriftMovementBehaviour, engine::Component)
};

// Steers a rolling body along the ground that it touches, and tells when it lands and leaves it.
class ZoroDidoRigidbodyVelocityController : public engine::Component {
 public:
  engine::Vector3 DesiredVelocity;    // units per second; its x and z, along the ground
  SafeEvent<bool> OnGroundedChanged;  // true: it landed

  const engine::Vector3& GetVelocity() const { return _velocity; }
  void SetVelocity(const engine::Vector3& velocity) { _velocity = velocity; }
  bool OnGround() const { return _groundContactCount > 0; }

  void OnCreated() override;
  void OnCollisionBegin(const engine::Collision& collision) override { CollectGround(collision); }
  void OnCollisionStay(const engine::Collision& collision) override { CollectGround(collision); }
  void OnPhysicsStep() override;

 private:
  void CollectGround(const engine::Collision& collision);

  float _maxAcceleration = 100;     // units per second squared
  float _maxAirAcceleration = 100;  // likewise, where it touches nothing
  float _maxGroundAngle = 90;       // degrees: what is steeper is no ground
  engine::Ref<engine::Rigidbody> _body;
  engine::Vector3 _velocity;
  engine::Vector3 _contactNormal;  // these two: of the ground touched since the last step
  int _groundContactCount = 0;
  bool _wasOnGround = false;
  float _minGroundDotProduct = 0;
  COMPONENT(ZoroDidoRigidbodyVelocityController, engine::Component)
};

// Leans a body into its curves, and forwards when it brakes.
class BodyTilting : public engine::Component {
 public:
  engine::Vector2 ExternalInputDirection;  // written by who steers: x, -1 to 1
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Ref<engine::Transform> SideAxis;     // what leans aside
  engine::Ref<engine::Transform> ForwardAxis;  // what leans forwards; may be none
  float SideAngleSmooth = 3;                   // share of the way per second
  float SideAngleStrength = 4;                 // degrees for each unit per second
  float ForwardAngleSmooth = 1;
  float ForwardAngleStrength = 100;  // degrees for each unit per second lost in a step

  void BodyTilt();

  void OnReset() override;
  void OnPhysicsStep() override { BodyTilt(); }

 private:
  float _sideAngle = 0;
  float _braking = 0;
  float _lastSpeed = 0;
  COMPONENT(BodyTilting, engine::Component)
};

// A camera that follows what drives, and swings round behind it.
class ZeduvErideCameraMovement : public engine::Component {
 public:
  engine::Ref<engine::Transform> ObjectToFollow;

  const engine::Vector2& GetOrbitAngles() const { return _orbitAngles; }
  void SetOrbitAngles(const engine::Vector2& angles) { _orbitAngles = angles; }
  void Prepare();  // at once behind it
  engine::Routine WaitForStart(float sec);

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void UpdateFocus();
  bool TurnWithFocus();

  float _distance = 5;
  float _focusCentering = 0.5f;  // share of the way to the followed object per second
  float _focusRadius = 1;        // how far that can get away from the point looked at
  float _rotationSpeed = 0;      // how fast it swings round; 0: at once
  float _alignSmoothRange = 0;   // degrees before its goal, or straight away from it, where it swings slower
  float _minVerticalAngle = 10;  // degrees
  float _maxVerticalAngle = 45;
  engine::Vector3 _focusPoint;
  engine::Vector3 _previousFocusPoint;
  engine::Vector2 _orbitAngles{45, 0};  // degrees: down, round
  float _heightModifier = 0;            // of the point looked at
  COMPONENT(ZeduvErideCameraMovement, engine::Component)
};
