#pragma once

#include <vector>

#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Widgets.h"
#include "Games/RuvarEvuva/RuvarEvuvaMainController.h"

class RuvarEvuvaCubePickup;
class RuvarEvuvaObstacleWall;

// Steers a rider: for the lowest column of a wall that is near, else for the nearest cube it senses, else to and fro.
class RuvarEvuvaEnemyController : public engine::Component {
 public:
  engine::Ref<RuvarEvuvaEntityController> EntityController;
  float InitialTimeWithoutXMovement = 0;  // seconds
  float XSpeed = 5;                       // metres per second, times the rider's XDeltaPositionFactor
  float InitialForwardSpeedFactor = 1;
  engine::Vector2 ForwardSpeedOffsetRange{-0.1f, 0.1f};      // by which that drifts
  engine::Vector2 ForwardSpeedChangeDelayRange{0.5f, 1.5f};  // seconds
  float TargetForwardSpeedFactor = 0;                        // it starts with this one
  float WallDistance = 10;                                   // metres
  float WanderTimeScale = 0.25f;                             // radians per second
  float WanderAmplitude = 3;                                 // metres
  float WanderTimeOffset = 0;                                // radians

  float InitialX = 0;
  float WantedX = 0;
  engine::Ref<RuvarEvuvaObstacleWall> NextWall;
  std::vector<engine::Ref<RuvarEvuvaCubePickup>> PickupsInTrigger;

  void Setup(float endPosition, int index);
  void Stop();
  bool TryGoingToPickup();

  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  void ChooseX();
  engine::Routine SpeedCRT();
  engine::Routine FindWallsCRT();

  std::vector<engine::Ref<RuvarEvuvaObstacleWall>> _wallList;  // those ahead, the nearest first
  COMPONENT(RuvarEvuvaEnemyController, engine::Component)
};

// Puts the enemies on the track, each in its colours.
class RuvarEvuvaEnemyMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<GenericStraightRunnerLevelController> LevelController;  // set up before this
  engine::Ref<RuvarEvuvaVisualController> VisualController;
  engine::Ref<RuvarEvuvaEnemyController> EnemyTemplate;
  int EnemyCount = 1;  // each needs a place and a colour
  std::vector<engine::Ref<engine::Transform>> EnemySpawnTransformList;
  std::vector<engine::Ref<RuvarEvuvaEnemyController>> EnemyInstanceList;

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { EnemyInstanceList.clear(); }

 private:
  void SpawnEnemy(const engine::Vector3& position, int index);
  COMPONENT(RuvarEvuvaEnemyMainController, GameplayBehaviourBase)
};

// Tells the riders who leads, and shows how far each enemy is. Set up after the player and the enemies.
class RuvarEvuvaEntityTrackPositionController : public GameplayBehaviourBaseUpdateable {
 public:
  struct EnemySliderData {
    engine::Ref<engine::Image> FillImage;
    engine::Ref<engine::Slider> Slider;
    RECORD(EnemySliderData)
  };

  engine::Ref<RuvarEvuvaMainController> MainController;
  engine::Ref<RuvarEvuvaEnemyMainController> EnemyMainController;
  engine::Ref<RuvarEvuvaVisualController> VisualController;
  std::vector<EnemySliderData> EnemySliderDataList;
  std::vector<engine::Ref<RuvarEvuvaEntityController>> AllEntities;  // the player first

  void Setup() override;
  void CustomUpdate() override;

 private:
  void SetLeader(const engine::Ref<RuvarEvuvaEntityController>& leader);

  engine::Ref<RuvarEvuvaEntityController> _currentFirstEntity;
  float _endZPosition = 0;
  COMPONENT(RuvarEvuvaEntityTrackPositionController, GameplayBehaviourBaseUpdateable)
};
