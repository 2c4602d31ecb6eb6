#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Layers.h"
#include "Games/Rur3E/Rur3EGrid.h"
#include "ZidFramework/Core/SwipeGestures.h"

namespace Rur3E {

enum class PlayerStateEnum { Idle, Moving };

// The mop. Each swipe slides it up to the next thing in its way, and it cleans the tiles that it crosses.
class Rur3EPlayerMainController : public engine::Component {
 public:
  engine::Curve MoveCurve = engine::Curve::Linear();
  engine::Curve ScaleCurve = engine::Curve::Linear();  // these two are not read
  engine::Curve ScaleInPlaceCurve = engine::Curve::Linear();
  engine::SceneEvent OnStateChanged;
  engine::SceneEvent OnMovementStart;
  engine::SceneEvent OnMovementEnd;
  SafeEvent<> OnMovementFinish;  // the pause after a slide is over too

  bool CanMove() const { return _canMove; }
  void SetCanMove(bool canMove) { _canMove = canMove; }
  PlayerStateEnum GetCurrentPlayerState() const { return _currentPlayerState; }
  void SetCurrentPlayerState(PlayerStateEnum state);
  static engine::Vector3 GetVectorFromDirection(SwipeDirection dir);
  static engine::Vector3 GetScaleFromDirectionNormalized(SwipeDirection dir);

  void Setup(const engine::Vector2Int& elementCordinate);
  void Unsetup();
  void OnSwipeCallback(SwipeDirection dir);
  void OnFrame() override;

 private:
  std::optional<engine::Vector3> FindPositionToMoveTo(const engine::Vector3& dirVec);  // none: the way is open-ended
  engine::Ref<Rur3EGridElementBase> ShootRayToFindObstacle(const engine::Vector3& dir) const;
  static engine::Vector2Int FindFloorCloseToObstacle(const engine::Vector2Int& obstacleCoords,
                                                     const engine::Vector3& dirVec);
  // The two lie in one line.
  void PopulateFloorsBetweenStartAndEndCoordinate(engine::Vector2Int cell, const engine::Vector2Int& floorCoords);
  void AddFloorBlockToCleaningList(const engine::Vector2Int& coords);
  void MoveTo(const engine::Vector3& endPos, SwipeDirection dir);
  engine::Routine MoveInDirectionTweenCRT(engine::Vector3 endPos, SwipeDirection dir);
  engine::Routine CleanFloor(std::vector<engine::Ref<Rur3EGridElementFloor>> floors);
  float GetSecondsPerTile() const { return 1 / std::max(_playerMoveSpeed, 0.01f); }
  void InteractWithObstacle();
  void ScalePlayerTween(SwipeDirection dir);
  void MovementFinishCallback() { SetCurrentPlayerState(PlayerStateEnum::Idle); }
  void ResetTempValues();

  engine::Ref<engine::Rigidbody> _myRigidbody;
  engine::Ref<engine::MeshRenderer> _myRenderer;  // what squashes and pulses
  engine::Ref<engine::Transform> _myTransform;
  engine::LayerMask _obstacleLayer;
  float _playerMoveSpeed = 5;            // tiles per second
  float _delayBeforeSecondMove = 0.15f;  // seconds
  float _timeForIdle = 3;                // seconds between pulses

  PlayerStateEnum _currentPlayerState = PlayerStateEnum::Idle;
  bool _canMove = false;
  engine::Vector2Int _playerCurrentCoordinates;
  engine::Vector2Int _currentCoordinateTarget;
  std::vector<engine::Ref<Rur3EGridElementFloor>> _floorsOnTheWay;
  engine::Ref<Rur3EGridElementBase> _currentObstacleHit;
  engine::Ref<Rur3E_GenericGridLevelController> _levelController;
  engine::Ref<Rur3EGridElementPlayer> _playerElement;
  float _timerForIdle = 0;
  engine::Tween _idleTweener;
  engine::Tween _moveScaleTweener;
  COMPONENT(Rur3EPlayerMainController, engine::Component)
};

// Only a mark on a mop.
class Rur3EPlayerMovementController : public engine::Component {
  COMPONENT(Rur3EPlayerMovementController, engine::Component)
};

}  // namespace Rur3E
