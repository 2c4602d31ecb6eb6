/*
 * Decides which level comes next, stores its index and fetches its data. Changes of the current
 * index go through SetCurrentLevelIndex, which takes the record from the designers' list or from
 * the generator and then tells the listeners. A listed asset is initialized before its record is
 * handed out; for a level written as text, that is when it is parsed. TutorialManager holds the
 * index at 0 until the tutorial is won, and once more after that for the real first level.
 */
#include "ZidFramework/Core/Levels.h"

#include "Engine/Content/ContentNode.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Core/StringLists.h"

using namespace engine;

// ---------------------------------------------------------------------------------------------------------- level data

DESCRIBE(LevelDataBaseSerializable)
DESCRIBE(LevelAsset)

void LevelAsset::Read(const ContentNode& node, ContentReader& reader) {
  // Set before the fields are read, so that GetLabel can already name the asset meanwhile.
  _place = node.Place();
  Super::Read(node, reader);
}

DESCRIBE(LevelDataBaseSO)

DESCRIBE(LevelDataFromTextBaseSerializable, FIELDS(LevelDataAreaString, TabReplacementSeparatorToken))

void LevelDataFromTextBaseSerializable::ConvertStringsToData() {
  // Without text nothing is parsed, and the record keeps the fields it had.
  if (LevelDataAreaString.empty())
    return LogAboutLevel(LogLevel::Error, "The LevelDataArea string is empty, please assign the string!");
  RemoveTabsFromTextInputs();
  ParseLevelData();
}

void LevelDataFromTextBaseSerializable::RemoveTabsFromTextInputs() {
  LevelDataAreaString = ReplaceInText(LevelDataAreaString, "\t", "");
}

// Changes the text itself, as RemoveTabsFromTextInputs does, so it finds tabs only if it is called
// before that one.
void LevelDataFromTextBaseSerializable::ReplaceTabsWithSeparatorToken() {
  LevelDataAreaString = ReplaceInText(LevelDataAreaString, "\t", TabReplacementSeparatorToken);
}

DESCRIBE(LevelDataFromTextBaseSO)

void LevelDataFromTextBaseSO::Initialize() { GetSerializableLevelDataFromText()->ConvertStringsToData(); }

DESCRIBE(LevelDataTemplateSerializable, FIELDS(Template))
DESCRIBE(LevelDataTemplateSO, FIELDS(LevelData))
DESCRIBE(LevelGeneratorBaseSO)

DESCRIBE(LevelDataManager, FIELDS(LevelSamplingMode, RepeatLevelsLastCount, RepeatLevelsLastPercentage, LevelData))

LevelDataBaseSerializable* LevelDataManager::GetLevelDataForIndex(int index, Ref<LevelDataBaseSO>& levelDataSO) {
  levelDataSO = nullptr;
  if (LevelData.empty()) {
    Log(LogLevel::Error, "LevelDataManager.LevelData list is empty, returning null!", this);
    return nullptr;
  }
  const Ref<LevelDataBaseSO> chosen = LevelData[GetEntryForIndex(std::max(index, 0))];
  // Must come before Initialize: LevelManager passes its own LevelDataSOSource here, and
  // LogAboutLevel names that asset when parsing reports an error.
  levelDataSO = chosen;
  chosen->Initialize();
  return chosen->GetSerializableLevelData();
}

int LevelDataManager::GetEntryForIndex(int index) const {
  const int count = static_cast<int>(LevelData.size());
  if (LevelSamplingMode == LevelSamplingType::RepeatAll) return index % count;
  if (index < count) return index;
  const int wanted = LevelSamplingMode == LevelSamplingType::RepeatLastCount
                         ? RepeatLevelsLastCount
                         : RoundToInt(RepeatLevelsLastPercentage * count);
  // At least 1, so that the remainder below never divides by zero, and at most the whole list, so
  // that the first repeated entry isn't negative. With 10 levels and 3 repeated, index 10 gives 7,
  // 12 gives 9 and 13 gives 7 again.
  const int repeated = std::clamp(wanted, 1, count);
  return count - repeated + (index - count) % repeated;
}

DESCRIBE(LevelDataParsingManager, FIELDS(FileNameSuffix, PathRelativeToAssets, LevelText, TextLinesPerData, ClassName),
         OPERATIONS(ParseCreateFiles, ReparseAllLevelData))

// ------------------------------------------------------------------------------------------------------- level manager

DESCRIBE(LevelManager,
         FIELDS(LevelSourceType, LevelDataManager, LevelGenerator, RestartLevelOnLose, MaxLevelIndexToPreventGameOver,
                OverrideNextLevelIndex, UseBonusLevels, BonusLevelMod),
         OPERATIONS(SetCurrentLevelIndex, ResetCurrentLevelIndexTo0))

void LevelManager::Initialize() { SetCurrentLevelIndex(StoredSettings::GetInt(PPKey_CurrentLevel)); }

void LevelManager::SetCurrentLevelIndex(int value) {
  constexpr int kLastIndex = 999'999'999;  // whatever is stored or asked for: there is always a next level
  value = std::clamp(value, 0, kLastIndex);
  _currentLevelIndex = value;
  Next = NextLevel::Current;
  SaveLevelIndex(value);
  // With DataThenGenerator and 20 listed levels, index 19 is the last from the list and 20 the
  // first generated, so the list's sampling mode has no effect there.
  const bool isListed =
      LevelSourceType == ::LevelSourceType::LoopData || (LevelSourceType == ::LevelSourceType::DataThenGenerator &&
                                                         value < static_cast<int>(LevelDataManager->LevelData.size()));
  if (isListed) {
    CurrentLevelData = LevelDataManager->GetLevelDataForIndex(value, LevelDataSOSource);
  } else {
    // CurrentLevelData points to the record, not to its place in the vector, so it stays valid
    // when the vector grows.
    CurrentLevelData = _generated.emplace_back(LevelGenerator->GenerateLevel(value)).get();
    LevelDataSOSource = nullptr;
  }
  // Comes last, so that listeners find the new index and data in place.
  OnCurrentLevelIndexChanged.Invoke(value);
}

void LevelManager::SetNewCurrentLevelIndex(bool isNextLevel) {
  if (TutorialManager* tutorial = TutorialManager::Instance.Get()) {
    // Has to be read before IsPlayingTutorial is renewed: after the win that turns false, and only
    // this still tells that index 0 was played as the tutorial.
    const bool wasTutorial = tutorial->IsPlayingTutorial && _currentLevelIndex == 0;
    tutorial->IsPlayingTutorial = tutorial->ShouldPlayTutorial();
    // The tutorial doesn't use up a level: once it is won, the first one is played.
    if (tutorial->IsPlayingTutorial || wasTutorial) return SetCurrentLevelIndex(0);
  }
  const int index = GetNewLevelIndex(isNextLevel);
  // Used up before the change is announced, so an override that a listener sets during the call is
  // kept for the next time.
  OverrideNextLevelIndex = -1;
  SetCurrentLevelIndex(index);
}

// Changes nothing, so SaveNextLevel can ask in advance without using up the override. A lost level
// 7 gives 7 again, or 0 if RestartLevelOnLose is off and Next is Again.
int LevelManager::GetNewLevelIndex(bool isNextLevel) const {
  if (OverrideNextLevelIndex >= 0) return OverrideNextLevelIndex;
  if (isNextLevel) return _currentLevelIndex + 1;
  return RestartLevelOnLose || Next != NextLevel::Again ? _currentLevelIndex : 0;
}

void LevelManager::ResetCurrentLevelIndexTo0() {
  // Also sets Next to Current, so the setup reached below plays level 0 itself. In a state not
  // handled here, only the index changes.
  SetCurrentLevelIndex(0);
  GameLogic* logic = GameLogic::Instance.Get();
  if (!logic || !logic->CurrentState) return;
  const Ref<State> state = logic->CurrentState;
  if (IsState<GameStateMenu>(state)) {
    logic->ChangeState<GameStateSetup>();
  } else if (IsState<GameStateLevelWon>(state)) {
    GameplayManager::Instance->GoToSetupThroughMenu();  // the way over post-over would pay the win
  } else if (IsState<GameStatePaused>(state) || IsState<GameStateGameplay>(state) ||
             IsState<GameStateGameOver>(state)) {
    logic->ChangeState<GameStatePostOver>();
  }
}

bool LevelManager::IsFollowingLevelNext() const {
  return Next == NextLevel::Following || (Next == NextLevel::Again && IsBonusLevel());
}

void LevelManager::GoToFollowingLevel() {
  SetNewCurrentLevelIndex(true);
  // Only after the call, since SetCurrentLevelIndex sets Next to Current and the kept score would
  // be lost.
  Next = NextLevel::CurrentAfterWin;
}

void LevelManager::SaveLevelIndex(int levelIndex) { Store(PPKey_CurrentLevel, levelIndex); }

// Stores only the number; the current level and its data stay as they are. After level 6 with Next
// at Following, 7 is stored, unless an override is waiting.
void LevelManager::SaveNextLevel() {
  const TutorialManager* tutorial = TutorialManager::Instance.Get();
  if (tutorial && tutorial->IsPlayingTutorial) return;  // it doesn't use up a level
  SaveLevelIndex(GetNewLevelIndex(IsFollowingLevelNext()));
}

bool LevelManager::IsIndexBonusLevel(int levelIndex) const {
  // With a BonusLevelMod of 5, indexes 4, 9 and 14 are bonus levels. A value below 1 counts as 1,
  // which makes each level one.
  return UseBonusLevels && (levelIndex + 1) % std::max(BonusLevelMod, 1) == 0;
}

void LogAboutLevel(LogLevel level, const std::string& text) {
  const LevelManager* manager = LevelManager::Instance.Get();
  Log(level, text, manager ? manager->LevelDataSOSource.Get() : nullptr);
}

// ------------------------------------------------------------------------------------------------------------ tutorial

DESCRIBE(TutorialManager, FIELDS(UseTutorial), OPERATIONS(SetDidPlayTutorial, ClearSave))

void TutorialManager::OnCreated() {
  Load();
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnGameWon});
}

// Leaves IsPlayingTutorial on: SaveNextLevel and SetNewCurrentLevelIndex still need to know that
// the level just won was the tutorial.
void TutorialManager::OnGameWon(int levelIndex) {
  if (IsPlayingTutorial) SetDidPlayTutorial(true);
}

void TutorialManager::SetDidPlayTutorial(bool value) {
  DidPlayTutorial = value;
  Save();
}

void TutorialManager::Save() { Store(PPKey_DidPlayTutorial, DidPlayTutorial); }
// Any stored value other than 1 means that the tutorial is still to be played.
void TutorialManager::Load() { DidPlayTutorial = StoredSettings::GetInt(PPKey_DidPlayTutorial) == 1; }
