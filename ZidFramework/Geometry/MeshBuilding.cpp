#include "ZidFramework/Geometry/MeshBuilding.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/FillOwn.h"

void ReplaceMesh(engine::Ref<engine::Mesh>& made, const engine::Ref<engine::Mesh>& mesh,
                 const engine::Ref<engine::MeshFilter>& filter, const engine::Ref<engine::MeshCollider>& collider) {
  if (made != mesh) engine::Destroy(std::exchange(made, mesh));
  filter->Mesh = mesh;
  if (collider) collider->Mesh = mesh;
}

void KeptMeshGenerator::OnReset() { FillOwn(*this, MyMeshFilter); }

void KeptMeshGenerator::OnDestroyed() {
  if (MyMeshFilter && MyMeshFilter->Mesh == MyMesh) MyMeshFilter->Mesh = nullptr;
  engine::Destroy(MyMesh);
}

engine::Mesh& KeptMeshGenerator::TakeMesh() {
  if (!MyMesh) MyMesh = engine::Make<engine::Mesh>();
  MyMesh->Clear();
  MyMeshFilter->Mesh = MyMesh;
  return *MyMesh;
}

DESCRIBE(KeptMeshGenerator, FIELDS(MyMeshFilter), OPERATIONS(Generate))
