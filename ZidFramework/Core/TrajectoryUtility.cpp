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
  Vector3 point, normal;  // of the surface it met last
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
      const Vector3 nearest = met->ClosestPoint(previous);
      if (hit) {
        point = hit.Point;
        normal = hit.Normal;
      } else if (Distance(previous, nearest) > 0.001f) {
        point = nearest;
        normal = (previous - nearest).Normalized();
      } else {  // at rest it lies in the last surface, which no longer shows
        point = previous - normal * Dot(previous - point, normal);
      }
      if (Dot(way, normal) < 0) {  // what leaves a surface is still near it for a while
        step = Reflect(way, normal).Normalized() * (way.Length() * bounceFactor) + fall;
        position = point + step;
      }
    }
    path.push_back(position);
  }
  return path;
}
