/*
 * Moves a bomb along parabolic arcs, first to the horde that picks it up and then to the place it
 * is thrown at, where it explodes. Pickup and Throw share one travel routine and one handle, so a
 * throw replaces a hop still under way. Between the two, OnLateFrame lets the bomb trail its
 * leader, and _isTravelling keeps it from moving the bomb while an arc does.
 */
#include "Games/DozeVodeve/DozeVodeveBomb.h"

#include "Games/DozeVodeve/DozeVodeveLeaders.h"
#include "Games/DozeVodeve/DozeVodeveStickman.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Effects/ParticleEmission.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

float DozeVodeveQuadraticPositionInterpolator::CalculateXForY(float y) const {
  // Solves y = _width * u * u + _height for u. As _width is negative the result is never positive:
  // height 3 and width 1 give about -1.73 for y = 0 and -1 for y = 2. No y may exceed the height;
  // the absolute value would keep the root real, but the arc would miss that end.
  return std::sqrt(std::abs((_height - y) * 4 * _width)) / (2 * _width);
}

void DozeVodeveQuadraticPositionInterpolator::InitializeInterpolation(const Vector3& start, const Vector3& end) {
  _beginningPos = start;
  _endingPos = end;
  _differenceFromSmaller = std::min(start.y, end.y);
  _beginningX = -CalculateXForY(start.y - _differenceFromSmaller);
  _endingX = CalculateXForY(end.y - _differenceFromSmaller);
}

Vector3 DozeVodeveQuadraticPositionInterpolator::Interpolate(float t) const {
  // The two ends get opposite signs, so u passes through 0, the peak. With the values above, a
  // start at 0 and an end at 2 run from 1.73 to -1, peaking at t = 0.63.
  const float u = Lerp(_beginningX, _endingX, t);
  const Vector3 ground = Lerp(_beginningPos, _endingPos, t);
  return {ground.x, u * u * _width + _height + _differenceFromSmaller, ground.z};
}

DESCRIBE(DozeVodeveBombController,
         FIELDS(_travelDuration, _explosionRadius, _stickmanLayer, _lerpSpeed, _deltaOffset, _arcWidth, _arcHeight,
                _pickupSound, _explosionSound),
         OPERATIONS(Explode))

void DozeVodeveBombController::Pickup(const Ref<DozeVodeveAbstractHordeLeader>& leader) {
  _currentLeader = leader;
  if (leader->IsPlayer) _pickupSound.Play();
  // With its collider off, the bomb can't be touched by another horde while it is carried or
  // thrown.
  Find<Collider>()->SetEnabled(false);
  _routine = StartRoutine(TravelCRT(leader->GetAveragePosition(), false));
}

void DozeVodeveBombController::Throw(const Vector3& pos) {
  StopRoutine(_routine);
  _routine = StartRoutine(TravelCRT(pos, true));
}

// The target is taken by value because the routine outlives the call that starts it; a reference
// could dangle after the first wait.
Routine DozeVodeveBombController::TravelCRT(Vector3 target, bool explodes) {
  _isTravelling = true;
  DozeVodeveQuadraticPositionInterpolator arc(_arcHeight, _arcWidth);
  arc.InitializeInterpolation(GetTransform().GetPosition(), target);
  co_await Glide(
      _travelDuration, [&](float t) { GetTransform().SetPosition(arc.Interpolate(t)); }, GlideStart::NextFrame);
  if (explodes) Explode();
  _isTravelling = false;
}

void DozeVodeveBombController::OnLateFrame() {
  if (!_currentLeader || _isTravelling) return;
  const Vector3 goal = _currentLeader->GetAveragePosition() + _deltaOffset;
  // Covers a share of the remaining way each frame, so the bomb slows as it closes in: at 60
  // frames a second and a speed of 5, about 8 percent.
  GetTransform().SetPosition(Lerp(GetTransform().GetPosition(), goal, _lerpSpeed * Time::Step));
}

void DozeVodeveBombController::Explode() {
  const Vector3 here = GetTransform().GetPosition();
  if (const auto effect = Find<ParticleSystemEmitInvoker>()) effect->Emit(here);
  _explosionSound.Play();
  Destroy(&GetObject());
  const auto colliders = Physics::OverlapSphere(here, _explosionRadius, _stickmanLayer);
  for (const auto& stickman : OwnersOf<DozeVodeveStickmanController>(colliders)) stickman->Die(here);
}
