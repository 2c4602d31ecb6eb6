#pragma once

// Hazards for the levels of a runner that changes its vehicle. Whatever is tagged "Formation" or "Water" clears them
// away; the "Player" who touches them dies.

#include "Engine/Animation/Animator.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Rigidbody.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/Singleton.h"

// Implemented by the runner.
class IDovazEviVictim {
 public:
  virtual void Die() = 0;

 protected:
  ~IDovazEviVictim() = default;
};

// Blows up at any of them.
class DovazEviBarrelController : public engine::Component {
 public:
  void Explode();

  void OnTriggerEnter(engine::Collider& other) override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  engine::Ref<engine::ParticleSystem> _explosionParticleSystem;  // beside the barrel: what is below it goes with it
  COMPONENT(DovazEviBarrelController, engine::Component)
};

// Stands until it is told to run at the player.
class DovazEviEnemyPlatformStickman : public engine::Component {
 public:
  void Run();
  void Remove();  // knocks it out
  engine::Routine Disappear();

  void OnCreated() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  engine::Ref<engine::Animator> _animator;  // with the state Running
  float _forwardSpeed = 0;                  // metres per second
  float _forceStrength = 0;                 // newton seconds, when it is knocked out
  float _timeToDisappear = 0;               // seconds after that
  engine::Ref<engine::Rigidbody> _bodyToPush;

  engine::Ref<engine::Rigidbody> _body;
  engine::Ref<GenericRagdoll> _ragdoll;
  engine::Vector3 _currentSpeed;
  COMPONENT(DovazEviEnemyPlatformStickman, engine::Component)
};

// Tells that the player comes.
class DovazEviPlayerDetectionTrigger : public engine::Component {
 public:
  engine::SceneEvent OnPlayerEnter;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DovazEviPlayerDetectionTrigger, engine::Component)
};

// Shakes the camera when a formation hits something.
class DovazEviCameraShakeManager : public engine::Component {
 public:
  inline static Singleton<DovazEviCameraShakeManager> Instance;

  void Shake();

  void OnCreated() override;

 private:
  engine::Ref<engine::Transform> _cameraTransform;
  float _shakeAmount = 0;    // metres
  float _shakeDuration = 0;  // seconds

  engine::RoutineHandle _shake;
  engine::Vector3 _startLocalPos;
  COMPONENT(DovazEviCameraShakeManager, engine::Component)
};
