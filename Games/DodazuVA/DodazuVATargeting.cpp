/*
 * Chooses an agent's target from the match's agents or from colliders nearby, and reports when the
 * choice changes. Searches score candidates by squared distance, with Infinity for those that
 * mustn't be chosen, and pass the result through SetTarget. FindNextTarget chains them from the
 * strictest to the loosest, moving on only while there is no target.
 */
#include "Games/DodazuVA/DodazuVATargeting.h"

#include "Engine/Rendering/Lines.h"
#include "Games/DodazuVA/DodazuVAManagers.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"

using namespace engine;

DESCRIBE(DodazuVATargeting, FIELDS(MyAgent, SearchTargetRadius, CastYOffset, TargetLayerMask, TargetVisibleLayerMask))

void DodazuVATargeting::SetTarget(const Ref<Transform>& target) {
  // Choosing the same target again raises no event.
  if (_target == target) return;
  _target = target;
  OnTargetChanged.Invoke(_target);
}

void DodazuVATargeting::SetTargetToPlayer() { SetTarget(DodazuVAPlayerManager::Instance->Player->MyTransform); }

void DodazuVATargeting::FindNextTarget() {
  // A visible target is kept even if another is nearer. Otherwise this search replaces it or
  // clears it, and a cleared target lets the fallbacks run.
  if (!IsCurrentTargetVisible()) SearchTargetVisibleRayCast(false);
  if (!_target) SearchTargetSphereOverlap();
  if (!_target) SearchTargetDistance();
  if (!_target) LogError("No target");
}

void DodazuVATargeting::SearchTargetVisibleRayCast(bool setOnlyIfTargetCloserThanCurrent) {
  // Squared like the scores: a current target 4 m away sets the limit to 16, and a visible agent
  // at 3 m scores 9 and beats it.
  const float limit = setOnlyIfTargetCloserThanCurrent && _target ? SquaredDistanceTo(*_target) : Infinity;
  const auto distanceIfSeen = [this](DodazuVAAgent& agent) {
    const bool isSeen = &agent != MyAgent.Get() && IsTargetTransformVisible(agent.MyTransform);
    return isSeen ? SquaredDistanceTo(*agent.MyTransform) : Infinity;
  };
  if (const auto nearest = LeastOf(DodazuVAAgentManager::Instance->AllAgents, distanceIfSeen, limit)) {
    SetTarget(nearest->MyTransform);
  } else if (!setOnlyIfTargetCloserThanCurrent) {
    // With the flag set, finding nobody nearer leaves the current target alone.
    ForgetTarget();
  }
}

void DodazuVATargeting::SearchTargetSphereOverlap() {
  const int count =
      Physics::OverlapSphereInto(_found, MyAgent->MyTransform->GetPosition(), SearchTargetRadius, TargetLayerMask);
  // Only the first count slots belong to this search. The array holds MAX_TARGETS colliders, so a
  // crowd can exceed it. No hit leaves the target as it was.
  if (count > 0) AimAtNearest(OwnersOf<DodazuVAAgent>(std::span(_found).first(count)));
}

void DodazuVATargeting::SearchTargetDistance() { AimAtNearest(DodazuVAAgentManager::Instance->AllAgents); }

void DodazuVATargeting::AimAtNearest(const std::vector<Ref<DodazuVAAgent>>& agents) {
  const auto nearest = LeastOf(agents, [this](DodazuVAAgent& agent) {
    // Both lists can contain the searcher, who would win at distance 0.
    return &agent == MyAgent.Get() ? Infinity : SquaredDistanceTo(*agent.MyTransform);
  });
  SetTarget(nearest ? nearest->MyTransform : nullptr);
}

float DodazuVATargeting::SquaredDistanceTo(const Transform& other) const {
  return (other.GetPosition() - MyAgent->MyTransform->GetPosition()).SquaredLength();
}

bool DodazuVATargeting::IsTargetTransformVisible(const Ref<Transform>& t) const {
  const Vector3 here = MyAgent->MyTransform->GetPosition();
  // The direction ignores CastYOffset, so the ray runs parallel to the line between the two
  // places, raised by the offset at both ends.
  const Ray sight{here + Vector3::Up * CastYOffset, (t->GetPosition() - here).Normalized()};
  const Ref<DodazuVAAgent> seen = OwnerOf<DodazuVAAgent>(Physics::Raycast(sight, Infinity, TargetVisibleLayerMask));
  // The first thing hit must be the target's own agent; a wall or another agent in between hides
  // it.
  return seen && seen->MyTransform == t;
}

float DodazuVATargeting::UnsignedAngleToTarget(const Transform& source, const Transform& target) {
  // Flattened, so a difference in height doesn't affect the angle.
  const Vector3 way = Flat(target.GetPosition() - source.GetPosition());
  return SignedAngle(Flat(source.GetForward()), way, Vector3::Up);
}

void DodazuVATargeting::OnDrawLines() { Lines::Circle(GetTransform().GetPosition(), SearchTargetRadius); }
