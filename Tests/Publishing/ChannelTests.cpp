/*
 * Checks which ads and events the game asks of the channel's SDK, and what it does with the
 * answers. The SDK used here writes its calls to the log; Asked turns the lines since its last
 * call into short words, and Answers sets what the SDK will reply. A typical test clears the log
 * with Asked, opens a screen or watches a video, lets seconds pass for the reply and compares the
 * words. Their order is the order of the calls.
 */
#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Input.h"
#include "Engine/Scene/Time.h"
#include "Publishing/Channel/AdPlacements.h"
#include "Publishing/Channel/RewardedFlows.h"
#include "Publishing/Channel/StateAds.h"
#include "Publishing/Channel/UmengEvents.h"
#include "Publishing/Sdk/SDKManager.h"
#include "Tests/Core/Game.h"

using namespace engine;

namespace {

class ChannelTest : public Game {
 protected:
  // What the SDK was asked since the last call, in short: "banner no-banner native no-native inter video event:x".
  std::string Asked() {
    // Matched against the whole call, so the wording must stay equal to what the SDK logs. A call
    // that is neither listed here nor an event is left out of the result.
    static const std::pair<const char*, const char*> kNames[] = {{"show the banner 0", "banner"},
                                                                 {"hide the banner", "no-banner"},
                                                                 {"show the large native ad", "native"},
                                                                 {"hide the large native ad", "no-native"},
                                                                 {"interstitial", "inter"},
                                                                 {"rewarded video", "video"},
                                                                 {"exit", "exit"}};
    std::string asked;
    for (const LogRecord::Line& line : Logged.Lines) {
      if (!line.text.starts_with("Channel SDK: ")) continue;
      // 13 is the length of the prefix, as 6 below is that of "event ".
      const std::string call = line.text.substr(13);
      for (const auto& [text, name] : kNames)
        if (call == text) asked += (asked.empty() ? "" : " ") + std::string(name);
      if (call.starts_with("event ")) asked += (asked.empty() ? "" : " ") + call.substr(6);
    }
    // Clears the entire log, not just the SDK's lines, so errors have to be looked at before
    // calling this.
    Logged.Lines.clear();
    return asked;
  }
  ChannelAnswers& Answers() { return *ChannelSdk::Instance->Answers; }
  // A component alone on an object; switching the object is opening and closing its screen.
  template <class T>
  T& Add(const char* name) {
    return *NewObject(name)->Add<T>();
  }
};

TEST_F(ChannelTest, AdsAreShownWhenThereAreAny) {
  SDKManager& sdk = *SDKManager::Instance;
  const auto ask = [&] {
    sdk.ShowInters();
    sdk.ShowReward();
    sdk.ShowBigNative();
    return Asked();
  };
  EXPECT_EQ(ask(), "inter video native");
  EXPECT_EQ(StoredSettings::GetInt("TulvoSDKRewardAdsShowCount"), 1);
  // Without an ad at hand nothing is asked for, and the count of rewarded videos stays at 1 as
  // well.
  Answers().HasInterstitial = Answers().HasRewardVideo = Answers().HasBigNative = false;
  EXPECT_EQ(ask(), "");
  EXPECT_EQ(StoredSettings::GetInt("TulvoSDKRewardAdsShowCount"), 1);
  EXPECT_EQ(FindAllInScenes<SDKManager>().size(), 1u);
}

TEST_F(ChannelTest, BackAndHomeLeaveTheGameOnAndroid) {
  for (const bool isAndroid : {false, true}) {
    Device::SetAndroid(isAndroid);
    // Asking for the instance is what creates the manager, which then watches the keys in the
    // frames that follow.
    SDKManager::Instance.Get();
    Frames(1);
    for (const KeyCode key : {KeyCode::Escape, KeyCode::Home}) {
      Input::KeyDown(key);
      // The key is held for three frames but must ask for one exit, hence two for the two keys.
      Frames(3);
      Input::KeyUp(key);
    }
    EXPECT_EQ(Asked(), isAndroid ? "exit exit" : "");
    EXPECT_EQ(IsProgramOver(), isAndroid);
  }
  // The setting isn't part of the world, so a reset wouldn't put it back for the tests that
  // follow.
  Device::SetAndroid(false);
}

TEST_F(ChannelTest, TheLatestCallerHearsTheVideosResult) {
  OpenGame("", "",
           "First: { components: { TulvoAdsManagerBase: { postOverState: GS Post Over } } }\n"
           "Second: { components: { RebirthManager: { rebirthBtn: B, deadBtn: B } } }\n"
           "B: { components: { Button: {} } }\n");
  int rebirths = 0;
  FindInScenes<RebirthManager>()->myRebirth.AddListener([&] { ++rebirths; });
  GameplayManager::Instance->GoToSetup();
  FindInScenes<TulvoAdsManagerBase>()->WatchAdsToPassLevel();
  // Asked before the first video has answered. Both answers then go to this later caller, so there
  // are two rebirths and the level isn't passed.
  FindInScenes<RebirthManager>()->WatchAdsToRebirth();
  Seconds(3);
  EXPECT_EQ(LevelIndex(), 0);
  EXPECT_EQ(rebirths, 2);  // both videos

  // However often the screen opens, a click asks for one video.
  const Ref<SceneObject> screen = FindObject("Second");
  // Reopening must not add another listener to the button each time, or one click would ask for
  // several videos.
  for (int i = 0; i < 3; ++i) {
    screen->SetActive(false);
    screen->SetActive(true);
  }
  // Drops what the screen asked for while it was reopened, so that the click is judged alone.
  Asked();
  FindInScenes<Button>()->Click();
  EXPECT_EQ(Asked(), "video");

  // Code 0 means not watched, and the level stays; with code 1 the same call moves on to level 1.
  Answers().RewardCode = "0";
  FindInScenes<TulvoAdsManagerBase>()->WatchAdsToPassLevel();
  Seconds(3);
  EXPECT_EQ(LevelIndex(), 0);
  Answers().RewardCode = "1";
  FindInScenes<TulvoAdsManagerBase>()->WatchAdsToPassLevel();
  Seconds(3);
  EXPECT_EQ(LevelIndex(), 1);
  EXPECT_TRUE(GameplayManager::Instance->IsInGameplay());
}

TEST_F(ChannelTest, ALevelThatIsPaidForLeadsToTheNextOne) {
  const struct {
    const char* component;
    void (*watch)();
    bool isPaused;
  } kWays[] = {{"TulvoAdsManagerBase: { postOverState: GS Post Over }",
                [] { FindInScenes<TulvoAdsManagerBase>()->WatchAdsToPassLevel(); }, false},
               {"AdsManager: { nextLevelState: GS Post Over, pausedState: GS Paused, winCanvas: Screen }",
                [] { FindInScenes<AdsManager>()->WatchAds(); }, true}};
  // Each way of paying is tried under two settings that could change which level follows a loss.
  // Level 3 has to lead to 4 with all four combinations.
  for (const auto& [component, watch, isPaused] : kWays)
    for (const char* fields : {"UseBonusLevels: true", "RestartLevelOnLose: false"}) {
      SCOPED_TRACE(Join(component, " ", fields));
      World::Get().Reset();
      // Has to follow the reset, which forgets settings that have no file.
      StoredSettings::SetInt("PPKey_CurrentLevel", 3);
      OpenGame("", fields, Join("Screen: { components: { ", component, " } }\n"));
      // Starts minus unsetups. It must end at 1: the lost level was taken down and the next one
      // started exactly once. Two starts would give 2.
      int standing = 0;
      GameplayManager::Instance->OnGameStart.AddListener([&](int) { ++standing; });
      GameplayManager::Instance->OnUnsetup.AddListener([&](bool) { --standing; });
      GameplayManager::Instance->GoToSetup();
      GameplayManager::Instance->GameOver();
      watch();
      Seconds(3);
      EXPECT_EQ(LevelIndex(), 4);
      EXPECT_EQ(standing, 1);
      // The second way leaves the new level paused, the first lets it run.
      EXPECT_EQ(IsGamePaused(), isPaused);
    }
}

TEST_F(ChannelTest, ASkippedLevelIsToldToTheAnalytics) {
  for (const bool hasAnalytics : {true, false}) {
    SCOPED_TRACE(hasAnalytics);
    StoredSettings::SetInt("PPKey_CurrentLevel", 4);
    // Index 5, reached by skipping, is the sixth level, so the entries equal to 6 report: those at
    // 0, 2 and 3. The first two send six and again; the last has no field and goes by its index,
    // as event_3.
    OpenGame("", "",
             std::string("Skip: { components: { PassLevel: { pastOverState: GS Post Over } } }\n") +
                 (hasAnalytics ? "A: { components: { RiradaDovUmengManager: { riradaDovWonEvent: [6, 5, 6, 6], "
                                 "riradaDovWonField: [six, five, again] } } }\n"
                               : ""));
    GameplayManager::Instance->GoToSetup();
    Asked();
    FindInScenes<PassLevel>()->PassAds();
    Seconds(3);
    EXPECT_EQ(LevelIndex(), 5);
    // Without the analytics object the skip works the same and simply sends no event.
    EXPECT_EQ(Asked(), hasAnalytics ? "video no-native banner six again event_3" : "video no-native banner");
    World::Get().Reset();
  }
}

TEST_F(ChannelTest, RewardedVideosAreCountedUntilTold) {
  TulvoSDKUmengEventBase& events = Add<TulvoSDKUmengEventBase>("Events");
  // With no count stored nothing is told, and the call must not create the setting either.
  events.ShowRewardCountEvent(3, "x");
  EXPECT_FALSE(StoredSettings::Has("TulvoSDKRewardAdsShowCount"));
  const struct {
    int count, left;
    const char* told;
  } kCases[] = {{1, 0, "x"}, {2, 0, "x"}, {3, 3, ""}, {4, 4, ""}};
  Asked();
  for (const auto& [count, left, told] : kCases) {
    StoredSettings::SetInt("TulvoSDKRewardAdsShowCount", count);
    events.ShowRewardCountEvent(3, "x");
    EXPECT_EQ(StoredSettings::GetInt("TulvoSDKRewardAdsShowCount"), left);
    EXPECT_EQ(Asked(), told);
  }
}

TEST_F(ChannelTest, TheFirstLevelWaitsPausedUnderTheStartScreen) {
  OpenGame();
  Asked();
  Add<MyStartGame>("Start");
  Frames(1);
  EXPECT_EQ(Asked(), "banner inter");
  EXPECT_TRUE(GameplayManager::Instance->IsInMenu());
  // Pausing comes one frame after the ads; until then the game is still in the menu.
  Frames(1);
  EXPECT_TRUE(IsState<GameStatePaused>(GameLogic::Instance->CurrentState));
  EXPECT_EQ(Time::Scale, 0);
}

TEST_F(ChannelTest, TheBannerComesAgainWhilePlaying) {
  MyBannerShow& inGameTime = Add<MyBannerShow>("Game time");
  // The banner is due after about 8 seconds of game time. The 3 seconds at scale 0 don't count, so
  // 7.9 + 0.2 brings it.
  Seconds(7.9);
  EXPECT_EQ(Asked(), "");
  Time::Scale = 0;
  Seconds(3);
  EXPECT_EQ(Asked(), "");
  Time::Scale = 1;
  Seconds(0.2);
  EXPECT_EQ(Asked(), "banner");
  // Switched off so that its banners don't mix with those of the second component.
  inGameTime.GetObject().SetActive(false);

  GamePlayShowAds& inRealTime = Add<GamePlayShowAds>("Real time");
  Time::Scale = 0;
  Seconds(7.5);
  // Closing and opening starts the wait again. 15 seconds in all bring nothing, and the banner
  // comes between 7.5 and 8.5 seconds after reopening.
  inRealTime.GetObject().SetActive(false);
  inRealTime.GetObject().SetActive(true);
  Seconds(7.5);
  EXPECT_EQ(Asked(), "");
  Seconds(1);
  EXPECT_EQ(Asked(), "banner");
}

// What each screen asks when it opens, after so many seconds, and when it closes.
TEST_F(ChannelTest, ScreensAskForTheirAds) {
  // Pairs of rows lie on either side of a delay: the menu's native ad comes between 0.4 and 0.6
  // seconds, the interstitial of MyGameOver between 1.9 and 2.1. Closing asks to hide the native
  // ad even if it hadn't been shown yet.
  const struct {
    const char* component;
    const char* opened;
    double seconds;
    const char* later;
    const char* closed;
  } kCases[] = {
      {"GameOverShowAds: { nextBtn: Button }", "no-banner native inter", 2.1, "", "no-native banner"},
      {"ZivaduRuridoOverAds: { nextBtn: Button }", "no-banner native inter", 1, "", "no-native banner"},
      {"GameMenuShowAds: {}", "", 0.6, "native", "no-native banner"},
      {"GameMenuShowAds: {}", "", 0.4, "", "no-native banner"},
      {"MenuShow: {}", "", 1.1, "native", "no-native banner"},
      {"ShowAds: {}", "", 2.1, "banner inter", ""},
      {"StartShowBanner: {}", "native", 1, "", ""},
      {"MyGameWin: {}", "no-banner native inter", 1, "", ""},
      {"MyGameOver: { retryBtn: Button }", "no-banner native", 2.1, "inter", ""},
      {"MyGameOver: { retryBtn: Button }", "no-banner native", 1.9, "", ""},
  };
  for (const auto& [component, opened, seconds, later, closed] : kCases) {
    SCOPED_TRACE(Join(component, " ", seconds));
    Open(Join("Screen: { active: false, components: { ", component, " } }\nButton: {}"));
    // Taken by its place because it starts inactive, so Screen must remain the first root of the
    // content.
    const Ref<SceneObject> screen = GetActiveScene()->GetRoots()[0];
    const Ref<SceneObject> button = FindObject("Button");
    // Drops whatever was logged while the content opened.
    Asked();
    screen->SetActive(true);
    EXPECT_EQ(Asked(), opened);
    Seconds(seconds);
    EXPECT_EQ(Asked(), later);
    const bool hidesButton = std::string(component).find("Button") != std::string::npos;
    // A screen that is given a button hides it on opening and shows it again after 2 seconds, so
    // the rows of 1 and 1.9 seconds still find it hidden.
    EXPECT_EQ(button->IsActive(), !hidesButton || seconds > 2);
    screen->SetActive(false);
    EXPECT_EQ(Asked(), closed);
    World::Get().Reset();
  }
}

TEST_F(ChannelTest, TheAgeTipShowsOnce) {
  AgeTipsManager& tip = Add<AgeTipsManager>("Tip");
  // The tip has to count real time, since it must close after 3 seconds even while the game stands
  // still.
  Time::Scale = 0;
  Seconds(2.9);
  EXPECT_TRUE(tip.GetObject().IsActive());
  Seconds(0.2);
  EXPECT_FALSE(tip.GetObject().IsActive());
  // Opened a second time, the tip switches itself off within this very call, before any frame
  // could show it.
  tip.GetObject().SetActive(true);
  EXPECT_FALSE(tip.GetObject().IsActive());
}

}  // namespace
