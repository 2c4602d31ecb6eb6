#include "Games/DodeZozozaRaved/DodeZozozaRavedJoints.h"

#include "Engine/Animation/InverseKinematics.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Scene.h"
#include "Games/DodeZozozaRaved/DodeZozozaRavedRobot.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

DESCRIBE(DodeZozozaRavedJointBase, FIELDS(_rendererList, _activeMaterial, _inactiveMaterial))

void DodeZozozaRavedJointBase::SetActive(bool value) {
  for (const auto& renderer : _rendererList) renderer->SetSharedMaterial(value ? _activeMaterial : _inactiveMaterial);
}

void DodeZozozaRavedJointBase::SwitchKeepingPose(Component& component, bool isEnabled) {
  const auto* solver = dynamic_cast<LimbSolver*>(&component);
  if (solver && solver->Bones.End && solver->IsEnabled() && !isEnabled) {
    std::vector<std::pair<Ref<Transform>, Quaternion>> pose;
    for (auto bone = solver->Bones.End; bone; bone = bone->GetParent())
      pose.emplace_back(bone, bone->GetLocalRotation());
    LimbSolverBase::UndoAll();
    for (const auto& [bone, rotation] : pose) bone->SetLocalRotation(rotation);
  }
  component.SetEnabled(isEnabled);
}

DESCRIBE(DodeZozozaRavedJointRotation,
         FIELDS(_rotationYAxisXInput, _rotationXAxisYInput, _yRotationRange, _xRotationRange, _deltaMultiplier),
         OPERATIONS(CacheRotations, RotateToCustomRotations, RotateToCachedRotations))

void DodeZozozaRavedJointRotation::CacheRotations() {
  _x = DeltaAngle(0, _rotationXAxisYInput->GetLocalEuler().x);
  _y = DeltaAngle(0, _rotationYAxisXInput->GetLocalEuler().y);
}

void DodeZozozaRavedJointRotation::UpdateToJoystickDelta(const Vector2& joystickDelta) {
  const Vector2 lastDelta = std::exchange(_lastDelta, joystickDelta);
  if (joystickDelta == Vector2()) return;  // the stick is let go, or a pause took it: the next drag starts from here
  const Vector2 step = (joystickDelta - lastDelta) * _deltaMultiplier;
  _x = Clamp(_x + step.y, _xRotationRange.x, _xRotationRange.y);
  _y = Clamp(_y + step.x, _yRotationRange.x, _yRotationRange.y);
  _rotationXAxisYInput->SetLocalEuler({_x, 0, 0});
  _rotationYAxisXInput->SetLocalEuler({0, _y, 0});
}

Routine DodeZozozaRavedJointRotation::RotateToRotationsCRT(float x, float y, float time, Curve curve) {
  const Quaternion pitch = _rotationXAxisYInput->GetLocalRotation(), yaw = _rotationYAxisXInput->GetLocalRotation();
  co_await Glide(time, [&](float t) {
    const float share = t < 1 ? curve.Evaluate(t) : 1;
    _rotationXAxisYInput->SetLocalRotation(Slerp(pitch, Quaternion::Euler(x, 0, 0), share));
    _rotationYAxisXInput->SetLocalRotation(Slerp(yaw, Quaternion::Euler(0, y, 0), share));
  });
}

void DodeZozozaRavedJointRotation::RotateToCustomRotations(float x, float y, float time, const Curve& curve) {
  StartRoutine(RotateToRotationsCRT(x, y, time, curve));
}

DESCRIBE(DodeZozozaRavedJointIK,
         FIELDS(_targetTransform, _limitSourceTransform, _leftRightPositionLimits, _bottomTopPositionLimits,
                _iKComponent, _moveTargetScaleFactor, _handSwitchController))

void DodeZozozaRavedJointIK::UpdateToJoystickDelta(const Vector2& joystickDelta) {
  if (joystickDelta == Vector2()) return;
  const Vector3 source = _limitSourceTransform->GetPosition();
  Vector3 place = _targetTransform->GetPosition() + Vector3(joystickDelta * (_moveTargetScaleFactor * Time::Step));
  place.x = Clamp(place.x, source.x + _leftRightPositionLimits.x, source.x + _leftRightPositionLimits.y);
  place.y = Clamp(place.y, source.y + _bottomTopPositionLimits.x, source.y + _bottomTopPositionLimits.y);
  _targetTransform->SetPosition(place);
}

void DodeZozozaRavedJointIK::SetActive(bool value) {
  Super::SetActive(value);
  _value = value;
  if (!_handSwitchController->IsTweening()) return SwitchKeepingPose(*_iKComponent, value);
  _handSwitchController->OnSwitchEnd.AddListener({this, &Self::OnSwitchEnd});
}

void DodeZozozaRavedJointIK::OnSwitchEnd() {
  _handSwitchController->OnSwitchEnd.RemoveListener({this, &Self::OnSwitchEnd});
  SwitchKeepingPose(*_iKComponent, _value);
}

void DodeZozozaRavedJointIK::OnDrawLines() {
  if (!_limitSourceTransform) return;
  const Vector3 low(_leftRightPositionLimits.x, _bottomTopPositionLimits.x, 0);
  const Vector3 high(_leftRightPositionLimits.y, _bottomTopPositionLimits.y, 0);
  Lines::Color = Color::Green;
  Lines::Box(_limitSourceTransform->GetPosition() + (low + high) / 2, high - low);
}

DESCRIBE(DodeZozozaRavedClutchTool, FIELDS(_resetClutchOnRelease, _clutchColliderThreshold, _collider))

void DodeZozozaRavedClutchTool::UpdateToJoystickDelta(const Vector2& joystickDelta) {
  const Vector2 lastDelta = std::exchange(_lastDelta, joystickDelta);
  if (joystickDelta == Vector2()) return;
  _lastClutchValue = Clamp01(_lastClutchValue + joystickDelta.y - lastDelta.y);
  ShowClutch(_lastClutchValue);
  if (_lastClutchValue >= _clutchColliderThreshold) _collider->GetObject().SetActive(true);
}

void DodeZozozaRavedClutchTool::Release() {
  _lastDelta = {};
  _collider->GetObject().SetActive(false);
  if (!_resetClutchOnRelease) return;
  _lastClutchValue = 0;
  ShowClutch(0);
}

DESCRIBE(DodeZozozaRavedJointGrab, FIELDS(_transformList, _clutchLocalPositionStart, _clutchLocalPositionEnd))

void DodeZozozaRavedJointGrab::ShowClutch(float value) {
  for (const auto& finger : _transformList)
    finger->SetLocalPosition(Lerp(_clutchLocalPositionStart, _clutchLocalPositionEnd, value));
}

void DodeZozozaRavedJointGrab::OnTriggerEnter(Collider& other) {
  if (const auto pole = other.FindInParents<DodeZozozaRavedBombPoleController>()) pole->Rotate();
}

DESCRIBE(DodeZozozaRavedJointCut, FIELDS(_positiveTransform, _negativeTransform, _clutchAngleRange, _clutchAxis))

void DodeZozozaRavedJointCut::ShowClutch(float value) {
  const float angle = Lerp(_clutchAngleRange.x, _clutchAngleRange.y, value);
  _positiveTransform->SetLocalEuler(_clutchAxis * angle);
  _negativeTransform->SetLocalEuler(_clutchAxis * -angle);
}

void DodeZozozaRavedJointCut::OnTriggerEnter(Collider& other) {
  const auto wire = other.FindInParents<DodeZozozaRavedWireController>();
  if (!wire) return;
  Log(LogLevel::Info, Join("Trigger enter with wire ID ", wire->GetID(), " cutting"), wire.Get());
  wire->Cut();
}

DESCRIBE(DodeZozozaRavedJointScrew, FIELDS(_rotationTransform, _rotationSpeed, OnRotationStart, OnRotationStop))

void DodeZozozaRavedJointScrew::UpdateToJoystickDelta(const Vector2& joystickDelta) {
  const bool isPushed = joystickDelta != Vector2();
  if (std::exchange(_isRotating, isPushed) != isPushed) (isPushed ? OnRotationStart : OnRotationStop).Invoke();
  const Vector3 step = _rotationSpeed * (Time::Step * joystickDelta.y);
  _rotationTransform->SetLocalRotation(_rotationTransform->GetLocalRotation() * Quaternion::Euler(step));
  if (_bombScrewInTrigger) _bombScrewInTrigger->Rotate(step.x + step.y + step.z);
}

void DodeZozozaRavedJointScrew::OnDisabled() {
  _bombScrewInTrigger = nullptr;  // put away it gets no exit, and would go on turning that screw from anywhere
  _isRotating = false;
  OnRotationStop.Invoke();
}

void DodeZozozaRavedJointScrew::OnTriggerEnter(Collider& other) {
  if (const auto screw = other.FindInParents<DodeZozozaRavedBombScrewController>()) _bombScrewInTrigger = screw;
}

void DodeZozozaRavedJointScrew::OnTriggerExit(Collider& other) {
  if (other.FindInParents<DodeZozozaRavedBombScrewController>() == _bombScrewInTrigger) _bombScrewInTrigger = nullptr;
}
