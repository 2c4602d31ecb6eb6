/*
 * Tests what lasts beyond a level or changes between levels: coins, hats, settings, gifts, offers
 * and colours. The fixture starts a test without a settings file; Restart resets the world and
 * opens the same file again, so what a test finds afterwards has to have been stored. The tests
 * mostly tap buttons by name as a player does, and several end by checking that the log holds
 * nothing but Info lines.
 */
#include <cstdio>

#include "Engine/Audio/AudioSource.h"
#include "Engine/Rendering/Environment.h"
#include "Engine/Rendering/Renderer.h"
#include "Tests/Games/Quarnovex/Game.h"
#include "ZidFramework/Meta/AudioManager.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Meta/SkinObjects.h"
#include "ZidFramework/Meta/SkinShop.h"
#include "ZidFramework/Meta/Vibration.h"

using namespace engine;

namespace {

// What the player owns and has chosen, from one start of the program to the next.
class QuarnovexPurse : public QuarnovexGame {
 protected:
  QuarnovexPurse() {
    // A file left by an earlier test or run would bring its coins and hats along, so it goes
    // before the settings are opened.
    std::remove(_settings.c_str());
    StoredSettings::Open(_settings);
  }
  // The program is killed, and starts anew.
  void Restart() {
    World::Get().Reset();
    StoredSettings::Open(_settings);
    Launch();
  }
  void WinAndGoOn() {
    // Wins without running the level: the runner's event and the manager's call are both made by
    // hand.
    Runner()->OnGameWon.Invoke();
    GameplayManager::Instance->GameWon();
    Seconds(4);
    Tap("Next Button");
    Seconds(2);  // an ad came and went
  }
  static int Coins() { return CurrencyController::Instance->GetCurrentCurrency(); }
  static std::string WornHat() {
    const Ref<SkinObjectWearer> wearer = FindInScenes<SkinObjectWearer>();
    // The hat is looked for as the wearer's first child, and its object's name tells which one it
    // is.
    return wearer->GetTransform().GetChildCount() == 0 ? "" : wearer->GetTransform().GetChild(0)->GetObject().Name;
  }
  std::string TakeFaults() {
    std::string faults;
    for (const LogRecord::Line& line : Logged.Lines)
      if (line.level != LogLevel::Info) faults += line.text + "\n";
    return faults;
  }

 private:
  const std::string _settings = testing::TempDir() + "QuarnovexPurse.json";
};

TEST_F(QuarnovexPurse, CoinsOnTheRoadAndWonLevelsPay) {
  StartLevel(1);
  Drag(-0.2f);  // onto the lane of the first coins
  Seconds(15);
  const int picked = Coins();
  EXPECT_GE(picked, 3);
  EXPECT_EQ(TextOf("Amount"), ToText(picked));
  EXPECT_TRUE(IsSeen("PitchedSource")) << "it was heard";
  Seconds(5);
  ASSERT_TRUE(GameplayManager::Instance->IsGameWon());
  const int coins = Coins();
  // Picking up 3 coins has to end at 33. A coin picked up after the first reading would break the
  // sum, so the fifteen seconds must take in the last one.
  EXPECT_EQ(coins, picked + 30);
  Restart();
  EXPECT_EQ(Coins(), coins);
  EXPECT_EQ(TakeFaults(), "");
}

TEST_F(QuarnovexPurse, ABoughtHatIsWornFromThenOn) {
  // Stored before the launch, so that the game starts with it. The hat at index 2 takes 100 of the
  // 120 and leaves 20.
  StoredSettings::SetInt(CurrencyController::PPKey_Currency, 120);
  Launch();
  EXPECT_EQ(WornHat(), "");
  Tap("Hats");
  const auto buy = [&](int index) {
    const auto corners = FindAllInScenes<SkinButtonUI>().at(index)->Find<Rectangle>()->GetCorners();
    const Vector3 middle = (corners[0] + corners[2]) / 2;
    TapAt({middle.x / static_cast<float>(Screen::Width), middle.y / static_cast<float>(Screen::Height)});
  };
  buy(7);  // too dear
  EXPECT_EQ(WornHat(), "");
  buy(2);
  EXPECT_EQ(WornHat(), "Cap");
  EXPECT_EQ(Coins(), 20);
  Restart();
  TapAt({0.5f, 0.3f});
  Drag(0);
  EXPECT_EQ(WornHat(), "Cap");
  // Ten points are enough to change the stage, and the hat has to move along to the new head.
  QuarnovexPlayerEvolutionController::instance->ChangeEvolutionStep(10);
  Frames(1);
  EXPECT_EQ(Stage(), 1);
  EXPECT_EQ(WornHat(), "Cap") << "the next stage has a head of its own";
  EXPECT_EQ(TakeFaults(), "");
}

TEST_F(QuarnovexPurse, SettingsAreKept) {
  Launch();
  EXPECT_EQ(TextOf("Tap"), "Tap to start!");
  EXPECT_TRUE(IsSeen("Tune"));
  Tap("Cogwheel");
  for (const char* button : {"Chinese", "Sound", "Music", "Vibration"}) Tap(button);
  EXPECT_EQ(TextOf("Tap"), "点击开始！");
  Restart();
  EXPECT_EQ(TextOf("Tap"), "点击开始！");
  EXPECT_EQ(AudioManager::Instance->GetCurrentVolume(), 0);
  EXPECT_FALSE(IsSeen("Tune"));
  EXPECT_FALSE(VibrationManager::Instance->CanUseVibration);
  TapAt({0.5f, 0.3f});
  EXPECT_EQ(TextOf("Words"), "小鱼");

  // The pause leads there, too.
  Tap("Pause Button");
  Tap("Cogwheel");
  // The same three buttons switch back on what they switched off above.
  for (const char* button : {"English", "Sound", "Music", "Vibration"}) Tap(button);
  EXPECT_TRUE(IsSeen("Tune"));
  EXPECT_GT(AudioManager::Instance->GetCurrentVolume(), 0);
  EXPECT_TRUE(VibrationManager::Instance->CanUseVibration);
  Tap("Close");
  Tap("Resume Button");
  EXPECT_EQ(TextOf("Words"), "Fish");
  const std::string gate = TextOf("Word");
  // A Chinese character in UTF-8 starts with a byte outside ASCII, so the first byte settles it,
  // whichever gate is shown.
  EXPECT_TRUE(gate[0] >= 'A' && gate[0] <= 'Z') << "no Chinese: " << gate;
  EXPECT_EQ(TakeFaults(), "");
}

TEST_F(QuarnovexPurse, EveryThirdLevelBringsAGift) {
  StartLevel(2);
  WinAndGoOn();
  EXPECT_EQ(Level(), 3);
  Seconds(3);
  Tap("Decline");
  TapAt({0.5f, 0.3f});
  // This wins level 3, but the level number stays until a gift is chosen and Continue is tapped.
  WinAndGoOn();
  EXPECT_EQ(Level(), 3) << "it waits for the choice";
  Tap("Second");
  Tap("Continue");
  Seconds(1);
  EXPECT_EQ(Level(), 4);
  EXPECT_TRUE(IsSeen("Start Screen"));
  EXPECT_NE(StoredSettings::GetText("SkinPurchasedIndices"), "");
}

TEST_F(QuarnovexPurse, AnOfferWaitsForTheGiftAndShowsItsPicture) {
  // Level 9 ends a group of three, so the gift comes up first, and the offer's panel follows once
  // the gift is taken.
  StartLevel(9);  // declines the offer there
  WinAndGoOn();
  EXPECT_TRUE(IsSeen("Second"));
  EXPECT_FALSE(IsSeen("Ape Panel"));
  Tap("Second");
  Tap("Continue");
  Seconds(1);
  ASSERT_TRUE(IsSeen("Ape Panel"));
  EXPECT_TRUE(FindObject("Ape Panel")->GetTransform().FindChild("Preview")->GetObject().IsActive());
}

TEST_F(QuarnovexPurse, EveryThreeLevelsHaveAMoodOfTheirOwn) {
  std::vector<Color> skies, roads;
  for (const int level : {1, 2, 4, 7, 13, 16}) {
    Launch(level);
    skies.push_back(Environment::Current().FogColor);
    roads.push_back(
        FindInScenes<BezierSegment3DMeshGenerator>()->Find<Renderer>()->GetSharedMaterial()->GetColor("_Color"));
    World::Get().Reset();
  }
  for (const auto& colors : {skies, roads}) {
    // Counted as (level - 1) / 3, the levels fall into groups 0, 0, 1, 2, 4 and 5. Group 5 is
    // expected to be back at the colours of group 0.
    EXPECT_EQ(colors[0], colors[1]);
    EXPECT_NE(colors[1], colors[2]);
    EXPECT_NE(colors[2], colors[3]);
    EXPECT_NE(colors[3], colors[4]);
    EXPECT_EQ(colors[5], colors[0]);
  }
}

}  // namespace
