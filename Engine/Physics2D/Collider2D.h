#pragma once

#include <span>
#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Physics2D/Rigidbody2D.h"
#include "Engine/Scene/Component.h"

namespace engine {

struct Collider2DState;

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
  COMPONENT(Collider2D, Component)

  // Its corners as seen from its object; or one point, for a circle, and the radius.
  virtual void GetOutline(std::vector<Vector2>& points, float& radius) const = 0;

 private:
  friend class World2D;
  Collider2DState* _state = nullptr;  // its part in the simulation, while it runs
};

class BoxCollider2D : public Collider2D {
 public:
  Vector2 Offset;
  Vector2 Size{1, 1};
  void GetOutline(std::vector<Vector2>& points, float& radius) const override;
  COMPONENT(BoxCollider2D, Collider2D)
};

class CircleCollider2D : public Collider2D {
 public:
  Vector2 Offset;
  float Radius = 0.5f;
  void GetOutline(std::vector<Vector2>& points, float& radius) const override;
  COMPONENT(CircleCollider2D, Collider2D)
};

// The area inside its path, which may be bent inwards and run either way round, but must not cross itself.
class PolygonCollider2D : public Collider2D {
 public:
  Vector2 Offset;
  std::vector<Vector2> Path{{0, 1}, {-1, 0}, {0, -1}, {1, 0}};  // as seen from its object; may be replaced
  void GetOutline(std::vector<Vector2>& points, float& radius) const override;
  COMPONENT(PolygonCollider2D, Collider2D)
};

struct ContactPoint2D {
  Vector2 Point;   // in the world
  Vector2 Normal;  // from the other one towards the one that is told
};

// What a component hears of a collision, by OnCollisionBegin2D and the others.
struct Collision2D {
  Ref<Collider2D> Collider;                // the other one
  Ref<Rigidbody2D> Body;                   // its body; none if it stands alone
  Ref<SceneObject> Object;                 // that of its body, else its own
  Ref<Collider2D> Own;                     // the one of the two that belongs to who is told
  std::span<const ContactPoint2D> Points;  // none at the end; copy what is to be kept
};

}  // namespace engine
