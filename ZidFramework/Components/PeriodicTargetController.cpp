#include "ZidFramework/Components/PeriodicTargetController.h"

#include "Engine/Scene/Time.h"
#include "Engine/Scene/Transform.h"

void PeriodicTargetController::SetTargetTransform(const engine::Ref<engine::Transform>& t) {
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
  _currentDelay += engine::Time::Step;
  if (_currentDelay < UpdateDelay) return;
  _currentDelay -= UpdateDelay;
  CustomUpdate();
}

DESCRIBE(PeriodicTargetController, FIELDS(MyTransform, TargetTransform, UpdateDelay),
         OPERATIONS(SetTargetTransform, CustomUpdate))
