#pragma once

#include "ZidFramework/Core/Registries.h"

namespace engine {
class Light;
}

// Makes a light known by an ID while enabled, so that effects find the scene's main light wherever it stands.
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
