#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Core/SafeEvent.h"

// One of the pair. Its figure weaves forwards or back as it crosses the middle, so that the two pass each other.
class DizoriRuzCharacterController : public engine::Component {
 public:
  enum class State { Idle, Running, Dead, Won, Lost };

  SafeEvent<engine::Ref<DizoriRuzCharacterController>, State> OnCurrentStateChanged;
  SafeEvent<> OnDie;
  engine::SceneEvent OnSetVisualActive;

  State GetCurrentState() const { return _currentState; }
  void SetCurrentState(State state);
  bool IsDead() const { return _currentState == State::Dead; }
  const engine::Ref<engine::Transform>& GetCameraTargetTransform() const { return _cameraTargetTransform; }
  float GetPositionZ() const { return _transform->GetPosition().z; }

  void Move(float deltaX);  // in widths of the screen
  void StartRunning() { SetCurrentState(State::Running); }
  void Stop(bool isWon);  // only one that runs
  void Die();
  void ResetZOffset() { SetZOffset(0); }
  void SetVisualActive(bool value);

  void OnReset() override;
  void OnPhysicsStep() override;

 private:
  void Weave(float share);
  void SetZOffset(float z);

  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<engine::Transform> _transform;
  engine::Ref<engine::Transform> _zOffsetTransform;  // what weaves
  engine::Ref<engine::Transform> _cameraTargetTransform;
  float _speed = 5;       // units per second
  float _moveFactor = 1;  // sideways units for a drag across the screen
  engine::Vector2 _xRange{-2, 2};
  State _currentState = State::Running;
  float _zOffset = 0.5f;  // units, where the curve is 1
  // Shares of the x range. Whoever has been between the two and leaves again takes the next curve.
  engine::Vector2 _xNormalizedThresholdToChangeCurve{0.25f, 0.75f};
  std::vector<engine::Curve> _zCurveList;  // over the x range, 0 to 1; none: no weave
  int _zCurveCurrentIndex = 0;
  bool _didReachInnerThreshold = false;
  COMPONENT(DizoriRuzCharacterController, engine::Component)
};

// Plays what suits the character's state; the dead are left to their ragdolls.
class DizoriRuzCharacterAnimationController : public engine::Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Play(engine::Ref<DizoriRuzCharacterController> character, DizoriRuzCharacterController::State state);

  engine::Ref<SimpleAnimationController> _animationController;
  engine::Ref<DizoriRuzCharacterController> _characterController;
  std::string _idleStateName = "Idle";
  std::string _moveStateName = "Move";
  std::string _wonStateName = "Dance";
  std::string _lostStateName = "Defeat";
  COMPONENT(DizoriRuzCharacterAnimationController, engine::Component)
};
