#pragma once

#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/SceneObject.h"

// Sky, fog and ambient light.
struct RozoVaduZoveEnvironmentSetup {
  engine::Ref<engine::Material> Skybox;
  engine::Color FogColor, SkyColor, EquatorColor, GroundColor;

  void Apply() const;
  static RozoVaduZoveEnvironmentSetup CreateFromCurrent();
  RECORD(RozoVaduZoveEnvironmentSetup)
};

// A land that a course may stand in.
class RozoVaduZoveEnvironment : public engine::DataAsset {
 public:
  RozoVaduZoveEnvironmentSetup EnvironmentSetup;
  engine::Ref<engine::Material> GroundMaterial;
  std::vector<engine::Ref<engine::SceneObject>> ChunkTemplates;
  ASSET(RozoVaduZoveEnvironment, engine::DataAsset)
};

// Lays the ground below the course, and rows of scenery beside it.
class RozoVaduZoveEnvironmentFiller : public engine::Component {
 public:
  float ChunkSize = 10;                // metres of a row, before scaling
  float ChunkUpscaleFactor = 1;        // of chunks and lanes
  std::vector<engine::Vector2> Lanes;  // the lowest and highest x of each
  engine::Ref<engine::MeshRenderer> GroundRenderer;

  void Fill(float fillDistance, const RozoVaduZoveEnvironment& environment);
  void Clear();

 private:
  std::vector<engine::Ref<engine::SceneObject>> _chunks;
  COMPONENT(RozoVaduZoveEnvironmentFiller, engine::Component)
};

// Points on whatever a grid of rays hits. All its vectors are in its own space.
class RozoVaduZoveRaySampleRandomPoints : public engine::Component {
 public:
  bool DrawRayGizmos = false;
  bool DrawSamplesGizmos = false;
  float RayLength = 1;
  engine::Vector3 RayDirection, CenterOffset, SampleAxisX, SampleAxisY;
  engine::Vector2 RandomizePosition;  // metres either way, along the two axes
  engine::Vector2Int Points;          // a single one stands in the middle
  engine::Vector2 Size;               // metres
  std::vector<engine::Vector3> SampledPoints, SampledNormals;

  void SamplePoints();
  void OnDrawLines() override;

 private:
  engine::Vector3 GetRayOrigin(int i, int j, const engine::Vector2& jitter = {}) const;
  COMPONENT(RozoVaduZoveRaySampleRandomPoints, engine::Component)
};

// Stands a decoration on each sampled point, once.
class RozoVaduZoveChasmSpawner : public engine::Component {
 public:
  float ScaleModifier = 1;
  std::vector<engine::Ref<engine::SceneObject>> Templates;
  std::vector<engine::Ref<RozoVaduZoveRaySampleRandomPoints>> RandomPointSamplers;

  void OnCreated() override;
  COMPONENT(RozoVaduZoveChasmSpawner, engine::Component)
};
