#pragma once

#include "Games/Rur3E/Rur3EGrid.h"

namespace Rur3E {

// Begins each level close above the last lane, and pulls back until the whole room is seen. It is set up after the
// grid.
class Rur3ECameraMover : public GameplayBehaviourBase {
 public:
  inline static Singleton<Rur3ECameraMover> Instance;

  engine::Ref<engine::Transform> CamY;  // the camera hangs below it
  engine::Vector2 CamYMinMax{5, 20};    // metres up, at the end
  engine::Curve MoveCameraCurve = engine::Curve::EaseInOut();
  engine::SceneEvent OnCameraMovementFinish;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { GoToStart(); }

  int FindMaxGridHeight() const { return _levelController->FindMaxGridHeight(); }
  int FindMaxGridWidth() const { return static_cast<int>(_levelController->Grid.size()); }
  engine::Vector2Int FindMiddleEndBlockForCameraStartingPosition() const {
    return {FindMaxGridWidth() - 1, FindMaxGridHeight() / 2};
  }

 private:
  void SetCameraStartPosition();
  void SetCameraEndHeight(int xMax, int yMax);
  void SetCameraEndPosition(int xMax);
  void ZoomOutCamera();
  void GoToStart();

  engine::Ref<Rur3E_GenericGridLevelController> _levelController;
  engine::Ref<engine::Transform> _camEndPosition;  // designers turn it; it is placed for each level
  float _moveDuration = 1;                         // seconds
  float _cameraHeightMultiplier = 1.1f;            // metres up for each cell of the room's longer side
  engine::Vector3 _camStartPos;
  engine::Quaternion _camStartRot = engine::Quaternion::Euler(35, -90, 0);
  COMPONENT(Rur3ECameraMover, GameplayBehaviourBase)
};

// Shows how to swipe, until the first levels have been won once.
class Rur3ETutorialController : public GameplayBehaviourBase {
 public:
  inline static Singleton<Rur3ETutorialController> Instance;
  static constexpr const char* PPKey_DidPlayTutorial = "PPKey_DidPlayTutorial_Rur3E";

  engine::Ref<engine::SceneObject> TutorialGestures;
  bool UseTutorial = true;
  bool HideOnFirstTouch = true;
  int ShowFirstXLevels = 2;
  bool DidPlayTutorial = false;

  bool ShouldPlayTutorial() const { return UseTutorial && !DidPlayTutorial; }
  void HideGesture() { TutorialGestures->SetActive(false); }
  void SetDidPlayTutorial(bool value);
  void ClearSave() { SetDidPlayTutorial(false); }
  void Load();
  void Save();

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { HideGesture(); }
  void OnCreated() override;

 private:
  void OnGameWon(int index);
  COMPONENT(Rur3ETutorialController, GameplayBehaviourBase)
};

}  // namespace Rur3E
