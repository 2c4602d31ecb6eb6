#pragma once

#include <span>
#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Physics2D/Rigidbody2D.h"
#include "Engine/Scene/Component.h"

class b2Body;
class b2Shape;

namespace engine {

// A shape in the plane of x and y. It belongs to the nearest 2D body above it; one without a body stands still, and
// follows its transform when that is moved. Its fields may be written at any time and count from the next step on.
class Collider2D : public Component {
 public:
  bool IsTrigger = false;
  float Friction = 0.4f;
  float Bounciness = 0;

  Ref<Rigidbody2D> GetBody() const;  // none for one that stands alone

  void OnEnabled() override;
  void OnDisabled() override;
  void OnMoved() override;
  COMPONENT(Collider2D, Component)

 private:
  friend class Physics2DWorld;
  b2Body* _body = nullptr;
};

class BoxCollider2D : public Collider2D {
 public:
  Vector2 Offset;
  Vector2 Size{1, 1};
  COMPONENT(BoxCollider2D, Collider2D)
};

class CircleCollider2D : public Collider2D {
 public:
  Vector2 Offset;
  float Radius = 0.5f;
  COMPONENT(CircleCollider2D, Collider2D)
};

// The area inside its path, which may be bent inwards and run either way round, but must not cross itself.
class PolygonCollider2D : public Collider2D {
 public:
  Vector2 Offset;
  std::vector<Vector2> Path{{0, 1}, {-1, 0}, {0, -1}, {1, 0}};  // as seen from its object; may be replaced
  COMPONENT(PolygonCollider2D, Collider2D)
};

// What a component hears of a collision, by OnCollisionBegin2D and the others.
struct Collision2D {
  struct ContactPoint {
    Vector2 Point;   // in the world
    Vector2 Normal;  // from the other one towards the one that is told
  };
  Ref<Collider2D> Collider;              // the other one
  Ref<Rigidbody2D> Body;                 // its body; none if it stands alone
  Ref<SceneObject> Object;               // that of its body, else its own
  Ref<Collider2D> Own;                   // the one of the two that belongs to who is told
  std::span<const ContactPoint> Points;  // none at the end
};

}  // namespace engine
