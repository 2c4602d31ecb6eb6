/*
 * Checks the bridges between the game and its publishers: what follows a rewarded video, how often
 * interstitials come, when the skip button shows, which cohort's objects are switched on and how
 * publisher data is found. The ad and skip tests call the managers' callbacks directly instead of
 * playing a video, then read the level, the canvas or the counters. Tables of cases build a world
 * of their own for each row.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Scene/Time.h"
#include "Publishing/Bridges/Cohorts.h"
#include "Publishing/Bridges/OtherPublishers.h"
#include "Publishing/Bridges/PublisherData.h"
#include "Publishing/Bridges/SkipButton.h"
#include "Publishing/Bridges/ZandolAds.h"
#include "Tests/Core/Game.h"

using namespace engine;

namespace {

class BridgeTest : public Game {};

TEST_F(BridgeTest, VideosOfZandolLeadOnFromALoss) {
  // Only the forced next level depends on the video being watched: it moves on from level 0 to 1
  // or stays lost. The old skip plays level 0 again either way, and an intent that has nothing to
  // do with a loss leaves the game over.
  const struct {
    VideoIntentType intent;
    bool isWatched;
    int levelIndex;
    bool isPlayed;
  } kCases[] = {
      {VideoIntentType::GameOverForceNext, true, 1, true}, {VideoIntentType::GameOverForceNext, false, 0, false},
      {VideoIntentType::OldGameOverSkip, true, 0, true},   {VideoIntentType::OldGameOverSkip, false, 0, true},
      {VideoIntentType::NoRings, true, 0, false},
  };
  for (const auto& [intent, isWatched, levelIndex, isPlayed] : kCases) {
    SCOPED_TRACE(Join(intent, " ", isWatched));
    // Stored before the game opens, which reads its level from here, so that each row starts at
    // level 0.
    StoredSettings::SetInt("PPKey_CurrentLevel", 0);
    OpenGame("", "", "Ads: { components: { KestraneZandolAdsManager: { ShouldShowInterstitial: true } } }\n");
    GameplayManager::Instance->GoToSetup();
    GameplayManager::Instance->GameOver();
    KestraneZandolAdsManager::Instance->SetNextVideoIntent(intent);
    KestraneZandolAdsManager::Instance->OnRewardVideoCompletedCallback(isWatched);
    Frames(2);
    EXPECT_EQ(LevelIndex(), levelIndex);
    EXPECT_EQ(GameplayManager::Instance->IsInGameplay(), isPlayed);
    World::Get().Reset();
  }
}

TEST_F(BridgeTest, InterstitialsOfZandolArePaced) {
  KestraneZandolAdsManager& ads = *NewObject("Ads")->Add<KestraneZandolAdsManager>();
  Frames(1);
  std::string counts;
  // The count falls to 0 at the third call. It does so again at the fifth, just the second since
  // then, because 31 seconds have passed. The sixth starts from 1 once more.
  for (const double seconds : {0., 1., 1., 1., 31., 1.}) {
    Seconds(seconds);
    ads.CheckInterstitial();
    counts += ToText(ads.CurrentGames);
  }
  EXPECT_EQ(counts, "120101");
}

TEST_F(BridgeTest, TheSkipButtonWaitsAndRemembers) {
  OpenGame("", "", R"(
Ads: { components: { KestraneZandolAdsManager: {} } }
Skip:
  components:
    Canvas: {}
    GameplayRVPlacementManager: { SkipButton: B, ButtonTransform: B, SkipCanvas: Skip, UseSkipPeriod: true, SkipPeriod: 120 }
  children: { B: { components: { Button: {} } } }
)");
  GameplayRVPlacementManager& skip = *GameplayRVPlacementManager::Instance;
  const Ref<Canvas> canvas = skip.SkipCanvas;
  GameplayManager::Instance->GoToSetup();
  skip.Setup();
  EXPECT_FALSE(skip.AreObstaclesDisabledByLastWatch());
  // The wait starts here: the button is still hidden after 19.9 seconds and shown after 20.1.
  skip.OnGameSetupBeforeCarving();
  Seconds(19.9);
  EXPECT_FALSE(canvas->IsEnabled());
  Seconds(0.2);
  EXPECT_TRUE(canvas->IsEnabled());
  // A watched video has two effects at once: the button goes, and the obstacles count as disabled
  // from this time on.
  KestraneZandolAdsManager::Instance->OnRewardVideoCompletedCallback(true);
  EXPECT_FALSE(canvas->IsEnabled());
  EXPECT_TRUE(skip.AreObstaclesDisabledByLastWatch());

  // The stored time is read back as it was, whatever the hour.
  const std::time_t watched = skip.LastWatchDateTime;
  // Setup reads the time back from its stored text, so it must come out equal to the second.
  skip.Setup();
  EXPECT_EQ(skip.LastWatchDateTime, watched);
  // The two differ only in the hour, 17 and 05, which a twelve-hour clock would both read as 5.
  // Character 11 is the first digit of the hour.
  for (const char* text : {"2021_06_30_17_05_09", "2021_06_30_05_05_09"}) {
    StoredSettings::SetText("LastWatchedSkipTime", text);
    skip.Setup();
    EXPECT_EQ(std::localtime(&skip.LastWatchDateTime)->tm_hour, text[11] == '1' ? 17 : 5);
  }
  // A text that is no time counts as never having watched.
  StoredSettings::SetText("LastWatchedSkipTime", "yesterday");
  skip.Setup();
  EXPECT_FALSE(skip.AreObstaclesDisabledByLastWatch());
}

TEST_F(BridgeTest, EachCohortGetsItsOwnGame) {
  const struct {
    const char* cohort;
    const char* shown;
  } kCases[] = {{"", "A"},
                {"OverrideSavedCohortIndexValue: 1", "B"},
                {"ShouldOverrideCohortIndex: true, OverrideCohortIndexValue: 1", "B"},
                {"OverrideSavedCohortIndexValue: 5", "A"}};
  // The cohort manager stands before or after the manager that asks for the cohort, and the
  // outcome must not depend on that order.
  for (const char* order : {"before", "after"})
    for (const auto& [cohort, shown] : kCases) {
      SCOPED_TRACE(Join(order, " ", cohort));
      // Index 1 picks the second entry, Other, which shows B. Index 5 is beyond the list of two
      // and falls back to the first, as does giving no index.
      const std::string manager = Join("Cohorts: { components: { KestraneZandolCohortManager: { ", cohort, " } } }\n");
      Open((std::string(order) == "before" ? manager : "") + R"(
Tests:
  components:
    Kestrane::ABTestingManager:
      SetupableDataPerCohortList:
        - { Name: Control, CustomAbTestingBehaviourList: ShowA }
        - { Name: Other, CustomAbTestingBehaviourList: ShowB }
ShowA: { components: { ABTestObjectsOnOff: { ObjectsToActivate: A } } }
ShowB: { components: { ABTestObjectsOnOff: { ObjectsToActivate: B } } }
A: { active: false }
B: { active: false }
)" + (std::string(order) == "after" ? manager : ""));
      Frames(2);
      // Both objects exist but begin inactive, and FindObject serves here to tell whether one is
      // active. Exactly one of them may be found.
      EXPECT_EQ(FindObject("A") ? "A" : "B", std::string(shown));
      EXPECT_NE(static_cast<bool>(FindObject("A")), static_cast<bool>(FindObject("B")));
      World::Get().Reset();
    }
}

TEST_F(BridgeTest, PublishersAreFoundByTheirExactID) {
  const Ref<PublisherSceneDataManagerSO> data = Make<PublisherSceneDataManagerSO>();
  // Two entries share an ID on purpose: the earlier one is returned. A different case is a
  // different ID, which gives an empty reference and a line in the log.
  for (const char* id : {"Tavu", "Nesk", "Tavu"}) {
    data->PublisherSceneDataSOList.push_back(Make<PublisherSceneDataSO>());
    data->PublisherSceneDataSOList.back()->PublisherID = id;
  }
  EXPECT_EQ(data->GetPublisherSceneDataSOForID("Tavu"), data->PublisherSceneDataSOList[0]);
  EXPECT_FALSE(data->GetPublisherSceneDataSOForID("tavu"));
  EXPECT_TRUE(Logged.Has("PublisherSceneDataSO with id \"tavu\" not found"));
}

}  // namespace
