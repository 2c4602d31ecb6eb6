#pragma once

#include "ZidFramework/Geometry/BezierRoad.h"

// Lays Bezier segments end to end, as a road to be looked at: the runner follows its waypoints all the same.
class RizedaVira_PieceBuilder : public engine::Component {
 public:
  engine::Ref<BezierSegment3DMeshGenerator> MeshGenerator;
  float SingleSegmentLength = 0;  // metres
  float MaxStering = 0;           // degrees that a piece turns at a steering of 1

 protected:
  void LayStraight(BezierSegment& segment) const;  // from here, along z
  void LayAfter(BezierSegment& segment, const BezierSegment& previous, float steeringAmount) const;
  static void Rebuild(BezierSegment3DMeshGenerator& road);
  COMPONENT(RizedaVira_PieceBuilder, engine::Component)
};

// A ring of segments, whose oldest becomes the newest. That one has MeshGenerator to itself.
class RizedaVira_GeneratePath : public RizedaVira_PieceBuilder {
 public:
  engine::Ref<BezierSegment3DMeshGenerator> MeshGenerator2;  // of all others
  std::vector<engine::Ref<BezierSegment>> SegmentList;       // oldest first

  void GenerateNextPath(float steeringAmount);

  void OnFirstFrame() override;
  COMPONENT(RizedaVira_GeneratePath, RizedaVira_PieceBuilder)
};

// One segment, laid after any other.
class RizedaVira_OnePiece : public RizedaVira_PieceBuilder {
 public:
  engine::Ref<BezierSegment> Segment;

  void GenerateNextPath(const BezierSegment& lastSegment, float steeringAmount);

  void OnFirstFrame() override { LayStraight(*Segment); }
  COMPONENT(RizedaVira_OnePiece, RizedaVira_PieceBuilder)
};
