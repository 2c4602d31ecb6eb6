/*
 * Lays out the road and tells runners where to turn. On creation the controller switches on the
 * corner triggers, marks the last segment and sets the triggers' angles. From then on a trigger
 * that meets a runner's sideways tracker reports that runner to its segment, which calls the
 * runner's Turn with itself. ClearLevel and SnapSegments work on the road's layout instead.
 */
#include "Games/VidodivarAve/VidodivarAveLevel.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Games/VidodivarAve/VidodivarAveLevelRunner.h"
#include "ZidFramework/Core/Flat.h"

using namespace engine;

DESCRIBE(VidodivarAveLevelSegmentTrigger)
DESCRIBE(VidodivarAveLevelSegment, FIELDS(_turnTrigger, _originPoint, _endPoint, _isEndSegment))
DESCRIBE(VidodivarAveLevelController, FIELDS(_segments, _initialPlayerType, _zFightSolver),
         OPERATIONS(ClearLevel, SnapSegments))

void VidodivarAveLevelSegmentTrigger::OnTriggerEnter(Collider& other) {
  if (const auto tracker = other.Find<VidodivarAveLevelTrackerX>()) OnTriggerEnterCallback.Invoke(tracker->GetRunner());
}

void VidodivarAveLevelSegment::EnableTurnTrigger() {
  _turnTrigger->GetObject().SetActive(true);
  _turnTrigger->OnTriggerEnterCallback.AddListener({this, &Self::TurnRunner});
}

void VidodivarAveLevelSegment::TurnRunner(Ref<VidodivarAveLevelRunner> runner) { runner->Turn(this); }

void VidodivarAveLevelSegment::SetTurnTriggerAngle(float angle) {
  _turnTrigger->GetTransform().SetLocalEuler({0, angle, 0});
}

void VidodivarAveLevelSegment::SetPositionUsingOriginPoint(const Vector3& newPosition) {
  // Keeps the distance between the segment's own position and its origin point: with the segment
  // at z 5, its origin point at 3 and a wanted place of 10, the segment goes to 12.
  const Vector3 place = newPosition + GetTransform().GetPosition() - _originPoint->GetPosition();
  GetTransform().SetPosition(Flat(place));
}

void VidodivarAveLevelController::OnCreated() {
  Instance = this;
  if (_segments.size() < 2) LogError("The road of ", GetObject().Name, " needs two segments at least");
  // The first segment has no corner before it, so its trigger stays as it is.
  for (std::size_t i = 1; i < _segments.size(); ++i) _segments[i]->EnableTurnTrigger();
  if (const Segment end = GetEndSegment()) end->SetAsEndSegment();
  FinalizeLevel();
}

Vector3 VidodivarAveLevelController::GetPlayerStartPosition() const {
  const Segment start = GetStartSegment();
  return start ? start->GetOriginPoint()->GetPosition() : Vector3();
}

// Taken from the second segment, since that is the one the runner turns to as soon as it is
// created.
Quaternion VidodivarAveLevelController::GetPlayerStartRotation() const {
  const Segment next = GetNextAfterStartSegment();
  return next ? next->GetOriginPoint()->GetRotation() : Quaternion::Identity;
}

void VidodivarAveLevelController::FinalizeLevel() {
  for (std::size_t i = 1; i < _segments.size(); ++i) {
    Transform& segment = _segments[i]->GetTransform();
    // If the segment before faces 0 degrees and this one 90, the trigger gets -45 within this one
    // and so faces 45.
    const float angle = SignedAngle(_segments[i - 1]->GetTransform().GetForward(), segment.GetForward(), Vector3::Up);
    // On the line that halves the corner, a runner is as far from the middle of one segment as of the other.
    _segments[i]->SetTurnTriggerAngle(-angle / 2);
    // The shift is relative, so a second call would lower these segments once more.
    if (i % 2 == 1) segment.Translate({0, -_zFightSolver, 0});
  }
}

void VidodivarAveLevelController::ClearLevel() {
  for (const Segment& segment : FindAllInChildren<VidodivarAveLevelSegment>(true))
    if (segment) DestroyNow(&segment->GetObject());
  _segments.clear();
}

void VidodivarAveLevelController::SnapSegments() {
  Vector3 joint;
  for (const Segment& segment : _segments) {
    segment->SetPositionUsingOriginPoint(joint);
    // Read after the move, so that the next segment joins where this one ends now.
    joint = segment->GetEndPoint()->GetPosition();
  }
}
