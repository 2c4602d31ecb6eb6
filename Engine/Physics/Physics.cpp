/*
 * Answers rays, sweeps and overlaps. A query brings the shared world up to date, lets the
 * broadphase name the objects whose boxes may be met, and tests their colliders against the exact
 * shape. EachHit and EachOverlap do this and hand what they find to a callback, which keeps the
 * nearest, gathers everything or fills a buffer, and ends the search by returning false. The
 * public queries pack their arguments for these two, while Step and Sync go straight to
 * PhysicsWorld.
 */
#include "Engine/Physics/Physics.h"

#include "Engine/Physics/PhysicsWorld.h"

namespace engine {

namespace {

// Decides which colliders a query may report, from fields as they are at the time of the query.
struct Wanted {
  LayerMask layers;
  Triggers triggers;

  bool Has(const ColliderState& collider) const {
    const bool withTriggers =
        triggers == Triggers::Global ? Physics::QueriesHitTriggers : triggers == Triggers::Include;
    const Collider& owner = collider.owner;  // its layer may have been written since the last step
    // IsMet also guarantees a Bullet shape, which the exact tests rely on, so this filter has to
    // run before them.
    return layers.Has(owner.GetObject().Layer) && (withTriggers || !owner.IsTrigger) && collider.IsMet();
  }
};

// A ray, or a shape swept along one.
struct Cast {
  // The ray is held by reference and the shape by pointer, so a Cast must not outlive the call
  // that makes it.
  const Ray& ray;
  float length;
  Wanted wanted;
  // Null means a plain ray.
  const btConvexShape* shape = nullptr;
  Quaternion rotation;
};

// Moved objects are settled first, then shapes whose fields were written directly are read, and
// last the boxes left old by a step are renewed. The broadphase would miss things if its boxes
// were behind. Queries look in the world that scenes without physics of their own share, which is
// made here if it doesn't exist yet.
PhysicsWorld& SyncedWorld() {
  PhysicsWorld::SyncAll();
  PhysicsWorld& world = PhysicsWorld::Of(nullptr);
  world.ReadShapes();
  world.FindBoxes();
  return world;
}

// Hands out the colliders of what a broadphase query finds, until `take` has enough and says false.
template <class Base, class Take>
struct Near : Base {
  Take take;
  explicit Near(const Take& take) : take(take) {}
  // One object can carry several colliders, so the flag has to end both the walk through this
  // object's colliders and the calls for later objects, whether or not the broadphase heeds the
  // returned value.
  bool isEnough = false;
  bool process(const btBroadphaseProxy* proxy) override {
    if (isEnough) return false;
    PhysicsWorld::EachCollider(*static_cast<btCollisionObject*>(proxy->m_clientObject),
                               [&](ColliderState& collider) { isEnough = isEnough || !take(collider); });
    return !isEnough;
  }
};

// `take` gets each collider that is hit, with where, and says whether to go on.
template <class Take>
void EachHit(const Cast& cast, const Take& take) {
  const Vector3 way = cast.ray.Direction.Normalized();
  // Written as a negation so that a NaN length is turned away too.
  if (way == Vector3::Zero || !(cast.length > 0)) return;
  const btVector3 from = ToBullet(cast.ray.Origin), direction = ToBullet(way);
  const btTransform start(ToBullet(cast.rotation), from);
  const auto test = [&](ColliderState& collider) {
    if (!cast.wanted.Has(collider)) return true;
    ShapeHit hit;
    const btTransform place = collider.GetPlace();
    const bool isHit = cast.shape ? SweepShape(*cast.shape, start, direction, cast.length, collider.solid, place, hit)
                                  : RaycastShape(collider.solid, place, from, direction, cast.length, hit);
    // A miss returns true, so the search goes on.
    return !isHit || take(collider, hit);
  };
  PhysicsWorld& world = SyncedWorld();
  Near<btBroadphaseRayCallback, decltype(test)> near(test);
  for (int axis = 0; axis < 3; ++axis) {
    // A direction component of 0 has no inverse, so a huge number stands in for it. The signs tell
    // the box test which side of a box the ray enters first.
    near.m_rayDirectionInverse[axis] = direction[axis] == 0 ? BT_LARGE_FLOAT : 1 / direction[axis];
    near.m_signs[axis] = near.m_rayDirectionInverse[axis] < 0;
  }
  // An infinite length times a direction component of 0 would be NaN, so the end point is kept
  // finite. The exact tests still get the full length.
  near.m_lambda_max = std::min(cast.length, BT_LARGE_FLOAT);
  btVector3 min(0, 0, 0), max(0, 0, 0);
  // For a sweep, the shape's turned bounds about its own origin widen the search; for a ray they
  // stay zero.
  if (cast.shape) cast.shape->getAabb(btTransform(start.getRotation()), min, max);
  world.GetBroadphase().rayTest(from, from + direction * near.m_lambda_max, near, min, max);
}

Hit MakeHit(ColliderState& collider, const ShapeHit& from) {
  Hit hit{FromBullet(from.point), FromBullet(from.normal), from.distance, &collider.owner,
          collider.body ? &collider.body->owner : nullptr};
  // Only a hit that names a triangle has texture coordinates. The point is taken into the
  // collider's space and the scale divided out, so 3 along x at a scale of 2 is looked up at 1.5.
  if (from.triangle >= 0) {
    const Vector3 local = FromBullet(collider.GetPlace().invXform(from.point)), scale = collider.solid.shape.size;
    hit.Uv = collider.solid.mesh->GetUv(from.triangle, {local.x / scale.x, local.y / scale.y, local.z / scale.z});
  }
  return hit;
}

// The broadphase finds things in no useful order, so the hits are compared throughout. Of two at
// the same distance the first found stays.
Hit Nearest(const Cast& cast) {
  ColliderState* found = nullptr;
  ShapeHit nearest;
  EachHit(cast, [&](ColliderState& collider, const ShapeHit& hit) {
    if (!found || hit.distance < nearest.distance) {
      found = &collider;
      nearest = hit;
    }
    return true;
  });
  return found ? MakeHit(*found, nearest) : Hit();
}

std::vector<Hit> All(const Cast& cast) {
  std::vector<Hit> hits;
  EachHit(cast, [&](ColliderState& collider, const ShapeHit& hit) {
    hits.push_back(MakeHit(collider, hit));
    return true;
  });
  return hits;
}

int Into(std::span<Hit> buffer, const Cast& cast) {
  std::size_t count = 0;
  // The callback writes before it checks for room, so an empty buffer must not get that far.
  if (buffer.empty()) return 0;
  EachHit(cast, [&](ColliderState& collider, const ShapeHit& hit) {
    buffer[count++] = MakeHit(collider, hit);
    // With room for two, the second hit makes count 2 and ends the search. The hits kept are the
    // first found, not the nearest.
    return count < buffer.size();
  });
  return static_cast<int>(count);
}

template <class Take>
void EachOverlap(const btConvexShape& shape, const btTransform& place, const Wanted& wanted, const Take& take) {
  const auto test = [&](ColliderState& collider) {
    // An unwanted or separate collider gives true and the search goes on; otherwise `take`
    // decides. Has comes first because it rules out colliders without a Bullet shape, which the
    // next test dereferences.
    return !wanted.Has(collider) || !Overlap(shape, place, *collider.solid.bullet, collider.GetPlace()) ||
           take(collider);
  };
  PhysicsWorld& world = SyncedWorld();
  Near<btBroadphaseAabbCallback, decltype(test)> near(test);
  btVector3 min, max;
  shape.getAabb(place, min, max);
  world.GetBroadphase().aabbTest(min, max, near);
}

std::vector<Ref<Collider>> AllOverlaps(const btConvexShape& shape, const btTransform& place, const Wanted& wanted) {
  std::vector<Ref<Collider>> found;
  EachOverlap(shape, place, wanted, [&](ColliderState& collider) {
    found.push_back(&collider.owner);
    return true;
  });
  return found;
}

int OverlapsInto(std::span<Ref<Collider>> buffer, const btConvexShape& shape, const btTransform& place,
                 const Wanted& wanted) {
  std::size_t count = 0;
  // As in Into, the first write would already be out of bounds.
  if (buffer.empty()) return 0;
  EachOverlap(shape, place, wanted, [&](ColliderState& collider) {
    buffer[count++] = &collider.owner;
    return count < buffer.size();
  });
  return static_cast<int>(count);
}

// Half sizes are raised to at least 0.001, so a flat box such as (1, 0, 1) keeps some thickness.
btBoxShape BoxOf(const Vector3& extents) { return btBoxShape(ToBullet(Max(extents, Vector3::One * 0.001f))); }
btTransform PlaceAt(const Vector3& point, const Quaternion& rotation = Quaternion::Identity) {
  return ToBullet(Pose{point, rotation});
}
btCapsuleShape CapsuleOf(const Vector3& from, const Vector3& to, float radius) {
  // Bullet's height is the distance between the middles of the round ends: from (0, 0, 0) to (0,
  // 2, 0) with radius 0.5 it is 2, though the capsule measures 3 from end to end.
  return btCapsuleShape(radius, Distance(from, to));
}
btTransform CapsulePlace(const Vector3& from, const Vector3& to) {
  // Bullet's capsules stand along y about their middle, so up is turned towards the line between
  // the ends.
  return PlaceAt((from + to) / 2, Quaternion::FromTo(Vector3::Up, to - from));
}

}  // namespace

Hit Physics::Raycast(const Ray& ray, float length, LayerMask layers, Triggers triggers) {
  return Nearest({ray, length, {layers, triggers}});
}
std::vector<Hit> Physics::RaycastAll(const Ray& ray, float length, LayerMask layers, Triggers triggers) {
  return All({ray, length, {layers, triggers}});
}
int Physics::RaycastInto(std::span<Hit> buffer, const Ray& ray, float length, LayerMask layers, Triggers triggers) {
  return Into(buffer, {ray, length, {layers, triggers}});
}

Hit Physics::SphereCast(const Ray& ray, float radius, float length, LayerMask layers, Triggers triggers) {
  // The Cast keeps just a pointer to the sphere, which lives until the query has returned.
  const btSphereShape sphere(radius);
  return Nearest({ray, length, {layers, triggers}, &sphere});
}
std::vector<Hit> Physics::SphereCastAll(const Ray& ray, float radius, float length, LayerMask layers,
                                        Triggers triggers) {
  const btSphereShape sphere(radius);
  return All({ray, length, {layers, triggers}, &sphere});
}
int Physics::SphereCastInto(std::span<Hit> buffer, const Ray& ray, float radius, float length, LayerMask layers,
                            Triggers triggers) {
  const btSphereShape sphere(radius);
  return Into(buffer, {ray, length, {layers, triggers}, &sphere});
}

Hit Physics::BoxCast(const Ray& ray, const Vector3& extents, const Quaternion& rotation, float length, LayerMask layers,
                     Triggers triggers) {
  const btBoxShape box = BoxOf(extents);
  return Nearest({ray, length, {layers, triggers}, &box, rotation});
}
int Physics::BoxCastInto(std::span<Hit> buffer, const Ray& ray, const Vector3& extents, const Quaternion& rotation,
                         float length, LayerMask layers, Triggers triggers) {
  const btBoxShape box = BoxOf(extents);
  return Into(buffer, {ray, length, {layers, triggers}, &box, rotation});
}

std::vector<Ref<Collider>> Physics::OverlapSphere(const Vector3& center, float radius, LayerMask layers,
                                                  Triggers triggers) {
  return AllOverlaps(btSphereShape(radius), PlaceAt(center), {layers, triggers});
}
std::vector<Ref<Collider>> Physics::OverlapBox(const Vector3& center, const Vector3& extents,
                                               const Quaternion& rotation, LayerMask layers, Triggers triggers) {
  return AllOverlaps(BoxOf(extents), PlaceAt(center, rotation), {layers, triggers});
}
std::vector<Ref<Collider>> Physics::OverlapCapsule(const Vector3& from, const Vector3& to, float radius,
                                                   LayerMask layers, Triggers triggers) {
  return AllOverlaps(CapsuleOf(from, to, radius), CapsulePlace(from, to), {layers, triggers});
}
int Physics::OverlapSphereInto(std::span<Ref<Collider>> buffer, const Vector3& center, float radius, LayerMask layers,
                               Triggers triggers) {
  return OverlapsInto(buffer, btSphereShape(radius), PlaceAt(center), {layers, triggers});
}
int Physics::OverlapBoxInto(std::span<Ref<Collider>> buffer, const Vector3& center, const Vector3& extents,
                            const Quaternion& rotation, LayerMask layers, Triggers triggers) {
  return OverlapsInto(buffer, BoxOf(extents), PlaceAt(center, rotation), {layers, triggers});
}
// For a scene without physics of its own this steps the shared world, and with it the other scenes
// in there.
void Physics::Step(const Ref<Scene>& scene, float seconds) { PhysicsWorld::Of(scene.Get()).Step(seconds); }
void Physics::Sync() { PhysicsWorld::SyncAll(); }

}  // namespace engine
