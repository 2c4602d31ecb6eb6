/*
 * Pushes and spins physics bodies or changes their settings, on a call, on being enabled or on a
 * collision. The force and torque effects take a fixed vector, or a random one between two, from a
 * shared helper and pass it to the body with the chosen mode. Components that refer to a body have
 * that reference filled by FillOwn on reset, and most of them use it unchecked, so it must be set
 * before they act.
 */
#include "ZidFramework/Components/BodyEffects.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Components/ComponentHelpers.h"

using namespace engine;

// One random number serves all three axes, so the result lies on the straight line between both
// vectors: (0, 0, 0) and (2, 4, 0) at 0.5 give (1, 2, 0).
static Vector3 Between(const Vector3& force, const Vector3& force2, bool isRandom) {
  return isRandom ? Lerp(force, force2, Random::Value()) : force;
}

DESCRIBE(RigidbodyAddForceEffect,
         FIELDS(Rigidbody, Force, UseRandomForce, Force2, ForceMode, IsForceLocal, ExecuteInEnable),
         OVERLOADS(Execute, const Ref<Transform>&))

void RigidbodyAddForceEffect::OnReset() { FillOwn(*this, Rigidbody); }
void RigidbodyAddForceEffect::OnEnabled() {
  if (ExecuteInEnable) Execute();
}
Vector3 RigidbodyAddForceEffect::TakeForce() {
  // A kinematic body does not react to forces, so this is switched off first, and it stays off
  // after the push.
  Rigidbody->IsKinematic = false;
  const Vector3 force = Between(Force, Force2, UseRandomForce);
  return IsForceLocal ? Rigidbody->GetTransform().ToWorldVector(force) : force;
}
void RigidbodyAddForceEffect::Execute() { Rigidbody->AddForce(TakeForce(), ForceMode); }
void RigidbodyAddForceEffect::Execute(const Ref<Transform>& positionTransformReference) {
  Rigidbody->AddForceAtPosition(TakeForce(), positionTransformReference->GetPosition(), ForceMode);
}

DESCRIBE(RigidbodyAddRotationTorqueEffect, FIELDS(Rigidbody, Force, UseRandomForce, Force2, ForceMode, ExecuteInEnable),
         OPERATIONS(Execute))

void RigidbodyAddRotationTorqueEffect::OnReset() { FillOwn(*this, Rigidbody); }
void RigidbodyAddRotationTorqueEffect::OnEnabled() {
  if (ExecuteInEnable) Execute();
}
void RigidbodyAddRotationTorqueEffect::Execute() {
  Rigidbody->AddLocalTorque(Between(Force, Force2, UseRandomForce), ForceMode);
}

DESCRIBE(RigidbodySetCollisionDetectionModeEffect, FIELDS(Rigidbody, Mode), OPERATIONS(Execute))

void RigidbodySetCollisionDetectionModeEffect::OnReset() { FillOwn(*this, Rigidbody); }
void RigidbodySetCollisionDetectionModeEffect::Execute() {
  if (Rigidbody) Rigidbody->Detection = Mode;
}

// Toggling flips each flag by itself: if only the rotation is frozen, ToggleAllConstraints frees
// it and freezes the position.
DESCRIBE(RigidbodySetConstraintsEffect, FIELDS(Rigidbody),
         OPERATIONS(ToggleAllConstraints, SetAllConstraints, ToggleAllRotationConstraints, SetAllRotationConstraints,
                    ToggleAllPositionConstraints, SetAllPositionConstraints))

void RigidbodySetConstraintsEffect::OnReset() { FillOwn(*this, Rigidbody); }

DESCRIBE(AddForceOnCollision,
         FIELDS(MyRigidbody, ForceAmount, ForceMode, UseCastMask, CastMask, CastSphereRadius, IgnoreSelf))

void AddForceOnCollision::OnReset() { FillOwn(*this, MyRigidbody); }
void AddForceOnCollision::OnCollisionBegin(const Collision& collision) {
  const Vector3 center = MyRigidbody->GetPosition();
  const LayerMask mask = UseCastMask ? CastMask : LayerMask::All();
  for (const Ref<Collider>& near : Physics::OverlapSphere(center, CastSphereRadius, mask)) {
    const Ref<Rigidbody> body = near->GetBody();
    if (!body || (IgnoreSelf && body == MyRigidbody)) continue;
    // Distance does not weaken the push: at the default amount, a body 1.5 units along x gets
    // (100, 0, 0), as does one at 0.5.
    body->AddForce((body->GetPosition() - center).Normalized() * ForceAmount, ForceMode);
  }
}
void AddForceOnCollision::OnDrawLines() {
  Lines::Color = Color::Green;
  Lines::Sphere(MyRigidbody->GetPosition(), CastSphereRadius);
}

DESCRIBE(ChangeColliderActiveInChildren, OPERATIONS(DisableAllColliders, EnableAllColliders, SetAllCollidersEnabled))

void ChangeColliderActiveInChildren::SetAllCollidersEnabled(bool value) {
  // Switches only the colliders, so their objects stay active.
  for (const Ref<Collider>& collider : FindAllInChildren<Collider>()) collider->SetEnabled(value);
}
