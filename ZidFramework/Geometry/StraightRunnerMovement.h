#pragma once

#include <map>
#include <vector>

#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

namespace engine {
class Rigidbody;
}

// Drives a body straight ahead along z, and sideways as it is told.
class GenericStraightRunnerMovementController : public engine::Component {
 public:
  SafeEvent<float> OnXPositionChangedNormalized;  // 0 to 1 over the range

  void Setup();  // off it goes
  void Move(float deltaX);
  void Stop();
  void SetSpeed(float speed) { _speed = speed; }
  void SetXRange(const engine::Vector2& range) { _xRange = range; }
  void CustomFixedUpdate();

  float GetSpeed() const { return _speed; }
  const engine::Vector2& GetXRange() const { return _xRange; }
  float GetPositionZ() const;
  float GetPositionX() const;
  float GetPositionXNormalized() const { return engine::InverseLerp(_xRange.x, _xRange.y, GetPositionX()); }

  void OnPhysicsStep() override;

 private:
  void MoveBy(const engine::Vector3& way);

  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<engine::Transform> _transform;
  float _speed = 5;       // units per second
  float _moveFactor = 1;  // units sideways per unit of input
  engine::Vector2 _xRange{-2, 2};
  bool _canMove = false;
  bool _selfCallFixedUpdate = true;  // off: its owner calls CustomFixedUpdate
  COMPONENT(GenericStraightRunnerMovementController, engine::Component)
};

// Puts objects on random lanes ahead of a runner who is past the finish line, and removes those left behind. The
// stretch begins anew each time this is enabled.
class GenericStraightRunnerInfiniteLaneObjectGenerationController : public engine::Component {
 public:
  void OnEnabled() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Transform> _myTransform;      // above the objects
  engine::Ref<engine::Transform> _sourceTransform;  // the runner
  float _forwardOffset = 50;                        // how far ahead of him there are objects
  float _offsetFromFinishLinePositionToFirstObject = 5;
  float _offsetBetweenObjects = 5;
  int _laneCount = 3;
  float _laneSpacing = 2;
  engine::Ref<engine::SceneObject> _objectTemplate;
  float _objectTemplateLength = 5;  // along z
  float _despawnInstancesZOffset = -10;
  float _lastPickupZPosition = 100;  // how far there are objects
  std::vector<engine::Ref<engine::Transform>> _instanceList;
  COMPONENT(GenericStraightRunnerInfiniteLaneObjectGenerationController, engine::Component)
};

// One of several things at the same z of which only one can be chosen.
class GenericStraightRunnerObjectPositionSetController : public engine::Component {
 public:
  SafeEvent<engine::Ref<GenericStraightRunnerObjectPositionSetController>> OnActivate;
  engine::SceneEvent OnDeactivate;

  void Activate() { OnActivate.Invoke(this); }
  void Deactivate() { OnDeactivate.Invoke(); }
  float GetZ() const;

 private:
  engine::Ref<engine::Transform> _transform;
  COMPONENT(GenericStraightRunnerObjectPositionSetController, engine::Component)
};

// Deactivates all others at the same z when one is activated. They must exist before its Setup, and stay at their z.
class GenericStraightRunnerObjectPositionSetMainController : public GameplayBehaviourBase {
 public:
  using PositionSet = engine::Ref<GenericStraightRunnerObjectPositionSetController>;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnActivate(PositionSet positionSet);

 private:
  std::map<float, std::vector<PositionSet>> _dict;
  COMPONENT(GenericStraightRunnerObjectPositionSetMainController, GameplayBehaviourBase)
};

// Shifts a placed level piece away from the track's middle.
class GenericStraightRunnerOffsetEffect : public engine::Component, public IStraightRunnerObjectSetupable {
 public:
  void Setup(float x, int laneIndex, int laneCount) override;

 private:
  engine::Ref<engine::Transform> _transform;
  float _offset = 0.2f;
  COMPONENT(GenericStraightRunnerOffsetEffect, engine::Component)
};
