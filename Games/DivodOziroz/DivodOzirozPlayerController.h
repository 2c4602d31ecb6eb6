#pragma once

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/SceneObject.h"

class DivodOzirozWindController;
class GenericRagdoll;
class SimpleAnimationController;

// The runner. Each physics step its velocity is made of its own pace, the way to the finger, and the wind.
class DivodOzirozPlayerController : public engine::Component {
 public:
  enum class StateType { Running, InSlingshot, Finished, Paused };  // in the last two it flies freely

  engine::Ref<engine::Rigidbody> MainRigidbody;  // gone once it is a ragdoll
  engine::Ref<::GenericRagdoll> GenericRagdoll;
  engine::Ref<SimpleAnimationController> AnimationController;
  engine::Ref<engine::Transform> InitialFollowTransform;  // by the camera
  engine::Vector2 LimitX{-5, 5};  // where the screen's edges steer to; a metre beyond, it is lost
  engine::Vector2 SlingLimitX{-5, 5};
  float XDeltaPositionFactor = 2;  // metres for a relative drag across the screen
  float HorizontalSpeed = 10;      // all in metres per second
  float HorizontalSpeedInSlingshot = 5;
  float WindHorizontalSpeed = 4;  // in a full side wind, with the finger a track's width away
  float InitialForwardSpeed = 5;  // after a sling
  float CurrentForwardSpeed = 5;
  float Gravity = 0;                   // metres per second squared, on top of the world's
  float AnimationSpeedFactor = 0.07f;  // for each metre per second
  float MinAnimationSpeedFactor = 0.5f;
  float MaxAnimationSpeedFactor = 2;
  float PlayerPosOffScreenOffset = 10;  // metres: nearer to the camera than this, it is lost

  // Nothing reads these.
  engine::Ref<engine::Transform> RootTransform, HumanoidTransform, PostFinishLineFollowTransform, FloorTransformBehind;
  float MaxForwardSpeed = 10;
  bool IsSpeedGainPercentage = true;
  float SpeedGainPerStackItem = 0.05f;

  engine::Ref<DivodOzirozWindController> WindController;
  StateType CurrentState = StateType::Running;
  float CurrentX = 0;  // where it steers to
  float XMoveDir = 0;  // -1 or 1: it steers only to that side until the finger moves again
  float StartZPosition = 0;
  float EndZPosition = 0;

  // The runner that a collider tagged "Player" belongs to; none of any other.
  static engine::Ref<DivodOzirozPlayerController> OfTagged(const engine::Collider& collider);

  void Setup(float endPosition);
  void MoveToTarget(float xPos, bool isTouch);  // 0 to 1 across the screen
  void MoveDeltaXLocal(float delta, bool isTouch);
  void Die(bool useRagdoll);
  void OnFlyingObjectCollision() { Die(true); }

  void OnFirstFrame() override;
  void OnPhysicsStep() override;

 private:
  bool HasFallen() const;
  void Run();
  float SteerInSideWind(float speed, float way, float wind) const;
  void Animate(float speed);

  bool _isTouchHeld = false;
  float _targetXDelta = 0;  // by which the target has moved since XMoveDir was set
  engine::Ref<engine::Transform> _cameraTransform;
  COMPONENT(DivodOzirozPlayerController, engine::Component)
};
