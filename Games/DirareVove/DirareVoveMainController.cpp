/*
 * Brings the figure into a level and takes it out again. Setup spawns it, gives it to the camera
 * and prepares it; CRT allows firing one frame later, Stop forbids it, and Unsetup releases both
 * the camera and the figure.
 */
#include "Games/DirareVove/DirareVoveMainController.h"

#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DirareVoveMainController,
         FIELDS(PlayerTemplate, SpawnTransform, FollowTargetTransformController, LevelController, PlayerInstance))

void DirareVoveMainController::Setup() {
  const Vector3 start = SpawnTransform->GetPosition();
  PlayerInstance = ThisLevel::Spawn<DirareVovePlayerController>(PlayerTemplate, start, Quaternion::Identity);
  FollowTargetTransformController->SetTarget(PlayerInstance->CameraTargetTransform);
  // Both z values must be in place before the figure's own Setup, which at once computes its
  // progress from them.
  PlayerInstance->StartZPosition = start.z;
  PlayerInstance->FinishLineZPosition = LevelController->FinishLineTransform->GetPosition().z;
  PlayerInstance->Setup();
  ThisLevel::Run(this, CRT());
}

// The tap that began the level is no shot.
Routine DirareVoveMainController::CRT() {
  co_await NextFrame();
  PlayerInstance->CanFire = true;
}

void DirareVoveMainController::Stop() {
  // A CRT still waiting for its frame would otherwise turn firing back on after the level has
  // stopped.
  StopRoutines("CRT");
  PlayerInstance->CanFire = false;
}

void DirareVoveMainController::Unsetup(bool isQuittingGameplay) {
  FollowTargetTransformController->SetTarget(nullptr);
  FollowTargetTransformController->CameraTransform->SetPosition({});
  if (PlayerInstance) PlayerInstance->Unsetup();
  PlayerInstance = nullptr;
}
