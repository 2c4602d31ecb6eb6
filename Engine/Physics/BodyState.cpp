/*
 * Keeps a Rigidbody, its transform and its Bullet body in step. Follow brings outside changes of
 * the transform to the body, Prepare applies settings, targets and forces before a physics step,
 * and Publish brings the result back to the transform. They share the pose last shown, by which a
 * write from outside is told from a move made here, and `from` and `to`, between which an
 * interpolated body glides. Bullet places a body by its centre of mass, so `toMass` lies between
 * the object's place and Bullet's.
 */
#include <algorithm>
#include <cmath>

#include "Engine/Physics/Physics.h"
#include "Engine/Physics/PhysicsWorld.h"
#include "Engine/Scene/Time.h"

namespace engine {

namespace {
BodyState::Settings SettingsOf(const Rigidbody& body, float step) {
  return {body.Mass,        body.Drag,       body.AngularDrag,       body.MaximumSpin, step,
          body.IsKinematic, body.UseGravity, body.DetectsCollisions, body.Constraints, body.Detection};
}
}  // namespace

// Bullet keeps a pointer to this state, so it must not change its address. The settings start with
// a step of 0, so the first reading with a real step differs and is applied.
BodyState::BodyState(Rigidbody& owner, PhysicsWorld& world)
    : owner(owner),
      world(&world),
      rigid(btRigidBody::btRigidBodyConstructionInfo(1, nullptr, &compound, inertia)),
      settings(SettingsOf(owner, 0)) {
  const Transform& transform = owner.GetTransform();
  from = to = {transform.GetPosition(), transform.GetRotation()};
  rigid.setWorldTransform(ToBullet(to));
  rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
  rigid.setUserPointer(this);
  rigid.setUserIndex(kMixedLayers);
  rigid.setUserIndex2(kBody);
  rigid.setFlags(rigid.getFlags() | BT_DISABLE_WORLD_GRAVITY);  // each has its own
  RememberShown();
}

// The loop ends only because disabling a joint takes it off the list. The colliders live on
// without a body and are marked stale after they have let go of it.
BodyState::~BodyState() {
  while (!joints.empty()) joints.back()->owner.OnDisabled();
  for (ColliderState* collider : colliders) {
    collider->body = nullptr;
    world->MarkStale(*collider);
  }
}

// Puts the object at a place at once. Neighbours are woken before it leaves, as they may have
// rested on it.
void BodyState::SetPlace(const btTransform& place) {
  world->WakeAround(rigid);
  rigid.setWorldTransform(isCentered ? place : place * toMass);
  // Bullet derives a kinematic body's velocity from the way between these two transforms. With
  // both equal, a jump gives it none.
  rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
  rigid.updateInertiaTensor();
  rigid.activate(true);
  world->GetBullet().updateSingleAabb(&rigid);
  MoveTriggers();
}

void BodyState::MoveTriggers() {
  if (!hasTriggers) return;
  for (ColliderState* collider : colliders) {
    if (!collider->object) continue;
    collider->object->setWorldTransform(collider->GetPlace());
    world->GetBullet().updateSingleAabb(collider->object.get());
  }
}

// Moves both ends of the glide along with the body, so that it doesn't glide. A target still
// waiting for the same part is dropped, or it would undo this in the next step.
void BodyState::Put(const PoseChange& change) {
  if (change.position) target.position.reset();
  if (change.rotation) target.rotation.reset();
  from = change.Of(from);
  to = change.Of(to);
  SetPlace(ToBullet(change.Of(GetPose())));
}

// The transform doesn't know of this place yet; `isAhead` makes Publish write it even if the body
// sleeps.
void BodyState::Jump(const PoseChange& change) {
  isAhead = true;
  Put(change);
}

// A kinematic body only notes where to go, and Prepare takes it there in the next step. Position
// and rotation may come from separate calls.
void BodyState::Move(const PoseChange& change) {
  if (owner.IsKinematic) {
    if (change.position) target.position = change.position;
    if (change.rotation) target.rotation = change.rotation;
  } else {
    isAhead = true;  // `to` stays, so that an interpolated body glides there
    SetPlace(ToBullet(change.Of(GetPose())));
  }
}

void BodyState::RememberShown() {
  const Transform& transform = owner.GetTransform();
  shownLocal = {transform.GetLocalPosition(), transform.GetLocalRotation()};
  shownParent = transform.GetParent().Get();
  shown = shownParent ? Pose{transform.GetPosition(), transform.GetRotation()} : shownLocal;
}

void BodyState::Show(const Pose& pose) { owner.GetTransform().MoveQuietly(pose.position, pose.rotation); }

// Position and rotation are followed apart: writing the one leaves the other on its way.
void BodyState::Follow() {
  const Transform& transform = owner.GetTransform();
  const Pose now{transform.GetPosition(), transform.GetRotation()};
  const Transform* parent = transform.GetParent().Get();
  const bool isRehung = parent != shownParent;
  if (now == shown && !isRehung) return;  // it was moved from here

  PoseChange written;
  // Under the same parent, a changed local value means that it was written, while a changed world
  // value alone means that the parent moved. Under a new parent local values can't be compared, so
  // world values are, with some room for rounding.
  if (isRehung ? Distance(now.position, shown.position) > 0.001f : transform.GetLocalPosition() != shownLocal.position)
    written.position = now.position;
  if (isRehung ? Angle(now.rotation, shown.rotation) > 0.1f : transform.GetLocalRotation() != shownLocal.rotation)
    written.rotation = now.rotation;
  // The parent's share comes first. If the rotation was written, the one that the parent alone
  // would have given is worked out from the old local rotation; Put then sets the written part.
  if (parent && !isRehung && !(written.position && written.rotation))
    Carry({now.position, written.rotation ? parent->GetRotation() * shownLocal.rotation : now.rotation});
  if (written) Put(written);
  if (written.position && written.rotation) isAhead = false;
  RememberShown();
}

// Takes the body along with its parent. At rest it simply takes the carried pose. Otherwise the
// parent's way is added to the body's own: shown at 2, carried to 5, a body already at 2.5 goes to
// 5.5.
void BodyState::Carry(const Pose& carried) {
  if (carried == shown) return;
  if (!isAhead && from == to) {
    from = to = carried;
    SetPlace(ToBullet(carried));
    return;
  }
  // The transform lags behind the body: both go the same way.
  const btTransform way = ToBullet(carried) * ToBullet(shown).inverse();
  from = FromBullet(way * ToBullet(from));
  to = FromBullet(way * ToBullet(to));
  SetPlace(ToBullet(FromBullet(way * GetPlace())));
}

// Needs all three position axes held, as Prepare last found them.
bool BodyState::RidesOn(const BodyState& other) const {
  return (held & FreezePosition) == FreezePosition && owner.GetTransform().IsChildOf(other.owner.GetTransform());
}

// Brings the outcome of a step to the transform. A body that neither moved, nor is ahead, nor was
// carried by its parent since it was last shown is left alone.
void BodyState::Publish() {
  from = to;
  if (held == FreezeAll && !isAhead) return;  // it follows its transform, wherever that is carried
  const Transform& transform = owner.GetTransform();
  const bool isCarried = depth > 0 && shown != Pose{transform.GetPosition(), transform.GetRotation()};
  if (!isMoved && !isAhead && !isCarried) return;
  isAhead = false;
  to = GetPose();
  if (isCarried && (owner.IsKinematic || held & FreezePosition)) {
    // Held axes take the parent's shift and free ones keep what the physics gave: with only x
    // held, a parent's move by (1, 2, 0) adds 1 to x and nothing to y. The shift relies on the
    // three position flags being neighbouring bits.
    for (int axis = 0; axis < 3; ++axis)
      if (held & FreezePositionX << axis) to.position[axis] += transform.GetPosition()[axis] - shown.position[axis];
    if (owner.IsKinematic ? held & FreezeRotation : held == FreezeAll)
      to.rotation = (transform.GetRotation() * shown.rotation.Inverse() * to.rotation).Normalized();
    SetPlace(ToBullet(to));
  } else {
    MoveTriggers();
  }
  // Remembered right after showing, or Follow would take this move for a write from outside.
  Show(to);
  RememberShown();
}

// Makes one Bullet shape of all solid colliders and finds the centre of mass. A single one is used
// directly, without the compound around it.
void BodyState::BuildShape() {
  isShapeStale = false;
  world->WakeAround(rigid);
  // Read before `toMass` changes and put back with the new one: the object stays, only its centre
  // of mass shifts within it.
  const btTransform place = GetPlace();
  while (compound.getNumChildShapes() > 0) compound.removeChildShapeByIndex(compound.getNumChildShapes() - 1);
  std::vector<ColliderState*> solids;
  float volume = 0;
  bool isConvex = true;
  for (ColliderState* collider : colliders) {
    if (collider->isTrigger || !collider->solid.bullet) continue;
    solids.push_back(collider);
    volume += collider->solid.GetVolume();
    isConvex &= collider->solid.IsConvex();
  }
  btCollisionShape* shape = &compound;
  toMass.setIdentity();
  // Stays when there is no solid collider or one that isn't convex. Inertia is held for a mass of
  // 1; ReadSettings multiplies it by the real mass.
  inertia.setValue(0.1f, 0.1f, 0.1f);
  if (solids.size() == 1) {
    shape = solids[0]->solid.bullet.get();
    toMass = solids[0]->place;
    if (isConvex) shape->calculateLocalInertia(1, inertia);
  } else if (solids.size() > 1) {
    std::vector<btScalar> masses;
    for (const ColliderState* collider : solids) {
      compound.addChildShape(collider->place, collider->solid.bullet.get());
      // Each part weighs by its share of the volume: volumes of 1 and 3 give 0.25 and 0.75.
      masses.push_back(collider->solid.GetVolume() / volume);
    }
    if (isConvex) compound.calculatePrincipalAxisTransform(masses.data(), toMass, inertia);
    // The parts are placed anew relative to the centre of mass, so that they stay where they were
    // on the object. The bounds are recalculated once, after the last.
    for (std::size_t i = 0; i < solids.size(); ++i)
      compound.updateChildTransform(static_cast<int>(i), toMass.inverse() * solids[i]->place, false);
    compound.recalculateLocalAabb();
  }
  // Bullet takes an inertia of 0 as unable to turn, and the sleeping threshold divides by its
  // root.
  inertia.setMax({1e-6f, 1e-6f, 1e-6f});
  fromMass = toMass.inverse();
  isCentered = toMass == btTransform::getIdentity();

  const btVector3 center = rigid.getWorldTransform().getOrigin();
  rigid.setCollisionShape(shape);
  rigid.setWorldTransform(isCentered ? place : place * toMass);
  rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
  // A spinning body's new centre moves at another speed than the old one. With a spin of 2 around
  // z and a centre shifted by 1 along x, it gains 2 along y.
  rigid.setLinearVelocity(rigid.getLinearVelocity() +
                          rigid.getAngularVelocity().cross(rigid.getWorldTransform().getOrigin() - center));
  if (!solids.empty()) {
    rigid.setFriction(solids[0]->friction);
    rigid.setRestitution(solids[0]->bounciness);
  }
  btDiscreteDynamicsWorld& bullet = world->GetBullet();
  // Cached pairs still hold collision algorithms chosen for the old shape.
  bullet.getPairCache()->cleanProxyFromPairs(rigid.getBroadphaseHandle(), bullet.getDispatcher());
  bullet.updateSingleAabb(&rigid);
  // Forced, because shape and inertia are new even if no setting is.
  ReadSettings(Time::PhysicsStep, true);
  for (JointState* joint : joints) joint->Build();
}

void BodyState::ReadSettings(float step, bool isForced) {
  const Settings now = SettingsOf(owner, step);
  if (!isForced && settings == now) return;
  const bool wasKinematic = settings.isKinematic;
  const bool didDetect = settings.detectsCollisions;
  settings = now;

  const bool notesContacts = owner.IsKinematic || rigid.getCollisionShape() == &compound;
  const int flags = notesContacts ? btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK : 0;
  if (owner.IsKinematic) {
    // A mass of 0 makes Bullet flag the body as static, so the flags are set after it, and replace
    // that.
    rigid.setMassProps(0, {0, 0, 0});
    rigid.setCollisionFlags(flags | btCollisionObject::CF_KINEMATIC_OBJECT);
  } else {
    // A mass of 0 would turn it into a static body.
    const float mass = std::max(owner.Mass, 1e-6f);
    rigid.setCollisionFlags(flags);
    rigid.setMassProps(mass, inertia * mass);
  }
  rigid.updateInertiaTensor();
  // Slower than 10 centimetres a second, also about where most of its mass is, it may fall asleep.
  rigid.setSleepingThresholds(0.1f, 0.1f / std::sqrt(inertia[inertia.maxAxis()]));
  if (wasKinematic != owner.IsKinematic) {
    rigid.setLinearVelocity({0, 0, 0});
    rigid.setAngularVelocity({0, 0, 0});
    // Only kinematic bodies travel to a target in Prepare, so one left over from before the change
    // is reached at once.
    if (target) Jump(std::exchange(target, {}));
    for (ColliderState* collider : colliders) world->MarkStale(*collider);  // meshes become solid or hollow
    rigid.activate(true);
  }

  const auto axes = [&](int x, int y, int z) {
    const int frozen = owner.Constraints;
    return btVector3(frozen & x ? 0.f : 1.f, frozen & y ? 0.f : 1.f, frozen & z ? 0.f : 1.f);
  };
  rigid.setLinearFactor(axes(FreezePositionX, FreezePositionY, FreezePositionZ));
  rigid.setAngularFactor(axes(FreezeRotationX, FreezeRotationY, FreezeRotationZ));
  // Bullet's drag is the part lost in a second of endless small steps, this one's is taken step by step.
  const auto damping = [&](float drag) { return step > 0 ? 1 - std::pow(Clamp01(1 - drag * step), 1 / step) : 0; };
  rigid.setDamping(damping(owner.Drag), damping(owner.AngularDrag));
  rigid.setGravity(owner.UseGravity ? ToBullet(Physics::Gravity) : btVector3(0, 0, 0));

  rigid.setUserIndex3(owner.Detection == CollisionDetection::Continuous ? kContinuous : 0);

  // The body bears a layer only if all its solid colliders share it; triggers don't count. Solids
  // on 3 and 3 give 3, on 3 and 4 mixed layers.
  int layer = owner.DetectsCollisions ? kMixedLayers : kMetByNothing;
  if (owner.DetectsCollisions) {
    const auto isSolid = [](const ColliderState* collider) { return !collider->isTrigger; };
    const auto first = std::find_if(colliders.begin(), colliders.end(), isSolid);
    if (first != colliders.end() && std::all_of(first, colliders.end(), [&](const ColliderState* collider) {
          return collider->isTrigger || collider->layer == (*first)->layer;
        }))
      layer = (*first)->layer;
  }
  rigid.setUserIndex(layer);
  if (didDetect != owner.DetectsCollisions)
    for (ColliderState* collider : colliders) world->GiveNewId(*collider);
}

void BodyState::ForgetForces() {
  velocityChange = spinChange = acceleration = spinAcceleration = {0, 0, 0};
  hasForces = false;
}

// To be called before each step; `held` and `isMoved` are what Publish goes by afterwards.
void BodyState::Prepare(float step) {
  ReadSettings(step);
  if (owner.IsKinematic) {
    ForgetForces();
    // A part without a target is held, and so goes along with the parent.
    held = (target.position ? 0 : FreezePosition) | (target.rotation ? 0 : FreezeRotation);
    isMoved = static_cast<bool>(target);
    if (!isMoved) return;
    // Bullet takes its velocity from the way it goes, and so it pushes.
    world->WakeAround(rigid);
    // Unlike in SetPlace, the interpolation transform stays behind as the start of that way. A
    // part without a target keeps its present value.
    rigid.setWorldTransform(ToBullet(std::exchange(target, {}).Of(GetPose())) * toMass);
    rigid.activate(true);
    isAhead = true;
    return;
  }
  // What has any freedom and hangs on a joint is moved by that, not by its parent.
  held = joints.empty() || owner.Constraints == FreezeAll ? owner.Constraints : FreezeNone;
  isMoved = rigid.isActive();
  if (hasForces) {
    rigid.activate(true);
    isMoved = true;
    // Changes count whole, accelerations by the step: 10 over 0.02 seconds adds 0.2.
    rigid.setLinearVelocity(rigid.getLinearVelocity() + velocityChange + acceleration * step);
    rigid.setAngularVelocity(rigid.getAngularVelocity() + spinChange + spinAcceleration * step);
    ForgetForces();
  }
  // Bullet's factors apply to forces and impulses, not to a velocity that is set, so frozen axes
  // are cleared here.
  if (owner.Constraints != FreezeNone) {
    rigid.setLinearVelocity(rigid.getLinearVelocity() * rigid.getLinearFactor());
    rigid.setAngularVelocity(rigid.getAngularVelocity() * rigid.getAngularFactor());
  }
  // Last, so that the spin just added is limited too. Scaling the whole vector keeps its axis.
  const float spin = rigid.getAngularVelocity().length2();
  if (spin > owner.MaximumSpin * owner.MaximumSpin)
    rigid.setAngularVelocity(rigid.getAngularVelocity() * (owner.MaximumSpin / std::sqrt(spin)));
}

}  // namespace engine
