/*
 * Drives the flier's rigidbody, picks its poses and turns it into a ragdoll on death. The movement
 * methods work on one shared velocity, each changing only its own part, so flying forward, jumping
 * and bouncing add up. Poses go through one method that also records whether the flier floats, and
 * a lasting routine varies the pose while it does. Dying switches the animator and the movement
 * off.
 */
#include "Games/VovoridIvador/VovoridIvador_Body.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(VovoridIvador_MovementController, FIELDS(MyRigidbody, RotateBody, SideBoundsMinMax, MinimumBounce, Gravity))

void VovoridIvador_MovementController::MoveForward(float speed) {
  const Vector3 velocity = MyRigidbody->GetVelocity();
  // Only z is replaced; x and y are kept, or jumps and falls would be lost at each step.
  MyRigidbody->SetVelocity({velocity.x, velocity.y, speed});
  MyRigidbody->AddForce({0, -Gravity, 0}, ForceMode::Acceleration);
}

void VovoridIvador_MovementController::MoveOnSides(float amount) {
  _targetX = Clamp(_targetX + Time::PhysicsStep * amount, SideBoundsMinMax.x, SideBoundsMinMax.y);
  Vector3 position = MyRigidbody->GetPosition();
  // Each call covers 5% of the distance left, so the body trails its target: 1 metre away, it
  // moves 0.05. The share is per call, so the feel depends on the physics rate.
  position.x = Lerp(position.x, _targetX, 0.05f);
  MyRigidbody->SetPosition(position);

  // The lean eases towards a multiple of the steering. An amount of 3 settles at 39 degrees of
  // turn and -12 of bank.
  _tilt.y = Clamp(Lerp(_tilt.y, amount * 13, 0.1f), -50.f, 50.f);
  _tilt.z = Clamp(Lerp(_tilt.z, amount * -4, 0.1f), -20.f, 20.f);
  RotateBody->SetEuler(_tilt);
}

void VovoridIvador_MovementController::Jump(float amount) {
  MyRigidbody->AddForce(Vector3::Up * amount, ForceMode::Impulse);
}

void VovoridIvador_MovementController::Bounce() {
  if (!_canBounce) return;
  const Vector3 velocity = MyRigidbody->GetVelocity();
  LogInfo("BOUNCE ", velocity.y);
  // The fall is turned upwards but not below the minimum: with a minimum of 4, -6 becomes 6 and -2
  // becomes 4.
  MyRigidbody->SetVelocity({velocity.x, std::max(std::abs(velocity.y), MinimumBounce), velocity.z});
  StartRoutine(BouncePauseCRT());
}

Routine VovoridIvador_MovementController::BouncePauseCRT() {
  _canBounce = false;
  co_await Seconds(1);
  _canBounce = true;
}

// --------------------------------------------------------------------------------------------------------------- poses

DESCRIBE(VovoridIvador_AnimationController, FIELDS(MyAnimator),
         OPERATIONS(PlayVictory, PlayFloatFail, PlayBounce, PlayFalling, PlayFloatNormal))

void VovoridIvador_AnimationController::OnFirstFrame() {
  _isFloating = true;
  StartRoutine(VaryCRT());
}

void VovoridIvador_AnimationController::PlayFloatNormal() {
  constexpr const char* kTriggers[] = {"Float1", "Float2", "Float3"};
  Play(kTriggers[Random::Range(0, 3)], true);
}

void VovoridIvador_AnimationController::Play(const char* trigger, bool isFloating) {
  MyAnimator->SetTrigger(trigger);
  _isFloating = isFloating;
}

Routine VovoridIvador_AnimationController::VaryCRT() {
  for (;;) {
    // The upper bound is left out, as in the pick of three triggers above, so the wait is 2, 3 or
    // 4 seconds. The loop goes on during other poses and merely skips its turn.
    co_await Seconds(static_cast<float>(Random::Range(2, 5)));
    if (_isFloating) PlayFloatNormal();
  }
}

// ------------------------------------------------------------------------------------------------------------- ragdoll

DESCRIBE(VovoridIvador_Ragdoll, FIELDS(MyAnimator, MovementController), OPERATIONS(Die))

void VovoridIvador_Ragdoll::Die() {
  // An animator that still runs would keep posing the bones against the physics.
  MyAnimator->SetEnabled(false);
  MovementController->SetEnabled(false);
  Super::Die();
  SetEnabled(false);
}
