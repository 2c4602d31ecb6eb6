/*
 * Keeps the current, shown and best score, ties them to the course of the game, and works out what
 * a position on a repeating track is worth. Points go through SetCurrentScore, which also raises
 * the best score when it is beaten. The shown score follows in steps as pickups are destroyed and
 * catches up fully when a level is won or lost. For the track, FindZone does the arithmetic, and
 * the two public getters differ in what they give when it finds no zone.
 */
#include "ZidFramework/Core/Score.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/Overloads.h"
#include "ZidFramework/Core/Progress.h"

using namespace engine;

DESCRIBE(ScoreManager, FIELDS(IsScoringAllowed), OVERLOAD(AddToCurrentScore, int),
         OPERATIONS(SetCurrentScore, SetDisplayScore, SetDiplayScoreToCurrentScore, SetMaxScore, ResetMaxScore))

void ScoreManager::SetCurrentScore(int newValue) {
  CurrentScore = newValue;
  OnCurrentScoreChanged.Invoke(newValue);
  // Compared before SetMaxScore, since afterwards the answer would be false. With a best of 100, a
  // score of 120 is a record; setting 120 again is not.
  const bool isRecord = newValue > MaxScore;
  if (isRecord) SetMaxScore(newValue);
  OnCurrentScoreChangedNewRecordReached.Invoke(isRecord);
}

void ScoreManager::AddToCurrentScore(int addValue) { SetCurrentScore(StoredSettings::Sum(CurrentScore, addValue)); }

void ScoreManager::AddToCurrentScore(int addValue, const Vector2& screenSpacePosition) {
  // IsScoringAllowed is checked in this overload alone; the other adds regardless, and the bonus
  // for a win takes that way.
  if (!IsScoringAllowed) return;
  AddToCurrentScore(addValue);
  if (addValue > 0) OnScoreAddedAtPosition.Invoke(addValue, screenSpacePosition);
}

void ScoreManager::SetDisplayScore(int newDisplayScore) {
  // With a current score of 50, asking for 53 shows 50.
  DisplayScore = std::min(CurrentScore, newDisplayScore);
  OnDisplayScoreChanged.Invoke(DisplayScore);
}

void ScoreManager::SetMaxScore(int value) {
  MaxScore = value;
  OnMaxScoreChanged.Invoke(value);
}

void ScoreManager::LoadMaxScore() {
  MaxScore.Load();
  OnMaxScoreChanged.Invoke(MaxScore);
}

// -------------------------------------------------------------------------------------------------------------- bridge

DESCRIBE(ScoreBridge,
         FIELDS(ScoreDelayedValue, CanGiveScoreOnWin, ScoreOnLevelCompleteTotal, ScoreOnLevelCompletePerLife,
                ScoreFactorDefault, ScoreFactorOnBonusLevel),
         OPERATIONS(AddDelayedValueToScore))

void ScoreBridge::OnFirstFrame() {
  GameplayManager& manager = *GameplayManager::Instance;
  manager.OnSetupGameplayDone.AddListener({this, &Self::OnSetupGameplayDone});
  manager.OnGameOver.AddListener({this, &Self::OnGameOver});
  manager.OnGameWon.AddListener({this, &Self::OnGameWon});
}

int ScoreBridge::GetCurrentLevelScoreFactor() const {
  return LevelManager::Instance->IsBonusLevel() ? ScoreFactorOnBonusLevel : ScoreFactorDefault;
}

void ScoreBridge::OnSetupGameplayDone(bool didWin, bool keepScore) {
  if (didWin || keepScore) return;
  // The current score has to be cleared first, as the shown one is taken from it.
  ScoreManager::Instance->SetCurrentScore(0);
  ScoreManager::Instance->SetDiplayScoreToCurrentScore();
}

void ScoreBridge::OnGameWon(int levelIndex) {
  ScoreManager& score = *ScoreManager::Instance;
  if (CanGiveScoreOnWin) {
    // Lives are optional: without a controller they count as 0. With the default values and two
    // lives left, the bonus is 0 + 100 * 2 = 200.
    const LivesController* lives = LivesController::Instance.Get();
    score.AddToCurrentScore(ScoreOnLevelCompleteTotal +
                            ScoreOnLevelCompletePerLife * (lives ? lives->CurrentLives : 0));
  }
  score.SetDiplayScoreToCurrentScore();
}

void ScoreBridge::OnGameOver(int levelIndex) { ScoreManager::Instance->SetDiplayScoreToCurrentScore(); }

void ScoreBridge::AddDelayedValueToScore() {
  ScoreManager& score = *ScoreManager::Instance;
  // On a bonus level the default step is 1 * 5. From 97 with a current score of 100 it asks for
  // 102, and SetDisplayScore cuts that to 100.
  if (score.DisplayScore < score.CurrentScore)
    score.SetDisplayScore(score.DisplayScore + ScoreDelayedValue * GetCurrentLevelScoreFactor());
}

DESCRIBE(OnDisableRefreshScore)

void OnDisableRefreshScore::OnDestroyed() {
  // Both are checked because AddDelayedValueToScore uses the ScoreManager without a check of its
  // own.
  if (ScoreBridge::Instance && ScoreManager::Instance) ScoreBridge::Instance->AddDelayedValueToScore();
}

// --------------------------------------------------------------------------------------------------------------- zones

DESCRIBE(ScoringTextureController, FIELDS(ValueUnits, EmptyUnits, ScoringTextureDataList, EmptyDataList))

void ScoringTextureController::OnCreated() {
  if (!Instance.GetStored()) Instance = this;
}

// With spans of 20 and 20, position 50 lies 10 into the scoring span that starts at 40. Zones of 8
// and 24 Quants end at 5 and 20 within it, so the second one is found, with limits 45 to 60.
ScoringTextureController::Zone ScoringTextureController::FindZone(float position) const {
  const float place = Repeat(position, ValueUnits + EmptyUnits);
  // A place exactly at ValueUnits still belongs to the scoring span.
  const bool isEmpty = place > ValueUnits;
  const std::vector<ScoringTextureData>& zones = isEmpty ? EmptyDataList : ScoringTextureDataList;
  const float length = isEmpty ? EmptyUnits : ValueUnits;
  const float placeInSpan = isEmpty ? place - ValueUnits : place;
  int total = 0;
  for (const ScoringTextureData& zone : zones) total += zone.Quants;
  // Also keeps the division below from having a zero total.
  if (total <= 0) return {};
  const float start = position - placeInSpan;
  float end = 0;
  int passed = 0;
  for (const ScoringTextureData& zone : zones) {
    const float begin = end;
    passed += zone.Quants;
    // Taken from the running total, so rounding does not add up from zone to zone. The float comes
    // first, which avoids an integer division: 20 * 8 / 32 is 5.
    end = length * passed / total;
    if (placeInSpan <= end) return {&zone, {start + begin, start + end}};
  }
  return {};
}

float ScoringTextureController::GetValueForPosition(float position) const {
  if (const Zone zone = FindZone(position); zone.data) return zone.data->Value;
  LogError("Error - Value is outside limit - returning 0");
  return 0;
}

void ScoringTextureController::GetScoringSectionDataForPosition(float position, Color& c, float& scoringFactor,
                                                                std::string& displayText, Vector2& limits) const {
  const Zone zone = FindZone(position);
  ScoringTextureData nothing;
  // The type's default Value is 10, so it has to be cleared to score nothing.
  nothing.Value = 0;
  const bool isMissing = !zone.data && ScoringTextureDataList.empty();
  if (isMissing) Log(LogLevel::Error, "ScoringTextureController has no zones", this);
  // Without a zone at this place, as in an empty span with no EmptyDataList, the first scoring
  // zone supplies the data, while the limits keep their default.
  const ScoringTextureData& data = isMissing ? nothing : zone.data ? *zone.data : ScoringTextureDataList.front();
  c = data.Color;
  scoringFactor = data.Value;
  displayText = data.DisplayText;
  limits = zone.limits;
}

DESCRIBE(ScoringTextureData, FIELDS(Quants, Value, DisplayText, Color))
