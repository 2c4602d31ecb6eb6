#pragma once

#include <string>

#include "Engine/Math/Curve.h"
#include "Engine/Math/Geometry.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

namespace engine {
class Animator;
class LineRenderer;
class Rigidbody;
}  // namespace engine
class RizoraVodavInputController;
class RizoraVodavPlayerArmController;
class SimpleAnimationController;

// The boxer. He runs by himself, slows time while the player aims, and follows a punch far to one side with a step.
class RizoraVodavPlayerController : public GameplayBehaviourBaseUpdateable {
 public:
  float PlayerSpeed = 0;      // metres per second
  float AimLineDistance = 0;  // metres; 0 leaves the line as it was drawn
  engine::Ref<engine::LineRenderer> LR;
  engine::LayerMask TargetMask;          // what stops a fist
  float PlayerMaxHitDistance = 25;       // metres
  float PlayerMaxHitSwitchDistance = 5;  // of a punch that misses, and makes him step aside
  engine::Ref<RizoraVodavPlayerArmController> LeftArm;
  engine::Ref<RizoraVodavPlayerArmController> RightArm;
  float SlowdownFactor = 1;                                         // the time scale at its slowest
  float SlowdownWarpTime = 1;                                       // real seconds until then
  engine::Curve TimeWarpCurve = engine::Curve::Linear(0, 1, 1, 0);  // 1 is full speed
  float RecoilAmount = 1;                                           // metres of a step aside
  float RecoilAngleMin = 20;                                        // degrees of aim beyond which he steps
  float MaxXPosition = 2.5f;                                        // steps end here
  float LaneSwitchTime = 0;                                         // seconds of a step
  engine::Vector2 MinMaxXLimit{-2, 2};                              // drags end here
  engine::SceneEvent OnPunch;                                       // a straight one
  engine::Ref<::SimpleAnimationController> SimpleAnimationController;

  bool CanMove = true;
  float FinishLineZPosition = 0;

  engine::Ref<engine::Transform> GetPlayerTransform() const { return &GetTransform(); }
  void HorizontalMoveDelta(float x);  // metres
  void PunchStraight();
  void StopAndWin();
  void StopAndLose();
  void RetractArms();

  void Setup() override;
  void Pause() override;
  void Resume() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override {}
  void OnPhysicsStep() override;
  void OnLateFrame() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void OnDragStart();
  void OnDragEnd();
  void EndAiming();
  void Punch(RizoraVodavPlayerArmController& arm, const engine::Ray& ray, float reachOfMiss);
  bool BeginLaneSwitch(const engine::Vector3& aim);
  float TakeSidewaysSpeed();
  void Halt();

  engine::Ref<engine::Rigidbody> _myRigidbody;
  engine::Ref<RizoraVodavInputController> _inputController;
  engine::LayerMask _obstacleMask;

  float _timeWarpT = 0;
  bool _isSwitchingLanes = false;
  float _laneSwitchTarget = 0;
  float _laneSwitchTimeLeft = 0;
  engine::Ref<RizoraVodavPlayerArmController> _lastArm;
  COMPONENT(RizoraVodavPlayerController, GameplayBehaviourBaseUpdateable)
};

// Tells an animator how fast a body is.
class RizoraVodavPlayerAnimatorController : public engine::Component {
 public:
  void OnFrame() override;

 private:
  engine::Ref<engine::Animator> _animator;
  engine::Ref<engine::Rigidbody> _rigidbody;
  std::string _animatorSpeedParameterName;
  COMPONENT(RizoraVodavPlayerAnimatorController, engine::Component)
};
