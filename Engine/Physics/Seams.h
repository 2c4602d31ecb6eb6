#pragma once

// Bullet meets each piece of a floor, and each triangle of a mesh, by itself. So a body that slides or rolls over a
// seam runs into the edge of the next piece and is thrown up, although that edge sticks out nowhere.

#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>

#include "Engine/Physics/PhysicsWorld.h"

namespace engine {

// One of the two that touch.
struct ContactSide {
  const ColliderState& collider;
  const btCollisionObjectWrapper& piece;  // its shape; of a mesh the one triangle
};

// Where a contact is on an edge beyond which the surface goes on, it becomes one with that surface.
void SmoothSeam(btManifoldPoint& contact, const ContactSide& a, const ContactSide& b);

}  // namespace engine
