#pragma once

#include "Engine/Navigation/Navigation.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Components/ContactRelays.h"
#include "ZidFramework/Play/StickShooter.h"

class RorudOvuzPlayerStackController;

// The shooter, who pays a tile for each shot; with IsPlayer off, the body of an enemy.
class RorudOvuzPlayerController : public StickShooterBody {
 public:
  SceneEventVector3 OnGunEmpty;  // the last tile was fired
  SceneEventVector3 OnBulletFiredNormalAtPosition;
  SceneEventVector3 OnBulletFiredChargedAtPosition;
  SceneEventVector3 OnFireGunEmpty;  // a dry shot, with the target's position
  engine::Ref<RorudOvuzPlayerStackController> StackController;
  bool CanFireWhileCharging = true;
  bool UseChargedColoring = false;  // a material shows what the next shot will be
  int MaterialIndex = 0;
  engine::Ref<engine::Material> NormalMaterial;
  engine::Ref<engine::Material> ChargedMaterial;
  engine::Ref<engine::Material> NoBulletsMaterial;
  engine::Ref<engine::Renderer> ChargedRenderer;

  float CurrentEmptyFireDelay = 0;
  engine::Ref<StickShooterEnemy> ClosestAgent;

  void Die() override;
  void OnPlayerKiledEnoughEnemies() override;
  void OnHasChargedItemsChanged(bool value);
  void OnBulletsChangedEmpty() { Wear(NoBulletsMaterial); }
  void OnBulletsChangedNonEmpty() { Wear(NormalMaterial); }
  void RefreshClosestAgent(const engine::Vector3& moveDirection);
  void UpdateFiring();
  void Fire(bool isCharged, const engine::Vector3& targetPosition);

  void OnCreated() override;
  void OnEnabled() override;
  void OnPhysicsStep() override;

 private:
  void FireWhenReady();
  void ClickWhenReady();
  void Wear(const engine::Ref<engine::Material>& material);
  COMPONENT(RorudOvuzPlayerController, StickShooterBody)
};

// Waits until the shooter enters one of its triggers. From afar that starts a chase, from near it kills him.
class RorudOvuzEnemyController : public StickShooterEnemy, public IVisibleChangeDispatchReceiver {
 public:
  engine::Ref<RorudOvuzPlayerController> PlayerController;  // its own body
  engine::Ref<engine::NavigationAgent> MyNavMeshAgent;
  engine::Ref<engine::Rigidbody> MyRigidbody;
  float RetargetPeriod = 0.25f;               // seconds
  float TargetDistance = 2;                   // metres: what is nearer is a touch
  engine::Ref<SimpleAnimationController> AC;  // may be none
  float IdleAnimationStateSpeedThreshold = 0.01f;
  float AnimationSpeedFactor = 0.25f;  // per metre per second
  float MaxAnimationSpeed = 3;

  engine::Ref<engine::Transform> Target;  // none while it waits
  bool ShouldMoveNavmesh = false;
  bool IsVisible = false;

  StickShooterBody& GetBody() const override { return *PlayerController; }
  bool IsOnScreen() const override { return IsVisible; }
  void VisibleChanged(bool value) override { IsVisible = value; }
  void Setup() override;
  void Stop() override;
  void ReceiveTarget(engine::Ref<engine::Transform> targetTransform) override;

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnLateFrame() override;

 private:
  void TakeTarget(const engine::Ref<engine::Transform>& target) override;
  engine::Ref<engine::Transform> FindKiller() const override;
  bool IsTouching(const StickShooterBody& other) const;
  void Halt();
  engine::Routine RetargetCRT();

  engine::Vector3 _lastPosition;
  COMPONENT(RorudOvuzEnemyController, StickShooterEnemy)
};

// Kills every enemy it passes through, until an obstacle or the screen's edge. A charged one grows as it flies.
class RorudOvuzBullet : public engine::Component, public IVisibleChangeDispatchReceiver {
 public:
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Ref<engine::Transform> MyTransform;
  float Speed = 10;                // metres per second
  bool DestroyOnCollision = true;  // these two have no effect: obstacles end it
  engine::LayerMask DestroyCollisionLayerMask = engine::LayerMask::All();
  engine::Ref<engine::Material> NormalMaterial;
  engine::Ref<engine::Material> ChargedMaterial;
  engine::Ref<engine::Renderer> ChargedRenderer;
  SceneEventVector3 OnCharged;
  engine::Ref<engine::Transform> ScalingTransform;
  engine::Vector2 ScaleRange{1, 2};
  engine::Curve ScaleCurve = engine::Curve::EaseInOut();
  float MaxScaleTime = 1;  // seconds
  float CurrentScaleTime = 0;

  bool IsCharged() const { return _isCharged; }
  void SetCharged(bool value);
  void Setup(bool isCharged) { SetCharged(isCharged); }
  void VisibleChanged(bool value) override;

  void OnReset() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  bool _isCharged = false;
  COMPONENT(RorudOvuzBullet, engine::Component)
};

// Marks what stops bullets, with all below it.
class RorudOvuzObstacle : public engine::Component {
  COMPONENT(RorudOvuzObstacle, engine::Component)
};
