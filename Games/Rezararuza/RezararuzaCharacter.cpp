/*
 * Moves a character by writing its body's velocity, and looks after the ball it carries. Each
 * physics step probes the ground, turns the steering into a new velocity and adds gravity while
 * the body is in the air. Touching an opponent who carries a ball takes it, pushes the carrier
 * away and bars that carrier from picking up a ball until the stagger ends. A carried ball is only
 * a view attached to the character; dropping it destroys the view and asks the level for a free
 * ball in its place.
 */
#include "Games/Rezararuza/RezararuzaCharacter.h"

#include "Engine/Physics/Collision.h"
#include "Games/Rezararuza/RezararuzaAi.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RezararuzaCharacterMovement, FIELDS(Rigidbody, GroundCastMask, GroundCastOffset, GroundCastDistance, MaxSpeed,
                                             Drag, Acceleration, Gravity, RotationSpeed, WalkParticles))

void RezararuzaCharacterMovement::ProbeGround(float upwardSpeed) {
  if (CurrentGravity >= 0) {
    IsGrounded = false;
    return;
  }
  const Hit hit =
      Physics::Raycast({GetPosition() + GroundCastOffset, Vector3::Down}, GroundCastDistance, GroundCastMask);
  // Landing needs an upward speed of 0.4 or less, so a body rising at 3 stays in the air even
  // though the ray still reaches the ground. Once grounded, it stays so for as long as the ray
  // hits.
  IsGrounded = hit && (IsGrounded || upwardSpeed <= 0.4f);
  _groundNormal = hit ? hit.Normal : Vector3::Up;
}

void RezararuzaCharacterMovement::OnPhysicsStep() {
  const Vector3 velocity = Rigidbody->GetVelocity();
  Rigidbody->SetAngularVelocity(Vector3::Zero);
  ProbeGround(velocity.y);
  if (WalkParticles) WalkParticles->Emission.Enabled = IsGrounded;
  // In the air the body's own gravity is off, because CurrentGravity is added by hand below; with
  // both it would be pulled twice.
  Rigidbody->UseGravity = IsGrounded;

  const Vector3 direction = ProjectOnPlane(_steering.Direction, _groundNormal).Normalized();
  const Vector3 level = Flat(velocity);
  // Counts only motion along the steering: 4 metres per second that way at an amount of 0.5 gives
  // 2, sideways motion gives 0, and motion against it is negative.
  _speed = Dot(direction, level) * _steering.Amount;
  Vector3 next =
      _steering.Step(level, direction * _speed, _speed < MaxSpeed * MaxSpeedModifier ? Acceleration : 0, -Drag);
  // The level velocity has no height, so the old vertical speed is added back here. With a gravity
  // of -20 and a step of 0.02 seconds, it changes by -0.4 each step.
  next.y = IsGrounded ? 0 : next.y + velocity.y + Time::Step * CurrentGravity;
  Rigidbody->SetVelocity(next);
  // Next to no steering leaves the rotation alone, so a character that stops keeps facing the way
  // it ran.
  if (_steering.Amount > 0.1f)
    Rigidbody->MoveRotation(RotateTowards(Rigidbody->GetRotation(), Quaternion::LookRotation(_steering.Direction),
                                          Time::Step * RotationSpeed * MaxSpeedModifier));
}

DESCRIBE(RezararuzaCharacterInteraction, FIELDS(BallAttachTransform, CanPickupBall, CanTakeBall, BallDropSpeed,
                                                BumpSpeed, UpwardsBumpFactor, BumpDrag, BumpDuration, VfxTakeBall))

bool RezararuzaCharacterInteraction::PickUpBall(const Ref<Transform>& ballView) {
  // On false the ball is untouched and remains the caller's to deal with.
  if (!CanPickupBall || CarriedBall) return false;
  if (const Ref<Collider> collider = ballView->Find<Collider>()) collider->SetEnabled(false);
  CarriedBall = ballView;
  ballView->SetParent(BallAttachTransform);
  ballView->SetLocalPosition(Vector3::Zero);
  return true;
}

// The caller takes over the ball, which has no parent now and whose collider is still off from
// PickUpBall; it has to be attached again or destroyed.
Ref<Transform> RezararuzaCharacterInteraction::ReleaseBall() {
  if (CarriedBall) CarriedBall->SetParent(nullptr);
  return std::exchange(CarriedBall, nullptr);
}

void RezararuzaCharacterInteraction::ReleaseBallAsRigidbody() {
  if (!CarriedBall) return;
  // Position and direction are read from the carried ball, so this has to come before DestroyBall,
  // which empties CarriedBall.
  Find<RezararuzaCharacter>()->Level->ForceSpawnBall(CarriedBall->GetPosition(),
                                                     CarriedBall->GetForward() * BallDropSpeed);
  DestroyBall();
}

void RezararuzaCharacterInteraction::DestroyBall() {
  if (const Ref<Transform> ball = ReleaseBall()) Destroy(&ball->GetObject());
}

void RezararuzaCharacterInteraction::OnCollisionBegin(const Collision& collision) {
  // The conditions of PickUpBall are tested before the carrier lets go, since a refusal afterwards
  // would leave the ball with nobody.
  if (!CanTakeBall || !CanPickupBall || CarriedBall || !collision.Body) return;
  const Ref<RezararuzaCharacter> other = collision.Body->Find<RezararuzaCharacter>();
  if (!other || !other->IsCarrying() || other->TeamIndex == Find<RezararuzaCharacter>()->TeamIndex) return;
  const Ref<Transform> ball = other->Interaction->ReleaseBall();
  if (VfxTakeBall && !collision.Points.empty())
    ThisLevel::Spawn(VfxTakeBall, collision.Points[0].Point, Quaternion::Identity);
  Bump(*other);
  PickUpBall(ball);
}

void RezararuzaCharacterInteraction::Bump(RezararuzaCharacter& carrier) const {
  const Vector3 away =
      (carrier.Movement->GetPosition() - Find<RezararuzaCharacter>()->Movement->GetPosition()).Normalized();
  // A factor of 0 pushes straight away from the taker and 1 straight up; 0.5 between two equally
  // high bodies gives 45 degrees. The mass plays no part in a velocity change.
  carrier.Movement->Rigidbody->AddForce(Slerp(away, Vector3::Up, UpwardsBumpFactor) * BumpSpeed,
                                        ForceMode::VelocityChange);
  carrier.Interaction->Stagger(BumpDrag, BumpDuration);
}

void RezararuzaCharacterInteraction::Stagger(float drag, float seconds) {
  const Ref<RezararuzaCharacterMovement> movement = Find<RezararuzaCharacter>()->Movement;
  CanPickupBall = false;
  // A second bump during a stagger finds the drag already replaced, so only the first saves it:
  // with a drag of 8 and a bump drag of 1, two bumps still bring back 8.
  if (!_dragBeforeBump) _dragBeforeBump = movement->Drag;
  movement->Drag = drag;
  // An earlier recovery would otherwise end the new stagger too soon and empty the saved drag that
  // the later one reads.
  _recovery.Kill();
  _recovery = ThisLevel::After(seconds, {this, [this, movement] {
                                           movement->Drag = *std::exchange(_dragBeforeBump, std::nullopt);
                                           CanPickupBall = true;
                                         }});
}

DESCRIBE(RezararuzaAnimatorController, FIELDS(Animator, Movement, Interaction))

void RezararuzaAnimatorController::OnFrame() {
  // Only the end of flying is set here; losing the ground doesn't by itself start it.
  if (Movement->IsGrounded) SetIsFlying(false);
  SetSpeed(Movement->GetSpeedFactor());
  SetHasBall(static_cast<bool>(Interaction->CarriedBall));
}

DESCRIBE(RezararuzaCharacter, FIELDS(TeamIndex, Movement, Interaction, AnimatorController, MainCharacterRenderer))

const RezararuzaLevelDefinition::TeamDefinition& RezararuzaCharacter::GetMyTeamDefinition() const {
  return Level->GetTeamDefinition(TeamIndex);
}

void RezararuzaCharacter::RespawnAt(const Transform& spawnPoint) {
  Movement->Rigidbody->SetVelocity(Vector3::Zero);
  Movement->Rigidbody->SetPosition(spawnPoint.GetPosition());
  Movement->Rigidbody->SetRotation(spawnPoint.GetRotation());
  // The agent keeps a position of its own, and left behind it would lead the body back towards the
  // old place.
  if (const auto ai = Find<RezararuzaCharacterAi>(); ai && ai->Agent) ai->Agent->Warp(spawnPoint.GetPosition());
}
