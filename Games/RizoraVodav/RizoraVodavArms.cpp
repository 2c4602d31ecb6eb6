/*
 * Runs a punch as a small state machine: PunchTarget() stores a target and enables the arm,
 * OnFrame() flies out while a target is set and back once it is cleared, and reaching home
 * disables the arm again. The visual part draws in the late frame, after the fist has moved.
 */
#include "Games/RizoraVodav/RizoraVodavArms.h"

#include <utility>

#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "Games/RizoraVodav/RizoraVodavHittables.h"

using namespace engine;

// Compares squares, so the reach is about 0.32 metres, the root of 0.1.
static bool HasFistReached(const Vector3& fist, const Vector3& goal) { return (goal - fist).SquaredLength() < 0.1f; }

DESCRIBE(RizoraVodavPlayerArmController, FIELDS(OnHit, _armSpeed, _armReturnSpeed, ShoulderTransform, HandTransform),
         OPERATIONS(Retract))

void RizoraVodavPlayerArmController::OnCreated() {
  _cachedStartHandPosition = HandTransform->GetPosition() - GetTransform().GetPosition();
  _cachedStartRotation = HandTransform->GetRotation();
}

// Without a hittable the fist still flies out and back but hits nothing. A call in mid-flight
// redirects the fist from where it is.
void RizoraVodavPlayerArmController::PunchTarget(const Vector3& targetWorldPosition,
                                                 const Ref<RizoraVodavHittable>& targetTransform) {
  _targetPosition = targetWorldPosition;
  _targetTransform = targetTransform;
  HandTransform->LookAt(targetWorldPosition);
  _previousFrameHandPosition = HandTransform->GetPosition();
  SetEnabled(true);
}

// Clearing the target also calls off a punch in flight; the next frame then finds the fist at home
// and disables the arm.
void RizoraVodavPlayerArmController::Retract() {
  HandTransform->SetLocalPosition(_cachedStartHandPosition);
  HandTransform->SetRotation(_cachedStartRotation);
  _targetPosition.reset();
}

void RizoraVodavPlayerArmController::OnFrame() {
  if (_targetPosition) {
    FlyOut(*_targetPosition);
  } else {
    FlyBack();
  }
}

void RizoraVodavPlayerArmController::FlyOut(Vector3 target) {
  const Vector3 fist = MoveTowards(_previousFrameHandPosition, target, _armSpeed * Time::Step);
  _previousFrameHandPosition = fist;
  if (!HasFistReached(fist, target)) {
    HandTransform->SetPosition(fist);
    HandTransform->LookAt(target);
    return;
  }
  HandTransform->SetPosition(target);
  _targetPosition.reset();
  // Both fields are cleared before the calls, so a new punch started from a listener keeps its own
  // target.
  if (const Ref<RizoraVodavHittable> hittable = std::exchange(_targetTransform, nullptr)) {
    OnHit.Invoke(fist);
    hittable->Hit(fist);
  }
}

void RizoraVodavPlayerArmController::FlyBack() {
  // Worked out anew in each frame, because home moves along with the boxer.
  const Vector3 home = GetTransform().ToWorldPoint(_cachedStartHandPosition);
  const Vector3 fist = MoveTowards(HandTransform->GetPosition(), home, _armReturnSpeed * Time::Step);
  if (!HasFistReached(fist, home)) return HandTransform->SetPosition(fist);
  Retract();
  SetEnabled(false);
}

DESCRIBE(RizoraVodavPlayerArmVisualController, FIELDS(_arm, _pointCount, _lineRenderer, _controlPoint))

Vector3 RizoraVodavPlayerArmVisualController::GetBezierPoint(const Vector3& p0, const Vector3& p1, const Vector3& p2,
                                                             float t) {
  // A quadratic curve written around p1: t = 0 gives p0, t = 1 gives p2, and halfway p1 weighs a
  // half and the ends a quarter each.
  return p1 + (1 - t) * (1 - t) * (p0 - p1) + t * t * (p2 - p1);
}

void RizoraVodavPlayerArmVisualController::OnLateFrame() {
  const Vector3 shoulder = GetTransform().ToLocalPoint(_arm->ShoulderTransform->GetPosition());
  const Vector3 fist = GetTransform().ToLocalPoint(_arm->HandTransform->GetPosition());
  // With fewer than two points the division below could be by zero. Five points lie at 0, 0.25,
  // 0.5, 0.75 and 1.
  const int count = std::max(_pointCount, 2);
  _lineRenderer->SetPointCount(count);
  for (int i = 0; i < count; ++i) _lineRenderer->SetPoint(i, Lerp(shoulder, fist, i / (count - 1.f)));
}

void RizoraVodavPlayerArmVisualController::OnDrawLines() {
  Lines::Color = Color::Red;
  for (const Ref<Transform>& joint : {_arm->ShoulderTransform, _controlPoint, _arm->HandTransform})
    if (joint) Lines::Sphere(joint->GetPosition(), 0.1f);
}
