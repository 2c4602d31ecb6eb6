/*
 * Makes tentacles turn and stretch towards nearby targets. In each physics step the controller
 * gathers the targetable colliders in a sphere and hands the same list to its tentacles. A
 * tentacle then picks one target, casts a ray at it and stretches to the point that was hit, or
 * eases back to its rest pose if there is none.
 */
#include "Games/VuvavodOro/VuvavodOroTentacles.h"

#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

DESCRIBE(VuvavodOroTentacleTargetable, FIELDS(_transform))

void VuvavodOroTentacleTargetable::OnReset() {
  if (!_transform) _transform = &GetTransform();
}

DESCRIBE(VuvavodOroTentacleTargeting,
         FIELDS(_transform, _originalRotationTransform, _defaultScale, _distancePer1Scale, _maxDistanceToReach,
                _returnRotationSpeed, _returnScaleSpeed, _targetLayerMask, _targetRaycastTriggerInteraction))

void VuvavodOroTentacleTargeting::OnPhysicsStep() {
  const Hit hit = Reach();
  if (!hit) return ReturnToDefault();
  const Vector3 way = hit.Point - _transform->GetPosition();
  _transform->SetRotation(Quaternion::LookRotation(way));
  // A hit 3 m away at 1.5 m per unit gives a scale of 2. At zero or below, the tentacle turns
  // without stretching, and the division is skipped.
  if (_distancePer1Scale > 0) SetLength(way.Length() / _distancePer1Scale);
}

Hit VuvavodOroTentacleTargeting::Reach() const {
  const Ref<Transform> target = LeastOf(_targetTransformList, [this](Transform& candidate) {
    // Ahead is best measured on a transform that does not turn with the tentacle; measured on
    // _transform, the target already aimed at would tend to win again.
    const Transform& reference = _originalRotationTransform ? *_originalRotationTransform : *_transform;
    // Negated because the least value wins: straight ahead gives -1, sideways 0, behind 1.
    return -Dot((candidate.GetPosition() - reference.GetPosition()).Normalized(), reference.GetForward());
  });
  if (!target) return {};
  const Vector3 way = target->GetPosition() - _transform->GetPosition();
  // No second choice is tried: if the target most straight ahead is too far, the tentacle goes
  // back even with another in reach.
  if (way.Length() > _maxDistanceToReach) return {};
  return Physics::Raycast({_transform->GetPosition(), way.Normalized()}, _maxDistanceToReach, _targetLayerMask,
                          _targetRaycastTriggerInteraction);
}

void VuvavodOroTentacleTargeting::ReturnToDefault() {
  _transform->SetLocalRotation(
      RotateTowards(_transform->GetLocalRotation(), _defaultLocalRotation, Time::Step * _returnRotationSpeed));
  // Shrinks gradually, from 2 to 1.96 in a step of 0.02 s, but a scale below the default jumps up
  // to it at once.
  SetLength(std::max(_defaultScale, _transform->GetLocalScale().z - Time::Step * _returnScaleSpeed));
}

void VuvavodOroTentacleTargeting::SetLength(float scale) {
  const Vector3 old = _transform->GetLocalScale();
  _transform->SetLocalScale({old.x, old.y, scale});
}

DESCRIBE(VuvavodOroTentacleTargetingController,
         FIELDS(_transform, _tentacleTargetingList, _castLayerMask, _castRadius, _castTriggerInteraction))

void VuvavodOroTentacleTargetingController::OnReset() {
  if (!_transform) _transform = &GetTransform();
  if (_tentacleTargetingList.empty()) _tentacleTargetingList = FindAllInChildren<VuvavodOroTentacleTargeting>(true);
}

void VuvavodOroTentacleTargetingController::OnPhysicsStep() {
  // The array has ten places, and colliders without a targetable use them up too.
  const int count = Physics::OverlapSphereInto(_nonAllocColliderResults, _transform->GetPosition(), _castRadius,
                                               _castLayerMask, _castTriggerInteraction);
  std::vector<Ref<Transform>> targets;
  for (int i = 0; i < count; ++i)
    if (const auto targetable = OwnerOf<VuvavodOroTentacleTargetable>(_nonAllocColliderResults[i]))
      targets.push_back(targetable->GetTargetTransform());
  for (const Ref<VuvavodOroTentacleTargeting>& tentacle : _tentacleTargetingList) tentacle->UpdateTargets(targets);
}

void VuvavodOroTentacleTargetingController::OnDrawLines() {
  Lines::Color = Color::Yellow;
  Lines::Sphere(GetTransform().GetPosition(), _castRadius);
}
