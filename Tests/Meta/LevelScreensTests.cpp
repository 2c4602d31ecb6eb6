/*
 * Plays a small packed game through its start, play, pause, win and lose screens and checks what
 * runs, what stands still and what takes a touch. Most tests open the pack's first scene with
 * Start, touch named objects through Tap, and read the outcome back with Seen and TextOf. The
 * World, the Pack and the managers are shared by the whole process, so a test that starts the
 * scene again in a loop resets the World first, and the destructor clears up behind each test.
 */
#include <set>

#include "Engine/Content/Pack.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Pointer.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "Publishing/Sdk/SDKManager.h"
#include "Tests/Play.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Meta/AudioManager.h"
#include "ZidFramework/Meta/LevelScreens.h"

using namespace engine;

namespace {

class StockScreens : public Play {
 protected:
  ~StockScreens() override {
    World::Get().Reset();
    Pack::Get().Close();
  }
  // The flag and the listeners are set after the scene is opened but before its first five frames,
  // so a level set up at the start is already counted in Standing. The listeners hold this
  // fixture, and the destructor resets the World while Standing still exists.
  void Start(bool showsLevel = true) {
    Pack& pack = Pack::Get();
    pack.Open("Tests/Packs/LevelGame");
    World::Get().Open(pack.GetSceneName(0), pack.GetScene(0), 0);
    FindInScenes<LevelScreens>()->ShowsLevelAtStart = showsLevel;
    const auto rules = FindInScenes<GameplayBehaviourEventEffect>();
    rules->OnSetup.AddListener([this] { ++Standing; });
    rules->OnUnsetup.AddListener([this] { --Standing; });
    Frames(5);
  }
  // The object's position is used as the touch position, and the finger stays down for two frames.
  // Each tap costs over half a second of play, which tests with timed steps must reckon with.
  void Tap(const std::string& name) {
    Seconds(0.5);
    const Vector3 at = FindObject(name)->GetTransform().GetPosition();
    Input::Down(0, at.x, at.y);
    Frames(2);
    Input::Up(0, at.x, at.y);
    Frames(5);
  }
  // The names come in the fixed order of the list, not in the order of appearance: a pause over a
  // running level reads "PlayPause". With no screen running the result is empty.
  static std::string Seen() {
    std::string seen;
    for (const std::string name : {"Start", "Play", "Pause", "Win", "Lose"})
      if (const auto screen = FindObject(name + " Screen"); screen && screen->Find<Canvas>()->IsRunning()) seen += name;
    return seen;
  }
  static std::string TextOf(const std::string& name) { return FindObject(name)->Find<RichLabel>()->Text; }
  static GameplayManager& Manager() { return *GameplayManager::Instance; }

  int Standing = 0;  // levels that were set up and not taken down
};

TEST_F(StockScreens, LeadThroughTheGame) {
  for (const bool showsLevel : {true, false}) {
    SCOPED_TRACE(showsLevel);
    World::Get().Reset();
    // Zeroed after the reset, so nothing that the old scene reports while it goes can enter the
    // new count.
    Standing = 0;
    Start(showsLevel);
    const auto expect = [&](const char* screens, int level, bool isRunning) {
      EXPECT_EQ(Seen(), screens);
      EXPECT_EQ(TextOf("Level Number"), "LEVEL " + std::to_string(level)) << screens;
      EXPECT_EQ(Manager().IsInGameplay(), isRunning) << screens;
      EXPECT_EQ(Time::Scale == 0, IsGamePaused()) << screens;
      // The truth value counts as 1 or 0, so a level set up twice without being taken down gives 2
      // and fails. Zero is right on the Start screen alone, and there just when showsLevel is
      // false.
      EXPECT_EQ(Standing, showsLevel || Seen() != "Start") << screens;
    };
    expect("Start", 1, false);
    Tap("Play");
    expect("Play", 1, true);
    for (const char* button : {"Resume", "Restart"}) {
      Tap("Pause");
      expect("PlayPause", 1, false);
      Tap(button);
      expect("Play", 1, true);
    }
    Manager().GameWon();
    expect("", 1, false);  // the last blow is seen first
    Seconds(0.8);
    expect("Win", 1, false);
    Input::Down(0, 360, 320);  // a finger that still plays
    Frames(1);
    Input::Up(0, 360, 320);
    Frames(1);
    expect("Win", 1, false);
    // Next raises the level from 1 to 2, while the Win screen still showed 1. The loss below,
    // followed by Again, must leave it at 2.
    Tap("Next");
    expect("Play", 2, true);
    Manager().GameOver();
    Seconds(0.8);
    expect("Lose", 2, false);
    Tap("Again");
    expect("Play", 2, true);
    Tap("Pause");
    Tap("Sound Switch");
    EXPECT_FALSE(AudioManager::Instance->IsUnmuted);
    Tap("Home");
    expect("Start", 2, false);
    Tap("Play");
    GameLogic::Instance->ChangeState<GameStatePaused>();  // the game's own pause
    expect("", 2, false);
    EXPECT_FALSE(SDKManager::Instance.GetStored());
  }
  EXPECT_EQ(Logged.Count(LogLevel::Error) + Logged.Count(LogLevel::Warning), 0);
}

TEST_F(StockScreens, TheFirstMoveIsTheOneAfterPlay) {
  for (const bool showsLevel : {true, false}) {
    SCOPED_TRACE(showsLevel);
    World::Get().Reset();
    Start(showsLevel);
    const auto drags = FindInScenes<GameplayBehaviourInputManagerDraggable>();
    drags->CheckPointerOverObjects = false;
    int releases = 0;
    // Listening begins before Play is tapped, so the lifting finger of that very tap would be
    // counted if it reached the game.
    drags->OnDragReleased.AddListener([&] { ++releases; });
    Tap("Play");
    EXPECT_EQ(releases, 0);
    const auto hint = FindObject("Hint")->Find<CanvasGroup>();
    EXPECT_EQ(hint->Alpha, 1);

    Input::Down(0, 300, 500);
    Frames(1);
    Input::Move(0, 300, 550);
    Frames(1);
    EXPECT_NEAR(FindInScenes<JoystickController>()->DeltaOffset.y, 0.5f, 0.02f);
    EXPECT_EQ(hint->Alpha, 0);
    Input::Up(0, 300, 550);
    Frames(1);
    EXPECT_EQ(releases, 1);
  }
}

// The place is given to the body but read from the object's transform, so the two must agree once
// the Start screen is up. It needs the default of Start, with which a level stands behind that
// screen.
TEST_F(StockScreens, ABodyIsSeenWhereTheLevelPutItBehindTheStartScreen) {
  Start();
  Tap("Play");
  const Ref<Rigidbody> body = NewObject("Ball")->Add<Rigidbody>();
  FindInScenes<GameplayBehaviourEventEffect>()->OnSetup.AddListener([body] { body->SetPosition({7, 0, 0}); });
  Tap("Pause");
  Tap("Home");
  EXPECT_EQ(Seen(), "Start");
  EXPECT_NEAR(body->GetTransform().GetPosition().x, 7, 0.01f);
}

TEST_F(StockScreens, OnlyThePauseButtonTakesTouchesInPlay) {
  Start();
  Tap("Play");
  // A set keeps each name once, however many points of the grid hit it. The points lie 20 apart,
  // so something narrower could slip between them.
  std::set<std::string> takers;
  for (int x = 0; x < Screen::Width; x += 20)
    for (int y = 0; y < Screen::Height; y += 20)
      if (const auto taker = FindInterfaceAt(Vector2(x, y))) takers.insert(taker->Name);
  EXPECT_EQ(takers, std::set<std::string>{"Pause"});
}

TEST_F(StockScreens, SpeakTheDevicesLanguage) {
  const std::pair<const char*, const char*> kCases[] = {
      {"de-DE", "Hop|Drag to steer, and reach the flag|3 flags left|LEVEL 1"},
      {"zh-CN", "Hop|拖动来转向，冲向旗子|还剩 3 面旗子|第 1 关"}};
  for (const auto& [locale, texts] : kCases) {
    World::Get().Reset();
    // The locale has to be there before Start, as the texts are filled while the scene comes up.
    // German is expected to read in English.
    Device::SetLocale(locale);
    Start();
    EXPECT_EQ(TextOf("Game Title") + "|" + TextOf("How To Play") + "|" + TextOf("Flags") + "|" + TextOf("Level Number"),
              texts);
  }
}

// The localization leaves the game's object while that is being created; the services come next in line.
TEST_F(StockScreens, TheMusicPlaysFromTheStart) {
  Start();
  EXPECT_TRUE(AudioManager::Instance->AudioSourceMusic->IsPlaying());
}

TEST_F(StockScreens, LeavingALevelTakesItsLargeAdAway) {
  Start();
  Tap("Play");
  Manager().GameWon();
  SDKManager::Instance->ShowBigNative();
  // Proves that the card came up at all; without this its absence after Next would say nothing.
  EXPECT_TRUE(FindObject("Card"));
  Seconds(0.8);
  Tap("Next");
  EXPECT_FALSE(FindObject("Card"));
  SDKManager::Instance->ShowBigNative();
  Tap("Pause");
  Tap("Home");
  EXPECT_FALSE(FindObject("Card"));
}

TEST_F(StockScreens, PlayWaitsUnderAnAd) {
  Start();
  Tap("Play");
  ChannelSdk::Instance->Answers->AdSeconds = 3;
  double now = Time::Now;
  SDKManager::Instance->ShowInters();
  // The scale isn't zero here, yet the clock must not move while the ad is up.
  Time::Scale = 0.5f;  // a game in slow motion doesn't know of it
  Seconds(2);
  EXPECT_EQ(Time::Now, now);
  // Tap waits half a second, so the touch comes about 2.5 seconds into an ad of 3: it is the touch
  // that ends it.
  Tap("ChannelInterstitial");
  EXPECT_GT(Time::Now, now);
  now = Time::Now;
  SDKManager::Instance->ShowReward();
  Seconds(2);
  EXPECT_EQ(Time::Now, now);
  // Nobody taps this time: four seconds in all outlast the 3 set above, and the ad ends by itself.
  Seconds(2);
  EXPECT_GT(Time::Now, now);
}

TEST_F(StockScreens, AStockTextIsChangedAsEitherKindOfLabel) {
  Pack::Get().Open("Tests/Packs/LevelGame");
  // TextOf finds the copy as a RichLabel and the count finds it as a Label, so the text must have
  // changed the copied component, not added a second one.
  Open("Word: { copy: TitleText, components: { Label: { Text: Hello } } }");
  EXPECT_EQ(TextOf("Word"), "Hello");
  EXPECT_EQ(FindAllInScenes<Label>().size(), 1u);
}

}  // namespace
