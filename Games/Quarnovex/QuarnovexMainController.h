#pragma once

#include "Games/Quarnovex/QuarnovexPlayerController.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

class DedivudodAri2LevelController;
class GameplayBehaviourInputManagerDraggable;
class State;

// A runner is dragged across a winding road, to gems and gates that evolve it from fish to astronaut, and past what
// takes it back. It wins at the road's end, and loses when it runs into spikes or a saw.
//
// Brings a runner into each level and hands it the player's drags. Among the gameplay behaviours it stands after the
// road's builder and the input manager, and before those who look for the runner.
class QuarnovexMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::Transform> CameraRootTransform;  // rides on the runner
  engine::Ref<State> GameState;                        // entered when the level stands

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override {}  // what was handed to ThisLevel ends by itself

 private:
  engine::Ref<engine::SceneObject> _playerTemplate;
  engine::Ref<engine::Transform> _playerSpawnPosition;
  engine::Ref<DedivudodAri2LevelController> _levelController;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputController;
  engine::Ref<QuarnovexPlayerController> _playerInstance;
  COMPONENT(QuarnovexMainController, GameplayBehaviourBase)
};
