#pragma once

#include "Games/Rur3E/Rur3EMop.h"

namespace Rur3E {

// Each swipe slides the mops across a room until something stops them, and they clean the tiles on their way. The level
// is won when all are clean, and lost by running into what must not be touched. It is set up after the grid.
class Rur3ELogicController : public GameplayBehaviourBase {
 public:
  inline static Singleton<Rur3ELogicController> Instance;

  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<Rur3E_GenericGridLevelController> LevelController;
  int ChangeMaterialEveryXLevels = 1;
  std::vector<engine::Ref<engine::Material>> CleanMaterials;
  std::vector<engine::Ref<engine::Material>> DirtyMaterials;
  std::vector<engine::Ref<Rur3EGridElementFloor>> AllFloorsInLevel;
  std::vector<engine::Ref<Rur3EGridElementObstacle>> AllObstaclesInLevel;
  std::vector<engine::Ref<Rur3EPlayerMainController>> PlayerInstances;
  SafeEvent<> OnFirstSwipe;  // of each level

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

  engine::Ref<engine::Material> GetCleanMaterial() const { return _cleanMaterialThisLevel; }
  engine::Ref<engine::Material> GetDirtyMaterial() const { return _dirtyMaterialThisLevel; }
  engine::Ref<Rur3EGridElementFloor> GetRandomFloorElement() const;
  bool CheckIfAllIsClear() const;

  void EnableMovement() { LetMopsMove(true); }
  void OnFirstSwipeCallback();
  void CheckIfGameDone();
  void LevelFail();
  void CleanAll(bool);  // for designers; it wins nothing

 private:
  void SetupElementListeners();
  void LetMopsMove(bool canMove);
  void Shine();

  bool _clearAllOnGameWon = false;  // not read
  engine::Ref<engine::Material> _cleanMaterialThisLevel;
  engine::Ref<engine::Material> _dirtyMaterialThisLevel;
  bool _firstSwipeExecutedThisLevel = false;
  COMPONENT(Rur3ELogicController, GameplayBehaviourBase)
};

}  // namespace Rur3E
