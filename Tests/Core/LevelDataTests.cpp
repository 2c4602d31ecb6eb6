/*
 * Checks how a level index becomes level data. Some cases ask LevelDataManager directly, once for
 * each way of repeating past the end of its list and once with an empty list. Others open a game
 * from text and go through LevelManager, which reads the assets first and turns to the generator
 * for later indices. WordLevel keeps its text as single letters and WordGenerator makes as many
 * letters as the index says, so the content of a level shows which source it came from.
 */
#include "Tests/Core/Game.h"

namespace {

using Sampling = LevelDataManager::LevelSamplingType;

struct WordLevel : LevelDataFromTextBaseSerializable {
  std::vector<char> Letters;
  // Replaces the old letters instead of adding to them, because the same asset is parsed again
  // when its level is chosen again.
  void ParseLevelData() override { Letters.assign(LevelDataAreaString.begin(), LevelDataAreaString.end()); }
  RECORD(WordLevel, LevelDataFromTextBaseSerializable)
};
DESCRIBE(WordLevel)

class WordLevelSO : public LevelDataFromTextBaseSO {
 public:
  WordLevel Level;
  // The pointer leads into the asset, so the level lives no longer than the asset does.
  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &Level; }
  ASSET(WordLevelSO, LevelDataFromTextBaseSO)
};
DESCRIBE(WordLevelSO, FIELDS(Level))

class WordGenerator : public LevelGeneratorBaseSO {
 public:
  std::unique_ptr<LevelDataBaseSerializable> GenerateLevel(int levelIndex) override {
    auto level = std::make_unique<WordLevel>();
    level->Letters.assign(levelIndex, 'x');
    return level;
  }
  ASSET(WordGenerator, LevelGeneratorBaseSO)
};
DESCRIBE(WordGenerator)

struct LevelDataTest : Game {};

TEST_F(LevelDataTest, PastTheLastLevelSomeRepeat) {
  // Past the end the last n entries take turns: with 10 levels and n = 3, indices 10, 11, 12 and
  // 13 give 7, 8, 9 and 7. A share is rounded to n with halves going to the even neighbour, and n
  // stays between 1 and the number of levels, so 0 acts as 1 and 5 of 2 acts as 2.
  const struct {
    int count;
    Sampling mode;
    int lastCount;
    float lastShare;
    std::vector<std::pair<int, int>> indexAndEntry;
  } kCases[] = {
      {10, Sampling::RepeatAll, 1, 0.25f, {{0, 0}, {9, 9}, {23, 3}}},
      {10, Sampling::RepeatLastCount, 3, 0.25f, {{9, 9}, {10, 7}, {11, 8}, {12, 9}, {13, 7}}},
      {10, Sampling::RepeatLastPercentage, 1, 0.25f, {{10, 8}, {11, 9}, {12, 8}}},  // 2.5 counts as 2
      {14, Sampling::RepeatLastPercentage, 1, 0.25f, {{14, 10}}},                   // 3.5 as 4
      {2, Sampling::RepeatLastPercentage, 1, 0.25f, {{2, 1}, {3, 1}}},
      {2, Sampling::RepeatLastCount, 0, 0, {{5, 1}}},
      {2, Sampling::RepeatLastCount, 5, 0, {{2, 0}, {3, 1}}},
  };
  for (const auto& c : kCases) {
    const auto levels = engine::Make<LevelDataManager>();
    levels->LevelSamplingMode = c.mode;
    levels->RepeatLevelsLastCount = c.lastCount;
    levels->RepeatLevelsLastPercentage = c.lastShare;
    for (int i = 0; i < c.count; ++i) levels->LevelData.push_back(engine::Make<LevelDataTemplateSO>());
    for (const auto& [index, entry] : c.indexAndEntry) {
      engine::Ref<LevelDataBaseSO> chosen;
      EXPECT_EQ(levels->GetLevelDataForIndex(index, chosen), levels->LevelData[entry]->GetSerializableLevelData());
      EXPECT_EQ(chosen, levels->LevelData[entry]) << c.count << " levels, index " << index;
    }
  }
  // Filled beforehand, so that the check below proves the empty list clears it.
  engine::Ref<LevelDataBaseSO> chosen = engine::Make<LevelDataTemplateSO>();
  EXPECT_FALSE(engine::Make<LevelDataManager>()->GetLevelDataForIndex(0, chosen));
  EXPECT_FALSE(chosen);
  EXPECT_TRUE(Logged.Has("LevelDataManager.LevelData list is empty, returning null!"));
}

TEST_F(LevelDataTest, WhereThereIsNoLevelNoneIsWon) {
  OpenGame("", "LevelDataManager: { LevelData: [] }", "", "GS Gameplay");
  ASSERT_FALSE(Logged.Lines.empty());
  EXPECT_TRUE(std::string(Logged.Lines[0].context->GetLabel()).starts_with("test.yaml:5:"));
  GameplayManager::Instance->GameWon();
  EXPECT_TRUE(GameplayManager::Instance->IsInGameplay());
}

TEST_F(LevelDataTest, LevelsComeFromTextThenFromTheGenerator) {
  // The first index heard below is 0, so a negative stored value counts as 0.
  engine::StoredSettings::SetInt("PPKey_CurrentLevel", -3);  // nothing that a game ever stored
  Open(R"(
Game:
  components:
    LevelManager:
      LevelSourceType: DataThenGenerator
      LevelGenerator: { WordGenerator: {} }
      LevelDataManager: { LevelData: [ { WordLevelSO: { Level: { LevelDataAreaString: "a\tb\n" } } }, { WordLevelSO: {} } ] }
)");
  LevelManager& levels = *LevelManager::Instance;
  std::vector<int> heard;
  levels.OnCurrentLevelIndexChanged.AddListener([&](int index) { heard.push_back(index); });
  levels.Initialize();
  levels.SetNewCurrentLevelIndex(false);  // the same again, read again
  ASSERT_TRUE(levels.GetLevelData<WordLevel>());
  EXPECT_EQ(levels.GetLevelData<WordLevel>()->Letters, (std::vector<char>{'a', 'b', '\n'}));
  EXPECT_TRUE(levels.LevelDataSOSource);
  levels.SetNewCurrentLevelIndex(true);
  EXPECT_TRUE(Logged.Has("The LevelDataArea string is empty, please assign the string!"));
  // Index 7 lies past the two assets, so the generator answers with seven letters and there is no
  // source asset. The override serves one change and then falls back to -1.
  levels.OverrideNextLevelIndex = 7;
  levels.SetNewCurrentLevelIndex(false);
  EXPECT_EQ(levels.OverrideNextLevelIndex, -1);
  EXPECT_EQ(levels.GetLevelData<WordLevel>()->Letters.size(), 7u);
  EXPECT_FALSE(levels.LevelDataSOSource);
  EXPECT_FALSE(levels.GetLevelData<LevelDataTemplateSerializable>());
  // With restarting switched off, Again leads from 7 to index 0 rather than back to 7.
  levels.RestartLevelOnLose = false;
  levels.Next = NextLevel::Again;
  levels.SetNewCurrentLevelIndex(false);
  EXPECT_EQ(heard, (std::vector<int>{0, 0, 1, 7, 0}));
}

}  // namespace
