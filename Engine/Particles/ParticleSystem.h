#pragma once

#include <optional>
#include <span>
#include <vector>

#include "Engine/Math/Geometry.h"
#include "Engine/Math/Vector.h"
#include "Engine/Particles/ParticleValue.h"
#include "Engine/Scene/Component.h"

namespace engine {

class ParticleForceField;
class ParticleSystem;

// One particle, as its system holds it. Places and speeds are in the space that the system simulates in.
struct Particle {
  Vector3 Position;
  Vector3 Velocity;
  Vector3 Rotation;  // degrees, clockwise as seen along each axis: the opposite of a transform's
  Vector3 Spin;      // degrees per second
  float StartSize = 1;
  Color StartColor = Color::White;
  float StartLifetime = 5;  // seconds; written back as 0, the particle dies
  float RemainingLifetime = 5;
  unsigned Seed = 0;  // its own chance

  float GetAge() const { return StartLifetime > 0 ? 1 - RemainingLifetime / StartLifetime : 1; }  // 0 to 1
  float GetChance(unsigned which) const;  // 0 to 1, the same for its whole life
};

// What code says about a particle that it emits; the rest comes from the system's settings.
struct ParticleOverride {
  std::optional<Vector3> Position;  // in the space that the system simulates in
  std::optional<Vector3> Velocity;
  std::optional<Vector3> Rotation;
  std::optional<float> StartSize;
  std::optional<float> StartLifetime;
  std::optional<Color> StartColor;
};

struct ParticleBurst {
  float Time = 0;  // seconds after the system's start
  ParticleValue Count = 30;
  int Cycles = 1;         // how often
  float Interval = 0.1f;  // seconds between them
  RECORD(ParticleBurst)
};
struct ParticleEmission {
  bool Enabled = true;
  ParticleValue RateOverTime = 10;     // particles a second; curves run over the system's duration
  ParticleValue RateOverDistance = 0;  // particles for each metre that the system moves
  std::vector<ParticleBurst> Bursts;
  RECORD(ParticleEmission)
};

enum class ParticleShapeKind {
  Point,       // forwards
  Sphere,      // outwards
  Hemisphere,  // outwards, the forward half
  Cone,        // forwards, and aside by up to its angle
  Box,         // forwards
  Circle,      // outwards, around the forward axis
};
// Where particles begin and where they go. Forwards is the object's own.
struct ParticleShape {
  ParticleShapeKind Kind = ParticleShapeKind::Cone;
  float Radius = 1;
  float Angle = 25;           // degrees from the middle of a cone to its side
  Vector3 Size{1, 1, 1};      // of a box
  Vector3 Position;           // of the shape
  Vector3 Rotation;           // degrees
  bool FromSurface = false;   // only from the outside of the shape
  float RandomDirection = 0;  // 0: as the shape says, 1: anywhere
  RECORD(ParticleShape)
};

// Curves and gradients run over each particle's life.
struct ParticleOverLife {
  ParticleValue Size = 1;   // times its start size
  engine::Gradient Color;   // times its start colour
  ParticleValue Speed = 1;  // times its velocity
  ParticleValue Spin = 0;   // degrees per second
  Vector3 Force;            // metres per second squared, in the space that the system simulates in
  float Drag = 0;           // part of its velocity that it loses in a second
  RECORD(ParticleOverLife)
};

struct ParticleNoise {
  float Strength = 0;      // metres per second that it wanders
  float Frequency = 0.5f;  // changes for each metre
  float Scroll = 0.2f;     // changes a second
  RECORD(ParticleNoise)
};

enum class SubEmitterKind { Birth, Death };
// Another system that emits where a particle of this one begins or ends. It emits nothing by itself.
struct SubEmitter {
  SubEmitterKind When = SubEmitterKind::Death;
  Ref<ParticleSystem> System;
  ParticleValue Count = 1;
  RECORD(SubEmitter)
};

enum class ParticleSpace { Local, World };  // whether particles move along with the object, or stay where they are

// Many small things that come and go. It draws them with the ParticleRenderer beside it, which it adds if there is
// none.
//
//   Fountain:
//     turn: [-90, 0, 0]
//     components:
//       ParticleSystem:
//         StartColor: ["#40a0ff", "#a0e0ff"]
//         StartLifetime: [1, 1.5]
//         Gravity: 1
//         OverLife: { Size: { linear: [0, 1, 1, 0] } }
class ParticleSystem : public Component {
 public:
  float Duration = 5;  // seconds of emission; then it begins anew or ends
  bool Looping = true;
  bool PlaysByItself = true;        // whenever it is enabled
  float StartDelay = 0;             // seconds
  ParticleValue StartLifetime = 5;  // seconds; curves of start values run over the duration
  ParticleValue StartSpeed = 5;     // metres per second
  ParticleValue StartSize = 1;      // metres
  ParticleValue StartRotation = 0;  // degrees clockwise
  ParticleColor StartColor;
  float Gravity = 0;  // times that of the physical world
  float SimulationSpeed = 1;
  ParticleSpace Space = ParticleSpace::Local;
  int MaxParticles = 1000;
  float ForceFieldInfluence = 1;  // of the fields that it meets
  ParticleEmission Emission;
  ParticleShape Shape;
  ParticleOverLife OverLife;
  ParticleNoise Noise;
  std::vector<SubEmitter> SubEmitters;

  // All with the systems below it, unless told otherwise. One that is playing goes on; one whose duration is over
  // begins anew, and one that was paused goes on from there.
  void Play(bool withChildren = true);
  void Pause(bool withChildren = true);
  void Stop(bool withChildren = true);                    // emits no more; those alive finish their lives
  void Clear(bool withChildren = true);                   // all are gone at once
  void Advance(float seconds, bool withChildren = true);  // as if so much time had passed

  bool IsPlaying() const { return !_isPaused && (_isEmitting || !_particles.empty()); }
  bool IsEmitting() const { return _isEmitting && !_isPaused; }
  bool IsPaused() const { return _isPaused; }

  // Now, whether or not it is playing.
  void Emit(int count) { Emit({}, count); }
  void Emit(const ParticleOverride& particle, int count = 1);

  // Those alive, oldest first. Changed ones are written back in the same order: what was emitted since the last reading
  // stays as it is, and so does all beyond it in the buffer.
  int GetParticleCount() const { return static_cast<int>(_particles.size()); }
  int GetParticles(std::span<Particle> buffer) const;  // how many it took
  void SetParticles(std::span<const Particle> particles);

  const std::vector<Particle>& GetAlive() const { return _particles; }
  float GetSize(const Particle& particle) const;  // now
  Color GetColor(const Particle& particle) const;
  Bounds GetBounds(float reach = 0.71f) const;  // in the world; each reaches so many of its sizes

  // For designers' events.
  void PlayAll() { Play(); }
  void StopAll() { Stop(); }
  void SetStartColor(const Color& color) { StartColor = color; }

  static void AdvanceAll();  // one frame further, by the engine

  COMPONENT(ParticleSystem, Component)

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  template <class Action>
  void EachChild(bool withChildren, const Action& action);
  void Step(float seconds);
  void EmitDue(float seconds);
  void EmitBetween(float from, float to);
  void EmitPromised(float& due);
  void EmitOne(const ParticleOverride& particle, float share);
  void Move(float seconds);
  void Wander(float seconds);
  void Push(const ParticleForceField& field, float seconds);
  void BuryDead();
  void TellSubEmitters(SubEmitterKind when, const Particle& particle);
  float Chance();  // its own, so that effects don't disturb the game's

  std::vector<Particle> _particles;
  float _time = 0;  // since the start of this round, below 0 while it is delayed
  float _due = 0;   // of a particle that the rates have promised
  float _dueByWay = 0;
  Vector3 _lastPosition;  // in the world
  mutable int _readCount = 0;
  unsigned _chance = 1;
  bool _isEmitting = false;
  bool _isPaused = false;
  bool _isSubEmitter = false;
};

// Pushes the particles within its reach, of every system that it may influence.
class ParticleForceField : public Component {
 public:
  float Range = 10;   // metres
  Vector3 Direction;  // metres per second squared, along its own axes
  float Pull = 0;     // towards its middle; below 0 away from it
  float Drag = 0;     // part of their velocity that they lose in a second
  COMPONENT(ParticleForceField, Component)
};

}  // namespace engine
