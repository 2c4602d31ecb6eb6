#include "ZidFramework/Core/TrajectoryUtility.h"

#include "Engine/Physics/Physics.h"

using namespace engine;

DESCRIBE(TrajectoryUtility)

std::vector<Vector3> TrajectoryUtility::GetTrajectoryPath(const Vector3& startPosition, const Vector3& direction,
                                                          float sphereRadius, float speed, float bounceFactor,
                                                          float deltaTime, int numberOfTimeSteps,
                                                          const std::string& objectToBounceOfTag,
                                                          LayerMask layerMask) const {
  const Vector3 fall = Physics::Gravity * deltaTime * deltaTime;
  Vector3 step = direction * speed * deltaTime;
  Vector3 position = startPosition;
  std::vector<Vector3> path;
  for (int i = 0; i < numberOfTimeSteps; ++i) {
    const Vector3 previous = position;
    step += fall;
    position += step;
    Ref<Collider> met;
    if (Physics::OverlapSphereInto({&met, 1}, position, sphereRadius, layerMask) > 0 &&
        met->GetObject().Tag == objectToBounceOfTag) {
      const Vector3 way = position - previous;
      // A sweep doesn't see what it begins in: the ball may already be that near.
      const Hit hit = Physics::SphereCast({previous, way.Normalized()}, 0.5f, 1, LayerMask::All());
      const Vector3 point = hit ? hit.Point : met->ClosestPoint(previous);
      const Vector3 normal = hit ? hit.Normal : (previous - point).Normalized();
      if (Dot(way, normal) < 0) {  // what leaves a surface is still near it for a while
        step = Reflect(way, normal).Normalized() * (way.Length() * bounceFactor) + fall;
        position = point + step;
      }
    }
    path.push_back(position);
  }
  return path;
}
