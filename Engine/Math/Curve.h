#pragma once

#include <vector>

#include "Engine/Math/Scalar.h"

namespace engine {

struct CurveKey {
  // A tangent left at this is chosen so that the curve runs smoothly through the key.
  static constexpr float Smooth = std::numeric_limits<float>::quiet_NaN();

  float Time = 0, Value = 0;
  float InTangent = Smooth, OutTangent = Smooth;  // value per time, before and after the key; infinite for a step
};

// A value over time, drawn by designers. Holds its end values outside its keys, and is 0 without any.
class Curve {
 public:
  Curve() = default;
  Curve(std::vector<CurveKey> keys);  // in any order

  // The two points in either order.
  static Curve Linear(float time1 = 0, float value1 = 0, float time2 = 1, float value2 = 1);
  static Curve EaseInOut(float time1 = 0, float value1 = 0, float time2 = 1, float value2 = 1);
  static Curve Constant(float value) { return Curve({{0, value, 0, 0}}); }

  const std::vector<CurveKey>& GetKeys() const { return _keys; }  // by time, every tangent a number
  float Evaluate(float time) const;

 private:
  std::vector<CurveKey> _keys;
};

}  // namespace engine
