#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Scene/Component.h"

namespace engine {

enum class AmbientMode {
  Sky,
  ThreeColor,
  Flat
};  // from the sky material's colours, the three below, or AmbientSky alone
enum class FogMode { Linear = 1, Exponential, ExponentialSquared };

// The light that comes from everywhere, the fog and the sky.
struct EnvironmentSettings {
  Ref<Material> Sky;  // of a sky shader; none is the engine's own gradient
  AmbientMode Ambient = AmbientMode::ThreeColor;
  Color AmbientSky{0.55f, 0.62f, 0.72f};
  Color AmbientEquator{0.42f, 0.44f, 0.47f};
  Color AmbientGround{0.27f, 0.25f, 0.23f};
  bool HasFog = false;
  Color FogColor{0.7f, 0.78f, 0.86f};
  engine::FogMode FogMode = FogMode::ExponentialSquared;
  float FogDensity = 0.01f;  // for the exponential modes
  float FogStart = 0;        // metres, for the linear mode
  float FogEnd = 300;
};

// Takes effect whenever it is enabled. `Environment::Current` is what is drawn with now: code reads and writes it at
// any time.
class Environment : public Component, public EnvironmentSettings {
 public:
  static EnvironmentSettings& Current();

  COMPONENT(Environment, Component)

  void OnEnabled() override;
  void OnDestroyed() override;
};

}  // namespace engine
