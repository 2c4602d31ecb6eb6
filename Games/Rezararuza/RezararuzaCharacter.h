#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/Rezararuza/RezararuzaLevel.h"
#include "ZidFramework/Play/Steering.h"

// A body that is steered by a direction: it gains speed along it, and loses what it has across it.
class RezararuzaCharacterMovement : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  engine::LayerMask GroundCastMask = engine::LayerMask::All();
  engine::Vector3 GroundCastOffset{0, 0.1f, 0};
  float GroundCastDistance = 0.2f;
  float MaxSpeed = 10;        // units per second
  float Drag = -5;            // exponent per second; below 0 it damps
  float Acceleration = 20;    // units per second squared
  float Gravity = -9.81f;     // likewise, in the air
  float RotationSpeed = 360;  // degrees per second
  engine::Ref<engine::ParticleSystem> WalkParticles;

  float CurrentGravity = 0;
  float MaxSpeedModifier = 1;  // multiplies the speed limit and the turning
  bool IsGrounded = false;

  void SetTargetDirection(const engine::Vector3& direction) { _steering.Set(direction); }  // length 1 is all the way
  engine::Vector3 GetPosition() const { return Rigidbody->GetPosition(); }
  float GetSpeedFactor() const { return engine::InverseLerp(0, MaxSpeed, _speed); }

  void OnCreated() override { CurrentGravity = Gravity; }
  void OnPhysicsStep() override;

 private:
  void ProbeGround(float upwardSpeed);

  Steering _steering;
  engine::Vector3 _groundNormal{0, 1, 0};
  float _speed = 0;
  COMPONENT(RezararuzaCharacterMovement, engine::Component)
};

// A character's hands: they carry a ball, and take it from opponents that they run into.
class RezararuzaCharacterInteraction : public engine::Component {
 public:
  engine::Ref<engine::Transform> BallAttachTransform;
  bool CanPickupBall = true;
  bool CanTakeBall = true;
  float BallDropSpeed = 10;        // units per second
  float BumpSpeed = 25;            // these four act on whom it steals from
  float UpwardsBumpFactor = 0.3f;  // 0 to 1
  float BumpDrag = -3;
  float BumpDuration = 2;  // seconds
  engine::Ref<engine::SceneObject> VfxTakeBall;

  engine::Ref<engine::Transform> CarriedBall;

  bool PickUpBall(const engine::Ref<engine::Transform>& ballView);
  engine::Ref<engine::Transform> ReleaseBall();  // what becomes of it is up to the caller
  void ReleaseBallAsRigidbody();
  void DestroyBall();
  void Bump(RezararuzaCharacter& carrier) const;

  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void Stagger(float drag, float seconds);

  std::optional<float> _dragBeforeBump;
  engine::Tween _recovery;
  COMPONENT(RezararuzaCharacterInteraction, engine::Component)
};

// Tells the animator what the character does.
class RezararuzaAnimatorController : public engine::Component {
 public:
  engine::Ref<engine::Animator> Animator;
  engine::Ref<RezararuzaCharacterMovement> Movement;
  engine::Ref<RezararuzaCharacterInteraction> Interaction;

  void SetSpeed(float factor) { Animator->SetFloat("Speed", factor); }
  void SetHasBall(bool hasBall) { Animator->SetBool("HasBall", hasBall); }
  void SetIsFlying(bool isFlying) { Animator->SetBool("IsFlying", isFlying); }
  void Dunk() { Animator->SetTrigger("Dunk"); }
  void Cheer() { Animator->SetTrigger("Cheer"); }

  void OnFrame() override;
  COMPONENT(RezararuzaAnimatorController, engine::Component)
};

// Somebody on the court, steered by the player or not.
class RezararuzaCharacter : public engine::Component {
 public:
  int TeamIndex = 0;  // 0 is the player's
  engine::Ref<RezararuzaCharacterMovement> Movement;
  engine::Ref<RezararuzaCharacterInteraction> Interaction;
  engine::Ref<RezararuzaAnimatorController> AnimatorController;
  engine::Ref<engine::Renderer> MainCharacterRenderer;

  engine::Ref<RezararuzaLevelDefinition> Level;

  const RezararuzaLevelDefinition::TeamDefinition& GetMyTeamDefinition() const;
  bool IsCarrying() const { return static_cast<bool>(Interaction->CarriedBall); }
  void RespawnAt(const engine::Transform& spawnPoint);
  COMPONENT(RezararuzaCharacter, engine::Component)
};
