#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Components/ContactRelays.h"
#include "ZidFramework/Components/Driving.h"
#include "ZidFramework/Components/Ragdoll.h"

// The finish: a trigger on it or below it wins.
class ZoroDidoEndTrigger : public engine::Component {
  COMPONENT(ZoroDidoEndTrigger, engine::Component)
};

// The bike. It turns towards a heading, goes as fast as slope and throttle allow, flips over long drops, and throws its
// rider off in a crash.
class ZoroDidoPlayerController : public engine::Component {
 public:
  enum class PlayerState { Initial, Driving, Ragdolling, Still };

  engine::Ref<OnTriggerEnterSceneEvent> TriggerEnterEvent;  // these two: for colliders on other objects; may be none
  engine::Ref<OnCollisionEnterSceneEvent> CollisionEnterEvent;
  engine::Ref<engine::Transform> RootTransform;
  engine::Ref<engine::Rigidbody> MainRigidbody;
  engine::Ref<engine::Animator> Animator;
  engine::Ref<::GenericRagdoll> GenericRagdoll;
  engine::Ref<engine::Rigidbody> RagdollMainRigidbody;
  std::string CycleSpeedParameterName = "CycleSpeed";

  float FallHeightThreshold = 50;  // metres of a drop that ends in a crash
  engine::LayerMask GameOverLayerMask = engine::LayerMask::All();
  float RagdollStillVelocityThreshold = 0.1f;  // the level is lost once the rider was this slow
  float RagdollStillTimeThreshold = 0.25f;     // for so many seconds

  float InitialSpeed = 0;      // speeds in metres per second
  float RotationSpeed = 90;    // degrees per second
  float SetAngleOffset = -90;  // degrees from a joystick's angle to a heading
  float DefaultMaxSpeed = 10;  // what full throttle adds
  float Acceleration = 5;
  engine::Vector2 SlopeAngleRangeForMaxSpeed{-60, 60};  // degrees downhill, over which the curve runs
  engine::Curve SlopeMaxSpeedCurve = engine::Curve::EaseInOut();
  float SlopeMaxSpeedFactor = 10;       // what the slope adds where the curve is 1
  float TurningSpeedLossPerDegree = 1;  // turned in one step
  float GravityScale = 6;               // on top of the world's
  float MaxSpeedModifierChangeSpeed = 5;
  float WheelRadius = 0.5f;
  std::vector<engine::Ref<engine::Transform>> WheelTransformList;

  bool UseRaycastRotateX = false;  // pitches to the ground below its two ends
  engine::Ref<engine::Transform> RaycastRotateFrontTransform, RaycastRotateBackTransform;
  float RaycastRotateUpStartCastOffset = 1;
  engine::LayerMask RaycastRotateMask = engine::LayerMask::All();
  engine::Ref<ZoroDidoRigidbodyVelocityController> MyMovingSphere;
  float AdditionalFactor = 1.43f;  // added to any speed above 0
  engine::Vector3 CastPositionOffset{0, 0.1f, 0};
  float AirCastDistance = 0.5f;
  engine::LayerMask AirLayerMask = engine::LayerMask::All();

  // What throws the rider: newtons for one step, drawn from each range.
  bool UseForwardSpeedFactor = true;
  engine::Vector2 ForceLocalForwardSpeedRange{50, 50};  // for each metre per second
  engine::Vector2 ForceLocalForwardRange{250, 250};
  engine::Vector2 ForceLocalRightRange;
  engine::Vector2 ForceWorldUpRange{100, 100};

  std::vector<engine::Ref<engine::Material>> MaterialList;  // one for each level in turn
  engine::Ref<engine::Renderer> CustomRenderer;
  bool DoPerformSpins = false;
  float SpinTime = 0;  // seconds
  engine::Ref<engine::Transform> SpinReference;

  SceneEventVector3 OnGrounded, OnAired;
  SceneEventFloat OnGroundedWithFallHeight;
  SceneEventFloat OnTurningFactorChanged;  // degrees turned in this step
  engine::SceneEvent OnRagdollingStart;
  SafeEvent<PlayerState> OnCurrentPlayerStateChanged;

  float CurrentSpeed = 10;
  float TargetAngle = 0;
  bool IsGrounded = true;
  float LastGroundedHeight = -1;
  float CurrentRagdollStillTime = 0;
  float MaxSpeedModifier = 0, TargetMaxSpeedModifier = 0;  // the throttle, 0 to 1

  PlayerState GetCurrentPlayerState() const { return _currentPlayerState; }
  void SetCurrentPlayerState(PlayerState state);
  bool IsDriving() const { return _currentPlayerState == PlayerState::Driving; }
  void Setup();
  void SetAngle(float angle) { TargetAngle = SetAngleOffset + angle; }
  void SetCurrentAngleAsTarget();
  float CalculateDeltaYAngleToApply();
  void CheckSpin();
  void ProcessGameOver();
  void OnGroundedChanged(bool isGrounded);

  void OnCreated() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnDrawLines() override;

 private:
  void Drive();
  void FeelForGround(const engine::Vector3& position);
  float FindPitch() const;
  void RollWheels(const engine::Vector3& position);
  void WaitForRest();
  engine::Routine SpinRoutine();

  PlayerState _currentPlayerState = PlayerState::Initial;
  engine::Vector3 _lastPosition;
  COMPONENT(ZoroDidoPlayerController, engine::Component)
};
