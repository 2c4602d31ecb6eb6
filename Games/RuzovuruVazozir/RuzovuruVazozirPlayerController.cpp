/*
 * Drives the scooter in physics steps, from the start to the finish or into a barrier. Steering
 * only stores a target, which the next step turns into a sideways position, a turn and a lean
 * while the speed grows. CurrentState decides what runs: driving moves and takes collisions, a
 * finished run may roll to a halt, and a wreck leaves everything to the physics. Setup must come
 * before the first step, as progress and finish are measured between its two positions.
 */
#include "Games/RuzovuruVazozir/RuzovuruVazozirPlayerController.h"

#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Time.h"
#include "Games/RizoraVodav/RizoraVodavHittables.h"
#include "Games/RuzovuruVazozir/RuzovuruVazozirStack.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Progress.h"

using namespace engine;

DESCRIBE(RuzovuruVazozirObstacle,
         FIELDS(IsSlowdown, SpeedChangeAmount, IsSpeedChangePercentage, IsSpeedChangePercentageOfCurrent))

DESCRIBE(RuzovuruVazozirPlayerController,
         FIELDS(MainRigidbody, RootTransform, StackController, ScooterRootTransform, ScooterColliderList,
                ScooterCollisionForce, GenericRagdoll, ExplosionForceController, OnCollisionWithBarrier,
                OnCollisionWithBumper, UseYRotation, YRotationTransform, YRotationLerpFactor,
                YRotationLerpFromForwardScaleFactor, UseZRotation, ZRotationTransform, ZRotationLerpFactor,
                ZTurningAngleSource, ZRotationAngleTarget, CurrentHorizontalMovementModeType, LimitX,
                XDeltaPositionFactor, TargetXLerpSpeed, CurrentForwardSpeed, MaxForwardSpeed, ForwardAcceleration,
                UseEndSlowdown, EndSlowdownDecelerationSpeed, EndSlowdownTurnAngle, EndSlowdownYRotationTransform))

void RuzovuruVazozirPlayerController::OnReset() {
  if (!MainRigidbody) MainRigidbody = FindInChildren<Rigidbody>();
}

void RuzovuruVazozirPlayerController::Setup(float endPosition) {
  EndZPosition = endPosition;
  // Taken from where the body stands now, so the player must already be at the start.
  StartZPosition = MainRigidbody->GetPosition().z;
}

// ------------------------------------------------------------------------------------------------------------ steering

void RuzovuruVazozirPlayerController::MoveDeltaXLocal(float delta) {
  if (CurrentHorizontalMovementModeType == HorizontalMovementModeType::Velocity) return;
  // TargetX is a position here, and drags add up within the limits. In velocity mode it is a
  // sideways speed, which MoveDeltaXLocalTotal replaces each time, so it isn't clamped there.
  TargetX = Clamp(TargetX + XDeltaPositionFactor * delta, LimitX.x, LimitX.y);
}

void RuzovuruVazozirPlayerController::MoveDeltaXLocalTotal(float delta) {
  if (CurrentHorizontalMovementModeType == HorizontalMovementModeType::Velocity) TargetX = XDeltaPositionFactor * delta;
}

void RuzovuruVazozirPlayerController::ApplyHorizontalMovement() {
  switch (CurrentHorizontalMovementModeType) {
    case HorizontalMovementModeType::Instant:
      CurrentX = TargetX;
      break;
    case HorizontalMovementModeType::Target:
      // An even speed in units per second, despite the name: 5 with a step of 0.02 moves it by 0.1
      // at most.
      CurrentX = MoveTowards(CurrentX, TargetX, TargetXLerpSpeed * Time::Step);
      break;
    case HorizontalMovementModeType::Velocity:
      CurrentX = Clamp(CurrentX + TargetX * Time::Step, LimitX.x, LimitX.y);
      break;
  }
}

// ------------------------------------------------------------------------------------------------------------- driving

void RuzovuruVazozirPlayerController::OnPhysicsStep() {
  if (CurrentState == StateType::Driving) {
    Drive();
  } else if (CurrentState == StateType::Finished && UseEndSlowdown && CurrentForwardSpeed > 0) {
    SlowDown();
  }
}

Vector3 RuzovuruVazozirPlayerController::Advance() {
  const Vector3 position = MainRigidbody->GetPosition();
  const Vector3 next(CurrentX, position.y, position.z + CurrentForwardSpeed * Time::Step);
  MainRigidbody->MovePosition(next);
  // The place asked for is returned, so Drive can check it against the finish without waiting for
  // the body to get there.
  return next;
}

void RuzovuruVazozirPlayerController::Drive() {
  const Vector3 position = MainRigidbody->GetPosition();
  ApplyHorizontalMovement();
  const Vector3 next = Advance();
  // Without any movement there is no direction to look in, so straight ahead stands in for it.
  const Vector3 way = next == position ? Vector3::Forward : next - position;
  if (UseYRotation) TurnAlong(way);
  if (UseZRotation) LeanInto(way);
  CurrentForwardSpeed = std::min(CurrentForwardSpeed + Time::Step * ForwardAcceleration, MaxForwardSpeed);
  UpdateProgress();
  if (next.z >= EndZPosition) Finish();
}

void RuzovuruVazozirPlayerController::TurnAlong(const Vector3& way) {
  // The factor tones the turn down before it is eased in: with 0.5, a way 30 degrees off straight
  // asks for 15.
  const Quaternion wanted =
      Slerp(Quaternion::Identity, Quaternion::LookRotation(way), YRotationLerpFromForwardScaleFactor);
  YRotationTransform->SetLocalRotation(
      Slerp(YRotationTransform->GetLocalRotation(), wanted, Time::Step * YRotationLerpFactor));
}

// Seen from behind, a positive ZRotationAngleTarget tips it outwards and a negative one inwards.
void RuzovuruVazozirPlayerController::LeanInto(const Vector3& way) {
  const float angle = SignedAngle(Vector2(way.x, way.z), Vector2(0, 1));
  // The lean grows with the turn. With a source of 30 and a target of 10, a way 15 degrees off
  // straight leans it by 5.
  const float lean = Sign(angle) * ZRotationAngleTarget * InverseLerp(0.f, ZTurningAngleSource, std::abs(angle));
  ZRotationTransform->SetLocalRotation(
      Slerp(ZRotationTransform->GetLocalRotation(), Quaternion::Euler(0, 0, lean), Time::Step * ZRotationLerpFactor));
}

void RuzovuruVazozirPlayerController::UpdateProgress() {
  ProgressController::Instance->SetProgress(InverseLerp(StartZPosition, EndZPosition, MainRigidbody->GetPosition().z));
}

void RuzovuruVazozirPlayerController::Finish() {
  // Leaving the driving state keeps the next step from finishing again, and makes later collisions
  // count for nothing.
  CurrentState = StateType::Finished;
  _endSlowdownStartSpeed = CurrentForwardSpeed;
  GameplayManager& game = *GameplayManager::Instance;
  game.EndGame(StackController->GetCurrentStackItemCount() > 0);
}

void RuzovuruVazozirPlayerController::SlowDown() {
  // The deceleration is added, so it takes a negative value to brake. The floor of 0 keeps the
  // scooter from rolling backwards.
  CurrentForwardSpeed = std::max(0.f, CurrentForwardSpeed + Time::Step * EndSlowdownDecelerationSpeed);
  Advance();
  // The turn is 0 at the speed of the finish and complete at a standstill: from 10 down to 4 it
  // has reached 0.6 of the angle.
  const float turn = EndSlowdownTurnAngle * InverseLerp(_endSlowdownStartSpeed, 0.f, CurrentForwardSpeed);
  EndSlowdownYRotationTransform->SetLocalRotation(Quaternion::Euler(0, turn, 0));
}

// ----------------------------------------------------------------------------------------------------------- obstacles

void RuzovuruVazozirPlayerController::OnCollisionBegin(const Collision& collision) { Touch(*collision.Collider); }

void RuzovuruVazozirPlayerController::Touch(Collider& other) {
  if (CurrentState != StateType::Driving) return;
  if (const auto obstacle = OwnerOf<RuzovuruVazozirObstacle>(other)) ProcessObstacle(*obstacle);
}

void RuzovuruVazozirPlayerController::ProcessObstacle(const RuzovuruVazozirObstacle& obstacle) {
  if (!obstacle.IsSlowdown) return Wreck();
  OnCollisionWithBumper.Invoke(MainRigidbody->GetPosition());
  ApplySpeedChange(obstacle.SpeedChangeAmount, obstacle.IsSpeedChangePercentage,
                   obstacle.IsSpeedChangePercentageOfCurrent);
}

void RuzovuruVazozirPlayerController::ApplySpeedChange(float amount, bool isPercentage, bool isPercentageOfCurrent) {
  // The amount can be a plain speed or a share. At 10 of at most 20, -0.5 leads to 9.5 as a speed,
  // to 0 as a share of the maximum and to 5 as a share of the current speed.
  if (isPercentage) amount *= isPercentageOfCurrent ? CurrentForwardSpeed : MaxForwardSpeed;
  CurrentForwardSpeed = Clamp(CurrentForwardSpeed + amount, 0.f, MaxForwardSpeed);
}

void RuzovuruVazozirPlayerController::Wreck() {
  const Vector3 position = MainRigidbody->GetPosition();
  OnCollisionWithBarrier.Invoke(position);
  GenericRagdoll->Die();
  // The centre of the blast lies one unit behind the rider, against the direction of the drive.
  ExplosionForceController->Hit(position + Vector3::Back);

  // From here on the scooter is a body of its own, with its colliders switched on. Continuous
  // detection keeps a fast body from passing through thin obstacles.
  Rigidbody& scooter = *ScooterRootTransform->GetObject().FindOrAdd<Rigidbody>();
  scooter.Interpolation = Interpolation::Interpolate;
  scooter.Detection = CollisionDetection::Continuous;
  for (const Ref<Collider>& collider : ScooterColliderList) collider->SetEnabled(true);
  scooter.AddForce(Vector3::Forward * ScooterCollisionForce);

  StackController->DropAll();
  GameplayManager::Instance->GameOver();
  // In this state OnPhysicsStep does nothing, so the main body is no longer moved along the road.
  CurrentState = StateType::BarrierStop;
}
