/*
 * Decides when a room wakes up and when the level is won. CacheData runs from the level down
 * through its rooms to their reactions and fills the lists that the other methods rely on, so it
 * has to come before they are created and enabled. From then on rooms pass their reactions' events
 * upwards, and the level listens to its enemies.
 */
#include "Games/ZoziduriDive/ZoziduriDiveLevel.h"

#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(ZoziduriDiveLevelRoomController,
         FIELDS(_reactionControllerList, _timeToActivateHumanoid, _isActivated, _isThreatActive, OnActivated),
         OPERATIONS(SetThreatActive, CheckTime, CacheData))

void ZoziduriDiveLevelRoomController::OnCreated() {
  // Each listener keeps its own copy of i, so the list must hold its order from here on.
  for (int i = 0; i < GetReactionCount(); ++i)
    GetReactionAtIndex(i)->OnDeactivate.AddListener({this, [this, i] { OnReactionDeactivate.Invoke(*this, i); }});
}

void ZoziduriDiveLevelRoomController::SetThreatActive(bool value) {
  _isThreatActive = value;
  OnThreatActiveChanged.Invoke(value);
}

void ZoziduriDiveLevelRoomController::CheckTime(float time) {
  // The time must be exceeded: with a limit of 2, a time of 2 does nothing and 2.1 activates the
  // room.
  if (_isActivated || time <= _timeToActivateHumanoid) return;
  // Set before the events, so a listener that calls CheckTime again can't activate the room twice.
  _isActivated = true;
  OnActivated.Invoke();
  OnRoomActivated.Invoke(*this);
}

void ZoziduriDiveLevelRoomController::CacheData() {
  _reactionControllerList = FindAllInChildren<ZoziduriDiveReactionController>();
  for (const auto& reaction : _reactionControllerList) reaction->CacheData();
}

DESCRIBE(ZoziduriDiveLevelController, FIELDS(_reactionCountLimit, _roomControllerList, _entityList),
         OPERATIONS(CacheData))

Ref<ZoziduriDiveLevelRoomController> ZoziduriDiveLevelController::GetRoomAtIndex(int index) const {
  return index >= 0 && index < GetRoomCount() ? _roomControllerList[index] : nullptr;
}

void ZoziduriDiveLevelController::CacheData() {
  _roomControllerList = FindAllInChildren<ZoziduriDiveLevelRoomController>();
  for (const auto& room : _roomControllerList) room->CacheData();
  _entityList = FindAllInChildren<SlowMoRescueHumanoidController>();
}

void ZoziduriDiveLevelController::OnEnabled() {
  if (_entityList.empty()) LogError("The level ", GetObject().Name, " has no enemies, and can't be won");
  for (const auto& enemy : _entityList) enemy->OnDamaged.AddListener({this, &Self::OnEnemyDamaged});
}

void ZoziduriDiveLevelController::OnDisabled() {
  for (const auto& enemy : _entityList)
    if (enemy) enemy->OnDamaged.RemoveListener({this, &Self::OnEnemyDamaged});
}

void ZoziduriDiveLevelController::OnEnemyDamaged() {
  // A destroyed enemy counts as hurt: with two damaged and one gone, a level of three is won.
  if (std::ranges::all_of(_entityList, [](const auto& enemy) { return !enemy || enemy->IsDamaged(); }))
    GameplayManager::Instance->GameWon();
}
