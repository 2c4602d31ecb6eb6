/*
 * Moves characters to their goals and lets two teams pull a rope. A registered character reserves
 * the first free slot of its side, walks there, and on arrival gives up its navigation agent and
 * is attached to its team's parent. From then on its power counts, and the rope slides towards the
 * stronger side. Characters leave in smoke or as a thrown ragdoll, and a slot whose reference is
 * empty is free again. Two small components at the end throw pullers out of a box and steer a
 * body.
 */
#include "Games/ZoraVidUvi/ZoraVidUviRope.h"

#include <numbers>

#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

// Earlier than the main controller, whose first count must find the starting pullers in place.
DESCRIBE(ZoraVidUviCharacterController,
         FIELDS(Agent, Team, RagdollCharacterTemplate, RagdollSpeed, Power, PowerUpScaleFactor, SmokeDieEffect,
                AnimationController),
         ORDER(-10))

void ZoraVidUviCharacterController::SetPosition(const Vector3& position, const Quaternion& rotation) {
  GetTransform().SetRotation(rotation);
  // The fallback serves pullers in place, whose agent has been removed, and agents that refuse the
  // warp.
  if (!Agent || !Agent->Warp(position)) GetTransform().SetPosition(position);
}

void ZoraVidUviCharacterController::SetTargetPosition(const Ref<Transform>& localTransform,
                                                      const Vector3& targetPosition, Callback<> onDoneCallback) {
  _localTransform = localTransform;
  // Kept in local coordinates so that the goal moves along. With an unturned, unscaled transform
  // at x 2, a goal at x 5 is stored as 3; once the transform has slid to 1, the goal is at 4.
  if (localTransform) _targetPosition = localTransform->ToLocalPoint(targetPosition);
  if (Agent) Agent->SetDestination(targetPosition);
  _onDoneCallback = std::move(onDoneCallback);
  AnimationController->Move();
}

void ZoraVidUviCharacterController::OnFrame() {
  constexpr float kLowest = -10;
  if (Agent) Walk();
  if (GetTransform().GetPosition().y < kLowest) SmokeDie();
}

void ZoraVidUviCharacterController::Walk() {
  constexpr float kThere = 1;
  if (_localTransform) {
    const Vector3 target = _localTransform->ToWorldPoint(_targetPosition);
    if (Distance(target, GetTransform().GetPosition()) >= kThere) {
      Agent->SetDestination(target);
      return;
    }
  }
  _localTransform = nullptr;
  Agent->ResetPath();
  // Emptied before the call, so that it runs once although Walk may come here again on later
  // frames. The call stays last because it can remove the agent, as TakeHold does, or set the next
  // goal.
  if (const auto onDone = std::exchange(_onDoneCallback, std::nullopt)) (*onDone)();
}

void ZoraVidUviCharacterController::SetPullingDirection(int dir) {
  AnimationController->ChangeState(dir > 0 ? "Forwards" : dir < 0 ? "Backwards" : "Idle");
}

void ZoraVidUviCharacterController::RaisePower(int amount) {
  Power += amount;
  // Growth multiplies, so raising by 2 at once equals raising by 1 twice: 1.2 * 1.2 = 1.44 by
  // default. An amount of 0 changes nothing.
  GetTransform().SetLocalScale(GetTransform().GetLocalScale() *
                               std::pow(PowerUpScaleFactor, static_cast<float>(amount)));
}

void ZoraVidUviCharacterController::RemoveMovement() {
  if (!Agent) return;
  Agent->SetEnabled(false);
  Destroy(std::exchange(Agent, nullptr));
}

void ZoraVidUviCharacterController::SmokeDie() {
  if (!IsEnabled()) return;
  if (SmokeDieEffect) ThisLevel::Spawn(SmokeDieEffect, GetTransform().GetPosition(), GetTransform().GetRotation());
  Vanish();
}

void ZoraVidUviCharacterController::Die(const Vector3& direction) {
  constexpr float kRagdollTime = 5;
  if (!IsEnabled()) return;
  // Listeners are told while the character is still enabled and in its place. SmokeDie does not
  // raise this event.
  OnDie.Invoke(this);
  if (RagdollCharacterTemplate) {
    const auto doll =
        ThisLevel::Spawn(RagdollCharacterTemplate, GetTransform().GetPosition(), GetTransform().GetRotation());
    doll->GetTransform().SetLocalScale(doll->GetTransform().GetLocalScale() * GetTransform().GetLocalScale().x);
    doll->SetVelocity(direction * RagdollSpeed);
    Destroy(&doll->GetObject(), kRagdollTime);
  }
  Vanish();
}

// Disabled for the rest of the frame, so that it goes only once.
void ZoraVidUviCharacterController::Vanish() {
  SetEnabled(false);
  Destroy(&GetObject());
}

// ---------------------------------------------------------------------------------------------------------------- rope

DESCRIBE(ZoraVidUviRopeController,
         FIELDS(StartOffset, Distance, Extents, PlayerCharacterParent, EnemyCharacterParent, NeutralZone,
                SlotsAlongTheRope, MovementSpeedPerCharacterLead, DropSpeed, RopeRenderer))

void ZoraVidUviRopeController::OnCreated() { _slots.fill(RopeSideState(std::max(SlotsAlongTheRope, 0))); }

void ZoraVidUviRopeController::Setup() {
  for (RopeSideState& side : _slots)
    for (Slot& slot : side) slot.Pumps = 0;
  GetTransform().SetLocalPosition({0, 0.5f, 0});
}

void ZoraVidUviRopeController::Unsetup(bool isQuittingGameplay) {
  for (RopeSideState& side : _slots)
    for (Slot& slot : side)
      if (slot.Puller) Destroy(&std::exchange(slot.Puller, nullptr)->GetObject());
  RefreshRopeRenderer();
}

void ZoraVidUviRopeController::CustomUpdate() {
  // The counts are sums of power, not heads. With 3 against the enemy's 5, the lead is 2, and at
  // speed 1 and a step of 0.02 the rope moves 0.04 metres towards the enemy.
  const float lead = GetEnemyCount() - GetPlayerCount();
  for (const int team : {kPlayer, kEnemy})
    for (const Slot& slot : _slots[team])
      if (slot.IsPulling()) slot.Puller->SetPullingDirection(lead == 0 ? 0 : lead * GetSide(team) > 0 ? 1 : -1);
  GetTransform().Translate({MovementSpeedPerCharacterLead * lead * Time::Step, 0, 0});
}

float ZoraVidUviRopeController::GetPull(int team) const {
  float pull = 0;
  for (const Slot& slot : _slots[team])
    if (slot.IsPulling()) pull += slot.Puller->Power;
  return pull;
}

int ZoraVidUviRopeController::FindFirstFreeIndex(int team) const {
  const auto free = std::ranges::find_if(_slots[team], [](const Slot& slot) { return !slot.Puller; });
  return free == _slots[team].end() ? -1 : static_cast<int>(free - _slots[team].begin());
}

bool ZoraVidUviRopeController::RegisterCharacter(int team, const Character& character, bool doTeleport) {
  const int index = FindFirstFreeIndex(team);
  if (index < 0) return false;
  // The slot is taken at once, so that the next character gets another one, but does not pull
  // until TakeHold. Pumps starts at the power: someone who arrives with 6 is passed over until the
  // weaker ones have caught up.
  _slots[team][index] = {character, false, RoundToInt(character->Power)};
  character->SetTargetPosition(&GetTransform(), GetPosition(team, index),
                               {this, [=, this] { TakeHold(team, index, character); }});
  if (doTeleport) PutOnSlot(team, index);
  return true;
}

void ZoraVidUviRopeController::PutOnSlot(int team, int index) {
  _slots[team][index].Puller->SetPosition(GetPosition(team, index), Quaternion::LookRotation({-GetSide(team), 0, 0}));
}

void ZoraVidUviRopeController::TakeHold(int team, int index, const Character& character) {
  // The slot may have been cleared or given away during the walk.
  if (_slots[team][index].Puller != character) return;
  character->RemoveMovement();
  character->GetTransform().SetParent(GetCharacterParent(team));
  PutOnSlot(team, index);  // where that is now: the rope has moved meanwhile
  _slots[team][index].IsInPlace = true;
  RefreshRopeRenderer();
}

auto ZoraVidUviRopeController::GetCharacterToPump(int team) -> Character {
  Slot* least = nullptr;
  for (Slot& slot : _slots[team])
    if (slot.IsPulling() && (!least || slot.Pumps < least->Pumps)) least = &slot;
  if (!least) return nullptr;
  // Counted when chosen, not when the runner arrives, so that several runners sent together spread
  // over the team. On a tie the front slot goes first.
  ++least->Pumps;
  return least->Puller;
}

auto ZoraVidUviRopeController::GetLastCharacter(int team, int offset) const -> Character {
  // Empty slots do not use up the offset, and pullers still walking count too. With slots 0, 1 and
  // 3 taken, offset 0 gives slot 3 and offset 1 gives slot 1.
  for (auto slot = _slots[team].rbegin(); slot != _slots[team].rend(); ++slot)
    if (slot->Puller && offset-- == 0) return slot->Puller;
  return nullptr;
}

void ZoraVidUviRopeController::DespawnCharacter(const Character& c) {
  // The target may be gone before its attacker arrives. Callers must pass their own copy, since
  // clearing the slot would otherwise empty c before its last use.
  if (c) {
    for (RopeSideState& side : _slots)
      for (Slot& slot : side)
        if (slot.Puller == c) slot = {};
    c->SmokeDie();
  }
  RefreshRopeRenderer();
}

void ZoraVidUviRopeController::Celebrate(int team) {
  for (const Slot& slot : _slots[team])
    if (slot.Puller) slot.Puller->Dance();
}

void ZoraVidUviRopeController::DropAll(int team) {
  constexpr float kWay = 20;
  const Ref<Transform> parent = GetCharacterParent(team);
  // At a speed of 2 this takes 10 seconds. Pullers in place come along as children of the parent;
  // those still walking do not.
  if (DropSpeed > 0) MoveTo(parent, parent->GetPosition() - Vector3::Right * (GetSide(team) * kWay), kWay / DropSpeed);
}

const Ref<Transform>& ZoraVidUviRopeController::GetCharacterParent(int team) const {
  return team == kEnemy ? EnemyCharacterParent : PlayerCharacterParent;
}

Vector3 ZoraVidUviRopeController::GetLocalPosition(int team, int index) const {
  // Row 0 holds one slot, row 1 two, row 2 three. Index 4 becomes 3 in row 1, then 1 in row 2,
  // which is the middle of that row, at z 0 from the start.
  int row = 0;
  while (index > row) index -= ++row;
  const float side = GetSide(team);
  return StartOffset * side + Vector3(GetXAxisOffset() * row * side, 0, (index - row / 2.f) * GetZAxisOffset());
}

// The height of a triangle with equal sides, which keeps neighbours in adjacent rows Distance
// apart as well: 1.04 for 1.2.
float ZoraVidUviRopeController::GetXAxisOffset() const { return Distance * std::numbers::sqrt3_v<float> / 2; }

Vector3 ZoraVidUviRopeController::GetPosition(int team, int index) const {
  return GetTransform().GetPosition() + GetLocalPosition(team, index);
}

int ZoraVidUviRopeController::GetTeamForPosition(const Vector3& position) const {
  const float x = GetTransform().GetParent()->ToLocalPoint(position).x;
  if (std::abs(x) > Extents.x || std::abs(x) <= NeutralZone) return -1;
  return x > 0 ? kEnemy : kPlayer;
}

void ZoraVidUviRopeController::RefreshRopeRenderer() {
  const auto endAt = [&](const Character& last) {
    return Vector3(RopeRenderer->GetTransform().ToLocalPoint(last->GetTransform().GetPosition()).x, 0, 0);
  };
  std::vector<Vector3> points;
  // The points run from the player's end to the enemy's. A side without characters adds none, so
  // an empty rope is not drawn.
  if (const Character last = GetLastCharacter(kPlayer, 0)) points = {endAt(last), GetLocalPosition(kPlayer, 0)};
  if (const Character last = GetLastCharacter(kEnemy, 0))
    points.insert(points.end(), {GetLocalPosition(kEnemy, 0), endAt(last)});
  RopeRenderer->SetPoints(std::move(points));
}

void ZoraVidUviRopeController::OnDrawLines() {
  Lines::Box(GetTransform().GetPosition(), Extents * 2);
  for (const int team : {kPlayer, kEnemy}) {
    Lines::Color = team == kPlayer ? Color::Blue : Color::Red;
    for (int i = 0; i < SlotsAlongTheRope; ++i) Lines::Sphere(GetPosition(team, i), 0.5f);
  }
}

// -------------------------------------------------------------------------------------------------------- small pieces

DESCRIBE(ZoraVidUviDestroyCharacterCollider)

void ZoraVidUviDestroyCharacterCollider::OnFrame() {
  // The throw goes from the collider towards this center. A puller touched through several
  // colliders dies once, as Die ignores a disabled one.
  const Vector3 center = GetTransform().GetPosition();
  // No limit: the limbs of those who have been thrown would use it up, and let the rest slip through.
  for (const auto& collider : Physics::OverlapBox(center, GetTransform().GetLocalScale() / 2, Quaternion::Identity))
    if (const auto puller = OwnerOf<ZoraVidUviCharacterController>(collider))
      puller->Die((center - collider->GetTransform().GetPosition()).Normalized());
}

DESCRIBE(ZoraVidUviCharacterMovementController, FIELDS(Rigidbody, MaxSpeed, Acceleration, Drag))

void ZoraVidUviCharacterMovementController::OnPhysicsStep() {
  const Vector3 velocity = Rigidbody->GetVelocity(), flat = Flat(velocity);
  // The speed in the wanted direction: moving at (3, 0, 4) with direction (1, 0, 0) gives 3. Above
  // MaxSpeed there is no further push. The vertical speed is put back untouched below, so that
  // falling goes on.
  const float along = Dot(flat, _steering.Direction);
  const Vector3 steered = _steering.Step(flat, _steering.Direction * along, along <= MaxSpeed ? Acceleration : 0, Drag);
  Rigidbody->SetVelocity({steered.x, velocity.y, steered.z});
}
