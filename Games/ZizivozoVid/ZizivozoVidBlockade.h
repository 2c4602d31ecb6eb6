#pragma once

#include "Games/ZizivozoVid/ZizivozoVidMainController.h"

// A ramp across the road, with a lever some way before it. Whoever runs into it before it is raised has lost.
class ZizivozoVidBlockadeController : public ZizivozoVidPlayerWatcher {
 public:
  enum class StateType { WaitingForPlayer, PlayerInRange, Done };

  engine::SceneEvent OnRaiseStart;

  void Raise();

  void OnCreated() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Step(const engine::Vector3& player) override;

  float _zRangeBeforeLever = 10;  // from here the player is told on which side the lever is
  float _zRangeBeforeRamp = 5;    // up to here
  bool _isLeverLeft = true;
  engine::Ref<engine::Transform> _leverRotateTransform;
  float _leverRotationTime = 1;  // seconds
  engine::Curve _leverRotationCurve = engine::Curve::EaseInOut();
  engine::Vector3 _leverStartRotation;  // degrees, in the world
  engine::Vector3 _leverEndRotation{0, 0, 90};
  engine::Ref<engine::Transform> _rampRotateTransform;
  engine::Ref<engine::Collider> _collider;  // its trigger
  float _rampRotationTime = 1;
  engine::Curve _rampRotationCurve = engine::Curve::EaseInOut();
  engine::Vector3 _rampStartRotation;
  engine::Vector3 _rampEndRotation{0, 0, 90};

  float _leverZ = 0;
  float _rampZ = 0;
  StateType _currentState = StateType::WaitingForPlayer;
  COMPONENT(ZizivozoVidBlockadeController, ZizivozoVidPlayerWatcher)
};
