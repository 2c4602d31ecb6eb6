#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Curve.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Callback.h"
#include "Engine/Scene/Scene.h"

// A ball of either side. The player's is moved by the cannon; the enemy's flies by itself until it meets something.
class PiratesCannonBall : public engine::Component {
 public:
  engine::Ref<engine::Transform> CameraPoint;
  engine::Ref<engine::ParticleSystem> DetachedSystemOnDestroy;  // its trail
  engine::Ref<engine::ParticleSystem> OnHitParticleSystem;      // a template; optional
  bool AutoUpdate = false;
  float Speed = 0;  // metres per second, when it flies by itself
  engine::LayerMask CastMask = engine::LayerMask::All();

  engine::Vector3 GetPosition() const { return GetTransform().GetPosition(); }
  void SetPosition(const engine::Vector3& position) { GetTransform().SetPosition(position); }
  void PreDestroy();  // leaves the trail and a burst behind

  void OnFrame() override;
  COMPONENT(PiratesCannonBall, engine::Component)
};

// The root of a level. It shows what hits do to it, fires back and sinks when it is told to.
class PiratesEnemyShip : public engine::Component {
 public:
  struct SailDefinition {
    engine::Ref<engine::Collider> AttachedCollider;                // topples when it is hit
    std::vector<engine::Ref<engine::Transform>> SailParts;         // gone when it has fallen
    std::vector<engine::Ref<engine::SceneObject>> DisappearParts;  // gone at once
    RECORD(SailDefinition)
  };

  engine::Ref<engine::Transform> OutroCameraLocation;
  engine::Ref<engine::Animator> Animator;
  std::string SinkTriggerName = "Sink";
  engine::Ref<engine::SceneObject> HullImpactEffect, SailsImpactEffect;
  int MaxHealth = 300;
  int Health = 0;
  float ImpactRange = 5;  // metres around a hit, in which pieces come off
  float ImpactForce = 20;
  bool SimulateFlyOff = false;  // off: they vanish
  float BurstOutFactor = 0.5f;  // 0: away from the hit; 1: back along the ball's way
  engine::Curve ImpactFalloff = engine::Curve::Linear(0, 1, 1, 0);  // over the range
  std::vector<engine::Ref<engine::Transform>> Pieces;
  std::vector<SailDefinition> Sails;
  float RandomDelay = 0.5f;  // seconds, at most, until each cannon fires
  engine::Ref<PiratesCannonBall> EnemyCannonBallTemplate;
  std::vector<engine::Ref<engine::Transform>> Cannons;  // muzzles

  void ReportHit(const engine::Vector3& position, const engine::Vector3& velocityDirection,
                 const engine::Ref<engine::Collider>& hitCollider, float delay);
  void ReportHitHullInternal(const engine::Vector3& position, const engine::Vector3& velocityDirection);
  void ShootCannons();
  void Sink() { Animator->SetTrigger(SinkTriggerName); }
  engine::Routine Delay(float amount, engine::Callback<> callback);

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void Topple(const SailDefinition& sail);
  void BlowOff(const engine::Ref<engine::Transform>& piece, const engine::Vector3& offset,
               const engine::Vector3& velocityDirection);
  void Fire(const engine::Transform& cannon);

  std::vector<engine::Ref<engine::Transform>> _attachedPieces;
  std::vector<engine::Ref<engine::Transform>> _detachedPieces;  // and the balls that it has fired
  COMPONENT(PiratesEnemyShip, engine::Component)
};

// Rocks a ship about its x axis.
class PiratesShipIdle : public engine::Component {
 public:
  engine::Vector2 AngleRange{-5, 5};  // degrees
  float Period = 3;                   // seconds

  void OnCreated() override;
  void OnFrame() override;

 private:
  double _startTime = 0;
  float _offset = 0;
  COMPONENT(PiratesShipIdle, engine::Component)
};

// A sailor, who idles in one of several ways.
class PiratesEnemyCharacter : public engine::Component {
 public:
  void FlyOff() { _animator->SetTrigger(_flyingParameterName); }

  void OnFirstFrame() override;

 private:
  engine::Ref<engine::Animator> _animator;
  int _animationCount = 0;
  std::string _randomAnimationParameterName;
  std::string _flyingParameterName;
  COMPONENT(PiratesEnemyCharacter, engine::Component)
};
