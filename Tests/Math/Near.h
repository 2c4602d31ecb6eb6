/*
 * Compares vectors and colours within a tolerance for the math tests, and prints both sides on
 * failure. Everything goes through the overload for four components.
 */
#pragma once

#include <gtest/gtest.h>

#include "Engine/Math/Color.h"
#include "Engine/Math/Quaternion.h"

// Compares by component, and says what it found.
inline testing::AssertionResult Near(const engine::Vector4& found, const engine::Vector4& wanted,
                                     float tolerance = 1e-4f) {
  // The tolerance applies to the length of the whole difference: two components off by 0.00008
  // make 0.00011 and fail. NaN fails as well, as it compares false.
  if ((found - wanted).Length() <= tolerance) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "found " << found.x << ", " << found.y << ", " << found.z << ", " << found.w
                                     << "; wanted " << wanted.x << ", " << wanted.y << ", " << wanted.z << ", "
                                     << wanted.w;
}
inline testing::AssertionResult Near(const engine::Vector3& found, const engine::Vector3& wanted,
                                     float tolerance = 1e-4f) {
  // The conversion picks the overload above; without it this function would call itself forever.
  return Near(engine::Vector4(found), engine::Vector4(wanted), tolerance);
}
inline testing::AssertionResult Near(const engine::Color& found, const engine::Color& wanted, float tolerance = 1e-4f) {
  return Near(engine::Vector4(found), engine::Vector4(wanted), tolerance);
}
