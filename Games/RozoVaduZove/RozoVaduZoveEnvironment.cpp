/*
 * Dresses the surroundings of a course. A setup copies sky, fog colour and ambient light to and
 * from the current settings, and the filler stretches the ground and lays rows of chunks, which it
 * keeps until Clear. The sampler stores what its rays hit in its own space, and the chasm spawner
 * turns those points back into world space when it is created, so the samples must exist by then.
 */
#include "Games/RozoVaduZove/RozoVaduZoveEnvironment.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Environment.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RozoVaduZoveEnvironmentSetup, FIELDS(Skybox, FogColor, SkyColor, EquatorColor, GroundColor))
DESCRIBE(RozoVaduZoveEnvironment, FIELDS(EnvironmentSetup, GroundMaterial, ChunkTemplates))

void RozoVaduZoveEnvironmentSetup::Apply() const {
  // A reference, so the writes below change the current settings themselves; the fog's start and
  // end stay as they are.
  EnvironmentSettings& now = Environment::Current();
  now.Sky = Skybox;
  now.FogColor = FogColor;
  now.AmbientGround = GroundColor;
  now.AmbientEquator = EquatorColor;
  now.AmbientSky = SkyColor;
}

RozoVaduZoveEnvironmentSetup RozoVaduZoveEnvironmentSetup::CreateFromCurrent() {
  const EnvironmentSettings& now = Environment::Current();
  // The values are matched by position, so they must follow the order of the fields: sky, equator,
  // ground, which is the reverse of the order in Apply.
  return {now.Sky, now.FogColor, now.AmbientSky, now.AmbientEquator, now.AmbientGround};
}

// ------------------------------------------------------------------------------------------------------------ the land

DESCRIBE(RozoVaduZoveEnvironmentFiller, FIELDS(ChunkSize, ChunkUpscaleFactor, Lanes, GroundRenderer))

void RozoVaduZoveEnvironmentFiller::Fill(float fillDistance, const RozoVaduZoveEnvironment& environment) {
  // Centred at half the distance, because scaling grows the ground both ways from its middle.
  GroundRenderer->GetTransform().SetPosition({0, 0, fillDistance / 2});
  GroundRenderer->GetTransform().SetLocalScale(Vector3::One * fillDistance);
  GroundRenderer->SetSharedMaterial(environment.GroundMaterial);

  const float size = ChunkSize * ChunkUpscaleFactor;
  // Keeps the division below from a size of zero and the random choice from an empty list. The
  // ground is already laid by then.
  if (size <= 0 || environment.ChunkTemplates.empty()) return LogWarning("The land has no chunks of any size");
  // Only whole rows count; a distance shorter than one row gives none, and the loop with its
  // division by rows is skipped.
  const int rows = FloorToInt(fillDistance / size);
  for (int row = 0; row < rows; ++row) {
    // The rest is shared out among the rows: 95 metres at a size of 10 give 9 rows, about 10.56
    // apart, so a chunk may shift 0.28 either way and still keep within its row's share.
    const float spacing = fillDistance / rows, slack = (spacing - size) / 2;
    const Ref<SceneObject> original = ListUtilityZid::GetAtRandomIndex(environment.ChunkTemplates);
    // One template and one quarter turn are drawn per row, and the lanes of that row share them.
    const Quaternion rotation = Quaternion::Euler(0, 90.0f * Random::Range(0, 4), 0);
    for (const Vector2& lane : Lanes) {
      // Lanes grow with the chunks: at a factor of 2, a lane from 10 to 20 reaches from 20 to 40.
      const float x = Random::Range(lane.x, lane.y) * ChunkUpscaleFactor;
      const float z = spacing * row + Random::Range(-slack, slack);
      _chunks.push_back(Copy(original, Vector3(x, 0, z), rotation, &GetTransform()));
      Transform& chunk = _chunks.back()->GetTransform();
      // Multiplied rather than set, so a template's own scale is kept.
      chunk.SetLocalScale(chunk.GetLocalScale() * ChunkUpscaleFactor);
    }
  }
}

void RozoVaduZoveEnvironmentFiller::Clear() { ListUtilityZid::DestroyObjects(_chunks); }

// ----------------------------------------------------------------------------------------------------------- the chasm

DESCRIBE(RozoVaduZoveRaySampleRandomPoints,
         FIELDS(DrawRayGizmos, DrawSamplesGizmos, RayLength, RayDirection, CenterOffset, SampleAxisX, SampleAxisY,
                RandomizePosition, Points, Size, SampledPoints, SampledNormals),
         OPERATIONS(SamplePoints))

Vector3 RozoVaduZoveRaySampleRandomPoints::GetRayOrigin(int i, int j, const Vector2& jitter) const {
  // Spreads the indices evenly from -0.5 to 0.5: three points give -0.5, 0 and 0.5. A single point
  // gives 0, which also avoids a division by zero.
  const auto fromMiddle = [](int index, int count) { return count > 1 ? index / (count - 1.0f) - 0.5f : 0; };
  const Vector3 way = SampleAxisX * (Size.x * fromMiddle(i, Points.x) + jitter.x) +
                      SampleAxisY * (Size.y * fromMiddle(j, Points.y) + jitter.y);
  // The offset is turned as a point and the way as a direction, so the object's position is
  // counted once.
  return GetTransform().ToWorldPoint(CenterOffset) + GetTransform().ToWorldDirection(way);
}

void RozoVaduZoveRaySampleRandomPoints::SamplePoints() {
  // Both lists start empty and grow together, so one index means the same hit in each.
  SampledPoints.clear();
  SampledNormals.clear();
  const Transform& own = GetTransform();
  for (int i = 0; i < Points.x; ++i)
    for (int j = 0; j < Points.y; ++j) {
      const Vector2 jitter{Random::Range(-RandomizePosition.x, RandomizePosition.x),
                           Random::Range(-RandomizePosition.y, RandomizePosition.y)};
      const Hit hit = Physics::Raycast({GetRayOrigin(i, j, jitter), own.ToWorldDirection(RayDirection)}, RayLength,
                                       LayerMask::All());
      // A miss leaves no entry, so there may be fewer samples than grid points.
      if (!hit) continue;
      // Stored in local space, so the samples stay in place relative to this object when it is
      // moved.
      SampledPoints.push_back(own.ToLocalPoint(hit.Point));
      SampledNormals.push_back(own.ToLocalDirection(hit.Normal));
    }
}

void RozoVaduZoveRaySampleRandomPoints::OnDrawLines() {
  const Transform& own = GetTransform();
  if (DrawRayGizmos) {
    Lines::Color = Color::Red;
    Lines::Ray(own.ToWorldPoint(CenterOffset), own.ToWorldDirection(SampleAxisX));
    Lines::Color = Color::Green;
    Lines::Ray(own.ToWorldPoint(CenterOffset), own.ToWorldDirection(SampleAxisY));
    Lines::Color = Color::White;
    for (int i = 0; i < Points.x; ++i)
      for (int j = 0; j < Points.y; ++j) {
        // Drawn without jitter: this shows the regular grid, not the exact rays of the last
        // sampling.
        Lines::Sphere(GetRayOrigin(i, j), 0.1f);
        Lines::Ray(GetRayOrigin(i, j), own.ToWorldDirection(RayDirection) * RayLength);
      }
  }
  if (!DrawSamplesGizmos) return;
  // Both lists are open fields and may differ in length, so only complete pairs are read.
  for (std::size_t i = 0; i < std::min(SampledPoints.size(), SampledNormals.size()); ++i) {
    Lines::Color = Color::Green;
    Lines::Sphere(own.ToWorldPoint(SampledPoints[i]), 0.1f);
    Lines::Color = Color::Blue;
    Lines::Ray(own.ToWorldPoint(SampledPoints[i]), own.ToWorldDirection(SampledNormals[i]));
  }
}

DESCRIBE(RozoVaduZoveChasmSpawner, FIELDS(ScaleModifier, Templates, RandomPointSamplers))

void RozoVaduZoveChasmSpawner::OnCreated() {
  if (Templates.empty()) return LogWarning("The chasm has no decorations");
  for (const auto& sampler : RandomPointSamplers)
    for (std::size_t i = 0; i < std::min(sampler->SampledPoints.size(), sampler->SampledNormals.size()); ++i) {
      const Vector3 point = sampler->GetTransform().ToWorldPoint(sampler->SampledPoints[i]);
      Transform& decoration =
          Copy(ListUtilityZid::GetAtRandomIndex(Templates), point, Quaternion::Identity, &GetTransform())
              ->GetTransform();
      // Up follows the surface normal, so on a vertical wall a decoration sticks out sideways.
      decoration.SetUp(sampler->GetTransform().ToWorldDirection(sampler->SampledNormals[i]));
      decoration.SetLocalScale(decoration.GetLocalScale() * ScaleModifier);
    }
}
