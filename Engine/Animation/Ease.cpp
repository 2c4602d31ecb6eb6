/*
 * Turns the share of a change's time that has passed into the share of the change to show.
 * Evaluate holds both ends fixed, reads family and form from the order of the enum, and makes the
 * Out and InOut forms by mirroring In.
 */
#include "Engine/Animation/Ease.h"

#include <cmath>

#include "Engine/Math/Scalar.h"

namespace engine {
namespace {

float Bounce(float t) {  // four leaps, each lower than the one before
  constexpr float kSpan = 1 / 2.75f;
  constexpr float kLeaps[][2] = {{0, 0}, {1.5f * kSpan, 0.75f}, {2.25f * kSpan, 0.9375f}, {2.625f * kSpan, 0.984375f}};
  // A leap is measured from its own middle: just before t = 2 * kSpan the second gives 0.25 + 0.75
  // = 1, and there the third takes over with 0.0625 + 0.9375 = 1.
  const int leap = t < kSpan ? 0 : t < 2 * kSpan ? 1 : t < 2.5f * kSpan ? 2 : 3;
  t -= kLeaps[leap][0];
  return t * t / (kSpan * kSpan) + kLeaps[leap][1];
}

// The In form of each family, in the order of the names; the others are its mirror images.
float In(int family, float t) {
  switch (family) {
    case 0:
      return 1 - std::cos(t * Pi / 2);
    case 1:
      return t * t;
    case 2:
      return t * t * t;
    case 3:
      return t * t * t * t;
    case 4:
      return t * t * t * t * t;
    case 5:
      return std::exp2(10 * (t - 1));
    case 6:
      return 1 - std::sqrt(1 - t * t);
    case 7:
      return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
    case 8:
      return t * t * (2.70158f * t - 1.70158f);
    default:
      return 1 - Bounce(1 - t);
  }
}

}  // namespace

float Evaluate(Ease ease, float factor) {
  if (factor <= 0) return 0;
  if (factor >= 1) return 1;
  if (ease == Ease::OutQuad) return factor * (2 - factor);
  if (ease == Ease::Linear) return factor;
  // InOutQuad is 6, so 5 / 3 gives family 1 and 5 % 3 the InOut form; another order of the enum
  // would break this.
  const int family = (static_cast<int>(ease) - 1) / 3;
  switch ((static_cast<int>(ease) - 1) % 3) {
    case 0:
      return In(family, factor);
    case 1:
      return 1 - In(family, 1 - factor);
    default:
      return factor < 0.5f ? In(family, 2 * factor) / 2 : 1 - In(family, 2 - 2 * factor) / 2;
  }
}

}  // namespace engine
