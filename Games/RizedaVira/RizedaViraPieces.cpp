/*
 * Lays Bezier segments end to end by setting their four control points, then has the meshes built
 * again from them. Both builders start with straight segments at their own position, and each
 * later piece takes its start and direction from the last two points of the segment before it. In
 * the ring, the order of the list says which segment is moved next and which one the road ends
 * with.
 */
#include "Games/RizedaVira/RizedaViraPieces.h"

#include "Engine/Platform/Log.h"
#include "Games/RizedaVira/RizedaViraCore.h"

using namespace engine;

DESCRIBE(RizedaVira_PieceBuilder, FIELDS(MeshGenerator, SingleSegmentLength, MaxStering))

void RizedaVira_PieceBuilder::LayStraight(BezierSegment& segment) const {
  const Vector3 start = GetTransform().GetPosition();
  segment.GetTransform().SetPosition(start);
  for (int i = 0; i < 4; ++i)
    segment.SegmentPoints.at(i)->SetPosition(start + Vector3::Forward * (SingleSegmentLength * i / 3));
}

void RizedaVira_PieceBuilder::LayAfter(BezierSegment& segment, const BezierSegment& previous,
                                       float steeringAmount) const {
  const Vector3 start = previous.SegmentPoints.at(3)->GetPosition();
  const Vector3 tangent = start - previous.SegmentPoints[2]->GetPosition();
  segment.GetTransform().SetPositionAndRotation(start, Quaternion::LookRotation(tangent));
  const float heading = segment.GetTransform().GetEuler().y + MaxStering * steeringAmount;
  const Vector3 way =
      steeringAmount == 0 ? tangent * 3 : Quaternion::Euler(0, heading, 0) * Vector3::Forward * SingleSegmentLength;
  // The second point continues the previous last leg, so that the curves meet without a kink. With
  // a length of 9 and no steering, a tangent of 3 gives points at 0, 3, 6 and 9.
  const Vector3 points[] = {start, start + tangent, start + tangent + way / 3, start + way};
  for (int i = 0; i < 4; ++i) segment.SegmentPoints.at(i)->SetPosition(points[i]);
}

void RizedaVira_PieceBuilder::Rebuild(BezierSegment3DMeshGenerator& road) {
  road.DestroyMesh();
  road.GenerateMesh();
}

DESCRIBE(RizedaVira_GeneratePath, FIELDS(MeshGenerator2, SegmentList), OPERATIONS(GenerateNextPath))

void RizedaVira_GeneratePath::OnFirstFrame() {
  for (const auto& segment : SegmentList) LayStraight(*segment);
  MaxStering = RizedaVira_Core::Instance->MaxSteering;
}

void RizedaVira_GeneratePath::GenerateNextPath(float steeringAmount) {
  if (SegmentList.empty()) return LogError(GetObject().Name, " has no segments to lay");
  const Ref<BezierSegment> piece = SegmentList.front();
  LayAfter(*piece, *SegmentList.back(), steeringAmount);
  if (MeshGenerator->BezierSegmentList.empty()) MeshGenerator->BezierSegmentList.resize(1);
  MeshGenerator->BezierSegmentList[0] = piece;
  // The piece leaves the list before the copy and comes back after it: of A, B, C, the second mesh
  // gets B and C, and the list becomes B, C, A.
  SegmentList.erase(SegmentList.begin());
  MeshGenerator2->BezierSegmentList = SegmentList;
  SegmentList.push_back(piece);
  Rebuild(*MeshGenerator);
  Rebuild(*MeshGenerator2);
}

DESCRIBE(RizedaVira_OnePiece, FIELDS(Segment))

void RizedaVira_OnePiece::GenerateNextPath(const BezierSegment& lastSegment, float steeringAmount) {
  LayAfter(*Segment, lastSegment, steeringAmount);
  Rebuild(*MeshGenerator);
}
