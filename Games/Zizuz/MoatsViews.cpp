/*
 * Shows the castle's health as a bar that changes colour at a critical share, and keeps billboards
 * turned the way the camera looks.
 */
#include "Games/Zizuz/MoatsViews.h"

#include "Games/Zizuz/MoatsGameManager.h"
#include "ZidFramework/Core/CameraManager.h"

using namespace engine;

DESCRIBE(MoatsUIManager,
         FIELDS(_castleHealth, _castleDelta, _castleCanvasTransform, _healthImage, _percentageForCritical,
                _healthbarDefaultColor, _healthbarCriticalColor),
         OPERATIONS(HealthChanged))
DESCRIBE(MoatsBillboard)

void MoatsUIManager::HealthChanged(float currentHealth) {
  const float share = currentHealth / MoatsGameManager::kFullHealth;
  _castleHealth->SetValue(share);
  // A share exactly at the threshold keeps the colour it had.
  if (share < _percentageForCritical) _healthImage->Color = _healthbarCriticalColor;
  if (share > _percentageForCritical) _healthImage->Color = _healthbarDefaultColor;
}

void MoatsBillboard::OnLateFrame() {
  // Uses the camera's direction, not its position, so all billboards stay parallel.
  GetTransform().LookAt(GetTransform().GetPosition() + CameraManager::Instance->CameraTransform->GetForward());
}
