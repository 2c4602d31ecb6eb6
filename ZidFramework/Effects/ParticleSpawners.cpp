/*
 * Emits particles on regular grids, and turns one incoming number into playback speed, emission
 * rate or start size. Both spawners hand a first cell's middle, a spacing and counts per axis to
 * EachGridPoint, which calls back once for each cell; the callback emits, skips or draws. The
 * factor classes map their input onto a range and write the result straight into the particle
 * system, so the last call wins.
 */
#include "ZidFramework/Effects/ParticleSpawners.h"

#include "Engine/Math/Random.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/MeshUtilityZid.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

namespace {

// Every point of a grid, by x, then y, then z; no system holds more than the first million.
template <class Action>
void EachGridPoint(const Vector3& first, float spacing, const Vector3Int& count, const Action& action) {
  // One budget is shared by all three loops: 200 x 200 x 200 cells end after 25 layers of x, as
  // each layer takes 40,000. A count of zero or less on one axis gives no points at all.
  int left = 1'000'000;
  for (int x = 0; x < count.x && left > 0; ++x)
    for (int y = 0; y < count.y && left > 0; ++y)
      for (int z = 0; z < count.z && left > 0; ++z, --left) action(first + Vector3(x, y, z) * spacing);
}

// Squares side by side in the x-y plane, where their middles are wanted.
template <class Condition>
void EmitSquares(ParticleSystem& ps, const Vector2& corner, float size, int countPerAxis, const Condition& isWanted) {
  // The size is spacing and particle size at once, so neighbours touch without gaps. With corner
  // -10, size 2 and 10 cells the middles run from -9 to 9.
  EachGridPoint({corner.x + size / 2, corner.y + size / 2, 0}, size, {countPerAxis, countPerAxis, 1},
                [&](const Vector3& place) {
                  if (isWanted(Vector2(place.x, place.y))) ps.Emit({.Position = place, .StartSize = size});
                });
}

}  // namespace

DESCRIBE(ParticleSystemSpawnInBoxController,
         FIELDS(VolumeMin, VolumeMax, ParticleOffset, ParticleCountPerAxis, ParticleSizeRange, TargetParticleSystem,
                MyTransform),
         OPERATIONS(Emit))

void ParticleSystemSpawnInBoxController::Emit() {
  if (!TargetParticleSystem || !MyTransform) return;
  // Only the position of the transform counts, not its rotation. Half an offset moves the first
  // particle to the middle of its cell: with the defaults the places run from -0.9 to -0.1 on each
  // axis.
  const Vector3 first = MyTransform->GetPosition() + VolumeMin + Vector3::One * (ParticleOffset / 2);
  EachGridPoint(first, ParticleOffset, ParticleCountPerAxis, [&](const Vector3& place) {
    TargetParticleSystem->Emit({.Position = place, .StartSize = VectorUtilityZid::Random(ParticleSizeRange)});
  });
}
void ParticleSystemSpawnInBoxController::OnReset() {
  FillOwn(*this, TargetParticleSystem);
  FillOwn(*this, MyTransform);
}
void ParticleSystemSpawnInBoxController::OnDrawLines() {
  if (!MyTransform) return;
  const Vector3 place = MyTransform->GetPosition();
  Lines::Color = Color::Green;
  Lines::Box(place + (VolumeMin + VolumeMax) / 2, VolumeMax - VolumeMin);
  Lines::Color = Color::White;
  // Real sizes are drawn by chance for each particle, so the preview takes the middle of the
  // range: 0.15 and 0.25 give 0.2.
  const Vector3 size = Vector3::One * ((ParticleSizeRange.x + ParticleSizeRange.y) / 2);
  EachGridPoint(place + VolumeMin + Vector3::One * (ParticleOffset / 2), ParticleOffset, ParticleCountPerAxis,
                [&](const Vector3& point) { Lines::Box(point, size); });
}

DESCRIBE(ParticleSystemSpawnInGrid,
         FIELDS(MinXYLimits, MaxXYLimits, ParticleCountPerAxis, FloorCountPerAxis, UseMinMaxOfDiscardedArea,
                MinCubeSize, MaxCubesInAxis, PS),
         OPERATIONS(SpawnInFullArea))

void ParticleSystemSpawnInGrid::SpawnInFullArea() {
  // Taken from the width alone: -10 to 10 in 10 cells makes squares of 2.
  const float size = (MaxXYLimits.x - MinXYLimits.x) / static_cast<float>(ParticleCountPerAxis);
  EmitSquares(*PS, MinXYLimits, size, ParticleCountPerAxis, [](const Vector2&) { return true; });
}

void ParticleSystemSpawnInGrid::OnSurfaceDiscardedListener(const std::vector<Vector2>& vertices,
                                                           const std::vector<int>& indices) {
  // Unless the surface brings its own bounds, this is the same grid as in SpawnInFullArea, so the
  // squares fall on the same places.
  Vector2 corner = MinXYLimits;
  float extent = MaxXYLimits.x - MinXYLimits.x;
  float count = static_cast<float>(ParticleCountPerAxis);
  if (UseMinMaxOfDiscardedArea) {
    if (vertices.empty()) return;
    // Both bounds start at a real vertex; starting at zero would pull the origin into the box of a
    // surface far from it.
    Vector2 end = corner = vertices.front();
    for (const Vector2& vertex : vertices) {
      corner = Min(corner, vertex);
      end = Max(end, vertex);
    }
    // The longer side, so that a square grid covers the surface both ways. Cells beyond the
    // shorter side fail the area test below.
    extent = std::max(end.x - corner.x, end.y - corner.y);
    // An extent of 7.5 with a MinCubeSize of 1 gives 8 cells of 0.9375; an extent of 50 is held at
    // 20 cells of 2.5.
    count = std::min(static_cast<float>(MaxCubesInAxis), std::ceil(extent / MinCubeSize));
  }
  // Vertices that all lie on one point give an extent and a count of 0, which must not reach the
  // division below.
  if (!(count >= 1)) return;
  // A cell is judged by its middle alone, so one that the surface merely touches at an edge stays
  // empty.
  EmitSquares(*PS, corner, extent / count, static_cast<int>(count),
              [&](const Vector2& middle) { return MeshUtilityZid::IsPositionInArea(middle, vertices, indices); });
}

void ParticleSystemSpawnInGrid::OnDrawLines() {
  const Vector2 middle = (MinXYLimits + MaxXYLimits) / 2, size = MaxXYLimits - MinXYLimits;
  Lines::Box({middle.x, middle.y, 0}, {size.x, size.y, 0});
}

// ------------------------------------------------------------------------------------------------------------- factors

DESCRIBE(ParticleSystemFloatFactorController, FIELDS(_usePausing, _magnitudeRange, _simulationSpeedRange, _psList),
         OPERATIONS(UpdateFactor))

void ParticleSystemFloatFactorController::UpdateFactor(float f) {
  // The last factor starts at -1, so a first call with 0 still goes through and can pause the
  // systems.
  if (f == _lastFactor) return;
  _lastFactor = f;
  // With the default ranges a factor of 0.5 gives a speed of 2.5.
  const float speed = VectorUtilityZid::Lerp(_simulationSpeedRange, VectorUtilityZid::InverseLerp(_magnitudeRange, f));
  for (const auto& ps : _psList) {
    ps->SimulationSpeed = speed;
    if (_usePausing) {
      if (f != 0) {
        ps->Play(false);
      } else {
        ps->Pause(false);
      }
    }
  }
}
void ParticleSystemFloatFactorController::OnReset() {
  // A list filled by hand is kept.
  if (_psList.empty()) _psList = FindAllInChildren<ParticleSystem>();
}

DESCRIBE(ParticleSystemSetByNormalizedFactor, FIELDS(PS, Factor), OPERATIONS(SetFactor), OVERLOADS(Execute, float))

void ParticleSystemSetByNormalizedFactor::OnReset() { FillOwn(*this, PS); }

DESCRIBE(ParticleSystemSetEmissionRateByNormalizedFactor,
         FIELDS(UseEmissionOverTime, EmissionValueRange, UseScaleCurve, ScaleCurve))

void ParticleSystemSetEmissionRateByNormalizedFactor::Execute(float factor) {
  // The curve bends the factor before the range is applied. Only the chosen rate is written; the
  // other keeps its value.
  const float rate = VectorUtilityZid::Lerp(EmissionValueRange, UseScaleCurve ? ScaleCurve.Evaluate(factor) : factor);
  (UseEmissionOverTime ? PS->Emission.RateOverTime : PS->Emission.RateOverDistance) = rate;
}

DESCRIBE(ParticleSystemSetStartSizeByNormalizedFactor, FIELDS(FactorRange, UseStartSizeMultiplier))

void ParticleSystemSetStartSizeByNormalizedFactor::Execute(float factor) {
  const float k = VectorUtilityZid::Lerp(FactorRange, factor);
  if (UseStartSizeMultiplier) {
    PS->StartSize.SetMultiplier(k);
    return;
  }
  // The size is kept from the first call that gets here, so that later calls don't build on each
  // other: a size of 2 times 3, then times 0.5, gives 6 and then 1, not 3.
  if (!_didCacheValues) _mmc = PS->StartSize;
  _didCacheValues = true;
  PS->StartSize = _mmc.Times(k);
}
