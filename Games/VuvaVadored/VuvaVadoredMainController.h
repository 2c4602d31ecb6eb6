#pragma once

#include "Games/VuvaVadored/VuvaVadoredPlayer.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

// A runner carries a long pole: a drag plants it, which swings the runner up, and lifting the finger throws it onto or
// over the next wall. Whoever meets a wall walks back for another try, so no level is lost.
// The lane kit must be set up before this one.
class VuvaVadoredMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<engine::Transform> StartTransform;  // at height 0: the pole's reach is measured there
  engine::Ref<FollowTargetTransformController> FollowController;
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputManager;
  engine::Ref<GenericStraightRunnerLevelController> LevelController;
  engine::Ref<VuvaVadoredPlayerController> PlayerInstance;

  void OnDragChangedDelta(const engine::Vector3& delta);
  void OnDragReleased();

  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  void RaiseFinishLine();
  COMPONENT(VuvaVadoredMainController, GameplayBehaviourBase)
};

// Lets the camera rise and fall with the vaulter, once they are far enough apart. Set up after the main controller.
class VuvaVadoredCameraController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<VuvaVadoredMainController> MainController;
  engine::Ref<engine::Transform> CameraYTransform;
  float YThreshold = 2;  // metres
  float YLerpSpeed = 5;  // share of the way per second

  void Setup() override;
  void CustomUpdate() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  void Approach(float share);

  engine::Ref<engine::Transform> _playerTransform;
  COMPONENT(VuvaVadoredCameraController, GameplayBehaviourBaseUpdateable)
};
