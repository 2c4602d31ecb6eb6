#pragma once

#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Label;
class Slider;
class Sprite;
}  // namespace engine

class ExperienceLevelDataManagerSOBase : public engine::DataAsset {
 public:
  // What must be gathered within a level to get to the next one; above 0.
  virtual int GetExperienceRequiredToReachLevel(int levelIndex) = 0;
  ASSET(ExperienceLevelDataManagerSOBase, engine::DataAsset)
};

class ExperienceLevelDataManagerSOList : public ExperienceLevelDataManagerSOBase {
 public:
  std::vector<int> ExperienceLevelThresholdsList;  // all further levels are like the last one

  int GetExperienceRequiredToReachLevel(int levelIndex) override;
  ASSET(ExperienceLevelDataManagerSOList, ExperienceLevelDataManagerSOBase)
};

// The player's level, which grows with experience. Every point of it is stored at once.
class ExperienceLevelController : public engine::Component {
 public:
  inline static Singleton<ExperienceLevelController> Instance;
  static constexpr const char* PPKEY_EXPERIENCE = "ExperienceLevel_Experience";
  static constexpr const char* PPKEY_LEVEL = "ExperienceLevel_Level";

  int CurrentLevelIndex = 0;
  int CurrentExperience = 0;  // within the level
  engine::Ref<ExperienceLevelDataManagerSOBase> DataManager;
  SafeEvent<int, float> OnCurrentLevelChanged;  // new level, and how much of it is done
  SafeEvent<float> OnCurrentExperienceChanged;  // how much of the level is done, 0 to 1

  int GetCurrentLevelExperienceStart() const;
  int GetCurrentLevelExperienceEnd() const;
  float GetCurrentExperienceFactor() const;
  void AddExperience(int experience);

  void SaveData();
  void LoadData();
  void ResetSavedData();

  void OnCreated() override { LoadData(); }

 private:
  bool _isLoaded = false;
  COMPONENT(ExperienceLevelController, engine::Component)
};

class ExperienceLevelView : public engine::Component {
 public:
  engine::Ref<ExperienceLevelController> Controller;
  engine::Ref<engine::Label> TextCurrentLevel;
  engine::Ref<engine::Label> TextNextLevel;
  engine::Ref<engine::Slider> Slider;  // 0 to 1

  void OnFirstFrame() override;

 private:
  void OnLevelChanged(int levelIndex, float factor);
  void OnExperienceChanged(float factor);
  COMPONENT(ExperienceLevelView, engine::Component)
};

// ------------------------------------------------------------------------------------------ what comes with the levels

class LevelUnlockContentDataSO : public engine::DataAsset {
 public:
  std::string ID;
  int LevelRequirement = 0;  // the level from which on the player has it
  ASSET(LevelUnlockContentDataSO, engine::DataAsset)
};

class LevelUnlockContentDataSOTemplate : public LevelUnlockContentDataSO {
 public:
  engine::Ref<engine::Sprite> Icon;
  engine::Ref<engine::SceneObject> Template;
  ASSET(LevelUnlockContentDataSOTemplate, LevelUnlockContentDataSO)
};

class LevelUnlockContentDataManager : public engine::DataAsset {
 public:
  std::vector<engine::Ref<LevelUnlockContentDataSO>> DataList;

  engine::Ref<LevelUnlockContentDataSO> GetDataByID(const std::string& id) const;  // none if there is none
  ASSET(LevelUnlockContentDataManager, engine::DataAsset)
};

// Tells whoever unlocks things of the player's level: at first and whenever it changes.
class LevelUnlockContentController : public engine::Component {
 public:
  engine::Ref<::ExperienceLevelController> ExperienceLevelController;
  engine::Ref<LevelUnlockContentDataManager> Data;
  SafeEvent<int> OnExperienceLevelChanged;

  void OnFirstFrame() override;

 private:
  void OnLevelChanged(int levelIndex, float factor) { OnExperienceLevelChanged.Invoke(levelIndex); }
  COMPONENT(LevelUnlockContentController, engine::Component)
};
