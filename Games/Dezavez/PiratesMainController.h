#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Rendering/Camera.h"
#include "Games/Dezavez/PiratesShips.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"

// A part of the battle, played once the camera has come to it.
class PiratesMinigameControllerBase : public engine::Component {
 public:
  SafeEvent<> OnComplete;  // it was won
  engine::Ref<engine::Transform> CameraPoint;

  virtual void Prepare() {}
  virtual void Enter() { _isActive = true; }
  virtual void Exit() { _isActive = false; }
  void DoComplete() { OnComplete.Invoke(); }

 protected:
  bool _isActive = false;
  COMPONENT(PiratesMinigameControllerBase, engine::Component)
};

// Dezavez is a duel of two ships that circle each other: in turns the player aims and fires a cannon, and the enemy
// answers with a volley. Sinking the enemy wins the level; a beaten player may watch videos to fight on.
class PiratesMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::Camera> MainCamera;
  float TransitionDuration = 1;  // seconds of each flight of the camera
  engine::Ref<engine::Transform> IntroCameraPoint;
  std::vector<engine::Ref<PiratesMinigameControllerBase>> Minigames;  // only the first is played
  engine::Ref<engine::SceneObject> PlayerShipInstance;

  const engine::Ref<PiratesEnemyShip>& GetEnemyShipInstance() const { return _enemyShipInstance; }
  void GoToMinigame(const engine::Ref<PiratesMinigameControllerBase>& minigame);
  void MinigameCompleteListener();

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override {}

 private:
  void EnterMinigame(const engine::Ref<PiratesMinigameControllerBase>& minigame);
  void LeaveMinigame();
  void FlyCameraTo(const engine::Transform& point, engine::Callback<> onArrival);

  engine::Ref<PiratesMinigameControllerBase> _currentMinigame;
  engine::Ref<PiratesEnemyShip> _enemyShipInstance;
  COMPONENT(PiratesMainController, GameplayBehaviourBaseUpdateable)
};

// Takes a camera to where a point is now, and turns it that way.
engine::Sequence PiratesFlight(const engine::Ref<engine::Transform>& camera, const engine::Transform& point,
                               float seconds);
