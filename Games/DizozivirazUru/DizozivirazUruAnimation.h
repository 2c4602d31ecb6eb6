#pragma once

#include <string>
#include <vector>

#include "Games/DizozivirazUru/DizozivirazUruBodies.h"

// Poses a racer's vehicle for the terrain it is on, and lets it die and cheer.
class DizozivirazUruPlayerAnimationController : public engine::Component {
 public:
  struct AnimatorListData {
    std::vector<engine::Ref<engine::Animator>> AnimatorList;  // the first has the states Death and Victory
    RECORD(AnimatorListData)
  };
  struct VehicleTypeAnimationData {
    DizozivirazUruType VehicleType = DizozivirazUruType::NATURAL;
    std::string AnimationName;
    engine::Ref<engine::SceneObject> ActiveObject;  // these two may be none
    engine::Ref<engine::SceneObject> InactiveObject;
    float CustomYPosition = 0;  // metres above the ground
    RECORD(VehicleTypeAnimationData)
  };
  struct TerrainTypeAnimationData {
    DizozivirazUruType ObstacleType = DizozivirazUruType::NATURAL;
    std::vector<VehicleTypeAnimationData> VehicleTypeDataList;
    RECORD(TerrainTypeAnimationData)
  };

  void OnCurrentVehicleTypeChanged(DizozivirazUruType vehicleType, DizozivirazUruType terrainType);
  void Die(DizozivirazUruType vehicleType, DizozivirazUruType terrainType);
  void Win(DizozivirazUruType vehicleType) { PlayOnFirst(vehicleType, "Victory"); }
  void Win(int vehicleType) { Win(static_cast<DizozivirazUruType>(vehicleType)); }  // for the body's OnGameWon

  void OnCreated() override;

 private:
  const AnimatorListData* FindAnimators(DizozivirazUruType vehicle) const;  // these two log what they miss
  const VehicleTypeAnimationData* FindPose(DizozivirazUruType vehicle, DizozivirazUruType terrain) const;
  void PlayOnFirst(DizozivirazUruType vehicle, const std::string& state);

  engine::Ref<DizozivirazUruSpawnedEntityController> _entityController;
  float _amountToSink = 0;                             // metres
  float _sinkTime = 0;                                 // seconds
  std::vector<DizozivirazUruType> _sinkableObstacles;  // the terrains in which the dead sink
  std::vector<AnimatorListData> _animatorDataList;     // by vehicle
  std::vector<TerrainTypeAnimationData> _animationDataList;
  COMPONENT(DizozivirazUruPlayerAnimationController, engine::Component)
};

// Spins the helicopter's rotors.
class DizozivirazUruChopperAnimator : public engine::Component {
 public:
  void OnLateFrame() override;

 private:
  void Spin(engine::Transform& rotor, const engine::Vector3& axis) const;

  engine::Ref<engine::Transform> _mainPropellerTransform;
  engine::Ref<engine::Transform> _backPropellerTransform;
  float _rotationSpeed = 0;       // degrees per second
  float _lerpRoatationSpeed = 0;  // 0 to 1: so much of that they really turn
  COMPONENT(DizozivirazUruChopperAnimator, engine::Component)
};

// Speed lines, for events to switch.
class DizozivirazUruSpeedUXController : public engine::Component {
 public:
  void Activate();
  void Deactivate();

 private:
  std::vector<engine::Ref<engine::ParticleSystem>> _particleSystemList;
  COMPONENT(DizozivirazUruSpeedUXController, engine::Component)
};
