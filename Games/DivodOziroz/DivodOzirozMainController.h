#pragma once

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class BoxCollider;
}
class DivodOzirozPlayerController;
class DivodOzirozWindController;
class FollowTargetTransformController;
class GameplayBehaviourInputManagerDraggable;
class GenericStraightRunnerLevelController;

// A runner follows the finger across a track in a storm, past obstacles and what a tornado throws, and through slings
// that the wind draws. At the end the tornado hurls it from platform to platform for as long as it catches it.
class DivodOzirozMainController : public GameplayBehaviourBaseUpdateable {
 public:
  inline static Singleton<DivodOzirozMainController> Instance;

  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<FollowTargetTransformController> FollowTargetController;
  engine::Ref<GenericStraightRunnerLevelController> LevelController;  // before this one in the list of behaviours
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputController;
  engine::Ref<engine::Transform> StartTransform;
  engine::Ref<engine::BoxCollider> FloorCollider;
  engine::Ref<DivodOzirozWindController> WindController;
  engine::Ref<engine::Transform> CameraTransform;  // a rig below what follows the runner
  float CameraZTransformTarget = 0;                // its local z goes there
  float CameraZLerpFactor = 5;                     // share of the way per second

  engine::Ref<DivodOzirozPlayerController> PlayerInstance;

  // In pixels.
  void OnDragChangedNewPosition(const engine::Vector3& newPos);
  void OnDragChangedDeltaFromLastMove(const engine::Vector3& delta);  // another way to steer; nothing is bound to it
  void OnDragReleased();

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void OnCreated() override;

 private:
  bool CanSteer() const;
  COMPONENT(DivodOzirozMainController, GameplayBehaviourBaseUpdateable)
};
