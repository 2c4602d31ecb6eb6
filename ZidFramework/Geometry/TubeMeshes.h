#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Math/Quaternion.h"
#include "ZidFramework/Geometry/MeshBuilding.h"

class BezierSegment3DMeshGenerator;

// A Catmull-Rom path through transforms, with one parameter t, 0 at its start and 1 at its end.
class CatmullRomSegment : public engine::Component {
 public:
  static constexpr int MinSampleCount = 3;
  static constexpr int MinSegmentPointCount = 2;

  std::vector<engine::Ref<engine::Transform>> SegmentPoints;
  float PointSampleOffset = 0.001f;
  bool DrawGizmos = true;
  bool DrawGizmosAlways = true;  // for authoring tools
  float GizmoT = 0;
  int GizmoSampleCount = 100;
  float GizmoVectorLength = 0.1f;
  engine::Color GizmoPathColor = engine::Color::White;
  engine::Color GizmoNormalColor = engine::Color::Green;
  engine::Color GizmoForwardColor = engine::Color::Blue;

  engine::Vector3 GetPosition(float t) const;
  engine::Vector3 GetPositionForwardNormal(float t, engine::Vector3& forward, engine::Vector3& normal) const;

  // Between b and c; the normal turns evenly from the one's up to the other's.
  static engine::Vector3 GetPositionCatmullRomCubic(float t, const engine::Vector3& a, const engine::Vector3& b,
                                                    const engine::Vector3& c, const engine::Vector3& d);
  static engine::Vector3 GetPositionForwardNormalCatmullRomCubic(
      float t, const engine::Vector3& a, const engine::Vector3& b, const engine::Vector3& c, const engine::Vector3& d,
      const engine::Quaternion& bUp, const engine::Quaternion& cUp, engine::Vector3& forward, engine::Vector3& normal,
      float offset);

  void OnDrawLines() override;

 private:
  struct Place {
    const engine::Transform &a, &b, &c, &d;
    float t;
  };
  Place FindPlace(float t) const;
  COMPONENT(CatmullRomSegment, engine::Component)
};

// Sweeps a circle along a path: pipes, ropes.
class TubeMeshGenerator : public KeptMeshGenerator {
 public:
  static constexpr int MinSampleCount = 3;

  int SampleCount = 100;  // rings
  int RadialCount = 6;    // vertices a ring
  float Radius = 0.2f;
  bool GenerateCaps = false;
  bool OverrideUpVectors = false;  // of the first and the last ring
  engine::Vector3 FirstUp{0, 1, 0};
  engine::Vector3 LastUp{0, -1, 0};

  void Generate() override;

 protected:
  struct Ring {
    engine::Vector3 Center, Forward, Right, Up;
  };
  virtual std::vector<Ring> GetRings() const = 0;  // SampleCount of them; none if there is no path
  engine::Vector3 OverrideUp(const engine::Vector3& up, int ring) const;
  COMPONENT(TubeMeshGenerator, KeptMeshGenerator)
};

// Along a Catmull-Rom path through its own transforms, which also turn it.
class CatmullRomSegmentMeshGenerator : public TubeMeshGenerator {
 public:
  static constexpr int MinSegmentPointCount = 3;

  std::vector<engine::Ref<engine::Transform>> SegmentPoints;
  bool DrawGizmos = true;
  bool DrawGizmoCurveForward = false;
  engine::Color GizmoCurvePositionColor = engine::Color::Green;
  engine::Color GizmoCurveRightColor = engine::Color::Red;
  engine::Color GizmoCurveForwardColor = engine::Color::Blue;
  engine::Color GizmoCurveUpColor = engine::Color::Green;
  float GizmoRightScale = 1;
  float GizmoForwardScale = 1;
  float GizmoUpScale = 1;

  void OnDrawLines() override;

 protected:
  std::vector<Ring> GetRings() const override;

 private:
  std::vector<Ring> GetPathFrames() const;
  COMPONENT(CatmullRomSegmentMeshGenerator, TubeMeshGenerator)
};

// Along a road.
class BezierSegmentPipeMeshGenerator : public TubeMeshGenerator {
 public:
  engine::Ref<BezierSegment3DMeshGenerator> BezierMeshGenerator;

  void OnReset() override;

 protected:
  std::vector<Ring> GetRings() const override;
  COMPONENT(BezierSegmentPipeMeshGenerator, TubeMeshGenerator)
};
