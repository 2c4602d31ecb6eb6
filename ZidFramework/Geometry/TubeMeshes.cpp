/*
 * Evaluates Catmull-Rom paths and builds tube meshes around paths. Generate is the same for all
 * tubes: it asks GetRings of the derived class for a centre and axes per sample, lays a circle of
 * vertices on each, joins neighbouring circles with quads and may close the ends. The derived
 * classes differ only in where the rings come from, a path through transforms or a road's frames.
 * SampleCount is shared by both sides, so it must be brought into range before the rings are asked
 * for. CatmullRomSegment stands apart and answers for single values of t.
 */
#include "ZidFramework/Geometry/TubeMeshes.h"

#include <stdexcept>

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Geometry/BezierRoad.h"
#include "ZidFramework/Geometry/CurveUtilityZid.h"

using namespace engine;

// ---------------------------------------------------------------------------------------------------- Catmull-Rom path

DESCRIBE(CatmullRomSegment,
         FIELDS(SegmentPoints, PointSampleOffset, DrawGizmos, DrawGizmosAlways, GizmoT, GizmoSampleCount,
                GizmoVectorLength, GizmoPathColor, GizmoNormalColor, GizmoForwardColor))

CatmullRomSegment::Place CatmullRomSegment::FindPlace(float t) const {
  // Needs two points or more; the callers deal with none and one. Five points make four segments,
  // so a t of 0.6 becomes 2.4: segment 2, and 0.4 of the way through it.
  const int count = static_cast<int>(SegmentPoints.size());
  int segment = count - 2;
  t = std::max(t, 0.f);
  if (count < 4 || t < 1) {  // longer paths go on past their end by t itself
    t *= count - 1;
    segment = Clamp(FloorToInt(t), 0, segment);
    t -= segment;
  }
  // The place refers to the transforms and doesn't copy them, so it is for use at once.
  const auto [a, b, c, d] = CurveUtilityZid::GetCatmullRomPoints(count, segment);
  return {*SegmentPoints[a], *SegmentPoints[b], *SegmentPoints[c], *SegmentPoints[d], t};
}

Vector3 CatmullRomSegment::GetPosition(float t) const {
  // Without points this gives the origin, while GetPositionForwardNormal throws, as it would have
  // no directions to give.
  if (SegmentPoints.empty()) return {};
  if (SegmentPoints.size() == 1) return SegmentPoints[0]->GetPosition();
  const Place at = FindPlace(t);
  return GetPositionCatmullRomCubic(at.t, at.a.GetPosition(), at.b.GetPosition(), at.c.GetPosition(),
                                    at.d.GetPosition());
}

Vector3 CatmullRomSegment::GetPositionForwardNormal(float t, Vector3& forward, Vector3& normal) const {
  if (SegmentPoints.empty()) throw std::out_of_range("the path has no points");
  // A single point has no curve to take a direction from, so its own axes serve for every t.
  if (SegmentPoints.size() == 1) {
    const Transform& only = *SegmentPoints[0];
    forward = only.GetForward();
    normal = only.GetUp();
    return only.GetPosition();
  }
  const Place at = FindPlace(t);
  return GetPositionForwardNormalCatmullRomCubic(at.t, at.a.GetPosition(), at.b.GetPosition(), at.c.GetPosition(),
                                                 at.d.GetPosition(), at.b.GetRotation(), at.c.GetRotation(), forward,
                                                 normal, 0.001f);
}

Vector3 CatmullRomSegment::GetPositionCatmullRomCubic(float t, const Vector3& a, const Vector3& b, const Vector3& c,
                                                      const Vector3& d) {
  return CurveUtilityZid::CatmullRomCubic(a, b, c, d, t);
}

Vector3 CatmullRomSegment::GetPositionForwardNormalCatmullRomCubic(float t, const Vector3& a, const Vector3& b,
                                                                   const Vector3& c, const Vector3& d,
                                                                   const Quaternion& bUp, const Quaternion& cUp,
                                                                   Vector3& forward, Vector3& normal, float offset) {
  // GetForward is handed the curve as a function, so the direction comes from sampled positions
  // and needs no derivative.
  forward = CurveUtilityZid::GetForward([&](float at) { return CurveUtilityZid::CatmullRomCubic(a, b, c, d, at); }, t,
                                        offset);
  // Made from the two rotations alone, without regard to forward, so the two need not be at right
  // angles.
  normal = Slerp(bUp, cUp, t) * Vector3::Up;
  return CurveUtilityZid::CatmullRomCubic(a, b, c, d, t);
}

void CatmullRomSegment::OnDrawLines() {
  if (!DrawGizmos || !CurveUtilityZid::HasNodes(SegmentPoints, MinSegmentPointCount)) return;
  // Written back to the field. With 3 or more, the division by the count less one below is sound,
  // and the samples run from 0 to exactly 1.
  GizmoSampleCount = std::max(GizmoSampleCount, MinSampleCount);
  Vector3 last = GetPosition(0);
  for (int i = 0; i < GizmoSampleCount; ++i) {
    Vector3 forward, normal;
    const Vector3 next = GetPositionForwardNormal(i / (GizmoSampleCount - 1.f), forward, normal);
    Lines::Color = GizmoPathColor;
    if (i > 0) Lines::Line(last, next);
    Lines::Color = GizmoNormalColor;
    Lines::Ray(next, normal * GizmoVectorLength);
    Lines::Color = GizmoForwardColor;
    Lines::Ray(next, forward * GizmoVectorLength);
    last = next;
  }
  Lines::Color = Color::Green;
  Lines::Sphere(GetPosition(GizmoT), 0.1f);
}

// ------------------------------------------------------------------------------------------------------------ the tube

DESCRIBE(TubeMeshGenerator, FIELDS(SampleCount, RadialCount, Radius, GenerateCaps, OverrideUpVectors, FirstUp, LastUp))

void TubeMeshGenerator::Generate() {
  // With a single vertex a ring, the uvs would be divided by zero.
  if (RadialCount < 2) return Log(LogLevel::Error, "A tube needs a RadialCount of 2 or more", this);
  // Must come before GetRings, which makes as many rings as this says and divides by one less.
  SampleCount = std::max(SampleCount, MinSampleCount);
  const std::vector<Ring> rings = GetRings();
  // Without rings the present mesh stays as it is, since TakeMesh comes only after this.
  if (rings.empty()) return;

  std::vector<Vector3> vertices, normals;
  std::vector<Vector2> uvs;
  const auto addRing = [&](const Ring& ring) {
    for (int i = 0; i < RadialCount; ++i) {
      // Starts at the ring's right and turns towards its up. Six vertices lie 60 degrees apart;
      // the first is not repeated at 360.
      const float angle = 2 * Pi * i / RadialCount;
      vertices.push_back(ring.Center + ring.Right * (Radius * std::cos(angle)) + ring.Up * (Radius * std::sin(angle)));
    }
  };
  for (int i = 0; i < SampleCount; ++i) {
    addRing(rings[i]);
    for (int j = 0; j < RadialCount; ++j) {
      // Straight out from the centre, so the light runs smoothly around the tube.
      normals.push_back((vertices[i * RadialCount + j] - rings[i].Center).Normalized());
      // The first coordinate goes along the tube and the second around it, both from 0 to 1. With
      // six vertices a ring, the second grows by 0.2 each.
      uvs.emplace_back(i / (SampleCount - 1.f), j / (RadialCount - 1.f));
    }
  }
  std::vector<int> triangles;
  // Stops one ring early, since each is joined to the one after it. 100 rings of 6 vertices make
  // 99 * 6 = 594 quads.
  for (int first = 0; first < (SampleCount - 1) * RadialCount; first += RadialCount)
    for (int i = 0; i < RadialCount; ++i) {
      // The last vertex of a ring joins up with the first: with six, 5 is followed by 0.
      const int next = (i + 1) % RadialCount;
      AddQuad(triangles, first + i, first + next, first + RadialCount + i, first + RadialCount + next);
    }

  if (GenerateCaps) {
    // Caps get vertices of their own, because their normals point along the path and not outwards.
    // Resizing fills in just the entries that are new, so those of the tube stay, and all three
    // lists keep the same length.
    const auto addCap = [&](const Ring& ring, const Vector3& normal) {
      vertices.push_back(ring.Center);
      addRing(ring);
      normals.resize(vertices.size(), normal);
      uvs.resize(vertices.size());
    };
    // Taken before the cap is added, so this is the index of its centre, and its rim begins one
    // later.
    const int start = static_cast<int>(vertices.size());
    addCap(rings.front(), -rings.front().Forward);
    const int end = static_cast<int>(vertices.size());
    addCap(rings.back(), rings.back().Forward);
    // The two fans run around in opposite order, so that the caps face opposite ways, as their
    // normals do.
    for (int i = 0; i < RadialCount; ++i)
      AddTriangle(triangles, start, start + 1 + (i + 1) % RadialCount, start + 1 + i);
    for (int i = 0; i < RadialCount; ++i) AddTriangle(triangles, end, end + 1 + i, end + 1 + (i + 1) % RadialCount);
  }

  Mesh& mesh = TakeMesh();
  mesh.SetVertices(std::move(vertices));
  mesh.SetTriangles(std::move(triangles));
  mesh.SetUvs(std::move(uvs));
  mesh.SetNormals(std::move(normals));
}

Vector3 TubeMeshGenerator::OverrideUp(const Vector3& up, int ring) const {
  if (!OverrideUpVectors) return up;
  // SampleCount must be the number of rings made, or the last one isn't recognised.
  return ring == 0 ? FirstUp : ring == SampleCount - 1 ? LastUp : up;
}

DESCRIBE(CatmullRomSegmentMeshGenerator,
         FIELDS(SegmentPoints, DrawGizmos, DrawGizmoCurveForward, GizmoCurvePositionColor, GizmoCurveRightColor,
                GizmoCurveForwardColor, GizmoCurveUpColor, GizmoRightScale, GizmoForwardScale, GizmoUpScale))

std::vector<TubeMeshGenerator::Ring> CatmullRomSegmentMeshGenerator::GetPathFrames() const {
  std::vector<Vector3> forwards, rights;
  const std::vector<Vector3> centers =
      CurveUtilityZid::CatmullRomPrecalculatePositions(forwards, rights, SegmentPoints, SampleCount);
  std::vector<Ring> rings;
  // In this order the product points up: forward (0, 0, 1) and right (1, 0, 0) give (0, 1, 0).
  for (int i = 0; i < SampleCount; ++i)
    rings.push_back({centers[i], forwards[i], rights[i], Cross(forwards[i], rights[i])});
  return rings;
}

std::vector<TubeMeshGenerator::Ring> CatmullRomSegmentMeshGenerator::GetRings() const {
  // The empty result makes Generate stop before it touches the mesh.
  if (SegmentPoints.size() < MinSegmentPointCount) {
    LogError("Generating mesh requires at least ", MinSegmentPointCount, " segment points");
    return {};
  }
  std::vector<Ring> rings = GetPathFrames();
  // Done here and not in GetPathFrames, so the drawn lines show the path's own up vectors. Right
  // stays as the path gave it.
  for (int i = 0; i < SampleCount; ++i) rings[i].Up = OverrideUp(rings[i].Up, i);
  return rings;
}

void CatmullRomSegmentMeshGenerator::OnDrawLines() {
  if (!DrawGizmos || !CurveUtilityZid::HasNodes(SegmentPoints, MinSegmentPointCount)) return;
  // GetPathFrames relies on a count in range, and drawing may come before any Generate.
  SampleCount = std::max(SampleCount, MinSampleCount);
  const std::vector<Ring> rings = GetPathFrames();
  for (int i = 0; i < SampleCount; ++i) {
    const Ring& ring = rings[i];
    Lines::Color = GizmoCurvePositionColor;
    if (i > 0) Lines::Line(rings[i - 1].Center, ring.Center);
    Lines::Color = GizmoCurveForwardColor;
    Lines::Ray(ring.Center, ring.Forward * GizmoForwardScale);
    Lines::Color = GizmoCurveRightColor;
    Lines::Ray(ring.Center, ring.Right * GizmoRightScale);
    Lines::Color = GizmoCurveUpColor;
    Lines::Ray(ring.Center, ring.Up * GizmoUpScale);
  }
}

DESCRIBE(BezierSegmentPipeMeshGenerator, FIELDS(BezierMeshGenerator))

std::vector<TubeMeshGenerator::Ring> BezierSegmentPipeMeshGenerator::GetRings() const {
  std::vector<Ring> rings;
  for (int i = 0; i < SampleCount; ++i) {
    // The road generator must be set by now. The samples are spread evenly over its parameter, the
    // first at 0 and the last at 1.
    const RoadFrame frame = BezierMeshGenerator->GetFrame(i / (SampleCount - 1.f));
    const Vector3 up = OverrideUp(frame.Normal, i);
    // Right follows from the up that may have been replaced, so an overridden end ring is turned
    // as a whole. Up (0, 1, 0) and forward (0, 0, 1) give (1, 0, 0).
    rings.push_back({frame.Position, frame.Forward, Cross(up, frame.Forward), up});
  }
  return rings;
}

void BezierSegmentPipeMeshGenerator::OnReset() {
  Super::OnReset();
  FillOwn(*this, BezierMeshGenerator);
}
