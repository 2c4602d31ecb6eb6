/*
 * Counts finished days down to the next rank, and shows the rank as a badge and as usable buttons.
 * Load restores the stored state at creation; each reported day then lowers the count, may raise
 * the rank, and is stored at once. Ranks count from 1 but UpgradeLevels from 0, so lookups shift
 * by one.
 */
#include "Games/DiDur/DiDurUpgradeManager.h"

#include "Engine/Content/Json.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/StoredValues.h"

using namespace engine;

DESCRIBE(DiDurUpgradeManager, FIELDS(BadgeImage, UpgradeLevels, DaysRequiredPerBadge),
         OPERATIONS(ReportDayDone, Load, Save, Clear, RefreshLevel))

Ref<Sprite> DiDurUpgradeManager::GetCurrentLevelBadge() const {
  if (UpgradeLevels.empty()) return nullptr;
  // Past the last badge the rank keeps that badge: with three levels, rank 5 gives index 2. The
  // list must not be empty here, as std::clamp needs an upper bound no lower than 1.
  return UpgradeLevels[std::clamp(CurrentLevel, 1, static_cast<int>(UpgradeLevels.size())) - 1].Badge;
}

Ref<Sprite> DiDurUpgradeManager::GetNextLevelBadge() const {
  if (CurrentLevel >= std::ssize(UpgradeLevels)) return nullptr;
  // The rank itself is the index of the following level: at rank 1, index 1 holds the badge of
  // rank 2.
  return UpgradeLevels[CurrentLevel].Badge;
}

void DiDurUpgradeManager::ReportDayDone() {
  --DaysRemainingTillNextLevel;
  DoUnlockNextLevelIfAvailable();
  Save();  // a program that is killed never gets to OnDestroyed
}

bool DiDurUpgradeManager::DoUnlockNextLevelIfAvailable() {
  // With two days per badge, the first report leaves 1 and returns here; the second leaves 0,
  // raises the rank by one and refills the count.
  if (DaysRemainingTillNextLevel > 0) return false;
  ++CurrentLevel;
  DaysRequiredTillNextLevel = DaysRemainingTillNextLevel = DaysRequiredPerBadge;
  RefreshLevel();
  return true;
}

void DiDurUpgradeManager::Load() {
  // A first rank with a full count of days, used when nothing is stored and also when the stored
  // text can't be read.
  SaveData data{1, DaysRequiredPerBadge};
  if (StoredSettings::Has(PREFS_KEY)) {
    const std::optional<SaveData> stored = FromJson<SaveData>(StoredSettings::GetText(PREFS_KEY, ""));
    if (!stored) LogWarning("The stored rank can't be read; it begins anew");
    data = stored.value_or(data);
  }
  CurrentLevel = std::max(data.CurrentLevel, 1);
  DaysRequiredTillNextLevel = DaysRequiredPerBadge;
  DaysRemainingTillNextLevel = data.DaysRemainingTillNextLevel;
  RefreshLevel();
}

void DiDurUpgradeManager::Save() { Store(PREFS_KEY, ToJson(SaveData{CurrentLevel, DaysRemainingTillNextLevel})); }

void DiDurUpgradeManager::Clear() {
  StoredSettings::Delete(PREFS_KEY);
  StoredSettings::Flush();
}

void DiDurUpgradeManager::RefreshLevel() {
  if (UpgradeLevels.empty()) return LogError("There are no ranks in UpgradeLevels");
  BadgeImage->Sprite = GetCurrentLevelBadge();
  // Buttons are switched both ways, so a lower rank locks them again. A button listed under two
  // ranks follows the higher one, which is written last.
  for (int rank = 1; rank <= std::ssize(UpgradeLevels); ++rank)
    for (const Ref<Button>& button : UpgradeLevels[rank - 1].UnlocksButtons)
      button->Interactable = rank <= CurrentLevel;
}

DESCRIBE(DiDurUpgradeManager::UpgradeLevelInfo, FIELDS(Badge, UnlocksButtons))
DESCRIBE(DiDurUpgradeManager::SaveData, FIELDS(CurrentLevel, DaysRemainingTillNextLevel))
