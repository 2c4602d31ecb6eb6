/*
 * Holds the motion of a driven body and the camera behind it. Three components work in the physics
 * step: one pushes and turns a body, one brings its velocity towards a desired one along the
 * touched ground, and one leans its parts by speed and input. The camera works per frame: it first
 * moves its focus point after the followed object, then turns to the direction in which that point
 * moved.
 */
#include "ZidFramework/Components/Driving.h"

#include "Engine/Physics/Collision.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"

using namespace engine;

DESCRIBE(DriftMovementBehaviour, FIELDS(ExternalInputDirection, MyRigidbody, MyTransform, Speed, Steering),
         OPERATIONS(Move))

void DriftMovementBehaviour::OnReset() {
  FillOwn(*this, MyRigidbody);
  FillOwn(*this, MyTransform);
}

void DriftMovementBehaviour::Move() {
  const auto [steering, throttle] = ExternalInputDirection;
  // Without throttle there is no steering either, even if the body still rolls.
  if (std::abs(throttle) <= 0.01f) return;
  const float speed = MyRigidbody->GetVelocity().Length();
  MyRigidbody->AddForce(MyTransform->GetForward() * (throttle * Speed * Time::Step));
  if (std::abs(steering) <= 0.01f) return;
  Vector3 euler = MyTransform->GetEuler();
  // The sign of the throttle reverses the turn when driving backwards, and at a standstill the
  // speed makes it zero. Speed 10, full steering, Steering 5 and a step of 0.02 turn it by 1
  // degree.
  euler.y -= Sign(throttle) * speed * steering * Time::Step * Steering;
  MyTransform->SetEuler(euler);
}

// ---------------------------------------------------------------------------------------------------- along the ground

DESCRIBE(ZoroDidoRigidbodyVelocityController,
         FIELDS(_maxAcceleration, _maxAirAcceleration, _maxGroundAngle, DesiredVelocity))

void ZoroDidoRigidbodyVelocityController::OnCreated() {
  _body = Find<Rigidbody>();
  // Worked out once, so a later change of the angle has no effect. 60 degrees give 0.5, and a
  // contact counts if its normal's y is at least that.
  _minGroundDotProduct = std::cos(_maxGroundAngle * Radians);
}

void ZoroDidoRigidbodyVelocityController::CollectGround(const Collision& collision) {
  for (const ContactPoint& point : collision.Points) {
    if (point.Normal.y < _minGroundDotProduct) continue;
    ++_groundContactCount;
    // Summed here and normalized in OnPhysicsStep, which gives the mean direction of several
    // contacts.
    _contactNormal += point.Normal;
  }
}

void ZoroDidoRigidbodyVelocityController::OnPhysicsStep() {
  _velocity = _body->GetVelocity();
  if (_wasOnGround != OnGround()) {
    _wasOnGround = OnGround();
    OnGroundedChanged.Invoke(_wasOnGround);
  }
  const Vector3 normal = OnGround() ? _contactNormal.Normalized() : Vector3::Up;
  const float maxChange = (OnGround() ? _maxAcceleration : _maxAirAcceleration) * Time::Step;
  // Changes only the speed along the surface, so falling goes on untouched. From 2 towards 10,
  // with an acceleration of 100 and a step of 0.02, the speed reaches 4.
  const auto change = [&](const Vector3& axis, float desired) {
    const Vector3 along = ProjectOnPlane(axis, normal).Normalized();
    const float current = Dot(_velocity, along);
    return along * (MoveTowards(current, desired, maxChange) - current);
  };
  _velocity += change(Vector3::Right, DesiredVelocity.x) + change(Vector3::Forward, DesiredVelocity.z);
  _body->SetVelocity(_velocity);
  _groundContactCount = 0;  // the contacts of this step are for the next one
  _contactNormal = {};
}

// ------------------------------------------------------------------------------------------------------------- leaning

DESCRIBE(BodyTilting, FIELDS(ExternalInputDirection, MyRigidbody, SideAxis, ForwardAxis, SideAngleSmooth,
                             SideAngleStrength, ForwardAngleSmooth, ForwardAngleStrength))

void BodyTilting::OnReset() { FillOwn(*this, MyRigidbody); }

void BodyTilting::BodyTilt() {
  const float speed = MyRigidbody->GetVelocity().Length();
  _sideAngle = Lerp(_sideAngle, ExternalInputDirection.x, Time::Step * SideAngleSmooth);
  Vector3 euler = SideAxis->GetEuler();
  // No lean at a standstill. Speed 10, a smoothed input of 0.5 and a strength of 4 give 20
  // degrees.
  euler.z = speed * _sideAngle * SideAngleStrength;
  SideAxis->SetEuler(euler);

  // Positive while it slows down, negative while it speeds up, which leans it the other way.
  _braking = Lerp(_braking, _lastSpeed - speed, Time::Step * ForwardAngleSmooth);
  _lastSpeed = speed;
  if (!ForwardAxis) return;
  euler = ForwardAxis->GetEuler();
  euler.x = _braking * ForwardAngleStrength;
  ForwardAxis->SetEuler(euler);
}

// ---------------------------------------------------------------------------------------------------------- the camera

DESCRIBE(ZeduvErideCameraMovement,
         FIELDS(ObjectToFollow, _distance, _focusCentering, _focusRadius, _rotationSpeed, _alignSmoothRange,
                _minVerticalAngle, _maxVerticalAngle, _orbitAngles, _heightModifier),
         OPERATIONS(Prepare))

void ZeduvErideCameraMovement::OnFirstFrame() {
  if (ObjectToFollow) Prepare();
}

void ZeduvErideCameraMovement::Prepare() {
  // Starts the focus at the object; otherwise the camera would glide there from an old point.
  _focusPoint = ObjectToFollow->GetPosition();
  GetTransform().SetPosition(_focusPoint - ObjectToFollow->GetForward() * _distance);
  GetTransform().SetLocalEuler(Vector3(_orbitAngles));
}

Routine ZeduvErideCameraMovement::WaitForStart(float sec) {
  co_await Seconds(sec);
  co_await NextFrame();
}

void ZeduvErideCameraMovement::OnFrame() {
  if (!ObjectToFollow) return;
  UpdateFocus();
  // While it doesn't turn, the present rotation stays, so angles from SetOrbitAngles show only at
  // the next turn.
  const Quaternion rotation =
      TurnWithFocus() ? Quaternion::Euler(Vector3(_orbitAngles)) : GetTransform().GetLocalRotation();
  const Vector3 lookPoint = _focusPoint + Vector3::Up * _heightModifier;
  GetTransform().SetPositionAndRotation(lookPoint - rotation * Vector3::Forward * _distance, rotation);
}

void ZeduvErideCameraMovement::UpdateFocus() {
  _previousFocusPoint = _focusPoint;
  const Vector3 target = ObjectToFollow->GetPosition();
  const float distance = Distance(target, _focusPoint);
  if (_focusRadius <= 0) {
    _focusPoint = target;
    return;
  }
  // Puts the focus exactly _focusRadius from the target: at distance 4 and radius 1, a quarter of
  // the way remains.
  if (distance > _focusRadius) _focusPoint = Lerp(target, _focusPoint, _focusRadius / distance);
  // The power makes the pull independent of the frame rate: at 0.5, half the distance is left
  // after a second.
  if (distance > 0.01f && _focusCentering > 0)
    _focusPoint = Lerp(target, _focusPoint, std::pow(1 - _focusCentering, Time::Step));
}

// Not while it hardly moves.
bool ZeduvErideCameraMovement::TurnWithFocus() {
  const Vector2 way(_focusPoint.x - _previousFocusPoint.x, _focusPoint.z - _previousFocusPoint.z);
  if (way.SquaredLength() < 0.0001f) return false;
  // Measured from the z axis towards x, like a yaw: a way along x gives 90.
  const float heading = std::atan2(way.x, way.y) * Degrees;
  // Enough for any turn, so it arrives at once.
  float step = 360;
  if (_rotationSpeed > 0) {
    step = _rotationSpeed * std::min(Time::UnscaledStep, way.SquaredLength());
    const float turn = std::abs(DeltaAngle(_orbitAngles.y, heading));
    // With a range of 45, a turn of 170 leaves a rest of 10 and slows the step to 10/45. A range
    // of 0 never gets to the division.
    if (const float rest = std::min(turn, 180 - turn); rest < _alignSmoothRange) step *= rest / _alignSmoothRange;
  }
  _orbitAngles = {Clamp(_orbitAngles.x, _minVerticalAngle, _maxVerticalAngle),
                  Repeat(MoveTowardsAngle(_orbitAngles.y, heading, step), 360)};
  return true;
}
