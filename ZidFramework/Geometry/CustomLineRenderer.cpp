/*
 * Builds a ribbon mesh along a list of points, and lets a trail feed that list from a moving
 * transform. Points and right vectors are two lists that share an index and change length
 * together. Changing a point or cutting the list ends in UpdateMesh, which rebuilds the whole
 * mesh, asking GetSide for each point's half width. The trail adds a point once the transform has
 * moved far enough, and has the oldest ones cut when there are too many.
 */
#include "ZidFramework/Geometry/CustomLineRenderer.h"

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Transform.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Geometry/MeshBuilding.h"

using namespace engine;

DESCRIBE(CustomLineRenderer,
         FIELDS(UseRight, StartWidth, EndWidth, UseWidthCurve, WidthCurve, SetUVByLength, UVLengthScale, UVYScale,
                StartColor, EndColor, UseGradient, Gradient, ShouldReverseIndices, SmoothCount, ForceYOffsetToZero,
                ForceDirectionToForward, MeshRenderer),
         OPERATIONS(SetPositionCount, SetSortingOrder, Clear, ClearToLastCount, UpdateMesh, RebuildMeshColors))

void CustomLineRenderer::OnCreated() {
  MyMeshFilter = Find<MeshFilter>();
  // Null until a mesh has been built. If UpdateMesh came first, this hands the filter the mesh
  // that already exists.
  MyMeshFilter->Mesh = _generatedMesh;
}

// -------------------------------------------------------------------------------------------------------------- points

void CustomLineRenderer::SetVertexCount(int count) {
  // Shrinking drops points from the end, and a negative count empties the line. The mesh stays as
  // it was until the caller rebuilds it.
  _points.resize(std::max(count, 0));
  _right.resize(_points.size());
}

void CustomLineRenderer::SetPosition(int index, const Vector3& position) {
  if (!HasEntry(_points, index, *this)) return;
  _points[index] = position;
  // Each of the points behind moves between its two neighbours as they were.
  const int smoothed = std::min(SmoothCount, index - 1);
  // Carries the old place of the point just moved. With 0, 2, 6 on an axis, a new point at 16 and
  // SmoothCount 2, 6 becomes (16 + 2) / 2 = 9 and 2 becomes (6 + 0) / 2 = 3. The first point never
  // moves.
  Vector3 next = position;
  for (int i = index - 1; i >= index - smoothed; --i) {
    const Vector3 middle = (next + _points[i - 1]) / 2;
    next = std::exchange(_points[i], middle);
  }
  UpdateMesh();
}

void CustomLineRenderer::AddPosition(const Vector3& position) {
  SetVertexCount(GetPositionCount() + 1);
  SetPosition(GetPositionCount() - 1, position);
}

void CustomLineRenderer::AddPosition(const Vector3& position, const Vector3& right) {
  SetVertexCount(GetPositionCount() + 1);
  // Has to be in place before SetPosition, which rebuilds the mesh at once.
  _right.back() = right;
  SetPosition(GetPositionCount() - 1, position);
}

int CustomLineRenderer::GetPositions(std::span<Vector3> path) const {
  const std::size_t count = std::min(path.size(), _points.size());
  std::copy_n(_points.begin(), count, path.begin());
  return static_cast<int>(count);
}

void CustomLineRenderer::Clear() {
  if (SetUVByLength) AccumulatedUVLength = 0;
  SetVertexCount(0);
  UpdateMesh();
}

void CustomLineRenderer::ClearToLastCount(int count) {
  count = std::max(count, 0);
  // Of 10 points with count 4, the 5 oldest are erased below and SetVertexCount then cuts the
  // newest, leaving the sixth to the ninth.
  const int dropped = GetPositionCount() - count - 1;  // at the start; the newest goes too
  if (dropped < 0) return;
  OnBeforeClearMesh.Invoke(_generatedMesh);
  if (SetUVByLength)  // the texture stays where it is
    for (int i = 0; i < dropped; ++i) AccumulatedUVLength += UVLengthScale * Distance(_points[i], _points[i + 1]);
  _points.erase(_points.begin(), _points.begin() + dropped);
  _right.erase(_right.begin(), _right.begin() + dropped);
  SetVertexCount(count);
  UpdateMesh();
}

// ---------------------------------------------------------------------------------------------------------------- mesh

// From a point to its edge.
Vector3 CustomLineRenderer::GetSide(int index) const {
  const int last = GetPositionCount() - 1;
  const float t = static_cast<float>(index) / last;
  float half = (UseWidthCurve ? WidthCurve.Evaluate(t) : Lerp(StartWidth, EndWidth, t)) / 2;
  Vector3 direction = (_points[std::min(index + 1, last)] - _points[std::max(index - 1, 0)]).Normalized();
  if (ForceDirectionToForward) {
    constexpr float kMostWidening = 4;  // a line that runs sideways would have no end of width
    // Sides that point straight along x must be longer to keep a slanting ribbon's width: at 45
    // degrees about 1.41 times, and never more than 4 times. The sign swaps the edges for a line
    // that runs towards -z.
    half /= Sign(direction.z) * std::max(std::abs(direction.z), 1 / kMostWidening);
    direction = Vector3::Forward;
  }
  if (UseRight) return _right[index] * -half;
  // The direction turned a quarter to the left on the ground: +z gives -x. It is shorter than 1 on
  // a slope, and only the normalized form below restores the full width.
  const Vector3 side(-direction.z, 0, direction.x);
  return (ForceYOffsetToZero ? side : side.Normalized()) * half;
}

std::vector<Color> CustomLineRenderer::GetColors() const {
  const int count = GetPositionCount();
  std::vector<Color> colors(2 * count);
  for (int i = 0; i < count; ++i) {
    // Divides by the number of gaps, so there must be two points or more; both callers see to
    // that.
    const float t = i / (count - 1.f);
    colors[i] = colors[count + i] = UseGradient ? Gradient.Evaluate(t) : Lerp(StartColor, EndColor, t);
  }
  return colors;
}

void CustomLineRenderer::UpdateMesh() {
  if (!MyMeshFilter) OnCreated();  // points may come before its object was ever active
  const int count = GetPositionCount();
  if (count < 2) {
    if (_generatedMesh) {
      _generatedMesh->Clear();
    } else {
      MyMeshFilter->Mesh = nullptr;
    }
    return;
  }

  std::vector<Vector3> vertices(2 * count);
  std::vector<Vector2> uvs(2 * count);
  // Starts with the length of the points already cut, so the remaining ones keep their texture
  // coordinates.
  float length = AccumulatedUVLength;
  for (int i = 0; i < count; ++i) {
    const Vector3 side = GetSide(i);
    // One edge fills the first count entries and the other the next count. The uvs, colours and
    // triangles rely on this layout.
    vertices[i] = _points[i] + side;
    vertices[count + i] = _points[i] - side;
    if (SetUVByLength) {
      if (i > 0) length += UVLengthScale * Distance(_points[i - 1], _points[i]);
      uvs[i] = {length, UVYScale};
      uvs[count + i] = {length, 0};
    } else {
      const float t = i / (count - 1.f);
      uvs[i] = {t, 0};
      uvs[count + i] = {t, UVYScale};
    }
  }
  std::vector<int> triangles;
  triangles.reserve(6 * (count - 1));
  if (ShouldReverseIndices) {
    for (int i = 0; i < count - 1; ++i) {
      AddTriangle(triangles, i, count + i, i + 1);
      AddTriangle(triangles, count + i, count + i + 1, i + 1);
    }
  } else {
    AddStrip(triangles, 0, count, count - 1);
  }

  if (!_generatedMesh) {
    _generatedMesh = Make<Mesh>();
    _generatedMesh->Name = "CustomLineRendererMesh";
  }
  _generatedMesh->Clear();
  _generatedMesh->SetVertices(std::move(vertices));
  _generatedMesh->SetTriangles(std::move(triangles));
  _generatedMesh->SetUvs(std::move(uvs));
  _generatedMesh->SetColors(GetColors());
  // Normals are derived from vertices and triangles, so this comes after both are set.
  _generatedMesh->RecalculateNormals();
  if (!MyMeshFilter->Mesh) MyMeshFilter->Mesh = _generatedMesh;
}

void CustomLineRenderer::RebuildMeshColors() {
  if (GetPositionCount() < 2) return;
  if (!_generatedMesh) {
    LogError("Mesh is null");
    return;
  }
  _generatedMesh->SetColors(GetColors());
}

// --------------------------------------------------------------------------------------------------------------- trail

DESCRIBE(CustomLineRendererTrailController,
         FIELDS(ShouldExecuteInEditMode, TrackingTransform, CLR, MinDistance, VertexLimitBeforeClear,
                VertexLimitToClearTo, UseRight, UseLateUpdate, UseCustomYPosition, CustomYPosition),
         OPERATIONS(Clear, CustomUpdate))

Vector3 CustomLineRendererTrailController::GetTrackingPosition() const {
  Vector3 position = TrackingTransform->GetPosition();
  if (UseCustomYPosition) position.y = CustomYPosition;
  return position;
}

void CustomLineRendererTrailController::Clear() {
  CLR->Clear();
  // The next point is measured from here, so the line stays empty until the transform has moved
  // MinDistance.
  _lastPosition = GetTrackingPosition();
}

void CustomLineRendererTrailController::CustomUpdate() {
  const Vector3 position = GetTrackingPosition();
  // Compares squares to save the root: a MinDistance of 0.5 is tested as 0.25. With 0, each call
  // adds a point, even at rest.
  if ((position - _lastPosition).SquaredLength() < MinDistance * MinDistance) return;
  if (UseRight) {
    CLR->AddPosition(position, TrackingTransform->GetRight());
  } else {
    CLR->AddPosition(position);
  }
  _lastPosition = position;
  if (CLR->GetPositionCount() > VertexLimitBeforeClear) CLR->ClearToLastCount(VertexLimitToClearTo);
}

void CustomLineRendererTrailController::OnReset() {
  FillOwn(*this, CLR);
  FillOwn(*this, TrackingTransform);
}

void CustomLineRendererTrailController::OnLateFrame() {
  // UseLateUpdate picks this callback or OnPhysicsStep; the other does nothing, so the trail is
  // not fed twice.
  if (UseLateUpdate) CustomUpdate();
}

void CustomLineRendererTrailController::OnPhysicsStep() {
  if (!UseLateUpdate) CustomUpdate();
}
