#include "Publishing/Channel/LevelMilestones.h"

#include "Engine/Platform/Text.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/Levels.h"

void ReportLevelMilestone() {
  const int level = LevelManager::Instance->GetCurrentLevelIndex() + 1;
  if (level >= 3 && level <= 12 && level % 3 == 0)
    SDKManager::Instance->UmCustomEvent(engine::Join("event_", level / 3));
}
