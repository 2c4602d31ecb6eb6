#pragma once

#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"

namespace engine {
class Material;
class Mesh;
class MeshCollider;
class MeshFilter;
}  // namespace engine

// A piece of a road: a cubic Bezier between four transforms, whose up axes give its normal.
class BezierSegment : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Transform>> SegmentPoints;  // start, inner, inner, end
  int SampleCount = 100;                                      // of GetPoints2D and GetPoints3D
  bool DrawGizmos = true;
  bool DrawGizmoCurveForward = false;
  float GizmoSampleRate = 0.02f;  // step of t; at least 0.001
  float GizmoCurveT = 0;
  engine::Color GizmoCurveColor = engine::Color::Red;
  engine::Color GizmoCurveColorForward = engine::Color::Blue;
  engine::Color GizmoCurveColorUp = engine::Color::Green;
  float GizmoDirectionLength = 1;

  engine::Vector3 GetPosition(float t, engine::Vector3& normal, engine::Vector3& forward) const;
  engine::Vector3 GetPosition(float t) const;
  std::vector<engine::Vector2> GetPoints2D() const;  // x and y
  std::vector<engine::Vector3> GetPoints3D() const;

  void OnDrawLines() override;
  COMPONENT(BezierSegment, engine::Component)
};

// A place on a road, and how the road lies there.
struct RoadFrame {
  engine::Vector3 Position;
  engine::Vector3 Normal;   // away from the surface, of length 1
  engine::Vector3 Forward;  // the direction of travel, of length 1

  // To the right of travel; shorter than 1 where the normal leans along the road.
  engine::Vector3 GetSide() const { return Cross(Normal, Forward); }
};

// A road of Bezier segments: finds places on it by one parameter t, 0 at its start and 1 at its end, and builds its
// mesh, a flat strip. Segments share t by their lengths, as they were when the length or the mesh was last calculated.
class BezierSegment3DMeshGenerator : public engine::Component {
 public:
  engine::Ref<engine::Transform> StartTransform;  // placed at the road's ends with each mesh
  engine::Ref<engine::Transform> EndTransform;
  engine::Ref<engine::MeshFilter> MeshFilter;
  engine::Ref<engine::MeshCollider> MeshCollider;  // may be none
  std::vector<engine::Ref<BezierSegment>> BezierSegmentList;
  float Width = 5;
  int PointCount = 100;                    // samples a segment, at least 2
  float UVPerUnit = 0.01f;                 // the material is tiled this x TotalLength times
  engine::Ref<engine::Material> Material;  // may be none
  bool HasGeneratedMesh = false;
  float TotalLength = 0;
  std::vector<engine::Vector3> SegmentLengthTStartEndList;  // of each segment: its length, and t at its start and end
  bool CanDrawGizmos = true;
  bool CanDrawGizmosAlways = false;  // for authoring tools
  engine::Color GizmoColor = engine::Color::Yellow;
  float GizmoRadius = 0.5f;
  float GizmoT = 0;
  float GizmoVectorLength = 5;

  void CalculateLength();
  void GenerateMesh();  // and the lengths
  void DestroyMesh();

  RoadFrame GetFrame(float t) const;
  engine::Vector3 GetPositionForwardNormalForT(float t, engine::Vector3& normal, engine::Vector3& forward) const;
  engine::Vector3 GetPositionForT(float t) const;
  // By the segment's own t.
  engine::Vector3 GetPositionForwardNormalForTSegment(const engine::Ref<BezierSegment>& segment, float t,
                                                      engine::Vector3& normal, engine::Vector3& forward) const;
  void PositionTransform(const engine::Ref<engine::Transform>& transform, float t) const;

  void OnDrawLines() override;

 private:
  struct Place {
    const BezierSegment* segment;
    float t;
  };
  Place FindPlace(float t) const;
  template <class Take>
  void Measure(const Take& take);

  engine::Ref<engine::Mesh> _mesh;
  COMPONENT(BezierSegment3DMeshGenerator, engine::Component)
};

// Finds t on a road by the distance from its start: within a segment, even steps of t are no even steps on the ground.
class RoadDistances {
 public:
  void Measure(const BezierSegment3DMeshGenerator& road, int sampleCount);
  float GetT(float distance) const;  // 1 at the road's length and beyond

 private:
  struct Sample {
    float t, distance;
  };
  std::vector<Sample> _samples;
};
