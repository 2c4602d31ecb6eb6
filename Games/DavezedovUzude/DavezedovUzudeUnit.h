#pragma once

#include <string>
#include <vector>

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Layers.h"

// Tells a figure's animator what it does.
class DavezedovUzudeAnimationController : public engine::Component {
 public:
  engine::Ref<engine::Animator> MyAnimator;
  float Speed = 0;             // times the factor that it is given
  std::string FirstAnimation;  // a state; may be empty

  void SetSpeed(float speedFactor) { MyAnimator->SetFloat("Speed", Speed * speedFactor); }
  void PlayIdle() { MyAnimator->SetTrigger("Idle"); }
  void PlayRunning() { MyAnimator->SetTrigger("Run"); }
  void PlayFlying();
  void PlayDeath() { MyAnimator->SetTrigger("Deded"); }
  void PlayJump() { MyAnimator->SetTrigger("Jump"); }
  void PlayPull() { MyAnimator->SetTrigger("Pull"); }

  void OnFirstFrame() override;
  COMPONENT(DavezedovUzudeAnimationController, engine::Component)
};

// One of the flock: it heads for its target and keeps away from its neighbours. Obstacles kill it, walls shatter it.
class DavezedovUzudeUnit : public engine::Component {
 public:
  bool CanMove = false;
  engine::Ref<engine::Material> FollowMaterial;  // of those who belong to the crowd
  engine::Ref<engine::Transform> Target;
  engine::Ref<engine::Transform> BodyRoot;  // looks backwards; it stays behind as the corpse
  engine::Ref<DavezedovUzudeAnimationController> AnimatorController;
  std::vector<engine::Ref<engine::Transform>> BodyParts;  // that it breaks into
  bool IsDed = false;
  engine::Tween JumpTween;
  engine::Ref<engine::ParticleSystem> WallHitVFX;
  float SlingForce = 0;  // metres per second that its pieces fly on with

  engine::Vector3 GetVelocity() const { return _body->GetVelocity(); }
  engine::Vector3 GetPosition() const { return _body->GetPosition(); }
  void OnPickup();
  void SetVelocity(const engine::Vector3& velocity);  // a physics step nearer to it
  void Board(const engine::Ref<engine::Transform>& carrier);
  void BodyBreak();

  void OnCreated() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  engine::Vector3 GetAvoidance() const;
  void Flock();
  void Animate();
  void Shatter();
  void FallDead();

  engine::Vector3 _maskVector{1, 0, 1};  // the axes that it steers along
  engine::Ref<engine::Renderer> _mRenderer;
  float _sphereCastRadius = 0;  // metres within which others are neighbours
  engine::LayerMask _boidLayer;
  float _speed = 0;  // metres per second
  float _targetFollowBias = 0;
  float _neighbourAvoidanceBias = 0;
  float _minDistanceFromTarget = 0;  // metres within which it only keeps away from others
  float _lerpAmount = 0;             // per second, how fast it takes a new velocity
  engine::Ref<engine::Rigidbody> _body;
  bool _animationTriggerRunning = false;
  COMPONENT(DavezedovUzudeUnit, engine::Component)
};

// A slingshot across the track, with somebody who draws it. It stands at x and y of 0.
class DavezedovUzudeSlingshotController : public engine::Component {
 public:
  engine::Ref<engine::Transform> LeftPole;
  engine::Ref<engine::Transform> RightPole;
  engine::Ref<engine::Transform> LeftRubber;
  engine::Ref<engine::Transform> RightRubber;
  engine::Ref<engine::Transform> CenterPart;
  engine::Vector3 PreparePosition;      // how far that is drawn back
  bool IsWorking = false;               // the bands follow it
  bool IsPrepared = false;              // it begins drawn
  engine::Ref<engine::Transform> Unit;  // who draws

  void PrepareSlingshot();
  void ReleaseSlingshot();

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDrawLines() override;

 private:
  void Stretch(engine::Transform& rubber, const engine::Transform& pole) const;

  engine::Vector3 _centerPos;
  engine::Vector3 _centerPrep;
  engine::Vector3 _drawnPlace;  // of who draws
  engine::Tween _pull;
  bool _canFollowTarget = false;
  COMPONENT(DavezedovUzudeSlingshotController, engine::Component)
};
