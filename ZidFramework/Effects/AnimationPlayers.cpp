/*
 * Plays motion in two ways: a routine moves a row of transforms along curves as a wave, and two
 * small players start a named state of an animator. The wave first works out a delay for each
 * target from its position, then runs one clock for them all, and puts them back at the end.
 */
#include "ZidFramework/Effects/AnimationPlayers.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DirectionalWaveAnimationController,
         FIELDS(AnimationPreDelay, AnimationDuration, AnimationCurvePosition, PositionBasedOffset,
                AnimationPositionOffset, UseAnimationCurveRotation, AnimationCurveRotation,
                AnimationCurveRotationAmplitude, AnimationCurveRotationDirection, TargetTransforms),
         OPERATIONS(StartAnimation))

Routine DirectionalWaveAnimationController::AnimationCRT() {
  if (AnimationPreDelay > 0) co_await Seconds(AnimationPreDelay);

  // A copy, so that a change of the list during the waits can't upset the indices shared with
  // places and delays.
  const std::vector<Ref<Transform>> targets = TargetTransforms;
  std::vector<Vector3> places;
  std::vector<float> delays;
  float total = 0;
  for (const auto& target : targets) {
    places.push_back(target->GetPosition());
    // The offset is in seconds per unit from the first target: 0.1 along x and 3 units away give
    // 0.3 seconds. A target on the other side gets a negative delay and starts partway through its
    // motion.
    delays.push_back(Dot(places.back() - places.front(), PositionBasedOffset));
    total = std::max(total, delays.back());
  }
  total += AnimationDuration;

  for (float t = 0; t < total;) {
    // Cuts the last step short, so the clock ends at the total and not beyond.
    t = std::min(t + Time::Step, total);
    for (std::size_t i = 0; i < targets.size(); ++i) {
      const float own = t - delays[i];
      // Passing this test also means that the duration is above zero, so the division is sound.
      if (own <= 0 || own > AnimationDuration) continue;
      const float u = own / AnimationDuration;
      targets[i]->SetPosition(places[i] + AnimationPositionOffset * AnimationCurvePosition.Evaluate(u));
      if (UseAnimationCurveRotation)
        targets[i]->SetEuler(AnimationCurveRotationDirection *
                             (AnimationCurveRotationAmplitude * AnimationCurveRotation.Evaluate(u)));
    }
    co_await NextFrame();
  }
  // A frame may jump past the end of a target's motion and leave it displaced.
  for (std::size_t i = 0; i < targets.size(); ++i) targets[i]->SetPosition(places[i]);
}

DESCRIBE(PlayCustomAnimation, FIELDS(Animator, AnimationName, UseLayerIndex, LayerIndex), OPERATIONS(Execute))

void PlayCustomAnimation::Execute() { Animator->PlayOn(AnimationName, UseLayerIndex ? LayerIndex : -1); }

DESCRIBE(PlayRandomAnimation, FIELDS(Animator, IsPlayTimeRandom, ExecuteOnEnable, AnimationNameList),
         OPERATIONS(Execute))

void PlayRandomAnimation::Execute() {
  if (AnimationNameList.empty()) return Log(LogLevel::Error, "PlayRandomAnimation has no animations", this);
  const std::string& name = ListUtilityZid::GetAtRandomIndex(AnimationNameList);
  // A random start keeps several figures with the same animation from moving in step.
  Animator->PlayAt(name, 0, IsPlayTimeRandom ? Random::Value() : 0);
}
void PlayRandomAnimation::OnEnabled() {
  // Draws a new animation each time the component is enabled, not just the first time.
  if (ExecuteOnEnable) Execute();
}
