/*
 * Lets a character play animations, change its face, slide and turn. SimulationCharacter finds the
 * animator handler among its children when created and passes animations and faces on to it;
 * without a handler those calls do nothing. The handler cross-fades animator states and runs one
 * routine at a time that blends the face's weights. Slides and turns move the character's own
 * transform, each with its own routine handle, so both can run together while a new one replaces
 * only its own kind.
 */
#include "Games/Simulation/SimulationCharacter.h"

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Overloads.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(SimulationAnimationDataSO, FIELDS(Name, NormalizedTransitionDuration, Layer, NormalizedTimeOffset))
DESCRIBE(SimulationFacialExpressionDataSO,
         FIELDS(TransitionDuration, EyeClosedR, EyeClosedL, EyesClosed, Smirk, SmileOpenMouth, Happy, SmileTeeth,
                SadMouthOpen, SadMouthClosed, Serious, Growl, SeriousAngry, AngryMouthClosed, AngryMouthOpen))

std::array<float, 14> SimulationFacialExpressionDataSO::GetWeights() const {
  // The place in this array is the blend shape's index on the mesh, as FaceCRT counts through it,
  // so the order has to follow the mesh and not the alphabet or the field list.
  return {EyeClosedR, EyeClosedL,   EyesClosed,       Smirk,          SmileOpenMouth,
          Happy,      SmileTeeth,   SadMouthOpen,     SadMouthClosed, Serious,
          Growl,      SeriousAngry, AngryMouthClosed, AngryMouthOpen};
}

DESCRIBE(SimulationCharacterAnimatorHandler, FIELDS(_animationSpeedParameterName, _meshWithBlendShapes))

void SimulationCharacterAnimatorHandler::Initialize(SimulationCharacter&) {
  if (!_animator) _animator = Find<Animator>();
}

void SimulationCharacterAnimatorHandler::PlayAnimation(const Ref<SimulationAnimationDataSO>& animation) {
  if (animation) PlayAnimation(animation, animation->NormalizedTransitionDuration, animation->NormalizedTimeOffset);
}

void SimulationCharacterAnimatorHandler::PlayAnimation(const Ref<SimulationAnimationDataSO>& animation,
                                                       float transitionDuration, float timeOffset) {
  // The speed is passed as 1 each time, so a speed set by an earlier direct call to
  // CrossFadeWrapper doesn't carry over to this animation.
  if (animation) CrossFadeWrapper(animation->Name, transitionDuration, animation->Layer, timeOffset, 1);
}

void SimulationCharacterAnimatorHandler::CrossFadeWrapper(const std::string& animationName,
                                                          float normalizedTransitionDuration, int layer,
                                                          float normalizedTimeOffset, float animationSpeed) {
  if (!_animator) return;
  _animator->SetFloat(_animationSpeedParameterName, animationSpeed);
  _animator->CrossFade(animationName, normalizedTransitionDuration, layer, normalizedTimeOffset);
}

void SimulationCharacterAnimatorHandler::SetFacialExpression(const Ref<SimulationFacialExpressionDataSO>& expression) {
  if (expression) SetFacialExpression(expression, expression->TransitionDuration);
}

void SimulationCharacterAnimatorHandler::SetFacialExpression(const Ref<SimulationFacialExpressionDataSO>& expression,
                                                             float transitionDuration) {
  if (!expression || !_meshWithBlendShapes) return;
  // Two fades at once would pull the same weights towards different faces. The new one goes on
  // from whatever weights the old one had reached.
  StopAllRoutines();
  StartRoutine(FaceCRT(expression->GetWeights(), transitionDuration));
}

// The weights come by value because the routine outlives the call that starts it, and a reference
// to the caller's temporary array would dangle after the first wait.
Routine SimulationCharacterAnimatorHandler::FaceCRT(std::array<float, 14> weights, float duration) {
  // Time starts one step in, so a duration of 0 sets the whole face in the first pass and ends
  // without waiting for a frame.
  for (float elapsed = Time::Step;; elapsed += Time::Step) {
    for (int i = 0; i < std::ssize(weights); ++i) LerpBlendShapeWeight(i, weights[i], elapsed, duration);
    if (elapsed >= duration) co_return;
    co_await NextFrame();
  }
}

// Blends from the present weight, not from the one at the start, so it runs ahead of an even fade.
// From 0 to 100 in 0.2 seconds with steps of 0.05, the weights are 25, 62.5, about 90.6 and then
// 100. From t = duration on, the target is set outright, which also avoids dividing by a duration
// of 0.
void SimulationCharacterAnimatorHandler::LerpBlendShapeWeight(int index, float targetValue, float t, float duration) {
  if (!_meshWithBlendShapes) return;
  const float weight = _meshWithBlendShapes->GetBlendShapeWeight(index);
  if (Approximately(weight, targetValue)) return;
  _meshWithBlendShapes->SetBlendShapeWeight(index,
                                            t < duration ? Lerp(weight, targetValue, t / duration) : targetValue);
}

// The bare names stand for two functions each, so OVERLOAD picks the one with a single parameter.
DESCRIBE(SimulationCharacter,
         FIELDS(_displayName, _speechColor, _defaultAnimation, _defaultFacialExpression, _moveDuration),
         OPERATIONS(SlideToMark, TurnAsMark), OVERLOAD(PlayAnimation, const Ref<SimulationAnimationDataSO>&),
         OVERLOAD(SetFacialExpression, const Ref<SimulationFacialExpressionDataSO>&))

void SimulationCharacter::OnCreated() {
  _animatorHandler = FindInChildren<SimulationCharacterAnimatorHandler>();
  if (!_animatorHandler) return LogError("The character ", GetObject().Name, " has no model with an animator handler");
  _animatorHandler->Initialize(*this);
  // Durations of 0 put the character straight into its default pose and face, with no visible
  // blend from the model's own.
  PlayAnimation(_defaultAnimation, 0, 0);
  SetFacialExpression(_defaultFacialExpression, 0);
}

void SimulationCharacter::PlayAnimation(const Ref<SimulationAnimationDataSO>& animation) {
  if (_animatorHandler) _animatorHandler->PlayAnimation(animation);
}

void SimulationCharacter::PlayAnimation(const Ref<SimulationAnimationDataSO>& animation, float transitionDuration,
                                        float timeOffset) {
  if (_animatorHandler) _animatorHandler->PlayAnimation(animation, transitionDuration, timeOffset);
}

void SimulationCharacter::SetFacialExpression(const Ref<SimulationFacialExpressionDataSO>& expression) {
  if (_animatorHandler) _animatorHandler->SetFacialExpression(expression);
}

void SimulationCharacter::SetFacialExpression(const Ref<SimulationFacialExpressionDataSO>& expression,
                                              float transitionDuration) {
  if (_animatorHandler) _animatorHandler->SetFacialExpression(expression, transitionDuration);
}

void SimulationCharacter::SlideTo(const Vector3& position, float slideDuration) {
  // An older slide would go on setting the position against this one. The start is read after it
  // stops, so the character leaves from where it has got to.
  StopRoutine(_slide);
  _slide = StartRoutine(Glide(slideDuration, [this, start = GetTransform().GetPosition(), position](float t) {
    // The end is set exactly, with no rounding left over from the blend.
    GetTransform().SetPosition(t < 1 ? Lerp(start, position, t) : position);
  }));
}

// The direction is a way to face, not a point to look at. Both rotations are fixed at the call, so
// a mark that turns later has no effect.
void SimulationCharacter::TurnTo(const Vector3& direction, float turnDuration) {
  StopRoutine(_turn);
  const Quaternion start = GetTransform().GetRotation(), end = Quaternion::LookRotation(direction);
  _turn = StartRoutine(
      Glide(turnDuration, [this, start, end](float t) { GetTransform().SetRotation(Slerp(start, end, t)); }));
}
