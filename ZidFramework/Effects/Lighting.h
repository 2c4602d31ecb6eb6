#pragma once

#include <optional>
#include <string>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Rendering/Environment.h"
#include "ZidFramework/Core/Registries.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Light;
}

// Makes a light known by its ID, while enabled.
class LightID : public engine::Component {
 public:
  const std::string& GetID() const { return _id; }
  const engine::Ref<engine::Light>& GetLight() const { return _light; }

  void OnEnabled() override;
  void OnDisabled() override;
  void OnReset() override;

 private:
  std::string _id;
  engine::Ref<engine::Light> _light;
  COMPONENT(LightID, engine::Component)
};

class LightIDController : public engine::Component {
 public:
  inline static Singleton<LightIDController> Instance;

  void Register(LightID& lightID) { _lightIDs.Register(*this, lightID); }
  void Unregister(const LightID& lightID) { _lightIDs.Unregister(lightID); }
  engine::Ref<LightID> GetLightID(const std::string& id) const { return _lightIDs.Find(id); }

 private:
  IDRegistry<LightID> _lightIDs;
  COMPONENT(LightIDController, engine::Component)
};

// A mood: the sky, the light from everywhere and the fog.
struct LightingSettingsDataSerializable {
  engine::Ref<engine::Material> SkyboxMaterial;
  engine::Color SkyColor = engine::Color::White;  // these three: ambient light
  engine::Color EquatorColor = engine::Color::White;
  engine::Color GroundColor = engine::Color::White;
  bool IsFogEnabled = true;
  engine::Color FogColor;
  engine::FogMode FogMode{};
  float FogDensity = 0;
  float FogStartDistance = 0;  // units
  float FogEndDistance = 0;

  void Cache();  // as the scene looks now
  void Apply() const;
  RECORD(LightingSettingsDataSerializable)
};

class LightingSettingsDataSO : public engine::DataAsset {
 public:
  LightingSettingsDataSerializable Data;

  void Cache() { Data.Cache(); }
  void Apply() const { Data.Apply(); }
  ASSET(LightingSettingsDataSO, engine::DataAsset)
};

// Lets a level bring its own mood, and gives back the one before when it goes.
class LightingSettingsDataContainerMono : public engine::Component {
 public:
  bool ApplyOnEnable = true;
  bool CacheBeforeApply = true;
  bool ApplyCachedOnDisable = true;  // only what was cached before
  engine::Ref<LightingSettingsDataSO> Data;

  void Apply();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  std::optional<LightingSettingsDataSerializable> _cached;  // what to give back
  COMPONENT(LightingSettingsDataContainerMono, engine::Component)
};

// Colours the sky and the scene's light by the height of the sun, on whose light it stands: 0 where it shines straight
// down, 0.5 at the horizon.
class SkyController : public engine::Component {
 public:
  bool OverrideSkyColors = false;
  engine::Gradient TopColor, MiddleColor, BottomColor;  // over the height of the sun, as all of these
  bool OverrideSunColor = false;
  engine::Gradient SunColor;  // of the sun in the sky
  bool OverrideLightColor = false;
  engine::Gradient LightColor;
  bool OverrideAmbientSkyColor = false;  // in the mode of three colours it takes those of the sky
  engine::Gradient AmbientSkyColor;      // for the flat mode
  bool OverrideCloudsColor = false;
  engine::Gradient CloudsColor;
  bool UseSrub = false;  // goes by hand instead of by the sun
  float Scrub = 0;       // 0 to 1

  engine::Ref<engine::Light> GetSun();  // its own object's, if none is set
  engine::Ref<engine::Material> GetSkyMaterial();
  void UpdateGradients(float pos);

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Light> _sun;
  engine::Ref<engine::Material> skyMaterial;  // none: the scene's
  COMPONENT(SkyController, engine::Component)
};
