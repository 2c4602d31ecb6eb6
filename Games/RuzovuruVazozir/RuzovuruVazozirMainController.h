#pragma once

#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

namespace engine {
class Label;
}
class FollowTargetTransformController;
class GameplayBehaviourInputManagerDraggable;
class GenericStraightRunnerLevelController;
class RuzovuruVazozirPlayerController;

// A courier's scooter speeds down a street, is steered by drags, and gathers packages on its rack. A barrier wrecks it;
// whoever crosses the finish line with at least one package wins.
class RuzovuruVazozirMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<RuzovuruVazozirPlayerController> PlayerTemplate;
  engine::Ref<FollowTargetTransformController> FollowTargetController;
  engine::Ref<GenericStraightRunnerLevelController> LevelController;  // is set up before this one
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputController;
  engine::Ref<engine::Transform> StartTransform;

  engine::Ref<RuzovuruVazozirPlayerController> PlayerInstance;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  void OnDraggedFromPress(const engine::Vector3& way);
  void OnReleased();
  COMPONENT(RuzovuruVazozirMainController, GameplayBehaviourBase)
};

// The numbers of this level and the next, at the ends of the progress bar.
class RuzovuruVazozirLevelUIView : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::Label> StartLevelNumberText;
  engine::Ref<engine::Label> EndLevelNumberText;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(RuzovuruVazozirLevelUIView, GameplayBehaviourBase)
};
