#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Rectangle.h"
#include "Games/DiDur/DiDurTraffic.h"

class DiDurChaseCarMover;
class DiDurChasedCar;
class DiDurChasePlayerController;
class DiDurChasingOtherCars;

// A strip of map that shows how far ahead the fleeing car is.
class DiDurGpsController : public engine::Component {
 public:
  static constexpr const char* MainTex = "_MainTex";

  engine::Ref<engine::Canvas> GpsCanvas;

  void Play();
  void SetEnemyDistance(float f);  // 1: as at the start; 0: caught up

  void OnCreated() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Image> _image;
  engine::Ref<engine::Rectangle> _line, _enemy;
  engine::Vector2 _speed;  // of the map, in pictures per second
  engine::Ref<engine::Material> _material;
  engine::Vector2 _offset;
  engine::Vector2 _startAnchoredPosition;
  COMPONENT(DiDurGpsController, engine::Component)
};

// The root of a chase, which runs along z. It holds all the tuning, hands it to its parts, and then switches them on.
// Metres and metres per second.
class DiDurChasingController : public engine::Component {
 public:
  float EndOfMapOffset = 0;                        // so far before the first lane's end the police car draws level
  float PlayerCarSpeed = 0;                        // replaced by the speed that this takes
  float PlayerCarSideSpeed = 0;                    // metres for a drag across the screen
  engine::Vector2 PlayerSteeringWheelMinMaxAngle;  // degrees to the right and to the left; 180 is straight
  float PlayerSteeringSpeed = 0;
  std::vector<engine::Ref<DiDurLane>> Lanes;  // the level's
  float EnemyCarSpeed = 0;
  float EnemyCarSideSpeed = 0;
  engine::Ref<engine::SceneObject> EnemyCarToSpawn;
  float EnemyStartDistance = 0;
  float SideAmountToMoveToAvoidCars = 0;
  float DistanceBetweenEnemyAndPlayerToWin = 0;
  float OtherCarsSpeed = 0;
  float OtherCarsSideSpeed = 0;
  std::vector<engine::Ref<engine::SceneObject>> CarsToSpawn;
  int NumberOfCars = 0;
  float DistanceBetweenCarsMin = 0, DistanceBetweenCarsMax = 0;
  float StartSpawnPositionFromPlayerCar = 0;  // backwards
  float DistanceToRespawn = 0;                // forwards
  float SideAmountToMoveToPassPlayer = 0;
  engine::Ref<DiDurGpsController> Gps;
  engine::Ref<engine::Animator> PlayerAnimator;  // enabled at the end

  engine::Vector3 Direction;
  engine::Vector3 Center;  // between the starts of the outer lanes
  SafeEvent<> OnCarChaseEnd;

  float GetDistance() const { return _distance; }
  void ReportDistance(float distance) { _distance = distance; }
  void WhenChaseIsOver() { OnCarChaseEnd.Invoke(); }
  engine::Routine Setup();
  void CalculateCarSpeed();

  void OnCreated() override { _distance = EnemyStartDistance; }
  void OnFirstFrame() override;

 private:
  void TunePlayerAndEnemy();
  void TuneTraffic();
  void PlaceOnLanes();

  engine::Ref<DiDurChasePlayerController> _playerController;  // these four begin disabled
  engine::Ref<DiDurChasedCar> _enemyCarController;
  engine::Ref<DiDurChasingOtherCars> _allOtherCarsController;
  engine::Ref<DiDurChaseCarMover> _movingOtherCarsController;
  engine::Ref<engine::Transform> _carRespawner;
  float _distance = 0;
  COMPONENT(DiDurChasingController, engine::Component)
};
