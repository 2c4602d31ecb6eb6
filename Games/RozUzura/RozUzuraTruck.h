#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "ZidFramework/Core/SafeEvent.h"

class RozUzuraTruckController;

// The crane: turns, stretches, and lifts the body that it finds below its end.
class RozUzuraArmController : public engine::Component {
 public:
  engine::Ref<engine::Transform> LowerJoint, UpperJoint, ArmEnd;
  float LowerJointRotationSpeedMax = 90;  // degrees a second
  engine::Vector2 LowerJointRotationRange{-90, 90};
  float UpperJointRotationSpeedMax = 30;  // scale a second
  engine::Vector2 UpperJointScaleRange{1, 4};
  float RaycastDistance = 0;
  engine::LayerMask CastMask{0};
  engine::Ref<engine::AudioSource> AttachClip, DetachClip, MoveHorizontalClip, MoveVerticalClip;
  engine::Vector2 Input;  // x turns, y stretches
  bool DoGrabWithArm = false;
  SafeEvent<engine::Ref<engine::Rigidbody>> OnArmTouch;

  engine::Ref<engine::Rigidbody> GetGrabbedObject() const { return _grabbedObject; }
  void SetGrabbedObject(const engine::Ref<engine::Rigidbody>& body);
  void ResetArmPosition();
  void MoveArm();
  void MoveArmStretch(float shortening);
  static float ToRelativeAngleRange(float angle) { return engine::DeltaAngle(0, angle); }
  void OnFrame() override;

 private:
  void Search();
  void Carry();
  engine::Ref<engine::Rigidbody> _grabbedObject;
  engine::Vector3 _grabOffset;
  COMPONENT(RozUzuraArmController, engine::Component)
};

// A trigger that knows when something is well inside it, seen from above.
class RozUzuraZone : public engine::Component {
 public:
  engine::Ref<engine::BoxCollider> PickUpTrigger;
  float MinOverlapPercent = 0.9f;

 protected:
  bool HasJustEntered(const engine::Ref<engine::Collider>& measured);
  COMPONENT(RozUzuraZone, engine::Component)
 private:
  bool _isInIndicator = false;
};

// Where the truck must stand to lift a car.
class RozUzuraParkedCarIndicator : public RozUzuraZone {
 public:
  SafeEvent<> OnEnterIndicator;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnFrame() override;

 private:
  engine::Ref<RozUzuraTruckController> _truck;
  COMPONENT(RozUzuraParkedCarIndicator, RozUzuraZone)
};

// A car to be towed away.
class RozUzuraParkedCar : public engine::Component {
 public:
  engine::Ref<RozUzuraParkedCarIndicator> Indicator;
  std::vector<engine::Ref<engine::SceneObject>> CarModels;  // one is drawn
  void OnCreated() override;
  COMPONENT(RozUzuraParkedCar, engine::Component)
};

// The truck's bed.
class RozUzuraCarStoreArea : public RozUzuraZone {
 public:
  SafeEvent<> OnStored;
  engine::Ref<RozUzuraParkedCar> GetStoredCar() const { return _car; }
  void SetStoredCar(const engine::Ref<RozUzuraParkedCar>& car) { _car = car; }
  bool HoldsCar() const { return _car && !_car->Find<engine::Rigidbody>(); }  // not one that it merely brushes
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnFrame() override;

 private:
  engine::Ref<RozUzuraParkedCar> _car;
  COMPONENT(RozUzuraCarStoreArea, RozUzuraZone)
};

// Drives, turns only while it rolls, and pays for hard knocks.
class RozUzuraTruckController : public engine::Component {
 public:
  float MaxSpeed = 0, Acceleration = 0, Drag = 0;  // units a second; their gain and their decay in a second
  float RotationSpeedPerUnitTravelled = 40;        // degrees
  engine::Ref<RozUzuraArmController> ArmController;
  engine::Ref<engine::BoxCollider> MainAlignmentCollider;
  engine::Ref<RozUzuraCarStoreArea> CarStoreArea;
  float MinimalSpeedFactorForCollision = 0.5f;
  int CollisionCurrencyPunishment = 25;
  engine::Ref<engine::AudioSource> TurnOnSfx, HitSfx, DriveLoop, IdleLoop, ReverseLoop;
  float TargetSpeed = 0, RotationFactor = 0;  // -1 to 1
  SafeEvent<> OnCarStored;

  void Stop();
  void Go() { _rigidbody->IsKinematic = false; }
  bool AlignWith(const engine::Transform& target);  // true: the other way round
  static float ZeroSign(float value) { return value == 0 ? 0 : engine::Sign(value); }
  void OnCreated() override;
  void OnFirstFrame() override { TurnOnSfx->Play(); }
  void OnPhysicsStep() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void MixEngine(float throttle, float step);
  void TakeCarOnBoard();
  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<engine::Collider> _lastHitCollider;
  float _speed = 0;  // before this step's contacts took it away
  COMPONENT(RozUzuraTruckController, engine::Component)
};

// Hangs at the arm's end without being stretched with it.
class RozUzuraCraneLift : public engine::Component {
 public:
  void OnLateFrame() override {
    GetTransform().SetPositionAndRotation(_positionTransform->GetPosition(), _rotationTransform->GetRotation());
  }

 private:
  engine::Ref<engine::Transform> _positionTransform, _rotationTransform;
  COMPONENT(RozUzuraCraneLift, engine::Component)
};
