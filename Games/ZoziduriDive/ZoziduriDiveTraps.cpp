/*
 * Runs the traps of a room. A reaction switches its traps on together, waits and switches them off
 * again; what that means is up to each trap's SetActivated. Traps also get SetActivated(false)
 * when they are created, so whatever it uses must be ready by then. The turret alone works between
 * those calls, taking its target from its trigger and shooting in physics steps.
 */
#include "Games/ZoziduriDive/ZoziduriDiveTraps.h"

#include "Engine/Scene/Scene.h"
#include "Games/ZoziduriDive/ZoziduriDiveEnemies.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

DESCRIBE(ZoziduriDiveActivatableBaseController, OPERATIONS(SetActivated))
DESCRIBE(ZoziduriDiveLaserController, FIELDS(_objectToActivate))
DESCRIBE(ZoziduriDiveMineController, FIELDS(_objectToActivate, OnSetActive, OnSetInactive), OPERATIONS(Explode))

void ZoziduriDiveMineController::SetActivated(bool value) {
  // Once it has exploded, later switching changes neither the object nor the events.
  if (_didExplode) return;
  _objectToActivate->SetActive(value);
  (value ? OnSetActive : OnSetInactive).Invoke();
}

DESCRIBE(ZoziduriDiveTrapdoorController, FIELDS(_floorCollider, _floorTrigger, _rotationTransform,
                                                _targetLocalRotationEuler, _rotationTime, _rotationCurve))

void ZoziduriDiveTrapdoorController::OnCreated() {
  // This must come before the base call, which runs SetActivated(false) and so already needs the
  // shut rotation.
  _initialRotation = _rotationTransform->GetLocalRotation();
  Super::OnCreated();
}

void ZoziduriDiveTrapdoorController::SetActivated(bool value) {
  _floorCollider->SetEnabled(!value);
  _floorTrigger->SetEnabled(value);
  const Quaternion open = Quaternion::Euler(_targetLocalRotationEuler);
  StartRoutine(value ? SwingCRT(_initialRotation, open) : SwingCRT(open, _initialRotation));
}

// Both rotations are taken by value, because the routine goes on after SetActivated and its locals
// are gone.
Routine ZoziduriDiveTrapdoorController::SwingCRT(Quaternion from, Quaternion to) {
  co_await Glide(_rotationTime, [&](float t) {
    // The last step sets the goal itself, so the door ends exactly there even if the curve does
    // not end at 1.
    _rotationTransform->SetLocalRotation(t < 1 ? Slerp(from, to, _rotationCurve.Evaluate(t)) : to);
  });
}

DESCRIBE(ZoziduriDiveTurretController,
         FIELDS(_rotationTransform, _firingPointTransform, _trigger, _delayBetweenFiring, _layerMask, OnFire))

void ZoziduriDiveTurretController::SetActivated(bool value) {
  _trigger->SetEnabled(value);
  if (!value) _targetTransform = nullptr;
}

void ZoziduriDiveTurretController::OnTriggerEnter(Collider& other) {
  const auto entity = other.FindInParents<MonsterArenaDamageableEntityController>();
  if (!entity || !entity->HasHealth()) return;
  if (const auto enemy = entity->Find<ZoziduriDiveCharacterController>())
    _targetTransform = enemy->GetTargetingTransform();
}

void ZoziduriDiveTurretController::OnTriggerExit(Collider& other) {
  const auto enemy = other.FindInParents<ZoziduriDiveCharacterController>();
  // If a newer enemy has become the target, the older one's leaving must not clear it.
  if (enemy && enemy->GetTargetingTransform() == _targetTransform) _targetTransform = nullptr;
}

void ZoziduriDiveTurretController::OnPhysicsStep() {
  if (!_targetTransform) return;
  _rotationTransform->LookAt(_targetTransform->GetPosition());
  _currentDelayBetweenFiring -= Time::Step;
  if (_currentDelayBetweenFiring > 0) return;
  Fire();
  // Adding, instead of setting, keeps the rhythm even: a shot that comes 0.05 late waits 0.2
  // rather than 0.25 for the next.
  _currentDelayBetweenFiring += _delayBetweenFiring;
}

void ZoziduriDiveTurretController::Fire() {
  const Vector3 muzzle = _firingPointTransform->GetPosition();
  const Hit hit = Physics::Raycast({muzzle, _firingPointTransform->GetForward()}, Infinity, _layerMask);
  if (const auto entity = OwnerOf<MonsterArenaDamageableEntityController>(hit)) {
    entity->ApplyHealthOffset(-1);
    if (!entity->HasHealth()) _targetTransform = nullptr;
  }
  OnFire.Invoke(muzzle);
}

DESCRIBE(ZoziduriDiveReactionController, FIELDS(_id, _activeDuration, _activatableList, OnActivate, OnDeactivate),
         OPERATIONS(Activate, SetActivated, CacheData))

void ZoziduriDiveReactionController::Activate() {
  // Pressing again while the traps are on neither restarts nor lengthens their time.
  if (!_isActive) StartRoutine(ActiveCRT());
}

Routine ZoziduriDiveReactionController::ActiveCRT() {
  _isActive = true;
  SetActivated(true);
  co_await Seconds(_activeDuration);
  // Cleared before OnDeactivate is raised, so a listener may activate the reaction again at once.
  _isActive = false;
  SetActivated(false);
}

void ZoziduriDiveReactionController::SetActivated(bool value) {
  for (const auto& trap : _activatableList) trap->SetActivated(value);
  (value ? OnActivate : OnDeactivate).Invoke();
}

void ZoziduriDiveReactionController::CacheData() {
  _activatableList = FindAllInChildren<ZoziduriDiveActivatableBaseController>();
}
