/*
 * Runs the shooter, the enemies and the bullets. On each physics step the steered shooter walks,
 * picks the closest enemy on screen, turns, and then either spends the bottom tile of the stack on
 * a bullet or raises a dry-shot event. An enemy waits until the owner of a stack enters one of its
 * triggers, then kills or chases him and broadcasts the target. A bullet flies straight ahead and
 * kills the living enemies it enters. The stack reports back to the shooter by events, which here
 * change the material of a renderer.
 */
#include "Games/RorudOvuz/RorudOvuzCharacters.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Scene/Time.h"
#include "Games/RorudOvuz/RorudOvuzTiles.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Play/Gait.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------------- shooter

DESCRIBE(RorudOvuzPlayerController,
         FIELDS(OnGunEmpty, OnBulletFiredNormalAtPosition, OnBulletFiredChargedAtPosition, OnFireGunEmpty,
                StackController, CanFireWhileCharging, UseChargedColoring, MaterialIndex, NormalMaterial,
                ChargedMaterial, NoBulletsMaterial, ChargedRenderer))

void RorudOvuzPlayerController::OnCreated() {
  // The body of an enemy stops here, so it can do without a StackController; the player's body
  // must have one.
  if (!IsPlayer) return;
  StackController->OnHasChargedItemsChanged.AddListener({this, &Self::OnHasChargedItemsChanged});
  StackController->OnBulletsChangedEmpty.AddListener({this, &Self::OnBulletsChangedEmpty});
  StackController->OnBulletsChangedNonEmpty.AddListener({this, &Self::OnBulletsChangedNonEmpty});
}

void RorudOvuzPlayerController::OnEnabled() {
  Super::OnEnabled();
  if (!IsPlayer) return;
  CurrentEmptyFireDelay = FireDelay;
  // The events report changes alone, so the first material is chosen here from the current count.
  // If the stack is filled later, OnBulletsChangedNonEmpty replaces the empty look.
  if (StackController->GetCurrentStackItemCount() < 1) {
    OnBulletsChangedEmpty();
  } else {
    OnHasChargedItemsChanged(false);
  }
}

void RorudOvuzPlayerController::OnHasChargedItemsChanged(bool value) { Wear(value ? ChargedMaterial : NormalMaterial); }

void RorudOvuzPlayerController::Wear(const Ref<Material>& material) {
  if (UseChargedColoring) ChargedRenderer->SetSharedMaterial(material, MaterialIndex);
}

void RorudOvuzPlayerController::Die() {
  if (StackController) StackController->DropAll();  // first: the stack of the dead doesn't change
  Super::Die();
  if (IsPlayer) GameplayManager::Instance->GameOver();
}

void RorudOvuzPlayerController::OnPlayerKiledEnoughEnemies() {
  // This refuses gains but still allows losses, so DropAll works after it and no later pickup
  // fills the stack again.
  StackController->CanPickup = false;
  StackController->DropAll();
  Super::OnPlayerKiledEnoughEnemies();
}

void RorudOvuzPlayerController::OnPhysicsStep() {
  if (!IsSteered()) return;
  // The choice comes before the shot, because UpdateFiring aims at the ClosestAgent set here.
  RefreshClosestAgent(Walk(Speed));
  UpdateFiring();
}

void RorudOvuzPlayerController::RefreshClosestAgent(const Vector3& moveDirection) {
  ClosestAgent = StickShooterRoster::Instance->FindClosestOnScreen(GetPosition());
  // With an empty stack the shooter looks where he walks, but ClosestAgent stays set for the dry
  // shots.
  const bool isAiming = ClosestAgent && !StackController->StackItemList.empty();
  Face(isAiming ? ClosestAgent->GetBody().GetPosition() - GetPosition() : moveDirection);
}

void RorudOvuzPlayerController::UpdateFiring() {
  // Neither delay runs down while this returns, so a shot that was half a delay away is still that
  // far when charging ends.
  if (!CanFireWhileCharging && StackController->IsCharging()) return;
  if (StackController->GetCurrentStackItemCount() > 0) {
    FireWhenReady();
  } else {
    ClickWhenReady();
  }
}

void RorudOvuzPlayerController::FireWhenReady() {
  const bool isReady = CountDown(CurrentFireDelay);
  // Keeps the dry-shot timer level with this one while there are tiles. The copy is taken before
  // FireDelay is added below, so the wait after the last bullet isn't passed on to the first dry
  // shot.
  CurrentEmptyFireDelay = CurrentFireDelay;
  if (!isReady || !ClosestAgent) return;
  const Vector3 target = ClosestAgent->GetBody().GetPosition();
  // A blocked shot returns before the delay and the tile are spent, so it is tried again on the
  // next step.
  if (!IsLineOfFireClear(GunTransform->GetPosition(), target)) return;
  CurrentFireDelay += FireDelay;
  // Read before the tile is taken: ChangeStackItemCount removes the bottom tile, and afterwards
  // this would tell of the one above it.
  const bool isCharged = StackController->IsBottomStackItemCharged();
  StackController->ChangeStackItemCount(-1, false, false);
  Fire(isCharged, target);
  if (StackController->GetCurrentStackItemCount() < 1) OnGunEmpty.Invoke(GunTransform->GetPosition());
}

void RorudOvuzPlayerController::ClickWhenReady() {
  // The delay runs down even without a target, and it is renewed only by a click.
  if (!CountDown(CurrentEmptyFireDelay) || !ClosestAgent) return;
  CurrentEmptyFireDelay += FireDelay;
  OnFireGunEmpty.Invoke(ClosestAgent->GetBody().GetPosition());
}

void RorudOvuzPlayerController::Fire(bool isCharged, const Vector3& targetPosition) {
  const Vector3 from = GunTransform->GetPosition();
  LaunchBullet(from, targetPosition)->Find<RorudOvuzBullet>()->SetCharged(isCharged);
  OnBulletFiredAtPosition.Invoke(from);
  (isCharged ? OnBulletFiredChargedAtPosition : OnBulletFiredNormalAtPosition).Invoke(from);
}

// --------------------------------------------------------------------------------------------------------------- enemy

DESCRIBE(RorudOvuzEnemyController,
         FIELDS(PlayerController, MyNavMeshAgent, MyRigidbody, RetargetPeriod, TargetDistance, AC,
                IdleAnimationStateSpeedThreshold, AnimationSpeedFactor, MaxAnimationSpeed))

void RorudOvuzEnemyController::Setup() {
  Super::Setup();
  // Without this the first OnLateFrame would measure from the vector's initial value and show a
  // false speed.
  _lastPosition = MyTransform->GetPosition();
  ShouldMoveNavmesh = true;
  StartRoutine(RetargetCRT());
}

// Follows a moving target by renewing the destination, four times a second at 0.25. The loop has
// no end of its own; the flag and Target are tested after the wait, as both may have changed
// meanwhile.
Routine RorudOvuzEnemyController::RetargetCRT() {
  while (true) {
    co_await Seconds(RetargetPeriod);
    if (ShouldMoveNavmesh && Target) MyNavMeshAgent->SetDestination(Target->GetPosition());
  }
}

void RorudOvuzEnemyController::Stop() {
  if (!CanUpdate) return;
  Super::Stop();
  // Keeps RetargetCRT from giving a stopped enemy a new destination. Target itself stays set, so
  // FindKiller can still return it.
  ShouldMoveNavmesh = false;
  Halt();
}

void RorudOvuzEnemyController::Halt() {
  if (AC) AC->Idle();
  MyNavMeshAgent->IsStopped = true;
  MyNavMeshAgent->SetVelocity({});
}

void RorudOvuzEnemyController::ReceiveTarget(Ref<Transform> targetTransform) {
  if (CanUpdate) Super::ReceiveTarget(targetTransform);
}

void RorudOvuzEnemyController::TakeTarget(const Ref<Transform>& target) {
  Target = target;
  // Undoes Halt; an enemy whose target once escaped would otherwise get a destination and stay
  // where it is.
  MyNavMeshAgent->IsStopped = false;
  MyNavMeshAgent->SetDestination(target->GetPosition());
}

Ref<Transform> RorudOvuzEnemyController::FindKiller() const {
  if (Target) return Target;
  // A bullet can reach an enemy that has no target. The search goes for the stack, because enemies
  // have a RorudOvuzPlayerController of their own.
  const auto stack = FindInScenes<RorudOvuzPlayerStackController>();
  return stack ? stack->PlayerController->RootTransform : nullptr;
}

bool RorudOvuzEnemyController::IsTouching(const StickShooterBody& other) const {
  // At the default of 2, a distance of 1.9 is a touch and exactly 2 is not.
  return Flat(other.GetPosition() - PlayerController->GetPosition()).Length() < TargetDistance;
}

void RorudOvuzEnemyController::OnTriggerEnter(Collider& other) {
  const auto stack = OwnerOf<RorudOvuzPlayerStackController>(other);
  if (!CanUpdate || !stack) return;
  // The distance decides between killing and chasing, not which of the triggers was entered.
  if (IsTouching(*stack->PlayerController)) return stack->PlayerController->Die();
  TakeTarget(stack->PlayerController->RootTransform);
  LastBroadcastReceiveTime = Time::Now;
  BroadcastTarget(Target);
}

void RorudOvuzEnemyController::OnTriggerExit(Collider& other) {
  const auto stack = OwnerOf<RorudOvuzPlayerStackController>(other);
  // An exit counts as an escape only during gameplay and at TargetDistance or more. Target is then
  // cleared, so RetargetCRT has nothing to follow until the next one is taken.
  if (!CanUpdate || !stack || !GameplayManager::Instance->IsInGameplay() || IsTouching(*stack->PlayerController))
    return;
  Target = nullptr;
  Halt();
}

void RorudOvuzEnemyController::OnLateFrame() {
  if (!CanUpdate) return;
  const Vector3 position = MyTransform->GetPosition();
  // The speed comes from the way really covered, so a blocked enemy doesn't walk on the spot. The
  // exchange hands over the old position and stores the new one. At a factor of 0.25, 4 metres per
  // second give 1, and 20 give 5, which is cut to 3.
  const float speed = SpeedInThisFrame(std::exchange(_lastPosition, position), position) * AnimationSpeedFactor;
  if (AC) ShowGait(*AC, Clamp(speed, 0, MaxAnimationSpeed), IdleAnimationStateSpeedThreshold);
}

// -------------------------------------------------------------------------------------------------------------- bullet

DESCRIBE(RorudOvuzBullet,
         FIELDS(MyRigidbody, MyTransform, Speed, DestroyOnCollision, DestroyCollisionLayerMask, NormalMaterial,
                ChargedMaterial, ChargedRenderer, OnCharged, ScalingTransform, ScaleRange, ScaleCurve, MaxScaleTime),
         OPERATIONS(Setup))

void RorudOvuzBullet::OnReset() {
  FillOwn(*this, MyRigidbody);
  FillOwn(*this, MyTransform);
}

void RorudOvuzBullet::SetCharged(bool value) {
  _isCharged = value;
  ChargedRenderer->SetSharedMaterial(value ? ChargedMaterial : NormalMaterial);
  if (value) OnCharged.Invoke(MyTransform->GetPosition());
}

void RorudOvuzBullet::VisibleChanged(bool value) {
  if (!value) Destroy(&GetObject());
}

void RorudOvuzBullet::OnPhysicsStep() {
  MyRigidbody->MovePosition(MyRigidbody->GetPosition() + MyTransform->GetForward() * Speed * Time::Step);
  // An uncharged bullet has already moved and is done here. The time test also keeps a
  // MaxScaleTime of 0 from reaching the division below.
  if (!_isCharged || CurrentScaleTime >= MaxScaleTime) return;
  CurrentScaleTime = std::min(CurrentScaleTime + Time::Step, MaxScaleTime);
  // With a range of 1 to 2, a curve value of 0.5 gives a size of 1.5.
  const float size = Lerp(ScaleRange.x, ScaleRange.y, ScaleCurve.Evaluate(CurrentScaleTime / MaxScaleTime));
  ScalingTransform->SetLocalScale({size, size, size});
}

void RorudOvuzBullet::OnTriggerEnter(Collider& other) {
  if (OwnerOf<RorudOvuzObstacle>(other)) return Destroy(&GetObject());
  if (other.GetObject().Tag != "Enemy") return;
  // The test for life keeps an enemy with several colliders from being killed twice.
  if (const auto enemy = OwnerOf<RorudOvuzEnemyController>(other); enemy && enemy->GetBody().IsAlive()) enemy->Die();
}

DESCRIBE(RorudOvuzObstacle)
