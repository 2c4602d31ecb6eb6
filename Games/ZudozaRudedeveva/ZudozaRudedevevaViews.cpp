/*
 * Answers each swing with a short camera movement, and the end of a level with a display of how
 * far the tools have come. The camera part subscribes to the player that the main controller
 * provides, and each swing restarts a single routine that poses three nested pivots and then
 * levels them. The tool part asks the main tool controller what is still to unlock and fills one
 * panel, or two in turn, with the continue button hidden meanwhile.
 */
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaViews.h"

#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(ZudozaRudedevevaCameraController,
         FIELDS(_mainController, _zCameraTransform, _yCameraTransform, _zCameraCorrectionTransform,
                _delayFromSwingStartToCameraSwing, _yAngleAmplitude, _yAngleCurve, _tiltTime),
         OPERATIONS(ResetAngles))
DESCRIBE(ZudozaRudedevevaToolUnlockController::FillData, FIELDS(DataRootObject, MaskImage, FilledImage, OutlineImage))
DESCRIBE(ZudozaRudedevevaToolUnlockController,
         FIELDS(_mainToolController, _canvas, _continueButtonCanvasGroup, _fillDataList, _delayBeforeShowing,
                _fillUpdateTime, _delayBeforeOtherFill, _fillCurve, OnSetup, OnNoRewards),
         OPERATIONS(Close))

void ZudozaRudedevevaCameraController::Setup() {
  if (const auto player = _mainController->GetPlayerInstance())
    player->OnSwingStart.AddListener({this, &Self::OnSwingStart});
}

void ZudozaRudedevevaCameraController::ResetAngles() {
  for (const Ref<Transform>& pivot : {_zCameraTransform, _yCameraTransform, _zCameraCorrectionTransform})
    pivot->SetLocalRotation(Quaternion::Identity);
}

void ZudozaRudedevevaCameraController::StopSwing() {
  // A stopped routine never reaches its own reset, so the pivots have to be levelled here, or the
  // next swing would start from a tilted view.
  StopRoutines("SwingCRT");
  ResetAngles();
}

void ZudozaRudedevevaCameraController::OnSwingStart(bool) {
  StopSwing();
  StartRoutine(SwingCRT());
}

Routine ZudozaRudedevevaCameraController::SwingCRT() {
  if (_delayFromSwingStartToCameraSwing > 0) co_await Seconds(_delayFromSwingStartToCameraSwing);
  const float roll = _mainController->GetPlayerInstance()->GetSwingZAngle();
  // The yaw pivot lies between these two opposite rolls. At yaw 0 they cancel, say 30 and -30
  // degrees, and the view does not jump; as the yaw grows, the view turns about an axis leaning by
  // the roll.
  _zCameraTransform->SetLocalEuler({0, 0, roll});
  _zCameraCorrectionTransform->SetLocalEuler({0, 0, -roll});
  co_await OverTime(_tiltTime, [this](float t) {
    _yCameraTransform->SetLocalEuler({0, _yAngleCurve.Evaluate(t) * _yAngleAmplitude, 0});
  });
  ResetAngles();
}

void ZudozaRudedevevaToolUnlockController::Stop() {
  // Two entries are needed even if a single bar is filled, because FillCRT also hides the other
  // entry.
  if (_fillDataList.size() < 2) {
    LogError("The tool panel needs two entries in _fillDataList");
  } else if (_mainToolController->GetNextUnlockingToolData()) {
    ThisLevel::Run(this, TweenCRT());
    return;
  }
  OnNoRewards.Invoke();
}

Routine ZudozaRudedevevaToolUnlockController::TweenCRT() {
  if (_delayBeforeShowing > 0) co_await Seconds(_delayBeforeShowing);
  const auto *next = _mainToolController->GetNextUnlockingToolData(),
             *last = _mainToolController->GetLastUnlockingToolData();
  const int level = ThisLevel::GetIndex(), perTool = _mainToolController->GetLevelCountPerTool();
  // The first tool costs no levels. With 5 levels per tool and 4 tools this is 15, so at level
  // index 7 the next tool's bar goes from 2/5 to 3/5 and the last tool's from 7/15 to 8/15.
  const int untilLast = perTool * (_mainToolController->GetToolCount() - 1);
  OfferToContinue(false);
  _canvas->SetEnabled(true);
  if (next == last) {
    co_await FillCRT(0, last, level, untilLast, 0);
  } else {
    co_await FillCRT(0, next, level % perTool, perTool, 0);
    co_await FillCRT(1, last, level, untilLast, _delayBeforeOtherFill);
  }
  OfferToContinue(true);
}

void ZudozaRudedevevaToolUnlockController::OfferToContinue(bool isOffered) {
  _continueButtonCanvasGroup->Alpha = isOffered ? 1 : 0;
  _continueButtonCanvasGroup->BlocksPointer = isOffered;
}

// From so many levels of so many to one more.
Routine ZudozaRudedevevaToolUnlockController::FillCRT(int entry,
                                                      const ZudozaRudedevevaMainToolController::ToolData* tool,
                                                      int done, int of, float delay) {
  // This reference is held across the waits below, so _fillDataList must not be resized while the
  // routine runs.
  const FillData& view = _fillDataList[entry];
  const float from = static_cast<float>(done) / of, to = static_cast<float>(done + 1) / of;
  view.FilledImage->Sprite = tool->FillSprite;
  view.OutlineImage->Sprite = tool->OutlineSprite;
  // Set before the panel appears, so that the amount left from an earlier showing is not seen. The
  // delay comes after that, with the bar resting at its start.
  view.MaskImage->FillAmount = from;
  _fillDataList[1 - entry].DataRootObject->SetActive(false);
  view.DataRootObject->SetActive(true);
  if (delay > 0) co_await Seconds(delay);
  co_await Glide(_fillUpdateTime, _fillCurve, from, to, [&](float amount) { view.MaskImage->FillAmount = amount; });
}
