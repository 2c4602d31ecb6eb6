/*
 * Lets fighters of two factions find, approach and strike each other. A landing place is turned
 * into one or more actors, each joined to a body that brings its health, view and attack values.
 * An actor steps through looking, moving and attacking; a strike lowers the target's health, whose
 * events redraw the bar and start the death. A dying fighter's health is destroyed at once, which
 * empties the Target of those who were after it and sends them looking again, while its body stays
 * behind to fade to white.
 */
#include "Games/VazarovedUdavuv/VazarovedUdavuvUnits.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VazarovedUdavuvHealthEntity, FIELDS(MaxHealth, Faction, MainRenderer))

float VazarovedUdavuvHealthEntity::GetDistance(const Vector3& position) const {
  // Bounds matter for large things: a castle whose centre is 5 metres away but whose wall is 1
  // metre away counts as 1, which is within the default Range of 1.3. By its centre it would still
  // be out of reach.
  return Distance(position, MainRenderer ? MainRenderer->GetBounds().ClosestPoint(position) : GetPosition());
}

// OnUpdate comes before OnDie, so a bar shows the last blow too. From 5, two hits of 3 leave 2 and
// then -1, which kills. A further hit below 0 raises OnDie again, so listeners must bear repeats.
void VazarovedUdavuvHealthEntity::TakeDamage(int damage) {
  CurrentHealth -= damage;
  OnUpdate.Invoke();
  if (CurrentHealth < 0) OnDie.Invoke();
}

DESCRIBE(VazarovedUdavuvHealthDisplay, FIELDS(DisplaySlider, TargetEntity))

void VazarovedUdavuvHealthDisplay::OnFirstFrame() {
  TargetEntity->OnUpdate.AddListener({this, &Self::Refresh});
  // The first value is drawn by hand, as OnUpdate comes only with damage.
  Refresh();
}

void VazarovedUdavuvHealthDisplay::Refresh() {
  // The cast keeps the share from being cut to a whole number: 2 of 5 gives 0.4. A MaxHealth of 0
  // is replaced by 1 to avoid dividing by zero.
  DisplaySlider->SetValue(static_cast<float>(TargetEntity->CurrentHealth) / std::max(TargetEntity->MaxHealth, 1));
}

// ---------------------------------------------------------------------------------------------------------- characters

DESCRIBE(VazarovedUdavuvCharacterView, FIELDS(ColorParameter, BaseMaterial, Animator, Renderers, HitEffect))

void VazarovedUdavuvCharacterView::OnFirstFrame() {
  // Each character has its own copy, so tinting one leaves others with the same base material
  // alone.
  _materialInstance = BaseMaterial->Copy();
  _baseColor = _materialInstance->GetColor(ColorParameter);
  for (const Ref<Renderer>& renderer : Renderers) renderer->SetSharedMaterial(_materialInstance);
  SetHealthColor(1);
}

void VazarovedUdavuvCharacterView::SetHealthColor(float share) {
  _healthColor = share;
  // Before the first frame there is no material yet, and just the share is kept.
  if (_materialInstance) _materialInstance->SetColor(ColorParameter, Lerp(Color::White, _baseColor, share));
}

void VazarovedUdavuvCharacterView::TriggerAttack(const Vector3& targetPosition) {
  // The effect appears halfway between the two, moved by one unit along each axis.
  const Vector3 between = (targetPosition + GetTransform().GetPosition()) / 2;
  if (HitEffect) ThisLevel::Spawn(HitEffect, between + Vector3::One, Quaternion::Identity);
  Animator->SetTrigger("Attack");
}

void VazarovedUdavuvCharacterView::Die() {
  Animator->SetBool("Dead", true);
  // The share runs from its present value to 0, which is white, in one second; only then is the
  // object destroyed.
  TweenValue(this, &Self::GetHealthColor, &Self::SetHealthColor, 0.f, 1).OnComplete({this, [this] {
                                                                                       Destroy(&GetObject());
                                                                                     }});
}

DESCRIBE(VazarovedUdavuvUnitType, FIELDS(Radius, Range, MyView, AttackDamage, AttackCooldown))

void VazarovedUdavuvUnitType::AttackAtTarget(VazarovedUdavuvHealthEntity& target) {
  // The target's position is read before the damage, which may kill the target and have it
  // destroyed.
  MyView->TriggerAttack(target.GetPosition());
  target.TakeDamage(AttackDamage);
}

// -------------------------------------------------------------------------------------------------------------- actors

DESCRIBE(VazarovedUdavuvActor, FIELDS(Agent, Type, CurrentState, Target, Health))

void VazarovedUdavuvActor::OnFirstFrame() {
  // Kept because AttackTarget sets the agent's speed to 0, and LookForTarget has to restore it.
  _speed = Agent->Speed;
  Agent->Radius = Type->Radius;
  Health->OnDie.AddListener({this, &Self::Die});
}

void VazarovedUdavuvActor::OnFrame() {
  if (Time::Step == 0) return;
  // The cooldown runs in every state, so the walk to the next target counts towards it.
  _attackCooldown -= Time::Step;
  if (CurrentState == State::LookingForTarget) {
    LookForTarget();
  } else if (!Target) {
    CurrentState = State::LookingForTarget;
  } else if (CurrentState == State::MovingToTarget) {
    MoveToTarget();
  } else {
    AttackTarget();
  }
  // The animation gets the share of full speed that the agent is moving at. While attacking, that
  // full speed is 0, and the check avoids dividing by it.
  Type->MyView->SetSpeed(Agent->Speed > 0 ? Agent->GetVelocity().Length() / Agent->Speed : 0);
}

void VazarovedUdavuvActor::LookForTarget() {
  Agent->Speed = _speed;
  // Infinity ranks its own side, itself included, behind every enemy. If no target comes back the
  // state is left as it is, so the search is repeated on the next frame.
  Target = LeastOf(FindAllInScenes<VazarovedUdavuvHealthEntity>(), [this](const VazarovedUdavuvHealthEntity& other) {
    return other.Faction == Health->Faction ? Infinity : other.GetDistance(GetTransform().GetPosition());
  });
  if (!Target) return;
  Agent->IsStopped = false;
  Agent->SetDestination(Target->GetPosition());
  CurrentState = State::MovingToTarget;
}

void VazarovedUdavuvActor::MoveToTarget() {
  if (Target->GetDistance(GetTransform().GetPosition()) < Type->Range) {
    Agent->IsStopped = true;
    CurrentState = State::AttackingTarget;
  } else {
    // The target may be walking too, so the destination is set anew each frame.
    Agent->SetDestination(Target->GetPosition());
  }
}

// Range is not checked again here: the unit stands and strikes until its target is gone. The
// cooldown starts at 0, so a fresh unit strikes at once, and then every AttackCooldown seconds.
void VazarovedUdavuvActor::AttackTarget() {
  Agent->Speed = 0;
  const Vector3 way = Target->GetPosition() - GetTransform().GetPosition();
  GetTransform().SetRotation(Quaternion::LookRotation(Flat(way)));
  if (!CanAttack()) return;
  Type->AttackAtTarget(*Target);
  _attackCooldown = Type->AttackCooldown;
}

void VazarovedUdavuvActor::Die() {
  if (!IsEnabled()) return;  // struck again in its last frame
  SetEnabled(false);
  // Without its health the dying unit can no longer be found as a target. The body is then taken
  // off the actor and handed to the level, as it has to outlast the actor to show its death.
  Destroy(Health);
  Type->GetTransform().SetParent(nullptr);
  ThisLevel::Own(&Type->GetObject());
  Type->MyView->Die();
  Destroy(&GetObject());
}

DESCRIBE(VazarovedUdavuvSpawnModifier, FIELDS(Multiplier, TypeOverride, OnUsed))

int VazarovedUdavuvSpawnModifier::Modify(Ref<VazarovedUdavuvUnitType>& type, int& count) {
  OnUsed.Invoke();
  Destroy(&GetObject());
  if (TypeOverride) type = TypeOverride;
  return count *= Multiplier;
}

DESCRIBE(VazarovedUdavuvActorController, FIELDS(DefaultCharacterType, ActorTemplate))

void VazarovedUdavuvActorController::SpawnActorAt(const Transform& place, int faction) {
  constexpr float kModifierReach = 0.4f;
  const Vector3 position = place.GetPosition();
  const Quaternion rotation = place.GetRotation();
  Ref<VazarovedUdavuvUnitType> type = DefaultCharacterType;
  int count = 1;
  for (const auto& modifier : OwnersOf<VazarovedUdavuvSpawnModifier>(
           Physics::OverlapSphere(position, kModifierReach, LayerMask::All(), Triggers::Include)))
    modifier->Modify(type, count);

  const auto first = SpawnActorFromTypeInstance(Copy(type, position, rotation), faction);
  // One actor is made even if the count is 0. A count of 4 adds three more, copied from the
  // finished first actor rather than built from the type again.
  for (int i = 1; i < count; ++i) _actorControllers.push_back(ThisLevel::Spawn(first, position, rotation));
}

// Takes a unit that already stands in the scene, not a template, and hangs it under a new actor.
// The unit must hold a health entity, which is used here without a check.
Ref<VazarovedUdavuvActor> VazarovedUdavuvActorController::SpawnActorFromTypeInstance(
    const Ref<VazarovedUdavuvUnitType>& unit, int faction) {
  Transform& body = unit->GetTransform();
  const auto actor = ThisLevel::Spawn(ActorTemplate, body.GetPosition(), body.GetRotation());
  actor->Health = unit->Find<VazarovedUdavuvHealthEntity>();
  actor->Type = unit;
  body.SetParent(&actor->GetTransform());
  body.SetLocalPosition({});  // the agent may have stepped to the nearest ground
  actor->Health->OnDie.AddListener({this, [this] { OnActorDie.Invoke(); }});
  actor->SetFaction(faction);
  _actorControllers.push_back(actor);
  return actor;
}

// Dead actors stay in the list until Unsetup, so emptied references are skipped. Health is checked
// as well, because OnActorDie can be heard before the dead actor is destroyed.
int VazarovedUdavuvActorController::GetPlayerCount() const {
  return static_cast<int>(std::ranges::count_if(_actorControllers, [](const Ref<VazarovedUdavuvActor>& actor) {
    return actor && actor->Health && actor->Health->CurrentHealth > 0 &&
           actor->Health->Faction == VazarovedUdavuvHealthEntity::kPlayerFaction;
  }));
}
