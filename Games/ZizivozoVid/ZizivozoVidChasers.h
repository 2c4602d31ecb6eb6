#pragma once

// What waits beside the road until the player has passed, and then comes after it.

#include "Games/ZizivozoVid/ZizivozoVidMainController.h"
#include "ZidFramework/Components/ContactRelays.h"

// Catches up with the player, stays beside it for a while, and leaves ahead. Its kinds say how.
class ZizivozoVidChaser : public ZizivozoVidPlayerWatcher, public IVisibleChangeDispatchReceiver {
 public:
  void VisibleChanged(bool value) override;
  void OnReset() override;

 protected:
  engine::Vector3 GetPosition() const { return _movingController->GetMyRigidbody()->GetPosition(); }
  bool IsPassedBy(const engine::Vector3& player) const;
  float GetStepTowards(const engine::Vector3& player) const;  // along z, and no further than the player is
  void KeepPace();
  bool HasStayedLongEnough();  // counts this step
  void GoWhenAheadOf(const engine::Vector3& player);

  engine::Ref<engine::Transform> _myTransform;
  engine::Ref<ZizivozoVidMovingEntityController> _movingController;
  engine::Ref<ZizivozoVidHealthEntityController> _healthEntityController;  // it acts only while alive
  float _playerZDistanceFrontBeforeStartApproaching = 5;
  float _approachingSpeed = 10;        // units per second
  float _runningWithPlayerTime = 3;    // seconds
  bool _useOnBecomeInvisible = false;  // it goes when it leaves the view, not by the distance
  float _distanceInFrontOfPlayerToDestroy = 8;

  float _myStartingZ = 0;
  float _currentRunningWithPlayerTime = 0;
  COMPONENT(ZizivozoVidChaser, ZizivozoVidPlayerWatcher)
};

// On foot, and on its own side of the player. After a hit it falls back, comes again, and then leaves at once.
class ZizivozoVidPasserbyController : public ZizivozoVidChaser {
 public:
  enum class StateType { WaitingForPlayer, Approaching, RunningWithPlayer, FallingBack, Leaving };

  engine::SceneEvent OnLeave;

  StateType GetCurrentState() const { return _currentState; }
  void Leave();

  void OnCreated() override;

 private:
  void Step(const engine::Vector3& player) override;
  void Approach(const engine::Vector3& player);
  void OnHealthChanged(float current, float initial);

  float _targetXOffsetFromPlayer = 1;
  float _xSpeed = 2;                   // units per second
  float _approachingAcceleration = 2;  // units per second squared, after falling back
  float _fallingBackSpeed = 4;
  float _fallingBackDuration = 1;  // seconds, in which it can't be hurt
  float _leavingSpeed = 10;

  StateType _currentState = StateType::WaitingForPlayer;
  float _myStartingX = 0;
  float _currentFallingBackTime = 0;
  COMPONENT(ZizivozoVidPasserbyController, ZizivozoVidChaser)
};

// Through the air, above where it waited. It can be picked up.
class ZizivozoVidPasserbyUpController : public ZizivozoVidChaser {
 public:
  enum class StateType { WaitingForPlayer, Approaching, RunningWithPlayer, Leaving, PickedUp };

  StateType GetCurrentState() const { return _currentState; }
  void Leave();
  void PickUp();  // it shrinks into the player

  void OnFirstFrame() override;

 private:
  void Step(const engine::Vector3& player) override;
  void Approach(const engine::Vector3& player);
  engine::Routine PickUpCRT();

  float _targetY = 1;
  float _approachingSpeedY = 2;  // units per second
  float _leavingSpeedY = 2;
  float _leavingSpeedZ = 5;
  float _pickupTime = 0.5f;  // seconds
  engine::Curve _pickupCurve = engine::Curve::EaseInOut();
  engine::Vector3 _pickupLocalPosition{0, 0.5f, 0};  // on the player

  StateType _currentState = StateType::WaitingForPlayer;
  COMPONENT(ZizivozoVidPasserbyUpController, ZizivozoVidChaser)
};

// Is thrown after the player, and never misses unless it is hit first.
class ZizivozoVidThrownObjectController : public ZizivozoVidPlayerWatcher {
 public:
  enum class StateType { WaitingForPlayer, Flying, Done };

  StateType GetCurrentState() const { return _currentState; }

  void OnReset() override;
  void OnCreated() override { _myStartingPosition = _myTransform->GetPosition(); }

 private:
  void Step(const engine::Vector3& player) override;

  engine::Ref<engine::Transform> _myTransform;
  engine::Ref<engine::Rigidbody> _myRigidbody;
  engine::Ref<ZizivozoVidHealthEntityController> _healthEntityController;  // it acts only while alive
  float _zDistanceBehindPlayerToThrow = 6;
  engine::Curve _travelYCurve = engine::Curve::EaseInOut();
  engine::Vector2 _yRange{1, 4};  // its height where the curve is 0, and 1
  float _travelTime = 2;          // seconds

  StateType _currentState = StateType::WaitingForPlayer;
  engine::Vector3 _myStartingPosition;
  float _currentFlyingTime = 0;
  COMPONENT(ZizivozoVidThrownObjectController, ZizivozoVidPlayerWatcher)
};
