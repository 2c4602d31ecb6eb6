/*
 * Carries the rider forward at a fixed speed, draws it sideways towards the kite, and ends the
 * level at the finish line or on an obstacle. Each physics step works out x from the kite's place,
 * z from the speed and the height from the movement state, then moves the body once. A touched
 * ramp sets that state to Ramp, and RideOn takes it on through Jump to Normal by comparing z with
 * the ramp's marks.
 */
#include "Games/ZeveZuv/ZeveZuvPlayerController.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Meta/CurrencyPickups.h"

using namespace engine;

namespace {

// Turns it further about one of its axes, up to a limit, and lets it swing back a little.
void SwayAbout(Transform& part, int axis, float degrees, float limit, float returnFactor) {
  Quaternion rotation = part.GetLocalRotation();
  if (degrees != 0) {
    Vector3 turn;
    turn[axis] = degrees;
    Vector3 angles = (rotation * Quaternion::Euler(turn)).GetEuler();
    // An Euler angle may read 350 for a turn of -10, which the limit would cut to 45. DeltaAngle
    // brings it to -10 first.
    angles[axis] = Clamp(DeltaAngle(0, angles[axis]), -limit, limit);
    rotation = Quaternion::Euler(angles);
  }
  // Runs even when degrees is 0, so the part swings back while the rider goes straight. A factor
  // of 5 and a step of 0.02 s take it a tenth of the way.
  part.SetLocalRotation(Slerp(rotation, Quaternion::Identity, returnFactor * Time::Step));
}

}  // namespace

DESCRIBE(ZeveZuvPlayerController,
         FIELDS(ForwardSpeed, XTPositionLerpSpeed, XTSnapThreshold, OffsetRangeX, _rigidbody, Player, PlayerTransform,
                AnimationController, SpeedScale, KiteRootTransform, KiteZOffset, KiteJumpRootOffsetTransform,
                KiteOffsetTransform, KiteVisualRootTransform, KiteEndpointRootTransform, PlankRootTransform,
                PlankRotationLerpFactor, RampJumpLength, RampJumpHeight, RampJumpCurve, JumpRotationTransform,
                JumpRotationAngleOffset, JumpRotationAngleCurve),
         FIELDS(UseSwayRotation, UseSwayYRotation, SwayTransform, SwayRotationPerDistance,
                SwayReturningRotationLerpFactor, SwayRotationAngleLimit, UseSwayZRotation, SwayZTransform,
                SwayZRotationPerDistance, SwayZReturningRotationLerpFactor, SwayZRotationAngleLimit, OnExitWater,
                OnEnterWater))

void ZeveZuvPlayerController::OnReset() { FillOwn(*this, _rigidbody); }

void ZeveZuvPlayerController::OnCreated() { Player->OnTriggerEnterEvent.AddListener({this, &Self::OnTouched}); }

void ZeveZuvPlayerController::OnTouched(Collider& other) {
  if (OwnerOf<ZeveZuvObstacle>(other)) {
    CanMove = false;
    KiteEndpointRootTransform->SetParent(KiteOffsetTransform);
    GameplayManager::Instance->GameOver();
  } else if (const Ref<ZeveZuvRamp> ramp = OwnerOf<ZeveZuvRamp>(other)) {
    CurrentMovementState = MovementStateType::Ramp;
    _currentRamp = ramp;
    OnJumpStart.Invoke();
  } else if (OwnerOf<CurrencyPickupController>(other)) {
    OnPickup.Invoke();
  }
}

void ZeveZuvPlayerController::OnFrame() {
  if (CanMove) KeepKiteAhead(PlayerTransform->GetPosition().z);  // which glides on between the steps
  if (!GameplayManager::Instance->IsGameLost()) return;
  // After a loss the rider stands still, and the kite flies on at the speed the rider had.
  KiteOffsetTransform->SetLocalPosition(KiteOffsetTransform->GetLocalPosition() +
                                        Vector3::Forward * (ForwardSpeed * Time::Step));
}

void ZeveZuvPlayerController::OnPhysicsStep() {
  if (!CanMove) return;
  if (AnimationController) AnimationController->SetSpeed(SpeedScale);
  const Vector3 here = _rigidbody->GetPosition();
  const float x = GetNextX(here.x), z = here.z + ForwardSpeed * Time::Step, y = RideOn(here.y, z);
  if (UseSwayRotation) Sway(x - here.x);
  KeepKiteAhead(here.z);
  _rigidbody->MovePosition({x, y, z});
  if (z < FinishLineZPosition) return;
  // Cleared before the win is announced, so the next step returns early and the level is won once.
  CanMove = false;
  GameplayManager::Instance->GameWon();
}

void ZeveZuvPlayerController::KeepKiteAhead(float z) {
  const Vector3 kite = KiteRootTransform->GetPosition();
  KiteRootTransform->SetPosition({kite.x, kite.y, z + KiteZOffset});
}

float ZeveZuvPlayerController::GetNextX(float x) const {
  // Kite and rider have ranges of their own, so both are compared as shares of the width. With
  // ranges 5 and 3, a kite at 2.5 has share 0.75 and a rider at 0 has 0.5. A step of 0.02 s at
  // speed 5 goes a tenth of the way, to 0.525, which is x = 0.15.
  const float kiteRange = KiteController->OffsetRange.x;
  const float kite = InverseLerp(-kiteRange, kiteRange, KiteOffsetTransform->GetLocalPosition().x);
  const float next = Lerp(InverseLerp(-OffsetRangeX, OffsetRangeX, x), kite, Time::Step * XTPositionLerpSpeed);
  // The lerp alone would only creep closer, so the last hundredth of the width is skipped: 0.06 m
  // of 6 m.
  return Lerp(-OffsetRangeX, OffsetRangeX, std::abs(next - kite) < XTSnapThreshold ? kite : next);
}

void ZeveZuvPlayerController::Sway(float sideways) {
  if (UseSwayYRotation)
    SwayAbout(*SwayTransform, 1, sideways * SwayRotationPerDistance, SwayRotationAngleLimit,
              SwayReturningRotationLerpFactor);
  if (UseSwayZRotation)
    SwayAbout(*SwayZTransform, 2, -sideways * SwayZRotationPerDistance, SwayZRotationAngleLimit,
              SwayZReturningRotationLerpFactor);
}

// --------------------------------------------------------------------------------------------------------------- ramps

float ZeveZuvPlayerController::RideOn(float y, float nextZ) {
  if (CurrentMovementState == MovementStateType::Normal || !_currentRamp) return 0;
  // With the foot at z 20, a length of 5 and a jump of 10, the edge is at 25 and the landing at
  // 35. A next z of 22.5 climbs with share 0.5, 30 flies with share 0.5, and 35.1 lands.
  const float foot = _currentRamp->RampStartTransform->GetPosition().z;
  const float edge = foot + _currentRamp->RampLength, landing = edge + RampJumpLength;
  // The colliders can touch before z has passed the foot, and until then the height stays as it
  // is.
  if (CurrentMovementState == MovementStateType::Ramp && nextZ <= edge)
    return nextZ > foot ? Climb(InverseLerp(foot, edge, nextZ)) : y;
  CurrentMovementState = MovementStateType::Jump;
  if (nextZ <= landing) return Fly(InverseLerp(edge, landing, nextZ));
  Land();
  return 0;
}

float ZeveZuvPlayerController::Climb(float share) {
  const float height = _currentRamp->RampEndTransform->GetPosition().y * share;
  LiftKite(height);
  OnExitWater.Invoke();
  PlankRootTransform->SetLocalEuler({_currentRamp->RampStartTransform->GetEuler().x, 0, 0});
  return height;
}

float ZeveZuvPlayerController::Fly(float share) {
  Flip(share);
  // Measured from the water, not from the ramp's end, and nothing blends the two. The curve at 0
  // therefore has to match the end's height, or the rider leaps at the edge: an end 2 m up needs 2
  // / 6.25 = 0.32.
  const float height = RampJumpCurve.Evaluate(share) * RampJumpHeight;
  LiftKite(height);
  PlankRootTransform->SetLocalRotation(
      Slerp(PlankRootTransform->GetLocalRotation(), Quaternion::Identity, PlankRotationLerpFactor * Time::Step));
  return height;
}

void ZeveZuvPlayerController::Land() {
  // The last step in the air seldom has a share of exactly 1, so the flip is completed here.
  Flip(1);
  CurrentMovementState = MovementStateType::Normal;
  LiftKite(0);
  OnEnterWater.Invoke();
  PlankRootTransform->SetLocalRotation(Quaternion::Identity);
}

void ZeveZuvPlayerController::Flip(float share) {
  // Sets the whole angle from the share instead of adding to it, so uneven steps leave no error
  // behind.
  JumpRotationTransform->SetEuler(JumpRotationAngleOffset * JumpRotationAngleCurve.Evaluate(share));
}

void ZeveZuvPlayerController::LiftKite(float height) {
  // Lifts a transform other than the one GetNextX reads, so a jump does not disturb the steering.
  const Vector3 place = KiteJumpRootOffsetTransform->GetLocalPosition();
  KiteJumpRootOffsetTransform->SetLocalPosition({place.x, height, place.z});
}

DESCRIBE(ZeveZuvPlayer)
DESCRIBE(ZeveZuvRamp, FIELDS(RampStartTransform, RampEndTransform, RampLength))
DESCRIBE(ZeveZuvObstacle)
