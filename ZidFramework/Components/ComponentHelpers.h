#pragma once

// What many components share.

#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Overloads.h"

// --------------------------------------------------------------------------------------------------------------- waves

// From 0 to 1 and back, smoothly: the middle at 0, the top after a quarter of a cycle.
inline float SineWave(double cycles) { return static_cast<float>(0.5 + 0.5 * std::sin(2 * M_PI * cycles)); }
// From 0 to 1 and back, evenly: it takes half a period each way.
inline float TriangleWave(float time, float halfPeriod) { return engine::PingPong(time, halfPeriod) / halfPeriod; }
// Puts like things out of step by where they stand: their distance from the origin along the weighted axes, as seconds.
inline float TimeOffsetAt(const engine::Vector3& position, const engine::Vector3& weights) {
  return engine::Scale(position, weights).Length();
}

// ----------------------------------------------------------------- places within the parent or in the world, as chosen

inline const engine::Vector3& PositionOf(const engine::Transform& transform, bool isLocal) {
  return isLocal ? transform.GetLocalPosition() : transform.GetPosition();
}
inline void Place(engine::Transform& transform, bool isLocal, const engine::Vector3& position) {
  if (isLocal) {
    transform.SetLocalPosition(position);
  } else {
    transform.SetPosition(position);
  }
}
inline const engine::Quaternion& RotationOf(const engine::Transform& transform, bool isLocal) {
  return isLocal ? transform.GetLocalRotation() : transform.GetRotation();
}
inline void Turn(engine::Transform& transform, bool isLocal, const engine::Quaternion& rotation) {
  if (isLocal) {
    transform.SetLocalRotation(rotation);
  } else {
    transform.SetRotation(rotation);
  }
}
// Turns it further, about its own axes. Done every frame, this must not let rounding add up.
inline void TurnBy(engine::Transform& transform, bool isLocal, const engine::Vector3& degrees) {
  Turn(transform, isLocal, (RotationOf(transform, isLocal) * engine::Quaternion::Euler(degrees)).Normalized());
}
