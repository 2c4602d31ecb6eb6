/*
 * Turns the fields of box, sphere, capsule and mesh colliders into shapes for the simulation and
 * ties each collider's ColliderState to the time it is enabled. Enabling creates that state and
 * hands it to the scene's PhysicsWorld, a move marks it stale, and disabling takes it out again.
 * Questions about bounds and closest points go to the simulated shape while the state exists, else
 * to one built on the spot from the transform.
 */
#include "Engine/Physics/Collider.h"

#include <algorithm>

#include "Engine/Physics/PhysicsWorld.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Time.h"

namespace engine {

DESCRIBE(Collider, FIELDS(IsTrigger, Friction, Bounciness), ORDER(kPhysicsOrder))
DESCRIBE(BoxCollider, FIELDS(Center, Size))
DESCRIBE(SphereCollider, FIELDS(Center, Radius))
DESCRIBE(CapsuleCollider, FIELDS(Center, Radius, Height, Axis))
DESCRIBE(MeshCollider, FIELDS(Mesh, Convex))

Collider::Collider() : _madeInFrame(Time::Frame) {}

void Collider::OnEnabled() {
  GetTransform().Watch();
  _state = new ColliderState(*this);
  // A collider enabled in a later frame than it was made in counts as switched on. MayVisit needs
  // this to tell it from one that was built into the level.
  _state->isSwitchedOn = Time::Frame != _madeInFrame;
  PhysicsWorld::Of(GetObject().GetScene()).Add(*_state);
}

void Collider::OnDisabled() {
  if (!_state) return;
  // The pointer is cleared first, so whatever looks at this collider from here on finds it
  // switched off. The world must let go of the state before it is deleted.
  ColliderState* state = std::exchange(_state, nullptr);
  state->world->Remove(*state);
  delete state;
}

void Collider::OnMoved() {
  if (_state) _state->world->MarkStale(*_state);
}

Ref<Rigidbody> Collider::GetBody() const {
  // The search starts at the collider's own object and passes over disabled bodies, so one further
  // up can take their place.
  for (const Transform* at = &GetTransform(); at; at = at->GetParent().Get())
    if (const Ref<Rigidbody> body = at->GetObject().Find<Rigidbody>(); body && body->IsEnabled()) return body;
  return nullptr;
}

namespace {

// A running one is where the simulation has it, another one where its transform is.
template <class Ask>
auto AskShape(const Collider& collider, ColliderState* state, const Ask& ask) {
  if (state) {
    state->world->MarkStale(*state);  // its fields may have been written
    PhysicsWorld::SyncAll();
    return ask(state->solid, state->GetPlace());
  }
  const Transform& transform = collider.GetTransform();
  const SolidShape solid(collider.GetShape(transform.GetWorldScale()));
  return ask(solid, ToBullet(Pose{transform.ToWorldPoint(FromBullet(solid.middle)), transform.GetRotation()}));
}

}  // namespace

Bounds Collider::GetBounds() const { return AskShape(*this, _state, &BoundsOf); }
Vector3 Collider::ClosestPoint(const Vector3& point) const {
  return AskShape(*this, _state, [&](const SolidShape& solid, const btTransform& place) {
    return FromBullet(ClosestPointOf(solid, place, ToBullet(point)));
  });
}

// -------------------------------------------------------------------------------------------------------------- shapes

namespace {
Vector3 Positive(const Vector3& v) { return {std::abs(v.x), std::abs(v.y), std::abs(v.z)}; }

template <class First, class Last>
std::span<const std::byte> BytesFromTo(const First& first, const Last& last) {
  // Covers everything from the first field to the end of the last, so the two must be members of
  // one object declared in this order. A field that GetShape reads has to lie between them, or its
  // changes are missed.
  return {reinterpret_cast<const std::byte*>(&first), reinterpret_cast<const std::byte*>(&last + 1)};
}

Ref<Mesh> MeshOn(const SceneObject& object) {
  // A mesh filter decides even when its mesh is empty; the skinned renderer is asked only where
  // there is no filter.
  if (const Ref<MeshFilter> filter = object.Find<MeshFilter>()) return filter->Mesh;
  if (const Ref<SkinnedMeshRenderer> skin = object.Find<SkinnedMeshRenderer>()) return skin->Mesh;
  return nullptr;
}
}  // namespace

ColliderShape BoxCollider::GetShape(const Vector3& scale) const {
  const Vector3 half = Positive(Scale(Size, scale)) / 2;
  // Only a box without any extent is nothing. A flat one is thickened: size (1, 1, 1) at scale (2,
  // -4, 0) has the halves (1, 2, 0), and the last becomes kThinnest.
  return {half == Vector3::Zero ? ShapeKind::Nothing : ShapeKind::Box, Center, Max(half, Vector3::One * kThinnest)};
}
std::span<const std::byte> BoxCollider::GetMeasures() const { return BytesFromTo(Center, Size); }

void BoxCollider::FitToMesh() {
  const Ref<Mesh> mesh = MeshOn(GetObject());
  if (!mesh || mesh->GetVertexCount() == 0) return;
  Center = mesh->GetBounds().Center;
  Size = mesh->GetBounds().Size();
}

ColliderShape SphereCollider::GetShape(const Vector3& scale) const {
  const Vector3 sides = Positive(scale);
  const float radius = std::abs(Radius) * std::max({sides.x, sides.y, sides.z});
  return {radius == 0 ? ShapeKind::Nothing : ShapeKind::Sphere, Center, {radius, 0, 0}};
}
std::span<const std::byte> SphereCollider::GetMeasures() const { return BytesFromTo(Center, Radius); }

ColliderShape CapsuleCollider::GetShape(const Vector3& scale) const {
  const Vector3 sides = Positive(scale);
  const int axis = static_cast<int>(Axis);
  const float radius = std::abs(Radius) * std::max(sides[(axis + 1) % 3], sides[(axis + 2) % 3]);
  // Half the straight part, without the round ends. Radius 0.5 and height 2 along Y at scale (1,
  // 3, 2) give a radius of 1 and 2 * 3 / 2 - 1 = 2. A height too short for its ends leaves a ball.
  const float half = std::max(std::abs(Height) * sides[axis] / 2 - radius, 0.f);
  return {radius == 0 ? ShapeKind::Nothing : ShapeKind::Capsule, Center, {radius, half, 0}, axis};
}
std::span<const std::byte> CapsuleCollider::GetMeasures() const { return BytesFromTo(Center, Axis); }

ColliderShape MeshCollider::GetShape(const Vector3& scale) const {
  if (!Mesh || scale == Vector3::Zero) return {};
  // A mesh that is flat to its scale would have no inside to turn a ray into.
  const auto thick = [](float side) { return std::abs(side) < 0.0001f ? 0.0001f : side; };
  // The signs of the scale are kept here, unlike in the other shapes, since a mirrored mesh is a
  // different one. The version makes a mesh that was rewritten in place give a different shape.
  return {Convex ? ShapeKind::Hull : ShapeKind::Mesh,
          {},
          {thick(scale.x), thick(scale.y), thick(scale.z)},
          1,
          Mesh.Get(),
          Mesh->GetVersion()};
}

void MeshCollider::FitToMesh() {
  if (const Ref<engine::Mesh> mesh = MeshOn(GetObject())) Mesh = mesh;
}

void MeshCollider::OnReset() {
  if (!Mesh) FitToMesh();
}

}  // namespace engine
