#pragma once

#include <cstddef>
#include <span>

#include "Engine/Math/Geometry.h"
#include "Engine/Scene/Component.h"

namespace engine {

class Mesh;
class Rigidbody;
struct ColliderState;
struct ColliderShape;

// A shape that others run into, or a trigger that only tells who is in it. It belongs to the nearest body above it; one
// without a body stands still, and follows its transform when that is moved.
//
// Its fields may be written at any time. Queries see that at once, contacts feel it with the next step. Disabled
// colliders are met by nothing. Pieces that lie flush are one smooth surface to what slides or rolls over them.
//
// A trigger is entered by whatever overlaps it at the end of a step. Where neither has a body, one of them must have
// been moved, resized, or switched on over the other: what was merely built into each other doesn't meet.
class Collider : public Component {
 public:
  Collider();

  bool IsTrigger = false;
  float Friction = 0.6f;  // two that touch take the middle of theirs
  float Bounciness = 0;   // 0 to 1; of two that touch the greater counts

  Ref<Rigidbody> GetBody() const;                    // as the objects hang now; none for one that stands alone
  Bounds GetBounds() const;                          // in the world
  Vector3 ClosestPoint(const Vector3& point) const;  // on it or in it: a point inside is its own

  void OnEnabled() override;
  void OnDisabled() override;
  void OnMoved() override;
  COMPONENT(Collider, Component)

  // What it looks like to the simulation when its object has this scale in the world.
  virtual ColliderShape GetShape(const Vector3& scale) const = 0;
  // The fields that GetShape reads, as they lie in memory, so that a change is found quickly; none if there is more to
  // it.
  virtual std::span<const std::byte> GetMeasures() const { return {}; }
  // Takes on the shape of its object's mesh, if there is one. Box and mesh colliders do so when code adds them.
  virtual void FitToMesh() {}

 private:
  friend class PhysicsWorld;
  friend class Rigidbody;
  ColliderState* _state = nullptr;  // its part in the simulation, while it runs
  long long _madeInFrame;
};

class BoxCollider : public Collider {
 public:
  Vector3 Center;
  Vector3 Size{1, 1, 1};
  ColliderShape GetShape(const Vector3& scale) const override;
  std::span<const std::byte> GetMeasures() const override;
  void FitToMesh() override;
  COMPONENT(BoxCollider, Collider)
};

// Stays round when its object is stretched: the longest side counts.
class SphereCollider : public Collider {
 public:
  Vector3 Center;
  float Radius = 0.5f;
  ColliderShape GetShape(const Vector3& scale) const override;
  std::span<const std::byte> GetMeasures() const override;
  COMPONENT(SphereCollider, Collider)
};

enum class CapsuleAxis { X, Y, Z };

class CapsuleCollider : public Collider {
 public:
  Vector3 Center;
  float Radius = 0.5f;
  float Height = 2;  // with both round ends
  CapsuleAxis Axis = CapsuleAxis::Y;
  ColliderShape GetShape(const Vector3& scale) const override;
  std::span<const std::byte> GetMeasures() const override;
  COMPONENT(CapsuleCollider, Collider)
};

// A mesh as it is, hollow and seen from its front sides only; or, where Convex is on, its hull, which is solid.
// Triggers and bodies that aren't kinematic always take the hull. Rays tell the texture coordinates of the point they
// hit.
class MeshCollider : public Collider {
 public:
  Ref<engine::Mesh> Mesh;  // written by the author or taken from the object's mesh filter
  bool Convex = false;
  ColliderShape GetShape(const Vector3& scale) const override;
  void FitToMesh() override;
  void OnReset() override;
  COMPONENT(MeshCollider, Collider)
};

}  // namespace engine
