#pragma once

#include "Games/VavaReriv/VavaRerivLevel.h"
#include "Games/VavaReriv/VavaRerivRunners.h"

namespace engine {
class NavigationAgent;
}

// A rival: it fetches humans by chance until it has five, takes them to a ladder spot, and shuns targets that lie
// behind other runners. Its agent only plans; the body does the running.
class VavaRerivEnemyController : public VavaRerivEntityController {
 public:
  engine::Ref<engine::NavigationAgent> Agent;
  float MinPickupDistanceToTravelDirectly = 3;  // metres
  float AvoidDistance = 5;                      // metres
  float AvoidAngle = 60;                        // degrees across the cone towards a target

  // Those of its floor as they are now; none on the top floor.
  const VavaRerivLevelTemplateData::PickupList& GetPickupHumans() const;
  const VavaRerivLevelTemplateData::BuildAreaList& GetBuildAreas() const;

  void Setup();
  void Stop();
  void SetCurrentFloorData();
  void SetCurrentFloor();
  void MarkAsPickup(engine::Ref<VavaRerivPickupHuman> pickup);
  void OnHumanPickup(engine::Vector3 position);
  void SetPickupAsDestination();
  void SetBuildAreaAsDestination();

  void OnPhysicsStep() override;
  void Move() override;
  void FinishLevel(StateType victoryState) override;
  void OnFrame() override;
  void OnDrawLines() override;

 private:
  template <class Targets, class IsTaken>
  void HeadForOneOf(const Targets& targets, int& index, IsTaken isTaken);
  std::vector<engine::Vector3> FindOthersNearby() const;  // runners of this floor and their humans
  bool IsAnyInTheWay(const std::vector<engine::Vector3>& others) const;

  float _speedScaleFactor = 48;  // times Speed and the physics step

  bool _pickedUpEnough = false;
  int _numFloors = 0;
  bool _isBelowTop = false;
  int _pickupDestinationIndex = -1;
  int _buildAreaIndex = -1;
  COMPONENT(VavaRerivEnemyController, VavaRerivEntityController)
};

// Puts the rivals at their spawn points, and clears the level away at its end.
class VavaRerivEnemyMainController : public GameplayBehaviourBase {
 public:
  inline static Singleton<VavaRerivEnemyMainController> Instance;
  static engine::Ref<VavaRerivEnemyMainController> FindInstance();  // sets it up, as nobody has yet

  engine::Ref<engine::SceneObject> EnemyTemplate;
  int EnemyNum = 3;

  std::vector<engine::Ref<VavaRerivEnemyController>> EnemyInstances;  // those that are out read as none

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  COMPONENT(VavaRerivEnemyMainController, GameplayBehaviourBase)
};
