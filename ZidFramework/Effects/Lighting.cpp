/*
 * Moves lighting values between the scene's environment and stored records, and colours the sky by
 * the sun. LightingSettingsDataContainerMono remembers the environment before it applies its asset
 * and writes it back when disabled. SkyController reduces the sun's direction, or a value set by
 * hand, to one position and evaluates its gradients there for the sky material, the light and the
 * ambient colours. Both write to Environment::Current(), so the last writer of a value wins.
 */
#include "ZidFramework/Effects/Lighting.h"

#include "Engine/Rendering/Light.h"
#include "ZidFramework/Components/ComponentHelpers.h"

using namespace engine;

DESCRIBE(LightID, FIELDS(_id, _light))

void LightID::OnEnabled() {
  if (LightIDController::Instance) LightIDController::Instance->Register(*this);
}
void LightID::OnDisabled() {
  if (auto controller = LightIDController::Instance.GetStored()) controller->Unregister(*this);
}
void LightID::OnReset() { FillOwn(*this, _light); }

DESCRIBE(LightIDController)

// --------------------------------------------------------------------------------------------------------------- moods

DESCRIBE(LightingSettingsDataSerializable, FIELDS(SkyboxMaterial, SkyColor, EquatorColor, GroundColor, IsFogEnabled,
                                                  FogColor, FogMode, FogDensity, FogStartDistance, FogEndDistance))

void LightingSettingsDataSerializable::Cache() {
  // Cache and Apply must cover the same fields, or the scene given back differs from the one that
  // was found.
  const EnvironmentSettings& scene = Environment::Current();
  SkyboxMaterial = scene.Sky;
  SkyColor = scene.AmbientSky;
  EquatorColor = scene.AmbientEquator;
  GroundColor = scene.AmbientGround;
  IsFogEnabled = scene.HasFog;
  FogColor = scene.FogColor;
  FogMode = scene.FogMode;
  FogDensity = scene.FogDensity;
  FogStartDistance = scene.FogStart;
  FogEndDistance = scene.FogEnd;
}
void LightingSettingsDataSerializable::Apply() const {
  EnvironmentSettings& scene = Environment::Current();
  scene.Sky = SkyboxMaterial;
  scene.AmbientSky = SkyColor;
  scene.AmbientEquator = EquatorColor;
  scene.AmbientGround = GroundColor;
  scene.HasFog = IsFogEnabled;
  scene.FogColor = FogColor;
  scene.FogMode = FogMode;
  scene.FogDensity = FogDensity;
  scene.FogStart = FogStartDistance;
  scene.FogEnd = FogEndDistance;
}

DESCRIBE(LightingSettingsDataSO, FIELDS(Data), OPERATIONS(Cache, Apply))

DESCRIBE(LightingSettingsDataContainerMono, FIELDS(ApplyOnEnable, CacheBeforeApply, ApplyCachedOnDisable, Data),
         OPERATIONS(Apply))

void LightingSettingsDataContainerMono::Apply() {
  // This has to come before Data->Apply(), which overwrites the values to be kept. emplace
  // replaces an earlier record, so the latest Apply decides what is given back.
  if (CacheBeforeApply) _cached.emplace().Cache();
  Data->Apply();
}
void LightingSettingsDataContainerMono::OnEnabled() {
  if (ApplyOnEnable) Apply();
}
void LightingSettingsDataContainerMono::OnDisabled() {
  if (CacheBeforeApply && ApplyCachedOnDisable && _cached) _cached->Apply();
  // Dropped even when it was not applied, so that a later disable without a new Apply brings back
  // nothing old.
  _cached.reset();
}

// ----------------------------------------------------------------------------------------------------------------- sky

DESCRIBE(SkyController,
         FIELDS(OverrideSkyColors, TopColor, MiddleColor, BottomColor, OverrideSunColor, SunColor, OverrideLightColor,
                LightColor, OverrideAmbientSkyColor, AmbientSkyColor, OverrideCloudsColor, CloudsColor, UseSrub, Scrub,
                _sun, skyMaterial),
         OPERATIONS(UpdateGradients))

Ref<Light> SkyController::GetSun() {
  FillOwn(*this, _sun);
  return _sun;
}
Ref<Material> SkyController::GetSkyMaterial() {
  if (skyMaterial) return skyMaterial;
  Ref<Material>& scene = Environment::Current().Sky;
  // scene is a reference, so the material made here also becomes the scene's sky.
  if (!scene) scene = Make<Material>(Shader::Find("Sky"));  // what is drawn for none, to be coloured
  // From here on the first test returns this material, even if the scene gets another sky later.
  skyMaterial = scene;
  return scene;
}

void SkyController::OnFirstFrame() {
  // Scrub is read only here; after that, a change by hand needs a call of UpdateGradients.
  if (UseSrub) UpdateGradients(Scrub);
}
void SkyController::OnFrame() {
  if (UseSrub || !GetSun()->GetTransform().HasChanged) return;
  // Maps the upward part of the light's direction from -1..1 to 0..1: straight down gives -1 and
  // so 0, level gives 0.5, and 45 degrees downward gives about -0.71 and so 0.15. _sun can be used
  // directly because GetSun filled it above.
  UpdateGradients(Dot(_sun->GetTransform().GetForward(), Vector3::Up) * 0.5f + 0.5f);
}

void SkyController::UpdateGradients(float pos) {
  static const Property kTop("_ColorTop"), kMiddle("_ColorMiddle"), kBottom("_ColorBottom");
  static const Property kSun("_SunColor"), kClouds("_CloudsColor");
  if (OverrideSkyColors) {
    // The material is fetched only under a flag that needs it, so without sky, sun or cloud
    // overrides none is made.
    GetSkyMaterial()->SetColor(kTop, TopColor.Evaluate(pos));
    GetSkyMaterial()->SetColor(kMiddle, MiddleColor.Evaluate(pos));
    GetSkyMaterial()->SetColor(kBottom, BottomColor.Evaluate(pos));
  }
  if (OverrideSunColor) GetSkyMaterial()->SetColor(kSun, SunColor.Evaluate(pos));
  if (OverrideLightColor) GetSun()->Color = LightColor.Evaluate(pos);
  if (OverrideAmbientSkyColor) {
    EnvironmentSettings& scene = Environment::Current();
    // The three colours are used even when OverrideSkyColors is off; ambient modes other than
    // these two stay untouched.
    if (scene.Ambient == AmbientMode::ThreeColor) {
      scene.AmbientSky = TopColor.Evaluate(pos);
      scene.AmbientEquator = MiddleColor.Evaluate(pos);
      scene.AmbientGround = BottomColor.Evaluate(pos);
    } else if (scene.Ambient == AmbientMode::Flat) {
      scene.AmbientSky = AmbientSkyColor.Evaluate(pos);
    }
  }
  if (OverrideCloudsColor) GetSkyMaterial()->SetColor(kClouds, CloudsColor.Evaluate(pos));
}
