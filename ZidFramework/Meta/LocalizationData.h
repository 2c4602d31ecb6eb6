#pragma once

#include <map>
#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Platform/Device.h"

namespace engine {
class Font;
class Material;
class Sprite;
}  // namespace engine

enum class LanguageDetectionMode {
  ChosenAndSave,   // the one that the player chose last, else the first
  SystemLanguage,  // by LanguageData::SystemLanguage
  LanguageID,      // by LanguageData::LanguageIDsList
};

struct LanguageFontData {
  engine::Ref<engine::Font> FontAsset;  // none: the studio's own
  engine::Ref<engine::Material> Material;
  RECORD(LanguageFontData)
};

// A picture with words in it, for each language.
class LocalizationSpriteData : public engine::DataAsset {
 public:
  struct LanguageSpriteData {
    std::string LanguageID;
    engine::Ref<engine::Sprite> Sprite;
    RECORD(LanguageSpriteData)
  };
  std::string Key;
  std::vector<LanguageSpriteData> LanguageSpriteDataList;

  engine::Ref<engine::Sprite> GetSprite(const std::string& languageID) const;
  ASSET(LocalizationSpriteData, engine::DataAsset)
};

// The languages of a game, and where their words are: in text files, one to a line.
//
//   # Main menu
//   Play ;; 开始游戏
//   LevelNumber ;; 第 {0} 关
//   Rules ;; 向左右滑动_newline_收集金币
//   OK ;; $                                 the key itself
class LocalizationDataManager : public engine::DataAsset {
 public:
  struct LanguageData {
    std::string LanguageID;
    std::string RootFolderLocation;  // of its texts, after ResourcesFolderPrefix
    std::string NativeLanguageName;  // 中文
    int NativeFontIndex = 0;         // the font that can write it
    std::vector<LanguageFontData> FontDataAssetList;
    engine::Language SystemLanguage = engine::Language::English;
    std::vector<std::string> LanguageIDsList;  // locales: "pt" is good for pt-BR too
    RECORD(LanguageData)
  };
  using Texts = std::map<std::string, std::string>;  // by key

  ::LanguageDetectionMode LanguageDetectionMode = ::LanguageDetectionMode::LanguageID;
  int DefaultLanguageIndex = 0;  // for a device that speaks none of them
  std::string ResourcesFolderPrefix = "Localization_GameName/";
  // A text that has several languages side by side, `Key ;; one ;; other`, and goes before their folders. It may be
  // missing.
  std::string JointTable;
  std::vector<std::string> JointTableLanguages;  // the IDs of its columns
  std::vector<LanguageData> LanguageDataList;
  std::vector<engine::Ref<LocalizationSpriteData>> LanguageSpriteData;
  engine::Ref<engine::Sprite> DefaultLocalizationSprite;
  LanguageFontData DefaultFontAsset;
  std::vector<std::string> ContentDelimiter{";;"};  // each of them separates; the first must be there
  char CommentCharacter = '#';                      // at the beginning of a line
  std::string NewlineToken = "_newline_";
  std::string KeyToken = "$";
  bool LogDuplicateKeys = true;
  bool LogInvalidDelimiterLine = true;
  bool LogInvalidNoDelimiterLine = true;
  bool DoLogToConsole = true;  // off: none of these
  bool DoLogLoadingProblemsToTempFile = true;
  std::vector<std::string> LoadingProblems;  // of the language that was loaded last
  int LanguageCount = 0;

  void Initialize() { ReloadData(); }
  void ReloadData();  // after the lists were changed

  // Of the device.
  int GetLanguageIndexBySystemLanguage() const;
  int GetLanguageIndexByLanguageID() const;

  // What isn't there is logged, and answered with the first or the default one.
  int GetIndexForLanguageID(const std::string& languageID) const;
  const LanguageData& GetLanguageDataForID(const std::string& languageID) const;
  const LanguageData& GetLanguageDataForIndex(int index) const;
  const LanguageFontData& GetNativeFontAsset(int languageIndex) const;
  const LanguageFontData& GetFontAsset(int languageIndex, int fontIndex) const;  // below 0: its first
  engine::Ref<engine::Sprite> GetSpriteForIndex(const std::string& key, int languageIndex) const;

  Texts LoadLanguage(int languageIndex);
  void ReportMissingKeys() const;  // of each language, those that another one has

  void OnLoaded() override { Initialize(); }

 private:
  Texts ReadLanguage(const LanguageData& language, bool doReport) const;
  void ReadTable(const engine::TextAsset& table, Texts& texts, bool doReport, std::size_t column = 0,
                 std::size_t columns = 1) const;

  std::map<std::string, int> _languageIDs;
  std::map<std::string, int> _spriteKeys;
  ASSET(LocalizationDataManager, engine::DataAsset)
};
