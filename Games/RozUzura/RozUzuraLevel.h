#pragma once

#include "Games/RozUzura/RozUzuraTruck.h"

// Where the truck starts, and where it brings the cars.
class RozUzuraGoal : public engine::Component {
 public:
  SafeEvent<> OnCarDelivered;
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RozUzuraGoal, engine::Component)
};

// The root of a level's template.
class RozUzuraLevel : public engine::Component {
 public:
  engine::Ref<RozUzuraGoal> StartPosition;
  std::vector<engine::Ref<RozUzuraParkedCar>> GetCars() { return FindAllInChildren<RozUzuraParkedCar>(); }
  COMPONENT(RozUzuraLevel, engine::Component)
};

// Marks what stands in the way.
class RozUzuraObstacle : public engine::Component {
  COMPONENT(RozUzuraObstacle, engine::Component)
};
