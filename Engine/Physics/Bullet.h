#pragma once

// Bullet, with what games need of it otherwise: who meets whom, quick spins, smooth meshes.

#include <btBulletDynamicsCommon.h>

#include <utility>
#include <vector>

namespace engine {

// What one of Bullet's objects is, in its second user index. Its user pointer leads to its BodyState or ColliderState,
// that of a shape to its ColliderState, whose id is the shape's user index.
enum ObjectKind { kBody, kAlone, kTrigger };

// The first user index is an object's layer, or one of these.
constexpr int kMixedLayers = -1;  // each collider of the body is asked
constexpr int kMetByNothing = -2;

// How far away a contact is put that must not count.
constexpr float kOutOfReach = 1;  // metres

// Sees to layers, and leaves triggers to who asks for them.
class Dispatcher : public btCollisionDispatcher {
 public:
  explicit Dispatcher(btCollisionConfiguration* configuration);
  bool needsCollision(const btCollisionObject* a, const btCollisionObject* b) override;

  std::vector<std::pair<btCollisionObject*, btCollisionObject*>> NearTriggers;  // found by the last step

 private:
  static void Meet(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info);
};

// Colliders that stand without a body don't look for each other.
struct StandingFilter : btOverlapFilterCallback {
  bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
};

// Bullet turns nothing by more than 45 degrees in a step. Coins and wheels turn faster.
class DynamicsWorld : public btDiscreteDynamicsWorld {
 public:
  using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;

 private:
  void integrateTransforms(btScalar step) override;

  struct Spinner {
    btRigidBody* body;
    btQuaternion rotation;
  };
  std::vector<Spinner> _spinners;
};

}  // namespace engine
