/*
 * Turns and resizes vectors, treating direction and length apart. Slerp and RotateTowards both
 * leave the direction to TurnPart, which takes part of the shortest rotation between the two, and
 * multiply its unit result by a length of their own.
 */
#include "Engine/Math/Vector.h"

#include "Engine/Math/Quaternion.h"

namespace engine {

// The direction a part of the way from one to the other, of length 1.
static Vector3 TurnPart(const Vector3& from, const Vector3& to, float part) {
  return (Slerp(Quaternion::Identity, Quaternion::FromTo(from, to), part) * from).Normalized();
}

Vector3 Slerp(const Vector3& from, const Vector3& to, float factor) {
  const float fromLength = from.Length(), toLength = to.Length();
  if (factor <= 0 || factor >= 1 || fromLength == 0 || toLength == 0) return Lerp(from, to, factor);
  return TurnPart(from, to, factor) * Lerp(fromLength, toLength, factor);
}

Vector3 RotateTowards(const Vector3& current, const Vector3& target, float maxRadians, float maxLengthChange) {
  const float length = current.Length(), targetLength = target.Length();
  // Without a length there is no direction to turn, so it moves straight.
  if (length == 0 || targetLength == 0) return MoveTowards(current, target, maxLengthChange);
  const float newLength = MoveTowards(length, targetLength, maxLengthChange);
  const float angle = Angle(current, target) * Radians;
  if (angle <= maxRadians) return newLength == targetLength ? target : target * (newLength / targetLength);
  // A negative maxRadians makes the part negative, which the rotation Slerp treats as 0, so the
  // direction stays.
  return TurnPart(current, target, maxRadians / angle) * newLength;
}

}  // namespace engine
