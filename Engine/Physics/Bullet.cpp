#include "Engine/Physics/Bullet.h"

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>

#include <algorithm>

#include "Engine/Physics/PhysicsWorld.h"
#include "Engine/Scene/Layers.h"

namespace engine {

namespace {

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
  if (a->getUserIndex2() == kTrigger || b->getUserIndex2() == kTrigger) {
    static_cast<Dispatcher&>(dispatcher).NearTriggers.emplace_back(a, b);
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

bool StandingFilter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
  const auto stands = [](const btBroadphaseProxy* proxy) {
    return static_cast<btCollisionObject*>(proxy->m_clientObject)->getUserIndex2() == kAlone;
  };
  return !stands(a) || !stands(b);
}

void DynamicsWorld::integrateTransforms(btScalar step) {
  _spinners.clear();
  const float limit = Pi / 4 / step;
  for (int i = 0; i < m_nonStaticRigidBodies.size(); ++i) {
    btRigidBody* body = m_nonStaticRigidBodies[i];
    if (body->getAngularVelocity().length2() > limit * limit && body->isActive() && !body->isStaticOrKinematicObject())
      _spinners.push_back({body, body->getOrientation()});
  }
  btDiscreteDynamicsWorld::integrateTransforms(step);
  for (const Spinner& spinner : _spinners) {
    btRigidBody& body = *spinner.body;
    const btVector3& spin = body.getAngularVelocity();
    const btQuaternion turn(spin.normalized(), spin.length() * step);
    btTransform place = body.getWorldTransform();
    place.setRotation((turn * spinner.rotation).normalized());
    body.proceedToTransform(place);
  }
}

}  // namespace engine
