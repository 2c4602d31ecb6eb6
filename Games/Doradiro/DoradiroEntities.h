#pragma once

#include <string>
#include <vector>

#include "ZidFramework/Components/ContactRelays.h"
#include "ZidFramework/Play/StickShooter.h"

// The armed body of the player and of each enemy, with its health.
class DoradiroEntityController : public StickShooterBody, public IVisibleChangeDispatchReceiver {
 public:
  float UnscaledSpeed = 5;                // in place of Speed while time is slow
  SceneEventVector3 OnDieSourcePosition;  // where the last hit came from
  float MaxTargetDistanceToFire = 0;      // square metres; 0: any distance
  bool UseFireDelay = true;               // off: it never fires by itself
  float FirePositionXZRadius = 0;         // metres of scatter
  bool OverrideFireYPosition = true;      // bullets fly at the next height, not at the muzzle's
  float FireYPosition = 0.5f;
  bool DieOnHealthReachingZero = true;
  bool InvokeHealthLostOnZero = false;
  SceneEventInt OnCurrentHealthChanged;
  SceneEventInt OnCurrentHealthLost;

  bool IsVisible = false;
  engine::Ref<DoradiroEntityController> TargetEntity;

  int GetInitialHealth() const { return _initialHealth; }
  int GetCurrentHealth() const { return _currentHealth; }
  void SetCurrentHealth(int value);
  void ChangeHealthFromPosition(
      int offset, const engine::Vector3& position, const engine::Callback<>& callbackOnDie = [] {});
  void UpdateFireDelay();  // one physics step
  bool AttemptToFire();
  void Fire(const engine::Vector3& targetPosition);
  void VisibleChanged(bool value) override { IsVisible = value; }

  void OnEnabled() override;
  void OnPhysicsStep() override;

 private:
  void RefreshTarget(const engine::Vector3& moveDirection);

  int _currentHealth = 10;  // what is above the next one counts as lost when it is enabled
  int _initialHealth = 10;
  COMPONENT(DoradiroEntityController, StickShooterBody)
};

// Marks the player for bullets, enemies and tiles.
class DoradiroPlayerController : public engine::Component {
 public:
  engine::Ref<DoradiroEntityController> EntityController;
  SceneEventVector3 OnNearMiss;

  void EnteredTrigger();  // a fresh tile: one shot beside the regular ones
  void NearMiss(const engine::Vector3& position) { OnNearMiss.Invoke(position); }
  COMPONENT(DoradiroPlayerController, engine::Component)
};

// Stands where it is, and turns and shoots while the player is in its trigger or a neighbour's death has alerted it.
class DoradiroEnemyController : public StickShooterEnemy {
 public:
  engine::Ref<DoradiroEntityController> EntityController;
  float RotationFactor = 0;  // share of the turn per second; 0: at once

  const engine::Ref<DoradiroEntityController>& GetTargetEntity() const { return EntityController->TargetEntity; }
  StickShooterBody& GetBody() const override { return *EntityController; }
  bool IsOnScreen() const override { return EntityController->IsVisible; }
  void ChangeHealth(int offset, const engine::Vector3& position);

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnPhysicsStep() override;
  void OnLateFrame() override;

 private:
  void TakeTarget(const engine::Ref<engine::Transform>& target) override;
  engine::Ref<engine::Transform> FindKiller() const override;
  COMPONENT(DoradiroEnemyController, StickShooterEnemy)
};

// Flies straight, and hurts the other side. It ends at the screen's edge.
class DoradiroBullet : public engine::Component, public IVisibleChangeDispatchReceiver {
 public:
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Ref<engine::Transform> MyTransform;
  float Speed = 10;                                                         // metres per second
  engine::LayerMask InteractCollisionLayerMask = engine::LayerMask::All();  // what it can hurt
  bool DestroyOnCollision = true;
  engine::LayerMask DestroyCollisionLayerMask = engine::LayerMask::All();
  int HealthChangeOnHit = -1;
  bool IsPlayersBullet = true;
  float ForwardPositionOffset = -1;       // seconds of flight from itself to where its hit is said to come from
  std::string ExitTriggerTag = "Player";  // of the zone that it leaves in a near miss

  void VisibleChanged(bool value) override;

  void OnReset() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  void Hurt(const engine::Collider& other);

  bool _didDamagePlayer = false;
  COMPONENT(DoradiroBullet, engine::Component)
};

// Marks a piece of the level.
class DoradiroObstacle : public engine::Component {
  COMPONENT(DoradiroObstacle, engine::Component)
};

// Picks the nearest entity that lives and is on the screen.
class DoradiroTargetingController : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;

  const engine::Ref<DoradiroEntityController>& GetTarget() const { return _target; }
  void FindClosestTarget(const std::vector<engine::Ref<DoradiroEntityController>>& entities);

 private:
  engine::Ref<DoradiroEntityController> _target;
  COMPONENT(DoradiroTargetingController, engine::Component)
};

// Health for anything else, changed by events.
class DoradiroHealthEntityController : public engine::Component {
 public:
  bool DieOnHealthReachingZero = true;
  bool InvokeHealthLostOnZero = false;
  SceneEventInt OnCurrentHealthChanged;
  SceneEventInt OnCurrentHealthLost;
  engine::SceneEvent OnDie;

  int GetCurrentHealth() const { return _currentHealth; }
  void SetCurrentHealth(int value);

  void OnEnabled() override { SetCurrentHealth(_initialHealth); }

 private:
  int _currentHealth = 10;
  int _initialHealth = 10;
  COMPONENT(DoradiroHealthEntityController, engine::Component)
};
