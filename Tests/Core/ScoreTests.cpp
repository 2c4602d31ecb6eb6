/*
 * Plays short levels in scenes built from text and checks what they do to score, lives and
 * progress, then looks up values on a track of zones. A level test opens the scene, attaches its
 * listeners, calls GoToSetup and then changes values through the controllers' Instance pointers.
 * The listeners append to one string, so a single comparison checks the values, their order and
 * that no further call came. GoOn moves to the next level, which shows what a win or a loss
 * carries over.
 */
#include "Engine/Interface/Widgets.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Core/Progress.h"
#include "ZidFramework/Core/Score.h"

namespace {

struct ScoreTest : Game {};

TEST_F(ScoreTest, TheScoreLivesAsLongAsThePlayerWins) {
  // The best score has to be stored before the scene opens, so that 120 beats it and the later 110
  // does not.
  engine::StoredSettings::SetInt("PPKey_MaxScore", 100);
  OpenGame("", "UseBonusLevels: true, BonusLevelMod: 2",
           "Score: { components: { ScoreManager: {}, ScoreBridge: {}, LivesController: {}, LivesBridge: {} } }");
  ScoreManager& score = *ScoreManager::Instance;
  std::string heard;
  score.OnMaxScoreChanged.AddListener([&](int best) { heard += engine::Join("best", best, " "); });
  score.OnCurrentScoreChangedNewRecordReached.AddListener([&](bool isRecord) { heard += isRecord ? "record " : "- "; });
  GameplayManager::Instance->GoToSetup();
  score.AddToCurrentScore(120);
  score.SetCurrentScore(110);
  // The first dash comes from GoToSetup. Then 120 beats 100 and reports the new best before the
  // record flag, and 110 reports no record.
  EXPECT_EQ(heard, "- best120 record - ");
  EXPECT_EQ(engine::StoredSettings::GetInt("PPKey_MaxScore"), 120);
  // A display value above the current score ends up at the current score, 110.
  score.SetDisplayScore(500);
  EXPECT_EQ(score.DisplayScore, 110);
  LivesController::Instance->LoseALife();
  GameplayManager::Instance->GameWon();
  // One life was lost and two are left, so 110 + 2 * 100 = 310.
  EXPECT_EQ(score.CurrentScore, 310);  // a hundred for each life
  GoOn();
  EXPECT_EQ(score.CurrentScore, 310);

  // In a bonus level a pickup that arrives counts five times.
  const auto pickup = engine::NewObject("Pickup");
  pickup->Add<OnDisableRefreshScore>();
  score.AddToCurrentScore(7);
  // The display goes from 310 to 315, still 2 short of the current score of 317. The frame
  // afterwards lets the destruction take effect.
  engine::Destroy(pickup);
  Frames(1);
  EXPECT_EQ(score.DisplayScore, 315);
  // Delivers the 2 points still held back, so the display catches up at 317.
  ScoreBridge::Instance->AddDelayedValueToScore();
  EXPECT_EQ(score.DisplayScore, 317);

  GameplayManager::Instance->GameOver();
  LevelManager::Instance->UseBonusLevels = false;
  GoOn();
  // Going on after a loss clears the current score, whereas the 310 survived the win above. The
  // best score stays.
  EXPECT_EQ(score.CurrentScore, 0);
  EXPECT_EQ(score.MaxScore, 317);
}

TEST_F(ScoreTest, TheLastLifeIsTheLevel) {
  OpenGame("", "", R"(
Lives: { components: { LivesController: {}, LivesBridge: {}, LivesView: { LivesImageList: [ One, Two, Three ] } } }
One: { components: { Image: {} } }
Two: { components: { Image: {} } }
Three: { components: { Image: {} } }
)");
  GameplayManager::Instance->GoToSetup();
  LivesController& lives = *LivesController::Instance;
  std::string heard;
  lives.OnLivesChanged.AddListener([&](int before, int now) { heard += engine::Join(before, ">", now, " "); });
  lives.OnLifeLost.AddListener([&](int left) { heard += engine::Join("lost", left, " "); });
  EXPECT_TRUE(lives.HasAllLives());
  lives.LoseALife();
  const auto& images = engine::FindInScenes<LivesView>()->LivesImageList;
  EXPECT_EQ(images[1]->Color, engine::Color::White);
  // Going from three lives to two marks the image at index 2, so images are used up from the end
  // of the list.
  EXPECT_EQ(images[2]->Color, engine::Color::Red);
  // Only two lives are left for these three calls. The last one finds none and must not report
  // anything.
  for (int i = 0; i < 3; ++i) lives.LoseALife();
  EXPECT_EQ(heard, "3>2 lost2 2>1 lost1 1>0 lost0 ");
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
}

TEST_F(ScoreTest, ProgressIsShownAndNeverGoesBack) {
  OpenGame("", "", R"(
Progress:
  components:
    ProgressController: { ProgressPointValues: [ 0.5, 0.8 ] }
    ProgressView: { ProgressSlider: Bar, ProgressText: Hidden, ProgressText_RichText: Percent }
Bar: { components: { Slider: {} } }
Hidden: { active: false, components: { Label: {} } }
Percent: { components: { RichLabel: {} } }
)");
  GameplayManager::Instance->GoToSetup();
  ProgressController& progress = *ProgressController::Instance;
  std::string heard;
  progress.OnProgressValueChanged.AddListener([&](float value) { heard += engine::Join(value, " "); });
  progress.OnReportProgressPointPassed.AddListener([&] { heard += "passed "; });
  // 0.457 lies below the 0.5 already reached and is dropped without a call. 0.9 lies beyond both
  // points, 0.5 and 0.8, yet a single "passed" is heard.
  for (float value : {0.5f, 0.457f, 0.9f, 0.95f}) progress.SetProgress(value);
  EXPECT_EQ(heard, "0.5 0.9 passed 0.95 ");
  ProgressView& view = *engine::FindInScenes<ProgressView>();
  EXPECT_EQ(view.ProgressText_RichText->Text, "95%");

  view.UseSmoothedProgressDisplay = true;
  progress.SetProgress(1);
  Frames(1);
  // The slider starts from 0.95 and may cover only part of the way to 1 in one frame.
  EXPECT_LT(view.ProgressSlider->GetValue(), 0.97f);
  Seconds(2);
  EXPECT_NEAR(view.ProgressSlider->GetValue(), 1, 0.01f);
  GameplayManager::Instance->GameWon();
  GoOn();
  // Smoothing is still switched on here, so an exact 0 shows that a new level skips it.
  EXPECT_EQ(view.ProgressSlider->GetValue(), 0);  // at once
  EXPECT_FALSE(progress.ProgressPointsPassed[0]);
}

TEST_F(ScoreTest, ATrackOfZonesRepeats) {
  Open(R"(
Track: { components: { ScoringTextureController: {
  ScoringTextureDataList: [ { Value: 1 }, { Value: 2, DisplayText: x2 } ], EmptyDataList: [ { Value: 0 } ] } } }
)");
  const ScoringTextureController& track = *ScoringTextureController::Instance;
  // The values fit a pattern 40 long: 1 up to 10, 2 up to 20, then 0. So 45 falls on 5 and -25 on
  // 15. A border belongs to the section before it, which is why 10 still gives 1.
  const std::pair<float, float> kPlacesAndValues[] = {{0, 1}, {10, 1}, {10.5f, 2}, {20, 2}, {30, 0}, {45, 1}, {-25, 2}};
  for (const auto& [place, value] : kPlacesAndValues) EXPECT_EQ(track.GetValueForPosition(place), value) << place;
  engine::Color color;
  engine::Vector2 limits;
  std::string text;
  float factor = 0;
  track.GetScoringSectionDataForPosition(55, color, factor, text, limits);
  EXPECT_EQ(text, "x2");
  // The limits are places on the track itself, not within the repeating pattern.
  EXPECT_EQ(limits, engine::Vector2(50, 60));

  // The variables still hold the results for "x2", so the checks below show that a lookup without
  // zones resets them, and that it logs one line.
  ScoringTextureController::Instance->ScoringTextureDataList.clear();
  track.GetScoringSectionDataForPosition(55, color, factor, text, limits);
  EXPECT_EQ(factor, 0);
  EXPECT_EQ(text, "");
  EXPECT_EQ(Logged.Lines.size(), 1u);
}

}  // namespace
