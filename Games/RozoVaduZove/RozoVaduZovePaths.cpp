/*
 * Turns slope definitions and jump ballistics into rows of sampled points that can be looked up by
 * distance. Both generators fill the tangents themselves and hand the positions to SetPositions,
 * which derives the segment lengths and the total. Meshes, elements and markers read those
 * results, so they come after sampling. Points are kept relative to the component's position,
 * which is added on lookup; its rotation and scale play no part.
 */
#include "Games/RozoVaduZove/RozoVaduZovePaths.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Scene.h"
#include "Games/RozoVaduZove/RozoVaduZoveElements.h"
#include "ZidFramework/Geometry/MeshBuilding.h"
#include "ZidFramework/Geometry/UprightTube.h"

using namespace engine;

DESCRIBE(RozoVaduZoveLevelPathBase)

int RozoVaduZoveLevelPathBase::CountSamples(float wanted) { return std::max(static_cast<int>(std::ceil(wanted)), 2); }

// Leaves one distance fewer than there are positions. The tangents are not touched here, so the
// caller must supply as many of them as positions.
void RozoVaduZoveLevelPathBase::SetPositions(std::vector<Vector3> positions) {
  _sampledPositions = std::move(positions);
  _sampledDistances.clear();
  _totalLength = 0;
  for (std::size_t i = 1; i < _sampledPositions.size(); ++i)
    _totalLength += _sampledDistances.emplace_back(Distance(_sampledPositions[i - 1], _sampledPositions[i]));
}

// Walks the segments and takes off each length passed. With lengths 3 and 4, a distance of 5
// leaves 2 after the first segment, so it returns 1 with t = 0.5.
int RozoVaduZoveLevelPathBase::GetSegmentFromDistance(float distance, float& t) const {
  const int count = static_cast<int>(_sampledDistances.size());
  for (int i = 0; i < count; distance -= _sampledDistances[i++])
    if (distance <= _sampledDistances[i]) {
      // Two samples in the same place make a segment of length 0, where the division would be 0 /
      // 0.
      t = _sampledDistances[i] > 0 ? distance / _sampledDistances[i] : 0;
      return i;
    }
  // Past the end, infinity included, this is the end of the last segment. Without segments the
  // result is -1, which the callers test before they index.
  t = 1;
  return count - 1;
}

Vector3 RozoVaduZoveLevelPathBase::SamplePosition(float distanceAlongRamp) const {
  float t;
  const int i = GetSegmentFromDistance(distanceAlongRamp, t);
  // The own position is added at lookup, so SetTop can move a finished path without sampling it
  // again.
  return GetTransform().GetPosition() + (i < 0 ? Vector3() : Lerp(_sampledPositions[i], _sampledPositions[i + 1], t));
}

Vector3 RozoVaduZoveLevelPathBase::SampleTangent(float distanceAlongRamp) const {
  float t;
  const int i = GetSegmentFromDistance(distanceAlongRamp, t);
  return i < 0 ? Vector3::Forward : Slerp(_sampledTangents[i], _sampledTangents[i + 1], Clamp01(t));
}

void RozoVaduZoveLevelPathBase::PlaceElements(float placementWidth, const Elements& elements,
                                              const TemplateMap& templateMap) {
  for (const auto& element : elements) {
    const auto found = templateMap.find(element.ElementType);
    if (found == templateMap.end() || !found->second) {
      LogError("No template for the element ", element.ElementType);
      continue;
    }
    // PositionX counts in half widths from the middle: at a width of 8, -0.5 is 2 metres to the
    // negative side. FactorAlongCurve is a share of the total length, so the path must be sampled
    // before.
    Copy(found->second, &GetTransform())
        ->Place(_totalLength * element.FactorAlongCurve, placementWidth / 2 * element.PositionX, *this);
  }
}

void RozoVaduZoveLevelPathBase::OnDrawLines() {
  const Vector3 origin = GetTransform().GetPosition();
  for (std::size_t i = 1; i < _sampledPositions.size(); ++i)
    Lines::Line(origin + _sampledPositions[i - 1], origin + _sampledPositions[i]);
  Lines::Color = Color(0, 1, 1);
  for (std::size_t i = 0; i < _sampledPositions.size(); ++i)
    Lines::Ray(origin + _sampledPositions[i], _sampledTangents[i]);
}

// -------------------------------------------------------------------------------------------------------------- slopes

DESCRIBE(RozoVaduZoveRampGenerator, FIELDS(SamplesPerUnit, EdgeCircleRadius, MeshWidthAdd, Filter, LeftEdgeFilter,
                                           RightEdgeFilter, MarkerTemplate, MarkerCount))

void RozoVaduZoveRampGenerator::Generate(const LevelDataSerializable_RozoVaduZove::SlopeDefinition& slope,
                                         const TemplateMap& templateMap, float pathWidth) {
  // A slope 10 long at 0.32 samples per unit wants 3.2 samples and gets 4.
  _samples = CountSamples(slope.SlopeLength * SamplesPerUnit);
  SampleProfile(slope);
  // The surface and its edge tubes use the widened value, while elements are spread over the plain
  // path width.
  const float width = pathWidth + MeshWidthAdd;
  GenerateSlope(width);
  GenerateCircleEdge(*LeftEdgeFilter, -width / 2);
  GenerateCircleEdge(*RightEdgeFilter, width / 2);
  PlaceElements(pathWidth, slope.Elements, templateMap);
  PlaceMarkers();
}

void RozoVaduZoveRampGenerator::PlaceMarkers() {
  // Three markers on a length of 60 stand at 0, 30 and 60. A single one stands at the start, as
  // the divisor is held at 1.
  for (int i = 0; MarkerTemplate && i < MarkerCount; ++i)
    Copy(MarkerTemplate, &GetTransform())->Place(_totalLength * i / std::max(MarkerCount - 1, 1), 0, *this);
}

void RozoVaduZoveRampGenerator::SampleProfile(const LevelDataSerializable_RozoVaduZove::SlopeDefinition& slope) {
  std::vector<Vector3> positions;
  // Starts at 0, so the lowest point is never above the component's own height.
  _minY = 0;
  for (int i = 0; i < _samples; ++i) {
    const float share = i / (_samples - 1.0f);
    positions.push_back({0, slope.SlopeCurve.Evaluate(share) * slope.SlopeHeight, share * slope.SlopeLength});
    _minY = std::min(_minY, positions.back().y);
  }
  // A tangent runs from the sample before to the sample after. The ends have one neighbour and use
  // themselves for the other: of 4 samples, the first takes 0 to 1, the second 0 to 2. This must
  // precede the move of the positions below.
  _sampledTangents.clear();
  for (int i = 0; i < _samples; ++i)
    _sampledTangents.push_back((positions[std::min(i + 1, _samples - 1)] - positions[std::max(i - 1, 0)]).Normalized());
  SetPositions(std::move(positions));
}

// Lays the same strip of vertices twice, so the upper and lower faces share none and can have
// normals of their own.
void RozoVaduZoveRampGenerator::GenerateSlope(float pathWidth) {
  std::vector<Vector3> vertices;
  std::vector<Vector2> uvs;
  for (int face = 0; face < 2; ++face)
    for (int i = 0; i < _samples; ++i)
      for (const float u : {0.0f, 1.0f}) {
        vertices.push_back(_sampledPositions[i] + Vector3::Right * ((u - 0.5f) * pathWidth));
        // V grows with the path's length instead of ending at 1, so a longer slope repeats its
        // texture rather than stretching it.
        uvs.push_back({u, GetV(i)});
      }
  std::vector<int> triangles;
  // Each sample adds a left and a right vertex, so left + 2 is the next left one. With 4 samples
  // the underside begins at 8; the upper quads start at 0, 2 and 4, the lower ones at 8, 10 and
  // 12.
  const int underside = 2 * _samples;
  for (int left = 0; left < underside - 2; left += 2) AddQuad(triangles, left, left + 2, left + 1, left + 3);
  // The two middle corners are swapped against the loop above, which turns the winding and makes
  // these quads face the other way.
  for (int left = underside; left < 2 * underside - 2; left += 2)
    AddQuad(triangles, left, left + 1, left + 2, left + 3);

  const Ref<Mesh> mesh = Make<Mesh>();
  mesh->SetVertices(std::move(vertices));
  mesh->SetTriangles(std::move(triangles));
  mesh->SetUvs(std::move(uvs));
  mesh->RecalculateNormals();
  mesh->RecalculateTangents();
  Show(*Filter, mesh);
}

void RozoVaduZoveRampGenerator::GenerateCircleEdge(MeshFilter& filter, float xOffset) {
  std::vector<UprightTubeRing> rings;
  for (int i = 0; i < _samples; ++i) rings.push_back({_sampledPositions[i] + Vector3::Right * xOffset, GetV(i)});
  Show(filter, MakeUprightTube(rings, EdgeCircleRadius, 16));
}

void RozoVaduZoveRampGenerator::Show(MeshFilter& filter, const Ref<Mesh>& mesh) {
  // A new slot for each call keeps the surface and the two tubes apart, and OnDestroyed goes
  // through these slots.
  ReplaceMesh(_meshes.emplace_back(), mesh, &filter, filter.Find<MeshCollider>());
}

void RozoVaduZoveRampGenerator::OnDestroyed() {
  for (const Ref<Mesh>& mesh : _meshes) Destroy(mesh);
}

// --------------------------------------------------------------------------------------------------------------- jumps

DESCRIBE(RozoVaduZoveJumpCurve, FIELDS(SamplesPerSecond))

void RozoVaduZoveJumpCurve::Generate(float acceleration, const Vector3& startingVelocity,
                                     const Vector3& startingPosition) {
  _acceleration = acceleration;
  _startingVelocity = startingVelocity;
  // Stored relative to the component, which must therefore already stand in its place. The height
  // in the root below is still the one in the world.
  _startingPosition = startingPosition - GetTransform().GetPosition();
  const float up = startingVelocity.y;
  // Solves y + up * t + acceleration * t * t / 2 = 0. Under a downward, negative acceleration this
  // root is the later one: from height 10 with up = 5 and acceleration -10 it is (-5 - 15) / -10 =
  // 2 seconds.
  GenerateSamples((-up - std::sqrt(up * up - 2 * acceleration * startingPosition.y)) / acceleration);
}

void RozoVaduZoveJumpCurve::Generate(float acceleration, const Vector3& startingVelocity,
                                     const Vector3& startingPosition, float finalSlope) {
  _acceleration = acceleration;
  _startingVelocity = startingVelocity;
  _startingPosition = startingPosition;
  // Finds when vertical speed over z speed equals finalSlope, which is negative downhill. With z
  // speed 10, upward speed 5, acceleration -10 and slope -1, that is (-10 - 5) / -10 = 1.5
  // seconds.
  GenerateSamples((startingVelocity.z * finalSlope - startingVelocity.y) / acceleration);
}

void RozoVaduZoveJumpCurve::GenerateSamples(float finalTime) {
  // Catches a root of a negative number, a division by zero acceleration and a meeting point in
  // the past. The arc then becomes two samples in one place, with length 0.
  if (!std::isfinite(finalTime) || finalTime < 0) {
    LogError("A jump never meets what follows it: a slope must begin steeper downhill than the one before it ends");
    finalTime = 0;
  }
  const int count = CountSamples(SamplesPerSecond * finalTime);
  std::vector<Vector3> positions;
  _sampledTangents.clear();
  for (int i = 0; i < count; ++i) {
    // Samples are even in time, not in distance: 1.5 seconds at 3 per second give 5 samples, 0.375
    // seconds apart.
    const float time = i * finalTime / (count - 1);
    positions.push_back(SampleParabolaPosition(time));
    _sampledTangents.push_back(SampleParabolaTangent(time));
  }
  SetPositions(std::move(positions));
}

Vector3 RozoVaduZoveJumpCurve::SampleParabolaPosition(float time) const {
  return _startingPosition + _startingVelocity * time + Vector3::Up * (_acceleration * time * time / 2);
}

Vector3 RozoVaduZoveJumpCurve::SampleParabolaTangent(float time) const {
  return (_startingVelocity + Vector3::Up * (_acceleration * time)).Normalized();
}
