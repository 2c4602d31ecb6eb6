/*
 * Spawns the level and its robot, passes stick and press input to that robot, and runs the camera
 * flight and the loss effect around it. The camera's Setup needs the robot that the main
 * controller's Setup has spawned, so the main one has to come first. Both stick handlers check
 * _isOnButton, which a press on a tool button sets, so the same finger can't also steer.
 */
#include "Games/DodeZozozaRaved/DodeZozozaRavedMainController.h"

#include "Games/DodeZozozaRaved/DodeZozozaRavedDesk.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DodeZozozaRavedMainController,
         FIELDS(_followController, _joystickInput, _draggableInput, _playerTemplate, _raycastCamera, _castLayerMask))

void DodeZozozaRavedMainController::OnCreated() {
  _joystickInput->OnJoystickDeltaChanged.AddListener({this, &Self::OnJoystickDeltaChanged});
  _joystickInput->OnJoystickReleased.AddListener({this, &Self::OnJoystickReleased});
  _draggableInput->OnDragPressed.AddListener({this, &Self::OnDragPressed});
}

// The level data comes before the robot, which looks it up for its driving target. The closing
// call passes on where the stick stands now. The robot is still driving and ignores it, but
// listeners of OnJoystickDelta get a first value.
void DodeZozozaRavedMainController::Setup() {
  _isOnButton = false;
  ThisLevel::SpawnTemplate<DodeZozozaRavedLevelData>();
  _robotControllerInstance = ThisLevel::Spawn<DodeZozozaRavedRobotController>(_playerTemplate);
  if (!_robotControllerInstance) return;
  ThisLevel::Follow(_followController, _robotControllerInstance->GetMyTransform());
  OnJoystickDeltaChanged(_joystickInput->Joystick->DeltaOffset);
}

void DodeZozozaRavedMainController::Pause() {
  Super::Pause();
  _isOnButton = false;
}

bool DodeZozozaRavedMainController::IsRobotIn(DodeZozozaRavedRobotController::StateType state) const {
  return _robotControllerInstance && _robotControllerInstance->GetCurrentState() == state;
}

// Flips x for the robot and the listeners alike: (0.5, 0.2) arrives as (-0.5, 0.2).
void DodeZozozaRavedMainController::OnJoystickDeltaChanged(Vector2 joystickNormalizedV2State) {
  if (!_robotControllerInstance || _isOnButton) return;
  const Vector2 mirrored(-joystickNormalizedV2State.x, joystickNormalizedV2State.y);
  _robotControllerInstance->UpdateJoystickDirection(mirrored);
  OnJoystickDelta.Invoke(mirrored);
}

void DodeZozozaRavedMainController::OnJoystickReleased() {
  // A release hands the stick to the next joint, so one that comes outside gameplay or from a
  // button press must not get through.
  if (!_robotControllerInstance || _isOnButton || !GameplayManager::Instance->IsInGameplay()) return;
  _robotControllerInstance->NotifyJoystickReleased();
  OnJoystickRelease.Invoke();
}

void DodeZozozaRavedMainController::OnDragPressed(Vector3 screenPosition) {
  // Each press decides anew. The flag isn't cleared on release, because the release handler still
  // has to see it.
  _isOnButton = false;
  for (const Hit& hit : CastIntoDesk(*_raycastCamera, screenPosition, _castLayerMask)) {
    const auto button = OwnerOf<DodeZozozaRavedHandSwitchButtonController>(hit);
    // Hits without a button are skipped rather than ending the search, so a button behind another
    // collider still gets pressed.
    if (!button) continue;
    _isOnButton = true;
    return button->Press();
  }
}

DESCRIBE(DodeZozozaRavedCameraController,
         FIELDS(_mainController, _tweenCameraTransform, _followController, _resetCameraOnStartTransformInStopGameOver,
                _delayBeforeTween, _tweenCurve))

void DodeZozozaRavedCameraController::Setup() {
  _followController->SetEnabled(false);
  ThisLevel::Restore(_tweenCameraTransform);
  ThisLevel::Run(this, CRT());
}

// Without a level or a robot the flight ends here, and following stays off as Setup left it.
Routine DodeZozozaRavedCameraController::CRT() {
  const auto level = FindInScenes<DodeZozozaRavedLevelData>();
  const auto robot = _mainController->GetRobotControllerInstance();
  if (!level || !robot) co_return;
  const Ref<Transform> source = level->GetCameraSourceReferenceTransform(),
                       target = robot->GetCameraTargetReferenceTransform();
  LookFrom(*source);
  co_await Seconds(_delayBeforeTween);
  // The delay is taken off the approach time so that camera and robot arrive at about the same
  // moment: with the defaults 3 - 1 = 2 seconds of flight. Both ends are read at every step, as
  // the target may move along with the robot.
  co_await OverTime(robot->GetApproachTime() - _delayBeforeTween, [&](float t) {
    const float share = _tweenCurve.Evaluate(t);
    _tweenCameraTransform->SetPositionAndRotation(Lerp(source->GetPosition(), target->GetPosition(), share),
                                                  Slerp(source->GetRotation(), target->GetRotation(), share));
  });
  LookFrom(*target);
  _followController->SetEnabled(true);
}

void DodeZozozaRavedCameraController::Stop() {
  // A flight left running would switch following on again when it ended.
  StopAllRoutines();
  _followController->SetEnabled(false);
  if (!_resetCameraOnStartTransformInStopGameOver || !GameplayManager::Instance->IsGameLost()) return;
  if (const auto level = FindInScenes<DodeZozozaRavedLevelData>())
    LookFrom(*level->GetCameraSourceReferenceTransform());
}

void DodeZozozaRavedCameraController::LookFrom(const Transform& view) {
  _tweenCameraTransform->SetPositionAndRotation(view.GetPosition(), view.GetRotation());
}

DESCRIBE(DodeZozozaRavedGlitchController, FIELDS(_root, _materialRandomUVOffset, _glitchTime, _glitchCurve,
                                                 _glitchTimeFactorRange, _postGlitchObjectToActivate, OnGlitch))

void DodeZozozaRavedGlitchController::Stop() {
  if (!GameplayManager::Instance->IsGameLost()) return;
  _root->SetActive(true);
  OnGlitch.Invoke();
  ThisLevel::Run(this, GlitchCRT());
}

Routine DodeZozozaRavedGlitchController::GlitchCRT() {
  co_await OverTime(_glitchTime, [this](float t) {
    _materialRandomUVOffset->TimeBetweenOffsetsFactor =
        Lerp(_glitchTimeFactorRange.x, _glitchTimeFactorRange.y, _glitchCurve.Evaluate(t));
  });
  _materialRandomUVOffset->Stop();
  _materialRandomUVOffset->ResetOffset();
  _postGlitchObjectToActivate->SetActive(true);
}

void DodeZozozaRavedGlitchController::Hide() {
  _root->SetActive(false);
  _postGlitchObjectToActivate->SetActive(false);
}
