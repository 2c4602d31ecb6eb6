#pragma once

#include <array>

#include "Engine/Physics/Collider.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Core/SafeEvent.h"

class DodazuVAAgent;

// Picks whom an agent aims at: the nearest in sight, else the nearest within a sphere, else the nearest at all.
class DodazuVATargeting : public engine::Component {
 public:
  static constexpr int MAX_TARGETS = 8;

  engine::Ref<DodazuVAAgent> MyAgent;
  float SearchTargetRadius = 5;              // metres
  float CastYOffset = 0;                     // of the sight ray above the agent's place
  engine::LayerMask TargetLayerMask;         // searched by the sphere
  engine::LayerMask TargetVisibleLayerMask;  // agents, and what hides them
  SafeEvent<engine::Ref<engine::Transform>> OnTargetChanged;

  const engine::Ref<engine::Transform>& GetTarget() const { return _target; }
  void SetTarget(const engine::Ref<engine::Transform>& target);
  void SetTargetToPlayer();
  void ForgetTarget() { SetTarget(nullptr); }

  void FindNextTarget();
  void SearchTargetVisibleRayCast(bool setOnlyIfTargetCloserThanCurrent);
  void SearchTargetSphereOverlap();
  void SearchTargetDistance();

  bool IsTargetTransformVisible(const engine::Ref<engine::Transform>& t) const;
  bool IsCurrentTargetVisible() const { return _target && IsTargetTransformVisible(_target); }
  // Degrees to turn about the vertical, -180 to 180.
  static float UnsignedAngleToTarget(const engine::Transform& source, const engine::Transform& target);

  void OnDrawLines() override;

 private:
  float SquaredDistanceTo(const engine::Transform& other) const;
  void AimAtNearest(const std::vector<engine::Ref<DodazuVAAgent>>& agents);

  engine::Ref<engine::Transform> _target;
  std::array<engine::Ref<engine::Collider>, MAX_TARGETS> _found;
  COMPONENT(DodazuVATargeting, engine::Component)
};
