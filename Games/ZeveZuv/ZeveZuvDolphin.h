#pragma once

#include "Engine/Animation/Tween.h"
#include "Games/ZeveZuv/ZeveZuvPlayerController.h"
#include "ZidFramework/Core/SceneEvents.h"

// Keeps level with the rider, leaps and spins.
class ZeveZuvDolphin : public engine::Component {
 public:
  enum class DolphinStateType { Swim, Jump, Spin };

  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<::SimpleAnimationController> SimpleAnimationController;  // with the states Jump and Spin
  DolphinStateType CurrentState = DolphinStateType::Swim;
  float JumpAnimationSpeed = 1.4f;                   // as in its state
  float JumpDuration = 1;                            // seconds of the clip
  float SpinDuration = 1;                            // seconds
  float JumpDurationBeforeLandingPercentage = 0.8f;  // 0 to 1
  engine::Ref<engine::Transform> LandingTransform;
  engine::Ref<engine::Transform> TargetTransform;
  engine::SceneEvent OnSwimStart;
  engine::SceneEvent OnJumpStart;
  SceneEventVector3 OnLanding;  // with the place of LandingTransform

  void Jump();  // also out of a spin
  void Spin();  // only while it swims
  void SetSwimState();

  void OnFrame() override;

 private:
  void SwimAfter(float seconds);

  engine::Tween _returnToSwimming;
  COMPONENT(ZeveZuvDolphin, engine::Component)
};

// Gives each level's rider a dolphin that leaps at ramps and spins at coins.
class ZeveZuvDolphinController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> DolphinTemplate;
  float XOffset = -4;  // metres from where the rider starts

  engine::Ref<engine::SceneObject> DolphinInstance;
  engine::Ref<ZeveZuvDolphin> DolphinInstanceComponent;
  engine::Ref<ZeveZuvPlayerController> Player;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(ZeveZuvDolphinController, GameplayBehaviourBase)
};
