/*
 * A light enters the controller's registry when it is enabled, provided there is a controller, and
 * leaves it again when it is disabled.
 */
#include "ZidFramework/Effects/LightID.h"

#include "Engine/Rendering/Light.h"
#include "ZidFramework/Components/ComponentHelpers.h"

DESCRIBE(LightID, FIELDS(_id, _light))

void LightID::OnEnabled() {
  if (LightIDController::Instance) LightIDController::Instance->Register(*this);
}
void LightID::OnDisabled() {
  if (const auto controller = LightIDController::Instance.GetStored()) controller->Unregister(*this);
}
void LightID::OnReset() { FillOwn(*this, _light); }

DESCRIBE(LightIDController)
