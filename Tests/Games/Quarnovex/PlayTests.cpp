/*
 * Plays the game from start to end with one finger and checks what the player gets to see:
 * winning, losing, pausing, skipping, ads, offers and stored progress. Time moves on only in the
 * fixture's Frames and Seconds, so the waits between taps belong to the scenario and shortening
 * them can change the result. The runner, the level manager and the SDK are looked up through
 * singletons or the open scenes, which makes a launch the first step wherever they are used. Where
 * an SDK answer matters, it is set before the step that asks for it.
 */
#include <cstdio>
#include <set>

#include "Games/DedivudodAri2/DedivudodAri2LevelController.h"
#include "Tests/Games/Quarnovex/Game.h"

using namespace engine;

namespace {

TEST_F(QuarnovexGame, IsWonAndGoesOnAtTheStoredLevel) {
  const std::string settings = testing::TempDir() + "QuarnovexSettings.json";
  // A file left by an earlier run would start the game at a later level. Removing one that doesn't
  // exist merely fails, and the result is ignored.
  std::remove(settings.c_str());
  StoredSettings::Open(settings);
  Launch();
  EXPECT_TRUE(Logged.Has("Login successful, enter the game..."));
  EXPECT_EQ(GetActiveScene()->Name, "GameplayScene_Quarnovex_RichText");
  EXPECT_TRUE(IsSeen("Start Screen"));
  EXPECT_TRUE(IsSeen("Guide"));
  EXPECT_EQ(Time::Scale, 0);

  TapAt({0.5f, 0.3f});
  EXPECT_FALSE(IsSeen("Start Screen"));
  Seconds(1);
  EXPECT_EQ(Runner()->DistanceCurrent, 0);  // it waits for the first drag
  Drag(0.1f);
  Seconds(1);
  // The runner covers about 10 units in a second; the few frames of the drag itself fit into the
  // tolerance. The drag of a tenth of the screen moves it by 0.7, which makes 7 for a full width.
  EXPECT_NEAR(Runner()->DistanceCurrent, 10, 0.5f);
  EXPECT_NEAR(Runner()->XCurrent, 0.7f, 0.01f);

  // No finger touches the screen in this time, so level 1 has to be won by running straight on
  // from x = 0.7.
  Seconds(16.5);
  EXPECT_TRUE(GameplayManager::Instance->IsGameWon());
  EXPECT_GT(Stage(), 0);
  EXPECT_TRUE(IsSeen("Stages Card"));
  EXPECT_FALSE(IsSeen("Level UI"));
  Tap("Next Button");
  EXPECT_TRUE(GameplayManager::Instance->IsGameWon());  // the button rests at first
  Seconds(4);                                           // an ad came and went
  Tap("Next Button");
  Seconds(2);
  EXPECT_EQ(Level(), 2);
  EXPECT_TRUE(IsSeen("Start Screen"));
  EXPECT_EQ(Stage(), 0);

  // The program is killed after this frame, and starts anew.
  StoredSettings::Flush();
  // Launch gets no number below and so writes no level: the 2 has to come from the settings
  // flushed above.
  World::Get().Reset();
  StoredSettings::Open(settings);
  Launch();
  EXPECT_EQ(Level(), 2);
  TapAt({0.5f, 0.3f});
  EXPECT_EQ(TextOf("Number"), "2");
}

TEST_F(QuarnovexGame, IsLostOnAnObstacleAndPlayedAgain) {
  StartLevel(4);
  // A drag by nothing still counts as the first drag. It sets the runner off in the middle of the
  // road, where this level has an obstacle.
  Drag(0);
  // The bound of 600 frames turns a run without a collision into a failed assertion instead of an
  // endless loop.
  for (int i = 0; i < 600 && !GameplayManager::Instance->IsGameLost(); ++i) Frames(1);
  ASSERT_TRUE(GameplayManager::Instance->IsGameLost());
  const float distance = Runner()->DistanceCurrent;
  Seconds(4);
  EXPECT_EQ(Runner()->DistanceCurrent, distance);
  Tap("Retry Button");
  Seconds(0.5);
  EXPECT_EQ(Level(), 4);
  EXPECT_TRUE(IsSeen("Start Screen"));
  // The runner of the lost level must be gone, not left standing beside the new one.
  EXPECT_EQ(FindAllInScenes<QuarnovexPlayerController>().size(), 1u);
}

TEST_F(QuarnovexGame, BeginsAnewFromAnywhere) {
  StartLevel(2);
  const int pieces = static_cast<int>(FindAllInScenes<QuarnovexEvolutionPickupController>().size());
  // This reference is used after both resets, so the camera has to be an object that outlives
  // them. The pose is a copy and keeps the values from before the first run.
  const Transform& camera = FindObject("Camera")->GetTransform();
  const Vector3 pose = camera.GetLocalPosition();
  // The first round resets out of a won level, the second out of the run that the end of the first
  // round has set off.
  for (const bool isWon : {true, false}) {
    if (isWon) {
      Runner()->OnGameWon.Invoke();
      GameplayManager::Instance->GameWon();
      Seconds(0.5);
      EXPECT_NE(camera.GetLocalPosition(), pose);
    }
    LevelManager::Instance->ResetCurrentLevelIndexTo0();
    Frames(3);
    EXPECT_EQ(Level(), 1);
    EXPECT_TRUE(IsSeen("Start Screen"));
    EXPECT_EQ(camera.GetLocalPosition(), pose);
    EXPECT_EQ(FindAllInScenes<QuarnovexPlayerController>().size(), 1u);
    // The pieces were counted on level 2 and this is level 1, so no exact number is expected.
    // Pieces left lying from the level before would push the count up towards the double.
    EXPECT_LT(static_cast<int>(FindAllInScenes<QuarnovexEvolutionPickupController>().size()), pieces * 2);
    TapAt({0.5f, 0.3f});
    Drag(0);
    EXPECT_GT(Runner()->DistanceCurrent, 0);
  }
}

TEST_F(QuarnovexGame, SkipsALevelForAVideo) {
  StartLevel(4);
  // The run is ended by a direct call instead of a collision. After the wait the skip button must
  // be there, as Tap asserts it.
  Runner()->Stop();
  Seconds(4);
  // Code "0" stands for a video without a reward: the level stays, and the button must remain for
  // the second try with "1".
  ChannelSdk::Instance->Answers->RewardCode = "0";
  Tap("Skip Button");
  Seconds(3);
  EXPECT_EQ(Level(), 4);
  ChannelSdk::Instance->Answers->RewardCode = "1";
  Tap("Skip Button");
  Seconds(3);
  EXPECT_EQ(Level(), 5);
  EXPECT_TRUE(IsSeen("Start Screen"));
}

TEST_F(QuarnovexGame, StandsStillWhilePaused) {
  StartLevel(1);
  Drag(0);
  Seconds(1);
  Tap("Pause Button");
  const float distance = Runner()->DistanceCurrent;
  // If the pause let this drag through, the runner would go aside by about 1.4, at 7 units for a
  // screen's width.
  Drag(0.2f);
  Seconds(2);
  EXPECT_EQ(Runner()->DistanceCurrent, distance);
  EXPECT_NEAR(Runner()->XCurrent, 0, 0.01f);
  EXPECT_FALSE(IsSeen("Start Screen"));
  Tap("Resume Button");
  Seconds(1);
  // One second brings about 10 units; 9 leaves room for the first frames after the pause.
  EXPECT_GT(Runner()->DistanceCurrent, distance + 9);
}

TEST_F(QuarnovexGame, OffersABetterStartForAVideo) {
  const struct {
    int level;
    const char* panel;
    const char* code;
    int stage;  // after the video
  } kCases[] = {{3, "Frog Panel", "1", 1}, {10, "Ape Panel", "1", 2}, {15, "Ape Panel", "0", 0}, {7, "Guide", "1", 0}};
  // A rewarded video lifts the runner to stage 1 from the frog's panel and to stage 2 from the
  // ape's. Level 15 tries the refused reward, which leaves stage 0, and level 7 has no offer, just
  // the guide.
  for (const auto& [level, panel, code, stage] : kCases) {
    SCOPED_TRACE(level);
    Launch(level);
    ChannelSdk::Instance->Answers->RewardCode = code;
    EXPECT_TRUE(IsSeen(panel));
    if (std::string(panel) != "Guide") {
      EXPECT_FALSE(IsSeen("Guide"));
      // The way to decline appears only after a while, which is why StartLevel waits three seconds
      // before it taps there.
      EXPECT_FALSE(IsSeen("Decline"));
      Tap("Watch");
      Seconds(4);
      // After a reward the panel closes by itself. Without one it stays until it is declined.
      EXPECT_EQ(IsSeen(panel), std::string(code) != "1");
      EXPECT_EQ(Stage(), stage);
      if (IsSeen(panel)) Tap("Decline");
      EXPECT_FALSE(IsSeen(panel));
    }
    World::Get().Reset();
  }
}

TEST_F(QuarnovexGame, NoLevelIsLikeAnother) {
  // The fixture's constructor has opened the pack, so the levels can be read without launching the
  // game.
  const auto& levels = FindAsset<LevelDataManager>("Levels")->LevelData;
  std::set<std::string> texts;
  // Equal texts fall together in the set, so a copied level makes it smaller than the list. The
  // cast to a reference throws if a level holds another kind of data.
  for (const Ref<LevelDataBaseSO>& level : levels)
    texts.insert(
        dynamic_cast<LevelDataFromTextBaseSerializable&>(*level->GetSerializableLevelData()).LevelDataAreaString);
  EXPECT_GE(levels.size(), 12u);
  EXPECT_EQ(texts.size(), levels.size());
}

TEST_F(QuarnovexGame, AnAdClosesByItselfOrByATap) {
  Launch(1);
  for (const bool isTapped : {true, false}) {
    SDKManager::Instance->ShowInters();
    Frames(2);
    EXPECT_TRUE(IsSeen("ChannelInterstitial"));
    if (isTapped) {
      TapAt({0.5f, 0.5f});
    } else {
      Seconds(1.6);
    }
    EXPECT_FALSE(IsSeen("ChannelInterstitial"));
    EXPECT_TRUE(IsSeen("Start Screen"));  // the tap was the ad's
  }
}

TEST_F(QuarnovexGame, WaitsAtTheStartUntilALoginSucceeds) {
  OpenStart();
  // The answer has to change before the first frame runs. Launch would already have let a second
  // go by, hence the bare OpenStart.
  ChannelSdk::Instance->Answers->LogsIn = false;
  Seconds(1);
  EXPECT_TRUE(Logged.Has("Login failed!"));
  EXPECT_EQ(GetActiveScene()->Name, "Start");
  ChannelSdk::Instance->Answers->LogsIn = true;
  SDKManager::Instance->Login();
  Seconds(1);
  EXPECT_EQ(GetActiveScene()->Name, "GameplayScene_Quarnovex_RichText");
}

}  // namespace
