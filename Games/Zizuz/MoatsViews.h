#pragma once

#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Scene/Scene.h"

// The castle's health, as a bar in the world.
class MoatsUIManager : public engine::Component {
 public:
  void SetHealthBar(const engine::Vector3& castlePos) { _castleCanvasTransform->SetPosition(castlePos + _castleDelta); }
  void HealthChanged(float currentHealth);

 private:
  engine::Ref<engine::Slider> _castleHealth;
  engine::Vector3 _castleDelta;  // from the castle to the bar
  engine::Ref<engine::Transform> _castleCanvasTransform;
  engine::Ref<engine::Image> _healthImage;
  float _percentageForCritical = 0;  // 0 to 1
  engine::Color _healthbarDefaultColor;
  engine::Color _healthbarCriticalColor;
  COMPONENT(MoatsUIManager, engine::Component)
};

// Faces the way the camera does.
class MoatsBillboard : public engine::Component {
 public:
  void OnLateFrame() override;
  COMPONENT(MoatsBillboard, engine::Component)
};
