#pragma once

// Bullet, with what games need of it otherwise: who meets whom, quick spins, fast bodies.

#include <btBulletDynamicsCommon.h>

#include <vector>

namespace engine {

// What one of Bullet's objects is, in its second user index. Its user pointer leads to its BodyState or ColliderState,
// that of a shape to its ColliderState, whose id is the shape's user index.
enum ObjectKind { kBody, kAlone, kTrigger };

// The first user index is an object's layer, or one of these.
constexpr int kMixedLayers = -1;  // each collider of the body is asked
constexpr int kMetByNothing = -2;

// The third user index of a body that passes through nothing.
constexpr int kContinuous = 1;

// Sees to layers, and leaves triggers to who asks for them.
class Dispatcher : public btCollisionDispatcher {
 public:
  explicit Dispatcher(btCollisionConfiguration* configuration);
  bool needsCollision(const btCollisionObject* a, const btCollisionObject* b) override;

 private:
  static void Meet(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info);
};

// Colliders that stand without a body don't look for each other.
struct StandingFilter : btOverlapFilterCallback {
  bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
};

// Bullet turns nothing by more than 45 degrees in a step. Coins and wheels turn faster.
// And it brakes a fast body ahead of what is in its way, which takes the force out of the bounce. Here it is stopped
// just inside, at its full speed, and the next step finds an ordinary contact.
class DynamicsWorld : public btDiscreteDynamicsWorld {
 public:
  using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;

 private:
  void integrateTransforms(btScalar step) override;

  struct Correction {
    btRigidBody* body;
    btTransform place;
  };
  std::vector<Correction> _corrections;
};

}  // namespace engine
