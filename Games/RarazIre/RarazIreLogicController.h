#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"
#include "Games/RarazIre/RarazIreColors.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

class ColorPaletteDataSO;
class FollowTargetTransformController;
class GameplayBehaviourInputManagerDraggable;
class RarazIreMPAreaController;
class RarazIrePlayerMainController;
class RarazIrePlayerPickupController;

// A row of brushes runs down a straight track, grows at pots of paint and loses brushes to obstacles. At the end they
// are thrown at a painting that fills over many levels, or pay their way over coloured blocks.
//
// In the list of behaviours it stands after the lane builder and before the multiplier area.
class RarazIreLogicController : public GameplayBehaviourBase {
 public:
  inline static Singleton<RarazIreLogicController> Instance;

  engine::Ref<ColorPaletteDataSO> ColorPalette;
  bool UseThrowingEnd = true;                            // off: the multiplier area; each level sets it
  engine::Curve MoveCurve = engine::Curve::EaseInOut();  // of the camera's zoom
  engine::Ref<engine::SceneObject> continueBtn;          // comes late after a win on a block

  SafeEvent<> OnFirstTouch;     // the first drag since the scene was opened
  SafeEvent<> OnFirstTouchEnd;  // the first touch of a throwing end

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

  const engine::Ref<ColorPaletteDataSO>& GetColorPalette() const { return ColorPalette; }
  static ColorTypeEnum GetColorEnumFromIndex(int ind);
  RarazIrePaint GetColorWithIndex(int i) const;  // goes round the palette, backwards too
  RarazIrePaint GetRandomColor() const;

  void UpdateCameraZoom(int segNumber);
  void UpdateXRange(int segAmount);
  void ShowTapGesture();
  void HideTapGesture() { OnFirstTouchEnd.Invoke(); }

  void GameWon();
  void GameWonIndexMP(int ind);
  void GameLost();
  void EndShowAds();

  // Pixels on the screen.
  void OnDragChangedDeltaFromLastMove(engine::Vector3 delta);
  void OnDragEnd();
  void OnDragPressedEndArea(engine::Vector3 position);
  void OnDragReleasedEndArea();
  void OnDragPositionChangeEndArea(engine::Vector3 position);

  void OnCreated() override;

 private:
  bool IsSteerable() const;
  int CountColors() const;
  engine::Routine LerpCameraCRT(engine::Vector3 target);
  engine::Routine ShowContinueCRT();
  engine::Routine ShowInterstitialCRT();

  std::vector<engine::Ref<engine::SceneObject>> _playerTemplateList;  // each serves five levels
  engine::Ref<FollowTargetTransformController> _followController;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputController;
  engine::Ref<RarazIreMPAreaController> _mPAreaController;
  engine::Vector3 _endZoomPosition{0, 8, -14.75f};  // of the camera in its rig, with 15 brushes or more
  engine::Vector3 _startZoomPosition{0, 5, -8};     // with none
  float _moveDuration = 0.5f;                       // seconds

  engine::Ref<engine::Transform> _camera;
  engine::Ref<RarazIrePlayerMainController> _playerMainController;
  engine::Ref<RarazIrePlayerPickupController> _playerPickupController;
  bool _firstTouchExecuted = false;
  engine::RoutineHandle lerpCamCRT;
  COMPONENT(RarazIreLogicController, GameplayBehaviourBase)
};
