/*
 * Drives figures along z and keeps their animation in step. A speed set on the moving entity
 * raises an event, from which the animation component picks standing or running and its rate. In
 * velocity mode each physics step writes that speed to the body; Move places the body directly. A
 * separate helper copies poses between two transform trees.
 */
#include "Games/ZizivozoVid/ZizivozoVidEntities.h"

#include "Engine/Platform/Log.h"
#include "ZidFramework/Core/FillOwn.h"

using namespace engine;

DESCRIBE(ZizivozoVidHealthEntityController)
DESCRIBE(ZIzivozoVidPoliceController)
DESCRIBE(ZizivozoVidPointVectorTrailGenerator)
DESCRIBE(ZizivozoVidPointVectorTrailController)

DESCRIBE(ZizivozoVidMovingEntityController,
         FIELDS(_myTransform, _myRigidbody, _rotationTransform, _currentSpeed, _useVelocityMode),
         OPERATIONS(SetSpeed, SetVelocityMode, Stop))

void ZizivozoVidMovingEntityController::OnReset() {
  FillOwn(*this, _myTransform);
  FillOwn(*this, _myRigidbody);
  FillOwn(*this, _rotationTransform);
}

void ZizivozoVidMovingEntityController::SetSpeed(float speed) {
  // Stored before the event, so that listeners who read the current speed get the new one.
  _currentSpeed = speed;
  OnCurrentSpeedChanged.Invoke(speed);
}

void ZizivozoVidMovingEntityController::Move(const Vector3& position, const Quaternion& rotation) {
  _myRigidbody->MovePosition(position);
  Rotate(rotation);
}

void ZizivozoVidMovingEntityController::Stop() {
  // Speed 0 keeps velocity mode from setting it going again; the body is cleared as well, since
  // with that mode off OnPhysicsStep wouldn't do it.
  SetSpeed(0);
  if (_myRigidbody) _myRigidbody->SetVelocity({});
}

void ZizivozoVidMovingEntityController::OnPhysicsStep() {
  // Replaces the whole velocity, so falling or sideways motion doesn't last in this mode.
  if (_myRigidbody && _useVelocityMode) _myRigidbody->SetVelocity(Vector3::Forward * _currentSpeed);
}

DESCRIBE(ZizivozoVidEntityAnimationController,
         FIELDS(_movingController, _animationController, _speedMaxRange, _speedAnimationFactor, _speedFactorRange))

void ZizivozoVidEntityAnimationController::OnReset() { FillOwn(*this, _movingController); }

void ZizivozoVidEntityAnimationController::OnCreated() {
  _movingController->OnCurrentSpeedChanged.AddListener({this, &Self::Animate});
}

void ZizivozoVidEntityAnimationController::Animate(float speed) {
  if (speed <= 0) return _animationController->Idle();
  // At the default maximum of 1, speed 0.5 gives a share of 0.5, raised to 0.75, while speed 5
  // gives 1.
  const float share = Clamp(InverseLerp(0, _speedMaxRange, speed), _speedFactorRange.x, _speedFactorRange.y);
  _animationController->SetSpeed(share * _speedAnimationFactor);
  _animationController->Move();
}

DESCRIBE(ZizivozoVidTransformCopyHierarchy, FIELDS(Source, Target), OPERATIONS(Apply))

void ZizivozoVidTransformCopyHierarchy::Apply() {
  const auto sources = Source->FindAllInChildren<Transform>(), targets = Target->FindAllInChildren<Transform>();
  // Parts are paired by their place in the lists, and the count is the only check: equal trees in
  // another order would mix up the poses.
  if (sources.size() != targets.size()) return LogInfo("Cached hierarchies don't have the same transform child count!");
  for (std::size_t i = 0; i < sources.size(); ++i) {
    targets[i]->SetLocalPosition(sources[i]->GetLocalPosition());
    targets[i]->SetLocalRotation(sources[i]->GetLocalRotation());
    targets[i]->SetLocalScale(sources[i]->GetLocalScale());
  }
}
