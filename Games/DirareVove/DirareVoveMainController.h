#pragma once

#include "Games/DirareVove/DirareVovePlayer.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

// A limp figure with a gun gets through a cave by recoil alone: each tap fires, and throws it up and on. The finish
// line wins; an obstacle, or dropping out of view, loses.
//
// It is set up after the lane kit, and before the views.
class DirareVoveMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<engine::Transform> SpawnTransform;
  engine::Ref<::FollowTargetTransformController> FollowTargetTransformController;
  engine::Ref<GenericStraightRunnerLevelController> LevelController;
  engine::Ref<DirareVovePlayerController> PlayerInstance;  // none between levels

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  engine::Routine CRT();
  COMPONENT(DirareVoveMainController, GameplayBehaviourBase)
};
