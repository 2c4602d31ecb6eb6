/*
 * Moves the runner by turning elapsed time into distance, distance into the curve parameter T, and
 * T plus a sideways offset into a pose on the road. Setup has to come first, for it stores the
 * level whose road the later steps read. At the road's end the frame update changes from following
 * the curve to a straight, slowing run-out, which closes with the win. Stop closes with the loss
 * instead, and CanUpdate lets just one of the two happen after a Setup.
 */
#include "Games/Quarnovex/QuarnovexPlayerController.h"

#include "Engine/Math/Scalar.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "Games/DedivudodAri2/DedivudodAri2LevelController.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(QuarnovexPlayerController,
         FIELDS(_myRigidbody, _myTransform, CurveAlignedTransform, XDeltaFactor, XLimits, UnitSpeed, TSpeedFactor,
                AllowMovementOnFirstInput, MovementSpeedAfterFinishLine, MovementTimeAfterFinishLine, SampleCount,
                OnGameWon, OnGameOver),
         OPERATIONS(Stop))

void QuarnovexPlayerController::Setup(const Ref<DedivudodAri2LevelController>& levelController) {
  LevelController = levelController;
  XCurrent = 0;
  TCurrent = 0;
  UpdatePosition();
  CanUpdate = true;
  DistanceCurrent = 0;
  // While this is false the runner stands at the start, until MoveDeltaXLocal sets it with the
  // first drag.
  CanMove = !AllowMovementOnFirstInput;
  PresampleDistances();
}

void QuarnovexPlayerController::PresampleDistances() {
  // Has to be filled before the first Run, which looks T up in it.
  _tLengthList.Measure(*LevelController->MeshGenerator, SampleCount);
}

void QuarnovexPlayerController::UpdatePosition() {
  Vector3 normal, forward;
  // The cross product points to the side: a normal of (0, 1, 0) and a forward of (0, 0, 1) give
  // (1, 0, 0).
  const Vector3 center = LevelController->GetPositionForwardNormalForT(TCurrent, normal, forward);
  // Through its transform, for a body's own place only shows with the next physics step.
  _myRigidbody->GetTransform().SetPositionAndRotation(center + Cross(normal, forward) * XCurrent,
                                                      Quaternion::FromTo(Vector3::Forward, forward));
  CurveAlignedTransform->SetRotation(Quaternion::LookRotation(_myTransform->GetForward(), normal));
}

void QuarnovexPlayerController::MoveDeltaXLocal(float xDelta) {
  CanMove = true;
  // With a factor of 2, half a screen moves the runner 1 unit; from 2 that would be 3, and the
  // limit holds it at 2.5.
  XCurrent = Clamp(XCurrent + XDeltaFactor * xDelta, XLimits.x, XLimits.y);
}

void QuarnovexPlayerController::OnFrame() {
  if (!CanUpdate) return;
  if (IsMovingForwardAfterFinishLine) {
    RunOut();
  } else if (CanMove) {
    Run();
  }
}

void QuarnovexPlayerController::Run() {
  DistanceCurrent =
      Clamp(DistanceCurrent + Time::Step * TSpeedFactor * UnitSpeed, 0, LevelController->MeshGenerator->TotalLength);
  TCurrent = GetTForDistance(DistanceCurrent);
  UpdatePosition();
  if (TCurrent < 1) return;
  IsMovingForwardAfterFinishLine = true;
  CurrentMovementTimeAfterFinishLine = MovementTimeAfterFinishLine;
}

void QuarnovexPlayerController::RunOut() {
  if (CurrentMovementTimeAfterFinishLine > 0) {
    // Falls in step with the time left: with 1.5 of 3 seconds to go, 10 units per second have
    // become 5.
    const float speed =
        MovementSpeedAfterFinishLine * Clamp01(CurrentMovementTimeAfterFinishLine / MovementTimeAfterFinishLine);
    _myRigidbody->GetTransform().Translate(_myTransform->GetForward() * speed * Time::Step);
    CurrentMovementTimeAfterFinishLine -= Time::Step;
    return;
  }
  // Cleared before the events, so that a Stop called by a listener cannot add a loss to the win.
  CanUpdate = false;
  OnGameWon.Invoke();
  GameplayManager::Instance->GameWon();
}

void QuarnovexPlayerController::Stop() {
  if (!CanUpdate) return;  // the level has ended already
  CanUpdate = false;
  CanMove = false;
  OnGameOver.Invoke();
  GameplayManager::Instance->GameOver();
  if (const Ref<SceneObject> interface = FindObject("Level UI")) interface->SetActive(false);
  StartRoutine(ShowAdsCRT());
}

Routine QuarnovexPlayerController::ShowAdsCRT() {
  ChannelAds::SwapBannerForBigNative();
  co_await Seconds(1.5);
  SDKManager::Instance->ShowInters();
}
