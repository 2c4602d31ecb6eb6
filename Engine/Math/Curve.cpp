/*
 * Runs a smooth value through keys, with a cubic piece between each two. The constructor sorts the
 * keys and fills in missing tangents, and Evaluate relies on both. Before the first and after the
 * last key their values hold.
 */
#include "Engine/Math/Curve.h"

#include <utility>

namespace engine {

Curve::Curve(std::vector<CurveKey> keys) : _keys(std::move(keys)) {
  // Stable, so keys at one time keep their order and make a jump.
  std::stable_sort(_keys.begin(), _keys.end(), [](const CurveKey& a, const CurveKey& b) { return a.Time < b.Time; });

  // A smooth key runs at the mean steepness of the ways to its neighbours; one at an end has only one of them.
  // Between two equal keys the value holds.
  for (std::size_t i = 0; i < _keys.size(); ++i) {
    CurveKey& key = _keys[i];
    float steepness = 0;
    int ways = 0;
    bool holds = false;
    const auto add = [&](const CurveKey& neighbour) {
      // Would divide by zero.
      if (neighbour.Time == key.Time) return;
      steepness += (neighbour.Value - key.Value) / (neighbour.Time - key.Time);
      holds |= neighbour.Value == key.Value;
      ++ways;
    };
    if (i > 0) add(_keys[i - 1]);
    if (i + 1 < _keys.size()) add(_keys[i + 1]);
    // For values 0, 2, 2 the middle key gets 0 instead of a mean, so the curve doesn't swing above
    // 2.
    steepness = holds ? 0 : steepness / std::max(ways, 1);
    if (std::isnan(key.InTangent)) key.InTangent = steepness;
    if (std::isnan(key.OutTangent)) key.OutTangent = steepness;
  }
}

Curve Curve::Linear(float time1, float value1, float time2, float value2) {
  return Curve({{time1, value1}, {time2, value2}});
}

Curve Curve::EaseInOut(float time1, float value1, float time2, float value2) {
  return Curve({{time1, value1, 0, 0}, {time2, value2, 0, 0}});
}

float Curve::Evaluate(float time) const {
  if (_keys.empty()) return 0;
  // Finds the first key later than the time, so the duration below is above zero.
  const auto next = std::upper_bound(_keys.begin(), _keys.end(), time,
                                     [](float time, const CurveKey& key) { return time < key.Time; });
  if (next == _keys.begin()) return next->Value;
  const CurveKey& from = next[-1];
  // An infinite tangent makes a step.
  if (next == _keys.end() || std::isinf(from.OutTangent) || std::isinf(next->InTangent)) return from.Value;

  const float duration = next->Time - from.Time;
  const float t = (time - from.Time) / duration;
  const float rise = next->Value - from.Value;
  // Steepness per piece instead of per time, as t runs from 0 to 1.
  const float out = from.OutTangent * duration, in = next->InTangent * duration;
  // At t = 1 the terms add up to the rise; with flat tangents, t = 0.25 gives about 0.156 of it.
  return from.Value + t * (out + t * (3 * rise - 2 * out - in + t * (out + in - 2 * rise)));
}

}  // namespace engine
