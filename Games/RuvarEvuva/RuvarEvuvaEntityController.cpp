/*
 * Moves a rider by its rigid body and keeps a column of cubes under its figure. Setup must run
 * first, since it records the start and end of the track and hooks up the listeners through which
 * the cube count sets speed and materials. While driving, each physics step steers towards
 * CurrentX, wears cubes off and tests for the finish line; there an enemy halts, while the player
 * goes on to climb stairs that cost a cube each. Gains and losses meet in ChangeColumn, which
 * edits StackItemList, then publishes the new count. CurrentState decides which of these paths
 * runs, and Finished ends them.
 */
#include "Games/RuvarEvuva/RuvarEvuvaEntityController.h"

#include "Games/RuvarEvuva/RuvarEvuvaCubes.h"
#include "Games/RuvarEvuva/RuvarEvuvaStairs.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Progress.h"
#include "ZidFramework/Geometry/CustomLineRenderer.h"

using namespace engine;

DESCRIBE(RuvarEvuvaEntityController,
         FIELDS(IsPlayer, MainRigidbody, RootTransform, HumanoidTransform, FirstVisualSceneObjectRoot,
                InitialFollowTransform, PostFinishLineFollowTransform, BodyRenderer, StackItemMaterial,
                StackItemGradientMaterial, UseTrail, TrailTemplate, FloorTransformBehind, TrailYOffsetPerIndex),
         FIELDS(CurrentX, LimitX, XDeltaPositionFactor, HorizontalSpeed, CanBump, MinBumpStackItemCount,
                StackItemPercentageLossOnBump, BumpTimeout, BumpForceTime, BumpForceX, BumpCurve, InitialForwardSpeed,
                CurrentForwardSpeed, CurrentForwardSpeedFactor, IsSpeedGainPercentage, SpeedGainPerStackItem),
         FIELDS(StackItemRootTransform, StackItemBottomTransform, StackItemTemplate, InitialStackItemCount,
                StackItemMinCount, StackItemMaxCount, HeightPerStackItem, StairOffsetFromEndZ, StairLength,
                MinStairStackItemCount, EndGameMultiplier, LoseStackItemsOverTime, LoseStackItemsOnlyIfFirst,
                LoseStackItemsOverTimeMinCurrentStackItemCount, StackItemLossTime),
         FIELDS(RepositionDistance, CubeSpacingTimeOnLose, CubeSpacingCurveOnLose, CubeSpacingScale,
                UseStackBottomFalling, YTransform, StackBottomFallTime, OnSetup, OnDie, OnBump, OnCubePickup,
                OnStairEnter, OnCubesLost),
         OPERATIONS(MoveDeltaXLocal, CubePickupChangeStackItemCount, StopGameOver))

void RuvarEvuvaEntityController::Setup(float endPosition, int index) {
  EndZPosition = endPosition;
  StartZPosition = MainRigidbody->GetPosition().z;
  // The listener has to be in place before the first cubes are added, because that change is what
  // works out the starting speed and paints the column.
  OnCurrentStackItemCountChanged.AddListener({this, &Self::OnCountChanged});
  ChangeStackItemCount(InitialStackItemCount, false, false, true);
  OnCurrentStackItemLossTimeChanged.AddListener({this, &Self::OnLossTimeChanged});
  if (UseTrail) StartTrail(index);
  // The gradient material may still hold an earlier blend, and nothing sets it until the loss time
  // changes, so the player clears it here.
  if (IsPlayer) OnLossTimeChanged(0);
  OnSetup.Invoke(MainRigidbody->GetPosition());
}

void RuvarEvuvaEntityController::StartTrail(int index) {
  // Each index shifts the trail a little further: with -0.01 per index, the rider with index 2 has
  // its trail 0.02 lower.
  FloorTransformBehind->SetLocalPosition(FloorTransformBehind->GetLocalPosition() +
                                         Vector3::Up * (TrailYOffsetPerIndex * index));
  TrailInstance = Copy(TrailTemplate, Vector3::Zero, Quaternion::Identity);
  TrailInstance->FindInChildren<CustomLineRendererTrailController>()->TrackingTransform = FloorTransformBehind;
  TrailRenderer = TrailInstance->FindInChildren<Renderer>();
}

void RuvarEvuvaEntityController::OnDisabled() {
  // The trail is a separate copy that isn't created under the rider, so it has to be removed
  // explicitly.
  if (TrailInstance) Destroy(TrailInstance);
}

// ------------------------------------------------------------------------------------------------------------ the race

void RuvarEvuvaEntityController::MoveDeltaXLocal(float delta) {
  // Only the wish changes here; Drive moves the body. With a factor of 2, a delta of 0.5 shifts
  // CurrentX by 1, and never past LimitX.
  CurrentX = Clamp(CurrentX + XDeltaPositionFactor * delta, LimitX.x, LimitX.y);
}

void RuvarEvuvaEntityController::OnPhysicsStep() {
  if (IsDriving()) {
    Drive();
  } else if (CurrentState == StateType::FinishStairs) {
    Climb();
  }
}

void RuvarEvuvaEntityController::OnFrame() {
  if (!IsDriving() || !MainRigidbody) return;
  const Vector3 velocity = MainRigidbody->GetVelocity();
  // Sets the forward speed again between physics steps, in case a contact or a changed cube count
  // has altered it; the sideways and vertical parts stay as they are.
  MainRigidbody->SetVelocity({velocity.x, velocity.y, GetSpeed()});
}

void RuvarEvuvaEntityController::Drive() {
  const Vector3 position = MainRigidbody->GetPosition();
  // Where the body will be after this step, so that the finish is noticed in the step that would
  // reach the line and not one later.
  const float nextZ = position.z + GetSpeed() * Time::Step;
  // The speed that would reach the target in exactly one step, capped both ways. With a step of
  // 0.02 and a HorizontalSpeed of 10, the rider shifts at most 0.2 per step and doesn't overshoot
  // a nearer target.
  const float sideways = Clamp((TakeTargetX() - position.x) / Time::Step, -HorizontalSpeed, HorizontalSpeed);
  MainRigidbody->SetVelocity({sideways, 0, GetSpeed()});
  if (IsPlayer) UpdateProgress();
  WearOff();
  if (nextZ < EndZPosition) return;
  if (IsPlayer) return CrossFinishLine(nextZ);
  Halt(StateType::Finished);
  // An enemy that is done stays where it stopped, so its colliders go off to keep it out of the
  // way of riders still coming.
  for (const Ref<Collider>& collider : MainRigidbody->FindAllInChildren<Collider>()) collider->SetEnabled(false);
}

float RuvarEvuvaEntityController::TakeTargetX() {
  // Also keeps the division below from a BumpForceTime of zero, as a bump then leaves no time to
  // run.
  if (CurrentBumpForceTime <= 0) return CurrentX;
  // The curve is read from 1 down to 0 as the time runs out. The push shifts just the returned
  // target, not CurrentX, so the rider makes for its own line again once the bump is over.
  const float push = Time::Step * BumpForceX * BumpCurve.Evaluate(CurrentBumpForceTime / BumpForceTime);
  CurrentBumpForceTime -= Time::Step;
  return Clamp(CurrentX + push, LimitX.x, LimitX.y);
}

void RuvarEvuvaEntityController::UpdateProgress() {
  if (!ProgressController::Instance) return;
  ProgressController::Instance->SetProgress(InverseLerp(StartZPosition, EndZPosition, MainRigidbody->GetPosition().z));
}

void RuvarEvuvaEntityController::WearOff() {
  if (!LoseStackItemsOverTime || _currentStackItemCount < LoseStackItemsOverTimeMinCurrentStackItemCount) return;
  // Giving up the lead also resets the timer, in SetIsFirst, so a rider that regains it starts
  // with a full interval.
  if (LoseStackItemsOnlyIfFirst && !IsFirst) return;
  SetCurrentStackItemLossTime(_currentStackItemLossTime + Time::Step);
  if (_currentStackItemLossTime <= StackItemLossTime) return;
  // Carries the excess over, so that the pace holds whatever the step: with a loss time of 1, a
  // timer at 1.01 goes on from 0.01.
  SetCurrentStackItemLossTime(_currentStackItemLossTime - StackItemLossTime);
  // A melting rider's cube is destroyed on the spot; otherwise it is dropped.
  ChangeStackItemCount(-1, false, false, !IsMelting);
}

void RuvarEvuvaEntityController::SetIsFirst(bool value) {
  IsFirst = value;
  if (FirstVisualSceneObjectRoot) FirstVisualSceneObjectRoot->SetActive(value);
  if (!value) SetCurrentStackItemLossTime(0);
}

void RuvarEvuvaEntityController::SetCurrentStackItemLossTime(float value) {
  _currentStackItemLossTime = value;
  OnCurrentStackItemLossTimeChanged.Invoke(value);
}

void RuvarEvuvaEntityController::OnLossTimeChanged(float seconds) {
  // Blends by the share of the interval that has passed: 0.25 seconds of 1 gives 0.25. A loss time
  // of zero gives 0 instead of a division by zero.
  if (StackItemGradientMaterial)
    StackItemGradientMaterial->SetFloat(kColorLerp, StackItemLossTime > 0 ? seconds / StackItemLossTime : 0);
}

void RuvarEvuvaEntityController::OnCollisionBegin(const Collision& collision) {
  const auto other = OwnerOf<RuvarEvuvaEntityController>(collision);
  if (!other || other == this || !other->IsDriving() || !CanBump) return;
  const Vector3 otherPosition = other->MainRigidbody->GetPosition();
  const float lead = MainRigidbody->GetPosition().z - otherPosition.z;
  // The rider in front takes the bump and the one behind goes on unharmed. If the player is
  // exactly level with an enemy, the enemy takes it.
  if (lead < 0 || (lead == 0 && IsPlayer)) return;
  CanBump = false;
  ApplyBump(otherPosition);
}

void RuvarEvuvaEntityController::ApplyBump(const Vector3& otherPosition) {
  // Rounds the share down and never digs below MinBumpStackItemCount. With 0.3 and a minimum of 1,
  // 7 cubes lose 2, while 3 cubes lose none and are only pushed.
  const int loss = std::min(FloorToInt(StackItemPercentageLossOnBump * _currentStackItemCount),
                            _currentStackItemCount - MinBumpStackItemCount);
  if (loss > 0) ChangeStackItemCount(-loss, false, false, true);
  // Pushes away from the other rider. The field keeps the sign of the last bump, hence the
  // absolute value first.
  BumpForceX = std::abs(BumpForceX) * Sign(MainRigidbody->GetPosition().x - otherPosition.x);
  CurrentBumpForceTime = BumpForceTime;
  OnBump.Invoke(MainRigidbody->GetPosition());
  StartRoutine(BumpTimeoutCRT());
}

Routine RuvarEvuvaEntityController::BumpTimeoutCRT() {
  co_await Seconds(BumpTimeout);
  // Until this runs, OnCollisionBegin ignores further contacts, so one long scrape doesn't cost
  // cubes again and again.
  CanBump = true;
}

void RuvarEvuvaEntityController::Halt(StateType state) {
  CurrentState = state;
  MainRigidbody->SetVelocity(Vector3::Zero);
  // From here on physics no longer drives the body; Climb moves it step by step instead.
  MainRigidbody->IsKinematic = true;
}

void RuvarEvuvaEntityController::StopGameOver(bool shouldDie) {
  if (CurrentState == StateType::Finished) return;
  // A column still hanging after a wall must not come down once the rider has stopped. This also
  // makes sure that nothing waits for a distance that will no longer be covered.
  StopRoutines("RepositionCRT");
  Halt(StateType::Finished);
  if (!shouldDie) return;
  OnDie.Invoke(MainRigidbody->GetPosition());
  if (IsPlayer) GameplayManager::Instance->GameOver();
}

// ---------------------------------------------------------------------------------------------------------- the stairs

void RuvarEvuvaEntityController::CrossFinishLine(float nextZ) {
  if (const auto follower = FindInScenes<FollowTargetTransformController>()) {
    follower->FollowMode = FollowTargetTransformController::FollowType::YZ;
    follower->SetTarget(PostFinishLineFollowTransform);
  }
  if (ProgressController::Instance) ProgressController::Instance->SetProgress(1);
  Halt(StateType::FinishStairs);
  // Carries the part of the step beyond the line into the climb: a nextZ of 100.05 with the line
  // at 100 starts the count at 0.05.
  CurrentStairDistance = nextZ - EndZPosition;
  // With a gap before the stairs, Climb covers it and takes the first stair. Without one, the
  // first stair is at the line and has to be taken right here.
  if (StairOffsetFromEndZ > 0) return;
  if (_currentStackItemCount > MinStairStackItemCount)
    return TakeStair(MainRigidbody->GetPosition().y, EndZPosition + StackItemRootTransform->GetLocalPosition().z);
  LogError("Player - no cubes on stair enter");
  EndGameMultiplier = 1;
  CurrentState = StateType::Finished;
  GameplayManager::Instance->GameWon();
}

void RuvarEvuvaEntityController::Climb() {
  const float step = GetSpeed() * Time::Step;
  const Vector3 next = MainRigidbody->GetPosition() + Vector3::Forward * step;
  // The first stretch is the gap after the finish line; each later one is the length of a stair.
  const float toStair = CurrentStairHeightCount == 0 ? StairOffsetFromEndZ : StairLength;
  CurrentStairDistance += step;
  if (CurrentStairDistance < toStair) return MainRigidbody->MovePosition(next);

  CurrentStairDistance -= toStair;
  if (_currentStackItemCount <= MinStairStackItemCount) {
    // Steps back by the overshoot, so that the rider ends right at the edge it can't climb,
    // whatever the step length.
    MainRigidbody->MovePosition(next - Vector3::Forward * CurrentStairDistance);
    return EndClimb();
  }
  // Has to be worked out before TakeStair raises the count. With the line at 100, an offset of 10,
  // a length of 2 and the column's base at a local z of 0, the cubes land at 110, 112, 114 and so
  // on.
  const float dropZ = EndZPosition + StairOffsetFromEndZ + StackItemRootTransform->GetLocalPosition().z +
                      StairLength * CurrentStairHeightCount;
  TakeStair(StackItemBottomTransform->GetPosition().y, dropZ);
  const auto& stairs = RuvarEvuvaStairController::Instance;
  // Goes on while the count of stairs taken is within the list: with 3 stairs, the fourth one
  // taken ends the climb on top. Without a stair controller, the first one ends it.
  if (stairs && std::ssize(stairs->StairInstanceList) >= CurrentStairHeightCount)
    return MainRigidbody->MovePosition(next);
  MainRigidbody->SetPosition({next.x, next.y, dropZ + 0.5f});
  EndClimb();
}

void RuvarEvuvaEntityController::TakeStair(float y, float z) {
  // Must come before the cube is taken. Heights add this count to the index, so as the cubes move
  // down one index they stay at the same height, and the rider stands one cube higher for good.
  ++CurrentStairHeightCount;
  OnStairEnter.Invoke(MainRigidbody->GetPosition());
  ChangeStackItemCount(-1, Vector3(MainRigidbody->GetPosition().x, y, z), false, false);
}

void RuvarEvuvaEntityController::EndClimb() {
  // Further changes to the column are ignored from here on, and OnPhysicsStep does nothing more.
  CurrentState = StateType::Finished;
  if (const auto& stairs = RuvarEvuvaStairController::Instance)
    EndGameMultiplier = stairs->GetMultiplierForZPosition(MainRigidbody->GetPosition().z);
  GameplayManager::Instance->GameWon();
}

// ---------------------------------------------------------------------------------------------------------- the column

void RuvarEvuvaEntityController::ChangeStackItemCount(int offset, bool dropAsStack, bool isCubePickup, bool canDrop) {
  ChangeColumn(offset, std::nullopt, dropAsStack, isCubePickup, canDrop);
}

void RuvarEvuvaEntityController::ChangeStackItemCount(int offset, const Vector3& customDropPosition, bool dropAsStack,
                                                      bool isCubePickup) {
  ChangeColumn(offset, customDropPosition, dropAsStack, isCubePickup, true);
}

void RuvarEvuvaEntityController::ChangeColumn(int offset, const DropPlace& place, bool dropAsStack, bool isCubePickup,
                                              bool canDrop) {
  if (CurrentState == StateType::Finished) return;
  // The lower limit wins over the upper one and is never negative. With 4 cubes, an offset of -6
  // and a minimum of 1, the count becomes 1 and 3 are lost; a negative loss means cubes to add.
  const int count = std::max({0, StackItemMinCount, std::min(_currentStackItemCount + offset, StackItemMaxCount)});
  const int lost = _currentStackItemCount - count;
  if (dropAsStack && offset < 0 && lost >= 0) {  // also if it loses none: the routine ends the ghosting
    RemoveCubes(lost, place, true);
    // The remaining cubes aren't moved yet. This remembers how far they have to come down, and
    // RepositionCRT settles it.
    _stackBottomFallOffset += lost;
    StartRoutine(RepositionCRT());
  } else if (lost <= 0) {
    AddCubes(-lost);
  } else if (_stackBottomFallOffset > 0 && IsDriving()) {  // it hangs over a wall, and comes down behind that
    RemoveCubes(lost, place, canDrop);
    _stackBottomFallOffset += lost;
  } else {
    RemoveCubes(lost, place, canDrop);
    RefreshPositions();
    UpdateStackItemBottom();
    if (FallsDown()) FallBy(lost);
  }
  // Comes after the list has changed, because the listener paints whatever cube is then at the
  // bottom.
  SetCurrentStackItemCount(count);
  if (isCubePickup) OnCubePickup.Invoke(MainRigidbody->GetPosition());
  if (lost > 0) OnCubesLost.Invoke(MainRigidbody->GetPosition());
}

void RuvarEvuvaEntityController::AddCubes(int count) {
  for (int i = 0; i < count; ++i) {
    // New cubes go on top: the current size is the index of the next free place, and after the
    // loop that of the figure.
    StackItemList.push_back(Copy(StackItemTemplate, GetBottomPositionForItemAtIndex(std::ssize(StackItemList)),
                                 StackItemRootTransform->GetRotation(), StackItemRootTransform));
    StackItemList.back()->SetMaterial(StackItemMaterial);
  }
  HumanoidTransform->SetPosition(GetBottomPositionForItemAtIndex(std::ssize(StackItemList)));
  UpdateStackItemBottom();
}

void RuvarEvuvaEntityController::RemoveCubes(int count, const DropPlace& place, bool canDrop) {
  for (int i = 0; i < count && !StackItemList.empty(); ++i) {
    // The front of the list is the bottom of the column. This copy keeps hold of the cube after it
    // is erased.
    const Ref<RuvarEvuvaStackItem> cube = StackItemList.front();
    StackItemList.erase(StackItemList.begin());
    if (!cube) continue;
    if (canDrop) {
      cube->Drop(this, place.value_or(cube->MyTransform->GetPosition()));
    } else {
      cube->CustomDestroy();
    }
  }
}

void RuvarEvuvaEntityController::SetCurrentStackItemCount(int value) {
  _currentStackItemCount = value;
  OnCurrentStackItemCountChanged.Invoke(value);
}

void RuvarEvuvaEntityController::OnCountChanged(int count) {
  // The first cube brings no gain. From 5 with 0.05 per cube, 4 cubes give 5.75 as a share, or
  // 5.15 as metres per second.
  const float gain = SpeedGainPerStackItem * (count - 1);
  CurrentForwardSpeed = IsSpeedGainPercentage ? InitialForwardSpeed * (1 + gain) : InitialForwardSpeed + gain;
  for (const Ref<RuvarEvuvaStackItem>& cube : StackItemList) cube->SetMaterial(StackItemMaterial);
  // A last single cube keeps the plain material.
  if (StackItemList.size() > 1) StackItemList.front()->SetMaterial(StackItemGradientMaterial);
}

Vector3 RuvarEvuvaEntityController::GetBottomPositionForItemAtIndex(int index) const {
  // Spacing widens every gap, so it grows with height: at a cube height of 1, a spacing of 0.2 and
  // no stairs, index 2 is 2.4 above the base.
  const float height = (HeightPerStackItem + CurrentCubeSpacing) * (index + CurrentStairHeightCount);
  return StackItemRootTransform->GetPosition() + StackItemRootTransform->GetUp() * height;
}

void RuvarEvuvaEntityController::RefreshPositions() {
  int index = 0;
  for (const Ref<RuvarEvuvaStackItem>& cube : StackItemList)
    cube->MyTransform->SetPosition(GetBottomPositionForItemAtIndex(index++));
  // The index has now run past the last cube, which is the figure's place.
  HumanoidTransform->SetPosition(GetBottomPositionForItemAtIndex(index));
}

void RuvarEvuvaEntityController::UpdateStackItemBottom() {
  const Ref<Transform>& lowest = StackItemList.empty() ? HumanoidTransform : StackItemList.front()->MyTransform;
  StackItemBottomTransform->SetPosition(lowest->GetPosition());
}

// ----------------------------------------------------------------------------------------------- settling after a loss

void RuvarEvuvaEntityController::FallBy(int cubes) {
  // The cubes have already been set to their lower places, so the parent is raised to hide that
  // jump, and CubeOffsetCRT then lets it sink. A loss of 2 starts 2 up and slides down to 0.
  YTransform->SetLocalPosition(YTransform->GetLocalPosition() + Vector3::Up * cubes);
  StackBottomFallCurrentY += cubes;
  StartCubeOffset();
}

void RuvarEvuvaEntityController::StartCubeOffset() {
  StopRoutines("CubeOffsetCRT");
  StartRoutine(CubeOffsetCRT());
}

void RuvarEvuvaEntityController::StopCubeOffset() {
  StopRoutines("CubeOffsetCRT");
  // A stopped routine leaves its offset behind, so both the stored height and the transform are
  // cleared by hand.
  StackBottomFallCurrentY = 0;
  YTransform->SetLocalPosition(Vector3::Zero);
}

Routine RuvarEvuvaEntityController::CubeOffsetCRT() {
  co_await OverTime(StackBottomFallTime, [this](float t) {
    YTransform->SetLocalPosition({0, StackBottomFallCurrentY * (1 - t), 0});
  });
  // FallBy adds to this value, so a finished fall must not leave anything in it.
  StackBottomFallCurrentY = 0;
  YTransform->SetLocalPosition(Vector3::Zero);
}

void RuvarEvuvaEntityController::StartCubeSpacing() {
  // Closes the gaps of a run still under way, so that two routines don't set the spacing at once.
  StopCubeSpacing();
  StartRoutine(CubeSpacingCRT());
}

void RuvarEvuvaEntityController::StopCubeSpacing() {
  StopRoutines("CubeSpacingCRT");
  CurrentCubeSpacing = 0;
  RefreshPositions();
}

Routine RuvarEvuvaEntityController::CubeSpacingCRT() {
  co_await OverTime(CubeSpacingTimeOnLose, [this](float t) {
    CurrentCubeSpacing = CubeSpacingScale * CubeSpacingCurveOnLose.Evaluate(t);
    // The spacing shows only once the places are worked out anew.
    RefreshPositions();
  });
  CurrentCubeSpacing = 0;
}

void RuvarEvuvaEntityController::Ghost() {
  for (const Ref<Collider>& collider : FindAllInChildren<Collider>()) {
    // Triggers stay on, so the rider still senses them while it passes through solid things.
    // Colliders that were already off are left out, or RepositionCRT would switch them on; a
    // second call adds no duplicates for the same reason.
    if (collider->IsTrigger || !collider->IsEnabled()) continue;
    collider->SetEnabled(false);
    _colliders.push_back(collider);
  }
}

Routine RuvarEvuvaEntityController::RepositionCRT() {
  const float startZ = MainRigidbody->GetPosition().z;
  // Waits at least one frame, then until the body is RepositionDistance further along the track.
  do co_await NextFrame();
  while (MainRigidbody->GetPosition().z - startZ < RepositionDistance);
  // The cubes take their final places before the colliders come back, so that these don't switch
  // on at the old heights.
  RefreshPositions();
  UpdateStackItemBottom();
  for (const Ref<Collider>& collider : std::exchange(_colliders, {}))
    if (collider) collider->SetEnabled(true);
  // Takes the whole gap at once. If several losses overlap, the first routine to finish settles
  // them together and the later ones find 0.
  const int gap = std::exchange(_stackBottomFallOffset, 0);
  if (!FallsDown()) co_return;
  FallBy(gap);
  StartCubeSpacing();
}
