#pragma once

#include <functional>

#include "Engine/Navigation/Navigation.h"
#include "Games/DadazUredideDeda/DadazUredideDedaCourse.h"

// Steers a rival as a player would steer: to food until he is fatter than his next wall asks, then through it.
class DadazUredideDedaAiController : public engine::Component {
 public:
  float MaxDistance = 0.7f;  // metres from a corner of the way that count as there, the racer's height above it too
  engine::Ref<DadazUredideDedaCharacterController> Movement;
  engine::Ref<DadazUredideDedaLevel> CurrentLevel;

  void OnFrame() override;

 private:
  void ChooseGoal();
  void LookForPickup(const DadazUredideDedaPlatform& platform);
  void GoTo(const engine::Vector3& point);
  void GoAlongBridgeTo(const engine::Vector3& point);
  engine::Vector3 Walk();  // the direction to go in

  engine::Ref<DadazUredideDedaFatPickup> _currentTargetPickup;
  int _currentPlatformIndex = 0;
  engine::Ref<DadazUredideDedaBridge> _nextBridge;
  engine::Ref<DadazUredideDedaWall> _targetObstacle;
  engine::NavigationPath _currentPath;
  int _currentCornerIndex = 0;
  std::function<bool()> _targetCondition;  // while it holds, the goal stays
  COMPONENT(DadazUredideDedaAiController, engine::Component)
};
