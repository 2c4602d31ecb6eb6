#pragma once

#include <string>
#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SceneEvents.h"

namespace engine {
class Collider;
class Rigidbody;
}  // namespace engine
class SimpleAnimationController;

// A character that can fall. While it lives, the bodies of its bones follow the animation; once it dies, physics has it
// for good. The classes below it know what animates it.
class RagdollBase : public engine::Component {
 public:
  struct RigidbodyMassData {
    engine::Ref<engine::Rigidbody> RB;
    float Mass = 0;  // kilograms, before any scale
    RECORD(RigidbodyMassData)
  };

  engine::Ref<engine::SceneObject> RagdollRootObject;  // holds the bones; it may be inactive until death
  std::vector<engine::Ref<engine::Rigidbody>> RagdollRigidbodies;
  bool SetToKinematicOnEnable = true;
  bool ChangePhysicsLayerOnDie = false;
  std::string PhysicsLayerName = "NonPlayer";
  bool ChangeLayerOfAllSubobjects = false;     // of all below this object, else of the bones' only
  engine::Ref<engine::Rigidbody> MyRigidbody;  // that of the living: it goes at death
  engine::Ref<engine::Collider> MainCollider;  // likewise of the living only
  float RigidbodyMassScale = 1;
  float TotalRigidbodyMass = 0;
  std::vector<RigidbodyMassData> RigidbodyMassDataList;
  SceneEventVector3 OnDiePosition;

  void Die();
  bool IsDead() const { return _isDead; }
  void SetRagdollKinematic(bool value);

  // For authoring.
  void CacheRagdollColliders();
  void CacheRigidbodiesMass();
  void ApplyRigidbodyMassScale();
  void SumRigidbodyMass();

  void OnEnabled() override;

 protected:
  virtual void StopAnimating() = 0;

 private:
  void ChangeLayer();

  bool _isDead = false;
  COMPONENT(RagdollBase, engine::Component)
};

// The ragdoll of a figure with a SimpleAnimationController.
class GenericRagdoll : public RagdollBase {
 public:
  engine::Ref<SimpleAnimationController> AC;

 private:
  void StopAnimating() override;
  COMPONENT(GenericRagdoll, RagdollBase)
};

// Makes another ragdoll, built of the same bones, lie like this one, as in a mirror.
class GenericRagdollSyncController : public engine::Component {
 public:
  engine::Ref<GenericRagdoll> MyRagdoll;
  engine::Ref<engine::Transform> ScaleTransform;        // the parent of its bones: what is mirrored
  engine::Ref<GenericRagdollSyncController> OtherSync;  // whose ragdoll follows
  std::vector<engine::Ref<engine::Transform>> MyTransformsList;
  std::vector<engine::Ref<engine::Transform>> OtherTransformsList;
  bool IsSyncing = false;

  void SetIsSyncing(bool value);

  void OnReset() override;
  void OnPhysicsStep() override;

 private:
  engine::Routine CRT();
  COMPONENT(GenericRagdollSyncController, engine::Component)
};
