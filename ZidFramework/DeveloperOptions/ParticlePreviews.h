#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Particles/ParticleRenderer.h"

// Shows an effect under its name, and plays it again and again where it doesn't loop by itself.
class ParticleSystemPreviewController : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> ParticleSystem;
  engine::Ref<engine::ParticleRenderer> ParticleSystemRenderer;
  engine::Ref<engine::Label> Text;
  bool SetTextByParticleSystemObjectAtRuntime = true;
  float AutoLoopingTimeDelayFactor = 1.5f;                   // from play to play, in lifetimes of a particle
  engine::Ref<engine::Component> DistanceEmissionComponent;  // moves an effect that emits by distance
  engine::Ref<engine::Transform> ParticleSystemRootTransform;
  engine::Ref<engine::Canvas> Canvas;

  void Cache();
  void CacheParticleSystem();
  void Play();
  void Stop();
  void SetMaterials(const engine::Ref<engine::Material>& m, const engine::Ref<engine::Material>& tm);  // where none is
  void SetCanvasEnabled(bool value) { Canvas->SetEnabled(value); }

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  bool _autoLoop = false;
  float _loopingTime = 0;
  float _currentLoopingTime = 0;
  bool _isStopped = false;
  COMPONENT(ParticleSystemPreviewController, engine::Component)
};

// Works all previews of the scene at once.
class ParticleSystemPreviewSceneManager : public engine::Component {
 public:
  void Play();
  void Stop();
  COMPONENT(ParticleSystemPreviewSceneManager, engine::Component)
};
