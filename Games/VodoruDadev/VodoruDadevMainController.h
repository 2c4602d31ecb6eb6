#pragma once

#include "Engine/Scene/SceneEvent.h"
#include "Games/VodoruDadev/VodoruDadevLevel.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SceneEvents.h"

// A puzzle of canal locks: the player moves water from pool to pool, and a boat sails on wherever two stand level. The
// level is won when every boat has left its last pool, which it does at the height of the sea.
class VodoruDadevMainController : public GameplayBehaviourBaseUpdateable {
 public:
  struct PlayerBoatState {
    bool IsActive = true;  // still in the canal
    engine::Ref<engine::Transform> Instance;
    int IndexDelta = 1;
    int CurrentPillarIndex = 0;
    LevelDataSerializable_VodoruDadev::Boat Boat;
    engine::Tween CurrentTween;  // while it sails or leaves
  };

  float PlayerMoveDelay = 0.3f;  // seconds after a change of water
  float PlayerMoveTime = 0.3f;   // seconds a pool
  engine::Ref<VodoruDadevLevelController> LevelController;
  std::vector<PlayerBoatState> PlayerInstances;
  engine::SceneEvent OnWaterShifted;  // for a sound
  SceneEventFloat OnBoatLeft;         // with the share of the boats that are gone

  void Setup() override;
  void CustomUpdate() override;
  void Unsetup(bool isQuittingGameplay) override;
  void WaterLevelChangedListener();
  void MovePlayerIfNeeded(bool delayMovement);
  void PlayerMoveCompleted(int boatIndex);
  void CheckWin(int boatIndex, float delay);

 private:
  void Launch(const LevelDataSerializable_VodoruDadev::Boat& boat);
  bool CanEnter(const PlayerBoatState& boat, int pool) const;
  void Sail(int boatIndex, float delay);
  void Leave(int boatIndex);
  COMPONENT(VodoruDadevMainController, GameplayBehaviourBaseUpdateable)
};
