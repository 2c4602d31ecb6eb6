#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Curve.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

namespace engine {
class Animator;
}

// A wave that runs through things in a row: each moves by the same curves, but the later the further it is along the
// way that PositionBasedOffset shows.
class DirectionalWaveAnimationController : public GameplayBehaviourBase {
 public:
  float AnimationPreDelay = 0.25f;                       // seconds
  float AnimationDuration = 1;                           // seconds that each one moves
  engine::Curve AnimationCurvePosition;                  // these two over 0 to 1
  engine::Vector3 PositionBasedOffset{0.25f, 0, 0.25f};  // seconds later for each unit along an axis of the world
  engine::Vector3 AnimationPositionOffset{0, 1, 0};      // units, where the curve is 1
  bool UseAnimationCurveRotation = true;
  engine::Curve AnimationCurveRotation;
  float AnimationCurveRotationAmplitude = 720;  // degrees, where the curve is 1
  engine::Vector3 AnimationCurveRotationDirection{1, 0, 0};
  std::vector<engine::Ref<engine::Transform>> TargetTransforms;  // the first one starts at once

  void StartAnimation() { StartRoutine(AnimationCRT()); }

  void Setup() override {}
  void Unsetup(bool isQuittingGameplay) override { StopRoutines("AnimationCRT"); }

 private:
  engine::Routine AnimationCRT();
  COMPONENT(DirectionalWaveAnimationController, GameplayBehaviourBase)
};

class PlayCustomAnimation : public engine::Component {
 public:
  engine::Ref<engine::Animator> Animator;
  std::string AnimationName;   // of the state
  bool UseLayerIndex = false;  // off: the first layer that has it
  int LayerIndex = 0;

  void Execute();
  COMPONENT(PlayCustomAnimation, engine::Component)
};

// Keeps a crowd from moving in step.
class PlayRandomAnimation : public engine::Component {
 public:
  engine::Ref<engine::Animator> Animator;
  bool IsPlayTimeRandom = true;  // begins anywhere in it
  bool ExecuteOnEnable = true;
  std::vector<std::string> AnimationNameList;  // states

  void Execute();

  void OnEnabled() override;
  COMPONENT(PlayRandomAnimation, engine::Component)
};
