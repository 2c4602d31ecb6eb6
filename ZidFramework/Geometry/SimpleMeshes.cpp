/*
 * Three separate makers of small meshes: a slice of a cylinder, a square floor with a square hole,
 * and a mesh from points and indices written by hand. Each fills lists of vertices and triangles,
 * has the normals calculated and hands the result to its mesh filter. They differ in what happens
 * to an earlier mesh: the slice destroys one that bears its own mesh name, the floor refills the
 * one it keeps, and the third puts a new one in its place.
 */
#include "ZidFramework/Geometry/SimpleMeshes.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/FillOwn.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------ cylinder slice

DESCRIBE(GenerateCylinderSliceMesh, FIELDS(MeshFilter, TestDegreesPerVertex, TestRadius, TestHeight, TestAngleSpan),
         OPERATIONS(TestGenerateMesh, DestroyMesh))

Ref<Mesh> GenerateCylinderSliceMesh::GenerateMesh(float degreesPerVertex, float radius, float height, float angleSpan,
                                                  float startAngle) {
  // A span of 12 with steps of 5 gives 4 points, at 0, 5, 10 and 12 degrees: the last one lies on
  // the span itself, so the slice never turns too far. A span below one step still gets its two
  // ends. The step must be above 0, which callers of this static method have to see to themselves.
  const int rim = angleSpan < degreesPerVertex ? 2 : CeilToInt(angleSpan / degreesPerVertex) + 1;
  std::vector<Vector3> top{{0, height, 0}};
  for (int i = 0; i < rim; ++i) {
    const float angle = (startAngle + (i < rim - 1 ? i * degreesPerVertex : angleSpan)) * Radians;
    top.emplace_back(radius * std::cos(angle), height, -radius * std::sin(angle));
  }
  // The sides go round from the axis and back; the rim's ends stand twice, for the flat faces' sharp edges.
  std::vector<Vector3> side = top;
  side.insert(side.begin() + 1, top[1]);
  side.insert(side.end(), {top.back(), top.front()});

  std::vector<Vector3> vertices;
  for (const auto* list : {&top, &side})
    for (const float y : {height, 0.f})
      for (const Vector3& point : *list) vertices.emplace_back(point.x, y, point.z);

  // The upper face takes count vertices, the lower face count more, then come two rows of count +
  // 3 for the sides. With 2 rim points count is 3, the rows start at 6 and 12, and there are 18
  // vertices.
  const int count = rim + 1, upper = 2 * count, lower = 3 * count + 3;
  std::vector<int> triangles;
  for (int i = 1; i < rim; ++i) AddTriangle(triangles, i, i + 1, 0);
  // The last two indices are in the other order than on the upper face, so this one looks down.
  for (int i = 1; i < rim; ++i) AddTriangle(triangles, count + i, count, count + i + 1);
  for (int i = 0; i < count + 2; ++i) {
    if (i == 1 || i == count) continue;  // between the points that stand twice
    AddTriangle(triangles, upper + i, lower + i, upper + i + 1);
    AddTriangle(triangles, lower + i, lower + i + 1, upper + i + 1);
  }

  const Ref<Mesh> mesh = Make<Mesh>();
  mesh->Name = CustomMeshName;
  mesh->SetVertices(std::move(vertices));
  mesh->SetTriangles(std::move(triangles));
  mesh->RecalculateNormals();
  return mesh;
}

void GenerateCylinderSliceMesh::DestroyOldMesh(const engine::Ref<engine::MeshFilter>& meshFilter) {
  // The name marks a mesh as made by GenerateMesh. If that stopped setting it, old slices would no
  // longer be destroyed here.
  if (meshFilter->Mesh && meshFilter->Mesh->Name == CustomMeshName) Destroy(meshFilter->Mesh);
}

void GenerateCylinderSliceMesh::GenerateMyMesh(float radius, float height, float angleSpan) {
  // Checked before anything is destroyed, so a bad value leaves the old mesh in place.
  if (TestDegreesPerVertex <= 0) return Log(LogLevel::Error, "TestDegreesPerVertex must be above 0", this);
  DestroyOldMesh(MeshFilter);
  MeshFilter->Mesh = GenerateMesh(TestDegreesPerVertex, radius, height, angleSpan);
}

void GenerateCylinderSliceMesh::OnReset() { FillOwn(*this, MeshFilter); }

// ----------------------------------------------------------------------------------------------------- floor with hole

DESCRIBE(GenerateFloorWithHoleMesh, FIELDS(OuterSizeHalf, HoleSizeHalf, MeshFilter), OPERATIONS(Generate))

void GenerateFloorWithHoleMesh::Generate() {
  // The filter gets the mesh only when it is made; later calls change the content of the same
  // mesh.
  if (!Mesh) {
    Mesh = Make<engine::Mesh>();
    MeshFilter->Mesh = Mesh;
  }
  std::vector<Vector3> vertices;
  std::vector<Vector2> uvs;
  // Vertices 0 to 3 are the hole's corners and 4 to 7 the outer ones in the same order, so corner
  // i belongs to i + 4. The uvs are the corners' places in units, so another size does not stretch
  // the texture.
  for (const float half : {HoleSizeHalf, OuterSizeHalf})
    for (const Vector2& corner : {Vector2(half, -half), {half, half}, {-half, half}, {-half, -half}}) {
      vertices.emplace_back(corner.x, 0, corner.y);
      uvs.push_back(corner);
    }
  std::vector<int> triangles;
  for (int i = 0; i < 4; ++i) AddQuad(triangles, i, (i + 1) % 4, i + 4, (i + 1) % 4 + 4);
  Mesh->Clear();
  Mesh->SetVertices(std::move(vertices));
  Mesh->SetTriangles(std::move(triangles));
  Mesh->SetUvs(std::move(uvs));
  Mesh->RecalculateNormals();
}

// --------------------------------------------------------------------------------------------------------- from points

DESCRIBE(GenerateMeshFromPoints, FIELDS(PointList, Indices, MeshFilter), OPERATIONS(Generate))

void GenerateMeshFromPoints::Generate() {
  std::vector<Vector3> vertices;
  std::vector<Vector2> uvs;
  for (const PointData& point : PointList) {
    vertices.push_back(point.Position);
    uvs.push_back(point.Uv);
  }
  MeshFilter->Mesh = Make<Mesh>();
  MeshFilter->Mesh->SetVertices(std::move(vertices));
  MeshFilter->Mesh->SetUvs(std::move(uvs));
  // The indices are passed on as written, so each has to be a place in PointList, counted from 0.
  MeshFilter->Mesh->SetTriangles(Indices);
  MeshFilter->Mesh->RecalculateNormals();
}

DESCRIBE(GenerateMeshFromPoints::PointData, FIELDS(Position, Uv))
