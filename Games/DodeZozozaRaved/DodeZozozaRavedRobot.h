#pragma once

#include "Games/DodeZozozaRaved/DodeZozozaRavedJoints.h"

class GameplayBehaviourInputManagerJoystick;

// Drives up to the bomb, and then hands the stick to one joint after the other: each release passes it on.
class DodeZozozaRavedRobotController : public engine::Component {
 public:
  enum class StateType { Movement, ArmWaitingForRelease, Arm, ArmWaitingToSwitchHand };

  SafeEvent<StateType> OnCurrentStateChanged;
  engine::SceneEvent OnActiveJointIndexChanged;
  engine::SceneEvent OnMoveToBombStarted;

  const engine::Ref<engine::Transform>& GetCameraTargetReferenceTransform() const {
    return _cameraTargetReferenceTransform;
  }
  const engine::Ref<engine::Transform>& GetMyTransform() const { return _myTransform; }
  const engine::Ref<DodeZozozaRavedHandSwitchController>& GetHandSwitchController() const {
    return _handSwitchController;
  }
  float GetApproachTime() const { return _approachTime; }
  StateType GetCurrentState() const { return _currentState; }
  void ChangeStateType(StateType newState);

  void UpdateJoystickDirection(const engine::Vector2& input);
  void NotifyJoystickReleased();

  int GetCurrentlyControlledJointIndex() const { return _currentlyControlledJointIndex; }  // -1: none
  void SetCurrentlyControlledJointIndex(int index);
  int GetJointCount() const { return static_cast<int>(_jointList.size()); }
  engine::Ref<DodeZozozaRavedJointBase> GetJointAtIndex(int index) const;  // none past the ends
  void SetJointAtIndex(int index, const engine::Ref<DodeZozozaRavedJointBase>& joint);
  void ActivateNextJoint();
  void UpdateJointsByActiveIndex();

  void OnFirstFrame() override;

 private:
  engine::Routine MoveToBombCRT();

  engine::Ref<engine::Transform> _cameraTargetReferenceTransform;
  engine::Ref<engine::Rigidbody> _myRigidbody;
  engine::Ref<engine::Transform> _myTransform;
  engine::Ref<DodeZozozaRavedHandSwitchController> _handSwitchController;
  std::vector<engine::Ref<DodeZozozaRavedJointBase>> _jointList;  // the last one is the tool
  float _approachTime = 3;                                        // seconds
  engine::Curve _approachCurve = engine::Curve::EaseInOut();
  StateType _currentState = StateType::Movement;
  int _currentlyControlledJointIndex = -1;
  COMPONENT(DodeZozozaRavedRobotController, engine::Component)
};

// Changes the tool: the arm draws back, gets the other one and returns, and meanwhile the stick is dead.
class DodeZozozaRavedHandSwitchController : public engine::Component {
 public:
  struct HandData {
    std::string HandTypeID;
    engine::Ref<DodeZozozaRavedJointBase> HandJoint;  // inactive while it isn't mounted
    RECORD(HandData)
  };
  struct TransformRotationData {
    engine::Ref<engine::Transform> Transform;
    engine::Vector3 TargetLocalEulerRotation;  // degrees
    engine::Quaternion CachedRotation, TargetRotation;

    void Cache();
    RECORD(TransformRotationData)
  };

  engine::SceneEvent OnSwitchStart;
  engine::SceneEvent OnSwitchOtherHandStart;
  engine::SceneEvent OnSwitchEnd;

  bool IsTweening() const { return _isTweening; }
  engine::Ref<DodeZozozaRavedJointBase> GetJointByID(const std::string& id) const;
  void SetHandTypeID(const std::string& id);  // an unknown one is logged and refused

  void OnDisabled() override { FreeStick(); }

 private:
  engine::Routine CRT();
  engine::Routine PoseWithJointsCRT(bool isOut);
  engine::Routine PoseWithTransformsCRT(bool isOut);
  engine::Routine PoseCRT(bool isOut);
  void SwitchComponents(bool isEnabled);
  void FreeStick();

  engine::Ref<DodeZozozaRavedRobotController> _robotController;
  std::vector<HandData> _handDataList;
  bool _useJointsInRotationRestore = false;  // the two joints take the pose; off: the transforms of the list do
  engine::Ref<DodeZozozaRavedJointRotation> _joint1;
  engine::Vector2 _joint1TargetXYRotation{90, 0};  // degrees
  engine::Ref<DodeZozozaRavedJointRotation> _joint2;
  engine::Vector2 _joint2TargetXYRotation;
  std::vector<TransformRotationData> _transformRotationDataList;
  float _rotationTime = 0.5f;  // seconds, each way
  engine::Curve _rotationCurve = engine::Curve::EaseInOut();
  float _waitTime = 0.5f;  // seconds in between
  std::vector<engine::Ref<engine::Component>> _componentsToDisableWhileChangingHandList;
  bool _isTweening = false;
  std::string _idToSet;
  engine::Ref<GameplayBehaviourInputManagerJoystick> _blockedStick;
  COMPONENT(DodeZozozaRavedHandSwitchController, engine::Component)
};
