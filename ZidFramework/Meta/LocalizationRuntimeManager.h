#pragma once

#include "Engine/Scene/Component.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Core/TestBridgeBase.h"
#include "ZidFramework/Meta/LocalizationData.h"

// Knows the player's language and every text in it. It stays when another scene is loaded, and remembers the language
// from one run to the next. Whatever shows texts follows OnLanguageChanged.
class LocalizationRuntimeManager : public engine::Component {
 public:
  inline static Singleton<LocalizationRuntimeManager> Instance;
  static engine::Ref<LocalizationRuntimeManager> FindInstance();  // makes one, without any language, if there is none
  static bool HasRawInstance() { return static_cast<bool>(Instance.GetStored()); }

  engine::Ref<::LocalizationDataManager> LocalizationDataManager;
  std::vector<bool> IsDataLoadedList;  // by language, like Data
  int LanguageCount = 0;
  int CurrentLanugageIndex = -1;
  SafeEvent<int, int> OnLanguageChanged;  // old, new
  std::vector<::LocalizationDataManager::Texts> Data;

  void SetLanguage(int index);  // one that isn't there is logged, and the language stays
  void SetLanguage(const std::string& languageID);
  void SetNextLanguage();
  void SetPrevLanguage();
  void LoadEntireLanguageData(int languageIndex);  // happens by itself when a language is first chosen
  void SaveLanguage();

  // What isn't there is logged with its source, and answered with the key itself. Parameters replace {0}, {1} ...;
  // a text that asks for more of them than are given is logged, and stays as it is.
  std::string GetCurrentLanguageValueForKey(const std::string& key, const engine::Ref<engine::Component>& source,
                                            const std::vector<std::string>& parameters = {}) const;
  engine::Ref<engine::Sprite> GetCurrentLanguageSpriteForKey(const std::string& key) const;
  const LanguageFontData& GetCurrentLanguageFontAsset(int fontIndex) const;
  const LanguageFontData& GetDefaultFontAsset() const;
  const std::string& GetCurrentLanguageID() const;

  // For those who let the player choose.
  const std::string& GetNativeLanguageNameForIndex(int index) const;
  const LanguageFontData& GetNativeLanguageFontAssetForIndex(int index) const;
  int GetLoadedLanguageIndex() const { return _loadedLanguageIndex; }  // that was remembered; -1: none

  void OnCreated() override;

 private:
  void Initialize();
  int ChooseFirstLanguage();
  const ::LocalizationDataManager::LanguageData& GetLanguageData(int index) const;
  bool CheckLanguage(int index) const;  // like IsLanguage, with a line in the log
  bool IsLanguage(int index) const { return index >= 0 && index < LanguageCount; }

  int _loadedLanguageIndex = -1;
  COMPONENT(LocalizationRuntimeManager, engine::Component)
};

// Lets the player choose in any scene, wherever the manager came from.
class SetLanguageEffect : public engine::Component {
 public:
  std::string LanguageID;

  void Execute() { LocalizationRuntimeManager::Instance->SetLanguage(LanguageID); }
  COMPONENT(SetLanguageEffect, engine::Component)
};

class LocalizationRuntimeManagerEditorTestBridge : public TestBridgeBase {
 public:
  engine::KeyCode PreviousLanguage = engine::KeyCode::X;
  engine::KeyCode NextLanguage = engine::KeyCode::C;
  COMPONENT(LocalizationRuntimeManagerEditorTestBridge, TestBridgeBase)
};
