#pragma once

#include "Games/VovareRezize/VovareRezizeStickController.h"
#include "ZidFramework/Core/InputManagers.h"

// On a level's root, whose first child is where the stick begins.
class VovareRezizeLevelDataMono : public engine::Component {
 public:
  int TargetColorIndex = 0;  // in the walls' lists
  COMPONENT(VovareRezizeLevelDataMono, engine::Component)
};

// A stick hops for ever, the finger slides it sideways, and each wall that it hits takes its next colour. A level is
// won when all walls show the stick's colour or all zones are lit, and can't be lost.
//
// It is set up before the controllers of walls and zones, and those before the view.
class VovareRezizeMainController : public GameplayBehaviourBase {
 public:
  const engine::Ref<VovareRezizeStickController>& GetStickInstance() const { return _stickInstance; }
  const engine::Ref<engine::SceneObject>& GetLevelInstance() const { return _levelInstance; }

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { _stickInstance = nullptr; }

  void OnCreated() override;

 private:
  bool IsSteering() const;
  void OnDragChangedDelta(const engine::Vector3& delta);
  void OnDragReleased();

  engine::Ref<engine::SceneObject> _playerTemplate;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputManager;
  float _stickWinBounceForceScale = 2;
  engine::Vector3 _stickWinForce{0, 30, 0};  // an impulse
  bool _useReleaseForce = false;             // a kick when the finger lifts
  engine::Vector3 _stickReleaseForce{0, 30, 0};

  engine::Ref<VovareRezizeStickController> _stickInstance;
  engine::Ref<engine::SceneObject> _levelInstance;
  COMPONENT(VovareRezizeMainController, GameplayBehaviourBase)
};
