/*
 * Spawns the player at the start, tells it where the finish lies and connects the drags to its
 * steering. Both the change of a drag and its whole length since the press are passed on; the
 * player's movement mode decides which of them counts.
 */
#include "Games/RuzovuruVazozir/RuzovuruVazozirMainController.h"

#include "Engine/Interface/Label.h"
#include "Engine/Platform/Screen.h"
#include "Games/RuzovuruVazozir/RuzovuruVazozirPlayerController.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

using namespace engine;

DESCRIBE(RuzovuruVazozirMainController,
         FIELDS(PlayerTemplate, FollowTargetController, LevelController, InputController, StartTransform))

void RuzovuruVazozirMainController::Setup() {
  PlayerInstance = ThisLevel::Spawn(PlayerTemplate, StartTransform->GetPosition(), StartTransform->GetRotation());
  ThisLevel::Follow(FollowTargetController, PlayerInstance->RootTransform);
  // The finish line must be in its place by now, since only its z is handed over.
  PlayerInstance->Setup(LevelController->FinishLineTransform->GetPosition().z);

  SteerByDrag(InputController, {PlayerInstance, &RuzovuruVazozirPlayerController::MoveDeltaXLocal});
  ThisLevel::Listen(InputController->OnDragChangedDelta, {this, &Self::OnDraggedFromPress});
  ThisLevel::Listen(InputController->OnDragOver, {this, &Self::OnReleased});
}

void RuzovuruVazozirMainController::OnDraggedFromPress(const Vector3& way) {
  // As a share of the screen's width, a drag steers alike on all screens: 270 of 1080 pixels give
  // 0.25.
  if (GameplayManager::Instance->IsInGameplay()) PlayerInstance->MoveDeltaXLocalTotal(way.x / Screen::Width);
}

void RuzovuruVazozirMainController::OnReleased() {
  // In velocity mode this stops the sideways motion, which would otherwise go on after the
  // release.
  PlayerInstance->MoveDeltaXLocalTotal(0);
  PlayerInstance->MoveDeltaXLocal(0);
}

DESCRIBE(RuzovuruVazozirLevelUIView, FIELDS(StartLevelNumberText, EndLevelNumberText))

void RuzovuruVazozirLevelUIView::Setup() {
  StartLevelNumberText->SetNumber(ThisLevel::GetIndex() + 1);
  EndLevelNumberText->SetNumber(ThisLevel::GetIndex() + 2);
}
