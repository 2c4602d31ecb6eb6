#pragma once

#include <vector>

#include "Games/DadazUredideDeda/DadazUredideDedaCourse.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/InputManagers.h"

// Follows a racer, turns after him, and backs off as he grows.
class DadazUredideDedaCameraController : public GameplayBehaviourBaseUpdateable {
 public:
  float ZoomFactor = 0;                                // the wanted one
  engine::Ref<engine::Transform> CameraFollowRoot;     // its axes are the joystick's too
  engine::Ref<engine::Transform> CameraZoomTransform;  // below it
  engine::Vector3 CameraZoomMin, CameraZoomMax;        // its local places at 0 and 1
  float ZoomSpeed = 1;                                 // per second
  engine::Ref<engine::Transform> Target;
  float MaxYRotationSpeed = 360;                                                 // degrees per second
  engine::Curve RotationSpeedByAngleOffset = engine::Curve::Linear(0, 1, 1, 1);  // share of that; 1 is half a turn

  void Setup() override;
  void CustomUpdate() override;
  void Snap() { Follow(180); }

 private:
  void Follow(float mostDegrees);

  float _currentZoom = 0;
  COMPONENT(DadazUredideDedaCameraController, GameplayBehaviourBaseUpdateable)
};

// Racers eat what has their colour, and spend their bellies on the walls of their own bridges from platform to
// platform. A fatter racer knocks a thinner one back to the start, and the first at the goal wins.
class DadazUredideDedaMainController : public GameplayBehaviourBaseUpdateable {
 public:
  inline static Singleton<DadazUredideDedaMainController> Instance;

  int InflationVariationCount = 1;  // belly looks, which take turns level by level
  engine::Ref<JoystickController> Joystick;
  engine::Ref<DadazUredideDedaCameraController> CameraController;
  engine::Ref<DadazUredideDedaCharacterController> PlayerTemplate;
  std::vector<engine::Ref<DadazUredideDedaCharacterController>> AiTemplates;  // for teams 1, 2, ...

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void RespawnAfter(int team, float time);

  void OnCreated() override;

 private:
  void OnMenuEntered(bool isSetUpInMenu);
  void BuildLevel();
  void SpawnRacer(int team);
  void OnArrival(DadazUredideDedaCharacterController& racer);

  engine::Ref<DadazUredideDedaCharacterController> _playerInstance;
  engine::Ref<DadazUredideDedaLevel> _levelInstance;
  bool _isGameOver = false;
  COMPONENT(DadazUredideDedaMainController, GameplayBehaviourBaseUpdateable)
};
