/*
 * Puts meshes made by code into their filters and destroys them once they are replaced or their
 * generator goes.
 */
#include "ZidFramework/Geometry/MeshBuilding.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/FillOwn.h"

using namespace engine;

void ReplaceMesh(Ref<Mesh>& made, const Ref<Mesh>& mesh, const Ref<MeshFilter>& filter,
                 const Ref<MeshCollider>& collider) {
  // The old mesh is destroyed only if another takes its place; passing the same one again keeps it
  // alive.
  if (made != mesh) Destroy(std::exchange(made, mesh));
  filter->Mesh = mesh;
  if (collider) collider->Mesh = mesh;
}

DESCRIBE(KeptMeshGenerator, FIELDS(MyMeshFilter), OPERATIONS(Generate))

void KeptMeshGenerator::OnReset() { FillOwn(*this, MyMeshFilter); }

void KeptMeshGenerator::OnDestroyed() {
  // The filter is cleared only if it still shows this mesh, so one assigned by others stays.
  if (MyMeshFilter && MyMeshFilter->Mesh == MyMesh) MyMeshFilter->Mesh = nullptr;
  Destroy(MyMesh);
}

Mesh& KeptMeshGenerator::TakeMesh() {
  if (!MyMesh) MyMesh = Make<Mesh>();
  MyMesh->Clear();
  MyMeshFilter->Mesh = MyMesh;
  return *MyMesh;
}
