#pragma once

#include "Engine/Math/Vector.h"
#include "Games/Quarnovex/QuarnovexPlayerController.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

class DedivudodAri2LevelController;
class GameplayBehaviourInputManagerDraggable;
class State;

// Brings a runner into each level and hands it the player's drags. Among the gameplay behaviours it stands after the
// road's builder and the input manager, and before those who look for the runner.
class QuarnovexMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::Transform> CameraRootTransform;  // rides on the runner
  engine::Ref<State> GameState;                        // entered when the level stands

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;

 protected:
  void OnCreated() override;

 private:
  void OnDragged(engine::Vector3 delta);

  engine::Ref<engine::SceneObject> _playerTemplate;
  engine::Ref<engine::Transform> _playerSpawnPosition;
  engine::Ref<DedivudodAri2LevelController> _levelController;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputController;
  engine::Ref<QuarnovexPlayerController> _playerInstance;
  COMPONENT(QuarnovexMainController, GameplayBehaviourBase)
};
