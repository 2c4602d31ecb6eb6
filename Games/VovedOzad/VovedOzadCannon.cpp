/*
 * Fires balls on a timer, moves and removes them, and turns the table by the player's input. The
 * manager lists each ball it fires; when a ball's time is up it asks the manager to take it off
 * the list and destroy it. Clearing a level destroys the rest without their gameplay event.
 */
#include "Games/VovedOzad/VovedOzadCannon.h"

#include "Engine/Physics/Collision.h"
#include "Engine/Scene/Time.h"
#include "Games/VovedOzad/VovedOzadGlasses.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VovedOzadBall,
         FIELDS(MyRigidbody, TimeToDespawn, Velocity, MinVelocity, VelocityZDeceleration, OnGameplayDestroyEvent))
DESCRIBE(VovedOzadCannonManager,
         FIELDS(Autofire, BallTemplate, InitialDelay, DelayBetweenFiring, SpawnPositionTransform, OnBallFired),
         OPERATIONS(Fire, FireInGameplay, ClearBalls, OnBallCollidedFirstGlass))
DESCRIBE(VovedOzadInputManager, FIELDS(DelayOnSetupBeforeCanUseInput, HorizontalPositionInput))
DESCRIBE(VovedOzadRingController, FIELDS(Input, LastValue, TransformToRotate))

void VovedOzadBall::OnEnabled() {
  StartRoutine(LiveCRT());
  MyRigidbody->SetVelocity(Velocity);
}

Routine VovedOzadBall::LiveCRT() {
  co_await Seconds(TimeToDespawn);
  DestroyTimed();
}

void VovedOzadBall::OnPhysicsStep() {
  // Speed falls towards MinVelocity: from -50 at 5 per second squared, z is -45 after one second.
  // The min keeps it from overshooting.
  if (Velocity.z < MinVelocity) Velocity.z = std::min(Velocity.z + VelocityZDeceleration * Time::Step, MinVelocity);
  // Written anew at each step, which undoes what collisions did to the body's speed.
  MyRigidbody->SetVelocity(Velocity);
}

void VovedOzadBall::OnCollisionBegin(const Collision& collision) {
  // The glass is looked for first, so touching something else doesn't use up the ball's one
  // report.
  if (collision.Object->Find<VovedOzadGlass>() && !std::exchange(_didCollideFirstGlass, true))
    VovedOzadCannonManager::Instance->OnBallCollidedFirstGlass(this);
}

void VovedOzadBall::DestroyTimed() { VovedOzadCannonManager::Instance->OnBallDestroy(this); }

void VovedOzadBall::CustomDestroy(bool isGameplay) {
  if (isGameplay) OnGameplayDestroyEvent.Invoke();
  Destroy(&GetObject());
}

void VovedOzadCannonManager::Setup() {
  UsedBallCountThisLevel = 0;
  if (Autofire) StartRoutine(SpawnCRT());
}

void VovedOzadCannonManager::Unsetup(bool isQuittingGameplay) {
  // Firing must stop before the balls are cleared, or a new one could appear afterwards.
  Stop();
  ClearBalls();
  CurrentBall = nullptr;
}

Routine VovedOzadCannonManager::SpawnCRT() {
  co_await Seconds(InitialDelay);
  // Has no end of its own; Stop ends it by stopping all routines.
  for (;;) {
    Fire();
    co_await Seconds(DelayBetweenFiring);
  }
}

void VovedOzadCannonManager::Fire() {
  CurrentBall =
      ThisLevel::Spawn<VovedOzadBall>(BallTemplate, SpawnPositionTransform->GetPosition(), Quaternion::Identity);
  BallInstances.push_back(CurrentBall);
  ++UsedBallCountThisLevel;
  // Raised after the list and the count are updated, so listeners find the new ball in both.
  OnCurrentBallChanged.Invoke(CurrentBall);
  OnBallFired.Invoke();
}

void VovedOzadCannonManager::FireInGameplay() {
  if (GameplayManager::Instance->IsInGameplay()) Fire();
}

void VovedOzadCannonManager::OnBallDestroy(const Ref<VovedOzadBall>& ball) {
  // The argument must not refer to an element of BallInstances, since erasing shifts the elements
  // and the next line still uses it.
  std::erase(BallInstances, ball);
  ball->CustomDestroy(true);
}

void VovedOzadCannonManager::ClearBalls() {
  // The list is emptied before the first ball is destroyed, so nothing called on the way finds a
  // ball that is about to go.
  for (const auto& ball : std::exchange(BallInstances, {}))
    if (ball) ball->CustomDestroy(false);
}

Routine VovedOzadInputManager::DelayCRT() {
  co_await Seconds(DelayOnSetupBeforeCanUseInput);
  DelaySetUseInput();
}

void VovedOzadInputManager::Switch(bool isOn) {
  // Also ends a delay still running from Setup, which would otherwise open the input during a
  // pause.
  StopAllRoutines();
  SetCanUseInput(isOn);
}

void VovedOzadRingController::OnLateFrame() {
  if (Input->CurrentValue == LastValue) return;
  // Adds only the change, about the table's own y axis: an input going from 10 to 25 turns it by
  // 15 degrees.
  TransformToRotate->SetRotation(TransformToRotate->GetRotation() *
                                 Quaternion::Euler(0, Input->CurrentValue - LastValue, 0));
  LastValue = Input->CurrentValue;
}
