/*
 * Emits particles, moves them through their lives and removes them. AdvanceAll steps the playing
 * systems once a frame, and Advance steps one by hand. A step moves the particles there are, then
 * emits what has come due, then notes the system's place for the next step. Rates build up as
 * fractions in _due and _dueByWay and are paid out in whole particles, while bursts emit at once.
 * Positions and velocities are in the world or relative to the transform, as Space says, so code
 * that mixes them with world values has to convert.
 */
#include "Engine/Particles/ParticleSystem.h"

#include <algorithm>

#include "Engine/Particles/ParticleRenderer.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Time.h"
#include "Engine/Scene/World.h"

namespace engine {

DESCRIBE(ParticleBurst, FIELDS(Time, Count, Cycles, Interval))
DESCRIBE(ParticleEmission, FIELDS(Enabled, RateOverTime, RateOverDistance, Bursts))
DESCRIBE(ParticleShape, FIELDS(Kind, Radius, Angle, Size, Position, Rotation, FromSurface, RandomDirection))
DESCRIBE(ParticleOverLife, FIELDS(Size, Color, Speed, Spin, Force, Drag))
DESCRIBE(ParticleNoise, FIELDS(Strength, Frequency, Scroll))
DESCRIBE(SubEmitter, FIELDS(When, System, Count))
DESCRIBE(ParticleSystem,
         FIELDS(Duration, Looping, PlaysByItself, StartDelay, StartLifetime, StartSpeed, StartSize, StartRotation,
                StartColor, Gravity, SimulationSpeed, Space, MaxParticles, ForceFieldInfluence, Emission, Shape,
                OverLife, Noise, SubEmitters),
         OPERATIONS(PlayAll, StopAll, SetStartColor))
DESCRIBE(ParticleForceField, FIELDS(Range, Direction, Pull, Drag))

namespace {

// Spreads neighbouring numbers far apart. Each step can be undone, so two different numbers never
// give the same result.
unsigned Scramble(unsigned number) {
  number = (number ^ (number >> 16)) * 0x7feb352du;
  number = (number ^ (number >> 15)) * 0x846ca68bu;
  return number ^ (number >> 16);
}
// Takes the upper 24 bits, which a float holds exactly. Both 0 and 1 can come out.
float ToShare(unsigned number) { return static_cast<float>(number >> 8) / 16777215.f; }

// Each use has its own number, so a particle's size, speed and spin vary independently.
enum Chances : unsigned { kSizeChance, kSpeedChance, kSpinChance };

// Where a particle begins within the shape, and where it goes: a direction of length 1.
template <class Chance>
std::pair<Vector3, Vector3> Pick(const ParticleShape& shape, const Chance& chance) {
  const auto anyDirection = [&] {
    // An even height together with an even angle covers the sphere evenly, without crowding at the
    // poles.
    const float z = 2 * chance() - 1, angle = 2 * Pi * chance(), side = std::sqrt(1 - z * z);
    return Vector3(side * std::cos(angle), side * std::sin(angle), z);
  };
  // Evens out the distance from the middle. A plain chance would crowd the centre; the cube root
  // for a ball turns 0.125 into 0.5, and the square root for a disc turns 0.25 into 0.5.
  const auto away = [&](float power) { return shape.FromSurface ? 1 : std::pow(chance(), power); };
  Vector3 place, direction = Vector3::Forward;
  switch (shape.Kind) {
    case ParticleShapeKind::Point:
      break;
    case ParticleShapeKind::Sphere:
    case ParticleShapeKind::Hemisphere:
      direction = anyDirection();
      // Folds the back half to the front, which keeps the spread even.
      if (shape.Kind == ParticleShapeKind::Hemisphere) direction.z = std::abs(direction.z);
      place = direction * (shape.Radius * away(1 / 3.0f));
      break;
    case ParticleShapeKind::Circle:
    case ParticleShapeKind::Cone: {
      const float angle = 2 * Pi * chance(), share = away(0.5f);
      const Vector3 outwards{std::cos(angle), std::sin(angle), 0};
      place = outwards * (shape.Radius * share);
      direction = outwards;
      if (shape.Kind == ParticleShapeKind::Cone) {
        // Leans further towards the rim: with an angle of 30, halfway out leans 15 degrees and the
        // rim the full 30.
        const float lean = shape.Angle * Radians * share;
        direction = outwards * std::sin(lean) + Vector3::Forward * std::cos(lean);
      }
      break;
    }
    case ParticleShapeKind::Box: {
      place = Vector3(chance() - 0.5f, chance() - 0.5f, chance() - 0.5f);
      if (shape.FromSurface) {
        // Moves the point to the nearer face along one of the three axes. The limit covers a
        // chance of exactly 1, which would give axis 3.
        const int side = std::min(static_cast<int>(chance() * 3), 2);
        place[side] = place[side] < 0 ? -0.5f : 0.5f;
      }
      place = Scale(place, shape.Size);
      break;
    }
  }
  if (shape.RandomDirection > 0) direction = Slerp(direction, anyDirection(), Clamp01(shape.RandomDirection));
  const Quaternion turn = Quaternion::Euler(shape.Rotation);
  // The shape's rotation turns about its own middle, then the offset is added. A direction is only
  // turned.
  return {shape.Position + turn * place, turn * direction};
}

}  // namespace

// Depends on the seed alone: a particle gets the same answer in every frame, with nothing stored
// but its seed.
float Particle::GetChance(unsigned which) const { return ToShare(Scramble(Seed + which * 0x9e3779b9u)); }

float ParticleSystem::Chance() {
  _chance = _chance * 1664525u + 1013904223u;
  return ToShare(Scramble(_chance));
}

// ------------------------------------------------------------------------------------------------------------- playing

void ParticleSystem::OnCreated() {
  static PerRun<unsigned> systems;
  // Each system starts from another number, so two alike don't emit the same particles.
  _chance = ++*systems;
  for (const SubEmitter& sub : SubEmitters)
    if (sub.System) sub.System->_isSubEmitter = true;
  GetObject().FindOrAdd<ParticleRenderer>();
}
void ParticleSystem::OnEnabled() {
  // Otherwise the way from an earlier place would count as travelled and emit particles.
  _lastPosition = GetTransform().GetPosition();
  if (PlaysByItself) Play(false);
}
void ParticleSystem::OnDisabled() {
  Stop(false);
  Clear(false);
  _isPaused = false;
}

// The list covers all levels below and may hold this system itself. Children are therefore called
// without their own children, or deeper ones would be reached more than once.
template <class Action>
void ParticleSystem::EachChild(bool withChildren, const Action& action) {
  if (!withChildren) return;
  for (const Ref<ParticleSystem>& child : FindAllInChildren<ParticleSystem>())
    if (child != this) action(*child);
}

void ParticleSystem::Play(bool withChildren) {
  // A paused system only goes on. A fresh start needs one that neither emits nor pauses.
  if (!_isEmitting && !_isPaused && !_isSubEmitter) {
    _isEmitting = true;
    // The delay is time below 0: with a delay of 2 it starts at -2 and emits once it passes 0.
    _time = -StartDelay;
    _due = _dueByWay = 0;
    _lastPosition = GetTransform().GetPosition();
  }
  _isPaused = false;
  EachChild(withChildren, [](ParticleSystem& child) { child.Play(false); });
}
void ParticleSystem::Pause(bool withChildren) {
  _isPaused = true;
  EachChild(withChildren, [](ParticleSystem& child) { child.Pause(false); });
}
// Particles that are alive stay; only Clear removes them.
void ParticleSystem::Stop(bool withChildren) {
  _isEmitting = _isPaused = false;
  EachChild(withChildren, [](ParticleSystem& child) { child.Stop(false); });
}
void ParticleSystem::Clear(bool withChildren) {
  _particles.clear();
  EachChild(withChildren, [](ParticleSystem& child) { child.Clear(false); });
}
void ParticleSystem::Advance(float seconds, bool withChildren) {
  constexpr float kStep = 1 / 30.0f;
  // Long spans go in small steps: 0.05 seconds are one of 1/30 and one of 1/60. SimulationSpeed
  // doesn't count here, only in AdvanceAll.
  for (float left = seconds; left > 0; left -= kStep) Step(std::min(left, kStep));
  EachChild(withChildren, [&](ParticleSystem& child) { child.Advance(seconds, false); });
}

void ParticleSystem::AdvanceAll() {
  const std::vector<Component*>& systems = Describe().instances;
  // The size is read anew each time, so the loop still holds if the list grows during a step.
  for (std::size_t i = 0; i < systems.size(); ++i) {
    ParticleSystem* system = static_cast<ParticleSystem*>(systems[i]);
    if (system && system->IsRunning() && system->IsPlaying())
      World::Guard(*system, [&] { system->Step(Time::Step * system->SimulationSpeed); });
  }
}

void ParticleSystem::Step(float seconds) {
  if (seconds <= 0) return;
  // Moving comes first, so that what EmitDue adds isn't moved in the step of its birth. The last
  // place is noted at the end, because emitting still needs the way from it.
  Move(seconds);
  EmitDue(seconds);
  _lastPosition = GetTransform().GetPosition();
}

// ------------------------------------------------------------------------------------------------------------ emitting

void ParticleSystem::EmitDue(float seconds) {
  if (!_isEmitting) return;
  float from = std::max(_time, 0.0f);
  _time += seconds;
  const float end = std::max(Duration, 0.001f);
  constexpr float kMostRounds = 1000;  // in one frame
  // A very short Duration would otherwise keep the loop below busy for too long. Only the part of
  // the last round is kept.
  if (Looping && _time > kMostRounds * end) _time = std::fmod(_time, end);
  // One step can cross the end of a round. With a Duration of 5, going from 4.9 to 5.1 emits from
  // 4.9 to 5 and, if looping, from 0 to 0.1.
  while (_isEmitting && _time > 0) {
    EmitBetween(from, std::min(_time, end));
    if (_time < end) break;
    _isEmitting = Looping;
    _time -= end;
    from = 0;
  }
  if (Emission.Enabled && _time > 0)
    _dueByWay += Distance(_lastPosition, GetTransform().GetPosition()) *
                 Emission.RateOverDistance.Evaluate(Clamp01(_time / end), Chance());
  EmitPromised(_due);
  EmitPromised(_dueByWay);
}

void ParticleSystem::EmitBetween(float from, float to) {
  if (!Emission.Enabled) return;
  const float round = Duration > 0 ? Clamp01(to / Duration) : 0;
  _due += (to - from) * Emission.RateOverTime.Evaluate(round, Chance());
  for (const ParticleBurst& burst : Emission.Bursts) {
    // Without an interval all cycles fall on one moment and time can't end the loop, so their
    // number is limited.
    const int cycles = burst.Interval > 0 ? burst.Cycles : std::min(burst.Cycles, MaxParticles);
    for (int i = 0; i < cycles; ++i) {
      const float at = burst.Time + static_cast<float>(i) * burst.Interval;
      if (at >= to && burst.Interval > 0) break;
      // The start counts and the end doesn't, so a burst on the border of two steps fires once, in
      // the later one.
      if (at >= from && at < to) Emit(RoundToInt(burst.Count.Evaluate(round, Chance())));
    }
  }
}

// Spread over the way that the system has come in this frame.
void ParticleSystem::EmitPromised(float& due) {
  const float whole = std::trunc(due + 0.001f);  // ten a second are ten after a second, however it was counted
  // The fraction stays for the next step. It may fall just below 0 through the rounding, which
  // evens out. What exceeds MaxParticles is dropped, not owed.
  due -= whole;
  const int count = static_cast<int>(std::min(whole, static_cast<float>(MaxParticles)));
  // Four particles get the shares 0.25, 0.5, 0.75 and 1, the last one at the present place.
  for (int i = 0; i < count; ++i) EmitOne({}, static_cast<float>(i + 1) / static_cast<float>(count));
}

void ParticleSystem::Emit(const ParticleOverride& particle, int count) {
  for (int i = std::min(count, MaxParticles); i > 0; --i) EmitOne(particle, 1);
}

// The share tells where between its last place and this one the system is taken to be.
void ParticleSystem::EmitOne(const ParticleOverride& given, float share) {
  // When full, new particles are refused and the old ones stay.
  if (GetParticleCount() >= MaxParticles) return;
  const Transform& transform = GetTransform();
  const float round = Duration > 0 ? Clamp01(_time / Duration) : 0;

  Particle particle;
  _chance = _chance * 1664525u + 1013904223u;
  particle.Seed = Scramble(_chance);
  particle.StartLifetime = given.StartLifetime.value_or(StartLifetime.Evaluate(round, Chance()));
  particle.RemainingLifetime = particle.StartLifetime;
  // Without a lifetime there is no particle, and sub-emitters hear nothing of it.
  if (particle.StartLifetime <= 0) return;
  particle.StartColor = given.StartColor ? *given.StartColor : StartColor.Evaluate(round, Chance());
  particle.Rotation = given.Rotation ? *given.Rotation : Vector3(0, 0, StartRotation.Evaluate(round, Chance()));

  const auto [place, direction] = Pick(Shape, [this] { return Chance(); });
  particle.Position = place;
  particle.Velocity = direction * StartSpeed.Evaluate(round, Chance());
  particle.StartSize = StartSize.Evaluate(round, Chance());
  if (Space == ParticleSpace::World) {
    // Moves the particle back along the way: if the system went from 0 to 4, a share of 0.25 puts
    // it at 1.
    particle.Position = transform.ToWorldPoint(place) + (_lastPosition - transform.GetPosition()) * (1 - share);
    particle.Velocity = transform.ToWorldVector(particle.Velocity);
    particle.StartSize *= std::abs(transform.GetWorldScale().x);
  }
  // Given values come last and are taken as they are, already in the system's own space.
  if (given.Position) particle.Position = *given.Position;
  if (given.Velocity) particle.Velocity = *given.Velocity;
  if (given.StartSize) particle.StartSize = *given.StartSize;
  _particles.push_back(particle);
  // Hands over the local copy, as a chain of sub-emitters may add to _particles and move its
  // contents.
  TellSubEmitters(SubEmitterKind::Birth, particle);
}

void ParticleSystem::TellSubEmitters(SubEmitterKind when, const Particle& particle) {
  for (const SubEmitter& sub : SubEmitters) {
    if (sub.When != when || !sub.System || sub.System == this) continue;
    const Vector3 place =
        Space == ParticleSpace::World ? particle.Position : GetTransform().ToWorldPoint(particle.Position);
    ParticleSystem& system = *sub.System;
    const int count = RoundToInt(sub.Count.Evaluate(particle.GetAge(), Chance()));
    for (int i = 0; i < count; ++i) {
      const std::size_t before = system._particles.size();
      system.EmitOne({}, 1);
      // EmitOne may have refused, and then the last particle is an older one that must not be
      // moved.
      if (system._particles.size() == before) continue;
      // Where its own shape puts it, but around the particle in place of the system.
      const Vector3 away = place - system.GetTransform().GetPosition();
      system._particles.back().Position +=
          system.Space == ParticleSpace::World ? away : system.GetTransform().ToLocalVector(away);
    }
  }
}

// -------------------------------------------------------------------------------------------------------------- moving

void ParticleSystem::Move(float seconds) {
  if (_particles.empty()) return;
  Vector3 push = Physics::Gravity * Gravity;
  // Gravity is given in the world, but local particles keep local velocities. OverLife.Force is
  // taken in the particles' own space.
  if (Space == ParticleSpace::Local && Gravity != 0) push = GetTransform().ToLocalVector(push);
  push = (push + OverLife.Force) * seconds;
  // Exponential, so two steps of 0.02 seconds slow down as much as one of 0.04.
  const float kept = OverLife.Drag > 0 ? std::exp(-OverLife.Drag * seconds) : 1;
  // With plain speed and no spin, the loop can skip looking up ages and chances.
  const bool isEven = OverLife.Speed.IsAlways(1) && OverLife.Spin.IsAlways(0);
  bool hasDead = false;
  for (Particle& particle : _particles) {
    particle.RemainingLifetime -= seconds;
    hasDead |= particle.RemainingLifetime <= 0;
    particle.Velocity = (particle.Velocity + push) * kept;
    if (isEven) {
      particle.Position += particle.Velocity * seconds;
      particle.Rotation += particle.Spin * seconds;
    } else {
      const float age = particle.GetAge();
      const float speed = OverLife.Speed.Evaluate(age, particle.GetChance(kSpeedChance));
      const float spin = OverLife.Spin.Evaluate(age, particle.GetChance(kSpinChance));
      // The speed over life stretches only the way; Velocity itself stays as it was.
      particle.Position += particle.Velocity * (speed * seconds);
      particle.Rotation += (particle.Spin + Vector3(0, 0, spin)) * seconds;
    }
  }
  if (Noise.Strength != 0) Wander(seconds);
  if (ForceFieldInfluence != 0)
    for (const Component* field : ParticleForceField::Describe().instances)
      if (field && field->IsRunning()) Push(static_cast<const ParticleForceField&>(*field), seconds);
  // Last, since the passes before go over the whole list.
  if (hasDead) BuryDead();
}

void ParticleSystem::Wander(float seconds) {
  const float drift = static_cast<float>(Time::Now) * Noise.Scroll;
  const auto noise = [&](float a, float b) {
    // Stretches noise from 0 to 1 into -1 to 1. The drift slides the pattern as time goes on.
    return 2 * PerlinNoise(a * Noise.Frequency + drift, b * Noise.Frequency) - 1;
  };
  for (Particle& particle : _particles) {
    const Vector3 at = particle.Position;
    // The offsets differ so that the three axes don't sway alike.
    const Vector3 way{noise(at.y + 31.7f, at.z), noise(at.z + 67.3f, at.x), noise(at.x + 13.1f, at.y)};
    particle.Position += way * (Noise.Strength * seconds);
  }
}

void ParticleSystem::Push(const ParticleForceField& field, float seconds) {
  const bool isLocal = Space == ParticleSpace::Local;
  const Transform& transform = GetTransform();
  const Vector3 middle = field.GetTransform().GetPosition();
  const Vector3 direction = field.GetTransform().ToWorldDirection(field.Direction);
  const float influence = ForceFieldInfluence * seconds;
  for (Particle& particle : _particles) {
    // Range and pull are measured in the world; the push is turned back for local particles.
    const Vector3 inwards = middle - (isLocal ? transform.ToWorldPoint(particle.Position) : particle.Position);
    if (inwards.SquaredLength() > field.Range * field.Range) continue;
    const Vector3 push = (direction + inwards.Normalized() * field.Pull) * influence;
    particle.Velocity += isLocal ? transform.ToLocalVector(push) : push;
    if (field.Drag > 0) particle.Velocity *= std::exp(-field.Drag * influence);
  }
}

void ParticleSystem::BuryDead() {
  const auto isDead = [](const Particle& particle) { return particle.RemainingLifetime <= 0; };
  if (!SubEmitters.empty())
    for (std::size_t i = 0; i < _particles.size(); ++i)
      if (isDead(_particles[i])) TellSubEmitters(SubEmitterKind::Death, Particle(_particles[i]));
  // Goes last, so that sub-emitters can still read the place of the dead. The loop above goes by
  // index and passes a copy, because sub-emitters may lead back here and add particles.
  std::erase_if(_particles, isDead);
}

// ------------------------------------------------------------------------------------------------------------- reading

int ParticleSystem::GetParticles(std::span<Particle> buffer) const {
  // Remembered for SetParticles, which writes back no more than was read.
  _readCount = static_cast<int>(std::min(buffer.size(), _particles.size()));
  std::copy_n(_particles.begin(), _readCount, buffer.begin());
  return _readCount;
}

void ParticleSystem::SetParticles(std::span<const Particle> particles) {
  const std::size_t count = std::min({particles.size(), _particles.size(), static_cast<std::size_t>(_readCount)});
  std::copy_n(particles.begin(), count, _particles.begin());
  // Setting a lifetime to 0 is thus a way to remove a particle, and no sub-emitter is told.
  std::erase_if(_particles, [](const Particle& p) { return p.StartLifetime <= 0 || p.RemainingLifetime <= 0; });
  // Each reading allows one writing; a second without reading again changes no particle.
  _readCount = 0;
}

float ParticleSystem::GetSize(const Particle& particle) const {
  // A constant needs neither age nor chance.
  if (OverLife.Size.Mode == ParticleValueMode::Constant) return particle.StartSize * OverLife.Size.Constant;
  return particle.StartSize * OverLife.Size.Evaluate(particle.GetAge(), particle.GetChance(kSizeChance));
}
Color ParticleSystem::GetColor(const Particle& particle) const {
  return particle.StartColor * OverLife.Color.Evaluate(particle.GetAge());
}

Bounds ParticleSystem::GetBounds(float reach) const {
  if (_particles.empty()) return {GetTransform().GetPosition(), {}};
  Vector3 min = _particles.front().Position, max = min;
  float size = 0;
  for (const Particle& particle : _particles) {
    min = Min(min, particle.Position);
    max = Max(max, particle.Position);
    size = std::max(size, particle.StartSize);
  }
  Bounds bounds = Bounds::FromMinMax(min, max);
  // Widens the box on each side by the largest start size, at its highest over life, times the
  // reach. Start size 0.5, a highest of 2 and a reach of 1 add 1.
  bounds.Extents += Vector3::One * (size * OverLife.Size.GetHighest() * reach);
  return Space == ParticleSpace::Local ? bounds.Transformed(GetTransform().ToWorld()) : bounds;
}

}  // namespace engine
