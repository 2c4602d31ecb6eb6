/*
 * Gives game code its handle on a simulated body: calls are passed on to a BodyState, which lives
 * from OnEnabled to OnDisabled. While there is none, position and rotation calls fall back to the
 * transform, and velocities read as zero. Most calls that need the current pose or mass go through
 * Sync() first. Forces and torques are not applied at once but gathered in the state, where the
 * next step takes them.
 */
#include "Engine/Physics/Rigidbody.h"

#include "Engine/Physics/PhysicsWorld.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"

namespace engine {

DESCRIBE(Rigidbody,
         FIELDS(Mass, Drag, AngularDrag, UseGravity, IsKinematic, Constraints, Interpolation, Detection,
                DetectsCollisions, MaximumSpin),
         OPERATIONS(SetPosition, SetRotation, SetVelocity, SetAngularVelocity, Sleep, WakeUp), ORDER(kPhysicsOrder))

void Rigidbody::OnCreated() {
  if (Find<Rigidbody>() == this) return;
  Log(LogLevel::Error, Join("\"", GetObject().Name, "\" has a body already: the second one goes again"), this);
  SetEnabled(false);
  Destroy(this);
}

void Rigidbody::OnEnabled() {
  GetTransform().Watch();
  PhysicsWorld& world = PhysicsWorld::Of(GetObject().GetScene());
  _state = new BodyState(*this, world);
  world.Add(*_state);
  // Colliders that run already may stand alone or belong to a body further up. Marking them stale
  // has the world look again at whose they are.
  for (const Ref<Collider>& collider : FindAllInChildren<Collider>())
    if (collider->_state) world.MarkStale(*collider->_state);
}

void Rigidbody::OnDisabled() {
  if (!_state) return;
  // The member is null before the world lets go of the state, so calls that arrive meanwhile take
  // their stateless branch.
  BodyState* state = std::exchange(_state, nullptr);
  state->world->Remove(*state);
  delete state;
}

void Rigidbody::OnMoved() {
  if (!_state) return;
  PhysicsWorld& home = PhysicsWorld::Of(GetObject().GetScene());
  // Another world needs a new state. Nothing here hands over velocities or gathered forces from
  // the old one.
  if (&home != _state->world) {
    OnDisabled();
    OnEnabled();
  } else {
    _state->Follow();
  }
}

// Every call from a game begins here: the body is where its transform is, and knows its fields.
BodyState& Rigidbody::Sync() const {
  // Needs a state, so callers test _state first.
  PhysicsWorld::SyncAll();
  _state->ReadSettings(Time::PhysicsStep);
  return *_state;
}

Vector3 Rigidbody::GetPosition() const {
  return _state ? FromBullet(Sync().GetPlace().getOrigin()) : GetTransform().GetPosition();
}
Vector3 Rigidbody::GetNextPosition() const {
  const Vector3 position = GetPosition();
  // The target is read after GetPosition() has synced. With the body at x = 1 and a kinematic move
  // to x = 3 waiting, this gives 3 while GetPosition() still gives 1.
  return _state ? _state->target.position.value_or(position) : position;
}
Quaternion Rigidbody::GetRotation() const {
  return _state ? FromBullet(Sync().GetPlace().getRotation()) : GetTransform().GetRotation();
}
Vector3 Rigidbody::GetMassCenter() const {
  // Bullet's own transform has its origin at the mass centre, so fromMass is not applied here as
  // it is in GetPlace().
  return _state ? FromBullet(Sync().rigid.getWorldTransform().getOrigin()) : GetTransform().GetPosition();
}

void Rigidbody::SetPosition(const Vector3& position) {
  if (_state) {
    Sync().Jump({.position = position});
  } else {
    GetTransform().SetPosition(position);
  }
}
void Rigidbody::SetRotation(const Quaternion& rotation) {
  if (_state) {
    Sync().Jump({.rotation = rotation.Normalized()});
  } else {
    GetTransform().SetRotation(rotation);
  }
}
void Rigidbody::MovePosition(const Vector3& position) {
  if (!_state) return SetPosition(position);
  Sync().Move({.position = position});
}
void Rigidbody::MoveRotation(const Quaternion& rotation) {
  if (!_state) return SetRotation(rotation);
  Sync().Move({.rotation = rotation.Normalized()});
}

// Forces added since the last step don't show here yet.
Vector3 Rigidbody::GetVelocity() const { return _state ? FromBullet(_state->rigid.getLinearVelocity()) : Vector3(); }
void Rigidbody::SetVelocity(const Vector3& velocity) {
  if (!_state || IsKinematic) return;
  Sync().rigid.setLinearVelocity(ToBullet(velocity));
  // Zero wakes nothing, so stopping a body that sleeps leaves it asleep.
  if (velocity != Vector3::Zero) WakeUp();
}
Vector3 Rigidbody::GetAngularVelocity() const {
  return _state ? FromBullet(_state->rigid.getAngularVelocity()) : Vector3();
}
void Rigidbody::SetAngularVelocity(const Vector3& velocity) {
  if (!_state || IsKinematic) return;
  Sync().rigid.setAngularVelocity(ToBullet(velocity));
  if (velocity != Vector3::Zero) WakeUp();
}
void Rigidbody::AddForce(const Vector3& force, ForceMode mode) {
  if (!_state || IsKinematic) return;
  BodyState& state = Sync();
  state.hasForces = true;
  const btVector3 push = ToBullet(force);
  // One over the mass, current because of Sync(). At a mass of 4, a push of 20 adds 5 as Force or
  // Impulse, but 20 as Acceleration or VelocityChange.
  const float lightness = state.rigid.getInvMass();
  switch (mode) {
    case ForceMode::Force:
      state.acceleration += push * lightness;
      break;
    case ForceMode::Acceleration:
      state.acceleration += push;
      break;
    case ForceMode::Impulse:
      state.velocityChange += push * lightness;
      break;
    case ForceMode::VelocityChange:
      state.velocityChange += push;
      break;
  }
}

void Rigidbody::AddTorque(const Vector3& torque, ForceMode mode) {
  if (!_state || IsKinematic) return;
  BodyState& state = Sync();
  state.hasForces = true;
  const btVector3 turn = ToBullet(torque);
  // A matrix about the world's axes: an uneven body may spin about another axis than that of the
  // torque.
  const btMatrix3x3& lightness = state.rigid.getInvInertiaTensorWorld();
  switch (mode) {
    case ForceMode::Force:
      state.spinAcceleration += lightness * turn;
      break;
    case ForceMode::Acceleration:
      state.spinAcceleration += turn;
      break;
    case ForceMode::Impulse:
      state.spinChange += lightness * turn;
      break;
    case ForceMode::VelocityChange:
      state.spinChange += turn;
      break;
  }
}
void Rigidbody::AddLocalTorque(const Vector3& torque, ForceMode mode) { AddTorque(GetRotation() * torque, mode); }

void Rigidbody::AddForceAtPosition(const Vector3& force, const Vector3& point, ForceMode mode) {
  AddForce(force, mode);
  // A push that counts for every mass turns as the force would that gives this body that push.
  const bool isForce = mode == ForceMode::Force || mode == ForceMode::Impulse;
  const bool isLasting = mode == ForceMode::Force || mode == ForceMode::Acceleration;
  // At a mass of 2, an Acceleration of 3 one metre off the centre, at right angles, stands for 6
  // newtons, so 6 newton metres go on as Force and meet the inertia. Passed on as Acceleration,
  // they would bypass it.
  AddTorque(Cross(point - GetMassCenter(), force) * (isForce ? 1 : Mass),
            isLasting ? ForceMode::Force : ForceMode::Impulse);
}

void Rigidbody::AddExplosionForce(float force, const Vector3& center, float radius, float upwards, ForceMode mode) {
  if (!_state) return;
  const Vector3 middle = GetMassCenter();
  Vector3 nearest = middle;  // on its surface
  float distance = Infinity;
  for (const ColliderState* collider : _state->colliders) {
    if (collider->isTrigger || !collider->solid.bullet) continue;
    const btVector3 point = ClosestPointOf(collider->solid, collider->GetPlace(), ToBullet(center));
    if (Distance(FromBullet(point), center) >= distance) continue;
    nearest = FromBullet(point);
    distance = Distance(nearest, center);
  }
  // Without a solid collider, the mass centre stands in for the surface.
  if (distance == Infinity) distance = Distance(middle, center);
  if (radius > 0 && distance >= radius) return;
  // Lowering the centre tilts the direction only; the strength still goes by the true distance. At
  // 3 metres with a radius of 6, half the force is left.
  const Vector3 way = nearest - (center - Vector3(0, upwards, 0));
  // Too short a way gives no usable direction, so the mass centre decides, and failing that, up.
  const Vector3 direction = way.Length() > 0.0001f ? way.Normalized() : (middle - center).Normalized();
  AddForceAtPosition(
      (direction == Vector3::Zero ? Vector3::Up : direction) * force * (radius > 0 ? 1 - distance / radius : 1),
      nearest, mode);
}

// Adding a force doesn't activate the body in Bullet, so waiting forces are asked about
// separately.
bool Rigidbody::IsSleeping() const { return _state && !_state->hasForces && !_state->rigid.isActive(); }
void Rigidbody::Sleep() {
  if (!_state) return;
  BodyState& state = Sync();
  // Forces still waiting would set it going again in the next step.
  state.ForgetForces();
  state.rigid.setLinearVelocity({0, 0, 0});
  state.rigid.setAngularVelocity({0, 0, 0});
  state.rigid.forceActivationState(ISLAND_SLEEPING);
}
void Rigidbody::WakeUp() {
  // True makes Bullet activate kinematic bodies too, which it otherwise skips.
  if (_state) _state->rigid.activate(true);
}

}  // namespace engine
