/*
 * Runs the player through a level, from grouping the enemies to winning, dying or being revived.
 * Setup sorts the level's enemies into groups by z, and the physics step then carries the body
 * forward until it reaches the finish or is halted. A drawn shape id is stored, compared with the
 * nearest group ahead and cleared, and events carry the result to the listeners. Solved enemies
 * are queued when the trigger meets them, and one routine eliminates the queue after a delay.
 * Setup has to come first: it fills the sorted list that the searches use and turns on CanUpdate.
 */
#include "Games/ZivivevIdad/ZivivevIdadPlayerController.h"

#include "Engine/Scene/Time.h"
#include "Games/ZivivevIdad/ZivivevIdadLookUps.h"
#include "Publishing/Channel/LevelMilestones.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Components/TimeControl.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PlayedTime.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ZivivevIdadPlayerController,
         FIELDS(Rigidbody, FollowTransform, Ragdoll, ForceController, HandWeaponSourceTransform,
                HandWeaponTargetTransform, MoveSpeed, ResetRBEachFixedUpdate, SimpleAnimationController,
                AnimationSpeedFactor, ChangeCameraFollowToXZOnDie, distance, OnCheckedStrokeCorrect,
                OnCheckedStrokeIncorrect, rebirthManager, IsAttackDelayRealtime, AttackDelay,
                AttackEventEnemiesEliminateDelay, OnEnemiesEliminate, AttackSliceEventDelay, OnSlice, CanAttack,
                AttackCountdownDelay, CheckForTimeSlowDelay, CanCheckForTimeSlow, SlowdownExtraTimeAnimationCurve,
                SlowdownExtraTimeDuration, SlowdownExtraTimeValueRange),
         OPERATIONS(CheckLevelDrawnShapes, CheckForTimeSlow, ReBirth))

void ZivivevIdadPlayerController::OnCreated() {
  // The lookup can come back empty as well, so each use of the manager tests it.
  if (!rebirthManager) rebirthManager = ZivivevIdadLookUps::Tagged<RebirthManager>("Manager");
}

void ZivivevIdadPlayerController::OnFirstFrame() {
  OnSolvedAllNextObstacles.AddListener({this, &Self::OnSolvedAllNextObstaclesListener});
  if (rebirthManager) rebirthManager->myRebirth.AddListener({this, &Self::ReBirth});
}

void ZivivevIdadPlayerController::OnDisabled() {
  if (rebirthManager) rebirthManager->myRebirth.RemoveListener({this, &Self::ReBirth});
}

void ZivivevIdadPlayerController::Setup(const Ref<GenericStraightRunnerLevelController>& levelController) {
  LevelController = levelController;
  FinishZPosition = levelController->FinishLineTransform->GetPosition().z;
  SimpleAnimationController->Move();
  SimpleAnimationController->SetSpeed(AnimationSpeedFactor);
  // The index points into the list rebuilt below, so both start over together. An index kept from
  // an earlier level would skip the first groups.
  LastZPositionIndex = 0;
  CanUpdate = true;
  CurrentLevelObstaclePositionDataList.clear();
  for (const Ref<SceneObject>& piece : levelController->InstanceList)
    if (const auto enemy = piece->Find<Enemy>()) Enlist(*enemy);
  // GetGroupAhead returns the first group with a larger z, which is the nearest one only in a
  // sorted list.
  std::ranges::sort(CurrentLevelObstaclePositionDataList, {}, &ObstaclePositionData::Z);
}

void ZivivevIdadPlayerController::Enlist(Enemy& enemy) {
  if (const auto gun = enemy.FindInChildren<ZivivevIdadObstacleEnemyFiringController>()) gun->Setup(this);
  auto& groups = CurrentLevelObstaclePositionDataList;
  const float z = enemy.Transform->GetPosition().z;
  // Only an exactly equal z joins a group: enemies at 12, 12 and 12.5 make two groups, of two and
  // one.
  auto group = std::ranges::find(groups, z, &ObstaclePositionData::Z);
  // An insert may move the vector's storage, so the iterator is taken from its result.
  if (group == groups.end()) group = groups.insert(group, {z, {}});
  group->ObstacleList.push_back(&enemy);
}

// ------------------------------------------------------------------------------------------------------------- the run

void ZivivevIdadPlayerController::OnPhysicsStep() {
  if (!CanUpdate) return;
  // Speed left over from contacts is wiped, so that the MovePosition below alone sets the pace.
  if (ResetRBEachFixedUpdate) {
    Rigidbody->SetVelocity({});
    Rigidbody->SetAngularVelocity({});
  }
  Rigidbody->MovePosition(Rigidbody->GetPosition() + Vector3::Forward * (MoveSpeed * Time::Step));
  // While the player lives the weapon is no child of the hand, so its pose is copied after each
  // move.
  HandWeaponTargetTransform->SetPositionAndRotation(HandWeaponSourceTransform->GetPosition(),
                                                    HandWeaponSourceTransform->GetRotation());
  // Win goes through Halt, which clears CanUpdate, so the next step returns early and the win is
  // not repeated.
  if (Rigidbody->GetPosition().z >= FinishZPosition) Win();
}

void ZivivevIdadPlayerController::Halt() {
  CanUpdate = false;
  SimpleAnimationController->Idle();
  OnStop.Invoke();
}

void ZivivevIdadPlayerController::Win() {
  ReportLevelMilestone();
  Halt();
  GameplayManager::Instance->GameWon();
  ChannelAds::SwapBannerForBigNative();
  StartRoutine(WaitTime());
}

Routine ZivivevIdadPlayerController::WaitTime() {
  co_await Seconds(0.5f);
  SDKManager::Instance->ShowInters();
}

// Only an unsolved enemy ends the run here. This way of losing uses no ragdoll, unlike Die.
void ZivivevIdadPlayerController::OnCollisionBegin(const Collision& collision) {
  const auto enemy = OwnerOf<Enemy>(collision);
  if (!enemy || enemy->IsSolved) return;
  Halt();
  GameplayManager::Instance->GameOver();
}

// -------------------------------------------------------------------------------------------------------- the drawings

const ZivivevIdadPlayerController::ObstaclePositionData* ZivivevIdadPlayerController::GetGroupAhead() const {
  if (!Rigidbody) return nullptr;  // it goes at death
  const auto& groups = CurrentLevelObstaclePositionDataList;
  // With groups at 10, 20 and 30 and the body at 12, this returns the group at 20. A group at
  // exactly the body's z counts as passed. A solved group remains the one ahead until the body has
  // passed it.
  for (int i = LastZPositionIndex; i < std::ssize(groups); ++i)
    if (groups[i].Z > Rigidbody->GetPosition().z) return &groups[i];
  return nullptr;
}

// Listeners hear of the id before it is compared. CheckLevelDrawnShapes calls back with an empty
// id and without the flag, which ends the recursion.
void ZivivevIdadPlayerController::SetLastDrawnShapeID(const std::string& id, bool shouldCheckLevel) {
  _lastDrawnShapeID = id;
  OnLastDrawnShapeIDChanged.Invoke(id);
  if (shouldCheckLevel) CheckLevelDrawnShapes();
}

// Tries the drawing on each unsolved enemy of the group ahead. If it solves A but not B, it counts
// as correct but the group stays open. When a later drawing solves B, A is skipped, both flags are
// true and OnSolvedAllNextObstacles fires.
void ZivivevIdadPlayerController::CheckLevelDrawnShapes() {
  bool isAnySolved = false, areAllSolved = true;
  if (const ObstaclePositionData* group = GetGroupAhead()) {
    LastZPositionIndex = static_cast<int>(group - CurrentLevelObstaclePositionDataList.data());
    for (const Ref<Enemy>& enemy : group->ObstacleList) {
      if (!enemy || enemy->IsSolved) continue;
      const bool isSolved = enemy->TrySolvingShapeID(_lastDrawnShapeID);
      isAnySolved |= isSolved;
      areAllSolved &= isSolved;
    }
  }
  // Cleared only after the loop, which still compares the stored id.
  SetLastDrawnShapeID("");
  OnCheckedStrokeOnLevelDidSolveSingle.Invoke(isAnySolved);
  (isAnySolved ? OnCheckedStrokeCorrect : OnCheckedStrokeIncorrect).Invoke();
  // areAllSolved is also true when there was nothing to try, so isAnySolved keeps an empty road
  // from counting as a solved group.
  if (isAnySolved && areAllSolved) OnSolvedAllNextObstacles.Invoke();
}

void ZivivevIdadPlayerController::OnSolvedAllNextObstaclesListener() {
  TimeSlowGameplayController::Instance->StopSlowdown();
  // This removes the bullets found in all scenes, whichever enemy fired them.
  for (const auto& bullet : FindAllInScenes<ZivivevIdadBullet>()) bullet->DestroyBullet();
}

void ZivivevIdadPlayerController::CheckForTimeSlow() {
  if (!CanCheckForTimeSlow) return;
  // The waiting time starts before the search, so a call that finds nobody to warn uses it up too.
  StartRoutine(CheckForTimeSlowCRT());
  const ObstaclePositionData* group = GetGroupAhead();
  if (!group) return;
  bool isAnyUnsolved = false;
  for (const Ref<Enemy>& enemy : group->ObstacleList) {
    if (!enemy || enemy->IsSolved) continue;
    enemy->PingUnsolved();
    isAnyUnsolved = true;
  }
  if (isAnyUnsolved)
    TimeSlowGameplayController::Instance->StartSlowdown(SlowdownExtraTimeAnimationCurve, SlowdownExtraTimeDuration,
                                                        false, SlowdownExtraTimeValueRange.x,
                                                        SlowdownExtraTimeValueRange.y);
}

Routine ZivivevIdadPlayerController::CheckForTimeSlowCRT() {
  CanCheckForTimeSlow = false;
  co_await Seconds(CheckForTimeSlowDelay);
  CanCheckForTimeSlow = true;
}

// ---------------------------------------------------------------------------------------------------------- the attack

void ZivivevIdadPlayerController::OnTriggerEnter(Collider& other) {
  const auto enemy = OwnerOf<Enemy>(other);
  // OnTriggerStay repeats this call, so an enemy solved while already inside the trigger is still
  // taken. The test of the main collider, with DisableCollider below, keeps it from being queued
  // again.
  if (!CanUpdate || !enemy || !enemy->IsSolved || !enemy->MainCollider->IsEnabled()) return;
  enemy->DisableCollider();
  _enemiesToHit.push_back(enemy);
  // The first enemy starts the routine and later ones join its queue. With a delay of 0.25
  // seconds, enemies reached at 0 and 0.1 seconds both fall at 0.25.
  if (!std::exchange(_isAttackCRTActive, true)) StartRoutine(AttackCRT());
  // During the countdown there is no new swing, but the enemy is queued already and falls all the
  // same.
  if (CanAttack) Swing();
}

// Starts the timers of one swing together: by default OnSlice comes after 0.05 seconds,
// OnEnemiesEliminate after 0.1 and the next swing is allowed after 0.25. The enemies themselves
// are eliminated by AttackCRT.
void ZivivevIdadPlayerController::Swing() {
  SimpleAnimationController->SetTrigger("Attack");
  StartRoutine(AttackCountdownCRT());
  StartRoutine(AttackEliminateEventCRT());
  StartRoutine(AttackSliceEventCRT());
  TimeSlowGameplayController::Instance->StartSlowdown();
}

Routine ZivivevIdadPlayerController::AttackCRT() {
  // A swing also starts a slow-down, so the choice of clock decides whether the delay stretches
  // with it.
  if (IsAttackDelayRealtime) {
    co_await SecondsOfPlay(AttackDelay);
  } else {
    co_await Seconds(AttackDelay);
  }
  // The player may have died during the wait, and then the rigidbody is gone and the transform has
  // to do.
  const Vector3 here = Rigidbody ? Rigidbody->GetPosition() : GetTransform().GetPosition();
  for (const Ref<Enemy>& enemy : std::exchange(_enemiesToHit, {}))
    if (enemy) enemy->Eliminate(here);
  _isAttackCRTActive = false;
}

Routine ZivivevIdadPlayerController::AttackCountdownCRT() {
  CanAttack = false;
  co_await Seconds(AttackCountdownDelay);
  CanAttack = true;
}

Routine ZivivevIdadPlayerController::AttackEliminateEventCRT() {
  co_await SecondsOfPlay(AttackEventEnemiesEliminateDelay);
  OnEnemiesEliminate.Invoke();
}

Routine ZivivevIdadPlayerController::AttackSliceEventCRT() {
  if (AttackSliceEventDelay > 0) co_await Seconds(AttackSliceEventDelay);
  OnSlice.Invoke();
}

// ---------------------------------------------------------------------------------------------------- death and revive

void ZivivevIdadPlayerController::Die(const Vector3& sourcePosition, const Vector3& sourceDirection) {
  Halt();
  GameplayManager::Instance->GameOver();
  Ragdoll->Die();
  ForceController->Hit(sourcePosition);
  // Halt has stopped the physics step that copied the hand's pose, so the weapon is hung on the
  // hand to fall with it.
  HandWeaponTargetTransform->SetParent(HandWeaponSourceTransform);

  const auto follower = FindInScenes<FollowTargetTransformController>();
  // The call to front() below needs at least one ragdoll body.
  if (!follower || Ragdoll->RagdollRigidbodies.empty()) return;
  if (ChangeCameraFollowToXZOnDie && follower->FollowMode != FollowTargetTransformController::FollowType::XZ) {
    // Registered before the write, while the follower still has its old mode.
    ThisLevel::Restore(follower, &FollowTargetTransformController::FollowMode);
    follower->FollowMode = FollowTargetTransformController::FollowType::XZ;
  }
  follower->SetTarget(&Ragdoll->RagdollRigidbodies.front()->GetTransform());
}

// Measures the gap both ways, unlike GetGroupAhead: with the player at 30 and groups at 28 and 35,
// the one at 28 wins although it lies behind. The first enemy that still exists stands for its
// group. The object's transform is used because the rigidbody goes at death.
const ZivivevIdadPlayerController::ObstaclePositionData* ZivivevIdadPlayerController::GetNearEnemy() const {
  const ObstaclePositionData* nearest = nullptr;
  float least = Infinity;
  for (const ObstaclePositionData& group : CurrentLevelObstaclePositionDataList) {
    const auto first = std::ranges::find_if(group.ObstacleList, [](const Ref<Enemy>& enemy) { return !!enemy; });
    if (first == group.ObstacleList.end()) continue;
    const float gap = std::abs((*first)->Transform->GetPosition().z - GetTransform().GetPosition().z);
    if (gap >= least) continue;
    least = gap;
    nearest = &group;
  }
  return nearest;
}

// Clears away the nearest group before play resumes, so that the player does not come back right
// beside it. CanUpdate is not touched here; Setup turns it on.
void ZivivevIdadPlayerController::ReBirth() {
  if (const ObstaclePositionData* group = GetNearEnemy())
    for (const Ref<Enemy>& enemy : group->ObstacleList)
      if (enemy) Destroy(&enemy->GetObject());
  ZivivevIdadLookUps::ChangeState<GameStateGameplay>("GS Gameplay");
}
