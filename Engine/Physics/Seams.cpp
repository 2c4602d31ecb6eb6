#include "Engine/Physics/Seams.h"

#include <BulletCollision/CollisionShapes/btTriangleShape.h>

#include <algorithm>

#include "Engine/Scene/Layers.h"

namespace engine {

namespace {

constexpr float kFlush = 0.02f;         // metres that the next piece may lie higher or lower
constexpr float kBeyondEdge = 0.01f;    // metres from an edge where the next piece is looked for
constexpr float kLeastTilt = 0.002f;    // radians between a contact and a face that throw nothing up
constexpr float kNearFace = 0.05f;      // metres from a hull's face where a contact may be on its rim
constexpr float kLeastLikeness = 0.3f;  // cosine between a ball's contact and a surface that it may lie on

// A point of a surface, and the way out there.
struct Facet {
  btVector3 point, normal;
  float HeightOf(const btVector3& other) const { return (other - point).dot(normal); }
};

// Of a mesh's triangle, as seen from the mesh; none for other pieces.
const btVector3* CornersOf(const ContactSide& ground) {
  const btCollisionShape* shape = ground.piece.getCollisionShape();
  if (shape->getShapeType() != TRIANGLE_SHAPE_PROXYTYPE) return nullptr;
  return static_cast<const btTriangleShape*>(shape)->m_vertices1;
}

bool IsRound(const ContactSide& side) {
  const ShapeKind kind = side.collider.solid.shape.kind;
  return kind == ShapeKind::Sphere || kind == ShapeKind::Capsule;
}

// Hands out the faces on whose rim a point may lie.
template <class Take>
void EachFace(const ContactSide& ground, const btVector3& point, const Take& take) {
  const btTransform& place = ground.piece.getWorldTransform();
  const SolidShape& solid = ground.collider.solid;
  const btVector3 size = ToBullet(solid.shape.size);
  if (solid.shape.kind == ShapeKind::Box) {
    for (int axis = 0; axis < 3; ++axis) {
      const btVector3 normal = place.getBasis().getColumn(axis);
      for (const btVector3& out : {normal, -normal}) take(Facet{place.getOrigin() + out * size[axis], out});
    }
  } else if (solid.shape.kind == ShapeKind::Hull) {
    for (const btVector4& plane : solid.mesh->GetHull().planes) {
      const Facet face{place * (plane * plane.w() * size), place.getBasis() * (plane / size).normalized()};
      if (face.HeightOf(point) > -kNearFace) take(face);
    }
  } else if (const btVector3* corners = CornersOf(ground)) {
    const btVector3 normal = (corners[1] - corners[0]).cross(corners[2] - corners[0]);
    if (normal.length2() < 1e-20f) return;
    const float side = size.x() * size.y() * size.z() < 0 ? -1 : 1;  // a mirrored mesh winds the other way
    take(Facet{place * corners[0], place.getBasis() * normal.normalized() * side});
  }
}

// The first surface on a line that stands, and would hold the mover.
std::optional<Facet> FirstSurface(const btVector3& from, const btVector3& to, const ContactSide& mover,
                                  const ContactSide& ground) {
  std::optional<Facet> first;
  float nearest = from.distance(to);
  if (nearest == 0) return first;
  const btVector3 direction = (to - from) / nearest, middle = (from + to) / 2, half = (to - from).absolute() / 2;
  ground.collider.world->EachNear(middle - half, middle + half, [&](const ColliderState& other) {
    if (!other.IsSolid() || (other.body && !other.body->owner.IsKinematic)) return;
    if (&other == &ground.collider && other.solid.IsConvex()) return;
    if (!Layers::Collide(mover.collider.layer, other.layer)) return;
    ShapeHit hit;
    if (!RaycastShape(other.solid, other.GetPlace(), from, direction, nearest, hit)) return;
    nearest = hit.distance;
    first = Facet{hit.point, hit.normal};
  });
  return first;
}

// Contacts are often at corners, where a line would slip through the seam that runs on from there. So this looks a
// little to either side, across the way `ahead` from the contact.
std::optional<Facet> Probe(const btVector3& from, const btVector3& to, const btVector3& ahead, const ContactSide& mover,
                           const ContactSide& ground) {
  const btVector3 aside = ahead.cross(to - from).safeNormalize() * ahead.length() * 0.4f;
  const std::optional<Facet> first = FirstSurface(from + aside, to + aside, mover, ground);
  return first ? first : FirstSurface(from - aside, to - aside, mover, ground);
}

// Where a mover touches the rim of a face, and another one lies flush beyond it: the one that it really touches.
std::optional<Facet> FindFlushFace(const Facet& touch, const Facet& face, const ContactSide& mover,
                                   const ContactSide& ground) {
  if (face.HeightOf(mover.piece.getWorldTransform().getOrigin()) <= 0) return {};
  btVector3 outwards = touch.normal - face.normal * touch.normal.dot(face.normal);
  const float tilt = outwards.length();
  if (tilt < kLeastTilt) return {};
  outwards /= tilt;
  const float rounding = CornersOf(ground) ? 0 : ground.piece.getCollisionShape()->getMargin();  // of its edges
  const btVector3 rim = touch.point - face.normal * face.HeightOf(touch.point);
  const btVector3 beyond = rim + outwards * (kBeyondEdge + rounding * (1 - tilt));
  const std::optional<Facet> next =
      Probe(beyond + face.normal * kFlush, beyond - face.normal * kFlush, outwards * kBeyondEdge, mover, ground);
  if (!next) return {};
  const float fall = next->normal.dot(outwards);
  if (tilt <= fall) return {};  // over a ridge, contacts between its two sides are true ones
  return fall > kLeastTilt ? *next : face;
}

// Hands out the surfaces under which a triangle lies buried, as the sides of floor pieces do.
template <class Take>
void EachCover(const Facet& touch, const Facet& face, const ContactSide& mover, const ContactSide& ground,
               const Take& take) {
  const btVector3* corners = CornersOf(ground);
  const btVector3& center = mover.piece.getWorldTransform().getOrigin();
  const btVector3 towards = face.HeightOf(center) > 0 ? face.normal : -face.normal;
  if (!corners || (IsRound(mover) && touch.normal.dot(towards) > 0.99f)) return;
  for (const float before : {kBeyondEdge, 4 * kBeyondEdge}) {  // the first line may meet the very seam
    btVector3 way = touch.point + towards * before - center;
    way += btVector3(way).safeNormalize() * kNearFace;
    const std::optional<Facet> cover = Probe(center, center + way, towards * before, mover, ground);
    if (!cover) continue;
    const auto isUnder = [&](const btVector3& corner) {
      return cover->HeightOf(ground.piece.getWorldTransform() * corner) < kFlush;
    };
    if (std::abs(cover->normal.dot(face.normal)) < 0.9f) {
      if (std::all_of(corners, corners + 3, isUnder)) take(*cover);
    } else if (touch.normal.dot(face.normal) > 0.9999f && touch.point.distance(cover->point) < 2 * kFlush) {
      return;  // the mover lies on it
    }
  }
}

// What a mover really touches, where Bullet has it touch an edge that is none. The hidden sides of tiles lie flush with
// each other too: it is the surface that the mover is least deep in.
std::optional<Facet> FindSurface(const Facet& touch, const ContactSide& mover, const ContactSide& ground) {
  std::optional<Facet> surface;
  float best = -Infinity;
  const auto consider = [&](const std::optional<Facet>& other) {
    if (!other || (IsRound(mover) && other->normal.dot(touch.normal) < kLeastLikeness)) return;
    const btTransform& place = mover.piece.getWorldTransform();
    const btVector3 lowest =
        mover.collider.solid.AsConvex().localGetSupportingVertex(-other->normal * place.getBasis());
    const float clearance = other->HeightOf(place * lowest);
    if (clearance <= best) return;
    best = clearance;
    surface = other;
  };
  EachFace(ground, touch.point, [&](const Facet& face) {
    consider(FindFlushFace(touch, face, mover, ground));
    EachCover(touch, face, mover, ground,
              [&](const Facet& cover) { consider(FindFlushFace(touch, cover, mover, ground)); });
  });
  return surface;
}

}  // namespace

void SmoothSeam(btManifoldPoint& contact, const ContactSide& a, const ContactSide& b) {
  const bool isOnB = b.piece.getCollisionObject()->isStaticOrKinematicObject();
  if (!isOnB && !a.piece.getCollisionObject()->isStaticOrKinematicObject()) return;
  const ContactSide &mover = isOnB ? a : b, &ground = isOnB ? b : a;
  if (!mover.collider.solid.IsConvex()) return;
  btVector3& onMover = isOnB ? contact.m_positionWorldOnA : contact.m_positionWorldOnB;
  btVector3& onGround = isOnB ? contact.m_positionWorldOnB : contact.m_positionWorldOnA;
  const float sign = isOnB ? 1 : -1;
  const Facet touch{onGround, contact.m_normalWorldOnB * sign};
  const std::optional<Facet> surface = FindSurface(touch, mover, ground);
  if (!surface) return;

  const ColliderShape& shape = mover.collider.solid.shape;
  if (IsRound(mover)) onMover += (touch.normal - surface->normal) * shape.size.x;  // round things touch it elsewhere
  // All but spheres rest on a mesh's skin.
  const bool hasSkin = CornersOf(ground) && shape.kind != ShapeKind::Sphere;
  contact.m_distance1 = surface->HeightOf(onMover) - (hasSkin ? ground.collider.solid.bullet->getMargin() : 0);
  onGround = onMover - surface->normal * contact.m_distance1;
  contact.m_normalWorldOnB = surface->normal * sign;
  contact.m_localPointA = a.piece.getCollisionObject()->getWorldTransform().invXform(contact.m_positionWorldOnA);
  contact.m_localPointB = b.piece.getCollisionObject()->getWorldTransform().invXform(contact.m_positionWorldOnB);
}

}  // namespace engine
