#pragma once

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"

class DodazuVAAgent;

// Fires at a fixed rate while it is told to. Stopping and starting doesn't make it faster.
class DodazuVAWeapon : public engine::Component {
 public:
  engine::Ref<engine::Transform> FireTransform;  // outside its owner's collider, or he shoots himself
  bool CanFire = true;
  engine::Ref<engine::SceneObject> BulletTemplate;
  float DelayPerBullet = 0.5f;  // seconds
  engine::SceneEvent OnFire;

  bool IsFiring = false;
  engine::Ref<DodazuVAAgent> MyAgent;
  double LastTimeFired = -1;

  void StartFiring();
  void StopFiring();
  void SetCanFire(bool value);
  void FireByDistance(float distance, float startBelow, float stopAbove);  // between the two it stays as it is

  void OnEnabled() override;

 private:
  engine::Routine FireCRT();

  engine::RoutineHandle _firing;
  COMPONENT(DodazuVAWeapon, engine::Component)
};

// Flies straight until it touches anything, or the level ends.
class DodazuVABullet : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::Rigidbody> MyRigidbody;
  float Speed = 5;                    // metres per second
  engine::LayerMask TargetLayerMask;  // of the agents that it hurts
  float Radius = 0.3f;                // only drawn for designers
  float Damage = -1;                  // added to health

  engine::Ref<DodazuVAAgent> OwnerAgent;
  engine::Vector3 Direction;

  void OnReset() override;
  void OnEnabled() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnDrawLines() override;
  COMPONENT(DodazuVABullet, engine::Component)
};
