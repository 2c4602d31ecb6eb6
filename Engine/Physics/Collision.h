#pragma once

#include <span>

#include "Engine/Math/Vector.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"

namespace engine {

struct ContactPoint {
  Vector3 Point;   // in the world
  Vector3 Normal;  // from the other one towards the one that is told
};

// What a component hears of a collision: OnCollisionBegin, OnCollisionStay in each further step, OnCollisionEnd. Each
// pair of colliders has its own. Both sides are told, on the collider's object and on its body's, also where the
// component is disabled.
struct Collision {
  Ref<engine::Collider> Collider;        // the other one
  Ref<Rigidbody> Body;                   // its body; none if it stands alone
  Ref<SceneObject> Object;               // that of its body, else its own
  Ref<engine::Collider> Own;             // the one of the two that belongs to who is told
  std::span<const ContactPoint> Points;  // none at the end; copy what is to be kept
};

}  // namespace engine
