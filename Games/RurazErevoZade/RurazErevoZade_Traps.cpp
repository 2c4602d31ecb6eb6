/*
 * Springs each street trap at most once and tells its kind from a collider's name. Activate sets
 * the guard, runs the trap's own Spring and then invokes OnSprung. Some effects come later than
 * Spring: the puddle and the canister wait for a delayed call, and the container bursts only when
 * it lands.
 */
#include "Games/RurazErevoZade/RurazErevoZade_Traps.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

DESCRIBE(RurazErevoZade_TrapAbstract, FIELDS(ACtrl, OnSprung), OPERATIONS(Activate))

char RurazErevoZade_TrapAbstract::GetKind(const Collider& collider) {
  // The index counts from zero, so this is the first letter after a prefix of fifteen characters
  // such as "RurazErevoZade_".
  return CharacterAt(collider.GetObject().Name, 15);
}

void RurazErevoZade_TrapAbstract::Activate() {
  // The flag is set before Spring runs, so even a call made from within Spring or OnSprung ends
  // here.
  if (std::exchange(_isSprung, true)) return;
  Spring();
  OnSprung.Invoke();
}

void RurazErevoZade_TrapAbstract::Highlight(bool isOn) {
  if (ACtrl) ACtrl->SetEnabled(isOn);
}

DESCRIBE(RurazErevoZade_Cirkular, FIELDS(AC))

void RurazErevoZade_Cirkular::Spring() {
  AC->SetEnabled(true);
  MoveLocalTo(&GetTransform(), Axis::X, 3.8f, 2.5f);
}

DESCRIBE(RurazErevoZade_ElectricPole, FIELDS(WireRBs, Sparks, PudleCol))

void RurazErevoZade_ElectricPole::Spring() {
  for (const Ref<Rigidbody>& wire : WireRBs) wire->IsKinematic = false;
  Sparks->Play();
  After(0.5f, {this, [this] { PudleCol->SetActive(true); }});
}

DESCRIBE(RurazErevoZade_TrapCrane, FIELDS(VFX, ContainerPieces))

void RurazErevoZade_TrapCrane::Spring() {
  RB = GetObject().FindOrAdd<Rigidbody>();
  RB->Mass = 1000;
}

void RurazErevoZade_TrapCrane::OnCollisionBegin(const Collision& collision) {
  // RB is null until Spring has run, so earlier touches don't count. The exchange stands last, so
  // that only a hit on the ground uses up the one landing.
  if (!RB || collision.Collider->GetObject().Tag != "Ground" || std::exchange(_hasLanded, true)) return;
  VFX->Play();
  for (const Ref<SceneObject>& piece : ContainerPieces)
    piece->FindOrAdd<Rigidbody>()->AddExplosionForce(200, GetTransform().GetPosition(), 10);
  SwitchPieceColliders(true);
  Destroy(RB);
  StartRoutine(CleanUpCRT());
  Find<BoxCollider>()->SetEnabled(false);
}

void RurazErevoZade_TrapCrane::SwitchPieceColliders(bool isOn) {
  for (const Ref<SceneObject>& piece : ContainerPieces) piece->Find<BoxCollider>()->SetEnabled(isOn);
}

Routine RurazErevoZade_TrapCrane::CleanUpCRT() {
  co_await Seconds(4);
  // Without colliders the pieces can sink through the ground for a second before they vanish, five
  // seconds after the landing.
  SwitchPieceColliders(false);
  co_await Seconds(1);
  for (const Ref<SceneObject>& piece : ContainerPieces) piece->SetActive(false);
}

DESCRIBE(RurazErevoZade_TrapExplosion, FIELDS(Canister, Explosion))

void RurazErevoZade_TrapExplosion::Spring() {
  Explosion->Play();
  After(0.1f, {this, [this] { Canister->SetEnabled(false); }});
}

DESCRIBE(RurazErevoZade_TrapHydrant, FIELDS(MyAnimator, IsOpen, Water))

void RurazErevoZade_TrapHydrant::Spring() {
  Water->Play();
  MyAnimator->SetTrigger("Open");
  IsOpen = true;
}

DESCRIBE(RurazErevoZade_TrapManhole, FIELDS(MyAnimator, IsOpen))

void RurazErevoZade_TrapManhole::Spring() {
  MyAnimator->SetTrigger("Open");
  IsOpen = true;
}
