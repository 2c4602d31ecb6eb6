/*
 * Takes the player through a level as a state machine stepped each frame: Running up to the finish
 * line, MovingToEndMP, then EndMP either directly or by way of ThrowEnd, where brushes are thrown
 * at a canvas. The input calls leave a drag or a finger position behind, which the frame step and
 * the shooting routine read later. Setup has to come first, since it finds the finish line and the
 * finale's area that the later states measure against.
 */
#include "Games/RarazIre/RarazIrePlayer.h"

#include "Engine/Physics/Rigidbody.h"
#include "Games/RarazIre/RarazIreBrushes.h"
#include "Games/RarazIre/RarazIreLogicController.h"
#include "Games/RarazIre/RarazIreMPArea.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RarazIreGenericStraightRunnerMovementController, FIELDS(_selfCallPhysicsStep), OPERATIONS(CustomPhysicsStep))

void RarazIreGenericStraightRunnerMovementController::OnPhysicsStep() {
  // An owner that calls CustomPhysicsStep itself needs the switch off, or the movement would be
  // stepped twice.
  if (_selfCallPhysicsStep) CustomPhysicsStep();
}

DESCRIBE(RarazIrePlayerMainController,
         FIELDS(_targetFollowTransform, _rotYTransform, _rollerRoot, _rigidbody, _movementController, _pickupController,
                _startingSegmentNumber, _useRotation, _rotatesInstantly, _useBrushAsPlayerSegment,
                _canSwerveAfterFinish, _maxMoveRange, _minMoveRange, picturePanelMask, MoveCameraCurve, _rotationSpeed,
                _rotationAddMultiplier, _rotationToZeroSpeed, _deltaMinValueToMove, _rotationYMaxClampValues,
                OnReachTrackEnd, OnWin, OnDie, OnReachMultiplerEnd),
         OPERATIONS(Move, ResetMoveDelta, SetMovementRange, Die, Win, Stop, EndAreaDragStarted, EndAreaDragStopped,
                    EndAreaDragPositionChange))

void RarazIrePlayerMainController::Setup() {
  if (_useBrushAsPlayerSegment && _rollerRoot) _rollerRoot->GetObject().SetActive(false);
  _wasTapCalled = false;
  _finalPositionZ = FindInScenes<GenericStraightRunnerLevelController>()->FinishLineTransform->GetPosition().z;
  _MPAreaController = FindInScenes<RarazIreMPAreaController>();
  _movementController->Setup();
  _pickupController->Setup(_startingSegmentNumber, _useBrushAsPlayerSegment);
  _xMoveDelta = _rotYValue = 0;
  // With the throwing finale, steering ends at the line, because ApproachPainting then sets x
  // itself.
  _canSwerveAfterFinish = !RarazIreLogicController::Instance->UseThrowingEnd;
}

void RarazIrePlayerMainController::SetCurrentGameState(GameStateType state) {
  // Stored before the listeners are told, so one that asks for the current state gets the new one.
  _currentGameState = state;
  OnCurrentGameStateChanged.Invoke(state);
}

void RarazIrePlayerMainController::OnFrame() {
  if (_currentGameState == GameStateType::Running) {
    Run();
  } else if (_currentGameState == GameStateType::MovingToEndMP) {
    if (RarazIreLogicController::Instance->UseThrowingEnd) {
      ApproachPainting();
    } else {
      CrossMultiplierArea();
    }
  } else if (_currentGameState == GameStateType::ThrowEnd) {
    Throw();
  }
}

void RarazIrePlayerMainController::Stop() { _movementController->Stop(); }

void RarazIrePlayerMainController::Die() {
  Stop();
  SetCurrentGameState(GameStateType::Lose);
  OnDie.Invoke();
}

void RarazIrePlayerMainController::Win() {
  Stop();
  SetCurrentGameState(GameStateType::Win);
  OnWin.Invoke();
}

// ------------------------------------------------------------------------------------------------------------ steering

void RarazIrePlayerMainController::Move(float x) {
  if (!CanSwerve()) return;
  _movementController->Move(x);
  _xMoveDelta = x;
}

void RarazIrePlayerMainController::ResetMoveDelta() {
  if (CanSwerve()) _xMoveDelta = 0;
}

void RarazIrePlayerMainController::SetMovementRange(int segAmount) {
  // By the default ranges five brushes lie halfway, which gives -3.6 to 3.8.
  _movementController->SetXRange(Lerp(_maxMoveRange, _minMoveRange, segAmount / 10.f));
}

void RarazIrePlayerMainController::Swerve() {
  if (_useRotation) {
    if (_rotatesInstantly) {
      RotateInstantly();
    } else {
      RotateSmoothly();
    }
  }
}

void RarazIrePlayerMainController::RotateInstantly() {
  if (std::abs(_xMoveDelta) <= _deltaMinValueToMove) {
    Straighten();
  } else {
    // Only the sign of the drag counts here. The limit becomes the target angle, and ApplyRotation
    // does the turning towards it.
    _rotYValue = _xMoveDelta > 0 ? _rotationYMaxClampValues.y : _rotationYMaxClampValues.x;
  }
  ApplyRotation();
}

void RarazIrePlayerMainController::RotateSmoothly() {
  if (std::abs(_xMoveDelta) < _deltaMinValueToMove) {
    Straighten();
  } else {
    // The last drag is added again each frame until Move or ResetMoveDelta changes it. By the
    // default multiplier a drag of 0.02 adds 5 degrees.
    _rotYValue += _xMoveDelta * _rotationAddMultiplier;
  }
  // Keeps the sum from piling up beyond the limits, so a drag the other way shows at once.
  _rotYValue = Clamp(_rotYValue, _rotationYMaxClampValues.x, _rotationYMaxClampValues.y);
  ApplyRotation();
}

void RarazIrePlayerMainController::Straighten() {
  // At 60 frames a second and the default speed a sixth of the angle goes each frame: 60 degrees
  // become 50, then about 41.7.
  _rotYValue = Lerp(_rotYValue, 0.f, Time::Step * _rotationToZeroSpeed);
}

void RarazIrePlayerMainController::ApplyRotation() {
  _rotYTransform->SetRotation(
      Slerp(_rotYTransform->GetRotation(), Quaternion::Euler(0, _rotYValue, 0), Time::Step * _rotationSpeed));
}

void RarazIrePlayerMainController::Run() {
  Swerve();
  // A finish line at z 0 or below counts as none, and the run then goes on until something else
  // changes the state.
  if (_finalPositionZ <= 0 || _movementController->GetPositionZ() < _finalPositionZ) return;
  SetCurrentGameState(GameStateType::MovingToEndMP);
  // ApproachPainting slides from this x to the middle.
  _startX = _rigidbody->GetPosition().x;
  OnReachTrackEnd.Invoke();
}

// --------------------------------------------------------------------------------------------------------- the finales

void RarazIrePlayerMainController::CrossMultiplierArea() {
  if (_canSwerveAfterFinish) Swerve();
  const float end = _MPAreaController->EndPosition->GetPosition().z;
  // Running out of brushes ends the crossing early. An end at z 0 or below is ignored, so then
  // only the brushes decide.
  if (_pickupController->GetSegmentAmount() < 1 || (end > 0 && _movementController->GetPositionZ() >= end)) Finish();
}

void RarazIrePlayerMainController::ApproachPainting() {
  const float z = _movementController->GetPositionZ();
  const float end = _MPAreaController->EndPositionThrow->GetPosition().z;
  Vector3 position = _rigidbody->GetNextPosition();
  // The way to the middle follows the distance covered, not time: from x 2 at a line at z 100 with
  // the end at 120, z 110 gives x 1. Only x is replaced; y and z stay as the body's next position
  // has them.
  position.x = z < end ? Lerp(_startX, 0.f, InverseLerp(_finalPositionZ, end, z)) : 0;
  _rigidbody->MovePosition(position);
  if (z < end) return;

  Stop();
  // Leaving MovingToEndMP makes this part run once, so there is one tap hint and one zoom.
  SetCurrentGameState(GameStateType::ThrowEnd);
  RarazIreLogicController::Instance->ShowTapGesture();
  StartRoutine(ZoomOutCRT());
  OnReachMultiplerEnd.Invoke();
}

Routine RarazIrePlayerMainController::ZoomOutCRT() {
  const Ref<Transform> camera = CameraManager::Instance->CameraTransform;
  const Vector3 from = camera->GetLocalPosition(), to{0, 5, -8.5f};
  const float pitch = camera->GetLocalEuler().x;
  co_await Glide(1, [&](float t) {
    // The last step takes the full share whatever the curve ends on, so the camera comes to rest
    // exactly at its goal.
    const float share = t < 1 ? MoveCameraCurve.Evaluate(t) : 1;
    camera->SetLocalPosition(Lerp(from, to, share));
    camera->SetLocalEuler({LerpAngle(pitch, 10, share), 0, 0});
  });
}

void RarazIrePlayerMainController::EndAreaDragStarted(const Vector3& position) {
  _endAreaIsDragging = true;
  _endAreaShootPosition = position;
}

void RarazIrePlayerMainController::Throw() {
  if (!StoredSettings::Has("GameEnd")) {  // it goes when the large native ad is closed
    // Taken only while the key is missing. Seven brushes round down to 6, so ShootLastBrush shows
    // the interstitial with the brush at index 3, which has three more below it.
    number = _pickupController->GetSegmentAmount() / 2 * 2;
    Store("GameEnd", 1);
    LogInfo(number);
  }
  if (_endAreaIsDragging) {
    if (!std::exchange(_wasTapCalled, true)) OnEndFirstTapExecuted.Invoke();
    // The flag allows one shooting routine for each press; letting go clears it and stops the
    // routine, so the next press starts afresh.
    if (!std::exchange(_hasSweepBegun, true)) _shootBrushesCRT = StartRoutine(ShootBrushesCRT());
  } else if (std::exchange(_hasSweepBegun, false)) {
    StopRoutine(_shootBrushesCRT);
  }
  // Brushes still flying hold back the end, so the last one can land before the game is won.
  if (_pickupController->GetSegmentAmount() <= 0 && !_pickupController->IsBrushInTheAir()) Finish();
}

// While the finger is beside the canvas, the next brush waits for it.
Routine RarazIrePlayerMainController::ShootBrushesCRT() {
  while (_pickupController->GetSegmentAmount() > 0) {
    // The ray is built anew for each shot from the latest finger position, so dragging moves the
    // aim. A miss uses up no brush but still waits the quarter second.
    const Ray ray = CameraManager::Instance->Camera->ScreenToRay(Vector2(_endAreaShootPosition));
    if (const Hit hit = Physics::Raycast(ray, 100, picturePanelMask)) ShootLastBrush(hit.Point);
    co_await Seconds(0.25f);
  }
}

void RarazIrePlayerMainController::ShootLastBrush(const Vector3& target) {
  // Brushes go from the end of the row, so the index counts down from throw to throw.
  const int i = _pickupController->GetSegmentAmount() - 1;
  _pickupController->ShootBrush(i, target);
  if (i != number / 2) return;
  SDKManager::Instance->ShowInters();
  LogInfo("i:", i);
}

void RarazIrePlayerMainController::Finish() {
  RarazIreLogicController::Instance->GameWon();
  // No branch of OnFrame handles EndMP, which keeps the win from being reported again in the next
  // frame.
  SetCurrentGameState(GameStateType::EndMP);
}
