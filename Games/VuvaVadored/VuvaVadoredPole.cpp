/*
 * Carries a pole through a vault as a state machine. While it is held, input tilts it. Approaching
 * unparents the tip so that it stays planted, OnPhysicsStep lifts the player, and OnFrame watches
 * the grip close in on the tip until FlippingCRT takes over and moves the player round it.
 * Correcting routines then bring the tip back under the pivot and end in FinishCorrectingCRT,
 * which makes the pole tiltable again. CurrentState decides who may move things, and Setup has to
 * come first because it works out the tilt limit.
 */
#include "Games/VuvaVadored/VuvaVadoredPole.h"

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "Games/VuvaVadored/VuvaVadoredPlayer.h"
#include "ZidFramework/Core/OverTime.h"

using namespace engine;

namespace {

using PoleState = VuvaVadoredPoleController::PoleTrackingStateType;

// Angles here are degrees above the way ahead.
Vector3 WayAtElevation(float angle) { return {0, std::sin(angle * Radians), std::cos(angle * Radians)}; }
// Picks the turn that lies from lowest up to lowest + 360, which decides the way a swing to 0 goes
// round. With lowest -1, a way at -0.5 stays -0.5, but one at -90 becomes 270 and swings back over
// the top.
float ElevationOf(const Vector3& way, float lowest) {
  return lowest + Repeat(std::atan2(way.y, way.z) * Degrees - lowest, 360);
}
// A length of 2 reaches a height of 1 at 30 degrees. The clamp gives 90 when the height exceeds
// the length, where asin would give NaN.
float ElevationToReach(float height, float length) {
  return length > 0 ? std::asin(Clamp(height / length, -1.0f, 1.0f)) * Degrees : 0;
}

}  // namespace

DESCRIBE(VuvaVadoredPoleController,
         FIELDS(Player, MyTransform, StartTransform, EndTransform, BendingPoleController,
                BendFromExternalInputAngleRange, LimitAngleOffset, ZStartEndDeltaThreshold, FlippingToVerticalTime,
                FlippingToVerticalCurve, FlippingFromVerticalTime, FlippingFromVerticalCurve, CorrectingTime,
                CorrectingCurve, CorrectingFromApproachTime, CorrectingFromFlippingTime, CorrectingFromReturningTime,
                OnTouchGround, OnStartFlipping, OnEndFlipping, OnFlippingReachedVertical, IsLoggingEnabled))

void VuvaVadoredPoleController::Setup() {
  ::BendingPoleController& pole = *BendingPoleController;
  InitialStartYPosition = StartTransform->GetPosition().y;
  EndTransform->SetPosition(StartTransform->GetPosition() +
                            StartTransform->GetForward() * (pole.SegmentLength * pole.SegmentCount));
  pole.Setup();
  pole.RefreshBendInUpdate = pole.RefreshSetupByStartEndTransformInUpdate = false;
  // Replaces the configured limit. A grip 1 m up with the tip 2 m ahead gives 30 + 0.01 degrees,
  // just enough for the tip to touch the ground.
  BendFromExternalInputAngleRange.y = ElevationToReach(InitialStartYPosition, GetLead()) + LimitAngleOffset;
  ChangeState(PoleState::BendingByExternalInput);
}

void VuvaVadoredPoleController::OnDestroyed() {
  if (EndTransform) Destroy(&EndTransform->GetObject());  // a planted tip is no child of the pole
}

void VuvaVadoredPoleController::ChangeState(PoleState state) {
  if (IsLoggingEnabled) LogInfo("Pole state change to ", state);
  VuvaVadoredRemember(StateList, state);
  CurrentState = state;
}

// The lead shrinks to 0 at the top and is negative beyond it. With a threshold of 2, a lead of 1
// gives 0.25; with a length of 4, a lead of -2 gives 0.75.
float VuvaVadoredPoleController::GetCurrentBendFactor() const {
  const float lead = GetLead();
  if (lead > 0) return (1 - std::min(lead / ZStartEndDeltaThreshold, 1.0f)) * 0.5f;
  return GetLength() > 0 ? 0.5f - lead / GetLength() * 0.5f : 0.5f;
}

// ---------------------------------------------------------------------------------------------------- while it is held

void VuvaVadoredPoleController::Tilt(float angle) {
  CurrentAngle = angle;
  MyTransform->SetLocalEuler({angle, 0, 0});
}

void VuvaVadoredPoleController::BendFromExternalInput(float deltaAngle) {
  if (CurrentState == PoleState::BendingByExternalInput)
    Tilt(Clamp(CurrentAngle + deltaAngle, BendFromExternalInputAngleRange.x, BendFromExternalInputAngleRange.y));
}

// Stops corrections as well as a flip. The state, the tip's parent and the player's kinematic flag
// are left to the callers.
void VuvaVadoredPoleController::AbortVault() {
  _playerPositionRequest.reset();
  ShouldReleaseOnFlipUp = false;  // or the next vault would end in this one's throw
  FlippingStage = -1;
  StopAllRoutines();
}

// Puts the pole back in hand at once, without a swing, from whatever state it was in.
void VuvaVadoredPoleController::StartBendingByExternalInput() {
  AbortVault();
  EndTransform->SetParent(MyTransform);
  EndTransform->SetLocalRotation(Quaternion::Identity);
  FinishCorrectingCRT();
}

// ----------------------------------------------------------------------------------------------------------- the vault

void VuvaVadoredPoleController::StartBendingByApproaching() {
  // Without a parent the tip keeps its place in the world while the grip moves, so it has to be
  // let go before the pivot's rotation is reset below.
  EndTransform->SetParent(nullptr);
  BendingPoleController->RefreshSetupByStartEndTransformInUpdate = true;
  // Gives OnFrame its first value to compare with.
  CurrentZStartEndDelta = GetLead();
  MyTransform->SetLocalRotation(Quaternion::Identity);
  ChangeState(PoleState::BendingTrackZDelta);
  PoleBendingTime = 0;
  Player->SetKinematic(true);
}

void VuvaVadoredPoleController::OnPhysicsStep() {
  if (CurrentState != PoleState::BendingTrackZDelta) return;
  PoleBendingTime += Time::Step;
  // The speed falls evenly from the running speed: 6 m/s with a deceleration of 2 is down to 3
  // after 1.5 s.
  const float forward =
      Player->RunningSpeedForward - PoleBendingTime * Player->PoleBendingSpeedForwardDecelerationPerSecond;
  Player->MyRigidbody->SetVelocity({});
  Player->MyRigidbody->MovePosition(Player->GetMyRigidbodyPosition() +
                                    Vector3(0, Player->PoleBendingSpeedUp, forward) * Time::Step);
}

void VuvaVadoredPoleController::OnFrame() {
  if (CurrentState != PoleState::BendingTrackZDelta) return;
  // Looks for the crossing, not just a small lead: with a threshold of 2, going from 2.3 to 1.9
  // starts the flip, while a lead that was 2 or less from the start doesn't.
  const float before = std::exchange(CurrentZStartEndDelta, GetLead());
  if (before <= ZStartEndDeltaThreshold || CurrentZStartEndDelta > ZStartEndDeltaThreshold) return;
  // Leaving BendingTrackZDelta first stops the lifting in OnPhysicsStep and keeps this method from
  // starting a second flip.
  ChangeState(PoleState::Flipping);
  OnStartFlipping.Invoke();
  StopRoutines("FlippingCRT");
  StartRoutine(FlippingCRT());
}

// Moves the player in a straight line to the point above the tip, then along an arc down the far
// side.
Routine VuvaVadoredPoleController::FlippingCRT() {
  FlippingStage = 0;
  Player->SetKinematic(true);
  const Vector3 start = Player->MyTransform->GetPosition();
  // Shifting the tip by the offset from grip to player lets the player's position be set directly
  // while the grip keeps the pole's length from the tip.
  const Vector3 center = EndTransform->GetPosition() + start - StartTransform->GetPosition();  // of the feet's circle
  const auto at = [&](float elevation) { return center + WayAtElevation(elevation) * GetLength(); };
  co_await OverTime(FlippingToVerticalTime,
                    [&](float t) { RequestPlayerAt(Lerp(start, at(90), FlippingToVerticalCurve.Evaluate(t))); });
  RequestPlayerAt(at(90));
  FlippingStage = 1;

  // Read once, at the top, so setting it later doesn't change this flip. A release sends
  // OnFlippingReachedVertical in place of SetKinematic(false) and OnEndFlipping.
  if (ShouldReleaseOnFlipUp) {
    OnFlippingReachedVertical.Invoke();
    ShouldReleaseOnFlipUp = false;
  } else {
    // The elevation at which the grip is back at its starting height, for a tip at height 0: 1 m
    // up on a 4 m pole is about 14.5 degrees.
    const float end = ElevationToReach(InitialStartYPosition, GetLength());
    co_await OverTime(FlippingFromVerticalTime,
                      [&](float t) { RequestPlayerAt(at(Lerp(90.0f, end, FlippingFromVerticalCurve.Evaluate(t)))); });
    RequestPlayerAt(at(end));
    Player->SetKinematic(false);
    OnEndFlipping.Invoke();
  }
  StartCorrecting();
}

void VuvaVadoredPoleController::RequestPlayerAt(const Vector3& position) {
  _playerPositionRequest = position;
  MovePlayer();
}

// A request made while the player is Running stays until a later call can carry it out, or a newer
// one replaces it. The exchange makes sure that each is used once.
void VuvaVadoredPoleController::MovePlayer() {
  if (_playerPositionRequest && Player->CurrentState != VuvaVadoredPlayerController::VuvaVadoredStateType::Running)
    Player->MyRigidbody->MovePosition(*std::exchange(_playerPositionRequest, std::nullopt));
}

// ------------------------------------------------------------------------------------------------------- straightening

void VuvaVadoredPoleController::StartCorrecting() {
  // FlippingCRT itself gets here as its last step, so no routines are stopped, unlike in
  // StartCorrectingFromFlipping.
  FlippingStage = -1;
  ChangeState(PoleState::Correcting);
  StartRoutine(CorrectingCRT());
}

Routine VuvaVadoredPoleController::CorrectingCRT() {
  EndTransform->SetParent(MyTransform);
  // A pole that is level but for rounding must not go all the way round.
  const float start = ElevationOf(EndTransform->GetPosition() - StartTransform->GetPosition(), -1);
  co_await OverTime(CorrectingTime, [&](float t) {
    const float angle = Lerp(start, 0.0f, CorrectingCurve.Evaluate(t));
    // The grip is read anew in each frame, so the swing keeps its length round a player who is
    // moving.
    EndTransform->SetPosition(StartTransform->GetPosition() + WayAtElevation(angle) * GetLength());
  });
  FinishCorrectingCRT();
  ChangeState(PoleState::BendingByExternalInput);
}

void VuvaVadoredPoleController::StartCorrectingFromApproach() {
  Player->SetKinematic(false);
  ChangeState(PoleState::CorrectingFromApproach);
  StartRoutine(CorrectingFromApproachCRT());
}

Routine VuvaVadoredPoleController::CorrectingFromApproachCRT() {
  EndTransform->SetParent(MyTransform);
  // Local positions let the correction move along with the pivot.
  const Vector3 start = EndTransform->GetLocalPosition(),
                end = StartTransform->GetLocalPosition() + Vector3::Forward * GetLength();
  co_await OverTime(CorrectingFromApproachTime, [&](float t) { EndTransform->SetLocalPosition(Lerp(start, end, t)); });
  FinishCorrectingCRT();
}

void VuvaVadoredPoleController::StartCorrectingFromFlipping() {
  // The flip has to be stopped first, or it would go on moving the player during the correction.
  FlippingStage = -1;
  StopAllRoutines();
  ChangeState(PoleState::CorrectingFromFlipping);
  StartRoutine(CorrectingFromFlippingCRT());
}

Routine VuvaVadoredPoleController::CorrectingFromFlippingCRT() {
  EndTransform->SetParent(MyTransform);
  const Vector3 way = EndTransform->GetLocalPosition() - StartTransform->GetLocalPosition();
  // From -90, a tip hanging straight down swings up through the front rather than over the top.
  // The end radius counts from the pivot: a grip 0.5 ahead of it and a length of 4 make 4.5.
  const float start = ElevationOf(way, -90), endRadius = StartTransform->GetLocalPosition().z + GetLength();
  co_await OverTime(CorrectingFromFlippingTime, [&](float t) {
    EndTransform->SetLocalPosition(WayAtElevation(Lerp(start, 0.0f, t)) * Lerp(way.Length(), endRadius, t));
  });
  FinishCorrectingCRT();
}

// A held pole only has to lose its tilt, so CurrentAngle is eased to 0 and CurrentState stays as
// it is.
void VuvaVadoredPoleController::StartCorrectingFromReturning() {
  if (!EndTransform->GetParent()) StartBendingByExternalInput();  // a planted pole would go on lifting
  AbortVault();
  StartRoutine(CorrectingFromReturningCRT());
}

Routine VuvaVadoredPoleController::CorrectingFromReturningCRT() {
  const float start = CurrentAngle;
  co_await OverTime(CorrectingFromReturningTime,
                    [&](float t) { Tilt(Lerp(start, 0.0f, CorrectingCurve.Evaluate(t))); });
  Tilt(0);
}

// The tilt comes first because it turns the tip along with the pivot; the tip is then set straight
// ahead in the world. The pole is shaped once from its two ends before the refresh in each update
// is switched off.
void VuvaVadoredPoleController::FinishCorrectingCRT() {
  Tilt(0);
  EndTransform->SetPosition(StartTransform->GetPosition() + Vector3::Forward * GetLength());
  BendingPoleController->SetupByStartEndTransform();
  BendingPoleController->RefreshSetupByStartEndTransformInUpdate = false;
  ChangeState(PoleState::BendingByExternalInput);
}
