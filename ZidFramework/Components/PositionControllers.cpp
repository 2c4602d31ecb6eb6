/*
 * Picks positions around a transform: random ones in a sphere or a capsule, and indexed ones on
 * growing rings. The capsule's samples are offsets from its centre, which are cached for drawing
 * and have the centre added only then.
 */
#include "ZidFramework/Components/PositionControllers.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(PositionController)

DESCRIBE(SpherePositionController, FIELDS(_transform, _radius))

Vector3 SpherePositionController::GetPositionForIndex(int index) {
  // The index plays no part, so asking twice for the same one gives two different places.
  return _transform->GetPosition() + Random::InSphere() * _radius;
}

DESCRIBE(CirclePositionController,
         FIELDS(_transform, _countPerRadius, _axis1, _axis2, _randomOffsetAxis, _randomOffsetAxisRange, _radiusIncrease,
                _radiusIncrease2, _useRadius2, _addTransformPosition, _canDrawGizmos, _debugCount, _gizmoBoxSize))

Vector3 CirclePositionController::GetPositionForIndex(int index) {
  const Vector3 center = _addTransformPosition ? _transform->GetPosition() : Vector3();
  // Index 0 is the centre itself, without the random offset.
  if (index <= 0) return center;
  if (_countPerRadius < 1) {
    Log(LogLevel::Error, "_countPerRadius must be 1 or more", this);
    // With a count of 0 the ring loop below would not end. Correcting the field also keeps the
    // error from being logged on each call.
    _countPerRadius = 1;
  }
  int place = index - 1;
  int ring = 1;
  // Ring n has n times _countPerRadius places, so spacing along the rings stays even as they grow.
  // With 6, indices 1 to 6 fill the first ring and 7 to 18 the second. Index 10 is place 3 of 12
  // there, a quarter turn, which puts it along _axis2.
  for (; place >= ring * _countPerRadius; ++ring) place -= ring * _countPerRadius;
  const float angle = 2 * Pi * place / (ring * _countPerRadius);
  return center + _axis1 * (std::cos(angle) * ring * _radiusIncrease) +
         _axis2 * (std::sin(angle) * ring * (_useRadius2 ? _radiusIncrease2 : _radiusIncrease)) +
         _randomOffsetAxis * VectorUtilityZid::Random(_randomOffsetAxisRange);
}

void CirclePositionController::OnDrawLines() {
  if (!_canDrawGizmos) return;
  const RandomState state = Random::GetState();  // looking on must not change the game
  for (int i = 0; i < _debugCount; ++i) Lines::Box(GetPositionForIndex(i), _gizmoBoxSize);
  Random::SetState(state);
}

DESCRIBE(CapsulePositionController,
         FIELDS(_transform, _radius, _height, _axis1, _axis2, _heightAxis, _debugDrawCapsule, _debugSampleCount,
                _debugSampleList, _debugRadius),
         OPERATIONS(DebugCacheSamples))

Vector3 CapsulePositionController::Sample() {
  // Both ends together against the part between them: their volumes, through pi times the squared radius.
  const float ends = _radius * 4 / 3;
  // _height is the part between the centres of the two round ends. Radius 1 and height 2 give 1.33
  // against 2, so 40 percent of the samples fall in the ends.
  if (Random::Value() * (ends + _height) < ends) {
    const Vector3 point = Random::InSphere();
    // One random ball serves both ends: each half is pushed out to its own side. _heightAxis
    // should have length 1, or the halves don't meet the part between them.
    return _heightAxis * (Dot(point, _heightAxis) > 0 ? _height / 2 : -_height / 2) + point * _radius;
  }
  const float angle = RandomUtilityZid::RandomAngleRadians();
  const float height = (Random::Value() - 0.5f) * _height;
  return _heightAxis * height + (_axis1 * std::cos(angle) + _axis2 * std::sin(angle)) * (Random::Value() * _radius);
}

void CapsulePositionController::DebugCacheSamples() {
  _debugSampleList.clear();
  // Kept in a list so that the drawn points hold still from one drawing to the next, yet follow
  // the transform.
  for (int i = 0; i < _debugSampleCount; ++i) _debugSampleList.push_back(Sample());
}

void CapsulePositionController::OnReset() { FillOwn(*this, _transform); }
void CapsulePositionController::OnDrawLines() {
  if (!_transform) return;
  const Vector3 center = _transform->GetPosition();
  if (_debugDrawCapsule) {
    const Vector3 end = _heightAxis * (_height / 2);
    Lines::Sphere(center + end, _radius);
    Lines::Sphere(center - end, _radius);
    for (const Vector3& side : {_axis1, _axis2, -_axis1, -_axis2})
      Lines::Line(center - end + side * _radius, center + end + side * _radius);
  }
  for (const Vector3& sample : _debugSampleList) Lines::Box(center + sample, Vector3::One * _debugRadius);
}
