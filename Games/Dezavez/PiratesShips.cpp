/*
 * Plays out the visible side of the sea fight. A ball that flies by itself looks ahead along its
 * way in each frame and ends at what it meets, leaving its trail and a burst. The enemy ship
 * answers reported hits: a struck sail topples, while any other hit breaks off the hull pieces
 * near it, at once or after a delay. Pieces blown off and balls fired share one list, which the
 * ship clears when it is destroyed.
 */
#include "Games/Dezavez/PiratesShips.h"

#include "Engine/Math/Random.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(PiratesCannonBall,
         FIELDS(CameraPoint, DetachedSystemOnDestroy, OnHitParticleSystem, AutoUpdate, Speed, CastMask))

void PiratesCannonBall::OnFrame() {
  if (!AutoUpdate || Time::Step == 0) return;
  // The ray is as long as this frame's move, so a fast ball can't skip over a thin collider: at
  // speed 60 and a step of 0.02 s it covers 1.2 m.
  const Ray way{GetPosition(), GetTransform().GetForward()};
  const float step = Speed * Time::Step;
  const Hit hit = Physics::Raycast(way, step, CastMask);
  SetPosition(hit ? hit.Point : way.At(step));
  if (!hit) return;
  PreDestroy();
  Destroy(&GetObject());
}

void PiratesCannonBall::PreDestroy() {
  // The trail must leave its parent before the ball is destroyed, or it would vanish with it. It
  // gets one particle lifetime to fade out.
  if (DetachedSystemOnDestroy) {
    DetachedSystemOnDestroy->GetTransform().SetParent(nullptr);
    Destroy(ThisLevel::Own(&DetachedSystemOnDestroy->GetObject()), DetachedSystemOnDestroy->StartLifetime.Evaluate(0));
  }
  if (OnHitParticleSystem) ThisLevel::Spawn(OnHitParticleSystem, GetPosition(), GetTransform().GetRotation());
}

DESCRIBE(PiratesEnemyShip,
         FIELDS(OutroCameraLocation, Animator, SinkTriggerName, HullImpactEffect, SailsImpactEffect, MaxHealth,
                ImpactRange, ImpactForce, SimulateFlyOff, BurstOutFactor, ImpactFalloff, Pieces, Sails, RandomDelay,
                EnemyCannonBallTemplate, Cannons),
         OPERATIONS(ShootCannons, Sink))

void PiratesEnemyShip::OnCreated() {
  Health = MaxHealth;
  // Hits shorten this copy, while Pieces keeps the full list.
  _attachedPieces = Pieces;
}

void PiratesEnemyShip::OnDestroyed() {
  // A ball that hit something has already destroyed itself, hence the test.
  for (const Ref<Transform>& piece : _detachedPieces)
    if (piece) Destroy(&piece->GetObject());
}

Routine PiratesEnemyShip::Delay(float amount, Callback<> callback) {
  co_await Seconds(amount);
  callback();
}

void PiratesEnemyShip::ReportHit(const Vector3& position, const Vector3& velocityDirection,
                                 const Ref<Collider>& hitCollider, float delay) {
  const auto sail = std::ranges::find(Sails, hitCollider, &SailDefinition::AttachedCollider);
  // Without the test for a collider, a hit that has none could match a sail whose own collider is
  // unset.
  const bool isSail = hitCollider && sail != Sails.end();
  if (const Ref<SceneObject> effect = isSail ? SailsImpactEffect : HullImpactEffect)
    Copy(effect, position, Quaternion::LookRotation(velocityDirection), &GetTransform());
  if (isSail) return Topple(*sail);
  const auto breakUp = [this, position, velocityDirection] { ReportHitHullInternal(position, velocityDirection); };
  // Only the breaking of the hull waits; the effect and a sail's fall start at once.
  if (delay <= 0) return breakUp();
  StartRoutine(Delay(delay, {this, breakUp}));
}

void PiratesEnemyShip::Topple(const SailDefinition& sail) {
  sail.AttachedCollider->SetEnabled(false);
  for (const Ref<SceneObject>& part : sail.DisappearParts) part->SetActive(false);
  // The parts are copied, as this runs when the fall of three seconds is over.
  const auto hideCloth = [parts = sail.SailParts] {
    for (const Ref<Transform>& part : parts) part->GetObject().SetActive(false);
  };
  RotateLocalTo(&sail.AttachedCollider->GetTransform(), Vector3(0, 0, 90), 3)
      .Ease(Ease::InQuad)
      .OnComplete({this, hideCloth});
}

void PiratesEnemyShip::ReportHitHullInternal(const Vector3& position, const Vector3& velocityDirection) {
  // Runs backwards, so that erasing a piece moves only those already looked at.
  for (auto i = std::ssize(_attachedPieces) - 1; i >= 0; --i) {
    const Ref<Transform> piece = _attachedPieces[i];
    const Vector3 offset = piece->GetPosition() - position;
    // Whatever passes has a range above zero, so BlowOff can divide by it.
    if (offset.Length() >= ImpactRange) continue;
    if (SimulateFlyOff) {
      BlowOff(piece, offset, velocityDirection);
    } else {
      Destroy(&piece->GetObject());
    }
    _attachedPieces.erase(_attachedPieces.begin() + i);
  }
}

void PiratesEnemyShip::BlowOff(const Ref<Transform>& piece, const Vector3& offset, const Vector3& velocityDirection) {
  // A piece right at the hit has no direction of its own to normalise.
  const Vector3 away = offset.Length() > 0.01f ? offset.Normalized() : Vector3::Forward;
  // With the default falloff, a piece 2 m away in a range of 5 gets 1 - 0.4 = 0.6 of the force: 12
  // of 20.
  const float strength = ImpactFalloff.Evaluate(offset.Length() / ImpactRange);
  ThrowOff(piece, Slerp(away, -velocityDirection, BurstOutFactor) * (ImpactForce * strength))
      ->SetAngularVelocity(Random::OnSphere() * strength);
  _detachedPieces.push_back(piece);
}

void PiratesEnemyShip::ShootCannons() {
  for (const Ref<Transform>& cannon : Cannons)
    StartRoutine(Delay(Random::Value() * RandomDelay, {cannon.Get(), [this, cannon] { Fire(*cannon); }}));
}

void PiratesEnemyShip::Fire(const Transform& cannon) {
  // Listed with the loose pieces, so that balls still in flight go when the ship does.
  _detachedPieces.push_back(&Copy(EnemyCannonBallTemplate, cannon.GetPosition(), cannon.GetRotation())->GetTransform());
}

DESCRIBE(PiratesShipIdle, FIELDS(AngleRange, Period))

void PiratesShipIdle::OnCreated() {
  _startTime = Time::Now;
  // A random phase keeps ships with the same period from rocking in unison.
  _offset = Random::Range(0.f, Period);
}

void PiratesShipIdle::OnFrame() {
  if (Period <= 0) return;
  const float turns = (static_cast<float>(Time::Now - _startTime) + _offset) / Period;
  Vector3 angles = GetTransform().GetEuler();
  // The sine is brought from -1..1 to 0..1 to blend the two angles. With the defaults and no
  // offset, 0.75 s is a quarter turn and gives 5 degrees; 2.25 s gives -5.
  angles.x = Lerp(AngleRange.x, AngleRange.y, std::sin(360 * turns * Radians) * 0.5f + 0.5f);
  GetTransform().SetEuler(angles);
}

DESCRIBE(PiratesEnemyCharacter, FIELDS(_animator, _animationCount, _randomAnimationParameterName, _flyingParameterName),
         OPERATIONS(FlyOff))

void PiratesEnemyCharacter::OnFirstFrame() {
  _animator->SetInt(_randomAnimationParameterName, Random::Range(0, _animationCount));
}

DESCRIBE(PiratesEnemyShip::SailDefinition, FIELDS(AttachedCollider, SailParts, DisappearParts))
