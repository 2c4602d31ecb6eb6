/*
 * Drives the robot to the bomb, then lets the stick move one joint at a time, and swaps the tool
 * in the last place of the joint list. The state decides what input does: only in Arm does the
 * stick reach a joint or a release advance the index. A tool change puts the robot in
 * ArmWaitingToSwitchHand and brings it back to Arm, so the joint in control stays the same
 * throughout.
 */
#include "Games/DodeZozozaRaved/DodeZozozaRavedRobot.h"

#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/InputManagers.h"

using namespace engine;

DESCRIBE(DodeZozozaRavedRobotController,
         FIELDS(_cameraTargetReferenceTransform, _myRigidbody, _myTransform, _handSwitchController, _jointList,
                _approachTime, _approachCurve, OnActiveJointIndexChanged, OnMoveToBombStarted),
         OPERATIONS(ActivateNextJoint, UpdateJointsByActiveIndex))

void DodeZozozaRavedRobotController::OnFirstFrame() {
  if (_jointList.empty()) LogError("The robot has no joints");
  ChangeStateType(StateType::Movement);
  // No joint has index -1, so the update below switches them all off for the drive.
  SetCurrentlyControlledJointIndex(-1);
  UpdateJointsByActiveIndex();
  StartRoutine(MoveToBombCRT());
}

Routine DodeZozozaRavedRobotController::MoveToBombCRT() {
  const auto level = FindInScenes<DodeZozozaRavedLevelData>();
  // Without level data the robot stays in Movement, where stick and releases have no effect.
  if (!level) co_return;
  OnMoveToBombStarted.Invoke();
  const Vector3 start = _myTransform->GetPosition(), target = level->GetBombPositionReferenceTransform()->GetPosition();
  co_await Glide(_approachTime, [&](float t) {
    // The last step bypasses the curve, so the robot stops exactly on the target even if the curve
    // doesn't end at 1.
    _myTransform->SetPosition(t < 1 ? Lerp(start, target, _approachCurve.Evaluate(t)) : target);
  });
  // The robot reports a release itself, which leads straight on to Arm with joint 0 in control.
  // Listeners still hear of both states.
  ChangeStateType(StateType::ArmWaitingForRelease);
  NotifyJoystickReleased();
}

void DodeZozozaRavedRobotController::ChangeStateType(StateType newState) {
  // Leaving Movement clears the velocity, so the body doesn't drift while the arm works. The new
  // state is already stored when the listeners are called.
  if (std::exchange(_currentState, newState) == StateType::Movement) _myRigidbody->SetVelocity({});
  OnCurrentStateChanged.Invoke(newState);
}

void DodeZozozaRavedRobotController::UpdateJoystickDirection(const Vector2& input) {
  const auto joint = GetJointAtIndex(_currentlyControlledJointIndex);
  if (joint && _currentState == StateType::Arm) joint->UpdateToJoystickDelta(input);
}

void DodeZozozaRavedRobotController::NotifyJoystickReleased() {
  if (_currentState == StateType::Arm) {
    // The joint has to be released before the index moves on, or the call would reach the next
    // one.
    if (const auto joint = GetJointAtIndex(_currentlyControlledJointIndex)) joint->Release();
    ActivateNextJoint();
  } else if (_currentState == StateType::ArmWaitingForRelease) {
    ChangeStateType(StateType::Arm);
    SetCurrentlyControlledJointIndex(0);
    UpdateJointsByActiveIndex();
  }
}

// Only stores the index and announces it. The caller has to follow with UpdateJointsByActiveIndex
// to switch the joints themselves.
void DodeZozozaRavedRobotController::SetCurrentlyControlledJointIndex(int index) {
  _currentlyControlledJointIndex = index;
  OnActiveJointIndexChanged.Invoke();
}

Ref<DodeZozozaRavedJointBase> DodeZozozaRavedRobotController::GetJointAtIndex(int index) const {
  return index >= 0 && index < GetJointCount() ? _jointList[index] : nullptr;
}

// The index must be within the list, as at() throws otherwise. The old joint is switched off
// before its object, and the final update gives the new one control only if its place is the
// current one.
void DodeZozozaRavedRobotController::SetJointAtIndex(int index, const Ref<DodeZozozaRavedJointBase>& joint) {
  Ref<DodeZozozaRavedJointBase>& slot = _jointList.at(index);
  slot->SetActive(false);
  slot->GetObject().SetActive(false);
  slot = joint;
  slot->GetObject().SetActive(true);
  UpdateJointsByActiveIndex();
}

void DodeZozozaRavedRobotController::ActivateNextJoint() {
  // Also keeps the remainder below from dividing by zero. With four joints, 3 leads to (3 + 1) % 4
  // = 0, and -1 leads to 0 as well.
  if (_jointList.empty()) return;
  SetCurrentlyControlledJointIndex((_currentlyControlledJointIndex + 1) % GetJointCount());
  UpdateJointsByActiveIndex();
}

void DodeZozozaRavedRobotController::UpdateJointsByActiveIndex() {
  for (int i = 0; i < GetJointCount(); ++i) _jointList[i]->SetActive(i == _currentlyControlledJointIndex);
}

DESCRIBE(DodeZozozaRavedHandSwitchController::HandData, FIELDS(HandTypeID, HandJoint))
DESCRIBE(DodeZozozaRavedHandSwitchController::TransformRotationData, FIELDS(Transform, TargetLocalEulerRotation))
DESCRIBE(DodeZozozaRavedHandSwitchController,
         FIELDS(_robotController, _handDataList, _joint1, _joint1TargetXYRotation, _joint2, _joint2TargetXYRotation,
                _rotationTime, _rotationCurve, _waitTime, _componentsToDisableWhileChangingHandList,
                _useJointsInRotationRestore, _transformRotationDataList, OnSwitchStart, OnSwitchOtherHandStart,
                OnSwitchEnd),
         OPERATIONS(SetHandTypeID))

void DodeZozozaRavedHandSwitchController::TransformRotationData::Cache() {
  // Keeps the present rotation for the way back, so it has to run before the part is moved.
  CachedRotation = Transform->GetLocalRotation();
  TargetRotation = Quaternion::Euler(TargetLocalEulerRotation);
}

Ref<DodeZozozaRavedJointBase> DodeZozozaRavedHandSwitchController::GetJointByID(const std::string& id) const {
  const auto found = std::ranges::find(_handDataList, id, &HandData::HandTypeID);
  return found == _handDataList.end() ? nullptr : found->HandJoint;
}

void DodeZozozaRavedHandSwitchController::SetHandTypeID(const std::string& id) {
  const auto tool = GetJointByID(id),
             mounted = _robotController->GetJointAtIndex(_robotController->GetJointCount() - 1);
  if (!tool || !mounted) return LogError("The robot has no tool \"", id, "\"");
  // The id is stored even during a change. CRT reads it only when it swaps the tools, so a newer
  // request made while the arm draws back wins without a second routine.
  _idToSet = id;
  if (tool != mounted && !_isTweening) StartRoutine(CRT());
}

// Runs the whole change: out, swap, wait, back, which takes 0.5 + 0.5 + 0.5 = 1.5 seconds with the
// defaults. The components go off first so that they don't work against the pose. The state
// changes before the stick is blocked, so that a release from then on can't advance the joint.
Routine DodeZozozaRavedHandSwitchController::CRT() {
  _isTweening = true;
  OnSwitchStart.Invoke();
  SwitchComponents(false);
  _blockedStick = FindInScenes<GameplayBehaviourInputManagerJoystick>();
  _robotController->ChangeStateType(DodeZozozaRavedRobotController::StateType::ArmWaitingToSwitchHand);
  if (_blockedStick) _blockedStick->CanUseInput = false;

  co_await PoseCRT(true);
  _robotController->SetJointAtIndex(_robotController->GetJointCount() - 1, GetJointByID(_idToSet));
  if (_waitTime > 0) co_await Seconds(_waitTime);
  OnSwitchOtherHandStart.Invoke();
  co_await PoseCRT(false);

  SwitchComponents(true);
  _robotController->ChangeStateType(DodeZozozaRavedRobotController::StateType::Arm);
  FreeStick();
  _isTweening = false;
  // Comes last, so listeners find the arm steerable and may ask for another change, and what they
  // set on the components isn't overwritten by SwitchComponents.
  OnSwitchEnd.Invoke();
}

Routine DodeZozozaRavedHandSwitchController::PoseCRT(bool isOut) {
  return _useJointsInRotationRestore ? PoseWithJointsCRT(isOut) : PoseWithTransformsCRT(isOut);
}

Routine DodeZozozaRavedHandSwitchController::PoseWithJointsCRT(bool isOut) {
  const auto pose = [&](DodeZozozaRavedJointRotation& joint, const Vector2& target) {
    if (!isOut) return joint.RotateToCachedRotations(_rotationTime, _rotationCurve);
    // Listed components may have bent the arm, so the joints take up their rotations afresh before
    // leaving them. With an empty list they return to the values they already hold.
    if (!_componentsToDisableWhileChangingHandList.empty()) joint.CacheRotations();
    joint.RotateToCustomRotations(target.x, target.y, _rotationTime, _rotationCurve);
  };
  pose(*_joint1, _joint1TargetXYRotation);
  pose(*_joint2, _joint2TargetXYRotation);
  // The calls above return nothing to wait for, so this waits for the time they were given. Both
  // joints turn during it.
  co_await Seconds(_rotationTime);
}

Routine DodeZozozaRavedHandSwitchController::PoseWithTransformsCRT(bool isOut) {
  if (isOut)
    for (auto& part : _transformRotationDataList) part.Cache();
  // The way back runs the same blend in reverse: a share of 0.25 leaves 0.75 of the target pose,
  // and the last step gives 0, exactly the cached rotation.
  co_await Glide(_rotationTime, [&](float t) {
    const float share = t < 1 ? _rotationCurve.Evaluate(t) : 1;
    for (const auto& part : _transformRotationDataList)
      part.Transform->SetLocalRotation(Slerp(part.CachedRotation, part.TargetRotation, isOut ? share : 1 - share));
  });
}

void DodeZozozaRavedHandSwitchController::SwitchComponents(bool isEnabled) {
  for (const auto& component : _componentsToDisableWhileChangingHandList)
    DodeZozozaRavedJointBase::SwitchKeepingPose(*component, isEnabled);
}

void DodeZozozaRavedHandSwitchController::FreeStick() {
  // Forgetting the stick makes a second call harmless: OnDisabled after a finished change doesn't
  // touch it, while one in mid-change still frees it.
  if (const auto stick = std::exchange(_blockedStick, nullptr)) stick->CanUseInput = true;
}
