#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Scene/Component.h"

namespace engine {

enum class LightKind { Directional, Point, Spot };
enum class ShadowMode { None, Hard, Soft };

// Lights what is near it, or everything along its forward axis. The strongest directional one is the sun, which alone
// casts shadows; of the others, the four that matter most where the camera is count. A scene without any has a soft
// sun.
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
