#pragma once

#include "Engine/Physics/Physics.h"
#include "Games/DodeZozozaRaved/DodeZozozaRavedBomb.h"

class DodeZozozaRavedHandSwitchController;

// A part of the arm that the stick moves while it is its turn.
class DodeZozozaRavedJointBase : public engine::Component {
 public:
  virtual void UpdateToJoystickDelta(const engine::Vector2& joystickDelta) = 0;  // x to the right
  virtual void Release() = 0;
  virtual void SetActive(bool value);

  // Switches any component; a solver that is switched off leaves the arm as it has bent it.
  static void SwitchKeepingPose(engine::Component& component, bool isEnabled);

 private:
  std::vector<engine::Ref<engine::MeshRenderer>> _rendererList;
  engine::Ref<engine::Material> _activeMaterial;
  engine::Ref<engine::Material> _inactiveMaterial;
  COMPONENT(DodeZozozaRavedJointBase, engine::Component)
};

// Turns about two axes by as much as the stick has moved.
class DodeZozozaRavedJointRotation : public DodeZozozaRavedJointBase {
 public:
  void UpdateToJoystickDelta(const engine::Vector2& joystickDelta) override;
  void Release() override { _lastDelta = {}; }

  void CacheRotations();
  engine::Routine RotateToRotationsCRT(float x, float y, float time, engine::Curve curve);
  void RotateToCustomRotations(float x, float y, float time, const engine::Curve& curve);
  void RotateToCachedRotations(float time, const engine::Curve& curve) { RotateToCustomRotations(_x, _y, time, curve); }

  void OnFirstFrame() override { CacheRotations(); }

 private:
  engine::Ref<engine::Transform> _rotationYAxisXInput;
  engine::Ref<engine::Transform> _rotationXAxisYInput;
  engine::Vector2 _yRotationRange{-90, 90};  // degrees
  engine::Vector2 _xRotationRange{-90, 90};
  float _deltaMultiplier = 180;  // degrees from the stick's middle to its edge
  float _x = 0, _y = 0;
  engine::Vector2 _lastDelta;
  COMPONENT(DodeZozozaRavedJointRotation, DodeZozozaRavedJointBase)
};

// Moves the point that a solver bends the arm to, within an upright rectangle.
class DodeZozozaRavedJointIK : public DodeZozozaRavedJointBase {
 public:
  void UpdateToJoystickDelta(const engine::Vector2& joystickDelta) override;
  void Release() override {}
  void SetActive(bool value) override;

  void OnDrawLines() override;

 private:
  void OnSwitchEnd();

  engine::Ref<engine::Transform> _targetTransform;
  engine::Ref<engine::Transform> _limitSourceTransform;
  engine::Vector2 _leftRightPositionLimits{-1, 2};  // metres from that
  engine::Vector2 _bottomTopPositionLimits{-1, 2};
  engine::Ref<engine::Component> _iKComponent;
  float _moveTargetScaleFactor = 1;  // metres per second
  engine::Ref<DodeZozozaRavedHandSwitchController> _handSwitchController;
  bool _value = false;  // what the solver becomes when the tool change ends
  COMPONENT(DodeZozozaRavedJointIK, DodeZozozaRavedJointBase)
};

// A tool that closes as the stick is pushed up, and bites when it is nearly shut.
class DodeZozozaRavedClutchTool : public DodeZozozaRavedJointBase {
 public:
  void UpdateToJoystickDelta(const engine::Vector2& joystickDelta) override;
  void Release() override;

 protected:
  virtual void ShowClutch(float value) = 0;  // 0 is open, 1 shut

 private:
  bool _resetClutchOnRelease = true;
  float _clutchColliderThreshold = 0.9f;
  engine::Ref<engine::Collider> _collider;  // a trigger on an object of its own, inactive until it bites
  float _lastClutchValue = 0;
  engine::Vector2 _lastDelta;
  COMPONENT(DodeZozozaRavedClutchTool, DodeZozozaRavedJointBase)
};

// The gripper: turns poles.
class DodeZozozaRavedJointGrab : public DodeZozozaRavedClutchTool {
 public:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void ShowClutch(float value) override;

  std::vector<engine::Ref<engine::Transform>> _transformList;  // its fingers
  engine::Vector3 _clutchLocalPositionStart;
  engine::Vector3 _clutchLocalPositionEnd;
  COMPONENT(DodeZozozaRavedJointGrab, DodeZozozaRavedClutchTool)
};

// The cutter: cuts wires.
class DodeZozozaRavedJointCut : public DodeZozozaRavedClutchTool {
 public:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void ShowClutch(float value) override;

  engine::Ref<engine::Transform> _positiveTransform;
  engine::Ref<engine::Transform> _negativeTransform;
  engine::Vector2 _clutchAngleRange{0, 45};  // degrees, open and shut
  engine::Vector3 _clutchAxis{0, 0, 1};
  COMPONENT(DodeZozozaRavedJointCut, DodeZozozaRavedClutchTool)
};

// The screwdriver: turns the screw that it touches while the stick is held up or down.
class DodeZozozaRavedJointScrew : public DodeZozozaRavedJointBase {
 public:
  engine::SceneEvent OnRotationStart;
  engine::SceneEvent OnRotationStop;

  void UpdateToJoystickDelta(const engine::Vector2& joystickDelta) override;
  void Release() override {}

  void OnDisabled() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  engine::Ref<engine::Transform> _rotationTransform;
  engine::Vector3 _rotationSpeed{0, 180, 0};  // degrees per second
  engine::Ref<DodeZozozaRavedBombScrewController> _bombScrewInTrigger;
  bool _isRotating = false;
  COMPONENT(DodeZozozaRavedJointScrew, DodeZozozaRavedJointBase)
};
