#include "Engine/Rendering/Light.h"

#include <algorithm>

#include "Engine/Rendering/Environment.h"
#include "Engine/Scene/Scene.h"

namespace engine {

DESCRIBE(Light, FIELDS(Kind, Color, Intensity, Range, SpotAngle, Shadows), OPERATIONS(SetColor, SetIntensity))
DESCRIBE(Environment, FIELDS(Sky, Ambient, AmbientSky, AmbientEquator, AmbientGround, HasFog, FogColor, FogMode,
                             FogDensity, FogStart, FogEnd))

namespace {
std::vector<Light*> lights;

PerRun<EnvironmentSettings> environment;
const Environment* source = nullptr;  // the component that set it last
}  // namespace

const std::vector<Light*>& Light::GetAll() { return lights; }
void Light::OnEnabled() { lights.push_back(this); }
void Light::OnDisabled() { std::erase(lights, this); }

EnvironmentSettings& Environment::Current() { return *environment; }
void Environment::OnEnabled() {
  *environment = *this;
  source = this;
}
// The next scene may have its own already; one without begins with the engine's.
void Environment::OnDestroyed() {
  if (source == this) *environment = EnvironmentSettings();
}

}  // namespace engine
