#pragma once

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Components/Driving.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

// Marks a platform: a checkpoint for runners, and what rivals steer by.
class DirezodUrePlatform : public engine::Component {
  COMPONENT(DirezodUrePlatform, engine::Component)
};

// The player or a rival. It runs and jumps by itself, is steered sideways, and comes back after a fall.
class DirezodUrePlayerController : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> MainRigidbody;
  engine::Ref<engine::Transform> RootTransform;  // the camera follows it
  engine::Ref<SimpleAnimationController> AnimationController;
  engine::Ref<GenericRagdoll> Ragdoll;                   // for a lost race; may be none
  engine::Ref<engine::Transform> HumanoidRootTransform;  // turned to where it runs
  engine::Ref<engine::Renderer> MainRenderer;
  engine::Ref<engine::Transform> HeadgearReferenceTransform;

  float AnimationSpeed = 2;
  float XDeltaFactor = 5;  // sideways units for a drag across the screen
  float ForwardSpeed = 5;  // units per second
  engine::LayerMask GroundLayerMask = engine::LayerMask::All();
  float GroundCastDistance = 5;  // steering follows the tilt of a floor this far below
  engine::LayerMask GameOverLayerMask = engine::LayerMask::All();  // touching these is a fall
  float FinalY = 0.25f;                                            // its height at the end
  float RightVectorRotationFactor = 1;                             // how much the sideways step turns the figure
  float RotationLerpFactor = 5;                                    // share of the turn per second
  bool NonPlayerCallsGameOver = false;                      // a rival at the finish loses the race for the player
  float GravityScale = 6;                                   // times the world's gravity, on top of it
  engine::Vector2 StartPreventMoveTimeRange{0.25f, 0.25f};  // seconds before it starts

  bool UseJump = true;   // over what a box meets ahead
  float JumpForce = 50;  // an impulse
  float JumpCastUpOffset = 0.25f;
  float JumpCastRadius = 0.1f;  // half the box's width and depth
  float JumpCastHeight = 1;     // half its height
  float JumpCastForwardDistance = 0.5f;
  bool UseAutoJumps = true;  // where the floor ends or changes ahead
  float AutoJumpForwardDistance = 3;
  float AutoJumpDownDistance = 1;

  bool UseVelocityMovementComponent = false;      // switches MyMovingSphere on; all jumps then need ground
  bool UseMovementWithMovementComponent = false;  // drives through it; off: the body is moved directly
  engine::Ref<ZoroDidoRigidbodyVelocityController> MyMovingSphere;
  bool ParentToFloorRigidbody = false;  // it rides along with a floor that moves; friction adds to that
  bool CheckExitCollider = true;        // holds it on the floor
  float CheckExitDistance = 0.1f;       // this far above it
  float CheckExitColliderCastOffset = 0.5f;
  float CheckExitColliderCastDistance = 1;
  bool UseForwardSpeedAngledFactor = true;
  engine::Vector2 ForwardSpeedAngleRange{0, 50};      // degrees of tilt
  engine::Vector2 ForwardSpeedAngledFactor{1, 0.5f};  // of the forward drive at those two

  bool UseCheckpoints = true;  // off: a fall ends its race
  float CheckpointUpOffset = 2;
  float CheckpointRespawnDelay = 0.5f;  // seconds

  bool UseSlowdown = true;  // after bumping into another runner
  float SlowdownTime = 1;   // seconds
  float SlowdownSpeedFactor = 0.75f;
  float SlowdownForce = 5;  // units per second away from the other
  float SlowdownUpForce = 5;
  float AdditionalVelocityDuration = 0.5f;  // seconds in which that push fades

  SceneEventVector3 OnFallDown;  // all of these: with where it happened
  SceneEventVector3 OnRespawn;
  SceneEventVector3 OnJump;
  SceneEventVector3 OnNewPlatform;
  SceneEventVector3 OnCollisionWithPlayer;
  SafeEvent<> OnSetup;

  bool IsPlayer = false;
  bool CanUpdate = false;  // it is running: neither waiting, fallen nor stopped
  float FinalZ = 0;
  float AdditionalForwardSpeed = 0;
  float CurrentForwardSpeedAngledFactor = 1;
  engine::Ref<engine::Transform> LastCheckpointPlatform;

  void Setup(const engine::Ref<GenericStraightRunnerLevelController>& levelController, bool isPlayer,
             const engine::Ref<engine::Transform>& spawn);
  void MoveDeltaXLocal(float xDelta);         // in widths of the screen, for the next physics step; the last one counts
  void Stop(bool didIWin, bool forceFinalY);  // the first one counts
  void Jump();
  void Move();
  void CalculateAngledFactor();

  void OnReset() override;
  void OnPhysicsStep() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnCollisionEnd(const engine::Collision& collision) override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Vector3 GetPosition() const { return MainRigidbody->GetPosition(); }
  engine::Hit FindFloor(const engine::Vector3& offset, float distance) const;  // below its position plus the offset
  engine::Ref<engine::Transform> FindFloorBody(const engine::Collision& collision) const;
  bool IsOnGround() const;
  bool IsBeforeObstacle() const;
  bool IsBeforeGap() const;
  void RideAlong();
  void HoldOnFloor();
  void Face(engine::Vector3 direction);
  void Finish();
  void Fall();
  engine::Routine StartCRT();
  engine::Routine RespawnCRT();
  engine::Routine SlowdownCRT();
  engine::Routine VCRT();

  engine::Vector3 _rightVectorToMove;
  engine::Quaternion _targetRotation;
  engine::Vector3 _additionalVelocity;
  engine::Vector3 _floorPosition;  // of the body that it rides on, in the last physics step
  bool _isInSlowdown = false;
  bool _hasJustJumped = false;  // in the last physics step
  bool _isStopped = false;
  COMPONENT(DirezodUrePlayerController, engine::Component)
};

// Steers a rival to some place beside the middle of each platform, and lets its pace come and go.
class DirezodUreEnemyAIController : public engine::Component {
 public:
  engine::Ref<DirezodUrePlayerController> PlayerController;
  engine::Vector2Int TargetMidpointOffsetRangeInt{1, 5};  // quants from the middle, both ends included
  float TargetMidpointQuant = 0.25f;                      // units
  float MaxDeltaX = 1;                                    // widths of the screen per second
  float SpeedAmplitude = 1;                               // units per second
  engine::Vector2 SpeedPeriodRange{1, 3};                 // radians per second

  float TargetMidpointOffset = 0;  // the x that it steers to
  float CurrentPlatformMidpoint = 0;
  float SpeedPeriod = 0;

  void OnReset() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void OnSetup() { PickTargetOn(*PlayerController->LastCheckpointPlatform); }
  void PickTargetOn(const engine::Transform& platform);
  COMPONENT(DirezodUreEnemyAIController, engine::Component)
};
