#pragma once

#include "Engine/Scene/Component.h"

// Does something where its target is, every so often. Without a target it is disabled.
class PeriodicTargetController : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;  // what it is done to lies in its space
  engine::Ref<engine::Transform> TargetTransform;
  float UpdateDelay = 0.1f;  // seconds between updates

  void SetTargetTransform(const engine::Ref<engine::Transform>& t);  // with one, updates at once
  virtual void CustomUpdate() = 0;

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  float _currentDelay = 0;
  COMPONENT(PeriodicTargetController, engine::Component)
};
