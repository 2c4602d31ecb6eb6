/*
 * Keeps the current language and the loaded texts of each language, and answers requests for
 * texts, sprites and fonts in it. Initialize sizes the lists and picks the first language by the
 * detection mode; later changes go through SetLanguage too, which loads texts on first use, saves
 * the choice and tells the listeners. Texts come from the maps here, while sprites and fonts are
 * looked up in the data asset. Without that asset LanguageCount stays 0, and the range checks lead
 * to fallbacks instead of the missing asset.
 */
#include "ZidFramework/Meta/LocalizationRuntimeManager.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/StoredValues.h"

using namespace engine;

DESCRIBE(LocalizationRuntimeManager, FIELDS(LocalizationDataManager), OVERLOAD(SetLanguage, const std::string&),
         OVERLOAD(SetLanguage, int), OPERATIONS(SetNextLanguage, SetPrevLanguage))

Ref<LocalizationRuntimeManager> LocalizationRuntimeManager::FindInstance() {
  const auto found = FindInScenes<LocalizationRuntimeManager>();
  if (!found) return NewObject("LocalizationRuntimeManager_FORCED")->Add<LocalizationRuntimeManager>();
  found->Initialize();  // it may be asked for before it is created
  return found;
}

void LocalizationRuntimeManager::OnCreated() {
  // A manager that comes with a later scene removes its whole object and leaves the stored one,
  // with its language and listeners, in place. One that is already stored itself goes on.
  if (HasRawInstance() && Instance.GetStored() != this) {
    Destroy(Ref<SceneObject>(&GetObject()));
    return;
  }
  Instance = this;
  KeepAcrossScenes(&GetObject());
  Initialize();
}

void LocalizationRuntimeManager::Initialize() {
  // A count above 0 marks the work as done, so FindInstance and OnCreated may both call this in
  // either order.
  if (!LocalizationDataManager || LanguageCount > 0) return;
  // The count and both lists must be set before SetLanguage, which checks the index against the
  // one and writes to the others.
  LanguageCount = static_cast<int>(LocalizationDataManager->LanguageDataList.size());
  IsDataLoadedList.assign(LanguageCount, false);
  Data.resize(LanguageCount);
  LocalizationDataManager->ReportMissingKeys();
  SetLanguage(ChooseFirstLanguage());
  // SetLanguage turned the index down, so it is still -1, and the next one is (-1 + 1) %
  // LanguageCount = 0.
  if (CurrentLanugageIndex < 0) SetNextLanguage();  // the default one isn't there: any is better than none
}

bool LocalizationRuntimeManager::CheckLanguage(int index) const {
  if (!IsLanguage(index))
    Log(LogLevel::Error, Join("Invalid language index = ", index, " Data.Count = ", LanguageCount), this);
  return IsLanguage(index);
}

const LocalizationDataManager::LanguageData& LocalizationRuntimeManager::GetLanguageData(int index) const {
  static const ::LocalizationDataManager::LanguageData kNoLanguage;
  return LocalizationDataManager ? LocalizationDataManager->GetLanguageDataForIndex(index) : kNoLanguage;
}

int LocalizationRuntimeManager::ChooseFirstLanguage() {
  switch (LocalizationDataManager->LanguageDetectionMode) {
    case LanguageDetectionMode::SystemLanguage:
      return LocalizationDataManager->GetLanguageIndexBySystemLanguage();
    case LanguageDetectionMode::LanguageID:
      return LocalizationDataManager->GetLanguageIndexByLanguageID();
    case LanguageDetectionMode::ChosenAndSave:
      break;
  }
  // Not by SaveLoadManager::Load, to which a game's first start would be an error.
  if (!StoredSettings::Has(SaveLoadManager::LANGUAGE_KEY)) return 0;
  const std::string languageID = StoredSettings::GetText(SaveLoadManager::LANGUAGE_KEY);
  // The ID is stored rather than the index, so a choice survives a new order of the languages. An
  // ID that is gone gives 0 after a line in the log.
  _loadedLanguageIndex = LocalizationDataManager->GetIndexForLanguageID(languageID);
  LogInfo("Localization: Loaded language id \"", languageID, "\"");
  if (IsLanguage(_loadedLanguageIndex)) return _loadedLanguageIndex;
  Log(LogLevel::Error, Join("Loaded invalid language index = ", _loadedLanguageIndex, ", resetting to 0"), this);
  return 0;
}

void LocalizationRuntimeManager::SetLanguage(int index) {
  if (!CheckLanguage(index) || index == CurrentLanugageIndex) return;
  // Texts are loaded and the index is set before the event, because listeners ask for texts in the
  // current language right away. On the first choice they get -1 as the old index.
  if (!IsDataLoadedList[index]) LoadEntireLanguageData(index);
  const int last = std::exchange(CurrentLanugageIndex, index);
  SaveLanguage();
  OnLanguageChanged.Invoke(last, index);
}
void LocalizationRuntimeManager::SetLanguage(const std::string& languageID) {
  if (LanguageCount == 0) return Log(LogLevel::Error, Join("No language \"", languageID, "\": there are none"), this);
  // An unknown ID comes back as 0, so this switches to the first language, whereas an index out of
  // range leaves the language as it is.
  SetLanguage(LocalizationDataManager->GetIndexForLanguageID(languageID));
}
void LocalizationRuntimeManager::SetNextLanguage() {
  if (LanguageCount > 0) SetLanguage((CurrentLanugageIndex + 1) % LanguageCount);
}
void LocalizationRuntimeManager::SetPrevLanguage() {
  // LanguageCount is added because % keeps the sign in C++: with three languages, 0 leads to (3 +
  // 0 - 1) % 3 = 2 and not to -1.
  if (LanguageCount > 0) SetLanguage((LanguageCount + CurrentLanugageIndex - 1) % LanguageCount);
}

void LocalizationRuntimeManager::LoadEntireLanguageData(int languageIndex) {
  if (!CheckLanguage(languageIndex)) return;
  if (IsDataLoadedList[languageIndex]) {
    LogInfo("Language at index ", languageIndex, " already loaded, returning");
    return;
  }
  Data[languageIndex] = LocalizationDataManager->LoadLanguage(languageIndex);
  // Marked for good: later calls return above and don't read the files again.
  IsDataLoadedList[languageIndex] = true;
}

void LocalizationRuntimeManager::SaveLanguage() {
  SaveLoadManager::Save(SaveLoadManager::LANGUAGE_KEY, GetCurrentLanguageID());
}

std::string LocalizationRuntimeManager::GetCurrentLanguageValueForKey(
    const std::string& key, const Ref<Component>& source, const std::vector<std::string>& parameters) const {
  const auto fail = [&](const std::string& reason) {
    Log(LogLevel::Error, reason + ", returning key, click for source", source.Get());
    return key;
  };
  if (!IsLanguage(CurrentLanugageIndex))
    return fail(Join("Invalid current language index = ", CurrentLanugageIndex, " Data.Count = ", LanguageCount));
  if (!IsDataLoadedList[CurrentLanugageIndex])
    return fail(Join("Language at current index ", CurrentLanugageIndex, " is not loaded",
                     parameters.empty() ? "" : ", returning key"));
  const ::LocalizationDataManager::Texts& texts = Data[CurrentLanugageIndex];
  const auto found = texts.find(key);
  if (found == texts.end())
    return fail(Join("Value not found for language index ", CurrentLanugageIndex, " and key \"", key, "\""));
  const std::string& text = found->second;
  // Without parameters a text isn't formatted, so a {0} in it is shown as it stands. With "5",
  // "Level {0}" becomes "Level 5".
  if (parameters.empty()) return text;
  if (const auto filled = TryFormat(text, parameters)) return *filled;
  Log(LogLevel::Error,
      Join("Value for language index ", CurrentLanugageIndex, " and key \"", key, "\" doesn't fit its ",
           parameters.size(), " parameters, returning it unformatted"),
      source.Get());
  return text;
}

Ref<Sprite> LocalizationRuntimeManager::GetCurrentLanguageSpriteForKey(const std::string& key) const {
  // A valid index implies a count above 0, which Initialize sets only when there is a data asset.
  if (IsLanguage(CurrentLanugageIndex)) return LocalizationDataManager->GetSpriteForIndex(key, CurrentLanugageIndex);
  LogError("Invalid current language index = ", CurrentLanugageIndex, " Data.Count = ", LanguageCount);
  return LocalizationDataManager ? LocalizationDataManager->DefaultLocalizationSprite : nullptr;
}

const LanguageFontData& LocalizationRuntimeManager::GetCurrentLanguageFontAsset(int fontIndex) const {
  return IsLanguage(CurrentLanugageIndex) ? LocalizationDataManager->GetFontAsset(CurrentLanugageIndex, fontIndex)
                                          : GetDefaultFontAsset();
}
const LanguageFontData& LocalizationRuntimeManager::GetDefaultFontAsset() const {
  static const LanguageFontData kStudioFont;
  return LocalizationDataManager ? LocalizationDataManager->DefaultFontAsset : kStudioFont;
}
const std::string& LocalizationRuntimeManager::GetCurrentLanguageID() const {
  // Before a language is chosen this passes -1 on, which logs an error and gives the first
  // language's ID, or an empty one without a data asset.
  return GetLanguageData(CurrentLanugageIndex).LanguageID;
}
const std::string& LocalizationRuntimeManager::GetNativeLanguageNameForIndex(int index) const {
  return GetLanguageData(index).NativeLanguageName;
}
const LanguageFontData& LocalizationRuntimeManager::GetNativeLanguageFontAssetForIndex(int index) const {
  // The check comes first, since without languages there may be no data asset to ask.
  return CheckLanguage(index) ? LocalizationDataManager->GetNativeFontAsset(index) : GetDefaultFontAsset();
}

DESCRIBE(SetLanguageEffect, FIELDS(LanguageID), OPERATIONS(Execute))

DESCRIBE(LocalizationRuntimeManagerEditorTestBridge, FIELDS(PreviousLanguage, NextLanguage))
