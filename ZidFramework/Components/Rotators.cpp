/*
 * Turns objects by small components that do not depend on one another: at a steady speed, by where
 * they stand, by how they move, towards a target, or to and fro. Where movement counts, the last
 * position is stored when the component is enabled or first runs, and each frame works from the
 * difference to it. Those for physics bodies hand the body a whole new rotation in each physics
 * step; the rest turn transforms directly. Steady speeds are multiplied by the time step, so they
 * do not depend on the frame rate.
 */
#include "ZidFramework/Components/Rotators.h"

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Physics2D/Rigidbody2D.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/CameraManager.h"

using namespace engine;

// ----------------------------------------------------------------------------------------------------- that never stop

DESCRIBE(ObjectRotator3D,
         FIELDS(IsLocal, RotationSpeed, UsePositionBasedTimeOffset, PositionBasedTimeOffset, TimeOffset, _transform))

void ObjectRotator3D::OnEnabled() {
  FillOwn(*this, _transform);
  if (!UsePositionBasedTimeOffset) return;
  TimeOffset = TimeOffsetAt(_transform->GetPosition(), PositionBasedTimeOffset);
  // Added to the present rotation, so each further enable turns it ahead again. With a speed of 90
  // about y and an offset of 2 seconds it starts 180 degrees ahead.
  TurnBy(*_transform, IsLocal, RotationSpeed * TimeOffset);
}
void ObjectRotator3D::OnFrame() { TurnBy(*_transform, IsLocal, RotationSpeed * Time::Step); }

DESCRIBE(ObjectRotatorY, FIELDS(YRotationSpeed, IsRotationLocal))

void ObjectRotatorY::OnLateFrame() {
  const float angle = YRotationSpeed * Time::Step;
  if (IsRotationLocal) {
    TurnBy(GetTransform(), true, {0, angle, 0});
  } else {
    GetTransform().RotateWorld(Vector3::Up, angle);
  }
}

DESCRIBE(ConstantRotationSpeed, FIELDS(Axis, Speed))

void ConstantRotationSpeed::OnFrame() {
  const Quaternion turn = Quaternion::AngleAxis(Speed * Time::Step, Axis);
  // The turn stands on the right, which makes Axis the object's own. Normalizing keeps rounding
  // errors from piling up over many frames.
  GetTransform().SetLocalRotation((GetTransform().GetLocalRotation() * turn).Normalized());
}

DESCRIBE(ObjectRotatorPhysics, FIELDS(RotationSpeed, IsLocal))

void ObjectRotatorPhysics::OnFirstFrame() { _myRB = Find<Rigidbody>(); }
void ObjectRotatorPhysics::OnPhysicsStep() {
  const Quaternion turn = Quaternion::Euler(RotationSpeed * Time::Step);
  const Quaternion rotation = _myRB->GetRotation();
  // The order decides the axes: a turn on the left is applied after the present rotation, so about
  // fixed axes, and one on the right within it, so about the body's own.
  _myRB->MoveRotation(IsLocal ? turn * rotation : rotation * turn);
}

DESCRIBE(ObjectRotatorPhysics2D, FIELDS(RotationSpeed))

void ObjectRotatorPhysics2D::OnFirstFrame() { _myRB = Find<Rigidbody2D>(); }
void ObjectRotatorPhysics2D::OnPhysicsStep() { _myRB->MoveRotation(_myRB->GetRotation() + RotationSpeed * Time::Step); }

DESCRIBE(ObjectRotator2DPhysics, FIELDS(RB, RotationSpeedZ))

void ObjectRotator2DPhysics::OnReset() { FillOwn(*this, RB); }
void ObjectRotator2DPhysics::OnPhysicsStep() { RB->MoveRotation(RB->GetRotation() + RotationSpeedZ * Time::Step); }

// --------------------------------------------------------------------------------------------- by place or by movement

DESCRIBE(ObjectInitialRotationByPosition,
         FIELDS(SourcePositionScale, TargetRotationOffsetScale, QuantizeSourceMagnitude))

void ObjectInitialRotationByPosition::OnEnabled() {
  // A length has no sign, so places at z = 2 and z = -2 are turned alike.
  float distance = Scale(SourcePositionScale, GetTransform().GetPosition()).Length();
  // At z = 2.6 the default scales give 234 degrees about y, or 180 with whole units only.
  if (QuantizeSourceMagnitude) distance = std::floor(distance);
  TurnBy(GetTransform(), false, TargetRotationOffsetScale * distance);
}

DESCRIBE(RotateByDistance, FIELDS(MyTransform, RotationByDistance, DistanceFactor, UseLocalRotation))

void RotateByDistance::OnReset() { FillOwn(*this, MyTransform); }
// Taken anew at each enable, so that a move made while it was disabled does not turn it.
void RotateByDistance::OnEnabled() { LastPosition = MyTransform->GetPosition(); }
void RotateByDistance::OnFrame() {
  const Vector3 position = MyTransform->GetPosition();
  // The product is signed: half a unit forward along z gives 45 degrees with the defaults, half a
  // unit back gives -45.
  const float distance = Dot(position - LastPosition, DistanceFactor);
  LastPosition = position;
  TurnBy(*MyTransform, UseLocalRotation, RotationByDistance * distance);
}

DESCRIBE(RotateByDistanceInDirection, FIELDS(MyTransform, Radius))

void RotateByDistanceInDirection::OnReset() { FillOwn(*this, MyTransform); }
void RotateByDistanceInDirection::OnEnabled() { _lastPosition = MyTransform->GetPosition(); }
void RotateByDistanceInDirection::OnFrame() {
  const Vector3 position = MyTransform->GetPosition();
  // The exchange stores the new position and hands back the old one in the same step.
  const Vector3 way = position - std::exchange(_lastPosition, position);
  // The axis lies flat and square to the way. Standing still or moving straight up or down leaves
  // none, and then nothing is turned.
  const Vector3 axis = Cross(Vector3::Up, way).Normalized();
  // Way divided by radius is the angle in radians: 0.5 units on a radius of 0.5 are 1 radian,
  // about 57.3 degrees.
  if (axis != Vector3::Zero && Radius != 0) MyTransform->RotateWorld(axis, way.Length() / Radius * Degrees);
}

DESCRIBE(RotationByDeltaPositionController, FIELDS(_transformToCachePosition, _transformToRotate, _useInstantRotation,
                                                   _lerpFactor, _xFactor, _useLocalRotation, _ignoreDelay))

void RotationByDeltaPositionController::OnReset() {
  FillOwn(*this, _transformToCachePosition);
  FillOwn(*this, _transformToRotate);
}
void RotationByDeltaPositionController::OnFirstFrame() { _lastPosition = _transformToCachePosition->GetPosition(); }
void RotationByDeltaPositionController::OnFrame() {
  const Vector3 position = _transformToCachePosition->GetPosition();
  const Vector3 way = position - std::exchange(_lastPosition, position);
  // Height is left out, so slopes and jumps do not tilt it.
  const Quaternion heading = Quaternion::LookRotation({way.x * _xFactor, 0, way.z});  // none for no way
  _currentIgnoreDelay = std::max(_currentIgnoreDelay - Time::Step, 0.f);
  if (_useInstantRotation) {
    // Starts from no rotation every frame and keeps nothing of the last one: a heading of 90
    // degrees at 0.75 gives 67.5 at once.
    _currentRotation = Slerp(Quaternion::Identity, heading, _lerpFactor);
  } else {
    // Only the movement of the frame in which the delay runs out sets the target; headings in
    // between are passed over, which calms jitter.
    if (_currentIgnoreDelay == 0) {
      _targetRotation = heading;
      _currentIgnoreDelay = _ignoreDelay;
    }
    // A share of what is left, so it slows down as it gets near: 0.75 in a frame of 0.02 seconds
    // covers 1.5 percent of the rest.
    _currentRotation = Slerp(_currentRotation, _targetRotation, _lerpFactor * Time::Step);
  }
  Turn(*_transformToRotate, _useLocalRotation, _currentRotation);
}

// ---------------------------------------------------------------------------------------------------- facing something

DESCRIBE(ObjectLookAt, FIELDS(LookAtObject), OPERATIONS(LookAt))

void ObjectLookAt::LookAt() { GetTransform().LookAt(LookAtObject->GetPosition()); }

DESCRIBE(RotateToMainCamera, FIELDS(_transformToRotate))

void RotateToMainCamera::OnReset() { FillOwn(*this, _transformToRotate); }
// Looked up at each enable only, so the camera manager has to exist by then.
void RotateToMainCamera::OnEnabled() { _targetTransform = CameraManager::Instance->CameraTransform; }
void RotateToMainCamera::OnFrame() { _transformToRotate->LookAt(_targetTransform->GetPosition()); }

DESCRIBE(RotateToTarget, FIELDS(SourceTransform, TargetTransform))

void RotateToTarget::OnLateFrame() {
  if (!TargetTransform) TargetTransform = CameraManager::Instance->CameraTransform;
  // Takes over the direction instead of looking at the target's position, so labels in different
  // places stay parallel.
  if (SourceTransform) SourceTransform->SetForward(TargetTransform->GetForward());
}

DESCRIBE(RotateToTransformByFloatFactorController,
         FIELDS(_transform, _targetTransform, _rotationFactorToTarget, _lerpSpeed), OPERATIONS(UpdateFactor))

void RotateToTransformByFloatFactorController::OnReset() { FillOwn(*this, _transform); }
void RotateToTransformByFloatFactorController::OnFirstFrame() {
  _initialLocalRotation = _transform->GetLocalRotation();
}
void RotateToTransformByFloatFactorController::OnFrame() {
  // Both factors begin at -1, so at 0.5 per second a first factor of 1 is reached after 4 seconds.
  _currentFactor = MoveTowards(_currentFactor, _lastFactor, _lerpSpeed * Time::Step);
  Quaternion target;
  // Own local rotation times the inverse of the own world rotation is the inverse of the parent's,
  // so the present turn cancels out.
  if (_targetTransform)  // as seen from the parent
    target = _transform->GetLocalRotation() * _transform->GetRotation().Inverse() * _targetTransform->GetRotation();
  // Always measured from the first rotation, not the present one, so the share does not build up
  // from frame to frame.
  _transform->SetLocalRotation(Slerp(_initialLocalRotation, target, _currentFactor * _rotationFactorToTarget));
}

// -------------------------------------------------------------------------------------------------------------- swings

DESCRIBE(RotationSineFixedUpdate, FIELDS(TargetTransform, Min, Max, Curve, Period, PeriodOffsetFactor))

void RotationSineFixedUpdate::OnReset() { FillOwn(*this, TargetTransform); }
void RotationSineFixedUpdate::OnCreated() {
  // Converted once, so later changes to Min and Max have no effect on a component already created.
  _minQ = Quaternion::Euler(Min);
  _maxQ = Quaternion::Euler(Max);
}
// Each enable starts the swing again from the same place.
void RotationSineFixedUpdate::OnEnabled() { _t = Period * PeriodOffsetFactor; }
void RotationSineFixedUpdate::OnPhysicsStep() {
  _t += Time::Step;
  TargetTransform->SetLocalRotation(Slerp(_minQ, _maxQ, Curve.Evaluate(TriangleWave(_t, Period))));
}
