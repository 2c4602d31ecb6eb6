#pragma once

#include "Games/Duvevuveza/BallooningPlayerController.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

// Tells when the finger comes down, and when it lifts. One that was down before play began holds once it moves.
class BallooningInputController : public GameplayBehaviourInputManagerDraggable {
 public:
  void Pause() override { GameplayBehaviourBaseUpdateable::Pause(); }  // a breath goes on after it
  void OnTouchTakenUp(const engine::Vector3& screenSpacePosition) override { OnTouchBegan(screenSpacePosition); }
  COMPONENT(BallooningInputController, GameplayBehaviourInputManagerDraggable)
};

// A balloon drifts down a course: while the finger is down it sucks ammunition in, and once that lifts it fires at what
// is in the way. Touching anything deadly loses, the finish line wins.
class BallooningMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<BallooningPlayerController> PlayerTemplate;
  engine::Ref<engine::Transform> SpawnPositionTransform;
  engine::Ref<::FollowTargetTransformController> FollowTargetTransformController;
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputController;
  engine::Ref<GenericStraightRunnerLevelController> LevelController;  // it has to be set up earlier
  engine::Ref<BallooningPlayerController> PlayerInstance;

  void Setup() override;
  void Stop() override { PlayerInstance->Stop(); }
  void Unsetup(bool isQuittingGameplay) override { PlayerInstance = nullptr; }
  COMPONENT(BallooningMainController, GameplayBehaviourBase)
};
