/*
 * Runs the fight of a joystick shooter from the first spawn to the opening of the door. The
 * joystick sets the velocity of the player's body, which Walk turns into motion over the floor. An
 * enemy's death goes to the roster, whose kill event raises the player's count; that count comes
 * back to the roster, which tells the player and the doors when enough are dead. The roster must
 * exist before a player's body is enabled or a door is created, and the player must be spawned
 * before BuildLevel, which listens to it.
 */
#include "ZidFramework/Play/StickShooter.h"

#include <array>
#include <cmath>

#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Components/Spawners.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

// ---------------------------------------------------------------------------------------------------------------- body

DESCRIBE(StickShooterBody,
         FIELDS(MainRigidbody, RootTransform, RotationTransform, AnimationController, Speed, MaxAnimationSpeedFactor,
                AnimationSpeedFactor, FloorLayerMask, OnDie, OnBulletFiredAtPosition, OnPlayerKilledEnemyCountChanged,
                OnPlayerKilledAllEnemies, IsPlayer, RotateInMoveDirection, GunTransform, BulletTemplate, FireToTarget,
                FireDelay, CurrentFireDelay, FireCheckUpOffset, FireCheckRadius, FireCheckLayerMask),
         OPERATIONS(Die, SetExternalVelocity))

void StickShooterBody::OnEnabled() {
  if (!IsPlayer) return;
  CurrentFireDelay = FireDelay;
  StickShooterRoster& roster = *StickShooterRoster::Instance;
  roster.OnPlayerKilledEnemy.AddListener({this, &Self::OnKilledEnemy});
  roster.OnPlayerKilledEnoughEnemies.AddListener({this, &Self::OnPlayerKiledEnoughEnemies});
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnGameWon});
}

void StickShooterBody::OnDisabled() {
  if (!IsPlayer) return;
  // Either singleton may be gone by now, so each is looked up without being required.
  if (const auto roster = StickShooterRoster::Instance.GetStored()) {
    roster->OnPlayerKilledEnemy.RemoveListener({this, &Self::OnKilledEnemy});
    roster->OnPlayerKilledEnoughEnemies.RemoveListener({this, &Self::OnPlayerKiledEnoughEnemies});
  }
  if (const auto manager = GameplayManager::Instance.GetStored())
    manager->OnGameWon.RemoveListener({this, &Self::OnGameWon});
}

void StickShooterBody::SetCurrentEnemyKilledCount(int value) {
  _currentEnemyKilledCount = value;
  OnPlayerKilledEnemyCountChanged.Invoke(value);
}

// The state changes before OnDie is told, so its listeners already find IsAlive false. From then
// on IsSteered is false as well.
void StickShooterBody::Die() {
  MainRigidbody->SetVelocity({});
  CurrentStateType = StateType::Dead;
  OnDie.Invoke(GetPosition());
}

void StickShooterBody::OnGameWon(int) {
  if (IsPlayer) Stand(StateType::Won);
}

void StickShooterBody::Stand(StateType state) {
  CurrentStateType = state;
  if (AnimationController) AnimationController->Idle();
  MainRigidbody->SetVelocity({});
}

// Gives back the stick's way, not the velocity: at the edge of the floor the body stands still,
// yet its way and the Moving state remain. Only a stick at rest gives zero, and the body is
// brought to a halt just once, on the change to Idle.
Vector3 StickShooterBody::Walk(float speed) {
  const Vector3 way(Velocity.x, 0, Velocity.y);
  if (way.Length() <= 0) {
    if (CurrentStateType != StateType::Idle) Stand(StateType::Idle);
    return {};
  }
  if (AnimationController) {
    if (CurrentStateType != StateType::Moving) AnimationController->Move();
    // With the default factors a full stick at 5 metres per second plays at 1 * 5 * 0.2 = 1, and
    // from 10 metres per second on the cap of 2 holds.
    AnimationController->SetSpeed(std::min(way.Length() * speed * AnimationSpeedFactor, MaxAnimationSpeedFactor));
  }
  CurrentStateType = StateType::Moving;
  if (RotateInMoveDirection) Face(way);
  // The floor is probed where the body would be one physics step later. The ray starts 0.1 above
  // that place and is 1 long, so it finds floor down to 0.9 below the body; a deeper drop counts
  // as an edge and stops it.
  const Vector3 next = GetPosition() + way * Speed * Time::PhysicsStep + Vector3::Up * 0.1f;
  const Hit floor = Physics::Raycast({next, Vector3::Down}, 1, FloorLayerMask, Triggers::Ignore);
  MainRigidbody->SetVelocity(floor ? way * speed : Vector3());
  return way;
}

void StickShooterBody::Face(const Vector3& way) {
  // Without a flat part there is no direction to look in, so the last rotation is kept.
  if (Flat(way).SquaredLength() > 0) RotationTransform->SetLocalRotation(Quaternion::LookRotation(Flat(way)));
}

// Stops at zero and stays true on every further call until the caller fills the delay again. With
// steps of 0.02, a delay of 0.03 becomes 0.01, then 0 and true.
bool StickShooterBody::CountDown(float& delay) {
  delay = std::max(delay - Time::Step, 0.f);
  return delay <= 0;
}

// Sweeps a sphere along the flat way, as far as the target. Whatever it meets in
// FireCheckLayerMask blocks the shot, and that can be the target's own collider if its layer is in
// the mask.
bool StickShooterBody::IsLineOfFireClear(const Vector3& from, const Vector3& target) const {
  const Vector3 way = Flat(target - from);
  return !Physics::SphereCast({from, way.Normalized()}, FireCheckRadius, way.Length(), FireCheckLayerMask,
                              Triggers::Ignore);
}

Ref<SceneObject> StickShooterBody::LaunchBullet(const Vector3& from, const Vector3& target) {
  // With FireToTarget off the target plays no part. The gun and the bullet get the same rotation,
  // but the bullet starts at `from`, wherever the gun is.
  const Quaternion aim =
      FireToTarget ? Quaternion::LookRotation(Flat(target - from)) : RotationTransform->GetRotation();
  GunTransform->SetRotation(aim);
  return ThisLevel::Spawn(BulletTemplate, from, aim);
}

// --------------------------------------------------------------------------------------------------------------- enemy

DESCRIBE(StickShooterEnemy,
         FIELDS(MyTransform, DelayFromKillToDisappear, UseBroadcast, MinDelaySinceLastBroadcast, BroadcastRadius,
                BroadcastLayerMask),
         OPERATIONS(Die, Setup, Stop, BroadcastTarget, ReceiveTarget))

void StickShooterEnemy::OnReset() { FillOwn(*this, MyTransform); }

// CanUpdate lets an enemy die only between Setup and Stop. The Stop below clears it, so a second
// hit during the delay before it disappears counts no second kill; an override of Stop has to keep
// that.
void StickShooterEnemy::Die() {
  if (!CanUpdate) return;
  StickShooterRoster::Instance->Kill(this);
  Stop();
  GetBody().Die();
  if (const Ref<Transform> killer = FindKiller()) BroadcastTarget(killer);
  Destroy(&GetObject(), std::max(DelayFromKillToDisappear, 0.f));
}

void StickShooterEnemy::BroadcastTarget(Ref<Transform> targetTransform) {
  if (!UseBroadcast) return;
  // The fixed array takes at most 15 colliders, so in a dense crowd some neighbours may not be
  // alerted directly.
  std::array<Ref<Collider>, 15> neighbours;
  Physics::OverlapSphereInto(neighbours, MyTransform->GetPosition(), BroadcastRadius, BroadcastLayerMask,
                             Triggers::Ignore);
  for (const auto& enemy : OwnersOf<StickShooterEnemy>(neighbours)) enemy->ReceiveTarget(targetTransform);
}

void StickShooterEnemy::ReceiveTarget(Ref<Transform> targetTransform) {
  if (Time::Now - LastBroadcastReceiveTime <= std::max(MinDelaySinceLastBroadcast, 0.f)) return;
  // The time is noted before the target is passed on, because neighbours answer within the same
  // call. If A is alerted at 10 and B sends the target back at once, 10 - 10 is within the delay
  // and A returns. The comparison includes equality, so this ends the chain even with a delay of
  // 0.
  LastBroadcastReceiveTime = Time::Now;
  TakeTarget(targetTransform);
  BroadcastTarget(targetTransform);
}

// ---------------------------------------------------------------------------------------------------------------- main

DESCRIBE(StickShooterMain, FIELDS(PlayerTemplate, FollowTargetController, Joystick))

void StickShooterMain::OnCreated() {
  Joystick->OnJoystickDeltaChanged.AddListener({this, &Self::OnJoystickDeltaChanged});
}

void StickShooterMain::OnJoystickDeltaChanged(Vector2 delta) {
  if (PlayerInstance && GameplayManager::Instance->IsInGameplay()) PlayerInstance->SetExternalVelocity(delta);
}

void StickShooterMain::SpawnPlayer(const Ref<SceneObject>& levelTemplate) {
  if (levelTemplate && levelTemplate->GetTransform().GetChildCount() > 0) {
    // The start is read from the template, because the roster makes the level's instance only
    // after the player exists.
    const Ref<Transform> start = levelTemplate->GetTransform().GetChildren().front();
    PlayerInstance = ThisLevel::Spawn<StickShooterBody>(PlayerTemplate, start->GetPosition(), start->GetRotation());
  } else {
    LogError("Level ", ThisLevel::GetIndex() + 1, " has no template whose first child marks the start");
    PlayerInstance = ThisLevel::Spawn<StickShooterBody>(PlayerTemplate);
  }
  ThisLevel::Follow(FollowTargetController, PlayerInstance->RootTransform);
  FollowTargetController->ApplyInstant();
}

// -------------------------------------------------------------------------------------------------------------- roster

DESCRIBE(StickShooterRoster, FIELDS(MainController, MaxEnemyCount, EnemyTemplate, SpawnOutOfScreenController,
                                    UseSpawner, OnPlayerKilledEnoughEnemies))

void StickShooterRoster::OnFirstFrame() {
  Super::OnFirstFrame();
  if (UseSpawner) SpawnOutOfScreenController->OnSpawnPositionReady.AddListener({this, &Self::SpawnAgent});
}

// Needs MainController->PlayerInstance, so the player has to be spawned first.
void StickShooterRoster::BuildLevel(const Ref<SceneObject>& levelTemplate, float shareToKill) {
  LevelInstance = levelTemplate ? ThisLevel::Spawn(levelTemplate) : ThisLevel::Own(NewObject("Empty Level"));
  for (const auto& agent : LevelInstance->FindAllInChildren<StickShooterEnemy>()) Enlist(agent);
  // Rounded up: a share of 0.5 of 5 enemies asks for 3 kills. Only enemies placed in the level
  // enter this number; those that the spawner brings later leave it as it is, though killing them
  // counts.
  RequiredKillCount = static_cast<int>(std::ceil(shareToKill * static_cast<float>(AllAgents.size())));
  MainController->PlayerInstance->OnPlayerKilledEnemyCountChanged.AddListener(
      {this, &Self::OnPlayerKilledEnemyCountChanged});
  if (UseSpawner && std::ssize(AllAgents) < MaxEnemyCount) SpawnOutOfScreenController->StartSpawning();
}

void StickShooterRoster::Stop() {
  Super::Stop();
  StopAgents();
}

void StickShooterRoster::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  // The agents are stopped while the list still holds them; once it is cleared they could not be
  // reached.
  StopAgents();
  AllAgents.clear();
  DeadAgents.clear();
  CameraManager::Instance->GetTransform().SetPosition({});
}

void StickShooterRoster::StopAgents() {
  for (const auto& agent : AllAgents)
    if (agent) agent->Stop();
  if (UseSpawner) SpawnOutOfScreenController->StopSpawning();
}

void StickShooterRoster::Enlist(const Ref<StickShooterEnemy>& agent) {
  AllAgents.push_back(agent);
  agent->Setup();
}

void StickShooterRoster::SpawnAgent(Vector3 position) {
  if (const auto agent = ThisLevel::Spawn<StickShooterEnemy>(EnemyTemplate, position, Quaternion::Identity))
    Enlist(agent);
  // With a MaxEnemyCount of 3, the third living enemy stops the spawner, and a kill that leaves 2
  // starts it again in Kill.
  if (UseSpawner && std::ssize(AllAgents) >= MaxEnemyCount) SpawnOutOfScreenController->StopSpawning();
}

// The kill may win the level, which stops the spawner for good.
void StickShooterRoster::Kill(Ref<StickShooterEnemy> agent) {
  // This call runs through the player's count and back to OnPlayerKilledEnemyCountChanged, so the
  // game's state is looked at only after it.
  OnPlayerKilledEnemy.Invoke(agent->GetBody().GetPosition());
  std::erase(AllAgents, agent);
  DeadAgents.push_back(agent);
  if (UseSpawner && GameplayManager::Instance->IsInGameplay()) SpawnOutOfScreenController->StartSpawning();
}

void StickShooterRoster::OnPlayerKilledEnemyCountChanged(int count) {
  // Equality rather than "at least" tells it once: if 3 are required, the fourth kill says nothing
  // more.
  if (count == RequiredKillCount) OnPlayerKilledEnoughEnemies.Invoke();
}

// Dead enemies and those off the screen rate as Infinity, so that one in view is always nearer.
// Squared distances give the same order as distances and need no root.
Ref<StickShooterEnemy> StickShooterRoster::FindClosestOnScreen(const Vector3& point) const {
  return LeastOf(AllAgents, [&](const StickShooterEnemy& agent) {
    const StickShooterBody& body = agent.GetBody();
    return body.IsAlive() && agent.IsOnScreen() ? Flat(body.GetPosition() - point).SquaredLength() : Infinity;
  });
}

// ---------------------------------------------------------------------------------------------------------------- door

DESCRIBE(StickShooterDoor,
         FIELDS(LeftTransform, RightTransform, OpeningTime, OpeningCurve, OpeningOffsetLeft, OpeningOffsetRight,
                OnDoorOpened),
         OPERATIONS(OpenDoor))

void StickShooterDoor::OnCreated() {
  StickShooterRoster::Instance->OnPlayerKilledEnoughEnemies.AddListener({this, &Self::OnKilledEnough});
}

// The leaves move from where they stand at the start of the routine, not from a stored closed
// place. A second run would therefore add the offsets once more.
Routine StickShooterDoor::OpenDoorCRT() {
  const Vector3 left = LeftTransform->GetLocalPosition(), right = RightTransform->GetLocalPosition();
  const auto open = [&](float share) {
    LeftTransform->SetLocalPosition(left + OpeningOffsetLeft * share);
    RightTransform->SetLocalPosition(right + OpeningOffsetRight * share);
  };
  co_await OverTime(OpeningTime, [&](float t) { open(Clamp01(OpeningCurve.Evaluate(t))); });
  // Puts the leaves exactly at their offsets, even if the curve does not end at 1, before the
  // listeners hear that the door is open.
  open(1);
  OnDoorOpened.Invoke();
}
