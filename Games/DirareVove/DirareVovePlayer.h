#pragma once

#include "Engine/Physics/Rigidbody.h"
#include "ZidFramework/Components/ContactRelays.h"
#include "ZidFramework/Components/Ragdoll.h"

// The ragdoll with the gun. One of its bodies takes every push, and is where it counts as being.
class DirareVovePlayerController : public engine::Component,
                                   public ICollisionDispatchReceiver,
                                   public ITriggerEnterDispatchReceiver,
                                   public IVisibleChangeDispatchReceiver {
 public:
  engine::Ref<GenericRagdoll> Ragdoll;
  engine::Ref<engine::Transform> CameraTargetTransform;
  engine::Ref<engine::Rigidbody> RigidbodyToForceOnFire;
  engine::Ref<engine::Transform> GunTransform;
  float ForceAmount = 10;  // away from the gun
  float ForceAmountUp = 20;
  float ForceAmountForward = 50;
  engine::ForceMode ForceMode = engine::ForceMode::VelocityChange;
  bool ResetVelocityOnFire = true;
  bool ResetVelocityOnExternalForce = true;
  engine::Vector3 RotationAxis{1, 0, 0};
  bool ResetRotationVelocityOnFire = true;
  float ZRotationForce = 10;  // the spin of a shot
  engine::ForceMode ZRotationForceMode = engine::ForceMode::VelocityChange;
  bool UseAngularVelocity = false;  // the spin is set, in radians per second, and is no torque
  engine::Ref<engine::Transform> GunEndTransform;
  engine::Ref<engine::SceneObject> BulletTemplate;
  std::vector<engine::Ref<engine::SceneObject>> BulletInstanceList;
  bool CanFire = false;
  SceneEventVector3 OnBulletFired;  // with the muzzle's place
  int InitialBulletCount = 12;
  int MaxBulletCount = 12;
  engine::SceneEvent OnFireAttemptNoBullets;
  SafeEvent<int> OnCurrentBulletCountChanged;
  float CountdownTimeOnBecameInvisible = 0;  // seconds that it may be out of view
  bool CanApplyInvisible = false;
  float StartZPosition = 0;
  float FinishLineZPosition = 0;
  SafeEvent<float> OnProgressChanged;
  SceneEventVector3 OnCollisionEnterEvent;  // with the first contact point

  int GetCurrentBulletCount() const { return _currentBulletCount; }
  void SetCurrentBulletCount(int value);  // held to the magazine
  float GetCurrentProgress() const { return _currentProgress; }
  void SetCurrentProgress(float value);

  void Setup();
  void Unsetup() { CanApplyInvisible = false; }
  void Fire();
  void AddForce(const engine::Vector3& force, engine::ForceMode forceMode);  // only while the level is played
  void UpdateCurrentProgress();

  void ProcessCollision(const engine::Collision& collision) override;
  void ProcessTriggerEnter(engine::Collider& collider) override {}
  void VisibleChanged(bool value) override;

  void OnFirstFrame() override { Ragdoll->Die(); }
  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnQuitting() override { _isAppQuitting = true; }
  void OnDestroyed() override;

 private:
  void Recoil();
  void Spin();
  void Lose();
  engine::Routine InvisibleCRT();

  int _currentBulletCount = 0;
  float _currentProgress = 0;
  bool _isAppQuitting = false;
  COMPONENT(DirareVovePlayerController, engine::Component)
};

// Flies straight on until it hits something.
class DirareVoveBullet : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rb;
  float Speed = 50;  // metres per second

  void OnFirstFrame() override { Rb->SetVelocity(GetTransform().GetForward() * Speed); }
  void OnCollisionBegin(const engine::Collision& collision) override;
  COMPONENT(DirareVoveBullet, engine::Component)
};
