#pragma once

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneObject.h"

// Pushes, spins and changes bodies, for designers' events or whenever enabled.

class RigidbodyAddForceEffect : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  engine::Vector3 Force;
  bool UseRandomForce = false;  // one between the two forces
  engine::Vector3 Force2;
  engine::ForceMode ForceMode = engine::ForceMode::Impulse;
  bool IsForceLocal = false;  // as the body is turned and scaled
  bool ExecuteInEnable = false;

  void Execute();
  void Execute(const engine::Ref<engine::Transform>& positionTransformReference);  // pushes at that point

  void OnReset() override;
  void OnEnabled() override;

 private:
  engine::Vector3 TakeForce();
  COMPONENT(RigidbodyAddForceEffect, engine::Component)
};

class RigidbodyAddRotationTorqueEffect : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  engine::Vector3 Force;        // a torque about the body's own axes
  bool UseRandomForce = false;  // one between the two
  engine::Vector3 Force2;
  engine::ForceMode ForceMode = engine::ForceMode::Impulse;
  bool ExecuteInEnable = false;

  void Execute();

  void OnReset() override;
  void OnEnabled() override;
  COMPONENT(RigidbodyAddRotationTorqueEffect, engine::Component)
};

class RigidbodySetCollisionDetectionModeEffect : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  engine::CollisionDetection Mode = engine::CollisionDetection::Continuous;

  void Execute();

  void OnReset() override;
  COMPONENT(RigidbodySetCollisionDetectionModeEffect, engine::Component)
};

// Freezes a body's movement, its turning or both, and frees them again.
class RigidbodySetConstraintsEffect : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;

  void ToggleAllConstraints() { Toggle(engine::FreezeAll); }
  void SetAllConstraints(bool value) { Set(engine::FreezeAll, value); }
  void ToggleAllRotationConstraints() { Toggle(engine::FreezeRotation); }
  void SetAllRotationConstraints(bool value) { Set(engine::FreezeRotation, value); }
  void ToggleAllPositionConstraints() { Toggle(engine::FreezePosition); }
  void SetAllPositionConstraints(bool value) { Set(engine::FreezePosition, value); }

  void OnReset() override;

 private:
  void Toggle(int flags) { Rigidbody->Constraints ^= flags; }
  void Set(int flags, bool value) { value ? Rigidbody->Constraints |= flags : Rigidbody->Constraints &= ~flags; }
  COMPONENT(RigidbodySetConstraintsEffect, engine::Component)
};

// Pushes everything around away with each hit, once for each collider of a body.
class AddForceOnCollision : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> MyRigidbody;
  float ForceAmount = 100;
  engine::ForceMode ForceMode = engine::ForceMode::Impulse;
  bool UseCastMask = false;
  engine::LayerMask CastMask;  // the layers that are pushed
  float CastSphereRadius = 2;
  bool IgnoreSelf = true;

  void OnReset() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnDrawLines() override;
  COMPONENT(AddForceOnCollision, engine::Component)
};

class ChangeColliderActiveInChildren : public engine::Component {
 public:
  void DisableAllColliders() { SetAllCollidersEnabled(false); }
  void EnableAllColliders() { SetAllCollidersEnabled(true); }
  void SetAllCollidersEnabled(bool value);
  COMPONENT(ChangeColliderActiveInChildren, engine::Component)
};
