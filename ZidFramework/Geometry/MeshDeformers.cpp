/*
 * Changes meshes at run time in three separate ways: it merges the meshes of child objects, scales
 * vertices by noise and pushes vertices out of a sphere. The noise starts from the stored rest
 * shape in each frame, while dents build on the vertices left by earlier ones. Both work on the
 * mesh from GetOwnMesh and recalculate the normals after moving vertices.
 */
#include "ZidFramework/Geometry/MeshDeformers.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Transform.h"
#include "ZidFramework/Core/FillOwn.h"

using namespace engine;

// ----------------------------------------------------------------------------------------------------------- combining

DESCRIBE(MeshCombineController, OPERATIONS(Combine))

bool MeshCombineController::CanCombine() const {
  int count = 0;
  for (const Ref<MeshFilter>& filter : FindAllInChildren<MeshFilter>())
    if (filter->Mesh) count += filter->Mesh->GetVertexCount();
  // The limit itself is refused: 65535 vertices pass, 65536 do not.
  return count < MAX_VERTEX_COUNT;
}

void MeshCombineController::Combine(bool includeInactive) {
  if (!CanCombine()) {
    LogError("Cannot combine meshes");
    return;
  }
  MeshFilter& own = *Find<MeshFilter>();  // without one, nothing is hidden
  std::vector<Mesh::Part> parts;
  for (const Ref<MeshFilter>& filter : FindAllInChildren<MeshFilter>(includeInactive)) {
    // Each part brings its own matrix to the world, so pieces keep their places once they share
    // one mesh.
    parts.push_back({filter->Mesh, filter->GetTransform().ToWorld()});
    // This object has to stay active, as its own filter shows the result.
    if (&filter->GetObject() != &GetObject()) filter->GetObject().SetActive(false);
  }
  ReplaceMesh(_combined, Mesh::Combine(parts), &own);
  GetObject().SetActive(true);
}

// --------------------------------------------------------------------------------------------------------------- noise

DESCRIBE(Mesh3DNoise, FIELDS(Transform, MeshFilter, MeshScale, NoiseScale, PositionScale, Depth))

void Mesh3DNoise::OnReset() {
  FillOwn(*this, Transform);
  FillOwn(*this, MeshFilter);
}

void Mesh3DNoise::OnFirstFrame() {
  Mesh = MeshFilter->GetOwnMesh();
  _rest = Mesh->GetVertices();
}

void Mesh3DNoise::OnFrame() {
  const Vector3 shift = Transform->GetPosition() * PositionScale;
  // Working on a copy of the rest shape keeps the scaling from piling up frame after frame.
  std::vector<Vector3> vertices = _rest;
  for (Vector3& vertex : vertices) {
    const float noise = _noise.Evaluate(vertex * NoiseScale + shift);
    // With MeshScale 1 and Depth 0.5, noise of -1, 0 and 1 scales a vertex by 1, 1.25 and 1.5.
    vertex *= MeshScale * (1 + Depth * (noise + 1) / 2);
  }
  Mesh->SetVertices(std::move(vertices));
  Mesh->RecalculateNormals();
}

// --------------------------------------------------------------------------------------------------------------- dents

DESCRIBE(DeformMeshInsideSphereController, FIELDS(TestSphere, TestSphereRadius, RadiusOffset, MeshFilter),
         OPERATIONS(Initialize, ResetDeform, TestDeform))

void DeformMeshInsideSphereController::Initialize() {
  // Deform calls this too, so a dent can come before the first frame; later calls change nothing.
  if (DeformingMesh) return;
  // ResetDeform puts this mesh back, so it is remembered before GetOwnMesh is called.
  OriginalMesh = MeshFilter->Mesh;
  DeformingMesh = MeshFilter->GetOwnMesh();
}

void DeformMeshInsideSphereController::Deform(const Vector3& spherePosition, float radius) {
  Initialize();
  const Vector3 center = MeshFilter->GetTransform().ToLocalPoint(spherePosition);
  std::vector<Vector3> vertices = DeformingMesh->GetVertices();
  bool hasMoved = false;
  for (Vector3& vertex : vertices) {
    const Vector3 way = vertex - center;
    if (way.SquaredLength() >= radius * radius) continue;
    // The vertex leaves along the line from the centre. With radius 1 and RadiusOffset 0.1, one at
    // distance 0.4 moves by 0.7 and ends at 1.1.
    vertex += way.Normalized() * (radius - way.Length() + RadiusOffset);
    hasMoved = true;
  }
  if (!hasMoved) return;
  DeformingMesh->SetVertices(std::move(vertices));
  DeformingMesh->RecalculateNormals();
}

void DeformMeshInsideSphereController::ResetDeform() {
  if (!DeformingMesh) return;
  MeshFilter->Mesh = OriginalMesh;
  // Null makes the next Initialize fetch a mesh again, so new dents start from the original shape.
  DeformingMesh = nullptr;
}

void DeformMeshInsideSphereController::TestDeform() {
  // Only the x scale counts, so the test sphere should be scaled evenly.
  Deform(TestSphere->GetPosition(), TestSphereRadius * TestSphere->GetLocalScale().x);
}
