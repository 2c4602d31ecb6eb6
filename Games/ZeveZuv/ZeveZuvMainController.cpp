/*
 * Spawns a level's rider and introduces it to the objects that depend on it: the follower, the
 * kite controller, the scenery spawner and the dolphin. The rider gets the kite controller and the
 * finish line's z in return, and a frame later OnSetup fires.
 */
#include "Games/ZeveZuv/ZeveZuvMainController.h"

#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ZeveZuvMainController,
         FIELDS(PlayerTemplate, PlayerSpawnPointTransform, FollowTargetController, KiteController, LevelController,
                PositionBasedSpawnerBehaviour, DolphinController, OnSetup))

void ZeveZuvMainController::Setup() {
  PlayerInstance = ThisLevel::Spawn(PlayerTemplate, PlayerSpawnPointTransform->GetPosition(), Quaternion::Identity);
  PlayerController = PlayerInstance->FindInChildren<ZeveZuvPlayerController>();
  ZeveZuvPlayerController& rider = *PlayerController;
  ThisLevel::Follow(FollowTargetController, rider.PlayerTransform);

  KiteController->PlayerTransform = rider.PlayerTransform;
  KiteController->KiteTransform = rider.KiteOffsetTransform;
  KiteController->KiteVisualRootTransform = rider.KiteVisualRootTransform;
  rider.KiteController = KiteController;
  rider.FinishLineZPosition = LevelController->FinishLineTransform->GetPosition().z;
  // Comes after the two lines above, since the rider's physics step reads the kite controller and
  // the finish line once this is true.
  rider.CanMove = true;
  ThisLevel::Run(this, AnnounceSetupCRT());

  if (PositionBasedSpawnerBehaviour) PositionBasedSpawnerBehaviour->TargetTransform = rider.PlayerTransform;
  if (DolphinController) DolphinController->Player = PlayerController;
}

Routine ZeveZuvMainController::AnnounceSetupCRT() {
  co_await NextFrame();
  OnSetup.Invoke();
}
