#pragma once

// The shapes of colliders: how the simulation sees them, and what rays, sweeps and overlaps ask of them.

#include <BulletCollision/CollisionShapes/btTriangleInfoMap.h>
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

// A mesh made ready for collisions, shared by all colliders that use it.
class CollisionMesh {
 public:
  explicit CollisionMesh(const engine::Mesh& mesh);
  static std::shared_ptr<CollisionMesh> Of(const engine::Mesh& mesh);

  btBvhTriangleMeshShape* GetTriangles();  // none without triangles
  // Lets things slide over the edges inside the surface. Asked for when something first touches it.
  void FindEdges();
  struct Hull {
    std::vector<btVector3> points;  // about the middle
    std::vector<btVector4> planes;  // its sides: outward normals, and how far out they lie
    btVector3 middle{0, 0, 0};      // its mass centre, as seen from the mesh
  };
  const Hull& GetHull();
  Vector2 GetUv(int triangle, const Vector3& point) const;  // as seen from the mesh

 private:
  Ref<engine::Mesh> _mesh;  // keeps it, so that another one can't take its place in memory
  unsigned _version;
  std::vector<Vector3> _vertices;
  std::vector<int> _indices;
  std::vector<Vector2> _uvs;
  btTriangleIndexVertexArray _array;
  std::unique_ptr<btBvhTriangleMeshShape> _triangles;
  std::unique_ptr<btTriangleInfoMap> _edges;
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
