#pragma once

// The ball, and what a court is built of.

#include "Engine/Audio/AudioSource.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/SafeEvent.h"

class RezararuzaCharacter;

// A free ball. Whoever runs into it keeps its view, and the rest goes.
class RezararuzaBallController : public engine::Component {
 public:
  engine::Ref<engine::Transform> BallView;
  SafeEvent<engine::Ref<RezararuzaBallController>> OnPickedUp;

  void OnCollisionBegin(const engine::Collision& collision) override;
  COMPONENT(RezararuzaBallController, engine::Component)
};

// Where a ball comes from at the start of each round.
class RezararuzaBallCannon : public engine::Component {
 public:
  float ShootSpeed = 0;  // units per second
  engine::Ref<engine::Transform> ShootPoint;
  COMPONENT(RezararuzaBallCannon, engine::Component)
};

// Throws everybody up.
class RezararuzaTrampoline : public engine::Component {
 public:
  engine::Ref<engine::AudioClip> BoingClip;
  float Impulse = 25;  // units per second

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RezararuzaTrampoline, engine::Component)
};

// A carrier who gets into it scores for their own team.
class RezararuzaHoop : public engine::Component {
 public:
  SafeEvent<int> OnScored;  // the team
  engine::SceneEvent ScoredEvent;
  int TeamIndex = 0;  // who may score here; below 0, everybody
  engine::Ref<RezararuzaTrampoline> Trampoline;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RezararuzaHoop, engine::Component)
};

// Lies below the court and catches what falls off.
class RezararuzaRespawnDetectionZone : public engine::Component {
 public:
  SafeEvent<engine::Ref<engine::Rigidbody>> OnRigidbodyEnter;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RezararuzaRespawnDetectionZone, engine::Component)
};

// Carries round whatever touches it.
class RezararuzaRotatingPlatform : public engine::Component {
 public:
  float RotationSpeed = 25;  // degrees per second
  engine::Ref<engine::Transform> RotatingTransform;

  void OnFrame() override;
  void OnCollisionStay(const engine::Collision& collision) override;
  COMPONENT(RezararuzaRotatingPlatform, engine::Component)
};

// Makes whoever crosses it faster for a while.
class RezararuzaSpeedUpPlatform : public engine::Component {
 public:
  float SpeedUpTime = 3;  // seconds
  float SpeedUpFactor = 2;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RezararuzaSpeedUpPlatform, engine::Component)
};

// Has a gravity of its own for characters.
class RezararuzaAntiGravZone : public engine::Component {
 public:
  float OverrideGravity = 10;  // units per second squared, upwards

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  COMPONENT(RezararuzaAntiGravZone, engine::Component)
};

// Spins a body, which pushes what is in its way.
class RezararuzaConstantAngularSpeed : public engine::Component {
 public:
  engine::Vector3 AngularSpeed;  // degrees per second
  engine::Ref<engine::Rigidbody> Rigidbody;

  void OnPhysicsStep() override;
  COMPONENT(RezararuzaConstantAngularSpeed, engine::Component)
};

// Every so often it lames those who stand on it, and makes them drop the ball.
class RezararuzaLightningBoard : public engine::Component {
 public:
  float SwitchOnEverySeconds = 4;
  float StayOnFor = 2;       // seconds
  float EffectDuration = 2;  // seconds
  engine::Ref<engine::ParticleSystem> LightningSystem;
  engine::SceneEvent OnStrike;  // for each character

  void OnCreated() override;
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  void Switch(bool isOn);
  void Strike(const engine::Ref<RezararuzaCharacter>& character);

  std::vector<engine::Ref<RezararuzaCharacter>> _charactersInside;
  bool _isActive = false;
  double _lastActiveTime = 0;
  COMPONENT(RezararuzaLightningBoard, engine::Component)
};
