#include "ZidFramework/Components/LimbBridges.h"

#include "ZidFramework/Components/ComponentHelpers.h"

DESCRIBE(IKCustomLimbIKBridgeController, FIELDS(IK, TargetTransform),
         OPERATIONS(SetTargetPosition, SetTargetPositionFromTransform))

void LimbGoalsBridge::OnFirstFrame() {
  if (_refreshInStart) Refresh();
}

void LimbGoalsBridge::Refresh() {
  for (const AvatarIKGoalData& data : _avatarIKGoalDataList) {
    engine::LimbGoal& goal = GetSolver().GetGoal(data.AvatarIKGoalType);
    const bool isActive = _ikActive && data.IsActive;
    if (isActive) goal.Target = data.TargetTransform;
    goal.PositionWeight = isActive ? data.PositionWeight : 0;
    goal.RotationWeight = isActive ? data.RotationWeight : 0;
  }
}

DESCRIBE(LimbGoalsBridge::AvatarIKGoalData,
         FIELDS(IsActive, AvatarIKGoalType, TargetTransform, PositionWeight, RotationWeight))
DESCRIBE(LimbGoalsBridge, FIELDS(_ikActive, _refreshInStart, _avatarIKGoalDataList), OPERATIONS(SetIKActive, Refresh))

void BipedIKCustomLimbIKBridgeController::OnReset() { FillOwn(*this, _bipedIK); }
void FullBodyBipedIKCustomLimbIKBridgeController::OnReset() { FillOwn(*this, _fullBodyBipedIK); }

DESCRIBE(BipedIKCustomLimbIKBridgeController, FIELDS(_bipedIK))
DESCRIBE(FullBodyBipedIKCustomLimbIKBridgeController, FIELDS(_fullBodyBipedIK))
DESCRIBE(RagdollUtilityLimbIKBridgeController, FIELDS(RagdollUtility))
