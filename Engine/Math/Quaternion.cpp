#include "Engine/Math/Quaternion.h"

namespace engine {

static Quaternion operator*(const Quaternion& q, float s) { return {q.x * s, q.y * s, q.z * s, q.w * s}; }
static Quaternion operator+(const Quaternion& a, const Quaternion& b) {
  return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
}

Quaternion Quaternion::Euler(float x, float y, float z) {
  const auto about = [](float degrees, float Quaternion::*axis) {
    Quaternion turn;
    if (degrees == 0) return turn;  // most turns are about one axis
    turn.*axis = std::sin(degrees * Radians / 2);
    turn.w = std::cos(degrees * Radians / 2);
    return turn;
  };
  return about(y, &Quaternion::y) * about(x, &Quaternion::x) * about(z, &Quaternion::z);
}

Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
  const Vector3 unit = axis.Normalized();
  if (unit == Vector3::Zero) return Identity;
  const float half = degrees * Radians / 2;
  return {unit.x * std::sin(half), unit.y * std::sin(half), unit.z * std::sin(half), std::cos(half)};
}

// The rotation that turns the axes of the world to these.
static Quaternion FromAxes(const Vector3& right, const Vector3& up, const Vector3& forward) {
  // Starts from the largest component, so that nothing is divided by a small one.
  const float x = 1 + right.x - up.y - forward.z, y = 1 - right.x + up.y - forward.z;
  const float z = 1 - right.x - up.y + forward.z, w = 1 + right.x + up.y + forward.z;
  const Vector3 turn{up.z - forward.y, forward.x - right.z, right.y - up.x};
  const Vector3 tilt{up.x + right.y, forward.x + right.z, forward.y + up.z};
  const float largest = std::max({x, y, z, w});
  const Quaternion q = largest == w   ? Quaternion{turn.x, turn.y, turn.z, w}
                       : largest == x ? Quaternion{x, tilt.x, tilt.y, turn.x}
                       : largest == y ? Quaternion{tilt.x, y, tilt.z, turn.y}
                                      : Quaternion{tilt.y, tilt.z, z, turn.z};
  return q.Normalized();
}

Quaternion Quaternion::LookRotation(const Vector3& forward, const Vector3& up) {
  const Vector3 ahead = forward.Normalized();
  const Vector3 right = Cross(up.Normalized(), ahead).Normalized();
  if (right == Vector3::Zero) return FromTo(Vector3::Forward, ahead);
  return FromAxes(right, Cross(ahead, right), ahead);
}

Quaternion Quaternion::FromTo(const Vector3& from, const Vector3& to) {
  const Vector3 a = from.Normalized(), b = to.Normalized();
  if (a == Vector3::Zero || b == Vector3::Zero) return Identity;
  if (Dot(a, b) < -0.99f) {
    // Almost opposite: half a turn, upright where any axis would do, and then the small rest.
    Vector3 axis = Cross(a, b).Normalized();
    if (axis == Vector3::Zero) axis = std::abs(a.y) < 0.999f ? Vector3::Up : Vector3::Forward;
    return FromTo(-a, b) * AngleAxis(180, ProjectOnPlane(axis, a));
  }
  const Vector3 middle = (a + b).Normalized();
  const Vector3 axis = Cross(a, middle);
  return {axis.x, axis.y, axis.z, Dot(a, middle)};
}

// Wraps radians to degrees from 0 up to 360. A hair below a full turn is rounding, and reads as 0.
static float ToTurn(double radians) {
  double degrees = radians * (180 / 3.14159265358979324);
  if (degrees < 0) degrees += 360;
  return degrees > 359.99998 ? 0 : static_cast<float>(degrees);
}

Vector3 Quaternion::GetEuler() const {
  // In double precision the three angles fit together even when the rotation looks almost straight up or down.
  const double x = this->x, y = this->y, z = this->z, w = this->w;
  const double rightY = 2 * (x * y + w * z), upY = w * w - x * x + y * y - z * z, forwardY = 2 * (y * z - w * x);
  const double levelness = std::sqrt(rightY * rightY + upY * upY);
  const double pitch = std::atan2(-forwardY, levelness);
  if (levelness < 1e-4) {  // turning about y and about z is the same there: all of it counts as y
    return {ToTurn(pitch), ToTurn(std::atan2(2 * (w * y - x * z), w * w + x * x - y * y - z * z)), 0};
  }
  return {ToTurn(pitch), ToTurn(std::atan2(2 * (x * z + w * y), w * w - x * x - y * y + z * z)),
          ToTurn(std::atan2(rightY, upY))};
}

Quaternion Quaternion::Rescaled() const {
  const float length = std::sqrt(Dot(*this, *this));
  return length > 0.00001f ? *this * (1 / length) : Identity;
}

float Angle(const Quaternion& a, const Quaternion& b) {
  const Vector4 first{a.x, a.y, a.z, a.w}, second{b.x, b.y, b.z, b.w};
  const float angle = 2 * Angle(first, Dot(a, b) < 0 ? -second : second);
  return angle < 0.001f ? 0 : angle;
}

Quaternion Nlerp(const Quaternion& from, const Quaternion& to, float factor) {
  if (factor <= 0) return from;
  if (factor >= 1) return to;
  return (from * (1 - factor) + to * (Dot(from, to) < 0 ? -factor : factor)).Normalized();
}

Quaternion Slerp(const Quaternion& from, const Quaternion& to, float factor) {
  const float dot = Dot(from, to);
  const float closeness = std::abs(dot);
  if (factor <= 0 || factor >= 1 || closeness > 0.9995f) return Nlerp(from, to, factor);  // as good as even there
  const float angle = std::acos(closeness);
  const float toPart = std::sin(factor * angle) / std::sin(angle);
  return from * (std::sin((1 - factor) * angle) / std::sin(angle)) + to * (dot < 0 ? -toPart : toPart);
}

Quaternion RotateTowards(const Quaternion& current, const Quaternion& target, float maxDegrees) {
  const float angle = Angle(current, target);
  return angle <= maxDegrees ? target : Slerp(current, target, maxDegrees / angle);
}

}  // namespace engine
