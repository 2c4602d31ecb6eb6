#pragma once

#include <vector>

#include "Engine/Interface/Widgets.h"
#include "Games/DizozivirazUru/DizozivirazUruBodies.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"

// One who takes part in every race, with a new body in each.
class DizozivirazUruEntityAbstractController : public GameplayBehaviourBaseUpdateable {
 public:
  SafeEvent<int, float> OnZChanged;  // each frame: its index, and how far it is

  int GetIndex() const { return _index; }  // in the manager's list
  void SetIndex(int index) { _index = index; }
  const engine::Ref<DizozivirazUruSpawnedEntityController>& GetSpawnedEntity() const { return _spawnedEntity; }
  DizozivirazUruType GetCurrentVehicle() const { return _spawnedEntity->GetCurrentVehicleType(); }
  void ChangeVehicle(DizozivirazUruType type) { _spawnedEntity->ChangeCurrentVehicle(type); }
  void ChangeCrownStatus(bool status);

  void Setup() override;
  void CustomUpdate() override;

 protected:
  virtual void ShowProgress(float share) = 0;

 private:
  engine::Ref<engine::SceneObject> _entityTemplate;
  engine::Ref<engine::Transform> _spawnPoint;
  engine::Vector3 _spawnDelta;              // metres from there
  engine::Ref<engine::SceneObject> _crown;  // shown while it leads

  engine::Ref<DizozivirazUruSpawnedEntityController> _spawnedEntity;
  float _startPositionZ = 0;
  float _deltaZ = 0;  // from there to the finish
  int _index = 0;
  COMPONENT(DizozivirazUruEntityAbstractController, GameplayBehaviourBaseUpdateable)
};

// The racer whom the camera follows and the buttons change.
class DizozivirazUruPlayerController : public DizozivirazUruEntityAbstractController {
 public:
  void Setup() override;

 private:
  void ShowProgress(float share) override;

  engine::Ref<FollowTargetTransformController> _cameraFollow;
  COMPONENT(DizozivirazUruPlayerController, DizozivirazUruEntityAbstractController)
};

// A computer racer. Where the level says so, it takes a wrong vehicle first.
class DizozivirazUruEnemyController : public DizozivirazUruEntityAbstractController {
 public:
  DizozivirazUruType SelectNextVehicle();  // for the block it is on
  void SetCorrectType() { ChangeVehicle(_correctType); }

  void Setup() override;

 private:
  void ShowProgress(float share) override;
  void OnObstacleChanged();

  std::vector<DizozivirazUruType> _typesToAvoidInRandom;  // never taken by mistake
  float _timerDelayToCorrectType = 1;                     // seconds
  engine::Ref<engine::Slider> _progressSlider;

  std::vector<DizozivirazUruLevelDataSerializable::LevelBlockInfo> _blockInfos;
  std::vector<DizozivirazUruType> _allowedTypes;
  int _currentBlockIndex = -1;
  DizozivirazUruType _correctType = DizozivirazUruType::NATURAL;
  COMPONENT(DizozivirazUruEnemyController, DizozivirazUruEntityAbstractController)
};
