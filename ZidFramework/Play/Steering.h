#pragma once

#include <algorithm>
#include <cmath>

#include "Engine/Math/Vector.h"
#include "Engine/Scene/Time.h"

// A stick that steers a body: it gains speed the way that the stick points, and loses what it has any other way.
struct Steering {
  engine::Vector3 Direction;  // of length 1, or zero
  float Amount = 0;           // 0 to 1

  void Set(const engine::Vector3& stick) {  // length 1 is all the way
    constexpr float kDeadZone = 0.05f;
    const float length = stick.Length();
    Direction = length > kDeadZone ? stick / length : engine::Vector3();
    Amount = length > kDeadZone ? std::min(length, 1.f) : 0;
  }

  // A velocity one physics step later. Its part `kept` stays; the rest dies away by `damping` each second.
  engine::Vector3 Step(const engine::Vector3& velocity, const engine::Vector3& kept, float acceleration,
                       float damping) const {
    const float step = engine::Time::Step;
    return kept + Direction * (Amount * step * acceleration) + (velocity - kept) * std::exp(-damping * step);
  }
};
