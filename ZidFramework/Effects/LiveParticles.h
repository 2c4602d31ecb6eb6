#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Particles/ParticleSystem.h"
#include "ZidFramework/Components/PeriodicTargetController.h"

// Fields of particles that react to what moves through them: grass that is cut, or turns towards the player.

// Hands each particle alive and its number to `change`, and gives the changed ones back to the system. The buffer is
// the caller's, so that it is made only once.
template <class Change>
void EditParticles(engine::ParticleSystem& ps, std::vector<engine::Particle>& buffer, const Change& change) {
  if (static_cast<int>(buffer.size()) < ps.MaxParticles) buffer.resize(ps.MaxParticles);
  const int count = ps.GetParticles(buffer);
  for (int i = 0; i < count; ++i) change(buffer[i], i);
  ps.SetParticles(buffer);
}

// Does something to the particles around its target. MyTransform is the particle system's.
class ParticleSystemPeriodicController : public PeriodicTargetController {
 public:
  engine::Ref<engine::ParticleSystem> PS;
  float TargetRadius = 3;

 protected:
  std::vector<engine::Particle> _particles;
  COMPONENT(ParticleSystemPeriodicController, PeriodicTargetController)
};

// Kills the particles near its target, and may leave something in their places.
class ParticleSystemPeriodicProximityKillController : public ParticleSystemPeriodicController {
 public:
  bool CanKillParticles = true;                     // off: only when asked to
  engine::Ref<engine::ParticleSystem> DeathPS;      // bursts where one dies
  engine::Ref<engine::Transform> DeathPSTransform;  // needed with it
  int DeathPSCount = 5;                             // particles a burst
  engine::Ref<engine::ParticleSystem> NewPS;        // puts one particle there
  engine::Vector3 PositionOffset;                   // of the point on the ground below the target, in the world
  bool UseForwardZAxis = false;                     // spares what is behind the target along the system's z axis

  const std::vector<engine::Particle>& GetParticles() const { return _particles; }

  // All within the radius, at any height it may reach.
  void CustomUpdate() override;
  void CustomUpdateWithRadius(float radius);  // once, in place of its own
  // Around a place in the world, whatever their height.
  void CustomUpdateWithRadius(const engine::Vector3& position, float radius, bool emitDeathPS, bool emitNewPS);
  void CustomUpdateWithSize(const engine::Vector3& position, const engine::Vector3& size, bool emitDeathPS,
                            bool emitNewPS);

  void OnFrame() override;

 private:
  template <class IsHit>
  void Kill(const IsHit& isHit, bool emitDeathPS, bool emitNewPS);
  COMPONENT(ParticleSystemPeriodicProximityKillController, ParticleSystemPeriodicController)
};

// Turns the particles near its target towards it. Others stand as they were: each has a direction by chance.
class ParticleSystemPeriodicRotationController : public ParticleSystemPeriodicController {
 public:
  bool UseCachedRotation = false;  // turns them from where they are, not from their own direction
  float YOffset = 0;               // they look so much above the target
  // Over the distance, 0 at the target to 1 at the radius: 0 faces the target, 1 stands as before.
  engine::Curve StrengthCurve = engine::Curve::EaseInOut(0, 0.5f, 1, 1);
  std::vector<engine::Quaternion> rotations;

  void CustomUpdate() override;
  void SetParticles(std::vector<engine::Particle> particles) { _particles = std::move(particles); }

  void OnFirstFrame() override;
  COMPONENT(ParticleSystemPeriodicRotationController, ParticleSystemPeriodicController)
};

// The same every frame for all particles, of a system that simulates in world space.
class ParticleSystemRotationController : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> PS;
  engine::Ref<engine::Transform> TargetTransform;
  float TargetRadius = 3;
  engine::Curve StrengthCurve = engine::Curve::EaseInOut(0, 0.5f, 1, 1);
  std::vector<engine::Quaternion> rotations;

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  std::vector<engine::Particle> _particles;
  COMPONENT(ParticleSystemRotationController, engine::Component)
};
