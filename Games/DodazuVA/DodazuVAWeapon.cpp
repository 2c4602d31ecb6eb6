#include "Games/DodazuVA/DodazuVAWeapon.h"

#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "Games/DodazuVA/DodazuVAAgents.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DodazuVAWeapon, FIELDS(FireTransform, CanFire, BulletTemplate, DelayPerBullet, OnFire),
         OPERATIONS(StartFiring, StopFiring, SetCanFire))

void DodazuVAWeapon::OnEnabled() { MyAgent = FindInParents<DodazuVAAgent>(); }

void DodazuVAWeapon::StartFiring() {
  if (!CanFire || IsFiring) return;
  IsFiring = true;
  _firing = StartRoutine(FireCRT());
}

void DodazuVAWeapon::StopFiring() {
  StopRoutine(_firing);
  IsFiring = false;
}

void DodazuVAWeapon::SetCanFire(bool value) {
  if (!value) StopFiring();
  CanFire = value;
}

void DodazuVAWeapon::FireByDistance(float distance, float startBelow, float stopAbove) {
  if (distance < startBelow) {
    StartFiring();
  } else if (distance > stopAbove) {
    StopFiring();
  }
}

Routine DodazuVAWeapon::FireCRT() {
  const float delay = DelayPerBullet;
  co_await NextPhysicsStep();
  const float rest = delay - static_cast<float>(Time::Now - LastTimeFired);
  if (rest > 0) co_await Seconds(rest);
  for (;;) {
    const auto bullet =
        ThisLevel::Spawn<DodazuVABullet>(BulletTemplate, FireTransform->GetPosition(), FireTransform->GetRotation());
    bullet->OwnerAgent = MyAgent;
    LastTimeFired = Time::Now;
    OnFire.Invoke();
    co_await Seconds(delay);
  }
}

DESCRIBE(DodazuVABullet, FIELDS(MyTransform, MyRigidbody, Speed, TargetLayerMask, Radius, Damage))

void DodazuVABullet::OnReset() {
  FillOwn(*this, MyTransform);
  FillOwn(*this, MyRigidbody);
}

void DodazuVABullet::OnEnabled() {
  Direction = MyTransform->GetForward();
  MyRigidbody->SetVelocity(Direction * Speed);
}

// Once the match is decided it hurts nobody: the winner is not shot during his own cheer.
void DodazuVABullet::OnTriggerEnter(Collider& other) {
  const Ref<DodazuVAAgent> agent = OwnerOf<DodazuVAAgent>(other);
  if (agent && TargetLayerMask.Has(agent->GetObject().Layer) && GameplayManager::Instance->IsInGameplay())
    agent->Stats->ChangeStat(DodazuVAStatType::Health, Damage, OwnerAgent.Get());
  Destroy(&GetObject());
}

void DodazuVABullet::OnDrawLines() { Lines::Sphere(GetTransform().GetPosition(), Radius); }
