#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Geometry/StraightRunnerMovement.h"

class RarazIreMPAreaController;
class RarazIrePlayerPickupController;

// The lane kit's movement, with a switch of its own for who calls the step.
class RarazIreGenericStraightRunnerMovementController : public GenericStraightRunnerMovementController {
 public:
  void CustomPhysicsStep() { CustomFixedUpdate(); }
  void OnPhysicsStep() override;

 private:
  bool _selfCallPhysicsStep = true;  // off: its owner calls CustomPhysicsStep
  COMPONENT(RarazIreGenericStraightRunnerMovementController, GenericStraightRunnerMovementController)
};

// Carries the brushes down the track and through the finale.
class RarazIrePlayerMainController : public engine::Component {
 public:
  enum class GameStateType { Running, Lose, MovingToEndMP, EndMP, ThrowEnd, Win };

  engine::LayerMask picturePanelMask;  // what shots are aimed at
  engine::Curve MoveCameraCurve = engine::Curve::EaseInOut();
  engine::SceneEvent OnReachTrackEnd;
  engine::SceneEvent OnWin;
  engine::SceneEvent OnDie;
  engine::SceneEvent OnReachMultiplerEnd;  // it stands before the painting

  SafeEvent<GameStateType> OnCurrentGameStateChanged;
  SafeEvent<> OnEndFirstTapExecuted;

  const engine::Ref<engine::Transform>& GetTargetFollowTransform() const { return _targetFollowTransform; }
  GameStateType GetCurrentGameState() const { return _currentGameState; }
  void SetCurrentGameState(GameStateType state);

  void Setup();
  void Move(float x);  // in widths of the screen
  void ResetMoveDelta();
  void SetMovementRange(int segAmount);
  void RotateInstantly();
  void RotateSmoothly();
  void Die();
  void Win();
  void Stop();

  // Pixels on the screen.
  void EndAreaDragStarted(const engine::Vector3& position);
  void EndAreaDragStopped() { _endAreaIsDragging = false; }
  void EndAreaDragPositionChange(const engine::Vector3& position) { _endAreaShootPosition = position; }

  void OnFrame() override;

 private:
  bool CanSwerve() const { return _currentGameState == GameStateType::Running || _canSwerveAfterFinish; }
  void Swerve();
  void Straighten();
  void ApplyRotation();
  void Run();
  void ApproachPainting();
  void CrossMultiplierArea();
  void Throw();
  void Finish();
  engine::Routine ShootBrushesCRT();
  void ShootLastBrush(const engine::Vector3& target);
  engine::Routine ZoomOutCRT();

  engine::Ref<engine::Transform> _targetFollowTransform;  // what the camera follows
  engine::Ref<engine::Transform> _rotYTransform;          // turns while swerving
  engine::Ref<engine::Transform> _rollerRoot;
  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<RarazIreGenericStraightRunnerMovementController> _movementController;
  engine::Ref<RarazIrePlayerPickupController> _pickupController;
  int _startingSegmentNumber = 1;
  bool _useRotation = true;
  bool _rotatesInstantly = true;                      // all the way at any drag; off: as far as the drag goes
  bool _useBrushAsPlayerSegment = true;               // off: the brushes sit on the roller
  bool _canSwerveAfterFinish = true;                  // the finale decides
  engine::Vector2 _maxMoveRange{-4.2f, 4.2f};         // metres sideways, without brushes
  engine::Vector2 _minMoveRange{-3, 3.4f};            // with ten or more
  float _rotationSpeed = 250;                         // share of the way per second
  float _rotationAddMultiplier = 250;                 // degrees for a drag across the screen
  float _rotationToZeroSpeed = 10;                    // share of the way per second
  float _deltaMinValueToMove = 0.007f;                // widths of the screen
  engine::Vector2 _rotationYMaxClampValues{-60, 60};  // degrees

  float _finalPositionZ = 0;
  engine::Ref<RarazIreMPAreaController> _MPAreaController;
  GameStateType _currentGameState = GameStateType::Running;
  float _startX = 0;  // at the finish line
  float _xMoveDelta = 0;
  float _rotYValue = 0;
  bool _endAreaIsDragging = false;
  bool _wasTapCalled = false;
  engine::Vector3 _endAreaShootPosition;
  engine::RoutineHandle _shootBrushesCRT;
  bool _hasSweepBegun = false;  // one for each press
  int number = 0;               // the interstitial comes when half as many brushes are left
  COMPONENT(RarazIrePlayerMainController, engine::Component)
};
