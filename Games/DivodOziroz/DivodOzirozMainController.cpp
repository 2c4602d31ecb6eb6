/*
 * Runs one level from start to end: spawns the runner, ties it to the camera, the finish line and
 * the wind, and turns the finger's place on the screen into steering. The listeners bound in
 * OnCreated outlive a single level, so the handlers check PlayerInstance before they use it. Setup
 * has to create the runner before it can hand it to the others, and Unsetup clears away the
 * platforms and the wind.
 */
#include "Games/DivodOziroz/DivodOzirozMainController.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "Games/DivodOziroz/DivodOzirozBonus.h"
#include "Games/DivodOziroz/DivodOzirozPlayerController.h"
#include "Games/DivodOziroz/DivodOzirozWind.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

using namespace engine;

DESCRIBE(DivodOzirozMainController,
         FIELDS(PlayerTemplate, FollowTargetController, LevelController, InputController, StartTransform, FloorCollider,
                WindController, CameraTransform, CameraZTransformTarget, CameraZLerpFactor))

void DivodOzirozMainController::OnCreated() {
  Super::OnCreated();
  InputController->OnDragChangedNewPosition.AddListener({this, &Self::OnDragChangedNewPosition});
  InputController->OnDragOver.AddListener({this, &Self::OnDragReleased});
}

void DivodOzirozMainController::Setup() {
  Super::Setup();
  PlayerInstance = ThisLevel::Spawn<DivodOzirozPlayerController>(PlayerTemplate, StartTransform->GetPosition(),
                                                                 StartTransform->GetRotation());
  FollowTargetController->FollowMode = FollowTargetTransformController::FollowType::Z;
  ThisLevel::Follow(FollowTargetController, PlayerInstance->InitialFollowTransform);
  // The finish line is read once, here, so the level controller must have placed it by now.
  PlayerInstance->Setup(LevelController->FinishLineTransform->GetPosition().z);

  WindController->ResetWind();
  WindController->WindDirection = {};  // or the leaves would go on flying as the last level left them
  WindController->Player = PlayerInstance;
  PlayerInstance->WindController = WindController;

  // Target and place go back together. With only one of them reset, CustomUpdate would let the rig
  // glide at the start of the level.
  CameraZTransformTarget = 0;
  CameraTransform->SetLocalPosition({});
  FloorCollider->SetEnabled(true);
}

void DivodOzirozMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  if (DivodOzirozMinigameController::Instance) DivodOzirozMinigameController::Instance->CleanPlatforms();
  WindController->ResetWind();
  WindController->FlyingObjects.clear();  // they go with the level
}

void DivodOzirozMainController::CustomUpdate() {
  Vector3 place = CameraTransform->GetLocalPosition();
  // A share of what is left, so it slows down as it gets near: with steps of 0.02 seconds and a
  // factor of 5 that is a tenth, and from 0 to 10 it goes to 1, 1.9, 2.71.
  place.z = Lerp(place.z, CameraZTransformTarget, Time::Step * CameraZLerpFactor);
  CameraTransform->SetLocalPosition(place);
}

bool DivodOzirozMainController::CanSteer() const { return PlayerInstance && GameplayManager::Instance->IsInGameplay(); }

void DivodOzirozMainController::OnDragChangedNewPosition(const Vector3& newPos) {
  // A finger at pixel 270 of 1080 gives 0.25, which limits of -5 and 5 turn into x = -2.5.
  if (CanSteer()) PlayerInstance->MoveToTarget(newPos.x / static_cast<float>(Screen::Width), true);
}

void DivodOzirozMainController::OnDragChangedDeltaFromLastMove(const Vector3& delta) {
  if (CanSteer()) PlayerInstance->MoveDeltaXLocal(delta.x / static_cast<float>(Screen::Width), true);
}

// Without CanSteer, so that a finger lifted after play has ended still counts as lifted. The 0
// adds nothing to the target.
void DivodOzirozMainController::OnDragReleased() {
  if (PlayerInstance) PlayerInstance->MoveDeltaXLocal(0, false);
}
