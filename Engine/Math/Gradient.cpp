#include "Engine/Math/Gradient.h"

namespace engine {

// Looks for the nearest keys on both sides of the time, as the keys are in no order.
template <class Key, class T>
static T Blend(const std::vector<Key>& keys, T Key::*value, float time, GradientMode mode, const T& none) {
  const Key* before = nullptr;
  const Key* after = nullptr;
  for (const Key& key : keys) {
    if (key.Time <= time) {
      if (!before || key.Time >= before->Time) before = &key;
    } else if (!after || key.Time < after->Time) {
      after = &key;
    }
  }
  if (!before && !after) return none;
  if (!after || (before && before->Time == time)) return before->*value;
  if (!before || mode == GradientMode::Fixed) return after->*value;
  return Lerp(before->*value, after->*value, InverseLerp(before->Time, after->Time, time));
}

Color Gradient::Evaluate(float time) const {
  return Blend(ColorKeys, &GradientColorKey::Color, time, Mode, Color::White)
      .WithAlpha(Blend(AlphaKeys, &GradientAlphaKey::Alpha, time, Mode, 1.f));
}

}  // namespace engine
