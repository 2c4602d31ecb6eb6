#pragma once

#include <array>

#include "Engine/Animation/Animator.h"
#include "Engine/Content/Asset.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Routine.h"

// A state of a character's animator, and how to get into it.
class SimulationAnimationDataSO : public engine::DataAsset {
 public:
  std::string Name;
  float NormalizedTransitionDuration = 0.05f;  // of the state's length
  int Layer = 0;
  float NormalizedTimeOffset = 0;
  ASSET(SimulationAnimationDataSO, engine::DataAsset)
};

// A face, as the percentages of the mesh's fourteen blend shapes, in their order.
class SimulationFacialExpressionDataSO : public engine::DataAsset {
 public:
  float TransitionDuration = 0.2f;  // seconds
  float EyeClosedR = 0, EyeClosedL = 0, EyesClosed = 0;
  float Smirk = 0, SmileOpenMouth = 0, Happy = 0, SmileTeeth = 0;
  float SadMouthOpen = 0, SadMouthClosed = 0;
  float Serious = 0, Growl = 0, SeriousAngry = 0, AngryMouthClosed = 0, AngryMouthOpen = 0;

  std::array<float, 14> GetWeights() const;
  ASSET(SimulationFacialExpressionDataSO, engine::DataAsset)
};

class SimulationCharacter;

// On a character's model: plays its animations and blends its face. Without an animation or a face, it keeps its own.
class SimulationCharacterAnimatorHandler : public engine::Component {
 public:
  void Initialize(SimulationCharacter& character);
  void PlayAnimation(const engine::Ref<SimulationAnimationDataSO>& animation);
  void PlayAnimation(const engine::Ref<SimulationAnimationDataSO>& animation, float transitionDuration,
                     float timeOffset);
  void CrossFadeWrapper(const std::string& animationName, float normalizedTransitionDuration, int layer,
                        float normalizedTimeOffset, float animationSpeed);
  void SetFacialExpression(const engine::Ref<SimulationFacialExpressionDataSO>& expression);
  void SetFacialExpression(const engine::Ref<SimulationFacialExpressionDataSO>& expression, float transitionDuration);
  void LerpBlendShapeWeight(int index, float targetValue, float t, float duration);

  void OnAnimatorMove() override {}  // clips don't take it anywhere

 private:
  engine::Routine FaceCRT(std::array<float, 14> weights, float duration);

  std::string _animationSpeedParameterName = "AnimationSpeed";
  engine::Ref<engine::SkinnedMeshRenderer> _meshWithBlendShapes;  // may be none
  engine::Ref<engine::Animator> _animator;
  COMPONENT(SimulationCharacterAnimatorHandler, engine::Component)
};

// Somebody who speaks.
class SimulationCharacter : public engine::Component {
 public:
  const std::string& GetDisplayName() const { return _displayName; }
  const engine::Color& GetSpeechColor() const { return _speechColor; }
  const engine::Ref<SimulationCharacterAnimatorHandler>& GetAnimatorHandler() const { return _animatorHandler; }

  void PlayAnimation(const engine::Ref<SimulationAnimationDataSO>& animation);
  void PlayAnimation(const engine::Ref<SimulationAnimationDataSO>& animation, float transitionDuration,
                     float timeOffset);
  void SetFacialExpression(const engine::Ref<SimulationFacialExpressionDataSO>& expression);
  void SetFacialExpression(const engine::Ref<SimulationFacialExpressionDataSO>& expression, float transitionDuration);
  void SlideTo(const engine::Vector3& position, float slideDuration);
  void TurnTo(const engine::Vector3& direction, float turnDuration);
  // The same for events, which carry one value.
  void SlideToMark(const engine::Ref<engine::Transform>& mark) { SlideTo(mark->GetPosition(), _moveDuration); }
  void TurnAsMark(const engine::Ref<engine::Transform>& mark) { TurnTo(mark->GetForward(), _moveDuration); }

  void OnCreated() override;

 private:
  std::string _displayName;
  engine::Color _speechColor = engine::Color::Black;
  engine::Ref<SimulationAnimationDataSO> _defaultAnimation;
  engine::Ref<SimulationFacialExpressionDataSO> _defaultFacialExpression;
  float _moveDuration = 1;  // seconds to a mark
  engine::Ref<SimulationCharacterAnimatorHandler> _animatorHandler;
  engine::RoutineHandle _slide, _turn;
  COMPONENT(SimulationCharacter, engine::Component)
};
