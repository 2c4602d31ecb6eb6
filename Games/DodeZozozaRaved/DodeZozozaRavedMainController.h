#pragma once

#include "Games/DodeZozozaRaved/DodeZozozaRavedRobot.h"
#include "ZidFramework/Components/MaterialAnimations.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"

// A robot arm, steered one joint at a time, opens a bomb with a gripper and a screwdriver. Cutting the wires that the
// desk shows wins the level, cutting any other sets the bomb off.
class DodeZozozaRavedMainController : public GameplayBehaviourBase {
 public:
  SafeEvent<engine::Vector2> OnJoystickDelta;  // x to the right
  SafeEvent<> OnJoystickRelease;

  const engine::Ref<DodeZozozaRavedRobotController>& GetRobotControllerInstance() const {
    return _robotControllerInstance;
  }
  bool IsRobotIn(DodeZozozaRavedRobotController::StateType state) const;  // false without one

  void Setup() override;  // before that of the game's other behaviours
  void Pause() override;
  void Unsetup(bool isQuittingGameplay) override {}
  void OnCreated() override;

 private:
  void OnJoystickDeltaChanged(engine::Vector2 joystickNormalizedV2State);
  void OnJoystickReleased();
  void OnDragPressed(engine::Vector3 screenPosition);

  engine::Ref<FollowTargetTransformController> _followController;
  engine::Ref<GameplayBehaviourInputManagerJoystick> _joystickInput;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _draggableInput;
  engine::Ref<engine::SceneObject> _playerTemplate;
  engine::Ref<engine::Camera> _raycastCamera;
  engine::LayerMask _castLayerMask = engine::LayerMask::All();
  engine::Ref<DodeZozozaRavedRobotController> _robotControllerInstance;
  bool _isOnButton = false;  // the finger came down on a tool button, and doesn't steer, however long it stays
  COMPONENT(DodeZozozaRavedMainController, GameplayBehaviourBase)
};

// Flies from the level's first view to the robot while that drives up, and cuts back on a loss.
class DodeZozozaRavedCameraController : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { _followController->SetEnabled(false); }

 private:
  engine::Routine CRT();
  void LookFrom(const engine::Transform& view);

  engine::Ref<DodeZozozaRavedMainController> _mainController;
  engine::Ref<engine::Transform> _tweenCameraTransform;
  engine::Ref<FollowTargetTransformController> _followController;
  bool _resetCameraOnStartTransformInStopGameOver = true;
  float _delayBeforeTween = 1;  // seconds
  engine::Curve _tweenCurve = engine::Curve::EaseInOut();
  COMPONENT(DodeZozozaRavedCameraController, GameplayBehaviourBase)
};

// On a loss the picture breaks up, ever more slowly.
class DodeZozozaRavedGlitchController : public GameplayBehaviourBase {
 public:
  engine::SceneEvent OnGlitch;

  void Setup() override {}
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { Hide(); }
  void OnCreated() override { Hide(); }

 private:
  engine::Routine GlitchCRT();
  void Hide();

  engine::Ref<engine::SceneObject> _root;
  engine::Ref<MaterialRandomUVOffset> _materialRandomUVOffset;  // below the root
  float _glitchTime = 2;                                        // seconds
  engine::Curve _glitchCurve = engine::Curve::EaseInOut();
  engine::Vector2 _glitchTimeFactorRange{0, 0.25f};
  engine::Ref<engine::SceneObject> _postGlitchObjectToActivate;
  COMPONENT(DodeZozozaRavedGlitchController, GameplayBehaviourBase)
};
