#pragma once

#include <array>
#include <vector>

#include "Engine/Physics/Physics.h"
#include "Engine/Scene/SceneObject.h"

// The creature's tentacles reach for what is around it. No rule depends on them.

// Something to reach for.
class VuvavodOroTentacleTargetable : public engine::Component {
 public:
  const engine::Ref<engine::Transform>& GetTargetTransform() const { return _transform; }

  void OnReset() override;

 private:
  engine::Ref<engine::Transform> _transform;  // the point that is aimed at
  COMPONENT(VuvavodOroTentacleTargetable, engine::Component)
};

// One tentacle: turns to the target that is most straight ahead, and stretches along z until it touches.
class VuvavodOroTentacleTargeting : public engine::Component {
 public:
  void UpdateTargets(const std::vector<engine::Ref<engine::Transform>>& targets) { _targetTransformList = targets; }
  void ReturnToDefault();  // by one step

  void OnFirstFrame() override { _defaultLocalRotation = _transform->GetLocalRotation(); }
  void OnPhysicsStep() override;

 private:
  engine::Hit Reach() const;
  void SetLength(float scale);

  engine::Ref<engine::Transform> _transform;
  engine::Ref<engine::Transform> _originalRotationTransform;  // says where ahead is
  float _defaultScale = 1;
  float _distancePer1Scale = 1.5f;  // metres
  float _maxDistanceToReach = 5;    // metres
  float _returnRotationSpeed = 10;  // degrees per second
  float _returnScaleSpeed = 2;      // per second
  engine::Quaternion _defaultLocalRotation;
  engine::LayerMask _targetLayerMask = engine::LayerMask::All();
  engine::Triggers _targetRaycastTriggerInteraction = engine::Triggers::Include;
  std::vector<engine::Ref<engine::Transform>> _targetTransformList;
  COMPONENT(VuvavodOroTentacleTargeting, engine::Component)
};

// Looks for targets once for all tentacles.
class VuvavodOroTentacleTargetingController : public engine::Component {
 public:
  void OnReset() override;
  void OnPhysicsStep() override;
  void OnDrawLines() override;

 private:
  engine::Ref<engine::Transform> _transform;                                     // the middle of the search
  std::vector<engine::Ref<VuvavodOroTentacleTargeting>> _tentacleTargetingList;  // if empty, those below it
  engine::LayerMask _castLayerMask = engine::LayerMask::All();
  float _castRadius = 5;  // metres
  engine::Triggers _castTriggerInteraction = engine::Triggers::Ignore;
  std::array<engine::Ref<engine::Collider>, 10> _nonAllocColliderResults;
  COMPONENT(VuvavodOroTentacleTargetingController, engine::Component)
};
