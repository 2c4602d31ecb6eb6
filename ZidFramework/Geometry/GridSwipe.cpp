/*
 * Fills a board with a level's elements and slides the player's piece over it. A swipe casts a ray
 * to the next obstacle, collects the elements up to the cell before it and starts the move. The
 * movement controller's start event then sets off the interactions, and its finish event commits
 * the new cell and frees the piece for the next swipe. The player's Setup connects these events
 * and its Unsetup takes them apart, so the two belong in pairs.
 */
#include "ZidFramework/Geometry/GridSwipe.h"

#include <algorithm>

#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Log.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

bool IsOnBoard(const ElementGrid& grid, const Vector2Int& cell) {
  return cell.x >= 0 && cell.x < std::ssize(grid) && cell.y >= 0 && cell.y < std::ssize(grid[cell.x]);
}

void PutOnBoard(ElementGrid& grid, GridElementBase& element) {
  const Vector2Int cell = element.ElementCordinate;
  if (IsOnBoard(grid, cell)) {
    grid[cell.x][cell.y] = &element;
  } else {
    LogWarning("Grid element \"", element.GetObject().Name, "\" lies outside the grid, at ", cell.x, ", ", cell.y);
  }
}

}  // namespace

DESCRIBE(ChildBlock, FIELDS(GridElementComponent, ElementCordinateOffset))

// ----------------------------------------------------------------------------------------------------------- the board

DESCRIBE(GridElementBase,
         FIELDS(GridElementTypeID, ElementCordinate, IsMultipleBlockElement, BlocksToOverride, OnAwakeEvent,
                OnInteractEvent),
         OPERATIONS(OnInteract, SetupCollider))

void GridElementBase::OnCreated() {
  // MyTransform is set first so that MyAwake can use it, and the event comes last, when the
  // derived element has done its own part.
  MyTransform = &GetTransform();
  MyAwake();
  OnAwakeEvent.Invoke();
}

void GridElementBase::SetupMultipleBlockElement(ElementGrid& grid) {
  PutOnBoard(grid, *this);
  // Needs the owner's ElementCordinate, so Setup has to come first: an owner at (2, 3) with an
  // offset of (1, 0) puts that block at (3, 3).
  for (const ChildBlock& block : BlocksToOverride) {
    block.GridElementComponent->ElementCordinate = ElementCordinate + block.ElementCordinateOffset;
    PutOnBoard(grid, *block.GridElementComponent);
  }
}

void GridElementBase::SetupCollider() {
  _boxCollider = Find<BoxCollider>();
  _boxCollider->IsTrigger = true;
  _boxCollider->Size = {0.5f, 1, 0.5f};
  _boxCollider->Center = {0, 0.5f, 0};
}

DESCRIBE(GridElementEvent)

DESCRIBE(GenericGridLevelController)

void GenericGridLevelController::Setup() {
  const std::vector<LaneData> lanes = GetLanes();
  const int laneCount = static_cast<int>(lanes.size());
  // Every lane gets the height of the longest one, so the cells past a shorter lane's end stay
  // null.
  Grid.assign(laneCount, std::vector<Ref<GridElementBase>>(FindMaxGridHeight()));
  for (int lane = 0; lane < laneCount; ++lane)
    for (std::size_t cell = 0; cell < lanes[lane].IDList.size(); ++cell) {
      const Ref<SceneObject> instance =
          PlaceCell(lanes[lane].IDList[cell], {GetLaneX(lane, laneCount), 0, QuantSize * cell});
      if (!instance) continue;
      const Ref<GridElementBase> element = instance->Find<GridElementBase>();
      if (!element) {
        LogWarning("Grid element \"", instance->Name, "\" has no GridElementBase component");
        continue;
      }
      element->Setup(lane, cell);
      if (element->IsMultipleBlockElement) {
        element->SetupMultipleBlockElement(Grid);
      } else {
        // Lanes are filled in order and the last write to a cell stands, so an element in a later
        // lane replaces a block put there by an earlier owner.
        Grid[lane][cell] = element;
      }
    }
}

std::vector<Ref<GridElementBase>> GenericGridLevelController::FindAllTilesOfType(const std::string& elementID) const {
  std::vector<Ref<GridElementBase>> found;
  for (const auto& lane : Grid)
    for (const Ref<GridElementBase>& element : lane)
      if (element && element->GridElementTypeID == elementID) found.push_back(element);
  return found;
}

int GenericGridLevelController::FindMaxGridHeight() const {
  std::size_t height = 0;
  for (const LaneData& lane : GetLanes()) height = std::max(height, lane.IDList.size());
  return static_cast<int>(height);
}

// ------------------------------------------------------------------------------------------------------------ the move

DESCRIBE(GenericGridMovementController,
         FIELDS(_myRigidbody, MoveCurve, _playerMoveSpeed, _delayBeforeNextMove, OnMovementStart, OnMovementStop),
         OPERATIONS(Unsetup))

void GenericGridMovementController::MoveTo(const Vector3& endPos, SwipeDirection dir, float distance) {
  OnMovementStart.Invoke();
  StartRoutine(MoveCRT(endPos, dir, distance));
}

// The arguments are taken by value because the routine outlives the call that starts it. Four
// cells at speed 5 take 0.8 s; with a delay of 0.15 s the finish event comes at 0.95 s, and the
// player stays Moving until then.
Routine GenericGridMovementController::MoveCRT(Vector3 endPos, SwipeDirection dir, float distance) {
  const float duration = distance / _playerMoveSpeed;
  _move = TweenValue(_myRigidbody, &Rigidbody::GetPosition, &Rigidbody::MovePosition, endPos, duration).Ease(MoveCurve);
  co_await Seconds(duration);
  OnMovementStop.Invoke();
  OnMovementStopDirection.Invoke(dir);
  co_await Seconds(_delayBeforeNextMove);
  OnMovementFinish.Invoke();
}

void GenericGridMovementController::Unsetup() {
  // The name has to match the method's. A move stopped here raises no finish event, so it is the
  // player's next Setup that brings the state back to Idle.
  StopRoutines("MoveCRT");
  _move.Kill();  // else it went on in the next level
}

// ---------------------------------------------------------------------------------------------------------- the player

DESCRIBE(GenericGridPlayerController, FIELDS(_movementController, _obstacleLayer, _maxMovementDistance, OnStateChanged),
         OPERATIONS(Setup, Unsetup, SetCanMove))

void GenericGridPlayerController::Setup(const Vector2Int& elementCordinate) {
  _levelController = FindInScenes<GenericGridLevelController>();
  _myTransform = &GetTransform();
  _playerCurrentCoordinates = elementCordinate;
  SetCurrentPlayerState(GridPlayerStateEnum::Idle);

  SwipeGestureRecognizer::Instance->OnSwipeCompleted.AddListener({this, &Self::OnSwipeCallback});
  _movementController->OnMovementStart.AddListener({this, &Self::InteractWithElementsOnWay});
  _movementController->OnMovementFinish.AddListener({this, &Self::MovementFinishCallback});
  _movementController->OnMovementFinish.AddListener({this, &Self::ResetTempValues});
}

void GenericGridPlayerController::Unsetup() {
  StopRoutines("InteractCRT");
  if (const auto swipes = SwipeGestureRecognizer::Instance.GetStored())
    swipes->OnSwipeCompleted.RemoveListener({this, &Self::OnSwipeCallback});
  _movementController->OnMovementStart.RemoveListener({this, &Self::InteractWithElementsOnWay});
  _movementController->OnMovementFinish.RemoveListener({this, &Self::MovementFinishCallback});
  _movementController->OnMovementFinish.RemoveListener({this, &Self::ResetTempValues});
  _movementController->Unsetup();
  _myTransform = nullptr;
}

void GenericGridPlayerController::SetCurrentPlayerState(GridPlayerStateEnum state) {
  // The new state is stored before the event, so listeners already read it, and setting the same
  // state again raises nothing.
  if (std::exchange(_currentPlayerState, state) != state) OnStateChanged.Invoke();
}

void GenericGridPlayerController::OnSwipeCallback(SwipeDirection direction) {
  const Ref<GameplayManager> manager = GameplayManager::Instance;  // there may be no levels
  if (manager && !manager->IsInGameplay()) return;                 // swipes are heard in a pause too
  if (_currentPlayerState == GridPlayerStateEnum::Moving || !_canMove) return;
  // Indexed by SwipeDirection, so the order must follow that enum.
  constexpr Vector2Int kSteps[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}};  // lanes lie along x, their cells along z
  const Vector2Int step = kSteps[static_cast<int>(direction)];

  const Ray ray{_myTransform->GetPosition() + Vector3::Up * 0.5f, Vector3(step.x, 0, step.y)};
  const Hit hit = Physics::Raycast(ray, _maxMovementDistance, _obstacleLayer);
  const Ref<GridElementBase> obstacle = hit ? hit.Collider->Find<GridElementBase>() : nullptr;
  if (!obstacle) return LogWarning("Swipe ignored: no grid element would stop the piece");

  // A piece at (1, 0) swiped by (0, 1) towards an obstacle at (1, 5) gets the target (1, 4) and a
  // distance of 4, with the cells (1, 1) to (1, 4) on its way. An obstacle in the next cell gives
  // 0 and an empty way.
  const Vector2Int target = obstacle->ElementCordinate - step;
  const Vector2Int way = target - _playerCurrentCoordinates;
  const int distance = way.x * step.x + way.y * step.y;
  const ElementGrid& grid = _levelController->Grid;
  const auto elementAt = [&](const Vector2Int& cell) { return IsOnBoard(grid, cell) ? grid[cell.x][cell.y] : nullptr; };
  std::vector<Ref<GridElementBase>> elements;
  for (int i = 1; i <= distance; ++i) elements.push_back(elementAt(_playerCurrentCoordinates + step * i));
  const Ref<GridElementBase> end = elementAt(target);
  // The checks work on local values, so a refused swipe leaves the piece's state as it was.
  if (!end || std::ranges::any_of(elements, [](const Ref<GridElementBase>& element) { return !element; }))
    return LogWarning("Swipe ignored: a cell on the way to ", target.x, ", ", target.y, " is empty");
  // The way must be stored before MoveTo, which raises the start event at once, and its listener
  // reads _elementsOnWay.
  _elementsOnWay = std::move(elements);
  _currentCoordinateTarget = target;
  SetCurrentPlayerState(GridPlayerStateEnum::Moving);
  _movementController->MoveTo(end->GetTransform().GetPosition(), direction, _elementsOnWay.size());
}

void GenericGridPlayerController::InteractWithElementsOnWay() { StartRoutine(InteractCRT()); }

Routine GenericGridPlayerController::InteractCRT() {
  // A copy, because ResetTempValues clears the member and this routine may still be waiting.
  const std::vector<Ref<GridElementBase>> elements = _elementsOnWay;
  for (std::size_t i = 0; i < elements.size(); ++i) {
    // The first element is met at once and the others one cell's time apart, 0.2 s at speed 5,
    // whatever the shape of MoveCurve.
    if (i > 0) co_await Seconds(1 / _movementController->GetSpeed());
    if (elements[i]) elements[i]->OnInteract();
  }
}

void GenericGridPlayerController::MovementFinishCallback() { SetCurrentPlayerState(GridPlayerStateEnum::Idle); }

void GenericGridPlayerController::ResetTempValues() {
  // During a move the piece still counts as standing on its old cell. An override has to call this
  // one, or the next swipe is measured from there.
  _playerCurrentCoordinates = _currentCoordinateTarget;
  _currentCoordinateTarget = {};
  _elementsOnWay.clear();
}
