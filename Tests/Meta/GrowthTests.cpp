/*
 * Tests what a player builds up over time: money, upgrades, experience, skins, the best score and
 * the language. Earlier progress lies in StoredSettings, so a test stores it first and opens its
 * scene afterwards. Actions then go through the controllers, a scene event or a click on a card,
 * and the results are read from the controllers, from the screen and from what was stored. Levels
 * count from 0 inside and are shown one higher.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Tests/Meta/MetaGame.h"
#include "ZidFramework/Core/Score.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Meta/ExperienceLevel.h"
#include "ZidFramework/Meta/LocalizationRuntimeManager.h"
#include "ZidFramework/Meta/SkinShop.h"
#include "ZidFramework/Meta/Upgrades.h"

using engine::StoredSettings;

namespace {

class GrowthTest : public MetaGame {
 protected:
  // The first entry of each list is the level owned from the start; a Price is the cost of
  // reaching its entry. The balance and any upgrade levels have to be stored before this call.
  void OpenWorkshop() {
    OpenGame("", "", R"(
Services: { copy: Services }
Workshop:
  components:
    UpgradeController:
      Data:
        UpgradeDataList:
          - UpgradeDataSOFloat: { ID: Speed, DataList: [ { Factor: 1 }, { Price: 100, Factor: 2 }, { Price: 250, Factor: 4 } ] }
          - UpgradeDataSOFloat: { ID: Magnet, DataList: [ {}, { Price: 0, Factor: 3 } ] }
Screen:
  components: { Canvas: {}, UpgradeView: { Controller: Workshop, Canvas: ., ItemViewList: [ Speed, Magnet ] } }
  children: { Speed: { copy: UpgradeCard }, Magnet: { copy: UpgradeCard } }
)");
  }
  // What a card says: the level, the price, whether it can be bought, and the hint.
  static std::string Card(int index) {
    // For example, "Lv. 1/100 coins! hint" is index 0 with a next price of 100, the coin shown, a
    // button that can be pressed and the hint.
    const UpgradeItemView& card = *Get<UpgradeView>().ItemViewList[index];
    return engine::Join(card.CurrentUpgradeIndexText->Text, "/", card.NextIndexPriceText->Text,
                        card.PriceCoinObject->IsActive() ? " coins" : "", card.PurchaseButton->Interactable ? "!" : "",
                        card.UpgradeRoot->IsActive() ? " hint" : "");
  }
  // Goes through the button as a player would, so the click of someone who cannot pay buys
  // nothing.
  static void Buy(int index) { Get<UpgradeView>().ItemViewList[index]->PurchaseButton->Click(); }
};

// The first event of a scene comes before those that it tells are created.
TEST_F(GrowthTest, AnEarlyGiftAddsToWhatThePlayerOwns) {
  // None of these is what a new player has: had a gift been written before its target loaded, they
  // would be lost.
  StoredSettings::SetInt("PPKey_Currency", 500);
  StoredSettings::SetInt("ExperienceLevel_Level", 7);
  StoredSettings::SetText("SkinPurchasedIndices", "0_2");
  StoredSettings::SetInt("PPKey_MaxScore", 100);
  StoredSettings::SetInt("Upgrade_Speed", 1);
  Open(R"(
Gift:
  components:
    SetLanguageEffect: { LanguageID: Chinese }
    EffectConditionEventBase:
      Event:
        - { target: Owned, call: AddCurrency, with: 10 }
        - { target: Owned, call: AddExperience, with: 1 }
        - { target: Owned, call: ExternalPurchaseOverrideID, with: Cap }
        - { target: Owned, call: SetCurrentScore, with: 5 }
        - { target: Owned, call: Purchase, with: Speed }
        - { target: ., call: SetLanguageEffect.Execute }
Owned:
  components:
    CurrencyController: {}
    ExperienceLevelController: { DataManager: { ExperienceLevelDataManagerSOList: { ExperienceLevelThresholdsList: 10 } } }
    SkinRuntimePurchaseManager: { SkinPurchaseDataManager: { SkinDataList: [ { ID: Hat }, { ID: Cap }, { ID: Wig } ] } }
    ScoreManager: {}
    UpgradeController: { Data: { UpgradeDataList: { UpgradeDataSOFloat: { ID: Speed, DataList: [ {}, {}, { Price: 100 } ] } } } }
Localization: { copy: Localization }
)");
  // 500 + 10 from the gift - 100 for the upgrade. The rest builds on the stored values too: Cap
  // adds index 1 between 0 and 2, and a score of 5 leaves the best at 100.
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), 410);
  EXPECT_EQ(ExperienceLevelController::Instance->CurrentLevelIndex, 7);
  EXPECT_EQ(StoredSettings::GetText("SkinPurchasedIndices"), "0_1_2");
  EXPECT_EQ(ScoreManager::Instance->MaxScore, 100);
  EXPECT_EQ(StoredSettings::GetInt("Upgrade_Speed"), 2);
  EXPECT_EQ(LocalizationRuntimeManager::Instance->GetCurrentLanguageID(), "Chinese");
  EXPECT_EQ(TakeFaults(), "");
}

TEST_F(GrowthTest, UpgradesAreBoughtLevelByLevel) {
  StoredSettings::SetInt("PPKey_Currency", 100);
  StoredSettings::SetInt("Upgrade_Magnet", 99);  // from a version of the game that had more levels
  OpenWorkshop();
  UpgradeController& workshop = Get<UpgradeController>();
  std::string heard;
  // The price passed on is that of the level after the one just bought, or -1 if there is none.
  workshop.OnUpgradePurchased.AddListener(
      [&](const std::string& id, int level, int price) { heard += engine::Join(id, level, ">", price, " "); });
  EXPECT_EQ(Card(0), "Lv. 1/100 coins! hint");
  EXPECT_EQ(Card(1), "MAX/");
  // The stored 99 is taken as the last level, index 1, whose factor is 3.
  EXPECT_EQ(workshop.GetCurrentFactorForID("Magnet"), 3);
  Buy(0);
  EXPECT_EQ(Card(0), "Lv. 2/250 coins");
  // The first purchase has emptied the purse, so this click changes nothing.
  Buy(0);
  CurrencyController::Instance->SetCurrentCurrency(300);
  EXPECT_EQ(Card(0), "Lv. 2/250 coins!");  // the first purchase has shown how it works
  Buy(0);
  Buy(0);
  EXPECT_EQ(Card(0), "MAX/");
  EXPECT_EQ(heard, "Speed1>250 Speed2>-1 ");
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), 50);
  EXPECT_EQ(StoredSettings::GetInt("Upgrade_Speed"), 2);
  EXPECT_EQ(workshop.GetCurrentFactorForID("Speed"), 4);
  EXPECT_EQ(workshop.GetCurrentFactorForID("Wings"), 0);
  EXPECT_EQ(TakeFaults(), "");
}

TEST_F(GrowthTest, WhatIsFreeNeedsNoMoney) {
  // Even a price of 0 is more than -5, so comparing it with the balance would refuse what is free.
  StoredSettings::SetInt("PPKey_Currency", -5);
  OpenWorkshop();
  EXPECT_EQ(Card(1), "Lv. 1/Free!");
  LocalizationRuntimeManager::Instance->SetLanguage("Chinese");
  // The card is rewritten as soon as the language changes, without a frame in between.
  EXPECT_EQ(Card(1), "1 级/免费!");
  LocalizationRuntimeManager::Instance->SetLanguage("English");
  CurrencyController::Instance->SetCurrentCurrency(0);
  Buy(1);
  EXPECT_EQ(Card(1), "MAX/");
}

TEST_F(GrowthTest, ExperienceCarriesOverFromLevelToLevel) {
  Open(R"(
Player:
  components:
    ExperienceLevelController: { DataManager: { ExperienceLevelDataManagerSOList: { ExperienceLevelThresholdsList: [ 10, 20, 30 ] } } }
    LevelUnlockContentController: { ExperienceLevelController: . }
Screen: { components: { Canvas: {} }, children: { Bar: { copy: LevelBar, components: { ExperienceLevelView: { Controller: Player } } } } }
)");
  ExperienceLevelController& player = *ExperienceLevelController::Instance;
  std::string heard;
  Get<LevelUnlockContentController>().OnExperienceLevelChanged.AddListener(
      [&](int level) { heard += engine::Join("unlock", level, " "); });
  player.CurrentExperience = 5;
  Frames(1);
  const auto bar = [] {
    return engine::Join(TextOf("Bar/Current/Number"), " ", Get<engine::Slider>().GetValue(), " ",
                        TextOf("Bar/Next/Number"));
  };
  EXPECT_EQ(bar(), "1 0.5 2");
  player.OnCurrentLevelChanged.AddListener(
      [&](int level, float share) { heard += engine::Join(level, ":", share, " "); });
  // 5 + 30 is 35: level 1 takes 10 and leaves 25 of 20, a share of 1.25; level 2 takes 20 and
  // leaves 5 of 30. Each level is told in turn, so a share above 1 means that another follows.
  player.AddExperience(30);
  EXPECT_EQ(heard, "unlock0 unlock1 1:1.25 unlock2 2:0.1666667 ");
  player.AddExperience(10);
  EXPECT_EQ(bar(), "3 0.5 4");
  player.LoadData();  // also what led to no new level was stored
  EXPECT_EQ(player.CurrentExperience, 15);
  StoredSettings::SetInt("ExperienceLevel_Experience", std::numeric_limits<int>::max());
  player.LoadData();  // nonsense makes no flood of new levels
  // Cut down to the threshold of level index 2, which is 30.
  EXPECT_EQ(player.CurrentExperience, 30);
  player.CurrentExperience = 5;
  // 60 - 30 - 30 is 0, two levels up from index 2, so just reaching a threshold is enough.
  player.AddExperience(55);  // further levels are like the last one
  EXPECT_EQ(player.CurrentLevelIndex, 4);
  // A threshold of 0 could be passed without end, so it leads to no new level.
  engine::Cast<ExperienceLevelDataManagerSOList>(player.DataManager)->ExperienceLevelThresholdsList = {0};
  player.AddExperience(1);
  EXPECT_EQ(player.CurrentLevelIndex, 4);
  player.ResetSavedData();
  // The default of -1 tells a stored 0 from a missing key.
  EXPECT_EQ(StoredSettings::GetInt("ExperienceLevel_Level", -1), 0);
}

}  // namespace
