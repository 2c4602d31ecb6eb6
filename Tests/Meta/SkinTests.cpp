/*
 * Plays through buying, wearing and winning skins, then through the rewards and phrases that
 * follow a level. Scenes are written as text in which a wardrobe applies skins and a shop or
 * reward window hands them out; the two sides meet by skin ID. Tests click the real buttons and
 * compare the balance, the stored settings, the visible cards and PaintedName::Worn, which stands
 * in for a painted figure. Settings that a scene should start from are stored before it is opened.
 */
#include <set>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Texture.h"
#include "Tests/Meta/MetaGame.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Meta/PostLevelRewards.h"
#include "ZidFramework/Meta/SkinShop.h"
#include "ZidFramework/Meta/Skins.h"

using engine::StoredSettings;

namespace {

// Paints a name instead of a figure.
class PaintedName : public SkinInfoBaseMono {
 public:
  // Static, so a test can still read it after the wardrobe is destroyed, as with "Plain at last".
  inline static std::string Worn;
  void SetCurrentSkinDataToScene(const engine::Ref<SkinDataBaseSO>& skinData, bool isFromDestroy) override {
    Worn = skinData->ID + (isFromDestroy ? " at last" : "");
  }
  void CacheSkinToSkinDataSO(const engine::Ref<SkinDataBaseSO>& skinData) override {}
  COMPONENT(PaintedName, SkinInfoBaseMono)
};
DESCRIBE(PaintedName)

class SkinTest : public MetaGame {
 protected:
  // The wardrobe lists three skins and keeps Plain apart as the default. The shop has a list of
  // its own, so an ID that only the shop knows, such as Ghost further down, can be owned but not
  // worn.
  static std::string Skins(const char* first = "Bear") {
    return engine::Join(R"(
Services: { copy: Services }
Wardrobe:
  components:
    PaintedName: {}
    SkinRuntimeManager:
      SkinInfo: .
      DefaultSkinData: { SkinDataBaseSO: { ID: Plain } }
      SkinDataManager: { SkinDataList: [ { SkinDataBaseSO: { ID: )",
                        first, R"( } }, { SkinDataBaseSO: { ID: Bunny } }, { SkinDataBaseSO: { ID: Cat } } ] }
)");
  }
  // The text in fields is pasted in front of another field and has to end with a comma. Entries in
  // skins follow Cat, so the first of them gets index 3.
  void OpenShop(const std::string& fields = "", const std::string& skins = "") {
    Open(Skins() + R"(
Screen:
  components: { Canvas: {} }
  children:
    Shop:
      copy: SkinShop
      components:
        SkinRuntimePurchaseManager: { )" +
         fields + R"(
          SkinPurchaseDataManager: { SkinDataList: [ { ID: Bear, IsPrepurchased: true }, { ID: Bunny, Price: 50 }, { ID: Cat, Price: 70 }, )" +
         skins + "] } }\n");
    Frames(1);
  }
  static SkinRuntimePurchaseManager& Shop() { return *SkinRuntimePurchaseManager::Instance; }
  static int Balance() { return CurrencyController::Instance->GetCurrentCurrency(); }
  // The cards column by column: * worn, + owned, the price of others, ? for what is yet to come.
  static std::string Shelf() {
    std::string shelf;
    // A hidden column leaves no trace, while an active column whose cards are all hidden still
    // adds its bar. That is how "* + | | " comes about.
    for (const auto& group : Shop().SkinButtonParentTransformList) {
      if (!group->GetObject().IsActive()) continue;
      for (const engine::Transform* card : group->GetChildren()) {
        if (!card->GetObject().IsActive()) continue;
        const auto button = card->GetObject().Find<SkinButtonUI>();
        // Worn is tested before owned, so a card that shows both marks counts as worn. A card
        // without a SkinButtonUI is the placeholder.
        shelf += !button                             ? "?"
                 : button->SelectedRoot->IsActive()  ? "*"
                 : button->PurchasedRoot->IsActive() ? "+"
                                                     : button->PriceText->Text;
        shelf += " ";
      }
      shelf += "| ";
    }
    return shelf;
  }
};

TEST_F(SkinTest, SkinsAreBoughtWornAndRemembered) {
  // 120 is the sum of both prices: Cat for 70 leaves 50, and Bunny for 50 leaves 0.
  StoredSettings::SetInt("PPKey_Currency", 120);
  OpenShop();
  std::string heard;
  // The listener joins after the shop has made its first choice, so Bear's selection at the start
  // is not in heard.
  Shop().OnSelectedIndexChanged.AddListener([&](int index) { heard += engine::Join(index, " "); });
  EXPECT_EQ(PaintedName::Worn, "Bear");
  Shop().ShowUI();
  EXPECT_EQ(Shelf(), "* 50 | 70 ? | ");
  const auto click = [&](int index) { Shop().SkinButtonUIList[index]->Find<engine::Button>()->Click(); };
  click(2);
  EXPECT_EQ(Balance(), 50);
  EXPECT_EQ(PaintedName::Worn, "Cat");
  EXPECT_EQ(StoredSettings::GetText("SkinPurchasedIndices"), "2");
  click(0);
  click(0);
  Shop().ExternalAttemptToPurchaseAtIndex(2);  // nobody pays twice
  click(1);                                    // exactly what is left
  EXPECT_EQ(Balance(), 0);
  // Buying also selects. The click on 2 adds "2", the first click on 0 adds "0" and its repetition
  // nothing, the purchase of the already owned Cat merely selects it again, and the click on 1
  // comes last.
  EXPECT_EQ(heard, "2 0 2 1 ");
  EXPECT_EQ(Shelf(), "+ * | + ? | ");
  // The indices are stored in ascending order although Cat was bought first. Bear has index 0 but
  // is missing, because it was owned from the beginning.
  EXPECT_EQ(StoredSettings::GetText("SkinPurchasedIndices"), "1_2");
  EXPECT_FALSE(Shop().HasAvailableRewards());

  // The index is read before the reset and written back after it, so the second shop starts with
  // Bunny whatever the reset does to the settings.
  const int worn = StoredSettings::GetInt("SkinSelectedIndex");
  engine::World::Get().Reset();
  // Of these pieces only 2 is an index of the list; the word, the negative number, the one beyond
  // the end and the empty last piece are skipped without a log line. Bunny is not among them and
  // is still worn, since its index is the selected one.
  StoredSettings::SetText("SkinPurchasedIndices", "x_2_-1_99_");  // not all of it means something
  StoredSettings::SetInt("SkinSelectedIndex", worn);
  OpenShop();
  Shop().ShowUI();
  EXPECT_EQ(PaintedName::Worn, "Bunny");
  EXPECT_EQ(Shelf(), "+ * | + ? | ");
  EXPECT_EQ(TakeFaults(), "");
}

TEST_F(SkinTest, BadMemoriesDontBreakTheShop) {
  // The shop has four entries here, indices 0 to 3, so 7 points nowhere and Bear is worn instead.
  StoredSettings::SetInt("SkinSelectedIndex", 7);
  OpenShop("ShowOnlyOwnedSkins: true, UseComingSoonTemplate: false,", "{ ID: Ghost }");
  EXPECT_EQ(PaintedName::Worn, "Bear");
  // Ghost is in the shop's list and becomes owned without payment. The other ID is in no list and
  // is ignored without a complaint.
  Shop().ExternalPurchaseOverrideID("Ghost");
  Shop().ExternalPurchaseOverrideID("nobody");
  EXPECT_EQ(TakeFaults(), "");
  Shop().ShowUI();
  // Only owned skins get a card: Bear, which is worn, and Ghost. They move up into the first
  // column, and the second stays active but empty.
  EXPECT_EQ(Shelf(), "* + | | ");
  // Index 3 is Ghost, for which the wardrobe has no data: one error is logged and Bear stays on.
  Shop().ExternalSetSelectedIndex(3, false);
  EXPECT_EQ(TakeFaults(), "SkinDataManagerSO - no skin found for ID = \"Ghost\"\n");
  EXPECT_EQ(PaintedName::Worn, "Bear");
  Shop().ResetSaveData();
  EXPECT_FALSE(StoredSettings::Has("SkinPurchasedIndices"));
  // When the wardrobe goes, its manager applies the default skin once more with isFromDestroy set,
  // which adds " at last" to the name.
  engine::Destroy(engine::FindObject("Wardrobe"));
  Frames(1);
  EXPECT_EQ(PaintedName::Worn, "Plain at last");
}

// ----------------------------------------------------------------------------------------------- rewards after a level

TEST_F(SkinTest, EverySecondLevelBringsACard) {
  OpenGame("", "", Skins() + R"(
Screen:
  components: { Canvas: {} }
  children:
    Shop:
      copy: SkinShop
      components: { SkinRuntimePurchaseManager: { SkinPurchaseDataManager: { SkinDataList: [ { ID: Bear, IsPrepurchased: true }, { ID: Bunny }, { ID: Cat } ] } } }
    Cards: { copy: RewardCards, components: { PostGameplayRewardManager: { ApplyRewardedSkin: true, ObjectsToDeactivateWhileShownList: Sky } } }
    Sky: {}
)");
  PostGameplayRewardManager& cards = Get<PostGameplayRewardManager>();
  GameplayManager& game = *GameplayManager::Instance;
  const auto isShown = [&] { return cards.RewardChoiceCanvas->IsEnabled(); };
  const auto click = [](const engine::Ref<engine::Button>& button) { button->Click(); };
  game.GoToSetup();
  game.GameOver();
  GoOn();
  EXPECT_TRUE(game.IsInGameplay());  // nothing for those who lose
  game.GameWon();
  GoOn();
  ASSERT_TRUE(isShown());
  EXPECT_FALSE(At("Screen").FindChild("Sky")->GetObject().IsActive());
  // Sets ignore the order and repetitions of the drawn IDs. Bear is not offered, because it is
  // already owned.
  EXPECT_EQ(std::set<std::string>(cards.AwardIDList.begin(), cards.AwardIDList.end()),
            (std::set<std::string>{"Bunny", "Cat"}));  // behind three cards
  click(cards.RewardButtonsList[1]->Button);
  click(cards.RewardButtonsList[2]->Button);  // one is enough
  EXPECT_TRUE(cards.RewardButtonsList[1]->RevealedImage->IsEnabled());
  // The first click decides, so the skin of card 1 is worn and not that of card 2. One skin is
  // still unowned after it, hence the available reward below.
  EXPECT_EQ(PaintedName::Worn, cards.AwardIDList[1]);
  EXPECT_TRUE(Shop().HasAvailableRewards());
  // Time alone does not close the cards; they wait for the continue button.
  Seconds(1);
  EXPECT_TRUE(isShown());
  click(cards.ContinueButton);
  EXPECT_TRUE(!isShown() && game.IsInGameplay() && At("Screen").FindChild("Sky")->GetObject().IsActive());
  EXPECT_EQ(LevelIndex(), 1);
  // Wins take turns: the first one brought cards, this one brings none, and the third brings them
  // again.
  game.GameWon();
  GoOn();
  EXPECT_FALSE(isShown());
  game.GameWon();
  GoOn();
  EXPECT_TRUE(isShown());
  click(cards.RewardButtonsList[0]->Button);
  click(cards.ContinueButton);
  // Empties the log, so the comparison below sees only what the last win writes. By then both
  // skins are given away and the reward screen is skipped.
  TakeFaults();
  game.GameWon();
  GoOn();
  EXPECT_EQ(TakeFaults(), "No awards available, skipping reward screen\n");
  EXPECT_TRUE(game.IsInGameplay());
}

TEST_F(SkinTest, RewardsFillUpLevelByLevel) {
  OpenGame("GameplayBehaviourList: [ \"Reward:PostGameplayRewardController\", \"Reward:PostGameplayRewardView\" ]", "",
           R"(
Services: { copy: Services }
Screen:
  components: { Canvas: {} }
  children:
    Reward:
      copy: RewardWindow
      components: { PostGameplayRewardController: { LevelsPerReward: 2, RewardList: [ { RewardSprite: CrownIcon } ] } }
)");
  PostGameplayRewardController& rewards = Get<PostGameplayRewardController>();
  PostGameplayRewardView& view = Get<PostGameplayRewardView>();
  int empty = 0;
  rewards.OnStopNoMoreRewards.AddListener([&] { ++empty; });
  GameplayManager& game = *GameplayManager::Instance;
  game.GoToSetup();
  // Wins a level, waits until the continue button has faded in, and returns what the window shows
  // at that moment. The text has to be gathered before Close. The parameter start is the fill left
  // by the win before.
  const auto win = [&](float start) {
    game.GameWon();
    EXPECT_TRUE(view.Canvas->IsEnabled());
    EXPECT_EQ(view.FilledImage->FillAmount, start);
    EXPECT_EQ(view.ContinueButtonCanvasGroup->Alpha, 0);
    Seconds(2.1);
    EXPECT_EQ(view.ContinueButtonCanvasGroup->Alpha, 1);
    const std::string seen = engine::Join(view.ContinueText->Text, " ", view.FilledImage->FillAmount, " ",
                                          view.RewardImage->Sprite->Name, " ", view.OutlineImage->IsEnabled());
    view.Close();
    GoOn();
    return seen;
  };
  // With two levels per reward a win fills one half. The first goes from 0 to 0.5 and still shows
  // the gift with its outline; the second reaches 1 and reveals the crown.
  EXPECT_EQ(win(0), "Claim 0.5 GiftIcon True");
  EXPECT_EQ(rewards.GetLastWonReward(), nullptr);
  EXPECT_EQ(win(0.5f), "Collect 1 CrownIcon False");
  // The result points into RewardList itself, so it is valid only as long as that list is not
  // changed.
  EXPECT_EQ(rewards.GetLastWonReward(), &rewards.RewardList[0]);
  // The only reward has been won, so a third win raises the event and leaves the window closed.
  game.GameWon();
  EXPECT_EQ(empty, 1);
  EXPECT_FALSE(view.Canvas->IsEnabled());
}

TEST_F(SkinTest, PhrasesComeBackWhenAllWereUsed) {
  const auto made = engine::Make<RewardTextDataManager>();
  RewardTextDataManager& phrases = *made;
  // Without any list, and then with a list that has no phrases, the answer is an empty text and
  // one error, which makes two in all.
  EXPECT_EQ(phrases.GetRandomPhraseForIndex(0), "");
  phrases.DataList.resize(1);
  EXPECT_EQ(phrases.GetRandomPhraseForIndex(0), "");
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 2);
  phrases.DataList[0].PhraseList = {"Nice", "Wow", "Super"};
  // Three draws must give three different phrases in every round, so none returns before the
  // others were used. Index 5 lies beyond the single list and still gets its phrases.
  for (int round = 0; round < 3; ++round) {
    std::set<std::string> heard;
    for (int i = 0; i < 3; ++i) heard.insert(phrases.GetRandomPhraseForIndex(5));
    EXPECT_EQ(heard.size(), 3u);
  }
}

}  // namespace
