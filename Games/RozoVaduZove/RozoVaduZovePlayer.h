#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Rigidbody.h"

class RozoVaduZoveLevelPathBase;

// The figure: its pose, its spin, and how it leans into a turn.
class RozoVaduZovePlayerViewController : public engine::Component {
 public:
  enum class AnimationState { Undefined = -1, Rolling, InAir, Falling, Diving, Celebrating };
  static constexpr const char* AnimParamBend = "Bend";
  static constexpr const char* AnimParamsStates[] = {"IsRolling", "IsJumping", "IsDropping", "IsDiving", "IsDancing"};

  engine::Ref<engine::Animator> Animator;
  engine::Ref<engine::Transform> RotatingObject;
  float RollRotationSpeed = 360;  // degrees per second at top speed
  engine::Ref<engine::Transform> BendAnimationObject;
  engine::Vector2 BendAngleRange{-45, 45};  // degrees, steering left and right

  float GetSpeedFactor() const { return _speedFactor; }
  void SetSpeedFactor(float value) { _speedFactor = value; }
  void SetIsRotating(bool value);
  void SetAnimState(AnimationState state);
  void SetBendAmount(float value);  // -1 to 1

  void OnCreated() override { _originalRotatingObjectRotation = RotatingObject->GetLocalRotation(); }
  void OnLateFrame() override;

 private:
  bool _isRotating = false;
  engine::Quaternion _rotation, _originalRotatingObjectRotation;
  AnimationState _animationState = AnimationState::Undefined;
  float _speedFactor = 0;
  COMPONENT(RozoVaduZovePlayerViewController, engine::Component)
};

// Is carried along a path, ever faster, and steered across it.
class RozoVaduZovePlayerControllerRoll : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  engine::Vector2 MovementRangeX;   // in the world
  float MovementSpeedX = 0;         // metres per second
  float RampSpeedMax = 0;           // that it reaches by itself; what it is given beyond, it keeps
  float RampSpeedAcceleration = 0;  // metres per second squared
  engine::Ref<RozoVaduZovePlayerViewController> ViewController;
  float BendSpeed = 5;  // per second
  float Speed = 0;

  float GetDistanceAlongRamp() const { return _distanceAlongRamp; }
  void SetDistanceAlongRamp(float value) { _distanceAlongRamp = value; }
  void SetRamp(const engine::Ref<RozoVaduZoveLevelPathBase>& ramp);  // from its start; none stops it
  void SetTargetXPosition(float value);                              // -1 to 1, across its range

  void OnPhysicsStep() override;
  void OnLateFrame() override;

 private:
  engine::Ref<RozoVaduZoveLevelPathBase> _ramp;
  float _distanceAlongRamp = 0;
  float _currentBend = 0, _targetBend = 0;
  float _targetXPosition = 0;
  COMPONENT(RozoVaduZovePlayerControllerRoll, engine::Component)
};
