#pragma once

// The bat, who grabs it, and what it picks up.

#include <string>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Collider.h"
#include "Games/ZizivozoVid/ZizivozoVidEntities.h"

// On the player's body: swings the bat and hurts what it touches. A bat that is grabbed must be shaken free in time, or
// it is gone for good.
class ZizivozoVidBatController : public engine::Component {
 public:
  SafeEvent<float, float, float> OnOneShotTimeChanged;  // old, new, maximum
  engine::SceneEvent OnLocked;
  engine::SceneEvent OnUnlocked;
  engine::SceneEvent OnTaken;
  SceneEventFloat OnUnlockFactorChanged;  // 0 to 1

  const engine::Ref<engine::Transform>& GetRootTransform() const { return _rootTransform; }
  float GetOneShotCurrentTime() const { return _oneShotCurrentTime; }
  float GetCurrentUnlockFactor() const { return engine::InverseLerp(0, _targetUnlockFactor, _currentUnlockFactor); }
  bool IsLocked() const { return _isLocked; }
  bool IsTaken() const { return _isTaken; }

  void Rotate(const engine::Vector3& delta);  // in heights of the screen; a locked bat is shaken instead
  void SetLocked(bool value);
  void Take();
  void Separate();  // it falls to the ground
  void SetHealthChange(float change) { _healthChangeOnHit = change; }
  void ChangeOneShotTime(float seconds);

  void OnFrame() override;
  void OnPhysicsStep() override { _colliders.clear(); }
  void OnTriggerEnter(engine::Collider& other) override;
  void OnDestroyed() override;

 private:
  void Shake(float way);
  void Pose();

  engine::Ref<engine::Transform> _rootTransform;  // the bat itself, which can leave the player
  bool _rotateBatTransforms = false;              // off: it only goes where the figure's bones take it
  // The rig; any of these may be none.
  engine::Ref<engine::Transform> _transformX;  // turned left and right
  engine::Ref<engine::Transform> _transformY;  // up and down
  engine::Ref<engine::Transform> _transformYExtraXRotation;
  engine::Curve _extraXCurve = engine::Curve::EaseInOut();  // over the limits of the y angle
  engine::Vector2 _extraXRange{-45, 45};                    // degrees
  engine::Ref<engine::Transform> _leftShoulderRootXRotation;
  engine::Ref<engine::Transform> _rightShoulderRootXRotation;
  engine::Ref<engine::Transform> _spine1TransformYRotation;  // each turns half as far as the bat
  engine::Ref<engine::Transform> _spine2TransformYRotation;
  engine::Ref<engine::Collider> _collider;  // the bat's trigger

  float _angleX = 0;  // degrees to the right
  engine::Vector2 _angleLimitX{-90, 90};
  float _velocityX = 1;  // degrees for a drag as long as the screen is high
  float _angleY = 0;     // degrees down
  engine::Vector2 _angleLimitY{-120, 30};
  float _velocityY = 1;

  float _healthChangeOnHit = -1;
  float _oneShotCurrentTime = 0;  // seconds in which each hit knocks out
  float _maxOneShotTime = 2;
  float _currentLockedTime = 0;
  float _maximumLockedTime = 2;  // seconds until it is taken
  float _currentUnlockFactor = 0;
  float _targetUnlockFactor = 1;      // the shaking that frees it
  float _deltaScaleUnlockFactor = 1;  // of that, for a drag as long as the screen is high
  bool _isLocked = false;
  bool _isTaken = false;
  std::vector<engine::Ref<engine::Collider>> _colliders;  // hit in this physics step
  COMPONENT(ZizivozoVidBatController, engine::Component)
};

// Grabs the bat, once, and carries it off unless it is shaken free. Then the catcher can be hurt.
class ZizivozoVidCatcherController : public engine::Component {
 public:
  void Unlock();  // lets go, and catches no more

  void OnReset() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnDestroyed() override;

 private:
  void OnBatTaken();
  void OnBatUnlocked();
  void LeaveBatEvents();

  engine::Ref<engine::Transform> _myTransform;  // what a taken bat hangs on
  engine::Ref<ZizivozoVidHealthEntityController> _healthEntityController;
  bool _didCatch = false;
  engine::Ref<ZizivozoVidBatController> _batController;
  bool _didILockTheBat = false;
  COMPONENT(ZizivozoVidCatcherController, engine::Component)
};

// Changes the health of whoever carries a bat, once.
class ZizivozoVidHealthChangePickupController : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  float _healthChange = 1;
  bool _triggerColliderShouldHaveTag = false;
  std::string _tag = "Player";
  bool _canDestroy = false;  // it goes when taken
  bool _isTriggered = false;
  COMPONENT(ZizivozoVidHealthChangePickupController, engine::Component)
};

// Lets a bat knock out with one hit for a while, once.
class ZizivozoVidOneShotTimePickupController : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  float _oneShotTime = 5;    // seconds, as far as the bat holds them
  bool _canDestroy = false;  // it goes when taken
  bool _isTriggered = false;
  COMPONENT(ZizivozoVidOneShotTimePickupController, engine::Component)
};
