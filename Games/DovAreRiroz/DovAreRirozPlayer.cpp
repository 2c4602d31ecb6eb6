/*
 * Moves the character along the rails, poses its arms and handles its body after the fall. While
 * it hangs, physics steps carry it forward and late frames pull the hands towards targets set from
 * outside. FallDown disables that component and leaves the body to gravity. The two other
 * components then work on the rigidbody: one adds up its rotation once StartTracking is called and
 * freezes it upright, the other raises its drag over time.
 */
#include "Games/DovAreRiroz/DovAreRirozPlayer.h"

#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DovAreRirozPlayerController,
         FIELDS(HipTransform, Animator, Rigidbody, Speed, LeftHandChain, RightHandChain, HandTargetMoveSpeed,
                OnFallStart, OnHitGround),
         OPERATIONS(FallDown, HitGround))

void DovAreRirozPlayerController::OnPhysicsStep() {
  const Vector3 place = Rigidbody->GetNextPosition();
  // Sideways it goes to the target in one step, and forward by Speed: 5 m/s and a step of 0.02 s
  // make 0.1 m. Without a new height it keeps its own.
  Rigidbody->MovePosition({TargetXPosition, _nextY.value_or(place.y), place.z + Speed * Time::Step});
  _nextY.reset();
}

void DovAreRirozPlayerController::OnLateFrame() {
  Reach(LeftHandChain, LeftHandPosition, LeftHandTargetPosition, 1);
  Reach(RightHandChain, RightHandPosition, RightHandTargetPosition, -1);
}

void DovAreRirozPlayerController::Reach(const Chain& chain, Vector3& hand, const Vector3& target, float hint) const {
  // The hand keeps up with the body along z at once; at 1 m/s it would fall behind a body that
  // slides at 5 m/s. Only the way across and up takes time.
  hand.z = target.z;
  hand = MoveTowards(hand, target, HandTargetMoveSpeed * Time::Step);
  ApplyTargetToChain(chain, hand, hint);
}

void DovAreRirozPlayerController::ApplyTargetToChain(const Chain& chain, const Vector3& target, float hint) {
  if (chain.size() < 3) return;
  const float upper = Distance(chain[0]->GetPosition(), chain[1]->GetPosition());
  const float lower = Distance(chain[1]->GetPosition(), chain[2]->GetPosition());
  const Vector3 way = target - chain[0]->GetPosition();
  // A target out of reach gets a straight arm. Otherwise this is the angle at the shoulder,
  // opposite the forearm, and hint turns it to one side or the other.
  const float bend = way.Length() > upper + lower ? 0 : SolveAngleUsingCosineRule(lower, upper, way.Length());
  chain[0]->SetUp(Quaternion::AngleAxis(bend * hint, Vector3::Forward) * way);
  // Comes second, as turning the upper arm has moved the elbow.
  chain[1]->SetUp(target - chain[1]->GetPosition());
}

float DovAreRirozPlayerController::SolveAngleUsingCosineRule(float anglesSide, float otherSide1, float otherSide2) {
  const float product = 2 * otherSide1 * otherSide2;
  if (product == 0) return 0;
  // For a side of 4 opposite the angle, between sides of 3 and 5, this is (9 + 25 - 16) / 30 =
  // 0.6, so about 53 degrees. Lengths that form no triangle give a value outside -1 to 1, hence
  // the clamp.
  const float cosine = (otherSide1 * otherSide1 + otherSide2 * otherSide2 - anglesSide * anglesSide) / product;
  return std::acos(Clamp(cosine, -1.f, 1.f)) * Degrees;
}

void DovAreRirozPlayerController::FallDown() {
  SetEnabled(false);
  // MovePosition carried the body so far, so the forward speed has to be handed over as a
  // velocity.
  Rigidbody->SetVelocity({0, 0, Speed});
  Rigidbody->UseGravity = true;
  Animator->SetTrigger("Fall");
  OnFallStart.Invoke();
}

void DovAreRirozPlayerController::HitGround() {
  DidHitGround = true;
  Animator->SetTrigger("Hit");
  OnHitGround.Invoke();
}

DESCRIBE(DovAreRirozPlayerRotationController,
         FIELDS(Rigidbody, Animator, XRotationThreshold, IsAccumulatingXRotationOffset, XRotationCurrent,
                OnStopRotation, ThresholdAngleToCorrectRotation, HipsTransform, HipsRotation, ArmatureTransform,
                ArmaturePosition, OnCorrectRotation),
         OPERATIONS(StartTracking))

void DovAreRirozPlayerRotationController::StartTracking() {
  IsAccumulatingXRotationOffset = true;
  // Without this the first step would count the turn since an older rotation.
  _lastRotation = Rigidbody->GetRotation();
}

void DovAreRirozPlayerRotationController::OnPhysicsStep() {
  if (!IsAccumulatingXRotationOffset) return;
  const bool wasBelow = XRotationCurrent < ThresholdAngleToCorrectRotation;
  // The angle has no sign, so rolling 10 degrees and back adds 20. Going from 495 to 505 passes
  // the default 500 and raises OnCorrectRotation in that step alone.
  XRotationCurrent += Angle(Rigidbody->GetRotation(), _lastRotation);
  if (wasBelow && XRotationCurrent >= ThresholdAngleToCorrectRotation) OnCorrectRotation.Invoke();
  _lastRotation = Rigidbody->GetRotation();
  if (XRotationCurrent >= XRotationThreshold) Freeze();
}

void DovAreRirozPlayerRotationController::Freeze() {
  IsAccumulatingXRotationOffset = false;
  Rigidbody->SetVelocity({});
  Rigidbody->SetAngularVelocity({});
  // From here forces no longer move the body, so the pose set below can last.
  Rigidbody->IsKinematic = true;
  HipsTransform->SetLocalEuler(HipsRotation);
  ArmatureTransform->SetLocalPosition(ArmaturePosition);
  Animator->Play("Idle");
  OnStopRotation.Invoke();
}

DESCRIBE(DovAreRirozIncreaseDragController, FIELDS(Rigidbody, StartDrag, EndDrag, EndDragTime, DragCurve),
         OPERATIONS(StartIncreasingDrag, StopIncreasingDrag))

Routine DovAreRirozIncreaseDragController::CRT() {
  // StopIncreasingDrag finds this routine by the name "CRT", so rename both together. The drag
  // ends exactly on EndDrag, whatever the curve gives at 1.
  co_await Glide(EndDragTime, [this](float t) {
    Rigidbody->Drag = t < 1 ? Lerp(StartDrag, EndDrag, DragCurve.Evaluate(t)) : EndDrag;
  });
}
