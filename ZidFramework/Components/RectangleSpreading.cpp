/*
 * Grows a flat area over the ground, either as a rectangle put together from scaled parts or as a
 * slab whose outline is pushed outwards by a brush. The rectangle's controller joins each reached
 * spot to the bounds so far, cuts them to its limits and passes the result to its side pieces. The
 * slab's controller keeps a border ring and a limit ring of equal length, moves border points
 * towards their partners and rebuilds the mesh from them. GenerateMesh must come first, as it
 * makes both rings. Each controller raises an event when it is full.
 */
#include "ZidFramework/Components/RectangleSpreading.h"

#include <algorithm>

#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Flat.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------- the rectangle

DESCRIBE(RectangleSpreadingTopChunk,
         FIELDS(IsSideAlongZAxis, MainTransform, OuterTransform, CenterTransform, InnerTransform, CornerTransform))

void RectangleSpreadingTopChunk::Apply(const Vector3& center, const Vector3& scale) {
  // Half the size across the side, but the full length along it: for a side along z, a scale of 6
  // by 4 gives 3 and 4.
  const float across = (IsSideAlongZAxis ? scale.x : scale.z) / 2;
  const float along = IsSideAlongZAxis ? scale.z : scale.x;
  const auto moveOnGround = [](Transform& transform, const Vector3& to) {
    transform.SetPosition({to.x, transform.GetPosition().y, to.z});
  };
  const Vector3 right = MainTransform->GetRight();
  // MainTransform's right must point out of the rectangle. With 3 across, the piece sits 2.5 from
  // the center, half a unit inside the edge.
  moveOnGround(*MainTransform, center + right * (across - 0.5f));
  const Vector3 inner = InnerTransform->GetLocalScale();
  // The strips are stretched along their own z and stay short of the corners: at a length of 4 the
  // inner one gets 3.4, the other two 3.8.
  InnerTransform->SetLocalScale({inner.x, inner.y, along - 0.6f});
  const Vector3 middle = CenterTransform->GetLocalScale();
  for (const Ref<Transform>& part : {CenterTransform, OuterTransform})
    part->SetLocalScale({middle.x, middle.y, along - 0.2f});
  // Lands on the corner itself, at the forward end of this side: in the example 2 forward and 3 to
  // the right of the center.
  moveOnGround(*CornerTransform, center + MainTransform->GetForward() * (along / 2) + right * across);
}

DESCRIBE(RectangleSpreadingController,
         FIELDS(CenterTransformToScalePosition, SideRootScaleYTransform, TopChunkList, SizeLimits, ReachOffset,
                MinScale, MinReachedSizeLeftBottom, MaxReachedSizeRightTop),
         OPERATIONS(UpdateSpreading))

void RectangleSpreadingController::OnCreated() {
  CenterPosition = GetTransform().GetPosition();
  // SizeLimits are half sizes, its y standing for z on the ground: 5 and 3 give a full area of 60.
  // Center and limits are fixed here, so moving the object later doesn't move them.
  FinalSurface = 4 * SizeLimits.x * SizeLimits.y;
  SizeLimitsRuntimeX = {CenterPosition.x - SizeLimits.x, CenterPosition.x + SizeLimits.x};
  SizeLimitsRuntimeZ = {CenterPosition.z - SizeLimits.y, CenterPosition.z + SizeLimits.y};
}

void RectangleSpreadingController::UpdateSpreading(const Vector3& position) {
  Grow(position - ReachOffset, position + ReachOffset);
}

void RectangleSpreadingController::UpdateSpreadingDirection(const Vector3& screenSpaceDeltaRaw, float speed) {
  const Vector3 way = Vector3(screenSpaceDeltaRaw.x, 0, screenSpaceDeltaRaw.y) * (speed * Time::Step);
  // Makes sure the bounds have some size about the origin before they are pushed.
  Cover(-ReachOffset, ReachOffset);
  // Both corners are shifted and then joined with the old bounds, so the area grows ahead and
  // stays behind: -1 to 1 pushed by 0.5 becomes -1 to 1.5.
  Grow(MinReachedSizeLeftBottom + way, MaxReachedSizeRightTop + way);
}

void RectangleSpreadingController::Cover(const Vector3& min, const Vector3& max) {
  Vector3& low = MinReachedSizeLeftBottom;
  Vector3& high = MaxReachedSizeRightTop;
  // Joining can only widen the bounds. Heights are left alone.
  low = {std::min(low.x, min.x), low.y, std::min(low.z, min.z)};
  high = {std::max(high.x, max.x), high.y, std::max(high.z, max.z)};
}

void RectangleSpreadingController::Grow(const Vector3& min, const Vector3& max) {
  Cover(min, max);
  Vector3& low = MinReachedSizeLeftBottom;
  Vector3& high = MaxReachedSizeRightTop;
  // Cut after joining, so no spot, however far out, takes the bounds past the limits.
  low = {std::max(low.x, SizeLimitsRuntimeX.x), low.y, std::max(low.z, SizeLimitsRuntimeZ.x)};
  high = {std::min(high.x, SizeLimitsRuntimeX.y), high.y, std::min(high.z, SizeLimitsRuntimeZ.y)};

  // The corners' own heights, averaged, are added to that of the center, so the part stays level
  // with it while they are 0.
  const Vector3 center = Vector3(0, CenterPosition.y, 0) + (low + high) / 2;
  const Vector3 size = high - low;
  // The size is used as the scale, which fits parts that are one unit wide when unscaled.
  const Vector3 scale(size.x, 1, size.z);
  CenterTransformToScalePosition->SetPosition(center);
  CenterTransformToScalePosition->SetLocalScale(scale);
  for (const auto& chunk : TopChunkList) chunk->Apply(center, scale);

  const float surface = size.x * size.z;
  const Vector3 side = SideRootScaleYTransform->GetLocalScale();
  // The side sinks as the area fills: at 15 of 60 its height scale is 0.75, and it stops at
  // MinScale.
  SideRootScaleYTransform->SetLocalScale(
      {side.x, std::max(1 - InverseLerp(0, FinalSurface, surface), MinScale), side.z});
  // Raised on every call while the area is full, so listeners must put up with repeats.
  if (surface >= FinalSurface) OnLimitsReached.Invoke();
}

// ------------------------------------------------------------------------------------------------------------ the slab

DESCRIBE(RectangleSpreadingMeshController,
         FIELDS(MyMeshFilter, Height, LocalExtentLimits, DebugLocalCenter, DebugLocalExtents, DebugVerticesPerSide,
                DebugBrushRadius, DebugBrushStrength, DebugBrushAnimationCurveFalloff, CurrentJoystickType,
                JoystickClosestVertexByAngleDistanceReduction, JoystickClosestVertexByDistanceWithinAngleRange),
         OPERATIONS(GenerateMeshWithDefaultParameters, ClearMesh),
         OVERLOAD(UpdateMeshWithDefaultParameters, const Vector3&))

void RectangleSpreadingMeshController::OnReset() { FillOwn(*this, MyMeshFilter); }

std::vector<Vector3> RectangleSpreadingMeshController::MakeRing(const Vector3& extents) const {
  const float x = extents.x, z = extents.z;
  // The first corner is repeated at the end to close the ring.
  const Vector3 corners[] = {{-x, 0, -z}, {x, 0, -z}, {x, 0, z}, {-x, 0, z}, {-x, 0, -z}};
  std::vector<Vector3> ring;
  // Each side has both its end points, so corners occur twice: 3 per side give 12 points, at 0,
  // 0.5 and 1 of each side. The division needs at least 2 per side, which GenerateMesh sees to.
  for (int side = 0; side < 4; ++side)
    for (int i = 0; i < _verticesPerSide; ++i)
      ring.push_back(_localCenter + Lerp(corners[side], corners[side + 1], i / (_verticesPerSide - 1.f)));
  return ring;
}

void RectangleSpreadingMeshController::GenerateMesh(const Vector3& localCenter, const Vector3& localExtents,
                                                    int verticesPerSide) {
  _localCenter = localCenter;
  _localExtents = localExtents;
  _verticesPerSide = std::max(verticesPerSide, 2);
  _border = MakeRing(localExtents);
  // Made with the same count and center as the border, so that equal indices belong together.
  // MakeRing reads both from the fields, which is why they are set before.
  _limits = MakeRing(LocalExtentLimits);
  Rebuild();
}

void RectangleSpreadingMeshController::GenerateMeshWithDefaultParameters() {
  GenerateMesh(DebugLocalCenter, DebugLocalExtents, DebugVerticesPerSide);
}

// A fan on top, and walls with vertices of their own, so that the edges look sharp.
void RectangleSpreadingMeshController::Rebuild() {
  const Vector3 up(0, Height, 0);
  const int count = static_cast<int>(_border.size());
  std::vector<Vector3> vertices{_localCenter + up};
  for (const Vector3& point : _border) vertices.push_back(point + up);
  // All lower wall points come first, then all raised ones, two for each stretch. The last point
  // of a side is skipped, as the next one is its twin on the following side; that also keeps i + 1
  // inside the ring.
  for (const Vector3& rise : {Vector3::Zero, up})
    for (int i = 0; i < count; ++i)
      if (i % _verticesPerSide != _verticesPerSide - 1)
        vertices.insert(vertices.end(), {_border[i] + rise, _border[i + 1] + rise});

  // Each side has one stretch fewer than points. With 3 per side there are 12 points and 8
  // stretches, so 1 + 12 + 16 + 16 = 45 vertices.
  const int segments = count - 4;
  std::vector<int> triangles;
  // Vertex 0 is the middle, so border point i is vertex i + 1.
  for (int i = 0; i < count; ++i)
    if (i % _verticesPerSide != _verticesPerSide - 1) AddTriangle(triangles, 0, i + 2, i + 1);
  for (int i = 0; i < segments; ++i) {
    // Walls start behind the middle and the border. In the example the first one has its lower
    // points at 13 and 14 and its raised ones at 29 and 30.
    const int base = count + 1 + 2 * i, raised = base + 2 * segments;
    AddQuad(triangles, base, raised, base + 1, raised + 1);
  }

  // Laid out again only when the number of vertices changes. While the brush moves the border,
  // each point keeps its coordinates and the texture stretches along.
  if (_uvs.size() != vertices.size()) {
    const Vector3 min = _localCenter - _localExtents, max = _localCenter + _localExtents;
    _uvs = {{0.5f, 0.5f}};
    for (const Vector3& point : _border)
      _uvs.emplace_back(InverseLerp(min.x, max.x, point.x), InverseLerp(min.z, max.z, point.z));
    _uvs.resize(vertices.size());
  }

  if (!MyMesh) MyMesh = Make<Mesh>();
  MyMeshFilter->Mesh = MyMesh;
  // Emptied first, so old triangles never refer to vertices that the new set may lack.
  MyMesh->Clear();
  MyMesh->SetVertices(std::move(vertices));
  MyMesh->SetTriangles(std::move(triangles));
  MyMesh->SetUvs(_uvs);
  MyMesh->RecalculateNormals();
}

void RectangleSpreadingMeshController::ClearMesh() {
  Destroy(std::exchange(MyMesh, nullptr));
  // Without this the next mesh of the same size would take over the old texture coordinates. The
  // rings stay, so a later brush stroke can build the mesh again.
  _uvs.clear();
}

void RectangleSpreadingMeshController::UpdateMesh(const Vector3& localSpreadPosition, float brushRadius,
                                                  float brushStrength, const Curve& brushFalloffCurve) {
  if (brushRadius <= 0) return;
  bool hasMoved = false;
  for (std::size_t i = 0; i < _border.size(); ++i) {
    const float distance = Distance(_border[i], localSpreadPosition);
    if (distance > brushRadius) continue;
    const float step = brushFalloffCurve.Evaluate(distance / (brushRadius * brushRadius)) * brushStrength;
    // Each point heads straight for its own limit and stops there, so a strong stroke doesn't
    // overshoot.
    const Vector3 moved = MoveTowards(_border[i], _limits[i], step);
    hasMoved |= moved != _border[i];
    _border[i] = moved;
  }
  // Saves a rebuild when the brush touches nothing or only points that have arrived. It also keeps
  // the event below to the stroke that brings in the last point, until a new mesh is generated.
  if (!hasMoved) return;
  Rebuild();
  if (_border == _limits) OnAllVerticesMovedToLimit.Invoke();
}

void RectangleSpreadingMeshController::UpdateMeshWithDefaultParameters(const Vector3& localSpreadPosition) {
  UpdateMesh(localSpreadPosition, DebugBrushRadius, DebugBrushStrength, DebugBrushAnimationCurveFalloff);
}

void RectangleSpreadingMeshController::UpdateMeshWithDefaultParameters(const Vector3& currentPosition,
                                                                       const Vector3& pressPosition) {
  DebugSpreadDirection = (currentPosition - pressPosition).Normalized();
  // Flattened after normalizing, so it may be shorter than 1; only its angle is used.
  DebugSpreadDirection.y = 0;
  if (_border.empty()) return;
  const int count = static_cast<int>(_border.size());
  // Angles and distances are taken from the local origin, not from the center of the mesh.
  const auto angleTo = [this](const Vector3& point) { return Angle(DebugSpreadDirection, Flat(point)); };
  const auto isAhead = [&](const Vector3& a, const Vector3& b) { return angleTo(a) < angleTo(b); };
  const auto isNearer = [](const Vector3& a, const Vector3& b) { return a.SquaredLength() < b.SquaredLength(); };
  const int ahead = static_cast<int>(std::min_element(_border.begin(), _border.end(), isAhead) - _border.begin());
  const float reduction = JoystickClosestVertexByAngleDistanceReduction;
  Vector3 point = _border[ahead];
  switch (CurrentJoystickType) {
    case JoystickType::ClosestVertexByAngle:
      break;
    case JoystickType::ClosestVertexByAngle_ClosestNeighbourByDistance:
      // Of the best point and its two neighbours, the one nearest the origin wins, so a dent is
      // filled before a bulge grows. The indices wrap around the ring.
      point = std::min({point, _border[(ahead + count - 1) % count], _border[(ahead + 1) % count]}, isNearer);
      break;
    case JoystickType::ClosestVertexByDistanceWithinAngle: {
      float distance = Infinity;
      for (const Vector3& other : _border)
        if (angleTo(other) <= JoystickClosestVertexByDistanceWithinAngleRange)
          distance = std::min(distance, other.Length());
      // No point lies within the angle, so there is nothing to push.
      if (distance == Infinity) return;
      // Keeps the direction of the best point but takes the shortest distance in range: with
      // points at 3, 2.5 and 2, the brush goes to 2.
      point = point.Normalized() * distance;
      break;
    }
    default:
      return;
  }
  // Pulls the brush inwards, at most to the origin: a point 2 away with a reduction of 0.5 is
  // brushed from 1.5.
  UpdateMeshWithDefaultParameters(MoveTowards(point, Vector3::Zero, reduction));
}

void RectangleSpreadingMeshController::OnDrawLines() {
  for (const auto& [ring, color] : {std::pair(&_border, Color::Red), std::pair(&_limits, Color::Blue)})
    for (std::size_t i = 0; i < ring->size(); ++i) {
      const Vector3 point = GetTransform().ToWorldPoint((*ring)[i]);
      Lines::Color = Color::White;
      // The first point of a side gets no line, since its forerunner is its twin, or for index 0
      // doesn't exist.
      if (static_cast<int>(i) % _verticesPerSide > 0) Lines::Line(GetTransform().ToWorldPoint((*ring)[i - 1]), point);
      Lines::Color = color;
      Lines::Sphere(point, 0.025f);
    }
}
