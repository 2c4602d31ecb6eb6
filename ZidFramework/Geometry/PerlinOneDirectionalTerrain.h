#pragma once

#include "Engine/Math/Curve.h"
#include "ZidFramework/Geometry/MeshBuilding.h"

namespace engine {
class LineRenderer;
}

// A long strip of ground that rises and falls along its way, with sides and a bottom. Its ends are open.
class PerlinOneDirectionalTerrain : public engine::Component {
 public:
  engine::Ref<engine::MeshFilter> MeshFilter;
  engine::Ref<engine::LineRenderer> LineRenderer;  // these two may be none; the line runs along the middle of the top
  engine::Ref<engine::MeshCollider> MeshCollider;
  float Width = 5;
  float Length = 100;
  int PointCount = 100;  // along the length, at least 2
  float Amplitude = 1;
  float Offset = 0;                                             // height added before the scale curve
  float OffsetAfterScaleCurve = 0;                              // and after it
  float Frequency = 0.25f;                                      // hills a unit
  float FrequencyOffset = 0;                                    // another one gives other hills
  engine::Curve OffsetScaleCurve = engine::Curve::EaseInOut();  // factor on the height from start to end
  engine::Curve ValueScalingCurve = engine::Curve::Linear();    // bends the noise
  engine::Vector3 LengthAxis{0, 0, 1};                          // only its z shapes the mesh
  bool CachePoints = true;
  std::vector<engine::Vector3> Points;  // the middle of the top

  void GenerateTerrain();
  void CachePointsFromLineRenderer();

 private:
  engine::Ref<engine::Mesh> _mesh;
  COMPONENT(PerlinOneDirectionalTerrain, engine::Component)
};
