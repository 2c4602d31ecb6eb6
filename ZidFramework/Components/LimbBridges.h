#pragma once

#include <vector>

#include "Engine/Animation/InverseKinematics.h"
#include "Engine/Scene/SceneObject.h"

// Let designers' events drive the limb solvers.

class IKCustomLimbIKBridgeController : public engine::Component {
 public:
  engine::Ref<engine::LimbSolverBase> IK;
  engine::Ref<engine::Transform> TargetTransform;

  void SetTargetPosition(const engine::Vector3& targetPosition) { IK->SetTargetPosition(targetPosition); }
  void SetTargetPositionFromTransform() { SetTargetPosition(TargetTransform->GetPosition()); }
  COMPONENT(IKCustomLimbIKBridgeController, engine::Component)
};

// Where the hands and feet of a figure go while the bridge is active.
class LimbGoalsBridge : public engine::Component {
 public:
  struct AvatarIKGoalData {
    bool IsActive = false;
    engine::Limb AvatarIKGoalType = engine::Limb::LeftFoot;
    engine::Ref<engine::Transform> TargetTransform;
    float PositionWeight = 0;
    float RotationWeight = 0;
    RECORD(AvatarIKGoalData)
  };

  void SetIKActive(bool value) { _ikActive = value; }  // from the next Refresh on
  void Refresh();

  void OnFirstFrame() override;

 protected:
  virtual engine::BipedSolver& GetSolver() const = 0;

 private:
  bool _ikActive = false;
  bool _refreshInStart = true;
  std::vector<AvatarIKGoalData> _avatarIKGoalDataList;  // of several for one limb, the last one counts
  COMPONENT(LimbGoalsBridge, engine::Component)
};

class BipedIKCustomLimbIKBridgeController : public LimbGoalsBridge {
 public:
  void OnReset() override;

 private:
  engine::BipedSolver& GetSolver() const override { return *_bipedIK; }

  engine::Ref<engine::BipedSolver> _bipedIK;
  COMPONENT(BipedIKCustomLimbIKBridgeController, LimbGoalsBridge)
};

class FullBodyBipedIKCustomLimbIKBridgeController : public LimbGoalsBridge {
 public:
  void OnReset() override;

 private:
  engine::BipedSolver& GetSolver() const override { return *_fullBodyBipedIK; }

  engine::Ref<engine::FullBodySolver> _fullBodyBipedIK;
  COMPONENT(FullBodyBipedIKCustomLimbIKBridgeController, LimbGoalsBridge)
};

// The figure is a ragdoll while this is enabled.
class RagdollUtilityLimbIKBridgeController : public engine::Component {
 public:
  engine::Ref<engine::RagdollSwitch> RagdollUtility;

  void OnEnabled() override { RagdollUtility->EnableRagdoll(); }
  void OnDisabled() override {
    if (RagdollUtility) RagdollUtility->DisableRagdoll();
  }
  COMPONENT(RagdollUtilityLimbIKBridgeController, engine::Component)
};
