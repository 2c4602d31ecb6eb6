#pragma once

#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"

namespace engine {
class Rigidbody;
class Rigidbody2D;
}  // namespace engine

// Walks back and forth along its own right axis, facing where it goes, until the game is lost. Enabled again, it keeps
// to its line unless it was turned away from that. While its object is switched off, it stands as it was placed.
class LocalRightPatrolMovementController : public engine::Component {
 public:
  void Stop();  // until it is enabled again
  void SetPosition(const engine::Vector3& position);

  void OnReset() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine CRT();
  engine::Routine WalkCRT(engine::Vector3 heading, float length);
  void OnGameOver(int levelIndex) { Stop(); }

  engine::Ref<engine::Rigidbody> _myRigidbody;  // each way begins where it stands
  engine::Ref<engine::Transform> _transform;
  bool _useTransform = true;  // off: the body is moved and pushes what is in its way
  float _initialX = -2;       // where it stands at first, on the same line as the two ends
  float _minX = -2;
  float _maxX = 2;
  float _speed = 2;  // units per second
  bool _stopOnWin = true;
  float _pauseDelay = 0;             // seconds at each end
  bool _useFixedUpdateWait = false;  // goes on in physics steps
  bool _cacheInitialX = false;       // _initialX is the world's x
  engine::Vector3 _right;
  engine::Quaternion _placed;  // how it stood before its first step along that line
  COMPONENT(LocalRightPatrolMovementController, engine::Component)
};

// Moves a body in the plane. Whoever drives it calls CustomUpdate.
class Movement2DBase : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody2D> RB;
  SafeEvent<> OnBeforeMove;  // these two: around a MoveTo
  SafeEvent<> OnAfterMove;
  engine::Vector3 InitialPosition;

  virtual void SetLimits(const engine::Vector2& horizontal, const engine::Vector2& vertical) {}
  virtual void CustomUpdate(float deltaTime) = 0;
  virtual void MoveTo(const engine::Vector3& position);  // at once

  void OnReset() override;
  void OnCreated() override;
  COMPONENT(Movement2DBase, engine::Component)
};

// Along one axis; past the upper limit it comes in again at the lower one.
class Movement2DAxisStraightWrap : public Movement2DBase {
 public:
  engine::Vector2 Limits{-8, 8};  // lower and upper, along the axis
  engine::Vector2 MovementAxis{1, 0};
  float Speed = 2;  // units per second

  void SetLimits(const engine::Vector2& horizontal, const engine::Vector2& vertical) override { Limits = horizontal; }
  void CustomUpdate(float deltaTime) override;
  COMPONENT(Movement2DAxisStraightWrap, Movement2DBase)
};
