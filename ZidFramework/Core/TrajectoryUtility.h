#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"
#include "Engine/Scene/Layers.h"

// Foresees the way of a ball that is thrown and bounces off what carries a tag.
class TrajectoryUtility : public engine::Component {
 public:
  // One point for each time step of deltaTime seconds.
  std::vector<engine::Vector3> GetTrajectoryPath(const engine::Vector3& startPosition, const engine::Vector3& direction,
                                                 float sphereRadius, float speed, float bounceFactor, float deltaTime,
                                                 int numberOfTimeSteps, const std::string& objectToBounceOfTag,
                                                 engine::LayerMask layerMask) const;
  COMPONENT(TrajectoryUtility, engine::Component)
};
