#pragma once

#include <map>
#include <vector>

#include "Games/RozoVaduZove/RozoVaduZoveLevel.h"

class RozoVaduZoveLevelElementBase;

// A line of samples that is followed by distance. Distances beyond its ends give the ends.
class RozoVaduZoveLevelPathBase : public engine::Component {
 public:
  using Elements = std::vector<LevelDataSerializable_RozoVaduZove::LevelElementDefinition>;
  using TemplateMap = std::map<RozoVaduZoveLevelElementType, engine::Ref<RozoVaduZoveLevelElementBase>>;

  float GetTotalLength() const { return _totalLength; }
  engine::Vector3 GetStartPoint() const { return SamplePosition(0); }
  engine::Vector3 GetEndPoint() const { return SamplePosition(engine::Infinity); }
  int GetSegmentFromDistance(float distance, float& t) const;
  virtual engine::Vector3 SamplePosition(float distanceAlongRamp) const;
  virtual engine::Vector3 SampleTangent(float distanceAlongRamp) const;
  void PlaceElements(float placementWidth, const Elements& elements, const TemplateMap& templateMap);

  void OnDrawLines() override;

 protected:
  static int CountSamples(float wanted);  // two at least
  void SetPositions(std::vector<engine::Vector3> positions);

  float _totalLength = 0;
  std::vector<float> _sampledDistances;  // from each sample to the next
  std::vector<engine::Vector3> _sampledTangents;
  std::vector<engine::Vector3> _sampledPositions;  // from its own position
  COMPONENT(RozoVaduZoveLevelPathBase, engine::Component)
};

// A slope along z, with a tube along each edge.
class RozoVaduZoveRampGenerator : public RozoVaduZoveLevelPathBase {
 public:
  float SamplesPerUnit = 0.32f;
  float EdgeCircleRadius = 1;
  float MeshWidthAdd = 1;  // metres that the surface is wider than the path
  engine::Ref<engine::MeshFilter> Filter, LeftEdgeFilter, RightEdgeFilter;  // each beside a mesh collider
  engine::Ref<RozoVaduZoveLevelElementBase> MarkerTemplate;  // stands at both ends and evenly between, as supports do
  int MarkerCount = 0;

  engine::Vector3 GetTop() const { return GetStartPoint(); }
  void SetTop(const engine::Vector3& value) { GetTransform().SetPosition(value - _sampledPositions.front()); }
  float GetMinY() const { return GetTransform().GetPosition().y + _minY; }
  void Generate(const LevelDataSerializable_RozoVaduZove::SlopeDefinition& slope, const TemplateMap& templateMap,
                float pathWidth);

  void OnDestroyed() override;

 private:
  void SampleProfile(const LevelDataSerializable_RozoVaduZove::SlopeDefinition& slope);
  void PlaceMarkers();
  void GenerateSlope(float pathWidth);
  void GenerateCircleEdge(engine::MeshFilter& filter, float xOffset);
  void Show(engine::MeshFilter& filter, const engine::Ref<engine::Mesh>& mesh);
  float GetV(int sample) const { return _totalLength * sample / (_samples - 1); }

  float _minY = 0;
  int _samples = 0;
  std::vector<engine::Ref<engine::Mesh>> _meshes;
  COMPONENT(RozoVaduZoveRampGenerator, RozoVaduZoveLevelPathBase)
};

// The unseen arc from the end of a slope.
class RozoVaduZoveJumpCurve : public RozoVaduZoveLevelPathBase {
 public:
  float SamplesPerSecond = 3;

  // From a point of the world down to height 0.
  void Generate(float acceleration, const engine::Vector3& startingVelocity, const engine::Vector3& startingPosition);
  // From a point counted from its own position, until it falls by finalSlope for each metre along z.
  void Generate(float acceleration, const engine::Vector3& startingVelocity, const engine::Vector3& startingPosition,
                float finalSlope);
  void GenerateSamples(float finalTime);
  engine::Vector3 SampleParabolaPosition(float time) const;
  engine::Vector3 SampleParabolaTangent(float time) const;

 private:
  float _acceleration = 0;
  engine::Vector3 _startingVelocity, _startingPosition;
  COMPONENT(RozoVaduZoveJumpCurve, RozoVaduZoveLevelPathBase)
};
