/*
 * Moves a body along the road by way of two trackers. Physics steps push the middle tracker
 * towards the current segment's end, drags shift the sideways tracker below it, and the body is
 * then sent to the sideways one. Segment triggers call Turn, which points the middle tracker along
 * the new segment and raises the event for a middle or an end segment.
 */
#include "Games/VidodivarAve/VidodivarAveLevelRunner.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "Games/VidodivarAve/VidodivarAveLevel.h"

using namespace engine;

DESCRIBE(VidodivarAveLevelRunner,
         FIELDS(_zSpeed, _xSpeed, _xMaxOffset, _isStopped, OnResumed, OnStopped, OnMiddleSegmentChanged,
                OnEndSegmentReached),
         OPERATIONS(Stop, Resume))
DESCRIBE(VidodivarAveLevelTrackerX)

void VidodivarAveLevelRunner::OnCreated() {
  Instance = this;
  _rigidbody = Find<Rigidbody>();
  CreateTrackers();
  // Needs the trackers made just before. On a road of one segment this passes none, which equals
  // the still empty _currentSegment, so Turn returns at once and the runner never sets off.
  Turn(VidodivarAveLevelController::Instance->GetNextAfterStartSegment());
  Resume();
}

void VidodivarAveLevelRunner::CreateTrackers() {
  _zTracker = &NewObject(GetObject().Name + " TrackerZ", GetTransform().GetParent())->GetTransform();
  _zTracker->SetPosition({});
  const Ref<SceneObject> sideways = NewObject("TrackerX", _zTracker);
  _xTracker = &sideways->GetTransform();
  sideways->Add<VidodivarAveLevelTrackerX>()->Initialize(this);
  const Ref<SphereCollider> point = sideways->Add<SphereCollider>();
  point->Radius = 0.01f;
  point->IsTrigger = true;
  const Ref<Rigidbody> body = sideways->Add<Rigidbody>();
  body->UseGravity = false;
  body->Constraints = FreezeAll;
}

void VidodivarAveLevelRunner::Turn(const Ref<VidodivarAveLevelSegment>& segment) {
  if (segment == _currentSegment) return;
  _currentSegment = segment;
  // Read before the rotation, which swings the sideways tracker round with its parent. The middle
  // tracker is then set back along its new right, so that the sideways one stays on the spot: at
  // (1.5, 0, 10) with an offset of 1.5 and a new right of (0, 0, -1), the middle goes to (1.5, 0,
  // 11.5).
  const Vector3 place = _xTracker->GetPosition();
  _zTracker->SetRotation(segment->GetOriginPoint()->GetRotation());
  _zTracker->SetPosition(place - _zTracker->GetRight() * _xTracker->GetLocalPosition().x);
  (segment->IsEndSegment() ? OnEndSegmentReached : OnMiddleSegmentChanged).Invoke();
}

void VidodivarAveLevelRunner::Swerve(float xDelta) {
  if (_isStopped) return;
  _xTracker->SetLocalPosition(
      {Clamp(_xTracker->GetLocalPosition().x + _xSpeed * xDelta, -_xMaxOffset, _xMaxOffset), 0, 0});
}

void VidodivarAveLevelRunner::OnPhysicsStep() {
  if (_isStopped || !_currentSegment) return;
  constexpr float kOverrun = 2;  // metres past a segment's end: at the outside of a corner the turn comes late
  GetTransform().SetRotation(Quaternion::LookRotation(_zTracker->GetForward()));
  const Transform& end = *_currentSegment->GetEndPoint();
  _zTracker->SetPosition(MoveTowards(_zTracker->GetPosition(), end.GetPosition() + end.GetForward() * kOverrun,
                                     _zSpeed * Time::PhysicsStep));
  _rigidbody->MovePosition(_xTracker->GetPosition());
}

void VidodivarAveLevelRunner::Stop() {
  // The exchange lets the event through only when the state really changes.
  if (!std::exchange(_isStopped, true)) OnStopped.Invoke();
}

void VidodivarAveLevelRunner::Resume() {
  if (std::exchange(_isStopped, false)) OnResumed.Invoke();
}

void VidodivarAveLevelRunner::OnDestroyed() {
  // The trackers hang under the runner's parent, not under the runner, so they wouldn't go with
  // it.
  if (_zTracker) Destroy(&_zTracker->GetObject());
}
