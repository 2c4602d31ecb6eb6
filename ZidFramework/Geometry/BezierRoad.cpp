/*
 * Samples cubic segments to measure a road, lays a flat strip of triangles along them, and finds
 * where a given t or distance lies. Measuring comes first: it fills TotalLength and each segment's
 * span of t, from which FindPlace picks a segment and its own t. A moved segment therefore changes
 * the spans only after CalculateLength or GenerateMesh. RoadDistances samples the measured road
 * through the same lookup and turns distance back into t.
 */
#include "ZidFramework/Geometry/BezierRoad.h"

#include <algorithm>
#include <stdexcept>

#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Geometry/CurveUtilityZid.h"
#include "ZidFramework/Geometry/MeshBuilding.h"

using namespace engine;

// ----------------------------------------------------------------------------------------------------------- a segment

DESCRIBE(BezierSegment,
         FIELDS(SegmentPoints, SampleCount, DrawGizmos, DrawGizmoCurveForward, GizmoSampleRate, GizmoCurveT,
                GizmoCurveColor, GizmoCurveColorForward, GizmoCurveColorUp, GizmoDirectionLength))

Vector3 BezierSegment::GetPosition(float t, Vector3& normal, Vector3& forward) const {
  // The two outputs stand in the opposite order in this call, forward before normal. Both are
  // Vector3, so a swap would compile and tilt what is placed on the road.
  return CurveUtilityZid::BezierCubicFrom4Array(forward, normal, SegmentPoints, t);
}

Vector3 BezierSegment::GetPosition(float t) const { return CurveUtilityZid::BezierCubicFrom4Array(SegmentPoints, t); }

std::vector<Vector2> BezierSegment::GetPoints2D() const {
  std::vector<Vector2> points;
  for (const Vector3& point : GetPoints3D()) points.emplace_back(point);
  return points;
}

std::vector<Vector3> BezierSegment::GetPoints3D() const {
  std::vector<Vector3> points;
  // Dividing by one less than the count puts the last sample at t = 1: 5 samples give 0, 0.25,
  // 0.5, 0.75 and 1. The lower bound keeps a single sample from being 0 / 0.
  for (int i = 0; i < SampleCount; ++i) points.push_back(GetPosition(i / std::max(SampleCount - 1.f, 1.f)));
  return points;
}

void BezierSegment::OnDrawLines() {
  if (!DrawGizmos || !CurveUtilityZid::HasNodes(SegmentPoints, 4)) return;
  GizmoSampleRate = std::max(GizmoSampleRate, 0.001f);
  CurveUtilityZid::GizmosDrawBezierForwardUp(SegmentPoints, GizmoCurveColor, GizmoCurveColorForward, GizmoCurveColorUp,
                                             GizmoSampleRate, GizmoDirectionLength);
  const Vector3 marked = GetPosition(GizmoCurveT);
  Lines::Sphere(marked + Vector3::Up * 10, 1);
  Lines::Ray(marked, Vector3::Up * 10);
}

// ------------------------------------------------------------------------------------------------------------ the road

DESCRIBE(BezierSegment3DMeshGenerator,
         FIELDS(StartTransform, EndTransform, MeshFilter, MeshCollider, BezierSegmentList, Width, PointCount, UVPerUnit,
                Material, HasGeneratedMesh, TotalLength, SegmentLengthTStartEndList, CanDrawGizmos, CanDrawGizmosAlways,
                GizmoColor, GizmoRadius, GizmoT, GizmoVectorLength),
         OPERATIONS(CalculateLength, GenerateMesh, DestroyMesh))

// Hands over each sample with its distance from the road's start.
template <class Take>
void BezierSegment3DMeshGenerator::Measure(const Take& take) {
  TotalLength = 0;
  SegmentLengthTStartEndList.clear();
  for (const Ref<BezierSegment>& segment : BezierSegmentList) {
    float length = 0;
    Vector3 last;
    // TotalLength holds only the finished segments here, so adding the running length gives the
    // distance from the road's start. A gap between two segments adds nothing.
    for (int i = 0; i < PointCount; ++i) {
      RoadFrame frame;
      frame.Position = segment->GetPosition(i / (PointCount - 1.f), frame.Normal, frame.Forward);
      if (i > 0) length += Distance(last, frame.Position);
      last = frame.Position;
      take(frame, TotalLength + length);
    }
    TotalLength += length;
    SegmentLengthTStartEndList.emplace_back(length, 0, 0);
  }

  // Turns lengths into adjoining spans of t. Lengths of 30 and 10 give 0 to 0.75 and 0.75 to 1,
  // each end being the running distance over the total.
  float distance = 0, end = 0;
  for (auto& [length, tStart, tEnd] : SegmentLengthTStartEndList) {
    distance += length;
    tStart = end;
    end = tEnd = InverseLerp(0, TotalLength, distance);
  }
  // Rounding may leave the last end just below 1. A t between that end and 1 would then match no
  // span, and FindPlace would fall back to the first segment.
  if (!SegmentLengthTStartEndList.empty()) SegmentLengthTStartEndList.back().z = 1;
}

void BezierSegment3DMeshGenerator::CalculateLength() {
  Measure([](const RoadFrame&, float) {});
}

void BezierSegment3DMeshGenerator::GenerateMesh() {
  if (BezierSegmentList.empty() || PointCount < 2)
    return Log(LogLevel::Error, "A road's mesh needs a segment, and a PointCount of 2 or more", this);
  HasGeneratedMesh = true;
  std::vector<Vector3> vertices;
  std::vector<Vector2> uvs;
  vertices.reserve(2 * PointCount * BezierSegmentList.size());
  uvs.reserve(vertices.capacity());
  Measure([&](const RoadFrame& frame, float distance) {
    // Normalized because the side shrinks where the normal leans along the road, and the strip
    // would narrow there. With Width 5 each edge lies 2.5 from the middle; left vertices get even
    // indices, right ones odd.
    const Vector3 toEdge = frame.GetSide().Normalized() * (Width * 0.5f);
    vertices.insert(vertices.end(), {frame.Position - toEdge, frame.Position + toEdge});
    uvs.insert(uvs.end(), {{distance, 0}, {distance, 1}});
  });

  std::vector<int> triangles;
  triangles.reserve(3 * vertices.size());
  // The inner loop stops one pair early so that no quad spans two segments. PointCount 3 gives a
  // segment vertices 0 to 5 and quads at 0 and 2; the next segment begins at 6.
  for (int first = 0; first < static_cast<int>(vertices.size()); first += 2 * PointCount)
    for (int i = first; i < first + 2 * PointCount - 2; i += 2) AddQuad(triangles, i, i + 2, i + 1, i + 3);

  // The texture coordinates are metres already, and the tiling grows with the road too: materials are made for that.
  if (Material) Material->SetTextureScale({UVPerUnit * TotalLength, 1});

  _mesh = Make<Mesh>();
  _mesh->Name = "BezierSegment3D";
  _mesh->SetVertices(std::move(vertices));
  _mesh->SetTriangles(std::move(triangles));
  _mesh->SetUvs(std::move(uvs));
  _mesh->RecalculateNormals();
  MeshFilter->Mesh = _mesh;
  if (MeshCollider) MeshCollider->Mesh = _mesh;
  if (StartTransform) PositionTransform(StartTransform, 0);
  if (EndTransform) PositionTransform(EndTransform, 1);
}

void BezierSegment3DMeshGenerator::DestroyMesh() {
  Destroy(_mesh);  // one that came with the scene or its template stays: others show it too
  MeshFilter->Mesh = nullptr;
}

BezierSegment3DMeshGenerator::Place BezierSegment3DMeshGenerator::FindPlace(float t) const {
  if (BezierSegmentList.empty()) throw std::out_of_range("the road has no segments");
  if (t >= 1) return {&*BezierSegmentList.back(), 1};
  const std::size_t count = std::min(SegmentLengthTStartEndList.size(), BezierSegmentList.size());
  for (std::size_t i = 0; i < count; ++i) {
    const auto& [length, tStart, tEnd] = SegmentLengthTStartEndList[i];
    // The first span that reaches t wins, so a joint belongs to the earlier segment. With spans
    // ending at 0.75 and 1, t = 0.9 falls in the second, at 0.15 / 0.25 = 0.6 of its own t.
    if (tEnd >= t) return {&*BezierSegmentList[i], InverseLerp(tStart, tEnd, t)};
  }
  // Reached, for one, when nothing has been measured yet; t then serves as the first segment's
  // own, which suits a road of one segment.
  return {&*BezierSegmentList.front(), t};
}

RoadFrame BezierSegment3DMeshGenerator::GetFrame(float t) const {
  RoadFrame frame;
  frame.Position = GetPositionForwardNormalForT(t, frame.Normal, frame.Forward);
  return frame;
}

Vector3 BezierSegment3DMeshGenerator::GetPositionForwardNormalForT(float t, Vector3& normal, Vector3& forward) const {
  const Place place = FindPlace(t);
  return place.segment->GetPosition(place.t, normal, forward);
}

Vector3 BezierSegment3DMeshGenerator::GetPositionForT(float t) const {
  const Place place = FindPlace(t);
  return place.segment->GetPosition(place.t);
}

Vector3 BezierSegment3DMeshGenerator::GetPositionForwardNormalForTSegment(const Ref<BezierSegment>& segment, float t,
                                                                          Vector3& normal, Vector3& forward) const {
  return segment->GetPosition(t, normal, forward);
}

void BezierSegment3DMeshGenerator::PositionTransform(const Ref<Transform>& transform, float t) const {
  const RoadFrame frame = GetFrame(t);
  transform->SetPositionAndRotation(frame.Position, Quaternion::LookRotation(frame.Forward, frame.Normal));
}

void BezierSegment3DMeshGenerator::OnDrawLines() {
  if (!CanDrawGizmos || BezierSegmentList.empty()) return;
  const RoadFrame frame = GetFrame(GizmoT);
  Lines::Color = GizmoColor;
  Lines::Sphere(frame.Position, GizmoRadius);
  Lines::Ray(frame.Position, frame.Normal * GizmoVectorLength);
  Lines::Ray(frame.Position, frame.Forward * GizmoVectorLength);
}

// ----------------------------------------------------------------------------------------------------------- distances

void RoadDistances::Measure(const BezierSegment3DMeshGenerator& road, int sampleCount) {
  _samples = {{0, 0}};
  Vector3 last = road.GetPositionForT(0);
  for (int i = 1; i < sampleCount; ++i) {
    const float t = i / (sampleCount - 1.f);
    const Vector3 position = road.GetPositionForT(t);
    _samples.push_back({t, _samples.back().distance + Distance(last, position)});
    last = position;
  }
  if (_samples.back().distance <= 0) return;
  // The road took other samples of itself: what both call its length must be the same.
  const float correction = road.TotalLength / _samples.back().distance;
  for (Sample& sample : _samples) sample.distance *= correction;
  // Set outright, because the product may round to slightly more than TotalLength. GetT at the
  // full length would then stay below 1, and a runner that waits for 1 would not finish.
  _samples.back().distance = road.TotalLength;
}

float RoadDistances::GetT(float distance) const {
  // Finds the first sample strictly beyond the distance, so its neighbour before it never has the
  // same distance. Between samples of t 0.5 at 20 and t 1 at 50, a distance of 35 lies halfway and
  // gives 0.75.
  const auto after = std::upper_bound(_samples.begin(), _samples.end(), distance,
                                      [](float distance, const Sample& sample) { return distance < sample.distance; });
  if (after == _samples.end()) return 1;
  // Only a negative distance gets here, as the first sample is at 0; without this test after[-1]
  // would read before the table.
  if (after == _samples.begin()) return 0;
  const Sample& before = after[-1];
  return Lerp(before.t, after->t, InverseLerp(before.distance, after->distance, distance));
}
