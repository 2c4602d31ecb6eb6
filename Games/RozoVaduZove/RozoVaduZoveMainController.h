#pragma once

#include "Games/RozoVaduZove/RozoVaduZoveCamera.h"
#include "Games/RozoVaduZove/RozoVaduZoveLevelController.h"
#include "Games/RozoVaduZove/RozoVaduZovePlayer.h"

class RozoVaduZoveMainController;

// One part of a run.
class RozoVaduZoveStateBase : public engine::Component {
 public:
  virtual void Initialize(const engine::Ref<RozoVaduZoveMainController>& mainController) {
    _mainController = mainController;
  }
  virtual void Entered() = 0;
  virtual void Exited() = 0;                                  // the last level's player may be gone by then
  virtual engine::Ref<RozoVaduZoveStateBase> DoUpdate() = 0;  // the state to run next: itself to stay

 protected:
  const engine::Ref<RozoVaduZovePlayerControllerRoll>& GetPlayer() const;
  void SetPose(RozoVaduZovePlayerViewController::AnimationState pose) const {
    GetPlayer()->ViewController->SetAnimState(pose);
  }

  engine::Ref<RozoVaduZoveMainController> _mainController;
  COMPONENT(RozoVaduZoveStateBase, engine::Component)
};

// The player rolls down a chain of slides and flies from one to the next, steered by the finger through what speeds
// it up and around what slows it down. The last jump ends in the water, and the faster it comes, the deeper it dives.
// The level controller must be set up before this one.
class RozoVaduZoveMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::Transform> PlayerSpawnPoint;
  engine::Ref<RozoVaduZovePlayerControllerRoll> PlayerTemplate;
  engine::Ref<RozoVaduZoveCameraController> CameraController;
  engine::Ref<RozoVaduZoveLevelController> LevelController;
  engine::Ref<RozoVaduZovePool> Pool;
  std::vector<engine::Ref<RozoVaduZoveStateBase>> States;  // a level begins in the first
  float Score = 0;                                         // metres dived
  engine::Ref<RozoVaduZovePlayerControllerRoll> PlayerInstance;

  void GoToState(const engine::Ref<RozoVaduZoveStateBase>& state);
  void PlayerEntersPoolListener();

  void OnCreated() override;
  void Setup() override;
  void CustomUpdate() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  engine::Ref<RozoVaduZoveStateBase> _currentState;
  engine::Vector2 _fogStartEnd;
  COMPONENT(RozoVaduZoveMainController, GameplayBehaviourBaseUpdateable)
};
