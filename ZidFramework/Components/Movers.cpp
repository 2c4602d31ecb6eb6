/*
 * Moves, tilts and scales objects a little in each frame or physics step. Components with a
 * rigidbody work in OnPhysicsStep and go through the body, by a target position, a target rotation
 * or a force; the others write to a transform in OnFrame. CircleMovement and ChangeYByTime take
 * their reference place in OnEnabled and compute from it, so their errors don't add up.
 */
#include "ZidFramework/Components/Movers.h"

#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(ObjectMoverPhysics, FIELDS(MinY, MaxY, Speed, CurrentDirection, UseCurve, Curve, StartingTimeOffset))

void ObjectMoverPhysics::Setup(float minY, float maxY, float speed, float currentDirection) {
  MinY = minY;
  MaxY = maxY;
  Speed = speed;
  CurrentDirection = currentDirection;
  // Before UpdatePosition, which uses the body without a check; Setup may run earlier than
  // OnFirstFrame.
  FillOwn(*this, _myRB);
  UpdatePosition();
}
void ObjectMoverPhysics::OnFirstFrame() { FillOwn(*this, _myRB); }
void ObjectMoverPhysics::OnPhysicsStep() {
  UpdatePosition();
  AccumTime += Time::Step;
}
void ObjectMoverPhysics::UpdatePosition() {
  Vector3 position = _myRB->GetPosition();
  if (UseCurve) {
    // The second value is the seconds for one way: from 0 to 4 at speed 2 it is 2. Speed must not
    // be 0 here.
    const float wave = TriangleWave(StartingTimeOffset + AccumTime, std::abs(MaxY - MinY) / Speed);
    position.y = Lerp(MinY, MaxY, Curve.Evaluate(wave));
  } else {
    position.y += Time::PhysicsStep * Speed * CurrentDirection;
    // Put exactly onto the limit when it turns, or a shorter next step could leave it outside and
    // turn it again. With MaxY 1, a y of 1.01 becomes 1 and the direction -1.
    if (position.y <= MinY || position.y >= MaxY) {
      CurrentDirection = -CurrentDirection;
      position.y = position.y <= MinY ? MinY : MaxY;
    }
  }
  _myRB->MovePosition(position);
}

DESCRIBE(CircleMovement, FIELDS(TargetTransform, PrimaryAxisVector, SecondaryAxisVector, AngleSpeed),
         OPERATIONS(ExternalComponentReset))

void CircleMovement::OnReset() { FillOwn(*this, TargetTransform); }
// Enabling it again takes the place where the target then stands as the new centre, while the
// angle goes on from its last value.
void CircleMovement::OnEnabled() { CenterPosition = TargetTransform->GetPosition(); }
void CircleMovement::OnFrame() {
  // Kept below 360 so that it stays precise in a long run: 350 + 18 becomes 8.
  _currentAngle = Repeat(_currentAngle + AngleSpeed * Time::Step, 360);
  const float angle = _currentAngle * Radians;
  // At 90 degrees the cosine is 0 and the sine 1, which leaves the centre plus the secondary axis.
  // Axes of different lengths give an ellipse.
  TargetTransform->SetPosition(CenterPosition + PrimaryAxisVector * std::cos(angle) +
                               SecondaryAxisVector * std::sin(angle));
}

DESCRIBE(ChangeYByTime,
         FIELDS(CanUpdate, MaxYOffset, MinYOffset, YCurve, CurveTime, MaxCurveTime, Lifetime, MyTransform))

void ChangeYByTime::OnReset() { FillOwn(*this, MyTransform); }
void ChangeYByTime::OnEnabled() { StartY = MyTransform->GetPosition().y; }
void ChangeYByTime::OnFrame() {
  // Lifetime is never set back here, so once it is past the end, enabling again starts no second
  // hop.
  if (!CanUpdate || Lifetime > MaxCurveTime) return;
  Lifetime += Time::Step;
  Vector3 position = MyTransform->GetPosition();
  // Starts from the saved height each time, so offsets don't pile up. The x and z just read are
  // kept, and something else may move them.
  position.y = StartY;
  // The frame that passes the end adds no offset and so lands exactly on StartY; the next one
  // returns above. With a CurveTime of 0.3, a Lifetime of 0.45 is halfway through the second pass.
  if (Lifetime <= MaxCurveTime)
    position.y += Lerp(MinYOffset, MaxYOffset, YCurve.Evaluate(Repeat(Lifetime, CurveTime) / CurveTime));
  MyTransform->SetPosition(position);
}

DESCRIBE(ConstantGravityForce, FIELDS(UsePhysicsGravity, GravityScale, Gravity, _myRigidbody))

void ConstantGravityForce::OnReset() { FillOwn(*this, _myRigidbody); }
void ConstantGravityForce::OnCreated() {
  FillOwn(*this, _myRigidbody);
  // Worked out once, over any value set in Gravity. Later changes to the world's gravity or to the
  // scale don't reach it.
  if (UsePhysicsGravity) Gravity = Physics::Gravity * GravityScale;
}
void ConstantGravityForce::OnPhysicsStep() {
  // As an acceleration it pulls heavy and light bodies alike.
  if (_myRigidbody && !_myRigidbody->IsKinematic) _myRigidbody->AddForce(Gravity, ForceMode::Acceleration);
}

DESCRIBE(AngledPlatformController, FIELDS(LayerMask, MyRigidbody, AngleLimits, RotationFactor, RotationCurve))

void AngledPlatformController::OnReset() { FillOwn(*this, MyRigidbody); }
void AngledPlatformController::OnCollisionBegin(const Collision& collision) {
  // Things without a body have no mass to weigh, and a platform that is switched off collects
  // nothing.
  if (IsEnabled() && collision.Body && PhysicsUtilityZid::IsInLayerMask(collision.Collider->GetObject(), LayerMask))
    RigidbodyList.push_back(collision.Body);
}
// Adds those that rest on it again, since each physics step empties the list.
void AngledPlatformController::OnCollisionStay(const Collision& collision) { OnCollisionBegin(collision); }
void AngledPlatformController::OnPhysicsStep() {
  // Anew in each step: who is switched off on it never leaves.
  std::vector<Ref<Rigidbody>> bodies = std::exchange(RigidbodyList, {});
  std::erase(bodies, nullptr);
  // With no load it keeps its tilt and doesn't swing back.
  if (bodies.empty()) return;
  // Brings the angle to between -180 and 180, so that 350 counts as -10 and can be compared with
  // the limits.
  const float angle = DeltaAngle(0, MyRigidbody->GetRotation().GetEuler().z);
  float load = 0;
  // A body to the right counts negative and turns it clockwise: 5 kilograms at 2 metres give -10.
  for (const auto& body : bodies) load += (MyRigidbody->GetPosition().x - body->GetPosition().x) * body->Mass;
  // The upper limit is the measure for both directions; at 22.5 of 45 degrees the curve is read at
  // 0.5.
  const float readiness = RotationCurve.Evaluate(InverseLerp(0, AngleLimits.y, std::abs(angle)));
  const float wanted = angle + readiness * load * Time::Step * RotationFactor;
  MyRigidbody->MoveRotation(Quaternion::Euler(0, 0, Clamp(wanted, AngleLimits.x, AngleLimits.y)));
}

DESCRIBE(SquashStretch,
         FIELDS(UseSquashStretch, UsePosition, UseScale, ScaleTransform, ScaleCurveOnMovement, SingleScalingTime,
                PositionCurveOnMovement, StartLocalPosition, EndLocalPosition, NormalScale_0, SquashScale_1,
                StretchScale_m1, RandomTOffsetRange),
         OPERATIONS(MoveProgress, Stop))

void SquashStretch::OnReset() { FillOwn(*this, ScaleTransform); }
// Drawn anew at each enabling, so that several of them needn't bounce in step.
void SquashStretch::OnEnabled() { RandomTOffset = VectorUtilityZid::Random(RandomTOffsetRange); }
void SquashStretch::OnFrame() {
  if (!UseSquashStretch) return;
  // In double, as a float would lose the fraction when the time gets long. Rounding down keeps the
  // rest from 0 to 1 even with a negative offset: -0.25 gives 0.75.
  const double bounces = (Time::Now + RandomTOffset) / SingleScalingTime;
  MoveProgress(static_cast<float>(bounces - std::floor(bounces)));
}
// Doesn't look at UseSquashStretch, so other code can drive the bounce while OnFrame is idle.
void SquashStretch::MoveProgress(float t) {
  if (UseScale) {
    const float squash = ScaleCurveOnMovement.Evaluate(t);
    // The sign picks the target and the size tells how far: -0.5 is halfway to the stretched
    // scale.
    ScaleTransform->SetLocalScale(Lerp(NormalScale_0, squash > 0 ? SquashScale_1 : StretchScale_m1, std::abs(squash)));
  }
  if (UsePosition)
    ScaleTransform->SetLocalPosition(Lerp(StartLocalPosition, EndLocalPosition, PositionCurveOnMovement.Evaluate(t)));
}
void SquashStretch::Stop() {
  // Otherwise the next OnFrame would overwrite the rest pose. It stays off until the flag is set
  // again; enabling doesn't do that.
  UseSquashStretch = false;
  if (UseScale) ScaleTransform->SetLocalScale(NormalScale_0);
  if (UsePosition) ScaleTransform->SetLocalPosition(StartLocalPosition);
}
