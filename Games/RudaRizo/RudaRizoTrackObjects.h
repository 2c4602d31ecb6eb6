#pragma once

// What lies on the baby's way.

#include "Engine/Rendering/Renderer.h"
#include "Games/RudaRizo/RudaRizoLevel.h"
#include "ZidFramework/Meta/AudioManager.h"

class ParticleSystemEmitInvoker;

// Anything that the baby picks up. It hears of that in every physics step in which they overlap.
class RudaRizoTrackObject : public engine::Component {
 public:
  using PickupInfo = RudaRizoLevelDataSerializable::PickupInfo;

  virtual void Initialize(const PickupInfo& entry);
  virtual void Pickup(const engine::Vector3& position);  // the baby's
  COMPONENT(RudaRizoTrackObject, engine::Component)
};

// One of the things that gates offer.
class RudaRizoGatesChoiceObjectsSO : public engine::DataAsset {
 public:
  std::string Name;  // translated, if it is a key of the game's words
  engine::Ref<engine::SceneObject> ObjectTemplate;
  engine::Ref<engine::SceneObject> ParticleSystem;  // hung on the baby that picks it; may be none
  bool IsCorrect = false;
  AudioSFXData SoundOnPickup;
  ASSET(RudaRizoGatesChoiceObjectsSO, engine::DataAsset)
};

// Stands across the track with a thing on either side. The baby picks the nearer one.
class RudaRizoGatesController : public RudaRizoTrackObject {
 public:
  struct RendererList {
    std::vector<engine::Ref<engine::MeshRenderer>> _renderers;

    void SetMaterial(const engine::Ref<engine::Material>& material) const;
    RECORD(RendererList)
  };

  void Initialize(const PickupInfo& entry) override;
  void Pickup(const engine::Vector3& position) override;
  float SinInterpolation(float x) const;

  bool IsCorrect(int side) const { return _objects[_indeces[side]]->IsCorrect; }

  void OnLateFrame() override;

 private:
  bool CanOffer(const std::vector<int>& indeces) const;
  void DressSide(std::size_t side);
  std::size_t FindNearestSide(const engine::Vector3& position) const;

  std::vector<engine::Ref<engine::Transform>> _objectSpawnPoints;   // one for each side
  std::vector<engine::Ref<RudaRizoGatesChoiceObjectsSO>> _objects;  // by the numbers in a level's text
  float _bobbingPeriod = 0;                                         // seconds
  float _bobbingAmplitude = 0;                                      // metres
  std::vector<RendererList> _renderers;                             // one for each side
  engine::Ref<engine::Material> _goodMaterial;
  engine::Ref<engine::Material> _badMaterial;
  engine::Ref<engine::SceneObject> _textTemplate;            // its first child has the label
  std::vector<engine::Ref<engine::Transform>> _textParents;  // one for each side
  engine::Ref<ParticleSystemEmitInvoker> _goodParticleInvoker;
  engine::Ref<ParticleSystemEmitInvoker> _badParticleInvoker;

  bool _isPassed = false;
  float _t = 0;
  std::vector<engine::Vector3> _startPositions;
  std::vector<int> _indeces;
  COMPONENT(RudaRizoGatesController, RudaRizoTrackObject)
};

// A bottle, which cleans the baby and is gone, or a puddle, which dirties it once and stays.
class RudaRizoCleannessModificationTrackObject : public RudaRizoTrackObject {
 public:
  void Pickup(const engine::Vector3& position) override;

 private:
  bool _doesCleanBaby = false;
  engine::Ref<engine::SceneObject> _vfxTemplate;  // may be none
  engine::Ref<ParticleSystemEmitInvoker> _particleInvoker;

  bool _isPassed = false;
  COMPONENT(RudaRizoCleannessModificationTrackObject, RudaRizoTrackObject)
};

// Wins or loses the level, by how well the baby did. It belongs to the scene.
class RudaRizoFinishLine : public RudaRizoTrackObject {
 public:
  void Pickup(const engine::Vector3& position) override;
  COMPONENT(RudaRizoFinishLine, RudaRizoTrackObject)
};
