/*
 * Runs a mopping level from its first setup to the win or the loss. Setup reads the starts and
 * tiles out of the level controller's grid, which must be built by then, and spawns a mop for each
 * start. From there events drive it: a tile that becomes clean calls CheckIfGameDone, and an
 * obstacle that must not be hit calls LevelFail. Unsetup empties the lists for the next level.
 */
#include "Games/Rur3E/Rur3ELogicController.h"

#include "Games/Rur3E/Rur3EViews.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/ByLevel.h"

using namespace engine;

DESCRIBE(Rur3E::Rur3ELogicController,
         FIELDS(PlayerTemplate, LevelController, ChangeMaterialEveryXLevels, CleanMaterials, DirtyMaterials,
                _clearAllOnGameWon),
         OPERATIONS(EnableMovement, CheckIfGameDone, LevelFail, CleanAll))

namespace Rur3E {

void Rur3ELogicController::Setup() {
  // The materials are picked before any SetupBlock call, as tiles take their look from this
  // controller.
  _cleanMaterialThisLevel = EntryForThisLevel(CleanMaterials, ChangeMaterialEveryXLevels);
  _dirtyMaterialThisLevel = EntryForThisLevel(DirtyMaterials, ChangeMaterialEveryXLevels);
  const Ref<Transform> room = &LevelController->GetTransform();
  for (const auto& start : LevelController->GetPlayerStartingPosition()) {
    // Gives the tile under the start its look; it doesn't join AllFloorsInLevel, so a win doesn't
    // depend on it.
    start->SetupBlock();
    const auto mop = ThisLevel::Spawn<Rur3EPlayerMainController>(PlayerTemplate, start->MyTransform->GetPosition(),
                                                                 Quaternion::Identity, room);
    PlayerInstances.push_back(mop);
    mop->Setup(start->ElementCordinate);
  }
  ThisLevel::Listen(Rur3ECameraMover::Instance->OnCameraMovementFinish, {this, &Self::EnableMovement});
  SetupElementListeners();
}

void Rur3ELogicController::SetupElementListeners() {
  for (const auto& element : LevelController->FindAllTilesOfType(GridElementTypeEnum::Floor)) {
    const auto floor = Cast<Rur3EGridElementFloor>(element);
    // The type is only a field, so the class is checked too; a null in AllFloorsInLevel would
    // break the loops over it.
    if (!floor) {
      LogError(element->GetObject().Name, " has the type Floor, but is no floor tile");
      continue;
    }
    AllFloorsInLevel.push_back(floor);
    floor->SetupBlock();
    floor->OnCleanEvent.AddListener({this, &Self::CheckIfGameDone});
  }
  for (const auto& element : LevelController->FindAllTilesOfType(GridElementTypeEnum::Obstacle)) {
    const auto obstacle = Cast<Rur3EGridElementObstacle>(element);
    if (!obstacle) continue;
    AllObstaclesInLevel.push_back(obstacle);
    obstacle->SetupBlock();
    if (obstacle->FailAfterInteract) obstacle->OnInteractEvent.AddListener({this, &Self::LevelFail});
  }
}

void Rur3ELogicController::Unsetup(bool) {
  for (const auto& mop : PlayerInstances) mop->Unsetup();
  PlayerInstances.clear();
  AllFloorsInLevel.clear();
  AllObstaclesInLevel.clear();
  // Lets the next level raise OnFirstSwipe again.
  _firstSwipeExecutedThisLevel = false;
}

Ref<Rur3EGridElementFloor> Rur3ELogicController::GetRandomFloorElement() const {
  if (AllFloorsInLevel.empty()) return nullptr;
  return ListUtilityZid::GetAtRandomIndex(AllFloorsInLevel);
}

void Rur3ELogicController::OnFirstSwipeCallback() {
  // The flag is set by the first swipe, so later ones raise nothing until Unsetup.
  if (!std::exchange(_firstSwipeExecutedThisLevel, true)) OnFirstSwipe.Invoke();
}

bool Rur3ELogicController::CheckIfAllIsClear() const {
  // Also true when there are no tiles at all.
  return std::ranges::all_of(AllFloorsInLevel, [](const auto& floor) { return floor->IsClean(); });
}

void Rur3ELogicController::CheckIfGameDone() {
  // Runs for each tile cleaned: with ten tiles, the first nine calls end here.
  if (!CheckIfAllIsClear()) return;
  Shine();
  ThisLevel::WinAfter(1);
}

void Rur3ELogicController::LevelFail() {
  // The mops stop at once, although the loss itself comes later.
  LetMopsMove(false);
  ThisLevel::LoseAfter(3);
}

void Rur3ELogicController::CleanAll(bool) {
  // CleanIt raises no OnCleanEvent, so this doesn't lead to CheckIfGameDone.
  for (const auto& floor : AllFloorsInLevel) floor->CleanIt();
  Shine();
}

void Rur3ELogicController::Shine() {
  // Each tile is asked, but PlaySparkle lets only every third call through: three of nine.
  for (const auto& floor : AllFloorsInLevel) floor->PlaySparkle();
  LetMopsMove(false);
}

void Rur3ELogicController::LetMopsMove(bool canMove) {
  for (const auto& mop : PlayerInstances) mop->SetCanMove(canMove);
}

}  // namespace Rur3E
