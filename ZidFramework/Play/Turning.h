#pragma once

#include "Engine/Scene/Time.h"
#include "Engine/Scene/Transform.h"

// For what stands upright, and only turns about its own axis: a heading, in degrees, is all there is to its turn.
namespace Turning {

inline float YawOf(const engine::Vector3& direction) {
  return engine::Quaternion::LookRotation(direction).GetEuler().y;
}

inline void SetYaw(engine::Transform& transform, float yaw) {
  const engine::Vector3 euler = transform.GetEuler();
  transform.SetEuler({euler.x, yaw, euler.z});
}

// One physics step of something that runs on level ground.
inline void RunAlong(engine::Transform& transform, float yaw, float speed) {
  const engine::Quaternion heading = engine::Quaternion::Euler(0, yaw, 0);
  transform.SetPositionAndRotation(
      transform.GetPosition() + heading * engine::Vector3::Forward * (speed * engine::Time::PhysicsStep), heading);
}

}  // namespace Turning
