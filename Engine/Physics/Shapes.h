#pragma once

// The shapes of colliders: how the simulation sees them, and what rays, sweeps and overlaps ask of them.

#include <btBulletCollisionCommon.h>

#include <memory>

#include "Engine/Math/Geometry.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Rendering/Mesh.h"

namespace engine {

inline btVector3 ToBullet(const Vector3& v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(const Quaternion& q) {
  const Quaternion unit = q.Normalized();
  return {unit.x, unit.y, unit.z, unit.w};
}
inline Vector3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quaternion FromBullet(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }

constexpr float kThinnest = 0.001f;  // metres: nothing is flatter to the simulation

enum class ShapeKind { Nothing, Box, Sphere, Capsule, Hull, Mesh };

// A collider's shape as its fields and its object's scale make it.
struct ColliderShape {
  ShapeKind kind = ShapeKind::Nothing;  // shrunk to nothing, or a mesh without triangles
  Vector3 center;                       // as seen from its object, not scaled
  // Half the sides of a box; the radius of a sphere in x; of a capsule the radius in x, half the straight part in y; of
  // meshes the scale.
  Vector3 size;
  int axis = 1;  // that a capsule lies along
  const engine::Mesh* mesh = nullptr;
  unsigned version = 0;  // of the mesh

  bool operator==(const ColliderShape&) const = default;
};

// A mesh made ready for collisions, shared by all colliders that use it. Its tree is built only once it has been
// searched so often that this pays: a mesh that is rewritten each frame never gets one.
class CollisionMesh {
 public:
  explicit CollisionMesh(const engine::Mesh& mesh);
  static std::shared_ptr<CollisionMesh> Of(const engine::Mesh& mesh);

  bool HasTriangles() const { return !_indices.empty(); }
  const Bounds& GetBounds() const { return _bounds; }
  // Both as seen from the mesh, and both may hand out more than was asked for.
  void EachTriangleIn(const btVector3& min, const btVector3& max, btTriangleCallback& take);
  void EachTriangleAlong(const btVector3& from, const btVector3& to, btTriangleCallback& take);
  struct Hull {
    std::vector<btVector3> points;  // about the middle
    std::vector<btVector4> planes;  // its sides: outward normals, and how far out they lie
    btVector3 middle{0, 0, 0};      // its mass centre, as seen from the mesh
  };
  const Hull& GetHull();
  Vector2 GetUv(int triangle, const Vector3& point) const;  // as seen from the mesh

 private:
  btBvhTriangleMeshShape* AskForTree();
  void SearchAll(const btVector3& min, const btVector3& max, btTriangleCallback& take) const;

  Ref<engine::Mesh> _mesh;  // keeps it, so that another one can't take its place in memory
  unsigned _version;
  std::vector<Vector3> _vertices;
  std::vector<int> _indices;
  std::vector<Vector2> _uvs;
  Bounds _bounds;
  int _searches = 0;
  btTriangleIndexVertexArray _array;
  std::unique_ptr<btBvhTriangleMeshShape> _tree;
  std::unique_ptr<Hull> _hull;
};

// A shape made for the simulation, about its own middle.
struct SolidShape {
  ColliderShape shape;
  std::shared_ptr<CollisionMesh> mesh;
  std::unique_ptr<btCollisionShape> bullet;  // none if there is nothing of it
  btVector3 middle{0, 0, 0};                 // as seen from its object, not scaled

  SolidShape() = default;
  explicit SolidShape(const ColliderShape& shape);
  bool IsConvex() const { return bullet->isConvex(); }
  const btConvexShape& AsConvex() const { return static_cast<const btConvexShape&>(*bullet); }
  float GetVolume() const;
  float GetInnerRadius() const;  // half its least thickness
};

struct ShapeHit {
  float distance;
  btVector3 normal;  // in the world
  btVector3 point;
  int triangle = -1;
};

// All places are those of the shapes' middles. Directions have length 1.
bool RaycastShape(const SolidShape& shape, const btTransform& place, const btVector3& from, const btVector3& direction,
                  float length, ShapeHit& hit);
bool SweepShape(const btConvexShape& moving, const btTransform& from, const btVector3& direction, float length,
                const SolidShape& shape, const btTransform& place, ShapeHit& hit);
bool Overlap(const btConvexShape& a, const btTransform& placeA, const btCollisionShape& b, const btTransform& placeB);
btVector3 ClosestPointOf(const SolidShape& shape, const btTransform& place, const btVector3& point);
Bounds BoundsOf(const SolidShape& shape, const btTransform& place);

}  // namespace engine
