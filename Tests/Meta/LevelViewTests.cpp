/*
 * Checks what surrounds a level: points that fly to the score, fever and stars, the countdown
 * before play, the race results and the names of player and rivals. The tests build small scenes
 * from text, reach the components through Instance or Get, drive the game with calls to
 * GameplayManager or GameLogic, and let frames or seconds pass before they read labels and flags.
 * Settings that a scene should find are stored before it is opened. Tests that run several cases
 * in a loop reset the World before each.
 */
#include <set>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Physics/Collider.h"
#include "Tests/Meta/MetaGame.h"
#include "ZidFramework/Core/Progress.h"
#include "ZidFramework/Core/Score.h"
#include "ZidFramework/Meta/FloatingTexts.h"
#include "ZidFramework/Meta/Racers.h"
#include "ZidFramework/Meta/ScoreView.h"
#include "ZidFramework/Meta/StartCountdownView.h"

using engine::StoredSettings;

namespace {

// Home in this order, whatever the race was like.
class Ranking : public AbstractRaceLeaderboardDataProvider {
 public:
  // A racer counts as the player by its name alone, so a test places the player by where it puts
  // "Player" in the list.
  struct Racer : engine::Object, IEntityID {
    std::string name;
    explicit Racer(std::string name) : name(std::move(name)) {}
    const engine::Type& GetType() const override { return Ranking::Describe(); }
    bool IsPlayer() override { return name == "Player"; }
    std::string GetName() override { return name; }
  };
  std::vector<engine::Ref<Racer>> Racers;
  // The order of Racers is the order of arrival; it is handed out as it stands.
  std::vector<engine::Ref<IEntityID>> GetEntityIDList() override { return {Racers.begin(), Racers.end()}; }
  COMPONENT(Ranking, AbstractRaceLeaderboardDataProvider)
};
DESCRIBE(Ranking)

class LevelViewTest : public MetaGame {
 protected:
  // Floating words and stars hang under Words until they arrive, so this is the number still in
  // the air.
  static int CountWords() { return At("Words").GetChildCount(); }
};

// Fields refer to objects by their names in this text, so both must be renamed together. Words is
// the target of the pickups as well as the root of the floating texts. The scaling curve is flat
// at 2, so the score's scale reads 2 at whatever moment of the change it is checked, and 1
// afterwards. Tests append further objects, so the text must end with a full line.
constexpr char kScoreScreen[] = R"(
Managers: { components: { ScoreManager: {}, TransformCacheController: {}, FeverManager: {}, CompletionStarsController: {} } }
Eye: { at: [0, 0, -10], components: { Camera: {}, CameraManager: {} } }
Gem: { components: { PickupScoreComponent: {} }, children: { Shell: { components: { SphereCollider: {} } } } }
Player: { components: { PickupScoreController: { PickupTweenTargetTransform: Words, PickupTemplate: FlyingStar, UseCollisionScreenPoint: true } } }
Screen:
  components:
    Canvas: {}
    FloatingTextUI: { FloatingTextWordTemplate: FlyingWord, FloatingTextScreenMiddleRoot: Words }
    ScoreView:
      HighScoreMenuText: Best
      HighScoreGameOver_RichText: End
      CurrentScoreGameplay_RichText: Score
      NewRecordGameOver: Record
      UseGameplayScoreScalingOnChange: true
      CurrentScoreGameplayTransform: Score
      ScoreScalingCurve: [ [0, 2], [1, 2] ]
      FloatingTextScoreTemplate: FlyingWord
      ScoreFloatingTextTargetTransform: Score
  children:
    Best: { components: { Label: {} } }
    End: { components: { RichLabel: {} } }
    Score: { components: { Rectangle: {}, RichLabel: {}, TransformCacheElement: { ID: ScoreFloatingTextRoot } } }
    Record: {}
    Words: { components: { Rectangle: {} } }
    Stars: { copy: StarRow }
)";

TEST_F(LevelViewTest, ScoresAreShownAndFlyToTheirPlace) {
  // Stored before the scene opens, so both labels start with the old record: "8" and "8" join to
  // "88".
  StoredSettings::SetInt("PPKey_MaxScore", 8);
  OpenGame("", "", kScoreScreen);
  ScoreManager& score = *ScoreManager::Instance;
  EXPECT_EQ(TextOf("Best") + TextOf("End"), "88");
  PickupScoreController& player = Get<PickupScoreController>();
  engine::Collider& gem = *engine::FindObject("Shell")->Find<engine::Collider>();
  player.ProcessCollider(gem);
  // One leaves about every 0.05 seconds and the first at once, which makes five by now; none has
  // arrived, so the score is still 0.
  Seconds(0.23);
  EXPECT_EQ(CountWords(), 5);  // ten in half a second
  EXPECT_EQ(score.CurrentScore, 0);
  Seconds(0.7);
  EXPECT_EQ(TextOf("Score"), engine::ToText(score.CurrentScore));
  EXPECT_GT(score.CurrentScore, 2);  // point by point
  EXPECT_LT(score.CurrentScore, 8);
  EXPECT_EQ(At("Score").GetLocalScale().x, 2);
  // The score hasn't passed the stored 8 yet. Once all ten points are in, it has, and the record
  // sign and the best score follow.
  EXPECT_FALSE(At("Screen").FindChild("Record")->GetObject().IsActive());
  Seconds(0.6);
  EXPECT_EQ(TextOf("Score") + " " + TextOf("Best"), "10 10");
  EXPECT_TRUE(At("Screen").FindChild("Record")->GetObject().IsActive());
  Seconds(0.3);
  EXPECT_EQ(At("Score").GetLocalScale().x, 1);

  // Now a single word carries all ten points, and the score goes from 10 to 20 when it lands.
  player.UseSingleScorePickup = false;
  player.ProcessCollider(gem);
  EXPECT_EQ(CountWords(), 1);
  Seconds(0.8);
  EXPECT_EQ(TextOf("Score"), "20");
  EXPECT_EQ(CountWords(), 0);
  score.AddToCurrentScore(5, {100, 200});
  EXPECT_EQ(At("Words").GetChild(0)->GetObject().Find<engine::Label>()->Text, "+5");
  EXPECT_EQ(TakeFaults(), "");
}

TEST_F(LevelViewTest, PointsOnTheirWayAreNotTheNextLevels) {
  OpenGame("", "", kScoreScreen);
  GameplayManager::Instance->GoToSetup();
  Get<PickupScoreController>().ProcessCollider(*engine::FindObject("Shell")->Find<engine::Collider>());
  FeverManager::Instance->StartFever();
  Seconds(0.23);
  GameplayManager::Instance->GoToMenu();
  Frames(1);
  EXPECT_EQ(CountWords(), 0);
  EXPECT_FALSE(FeverManager::Instance->IsInFever);
  GameplayManager::Instance->GoToSetup();
  // In the test above all ten points were home after about 1.5 seconds, so two seconds would bring
  // to light one that was still due from the level left behind.
  Seconds(2);
  EXPECT_EQ(CountWords(), 0);
}

TEST_F(LevelViewTest, OnlyAFlawlessWinIsPerfect) {
  // The third case differs from the first by nothing but the controller with its one life, so that
  // alone must hold back the word.
  struct {
    const char* managers;
    bool isPerfect;
  } const cases[] = {{"TutorialManager: { UseTutorial: false }", true},
                     {"LivesController: {}", false},
                     {"TutorialManager: { UseTutorial: false }, LivesController: { InitialLives: 1 }", false}};
  for (const auto& test : cases) {
    engine::World::Get().Reset();
    OpenGame("", "", engine::Join(kScoreScreen, "Others: { components: { ", test.managers, " } }\n"));
    GameplayManager::Instance->GoToSetup();
    GameplayManager::Instance->GameWon();
    // The truth value stands for one word or none. It is an ASSERT because the next lines reach
    // for the first child.
    ASSERT_EQ(CountWords(), test.isPerfect) << test.managers;
    if (test.isPerfect) {
      EXPECT_EQ(At("Words").GetChild(0)->GetObject().Find<engine::Label>()->Text, "Perfect!");
    }
  }
}

TEST_F(LevelViewTest, FeverEndsByItselfOrWithTheLevel) {
  OpenGame("", "", kScoreScreen);
  GameplayManager::Instance->GoToSetup();
  FeverManager& fever = *FeverManager::Instance;
  std::string heard;
  // The second value tells whether the time ran out: True at the end of the five seconds, False
  // when the end of the level cut the fever short.
  fever.OnIsInFeverChanged.AddListener([&](bool isOn, bool byTime) { heard += engine::Join(isOn, "/", byTime, " "); });
  fever.StartFever();
  Seconds(4.9);
  EXPECT_TRUE(fever.IsInFever);
  Seconds(0.2);
  EXPECT_FALSE(fever.IsInFever);
  fever.StartFever();
  GameplayManager::Instance->GameOver();
  // Longer than a whole fever, so a timer left running after GameOver would add another False to
  // what was heard.
  Seconds(6);
  EXPECT_EQ(heard, "True/True False/True True/True False/False ");

  Get<CompletionStarsController>().SetStarCount(2);
  std::string stars;
  for (const auto& star : Get<CompletionStarsView>().StarImageList) stars += star->IsEnabled() ? "*" : "-";
  EXPECT_EQ(stars, "**-");
}

// ------------------------------------------------------------------------------------------------------- the countdown

TEST_F(LevelViewTest, TheGameWaitsForTheCountdown) {
  struct {
    const char* fields;
    // Texts on show, mixed with the number left that each change reports in brackets.
    const char* seen;
    // The numbers fit half a second for each text before the last, a quarter more if there are
    // such texts, and half a second of the last one unless GoTimeBeforeUnscaleTime differs: 3 x
    // 0.5 + 0.25 + 0.5 = 2.25. With MinNumber above the start one number is still shown: 0.5 +
    // 0.25 + 0 = 0.75.
    float seconds;  // until the game moves
  } const cases[] = {
      {"", "3 [2] 2 [1] 1 [0] GO!", 2.25f},
      {"StartNumber: 1, GoText: Run!", "1 [0] Run!", 1.25f},
      {"MinNumber: 5, GoTimeBeforeUnscaleTime: 0", "3 [2] GO!", 0.75f},
      {"UseCustomTextList: true, CustomTextList: [ Ready, Set ]", "Ready [2] Set [1] GO!", 1.75f},
      {"UseCustomTextList: true", "GO!", 0.5f},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.fields);
    engine::World::Get().Reset();
    OpenGame("", "",
             engine::Join("Screen: { components: { Canvas: {} }, children: { Countdown: { copy: StartCountdown, "
                          "components: { StartCountdownView: { ",
                          test.fields, " } } } } }\n"));
    StartCountdownView& countdown = *StartCountdownView::Instance;
    std::string seen;
    bool hasEnded = false;
    countdown.OnTimerChanged.AddListener([&](int left) { seen += engine::Join("[", left, "] "); });
    countdown.OnCountdownEnd.AddListener([&] { hasEnded = true; });
    GameplayManager::Instance->GoToSetup();
    EXPECT_TRUE(countdown.BlockInputCanvas->IsEnabled());
    float seconds = 0;
    std::string step;
    // Frames are counted because the game's own clock stands still at scale 0. The limit of five
    // seconds keeps a countdown that never ends from hanging the test.
    for (; engine::Time::Scale == 0 && seconds < 5; seconds += 1 / 60.0f) {
      if (TextOf("Countdown/Digits/Digit") != step) seen += (step = TextOf("Countdown/Digits/Digit")) + " ";
      Frames(1);
    }
    // The last text can come in the very frame that sets time going, after which the loop doesn't
    // look again.
    if (TextOf("Countdown/Digits/Digit") != step) seen += TextOf("Countdown/Digits/Digit") + " ";
    EXPECT_EQ(seen, std::string(test.seen) + " ");
    EXPECT_NEAR(seconds, test.seconds, 0.07f);
    // Time moves before the countdown is over: the last text stays a little longer, and the
    // canvases go with it.
    EXPECT_FALSE(hasEnded);
    Seconds(0.55);
    EXPECT_TRUE(hasEnded);
    EXPECT_FALSE(countdown.CountdownCanvas->IsEnabled() || countdown.BlockInputCanvas->IsEnabled());
  }
}

TEST_F(LevelViewTest, ACountdownWaitsForTheEndOfAPause) {
  OpenGame("", "", "Screen: { components: { Canvas: {} }, children: { Countdown: { copy: StartCountdown } } }");
  GameplayManager::Instance->GoToSetup();
  const double now = engine::Time::Now;
  Seconds(1);
  GameLogic::Instance->ChangeState<GameStatePaused>();
  // More than the whole countdown takes, so one that ran on through the pause would be over by now
  // instead of showing its second number.
  Seconds(5);
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  Frames(2);
  EXPECT_EQ(TextOf("Countdown/Digits/Digit"), "2");
  EXPECT_EQ(engine::Time::Now, now);
  Seconds(2);
  EXPECT_GT(engine::Time::Now, now);
  GameplayManager::Instance->GameOver();
  EXPECT_FALSE(StartCountdownView::Instance->BlockInputCanvas->IsEnabled());
}

// ------------------------------------------------------------------------------------------------------------ the race

TEST_F(LevelViewTest, TheLeaderboardShowsWhoCameHome) {
  OpenGame("", "", R"(
Services: { copy: Services }
Finish: { components: { Ranking: {} } }
Screen:
  components: { Canvas: {} }
  children: { Results: { copy: Leaderboard, components: { RaceLeaderboardManagerUI: { DataProvider: Finish } } } }
)");
  const auto& rows = Get<RaceLeaderboardManagerUI>().RaceLeaderboardElementUIList;
  // Fills the ranking, wins a level and reads the rows from the top; "!" marks the row highlighted
  // as the player's.
  const auto race = [&](std::initializer_list<const char*> names) {
    Get<Ranking>().Racers.clear();
    for (const char* name : names) Get<Ranking>().Racers.push_back(engine::Make<Ranking::Racer>(name));
    // The win of the previous call ended the gameplay, so a new level is needed before the next
    // win.
    if (!GameplayManager::Instance->IsInGameplay()) GameplayManager::Instance->GoToSetup();
    GameplayManager::Instance->GameWon();
    GoOn();
    std::string seen;
    for (const auto& row : rows) seen += row->NameText->Text + (row->PlayerSelectionCanvas->IsEnabled() ? "! " : " ");
    return seen;
  };
  // Five came home but there are four rows, so the last is left out.
  EXPECT_EQ(race({"Ann", "Player", "Bo", "Cy", "Di"}), "Ann Player! Bo Cy ");
  // Three can't fill four rows, and the board keeps what it showed before.
  EXPECT_EQ(race({"Di", "Ann", "Bo"}), "Ann Player! Bo Cy ");  // too few
  EXPECT_EQ(race({"Player", "Ann", "Bo", "Cy"}), "Player! Ann Bo Cy ");
}

TEST_F(LevelViewTest, NamesOfThePlayerAndOfTheOthers) {
  StoredSettings::SetText("PlayerName", "Mia");
  Open(R"(
Field: { components: { InputField: {}, PlayerNameManager: { PlayerNameInputField: . } } }
World:
  components:
    CountryNameManager:
      TextAsset: Names
      CountryNameDataList: [ { CountrySprite: StarIcon }, { CountrySprite: CoinIcon } ]
)");
  Frames(1);
  engine::InputField& field = Get<engine::InputField>();
  EXPECT_EQ(field.GetText(), "Mia");
  field.SetText("");
  EXPECT_EQ(PlayerNameManager::Instance->PlayerName, "");
  // The fallback "none" tells an empty name that was stored from one that was never stored.
  EXPECT_EQ(StoredSettings::GetText("PlayerName", "none"), "");
  PlayerNameManager::Instance->SetPlayerName("Max");
  EXPECT_EQ(field.GetText(), "Max");

  CountryNameManager& world = *CountryNameManager::Instance;
  EXPECT_EQ(world.CountryNameDataList[1].CountryNames, std::vector<std::string>{"Yui"});
  const auto text = engine::Make<engine::TextAsset>();
  // Each line is a country and its names, matched by position to the entries of
  // CountryNameDataList. Blanks around names, empty lines and both kinds of line ending must not
  // matter. The third country has no entry, so its name is never dealt.
  text->Text = "Norway;  Ola Nordmann ;Kari\r\n\r\nJapan;Yui\r\nNowhere;Nobody";
  world.TextAsset = text;
  world.ParseTextAsset();
  std::vector<std::string> names;
  std::vector<int> countries;
  // Three names are there for four places: the first three must all differ, in whatever order, and
  // the fourth repeats one of them.
  world.GenerateData(4, names, countries);
  std::set<std::string> dealt;
  for (int i = 0; i < 3; ++i) dealt.insert(engine::Join(names[i], " of ", countries[i]));
  EXPECT_EQ(dealt, (std::set<std::string>{"Ola Nordmann of 0", "Kari of 0", "Yui of 1"}));
  EXPECT_TRUE(dealt.contains(engine::Join(names[3], " of ", countries[3])));
  EXPECT_TRUE(world.GetImageForCountryIndex(1));
  EXPECT_FALSE(world.GetImageForCountryIndex(-1));
  // Even without countries two places are filled, or at(1) would throw; their index just has no
  // image.
  world.CountryNameDataList.clear();
  world.GenerateData(2, names, countries);
  EXPECT_FALSE(world.GetImageForCountryIndex(countries.at(1)));
}

}  // namespace
