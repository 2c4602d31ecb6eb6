#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Particles/ParticleSystem.h"

// --------------------------------------------------------- particles laid out side by side, for systems in world space

// Fills a box, counted from its lower corner.
class ParticleSystemSpawnInBoxController : public engine::Component {
 public:
  engine::Vector3 VolumeMin{-1, -1, -1};  // from its transform
  engine::Vector3 VolumeMax{1, 1, 1};     // only drawn: the counts say how far it goes
  float ParticleOffset = 0.2f;            // units from one to the next
  engine::Vector3Int ParticleCountPerAxis{5, 5, 5};
  engine::Vector2 ParticleSizeRange{0.15f, 0.25f};  // units, by chance
  engine::Ref<engine::ParticleSystem> TargetParticleSystem;
  engine::Ref<engine::Transform> MyTransform;

  void Emit();

  void OnReset() override;
  void OnDrawLines() override;
  COMPONENT(ParticleSystemSpawnInBoxController, engine::Component)
};

// Covers a square in the x-y plane of the world, or the part of it where a surface lies.
class ParticleSystemSpawnInGrid : public engine::Component {
 public:
  engine::Vector2 MinXYLimits{-10, -10};
  engine::Vector2 MaxXYLimits{10, 10};  // of its y only the drawing knows: cells are as high as wide
  int ParticleCountPerAxis = 10;
  int FloorCountPerAxis = 9;              // for the floor's own tools
  bool UseMinMaxOfDiscardedArea = false;  // a surface gets cells of its own size, as the next two say
  float MinCubeSize = 1;                  // units
  int MaxCubesInAxis = 20;
  engine::Ref<engine::ParticleSystem> PS;

  void SpawnInFullArea();
  // A surface of triangles, three indices each.
  void OnSurfaceDiscardedListener(const std::vector<engine::Vector2>& vertices, const std::vector<int>& indices);

  void OnDrawLines() override;
  COMPONENT(ParticleSystemSpawnInGrid, engine::Component)
};

// ----------------------------------------------------------------- one number, from a game's event, sets how they look

class ParticleSystemFloatFactorController : public engine::Component {
 public:
  void UpdateFactor(float f);

  void OnReset() override;

 private:
  bool _usePausing = false;  // at 0 they stand still
  engine::Vector2 _magnitudeRange{0, 1};
  engine::Vector2 _simulationSpeedRange{0, 5};
  std::vector<engine::Ref<engine::ParticleSystem>> _psList;
  float _lastFactor = -1;
  COMPONENT(ParticleSystemFloatFactorController, engine::Component)
};

// Takes a factor from 0 to 1.
class ParticleSystemSetByNormalizedFactor : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> PS;
  float Factor = 0;

  void SetFactor(float factor) { Factor = factor; }  // for the next Execute
  void Execute() { Execute(Factor); }
  virtual void Execute(float factor) = 0;

  void OnReset() override;
  COMPONENT(ParticleSystemSetByNormalizedFactor, engine::Component)
};

class ParticleSystemSetEmissionRateByNormalizedFactor : public ParticleSystemSetByNormalizedFactor {
 public:
  bool UseEmissionOverTime = true;             // off: over distance
  engine::Vector2 EmissionValueRange{0, 100};  // particles a second, or a unit
  bool UseScaleCurve = false;
  engine::Curve ScaleCurve = engine::Curve::EaseInOut();  // of the factor

  using ParticleSystemSetByNormalizedFactor::Execute;
  void Execute(float factor) override;
  COMPONENT(ParticleSystemSetEmissionRateByNormalizedFactor, ParticleSystemSetByNormalizedFactor)
};

class ParticleSystemSetStartSizeByNormalizedFactor : public ParticleSystemSetByNormalizedFactor {
 public:
  engine::Vector2 FactorRange{0, 100};
  bool UseStartSizeMultiplier = false;  // on: sets the size; off: multiplies the one that was there at first

  using ParticleSystemSetByNormalizedFactor::Execute;
  void Execute(float factor) override;

 private:
  bool _didCacheValues = false;
  engine::ParticleValue _mmc;
  COMPONENT(ParticleSystemSetStartSizeByNormalizedFactor, ParticleSystemSetByNormalizedFactor)
};
