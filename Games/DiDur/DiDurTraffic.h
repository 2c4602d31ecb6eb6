#pragma once

#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Rendering/Texture.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/SafeEvent.h"

struct DiDurRandomUtilities {
  // Each with equal chance; of an empty list, an empty value.
  template <class T>
  static T Pick(const std::vector<T>& choices) {
    return AnyOf(choices);
  }
};

// A smooth way through a row of waypoints.
class DiDurLane : public engine::Component {
 public:
  std::vector<engine::Vector3> Points;
  std::vector<engine::Vector3> TruePoints;  // where the waypoints stood when it was created

  void OnCreated() override;
  void OnDrawLines() override;

 private:
  std::vector<engine::Vector3> GetWaypointPositions() const;

  std::vector<engine::Ref<engine::Transform>> _waypoints;  // in driving order; two or more
  std::vector<engine::Vector3> _forwards;
  COMPONENT(DiDurLane, engine::Component)
};

// One kind of driver.
class DiDurRandomDriver : public engine::DataAsset {
 public:
  engine::Ref<engine::Sprite> Icon;  // on the licence and the laptop
  engine::Vector2Int AgeRange;       // without the upper end
  engine::Ref<engine::SceneObject> DriverTemplate;

  int GetRandomAge() const { return engine::Random::Range(AgeRange.x, AgeRange.y); }
  ASSET(DiDurRandomDriver, engine::DataAsset)
};

// A car on the road: it picks a model and a speed, and drives along a path.
class DiDurRandomCar : public engine::Component {
 public:
  struct RandomCar {
    engine::Ref<engine::SceneObject> CarObject;
    engine::Ref<engine::Transform> DriverAnchor;
    RECORD(RandomCar)
  };

  float SpeedInKmph = 0;     // what the speed gun shows
  float Speed = 0;           // metres per second
  float AngularSpeed = 180;  // degrees per second
  std::vector<RandomCar> Cars;
  engine::Vector2 SpeedRangeKmph;
  engine::Vector2 SpeedRange;
  engine::Ref<DiDurRandomDriver> Driver;
  SafeEvent<> OnStopped;  // at the end of its path

  engine::Ref<engine::SceneObject> GetModel() const { return Cars.empty() ? nullptr : Cars[_pickedCarIndex].CarObject; }
  engine::Ref<engine::Transform> GetPersonPositioner();
  engine::Vector3 GetPosition() const { return GetTransform().GetPosition(); }
  engine::Vector3 GetCenterPosition() const { return _centerTransform->GetPosition(); }

  void FollowLane(std::vector<engine::Vector3> pointPath, bool destroyAtEnd);
  void StopAtPoint(const engine::Ref<engine::Transform>& carStoppingPoint) { _stopPoint = carStoppingPoint; }

  void OnCreated() override;
  void OnFrame() override;

 private:
  int _pickedCarIndex = 0;
  engine::Ref<engine::Transform> _centerTransform;
  engine::Ref<engine::Transform> _stopPoint;
  std::vector<engine::Vector3> _lane;
  int _waypointIndex = 1;
  bool _destroyAtEnd = false;  // or else it parks there
  COMPONENT(DiDurRandomCar, engine::Component)
};
