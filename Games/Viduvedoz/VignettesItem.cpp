/*
 * Turns an object towards a goal that drags move, and takes over near the solution. A drag changes
 * _targetMoveRotation, and OnFrame eases the object after it and updates the warmth. Inside
 * MaxTargetDirAngleOffset the goal becomes TargetMatchRotation, drags lose their effect, and
 * arrival raises OnTargetRotMatched.
 */
#include "Games/Viduvedoz/VignettesItem.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/CameraManager.h"

using namespace engine;

DESCRIBE(VignettesItem,
         FIELDS(AngularVelScaleFactor, RotateSpeedFactor, Damping, MaxTargetDirAngleOffset, Icon, _lerpCurve))

float VignettesItem::GetAngleToSolution() const { return Angle(GetSolutionSide(), -Vector3::Forward); }

void VignettesItem::OnFirstFrame() {
  _targetMoveRotation = GetTransform().GetRotation();
  UpdateWarmth();
}

void VignettesItem::OnFrame() {
  if (TargetOrientationMatched) {
    if (EaseTo(TargetMatchRotation)) OnTargetRotMatched.Invoke();
    return;
  }
  EaseTo(_targetMoveRotation);
  UpdateWarmth();
  if (GetAngleToSolution() >= MaxTargetDirAngleOffset) return;
  TargetOrientationMatched = true;
  // The turn from the solution side to the camera is applied on top of the present rotation, so it
  // adds no needless roll. It replaces a goal set from outside, unless TargetOrientationMatched
  // was set too: then this line is not reached.
  TargetMatchRotation = Quaternion::FromTo(GetSolutionSide(), -Vector3::Forward) * GetTransform().GetRotation();
}

bool VignettesItem::EaseTo(const Quaternion& goal) {
  const Quaternion eased = Slerp(GetTransform().GetRotation(), goal, Time::Step * RotateSpeedFactor);
  const bool isThere = IsNear(eased, goal);  // the rest of the way would take a second, unseen
  GetTransform().SetRotation(isThere ? goal : eased);
  return isThere;
}

void VignettesItem::UpdateWarmth() {
  GradientLerpFactor = _lerpCurve.Evaluate(InverseLerp(0, MaxColdAngle, GetAngleToSolution()));
}

void VignettesItem::OnDragPressed(const Vector3& mousePos) {
  _anchorPos = CameraManager::Instance->ScreenToWorldPosition(mousePos) - GetTransform().GetPosition();
}

void VignettesItem::OnDragChanged(const Vector3& deltaMove) {
  constexpr float kLongestMove = 6;
  const Vector3 way = deltaMove.Normalized(), axis = Cross(_anchorPos, way).Normalized();
  if (axis == Vector3::Zero) return;
  // A drag of 10 at right angles to the anchor counts as 6 * 90 * 2 = 1080 per second. A drag
  // along the anchor gave no axis above.
  const float speed = std::min(deltaMove.Length(), kLongestMove) * Angle(_anchorPos, way) * AngularVelScaleFactor;
  if (speed > 0) _targetMoveRotation = Quaternion::AngleAxis(speed * Time::Step, axis) * _targetMoveRotation;
}
