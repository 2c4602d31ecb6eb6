#pragma once

#include "Games/ZeveZuv/ZeveZuvDolphin.h"
#include "ZidFramework/Components/Spawners.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

// A surfer is pulled over the sea by a kite, with a dolphin beside the board. The player steers the kite and the surfer
// follows it: to coins, over ramps, and past what would end the ride before the finish line.
//
// In the behaviour list it stands after the level controller, and before those of the kite and the dolphin.
class ZeveZuvMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<engine::Transform> PlayerSpawnPointTransform;
  engine::Ref<FollowTargetTransformController> FollowTargetController;
  engine::Ref<ZeveZuvKiteController> KiteController;
  engine::Ref<GenericStraightRunnerLevelController> LevelController;
  engine::Ref<::PositionBasedSpawnerBehaviour> PositionBasedSpawnerBehaviour;  // of the scenery
  engine::Ref<ZeveZuvDolphinController> DolphinController;                     // may be none
  engine::SceneEvent OnSetup;                                                  // a frame after each Setup

  engine::Ref<engine::SceneObject> PlayerInstance;
  engine::Ref<ZeveZuvPlayerController> PlayerController;

  void Setup() override;
  void Stop() override { PlayerController->CanMove = false; }
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  engine::Routine AnnounceSetupCRT();
  COMPONENT(ZeveZuvMainController, GameplayBehaviourBase)
};
