#pragma once

#include <vector>

#include "Engine/Animation/Animator.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Physics.h"
#include "Games/Vivo9000/Vivo9000MainController.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/SceneEvents.h"

// The fighter. His power decides his form, and the form whom he hurts by touch; without power he dies.
class Vivo9000Player : public engine::Component {
 public:
  inline static Singleton<Vivo9000Player> Instance;
  static constexpr int kFormCount = 3;

  engine::SceneEvent OnPowerIncrease;
  engine::SceneEvent OnDamageTaken;
  engine::SceneEvent OnEvolve;
  engine::SceneEvent OnUnevolve;
  engine::SceneEvent OnDeath;
  engine::SceneEvent OnVictory;

  int GetCurrentPower() const { return _currentPower; }
  int GetCurrentPowerPerForm() const { return _currentPower - _evolutionThresholdFactor * GetLevel(); }
  int GetEvolutionThresholdFactor() const { return _evolutionThresholdFactor; }
  Vivo9000PlayerForm GetForm() const { return _form; }
  int GetLevel() const { return static_cast<int>(_form); }
  int GetDamage() const { return GetLevel() + 1; }
  engine::Vector3 GetPosition() const { return GetTransform().GetPosition(); }

  void IncreasePower(int amount);
  void TakeDamage(int damageAmount);
  void ApplyCurrentForm();
  void EvolveTo(Vivo9000PlayerForm newForm);
  void Victory();
  void Die();
  void Move(float moveSpeed, float deltaTime);
  void Turn(float turnAmount);

  void OnCreated() override;
  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void ShowAppearance(int index);  // none for -1
  void KeepInArena();

  float _moveSpeed = 200;             // times the physics step: metres per second
  float _turnSpeed = 0.25f;           // degrees per pixel
  int _evolutionThresholdFactor = 3;  // power per form
  Vivo9000PlayerForm _form = Vivo9000PlayerForm::Kid;
  std::vector<engine::Ref<engine::SceneObject>> _formAppearances;  // by form, each with its animator

  RelativeDrag _drag;
  float _appliedTurnSpeed = 0;  // degrees per physics step
  float _appliedRotation = 0;
  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<engine::Animator> _animator;
  int _currentPower = 1;
  int _lowerThreshold = 0;
  int _upperThreshold = 0;
  bool _isAlive = true;  // and hasn't won
  COMPONENT(Vivo9000Player, engine::Component)
};

// Builds up and fires, again and again, for as long as it is enabled. Nothing else kills a boss.
class Vivo9000PlayerEnergyBlast : public engine::Component {
 public:
  engine::SceneEvent OnBuildup;
  engine::SceneEvent OnBlast;

  void BeginAttacking();
  void StopAttacking();
  void ApplyDamageToTargets(const std::vector<engine::Ref<engine::Collider>>& colliders);

  void OnFirstFrame() override;
  void OnEnabled() override { BeginAttacking(); }
  void OnDisabled() override { StopAttacking(); }

 private:
  engine::Routine AttackCRT();
  void StopEffects();

  engine::Ref<Vivo9000Player> _player;
  engine::Ref<engine::Transform> _originPoint;  // the ends of the capsule that it hits
  engine::Ref<engine::Transform> _endPoint;
  engine::Ref<engine::ParticleSystem> _buildupVfx;
  engine::Ref<engine::ParticleSystem> _blastVfx;
  float _buildupDelay = 1;    // seconds from a blast to the next build-up
  float _blastDelay = 0.5f;   // from there to its blast
  float _blastRadius = 0.5f;  // metres
  engine::LayerMask _mask = engine::LayerMask::All();

  bool _isAttacking = false;
  COMPONENT(Vivo9000PlayerEnergyBlast, engine::Component)
};
