#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"

// The roll: it runs, thins, jumps and bounces, and what its trigger touches decides the level.
class DezezoViriCharacterController : public engine::Component {
 public:
  struct DezezoViriJumpData {
    float JumpTime = 0.75f;   // seconds
    float JumpHeight = 2.5f;  // metres, where the curve is 1
    engine::Curve JumpCurve = engine::Curve::EaseInOut();
    RECORD(DezezoViriJumpData)
  };

  engine::Ref<engine::Rigidbody> RollRigidbody;
  engine::Ref<engine::Transform> RollTransform;
  float ForwardSpeed = 2;  // metres per second

  engine::Ref<engine::Transform> UpTransform;  // lifted in a jump
  DezezoViriJumpData JumpNormal;
  DezezoViriJumpData JumpLowBounce;   // it rolled onto a bouncer
  DezezoViriJumpData JumpHighBounce;  // it jumped onto one

  float StartRadiusSize = 0.5f;         // metres
  float RadiusSizeLossPerUnit = 0.05f;  // for each metre it rolls
  float MinRadiusSize = 0.1f;
  engine::Ref<engine::Transform> ScaleTransform;
  engine::Vector3 SizeScaleVector{0, 1, 1};  // the axes that follow the diameter

  engine::Ref<engine::Material> RollMaterial;
  bool ShouldTileAlbedo = true;  // the pattern keeps its size while the roll thins
  engine::Vector2 RollOriginalAlbedoTiling{3, 3};
  bool ShouldTileEmissive = true;
  engine::Vector2 RollOriginalEmissiveTiling{1, 1};
  engine::Ref<engine::Material> TrailMaterial;       // for skins to colour
  engine::Ref<engine::Transform> RotationTransform;  // spun by rolling
  float ForwardRotationSpeedScale = 0.25f;           // 1: as a wheel

  engine::Ref<engine::Transform> RotationZTransform;  // turned in a flip
  bool UseJumpRotation = false;
  float JumpRotationChance = 0.1f;                // 0 to 1
  engine::Vector3 JumpRotationVector{0, 0, 360};  // degrees
  engine::Curve JumpRotationCurve = engine::Curve::Constant(0);

  float SlowdownTime = 1;  // seconds, after a win
  engine::Curve SlowdownCurve = engine::Curve::EaseInOut(0, 1, 1, 0);

  SafeEvent<> OnRollJump;
  SafeEvent<bool> OnRollBounce;  // whether it is a high one
  SafeEvent<> OnRollLand;
  SafeEvent<> OnBouncerBoxHit;

  bool CanMove = false;
  bool CanJump = true;      // it is on the ground
  bool ShouldStop = false;  // when it lands
  float CurrentRadiusSize = 0.5f;

  void Jump();
  void JumpBounce(bool isHigh);
  void StopJumping();
  void Stop(bool useSlowdown);

  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  void OnFrame() override;
  void OnDisabled() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Unroll(float distance);
  void StartJump(const DezezoViriJumpData& jump);
  engine::Routine JumpCRT(DezezoViriJumpData jump);
  void Flip(float share);
  void PutDown();
  engine::Routine SlowdownCRT();

  engine::RoutineHandle _jump;
  engine::Vector3 _lastPosition;
  engine::Vector3 _lastUpPosition;
  COMPONENT(DezezoViriCharacterController, engine::Component)
};
