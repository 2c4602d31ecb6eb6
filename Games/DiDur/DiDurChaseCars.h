#pragma once

// What drives in a chase. Speeds, ranges and gaps come from the DiDurChasingController.

#include "Engine/Audio/AudioSource.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Light.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/DiDur/DiDurChase.h"
#include "ZidFramework/Core/PrimaryPointer.h"

// The police car: it drives by itself, and drags move it sideways.
class DiDurChasePlayerController : public engine::Component {
 public:
  static constexpr const char* EmissionColorPropertyId = "_EmissionColor";

  engine::Ref<engine::Camera> FpsCamera;
  engine::Ref<engine::Transform> EnemyCar;
  engine::Ref<DiDurChasingController> ChasingController;
  engine::Ref<engine::Light> SirensLight;
  engine::Ref<engine::Canvas> SirensCanvas;
  engine::Gradient SirensColorGradient;  // its alpha is the light's strength
  engine::Ref<engine::Image> SirensGradientImage;
  engine::Ref<engine::AudioSource> SirensLoop;  // optional
  float SirensLoopTime = 2;                     // seconds
  engine::Ref<engine::MeshRenderer> SirenRenderer;
  engine::Ref<engine::Material> SirensFlashingMaterial;
  engine::Ref<engine::SceneObject> MoveCarsTrigger;  // active while the sirens are on
  engine::Ref<engine::Transform> SteeringWheel;
  engine::Vector2 MinMaxSteeringAngle;
  float SteeringSpeed = 0;
  float PlayerSpeed = 0;
  float XDeltaPositionFactor = 3;
  engine::Vector2 PlayerXmovementRange{2, -2};  // right, left

  void StopCar() { PlayerSpeed = XDeltaPositionFactor = 0; }
  void SirensButtonListener();
  void SteerTheWheel(float direction);
  void UpdateSirens();

  void OnEnabled() override;
  void OnFrame() override;

 private:
  engine::Routine DistanceChecker();

  bool _areSirensActive = false;
  double _sirensStartTime = 0;
  float _sirensLightIntensityCache = 0;
  engine::Ref<engine::Material> _materialCopy;
  engine::RoutineHandle _carTrackerCRT;
  RelativeDrag _drag;
  engine::Vector3 _direction;
  COMPONENT(DiDurChasePlayerController, engine::Component)
};

// The fleeing car. It swerves round the traffic that its trigger meets, along its own up axis: lay it on its side.
class DiDurChasedCar : public engine::Component {
 public:
  engine::Ref<DiDurChasePlayerController> PlayerController;
  float CarSpeed = 0;
  float CarSideMoveSpeed = 0;
  float MinimumSpaceOnTheSide = 0;
  float DistanceToMove = 0;      // the local x that it swerves to
  bool DirectionToMove = false;  // true: to the left
  engine::Vector3 Direction;
  engine::Ref<engine::SceneObject> Arrow;  // marks it

  void StopCar();

  void OnEnabled() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnFrame() override;

 private:
  float _otherPositionDif = 0;
  COMPONENT(DiDurChasedCar, engine::Component)
};

// The traffic, which moves as one. Its cars have the tag Obstacle.
class DiDurChasingOtherCars : public engine::Component {
 public:
  engine::Ref<DiDurChasingController> ChasingController;
  float CarSpeed = 0;
  std::vector<engine::Ref<DiDurLane>> Lanes;
  std::vector<engine::Ref<engine::SceneObject>> CarTemplates;
  int StartNumberOfCars = 0;
  float DistanceBetweenCarsMin = 0, DistanceBetweenCarsMax = 0;
  float StartSpawnPositionOffsetFromPlayerCar = 0;
  engine::Ref<engine::Transform> PlayerCar;
  engine::Vector3 Direction;

  void SpawnCars();  // in rows that are twice as far apart as the first two lanes begin
  void NextCarPosition(const engine::Ref<engine::Transform>& car);
  void StopAllCars() { CarSpeed = 0; }

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  float _lastCarPos = 0;
  float _startPosZ = 0;
  float _lanesDist = 0;
  COMPONENT(DiDurChasingOtherCars, engine::Component)
};

// A trigger behind the police car that sends traffic to the front again.
class DiDurCarRespawner : public engine::Component {
 public:
  engine::Ref<DiDurChasingOtherCars> AllOtherlCarsController;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DiDurCarRespawner, engine::Component)
};

// A trigger before the police car, and its child: traffic in it makes way, and the car with the tag Enemy can be
// caught.
class DiDurChaseCarMover : public engine::Component {
 public:
  engine::Ref<DiDurChasePlayerController> PlayerController;
  float CarSideMoveSpeed = 0;
  float MinimumSpaceOnTheSide = 0;
  float EnemyDistanceToWinn = 0;
  engine::Ref<DiDurChasingController> ChasingController;

  void OnFirstFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnFrame() override;

 private:
  struct SideStep {
    engine::Ref<engine::Transform> Car;
    float TargetX;
    float Way;  // 1 to the right, -1 to the left
  };
  void MakeWay(engine::Transform& car);

  std::vector<SideStep> _carsToMoveList;
  engine::Ref<engine::Transform> _enemyCar;  // once it was in the trigger
  COMPONENT(DiDurChaseCarMover, engine::Component)
};

// Knocks traffic away. It has a body, and lies two levels below what takes the wrecks.
class DiDurChaseCarCrash : public engine::Component {
 public:
  engine::Ref<DiDurChasingController> ChasingController;

  void OnCollisionBegin(const engine::Collision& collision) override;
  COMPONENT(DiDurChaseCarCrash, engine::Component)
};
