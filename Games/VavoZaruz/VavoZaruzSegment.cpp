/*
 * Turns four control points into a road surface, its walls and a coordinate system for the cars.
 * The base class evaluates the cubic Bezier curve and strings pairs of edge points along it into a
 * mesh, while the derived classes supply those edges: one flat band for the road, three bands for
 * a wall. A mesh is made by measuring the length first, because the texture coordinates depend on
 * it. The road segment also finds the t nearest to a world position and the distance from the
 * centre line.
 */
#include "Games/VavoZaruz/VavoZaruzSegment.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/VavoZaruz/VavoZaruzAreas.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Geometry/CurveUtilityZid.h"
#include "ZidFramework/Geometry/MeshBuilding.h"

using namespace engine;

DESCRIBE(VavoZaruzCurveMesh,
         FIELDS(CatmullRomSegmentPoints, MyMeshFilter, SampleCount, Width, UVByLength, PreviousLength,
                BinarySearchSampleCount, DrawGizmos, GizmoSampleRate, GizmoCurveT, GizmoCurveColor))

void VavoZaruzCurveMesh::OnReset() { FillOwn(*this, MyMeshFilter); }

// The mesh is made at run time by this component, which therefore has to destroy it too.
void VavoZaruzCurveMesh::OnDestroyed() {
  if (Mesh) Destroy(Mesh);
}

void VavoZaruzCurveMesh::RefreshPositions(bool forceRefresh) {
  // Without force just a changed number of points is noticed. Whoever moves a point must force a
  // refresh, or the curve stays where it was.
  if (forceRefresh || positions.size() != CatmullRomSegmentPoints.size())
    positions = CurveUtilityZid::TransformsToPositions(CatmullRomSegmentPoints);
}

RoadFrame VavoZaruzCurveMesh::GetFrame(float t) {
  RefreshPositions(false);
  RoadFrame frame;
  frame.Normal = Vector3::Up;
  // The call also writes the curve's direction into frame.Forward.
  frame.Position = CurveUtilityZid::BezierCubicFrom4Array(frame.Forward, positions, t);
  return frame;
}

// Adds up straight pieces between neighbouring samples, so a bend comes out slightly short and
// more samples bring it closer. With 11 samples t runs 0, 0.1 and so on to 1, which makes 10
// pieces.
float VavoZaruzCurveMesh::MeasureLength() {
  RefreshPositions(true);
  const auto sample = [&](int i) {
    return CurveUtilityZid::BezierCubicFrom4Array(positions, i / (GetSamples() - 1.f));
  };
  float length = 0;
  for (int i = 1; i < GetSamples(); ++i) length += Distance(sample(i - 1), sample(i));
  return length;
}

// Each band has its own two vertices per sample, so neighbouring bands can meet at a hard edge
// with different normals. MyTotalLength must be set before the call, as v is computed from it.
void VavoZaruzCurveMesh::FillMesh(int bandCount, bool isNewMesh) {
  std::vector<Vector3> vertices, normals;
  std::vector<Vector2> uvs;
  std::vector<int> triangles;
  for (int band = 0; band < bandCount; ++band)
    for (int i = 0; i < GetSamples(); ++i) {
      const float t = i / (GetSamples() - 1.f), v = UVByLength ? PreviousLength + t * MyTotalLength : t;
      const Edges edges = GetEdges(band, GetFrame(t));
      const int first = static_cast<int>(vertices.size());
      vertices.insert(vertices.end(), {edges.Left, edges.Right});
      normals.insert(normals.end(), 2, edges.Normal);
      uvs.insert(uvs.end(), {Vector2(0, v), Vector2(1, v)});
      // Joins this pair of vertices to the next pair, two indices further on. The last sample has
      // no next pair, so 3 samples give 6 vertices and 2 quads per band.
      if (i < GetSamples() - 1) AddQuad(triangles, first, first + 2, first + 1, first + 3);
    }
  if (isNewMesh || !Mesh) ReplaceMesh(Mesh, Make<engine::Mesh>(), MyMeshFilter);
  // Emptied before refilling, so that old triangles can't refer to vertices that are gone.
  Mesh->Clear();
  Mesh->SetVertices(std::move(vertices));
  Mesh->SetTriangles(std::move(triangles));
  Mesh->SetUvs(std::move(uvs));
  Mesh->SetNormals(std::move(normals));
}

void VavoZaruzCurveMesh::OnDrawLines() {
  if (!DrawGizmos || !CurveUtilityZid::HasNodes(CatmullRomSegmentPoints, 4)) return;
  GizmoSampleRate = std::max(GizmoSampleRate, 0.001f);
  // GetFrame also fills the cached positions that the drawing below reads, so it has to come
  // first.
  const Vector3 marked = GetFrame(GizmoCurveT).Position;
  CurveUtilityZid::GizmosDrawBezier(positions, GizmoCurveColor, GizmoSampleRate);
  Lines::Color = Color::White;
  Lines::Sphere(marked + Vector3::Up * 10, 1);
  Lines::Ray(marked, Vector3::Up * 10);
}

// -------------------------------------------------------------------------------------------------------------- a wall

DESCRIBE(VavoZaruzRoadSideSegment,
         FIELDS(IsLeftSide, SideHeight, SideWidth, UseUpNormals, UseUpNormalsForVertexOffset, UseMeshCollider,
                MeshCollider),
         OPERATIONS(TestCreateMesh))

void VavoZaruzRoadSideSegment::CreateMesh(bool forceRecreateMesh) {
  const float length = MeasureLength();
  MyTotalLength = UVByLength ? 1 + length : 1;
  FillMesh(3, forceRecreateMesh);
  if (const auto parent = GetTransform().GetParent())
    Mesh->Name = Join(parent->GetObject().Name, IsLeftSide ? " Left" : " Right");
  // Handed over after FillMesh, which may have put a new mesh in place of the old one.
  if (UseMeshCollider && MeshCollider) MeshCollider->Mesh = Mesh;
}

// Band 0 is the face towards the road, band 1 the top and band 2 the outer face. With Width 15 and
// SideWidth 1 the inner face stands 7.5 from the centre line and the outer one 8.5.
VavoZaruzCurveMesh::Edges VavoZaruzRoadSideSegment::GetEdges(int band, const RoadFrame& frame) const {
  const Vector3 side = frame.GetSide().Normalized(), surface = Cross(frame.Forward, side).Normalized();
  const Vector3 outwards = IsLeftSide ? -side : side;
  const Vector3 inner = frame.Position + outwards * (Width / 2), outer = inner + outwards * SideWidth;
  const Vector3 rise = (UseUpNormalsForVertexOffset ? Vector3::Up : surface) * SideHeight;
  Edges edges = band == 0   ? Edges{inner, inner + rise, -outwards}
                : band == 1 ? Edges{inner + rise, outer + rise, UseUpNormals ? Vector3::Up : surface}
                            : Edges{outer + rise, outer, outwards};
  // The left wall mirrors the right one, which reverses the winding of its triangles. Swapping the
  // edges turns its faces the right way round again.
  if (IsLeftSide) std::swap(edges.Left, edges.Right);
  return edges;
}

// ------------------------------------------------------------------------------------------------------------ the road

DESCRIBE(VavoZaruzRoadSegment,
         FIELDS(MyTransform, RoadMeshRenderer, UseSideSegments, LeftSideSegment, RightSideSegment, LaneList,
                DrawGizmoCurveForward),
         OPERATIONS(CreateMesh, CreateAllMeshes))

void VavoZaruzRoadSegment::OnReset() {
  Super::OnReset();
  if (!MyTransform) MyTransform = &GetTransform();
}

Vector3 VavoZaruzRoadSegment::GetPositionOnSegment(float t) {
  RefreshPositions(false);
  return CurveUtilityZid::BezierCubicFrom4Array(positions, t);
}

// Narrows the range of t round the closest of three tested points, halving it in each round. On an
// even straight with the nearest point at 0.6, the first round picks 0.5 and keeps 0.25 to 0.75,
// the second keeps 0.375 to 0.625, and the third picks 0.625. Squared distances give the same
// order without a root. With no rounds the result is 0.
float VavoZaruzRoadSegment::GetTPositionOnSegment(const Vector3& position) {
  const auto away = [&](float t) { return (GetPositionOnSegment(t) - position).SquaredLength(); };
  float low = 0, high = 1, best = 0;
  for (int i = 0; i < BinarySearchSampleCount; ++i) {
    const float middle = (low + high) / 2, toLow = away(low), toMiddle = away(middle), toHigh = away(high);
    if (toLow <= toMiddle && toLow <= toHigh) {
      best = low;
      high = middle;
    } else if (toHigh <= toMiddle) {
      best = high;
      low = middle;
    } else {
      best = middle;
      low = (low + middle) / 2;
      high = (middle + high) / 2;
    }
  }
  return best;
}

float VavoZaruzRoadSegment::GetTrackDistanceOnSegment(float t, const Vector3& position) {
  return Distance(GetPositionOnSegment(t), position);
}

float VavoZaruzRoadSegment::GetTrackDistanceOnSegmentSigned(float t, const Vector3& position) {
  const RoadFrame frame = GetFrame(t);
  // Positive on the side that GetSide points to, so the sign agrees with the cars' offsets across
  // the road.
  return Dot(frame.GetSide(), position - frame.Position);
}

// On a Bezier curve t doesn't grow evenly with distance, so a length can't simply be divided by
// the total and added.
float VavoZaruzRoadSegment::GetTForDistanceOffset(float t, float length) {
  RefreshPositions(false);
  return CurveUtilityZid::BezierGetTForDistanceOffset(positions, t, length);
}

// The road has a single band, so the band number plays no part. The normals point straight up even
// on a slope.
VavoZaruzCurveMesh::Edges VavoZaruzRoadSegment::GetEdges(int band, const RoadFrame& frame) const {
  const Vector3 toEdge = frame.GetSide() * (Width / 2);
  return {frame.Position - toEdge, frame.Position + toEdge, Vector3::Up};
}

void VavoZaruzRoadSegment::CreateMesh() {
  const float length = MeasureLength();
  // Advance divides a rival's speed by this length, so switching UVByLength off changes how fast
  // rivals cover a segment, not just the texture.
  MyTotalLength = UVByLength ? length : 1;
  FillMesh(1, true);
  TakeLevelMaterial();
}

void VavoZaruzRoadSegment::CreateAllMeshes() {
  CreateMesh();
  if (!UseSideSegments) return;
  LeftSideSegment->CreateMesh(true);
  RightSideSegment->CreateMesh(true);
}

void VavoZaruzRoadSegment::TakeLevelMaterial() {
  // Without a level material the renderer keeps the one it has.
  if (const auto material = ColorDataSO_VavoZaruz::GetLevelRoadMaterial())
    RoadMeshRenderer->SetSharedMaterial(material);
}

void VavoZaruzRoadSegment::GenerateLanes(int segmentIndex, bool isFirstOfTheLastSegments) {
  for (const auto& lane : LaneList) lane->GenerateFill(segmentIndex, isFirstOfTheLastSegments);
}

void VavoZaruzRoadSegment::OnDrawLines() {
  // The base class goes first because it refreshes the positions and raises a too small
  // GizmoSampleRate, both of which are used below.
  Super::OnDrawLines();
  if (DrawGizmos && DrawGizmoCurveForward && CurveUtilityZid::HasNodes(CatmullRomSegmentPoints, 4))
    CurveUtilityZid::GizmosDrawBezierForward(positions, GizmoCurveColor, GizmoSampleRate, 50);
}
