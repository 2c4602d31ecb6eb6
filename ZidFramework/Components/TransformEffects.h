/*
 * Declares small components that each make one change to a transform, a rigid body or a camera. A
 * designer's event calls Execute or one of the setters, which acts on the references set in the
 * fields. RandomRotation is the base of two of them: it decides when to run and draws the
 * rotation, while the derived class decides what gets turned. The components don't depend on each
 * other and hold settings only, no running state.
 */
#pragma once

#include <vector>

#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/SceneObject.h"

namespace engine {
// Declarations are enough for the references below; code that uses the members of these types
// belongs in the .cpp, which includes their headers.
class Camera;
class Rigidbody;
}  // namespace engine

// One change each, made when designers' events ask for it.

// These three keep the place in the world.
class ChangeHierarchy : public engine::Component {
 public:
  struct TransformPair {
    engine::Ref<engine::Transform> Parent;
    engine::Ref<engine::Transform> Child;
    RECORD(TransformPair)
  };
  std::vector<TransformPair> TransformPairList;

  void Execute();
  COMPONENT(ChangeHierarchy, engine::Component)
};

class ParentEffect : public engine::Component {
 public:
  engine::Ref<engine::Transform> ParentToBe;
  engine::Ref<engine::Transform> ChildToBe;

  void Execute() { ChildToBe->SetParent(ParentToBe); }
  COMPONENT(ParentEffect, engine::Component)
};

class UnparentEffect : public engine::Component {
 public:
  engine::Ref<engine::Transform> TransformToUnparent;

  void Execute();

  void OnReset() override;
  COMPONENT(UnparentEffect, engine::Component)
};

// Sets an absolute position, not an offset, so a second Execute changes nothing unless something
// has moved the transform since.
class EffectSetTransformPosition : public engine::Component {
 public:
  engine::Ref<engine::Transform> TransformToSet;
  engine::Vector3 PositionToSet;
  bool IsLocalPosition = true;

  void Execute();

  void OnReset() override;
  COMPONENT(EffectSetTransformPosition, engine::Component)
};

// A rotation by chance: any, or one between two limits.
class RandomRotation : public engine::Component {
 public:
  // If on, every enabling draws a new rotation.
  bool SetOnEnable = true;
  bool RandomUniform = true;  // any rotation, all alike
  bool UseLocalRotation = false;
  engine::Vector3 RotationLimitMin;  // degrees
  engine::Vector3 RotationLimitMax;

  // OnEnabled calls this through the base, so a derived class needs no OnEnabled of its own.
  virtual void Execute() = 0;

  void OnEnabled() override;

 protected:
  // Doesn't look at UseLocalRotation; whoever applies the result must.
  engine::Quaternion Draw() const;
  COMPONENT(RandomRotation, engine::Component)
};

class SetRandomRotation : public RandomRotation {
 public:
  engine::Ref<engine::Transform> Transform;

  void Execute() override;

  void OnReset() override;
  COMPONENT(SetRandomRotation, RandomRotation)
};

class SetRandomRotationMultipleTransforms : public RandomRotation {
 public:
  // Off: each transform in the list gets a draw of its own.
  bool UseSameRotationForAllTransforms = true;
  std::vector<engine::Ref<engine::Transform>> TransformList;

  void Execute() override;
  COMPONENT(SetRandomRotationMultipleTransforms, RandomRotation)
};

// Picks from fixed rotations instead of drawing angles, so it stands apart from RandomRotation and
// has its own flags.
class SetRandomRotationFromEulerListEffect : public engine::Component {
 public:
  engine::Ref<engine::Transform> Transform;
  bool IsLocal = false;
  bool ExecuteOnEnable = false;
  std::vector<engine::Vector3> RotationList;  // degrees

  void Execute();

  void OnReset() override;
  void OnEnabled() override;
  COMPONENT(SetRandomRotationFromEulerListEffect, engine::Component)
};

class SetTransformScale : public engine::Component {
 public:
  engine::Ref<engine::Transform> Transform;
  engine::Vector3 CustomScale{1, 1, 1};

  void SetScale() { SetScale(CustomScale); }
  // Local, so the parent's scale still multiplies it: 2 under a parent of scale 3 shows as 6.
  void SetScale(const engine::Vector3& scale) { Transform->SetLocalScale(scale); }

  void OnReset() override;
  COMPONENT(SetTransformScale, engine::Component)
};

class SetRigidbodyVelocityEffect : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  engine::Vector3 CustomVelocity;  // units per second

  void SetVelocity(const engine::Vector3& velocity);
  void SetCustomVelocity() { SetVelocity(CustomVelocity); }
  void SetVelocityToZero() { SetVelocity({}); }

  void OnReset() override;
  COMPONENT(SetRigidbodyVelocityEffect, engine::Component)
};

class SetCameraNearPlaneEffect : public engine::Component {
 public:
  engine::Ref<engine::Camera> Camera;  // none: whichever is the main one then
  float NearClipPlaneValue = 0.3f;

  void Execute();
  COMPONENT(SetCameraNearPlaneEffect, engine::Component)
};
