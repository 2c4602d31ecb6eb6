#pragma once

#include "Games/DezezoViri/DezezoViriCharacterController.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/InputComponents.h"

// Keeps the camera's rig on the roll while the level is played.
class DezezoViriCameraController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::Transform> SourceTransform;  // what is moved
  engine::Ref<engine::Transform> TargetTransform;
  float SmoothFactor = 5;  // share of the way per second, twice a frame; 0: at once

  void SetTarget(const engine::Ref<engine::Transform>& target, bool applyPositionImmediately);

  void CustomUpdate() override {}
  void OnFrame() override;
  void OnLateFrame() override { Follow(); }

 private:
  void Follow();
  COMPONENT(DezezoViriCameraController, GameplayBehaviourBaseUpdateable)
};

// A roll of paper runs down a straight track by itself and gets thinner as it unrolls. A tap makes it jump: over
// obstacles, and onto bouncers that throw it higher, until it reaches the finish line.
class DezezoViriMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<InputManagerPressDown> InputController;
  engine::Ref<DezezoViriCameraController> CameraController;
  engine::Ref<engine::SceneObject> CharacterTemplate;
  engine::Ref<engine::Transform> StartTransform;

  // Those of each level's roll.
  SafeEvent<> OnRollJump;
  SafeEvent<bool> OnRollBounce;
  SafeEvent<> OnRollLand;
  SafeEvent<> OnBouncerBoxHit;

  engine::Ref<engine::SceneObject> CharacterInstanceObject;
  engine::Ref<DezezoViriCharacterController> CharacterInstance;

  void CustomSetup();  // the roll stands at the start

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnCreated() override;

 private:
  void OnMenuEntered(bool shouldSetupGameplayInMenu);
  void OnTouch(engine::Vector3 position);
  COMPONENT(DezezoViriMainController, GameplayBehaviourBase)
};
