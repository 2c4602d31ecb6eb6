#include "ZidFramework/Components/BodyEffects.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Components/ComponentHelpers.h"

using engine::Ref;
using engine::Vector3;

static Vector3 Between(const Vector3& force, const Vector3& force2, bool isRandom) {
  return isRandom ? engine::Lerp(force, force2, engine::Random::Value()) : force;
}

void RigidbodyAddForceEffect::OnReset() { FillOwn(*this, Rigidbody); }
void RigidbodyAddForceEffect::OnEnabled() {
  if (ExecuteInEnable) Execute();
}
Vector3 RigidbodyAddForceEffect::TakeForce() {
  Rigidbody->IsKinematic = false;
  const Vector3 force = Between(Force, Force2, UseRandomForce);
  return IsForceLocal ? Rigidbody->GetTransform().ToWorldVector(force) : force;
}
void RigidbodyAddForceEffect::Execute() { Rigidbody->AddForce(TakeForce(), ForceMode); }
void RigidbodyAddForceEffect::Execute(const Ref<engine::Transform>& positionTransformReference) {
  Rigidbody->AddForceAtPosition(TakeForce(), positionTransformReference->GetPosition(), ForceMode);
}

DESCRIBE(RigidbodyAddForceEffect,
         FIELDS(Rigidbody, Force, UseRandomForce, Force2, ForceMode, IsForceLocal, ExecuteInEnable),
         OVERLOADS(Execute, const Ref<engine::Transform>&))

void RigidbodyAddRotationTorqueEffect::OnReset() { FillOwn(*this, Rigidbody); }
void RigidbodyAddRotationTorqueEffect::OnEnabled() {
  if (ExecuteInEnable) Execute();
}
void RigidbodyAddRotationTorqueEffect::Execute() {
  Rigidbody->AddLocalTorque(Between(Force, Force2, UseRandomForce), ForceMode);
}

DESCRIBE(RigidbodyAddRotationTorqueEffect, FIELDS(Rigidbody, Force, UseRandomForce, Force2, ForceMode, ExecuteInEnable),
         OPERATIONS(Execute))

void RigidbodySetCollisionDetectionModeEffect::OnReset() { FillOwn(*this, Rigidbody); }
void RigidbodySetCollisionDetectionModeEffect::Execute() {
  if (Rigidbody) Rigidbody->Detection = Mode;
}

DESCRIBE(RigidbodySetCollisionDetectionModeEffect, FIELDS(Rigidbody, Mode), OPERATIONS(Execute))

void RigidbodySetConstraintsEffect::OnReset() { FillOwn(*this, Rigidbody); }

DESCRIBE(RigidbodySetConstraintsEffect, FIELDS(Rigidbody),
         OPERATIONS(ToggleAllConstraints, SetAllConstraints, ToggleAllRotationConstraints, SetAllRotationConstraints,
                    ToggleAllPositionConstraints, SetAllPositionConstraints))

void AddForceOnCollision::OnReset() { FillOwn(*this, MyRigidbody); }
void AddForceOnCollision::OnCollisionBegin(const engine::Collision& collision) {
  const Vector3 center = MyRigidbody->GetPosition();
  const engine::LayerMask mask = UseCastMask ? CastMask : engine::LayerMask::All();
  for (const Ref<engine::Collider>& near : engine::Physics::OverlapSphere(center, CastSphereRadius, mask)) {
    const Ref<engine::Rigidbody> body = near->GetBody();
    if (!body || (IgnoreSelf && body == MyRigidbody)) continue;
    body->AddForce((body->GetPosition() - center).Normalized() * ForceAmount, ForceMode);
  }
}
void AddForceOnCollision::OnDrawLines() {
  engine::Lines::Color = engine::Color::Green;
  engine::Lines::Sphere(MyRigidbody->GetPosition(), CastSphereRadius);
}

DESCRIBE(AddForceOnCollision,
         FIELDS(MyRigidbody, ForceAmount, ForceMode, UseCastMask, CastMask, CastSphereRadius, IgnoreSelf))

void ChangeColliderActiveInChildren::SetAllCollidersEnabled(bool value) {
  for (const Ref<engine::Collider>& collider : FindAllInChildren<engine::Collider>()) collider->SetEnabled(value);
}

DESCRIBE(ChangeColliderActiveInChildren, OPERATIONS(DisableAllColliders, EnableAllColliders, SetAllCollidersEnabled))
