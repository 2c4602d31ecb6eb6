#pragma once

#include "Engine/Physics/Physics.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Play/Motions.h"

// A trap. It begins switched off.
class ZoziduriDiveActivatableBaseController : public engine::Component {
 public:
  virtual void SetActivated(bool value) = 0;
  void OnCreated() override { SetActivated(false); }
  COMPONENT(ZoziduriDiveActivatableBaseController, engine::Component)
};

// Shows a beam.
class ZoziduriDiveLaserController : public ZoziduriDiveActivatableBaseController {
 public:
  void SetActivated(bool value) override { _objectToActivate->SetActive(value); }

 private:
  engine::Ref<engine::SceneObject> _objectToActivate;
  COMPONENT(ZoziduriDiveLaserController, ZoziduriDiveActivatableBaseController)
};

// Can be armed again and again, until it has gone off.
class ZoziduriDiveMineController : public ZoziduriDiveActivatableBaseController {
 public:
  engine::SceneEvent OnSetActive;
  engine::SceneEvent OnSetInactive;

  void SetActivated(bool value) override;
  void Explode() { _didExplode = true; }

 private:
  engine::Ref<engine::SceneObject> _objectToActivate;
  bool _didExplode = false;
  COMPONENT(ZoziduriDiveMineController, ZoziduriDiveActivatableBaseController)
};

// A piece of floor that swings away.
class ZoziduriDiveTrapdoorController : public ZoziduriDiveActivatableBaseController {
 public:
  void SetActivated(bool value) override;
  void OnCreated() override;

 private:
  engine::Routine SwingCRT(engine::Quaternion from, engine::Quaternion to);

  engine::Ref<engine::Collider> _floorCollider;  // while it is shut
  engine::Ref<engine::Collider> _floorTrigger;   // while it is open
  engine::Ref<engine::Transform> _rotationTransform;
  engine::Vector3 _targetLocalRotationEuler{90, 0, 0};  // degrees
  float _rotationTime = 0.25f;                          // seconds
  engine::Curve _rotationCurve = engine::Curve::EaseInOut();
  engine::Quaternion _initialRotation;
  COMPONENT(ZoziduriDiveTrapdoorController, ZoziduriDiveActivatableBaseController)
};

// Shoots at the last enemy who came into its range.
class ZoziduriDiveTurretController : public ZoziduriDiveActivatableBaseController {
 public:
  SceneEventVector3 OnFire;  // with the muzzle's place

  void SetActivated(bool value) override;

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnPhysicsStep() override;

 private:
  void Fire();

  engine::Ref<engine::Transform> _rotationTransform;
  engine::Ref<engine::Transform> _firingPointTransform;
  engine::Ref<engine::Collider> _trigger;
  float _delayBetweenFiring = 0.25f;  // seconds
  engine::LayerMask _layerMask = engine::LayerMask::All();
  engine::Ref<engine::Transform> _targetTransform;
  float _currentDelayBetweenFiring = 0;
  COMPONENT(ZoziduriDiveTurretController, ZoziduriDiveActivatableBaseController)
};

// The traps of a room that one button springs, for a while.
class ZoziduriDiveReactionController : public engine::Component {
 public:
  engine::SceneEvent OnActivate;
  engine::SceneEvent OnDeactivate;

  const std::string& GetID() const { return _id; }
  bool IsActive() const { return _isActive; }
  void Activate();
  void SetActivated(bool value);
  void CacheData();

 private:
  engine::Routine ActiveCRT();

  std::string _id;
  float _activeDuration = 3;  // seconds
  std::vector<engine::Ref<ZoziduriDiveActivatableBaseController>> _activatableList;
  bool _isActive = false;
  COMPONENT(ZoziduriDiveReactionController, engine::Component)
};
