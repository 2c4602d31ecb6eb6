/*
 * Calls CustomUpdate at intervals while there is a target, and disables itself when there is none.
 */
#include "ZidFramework/Components/PeriodicTargetController.h"

#include "Engine/Scene/Time.h"
#include "Engine/Scene/Transform.h"

using namespace engine;

DESCRIBE(PeriodicTargetController, FIELDS(MyTransform, TargetTransform, UpdateDelay),
         OPERATIONS(SetTargetTransform, CustomUpdate))

void PeriodicTargetController::SetTargetTransform(const Ref<Transform>& t) {
  TargetTransform = t;
  SetEnabled(static_cast<bool>(t));
  if (!t) return;
  _currentDelay = 0;
  CustomUpdate();
}

void PeriodicTargetController::OnFirstFrame() {
  if (!TargetTransform) SetEnabled(false);
}
void PeriodicTargetController::OnFrame() {
  if (!TargetTransform) {  // destroyed where it was
    SetEnabled(false);
    return;
  }
  _currentDelay += Time::Step;
  if (_currentDelay < UpdateDelay) return;
  // Keeps the remainder: with a delay of 0.1 and frames of 0.04, the third frame updates and
  // carries 0.02 over. A long frame still brings one update.
  _currentDelay -= UpdateDelay;
  CustomUpdate();
}
