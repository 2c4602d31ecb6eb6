#pragma once

#include "Engine/Interface/Widgets.h"
#include "Engine/Scene/Scene.h"

// The officer's rank: finished days earn badges, and badges unlock buttons.
class DiDurUpgradeManager : public engine::Component {
 public:
  struct UpgradeLevelInfo {
    engine::Ref<engine::Sprite> Badge;
    std::vector<engine::Ref<engine::Button>> UnlocksButtons;
    RECORD(UpgradeLevelInfo)
  };
  struct SaveData {
    int CurrentLevel = 0;
    int DaysRemainingTillNextLevel = 0;
    RECORD(SaveData)
  };
  static constexpr const char* PREFS_KEY = "FP_COP_UPGRADE_LEVEL";

  engine::Ref<engine::Image> BadgeImage;
  std::vector<UpgradeLevelInfo> UpgradeLevels;  // rank 1 first
  int DaysRequiredPerBadge = 2;

  int CurrentLevel = 1;  // the rank; it counts on beyond the last badge
  int DaysRequiredTillNextLevel = 0;
  int DaysRemainingTillNextLevel = 0;

  engine::Ref<engine::Sprite> GetCurrentLevelBadge() const;
  engine::Ref<engine::Sprite> GetNextLevelBadge() const;  // none after the last

  void ReportDayDone();
  bool DoUnlockNextLevelIfAvailable();
  void Load();
  void Save();
  void Clear();
  void RefreshLevel();

  void OnCreated() override { Load(); }
  void OnDestroyed() override { Save(); }
  COMPONENT(DiDurUpgradeManager, engine::Component)
};
