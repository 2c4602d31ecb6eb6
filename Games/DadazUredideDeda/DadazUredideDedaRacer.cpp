/*
 * Drives a racer's rigidbody in the physics step and settles who falls when two meet.
 * SetTargetDirection only stores a wish; the next step puts a strayed body back on its floor, then
 * sets velocity and heading from that wish, or from none while stunned. ChangeFat passes the fat
 * on to the view and to listeners, the same fat lowers the top speed, and a collision topples the
 * strictly thinner racer. Falling destroys the object, so the main controller is asked to respawn
 * its team.
 */
#include "Games/DadazUredideDeda/DadazUredideDedaRacer.h"

#include <cmath>

#include "Engine/Scene/Time.h"
#include "Games/DadazUredideDeda/DadazUredideDedaMainController.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DadazUredideDedaCharacterController,
         FIELDS(MyRigidbody, MaxMovementSpeed, Acceleration, Drag, TurnSpeed, FloorMask, MaxSpeedOverFatCurve, Team,
                ViewController, Ragdoll),
         OPERATIONS(FallOverTest))

Ref<DadazUredideDedaCharacterController> DadazUredideDedaCharacterController::Of(const Ref<Rigidbody>& body) {
  return body ? body->Find<DadazUredideDedaCharacterController>() : nullptr;
}

// Gives KeepOnFloor a place to return to even before the first step on a floor.
void DadazUredideDedaCharacterController::OnCreated() { _lastFooting = GetTransform().GetPosition(); }

// Splits the input into a unit direction and an amount up to 1: (0.3, 0, 0.4) becomes (0.6, 0,
// 0.8) at 0.5. Lengths below 0.05 count as no input, which also avoids dividing by zero.
void DadazUredideDedaCharacterController::SetTargetDirection(const Vector3& direction) {
  const float length = direction.Length();
  _targetMovementAmount = length < 0.05f ? 0 : std::min(length, 1.f);
  _targetMovementDirection = length < 0.05f ? Vector3::Zero : direction / length;
}

void DadazUredideDedaCharacterController::OnPhysicsStep() {
  // Tested before the countdown, so the step that uses up the stun still ignores the wish, though
  // Accelerate already applies drag in it.
  const bool isStunned = _stunlockTime > 0;
  if (isStunned) _stunlockTime -= Time::Step;
  const Vector3 direction = isStunned ? Vector3::Zero : _targetMovementDirection;
  const float amount = isStunned ? 0 : _targetMovementAmount;
  KeepOnFloor();
  Accelerate(direction, amount);
  Turn(direction, amount);
}

// Shoved over an edge by another racer, it could never take a step again.
void DadazUredideDedaCharacterController::KeepOnFloor() {
  if (IsFloored(MyRigidbody->GetPosition())) {
    _lastFooting = MyRigidbody->GetPosition();
  } else {
    MyRigidbody->SetPosition(_lastFooting);
  }
}

void DadazUredideDedaCharacterController::Accelerate(const Vector3& direction, float amount) {
  const Vector3 before = MyRigidbody->GetVelocity();
  const Vector3 level = Flat(before);
  const float forward = Dot(direction, level);
  // Without a direction this is the whole level velocity, so drag is also the brake. During a stun
  // there is no drag, and a knockback keeps its speed.
  Vector3 sideways = level - direction * forward;
  if (_stunlockTime <= 0) sideways *= std::exp(-Time::Step * Drag);
  // Caps only the forward part. With the default curve, fat 1 gives 0.3 * 6 = 1.8 metres per
  // second.
  const float topSpeed = MaxSpeedOverFatCurve.Evaluate(_currentFatAmount) * MaxMovementSpeed;
  Vector3 velocity = direction * std::min(forward + amount * Time::Step * Acceleration, topSpeed) + sideways;
  velocity.y = before.y;
  // Looks one step ahead: a move that would leave the permitted floor stops the body entirely, its
  // vertical speed included.
  MyRigidbody->SetVelocity(IsFloored(MyRigidbody->GetPosition() + velocity * Time::Step) ? velocity : Vector3::Zero);
}

void DadazUredideDedaCharacterController::Turn(const Vector3& direction, float amount) {
  // Rebuilding the rotation from the level forward drops tilt, and clearing the angular velocity
  // below keeps collisions from spinning the racer.
  Quaternion rotation = Quaternion::LookRotation(Flat(MyRigidbody->GetRotation() * Vector3::Forward));
  if (amount > 0) rotation = RotateTowards(rotation, Quaternion::LookRotation(direction), TurnSpeed * Time::Step);
  MyRigidbody->MoveRotation(rotation);
  MyRigidbody->SetAngularVelocity({});
}

bool DadazUredideDedaCharacterController::IsFloored(const Vector3& position) const {
  const Hit hit = Physics::Raycast({position, Vector3::Down}, 1, FloorMask);
  if (!hit) return false;
  const Ref<IDadazUredideDedaTeamFloor> floor = OwnerOf<IDadazUredideDedaTeamFloor>(hit);
  // A floor that names no team is open to everyone.
  return !floor || floor->GetRestrictedToTeam() == Team;
}

void DadazUredideDedaCharacterController::OnFrame() {
  const float speed = Flat(MyRigidbody->GetVelocity()).Length();
  ViewController->SetSpeed(InverseLerp(0, MaxMovementSpeed, speed));
}

bool DadazUredideDedaCharacterController::ChangeFat(float amount) {
  _currentFatAmount = std::max(0.f, _currentFatAmount + amount);
  ViewController->SetFat(_currentFatAmount);
  OnFatAmountChange.Invoke(_currentFatAmount);
  return true;
}

void DadazUredideDedaCharacterController::Knockback(const Vector3& force, float time) {
  MyRigidbody->AddForce(force, ForceMode::Impulse);
  _stunlockTime = time;
}

void DadazUredideDedaCharacterController::OnCollisionBegin(const Collision& collision) {
  const Ref<DadazUredideDedaCharacterController> other = Of(collision.Body);
  // On equal fat neither falls, and a stunned racer can't be toppled. Emptying the loser's fat
  // below can't topple the winner too, whose own check then compares with 0.
  if (_stunlockTime > 0 || !other || other->_currentFatAmount <= _currentFatAmount) return;
  ChangeFat(-_currentFatAmount);
  FallOver(collision.Points.empty() ? Vector3::Zero : collision.Points[0].Normal);
}

void DadazUredideDedaCharacterController::FallOver(const Vector3& normal) {
  constexpr float kSecondsDown = 2;
  Knockback(normal * 10, kSecondsDown);
  ViewController->Bounce();
  // The view must leave the racer before the racer is destroyed, to be seen lying there until the
  // respawn. A zero normal, as from FallOverTest, throws the ragdoll straight up.
  ViewController->GetTransform().SetParent(nullptr);
  Destroy(&GetObject());
  Ragdoll->Die();
  Ragdoll->RagdollRootObject->Find<Rigidbody>()->AddForce((normal + Vector3::Up) * 200, ForceMode::Impulse);
  Destroy(ThisLevel::Own(&ViewController->GetObject()), kSecondsDown);
  DadazUredideDedaMainController::Instance->RespawnAfter(Team, kSecondsDown);
}
