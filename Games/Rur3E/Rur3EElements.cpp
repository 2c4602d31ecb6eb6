/*
 * Gives the pieces of the grid their reaction when a mop meets them, from tiles that become clean
 * to a ball that jumps away. OnCreated runs MyAwake for what needs no cell, and SetupBlock follows
 * once the cell is known. Tiles take their materials from the logic controller, so its Instance
 * must exist before a tile's SetupBlock, CleanIt or DirtyIt.
 */
#include "Games/Rur3E/Rur3EElements.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Math/Random.h"
#include "Games/Rur3E/Rur3ELogicController.h"

using namespace engine;

DESCRIBE(Rur3E::ChildBlock, FIELDS(GridElementComponent, ElementCordinateOffset))
DESCRIBE(Rur3E::Rur3EGridElementBase,
         FIELDS(GridElementType, ElementCordinate, IsMultipleBlockElement, BlocksToOverride, _hasChildElements,
                _childElements, OnAwakeEvent, OnInteractEvent),
         OPERATIONS(OnInteract, SetupBlock, SetupCollider))
DESCRIBE(Rur3E::Rur3EGridElementFloor,
         FIELDS(_myMeshRenderer, _sparkleVFXRoot, FloorState, _setDirtyAtStart, _hasDecals, _decals,
                _turnDecalOnAfterDirtyAgain, OnCleanEvent),
         OPERATIONS(CleanIt, DirtyIt, PlaySparkle))
DESCRIBE(Rur3E::Rur3EGridElementObstacle, FIELDS(FailAfterInteract))
DESCRIBE(Rur3E::Rur3EGridElementWall)
DESCRIBE(Rur3E::Rur3EGridElementPlayer)
DESCRIBE(Rur3E::Rur3EGridElementPlayerPosition)
DESCRIBE(Rur3E::Rur3EGridElementRubberBall, FIELDS(JumpCurve))

namespace Rur3E {

void Rur3EGridElementBase::OnCreated() {
  // Set first, so that MyAwake and the event's listeners can use it.
  MyTransform = &GetTransform();
  MyAwake();
  OnAwakeEvent.Invoke();
}

void Rur3EGridElementBase::SetupMultipleBlockElement(ElementGrid& grid) {
  // The element learns its cell even when that lies beyond the grid; only the entry in the grid is
  // left out. From {2, 3}, an offset of {1, 0} fills {3, 3}.
  const auto put = [&](const Ref<Rur3EGridElementBase>& element, Vector2Int cell) {
    element->ElementCordinate = cell;
    if (!IsOnGrid(grid, cell)) return LogError(GetObject().Name, " reaches beyond the grid");
    grid[cell.x][cell.y] = element;
  };
  put(this, ElementCordinate);
  for (const ChildBlock& block : BlocksToOverride)
    put(block.GridElementComponent, ElementCordinate + block.ElementCordinateOffset);
}

void Rur3EGridElementBase::SetupCollider() {
  _boxCollider = Find<BoxCollider>();
  _boxCollider->IsTrigger = true;
  _boxCollider->Size = {0.5f, 1, 0.5f};
  _boxCollider->Center = {0, 0.5f, 0};
}

void Rur3EGridElementFloor::MyAwake() {
  if (_sparkleVFXRoot) _sparkleVFXRoot->SetActive(false);
}

void Rur3EGridElementFloor::SetupBlock() {
  if (_hasDecals && !_decals.empty()) _turnedOnDecalIndex = Random::Range(0, static_cast<int>(_decals.size()));
  // FloorState is not touched, so a tile that looks clean at the start can still need mopping.
  Show(_setDirtyAtStart, true);
  if (!_hasChildElements) return;
  for (const auto& child : _childElements) child->ElementCordinate = ElementCordinate;
}

void Rur3EGridElementFloor::Show(bool isDirty, bool hasDecal) {
  const Rur3ELogicController& logic = *Rur3ELogicController::Instance;
  // Without a material the tile keeps the look it has.
  if (const Ref<Material> look = isDirty ? logic.GetDirtyMaterial() : logic.GetCleanMaterial())
    _myMeshRenderer->SetSharedMaterial(look);
  for (int i = 0; _hasDecals && i < std::ssize(_decals); ++i)
    _decals[i]->SetEnabled(hasDecal && i == _turnedOnDecalIndex);
}

void Rur3EGridElementFloor::OnInteract() {
  if (!IsClean()) {
    // The state changes before the event goes out, because the listener that checks for the end of
    // the level must already see this tile as clean. Crossing a clean tile raises only
    // OnInteractEvent.
    CleanIt();
    OnCleanEvent.Invoke();
  }
  OnInteractEvent.Invoke();
}

void Rur3EGridElementFloor::CleanIt() {
  // Raises no OnCleanEvent, so cleaning from code doesn't set off the check for a win.
  Show(false, false);
  FloorState = FloorStateEnum::Clean;
}

void Rur3EGridElementFloor::DirtyIt() {
  Show(true, _turnDecalOnAfterDirtyAgain);
  FloorState = FloorStateEnum::Dirty;
}

void Rur3EGridElementFloor::PlaySparkle() {
  // The counter is shared by the tiles: calls 3, 6 and 9 sparkle, provided that tile has an
  // effect.
  if (++*_sparkleCounter % 3 == 0 && _sparkleVFXRoot) StartRoutine(SparkleCRT());
}

Routine Rur3EGridElementFloor::SparkleCRT() {
  // The random delay keeps the sparkles from starting together.
  co_await Seconds(Random::Range(0.f, 4.f));
  _sparkleVFXRoot->SetActive(true);
}

void Rur3EGridElementPlayerPosition::SetupBlock() {
  // This tile is a child of the start and not itself in the grid, so it gets its look here.
  if (const auto floor = FindInChildren<Rur3EGridElementFloor>()) floor->SetupBlock();
}

void Rur3EGridElementRubberBall::SetupBlock() {
  const Ref<Transform> parent = GetTransform().GetParent();
  if (const auto below = parent ? parent->Find<Rur3EGridElementBase>() : nullptr)
    ElementCordinate = below->ElementCordinate;
}

void Rur3EGridElementRubberBall::OnInteract() {
  if (const auto floor = Rur3ELogicController::Instance->GetRandomFloorElement()) {
    // The child turns while the parent jumps, so the two movements don't disturb each other.
    // ElementCordinate changes at once, while the ball is still in the air. Without tiles it stays
    // put, but the event is still raised.
    JumpTo(MyTransform, floor->MyTransform->GetPosition(), 4, 1, 1).Ease(JumpCurve);
    RotateBy(MyTransform->GetChild(0), {0, 0, 180}, 1).Ease(JumpCurve);
    ElementCordinate = floor->ElementCordinate;
  }
  OnInteractEvent.Invoke();
}

}  // namespace Rur3E
