#pragma once

#include <vector>

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Play/FlyingDrop.h"

class RorudOvuzPlayerController;

// One tile of a column: one shot.
class RorudOvuzPickedUpTile : public FlyingDrop {
 public:
  engine::Ref<engine::Collider> Collider;  // off until it flies
  engine::Ref<engine::Material> NormalMaterial;
  engine::Ref<engine::Material> ChargedMaterial;
  engine::Ref<engine::Renderer> ChargedRenderer;
  float DelayTimeToDestroy = 2;  // seconds; 0: it stays until the level ends

  bool IsCharged() const { return _isCharged; }
  void SetCharged(bool value);
  void Drop(bool shouldDestroyImmediate);

 private:
  bool _isCharged = false;
  COMPONENT(RorudOvuzPickedUpTile, FlyingDrop)
};

// A column of tiles, on the shooter's back or at a charging area.
class RorudOvuzColumnBase : public engine::Component {
 public:
  int MaxStackItemCount;
  int InitialStackItemCount;        // added whenever it is enabled
  float TileHeightSpacing = 0.51f;  // metres
  engine::Ref<engine::Transform> StackItemRootTransform;
  engine::Ref<engine::SceneObject> StackItemTemplate;
  SceneEventVector3 OnStackGained;
  SceneEventVector3 OnStackLost;
  SceneEventVector3 OnMaxStacksReached;

  std::vector<engine::Ref<RorudOvuzPickedUpTile>> StackItemList;  // from the bottom

  engine::Vector3 GetBottomPositionForBoxAtIndex(int index) const;

 protected:
  RorudOvuzColumnBase(int most, int atFirst) : MaxStackItemCount(most), InitialStackItemCount(atFirst) {}

  int Limit(int count) const { return std::max(std::min(count, MaxStackItemCount), 0); }
  void BuildUpTo(int count);
  void Announce(int oldCount, int newCount, const engine::Vector3& position) const;
  COMPONENT(RorudOvuzColumnBase, engine::Component)
};

// The shooter's ammunition. New tiles go on top; shots and charges take from the bottom.
class RorudOvuzPlayerStackController : public RorudOvuzColumnBase {
 public:
  RorudOvuzPlayerStackController() : RorudOvuzColumnBase(15, 10) {}

  engine::Ref<RorudOvuzPlayerController> PlayerController;
  bool CanPickup = true;
  SceneEventVector3 OnItemCharged;
  engine::SceneEvent OnBulletsChangedEmpty;
  engine::SceneEvent OnBulletsChangedNonEmpty;
  SafeEvent<bool> OnIsChargingChanged;
  SafeEvent<int, int> OnCurrentStackItemCountChanged;  // old, new; also when they are the same
  SafeEvent<bool> OnHasChargedItemsChanged;

  int GetCurrentStackItemCount() const { return _currentStackItemCount; }
  bool IsCharging() const { return _isCharging; }
  void SetCharging(bool value);
  bool HasChargedItems() const { return _hasChargedItems; }
  bool CanCharge() const;
  bool IsBottomStackItemCharged() const { return !StackItemList.empty() && StackItemList.front()->IsCharged(); }

  // What is taken vanishes; with `overrideDropDestroy` and without its value, it flies off.
  void ChangeStackItemCount(int offset, bool overrideDropDestroy, bool overrideDropDestroyValue);
  void ChargeStackItemAmount(int amount);
  void DropAll() { ChangeStackItemCount(-_currentStackItemCount, true, false); }

  void OnEnabled() override;

 private:
  void SetHasChargedItems(bool value);
  void TakeDownTo(int count, bool shouldDestroyImmediate);

  int _currentStackItemCount = 0;
  bool _isCharging = false;
  bool _hasChargedItems = false;
  COMPONENT(RorudOvuzPlayerStackController, RorudOvuzColumnBase)
};

// Tiles on the floor.
class RorudOvuzPickupTile : public engine::Component {
 public:
  int AmmoCount = 1;
  engine::Ref<engine::Transform> MyTransform;
  SceneEventVector3 OnPickup;
  bool CanBeDestroyedIfNotPickedUp = false;  // it goes also when the stack takes no more pickups

  void OnReset() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  bool _didGetPickedUp = false;
  COMPONENT(RorudOvuzPickupTile, engine::Component)
};

// Raises events when the number of tiles crosses given values.
class RorudOvuzBulletThresholdController : public engine::Component {
 public:
  struct RorudOvuzBulletThresholdData {
    int Threshold = 3;
    engine::SceneEvent OnBecameBelowThreshold;
    engine::SceneEvent OnBecameAboveThreshold;  // or equal

    void Update(int oldCount, int newCount) const;
    RECORD(RorudOvuzBulletThresholdData)
  };

  engine::Ref<RorudOvuzPlayerStackController> Controller;
  std::vector<RorudOvuzBulletThresholdData> ThresholdList;

  void OnCurrentStackItemCountChanged(int oldCount, int newCount);

  void OnCreated() override;
  void OnEnabled() override { OnCurrentStackItemCountChanged(-1, Controller->GetCurrentStackItemCount()); }
  COMPONENT(RorudOvuzBulletThresholdController, engine::Component)
};

// A trigger that charges the tiles of whoever stands in it.
class RorudOvuzChargingArea : public RorudOvuzColumnBase {
 public:
  RorudOvuzChargingArea() : RorudOvuzColumnBase(20, 0) {}

  bool CanChargeSelf = false;          // each charge costs a tile of its own, and they grow back while it is free
  float TimeToRechargePerTile = 0.2f;  // seconds
  float PlayerChargingSpeedTilesPerSecond = 1;
  engine::Ref<engine::Transform> MyTransform;
  SceneEventVector3 OnStartCharging;
  SceneEventVector3 OnStopCharging;

  int CurrentStackItemCount = 0;
  float CurrentRechargeAccumulatedTime = 0;
  bool IsChargingPlayer = false;
  float CurrentPlayerChargingAccumulatedTime = 0;

  void StopCharging();
  void OnDie(engine::Vector3 position);
  void ChangeStackItemCount(int amount);

  void OnReset() override;
  void OnEnabled() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnFrame() override;

 private:
  void Charge();
  void Refill();

  engine::Ref<RorudOvuzPlayerStackController> _player;
  COMPONENT(RorudOvuzChargingArea, RorudOvuzColumnBase)
};
