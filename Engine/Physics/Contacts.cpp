/*
 * Finds out which colliders touch in a step and tells their components when that begins, lasts and
 * ends. CollectCollisions reads Bullet's contacts and CollectTriggers tests overlaps; both mark
 * entries in _touches as seen in the current step. PlanEvents must follow them, since it takes
 * every touch not marked as ended, and writes a list of events with their points. TellEvents makes
 * the calls from that list, so game code never runs while the touches are being walked.
 */
#include <algorithm>

#include "Engine/Physics/ContactCalls.h"
#include "Engine/Physics/PhysicsWorld.h"
#include "Engine/Scene/Layers.h"

namespace engine {

// The size must be a power of two, as size - 1 serves as the mask. A slot holds an index into
// _touches, or -1 when free, and a taken slot sends the entry on to the next one.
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
  // The order of the two ids doesn't matter, and a trigger touch is kept apart from a collision of
  // the same pair. Ids 7 and 3 give 3 in the upper half and 7 * 2 = 14 in the lower, or 15 for a
  // trigger. Plan takes this apart again.
  const std::uint64_t key = static_cast<std::uint64_t>(low) << 32 | static_cast<unsigned>(high) << 1 | isTrigger;
  // A hint of -1 becomes a huge number and fails the first test. One left over from before entries
  // were moved fails on the key, so hints never need to be reset.
  if (static_cast<std::size_t>(hint) < _touches.size() && _touches[hint].key == key) return &_touches[hint];
  // Keeps at least half of the slots free, so the search below always ends at one. An empty table
  // starts with 64 slots, and the 32nd touch in it makes the next search double it to 128.
  if (_touches.size() * 2 >= _touchTable.size()) Rehash(std::max<std::size_t>(64, _touchTable.size() * 2));
  const std::size_t mask = _touchTable.size() - 1;
  std::size_t slot = key * 0x9e3779b97f4a7c15u >> 32 & mask;
  while (_touchTable[slot] >= 0 && _touches[_touchTable[slot]].key != key) slot = (slot + 1) & mask;
  if (_touchTable[slot] < 0) {
    if (!mayBegin) return nullptr;
    _touchTable[slot] = static_cast<int>(_touches.size());
    // It begins in this step but isn't marked as seen yet; the caller does that.
    _touches.push_back({key, _step, _step - 1, -1});
  }
  hint = _touchTable[slot];
  // The pointer leads into _touches and holds only until another touch is added.
  return &_touches[hint];
}

// What the components on a collider's object, and on its body's, want to hear.
unsigned PhysicsWorld::HooksOf(int id) {
  if (!_colliders[id]) return 0;
  ColliderState& collider = *_colliders[id];
  // Gathered once per collider and step, since one collider may have many contacts.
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
  // Asked anew in each step, while the list of types is built only once. Holes are taken off
  // because a type whose instances are all gone may still have slots.
  return std::any_of(types.begin(), types.end(),
                     [](const Type* type) { return static_cast<int>(type->instances.size()) > type->holes; });
}
}  // namespace

void PhysicsWorld::CollectCollisions() {
  _isStayHeard = IsStayHeard();
  const int count = _dispatcher.getNumManifolds();
  btPersistentManifold** manifolds = _dispatcher.getInternalManifoldPointer();
  // The collider's id stands with its shape; where a body has several, with the contact.
  const auto idOf = [](const btCollisionObject* object, int noted) {
    const btCollisionShape* shape = object->getCollisionShape();
    return shape->isCompound() ? noted : shape->getUserIndex();
  };
  for (int i = 0; i < count; ++i) {
    btPersistentManifold& manifold = *manifolds[i];
    const int points = manifold.getNumContacts();
    if (points == 0) continue;
    // All points of a manifold belong to the same two colliders, so the first one speaks for the
    // rest.
    const int a = idOf(manifold.getBody0(), manifold.getContactPoint(0).m_index0);
    const int b = idOf(manifold.getBody1(), manifold.getContactPoint(0).m_index1);
    if (a < 0 || b < 0) continue;
    // Bullet knows some contacts before they happen. One that has begun lasts until they part.
    bool isTouching = false;
    for (int j = 0; j < points && !isTouching; ++j) {
      const btManifoldPoint& point = manifold.getContactPoint(j);
      isTouching = point.getDistance() <= 0 || point.getAppliedImpulse() > 0;
    }
    // A touch that exists is found even if the points are apart just now; only a new one needs a
    // real contact. The manifold keeps the hint, so a lasting contact is found again without
    // searching the table.
    Touch* touch = Find(a, b, false, isTouching, manifold.m_companionIdA);  // unused by Bullet
    if (!touch) continue;
    // Marked before asking whether anyone listens, or a contact nobody hears of would end and
    // begin anew in each step.
    touch->seen = _step;
    const bool isNew = touch->since == _step;
    if (!isNew && !_isStayHeard) continue;
    if (!((HooksOf(a) | HooksOf(b)) & (isNew ? kContactHook : kContactStayHook))) continue;
    for (int j = 0; j < points; ++j) {
      const btManifoldPoint& point = manifold.getContactPoint(j);
      const Vector3 normal = FromBullet(point.m_normalWorldOnB);  // kept towards the one with the lower id
      // Points of a pair form a chain through their indices, newest first, so several manifolds of
      // the same two colliders end up in one. After points 5 and 6, firstPoint is 6, which leads
      // to 5 and then to -1.
      _touchPoints.push_back({{FromBullet(point.getPositionWorldOnB()), a < b ? normal : -normal}, touch->firstPoint});
      touch->firstPoint = static_cast<int>(_touchPoints.size()) - 1;
    }
  }
}

// Among the pairs that are near each other now that all have their new places.
void PhysicsWorld::CollectTriggers() {
  if (_triggerCount == 0) return;
  FindBoxes();
  const btBroadphasePairArray& pairs = _broadphase.getOverlappingPairCache()->getOverlappingPairArray();
  for (int i = 0; i < pairs.size(); ++i) {
    const btBroadphaseProxy &first = *pairs[i].m_pProxy0, &second = *pairs[i].m_pProxy1;
    // The cache may still hold pairs whose boxes have come apart, so the boxes are compared again
    // before the costly test.
    if (!TestAabbAgainstAabb2(first.m_aabbMin, first.m_aabbMax, second.m_aabbMin, second.m_aabbMax)) continue;
    const btCollisionObject& a = *static_cast<btCollisionObject*>(first.m_clientObject);
    const btCollisionObject& b = *static_cast<btCollisionObject*>(second.m_clientObject);
    if (a.getUserIndex2() != kTrigger && b.getUserIndex2() != kTrigger) continue;
    EachCollider(a,
                 [&](ColliderState& one) { EachCollider(b, [&](ColliderState& other) { CheckTrigger(one, other); }); });
  }
}

namespace {
// Without bodies, what was merely built into each other doesn't meet: a level's ground is no visitor of its triggers.
bool MayVisit(const ColliderState& a, const ColliderState& b) {
  // Colliders of one and the same body never visit each other; any other pair with a body may.
  if (a.body || b.body) return a.body != b.body;
  // Of two without bodies, the one that came later must have been switched on; if it was built in,
  // they only meet once either is a mover.
  return a.isMover || b.isMover || (a.since != b.since && (a.since > b.since ? a : b).isSwitchedOn);
}
}  // namespace

void PhysicsWorld::CheckTrigger(ColliderState& a, ColliderState& b) {
  if (!MayVisit(a, b)) return;
  if (!Layers::Collide(a.layer, b.layer) || !a.IsMet() || !b.IsMet()) return;
  const ColliderState& trigger = a.isTrigger ? a : b;
  const ColliderState& other = a.isTrigger ? b : a;
  if (!Overlap(trigger.solid.AsConvex(), trigger.GetPlace(), *other.solid.bullet, other.GetPlace())) return;
  int hint = -1;
  // May begin a touch, so Find doesn't return null here. There is no manifold to keep a hint for
  // triggers.
  Find(a.id, b.id, true, true, hint)->seen = _step;
}

void PhysicsWorld::Plan(const Touch& touch, EventKind kind) {
  const int idA = static_cast<int>(touch.key >> 32), idB = static_cast<int>((touch.key & 0xffffffff) >> 1);
  ColliderState* a = _colliders[idA];
  ColliderState* b = _colliders[idB];
  if (!a || !b) return;  // nobody hears of what was disabled or destroyed
  if (!((HooksOf(idA) | HooksOf(idB)) & (kind == EventKind::Stay ? kContactStayHook : kContactHook))) return;
  // The lower id comes first, and the normals were kept towards it. TellBothSides tells this side
  // first and then turns them round for the other.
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
      // Moves the touches that last to the front, in place: kept never runs ahead of the one being
      // read.
      _touches[kept++] = touch;
    } else {
      Plan(touch, EventKind::End);
    }
  }
  if (kept < _touches.size()) {
    _touches.resize(kept);
    // The entries have moved, so the indices in the table no longer fit.
    Rehash(_touchTable.size());
  }
  // The ends were planned in the loop above, so they are told before anything that begins, and
  // what lasts comes last.
  for (const Touch& touch : _touches)
    if (touch.since == _step) Plan(touch, EventKind::Begin);
  if (_isStayHeard) {
    for (const Touch& touch : _touches)
      if (touch.since != _step) Plan(touch, EventKind::Stay);
  }
  for (Touch& touch : _touches) touch.firstPoint = -1;
  // Ids of colliders that left are given out again only now, when the touches naming them are
  // gone. Any sooner, an old touch could pass for one of the new owner.
  _freeIds.insert(_freeIds.end(), _leftIds.begin(), _leftIds.end());
  _leftIds.clear();
}

// From a list, so that those who are called may change whatever they like.
void PhysicsWorld::TellEvents() {
  if (_events.empty()) return;
  // Both lists are taken out of the world first, so events planned during a call go into fresh
  // ones and can't upset this loop.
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
  // Swapped back only if no call has left new events there, which would be lost otherwise.
  if (_events.empty()) _events.swap(events);  // their memory is used again
  if (_points.empty()) _points.swap(points);
}

}  // namespace engine
