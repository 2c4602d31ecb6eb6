#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Registries.h"

namespace engine {
class ParticleSystem;
}

namespace ParticleSystemUtilityZid {

void SetStartColor(engine::ParticleSystem& ps, const engine::Color& c);
engine::Color GetStartColor(const engine::ParticleSystem& ps);
void SetEmissionEnabled(engine::ParticleSystem& ps, bool value);  // those alive finish their lives

}  // namespace ParticleSystemUtilityZid

// Particles in bursts, when asked for. While enabled it is known by its ID, so that whoever makes something burst need
// not know the particle system: `ParticleSystemEmit::Emit("Confetti", position)`. A missing ID is logged.
//
// A burst at a place moves the particle system there, and leaves it there.
class ParticleSystemEmit : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> PS;
  engine::Ref<engine::Transform> PSTransform;  // what is moved
  int DefaultEmitCount = 20;                   // particles a burst, unless told otherwise
  std::string ID = "EmitID";
  bool AddToDictionary = true;  // off: only known to those who refer to it

  inline static engine::PerRun<IDRegistry<ParticleSystemEmit>> IDToEmitDict;

  const std::string& GetID() const { return ID; }
  static engine::Ref<ParticleSystemEmit> FindByID(const std::string& id);  // none, in silence
  static void Emit(const std::string& id);
  static void Emit(const std::string& id, const engine::Vector3& position);
  static void Emit(const std::string& id, const engine::Vector3& position, const engine::Quaternion& rotation);
  static void ChangeStartColor(const std::string& id, const engine::Color& c);

  void Emit() { Emit(DefaultEmitCount); }
  void Emit(int count);
  void Emit(const engine::Vector3& position) { Emit(DefaultEmitCount, position); }
  void Emit(const engine::Vector3& position, const engine::Quaternion& rotation) {
    Emit(DefaultEmitCount, position, rotation);
  }
  void Emit(int count, const engine::Vector3& position);
  void Emit(int count, const engine::Vector3& position, const engine::Quaternion& rotation);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnReset() override;
  COMPONENT(ParticleSystemEmit, engine::Component)
};

// ------------------------------------------------------------------------- for designers' events: emitters by their ID

class ParticleSystemEmitInvoker : public engine::Component {
 public:
  std::string ID = "ID";

  void Emit();
  void Emit(const engine::Vector3& position);
  void EmitWithMyPosition();
  void EmitWithMyPositionAndRotation();

  void OnReset() override;

 private:
  engine::Ref<engine::Transform> _myTransform;
  COMPONENT(ParticleSystemEmitInvoker, engine::Component)
};

// Turns the emitter, too.
class ParticleSystemEmitInvokerAdvanced : public engine::Component {
 public:
  std::string ID = "ID";
  engine::Ref<engine::Transform> ReferenceTransform;
  bool UseCustomRotation = false;  // off: it is turned like the reference
  engine::Vector3 CustomRotation;  // degrees

  void Emit();  // where the reference is
  void Emit(const engine::Vector3& position);
  void EmitWithMyPosition();

  void OnReset() override;

 private:
  engine::Ref<engine::Transform> _myTransform;
  COMPONENT(ParticleSystemEmitInvokerAdvanced, engine::Component)
};

class ParticleSystemEmitInvokerMultiple : public engine::Component {
 public:
  std::vector<std::string> IDList;

  void Emit();
  void Emit(const engine::Vector3& position);
  void EmitWithMyPosition();
  void EmitWithMyPositionAndRotation();
  COMPONENT(ParticleSystemEmitInvokerMultiple, engine::Component)
};

// These two do nothing while there is no emitter of their ID.
class ParticleSystemEmitSetColor : public engine::Component {
 public:
  std::string ID = "ID";
  engine::Color Color = engine::Color::White;

  void SetColor() { SetColor(Color); }
  void SetColor(const engine::Color& c);
  COMPONENT(ParticleSystemEmitSetColor, engine::Component)
};

class ParticleSystemEmitChangeAmount : public engine::Component {
 public:
  std::string ID;

  void Apply(int newEmitCount);
  COMPONENT(ParticleSystemEmitChangeAmount, engine::Component)
};

// ------------------------------------------------------------------------ for designers' events: systems they refer to

class ParticleSystemEmitStandalone : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> PS;
  int EmitCount = 10;

  void Emit();

  void OnReset() override;
  COMPONENT(ParticleSystemEmitStandalone, engine::Component)
};

// Emits once out of sight while the scene loads, so that the first burst in play finds everything ready.
class ParticleEffectPreEmitOnAwake : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> PS;
  engine::Ref<engine::Transform> PSTransform;
  engine::Ref<engine::Transform> CameraTransform;
  int EmitCount = 400;
  float BackDistance = 1000;  // units behind the camera

  void OnCreated() override;
  COMPONENT(ParticleEffectPreEmitOnAwake, engine::Component)
};

class ParticleSystemMultiplePlayStopController : public engine::Component {
 public:
  std::vector<engine::Ref<engine::ParticleSystem>> ParticleSystemList;
  bool UseChildren = false;  // with the systems below each

  void Play() { Play(UseChildren); }
  void Play(bool useChildren);
  void Stop() { Stop(UseChildren); }
  void Stop(bool useChildren);
  COMPONENT(ParticleSystemMultiplePlayStopController, engine::Component)
};

class ParticleSystemSetEmissionEnabledEffect : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> PS;
  bool EmissionToSet = false;

  void Execute() { Execute(EmissionToSet); }
  void Execute(bool emissionToSet);
  COMPONENT(ParticleSystemSetEmissionEnabledEffect, engine::Component)
};
