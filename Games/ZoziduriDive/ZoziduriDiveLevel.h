/*
 * Declares a level as a tree: the level holds rooms, and a room holds reactions. Rooms announce
 * what happens through events that carry the room itself, so one listener can serve several rooms.
 * The lists are fields filled by CacheData, and the getters merely read them.
 */
#pragma once

#include "Games/ZoziduriDive/ZoziduriDiveTraps.h"
#include "ZidFramework/Components/Health.h"

// One room with its reactions.
class ZoziduriDiveLevelRoomController : public engine::Component {
 public:
  engine::SceneEvent OnActivated;
  SafeEvent<ZoziduriDiveLevelRoomController&> OnRoomActivated;
  SafeEvent<bool> OnThreatActiveChanged;
  SafeEvent<ZoziduriDiveLevelRoomController&, int> OnReactionDeactivate;  // with the reaction's index

  int GetReactionCount() const { return static_cast<int>(_reactionControllerList.size()); }
  // A bad index throws here, while the level's GetRoomAtIndex answers it with null.
  engine::Ref<ZoziduriDiveReactionController> GetReactionAtIndex(int index) const {
    return _reactionControllerList.at(index);
  }
  // This is the room's own list and no copy, so CacheData changes it under whoever holds the
  // reference.
  const std::vector<engine::Ref<ZoziduriDiveReactionController>>& GetReactions() const {
    return _reactionControllerList;
  }
  bool IsActivated() const { return _isActivated; }
  bool IsThreatActive() const { return _isThreatActive; }
  void SetThreatActive(bool value);
  void CheckTime(float time);  // activates it, once its time has passed
  void CacheData();

  void OnCreated() override;

 private:
  std::vector<engine::Ref<ZoziduriDiveReactionController>> _reactionControllerList;
  float _timeToActivateHumanoid = 2;  // seconds
  // Nothing in the class sets this back to false, so a room activates once.
  bool _isActivated = false;
  bool _isThreatActive = false;
  COMPONENT(ZoziduriDiveLevelRoomController, engine::Component)
};

// The root of a level. It is won when every enemy has been hurt.
class ZoziduriDiveLevelController : public engine::Component {
 public:
  int GetReactionCountLimit() const { return _reactionCountLimit; }
  int GetRoomCount() const { return static_cast<int>(_roomControllerList.size()); }
  engine::Ref<ZoziduriDiveLevelRoomController> GetRoomAtIndex(int index) const;  // none past the ends
  void CacheData();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnEnemyDamaged();

  // The level only hands this number out; it does not count reactions itself.
  int _reactionCountLimit = 3;
  std::vector<engine::Ref<ZoziduriDiveLevelRoomController>> _roomControllerList;
  std::vector<engine::Ref<SlowMoRescueHumanoidController>> _entityList;
  COMPONENT(ZoziduriDiveLevelController, engine::Component)
};
