#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Core/StoredValues.h"

// The score of this run of levels, the one that is shown, which may lag behind, and the best ever.
class ScoreManager : public engine::Component {
 public:
  inline static Singleton<ScoreManager> Instance;
  static constexpr const char* PPKey_MaxScore = "PPKey_MaxScore";

  bool IsScoringAllowed = true;  // for scores that come from somewhere on the screen
  StoredValue<int> MaxScore{PPKey_MaxScore};
  int CurrentScore = 0;
  int DisplayScore = 0;

  SafeEvent<int> OnCurrentScoreChanged;
  SafeEvent<int> OnMaxScoreChanged;
  SafeEvent<bool> OnCurrentScoreChangedNewRecordReached;   // after each change: whether it is the best ever
  SafeEvent<int, engine::Vector2> OnScoreAddedAtPosition;  // how much, and where on the screen in pixels
  SafeEvent<int> OnDisplayScoreChanged;

  void SetCurrentScore(int newValue);
  void AddToCurrentScore(int addValue);
  void AddToCurrentScore(int addValue, const engine::Vector2& screenSpacePosition);
  void SetDisplayScore(int newDisplayScore);  // never above the current one
  void SetDiplayScoreToCurrentScore() { SetDisplayScore(CurrentScore); }
  void SetMaxScore(int value);
  void ResetMaxScore() { SetMaxScore(0); }
  void LoadMaxScore();

  void OnCreated() override { LoadMaxScore(); }
  COMPONENT(ScoreManager, engine::Component)
};

// Ties the score to the levels.
class ScoreBridge : public engine::Component {
 public:
  inline static Singleton<ScoreBridge> Instance;

  int ScoreDelayedValue = 1;  // by which the shown score catches up, times the level's factor
  bool CanGiveScoreOnWin = true;
  int ScoreOnLevelCompleteTotal = 0;
  int ScoreOnLevelCompletePerLife = 100;
  int ScoreFactorDefault = 1;
  int ScoreFactorOnBonusLevel = 5;

  int GetCurrentLevelScoreFactor() const;
  void AddDelayedValueToScore();

  void OnFirstFrame() override;

 private:
  void OnSetupGameplayDone(bool didWin, bool keepScore);
  void OnGameWon(int levelIndex);
  void OnGameOver(int levelIndex);
  COMPONENT(ScoreBridge, engine::Component)
};

// On a pickup that flies to the score: the score shown goes up as it arrives.
class OnDisableRefreshScore : public engine::Component {
 public:
  void OnDestroyed() override;
  COMPONENT(OnDisableRefreshScore, engine::Component)
};

// A zone of a track that repeats.
struct ScoringTextureData {
  int Quants = 8;  // its share of the length
  float Value = 10;
  std::string DisplayText;
  engine::Color Color = engine::Color::White;
  RECORD(ScoringTextureData)
};

// Says what a place on a track scores: a span of zones, then an empty one, and so on.
class ScoringTextureController : public engine::Component {
 public:
  inline static Singleton<ScoringTextureController> Instance;

  float ValueUnits = 20;  // length of the span that scores, and of the one that follows
  float EmptyUnits = 20;
  std::vector<ScoringTextureData> ScoringTextureDataList;
  std::vector<ScoringTextureData> EmptyDataList;

  float GetValueForPosition(float position) const;
  void GetScoringSectionDataForPosition(float position, engine::Color& c, float& scoringFactor,
                                        std::string& displayText,
                                        engine::Vector2& limits) const;  // where the zone begins and ends

  void OnCreated() override;

 private:
  struct Zone {
    const ScoringTextureData* data = nullptr;
    engine::Vector2 limits;
  };
  Zone FindZone(float position) const;
  COMPONENT(ScoringTextureController, engine::Component)
};
