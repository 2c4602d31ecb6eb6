/*
 * Moulds a mesh of level rings by moving its vertices towards or away from the vertical axis. A
 * tap casts a ray into the scene, pushes the vertices of the middle ring near the hit, smooths
 * that ring and hands its radii, scaled by a profile over the height, to the rings between the two
 * ends. Setup has to run before that, since it builds the ring table and the outward directions.
 * The work is done on a copy of the vertices, which reaches the mesh through UpdateMesh. Two
 * smaller components drive this, one from a curve and one as a single piece with its own colour
 * and scale.
 */
#include "Games/Zuruviz/ZuruvizClay.h"

#include <algorithm>

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Geometry/GizmoUtilityZid.h"

using namespace engine;

DESCRIBE(ZuruvizRadialMeshDeformController,
         FIELDS(_meshFilter, _meshTransform, _meshCollider, _minRadius, _maxRadius, _castMask, _brushRadius,
                _brushStrength, _brushCurve, _brushCurveYPos, _radiusThresholdLarger, _radiusSmoothSpeedLarger,
                _radiusSmoothThreshold, _radiusSmoothSpeed, _useAngleSmooth, _radiusSmoothAngleThreshold,
                _radiusSmoothAngleSpeed, _yIndexToDraw, _gizmoNormalLength, _gizmoWireSphereRadius,
                _gizmoRadialGradient, _gizmosDrawRadialGradient))
DESCRIBE(ZuruvizRadialParametrizedController, FIELDS(_meshDeformController, _curveAround, _radiusRange),
         OPERATIONS(Apply))
DESCRIBE(ZuruvizObjectController,
         FIELDS(_mainTransform, _transformToSquashStretch, _transformMainScale, _scaleRange, _material, _renderer,
                OnColorChanged, _meshDeformController),
         OPERATIONS(ResetScale))

namespace {

float MeanOfNeighbours(const std::vector<float>& ring, std::size_t j) {
  // Adding the size first keeps the unsigned index from going below zero: in a ring of 5, vertex 0
  // has the neighbours 4 and 1.
  return (ring[(j + ring.size() - 1) % ring.size()] + ring[(j + 1) % ring.size()]) / 2;
}

Vector3 WayOnAxis(const Vector3& before) {
  return std::abs(before.x) > std::abs(before.z) ? Vector3(Sign(before.x), 0, 0) : Vector3(0, 0, -Sign(before.z));
}

}  // namespace

// May be called again, as Apply does, hence the clearing. Vertices share a ring only if their
// heights are exactly equal. The map keeps the heights ascending, so _yList runs from bottom to
// top, and the middle and the ends can be found by index.
void ZuruvizRadialMeshDeformController::Setup() {
  _mesh = _meshFilter->GetOwnMesh();
  _vertices = _mesh->GetVertices();
  _verticesOriginal.clear();
  _yToIndicesDict.clear();
  _yList.clear();
  for (int i = 0; i < std::ssize(_vertices); ++i) {
    _yToIndicesDict[_vertices[i].y].push_back(i);
    const Vector3 way = Flat(_vertices[i]).Normalized();
    // A vertex on the axis has no direction, and with a zero one SetRadius could not move it
    // outwards. It borrows an axis direction from the vertex before it; the very first has none to
    // borrow from and keeps zero.
    _verticesOriginal.push_back(way == Vector3() && i > 0 ? WayOnAxis(_verticesOriginal.back()) : way);
  }
  for (auto& [y, ring] : _yToIndicesDict) {
    _yList.push_back(y);
    // Sorting by angle makes neighbours in the list neighbours around the ring, and lets Smooth
    // pair vertices of different rings by index. That pairing fits only if the rings begin at the
    // same angle and are divided alike.
    std::ranges::stable_sort(ring, std::greater(), [&](int i) { return std::atan2(_vertices[i].z, _vertices[i].x); });
    if (y == 0) LogInfo(ring.size());
  }
  _yRange = {_yList.at(0), _yList.back()};
  if (_meshCollider) _meshCollider->Mesh = _mesh;
}

void ZuruvizRadialMeshDeformController::Tap(const Vector3& screenPosition, bool isPress) {
  const Ray ray = CameraManager::Instance->Camera->ScreenToRay(Vector2(screenPosition));
  const Hit hit = Physics::Raycast(ray, Infinity, _castMask, Triggers::Include);
  if (!hit) return;
  // Decided at the press and kept for the whole drag, so that a finger sliding off the clay does
  // not switch from growing to shrinking.
  if (isPress) _canOnlyIncrease = &hit.Collider->GetObject() == &_meshFilter->GetObject();
  const bool didChange = Brush(Flat(_meshTransform->ToLocalPoint(hit.Point)));
  Smooth();
  if (didChange) UpdateMesh();
}

bool ZuruvizRadialMeshDeformController::Brush(const Vector3& point) {
  bool didChange = false;
  for (const int i : GetMiddleRing()) {
    const Vector3 place = Flat(_vertices[i]);
    // A share of squared lengths: at half the brush's radius it is 0.25, not 0.5, and the curve is
    // read there.
    const float share = (place - point).SquaredLength() / (_brushRadius * _brushRadius);
    const float step = _brushStrength * Time::Step * _brushCurve.Evaluate(Clamp01(share)) * GetProfile(_vertices[i].y);
    // Written as a negation so that NaN is skipped too, which 0 / 0 gives for a brush of radius
    // zero right on a vertex.
    if (!(share <= 1) || step < 0) continue;
    const float now = place.Length();
    // The brush cannot push beyond its own reach: with the point at radius 1 and a brush of 0.25,
    // growth ends at 1.25 and shrinking at 0.75. A vertex under the brush already lies within
    // these bounds, so they never move it the wrong way.
    const float pushed = _canOnlyIncrease ? std::min(now + step, point.Length() + _brushRadius)
                                          : std::max(now - step, point.Length() - _brushRadius);
    const float radius = Clamp(pushed, _minRadius, _maxRadius);
    didChange |= radius != now;
    SetRadius(i, radius);
  }
  return didChange;
}

void ZuruvizRadialMeshDeformController::SetRadius(int vertex, float radius) {
  // Built from the stored direction instead of scaling the present position, so a vertex that was
  // brought to radius 0 can still come out again. The height stays.
  _vertices[vertex] = _verticesOriginal[vertex] * radius + Vector3::Up * _vertices[vertex].y;
}

std::vector<float> ZuruvizRadialMeshDeformController::MeasureMiddleRing() const {
  std::vector<float> radii;
  for (const int i : GetMiddleRing()) radii.push_back(Flat(_vertices[i]).Length());
  return radii;
}

void ZuruvizRadialMeshDeformController::Smooth() {
  const std::vector<int>& middle = GetMiddleRing();
  std::vector<float> radii = MeasureMiddleRing();
  for (std::size_t j = 0; j < middle.size(); ++j)
    if (const float jump = MeanOfNeighbours(radii, j) - radii[j]; std::abs(jump) >= _radiusThresholdLarger)
      SetRadius(middle[j],
                Clamp(radii[j] + Sign(jump) * Time::Step * _radiusSmoothSpeedLarger, _minRadius, _maxRadius));
  if (_useAngleSmooth) SmoothCorners(radii);

  radii = MeasureMiddleRing();
  for (std::size_t j = 0; j < middle.size(); ++j) {
    // Vertices close to the smallest radius get weight 0 and stay put, so a groove pressed to the
    // floor is not filled again. With 0.25 and a threshold of 0.05 this holds below 0.3.
    const bool isFree = std::abs(radii[j] - _minRadius) > _radiusSmoothThreshold;
    const float radius = Lerp(radii[j], MeanOfNeighbours(radii, j), isFree ? Time::Step * _radiusSmoothSpeed : 0.f);
    SetRadius(middle[j], radius);
    // The first and last rings keep their shape, and the middle one is already set. A ring with
    // fewer vertices than the middle takes just as many radii as it has.
    for (std::size_t k = 1; k + 1 < _yList.size(); ++k)
      if (const auto& ring = _yToIndicesDict[_yList[k]]; &ring != &middle && j < ring.size())
        SetRadius(ring[j], radius * GetProfile(_yList[k]));
  }
}

void ZuruvizRadialMeshDeformController::SmoothCorners(const std::vector<float>& radii) {
  const std::vector<int>& ring = GetMiddleRing();
  const std::size_t n = ring.size();
  std::vector<float> rounded = radii;
  for (std::size_t j = 0; j < n; ++j) {
    const Vector3& corner = _vertices[ring[j]];
    // The angle between the ways to both neighbours, 180 degrees on a straight line. A regular
    // ring of 12 has 150 and is left alone at a threshold of 135, while one of 6 has 120 and is
    // rounded everywhere.
    if (Angle(_vertices[ring[(j + 1) % n]] - corner, _vertices[ring[(j + n - 1) % n]] - corner) <
        _radiusSmoothAngleThreshold)
      rounded[j] = Lerp(radii[j], MeanOfNeighbours(radii, j), _radiusSmoothAngleSpeed * Time::Step);
  }
  for (std::size_t j = 0; j < n; ++j) SetRadius(ring[j], rounded[j]);
}

void ZuruvizRadialMeshDeformController::UpdateMesh() {
  _mesh->SetVertices(_vertices);  // the collider follows by itself
  _mesh->RecalculateNormals();
}

void ZuruvizRadialMeshDeformController::ApplyCurve(const Curve& curve, const Vector2& radiusRange) {
  const std::vector<int>& ring = GetMiddleRing();
  // Spreads the curve over the ring from first vertex to last: 5 vertices read it at 0, 0.25, 0.5,
  // 0.75 and 1. Values above 1 overshoot on purpose of the unclamped lerp: 1.2 over a range of 0.5
  // to 1.5 gives 1.7.
  for (std::size_t i = 0; i < ring.size(); ++i)
    SetRadius(ring[i],
              LerpUnclamped(radiusRange.x, radiusRange.y, curve.Evaluate(InverseLerp(0, ring.size() - 1.f, i))));
  Smooth();
  UpdateMesh();
}

void ZuruvizRadialMeshDeformController::OnDrawLines() {
  const Vector3 center = GetTransform().GetPosition();
  Lines::Color = Color::Red;
  GizmoUtilityZid::DrawCircleY(center, _minRadius, 48);
  Lines::Color = Color::Green;
  GizmoUtilityZid::DrawCircleY(center, _maxRadius, 48);
  Lines::Color = Color::Black;
  Lines::Sphere(center, _brushRadius);
  _yIndexCount = static_cast<int>(_yList.size());
  for (int k = 0; k < _yIndexCount; ++k) {
    if (_yIndexToDraw >= 0 && k != _yIndexToDraw) continue;
    const std::vector<int>& ring = _yToIndicesDict[_yList[k]];
    for (std::size_t i = 0; i < ring.size(); ++i) {
      // The gradient follows the sorted order of the ring and so makes that order visible;
      // otherwise the colours alternate from ring to ring.
      Lines::Color = _gizmosDrawRadialGradient ? _gizmoRadialGradient.Evaluate(InverseLerp(0, ring.size() - 1.f, i))
                     : k % 2                   ? Color::Green
                                               : Color::Red;
      const Vector3 place = _meshTransform->ToWorldPoint(_vertices[ring[i]]);
      Lines::Ray(place, _vertices[ring[i]].Normalized() * _gizmoNormalLength);
      if (_gizmoWireSphereRadius > 0) Lines::Sphere(place, _gizmoWireSphereRadius);
    }
  }
}

void ZuruvizRadialParametrizedController::Apply() {
  // ApplyCurve needs the ring table, which may not have been built yet.
  _meshDeformController->Setup();
  _meshDeformController->ApplyCurve(_curveAround, _radiusRange);
}

void ZuruvizObjectController::OnCreated() {
  _renderer->SetSharedMaterial(_material);
  _meshDeformController->Setup();
}

void ZuruvizObjectController::ScaleByDelta(float delta) {
  // The factor replaces the scale instead of multiplying it, so repeated calls do not add up. With
  // a range of 0.25 to 1, a factor of 2 gives 1 and 0.1 gives 0.25.
  _transformMainScale->SetLocalScale(Vector3::One * Clamp(delta, _scaleRange.x, _scaleRange.y));
}

void ZuruvizObjectController::SetColor(const Color& c) {
  _renderer->GetMaterial()->SetColor(c);
  OnColorChanged.Invoke(c);
}
