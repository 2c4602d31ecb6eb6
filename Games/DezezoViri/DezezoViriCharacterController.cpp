/*
 * Drives the roll along z and wears it down. Physics steps move the body; frames then measure how
 * far it came and turn that into a smaller radius, spin and texture tiling. Jumps run as a routine
 * that lifts only UpTransform, so they don't disturb the forward run, and CanJump stays false
 * until that routine lands. Trigger contacts win or lose the game, or throw the roll up again.
 */
#include "Games/DezezoViri/DezezoViriCharacterController.h"

#include "Engine/Math/Random.h"
#include "Games/DezezoViri/DezezoViriPieces.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/OverTime.h"

using namespace engine;

DESCRIBE(DezezoViriCharacterController,
         FIELDS(RollRigidbody, RollTransform, ForwardSpeed, UpTransform, JumpNormal, JumpLowBounce, JumpHighBounce,
                StartRadiusSize, RadiusSizeLossPerUnit, MinRadiusSize, ScaleTransform, SizeScaleVector, RollMaterial,
                ShouldTileAlbedo, RollOriginalAlbedoTiling, ShouldTileEmissive, RollOriginalEmissiveTiling,
                TrailMaterial, RotationTransform, ForwardRotationSpeedScale, RotationZTransform, UseJumpRotation,
                JumpRotationChance, JumpRotationVector, JumpRotationCurve, SlowdownTime, SlowdownCurve),
         OPERATIONS(Jump, StopJumping))

void DezezoViriCharacterController::OnFirstFrame() {
  // Otherwise the first distance would be measured from a place where the roll never was.
  _lastPosition = RollTransform->GetPosition();
  CurrentRadiusSize = StartRadiusSize;
}

// In steps: moves asked for in frames would reach the body unevenly, and the roll would judder.
void DezezoViriCharacterController::OnPhysicsStep() {
  if (CanMove && ForwardSpeed > 0)
    RollRigidbody->MovePosition(RollRigidbody->GetPosition() + Vector3::Forward * (Time::Step * ForwardSpeed));
}

void DezezoViriCharacterController::OnFrame() {
  if (!CanMove) return;
  // Only the way along z counts, so rising and falling cost no radius.
  if (const float distance = std::abs(RollTransform->GetPosition().z - _lastPosition.z); distance > 0) Unroll(distance);
  _lastPosition = RollTransform->GetPosition();
  // Kept for OnTriggerEnter: if the roll has just been put down when it touches a bouncer, the
  // height of the last frame still shows that it came from the air.
  _lastUpPosition = UpTransform->GetLocalPosition();
}

void DezezoViriCharacterController::Unroll(float distance) {
  // With the defaults, 0.5 loses 0.05 per metre and reaches the minimum of 0.1 after 8 m.
  CurrentRadiusSize = std::max(MinRadiusSize, CurrentRadiusSize - distance * RadiusSizeLossPerUnit);
  // Axes at 0 in SizeScaleVector stay at scale 1, and those at 1 take the diameter: a radius of
  // 0.1 gives (1, 0.2, 0.2).
  ScaleTransform->SetLocalScale(Vector3::One - SizeScaleVector + SizeScaleVector * (2 * CurrentRadiusSize));
  if (CurrentRadiusSize <= 0 || StartRadiusSize <= 0) return;  // nothing is left to spin
  // Distance over radius is an angle in radians. At a scale of 0.25, 1 m on a radius of 0.5 gives
  // 0.5 rad, about 29 degrees.
  const float spin = ForwardRotationSpeedScale * distance / CurrentRadiusSize * Degrees;
  RotationTransform->SetLocalRotation(RotationTransform->GetLocalRotation() * Quaternion::Euler(spin, 0, 0));

  if (!RollMaterial) return;
  const auto shrunk = [&](const Vector2& tiling) {
    // Tiling follows the circumference: at half the starting radius, 3 repeats become 1.5.
    return Vector2(tiling.x * CurrentRadiusSize / StartRadiusSize, tiling.y);
  };
  if (ShouldTileAlbedo) RollMaterial->SetTextureScale(shrunk(RollOriginalAlbedoTiling));
  if (ShouldTileEmissive) RollMaterial->SetTextureScale("_EmissiveTex", shrunk(RollOriginalEmissiveTiling));
}

void DezezoViriCharacterController::OnDisabled() {
  // Unroll writes to the material itself, so the full tiling has to be put back.
  if (!RollMaterial) return;
  RollMaterial->SetTextureScale(RollOriginalAlbedoTiling);
  RollMaterial->SetTextureScale("_EmissiveTex", RollOriginalEmissiveTiling);
}

void DezezoViriCharacterController::OnTriggerEnter(Collider& other) {
  GameplayManager& game = *GameplayManager::Instance;
  if (OwnerOf<DezezoViriFinishController>(other)) {
    game.GameWon();
  } else if (OwnerOf<DezezoViriObstacle>(other)) {
    game.GameOver();
  } else if (const Ref<DezezoViriBouncer> bouncer = OwnerOf<DezezoViriBouncer>(other)) {
    if (!game.IsInGameplay() || bouncer->DidTriggerBounce) return;
    bouncer->Bounce();
    JumpBounce(_lastUpPosition.y > 0 || UpTransform->GetLocalPosition().y > 0);
  } else if (OwnerOf<DezezoViriBouncerCube>(other)) {
    OnBouncerBoxHit.Invoke();
  }
}

// ------------------------------------------------------------------------------------------------------------- jumping

void DezezoViriCharacterController::Jump() {
  if (!CanJump) return;
  OnRollJump.Invoke();
  StartJump(JumpNormal);
}

void DezezoViriCharacterController::JumpBounce(bool isHigh) {
  // A bounce may come in mid-jump, and two routines would both set the height. The jump cut short
  // never reports a landing.
  StopJumping();
  LogInfo("Jump bounce ", isHigh);
  OnRollBounce.Invoke(isHigh);
  StartJump(isHigh ? JumpHighBounce : JumpLowBounce);
}

void DezezoViriCharacterController::StartJump(const DezezoViriJumpData& jump) {
  CanJump = false;
  // The routine takes its jump data by value, because a reference might not outlive its first
  // wait.
  _jump = StartRoutine(JumpCRT(jump));
}

Routine DezezoViriCharacterController::JumpCRT(DezezoViriJumpData jump) {
  const bool isFlip = UseJumpRotation && Random::Value() <= JumpRotationChance;
  co_await OverTime(jump.JumpTime, [&](float share) {
    UpTransform->SetLocalPosition({0, jump.JumpHeight * jump.JumpCurve.Evaluate(share), 0});
    if (isFlip) Flip(share);
  });
  // Listeners come last, so they find the roll on the ground, free to jump, and already halted if
  // a stop was pending.
  PutDown();
  CanJump = true;
  if (std::exchange(ShouldStop, false)) CanMove = false;
  OnRollLand.Invoke();
}

// The pivot lies at the roll's foot, so it rises by one roll while that hangs below it.
void DezezoViriCharacterController::Flip(float share) {
  // At a share of 0.25 the lift is half the roll's height, at 0.5 all of it, and at 1 it is back
  // to 0.
  RotationZTransform->SetLocalPosition({0, 2 * std::min(share, 1 - share) * ScaleTransform->GetLocalScale().y, 0});
  RotationZTransform->SetLocalEuler(JumpRotationVector * JumpRotationCurve.Evaluate(share));
}

void DezezoViriCharacterController::StopJumping() {
  StopRoutine(_jump);
  PutDown();
}

void DezezoViriCharacterController::PutDown() {
  UpTransform->SetLocalPosition({});
  if (!UseJumpRotation) return;
  RotationZTransform->SetLocalPosition({});
  RotationZTransform->SetLocalRotation(Quaternion::Identity);
}

// ------------------------------------------------------------------------------------------------------------ stopping

void DezezoViriCharacterController::Stop(bool useSlowdown) {
  // A slowdown starts even in the air. Without one, a roll on the ground halts at once, and one in
  // the air halts on landing, so it never hangs there.
  if (useSlowdown) {
    StartRoutine(SlowdownCRT());
  } else if (CanJump) {
    CanMove = false;
  } else {
    ShouldStop = true;
  }
}

Routine DezezoViriCharacterController::SlowdownCRT() {
  // The starting speed is kept, since scaling ForwardSpeed by itself would compound from frame to
  // frame.
  const float speed = ForwardSpeed;
  co_await OverTime(SlowdownTime, [&](float share) { ForwardSpeed = speed * SlowdownCurve.Evaluate(share); });
  // Ends at exactly zero whatever the curve's last value is; OnPhysicsStep then moves nothing,
  // though CanMove may still be true.
  ForwardSpeed = 0;
}

DESCRIBE(DezezoViriCharacterController::DezezoViriJumpData, FIELDS(JumpTime, JumpHeight, JumpCurve))
