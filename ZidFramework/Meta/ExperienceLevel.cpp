/*
 * Turns experience into levels and reports both. AddExperience spends the points level by level
 * against what DataManager asks for, stores the result and raises the events. ExperienceLevelView
 * and LevelUnlockContentController subscribe on their first frame and then read the current state
 * once, because the events tell of changes alone. DataManager must be set before the controller
 * loads, since loading already asks it.
 */
#include "ZidFramework/Meta/ExperienceLevel.h"

#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/StoredValues.h"

using namespace engine;

DESCRIBE(ExperienceLevelDataManagerSOList, FIELDS(ExperienceLevelThresholdsList))

int ExperienceLevelDataManagerSOList::GetExperienceRequiredToReachLevel(int levelIndex) {
  const int last = static_cast<int>(ExperienceLevelThresholdsList.size()) - 1;
  // With 10, 20 and 30 in the list, index 1 gives 20 and index 7 gives 30; index -1 or an empty
  // list gives 0.
  return levelIndex < 0 || last < 0 ? 0 : ExperienceLevelThresholdsList[std::min(levelIndex, last)];
}

DESCRIBE(ExperienceLevelDataManagerSOBase)

DESCRIBE(ExperienceLevelController, FIELDS(DataManager), OPERATIONS(AddExperience, ResetSavedData))

int ExperienceLevelController::GetCurrentLevelExperienceStart() const {
  return DataManager->GetExperienceRequiredToReachLevel(CurrentLevelIndex - 1);
}
int ExperienceLevelController::GetCurrentLevelExperienceEnd() const {
  return DataManager->GetExperienceRequiredToReachLevel(CurrentLevelIndex);
}
float ExperienceLevelController::GetCurrentExperienceFactor() const {
  const int end = GetCurrentLevelExperienceEnd();
  // Both become floats first, since 5 / 20 in whole numbers would be 0 rather than 0.25.
  return end > 0 ? static_cast<float>(CurrentExperience) / static_cast<float>(end) : 0;
}

// With thresholds 10, 20, 30 and 5 points at index 0, adding 30 makes 35: 10 go, then 20, leaving
// 5 at index 2. That raises two level events and then one experience event.
void ExperienceLevelController::AddExperience(int experience) {
  if (!_isLoaded) LoadData();  // the scene's first event may come before this is created
  CurrentExperience = StoredSettings::Sum(CurrentExperience, experience);
  // A level that takes nothing is a mistake in the data; the player stays in it.
  while (GetCurrentLevelExperienceEnd() > 0 && CurrentExperience >= GetCurrentLevelExperienceEnd()) {
    // The subtraction must come before the index goes up, which changes what
    // GetCurrentLevelExperienceEnd returns.
    CurrentExperience -= GetCurrentLevelExperienceEnd();
    ++CurrentLevelIndex;
    SaveData();
    OnCurrentLevelChanged.Invoke(CurrentLevelIndex, GetCurrentExperienceFactor());
  }
  SaveData();
  OnCurrentExperienceChanged.Invoke(GetCurrentExperienceFactor());
}

void ExperienceLevelController::SaveData() {
  StoredSettings::SetInt(PPKEY_EXPERIENCE, CurrentExperience);
  Store(PPKEY_LEVEL, CurrentLevelIndex);
}

void ExperienceLevelController::LoadData() {
  _isLoaded = true;
  constexpr int kLastLevel = 999'999'999;  // whatever is stored: there is a next level, and one is reached at a time
  // The level is read first, because the limit for the experience depends on it.
  CurrentLevelIndex = std::clamp(StoredSettings::GetInt(PPKEY_LEVEL), 0, kLastLevel);
  // A stored 50 where 20 are needed becomes 20, so the next points gained lead up one level. The
  // inner max keeps the upper bound from falling below the lower one, which std::clamp doesn't
  // allow.
  CurrentExperience =
      std::clamp(StoredSettings::GetInt(PPKEY_EXPERIENCE), 0, std::max(GetCurrentLevelExperienceEnd(), 0));
}

void ExperienceLevelController::ResetSavedData() {
  CurrentLevelIndex = CurrentExperience = 0;
  SaveData();
}

DESCRIBE(ExperienceLevelView, FIELDS(Controller, TextCurrentLevel, TextNextLevel, Slider))

void ExperienceLevelView::OnFirstFrame() {
  Controller->OnCurrentLevelChanged.AddListener({this, &Self::OnLevelChanged});
  Controller->OnCurrentExperienceChanged.AddListener({this, &Self::OnExperienceChanged});
  OnLevelChanged(Controller->CurrentLevelIndex, Controller->GetCurrentExperienceFactor());
}

void ExperienceLevelView::OnLevelChanged(int levelIndex, float factor) {
  // Index 0 is shown as level 1, with 2 as the next.
  TextCurrentLevel->SetNumber(levelIndex + 1);
  TextNextLevel->SetNumber(levelIndex + 2);
  OnExperienceChanged(factor);
}

void ExperienceLevelView::OnExperienceChanged(float factor) { Slider->SetValue(factor); }

// ------------------------------------------------------------------------------------------ what comes with the levels

DESCRIBE(LevelUnlockContentDataManager, FIELDS(DataList))

Ref<LevelUnlockContentDataSO> LevelUnlockContentDataManager::GetDataByID(const std::string& id) const {
  return FindByID(DataList, id);
}

DESCRIBE(LevelUnlockContentDataSO, FIELDS(ID, LevelRequirement))
DESCRIBE(LevelUnlockContentDataSOTemplate, FIELDS(Icon, Template))

DESCRIBE(LevelUnlockContentController, FIELDS(ExperienceLevelController, Data))

void LevelUnlockContentController::OnFirstFrame() {
  ExperienceLevelController->OnCurrentLevelChanged.AddListener({this, &Self::OnLevelChanged});
  // Whoever subscribes to OnExperienceLevelChanged after this first report hears nothing until the
  // next change.
  OnExperienceLevelChanged.Invoke(ExperienceLevelController->CurrentLevelIndex);
}
