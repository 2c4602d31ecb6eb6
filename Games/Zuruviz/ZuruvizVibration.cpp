/*
 * Casts a sphere from the finger's screen position into the scene and picks a buzz by the tags it
 * meets. A routine then repeats that buzz until another kind replaces it or modelling stops.
 */
#include "Games/Zuruviz/ZuruvizVibration.h"

#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Meta/Vibration.h"

using namespace engine;

DESCRIBE(ZuruvizVibrationController, FIELDS(_mainController, _weakerHapticType, _weakerDelay, _strongerHapticType,
                                            _strongerDelay, _castLayerMask, _castRadius, _tagInner, _tagOuter))

void ZuruvizVibrationController::OnCreated() {
  _mainController->OnStartModelling.AddListener({this, &Self::CheckAndVibrate});
  _mainController->OnKeepModelling.AddListener({this, &Self::CheckAndVibrate});
  _mainController->OnStopModelling.AddListener({this, &Self::StopVibration});
}

void ZuruvizVibrationController::CheckAndVibrate(Vector3 screenSpacePos) {
  bool isInner = false, isOuter = false;
  const Ray ray = CameraManager::Instance->Camera->ScreenToRay(Vector2(screenSpacePos));
  for (const Hit& hit : Physics::SphereCastAll(ray, _castRadius, Infinity, _castLayerMask, Triggers::Include)) {
    isInner |= hit.Collider->GetObject().Tag == _tagInner;
    isOuter |= hit.Collider->GetObject().Tag == _tagOuter;
  }
  // Inner wins when the sphere touches both zones.
  const HapticKind kind = isInner ? _weakerHapticType : isOuter ? _strongerHapticType : HapticKind::None;
  // Keeps the running routine when the kind is unchanged, as restarting it on every move would
  // buzz without the delay. Finding neither tag also leaves the present buzz going.
  if (kind == HapticKind::None || kind == _currentHapticType) return;
  // Must come before Vibrate(), because it ends all routines and clears the kind that Vibrate()
  // sets.
  StopVibration();
  Vibrate(kind, kind == _strongerHapticType ? _strongerDelay : _weakerDelay);
}

void ZuruvizVibrationController::Vibrate(HapticKind mode, float delay) {
  _currentDelay = delay;
  _currentHapticType = mode;
  StartRoutine(BuzzCRT());
}

Routine ZuruvizVibrationController::BuzzCRT() {
  // Has no exit of its own; StopAllRoutines() ends it.
  for (;;) {
    VibrationManager::Instance->Vibrate(_currentHapticType);
    co_await Seconds(_currentDelay);
  }
}

void ZuruvizVibrationController::StopVibration() {
  StopAllRoutines();
  _currentHapticType = HapticKind::None;
}
