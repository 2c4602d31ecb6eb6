/*
 * Passes targets and weights set by designers to the limb solvers. Each subclass of
 * LimbGoalsBridge supplies its solver through GetSolver, and Refresh does the work for all of
 * them. Setting the active flag or editing the data has no effect on the solver until Refresh
 * runs.
 */
#include "ZidFramework/Components/LimbBridges.h"

#include "ZidFramework/Components/ComponentHelpers.h"

using namespace engine;

DESCRIBE(IKCustomLimbIKBridgeController, FIELDS(IK, TargetTransform),
         OPERATIONS(SetTargetPosition, SetTargetPositionFromTransform))

DESCRIBE(LimbGoalsBridge, FIELDS(_ikActive, _refreshInStart, _avatarIKGoalDataList), OPERATIONS(SetIKActive, Refresh))

void LimbGoalsBridge::OnFirstFrame() {
  if (_refreshInStart) Refresh();
}

void LimbGoalsBridge::Refresh() {
  for (const AvatarIKGoalData& data : _avatarIKGoalDataList) {
    LimbGoal& goal = GetSolver().GetGoal(data.AvatarIKGoalType);
    // Both the bridge and the entry must be active. An inactive entry still writes its weights of
    // 0: after an active one with 0.8 for the same limb, it leaves the limb at 0.
    const bool isActive = _ikActive && data.IsActive;
    // Left alone when inactive, as weights of 0 already take the limb's goal out of play.
    if (isActive) goal.Target = data.TargetTransform;
    goal.PositionWeight = isActive ? data.PositionWeight : 0;
    goal.RotationWeight = isActive ? data.RotationWeight : 0;
  }
}

DESCRIBE(LimbGoalsBridge::AvatarIKGoalData,
         FIELDS(IsActive, AvatarIKGoalType, TargetTransform, PositionWeight, RotationWeight))

DESCRIBE(BipedIKCustomLimbIKBridgeController, FIELDS(_bipedIK))

void BipedIKCustomLimbIKBridgeController::OnReset() { FillOwn(*this, _bipedIK); }
DESCRIBE(FullBodyBipedIKCustomLimbIKBridgeController, FIELDS(_fullBodyBipedIK))

void FullBodyBipedIKCustomLimbIKBridgeController::OnReset() { FillOwn(*this, _fullBodyBipedIK); }

DESCRIBE(RagdollUtilityLimbIKBridgeController, FIELDS(RagdollUtility))
