/*
 * Turns drags into the pose of bat and body, touches into damage, and settles the struggle over a
 * grabbed bat. A catcher locks the bat; from then on Rotate adds to the unlock factor while
 * OnFrame counts the seconds, and the first to reach its limit frees the bat or has it taken. The
 * catcher learns the outcome from OnUnlocked and OnTaken. Being taken is final, as nothing here
 * clears that flag.
 */
#include "Games/ZizivozoVid/ZizivozoVidBat.h"

#include <algorithm>

#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(ZizivozoVidBatController,
         FIELDS(_rootTransform, _rotateBatTransforms, _transformX, _transformY, _transformYExtraXRotation, _extraXCurve,
                _extraXRange, _leftShoulderRootXRotation, _rightShoulderRootXRotation, _spine1TransformYRotation,
                _spine2TransformYRotation, _collider, _angleX, _angleLimitX, _velocityX, _angleY, _angleLimitY,
                _velocityY, _healthChangeOnHit, _oneShotCurrentTime, _maxOneShotTime, _maximumLockedTime,
                _targetUnlockFactor, _deltaScaleUnlockFactor, OnLocked, OnUnlocked, OnTaken, OnUnlockFactorChanged),
         OPERATIONS(SetLocked, Take, Separate, SetHealthChange, ChangeOneShotTime))

void ZizivozoVidBatController::Rotate(const Vector3& delta) {
  if (_isTaken) return;
  if (_isLocked) return Shake(Vector2(delta).Length());
  // The excess is dropped: at 85 degrees a step of 10 stops at the limit of 90, and a drag back
  // takes effect at once.
  _angleX = Clamp(_angleX + _velocityX * delta.x, _angleLimitX.x, _angleLimitX.y);
  _angleY = Clamp(_angleY + _velocityY * delta.y, _angleLimitY.x, _angleLimitY.y);
  Pose();
}

void ZizivozoVidBatController::Pose() {
  const auto turn = [](const Ref<Transform>& part, float down, float right) {
    if (part) part->SetLocalRotation(Quaternion::Euler(down, right, 0));
  };
  turn(_spine1TransformYRotation, 0, _angleX / 2);
  turn(_spine2TransformYRotation, 0, _angleX / 2);
  // Maps the y angle to 0 to 1 over its limits. With the defaults, -45 lies halfway between -120
  // and 30, and the even curve then gives an extra turn of 0 degrees.
  const float extra = _extraXCurve.Evaluate(InverseLerp(_angleLimitY.x, _angleLimitY.y, _angleY));
  turn(_transformYExtraXRotation, Lerp(_extraXRange.x, _extraXRange.y, extra), 0);
  // The spine and the extra turn follow the drag even when the bat and the shoulders are left to
  // the animation.
  if (!_rotateBatTransforms) return;
  turn(_transformX, 0, _angleX);
  turn(_transformY, _angleY, 0);
  turn(_leftShoulderRootXRotation, _angleY, 0);
  turn(_rightShoulderRootXRotation, _angleY, 0);
}

void ZizivozoVidBatController::OnTriggerEnter(Collider& other) {
  const Ref<Collider> collider = &other;
  // The list is emptied each physics step, so a collider is hurt once per step, however often it
  // is reported.
  if (_isLocked || _isTaken || std::ranges::count(_colliders, collider) > 0) return;
  _colliders.push_back(collider);
  if (const auto health = OwnerOf<ZizivozoVidHealthEntityController>(other))
    health->ChangeHealth(_oneShotCurrentTime > 0 ? -health->GetCurrentHealth() : _healthChangeOnHit);
}

void ZizivozoVidBatController::ChangeOneShotTime(float seconds) {
  // With a maximum of 2, adding 5 seconds to 0.5 gives 2, and the countdown stops at 0.
  const float old = std::exchange(_oneShotCurrentTime, Clamp(_oneShotCurrentTime + seconds, 0, _maxOneShotTime));
  OnOneShotTimeChanged.Invoke(old, _oneShotCurrentTime, _maxOneShotTime);
}

void ZizivozoVidBatController::OnFrame() {
  // This time runs down even while the bat is locked or taken.
  if (_oneShotCurrentTime > 0) ChangeOneShotTime(-Time::Step);
  if (!_isLocked || _isTaken) return;
  _currentLockedTime += Time::Step;
  if (_currentLockedTime >= _maximumLockedTime) Take();
}

void ZizivozoVidBatController::SetLocked(bool value) {
  if (_isTaken) return;
  _isLocked = value;
  // Both counters start over, so shaking from an earlier grab does not help in the next one.
  _currentLockedTime = 0;
  _currentUnlockFactor = 0;
  (value ? OnLocked : OnUnlocked).Invoke();
  OnUnlockFactorChanged.Invoke(0);
}

// Only the length of the drag counts, not its direction. With a target and scale of 1, two drags
// of 0.6 give 0.6 and then 1, which frees the bat. The full factor is reported before SetLocked
// sets it back to 0.
void ZizivozoVidBatController::Shake(float way) {
  _currentUnlockFactor = std::min(_currentUnlockFactor + way * _deltaScaleUnlockFactor, _targetUnlockFactor);
  OnUnlockFactorChanged.Invoke(GetCurrentUnlockFactor());
  if (_currentUnlockFactor >= _targetUnlockFactor) SetLocked(false);
}

void ZizivozoVidBatController::Take() {
  _isTaken = true;
  OnTaken.Invoke();
}

void ZizivozoVidBatController::Separate() {
  if (_isTaken) return;
  ThrowOff(_rootTransform);
  // A trigger passes through things; as a solid collider the bat can come to rest on the ground.
  _collider->IsTrigger = false;
}

void ZizivozoVidBatController::OnDestroyed() {
  // The bat may hang on a catcher or lie loose by now, so it would not go with the player's
  // object. It may also be gone already.
  if (_rootTransform) Destroy(&_rootTransform->GetObject());
}

// ------------------------------------------------------------------------------------------------------------ catchers

DESCRIBE(ZizivozoVidCatcherController, FIELDS(_myTransform, _healthEntityController), OPERATIONS(Unlock))

void ZizivozoVidCatcherController::OnReset() {
  FillOwn(*this, _myTransform);
  FillOwn(*this, _healthEntityController);
}

void ZizivozoVidCatcherController::OnTriggerEnter(Collider& other) {
  if (_didCatch) return;
  _batController = OwnerOf<ZizivozoVidBatController>(other);
  if (!_batController) return;
  // Never cleared again, so a catcher gets one grab, even if the bat is shaken free.
  _didCatch = _didILockTheBat = true;
  _batController->SetLocked(true);
  _batController->OnUnlocked.AddListener({this, &Self::OnBatUnlocked});
  _batController->OnTaken.AddListener({this, &Self::OnBatTaken});
}

void ZizivozoVidCatcherController::Unlock() {
  _didCatch = true;
  // SetLocked raises OnUnlocked, so OnBatUnlocked does the rest of the work, just as when the bat
  // is shaken free.
  if (_batController && _didILockTheBat) _batController->SetLocked(false);
}

void ZizivozoVidCatcherController::OnBatTaken() {
  if (const Ref<Transform> bat = _batController->GetRootTransform()) bat->SetParent(_myTransform);
}

void ZizivozoVidCatcherController::OnBatUnlocked() {
  // Without this, a later Unlock could free a bat that another catcher holds.
  _didILockTheBat = false;
  LeaveBatEvents();
  _healthEntityController->SetCanChangeHealth(true);
}

void ZizivozoVidCatcherController::OnDestroyed() {
  if (_batController) LeaveBatEvents();
}

void ZizivozoVidCatcherController::LeaveBatEvents() {
  _batController->OnUnlocked.RemoveListener({this, &Self::OnBatUnlocked});
  _batController->OnTaken.RemoveListener({this, &Self::OnBatTaken});
}

// ------------------------------------------------------------------------------------------------------------- pickups

DESCRIBE(ZizivozoVidHealthChangePickupController,
         FIELDS(_healthChange, _triggerColliderShouldHaveTag, _tag, _canDestroy))

void ZizivozoVidHealthChangePickupController::OnTriggerEnter(Collider& other) {
  if (_isTriggered || (_triggerColliderShouldHaveTag && other.GetObject().Tag != _tag)) return;
  const auto bat = OwnerOf<ZizivozoVidBatController>(other);
  if (!bat) return;
  // Set before the effect, because a pickup that is not destroyed stays in place and can be
  // touched again.
  _isTriggered = true;
  bat->Find<ZizivozoVidHealthEntityController>()->ChangeHealth(_healthChange);
  if (_canDestroy) Destroy(&GetObject());
}

DESCRIBE(ZizivozoVidOneShotTimePickupController, FIELDS(_oneShotTime, _canDestroy))

void ZizivozoVidOneShotTimePickupController::OnTriggerEnter(Collider& other) {
  const auto bat = OwnerOf<ZizivozoVidBatController>(other);
  if (_isTriggered || !bat) return;
  // Marked only once a bat is found, so other colliders do not use the pickup up.
  _isTriggered = true;
  bat->ChangeOneShotTime(_oneShotTime);
  if (_canDestroy) Destroy(&GetObject());
}
