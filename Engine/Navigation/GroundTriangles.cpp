/*
 * Gathers the collision shapes under an object as world-space triangles, the form that
 * Ground::SetSource takes. GetTriangles filters the colliders, picks a mesh for each kind and
 * hands it with a placement to Add, which appends the corners in threes. A collider of another
 * kind adds nothing.
 */
#include "Engine/Navigation/Ground.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Mesh.h"
#include "Engine/Scene/Transform.h"

namespace engine {
namespace {

void Add(Ground::Triangles& triangles, const Ref<Mesh>& mesh, const Matrix4& placement) {
  // A mesh collider without a mesh ends here.
  if (!mesh) return;
  const std::vector<Vector3>& vertices = mesh->GetVertices();
  // Indices are resolved into separate corners, so shared vertices are repeated and three in a row
  // make a triangle.
  for (int submesh = 0; submesh < mesh->GetSubmeshCount(); ++submesh)
    for (int index : mesh->GetTriangles(submesh))
      triangles.push_back(placement.TransformPoint(vertices[static_cast<std::size_t>(index)]));
}

// The capsule is taken to stand along y: a quarter turn about z lays it along x, one about x along
// z.
Matrix4 Lay(CapsuleAxis axis) {
  if (axis == CapsuleAxis::X) return Matrix4::Rotation(Quaternion::Euler(0, 0, 90));
  if (axis == CapsuleAxis::Z) return Matrix4::Rotation(Quaternion::Euler(90, 0, 0));
  return Matrix4::Identity;
}

}  // namespace

// What moves by itself is no ground: only colliders that stand, or are carried, count. Obstacles cut their own
// holes, which go when they go.
Ground::Triangles Ground::GetTriangles(const SceneObject& object, LayerMask layers) {
  Triangles triangles;
  for (const Ref<Collider>& collider : object.FindAllInChildren<Collider>()) {
    if (collider->IsTrigger || !collider->IsEnabled() || !layers.Has(collider->GetObject().Layer)) continue;
    if (const Ref<Rigidbody> body = collider->FindInParents<Rigidbody>(); body && !body->IsKinematic) continue;
    if (collider->FindInParents<NavigationAgent>() || collider->FindInParents<NavigationObstacle>()) continue;
    const Matrix4& place = collider->GetTransform().ToWorld();
    if (const Ref<BoxCollider> box = Cast<BoxCollider>(collider)) {
      Add(triangles, Mesh::Box(box->Size), place * Matrix4::Translation(box->Center));
    } else if (const Ref<SphereCollider> sphere = Cast<SphereCollider>(collider)) {
      Add(triangles, Mesh::Sphere(sphere->Radius), place * Matrix4::Translation(sphere->Center));
    } else if (const Ref<CapsuleCollider> capsule = Cast<CapsuleCollider>(collider)) {
      // Reads from the right: laid down first, then moved to its centre, then placed in the world.
      Add(triangles, Mesh::Capsule(capsule->Radius, capsule->Height),
          place * Matrix4::Translation(capsule->Center) * Lay(capsule->Axis));
    } else if (const Ref<MeshCollider> mesh = Cast<MeshCollider>(collider)) {
      Add(triangles, mesh->Mesh, place);
    }
  }
  return triangles;
}

}  // namespace engine
