/*
 * Launches a body with extra gravity, one random push and a random torque, for derived classes to
 * call.
 */
#include "ZidFramework/Play/FlyingDrop.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "ZidFramework/Components/Movers.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(FlyingDrop, FIELDS(DropForceMode, DropBackForceRange, DropHorizontalForceRange, DropUpForceRange,
                            DropGravityScale, DropRotationForceRange))

float FlyingDrop::RandomValue(const Vector2& range) { return Random::Range(range.x, range.y); }

void FlyingDrop::Fling(Rigidbody& body) const {
  body.GetObject().Add<ConstantGravityForce>()->Gravity = Physics::Gravity * DropGravityScale;
  const float side = static_cast<float>(RandomUtilityZid::RandomSign());
  // Size and side are drawn apart, so 2 to 5 gives 2 to 5 or -5 to -2, but nothing near 0.
  const float sideways = side * RandomValue(DropHorizontalForceRange);
  const float up = RandomValue(DropUpForceRange);
  body.AddForce({sideways, up, -RandomValue(DropBackForceRange)}, DropForceMode);
  const Vector3 spin = Random::InSphere().Normalized();
  // These two numbers scale a unit direction: at 50 and 100, torque stays within 50 about x.
  body.AddTorque({spin.x * DropRotationForceRange.x, spin.y * DropRotationForceRange.y, 0});
}
