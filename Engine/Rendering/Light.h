#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Scene/Component.h"

namespace engine {

enum class LightKind { Directional, Point, Spot };
enum class ShadowMode { None, Hard, Soft };

// Lights what is near it, or everything along its forward axis. The first directional light that wants shadows casts
// them; the four strongest others near an object light it.
class Light : public Component {
 public:
  LightKind Kind = LightKind::Directional;
  engine::Color Color{1, 0.96f, 0.9f};
  float Intensity = 1;
  float Range = 10;      // metres; not for directional ones
  float SpotAngle = 30;  // degrees, from edge to edge
  ShadowMode Shadows = ShadowMode::Soft;

  static const std::vector<Light*>& GetAll();  // the running ones

  void SetColor(const engine::Color& color) { Color = color; }
  void SetIntensity(float intensity) { Intensity = intensity; }

  COMPONENT(Light, Component)

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
