/*
 * Moves an obstacle through its list of poses in an endless routine. MoveCRT picks the order of
 * the poses, and VisitCRT glides to one and waits there. Each glide starts from where the body is,
 * so the first leads from its own place to pose 0.
 */
#include "Games/DizoriRuz/DizoriRuzHazards.h"

#include "Engine/Platform/Log.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/OverTime.h"

using namespace engine;

DESCRIBE(DizoriRuzDamageableEntityController)
DESCRIBE(DizoriRuzTriggerEnterDamageController)
DESCRIBE(DizoriRuzMovingObstacleController::MoveData, FIELDS(MoveDuration, Transform, WaitDuration))
DESCRIBE(DizoriRuzMovingObstacleController,
         FIELDS(_rigidbody, _defaultMoveDuration, _moveCurve, _repeatType, _moveDataList))

void DizoriRuzMovingObstacleController::OnReset() { FillOwn(*this, _rigidbody); }

Routine DizoriRuzMovingObstacleController::MoveCRT() {
  const int count = static_cast<int>(_moveDataList.size());
  if (count == 0) co_return;
  // Four poses in PingPong make 6 visits, 0 1 2 3 2 1, so neither end is visited twice in a row. A
  // single pose would give 0, hence the minimum of 1.
  const int visits = _repeatType == RepeatType::PingPong ? std::max(2 * count - 2, 1) : count;  // of one round
  for (int visit = 0;; visit = (visit + 1) % visits) co_await VisitCRT(visit < count ? visit : visits - visit);
}

Routine DizoriRuzMovingObstacleController::VisitCRT(int index) {
  // This reference is held across the waits, so the list must not change its size while the
  // routine runs.
  MoveData& target = _moveDataList[index];
  // The flag limits the report to once per pose, even if the default duration is not above 0
  // either.
  if (target.MoveDuration <= 0 && !std::exchange(target.IsRepaired, true)) {
    LogError("Invalid move duration on move data at index ", index);
    target.MoveDuration = _defaultMoveDuration;
  }
  // The last pose may still be on its way to the body, which takes it with the next physics step.
  const Vector3 from = _rigidbody->GetNextPosition(), to = target.Transform->GetPosition();
  const Quaternion fromRotation = _rigidbody->GetRotation(), toRotation = target.Transform->GetRotation();
  const auto place = [&](float share) {
    if (from != to) _rigidbody->MovePosition(Lerp(from, to, share));
    if (fromRotation != toRotation) _rigidbody->MoveRotation(Slerp(fromRotation, toRotation, share));
  };
  co_await OverTime(target.MoveDuration, [&](float t) { place(_moveCurve.Evaluate(t)); });
  // Ends exactly on the pose, whatever value the curve finishes with.
  place(1);
  if (target.WaitDuration > 0) {
    co_await Seconds(target.WaitDuration);
  } else if (target.MoveDuration <= 0) {
    co_await NextFrame();  // or a round without any time would never end
  }
}
