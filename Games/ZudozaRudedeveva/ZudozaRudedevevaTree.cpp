/*
 * Decides which swings hurt the tree, shows the wound and fells it. Cut turns a swing's plane into
 * a height on the trunk's axis, and only heights inside the moving zone change health; when none
 * is left the game is won and the top part is let go. The dentable chunk counts its hits for each
 * side and presses a band of vertices inwards, working from the original mesh each time. The fall
 * uses the dented mesh for collision and tips the top towards the side with more hits.
 */
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaTree.h"

#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(ZudozaRudedevevaCutZoneController, FIELDS(_topTransform, _bottomTransform, _sizeRange, _centerRange,
                                                   _sizeSinePeriodOffset, _centerSinePeriodOffset))
DESCRIBE(ZudozaRudedevevaDentableCylinderChunkController,
         FIELDS(_vertexSelectionMode, _maxHitCount, _yProximity, _xzProximity, OnFirstCut, OnMaxHitCountReached,
                _originalMesh, _meshFilter),
         OPERATIONS(Hit, TestHitLeft, TestHitRight))
DESCRIBE(ZudozaRudedevevaTreeController,
         FIELDS(_initialHealthCount, _myTransform, _cutZoneController, _topTransformForcePosition, _topRigidbody,
                _topColliderList, _topMeshCollider, _topDentableController, _bottomMeshCollider,
                _bottomDentableController, _bendForce, OnSetup, OnSwingStart, OnCut, OnCutAxePosition, OnDie),
         OPERATIONS(Setup))

// ------------------------------------------------------------------------------------------------------------ the zone

void ZudozaRudedevevaCutZoneController::OnFrame() {
  // Maps the sine from -1..1 to 0..1 and then onto the range: for a range of 1 to 3, a sine of 0
  // gives 2 and a sine of 1 gives 3. In the second argument, x sets the pace and y shifts the
  // start.
  const auto wave = [](const Vector2& range, const Vector2& sine) {
    return Lerp(range.x, range.y, static_cast<float>(std::sin(Time::Now * sine.x + sine.y)) * 0.5f + 0.5f);
  };
  const auto lift = [](Transform& marker, float y) {
    marker.SetPosition({marker.GetPosition().x, y, marker.GetPosition().z});
  };
  _size = wave(_sizeRange, _sizeSinePeriodOffset);
  _center = wave(_centerRange, _centerSinePeriodOffset);
  lift(*_topTransform, GetTopLimit());
  lift(*_bottomTransform, GetBottomLimit());
}

void ZudozaRudedevevaCutZoneController::OnDrawLines() {
  const Vector3 at = GetTransform().GetPosition();
  Lines::Color = Color::Red;
  Lines::Line({at.x, _sizeRange.x, at.z}, {at.x, _sizeRange.y, at.z});
  Lines::Color = Color::Green;
  Lines::Line({at.x + 0.01f, _centerRange.x, at.z + 0.01f}, {at.x + 0.01f, _centerRange.y, at.z + 0.01f});
}

// ----------------------------------------------------------------------------------------------------------- the notch

void ZudozaRudedevevaDentableCylinderChunkController::OnFirstFrame() {
  if (!_originalMesh) _originalMesh = _meshFilter->Mesh;
  _newMesh = _meshFilter->GetOwnMesh();
  const std::vector<Vector3>& vertices = _originalMesh->GetVertices();
  float lowest = Infinity, highest = -Infinity;
  for (const Vector3& vertex : vertices) {
    // A negative _xzProximity lets each vertex count; otherwise only those near the axis set the
    // two ends. If none does, the ends stay infinite, IsInBand refuses every vertex and Dent does
    // nothing.
    if (_xzProximity >= 0 && std::hypot(vertex.x, vertex.z) >= _xzProximity) continue;
    lowest = std::min(lowest, vertex.y);
    highest = std::max(highest, vertex.y);
  }
  for (int i = 0; i < _originalMesh->GetVertexCount(); ++i) {
    if (!IsInBand(vertices[i].y, lowest, highest)) continue;
    _centerVerticesIndicesList.push_back(i);
    _cachedDistanceRange = {std::min(_cachedDistanceRange.x, vertices[i].x),
                            std::max(_cachedDistanceRange.y, vertices[i].x)};
  }
}

// In the middle mode, ends at 0 and 2 with a proximity of 0.1 take a vertex at 1.05 but not one at
// 1.2. A flat mesh yields nothing there, since the middle must be strictly nearer than both ends.
bool ZudozaRudedevevaDentableCylinderChunkController::IsInBand(float y, float lowest, float highest) const {
  const float toLow = std::abs(y - lowest), toHigh = std::abs(y - highest),
              toMiddle = std::abs(y - (lowest + highest) / 2);
  if (_vertexSelectionMode == VertexSelectionType::MinY) return toLow <= toHigh && toLow <= _yProximity;
  if (_vertexSelectionMode == VertexSelectionType::MaxY) return toHigh <= toLow && toHigh <= _yProximity;
  return toMiddle < toLow && toMiddle < toHigh && toMiddle <= _yProximity;
}

void ZudozaRudedevevaDentableCylinderChunkController::Hit(bool isFromLeft) {
  if (_didReachMaxHitCount) return;
  if (_currentLeftHitCount + _currentRightHitCount == 0) OnFirstCut.Invoke();
  ++(isFromLeft ? _currentLeftHitCount : _currentRightHitCount);
  const float most = static_cast<float>(std::max(_maxHitCount, 1));
  // Hits move the edge on their own side inwards: with a maximum of 4, one left and two right hits
  // on a trunk from -1 to 1 leave -0.5 to 0. Counting ends at the maximum, so the edges may meet
  // but don't cross.
  Dent(_currentLeftHitCount / most, 1 - _currentRightHitCount / most);
  _didReachMaxHitCount = _currentLeftHitCount + _currentRightHitCount >= _maxHitCount;
  if (_didReachMaxHitCount) OnMaxHitCountReached.Invoke();
}

void ZudozaRudedevevaDentableCylinderChunkController::Dent(float leftFactor, float rightFactor) {
  if (_centerVerticesIndicesList.empty()) return;
  const float left = Lerp(_cachedDistanceRange.x, _cachedDistanceRange.y, leftFactor);
  const float right = Lerp(_cachedDistanceRange.x, _cachedDistanceRange.y, rightFactor);
  std::vector<Vector3> vertices = _originalMesh->GetVertices();
  for (const int i : _centerVerticesIndicesList) vertices[i].x = std::max(left, std::min(vertices[i].x, right));
  _newMesh->SetVertices(std::move(vertices));
  _newMesh->RecalculateNormals();
}

bool ZudozaRudedevevaDentableCylinderChunkController::IsLeftMoreDented() const {
  if (_currentLeftHitCount == _currentRightHitCount) return RandomUtilityZid::RandomBoolean();
  return _currentLeftHitCount > _currentRightHitCount;
}

float ZudozaRudedevevaDentableCylinderChunkController::DistanceToLineXZ(const Vector3& p, const Vector3& a,
                                                                        const Vector3& b) {
  // The cross product with up is level, so height drops out and the sign tells the side: for a
  // line from (0, 0, 0) to (0, 0, 1), the point (2, 5, 0) gives 2.
  return Dot(p - a, Cross(Vector3::Up, b - a).Normalized());
}

float ZudozaRudedevevaDentableCylinderChunkController::DistanceToLineXZUnsigned(const Vector3& p, const Vector3& a,
                                                                                const Vector3& b) {
  const Vector2 way(b.x - a.x, b.z - a.z), toPoint(p.x - a.x, p.z - a.z);
  // If a and b share x and z, 0 avoids the division and the distance is taken to a. The clamp
  // below lets the line run on for 100 lengths past both ends.
  const float along = way.SquaredLength() > 0 ? Dot(toPoint, way) / way.SquaredLength() : 0;
  return Distance(toPoint, way * Clamp(along, -100.f, 101.f));
}

void ZudozaRudedevevaDentableCylinderChunkController::OnDrawLines() {
  Lines::Color = Color::Red;
  for (const int i : _centerVerticesIndicesList) {
    const Vector3& vertex = _newMesh->GetVertices()[i];
    Lines::Ray(GetTransform().ToWorldPoint(vertex), vertex.Normalized() * 5);
  }
}

// ------------------------------------------------------------------------------------------------------------ the tree

void ZudozaRudedevevaTreeController::OnFirstFrame() {
  _currentHealthCount = _initialHealthCount;
  _position = _myTransform->GetPosition();
}

void ZudozaRudedevevaTreeController::Cut(float changeHealth, const Vector3& axePosition, bool isFromLeft,
                                         const Plane& cutPlane) {
  OnCutAxePosition.Invoke(axePosition);
  // Starting at world height 0 and pointing up makes the ray's distance equal to world height, so
  // it can be held against the zone: a level plane at 1.2 gives 1.2.
  const Ray axis{{_myTransform->GetPosition().x, 0, _myTransform->GetPosition().z}, Vector3::Up};
  Lines::Keep(axis.Origin, axis.At(10), Color::Red);
  const std::optional<float> height = cutPlane.Raycast(axis);
  if (!height) return;
  Lines::Keep(axis.At(*height) - Vector3::Right, axis.At(*height) + Vector3::Right, Color::Red);
  if (_cutZoneController->IsYWithinLimits(*height)) ChangeHealth(changeHealth, isFromLeft);
}

void ZudozaRudedevevaTreeController::ChangeHealth(float delta, bool isFromLeft) {
  OnCut.Invoke(isFromLeft);
  _currentHealthCount = Clamp(_currentHealthCount + delta, 0.f, _initialHealthCount);
  if (_currentHealthCount > 0) return;
  OnDie.Invoke();
  GameplayManager::Instance->GameWon();
  Fall();
}

void ZudozaRudedevevaTreeController::Fall() {
  // Lacking a collider, body or notch for the top part, the tree stays standing although the game
  // has already been won.
  if ((!_topMeshCollider && _topColliderList.empty()) || !_topRigidbody || !_topDentableController) return;
  const auto fit = [](MeshCollider& collider, const ZudozaRudedevevaDentableCylinderChunkController& chunk) {
    collider.Mesh = chunk.GetNewMesh();
    collider.SetEnabled(true);
  };
  if (_topMeshCollider) {
    fit(*_topMeshCollider, *_topDentableController);
  } else {
    for (const Ref<Collider>& collider : _topColliderList) collider->SetEnabled(true);
  }
  if (_bottomMeshCollider && _bottomDentableController) fit(*_bottomMeshCollider, *_bottomDentableController);
  // The body is freed after its colliders are on and before the push, since a kinematic body
  // doesn't answer to forces.
  _topRigidbody->IsKinematic = false;
  // More hits on the left push the top against its right axis; equal counts leave the side to
  // chance.
  const float push = _topDentableController->IsLeftMoreDented() ? -_bendForce : _bendForce;
  _topRigidbody->AddForceAtPosition(_topRigidbody->GetTransform().GetRight() * push,
                                    _topTransformForcePosition->GetPosition(), ForceMode::VelocityChange);
}
