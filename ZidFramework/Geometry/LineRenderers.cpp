/*
 * Supplies line renderers with points from screen positions, transforms, raycasts, shapes and
 * curves, and moves a flash along a line through its alpha keys. The components do not depend on
 * one another. Some refresh their line in a frame or physics callback, while others change it when
 * an operation such as Apply, Generate or StartFade is called. Where points are written by index,
 * the point count is set first so that the index exists.
 */
#include "ZidFramework/Geometry/LineRenderers.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/MeshUtilityZid.h"
#include "ZidFramework/Geometry/CurveUtilityZid.h"
#include "ZidFramework/Geometry/GizmoUtilityZid.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------------- strokes

DESCRIBE(LineRendererController, FIELDS(Camera, LineRendererList, PointCameraDistance, CurrentIndex),
         OPERATIONS(AddPoint, SetNewStroke, Clear))

void LineRendererController::AddPoint(const Vector3& screenPoint) {
  // SetNewStroke counts on without a limit. With three lines, the fourth stroke has index 3, and
  // its points are dropped until Clear goes back to 0.
  if (!HasIndex(LineRendererList, CurrentIndex)) return;  // no line is left
  LineRenderer& line = *LineRendererList[CurrentIndex];
  line.SetPointCount(line.GetPointCount() + 1);
  line.SetPoint(line.GetPointCount() - 1, Camera->ScreenToRay(Vector2(screenPoint)).At(PointCameraDistance));
}

void LineRendererController::Clear() {
  // All lines are emptied, not just the current one, since earlier strokes stay in theirs.
  for (const Ref<LineRenderer>& line : LineRendererList) line->SetPointCount(0);
  CurrentIndex = 0;
}

// -------------------------------------------------------------------------------------------------- through transforms

DESCRIBE(LineRendererMultipleEffectController,
         FIELDS(_lineRendererTemplate, _offsetForAllPoints, _dataList, _canUpdate, _alwaysDrawGizmos, _gizmosColor),
         OPERATIONS(SetCanUpdate))

void LineRendererMultipleEffectController::OnLateFrame() {
  if (!_canUpdate) return;
  // Lines are copied from the template only while there are fewer than entries. Later frames reuse
  // them, and entry i drives line i.
  while (_lineRendererList.size() < _dataList.size())
    _lineRendererList.push_back(
        Copy(_lineRendererTemplate, {}, Quaternion::Identity, Ref<Transform>(&GetTransform()))->Find<LineRenderer>());
  for (std::size_t i = 0; i < _dataList.size(); ++i) {
    std::vector<Vector3> points = CurveUtilityZid::TransformsToPositions(_dataList[i].TransformList);
    // The offset goes onto the collected positions, so the transforms themselves stay where they
    // are.
    for (Vector3& point : points) point += _offsetForAllPoints;
    _lineRendererList[i]->SetPoints(std::move(points));
  }
}

void LineRendererMultipleEffectController::OnDrawLines() {
  Lines::Color = _gizmosColor;
  for (const Data& line : _dataList)
    if (CurveUtilityZid::HasNodes(line.TransformList, 2))
      GizmoUtilityZid::DrawPath(CurveUtilityZid::TransformsToPositions(line.TransformList));
}

DESCRIBE(LineRendererMultipleEffectController::Data, FIELDS(TransformList))

// --------------------------------------------------------------------------------------------------------------- flash

DESCRIBE(LineRendererRadialFade,
         FIELDS(LR, UseScaledTime, Duration, DelayAfterDone, DeltaFromFrontToMid, DeltaFromMidToBack),
         OPERATIONS(StartFade, ResetVisibility))

void LineRendererRadialFade::StartFade() {
  // Two fades at once would write the same three keys, so a running one is stopped before the next
  // starts.
  StopRoutines("FadeCRT");
  if (HasThreeKeys()) StartRoutine(FadeCRT());
}

// SetKeyTimes reaches for the key at index 2, so StartFade and ResetVisibility ask here first.
bool LineRendererRadialFade::HasThreeKeys() const {
  if (LR->Colors.AlphaKeys.size() >= 3) return true;
  Log(LogLevel::Error, "A radial fade needs a line with three alpha keys", this);
  return false;
}

Routine LineRendererRadialFade::FadeCRT() {
  ResetVisibility(true);
  float t = 0;
  // The front key follows the part of Duration that has passed. With the defaults, t = 0.125 gives
  // front 0.5, middle 0.49 and back 0.25. A Duration of 0 skips the loop and with it the division.
  while (t < Duration) {
    const float front = t / Duration;
    SetKeyTimes(Clamp01(front - DeltaFromMidToBack), front - DeltaFromFrontToMid, front);
    t += UseScaledTime ? Time::Step : Time::UnscaledStep;
    co_await NextFrame();
  }
  // Inside the loop front stays below 1, so the end of the line is set here; back is then 0.75
  // with the default delta.
  SetKeyTimes(Clamp01(1 - DeltaFromMidToBack), 0.99f, 1);
  // The delay runs on the same clock as the loop, so a fade on unscaled time does not wait on
  // scaled time.
  if (DelayAfterDone > 0) co_await (UseScaledTime ? Seconds(DelayAfterDone) : RealSeconds(DelayAfterDone));
  ResetVisibility(true);
}

void LineRendererRadialFade::ResetVisibility(bool isMidAlphaFull) {
  if (!HasThreeKeys()) return;
  // The flag turns into an alpha of 1 or 0 for the middle key. By default the keys then return to
  // 0, 0.01 and 0.02, at the start of the line.
  LR->Colors.AlphaKeys[1].Alpha = isMidAlphaFull;
  SetKeyTimes(0, DeltaFromFrontToMid, 2 * DeltaFromFrontToMid);
}

void LineRendererRadialFade::SetKeyTimes(float back, float middle, float front) {
  std::vector<GradientAlphaKey>& keys = LR->Colors.AlphaKeys;
  keys.at(0).Time = back;
  keys.at(1).Time = middle;
  keys.at(2).Time = front;
}

void LineRendererRadialFade::OnReset() { FillOwn(*this, LR); }

// --------------------------------------------------------------------------------------------------------------- beams

DESCRIBE(LineRendererRaycastDraw,
         FIELDS(UseEditMode, CastTransform, LR, MaxDrawDistance, InvertPointOrder, UseCustomCastVector,
                CustomCastVector, Mask, MaxCastDistance, TriggerQueryMode))

void LineRendererRaycastDraw::OnPhysicsStep() {
  const Vector3 start = CastTransform->GetPosition();
  const Vector3 way = UseCustomCastVector ? CustomCastVector : CastTransform->GetRight();
  const Hit hit = Physics::Raycast({start, way.Normalized()}, MaxCastDistance, Mask, TriggerQueryMode);
  const Vector3 end = hit ? hit.Point : start + way * MaxCastDistance;
  LR->SetPointCount(2);
  // The flag serves as an index: false puts the start at 0 and the end at 1, true swaps them.
  LR->SetPoint(InvertPointOrder, start);
  LR->SetPoint(!InvertPointOrder, end);
}

void LineRendererRaycastDraw::OnReset() {
  FillOwn(*this, LR);
  FillOwn(*this, CastTransform);
}

DESCRIBE(LineRendererRaycastWorld,
         FIELDS(UseEditMode, CastTransform, LR, MaxDrawDistance, InvertPointOrder, Mask, MaxCastDistance,
                TriggerQueryMode, CastDistanceLengthOffset),
         OPERATIONS(CustomUpdate))

void LineRendererRaycastWorld::CustomUpdate() {
  const Hit hit = Physics::Raycast({CastTransform->GetPosition(), CastTransform->GetForward()}, MaxCastDistance, Mask,
                                   TriggerQueryMode);
  LR->SetPointCount(2);
  LR->SetPoint(0, {});
  // A hit at distance 4 with an offset of 0.5 ends the line at z = 4.5. Without a hit it ends at
  // MaxCastDistance, and the offset is not added.
  LR->SetPoint(1, {0, 0, hit ? hit.Distance + CastDistanceLengthOffset : MaxCastDistance});
}

void LineRendererRaycastWorld::OnReset() {
  FillOwn(*this, LR);
  FillOwn(*this, CastTransform);
}

// -------------------------------------------------------------------------------------------------------------- shapes

DESCRIBE(LineRendererRoundedRectangleController, FIELDS(LR, Size, EdgeRadius, EdgePoints), OPERATIONS(Apply))

void LineRendererRoundedRectangleController::Apply() {
  const float x = Size.x / 2, y = Size.y / 2;
  const float cornerX = x - EdgeRadius, cornerY = y - EdgeRadius;
  // The outline starts and ends in the middle of the top edge, which closes it on a straight
  // stretch. With 15 points a corner there are 63: two at the start, 60 in the corners and the
  // closing one at index 62.
  LR->SetPointCount(4 * EdgePoints + 3);
  LR->SetPoint(0, {0, y, 0});
  LR->SetPoint(1, {cornerX, y, 0});
  // The corners follow clockwise from the top right, each starting where the last one's indices
  // end: 2, 17, 32 and 47 for 15 points. Their centres lie EdgeRadius inside the sides, at 1.25
  // and 0.75 for the default size.
  AddCorner(*LR, 2, {cornerX, cornerY, 0}, EdgeRadius, EdgePoints, 90, 0);
  AddCorner(*LR, EdgePoints + 2, {cornerX, -cornerY, 0}, EdgeRadius, EdgePoints, 0, -90);
  AddCorner(*LR, 2 * EdgePoints + 2, {-cornerX, -cornerY, 0}, EdgeRadius, EdgePoints, -90, -180);
  AddCorner(*LR, 3 * EdgePoints + 2, {-cornerX, cornerY, 0}, EdgeRadius, EdgePoints, -180, -270);
  LR->SetPoint(4 * EdgePoints + 2, {0, y, 0});
}

void LineRendererRoundedRectangleController::AddCorner(LineRenderer& lr, int startIndex, const Vector3& position,
                                                       float radius, int edgePoints, float startAngle, float endAngle) {
  // The range is signed: going from 90 to 0 passes -90, which turns the points clockwise like the
  // order of the corners.
  for (const Vector3& point :
       MeshUtilityZid::GetPointsInCircleXY(radius, edgePoints, endAngle - startAngle, startAngle))
    lr.SetPoint(startIndex++, position + point);
}

void LineRendererRoundedRectangleController::OnReset() { FillOwn(*this, LR); }

DESCRIBE(LineRendererToCircle, FIELDS(LR, AngleRange, AngleOffset, Count, Radius), OPERATIONS(Apply))

void LineRendererToCircle::Apply() {
  LR->SetPoints(MeshUtilityZid::GetPointsInCircleXY(Radius, Count, AngleRange, AngleOffset));
}

void LineRendererToCircle::OnReset() { FillOwn(*this, LR); }

void LineRendererToCircle::OnDrawLines() { GizmoUtilityZid::DrawCircleXY(GetTransform().GetPosition(), Radius, Count); }

DESCRIBE(SetLineRendererByCurve,
         FIELDS(Curve, LineRenderer, Start, End, PointCount, OffsetToCenter, CurveOffset, CurveVector),
         OPERATIONS(Generate))

void SetLineRendererByCurve::Generate() {
  if (!Start || !End) return;
  // The count is corrected in the field itself, because a single point would make the divisor of t
  // below 0.
  if (PointCount < 2) {
    Log(LogLevel::Error, "A line needs a PointCount of 2 or more", this);
    PointCount = 2;
  }
  // Both ends move towards each other: transforms at x = 0 and x = 10 with an offset of 0.1 give a
  // line from 0.1 to 9.9.
  const Vector3 inwards = (End->GetPosition() - Start->GetPosition()).Normalized() * OffsetToCenter;
  const Vector3 from = Start->GetPosition() + inwards, to = End->GetPosition() - inwards;
  std::vector<Vector3> points(PointCount);
  for (int i = 0; i < PointCount; ++i) {
    const float t = i / (PointCount - 1.f);
    // CurveOffset shifts each point alike, CurveVector by the curve's value. Where that is 1, the
    // defaults raise the point by 0.5 + 0.25 = 0.75.
    points[i] = Lerp(from, to, t) + CurveOffset + CurveVector * Curve.Evaluate(t);
  }
  LineRenderer->SetPoints(std::move(points));
}

void SetLineRendererByCurve::OnReset() { FillOwn(*this, LineRenderer); }
