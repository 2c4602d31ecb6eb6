/*
 * Moves the boxer and turns aiming into punches. Physics steps set his speed and the global time
 * scale, drag events of the input controller begin and end aiming, and a punch is a raycast whose
 * result goes to one arm. A punch aimed far to the side also begins a lane switch, which the
 * following physics steps carry out as sideways speed. Winning and losing both pass through Halt,
 * which clears CanMove and so ends running and aimed punches.
 */
#include "Games/RizoraVodav/RizoraVodavPlayerController.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Scene/Time.h"
#include "Games/RizoraVodav/RizoraVodavArms.h"
#include "Games/RizoraVodav/RizoraVodavHittables.h"
#include "Games/RizoraVodav/RizoraVodavInput.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

DESCRIBE(RizoraVodavPlayerController,
         FIELDS(_myRigidbody, _inputController, _obstacleMask, PlayerSpeed, AimLineDistance, LR, TargetMask,
                PlayerMaxHitDistance, PlayerMaxHitSwitchDistance, LeftArm, RightArm, SlowdownFactor, SlowdownWarpTime,
                TimeWarpCurve, RecoilAmount, RecoilAngleMin, MaxXPosition, LaneSwitchTime, MinMaxXLimit, OnPunch,
                SimpleAnimationController),
         OPERATIONS(HorizontalMoveDelta, PunchStraight, StopAndWin, StopAndLose, RetractArms))

void RizoraVodavPlayerController::Setup() {
  Super::Setup();
  _inputController->OnDragStart.AddListener({this, &Self::OnDragStart});
  _inputController->OnDragEnd.AddListener({this, &Self::OnDragEnd});
}

void RizoraVodavPlayerController::Pause() {
  Super::Pause();
  SetEnabled(false);
}

void RizoraVodavPlayerController::Resume() {
  Super::Resume();
  SetEnabled(true);
}

void RizoraVodavPlayerController::Stop() {
  Super::Stop();
  SetEnabled(false);
}

void RizoraVodavPlayerController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  EndAiming();
  _inputController->OnDragStart.RemoveListener({this, &Self::OnDragStart});
  _inputController->OnDragEnd.RemoveListener({this, &Self::OnDragEnd});
}

// ------------------------------------------------------------------------------------------------------------- running

void RizoraVodavPlayerController::OnPhysicsStep() {
  // The unscaled step keeps the warp at its length in real seconds, however slow the game has
  // become. A warp time of 0 or less gets there in one step.
  const float warpStep = SlowdownWarpTime > 0 ? Time::UnscaledStep / SlowdownWarpTime : 1;
  _timeWarpT = MoveTowards(_timeWarpT, _inputController->IsDragging() ? 1.f : 0.f, warpStep);
  // The default curve falls from 1 to 0, so not aiming gives full speed. With a SlowdownFactor of
  // 0.2, halfway through the warp the scale is Lerp(0.2, 1, 0.5) = 0.6.
  Time::Scale = Lerp(SlowdownFactor, 1.f, TimeWarpCurve.Evaluate(_timeWarpT));
  if (!CanMove) return;
  _myRigidbody->SetVelocity(GetTransform().GetForward() * PlayerSpeed + Vector3::Right * TakeSidewaysSpeed());
  if (_myRigidbody->GetPosition().z >= FinishLineZPosition) StopAndWin();
}

void RizoraVodavPlayerController::HorizontalMoveDelta(float x) {
  Vector3 position = _myRigidbody->GetNextPosition();
  position.x = Clamp(position.x + x, MinMaxXLimit.x, MinMaxXLimit.y);
  _myRigidbody->MovePosition(position);
}

// Tells OnDragEnd whether a step aside was begun; one under way is finished first. From x = 2, an
// aim to the right with a RecoilAmount of 1 would lead to 3, and is cut to the MaxXPosition of
// 2.5.
bool RizoraVodavPlayerController::BeginLaneSwitch(const Vector3& aim) {
  if (_isSwitchingLanes || Angle(Vector3::Forward, aim) <= RecoilAngleMin) return false;
  _isSwitchingLanes = true;
  _laneSwitchTarget = Clamp(_myRigidbody->GetPosition().x + Sign(aim.x) * RecoilAmount, -MaxXPosition, MaxXPosition);
  _laneSwitchTimeLeft = LaneSwitchTime;
  return true;
}

// Call it once per physics step, as it uses up the time left. One metre in 0.2 seconds gives 5
// metres per second; after a step of 0.02, the remaining 0.9 in 0.18 gives 5 again.
float RizoraVodavPlayerController::TakeSidewaysSpeed() {
  if (!_isSwitchingLanes) return 0;
  // Never dividing by less than one step lets a LaneSwitchTime of 0 cover the whole way in a
  // single step.
  const float speed = (_laneSwitchTarget - _myRigidbody->GetPosition().x) / std::max(_laneSwitchTimeLeft, Time::Step);
  _laneSwitchTimeLeft -= Time::Step;
  _isSwitchingLanes = _laneSwitchTimeLeft > 0;
  return speed;
}

// ------------------------------------------------------------------------------------------------------------ punching

void RizoraVodavPlayerController::OnDragStart() {
  if (CanMove && LR) LR->SetEnabled(true);
}

void RizoraVodavPlayerController::OnLateFrame() {
  if (!LR || !LR->IsEnabled() || AimLineDistance <= 0) return;
  const Ray aim = _inputController->GetCurrentAimRay();
  // The mask is the one Punch uses, so the line ends on what would stop the fist.
  const Hit hit = Physics::Raycast(aim, AimLineDistance, TargetMask);
  LR->UsesWorldSpace = true;
  LR->SetPoints({aim.Origin, hit ? hit.Point : aim.At(AimLineDistance)});
}

void RizoraVodavPlayerController::OnDragEnd() {
  if (!CanMove) return;
  // Before the checks below, so that the line and the slowed time end even when no punch follows:
  // when the aim points backwards, or when the drag was ended by something other than a release.
  EndAiming();
  const Ray aim = _inputController->GetCurrentAimRay();
  if (aim.Direction.z < 0 || !PrimaryPointer::IsReleased()) return;
  const float reach = BeginLaneSwitch(aim.Direction) ? PlayerMaxHitSwitchDistance : PlayerMaxHitDistance;
  Punch(aim.Direction.x > 0 ? *RightArm : *LeftArm, aim, reach);
}

void RizoraVodavPlayerController::PunchStraight() {
  EndAiming();
  // _lastArm starts out empty, so the first punch is the right arm's, and then they alternate.
  _lastArm = _lastArm == RightArm ? LeftArm : RightArm;
  const Vector3 origin = _myRigidbody->GetPosition() + Vector3::Up * _inputController->InputPlaneHeight;
  Punch(*_lastArm, {origin, Vector3::Forward}, PlayerMaxHitDistance);
  OnPunch.Invoke();
}

// The ray has the full PlayerMaxHitDistance in either case; reachOfMiss counts only if it finds
// nothing. A punch with a step aside can thus hit a target 20 metres away, but stretches just 5
// into empty space.
void RizoraVodavPlayerController::Punch(RizoraVodavPlayerArmController& arm, const Ray& ray, float reachOfMiss) {
  if (const Hit hit = Physics::Raycast(ray, PlayerMaxHitDistance, TargetMask)) {
    arm.PunchTarget(hit.Point, OwnerOf<RizoraVodavHittable>(hit));
  } else {
    arm.PunchTarget(ray.At(reachOfMiss), nullptr);
  }
}

void RizoraVodavPlayerController::EndAiming() {
  // During a pause the scale is left alone, since a 1 here would set time running again.
  if (!IsGamePaused()) Time::Scale = 1;
  if (LR) LR->SetEnabled(false);
}

void RizoraVodavPlayerController::RetractArms() {
  LeftArm->Retract();
  RightArm->Retract();
}

// ------------------------------------------------------------------------------------------------------------- the end

void RizoraVodavPlayerController::OnCollisionBegin(const Collision& collision) {
  if (_obstacleMask.Has(collision.Collider->GetObject().Layer)) StopAndLose();
}

void RizoraVodavPlayerController::StopAndWin() {
  _myRigidbody->SetVelocity({});
  _myRigidbody->Constraints = FreezeAll;
  Halt();
  GameplayManager::Instance->GameWon();
}

void RizoraVodavPlayerController::StopAndLose() {
  _myRigidbody->UseGravity = true;
  // The constraints are lifted before the push, because a frozen body would not take the impulse.
  _myRigidbody->Constraints = FreezeNone;
  _myRigidbody->AddForce(Random::OnSphere() * 5, ForceMode::Impulse);
  Halt();
  GameplayManager::Instance->GameOver();
}

void RizoraVodavPlayerController::Halt() {
  // With this cleared, OnPhysicsStep neither overwrites the velocity of the fall nor reports the
  // finish again.
  CanMove = false;
  RetractArms();
  EndAiming();
  if (SimpleAnimationController) SimpleAnimationController->Idle();
}

DESCRIBE(RizoraVodavPlayerAnimatorController, FIELDS(_animator, _rigidbody, _animatorSpeedParameterName))

void RizoraVodavPlayerAnimatorController::OnFrame() {
  // The length covers all axes, so a step aside or a fall counts as speed too.
  _animator->SetFloat(_animatorSpeedParameterName, _rigidbody->GetVelocity().Length());
}
