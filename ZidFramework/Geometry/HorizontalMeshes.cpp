/*
 * Builds a filled mesh between an outline and a flat floor and, if asked, gives a 2D collider the
 * same closed shape. Generate holds the shared steps and gets the outline from the subclass
 * through GeneratePointList_Internal. One subclass passes on the points of a BezierSegment, the
 * other those of an AnimationCurveSegment, which samples its curve around its transform's
 * position.
 */
#include "ZidFramework/Geometry/HorizontalMeshes.h"

#include "Engine/Physics2D/Collider2D.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Transform.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Geometry/BezierRoad.h"

using namespace engine;

// --------------------------------------------------------------------------------------------------------- the filling

DESCRIBE(BaseHorizontalMeshGenerator, FIELDS(UsePolygonCollider, MyPolygonCollider, MinY, UseUVs))

void BaseHorizontalMeshGenerator::Generate() {
  std::vector<Vector2> points = GeneratePointList_Internal();
  const int count = static_cast<int>(points.size());
  if (count < 2) return Log(LogLevel::Error, "The outline needs a SampleCount of 2 or more", this);
  // The mesh is taken only after the count check, because TakeMesh empties it: an outline that is
  // too short leaves the old shape standing.
  Mesh& mesh = TakeMesh();

  std::vector<Vector2> corners = points;  // the outline, then the floor below it
  for (const Vector2& point : points) corners.emplace_back(point.x, MinY);
  std::vector<int> triangles;
  // With 3 outline points the floor has indices 3 to 5, and the first of the 2 quads becomes the
  // triangles 0, 1, 3 and 3, 1, 4.
  AddStrip(triangles, 0, count, count - 1);
  mesh.SetVertices({corners.begin(), corners.end()});
  mesh.SetTriangles(std::move(triangles));
  // The corners double as texture coordinates, so they are moved away only after the vertices were
  // copied from them.
  if (UseUVs) mesh.SetUvs(std::move(corners));

  if (!UsePolygonCollider || !MyPolygonCollider) return;
  // The floor is added from the last point back to the first, so the path runs round the shape
  // without crossing itself.
  points.insert(points.end(), {{points.back().x, MinY}, {points.front().x, MinY}});
  MyPolygonCollider->Path = std::move(points);
}

void BaseHorizontalMeshGenerator::OnReset() {
  Super::OnReset();
  FillOwn(*this, MyPolygonCollider);
}

DESCRIBE(BezierSegmentHorizontalMeshGenerator, FIELDS(BezierSegment))

void BezierSegmentHorizontalMeshGenerator::OnReset() {
  Super::OnReset();
  // A segment that is already assigned stays. The leading colons name the type, which the member
  // of the same name hides here.
  if (!BezierSegment) BezierSegment = FindInChildren<::BezierSegment>();
}

std::vector<Vector2> BezierSegmentHorizontalMeshGenerator::GeneratePointList_Internal() {
  return BezierSegment->GetPoints2D();
}

DESCRIBE(AnimationCurveHorizontalMeshGenerator, FIELDS(AnimationCurveSegment))

std::vector<Vector2> AnimationCurveHorizontalMeshGenerator::GeneratePointList_Internal() {
  return AnimationCurveSegment->GetPoints();
}

// --------------------------------------------------------------------------------------------------- the drawn outline

DESCRIBE(AnimationCurveSegment,
         FIELDS(MyTransform, Curve, SampleCount, LeftOffsetX, RightOffsetX, UpOffsetY, DownOffsetY, DrawGizmos,
                DrawGizmoCurveForward, GizmoSampleRate, GizmoCurveT, GizmoCurveColor))

Vector3 AnimationCurveSegment::TtoPosition(float t) const {
  // Only the transform's position counts, not its rotation or scale. With the default offsets, t =
  // 0.25 and a curve value of 0.5 give the offset (2.5, 5).
  return MyTransform->GetPosition() +
         Vector3(Lerp(LeftOffsetX, RightOffsetX, t), Lerp(DownOffsetY, UpOffsetY, Curve.Evaluate(t)), 0);
}

std::vector<Vector2> AnimationCurveSegment::GetPoints() const {
  std::vector<Vector2> points;
  // Both ends are sampled: 5 samples give t = 0, 0.25, 0.5, 0.75 and 1. A single sample divides by
  // 1 instead of 0.
  for (int i = 0; i < SampleCount; ++i) points.emplace_back(TtoPosition(i / std::max(SampleCount - 1.f, 1.f)));
  return points;
}

void AnimationCurveSegment::OnReset() { FillOwn(*this, MyTransform); }

void AnimationCurveSegment::OnDrawLines() {
  if (!DrawGizmos || !MyTransform) return;
  // A step of 0 or less would keep the loop below from ending.
  GizmoSampleRate = std::max(GizmoSampleRate, 0.001f);
  Lines::Color = GizmoCurveColor;
  Vector3 last = TtoPosition(0);
  for (float t = 0; t <= 1; t += GizmoSampleRate) {
    const Vector3 next = TtoPosition(t);
    Lines::Line(last, next);
    Lines::Color = Color::Red;  // the colour marks the start
    last = next;
  }
  // The steps may stop short of 1, as 0.3 does at 0.9, so the rest is drawn separately.
  Lines::Line(last, TtoPosition(1));

  Lines::Color = Color::White;
  const Vector3 marked = TtoPosition(GizmoCurveT);
  Lines::Sphere(marked + Vector3::Up * 10, 1);
  Lines::Ray(marked, Vector3::Up * 10);
}
