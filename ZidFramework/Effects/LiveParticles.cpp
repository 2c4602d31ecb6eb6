/*
 * Edits the living particles of a system so that they end or turn near a target. The kill
 * controller's entry points convert their centre with MyTransform, build a hit test for a ball, a
 * circle or a rectangle, and leave the editing to Kill. The rotation controllers blend the look
 * towards the target with a turn of each particle's own, weighted by a curve over the distance.
 */
#include "ZidFramework/Effects/LiveParticles.h"

#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Flat.h"

using namespace engine;

DESCRIBE(ParticleSystemPeriodicController, FIELDS(PS, TargetRadius))

// ------------------------------------------------------------------------------------------------------------- killing

DESCRIBE(ParticleSystemPeriodicProximityKillController,
         FIELDS(CanKillParticles, DeathPS, DeathPSTransform, DeathPSCount, NewPS, PositionOffset, UseForwardZAxis),
         OVERLOAD(CustomUpdateWithRadius, float))

template <class IsHit>
void ParticleSystemPeriodicProximityKillController::Kill(const IsHit& isHit, bool emitDeathPS, bool emitNewPS) {
  EditParticles(*PS, _particles, [&](Particle& particle, int) {
    if (!isHit(particle.Position)) return;
    // Nothing is removed from the list here, so Position can still be read for the effects below.
    particle.StartLifetime = 0;
    if (emitDeathPS && DeathPS) {
      // DeathPS is moved before it emits, so each hit particle gets its burst at its own place.
      DeathPSTransform->SetPosition(particle.Position + MyTransform->GetPosition());
      DeathPS->Emit(DeathPSCount);
    }
    if (emitNewPS && NewPS) NewPS->Emit({.Position = particle.Position});
  });
}

void ParticleSystemPeriodicProximityKillController::CustomUpdate() { CustomUpdateWithRadius(TargetRadius); }

void ParticleSystemPeriodicProximityKillController::CustomUpdateWithRadius(float radius) {
  const Vector3 target = TargetTransform->GetPosition();
  // PositionOffset is added before the conversion, so it runs along the axes of the world.
  const Vector3 middle = MyTransform->ToLocalPoint(Flat(target) + PositionOffset);
  const auto isHit = [&](const Vector3& place) {
    // Height counts here and the edge is spared: with radius 2, a particle exactly 2 away gives 4
    // < 4 and stays. With UseForwardZAxis, particles whose local z is below the middle's are
    // spared too.
    return !(UseForwardZAxis && place.z < middle.z) && (place - middle).SquaredLength() < radius * radius;
  };
  Kill(isHit, true, true);
}

void ParticleSystemPeriodicProximityKillController::CustomUpdateWithRadius(const Vector3& position, float radius,
                                                                           bool emitDeathPS, bool emitNewPS) {
  const Vector3 middle = MyTransform->ToLocalPoint(Flat(position));
  // Unlike the test around the target, this one measures the flattened distance and includes the
  // edge.
  const auto isHit = [&](const Vector3& place) { return Flat(place - middle).SquaredLength() <= radius * radius; };
  Kill(isHit, emitDeathPS, emitNewPS);
}

void ParticleSystemPeriodicProximityKillController::CustomUpdateWithSize(const Vector3& position, const Vector3& size,
                                                                         bool emitDeathPS, bool emitNewPS) {
  const Vector3 middle = MyTransform->ToLocalPoint(Flat(position));
  const auto isHit = [&](const Vector3& place) {
    // A size.x of 3 reaches 1.5 to either side, along the local axes of MyTransform and at any
    // height.
    return std::abs(place.x - middle.x) < size.x / 2 && std::abs(place.z - middle.z) < size.z / 2;
  };
  Kill(isHit, emitDeathPS, emitNewPS);
}

void ParticleSystemPeriodicProximityKillController::OnFrame() {
  // The flag stops only the updates by frame; kill areas that call the controller directly still
  // cut.
  if (CanKillParticles) Super::OnFrame();
}

// ------------------------------------------------------------------------------------------------------------- turning

namespace {

// One for each particle there can be: some way round, standing upright.
void FillWithTurns(std::vector<Quaternion>& rotations, const ParticleSystem& ps) {
  // Only grows, so particles keep their turns: going from 100 to 150 possible particles adds 50
  // and leaves the first 100 alone.
  while (static_cast<int>(rotations.size()) < ps.MaxParticles)
    rotations.push_back(Quaternion::Euler(0, static_cast<float>(Random::Range(0, 360)), 0));
}

}  // namespace

DESCRIBE(ParticleSystemPeriodicRotationController, FIELDS(UseCachedRotation, YOffset, StrengthCurve))

void ParticleSystemPeriodicRotationController::CustomUpdate() {
  FillWithTurns(rotations, *PS);
  const Vector3 target = MyTransform->ToLocalPoint(TargetTransform->GetPosition());
  EditParticles(*PS, _particles, [&](Particle& particle, int i) {
    const Vector3 way = target - particle.Position;
    const float distance = Flat(way).Length();
    // Particles outside keep their rotation. A radius of 0 also ends here, before the division
    // below.
    if (distance >= TargetRadius) return;
    const Quaternion facing = Quaternion::LookRotation({way.x, way.y + YOffset, way.z});
    // Particle rotations have the opposite sign, hence the minus on reading and writing. The
    // particle's present rotation as base lets the turning build up over updates, while the stored
    // turn makes the result depend on where target and particle are.
    const Quaternion base = UseCachedRotation ? Quaternion::Euler(-particle.Rotation) : rotations[i];
    particle.Rotation = -Nlerp(facing, base, StrengthCurve.Evaluate(distance / TargetRadius)).GetEuler();
  });
}
void ParticleSystemPeriodicRotationController::OnFirstFrame() {
  FillWithTurns(rotations, *PS);
  Super::OnFirstFrame();
}

DESCRIBE(ParticleSystemRotationController, FIELDS(PS, TargetTransform, TargetRadius, StrengthCurve))

void ParticleSystemRotationController::OnFirstFrame() { FillWithTurns(rotations, *PS); }
void ParticleSystemRotationController::OnFrame() {
  FillWithTurns(rotations, *PS);  // there may be room for more by now
  const Vector3 target = TargetTransform->GetPosition();
  EditParticles(*PS, _particles, [&](Particle& particle, int i) {
    const Vector3 way = target - particle.Position;
    const float distance = Flat(way).Length();
    // Particles outside are not skipped here: they take the curve's value at 1, and an end value
    // of 1 gives them exactly their stored turn.
    const float share = distance < TargetRadius ? distance / TargetRadius : 1;
    particle.Rotation = -Slerp(Quaternion::LookRotation(way), rotations[i], StrengthCurve.Evaluate(share)).GetEuler();
  });
}
