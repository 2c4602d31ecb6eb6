#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Math/Curve.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SwipeGestures.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

namespace engine {
class BoxCollider;
class Rigidbody;
}  // namespace engine

class GridElementBase;
// What stands on each place of a board, by lane and cell; none where nothing does.
using ElementGrid = std::vector<std::vector<engine::Ref<GridElementBase>>>;

// A further cell that an element covers.
struct ChildBlock {
  engine::Ref<GridElementBase> GridElementComponent;  // stands for that cell
  engine::Vector2Int ElementCordinateOffset;          // from the owner's cell
  RECORD(ChildBlock)
};

// Stands on a board's cell: floor to cross, or an obstacle.
class GridElementBase : public engine::Component {
 public:
  std::string GridElementTypeID;
  engine::Vector2Int ElementCordinate;  // lane and cell
  bool IsMultipleBlockElement = false;
  std::vector<ChildBlock> BlocksToOverride;
  engine::Ref<engine::Transform> MyTransform;
  engine::SceneEvent OnAwakeEvent;
  engine::SceneEvent OnInteractEvent;  // for derived elements to raise

  virtual void OnInteract() = 0;  // the player comes over it
  virtual void MyAwake() {}
  virtual void SetupBlock() {}

  void Setup(int i, int j) { ElementCordinate = {i, j}; }
  void SetupMultipleBlockElement(ElementGrid& grid);
  void SetupCollider();

  void OnCreated() override;

 private:
  engine::Ref<engine::BoxCollider> _boxCollider;
  COMPONENT(GridElementBase, engine::Component)
};

// One that designers wire: a goal, a trap, a wall.
class GridElementEvent : public GridElementBase {
 public:
  void OnInteract() override { OnInteractEvent.Invoke(); }
  COMPONENT(GridElementEvent, GridElementBase)
};

// Builds a board from a level's text. Obstacles must close it on all sides.
class GenericGridLevelController : public GenericStraightRunnerLevelController {
 public:
  ElementGrid Grid;

  void Setup() override;
  std::vector<engine::Ref<GridElementBase>> FindAllTilesOfType(const std::string& elementID) const;
  int FindMaxGridHeight() const;  // the longest lane of the level
  COMPONENT(GenericGridLevelController, GenericStraightRunnerLevelController)
};

// Moves a piece across the board, one move at a time.
class GenericGridMovementController : public engine::Component {
 public:
  engine::Curve MoveCurve = engine::Curve::Linear();  // ease of the move
  engine::SceneEvent OnMovementStart;
  engine::SceneEvent OnMovementStop;                  // it arrived
  SafeEvent<> OnMovementFinish;                       // the next move may begin
  SafeEvent<SwipeDirection> OnMovementStopDirection;  // it arrived

  float GetSpeed() const { return _playerMoveSpeed; }
  float GetMoveDelay() const { return _delayBeforeNextMove; }
  void MoveTo(const engine::Vector3& endPos, SwipeDirection dir, float distance);  // distance in cells
  void Unsetup();

 private:
  engine::Routine MoveCRT(engine::Vector3 endPos, SwipeDirection dir, float distance);

  engine::Ref<engine::Rigidbody> _myRigidbody;
  float _playerMoveSpeed = 5;          // cells per second
  float _delayBeforeNextMove = 0.15f;  // seconds after arriving
  engine::Tween _move;
  COMPONENT(GenericGridMovementController, engine::Component)
};

enum class GridPlayerStateEnum { Idle, Moving };

// Sends the player's piece across the board with each swipe, up to the next obstacle.
class GenericGridPlayerController : public engine::Component {
 public:
  engine::SceneEvent OnStateChanged;

  virtual void Setup(const engine::Vector2Int& elementCordinate);  // the lane and cell where the piece stands
  virtual void Unsetup();
  virtual void ResetTempValues();  // the move is over

  bool CanMove() const { return _canMove; }
  void SetCanMove(bool canMove) { _canMove = canMove; }
  GridPlayerStateEnum GetCurrentPlayerState() const { return _currentPlayerState; }
  void SetCurrentPlayerState(GridPlayerStateEnum state);

 private:
  void OnSwipeCallback(SwipeDirection direction);
  void InteractWithElementsOnWay();
  void MovementFinishCallback();
  engine::Routine InteractCRT();

  engine::Ref<engine::Transform> _myTransform;
  engine::Ref<GenericGridMovementController> _movementController;
  engine::Ref<GenericGridLevelController> _levelController;
  engine::LayerMask _obstacleLayer;
  float _maxMovementDistance = 50;  // how far it sees obstacles
  GridPlayerStateEnum _currentPlayerState = GridPlayerStateEnum::Idle;
  engine::Vector2Int _playerCurrentCoordinates;
  std::vector<engine::Ref<GridElementBase>> _elementsOnWay;  // in the order they are crossed
  engine::Vector2Int _currentCoordinateTarget;
  bool _canMove = false;
  COMPONENT(GenericGridPlayerController, engine::Component)
};
