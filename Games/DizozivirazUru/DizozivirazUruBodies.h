#pragma once

#include <optional>
#include <vector>

#include "Games/DizozivirazUru/DizozivirazUruLevel.h"
#include "Games/DovazEvi/DovazEviHazards.h"
#include "ZidFramework/Core/SceneEvents.h"

// A racer in its lane, with a form for each vehicle. It moves as fast as that vehicle does on the block it last
// entered.
class DizozivirazUruSpawnedEntityController : public engine::Component, public IDovazEviVictim {
 public:
  using ObstacleInfo = DizozivirazUruObstacleController::ObstacleInfo;

  engine::SceneEvent OnWrongTerrainActivate;
  engine::SceneEvent OnCorrectTerrainActivate;                // its speed is the highest in the block's table
  SceneEventInt OnGameWon;                                    // with the vehicle
  SafeEvent<DizozivirazUruType, DizozivirazUruType> OnDeath;  // these two: vehicle, terrain
  SafeEvent<DizozivirazUruType, DizozivirazUruType> OnCurrentVehicleTypeChanged;

  DizozivirazUruType GetCurrentVehicleType() const { return _currentVehicleType; }
  engine::Ref<engine::Transform> GetPlayerFormTransform(DizozivirazUruType vehicle) const;

  void ChangeCurrentVehicle(DizozivirazUruType newType);
  virtual void ChangeCurrentObstacle(const ObstacleInfo& info, bool doesEnemyReport);
  void CalculateSpeed();
  virtual void Win(int level) { OnGameWon.Invoke(static_cast<int>(_currentVehicleType)); }
  void Die() override;

  void OnCreated() override { _rigidbody = Find<engine::Rigidbody>(); }
  void OnFirstFrame() override;
  void OnPhysicsStep() override;

 protected:
  void AnnounceVehicle() { OnCurrentVehicleTypeChanged.Invoke(_currentVehicleType, _currentObstacle->ObstacleType); }

  std::optional<ObstacleInfo> _currentObstacle;

 private:
  bool IsOnDeadlyGround() const;

  std::vector<engine::Ref<engine::SceneObject>> _playerForms;  // by vehicle
  engine::Ref<engine::ParticleSystem> _puffParticleSystem;     // these two at each change of the vehicle
  AudioSFXData _puffSound;
  engine::Ref<engine::Animator> _simpleCharacterAnimator;  // on foot; its parameter Speed is the speed squared
  std::vector<float> _speeds;                              // metres per second: NO_SPEED, SLOW, FAST, DEATH

  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Vector3 _calculatedSpeed;
  DizozivirazUruType _currentVehicleType = DizozivirazUruType::NATURAL;
  COMPONENT(DizozivirazUruSpawnedEntityController, engine::Component)
};

// That of a computer racer: it neither dies nor cheers.
class DizozivirazUruSpawnedEnemyController : public DizozivirazUruSpawnedEntityController {
 public:
  engine::SceneEvent OnObstacleChanged;

  void ChangeCurrentObstacle(const ObstacleInfo& info, bool doesEnemyReport) override;
  void Win(int level) override {}
  void Die() override {}
  COMPONENT(DizozivirazUruSpawnedEnemyController, DizozivirazUruSpawnedEntityController)
};
