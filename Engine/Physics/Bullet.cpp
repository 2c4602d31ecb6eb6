/*
 * Puts the engine's own rules into Bullet through global callbacks, a near callback, an overlap
 * filter and a changed integration step. A pair of objects is filtered first as a whole, then
 * shape by shape where a body has colliders of several layers. Contacts on bodies with several
 * colliders get the two colliders' ids, which PhysicsWorld::CollectCollisions reads after the
 * step. Bodies that spin fast or are continuous have their new places worked out beforehand, and
 * these replace Bullet's own once it has moved everything.
 */
#include "Engine/Physics/Bullet.h"

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>

#include <algorithm>

#include "Engine/Physics/PhysicsWorld.h"
#include "Engine/Physics/Seams.h"
#include "Engine/Scene/Layers.h"

namespace engine {

namespace {

// Holds only for objects of kind kBody. The user pointer of the other kinds leads to a
// ColliderState, so the kind has to be checked before this cast.
BodyState& BodyOf(const btCollisionObject& object) { return *static_cast<BodyState*>(object.getUserPointer()); }

// A body that ran into what it carries would push itself away for ever.
bool IsRiding(const btCollisionObject& a, const btCollisionObject& b) {
  return a.getUserIndex2() == kBody && b.getUserIndex2() == kBody &&
         (BodyOf(a).RidesOn(BodyOf(b)) || BodyOf(b).RidesOn(BodyOf(a)));
}

bool MayCollide(const btCollisionObject& a, const btCollisionObject& b) {
  if (a.isStaticOrKinematicObject() && b.isStaticOrKinematicObject()) return false;
  const int layerA = a.getUserIndex(), layerB = b.getUserIndex();
  // kMetByNothing is asked before kMixedLayers and so wins over it. A body of mixed layers passes
  // here whatever it meets, and MayShapesCollide then decides for each pair of shapes.
  if (layerA == kMetByNothing || layerB == kMetByNothing || IsRiding(a, b)) return false;
  return layerA == kMixedLayers || layerB == kMixedLayers || Layers::Collide(layerA, layerB);
}

ColliderState* StateOf(const btCollisionShape* shape) { return static_cast<ColliderState*>(shape->getUserPointer()); }

bool MayShapesCollide(const btCollisionShape* a, const btCollisionShape* b) {
  const ColliderState* first = StateOf(a);
  const ColliderState* second = StateOf(b);
  return !first || !second || Layers::Collide(first->layer, second->layer);
}

// Called for contacts on what stands or is kinematic, and on bodies with several colliders: where Bullet keeps the
// child's index, it notes which collider it is.
bool NoteContact(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int, const btCollisionObjectWrapper* b,
                 int, int) {
  // A triangle of a mesh has no collider of its own, so the search climbs through the parents
  // until a shape carries one.
  const auto find = [](const btCollisionObjectWrapper* part) {
    while (!StateOf(part->getCollisionShape()) && part->m_parent) part = part->m_parent;
    return StateOf(part->getCollisionShape());
  };
  const ColliderState* first = find(a);
  const ColliderState* second = find(b);
  if (!first || !second) return false;
  SmoothSeam(point, {*first, *a}, {*second, *b});
  point.m_index0 = first->id;
  point.m_index1 = second->id;
  // The same rules as in MixFriction and MixBounciness, but with the values of the two colliders
  // instead of the whole bodies': 0.6 and 0.2 give a friction of 0.4. Change both places together.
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

// How far a body gets in a step: until a ball inside one of its colliders meets something.
btVector3 FreeWay(const BodyState& body, float step) {
  const btVector3 whole = body.rigid.getLinearVelocity() * step;
  btVector3 way = whole;
  float soonest = 1;  // part of the step
  for (const ColliderState* collider : body.colliders) {
    if (!collider->IsSolid()) continue;
    const float radius = collider->solid.GetInnerRadius();
    if (whole.length() < radius) continue;
    // The ball is smaller than the collider, so where it stops head-on the collider is already a
    // little inside. An inner radius of 0.5 gives a ball of 0.4 and an overlap of 0.1, which the
    // next step finds as a contact.
    const btSphereShape ball(radius * 0.8f);
    const btTransform from = collider->GetPlace();
    const btVector3 middle = from.getOrigin() + whole / 2, half = whole.absolute() / 2 + btVector3(1, 1, 1) * radius;
    body.world->EachNear(middle - half, middle + half, [&](const ColliderState& other) {
      if (other.body == &body || !other.IsSolid() || !Layers::Collide(collider->layer, other.layer)) return;
      if (other.body && (IsRiding(body.rigid, other.body->rigid) || !body.rigid.checkCollideWith(&other.body->rigid)))
        return;
      const bool isFree = other.body && !other.body->owner.IsKinematic;  // the others are where the step leaves them
      const btVector3 others = isFree ? other.body->rigid.getLinearVelocity() * step : btVector3(0, 0, 0);
      const float length = (whole - others).length();
      if (length < radius) return;
      const btVector3 direction = (whole - others) / length;
      ShapeHit hit;
      // Only the part of the way before the soonest hit so far is swept, so a later obstacle can't
      // replace an earlier one.
      if (!SweepShape(ball, from, direction, length * soonest, other.solid, other.GetPlace(), hit)) return;
      // Measures how deep the rest of the way would lead into the surface. With a radius of 0.5
      // and 1 left to go, a direction that is 0.05 towards the surface leads 0.05 deep, less than
      // the 0.1 needed to stop the body.
      if ((length - hit.distance) * -direction.dot(hit.normal) < radius * 0.2f) return;  // it only grazes
      soonest = hit.distance / length;
      // The sweep ran relative to the other body, so that body's own way is added back. With a way
      // of 3 against the other's 1 in the same direction, 2 are swept, and a hit at 1 gives 1 + 1
      // = 2.
      way = others + direction * hit.distance;
    });
  }
  return way;
}

// Bullet keeps these in globals, so they are set once while the program starts and hold for every
// world in it.
[[maybe_unused]] const bool isBulletSetUp = [] {
  gDeactivationTime = 0.5f;  // seconds at rest until a body falls asleep
  gContactAddedCallback = &NoteContact;
  gCompoundChildShapePairCallback = &MayShapesCollide;
  gCompoundCompoundChildShapePairCallback = &MayShapesCollide;
  gCalculateCombinedFrictionCallback = &MixFriction;
  gCalculateCombinedRestitutionCallback = &MixBounciness;
  return true;
}();

}  // namespace

Dispatcher::Dispatcher(btCollisionConfiguration* configuration) : btCollisionDispatcher(configuration) {
  setNearCallback(&Meet);
}

bool Dispatcher::needsCollision(const btCollisionObject* a, const btCollisionObject* b) {
  return btCollisionDispatcher::needsCollision(a, b) && MayCollide(*a, *b);
}

// Two objects are near each other. Triggers are looked at after the step, when all have their new places.
void Dispatcher::Meet(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
  btCollisionObject* a = static_cast<btCollisionObject*>(pair.m_pProxy0->m_clientObject);
  btCollisionObject* b = static_cast<btCollisionObject*>(pair.m_pProxy1->m_clientObject);
  if (a->getUserIndex2() == kTrigger || b->getUserIndex2() == kTrigger) return;
  if (!MayCollide(*a, *b)) {
    if (!pair.m_algorithm) return;
    // Destroying the algorithm also gives up the pair's contacts. The destructor has to run before
    // the memory goes back, and the null pointer lets a new algorithm be found if the two may meet
    // again.
    pair.m_algorithm->~btCollisionAlgorithm();  // until now they did
    dispatcher.freeCollisionAlgorithm(pair.m_algorithm);
    pair.m_algorithm = nullptr;
    return;
  }
  // The base is asked by name since MayCollide has just been answered. The algorithm is kept, and
  // with it the contacts, so sleeping bodies go on touching.
  if (!dispatcher.btCollisionDispatcher::needsCollision(a, b)) return;  // both sleep
  const btCollisionObjectWrapper first(nullptr, a->getCollisionShape(), a, a->getWorldTransform(), -1, -1);
  const btCollisionObjectWrapper second(nullptr, b->getCollisionShape(), b, b->getWorldTransform(), -1, -1);
  if (!pair.m_algorithm)
    pair.m_algorithm = dispatcher.findAlgorithm(&first, &second, nullptr, BT_CONTACT_POINT_ALGORITHMS);
  btManifoldResult result(&first, &second);
  if (pair.m_algorithm) pair.m_algorithm->processCollision(&first, &second, info, &result);
}

bool StandingFilter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
  const auto stands = [](const btBroadphaseProxy* proxy) {
    return static_cast<btCollisionObject*>(proxy->m_clientObject)->getUserIndex2() == kAlone;
  };
  // Triggers are of kind kTrigger, not kAlone, so their pairs with standing colliders remain for
  // CollectTriggers.
  return !stands(a) || !stands(b);
}

void DynamicsWorld::integrateTransforms(btScalar step) {
  _corrections.clear();
  // The speed at which a step turns a body by 45 degrees: with a step of 0.02 seconds, about 39.3
  // radians per second.
  const float limit = Pi / 4 / step;
  for (int i = 0; i < m_nonStaticRigidBodies.size(); ++i) {
    btRigidBody& body = *m_nonStaticRigidBodies[i];
    const btVector3& spin = body.getAngularVelocity();
    const bool isSpinning = spin.length2() > limit * limit, isContinuous = body.getUserIndex3() == kContinuous;
    if ((!isSpinning && !isContinuous) || !body.isActive() || body.isStaticOrKinematicObject()) continue;
    btTransform place;
    body.predictIntegratedTransform(step, place);
    if (isSpinning)
      place.setRotation((btQuaternion(spin.normalized(), spin.length() * step) * body.getOrientation()).normalized());
    if (isContinuous) place.setOrigin(body.getCenterOfMassPosition() + FreeWay(BodyOf(body), step));
    _corrections.push_back({&body, place});
  }
  // The places above are worked out before this call, while bodies still stand where the step
  // began, and applied after it, since it would overwrite them.
  btDiscreteDynamicsWorld::integrateTransforms(step);
  for (const auto& [body, place] : _corrections) body->proceedToTransform(place);
}

}  // namespace engine
