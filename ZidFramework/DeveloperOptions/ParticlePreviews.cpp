/*
 * Replays a particle effect that doesn't loop by itself, and starts or stops a whole scene's
 * previews together. Enabling a preview caches its replay interval; each frame then counts that
 * down and calls Play when it runs out. Play and Stop share a flag with the countdown, so a
 * stopped preview stays still until something plays it again. The scene manager keeps no list and
 * looks the previews up at every call.
 */
#include "ZidFramework/DeveloperOptions/ParticlePreviews.h"

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(ParticleSystemPreviewController,
         FIELDS(ParticleSystem, ParticleSystemRenderer, Text, SetTextByParticleSystemObjectAtRuntime,
                AutoLoopingTimeDelayFactor, DistanceEmissionComponent, ParticleSystemRootTransform, Canvas),
         OPERATIONS(Cache, CacheParticleSystem, Play, Stop, SetCanvasEnabled))

void ParticleSystemPreviewController::CacheParticleSystem() {
  ParticleSystem = FindInChildren<engine::ParticleSystem>(true);
  ParticleSystemRenderer = FindInChildren<ParticleRenderer>(true);
}

void ParticleSystemPreviewController::OnReset() {
  // Fills only references that are still empty, so those already assigned stay.
  if (!ParticleSystem) CacheParticleSystem();
  if (!Text) Text = FindInChildren<Label>(true);
}

void ParticleSystemPreviewController::OnEnabled() {
  if (SetTextByParticleSystemObjectAtRuntime) Text->Text = ParticleSystem->GetObject().Name;
  Cache();
}

void ParticleSystemPreviewController::Cache() {
  _autoLoop = !ParticleSystem->Looping;
  // A factor of 1.5 and a lifetime of 2 give an interval of 3. Later changes to the effect count
  // only after another Cache.
  _loopingTime = _currentLoopingTime = AutoLoopingTimeDelayFactor * ParticleSystem->StartLifetime.Evaluate(0);
  if (DistanceEmissionComponent)
    DistanceEmissionComponent->SetEnabled(ParticleSystem->Emission.RateOverDistance.GetMultiplier() > 0);
}

void ParticleSystemPreviewController::OnFrame() {
  // Returning before the subtraction freezes the countdown, which goes on from the same value
  // after Play.
  if (!_autoLoop || _isStopped) return;
  _currentLoopingTime -= Time::Step;
  if (_currentLoopingTime >= 0) return;
  _currentLoopingTime = _loopingTime;
  Play();
}

void ParticleSystemPreviewController::Play() {
  _isStopped = false;
  // Stop switches emission off, so it must be on again before the system plays.
  ParticleSystem->Emission.Enabled = true;
  ParticleSystem->Play();
}

void ParticleSystemPreviewController::Stop() {
  _isStopped = true;
  ParticleSystem->Stop();
  ParticleSystem->Clear();
  ParticleSystem->Emission.Enabled = false;
}

void ParticleSystemPreviewController::SetMaterials(const Ref<Material>& m, const Ref<Material>& tm) {
  if (!ParticleSystemRenderer) ParticleSystemRenderer = ParticleSystem->Find<ParticleRenderer>();  // it adds its own
  if (!ParticleSystemRenderer->GetSharedMaterial()) ParticleSystemRenderer->SetSharedMaterial(m);
  if (!ParticleSystemRenderer->TrailMaterial) ParticleSystemRenderer->TrailMaterial = tm;
}

DESCRIBE(ParticleSystemPreviewSceneManager, OPERATIONS(Play, Stop))

void ParticleSystemPreviewSceneManager::Play() {
  for (const auto& preview : FindAllInScenes<ParticleSystemPreviewController>()) preview->Play();
}

void ParticleSystemPreviewSceneManager::Stop() {
  for (const auto& preview : FindAllInScenes<ParticleSystemPreviewController>()) preview->Stop();
}
