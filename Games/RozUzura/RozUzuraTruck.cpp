/*
 * Drives the truck, works its crane and takes a car on board. A zone reports the moment when the
 * box it measures has come far enough inside: the indicator measures the truck, the bed a car.
 * While DoGrabWithArm is set, the crane looks below its end and announces what it finds; a
 * listener must answer with SetGrabbedObject, after which the crane carries that body. When the
 * bed reports the car, the truck takes it from the crane, removes its rigid body and passes the
 * news on through OnCarStored.
 */
#include "Games/RozUzura/RozUzuraTruck.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Scene/Time.h"
#include "Games/RozUzura/RozUzuraViews.h"
#include "ZidFramework/Core/OnBody.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

namespace {
// Triggers are left out, so that a zone touching the truck's or a car's outline doesn't pass for
// the thing itself.
template <class T>
Ref<T> OnSolidBodyOf(const Collider& collider) {
  return collider.IsTrigger ? nullptr : OnBodyOf<T>(collider);
}
}  // namespace

DESCRIBE(RozUzuraArmController,
         FIELDS(LowerJoint, UpperJoint, ArmEnd, LowerJointRotationSpeedMax, LowerJointRotationRange,
                UpperJointRotationSpeedMax, UpperJointScaleRange, RaycastDistance, CastMask, AttachClip, DetachClip,
                MoveHorizontalClip, MoveVerticalClip))

void RozUzuraArmController::OnFrame() {
  // Carry moves the arm itself, hence the return: falling through to MoveArm would move it twice
  // in a frame.
  if (DoGrabWithArm) {
    Search();
  } else if (_grabbedObject) {
    return Carry();
  }
  MoveArm();
}

void RozUzuraArmController::Search() {
  const Hit hit = Physics::Raycast({ArmEnd->GetPosition(), -Vector3::Up}, RaycastDistance, CastMask);
  if (!hit.Body) return;
  // Raises the body until the point that was hit meets the arm's end: with the end at height 5 and
  // a roof at 2, it goes up by 3. This comes before the event, as SetGrabbedObject measures the
  // offset from the new position.
  hit.Body->SetPosition(hit.Body->GetPosition() + Vector3::Up * hit.Distance);
  AttachClip->Play();
  OnArmTouch.Invoke(hit.Body);
}

void RozUzuraArmController::Carry() {
  const Quaternion before = LowerJoint->GetLocalRotation();
  MoveArm();
  const Vector3 target = ArmEnd->GetPosition() + _grabOffset;
  const float drop = _grabbedObject->GetPosition().y - target.y;
  // Height 0 is taken as the ground. If the load's bottom is at 0.2 and the arm would lower it by
  // 0.5, it would sink to -0.3; so the load stays where it is, the turn is undone and the arm's
  // scale is shortened by 0.5 instead.
  if (drop <= 0 || _grabbedObject->FindInChildren<Collider>()->GetBounds().Min().y >= drop)
    return _grabbedObject->SetPosition(target);
  LowerJoint->SetLocalRotation(before);
  MoveArmStretch(drop);
}

void RozUzuraArmController::SetGrabbedObject(const Ref<Rigidbody>& body) {
  // The sound belongs to letting go, so it is skipped when nothing was held or when another body
  // takes over.
  if (_grabbedObject && !body) DetachClip->Play();
  _grabbedObject = body;
  if (body) _grabOffset = body->GetPosition() - ArmEnd->GetPosition();
}

void RozUzuraArmController::ResetArmPosition() {
  // Turns to the middle of the range, 0 for -90 to 90, and draws the arm in to its shortest.
  LowerJoint->SetLocalEuler({0, (LowerJointRotationRange.x + LowerJointRotationRange.y) / 2, 0});
  UpperJoint->SetLocalScale({1, UpperJointScaleRange.x, 1});
}

void RozUzuraArmController::MoveArm() {
  MoveHorizontalClip->Volume = Input.x != 0 ? 1 : 0;
  MoveVerticalClip->Volume = Input.y != 0 ? 1 : 0;
  // The angle is brought to the range around 0 before the clamp. A reading of 350 becomes -10;
  // left as it was, it would be clamped to 90 and swing the arm across.
  const float angle =
      ToRelativeAngleRange(LowerJoint->GetLocalEuler().y) + Time::Step * Input.x * LowerJointRotationSpeedMax;
  LowerJoint->SetLocalEuler({0, Clamp(angle, LowerJointRotationRange.x, LowerJointRotationRange.y), 0});
  MoveArmStretch(-Time::Step * Input.y * UpperJointRotationSpeedMax);
}

void RozUzuraArmController::MoveArmStretch(float shortening) {
  UpperJoint->SetLocalScale(
      {1, Clamp(UpperJoint->GetLocalScale().y - shortening, UpperJointScaleRange.x, UpperJointScaleRange.y), 1});
}

DESCRIBE(RozUzuraCraneLift, FIELDS(_positionTransform, _rotationTransform))

DESCRIBE(RozUzuraZone, FIELDS(PickUpTrigger, MinOverlapPercent))

bool RozUzuraZone::HasJustEntered(const Ref<Collider>& measured) {
  // With nothing to measure the zone forgets its state, so that the next arrival is reported
  // again.
  if (!measured) {
    _isInIndicator = false;
    return false;
  }
  const Bounds box = measured->GetBounds(), zone = PickUpTrigger->GetBounds();
  // Being apart on both axes must not multiply to an overlap.
  const Vector3 overlap = Max(Min(box.Max(), zone.Max()) - Max(box.Min(), zone.Min()), Vector3::Zero);
  // Only the ground area counts, not height. A box of 2 by 5 covers 10, so at 0.9 it needs an
  // overlap of 9: 2 by 4.6 is enough, 2 by 4.4 is not.
  const bool isInside = overlap.x * overlap.z >= MinOverlapPercent * box.Size().x * box.Size().z;
  // The exchange stores the new state and yields the old one, so this is true just in the frame of
  // the change from outside to inside.
  return !std::exchange(_isInIndicator, isInside) && isInside;
}

DESCRIBE(RozUzuraParkedCarIndicator)

void RozUzuraParkedCarIndicator::OnTriggerEnter(Collider& other) {
  if (!_truck) _truck = OnSolidBodyOf<RozUzuraTruckController>(other);
}

void RozUzuraParkedCarIndicator::OnTriggerExit(Collider& other) {
  if (_truck == OnSolidBodyOf<RozUzuraTruckController>(other)) _truck = nullptr;
}

void RozUzuraParkedCarIndicator::OnFrame() {
  if (HasJustEntered(_truck ? _truck->MainAlignmentCollider : nullptr)) OnEnterIndicator.Invoke();
}

DESCRIBE(RozUzuraCarStoreArea)

void RozUzuraCarStoreArea::OnTriggerEnter(Collider& other) {
  // The first car is kept until it leaves, so another one that brushes the bed doesn't replace it.
  if (!_car) _car = OnSolidBodyOf<RozUzuraParkedCar>(other);
}

void RozUzuraCarStoreArea::OnTriggerExit(Collider& other) {
  if (_car == OnSolidBodyOf<RozUzuraParkedCar>(other)) _car = nullptr;
}

void RozUzuraCarStoreArea::OnFrame() {
  if (HasJustEntered(_car ? _car->FindInChildren<Collider>() : nullptr)) OnStored.Invoke();
}

DESCRIBE(RozUzuraParkedCar, FIELDS(Indicator, CarModels))

void RozUzuraParkedCar::OnCreated() {
  if (CarModels.empty()) return LogError(GetObject().Name, " has no CarModels");
  const Ref<SceneObject> original = ListUtilityZid::GetAtRandomIndex(CarModels);
  // The model takes over the car's layer, which the crane's ray is masked by, and gets box
  // colliders, which the ray, the bed's zone and Carry's ground check measure.
  for (const auto& renderer : Copy(original, Ref<Transform>(&GetTransform()))->FindAllInChildren<MeshRenderer>()) {
    renderer->GetObject().Layer = GetObject().Layer;
    renderer->GetObject().Add<BoxCollider>();
  }
}

DESCRIBE(RozUzuraTruckController,
         FIELDS(_rigidbody, MaxSpeed, Acceleration, Drag, RotationSpeedPerUnitTravelled, ArmController,
                MainAlignmentCollider, CarStoreArea, MinimalSpeedFactorForCollision, CollisionCurrencyPunishment,
                TurnOnSfx, HitSfx, DriveLoop, IdleLoop, ReverseLoop))

void RozUzuraTruckController::OnCreated() { CarStoreArea->OnStored.AddListener({this, &Self::TakeCarOnBoard}); }

void RozUzuraTruckController::OnPhysicsStep() {
  const float throttle = Clamp(TargetSpeed, -1.f, 1.f);
  // The sounds are mixed before the kinematic check, so that they still fade while the truck is
  // held in place.
  MixEngine(throttle, Time::Step);
  if (_rigidbody->IsKinematic) return;
  const Vector3 forward = _rigidbody->GetRotation() * Vector3::Forward, velocity = _rigidbody->GetVelocity();
  // The speed is read back from the body, so a truck that was blocked starts again from what it
  // has left.
  _speed = forward.x * velocity.x + forward.z * velocity.z;
  // Without throttle the speed decays exponentially: with Drag 1, about 37% is left after a
  // second. With throttle it climbs evenly: at Acceleration 5 it takes two seconds to reach 10.
  _speed = std::abs(throttle) <= 0.05f
               ? _speed * std::exp(-Time::Step * Drag)
               : Clamp(MoveTowards(_speed, throttle * MaxSpeed, Time::Step * Acceleration), -MaxSpeed, MaxSpeed);
  // The turn grows with the distance rolled. At speed 10, a step of 0.02, 40 degrees a unit and a
  // factor of 1 it is 8 degrees; standing still gives 0, and reversing changes its sign.
  const float turn = _speed * Time::Step * RotationSpeedPerUnitTravelled * RotationFactor;
  // It spins about its own place, so that what is in its way can hold it. Put into its new rotation, it would drive
  // itself in like a wedge.
  const Vector3 spin = std::abs(turn) > 0.1f ? Vector3::Up * turn * Radians / Time::Step : Vector3::Zero;
  // The mass centre swings only as far as the truck did turn, or it would press the tail to a hedge that it steers away
  // from; and to the side of where the truck will face, or each turn would cost it speed.
  const Vector3 swing =
      Cross(_rigidbody->GetAngularVelocity(), _rigidbody->GetMassCenter() - _rigidbody->GetPosition());
  _rigidbody->SetVelocity(Vector3(forward.x * _speed, velocity.y, forward.z * _speed) +
                          Quaternion::Euler(0, turn, 0) * swing);
  _rigidbody->SetAngularVelocity(spin);
}

// The step is the most that a volume may change. Time::Step makes a full fade last a second, while
// the 1 from Stop gets there at once.
void RozUzuraTruckController::MixEngine(float throttle, float step) {
  IdleLoop->Volume = MoveTowards(IdleLoop->Volume, 1 - std::abs(throttle), step);
  DriveLoop->Volume = MoveTowards(DriveLoop->Volume, Clamp01(throttle), step);
  ReverseLoop->Volume = MoveTowards(ReverseLoop->Volume, Clamp01(-throttle), step);
}

void RozUzuraTruckController::OnCollisionBegin(const Collision& collision) {
  // Pressing on against the same collider costs nothing more until a different one is hit. With a
  // factor of 0.5 and a MaxSpeed of 10, knocks below speed 5 are free.
  if (collision.Collider == _lastHitCollider || std::abs(_speed) < MinimalSpeedFactorForCollision * MaxSpeed) return;
  _lastHitCollider = collision.Collider;
  HitSfx->Play();
  const auto tracking = FindInScenes<RozUzuraLevelTrackingController>();
  tracking->SetCurrentCurrency(tracking->GetCurrentCurrency() - CollisionCurrencyPunishment);
}

void RozUzuraTruckController::Stop() {
  MixEngine(0, 1);
  TargetSpeed = _speed = 0;
  _rigidbody->SetVelocity(Vector3::Zero);
  _rigidbody->SetAngularVelocity(Vector3::Zero);
  // While this is set, OnPhysicsStep leaves the velocity alone. Go ends it.
  _rigidbody->IsKinematic = true;
}

bool RozUzuraTruckController::AlignWith(const Transform& target) {
  // Picks the nearer way to line up: a truck 170 degrees off turns by 10 and counts as inverted.
  // The small margin keeps a right angle from being decided by rounding.
  const bool isInverted = Angle(_rigidbody->GetRotation(), target.GetRotation()) > 90.001f;
  MoveTo(_rigidbody, Vector3(target.GetPosition().x, _rigidbody->GetPosition().y, target.GetPosition().z), 0.5f);
  RotateTo(_rigidbody, Quaternion::Euler(0, isInverted ? 180 : 0, 0) * target.GetRotation(), 0.5f);
  return isInverted;
}

void RozUzuraTruckController::TakeCarOnBoard() {
  const Ref<Rigidbody> body = ArmController->GetGrabbedObject();
  if (!body) return;
  // The crane must let go first, or Carry would go on placing the car at the arm's end.
  ArmController->SetGrabbedObject(nullptr);
  ArmController->ResetArmPosition();
  body->GetTransform().SetParent(&CarStoreArea->GetTransform());
  MoveLocalTo(&body->GetTransform(), Vector3::Zero, 0.5f);
  // Without a rigid body the car counts as loaded for HoldsCar, and as a child of the bed it rides
  // along with the truck.
  Destroy(body);
  OnCarStored.Invoke();
}
