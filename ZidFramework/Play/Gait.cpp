/*
 * Estimates a figure's speed from two positions, and picks Idle or Move by a given speed.
 */
#include "ZidFramework/Play/Gait.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/AnimatorComponents.h"

using namespace engine;

float SpeedInThisFrame(const Vector3& from, const Vector3& to) {
  // Outside these bounds 0.016 stands in, so a step of 0 can't divide: 0.08 m then reads as 5 m/s.
  const bool isOrdinary = Time::SmoothedStep >= 0.01f && Time::SmoothedStep <= 0.1f;
  return Distance(from, to) / (isOrdinary ? Time::SmoothedStep : 0.016f);
}

void ShowGait(SimpleAnimationController& figure, float speed, float idleBelow) {
  if (!figure.Animator || Time::Step == 0) return;
  figure.SetSpeed(speed);
  if (speed < idleBelow) {
    if (figure.Animator->IsPlaying("Move")) figure.Idle();
  } else if (figure.Animator->IsPlaying("Idle")) {
    figure.Move();
  }
}
