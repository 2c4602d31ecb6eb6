/*
 * Sends a won level's milestone through SDKManager; call it before the index moves on: index 5 is
 * level 6, "event_2".
 */
#include "Publishing/Channel/LevelMilestones.h"

#include "Engine/Platform/Text.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

void ReportLevelMilestone() {
  const int level = LevelManager::Instance->GetCurrentLevelIndex() + 1;
  if (level >= 3 && level <= 12 && level % 3 == 0) SDKManager::Instance->UmCustomEvent(Join("event_", level / 3));
}
