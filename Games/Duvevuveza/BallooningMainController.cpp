/*
 * Spawns the balloon when play is set up, tells it where the finish line lies, makes the follow
 * target track its body, and turns a finger's press into inflating and its lift into deflating.
 */
#include "Games/Duvevuveza/BallooningMainController.h"

#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(BallooningMainController, FIELDS(PlayerTemplate, SpawnPositionTransform, FollowTargetTransformController,
                                          InputController, LevelController))

void BallooningMainController::Setup() {
  PlayerInstance = ThisLevel::Spawn(PlayerTemplate, SpawnPositionTransform->GetPosition(), Quaternion::Identity);
  // Read once, so the level controller must have placed the finish line by now; the balloon
  // doesn't notice if it moves later.
  PlayerInstance->FinishLineZPosition = LevelController->FinishLineTransform->GetPosition().z;
  PlayerInstance->IsMoving = true;
  ThisLevel::Follow(FollowTargetTransformController, &PlayerInstance->Rigidbody->GetTransform());
  ThisLevel::Listen(InputController->OnDragPressed,
                    {this, [this](auto&&...) { PlayerInstance->SetInflatingState(InflatingStateType::Inflating); }});
  ThisLevel::Listen(InputController->OnDragOver,
                    {this, [this](auto&&...) { PlayerInstance->SetInflatingState(InflatingStateType::Deflating); }});
}

DESCRIBE(BallooningInputController)
