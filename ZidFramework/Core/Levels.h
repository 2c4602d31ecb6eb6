#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

// ----------------------------------------------------------------------------------------------------- what levels are

// What a level consists of. Each game derives its own record and the asset that holds it.
struct LevelDataBaseSerializable {
  virtual ~LevelDataBaseSerializable() = default;
  RECORD(LevelDataBaseSerializable)
};

// Designers' data that the log names by its place in the content.
class LevelAsset : public engine::DataAsset {
 public:
  const char* GetLabel() const override { return _place.c_str(); }
  void Read(const engine::ContentNode& node, engine::ContentReader& reader) override;

 private:
  std::string _place;
  ASSET(LevelAsset, engine::DataAsset)
};

class LevelDataBaseSO : public LevelAsset {
 public:
  virtual void Initialize() {}  // each time it is chosen for a level, before its record is read
  virtual LevelDataBaseSerializable* GetSerializableLevelData() = 0;
  ASSET(LevelDataBaseSO, LevelAsset)
};

// A level written as text. Its own fields are filled anew from the text each time the level is chosen.
struct LevelDataFromTextBaseSerializable : LevelDataBaseSerializable {
  std::string LevelDataAreaString;
  std::string TabReplacementSeparatorToken = ";";

  void ConvertStringsToData();  // without its tabs
  void RemoveTabsFromTextInputs();
  void ReplaceTabsWithSeparatorToken();
  virtual void ParseLevelData() = 0;  // clears what an earlier call left
  RECORD(LevelDataFromTextBaseSerializable, LevelDataBaseSerializable)
};

class LevelDataFromTextBaseSO : public LevelDataBaseSO {
 public:
  void Initialize() override;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return GetSerializableLevelDataFromText(); }
  virtual LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() = 0;
  ASSET(LevelDataFromTextBaseSO, LevelDataBaseSO)
};

// A level that is one ready-made template, copied whole.
struct LevelDataTemplateSerializable : LevelDataBaseSerializable {
  engine::Ref<engine::SceneObject> Template;
  RECORD(LevelDataTemplateSerializable, LevelDataBaseSerializable)
};

class LevelDataTemplateSO : public LevelDataBaseSO {
 public:
  LevelDataTemplateSerializable LevelData;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelData; }
  ASSET(LevelDataTemplateSO, LevelDataBaseSO)
};

// Makes levels instead of a designer.
class LevelGeneratorBaseSO : public engine::DataAsset {
 public:
  virtual std::unique_ptr<LevelDataBaseSerializable> GenerateLevel(int levelIndex) = 0;
  ASSET(LevelGeneratorBaseSO, engine::DataAsset)
};

// The levels in the order of play, and what follows the last one.
class LevelDataManager : public LevelAsset {
 public:
  enum class LevelSamplingType { RepeatAll, RepeatLastCount, RepeatLastPercentage };

  LevelSamplingType LevelSamplingMode = LevelSamplingType::RepeatAll;
  int RepeatLevelsLastCount = 1;
  float RepeatLevelsLastPercentage = 0.25f;  // 0 to 1, of the list
  std::vector<engine::Ref<LevelDataBaseSO>> LevelData;

  // None, and a line in the log, when the list is empty.
  LevelDataBaseSerializable* GetLevelDataForIndex(int index, engine::Ref<LevelDataBaseSO>& levelDataSO);

 private:
  int GetEntryForIndex(int index) const;
  ASSET(LevelDataManager, LevelAsset)
};

// Settings of the tool that turns text files into level assets; does nothing in the game.
class LevelDataParsingManager : public engine::Component {
 public:
  std::string FileNameSuffix;
  std::string PathRelativeToAssets;
  std::string LevelText;
  int TextLinesPerData = 4;
  std::string ClassName;

  void ParseCreateFiles() {}
  void ReparseAllLevelData() {}
  COMPONENT(LevelDataParsingManager, engine::Component)
};

// ----------------------------------------------------------------------------------------------- which level is played

enum class LevelSourceType {
  LoopData,
  DataThenGenerator,  // the generator takes over past the end of the list
  Generator
};

// What the next setup makes of the current level. Whatever decides that says so here, and the setup asks nothing else.
enum class NextLevel {
  Current,          // it was chosen and has not begun since: it is played
  CurrentAfterWin,  // the same, but a win has led to it: the score is kept
  Again,            // it has begun: a bonus level is passed over, and with RestartLevelOnLose off the first one follows
  AgainWithScore,   // it has begun, and is played again whichever it is
  Following
};

// Counts the levels and knows the data of the current one.
class LevelManager : public engine::Component {
 public:
  inline static Singleton<LevelManager> Instance;
  static constexpr const char* PPKey_CurrentLevel = "PPKey_CurrentLevel";

  ::LevelSourceType LevelSourceType = ::LevelSourceType::LoopData;
  engine::Ref<::LevelDataManager> LevelDataManager;
  engine::Ref<LevelGeneratorBaseSO> LevelGenerator;
  bool RestartLevelOnLose = true;             // off: a lost game begins again at the first level
  int MaxLevelIndexToPreventGameOver = -1;    // levels up to this one can't be lost
  int OverrideNextLevelIndex = -1;            // 0 or more: the next level set up, once
  bool UseBonusLevels = false;                // every BonusLevelMod-th level is one
  int BonusLevelMod = 5;                      // 1 or more
  SafeEvent<int> OnCurrentLevelIndexChanged;  // after each assignment, of the same index too

  NextLevel Next = NextLevel::Current;
  LevelDataBaseSerializable* CurrentLevelData = nullptr;
  engine::Ref<LevelDataBaseSO> LevelDataSOSource;  // the asset it came from; none when it was generated
  bool HasLevel() const { return CurrentLevelData || LevelDataSOSource; }  // some games read the asset itself
  // The current level's data as the game's own record; none if it is of another kind.
  template <class T>
  T* GetLevelData() const {
    return dynamic_cast<T*>(CurrentLevelData);
  }

  void Initialize();
  int GetCurrentLevelIndex() const { return _currentLevelIndex; }  // from 0; -1 until it was loaded
  void SetCurrentLevelIndex(int value);                            // stores it and reads the level's data anew
  void SetNewCurrentLevelIndex(bool isNextLevel);
  void ResetCurrentLevelIndexTo0();  // also in the middle of a level
  bool IsFollowingLevelNext() const;
  void GoToFollowingLevel();  // without waiting for the setup
  void SaveLevelIndex(int levelIndex);
  void SaveNextLevel();  // once a level has ended: whoever closes the program in the middle of one finds it again

  bool IsBonusLevel() const { return IsIndexBonusLevel(_currentLevelIndex); }
  bool IsIndexBonusLevel(int levelIndex) const;
  bool CanLoseByLevelIndex() const { return MaxLevelIndexToPreventGameOver < _currentLevelIndex; }

 private:
  int GetNewLevelIndex(bool isNextLevel) const;

  int _currentLevelIndex = -1;
  // All of them: one level may still be played when the next is chosen.
  std::vector<std::unique_ptr<LevelDataBaseSerializable>> _generated;
  COMPONENT(LevelManager, engine::Component)
};

// Of what is wrong in the current level's content.
void LogAboutLevel(engine::LogLevel level, const std::string& text);

// Makes the first level a tutorial until it is won once.
class TutorialManager : public engine::Component {
 public:
  inline static Singleton<TutorialManager> Instance;
  static constexpr const char* PPKey_DidPlayTutorial = "PPKey_DidPlayTutorial";

  bool UseTutorial = true;
  bool IsPlayingTutorial = false;
  bool DidPlayTutorial = false;

  bool ShouldPlayTutorial() const { return UseTutorial && !DidPlayTutorial; }
  void SetDidPlayTutorial(bool value);
  void ClearSave() { SetDidPlayTutorial(false); }
  void Save();
  void Load();

  void OnCreated() override;

 private:
  void OnGameWon(int levelIndex);
  COMPONENT(TutorialManager, engine::Component)
};
