#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaMainController.h"

// Lets the view follow each swing a little, with the horizon kept level. It is set up after the main controller.
class ZudozaRudedevevaCameraController : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { StopSwing(); }
  void ResetAngles();

 private:
  void OnSwingStart(bool isFromLeft);
  void StopSwing();
  engine::Routine SwingCRT();

  engine::Ref<ZudozaRudedevevaMainController> _mainController;
  engine::Ref<engine::Transform> _zCameraTransform;  // these three: each below the one before
  engine::Ref<engine::Transform> _yCameraTransform;
  engine::Ref<engine::Transform> _zCameraCorrectionTransform;
  float _delayFromSwingStartToCameraSwing = 0.25f;  // seconds
  float _yAngleAmplitude = 10;                      // degrees
  engine::Curve _yAngleCurve = engine::Curve::EaseInOut();
  float _tiltTime = 0.5f;  // seconds
  COMPONENT(ZudozaRudedevevaCameraController, GameplayBehaviourBase)
};

// After a level, shows how near the next tool has come, and then the last one.
class ZudozaRudedevevaToolUnlockController : public GameplayBehaviourBase {
 public:
  struct FillData {
    engine::Ref<engine::SceneObject> DataRootObject;
    engine::Ref<engine::Image> MaskImage;  // its fill shows the progress
    engine::Ref<engine::Image> FilledImage;
    engine::Ref<engine::Image> OutlineImage;
    RECORD(FillData)
  };

  engine::SceneEvent OnSetup;
  engine::SceneEvent OnNoRewards;  // the level ended, and no tool is left to unlock

  void Setup() override { OnSetup.Invoke(); }
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { Close(); }
  void Close() { _canvas->SetEnabled(false); }
  void OnCreated() override { Close(); }

 private:
  engine::Routine TweenCRT();
  void OfferToContinue(bool isOffered);
  engine::Routine FillCRT(int entry, const ZudozaRudedevevaMainToolController::ToolData* tool, int done, int of,
                          float delay);

  engine::Ref<ZudozaRudedevevaMainToolController> _mainToolController;
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::CanvasGroup> _continueButtonCanvasGroup;
  std::vector<FillData> _fillDataList;  // the next tool, and the last
  float _delayBeforeShowing = 0;        // these three: seconds
  float _fillUpdateTime = 2;
  float _delayBeforeOtherFill = 0.25f;
  engine::Curve _fillCurve = engine::Curve::EaseInOut();
  COMPONENT(ZudozaRudedevevaToolUnlockController, GameplayBehaviourBase)
};
