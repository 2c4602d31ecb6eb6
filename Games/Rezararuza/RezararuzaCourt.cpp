/*
 * Turns contacts with the ball and the court's parts into changes on characters and bodies.
 * Handlers that concern characters look one up on the touching body, do nothing without one, and
 * otherwise write straight into its Movement, Interaction and AnimatorController. MaxSpeedModifier
 * is shared that way: both the speed-up platform and the lightning board set it, and each puts it
 * back to 1 through ThisLevel::After. Pickups, goals and falls leave as events, which the level
 * and main controllers listen to.
 */
#include "Games/Rezararuza/RezararuzaCourt.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Collision.h"
#include "Games/Rezararuza/RezararuzaAi.h"
#include "ZidFramework/Core/OnBody.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/AudioManager.h"

using namespace engine;

DESCRIBE(RezararuzaBallController, FIELDS(BallView))

void RezararuzaBallController::OnCollisionBegin(const Collision& collision) {
  // BallView is emptied on pickup, so a further collision of the same ball ends here and cannot
  // hand its view to a second character.
  if (!BallView || !collision.Body) return;
  const Ref<RezararuzaCharacter> character = collision.Body->Find<RezararuzaCharacter>();
  if (!character || !character->Interaction->PickUpBall(BallView)) return;
  BallView = nullptr;
  // RezararuzaLevelDefinition listens here to drop the ball from its free list, so the event goes
  // out while the ball still exists.
  OnPickedUp.Invoke(this);
  Destroy(&GetObject());
}

DESCRIBE(RezararuzaTrampoline, FIELDS(BoingClip, Impulse))

void RezararuzaTrampoline::OnTriggerEnter(Collider& other) {
  const auto character = OnBodyOf<RezararuzaCharacter>(other);
  if (!character) return;
  if (BoingClip) AudioManager::Instance->PlaySoundEffect(BoingClip, 1);
  character->Movement->IsGrounded = false;
  Rigidbody& body = *character->Movement->Rigidbody;
  // The upward speed is replaced, not added to: with an Impulse of 25, a character falling at 12
  // and one rising at 3 both leave at 25. The horizontal speed is kept.
  body.SetVelocity({body.GetVelocity().x, Impulse, body.GetVelocity().z});
  character->AnimatorController->SetIsFlying(true);
}

DESCRIBE(RezararuzaHoop, FIELDS(ScoredEvent, TeamIndex, Trampoline))

void RezararuzaHoop::OnTriggerEnter(Collider& other) {
  const auto character = OnBodyOf<RezararuzaCharacter>(other);
  if (!character || !character->IsCarrying() || (TeamIndex >= 0 && TeamIndex != character->TeamIndex)) return;
  // The ball goes before the goal is announced, because OnScored leads on to the main controller,
  // which may start the pause or end the game.
  character->Interaction->DestroyBall();
  character->AnimatorController->Dunk();
  ScoredEvent.Invoke();
  OnScored.Invoke(character->TeamIndex);
}

DESCRIBE(RezararuzaRespawnDetectionZone)

void RezararuzaRespawnDetectionZone::OnTriggerEnter(Collider& other) {
  if (const Ref<Rigidbody> body = other.GetBody()) OnRigidbodyEnter.Invoke(body);
}

DESCRIBE(RezararuzaRotatingPlatform, FIELDS(RotationSpeed, RotatingTransform))

void RezararuzaRotatingPlatform::OnFrame() {
  if (RotatingTransform) RotatingTransform->Rotate({0, RotationSpeed * Time::Step, 0});
}

void RezararuzaRotatingPlatform::OnCollisionStay(const Collision& collision) {
  if (!collision.Body) return;
  const Vector3 middle = GetTransform().GetPosition();
  const Quaternion turn = Quaternion::Euler(0, RotationSpeed * Time::PhysicsStep, 0);
  // Turns the body's offset from the middle about the vertical axis, so its height stays as it is.
  // At 25 degrees per second, a step of 0.02 seconds gives 0.5 degrees, which moves a body 2 units
  // out by about 0.017 units.
  collision.Body->MovePosition(middle + turn * (collision.Body->GetPosition() - middle));
}

DESCRIBE(RezararuzaSpeedUpPlatform, FIELDS(SpeedUpTime, SpeedUpFactor))

void RezararuzaSpeedUpPlatform::OnTriggerEnter(Collider& other) {
  const auto character = OnBodyOf<RezararuzaCharacter>(other);
  // A character that is already sped up is left alone, so a second platform neither stacks its
  // factor nor prolongs the time.
  if (!character || character->Movement->MaxSpeedModifier > 1) return;
  character->Movement->MaxSpeedModifier = SpeedUpFactor;
  ThisLevel::After(SpeedUpTime, {character.Get(), [character] { character->Movement->MaxSpeedModifier = 1; }});
}

DESCRIBE(RezararuzaAntiGravZone, FIELDS(OverrideGravity))

void RezararuzaAntiGravZone::OnTriggerEnter(Collider& other) {
  if (const auto character = OnBodyOf<RezararuzaCharacter>(other))
    character->Movement->CurrentGravity = OverrideGravity;
}

void RezararuzaAntiGravZone::OnTriggerExit(Collider& other) {
  // Only CurrentGravity was overwritten on entry, so the character's own Gravity still holds the
  // value to return to.
  if (const auto character = OnBodyOf<RezararuzaCharacter>(other))
    character->Movement->CurrentGravity = character->Movement->Gravity;
}

DESCRIBE(RezararuzaConstantAngularSpeed, FIELDS(AngularSpeed, Rigidbody))

void RezararuzaConstantAngularSpeed::OnPhysicsStep() {
  Rigidbody->MoveRotation(Rigidbody->GetRotation() * Quaternion::Euler(AngularSpeed * Time::Step));
}

DESCRIBE(RezararuzaLightningBoard, FIELDS(SwitchOnEverySeconds, StayOnFor, EffectDuration, LightningSystem, OnStrike))

void RezararuzaLightningBoard::OnCreated() {
  Switch(false);
  // Backdating by a random part of the interval keeps boards from striking in unison. With 4
  // seconds and a random value of 0.25, the board counts as last active 1 second ago and first
  // strikes after 3.
  _lastActiveTime = Time::Now - Random::Value() * SwitchOnEverySeconds;
}

void RezararuzaLightningBoard::OnFrame() {
  // The interval runs from one switching on to the next, so 4 seconds with StayOnFor at 2 gives 2
  // on and 2 off.
  if (Time::Now - _lastActiveTime <= SwitchOnEverySeconds) return;
  Switch(true);
  _lastActiveTime = Time::Now;
  ThisLevel::After(StayOnFor, {this, [this] { Switch(false); }});
}

void RezararuzaLightningBoard::Switch(bool isOn) {
  _isActive = isOn;
  if (LightningSystem) LightningSystem->Emission.Enabled = isOn;
  if (!isOn) return;
  // Those already inside are struck at the moment of switching on; those who come later are struck
  // by OnTriggerEnter while _isActive holds.
  for (const Ref<RezararuzaCharacter>& character : _charactersInside)
    if (character) Strike(character);
}

void RezararuzaLightningBoard::OnTriggerEnter(Collider& other) {
  const auto character = OnBodyOf<RezararuzaCharacter>(other);
  if (!character) return;
  if (std::ranges::count(_charactersInside, character) == 0) _charactersInside.push_back(character);
  if (_isActive) Strike(character);
}

void RezararuzaLightningBoard::OnTriggerExit(Collider& other) {
  std::erase(_charactersInside, OnBodyOf<RezararuzaCharacter>(other));
}

void RezararuzaLightningBoard::Strike(const Ref<RezararuzaCharacter>& character) {
  OnStrike.Invoke();
  // Pickup is forbidden before the ball comes loose, as it is then still close to the character
  // who dropped it.
  character->Interaction->CanPickupBall = false;
  character->Interaction->ReleaseBallAsRigidbody();
  character->Movement->Rigidbody->SetVelocity(Vector3::Zero);
  character->Movement->MaxSpeedModifier = 0;
  const auto recover = [character] {
    const Ref<RezararuzaCharacterAi> ai = character->Find<RezararuzaCharacterAi>();
    character->Movement->MaxSpeedModifier = 1;
    character->Interaction->CanPickupBall = !ai || !ai->FollowerOf;  // a follower would keep the ball for ever
  };
  ThisLevel::After(EffectDuration, {character.Get(), recover});
}

DESCRIBE(RezararuzaBallCannon, FIELDS(ShootSpeed, ShootPoint))
