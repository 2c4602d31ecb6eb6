#pragma once

// What joystick shooters have in common: a body that walks and aims, enemies that alert each other, the roster that
// counts them, and the door that opens when enough are dead.

#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Physics.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Singleton.h"

class FollowTargetTransformController;
class GameplayBehaviourInputManagerJoystick;
class SimpleAnimationController;
class SpawnOutOfScreenController;

// The body of the player and of each enemy. Only the player's walks by itself, and counts kills.
class StickShooterBody : public engine::Component {
 public:
  enum class StateType { Idle, Moving, Dead, Won };

  engine::Ref<engine::Rigidbody> MainRigidbody;
  engine::Ref<engine::Transform> RootTransform;                // what the camera follows and others go for
  engine::Ref<engine::Transform> RotationTransform;            // turned to the target, or the way it walks
  engine::Ref<SimpleAnimationController> AnimationController;  // may be none
  float Speed = 5;                                             // metres per second
  float MaxAnimationSpeedFactor = 2;
  float AnimationSpeedFactor = 0.2f;  // per metre per second
  engine::Vector2 Velocity;           // the stick: x and z of the world, up to length 1
  StateType CurrentStateType = StateType::Idle;
  engine::LayerMask FloorLayerMask = engine::LayerMask::All();  // it stops where this ends
  SceneEventVector3 OnDie;
  SceneEventVector3 OnBulletFiredAtPosition;
  SceneEventInt OnPlayerKilledEnemyCountChanged;
  engine::SceneEvent OnPlayerKilledAllEnemies;
  bool IsPlayer = true;
  bool RotateInMoveDirection = false;
  engine::Ref<engine::Transform> GunTransform;  // the muzzle
  engine::Ref<engine::SceneObject> BulletTemplate;
  bool FireToTarget = true;  // off: along RotationTransform
  float FireDelay = 1.5f;    // seconds between shots
  float CurrentFireDelay = 0;
  float FireCheckUpOffset = 0.125f;  // metres
  float FireCheckRadius = 0.25f;
  engine::LayerMask FireCheckLayerMask = engine::LayerMask::All();  // what blocks a shot

  engine::Vector3 GetPosition() const { return MainRigidbody->GetPosition(); }
  bool IsAlive() const { return CurrentStateType != StateType::Dead; }
  int GetCurrentEnemyKilledCount() const { return _currentEnemyKilledCount; }
  void SetCurrentEnemyKilledCount(int value);
  void SetExternalVelocity(engine::Vector2 delta) { Velocity = {-delta.x, delta.y}; }  // as the joystick tells it

  virtual void Die();
  void OnKilledEnemy(engine::Vector3) { SetCurrentEnemyKilledCount(_currentEnemyKilledCount + 1); }
  virtual void OnPlayerKiledEnoughEnemies() { OnPlayerKilledAllEnemies.Invoke(); }
  void OnGameWon(int levelIndex);

  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  bool IsSteered() const { return IsPlayer && IsAlive() && CurrentStateType != StateType::Won; }
  engine::Vector3 Walk(float speed);  // one physics step; gives the way it is steered
  void Face(const engine::Vector3& way);
  bool IsLineOfFireClear(const engine::Vector3& from, const engine::Vector3& target) const;
  engine::Ref<engine::SceneObject> LaunchBullet(const engine::Vector3& from, const engine::Vector3& target);
  static bool CountDown(float& delay);  // true when it has run out

 private:
  void Stand(StateType state);

  int _currentEnemyKilledCount = 0;
  COMPONENT(StickShooterBody, engine::Component)
};

// An enemy on the roster. It passes a target on to its neighbours, and they to theirs.
class StickShooterEnemy : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  float DelayFromKillToDisappear = 2;  // seconds
  bool CanUpdate = false;              // it is in play
  bool UseBroadcast = true;
  float MinDelaySinceLastBroadcast = 1;  // seconds in which it takes no second alert: that ends the chain
  double LastBroadcastReceiveTime = 0;
  float BroadcastRadius = 5;  // metres
  engine::LayerMask BroadcastLayerMask = engine::LayerMask::All();

  virtual StickShooterBody& GetBody() const = 0;
  virtual bool IsOnScreen() const = 0;
  virtual void Setup() { CanUpdate = true; }
  virtual void Stop() { CanUpdate = false; }
  void Die();
  void BroadcastTarget(engine::Ref<engine::Transform> targetTransform);
  virtual void ReceiveTarget(engine::Ref<engine::Transform> targetTransform);

  void OnReset() override;

 protected:
  virtual void TakeTarget(const engine::Ref<engine::Transform>& target) = 0;
  virtual engine::Ref<engine::Transform> FindKiller() const = 0;  // whom its death sets the others on; may be none
  COMPONENT(StickShooterEnemy, engine::Component)
};

// Puts the player on the level's first child, with the camera and the joystick on them.
class StickShooterMain : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<FollowTargetTransformController> FollowTargetController;
  engine::Ref<GameplayBehaviourInputManagerJoystick> Joystick;

  engine::Ref<StickShooterBody> PlayerInstance;

  void OnJoystickDeltaChanged(engine::Vector2 delta);

  void OnCreated() override;
  void Unsetup(bool) override {}

 protected:
  void SpawnPlayer(const engine::Ref<engine::SceneObject>& levelTemplate);
  COMPONENT(StickShooterMain, GameplayBehaviourBase)
};

// Builds the level, knows its enemies, brings more from outside the screen, and tells when enough are dead. It is set
// up after the main controller.
class StickShooterRoster : public GameplayBehaviourBaseUpdateable {
 public:
  inline static Singleton<StickShooterRoster> Instance;

  engine::Ref<StickShooterMain> MainController;
  int MaxEnemyCount = 3;  // the spawner rests when so many live
  engine::Ref<engine::SceneObject> EnemyTemplate;
  engine::Ref<::SpawnOutOfScreenController> SpawnOutOfScreenController;
  bool UseSpawner = true;
  SafeEvent<engine::Vector3> OnPlayerKilledEnemy;
  engine::SceneEvent OnPlayerKilledEnoughEnemies;

  engine::Ref<engine::SceneObject> LevelInstance;
  int RequiredKillCount = 10;
  std::vector<engine::Ref<StickShooterEnemy>> AllAgents;  // the living
  std::vector<engine::Ref<StickShooterEnemy>> DeadAgents;

  engine::Ref<StickShooterEnemy> FindClosestOnScreen(const engine::Vector3& point) const;
  void Kill(engine::Ref<StickShooterEnemy> agent);
  void SpawnAgent(engine::Vector3 position);
  void OnPlayerKilledEnemyCountChanged(int count);

  void OnFirstFrame() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override {}

 protected:
  void BuildLevel(const engine::Ref<engine::SceneObject>& levelTemplate, float shareToKill);

 private:
  void Enlist(const engine::Ref<StickShooterEnemy>& agent);
  void StopAgents();
  COMPONENT(StickShooterRoster, GameplayBehaviourBaseUpdateable)
};

// Two leaves that slide apart when enough enemies are dead.
class StickShooterDoor : public engine::Component {
 public:
  engine::Ref<engine::Transform> LeftTransform;
  engine::Ref<engine::Transform> RightTransform;
  float OpeningTime = 0.5f;  // seconds
  engine::Curve OpeningCurve = engine::Curve::EaseInOut();
  engine::Vector3 OpeningOffsetLeft{1, 0, 0};  // metres, within their parents
  engine::Vector3 OpeningOffsetRight{-1, 0, 0};
  engine::SceneEvent OnDoorOpened;

  void OnKilledEnough() { OpenDoor(); }
  void OpenDoor() { StartRoutine(OpenDoorCRT()); }

  void OnCreated() override;

 private:
  engine::Routine OpenDoorCRT();
  COMPONENT(StickShooterDoor, engine::Component)
};
