/*
 * Moves a controllable along a path, either straight pieces through transforms or a road with an
 * offset to the side. Both controllers work alike: Setup measures the path, puts the controllable
 * at the start and turns CanUpdate on if there is a length. From then on each frame raises
 * TCurrent towards 1, asks the path for the place at that share, and hands position and a level
 * rotation to the controllable. The path is measured in Setup and not in OnFrame, so one that
 * changes shape needs another Setup.
 */
#include "ZidFramework/Geometry/PathMovers.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "Engine/Scene/Transform.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Geometry/CurveUtilityZid.h"

using namespace engine;

namespace {

// Upright, whatever the slope.
Quaternion LookLevel(const Vector3& forward) { return Quaternion::LookRotation(Flat(forward)); }

// Both Setups divide the speed by the length only when this returns true, so a path without length
// is reported once and never becomes a division by zero.
bool HasLengthToTravel(const Component& mover, float length) {
  if (length <= 0) Log(LogLevel::Error, "The path has no length, nothing moves", &mover);
  return length > 0;
}

}  // namespace

DESCRIBE(AbstractMovementControllable)

// ----------------------------------------------------------------------------------------------------- straight pieces

DESCRIBE(LinearPathSampler, FIELDS(TransformList, CanDrawGizmos, CanDrawGizmosAlways, GizmoColor, GizmoRadius, GizmoT),
         OPERATIONS(CalculateLength))

void LinearPathSampler::CalculateLength() {
  // The positions are copied, so transforms that move later change nothing until the next call.
  PositionsPerPointList = CurveUtilityZid::TransformsToPositions(TransformList);
  LengthPerSegmentList.clear();
  TotalLength = 0;
  for (std::size_t i = 1; i < PositionsPerPointList.size(); ++i) {
    LengthPerSegmentList.push_back(Distance(PositionsPerPointList[i - 1], PositionsPerPointList[i]));
    TotalLength += LengthPerSegmentList.back();
  }
}

void LinearPathSampler::GetPositionForwardFromLength(float pathLength, Vector3& position, Vector3& forward) const {
  // Fewer than two points give no piece to walk on. The answer is then the single point, or this
  // object's own place if there is none.
  if (LengthPerSegmentList.empty()) {
    position = PositionsPerPointList.empty() ? GetTransform().GetPosition() : PositionsPerPointList.front();
    forward = Vector3::Forward;
    return;
  }
  const int last = static_cast<int>(LengthPerSegmentList.size()) - 1;
  // Whole pieces are taken off until the rest falls within one. With pieces of 3 and 5, a length
  // of 4 leaves 1 on the second piece, a fifth of its way. The last piece is never taken off, so a
  // length beyond the end stays on it.
  int segment = 0;
  while (segment < last && pathLength > LengthPerSegmentList[segment]) pathLength -= LengthPerSegmentList[segment++];
  const Vector3 &from = PositionsPerPointList.at(segment), &to = PositionsPerPointList.at(segment + 1);
  position = Lerp(from, to, InverseLerp(0, LengthPerSegmentList[segment], pathLength));
  forward = (to - from).Normalized();
}

void LinearPathSampler::GetPositionForwardFromT(float t, Vector3& position, Vector3& forward) const {
  GetPositionForwardFromLength(TotalLength * t, position, forward);
}

void LinearPathSampler::OnDrawLines() {
  if (!CanDrawGizmos || !CurveUtilityZid::HasNodes(TransformList, 2)) return;
  // Measuring at each draw lets the lines follow the transforms. It also renews the lists and
  // TotalLength that a running controller reads, while its TSpeed stays as Setup left it.
  CalculateLength();
  Lines::Color = GizmoColor;
  for (std::size_t i = 1; i < PositionsPerPointList.size(); ++i)
    Lines::Line(PositionsPerPointList[i - 1], PositionsPerPointList[i]);
  Vector3 position, forward;
  GetPositionForwardFromT(GizmoT, position, forward);
  Lines::Sphere(position, GizmoRadius);
}

DESCRIBE(LinearPathController, FIELDS(LinearPathSampler, Controllable, UnitSpeed, CanUpdate, TSpeed, TSpeedFactor),
         OPERATIONS(Setup, SetTSpeedFactor))

void LinearPathController::Setup() {
  // This has to come before Place, which reads the positions and TotalLength.
  LinearPathSampler->CalculateLength();
  TCurrent = 0;
  Place();
  CanUpdate = HasLengthToTravel(*this, LinearPathSampler->TotalLength);
  // At 5 units per second a path of 20 units gives 0.25 of the path per second, so it takes 4
  // seconds.
  TSpeed = CanUpdate ? UnitSpeed / LinearPathSampler->TotalLength : 0;
}

void LinearPathController::OnFrame() {
  if (!CanUpdate) return;
  // The frame that reaches 1 still places the controllable at the end; the next one turns the
  // updates off.
  if (TCurrent >= 1) {
    CanUpdate = false;
    return;
  }
  TCurrent = Clamp01(TCurrent + TSpeedFactor * TSpeed * Time::Step);
  Place();
}

void LinearPathController::Place() {
  Vector3 position, forward;
  LinearPathSampler->GetPositionForwardFromT(TCurrent, position, forward);
  Controllable->SetPosition(position);
  Controllable->SetRotation(LookLevel(forward));
}

// --------------------------------------------------------------------------------------------------------------- roads

DESCRIBE(CurveAlignedMovementController,
         FIELDS(MeshGenerator, Controllable, XDeltaFactor, XLimits, UnitSpeed, CanUpdate, UpdateMode, TSpeed,
                TSpeedFactor, SampleCount),
         OPERATIONS(Setup, SetTSpeedFactor, MoveDeltaXLocal))

void CurveAlignedMovementController::Setup() {
  MeshGenerator->CalculateLength();
  XCurrent = TCurrent = YCurrent = DistanceCurrent = 0;
  // A road without segments has no frame to stand on, so the controllable stays where it is.
  if (!MeshGenerator->BezierSegmentList.empty()) Place();
  CanUpdate = HasLengthToTravel(*this, MeshGenerator->TotalLength);
  TSpeed = CanUpdate ? UnitSpeed / MeshGenerator->TotalLength : 0;
  // The table is measured only if the mode is already PresampledDistance, so a later change to
  // that mode needs another Setup.
  if (CanUpdate && UpdateMode == UpdateModeType::PresampledDistance) _tLengthList.Measure(*MeshGenerator, SampleCount);
}

void CurveAlignedMovementController::MoveDeltaXLocal(float xDelta) {
  // With a factor of 2 and the upper limit 2.5, an input of 1 takes XCurrent from 1 to 2.5 and not
  // to 3. The controllable follows at the next Place.
  XCurrent = Clamp(XCurrent + XDeltaFactor * xDelta, XLimits.x, XLimits.y);
}

void CurveAlignedMovementController::OnFrame() {
  if (!CanUpdate) return;
  if (TCurrent >= 1) {
    CanUpdate = false;
    return;
  }
  Advance();
  Place();
}

void CurveAlignedMovementController::Advance() {
  const float time = TSpeedFactor * Time::Step;
  if (UpdateMode == UpdateModeType::PresampledDistance) {
    DistanceCurrent = Clamp(DistanceCurrent + time * UnitSpeed, 0, MeshGenerator->TotalLength);
    TCurrent = _tLengthList.GetT(DistanceCurrent);
  } else {
    // This overwrites TSpeed in each frame, so a new UnitSpeed counts at once. In TSpeed mode a
    // value written after Setup stays.
    if (UpdateMode == UpdateModeType::TDistance) TSpeed = UnitSpeed / MeshGenerator->TotalLength;
    TCurrent = Clamp01(TCurrent + time * TSpeed);
  }
}

void CurveAlignedMovementController::Place() {
  const RoadFrame frame = MeshGenerator->GetFrame(TCurrent);
  // The offsets follow the tilt of the road, while the rotation below stays level. Setup puts
  // YCurrent to 0, so a height above the road has to be written after it.
  Controllable->SetPosition(frame.Position + frame.Normal * YCurrent + frame.GetSide() * XCurrent);
  Controllable->SetRotation(LookLevel(frame.Forward));
}
