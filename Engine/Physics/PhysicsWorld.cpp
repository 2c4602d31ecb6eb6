#include "Engine/Physics/PhysicsWorld.h"

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>

#include <algorithm>
#include <cmath>

#include "Engine/Physics/ContactCalls.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Time.h"
#include "Engine/Scene/World.h"

namespace engine {

namespace {

// In the first user index, where it isn't a layer.
constexpr int kMixedLayers = -1;  // each collider of the body is asked
constexpr int kMetByNothing = -2;

bool MayCollide(const btCollisionObject& a, const btCollisionObject& b) {
  if (a.isStaticOrKinematicObject() && b.isStaticOrKinematicObject()) return false;
  const int layerA = a.getUserIndex(), layerB = b.getUserIndex();
  if (layerA == kMetByNothing || layerB == kMetByNothing) return false;
  return layerA == kMixedLayers || layerB == kMixedLayers || Layers::Collide(layerA, layerB);
}

ColliderState* StateOf(const btCollisionShape* shape) { return static_cast<ColliderState*>(shape->getUserPointer()); }

bool MayShapesCollide(const btCollisionShape* a, const btCollisionShape* b) {
  const ColliderState* first = StateOf(a);
  const ColliderState* second = StateOf(b);
  return !first || !second || Layers::Collide(first->layer, second->layer);
}

constexpr float kOutOfReach = 1;  // metres

// Rolling over an edge inside a smooth surface, a ball is held back by the edge of the next triangle. That contact is
// put out of reach: the triangle below has a better one.
void DropInnerEdge(btManifoldPoint& point, const btCollisionObjectWrapper* a, const btCollisionObjectWrapper* b,
                   int part, int triangle) {
  const btVector3 normal = point.m_normalWorldOnB;
  btAdjustInternalEdgeContacts(point, b, a, part, triangle);
  const int shape = a->getCollisionShape()->getShapeType();
  const bool isRound = shape == SPHERE_SHAPE_PROXYTYPE || shape == CAPSULE_SHAPE_PROXYTYPE;
  if (!isRound || normal.dot(point.m_normalWorldOnB) > 0.9999f) return;
  point.m_distance1 = kOutOfReach;
  point.m_positionWorldOnB = point.m_positionWorldOnA - point.m_normalWorldOnB * kOutOfReach;
  point.m_localPointB = b->getCollisionObject()->getWorldTransform().invXform(point.m_positionWorldOnB);
}

// Called for contacts on meshes, and on bodies with several colliders: where Bullet keeps the child's index, it notes
// which collider it is.
bool NoteContact(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int, const btCollisionObjectWrapper* b,
                 int part, int triangle) {
  const auto find = [](const btCollisionObjectWrapper* part) {
    while (!StateOf(part->getCollisionShape()) && part->m_parent) part = part->m_parent;
    return StateOf(part->getCollisionShape());
  };
  const ColliderState* first = find(a);
  const ColliderState* second = find(b);
  if (!first || !second) return false;
  if (second->solid.shape.kind == ShapeKind::Mesh) {
    second->solid.mesh->FindEdges();
    DropInnerEdge(point, a, b, part, triangle);
  }
  point.m_index0 = first->id;
  point.m_index1 = second->id;
  point.m_combinedFriction = (first->friction + second->friction) / 2;
  point.m_combinedRestitution = std::max(first->bounciness, second->bounciness);
  return false;
}

float MixFriction(const btCollisionObject* a, const btCollisionObject* b) {
  return (a->getFriction() + b->getFriction()) / 2;
}
float MixBounciness(const btCollisionObject* a, const btCollisionObject* b) {
  return std::max(a->getRestitution(), b->getRestitution());
}

// Those that stand still without a body don't look for each other.
struct Filter : btOverlapFilterCallback {
  bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
    const auto stands = [](const btBroadphaseProxy* proxy) {
      return static_cast<btCollisionObject*>(proxy->m_clientObject)->getUserIndex2() == kAlone;
    };
    return !stands(a) || !stands(b);
  }
};

class DynamicsWorld : public btDiscreteDynamicsWorld {
 public:
  using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;

 private:
  struct Spinner {
    btRigidBody* body;
    btQuaternion rotation;
  };
  btAlignedObjectArray<Spinner> _spinners;

  // Bullet turns nothing by more than 45 degrees in a step. Coins and wheels turn faster.
  void integrateTransforms(btScalar step) override {
    _spinners.resizeNoInitialize(0);
    const float limit = Pi / 4 / step;
    for (int i = 0; i < m_nonStaticRigidBodies.size(); ++i) {
      btRigidBody* body = m_nonStaticRigidBodies[i];
      if (body->getAngularVelocity().length2() > limit * limit && body->isActive() &&
          !body->isStaticOrKinematicObject())
        _spinners.push_back({body, body->getOrientation()});
    }
    btDiscreteDynamicsWorld::integrateTransforms(step);
    for (int i = 0; i < _spinners.size(); ++i) {
      btRigidBody& body = *_spinners[i].body;
      const btVector3& spin = body.getAngularVelocity();
      const btQuaternion turn(spin.normalized(), spin.length() * step);
      btTransform place = body.getWorldTransform();
      place.setRotation((turn * _spinners[i].rotation).normalized());
      body.proceedToTransform(place);
    }
  }
};

}  // namespace

class Dispatcher : public btCollisionDispatcher {
 public:
  Dispatcher(btCollisionConfiguration* configuration, PhysicsWorld& world)
      : btCollisionDispatcher(configuration), _world(world) {
    setNearCallback(&Meet);
  }
  bool needsCollision(const btCollisionObject* a, const btCollisionObject* b) override {
    return btCollisionDispatcher::needsCollision(a, b) && MayCollide(*a, *b);
  }

 private:
  // Two objects are near each other. Triggers are looked at after the step, when all have their new places.
  static void Meet(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
    btCollisionObject* a = static_cast<btCollisionObject*>(pair.m_pProxy0->m_clientObject);
    btCollisionObject* b = static_cast<btCollisionObject*>(pair.m_pProxy1->m_clientObject);
    if (a->getUserIndex2() == kTrigger || b->getUserIndex2() == kTrigger) {
      static_cast<Dispatcher&>(dispatcher)._world._nearTriggers.emplace_back(a, b);
      return;
    }
    if (!MayCollide(*a, *b)) {
      if (!pair.m_algorithm) return;
      pair.m_algorithm->~btCollisionAlgorithm();  // until now they did
      dispatcher.freeCollisionAlgorithm(pair.m_algorithm);
      pair.m_algorithm = nullptr;
      return;
    }
    if (!dispatcher.btCollisionDispatcher::needsCollision(a, b)) return;  // both sleep
    const btCollisionObjectWrapper first(nullptr, a->getCollisionShape(), a, a->getWorldTransform(), -1, -1);
    const btCollisionObjectWrapper second(nullptr, b->getCollisionShape(), b, b->getWorldTransform(), -1, -1);
    if (!pair.m_algorithm)
      pair.m_algorithm = dispatcher.findAlgorithm(&first, &second, nullptr, BT_CONTACT_POINT_ALGORITHMS);
    btManifoldResult result(&first, &second);
    if (pair.m_algorithm) pair.m_algorithm->processCollision(&first, &second, info, &result);
  }
  PhysicsWorld& _world;
};

// ---------------------------------------------------------------------------------------------------------------
// worlds

namespace {

std::vector<std::unique_ptr<PhysicsWorld>>& AllWorlds() {
  static auto& worlds = *new std::vector<std::unique_ptr<PhysicsWorld>>;
  return worlds;
}

[[maybe_unused]] const bool isSetUp = [] {
  gDeactivationTime = 0.5f;
  gContactAddedCallback = &NoteContact;
  gCompoundChildShapePairCallback = &MayShapesCollide;
  gCompoundCompoundChildShapePairCallback = &MayShapesCollide;
  gCalculateCombinedFrictionCallback = &MixFriction;
  gCalculateCombinedRestitutionCallback = &MixBounciness;
  AtEndOfRun(
      [](void*) {
        AllWorlds().clear();
        Physics::Gravity = {0, -9.81f, 0};
        Physics::QueriesHitTriggers = true;
        Physics::SimulatesByItself = true;
      },
      nullptr);
  return true;
}();

}  // namespace

PhysicsWorld& PhysicsWorld::Of(const Scene* scene) {
  if (scene && !scene->HasOwnPhysics) scene = nullptr;
  std::vector<std::unique_ptr<PhysicsWorld>>& worlds = AllWorlds();
  for (const std::unique_ptr<PhysicsWorld>& world : worlds)
    if (world->_scene == scene) return *world;
  const std::vector<Ref<Scene>> scenes = GetScenes();
  std::erase_if(worlds, [&](const std::unique_ptr<PhysicsWorld>& world) {  // of scenes that were closed
    return world->_scene && world->_bodies.empty() && world->_freeIds.size() == world->_colliders.size() &&
           std::find(scenes.begin(), scenes.end(), world->_scene) == scenes.end();
  });
  worlds.push_back(std::make_unique<PhysicsWorld>(const_cast<Scene*>(scene)));
  return *worlds.back();
}

void PhysicsWorld::SyncAll() {
  Transform::TellMoved();
  for (const std::unique_ptr<PhysicsWorld>& world : AllWorlds()) world->Settle();
}

void PhysicsWorld::StepAll(float seconds) {
  if (!Physics::SimulatesByItself) return;
  for (std::size_t i = 0; i < AllWorlds().size(); ++i) {  // calls from the step may add some
    PhysicsWorld& world = *AllWorlds()[i];
    const Ref<Scene> scene = world._scene ? world._scene : GetActiveScene();
    if (scene->SimulatesByItself) world.Step(seconds);
  }
}

void PhysicsWorld::BlendAll(float remainder) {
  SyncAll();
  for (const std::unique_ptr<PhysicsWorld>& world : AllWorlds()) {
    for (BodyState* body : world->_bodies) {
      if (body->owner.Interpolation == Interpolation::None || body->isAhead || body->from == body->to) continue;
      body->Show({Lerp(body->from.position, body->to.position, remainder),
                  Slerp(body->from.rotation, body->to.rotation, remainder)});
      body->RememberShown();
    }
  }
}

PhysicsWorld::PhysicsWorld(const Ref<Scene>& scene)
    : _scene(scene), _dispatcher(std::make_unique<Dispatcher>(&_configuration, *this)), _filter(new Filter) {
  _broadphase.getOverlappingPairCache()->setOverlapFilterCallback(_filter.get());
  _bullet = std::make_unique<DynamicsWorld>(_dispatcher.get(), &_broadphase, &_solver, &_configuration);
  _bullet->setForceUpdateAllAabbs(false);
  // With these, high stacks of boxes come to rest instead of beginning to sway.
  _bullet->getSolverInfo().m_warmstartingFactor = 1;
  _bullet->getSolverInfo().m_splitImpulsePenetrationThreshold = 1e30f;
}
PhysicsWorld::~PhysicsWorld() = default;

void PhysicsWorld::Add(ColliderState& collider) {
  collider.world = this;
  collider.since = _step;
  GiveNewId(collider);
  MarkStale(collider);
}

void PhysicsWorld::GiveNewId(ColliderState& collider) {
  if (collider.id >= 0) {
    _colliders[collider.id] = nullptr;
    _leftIds.push_back(collider.id);
  }
  if (_freeIds.empty()) {
    _freeIds.push_back(static_cast<int>(_colliders.size()));
    _colliders.push_back(nullptr);
  }
  collider.id = _freeIds.back();
  _freeIds.pop_back();
  _colliders[collider.id] = &collider;
  if (collider.solid.bullet) collider.solid.bullet->setUserIndex(collider.id);
}

void PhysicsWorld::Remove(ColliderState& collider) {
  LeaveBody(collider);
  DropObject(collider);
  if (collider.staleIndex >= 0) _staleColliders[collider.staleIndex] = nullptr;
  _colliders[collider.id] = nullptr;
  _leftIds.push_back(collider.id);
  collider.staleIndex = collider.id = -1;
  collider.world = nullptr;
}

void PhysicsWorld::LeaveBody(ColliderState& collider) {
  BodyState* body = std::exchange(collider.body, nullptr);
  if (!body) return;
  std::erase(body->colliders, &collider);
  if (collider.isTrigger || !collider.solid.bullet) return;
  WakeAround(body->rigid);
  collider.solid.bullet->setUserPointer(nullptr);
  _oldShapes.push_back(std::move(collider.solid.bullet));
  collider.solid = SolidShape();
  MarkStale(*body);
}

void PhysicsWorld::Add(BodyState& body) {
  body.world = this;
  _bodies.push_back(&body);
  _bullet->addRigidBody(&body.rigid);
  MarkStale(body);
}

void PhysicsWorld::Remove(BodyState& body) {
  WakeAround(body.rigid);
  _bullet->removeRigidBody(&body.rigid);
  std::erase(_bodies, &body);
  std::erase(_staleBodies, &body);
}

void PhysicsWorld::MarkStale(ColliderState& collider) {
  if (collider.staleIndex >= 0) return;
  collider.staleIndex = static_cast<int>(_staleColliders.size());
  _staleColliders.push_back(&collider);
}
void PhysicsWorld::MarkStale(BodyState& body) {
  if (!std::exchange(body.isShapeStale, true)) _staleBodies.push_back(&body);
}

// What sleeps on or beside an object that goes away must notice.
void PhysicsWorld::WakeAround(const btCollisionObject& object) {
  const btBroadphaseProxy* proxy = object.getBroadphaseHandle();
  if (!proxy) return;
  struct Waker : btBroadphaseAabbCallback {
    bool process(const btBroadphaseProxy* found) override {
      static_cast<btCollisionObject*>(found->m_clientObject)->activate();
      return true;
    }
  } waker;
  _broadphase.aabbTest(proxy->m_aabbMin, proxy->m_aabbMax, waker);
}

// ------------------------------------------------------------------------------------------------------- what has
// changed

btTransform ColliderState::GetPlace() const { return body ? body->GetPlace() * place : place; }
bool ColliderState::IsMet() const { return solid.bullet && (!body || body->owner.DetectsCollisions); }

namespace {

// Solid things that move, and triggers, are never hollow.
ColliderShape ShapeOf(const ColliderState& collider) {
  ColliderShape shape = collider.owner.GetShape(collider.owner.GetTransform().GetWorldScale());
  if (shape.kind == ShapeKind::Mesh &&
      (collider.owner.IsTrigger || (collider.body && !collider.body->owner.IsKinematic)))
    shape.kind = ShapeKind::Hull;
  return shape;
}

bool HasNewFields(const ColliderState& collider) {
  const Collider& owner = collider.owner;
  return owner.IsTrigger != collider.isTrigger || owner.GetObject().Layer != collider.layer ||
         owner.Friction != collider.friction || owner.Bounciness != collider.bounciness ||
         ShapeOf(collider) != collider.solid.shape;
}

}  // namespace

void PhysicsWorld::Settle() {
  for (std::size_t i = 0; i < _staleColliders.size(); ++i)
    if (ColliderState* collider = _staleColliders[i]) Settle(*collider);
  _staleColliders.clear();
  for (std::size_t i = 0; i < _staleBodies.size(); ++i) _staleBodies[i]->BuildShape();
  _staleBodies.clear();
  _oldShapes.clear();
  if (_staleJoints.empty()) return;
  for (const Ref<Joint>& joint : std::exchange(_staleJoints, {}))
    if (joint) joint->Connect();
}

void PhysicsWorld::Settle(ColliderState& collider) {
  collider.staleIndex = -1;
  Collider& owner = collider.owner;
  PhysicsWorld& home = Of(owner.GetObject().GetScene());
  if (&home != this) {
    Remove(collider);
    home.Add(collider);
    return;
  }

  // The nearest running body above it has it.
  BodyState* body = nullptr;
  Transform* top = &owner.GetTransform();
  for (; top; top = top->GetParent().Get())
    if (const Ref<Rigidbody> found = top->GetObject().Find<Rigidbody>(); found && (body = found->_state)) break;
  if (body != collider.body) {
    LeaveBody(collider);
    collider.body = body;
    if (body) {
      DropObject(collider);
      body->colliders.push_back(&collider);
      MarkStale(*body);
    }
  }

  if (HasNewFields(collider)) {
    DropObject(collider);
    if (body && collider.solid.bullet) {
      collider.solid.bullet->setUserPointer(nullptr);
      _oldShapes.push_back(std::move(collider.solid.bullet));
    }
    if (body && !(collider.isTrigger && owner.IsTrigger)) MarkStale(*body);
    collider.solid = SolidShape(ShapeOf(collider));
    if (collider.solid.bullet) {
      collider.solid.bullet->setUserPointer(&collider);
      collider.solid.bullet->setUserIndex(collider.id);
    }
    collider.isTrigger = owner.IsTrigger;
    collider.layer = owner.GetObject().Layer;
    collider.friction = owner.Friction;
    collider.bounciness = owner.Bounciness;
  }

  btTransform place;
  if (body) {
    // From the local places on the way up, so that a body that only moves changes nothing.
    Vector3 point = FromBullet(collider.solid.middle);
    Quaternion rotation;
    for (Transform* at = &owner.GetTransform(); at != top; at = at->GetParent().Get()) {
      point = at->GetLocalPosition() + at->GetLocalRotation() * Scale(at->GetLocalScale(), point);
      rotation = at->GetLocalRotation() * rotation;
    }
    place = ToBullet(Pose{Scale(top->GetWorldScale(), point), rotation});
  } else {
    const Transform& transform = owner.GetTransform();
    place = ToBullet(Pose{transform.ToWorldPoint(FromBullet(collider.solid.middle)), transform.GetRotation()});
  }
  const bool isMoved = !(place == collider.place);
  collider.place = place;
  if (!body || collider.isTrigger) {
    if (isMoved || !collider.object) PlaceObject(collider);
  } else if (isMoved) {
    MarkStale(*body);
  }
}

void PhysicsWorld::PlaceObject(ColliderState& collider) {
  if (!collider.solid.bullet) return;
  if (collider.body) collider.body->hasTriggers = true;
  const btTransform place = collider.GetPlace();
  if (!collider.object) {
    collider.object = std::make_unique<btCollisionObject>();
    btCollisionObject& object = *collider.object;
    object.setCollisionShape(collider.solid.bullet.get());
    object.setUserPointer(&collider);
    object.setUserIndex(collider.layer);
    object.setUserIndex2(collider.isTrigger ? kTrigger : kAlone);
    object.setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT |
                             (collider.isTrigger ? btCollisionObject::CF_NO_CONTACT_RESPONSE : 0) |
                             (collider.solid.IsConvex() ? 0 : btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK));
    object.setFriction(collider.friction);
    object.setRestitution(collider.bounciness);
    object.forceActivationState(ISLAND_SLEEPING);
    object.setWorldTransform(place);
    object.setInterpolationWorldTransform(place);
    _bullet->addCollisionObject(&object);
  } else {
    if (!collider.isTrigger) WakeAround(*collider.object);
    collider.isMover |= collider.since != _step && !collider.body;
    collider.object->setWorldTransform(place);
    collider.object->setInterpolationWorldTransform(place);
    _bullet->updateSingleAabb(collider.object.get());
  }
  if (!collider.isTrigger) WakeAround(*collider.object);
}

void PhysicsWorld::DropObject(ColliderState& collider) {
  if (!collider.object) return;
  if (!collider.isTrigger) WakeAround(*collider.object);
  _bullet->removeCollisionObject(collider.object.get());
  collider.object.reset();
}

void PhysicsWorld::ReadFields() {
  if (_readFrame == Time::Frame) return;
  _readFrame = Time::Frame;
  for (ColliderState* collider : _colliders)
    if (collider && HasNewFields(*collider)) MarkStale(*collider);
  Settle();
}

// ---------------------------------------------------------------------------------------------------------------
// bodies

namespace {
BodyState::Settings SettingsOf(const Rigidbody& body, float step) {
  return {body.Mass,        body.Drag,       body.AngularDrag,       body.MaximumSpin, step,
          body.IsKinematic, body.UseGravity, body.DetectsCollisions, body.Constraints, body.Detection};
}
}  // namespace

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

BodyState::~BodyState() {
  while (!joints.empty()) joints.back()->owner.OnDisabled();
  for (ColliderState* collider : colliders) {
    collider->body = nullptr;
    world->MarkStale(*collider);
  }
}

Pose BodyState::GetPose() const {
  const btTransform place = GetPlace();
  return {FromBullet(place.getOrigin()), FromBullet(place.getRotation())};
}

void BodyState::SetPlace(const btTransform& place) {
  world->WakeAround(rigid);
  rigid.setWorldTransform(isCentered ? place : place * toMass);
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

void BodyState::Jump(const Pose& pose) {
  hasTarget = false;
  isAhead = true;
  from = to = pose;
  SetPlace(ToBullet(pose));
}

void BodyState::Move(const Pose& pose) {
  if (owner.IsKinematic) {
    hasTarget = true;
    target = pose;
  } else {
    isAhead = true;  // `to` stays, so that an interpolated body glides there
    SetPlace(ToBullet(pose));
  }
}

void BodyState::RememberShown() {
  const Transform& transform = owner.GetTransform();
  shownLocal = {transform.GetLocalPosition(), transform.GetLocalRotation()};
  shownParent = transform.GetParent().Get();
  shown = shownParent ? Pose{transform.GetPosition(), transform.GetRotation()} : shownLocal;
}

void BodyState::Show(const Pose& pose) { owner.GetTransform().MoveQuietly(pose.position, pose.rotation); }

void BodyState::Follow() {
  const Transform& transform = owner.GetTransform();
  const Pose now{transform.GetPosition(), transform.GetRotation()};
  if (now == shown) return;  // it was moved from here
  const Transform* parent = transform.GetParent().Get();
  const bool isCarried =
      parent == shownParent && shownLocal == Pose{transform.GetLocalPosition(), transform.GetLocalRotation()};
  const bool isRehung = parent != shownParent && Distance(now.position, shown.position) < 0.001f &&
                        Angle(now.rotation, shown.rotation) < 0.1f;
  if (isCarried && (isAhead || !(from == to))) {
    // The transform lags behind the body: both are carried the same way.
    const btTransform way = ToBullet(now) * ToBullet(shown).inverse();
    const auto carry = [&](Pose& pose) {
      const btTransform place = way * ToBullet(pose);
      pose = {FromBullet(place.getOrigin()), FromBullet(place.getRotation())};
    };
    carry(from);
    carry(to);
    SetPlace(way * GetPlace());
  } else if (!isRehung) {
    if (!isCarried) hasTarget = false;
    isAhead = false;
    from = to = now;
    SetPlace(ToBullet(now));
  }
  RememberShown();
}

void BodyState::BuildShape() {
  isShapeStale = false;
  world->WakeAround(rigid);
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
  inertia.setValue(0.1f, 0.1f, 0.1f);
  if (solids.size() == 1) {
    shape = solids[0]->solid.bullet.get();
    toMass = solids[0]->place;
    if (isConvex) shape->calculateLocalInertia(1, inertia);
  } else if (solids.size() > 1) {
    std::vector<btScalar> masses;
    for (const ColliderState* collider : solids) {
      compound.addChildShape(collider->place, collider->solid.bullet.get());
      masses.push_back(collider->solid.GetVolume() / volume);
    }
    if (isConvex) compound.calculatePrincipalAxisTransform(masses.data(), toMass, inertia);
    for (std::size_t i = 0; i < solids.size(); ++i)
      compound.updateChildTransform(static_cast<int>(i), toMass.inverse() * solids[i]->place, false);
    compound.recalculateLocalAabb();
  }
  inertia.setMax({1e-6f, 1e-6f, 1e-6f});
  fromMass = toMass.inverse();
  isCentered = toMass == btTransform::getIdentity();

  const btVector3 center = rigid.getWorldTransform().getOrigin();
  rigid.setCollisionShape(shape);
  rigid.setWorldTransform(isCentered ? place : place * toMass);
  rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
  rigid.setLinearVelocity(rigid.getLinearVelocity() +
                          rigid.getAngularVelocity().cross(rigid.getWorldTransform().getOrigin() - center));
  const int ownFlag = solids.size() > 1 ? btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK : 0;
  rigid.setCollisionFlags((rigid.getCollisionFlags() & ~btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK) | ownFlag);
  if (!solids.empty()) {
    rigid.setFriction(solids[0]->friction);
    rigid.setRestitution(solids[0]->bounciness);
  }
  btDiscreteDynamicsWorld& bullet = world->GetBullet();
  bullet.getPairCache()->cleanProxyFromPairs(rigid.getBroadphaseHandle(), bullet.getDispatcher());
  bullet.updateSingleAabb(&rigid);
  ReadSettings(Time::PhysicsStep, true);
  for (JointState* joint : joints) joint->Build();
}

void BodyState::ReadSettings(float step, bool isForced) {
  const Settings now = SettingsOf(owner, step);
  if (!isForced && settings == now) return;
  const bool wasKinematic = std::get<5>(settings);
  const bool didDetect = std::get<7>(settings);
  settings = now;

  const int flags =
      rigid.getCollisionFlags() & ~(btCollisionObject::CF_KINEMATIC_OBJECT | btCollisionObject::CF_STATIC_OBJECT);
  if (owner.IsKinematic) {
    rigid.setMassProps(0, {0, 0, 0});
    rigid.setCollisionFlags(flags | btCollisionObject::CF_KINEMATIC_OBJECT);
  } else {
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
    if (std::exchange(hasTarget, false)) {
      from = to = target;
      isAhead = true;
      SetPlace(ToBullet(target));
    }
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

  float radius = 0;
  if (owner.Detection == CollisionDetection::Continuous && rigid.getCollisionShape() != &compound) {
    btVector3 min, max;
    rigid.getCollisionShape()->getAabb(btTransform::getIdentity(), min, max);
    const btVector3 half = (max - min) / 2;
    radius = half[half.minAxis()];
  }
  rigid.setCcdMotionThreshold(radius);
  rigid.setCcdSweptSphereRadius(radius * 0.8f);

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

void BodyState::Prepare(float step) {
  ReadSettings(step);
  isMoved = rigid.isActive();
  if (owner.IsKinematic) {
    hasForces = false;
    if (!std::exchange(hasTarget, false)) return;
    // Bullet takes its velocity from the way it goes, and so it pushes.
    world->WakeAround(rigid);
    rigid.setWorldTransform(ToBullet(target) * toMass);
    rigid.activate(true);
    isMoved = isAhead = true;
    return;
  }
  if (std::exchange(hasForces, false)) {
    rigid.activate(true);
    isMoved = true;
    rigid.setLinearVelocity(rigid.getLinearVelocity() + velocityChange + acceleration * step);
    rigid.setAngularVelocity(rigid.getAngularVelocity() + spinChange + spinAcceleration * step);
    velocityChange = spinChange = acceleration = spinAcceleration = {0, 0, 0};
  }
  if (owner.Constraints != FreezeNone) {
    rigid.setLinearVelocity(rigid.getLinearVelocity() * rigid.getLinearFactor());
    rigid.setAngularVelocity(rigid.getAngularVelocity() * rigid.getAngularFactor());
  }
  const float spin = rigid.getAngularVelocity().length2();
  if (spin > owner.MaximumSpin * owner.MaximumSpin)
    rigid.setAngularVelocity(rigid.getAngularVelocity() * (owner.MaximumSpin / std::sqrt(spin)));
}

// --------------------------------------------------------------------------------------------------------------- a
// step

void PhysicsWorld::Step(float seconds) {
  if (!(seconds > 0)) return;
  Transform::TellMoved();
  Settle();
  _readFrame = -1;
  ReadFields();
  ++_step;
  const btVector3 gravity = ToBullet(Physics::Gravity);
  if (gravity != _gravity) {
    _gravity = gravity;
    for (BodyState* body : _bodies) {
      body->ReadSettings(seconds, true);
      body->rigid.activate();
    }
  }
  for (BodyState* body : _bodies) body->Prepare(seconds);
  Settle();
  _nearTriggers.clear();
  _bullet->stepSimulation(seconds, 0);
  Publish();

  _touchPoints.clear();
  CollectCollisions();
  CollectTriggers();
  PlanEvents();
  const float frameStep = std::exchange(Time::Step, seconds);
  TellEvents();
  Time::Step = frameStep;
}

// Shows the new places by the transforms.
void PhysicsWorld::Publish() {
  for (BodyState* body : _bodies) {
    body->from = body->to;
    if (!body->isMoved && !body->isAhead) continue;
    body->isAhead = false;
    body->to = body->GetPose();
    body->MoveTriggers();
    body->Show(body->to);
    body->isMoved = true;
  }
  // A body below another one was carried along if that was shown later.
  for (int depth = 0, wrong = 1; wrong > 0 && depth < 8; ++depth) {
    wrong = 0;
    for (BodyState* body : _bodies) {
      const Transform& transform = body->owner.GetTransform();
      if (!body->isMoved || !transform.GetParent()) continue;
      if (Distance(transform.GetPosition(), body->to.position) < 0.0001f &&
          Angle(transform.GetRotation(), body->to.rotation) < 0.01f)
        continue;
      body->Show(body->to);
      ++wrong;
    }
  }
  for (BodyState* body : _bodies)
    if (std::exchange(body->isMoved, false)) body->RememberShown();
}

// --------------------------------------------------------------------------------------------------------------
// contacts

void PhysicsWorld::Rehash(std::size_t size) {
  _touchTable.assign(size, -1);
  for (std::size_t i = 0; i < _touches.size(); ++i) {
    std::size_t slot = _touches[i].key * 0x9e3779b97f4a7c15u >> 32 & (size - 1);
    while (_touchTable[slot] >= 0) slot = (slot + 1) & (size - 1);
    _touchTable[slot] = static_cast<int>(i);
  }
}

PhysicsWorld::Touch* PhysicsWorld::Find(int a, int b, bool isTrigger, bool mayBegin, int& hint) {
  const auto [low, high] = std::minmax(a, b);
  const std::uint64_t key = static_cast<std::uint64_t>(low) << 32 | static_cast<unsigned>(high) << 1 | isTrigger;
  if (static_cast<std::size_t>(hint) < _touches.size() && _touches[hint].key == key) return &_touches[hint];
  if (_touches.size() * 2 >= _touchTable.size()) Rehash(std::max<std::size_t>(64, _touchTable.size() * 2));
  const std::size_t mask = _touchTable.size() - 1;
  std::size_t slot = key * 0x9e3779b97f4a7c15u >> 32 & mask;
  while (_touchTable[slot] >= 0 && _touches[_touchTable[slot]].key != key) slot = (slot + 1) & mask;
  if (_touchTable[slot] < 0) {
    if (!mayBegin) return nullptr;
    _touchTable[slot] = static_cast<int>(_touches.size());
    _touches.push_back({key, _step, _step - 1, -1});
  }
  hint = _touchTable[slot];
  return &_touches[hint];
}

// What the components on a collider's object, and on its body's, want to hear.
unsigned PhysicsWorld::HooksOf(int id) {
  if (!_colliders[id]) return 0;
  ColliderState& collider = *_colliders[id];
  if (collider.hooksStep == _step) return collider.hooks;
  collider.hooksStep = _step;
  collider.hooks = 0;
  const SceneObject* object = &collider.owner.GetObject();
  for (const Component* component : object->GetComponents()) collider.hooks |= component->GetType().hooks;
  if (collider.body && &collider.body->owner.GetObject() != object)
    for (const Component* component : collider.body->owner.GetObject().GetComponents())
      collider.hooks |= component->GetType().hooks;
  return collider.hooks;
}

namespace {
// Whether any component of the game wants to hear of contacts that last.
bool IsStayHeard() {
  static const std::vector<const Type*> types = [] {
    std::vector<const Type*> found;
    for (const Type* type : AllTypes())
      if (type->hooks & kContactStayHook) found.push_back(type);
    return found;
  }();
  return std::any_of(types.begin(), types.end(),
                     [](const Type* type) { return static_cast<int>(type->instances.size()) > type->holes; });
}
}  // namespace

void PhysicsWorld::CollectCollisions() {
  _isStayHeard = IsStayHeard();
  const int count = _dispatcher->getNumManifolds();
  btPersistentManifold** manifolds = _dispatcher->getInternalManifoldPointer();
  // The collider's id stands with its shape; where a body has several, with the contact.
  const auto idOf = [](const btCollisionObject* object, int noted) {
    const btCollisionShape* shape = object->getCollisionShape();
    return shape->isCompound() ? noted : shape->getUserIndex();
  };
  for (int i = 0; i < count; ++i) {
    btPersistentManifold& manifold = *manifolds[i];
    const int points = manifold.getNumContacts();
    if (points == 0) continue;
    const int a = idOf(manifold.getBody0(), manifold.getContactPoint(0).m_index0);
    const int b = idOf(manifold.getBody1(), manifold.getContactPoint(0).m_index1);
    if (a < 0 || b < 0) continue;
    // Bullet knows some contacts before they happen. One that has begun lasts until they part.
    bool isTouching = false;
    for (int j = 0; j < points && !isTouching; ++j) {
      const btManifoldPoint& point = manifold.getContactPoint(j);
      isTouching = point.getDistance() <= 0 || point.getAppliedImpulse() > 0;
    }
    Touch* touch = Find(a, b, false, isTouching, manifold.m_companionIdA);  // unused by Bullet
    if (!touch) continue;
    touch->seen = _step;
    const bool isNew = touch->since == _step;
    if (!isNew && !_isStayHeard) continue;
    if (!((HooksOf(a) | HooksOf(b)) & (isNew ? kContactHook : kContactStayHook))) continue;
    for (int j = 0; j < points; ++j) {
      const btManifoldPoint& point = manifold.getContactPoint(j);
      if (point.getDistance() == kOutOfReach) continue;
      const Vector3 normal = FromBullet(point.m_normalWorldOnB);  // kept towards the one with the lower id
      _touchPoints.push_back({{FromBullet(point.getPositionWorldOnB()), a < b ? normal : -normal}, touch->firstPoint});
      touch->firstPoint = static_cast<int>(_touchPoints.size()) - 1;
    }
  }
}

void PhysicsWorld::CollectTriggers() {
  for (const auto& [a, b] : _nearTriggers)
    EachCollider(*a, [&, b = b](ColliderState& first) {
      EachCollider(*b, [&](ColliderState& second) { CheckTrigger(first, second); });
    });
}

void PhysicsWorld::CheckTrigger(ColliderState& a, ColliderState& b) {
  if (a.body ? a.body == b.body : !b.body && !a.isMover && !b.isMover) return;
  if (!Layers::Collide(a.layer, b.layer) || !a.IsMet() || !b.IsMet()) return;
  const ColliderState& trigger = a.isTrigger ? a : b;
  const ColliderState& other = a.isTrigger ? b : a;
  if (!Overlap(trigger.solid.AsConvex(), trigger.GetPlace(), *other.solid.bullet, other.GetPlace())) return;
  int hint = -1;
  Find(a.id, b.id, true, true, hint)->seen = _step;
}

void PhysicsWorld::Plan(const Touch& touch, EventKind kind) {
  const int idA = static_cast<int>(touch.key >> 32), idB = static_cast<int>((touch.key & 0xffffffff) >> 1);
  ColliderState* a = _colliders[idA];
  ColliderState* b = _colliders[idB];
  if (!a || !b) return;  // nobody hears of what was disabled or destroyed
  if (!((HooksOf(idA) | HooksOf(idB)) & (kind == EventKind::Stay ? kContactStayHook : kContactHook))) return;
  Event event{kind, (touch.key & 1) != 0, &a->owner, &b->owner, static_cast<int>(_points.size()), 0};
  if (kind != EventKind::End)
    for (int i = touch.firstPoint; i >= 0; i = _touchPoints[i].next) _points.push_back(_touchPoints[i].point);
  event.pointCount = static_cast<int>(_points.size()) - event.firstPoint;
  _events.push_back(event);
}

void PhysicsWorld::PlanEvents() {
  std::size_t kept = 0;
  for (const Touch& touch : _touches) {
    if (touch.seen == _step) {
      _touches[kept++] = touch;
    } else {
      Plan(touch, EventKind::End);
    }
  }
  if (kept < _touches.size()) {
    _touches.resize(kept);
    Rehash(_touchTable.size());
  }
  for (const Touch& touch : _touches)
    if (touch.since == _step) Plan(touch, EventKind::Begin);
  if (_isStayHeard) {
    for (const Touch& touch : _touches)
      if (touch.since != _step) Plan(touch, EventKind::Stay);
  }
  for (Touch& touch : _touches) touch.firstPoint = -1;
  _freeIds.insert(_freeIds.end(), _leftIds.begin(), _leftIds.end());
  _leftIds.clear();
}

// From a list, so that those who are called may change whatever they like.
void PhysicsWorld::TellEvents() {
  if (_events.empty()) return;
  std::vector<Event> events = std::exchange(_events, {});
  std::vector<ContactPoint> points = std::exchange(_points, {});
  for (const Event& event : events) {
    if (!event.a || !event.b || !event.a->_state || !event.b->_state) continue;  // switched off by an earlier call
    const std::span<ContactPoint> itsPoints(points.data() + event.firstPoint, event.pointCount);
    TellBothSides<Collision>(event.a, event.b, itsPoints, kContactHook | kContactStayHook,
                             [&](Component& component, const Collision& collision) {
                               Collider& other = *collision.Collider;
                               if (event.isTrigger) {
                                 if (event.kind == EventKind::Begin) component.OnTriggerEnter(other);
                                 if (event.kind == EventKind::Stay) component.OnTriggerStay(other);
                                 if (event.kind == EventKind::End) component.OnTriggerExit(other);
                               } else {
                                 if (event.kind == EventKind::Begin) component.OnCollisionBegin(collision);
                                 if (event.kind == EventKind::Stay) component.OnCollisionStay(collision);
                                 if (event.kind == EventKind::End) component.OnCollisionEnd(collision);
                               }
                             });
  }
  events.clear();
  points.clear();
  if (_events.empty()) _events.swap(events);  // their memory is used again
  if (_points.empty()) _points.swap(points);
}

}  // namespace engine
