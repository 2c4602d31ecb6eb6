/*
 * Builds meshes for a solid arc with optional end caps and for a thin upright ring, and draws the
 * arc's outline with lines. For the solid, the angles give a number of points, GetArc3DVertices
 * lays them out in eight rows, and Fill turns the rows into triangles, normals and texture
 * coordinates. Both sides rely on the same order of rows, so neither can change alone.
 * GenerateArcModel makes a new mesh at each call, while GenerateArcModel2 refills the one it
 * keeps.
 */
#include "ZidFramework/Geometry/ArcMeshes.h"

#include <algorithm>

#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Geometry/GizmoUtilityZid.h"

using namespace engine;

// ----------------------------------------------------------------------------------------------------------- the solid

DESCRIBE(ArcModelBase,
         FIELDS(MeshFilter, MeshCollider, YStart, YEnd, InnerRadius, OuterRadius, AngleDegreesPerPoint, StartAngle,
                EndAngle, GenerateCaps, GenerateUV),
         OPERATIONS(Generate, CopyMeshToCollider))

bool ArcModelBase::HasSteps() const {
  // GetCountForAngles divides by this, so zero must not get there. When the test fails, Generate
  // leaves the old mesh as it is.
  if (AngleDegreesPerPoint > 0) return true;
  Log(LogLevel::Error, "AngleDegreesPerPoint must be above 0", this);
  return false;
}

// Expects eight rows of equal length, two each for bottom outer, bottom inner, top outer and top
// inner. An edge needs two because the faces that meet there have different normals. The arc must
// be centred on the vertical axis through the origin, as outward normals are taken from the
// positions.
void ArcModelBase::Fill(Mesh& mesh, std::vector<Vector3> vertices) const {
  mesh.Clear();
  const int count = static_cast<int>(vertices.size()) / 8;
  // One point makes no segment, and count - 1 divides below. The old shape is cleared by now.
  if (count < 2) return;
  struct Row {
    float up, out;  // where its normals point
    float v;        // the texture runs once around the cross-section
  };
  constexpr Row kRows[8] = {{-1, 0, 0},    {0, 1, 1},     {-1, 0, 0.25f}, {0, -1, 0.25f},
                            {0, 1, 0.75f}, {1, 0, 0.75f}, {0, -1, 0.5f},  {1, 0, 0.5f}};
  std::vector<Vector3> normals;
  std::vector<Vector2> uvs;
  for (int i = 0; i < 8 * count; ++i) {
    // Whole division gives the row, the remainder the point: with 5 points a row, vertex 12 is in
    // row 2 at u = 2 / 4.
    const Row& row = kRows[i / count];
    normals.push_back(Vector3::Up * row.up + Flat(vertices[i]).Normalized() * row.out);
    uvs.emplace_back(i % count / (count - 1.f), row.v);
  }
  std::vector<int> triangles;
  AddStrip(triangles, 0, 2 * count, count - 1);
  AddStrip(triangles, 4 * count, count, count - 1);
  AddStrip(triangles, 3 * count, 6 * count, count - 1);
  AddStrip(triangles, 7 * count, 5 * count, count - 1);

  if (GenerateCaps) {
    for (const int end : {0, count - 1})
      for (int row = 0; row < 8; row += 2) {
        // A copy, since push_back can move the array and leave a reference dangling.
        const Vector3 vertex = vertices[row * count + end];
        vertices.push_back(vertex);
        // Height drops out of a cross product with a vertical vector, so the normal lies flat and
        // square to the radius. At (1, 0, 0) the first end gives (0, 0, -1) and the last (0, 0,
        // 1), both away from the arc.
        normals.push_back(Cross(vertex.Normalized(), end == 0 ? Vector3::Down : Vector3::Up));
        uvs.emplace_back(row / 4, row / 2 % 2);
      }
    AddQuad(triangles, 8 * count, 8 * count + 1, 8 * count + 2, 8 * count + 3);
    // The middle two corners change places to turn the quad over, as this cap faces the other way.
    AddQuad(triangles, 8 * count + 4, 8 * count + 6, 8 * count + 5, 8 * count + 7);
  }

  mesh.SetVertices(std::move(vertices));
  mesh.SetTriangles(std::move(triangles));
  mesh.SetNormals(std::move(normals));
  if (GenerateUV) mesh.SetUvs(std::move(uvs));
}

void ArcModelBase::CopyMeshToCollider() {
  if (MeshFilter && MeshFilter->Mesh && MeshCollider) MeshCollider->Mesh = MeshFilter->Mesh;
}

void ArcModelBase::OnReset() { FillOwn(*this, MeshFilter); }

// ---------------------------------------------------------------------------------------------------------- its points

DESCRIBE(GenerateArcModel)

int GenerateArcModel::GetCountForAngles(float startAngle, float endAngle, float degPerPoint) {
  return CeilToInt(std::abs(endAngle - startAngle) / degPerPoint);
}

std::vector<Vector3> GenerateArcModel::GetArcVertices(float startAngle, float endAngle, const Vector3& center,
                                                      float radius, float degPerPoint) {
  // One more than the count of steps: 90 degrees at 20 per point round up to 5 steps, which have 6
  // points.
  return GetArcPoints(center, radius, GetCountForAngles(startAngle, endAngle, degPerPoint) + 1, startAngle,
                      std::abs(endAngle - startAngle));
}

void GenerateArcModel::GetArcVertices(std::span<Vector3> vertices, int startIndex, int count, float startAngle,
                                      float endAngle, const Vector3& center, float radius) {
  // Here count is the number of points itself. The row is written twice, so the span needs room up
  // to startIndex + 2 * count; the copy does not check.
  const std::vector<Vector3> row = GetArcPoints(center, radius, count, startAngle, std::abs(endAngle - startAngle));
  for (const int start : {startIndex, startIndex + count}) std::ranges::copy(row, vertices.begin() + start);
}

std::vector<Vector3> GenerateArcModel::GetArc3DVertices(float yStart, float yEnd, float startAngle, float endAngle,
                                                        const Vector3& position, float innerRadius, float outerRadius,
                                                        float angleDegreesPerPoint) {
  std::vector<Vector3> vertices;
  // This nesting makes the row order that Fill expects. For its normals to point out of the solid,
  // yStart must be the lower and innerRadius the smaller.
  for (const float y : {yStart, yEnd})
    for (const float radius : {outerRadius, innerRadius}) {
      const std::vector<Vector3> row =
          GetArcVertices(startAngle, endAngle, position + Vector3::Up * y, radius, angleDegreesPerPoint);
      for (int i = 0; i < 2; ++i) vertices.insert(vertices.end(), row.begin(), row.end());
    }
  return vertices;
}

void GenerateArcModel::GetArc3DVertices(std::span<Vector3> vertices, float yStart, float yEnd, float startAngle,
                                        float endAngle, const Vector3& position, float innerRadius, float outerRadius,
                                        float angleDegreesPerPoint) {
  // Used as points per row, one fewer than in the overload above: 90 degrees at 20 give 5 points
  // and 40 vertices. The span must hold 8 * count.
  const int count = GetCountForAngles(startAngle, endAngle, angleDegreesPerPoint);
  int start = 0;
  for (const float y : {yStart, yEnd})
    for (const float radius : {outerRadius, innerRadius}) {
      GetArcVertices(vertices, start, count, startAngle, endAngle, position + Vector3::Up * y, radius);
      start += 2 * count;
    }
}

void GenerateArcModel::DrawArc(float startAngle, float endAngle, const Vector3& center, float radius,
                               float degPerPoint) {
  GizmoUtilityZid::DrawPath(GetArcVertices(startAngle, endAngle, center, radius, degPerPoint));
}

void GenerateArcModel::DrawArc3D(float yStart, float yEnd, float startAngle, float endAngle, const Vector3& position,
                                 float innerRadius, float outerRadius, float angleDegreesPerPoint) {
  const Vector3 bottom = position + Vector3::Up * yStart, top = position + Vector3::Up * yEnd;
  for (const Vector3& center : {bottom, top})
    for (const float radius : {innerRadius, outerRadius})
      DrawArc(startAngle, endAngle, center, radius, angleDegreesPerPoint);
  for (const float angle : {startAngle, endAngle}) {
    // Degrees from the x axis towards z: 90 gives (0, 0, 1).
    const Vector3 direction(std::cos(angle * Radians), 0, std::sin(angle * Radians));
    const Vector3 inner = direction * innerRadius, outer = direction * outerRadius;
    Lines::Line(bottom + inner, top + inner);
    Lines::Line(bottom + outer, top + outer);
    Lines::Line(bottom + inner, bottom + outer);
    Lines::Line(top + inner, top + outer);
  }
}

void GenerateArcModel::Generate() {
  if (!HasSteps()) return;
  const Ref<Mesh> mesh = Make<Mesh>();
  Fill(*mesh, GetArc3DVertices(YStart, YEnd, StartAngle, EndAngle, {}, InnerRadius, OuterRadius, AngleDegreesPerPoint));
  ReplaceMesh(_mesh, mesh, MeshFilter);
  CopyMeshToCollider();
}

DESCRIBE(GenerateArcModel2)

void GenerateArcModel2::Generate() {
  if (!HasSteps()) return;
  std::vector<Vector3> vertices(8 * GenerateArcModel::GetCountForAngles(StartAngle, EndAngle, AngleDegreesPerPoint));
  GenerateArcModel::GetArc3DVertices(vertices, YStart, YEnd, StartAngle, EndAngle, {}, InnerRadius, OuterRadius,
                                     AngleDegreesPerPoint);
  if (!_mesh) _mesh = Make<Mesh>();
  Fill(*_mesh, std::move(vertices));
  MeshFilter->Mesh = _mesh;
  // Comes after the filter has its mesh, since the collider takes it from there.
  CopyMeshToCollider();
}

// ------------------------------------------------------------------------------------------------------------ the ring

DESCRIBE(GenerateRingModel, FIELDS(MeshFilter, RadialCount, Thickness, Radius, StartAngle, EndAngle),
         OPERATIONS(Generate))

void GenerateRingModel::Generate() {
  if (RadialCount < 2) return Log(LogLevel::Error, "A ring needs a RadialCount of 2 or more", this);
  // The sweep keeps its sign here, unlike in the arcs: from 90 to 0 it is -90.
  const std::vector<Vector3> circle = GetArcPoints({}, Radius, RadialCount, StartAngle, EndAngle - StartAngle);
  std::vector<Vector3> vertices, normals;
  std::vector<Vector2> uvs;
  for (const int side : {0, 1})
    for (int i = 0; i < RadialCount; ++i) {
      vertices.push_back(circle[i] + Vector3::Up * (Thickness * (side - 0.5f)));
      normals.push_back(circle[i].Normalized());
      uvs.emplace_back(side, i / (RadialCount - 1.f));
    }
  std::vector<int> triangles;
  // The upper row starts at RadialCount. The last point is not joined to the first, so 4 points
  // make 3 quads; a full circle closes because its two ends lie at the same place.
  for (int i = 0; i < RadialCount - 1; ++i) AddQuad(triangles, i, RadialCount + i, i + 1, RadialCount + i + 1);

  const Ref<Mesh> mesh = Make<Mesh>();
  mesh->SetVertices(std::move(vertices));
  mesh->SetTriangles(std::move(triangles));
  mesh->SetNormals(std::move(normals));
  mesh->SetUvs(std::move(uvs));
  ReplaceMesh(_mesh, mesh, MeshFilter);
}

void GenerateRingModel::OnReset() { FillOwn(*this, MeshFilter); }
