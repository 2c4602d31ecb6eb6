/*
 * Joins the drawing input to the level's player. A recognised shape goes to the player as an id,
 * and the player's answer, whether it solved anything, colours the ink and starts a timed
 * clean-up. Pausing, stopping and unsetting up all drop the ink together with any clean-up still
 * waiting.
 */
#include "Games/ZivivevIdad/ZivivevIdadMainController.h"

#include "ZidFramework/Core/PlayedTime.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ZivivevIdadMainController,
         FIELDS(InputController, TextureController, PlayerTemplate, PlayerSpawnTransform, FollowController,
                LevelController, IsWaitingForUp, StrokeMaterial, StrokeDefaultColor, StrokeGoodColor, StrokeBadColor,
                StrokeCleanupDelay, IsStrokeCleanupDelayRealtime, OnSetup, OnStop, OnUnsetup),
         OPERATIONS(ResetStrokeMaterialColor))

void ZivivevIdadMainController::OnCreated() {
  Super::OnCreated();
  TextureController->OnMeasureFinishSuccess.AddListener({this, &Self::OnDetectShape});
  TextureController->OnMeasureFinishFail.AddListener({this, &Self::OnFailedToDetectShape});
}

void ZivivevIdadMainController::Setup() {
  Super::Setup();
  InputController->Clear();
  PlayerInstance = ThisLevel::Spawn<ZivivevIdadPlayerController>(PlayerTemplate, PlayerSpawnTransform->GetPosition(),
                                                                 Quaternion::Identity);
  ThisLevel::Follow(FollowController, PlayerInstance->FollowTransform);
  PlayerInstance->Setup(LevelController);
  PlayerInstance->OnCheckedStrokeOnLevelDidSolveSingle.AddListener({this, &Self::OnCheckedStrokeOnLevel});
  // The finger may still be down from before the level, and that press must not become a stroke.
  IsWaitingForUp = true;
  ResetStrokeMaterialColor();
  OnSetup.Invoke();
}

void ZivivevIdadMainController::Pause() {
  Super::Pause();
  DropStroke();  // a bullet may have cut it off
}

void ZivivevIdadMainController::Stop() {
  Super::Stop();
  DropStroke();
  OnStop.Invoke();
}

void ZivivevIdadMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  DropStroke();
  // OnDetectShape tests this, so a shape recognised after the level is ignored.
  PlayerInstance = nullptr;
  OnUnsetup.Invoke();
}

void ZivivevIdadMainController::CustomUpdate() {
  if (IsWaitingForUp) {
    // The frame of the release is skipped too, so drawing can start in the next one.
    IsWaitingForUp = !PrimaryPointer::IsReleased();
    return;
  }
  const int strokes = InputController->CurrentStrokeCount;
  // With a maximum of 3, a press at 1 or 2 strokes adds to the shape, while one at 0 or 3 starts
  // afresh. The old ink must go before the input's update below, which may already begin the new
  // stroke.
  const bool wouldBeginShape = strokes == 0 || strokes == InputController->MaximumStrokeCount;
  if (wouldBeginShape && PrimaryPointer::IsPressed()) {
    DropStroke();  // the ink of a tap, or of a shape that was just compared
    ResetStrokeMaterialColor();
  }
  InputController->CustomUpdate();
}

void ZivivevIdadMainController::OnDetectShape(const std::string& shapeID) {
  if (PlayerInstance) PlayerInstance->SetLastDrawnShapeID(shapeID, true);
}

void ZivivevIdadMainController::OnCheckedStrokeOnLevel(bool didSolve) {
  StrokeMaterial->SetColor("_TintColor", didSolve ? StrokeGoodColor : StrokeBadColor);
  StartRoutine(StrokeCRT());
}

Routine ZivivevIdadMainController::StrokeCRT() {
  if (IsStrokeCleanupDelayRealtime) {
    co_await SecondsOfPlay(StrokeCleanupDelay);
  } else {
    co_await Seconds(StrokeCleanupDelay);
  }
  InputController->Clear();
  ResetStrokeMaterialColor();
}

void ZivivevIdadMainController::ResetStrokeMaterialColor() {
  if (StrokeMaterial) StrokeMaterial->SetColor("_TintColor", StrokeDefaultColor);
}

void ZivivevIdadMainController::DropStroke() {
  // Found by name, so the text has to change with the method. A clean-up left running would wipe
  // strokes drawn after this.
  StopRoutines("StrokeCRT");
  InputController->Clear();
  StrokeMaterial->SetColor(StrokeDefaultColor);
}
