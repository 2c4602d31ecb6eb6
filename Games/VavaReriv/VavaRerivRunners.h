#pragma once

#include <optional>

#include "Engine/Math/Vector.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"

namespace engine {
class Rigidbody;
}
class SimpleAnimationController;
class VavaRerivLevelController;
class VavaRerivLevelTemplateData;
class VavaRerivPlayerTrailController;

// A runner, the player's or an enemy: it never stands still but to build a ladder, climbs that, and is pushed onto the
// next floor.
class VavaRerivEntityController : public engine::Component {
 public:
  enum class StateType { Idle, Moving, BuildingLadder, MovingToLadder, ClimbingLadder, InAir, Landed, Dead, Won };

  // At that spawn point of the level that stands, and knowing it. None if there is no such point.
  static engine::Ref<VavaRerivEntityController> Spawn(const engine::Ref<engine::SceneObject>& original, int spawnPoint);

  engine::Ref<engine::Rigidbody> MainRigidbody;
  engine::Ref<engine::Transform> RootTransform;                // what the camera follows
  engine::Ref<engine::Transform> RotationTransform;            // turned the way the player runs
  engine::Ref<SimpleAnimationController> AnimationController;  // may be none
  engine::Ref<VavaRerivPlayerTrailController> TrailController;
  float Speed = 5;                    // metres per second, running and climbing
  float UnscaledSpeed = 5;            // in slow motion
  float AnimationSpeedFactor = 0.2f;  // for each metre per second
  float MaxAnimationSpeedFactor = 2;
  engine::Vector3 MoveDirection{0, 0, 1};
  float DeltaDirectionRotFactor = 225;  // degrees for a drag across the screen
  float ClimbJumpHeight = 2;            // metres above the next floor
  float ClimbedPushFactor = 4;          // metres per second forward, from there
  engine::LayerMask FloorLayerMask = engine::LayerMask::All();
  engine::LayerMask OtherPlayerLayerMask = engine::LayerMask::All();  // other runners and their humans
  bool InputEnabled = true;                                           // off for a moment after a turn-around

  engine::Ref<VavaRerivLevelController> LevelController;
  engine::Ref<VavaRerivLevelTemplateData> LevelData;
  int CurrentFloor = 0;
  StateType CurrentStateType = StateType::Idle;
  SafeEvent<> OnStartClimbingLadder;  // the player's only
  SafeEvent<> OnVavaRerivReached;     // it has landed on the next floor

  bool IsRoaming() const { return CurrentStateType == StateType::Idle || CurrentStateType == StateType::Moving; }
  bool HasFinished() const { return CurrentStateType == StateType::Dead || CurrentStateType == StateType::Won; }

  void OnPhysicsStep() override;
  virtual void Move();
  virtual void FinishLevel(StateType victoryState) {}

  void TurnAround();
  void StartBuildingLadder();
  void ClimbLadder(const engine::Vector3& nextToLadderPos);
  void EnableMovement();
  void StopMovement();

  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  float GetCurrentSpeed() const;
  bool ApproachLadder(float nearEnough);  // a step; true when the climb has begun instead

  std::optional<engine::Vector3> _targetDestination;
  float _turnedAroundAt = 0;

 private:
  void OnGameWon(int levelIndex);
  void OnGameOver(int levelIndex);
  void StandStill();
  void SetAnimationSpeed();
  void Climb();
  void LookForLanding();
  COMPONENT(VavaRerivEntityController, engine::Component)
};

// The runner that the finger steers. It turns around at the floor's edge.
class VavaRerivPlayerController : public VavaRerivEntityController {
 public:
  void SetMoveDirection(const engine::Vector2& delta);  // as the joystick gives it
  void RotateDeltaXLocal(float delta);                  // in widths of the screen

  void OnPhysicsStep() override;
  void Move() override;
  void FinishLevel(StateType victoryState) override;
  COMPONENT(VavaRerivPlayerController, VavaRerivEntityController)
};

// Turns the player around. Enemies find their way past it.
class VavaRerivObstacle : public engine::Component {
 public:
  void OnCollisionBegin(const engine::Collision& collision) override;
  COMPONENT(VavaRerivObstacle, engine::Component)
};
