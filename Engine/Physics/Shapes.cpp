/*
 * Builds Bullet shapes from collider descriptions and answers questions about them: rays, sweeps,
 * overlaps, closest points and bounds. A SolidShape is made first; the queries then take it with a
 * place whose origin is the shape's own zero point, and work in that local space where it is
 * simpler. Rays are solved by formula for boxes, spheres, capsules and hulls and triangle by
 * triangle for meshes, while sweeps and overlaps go to Bullet. The triangles of a mesh are held in
 * a CollisionMesh at the mesh's own size and shared between colliders, so the scale is put on
 * afterwards, by MeshSurface or by dividing the query. A CollisionMesh makes its hull and its tree
 * when they are first needed and keeps them.
 */
#include "Engine/Physics/Shapes.h"

#include <BulletCollision/CollisionShapes/btShapeHull.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <LinearMath/btConvexHullComputer.h>

#include <algorithm>
#include <optional>

namespace engine {
namespace {

constexpr float kMeshSkin = 0.01f;    // metres above a mesh where things come to rest: without, they lose touch
constexpr float kTouch = 0.0001f;     // metres that shapes must reach into each other to overlap
constexpr int kMostHullPoints = 64;   // more make no difference that a player could see
constexpr int kSearchesForTree = 64;  // through all triangles take about as long as building their tree

// Undoes a scale, so no component of b may be zero. For a normal it is also the right way forward:
// scaled by (2, 1, 1), a slope with normal (1, 1, 0) gets one along (0.5, 1, 0).
btVector3 Divide(const btVector3& a, const btVector3& b) { return {a.x() / b.x(), a.y() / b.y(), a.z() / b.z()}; }

// Where a line runs inside an upright box.
bool ClipToBox(const btVector3& from, const btVector3& direction, const btVector3& min, const btVector3& max,
               float& enter, float& leave, int* side = nullptr) {
  // Each axis narrows the range that the caller put into enter and leave, so their starting values
  // matter: minus to plus infinity asks about the whole line, 0 to length about a stretch of it.
  // From x = -3 along +x, a box from -1 to 1 gives enter 2 and leave 4.
  for (int axis = 0; axis < 3; ++axis) {
    // A line that runs along the two planes of this axis never crosses them, and dividing would
    // blow up. It is either between them all the way or misses the box.
    if (std::abs(direction[axis]) < 1e-9f) {
      if (from[axis] < min[axis] || from[axis] > max[axis]) return false;
      continue;
    }
    float near = (min[axis] - from[axis]) / direction[axis];
    float far = (max[axis] - from[axis]) / direction[axis];
    if (near > far) std::swap(near, far);
    // The last of the entries is where the line is inside all pairs of planes, so that axis is the
    // side it comes in through. Where no entry beats the caller's starting value, side stays
    // untouched.
    if (near > enter) {
      enter = near;
      if (side) *side = axis;
    }
    leave = std::min(leave, far);
    if (enter > leave) return false;
  }
  return true;
}

// Needs a direction of length 1, and from relative to the middle of the sphere. From (-5, 0, 0)
// along +x with radius 1: ahead is 5, outside 24, root 1, so the distance is 4. A start inside the
// sphere, or a sphere that lies behind, counts as no hit.
bool RaycastSphere(const btVector3& from, const btVector3& direction, float radius, float& distance) {
  const float ahead = -from.dot(direction);
  const float outside = from.length2() - radius * radius;
  const float root = ahead * ahead - outside;
  if (outside < 0 || ahead < 0 || root < 0) return false;
  distance = ahead - std::sqrt(root);
  return true;
}

// Middles of the round ends.
btVector3 HalfLineOf(const ColliderShape& shape) {
  btVector3 half(0, 0, 0);
  half[shape.axis] = shape.size.y;
  return half;
}

// Tries the side as an endless cylinder and both ends as whole spheres, and keeps the nearest.
// Parts of the spheres that lie within the cylinder do no harm, as a line from outside meets the
// side before them.
bool RaycastCapsule(const ColliderShape& shape, const btVector3& from, const btVector3& direction, ShapeHit& hit) {
  const float radius = shape.size.x, half = shape.size.y;
  const btVector3 middle = HalfLineOf(shape);
  const auto nearestOnLine = [&](const btVector3& point) {
    btVector3 nearest(0, 0, 0);
    nearest[shape.axis] = Clamp(point[shape.axis], -half, half);
    return nearest;
  };
  // A start inside is no hit, as with the other solid shapes. It has to be ruled out here, because
  // from inside one end the line could still enter the sphere of the other.
  if ((from - nearestOnLine(from)).length2() < radius * radius) return false;
  bool isHit = false;
  hit.distance = Infinity;
  const auto take = [&](float distance) {
    if (distance < 0 || distance >= hit.distance) return;
    isHit = true;
    hit.distance = distance;
    const btVector3 point = from + direction * distance;
    // The normal points away from the nearest point of the middle line, which holds for the side
    // and the round ends alike.
    hit.normal = (point - nearestOnLine(point)).safeNormalize();
  };
  // Without the part along the axis, the side is a circle and the hit a quadratic equation. This
  // shortened direction no longer has length 1, hence the division by a.
  btVector3 across = direction, start = from;
  across[shape.axis] = start[shape.axis] = 0;
  const float a = across.length2(), b = start.dot(across), c = start.length2() - radius * radius;
  // a is close to 0 when the line runs along the axis; then only the ends can be hit.
  if (const float root = b * b - a * c; a > 1e-12f && root >= 0) {
    const float distance = (-b - std::sqrt(root)) / a;
    // Beyond the ends the endless cylinder is not part of the capsule.
    if (std::abs(from[shape.axis] + direction[shape.axis] * distance) <= half) take(distance);
  }
  for (const btVector3& end : {middle, -middle})
    if (float distance; RaycastSphere(from - end, direction, radius, distance)) take(distance);
  return isHit;
}

// Bullet takes the returned fraction as the new limit and reports only triangles nearer than that,
// so the last one reported is the nearest.
struct NearestTriangle : btTriangleRaycastCallback {
  using btTriangleRaycastCallback::btTriangleRaycastCallback;
  btVector3 normal;
  // Still -1 after the search means that nothing was hit.
  int triangle = -1;
  btScalar reportHit(const btVector3& hitNormal, btScalar fraction, int, int index) override {
    normal = hitNormal;
    triangle = index;
    return fraction;
  }
};

struct NearestSweep : btCollisionWorld::ConvexResultCallback {
  btVector3 normal, point;
  btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool isNormalInWorld) override {
    normal = result.m_hitNormalLocal;
    point = result.m_hitPointLocal;
    // Bullet compares later hits with m_closestHitFraction, so it has to shrink here; hasHit()
    // reads it too.
    return m_closestHitFraction = result.m_hitFraction;
  }
};

struct TriangleOverlap : btTriangleCallback {
  const btConvexShape& shape;
  const btTransform& place;
  const btTransform& trianglesPlace;
  bool isHit = false;
  TriangleOverlap(const btConvexShape& shape, const btTransform& place, const btTransform& trianglesPlace)
      : shape(shape), place(place), trianglesPlace(trianglesPlace) {}
  void processTriangle(btVector3* corners, int, int) override {
    // The search through the triangles can't be broken off from here, so after a hit the rest are
    // only skipped.
    if (isHit) return;
    btTriangleShape triangle(corners[0], corners[1], corners[2]);
    // A Bullet triangle starts out with a margin, which would report shapes that are merely near
    // the surface.
    triangle.setMargin(0);
    isHit = Overlap(shape, place, triangle, trianglesPlace);
  }
};

btVector3 ClosestOnTriangle(const btVector3& point, const btVector3& a, const btVector3& b, const btVector3& c) {
  const auto onLine = [&](const btVector3& from, const btVector3& to) {
    const btVector3 way = to - from;
    const float length = way.length2();
    // A side without length, as in a triangle with two equal corners, gives its start instead of a
    // division by zero.
    return from + way * (length > 0 ? Clamp01((point - from).dot(way) / length) : 0);
  };
  const btVector3 normal = (b - a).cross(c - a);
  if (normal.length2() > 0) {
    // Drops the point onto the plane of the triangle. The normal isn't of length 1, so dividing by
    // its squared length makes up for both uses of it. With corners (0, 0, 0), (1, 0, 0), (0, 1,
    // 0), the point (0.25, 0.25, 2) lands on (0.25, 0.25, 0), which is inside and so the answer.
    const btVector3 flat = point - normal * ((point - a).dot(normal) / normal.length2());
    const auto isInside = [&](const btVector3& from, const btVector3& to) {
      return (to - from).cross(flat - from).dot(normal) >= 0;
    };
    if (isInside(a, b) && isInside(b, c) && isInside(c, a)) return flat;
  }
  // Outside all three sides, or with a triangle that has no area, the nearest point lies on a side
  // or corner.
  btVector3 nearest = onLine(a, b);
  for (const btVector3& other : {onLine(b, c), onLine(c, a)})
    if (other.distance2(point) < nearest.distance2(point)) nearest = other;
  return nearest;
}

// The triangles of a mesh at a scale.
class MeshSurface : public btConcaveShape {
 public:
  MeshSurface(CollisionMesh& mesh, const btVector3& scale) : _mesh(mesh), _scale(scale) {
    m_shapeType = FAST_CONCAVE_MESH_PROXYTYPE;  // Bullet takes the "custom" type for a distance field
    setMargin(kMeshSkin);
  }

  // The box comes in scaled and the triangles are stored unscaled, so the box is divided by the
  // scale and each triangle found is multiplied by it on the way out.
  void processAllTriangles(btTriangleCallback* take, const btVector3& min, const btVector3& max) const override {
    struct Scaler : btTriangleCallback {
      btTriangleCallback* take;
      btVector3 scale;
      void processTriangle(btVector3* corners, int part, int index) override {
        btVector3 scaled[] = {corners[0] * scale, corners[1] * scale, corners[2] * scale};
        take->processTriangle(scaled, part, index);
      }
    } scaler;
    scaler.take = take;
    scaler.scale = _scale;
    // A negative scale would swap min and max, so the box goes over as middle and half size. With
    // a scale of -2, the range 2 to 4 has middle -1.5 and half 0.5, which gives -2 to -1.
    const btVector3 middle = Divide((min + max) / 2, _scale), half = Divide((max - min) / 2, _scale).absolute();
    _mesh.EachTriangleIn(middle - half, middle + half, scaler);
  }
  void getAabb(const btTransform& place, btVector3& min, btVector3& max) const override {
    const btVector3 middle = place * (ToBullet(_mesh.GetBounds().Center) * _scale);
    // The absolute matrix gives how far the turned box reaches along each world axis, whatever the
    // signs of its corners.
    const btVector3 half = place.getBasis().absolute() * (ToBullet(_mesh.GetBounds().Extents) * _scale).absolute();
    min = middle - half;
    max = middle + half;
  }
  void setLocalScaling(const btVector3& scale) override { _scale = scale; }
  const btVector3& getLocalScaling() const override { return _scale; }
  // Bullet takes zero inertia for a body that no torque can turn.
  void calculateLocalInertia(btScalar, btVector3& inertia) const override { inertia.setZero(); }
  const char* getName() const override { return "MeshSurface"; }

 private:
  // Only a reference: the SolidShape that makes this surface holds the mesh as well and keeps it
  // alive.
  CollisionMesh& _mesh;
  btVector3 _scale;
};

}  // namespace

// -------------------------------------------------------------------------------------------------------------- meshes

CollisionMesh::CollisionMesh(const engine::Mesh& mesh)
    : _mesh(const_cast<engine::Mesh*>(&mesh)),
      _version(mesh.GetVersion()),
      _vertices(mesh.GetVertices()),
      _uvs(mesh.GetUvs()),
      _bounds(mesh.GetBounds()) {
  // All parts go into one list, so triangle numbers run on across them: after a part of 10
  // triangles, the first of the next is number 10. Hits report these numbers and GetUv expects
  // them.
  for (int part = 0; part < mesh.GetSubmeshCount(); ++part)
    _indices.insert(_indices.end(), mesh.GetTriangles(part).begin(), mesh.GetTriangles(part).end());
}

std::shared_ptr<CollisionMesh> CollisionMesh::Of(const engine::Mesh& mesh) {
  // The list lives on the heap and is never destroyed, so it can still be used while other statics
  // are torn down at exit. It holds weak pointers, so a shape lasts only as long as someone uses
  // it.
  static std::vector<std::weak_ptr<CollisionMesh>>& known = *new std::vector<std::weak_ptr<CollisionMesh>>;
  std::erase_if(known, [](const std::weak_ptr<CollisionMesh>& shape) { return shape.expired(); });
  for (const std::weak_ptr<CollisionMesh>& entry : known)
    if (const std::shared_ptr<CollisionMesh> shape = entry.lock();
        shape && shape->_mesh == &mesh && shape->_version == mesh.GetVersion())
      return shape;
  // A mesh whose version has changed gets a new shape, while colliders that hold the old one keep
  // it as it was.
  const auto shape = std::make_shared<CollisionMesh>(mesh);
  known.push_back(shape);
  return shape;
}

btBvhTriangleMeshShape* CollisionMesh::AskForTree() {
  // The first 64 searches go through all triangles, the 65th builds the tree. Searches by all
  // colliders that share this mesh count together.
  if (!_tree && ++_searches > kSearchesForTree) {
    btIndexedMesh part;
    part.m_numTriangles = static_cast<int>(_indices.size() / 3);
    // Bullet keeps these pointers and copies nothing, so _indices and _vertices must not change or
    // move once the tree exists.
    part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(_indices.data());
    part.m_triangleIndexStride = 3 * sizeof(int);
    part.m_numVertices = static_cast<int>(_vertices.size());
    part.m_vertexBase = reinterpret_cast<const unsigned char*>(_vertices.data());
    part.m_vertexStride = sizeof(Vector3);
    part.m_vertexType = PHY_FLOAT;
    _array.addIndexedMesh(part);
    _tree = std::make_unique<btBvhTriangleMeshShape>(&_array, true);
  }
  return _tree.get();
}

// Passes on each triangle whose own box touches the given one. It may still miss that box, so the
// callback has to do the exact test.
void CollisionMesh::SearchAll(const btVector3& min, const btVector3& max, btTriangleCallback& take) const {
  for (std::size_t i = 0; i + 2 < _indices.size(); i += 3) {
    const Vector3 &a = _vertices[_indices[i]], &b = _vertices[_indices[i + 1]], &c = _vertices[_indices[i + 2]];
    const auto isApart = [](float a, float b, float c, float min, float max) {
      return std::min({a, b, c}) > max || std::max({a, b, c}) < min;
    };
    if (isApart(a.x, b.x, c.x, min.x(), max.x()) || isApart(a.z, b.z, c.z, min.z(), max.z()) ||
        isApart(a.y, b.y, c.y, min.y(), max.y()))
      continue;
    btVector3 corners[] = {ToBullet(a), ToBullet(b), ToBullet(c)};
    // Counts triangles the same way as the tree does, so a hit has the same number whichever of
    // the two found it.
    take.processTriangle(corners, 0, static_cast<int>(i / 3));
  }
}

void CollisionMesh::EachTriangleIn(const btVector3& min, const btVector3& max, btTriangleCallback& take) {
  if (btBvhTriangleMeshShape* tree = AskForTree()) return tree->processAllTriangles(&take, min, max);
  SearchAll(min, max, take);
}

void CollisionMesh::EachTriangleAlong(const btVector3& from, const btVector3& to, btTriangleCallback& take) {
  if (btBvhTriangleMeshShape* tree = AskForTree()) return tree->performRaycast(&take, from, to);
  // Without the tree, the box around the line picks the candidates; the callback finds out which
  // of them the line really hits.
  btVector3 min = from, max = from;
  min.setMin(to);
  max.setMax(to);
  SearchAll(min, max, take);
}

const CollisionMesh::Hull& CollisionMesh::GetHull() {
  if (_hull) return *_hull;
  _hull = std::make_unique<Hull>();
  if (_vertices.empty()) return *_hull;
  btConvexHullComputer computer;
  computer.compute(&_vertices[0].x, sizeof(Vector3), static_cast<int>(_vertices.size()), 0, 0);
  // The average of the corners lies within the hull, which the pyramids and the directions of the
  // normals below rely on.
  btVector3 inside(0, 0, 0);
  for (int i = 0; i < computer.vertices.size(); ++i)
    inside += computer.vertices[i] / btScalar(computer.vertices.size());

  // The mass centre is that of the pyramids from a point inside to each of its faces.
  btVector3 middle(0, 0, 0);
  float volume = 0;
  for (int i = 0; i < computer.faces.size(); ++i) {
    const btConvexHullComputer::Edge* first = &computer.edges[computer.faces[i]];
    const btVector3 corner = computer.vertices[first->getSourceVertex()] - inside;
    btVector3 normal(0, 0, 0);
    for (const btConvexHullComputer::Edge* edge = first->getNextEdgeOfFace(); edge != first;
         edge = edge->getNextEdgeOfFace()) {
      const btVector3 a = computer.vertices[edge->getSourceVertex()] - inside;
      const btVector3 b = computer.vertices[edge->getTargetVertex()] - inside;
      // Adding up the triangles of a face weights them by area, so slivers hardly disturb the
      // normal.
      normal += (a - corner).cross(b - corner);
      // This is six times the volume of the pyramid. The factor is in both sums and cancels in
      // middle / volume. The centre of such a pyramid is a quarter of the sum of its corners, as
      // its tip is at zero.
      const float part = std::abs(corner.dot(a.cross(b)));
      volume += part;
      middle += (corner + a + b) * (part / 4);
    }
    if (normal.length2() < 1e-20f) continue;
    normal.normalize();
    // Turned outwards, so that for points of the hull the dot product with the normal is at most
    // w.
    if (normal.dot(corner) < 0) normal = -normal;
    btVector4 plane(normal.x(), normal.y(), normal.z(), 0);
    plane.setW(normal.dot(corner));
    _hull->planes.push_back(plane);
  }
  // A flat hull has no volume to divide by and keeps the average of its corners.
  const btVector3 offset = volume > 1e-12f ? middle / volume : btVector3(0, 0, 0);
  _hull->middle = inside + offset;
  // The planes were measured from inside and now have to be measured from the mass centre: x up to
  // 3 becomes x up to 2 when the centre lies 1 further along x.
  for (btVector4& plane : _hull->planes) plane.setW(plane.w() - plane.dot(offset));
  for (int i = 0; i < computer.vertices.size(); ++i) _hull->points.push_back(computer.vertices[i] - _hull->middle);
  // Only the points are thinned out. The planes stay those of the full hull, so rays still meet
  // its exact faces. If the thinning fails, all points are kept.
  if (_hull->points.size() > kMostHullPoints) {
    btConvexHullShape whole(&_hull->points[0].x(), static_cast<int>(_hull->points.size()), sizeof(btVector3));
    btShapeHull fewer(&whole);
    if (fewer.buildHull(0)) {
      _hull->points.assign(fewer.getVertexPointer(), fewer.getVertexPointer() + fewer.numVertices());
    }
  }
  return *_hull;
}

// The point has to be in the mesh's own size, before any scale.
Vector2 CollisionMesh::GetUv(int triangle, const Vector3& point) const {
  const std::size_t first = static_cast<std::size_t>(triangle) * 3;
  if (triangle < 0 || first + 2 >= _indices.size() || _uvs.size() < _vertices.size()) return {};
  const int a = _indices[first], b = _indices[first + 1], c = _indices[first + 2];
  const Vector3 ab = _vertices[b] - _vertices[a], ac = _vertices[c] - _vertices[a], way = point - _vertices[a];
  const Vector3 normal = Cross(ab, ac);
  const float area = normal.SquaredLength();
  if (area <= 0) return _uvs[a];
  // The share of a corner is the area of the triangle opposite to it, over the whole. With ab =
  // (1, 0, 0), ac = (0, 1, 0) and way = (0.25, 0.5, 0), b gets 0.25, c gets 0.5 and a the
  // remaining 0.25.
  const float partB = Dot(Cross(way, ac), normal) / area, partC = Dot(Cross(ab, way), normal) / area;
  return _uvs[a] * (1 - partB - partC) + _uvs[b] * partB + _uvs[c] * partC;
}

// -------------------------------------------------------------------------------------------------------------- shapes

SolidShape::SolidShape(const ColliderShape& from) : shape(from), middle(ToBullet(from.center)) {
  switch (shape.kind) {
    case ShapeKind::Nothing:
      break;
    case ShapeKind::Box:
      bullet = std::make_unique<btBoxShape>(ToBullet(shape.size));
      break;
    case ShapeKind::Sphere:
      bullet = std::make_unique<btSphereShape>(shape.size.x);
      break;
    case ShapeKind::Capsule:
      // size.y is half the distance between the middles of the round ends; Bullet wants all of it.
      if (shape.axis == 0) bullet = std::make_unique<btCapsuleShapeX>(shape.size.x, 2 * shape.size.y);
      if (shape.axis == 1) bullet = std::make_unique<btCapsuleShape>(shape.size.x, 2 * shape.size.y);
      if (shape.axis == 2) bullet = std::make_unique<btCapsuleShapeZ>(shape.size.x, 2 * shape.size.y);
      break;
    case ShapeKind::Hull: {
      mesh = CollisionMesh::Of(*shape.mesh);
      const CollisionMesh::Hull& hull = mesh->GetHull();
      middle += hull.middle;
      std::vector<btVector3> points = hull.points;
      for (btVector3& point : points) point *= ToBullet(shape.size);
      if (points.empty()) break;
      // The simulation wants a round rim about the hull; it lies inside the true one.
      btConvexHullComputer computer;
      const float rim =
          computer.compute(&points[0].x(), sizeof(btVector3), static_cast<int>(points.size()), 0.02f, 0.1f);
      // The corners move in by rim and the margin adds it back, so flat faces end up where they
      // were and only edges get round. A cube of half size 0.5 gets a rim of 0.02; at half size
      // 0.1 it is held to a tenth of that, 0.01. Where shrinking fails, as with a flat hull, the
      // points stay as they are.
      if (rim > 0 && computer.vertices.size() >= 4)
        points.assign(&computer.vertices[0], &computer.vertices[0] + computer.vertices.size());
      bullet = std::make_unique<btConvexHullShape>(&points[0].x(), static_cast<int>(points.size()), sizeof(btVector3));
      bullet->setMargin(std::max(rim, kThinnest));
      break;
    }
    case ShapeKind::Mesh:
      mesh = CollisionMesh::Of(*shape.mesh);
      if (mesh->HasTriangles()) bullet = std::make_unique<MeshSurface>(*mesh, ToBullet(shape.size));
      break;
  }
}

float SolidShape::GetVolume() const {
  const Vector3& size = shape.size;
  switch (shape.kind) {
    case ShapeKind::Box:
      // size holds half the sides: (0.5, 1, 0.5) is a box of 1 by 2 by 1, and 8 * 0.25 = 2.
      return 8 * size.x * size.y * size.z;
    case ShapeKind::Sphere:
      return 4 / 3.f * Pi * size.x * size.x * size.x;
    case ShapeKind::Capsule:
      return Pi * size.x * size.x * (4 / 3.f * size.x + 2 * size.y);
    default:
      break;
  }
  // For hulls and meshes this is an estimate, half of the box around them.
  btVector3 min, max;
  bullet->getAabb(btTransform::getIdentity(), min, max);
  const btVector3 sides = max - min;
  return sides.x() * sides.y() * sides.z() / 2;
}

float SolidShape::GetInnerRadius() const {
  btVector3 min, max;
  bullet->getAabb(btTransform::getIdentity(), min, max);
  const btVector3 half = (max - min) / 2;
  // Half the shortest side of the box around the unturned shape.
  return half[half.minAxis()];
}

bool RaycastShape(const SolidShape& solid, const btTransform& place, const btVector3& from, const btVector3& direction,
                  float length, ShapeHit& hit) {
  const ColliderShape& shape = solid.shape;
  const btVector3 start = place.invXform(from);
  // The transpose undoes a rotation and keeps lengths, so distances found in local space hold in
  // the world too. The direction must have length 1.
  const btVector3 way = place.getBasis().transpose() * direction;
  switch (shape.kind) {
    case ShapeKind::Nothing:
      return false;
    case ShapeKind::Box: {
      const btVector3 half = ToBullet(shape.size);
      float enter = -Infinity, leave = Infinity;
      int side = 0;
      // A negative enter means that the line starts inside the box or has it behind.
      if (!ClipToBox(start, way, -half, half, enter, leave, &side) || enter < 0) return false;
      hit.distance = enter;
      hit.normal = btVector3(0, 0, 0);
      hit.normal[side] = way[side] > 0 ? -1.f : 1.f;
      break;
    }
    case ShapeKind::Sphere:
      if (!RaycastSphere(start, way, shape.size.x, hit.distance)) return false;
      hit.normal = (start + way * hit.distance).safeNormalize();
      break;
    case ShapeKind::Capsule:
      if (!RaycastCapsule(shape, start, way, hit)) return false;
      break;
    case ShapeKind::Hull: {
      // In the mesh's own size the line runs along the same parameter.
      const btVector3 scale = ToBullet(shape.size);
      const btVector3 origin = Divide(start, scale), step = Divide(way, scale);
      float enter = -Infinity, leave = Infinity;
      for (const btVector4& plane : solid.mesh->GetHull().planes) {
        // A line is inside the hull while it is below all planes: falling through one moves enter,
        // rising through one moves leave. With scale (2, 1, 1), a start at x = -6 along +x becomes
        // -3 with step 0.5. Over the plane at -1 the height is 2 and the slope -0.5, so the
        // distance is 4, as in the world.
        const float height = plane.dot(origin) - plane.w(), slope = plane.dot(step);
        if (slope == 0) {
          if (height > 0) return false;
          continue;
        }
        const float distance = -height / slope;
        if (slope > 0) leave = std::min(leave, distance);
        if (slope < 0 && distance > enter) {
          enter = distance;
          hit.normal = Divide(plane, scale);
        }
      }
      // enter is still minus infinity when no plane was passed on the way in, so a hull without
      // planes is no hit either.
      if (enter < 0 || enter > leave) return false;
      hit.distance = enter;
      hit.normal.safeNormalize();
      break;
    }
    case ShapeKind::Mesh: {
      btVector3 min, max;
      solid.bullet->getAabb(btTransform::getIdentity(), min, max);
      float enter = 0, leave = length;  // a short line is a precise one
      if (!ClipToBox(start, way, min, max, enter, leave)) return false;
      // Flat ground lies exactly on its box, and without this bit to spare rounding could end the
      // line just short of it.
      enter = std::max(enter - 0.01f, 0.f);
      leave = std::min(leave + 0.01f, length);
      const btVector3 scale = ToBullet(shape.size);
      NearestTriangle nearest(Divide(start + way * enter, scale), Divide(start + way * leave, scale),
                              btTriangleRaycastCallback::kF_FilterBackfaces);
      solid.mesh->EachTriangleAlong(nearest.m_from, nearest.m_to, nearest);
      if (nearest.triangle < 0) return false;
      // The fraction counts along the shortened line: from 9.99 to 12.01, a fraction of 0.5 is at
      // 11.
      hit.distance = enter + (leave - enter) * nearest.m_hitFraction;
      hit.normal = Divide(nearest.normal, scale).safeNormalize();
      hit.triangle = nearest.triangle;
      break;
    }
  }
  if (hit.distance > length) return false;
  hit.point = from + direction * hit.distance;
  hit.normal = place.getBasis() * hit.normal;
  return true;
}

bool SweepShape(const btConvexShape& moving, const btTransform& from, const btVector3& direction, float length,
                const SolidShape& solid, const btTransform& place, ShapeHit& hit) {
  btVector3 min, max, reachMin, reachMax;
  solid.bullet->getAabb(place, min, max);
  moving.getAabb(btTransform(from.getRotation()), reachMin, reachMax);
  float enter = 0, leave = length;
  const btVector3 gap(0.01f, 0.01f, 0.01f);
  // Growing the box by the reach of the moving shape turns the sweep into a line through its
  // origin. The stretch that is left is all that Bullet has to search.
  if (!ClipToBox(from.getOrigin(), direction, min - reachMax - gap, max - reachMin + gap, enter, leave)) return false;
  // A shape that overlaps from the start has no distance at which it first touches, so it is no
  // hit.
  if (Overlap(moving, from, *solid.bullet, place)) return false;
  btTransform start = from, end = from;
  start.getOrigin() += direction * enter;
  end.getOrigin() += direction * leave;
  NearestSweep nearest;
  btCollisionWorld::objectQuerySingle(&moving, start, end, nullptr, solid.bullet.get(), place, nearest,
                                      solid.IsConvex() ? 0 : kMeshSkin);
  if (!nearest.hasHit()) return false;
  hit.distance = enter + (leave - enter) * nearest.m_closestHitFraction;
  hit.normal = nearest.normal.safeNormalize();
  hit.point = nearest.point;
  return true;
}

bool Overlap(const btConvexShape& a, const btTransform& placeA, const btCollisionShape& b, const btTransform& placeB) {
  if (b.isConvex()) {
    const btConvexShape& other = static_cast<const btConvexShape&>(b);
    btGjkEpaSolver2::sResults result;
    const btVector3 way = placeB.getOrigin() - placeA.getOrigin();
    // Once in a million times Bullet fails to decide; from another direction it succeeds.
    for (const btVector3& guess : {way, btVector3(1, 0, 0), btVector3(0, 1, 0), btVector3(0, 0, 1)}) {
      // Two shapes in the same place have no direction between them; the fixed ones take over.
      if (guess.length2() < 1e-12f) continue;
      // Bullet measures here between the cores, without margins. Two spheres of radius 0.5 are
      // points with a margin of 0.5 and overlap once their middles are nearer than 0.9999. Cores
      // that reach into each other end up as Penetrating instead.
      if (btGjkEpaSolver2::Distance(&a, placeA, &other, placeB, guess, result))
        return result.distance < a.getMarginNonVirtual() + other.getMarginNonVirtual() - kTouch;
      if (result.status == btGjkEpaSolver2::sResults::Penetrating) return true;
    }
    return false;
  }
  btVector3 min, max;
  // The triangles are looked up in the space of b, so the box of a has to be put there first.
  a.getAabb(placeB.inverseTimes(placeA), min, max);
  TriangleOverlap triangles(a, placeA, placeB);
  static_cast<const btConcaveShape&>(b).processAllTriangles(&triangles, min, max);
  return triangles.isHit;
}

btVector3 ClosestPointOf(const SolidShape& solid, const btTransform& place, const btVector3& point) {
  const ColliderShape& shape = solid.shape;
  const btVector3 local = place.invXform(point);
  const auto onBall = [&](const btVector3& middle) {
    const btVector3 way = local - middle;
    // A point inside is its own closest point.
    return way.length2() <= shape.size.x * shape.size.x ? local : middle + way.normalized() * shape.size.x;
  };
  switch (shape.kind) {
    case ShapeKind::Nothing:
      return place.getOrigin();
    case ShapeKind::Box:
      return place * ToBullet(Clamp(FromBullet(local), -shape.size, shape.size));
    case ShapeKind::Sphere:
      return place * onBall({0, 0, 0});
    case ShapeKind::Capsule: {
      btVector3 middle(0, 0, 0);
      middle[shape.axis] = Clamp(local[shape.axis], -shape.size.y, shape.size.y);
      return place * onBall(middle);
    }
    case ShapeKind::Hull: {
      btSphereShape dot(0);
      btGjkEpaSolver2::sResults result;
      const btConvexShape& hull = solid.AsConvex();
      if (!btGjkEpaSolver2::Distance(&hull, place, &dot, btTransform(btQuaternion::getIdentity(), point), {1, 0, 0},
                                     result) ||
          result.distance <= hull.getMarginNonVirtual())
        return point;
      // The witness lies on the core of the hull; going on towards the point by the margin reaches
      // its surface.
      return result.witnesses[0] + (point - result.witnesses[0]).normalized() * hull.getMarginNonVirtual();
    }
    case ShapeKind::Mesh: {
      struct Nearest : btTriangleCallback {
        btVector3 point, nearest{0, 0, 0};
        // Holds the square of the distance, which is enough to compare.
        float distance = Infinity;
        void processTriangle(btVector3* corners, int, int) override {
          const btVector3 candidate = ClosestOnTriangle(point, corners[0], corners[1], corners[2]);
          if (candidate.distance2(point) >= distance) return;
          distance = candidate.distance2(point);
          nearest = candidate;
        }
      } all;
      all.point = local;
      // A box this large lets every triangle through, since the nearest one can be anywhere.
      const btVector3 far(1e9f, 1e9f, 1e9f);
      static_cast<const btConcaveShape&>(*solid.bullet).processAllTriangles(&all, -far, far);
      return place * all.nearest;
    }
  }
  return point;
}

Bounds BoundsOf(const SolidShape& solid, const btTransform& place) {
  const Vector3 middle = FromBullet(place.getOrigin());
  const Vector3& size = solid.shape.size;
  // How far a turned shape reaches along each world axis: turned by 45 degrees about z, half sides
  // of 1 and 2 reach 0.707 * (1 + 2) = 2.12 along x.
  const btMatrix3x3 reach = place.getBasis().absolute();
  switch (solid.shape.kind) {
    case ShapeKind::Nothing:
      return {middle, {}};
    case ShapeKind::Box:
      return {middle, FromBullet(reach * ToBullet(size))};
    case ShapeKind::Sphere:
      return {middle, Vector3::One * size.x};
    case ShapeKind::Capsule:
      // Only the middle line turns; the radius reaches equally far in all directions.
      return {middle, FromBullet(reach * HalfLineOf(solid.shape)) + Vector3::One * size.x};
    case ShapeKind::Hull: {
      std::optional<Bounds> bounds;
      // Goes by the hull's own points, as the box from Bullet would also count the margin.
      for (const btVector3& point : solid.mesh->GetHull().points) {
        const Vector3 corner = FromBullet(place * (point * ToBullet(size)));
        if (!bounds) bounds = Bounds{corner, {}};
        bounds->Encapsulate(corner);
      }
      return *bounds;
    }
    case ShapeKind::Mesh:
      break;
  }
  btVector3 min, max;
  solid.bullet->getAabb(place, min, max);
  return Bounds::FromMinMax(FromBullet(min), FromBullet(max));
}

}  // namespace engine
