#pragma once

#include <optional>

#include "Engine/Math/Curve.h"
#include "Engine/Rendering/Renderer.h"

// A tube along z that sags where the character hangs, and wobbles when it has left.
class DovAreRirozRail : public engine::Component {
 public:
  engine::Ref<engine::MeshFilter> MeshFilter;
  float SamplesPerUnit = 0.32f;        // rings a metre; unless they come out whole, the tube overshoots its length
  float CircleRadius = 1;              // metres
  int CircleSampleCount = 8;           // the first and the last lie at one place
  float EndBendScalingFactor = 0.25f;  // the exponent by which the sag shrinks near the ends
  float BendFalloffTime = 0;           // seconds of wobbling
  float BendFalloffFrequency = 3;      // swings in that time
  float BendAmount = 0.1f;             // metres
  engine::Curve BendCurve = engine::Curve::Linear();  // from an end, 0, to the bend point, 1

  float Length = 0;
  bool DoBend = false;
  float BendPositionValue = 0;  // z in the world
  double RemoveBendTime = -1;   // -1 unless it wobbles

  void Generate(float length);
  void SetBendPosition(std::optional<float> z);
  engine::Vector3 GetPosition(float distance) const;  // on its surface, as it sags now

  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void GenerateInitialMesh();
  void RefreshMesh(float bendScale);

  std::vector<engine::Vector3> _originalVertices;
  engine::Ref<engine::Mesh> _mesh;
  COMPONENT(DovAreRirozRail, engine::Component)
};
