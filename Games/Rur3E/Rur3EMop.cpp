/*
 * Turns a swipe into one slide of the mop along a grid line. A ray finds the obstacle, the cell in
 * front of it becomes the target, and the floors up to there are queued. Two routines then run
 * side by side: one slides the body, the other cleans the queue at the same pace. OnMovementFinish
 * closes the slide, making the mop idle again and turning the target into its current cell. Setup
 * must come before the first swipe, as it finds the grid and adds the listeners that Unsetup
 * removes.
 */
#include "Games/Rur3E/Rur3EMop.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Time.h"
#include "Games/Rur3E/Rur3ELogicController.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(Rur3E::Rur3EPlayerMainController,
         FIELDS(_myRigidbody, _myRenderer, _myTransform, MoveCurve, ScaleCurve, ScaleInPlaceCurve, _obstacleLayer,
                _playerMoveSpeed, _delayBeforeSecondMove, _timeForIdle, OnStateChanged, OnMovementStart, OnMovementEnd),
         OPERATIONS(SetCanMove))
DESCRIBE(Rur3E::Rur3EPlayerMovementController)

namespace Rur3E {
namespace {

// World x is grid x and world z is grid y. Rounding keeps a slightly inexact direction from being
// cut down to zero.
Vector2Int StepOf(const Vector3& direction) { return {RoundToInt(direction.x), RoundToInt(direction.z)}; }

}  // namespace

void Rur3EPlayerMainController::SetCurrentPlayerState(PlayerStateEnum state) {
  // The new state is stored before the listeners run, and setting the same state again raises
  // nothing.
  if (std::exchange(_currentPlayerState, state) != state) OnStateChanged.Invoke();
}

Vector3 Rur3EPlayerMainController::GetVectorFromDirection(SwipeDirection dir) {
  const Vector2Int onScreen = SwipeDirectionUtilities::ToVector2Int(dir);
  // An on-screen step of (0, 1) becomes (-1, 0, 0), and (1, 0) becomes (0, 0, 1).
  return Vector3(-onScreen.y, 0, onScreen.x);
}

Vector3 Rur3EPlayerMainController::GetScaleFromDirectionNormalized(SwipeDirection dir) {
  // This is no scale but the second factor of the cross product in ScalePlayerTween. With a scale
  // of (1, 1, 1), up and down give a punch of (0, 0.2, -0.2), the other two (-0.2, 0, 0.2).
  return dir == SwipeDirection::Up || dir == SwipeDirection::Down ? Vector3(0.2f, 0, 0) : Vector3(0, 0.2f, 0);
}

void Rur3EPlayerMainController::Setup(const Vector2Int& elementCordinate) {
  _levelController = FindInScenes<Rur3E_GenericGridLevelController>();
  _playerElement = Find<Rur3EGridElementPlayer>();
  _playerCurrentCoordinates = _playerElement->ElementCordinate = elementCordinate;
  SetCurrentPlayerState(PlayerStateEnum::Idle);
  SwipeGestureRecognizer::Instance->OnSwipeCompleted.AddListener({this, &Self::OnSwipeCallback});
  OnMovementFinish.AddListener({this, &Self::MovementFinishCallback});
  OnMovementFinish.AddListener({this, &Self::ResetTempValues});
}

void Rur3EPlayerMainController::Unsetup() {
  StopAllRoutines();
  _idleTweener.Complete();
  _moveScaleTweener.Complete();
  SwipeGestureRecognizer::Instance->OnSwipeCompleted.RemoveListener({this, &Self::OnSwipeCallback});
  OnMovementFinish.RemoveListener({this, &Self::MovementFinishCallback});
  OnMovementFinish.RemoveListener({this, &Self::ResetTempValues});
}

void Rur3EPlayerMainController::OnFrame() {
  if (_currentPlayerState != PlayerStateEnum::Idle) return;
  _timerForIdle += Time::Step;
  if (_timerForIdle < _timeForIdle) return;
  _timerForIdle = 0;
  Transform& look = _myRenderer->GetTransform();
  _idleTweener = PunchScale(&look, look.GetLocalScale() * 0.1f, 0.7f, 1, 0.5f);
}

void Rur3EPlayerMainController::OnSwipeCallback(SwipeDirection dir) {
  // Swipes are heard in a pause too.
  if (_currentPlayerState == PlayerStateEnum::Moving || !_canMove || !GameplayManager::Instance->IsInGameplay()) return;
  // The first swipe counts even if no way is found for it below.
  Rur3ELogicController::Instance->OnFirstSwipeCallback();
  const std::optional<Vector3> endPos = FindPositionToMoveTo(GetVectorFromDirection(dir));
  if (!endPos) return;
  // A pulse lasts 0.7 s and could still be running when ScalePlayerTween reads the scale, so it is
  // ended first.
  _idleTweener.Complete();
  MoveTo(*endPos, dir);
  OnMovementStart.Invoke();
  SetCurrentPlayerState(PlayerStateEnum::Moving);
}

std::optional<Vector3> Rur3EPlayerMainController::FindPositionToMoveTo(const Vector3& dirVec) {
  _currentObstacleHit = ShootRayToFindObstacle(dirVec);
  if (!_currentObstacleHit) return {};
  const Vector2Int target = FindFloorCloseToObstacle(_currentObstacleHit->ElementCordinate, dirVec);
  // What is on the move may be seen in this line while its cell lies in another.
  const Vector2Int way = target - _playerCurrentCoordinates;
  // From (2, 1) with step (0, 1), an obstacle at (2, 5) gives target (2, 4) and way (0, 3), which
  // is the step times 3. An obstacle at (3, 5) gives (1, 3), which is not the step times 4, and is
  // refused. With the obstacle right next to the mop the way is (0, 0) and passes: the mop stays
  // put but still touches the obstacle.
  const bool isAhead = way == StepOf(dirVec) * (std::abs(way.x) + std::abs(way.y));
  if (!isAhead || !_levelController->GetElement(target)) return {};
  _currentCoordinateTarget = target;
  // The queue is filled only after the checks, so a refused swipe leaves nothing in it.
  PopulateFloorsBetweenStartAndEndCoordinate(_playerCurrentCoordinates, target);
  return _levelController->GetCellPosition(target);  // not its element's place: a ball may have left
}

Ref<Rur3EGridElementBase> Rur3EPlayerMainController::ShootRayToFindObstacle(const Vector3& dir) const {
  // The ray starts half a unit above the mop, sees only _obstacleLayer and reaches 50 units. Null
  // makes the caller drop the swipe.
  const Hit hit = Physics::Raycast({_myTransform->GetLocalPosition() + Vector3::Up * 0.5f, dir}, 50, _obstacleLayer);
  return hit ? hit.Collider->Find<Rur3EGridElementBase>() : nullptr;
}

Vector2Int Rur3EPlayerMainController::FindFloorCloseToObstacle(const Vector2Int& obstacleCoords,
                                                               const Vector3& dirVec) {
  return obstacleCoords - StepOf(dirVec);
}

void Rur3EPlayerMainController::PopulateFloorsBetweenStartAndEndCoordinate(Vector2Int cell,
                                                                           const Vector2Int& floorCoords) {
  // The step is worked out once, so the loop ends only if both cells share a line, which the
  // caller has checked. The start is left out and the target included: (2, 1) to (2, 4) queues (2,
  // 2), (2, 3) and (2, 4).
  const Vector2Int step(std::clamp(floorCoords.x - cell.x, -1, 1), std::clamp(floorCoords.y - cell.y, -1, 1));
  while (cell != floorCoords) AddFloorBlockToCleaningList(cell += step);
}

void Rur3EPlayerMainController::AddFloorBlockToCleaningList(const Vector2Int& coords) {
  if (const auto floor = Cast<Rur3EGridElementFloor>(_levelController->GetElement(coords)))
    _floorsOnTheWay.push_back(floor);
}

void Rur3EPlayerMainController::MoveTo(const Vector3& endPos, SwipeDirection dir) {
  StartRoutine(MoveInDirectionTweenCRT(endPos, dir));
  StartRoutine(CleanFloor(_floorsOnTheWay));
}

// The arguments are taken by value because the routine outlives the call that starts it.
Routine Rur3EPlayerMainController::MoveInDirectionTweenCRT(Vector3 endPos, SwipeDirection dir) {
  // At 5 tiles per second, three queued floors take 0.6 s.
  const float duration = _floorsOnTheWay.size() * GetSecondsPerTile();
  // The namespace is needed, as the member MoveTo would hide the engine's function.
  engine::MoveTo(_myRigidbody, endPos, duration).Ease(MoveCurve);
  co_await Seconds(duration);
  InteractWithObstacle();
  ScalePlayerTween(dir);
  OnMovementEnd.Invoke();
  co_await Seconds(_delayBeforeSecondMove);
  OnMovementFinish.Invoke();
}

Routine Rur3EPlayerMainController::CleanFloor(std::vector<Ref<Rur3EGridElementFloor>> floors) {
  double due = Time::Now;  // by the clock, so that it keeps up with the slide at any frame rate
  // At 0.2 s a tile, three floors fall due at 0, 0.2 and 0.4 s. If a frame comes only at 0.5 s,
  // both late ones are cleaned in it. The list is the routine's own copy, so clearing the member
  // does not disturb it.
  for (const auto& floor : floors) {
    while (Time::Now < due) co_await NextFrame();
    floor->OnInteract();
    due += GetSecondsPerTile();
  }
}

void Rur3EPlayerMainController::InteractWithObstacle() {
  if (_currentObstacleHit) _currentObstacleHit->OnInteract();
}

void Rur3EPlayerMainController::ScalePlayerTween(SwipeDirection dir) {
  // The last squash must be over before the scale is read, or the new one would be measured from a
  // distorted look.
  _moveScaleTweener.Complete();
  Transform& look = _myRenderer->GetTransform();
  _moveScaleTweener = PunchScale(&look, Cross(look.GetLocalScale(), GetScaleFromDirectionNormalized(dir)),
                                 _delayBeforeSecondMove, 2, 1);
}

void Rur3EPlayerMainController::ResetTempValues() {
  // The target is taken as the mop's cell without a check, so this may run only after a slide.
  _playerCurrentCoordinates = _playerElement->ElementCordinate = std::exchange(_currentCoordinateTarget, {});
  _timerForIdle = 0;
  // Floors left here would be cleaned again by the next slide and would lengthen it.
  _floorsOnTheWay.clear();
}

}  // namespace Rur3E
