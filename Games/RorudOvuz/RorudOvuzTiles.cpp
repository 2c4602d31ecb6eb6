/*
 * Keeps columns of tiles: the shooter's ammunition and the store of a charging area. Each column
 * has a count and a list of tile objects; a change limits the count, then makes or removes tiles
 * until the list matches it, with events to announce the result. Pickups add to the top of the
 * shooter's stack, shots take from its bottom, and time spent in a charging area charges tiles
 * from the bottom up. Charged tiles therefore lie together at the bottom, and the bottom tile
 * alone tells what the next shot will be.
 */
#include "Games/RorudOvuz/RorudOvuzTiles.h"

#include <utility>

#include "Engine/Math/Random.h"
#include "Games/RorudOvuz/RorudOvuzCharacters.h"
#include "ZidFramework/Components/Movers.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RorudOvuzPickedUpTile, FIELDS(Collider, NormalMaterial, ChargedMaterial, ChargedRenderer, DelayTimeToDestroy),
         OPERATIONS(SetCharged, Drop))

void RorudOvuzPickedUpTile::SetCharged(bool value) {
  _isCharged = value;
  ChargedRenderer->SetSharedMaterial(value ? ChargedMaterial : NormalMaterial);
}

void RorudOvuzPickedUpTile::Drop(bool shouldDestroyImmediate) {
  if (shouldDestroyImmediate) return Destroy(&GetObject());
  // From here on the tile is thrown: its collider was off in the column and has to be on for the
  // flight. The body is configured before Fling sets it moving.
  Collider->SetEnabled(true);
  Rigidbody& body = *ThrowOff(&GetTransform());
  body.Interpolation = Interpolation::Interpolate;
  body.Detection = CollisionDetection::Continuous;
  Fling(body);
  if (DelayTimeToDestroy > 0) Destroy(&GetObject(), DelayTimeToDestroy);
}

// -------------------------------------------------------------------------------------------------------------- column

DESCRIBE(RorudOvuzColumnBase,
         FIELDS(MaxStackItemCount, InitialStackItemCount, TileHeightSpacing, StackItemRootTransform, StackItemTemplate,
                OnStackGained, OnStackLost, OnMaxStacksReached))

Vector3 RorudOvuzColumnBase::GetBottomPositionForBoxAtIndex(int index) const {
  // With the default spacing, index 0 lies at the root and index 3 lies 1.53 metres above it.
  return StackItemRootTransform->GetPosition() + Vector3::Up * TileHeightSpacing * static_cast<float>(index);
}

// Only adds: when the list already has `count` tiles or more, nothing happens. A new tile goes to
// the end of the list, which is the top.
void RorudOvuzColumnBase::BuildUpTo(int count) {
  for (int i = static_cast<int>(StackItemList.size()); i < count; ++i)
    StackItemList.push_back(Copy(StackItemTemplate, GetBottomPositionForBoxAtIndex(i),
                                 StackItemRootTransform->GetRotation(), StackItemRootTransform)
                                ->Find<RorudOvuzPickedUpTile>());
}

void RorudOvuzColumnBase::Announce(int oldCount, int newCount, const Vector3& position) const {
  if (newCount != oldCount) (newCount > oldCount ? OnStackGained : OnStackLost).Invoke(position);
  // Raised also when the count was at the maximum before, as when a full stack is offered more.
  if (newCount == MaxStackItemCount) OnMaxStacksReached.Invoke(position);
}

// --------------------------------------------------------------------------------------------------------------- stack

DESCRIBE(RorudOvuzPlayerStackController,
         FIELDS(PlayerController, CanPickup, OnItemCharged, OnBulletsChangedEmpty, OnBulletsChangedNonEmpty),
         OPERATIONS(ChargeStackItemAmount, DropAll))

void RorudOvuzPlayerStackController::OnEnabled() {
  if (InitialStackItemCount > 0) ChangeStackItemCount(InitialStackItemCount, false, false);
}

bool RorudOvuzPlayerStackController::CanCharge() const { return PlayerController->IsAlive(); }

void RorudOvuzPlayerStackController::SetCharging(bool value) {
  // The exchange stores the value and returns the old one, so the event comes only on a real
  // change.
  if (std::exchange(_isCharging, value) != value) OnIsChargingChanged.Invoke(value);
}

void RorudOvuzPlayerStackController::SetHasChargedItems(bool value) {
  if (std::exchange(_hasChargedItems, value) != value) OnHasChargedItemsChanged.Invoke(value);
}

void RorudOvuzPlayerStackController::ChangeStackItemCount(int offset, bool overrideDropDestroy,
                                                          bool overrideDropDestroyValue) {
  if ((offset > 0 && !CanPickup) || !PlayerController->IsAlive()) return;
  // The result is limited, so 14 tiles and an offset of 3 give 15 of 15, and the rest is lost.
  const int old = _currentStackItemCount, count = Limit(old + offset);
  // Set before the events, so a listener that asks for the count gets the new one. StackItemList
  // still holds the old tiles until TakeDownTo or BuildUpTo has run.
  _currentStackItemCount = count;
  OnCurrentStackItemCountChanged.Invoke(old, count);
  if ((old > 0) != (count > 0)) (count > 0 ? OnBulletsChangedNonEmpty : OnBulletsChangedEmpty).Invoke();
  if (count < old) {
    // A shot passes false, false and its tile vanishes; DropAll passes true, false and the tiles
    // fly off; true, true makes them vanish too.
    TakeDownTo(count, !overrideDropDestroy || overrideDropDestroyValue);
  } else {
    BuildUpTo(count);
  }
  Announce(old, count, PlayerController->GetPosition());
  // Comes last because it looks at the bottom tile, which may be another one now.
  SetHasChargedItems(IsBottomStackItemCharged());
}

// Takes tiles from the bottom, then moves the others down to their new places: of 5 tiles cut to
// 3, the old third one ends up at index 0.
void RorudOvuzPlayerStackController::TakeDownTo(int count, bool shouldDestroyImmediate) {
  while (std::ssize(StackItemList) > count) {
    StackItemList.front()->Drop(shouldDestroyImmediate);
    StackItemList.erase(StackItemList.begin());
  }
  int index = 0;
  for (const auto& tile : StackItemList) tile->GetTransform().SetPosition(GetBottomPositionForBoxAtIndex(index++));
}

void RorudOvuzPlayerStackController::ChargeStackItemAmount(int amount) {
  int charged = 0;
  for (const auto& tile : StackItemList) {
    // Charged tiles are passed over and don't count: with the lowest 2 of 5 charged, an amount of
    // 2 charges the third and fourth.
    if (charged >= amount || tile->IsCharged()) continue;
    tile->SetCharged(true);
    ++charged;
  }
  // With no tile left to charge there is no event.
  if (charged == 0) return;
  SetHasChargedItems(true);
  OnItemCharged.Invoke(PlayerController->GetPosition());
}

DESCRIBE(RorudOvuzPickupTile, FIELDS(AmmoCount, MyTransform, OnPickup, CanBeDestroyedIfNotPickedUp))

void RorudOvuzPickupTile::OnReset() { FillOwn(*this, MyTransform); }

void RorudOvuzPickupTile::OnTriggerEnter(Collider& other) {
  const auto stack = OwnerOf<RorudOvuzPlayerStackController>(other);
  if (_didGetPickedUp || !stack) return;
  stack->ChangeStackItemCount(AmmoCount, false, false);
  // The stack has refused the tiles in this case, so the pickup stays on the floor unless it may
  // go anyway. A full stack doesn't count as a refusal: the pickup is used up.
  if (!stack->CanPickup && !CanBeDestroyedIfNotPickedUp) return;
  OnPickup.Invoke(MyTransform->GetPosition());
  // Keeps another contact from giving the same tiles again before the object is gone.
  _didGetPickedUp = true;
  Destroy(&GetObject());
}

DESCRIBE(RorudOvuzBulletThresholdController::RorudOvuzBulletThresholdData,
         FIELDS(Threshold, OnBecameBelowThreshold, OnBecameAboveThreshold))

void RorudOvuzBulletThresholdController::RorudOvuzBulletThresholdData::Update(int oldCount, int newCount) const {
  // Only a crossing raises an event. With a threshold of 3, going from 3 to 2 is below and from 2
  // to 3 above, while 4 to 3 raises nothing.
  if ((oldCount < Threshold) != (newCount < Threshold))
    (newCount < Threshold ? OnBecameBelowThreshold : OnBecameAboveThreshold).Invoke();
}

DESCRIBE(RorudOvuzBulletThresholdController, FIELDS(Controller, ThresholdList))

void RorudOvuzBulletThresholdController::OnCreated() {
  Controller->OnCurrentStackItemCountChanged.AddListener({this, &Self::OnCurrentStackItemCountChanged});
}

void RorudOvuzBulletThresholdController::OnCurrentStackItemCountChanged(int oldCount, int newCount) {
  for (const auto& threshold : ThresholdList) threshold.Update(oldCount, newCount);
}

// ------------------------------------------------------------------------------------------------------- charging area

DESCRIBE(RorudOvuzChargingArea,
         FIELDS(CanChargeSelf, TimeToRechargePerTile, PlayerChargingSpeedTilesPerSecond, MyTransform, OnStartCharging,
                OnStopCharging),
         OPERATIONS(StopCharging, ChangeStackItemCount))

void RorudOvuzChargingArea::OnReset() { FillOwn(*this, MyTransform); }

void RorudOvuzChargingArea::OnEnabled() {
  if (InitialStackItemCount > 0) ChangeStackItemCount(InitialStackItemCount);
}

void RorudOvuzChargingArea::OnTriggerEnter(Collider& other) {
  // One shooter at a time: while he is held, further contacts neither start again nor add a second
  // listener.
  if (_player) return;
  _player = OwnerOf<RorudOvuzPlayerStackController>(other);
  if (!_player) return;
  OnStartCharging.Invoke(MyTransform->GetPosition());
  IsChargingPlayer = true;
  _player->SetCharging(true);
  _player->PlayerController->OnDie.AddListener({this, &Self::OnDie});
}

void RorudOvuzChargingArea::OnTriggerExit(Collider& other) {
  if (!_player || !OwnerOf<RorudOvuzPlayerStackController>(other)) return;
  StopCharging();
  _player->SetCharging(false);
  // The listener is removed through _player, so _player is cleared after it.
  _player->PlayerController->OnDie.RemoveListener({this, &Self::OnDie});
  _player = nullptr;
}

void RorudOvuzChargingArea::StopCharging() {
  OnStopCharging.Invoke(MyTransform->GetPosition());
  // The part of a tile gathered so far is lost, and the next visit starts from 0.
  CurrentPlayerChargingAccumulatedTime = 0;
  IsChargingPlayer = false;
}

void RorudOvuzChargingArea::OnDie(Vector3) {
  // With _player cleared, the exit of the dead body is ignored by OnTriggerExit, and OnFrame goes
  // on to Refill.
  _player = nullptr;
  IsChargingPlayer = false;
}

void RorudOvuzChargingArea::OnFrame() {
  if (!IsChargingPlayer) return Refill();
  if (_player) {
    Charge();
  } else {
    // The flag is still on but there is no player behind it; StopCharging turns it off, so this
    // runs once.
    StopCharging();
  }
}

void RorudOvuzChargingArea::Charge() {
  // Returns before any time is added, so waiting at an empty area earns nothing.
  if (!_player->CanCharge() || (CanChargeSelf && CurrentStackItemCount < 1)) return;
  CurrentPlayerChargingAccumulatedTime += PlayerChargingSpeedTilesPerSecond * Time::Step;
  const int due = FloorToInt(CurrentPlayerChargingAccumulatedTime);
  if (due < 1) return;
  // Only whole tiles are paid out and the fraction is kept: 1.3 charges 1 tile and leaves 0.3.
  CurrentPlayerChargingAccumulatedTime -= static_cast<float>(due);
  _player->ChargeStackItemAmount(due);
  if (CanChargeSelf) ChangeStackItemCount(-1);
}

void RorudOvuzChargingArea::Refill() {
  if (!CanChargeSelf || CurrentStackItemCount >= MaxStackItemCount) return;
  CurrentRechargeAccumulatedTime += Time::Step;
  if (CurrentRechargeAccumulatedTime < TimeToRechargePerTile) return;
  // Subtracting instead of setting 0 keeps the rate even: at 0.2 per tile, 0.21 gives one tile and
  // leaves 0.01.
  CurrentRechargeAccumulatedTime -= TimeToRechargePerTile;
  ChangeStackItemCount(1);
}

void RorudOvuzChargingArea::ChangeStackItemCount(int amount) {
  const int old = std::exchange(CurrentStackItemCount, Limit(CurrentStackItemCount + amount));
  // Unlike the shooter's stack, this column shrinks from the top, so the remaining tiles needn't
  // move. After a loss BuildUpTo finds nothing to add.
  for (; std::ssize(StackItemList) > CurrentStackItemCount; StackItemList.pop_back()) StackItemList.back()->Drop(true);
  BuildUpTo(CurrentStackItemCount);
  Announce(old, CurrentStackItemCount, MyTransform->GetPosition());
}
