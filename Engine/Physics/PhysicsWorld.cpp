/*
 * Keeps physics worlds in line with the scene and steps them. Changed colliders, bodies and joints
 * are queued as stale, and Settle works the queues off in that order, since colliders decide the
 * shapes of bodies and joints need bodies that are ready. Step settles, lets Bullet simulate,
 * publishes the result to the transforms and then tells events. Between steps BlendAll shows
 * bodies part of the way, and UnblendAll puts them back where the last step left them. Scenes
 * without physics of their own share the world whose scene is null.
 */
#include "Engine/Physics/PhysicsWorld.h"

#include <algorithm>
#include <cstring>

#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Time.h"

namespace engine {

namespace {

std::vector<std::unique_ptr<PhysicsWorld>>& AllWorlds() {
  // The list itself is never freed, so no destructor of it runs at exit; the worlds go when the
  // run ends.
  static auto& worlds = *new std::vector<std::unique_ptr<PhysicsWorld>>;
  return worlds;
}

// The variable exists for its initializer, which registers the clean-up before any run. The
// settings go back to their defaults, so what one run writes doesn't reach the next.
[[maybe_unused]] const bool isSetUp = [] {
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

// Finds the world of a scene or makes it on first use. Worlds sit behind pointers, so references
// to them survive the growth of the list.
PhysicsWorld& PhysicsWorld::Of(const Scene* scene) {
  if (scene && !scene->HasOwnPhysics) scene = nullptr;
  for (const std::unique_ptr<PhysicsWorld>& world : AllWorlds())
    if (world->_scene == scene) return *world;
  AllWorlds().push_back(std::make_unique<PhysicsWorld>(const_cast<Scene*>(scene)));
  return *AllWorlds().back();
}

// By index, here and below: something new may be in a scene whose physics nobody has asked for yet.
void PhysicsWorld::SyncAll() {
  Transform::TellMoved();
  for (std::size_t i = 0; i < AllWorlds().size(); ++i) AllWorlds()[i]->Settle();
}

void PhysicsWorld::StepAll(float seconds) {
  // A world goes once its scene is no longer loaded and nothing is left in it; while colliders or
  // bodies remain they still point to it. This comes before the check below, so it happens under
  // manual stepping too.
  if (AllWorlds().size() > 1) {
    const std::vector<Ref<Scene>> scenes = GetScenes();
    std::erase_if(AllWorlds(), [&](const std::unique_ptr<PhysicsWorld>& world) {
      return world->_scene && world->IsEmpty() &&
             std::find(scenes.begin(), scenes.end(), world->_scene) == scenes.end();
    });
  }
  if (!Physics::SimulatesByItself) return;
  for (std::size_t i = 0; i < AllWorlds().size(); ++i) {
    PhysicsWorld& world = *AllWorlds()[i];
    // The shared world has no scene of its own, so the active scene's setting counts for it.
    const Ref<Scene> scene = world._scene ? world._scene : GetActiveScene();
    if (scene->SimulatesByItself) world.Step(seconds);
  }
}

bool PhysicsWorld::IsEmpty() const {
  // Removed colliders leave null slots behind, so the size of the list says nothing.
  return _bodies.empty() && std::all_of(_colliders.begin(), _colliders.end(), [](ColliderState* c) { return !c; });
}

// A free body below one that was shown elsewhere stays where it is, or it would take that for being carried.
static void KeepInPlace(BodyState& body) {
  if (body.depth == 0 || body.owner.IsKinematic || body.held & FreezePosition) return;
  const Transform& transform = body.owner.GetTransform();
  // Nothing above it has moved it since it was last shown.
  if (body.shown == Pose{transform.GetPosition(), transform.GetRotation()}) return;
  body.Show(body.shown);
  body.RememberShown();
}

// Between their last two steps.
void PhysicsWorld::BlendAll(float remainder) {
  SyncAll();
  for (const std::unique_ptr<PhysicsWorld>& world : AllWorlds()) {
    // SortBodies leaves parents ahead of their children, so a parent has been shown by the time
    // its child is put back in place.
    for (BodyState* body : world->_bodies) {
      KeepInPlace(*body);
      if (body->owner.Interpolation == Interpolation::None || body->isAhead || body->from == body->to) continue;
      // With a remainder of 0.25, a body going from x = 0 to x = 4 is shown at 1.
      body->Show({Lerp(body->from.position, body->to.position, remainder),
                  Slerp(body->from.rotation, body->to.rotation, remainder)});
      body->RememberShown();
    }
  }
}

// Whoever acts in a step finds every transform where its body is.
void PhysicsWorld::UnblendAll() {
  SyncAll();
  for (const std::unique_ptr<PhysicsWorld>& world : AllWorlds()) {
    for (BodyState* body : world->_bodies) {
      KeepInPlace(*body);
      if (body->isAhead || body->from == body->to || body->shown == body->to) continue;
      body->Show(body->to);
      body->RememberShown();
    }
  }
}

PhysicsWorld::PhysicsWorld(const Ref<Scene>& scene) : _scene(scene) {
  _broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&_filter);
  // Bullet then renews just the boxes of active objects in a step, so whatever else is moved needs
  // updateSingleAabb.
  _bullet.setForceUpdateAllAabbs(false);
  _bullet.getDispatchInfo().m_useContinuous = false;  // DynamicsWorld has its own way
  // With these, high stacks of boxes come to rest instead of beginning to sway.
  _bullet.getSolverInfo().m_warmstartingFactor = 1;
  // No penetration gets past this threshold, so overlaps are corrected by split impulses, which
  // add no lasting speed to the bodies.
  _bullet.getSolverInfo().m_splitImpulsePenetrationThreshold = 1e30f;
}

void PhysicsWorld::Add(ColliderState& collider) {
  collider.world = this;
  // Lets Settle tell the first placing of a collider from a later move.
  collider.since = _step;
  GiveNewId(collider);
}

void PhysicsWorld::GiveNewId(ColliderState& collider) {
  if (collider.id >= 0) {
    _colliders[collider.id] = nullptr;
    _measures[collider.id] = {};
    // The old id goes to _leftIds rather than _freeIds, so it can't be handed out again right
    // away.
    _leftIds.push_back(collider.id);
  }
  // An id is an index into both _colliders and _measures, so the two must grow together.
  if (_freeIds.empty()) {
    _freeIds.push_back(static_cast<int>(_colliders.size()));
    _colliders.push_back(nullptr);
    _measures.emplace_back();
  }
  collider.id = _freeIds.back();
  _freeIds.pop_back();
  _colliders[collider.id] = &collider;
  if (collider.solid.bullet) collider.solid.bullet->setUserIndex(collider.id);
  MarkStale(collider);
}

void PhysicsWorld::Remove(ColliderState& collider) {
  LeaveBody(collider);
  DropObject(collider);
  // The slot is emptied, not erased, because the others know their places in the queue by index.
  if (collider.staleIndex >= 0) _staleColliders[collider.staleIndex] = nullptr;
  _colliders[collider.id] = nullptr;
  _measures[collider.id] = {};
  _leftIds.push_back(collider.id);
  collider.staleIndex = collider.id = -1;
  collider.world = nullptr;
}

void PhysicsWorld::LeaveBody(ColliderState& collider) {
  BodyState* body = std::exchange(collider.body, nullptr);
  if (!body) return;
  std::erase(body->colliders, &collider);
  // A trigger has an object of its own and is no part of the body's shape, so nothing needs
  // rebuilding.
  if (collider.isTrigger || !collider.solid.bullet) return;
  WakeAround(body->rigid);
  DropShape(collider);
  MarkStale(*body);
}

void PhysicsWorld::DropShape(ColliderState& collider) {
  if (collider.solid.bullet) collider.solid.bullet->setUserPointer(nullptr);
  // The body's shape may still refer to this one until it is rebuilt, so Settle frees old shapes
  // after the bodies.
  _oldShapes.push_back(std::exchange(collider.solid, SolidShape()));
}

void PhysicsWorld::Add(BodyState& body) {
  body.world = this;
  _bodies.push_back(&body);
  _bullet.addRigidBody(&body.rigid);
  MarkStale(body);
}

void PhysicsWorld::Remove(BodyState& body) {
  // This needs the body's box in the broadphase, which is gone once the body is removed.
  WakeAround(body.rigid);
  _bullet.removeRigidBody(&body.rigid);
  std::erase(_bodies, &body);
  std::erase(_staleBodies, &body);
}

void PhysicsWorld::MarkStale(ColliderState& collider) {
  // The index doubles as the mark of being queued, so a collider is queued once.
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
      // Without force, Bullet leaves static and kinematic objects as they are.
      static_cast<btCollisionObject*>(found->m_clientObject)->activate();
      return true;
    }
  } waker;
  _broadphase.aabbTest(proxy->m_aabbMin, proxy->m_aabbMax, waker);
}

// ---------------------------------------------------------------------------------------------------- what has changed

btTransform ColliderState::GetPlace() const { return body ? body->GetPlace() * place : place; }
// A collider whose owner gave no usable shape has no Bullet shape and is never met.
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

// Compares the owner's fields with the copies taken when the collider was last settled.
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
  // Settling colliders queues bodies, so the bodies come second. The old shapes are freed after
  // that, when rebuilt bodies no longer use them.
  for (std::size_t i = 0; i < _staleBodies.size(); ++i) _staleBodies[i]->BuildShape();
  _staleBodies.clear();
  _oldShapes.clear();
  if (_staleJoints.empty()) return;
  // The queue is emptied before the joints connect, and each gets one try: one that finds no
  // usable body is not queued again here.
  for (const Ref<Joint>& joint : std::exchange(_staleJoints, {}))
    if (joint) joint->Connect();
}

void PhysicsWorld::Settle(ColliderState& collider) {
  collider.staleIndex = -1;
  Collider& owner = collider.owner;
  PhysicsWorld& home = Of(owner.GetObject().GetScene());
  // The object now belongs to a scene with other physics. It gets an id there and is settled from
  // that world's queue.
  if (&home != this) {
    Remove(collider);
    home.Add(collider);
    return;
  }

  // The nearest running body above it has it.
  BodyState* body = nullptr;
  Transform* top = &owner.GetTransform();
  for (; top; top = top->GetParent().Get()) {
    const Ref<Rigidbody> found = top->GetObject().Find<Rigidbody>();
    // A body that isn't running has no state, so the search goes on above it.
    if (found) body = found->_state;
    if (body) break;
  }
  if (body != collider.body) {
    LeaveBody(collider);
    collider.body = body;
    if (body) {
      // As part of a body it no longer stands alone. A trigger gets a new object below.
      DropObject(collider);
      body->colliders.push_back(&collider);
      MarkStale(*body);
    }
  }

  Measures& measures = _measures[collider.id];
  measures.now = owner.GetMeasures();
  // `seen` keeps a copy of the numbers, so a later difference from `now` shows that they were
  // written.
  std::copy(measures.now.begin(), measures.now.end(), measures.seen.begin());
  bool isReshaped = false;
  if (HasNewFields(collider)) {
    isReshaped = owner.IsTrigger != collider.isTrigger || ShapeOf(collider) != collider.solid.shape;
    // The object goes first because it points to the shape, and before isTrigger is overwritten,
    // because DropObject counts triggers by the old value.
    DropObject(collider);
    DropShape(collider);
    // The body's shape is untouched if the collider was a trigger and still is.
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
    // A middle at x = 1 on an unturned child at 2 with scale 3, below a body scaled by 2, comes to
    // (2 + 3 * 1) * 2 = 10.
    for (Transform* at = &owner.GetTransform(); at != top; at = at->GetParent().Get()) {
      point = at->GetLocalPosition() + at->GetLocalRotation() * Scale(at->GetLocalScale(), point);
      rotation = at->GetLocalRotation() * rotation;
    }
    // The position and rotation of the body are left out, as GetPlace adds them.
    place = ToBullet(Pose{Scale(top->GetWorldScale(), point), rotation});
  } else {
    const Transform& transform = owner.GetTransform();
    place = ToBullet(Pose{transform.ToWorldPoint(FromBullet(collider.solid.middle)), transform.GetRotation()});
  }
  const bool isMoved = !(place == collider.place);
  collider.place = place;
  // Set for a lone collider that moves or changes shape after the step count in which it was
  // added; a new friction or layer doesn't count.
  collider.isMover |= (isMoved || isReshaped) && !body && collider.since != _step;
  if (!body || collider.isTrigger) {
    // Triggers and lone colliders have their own object. Solid ones on a body are built into its
    // shape instead, so for them a move means rebuilding it.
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
                             (collider.isTrigger ? btCollisionObject::CF_NO_CONTACT_RESPONSE
                                                 : btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK));
    object.setFriction(collider.friction);
    object.setRestitution(collider.bounciness);
    // As a sleeping object it is passed over by the box updates of a step, so the branch below
    // renews its box by hand.
    object.forceActivationState(ISLAND_SLEEPING);
    object.setWorldTransform(place);
    object.setInterpolationWorldTransform(place);
    _bullet.addCollisionObject(&object);
    _triggerCount += collider.isTrigger;
  } else {
    // What rested on it at the old place is woken here, what it meets at the new place after the
    // move.
    if (!collider.isTrigger) WakeAround(*collider.object);
    collider.object->setWorldTransform(place);
    collider.object->setInterpolationWorldTransform(place);
    _bullet.updateSingleAabb(collider.object.get());
  }
  if (!collider.isTrigger) WakeAround(*collider.object);
}

void PhysicsWorld::DropObject(ColliderState& collider) {
  if (!collider.object) return;
  if (!collider.isTrigger) WakeAround(*collider.object);
  _bullet.removeCollisionObject(collider.object.get());
  collider.object.reset();
  _triggerCount -= collider.isTrigger;
}

// With sizes that the compiler knows, comparing takes a few instructions.
bool PhysicsWorld::Measures::AreAsSeen() const {
  // Any other size, none included, counts as changed, and ReadShapes then looks closer.
  if (now.size() == 24) return std::memcmp(now.data(), seen.data(), 24) == 0;
  return now.size() == 16 && std::memcmp(now.data(), seen.data(), 16) == 0;
}

void PhysicsWorld::ReadShapes() {
  for (std::size_t id = 0; id < _measures.size(); ++id) {
    if (_measures[id].AreAsSeen()) continue;
    ColliderState* collider = _colliders[id];
    // A change in the measures is enough by itself. Colliders without any have their fields
    // compared in full, and freed ids have no collider.
    if (collider && (!_measures[id].now.empty() || HasNewFields(*collider))) MarkStale(*collider);
  }
  Settle();
}

// Unlike ReadShapes this compares the fields of all colliders, so it also notices a new layer,
// friction or bounciness. Step pays for that, queries don't.
void PhysicsWorld::ReadFields() {
  for (ColliderState* collider : _colliders)
    if (collider && HasNewFields(*collider)) MarkStale(*collider);
  Settle();
}

// -------------------------------------------------------------------------------------------------------------- a step

void PhysicsWorld::Step(float seconds) {
  // Turns away zero, negative and NaN times.
  if (!(seconds > 0)) return;
  Transform::TellMoved();
  Settle();
  ReadFields();
  ++_step;
  const btVector3 gravity = ToBullet(Physics::Gravity);
  // Bodies take gravity from their settings, and sleeping ones would not notice a new one, so they
  // are read again and woken.
  if (gravity != _gravity) {
    _gravity = gravity;
    for (BodyState* body : _bodies) {
      body->ReadSettings(seconds, true);
      body->rigid.activate();
    }
  }
  for (BodyState* body : _bodies) body->Prepare(seconds);
  Settle();
  // With no substeps allowed, Bullet takes the whole time as a single step and doesn't
  // interpolate.
  _bullet.stepSimulation(seconds, 0);
  // The bodies have moved since Bullet worked out their boxes. FindBoxes catches up when a query
  // asks.
  _hasOldBoxes = true;
  _touchPoints.clear();
  CollectCollisions();

  // Showing a parent moves its children's transforms, so parents must publish first and children
  // then write their own place.
  SortBodies();
  for (BodyState* body : _bodies) body->Publish();
  Transform::TellMoved();  // what rides on them comes along
  Settle();
  // Triggers carried by bodies reach their new places in the Settle above, so they are collected
  // after it.
  CollectTriggers();
  PlanEvents();
  // Handlers read the length of this step from Time::Step; the frame's value comes back
  // afterwards.
  const float frameStep = std::exchange(Time::Step, seconds);
  TellEvents();
  Time::Step = frameStep;
}

void PhysicsWorld::FindBoxes() {
  // Clearing the flag makes this work happen once after a step, however many queries follow.
  if (!std::exchange(_hasOldBoxes, false)) return;
  for (BodyState* body : _bodies)
    if (body->rigid.isActive()) _bullet.updateSingleAabb(&body->rigid);
}

// Depth is the number of transforms above a body, so one below two parents gets 2. The order
// seldom needs changing, so it is checked before sorting, and bodies of equal depth keep theirs.
void PhysicsWorld::SortBodies() {
  for (BodyState* body : _bodies) {
    body->depth = 0;
    for (const Transform* at = body->owner.GetTransform().GetParent().Get(); at; at = at->GetParent().Get())
      ++body->depth;
  }
  const auto isAbove = [](const BodyState* a, const BodyState* b) { return a->depth < b->depth; };
  if (!std::is_sorted(_bodies.begin(), _bodies.end(), isAbove))
    std::stable_sort(_bodies.begin(), _bodies.end(), isAbove);
}

}  // namespace engine
