/*
 * Follows money from a pickup, an effect or a travelled distance to the balance in
 * CurrencyController and on to StoredSettings. Scenes are written as text, run for some frames and
 * then asked for the balance, the coins in flight and the amount on the screen. Coins in flight
 * pay when they land, so the pickup test looks twice: shortly after the touch and again a second
 * later. A stored balance has to be set before the scene opens, because the controller starts from
 * it.
 */
#include "Engine/Interface/Label.h"
#include "Tests/Meta/MetaGame.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Meta/CurrencyPickups.h"

using engine::StoredSettings;

namespace {

class CurrencyTest : public MetaGame {
 protected:
  static int Balance() { return CurrencyController::Instance->GetCurrentCurrency(); }
};

TEST_F(CurrencyTest, TheBalanceIsWrittenWheneverItChanges) {
  StoredSettings::SetInt("PPKey_Currency", 20);
  Open("Purse: { components: { CurrencyController: {}, ChangeCurrencyEffect: { CurrencyOffset: -30 } } }");
  CurrencyController& currency = *CurrencyController::Instance;
  std::string heard;
  currency.OnCurrencyChanged.AddListener([&](int balance) { heard += engine::Join(balance, " "); });
  EXPECT_EQ(Balance(), 20);
  // With the key gone, a write would bring it back: setting the same 20 again must neither write
  // nor tell the listener.
  StoredSettings::Delete("PPKey_Currency");
  currency.SetCurrentCurrency(20);
  EXPECT_FALSE(StoredSettings::Has("PPKey_Currency"));
  ChangeCurrencyEffect& effect = Get<ChangeCurrencyEffect>();
  effect.Execute();
  EXPECT_EQ(StoredSettings::GetInt("PPKey_Currency"), -10);
  // -10 + 35 is 25, and the effect's own -30 would lead to -5, so the balance stops at 0.
  effect.CanGoToNegativeCurrency = false;
  effect.Execute(35);
  effect.Execute();
  EXPECT_EQ(heard, "-10 25 0 ");
  // The balance is 0 already, so the listener hears nothing, but a reset writes all the same.
  StoredSettings::Delete("PPKey_Currency");
  currency.ResetCurrency();
  EXPECT_TRUE(StoredSettings::Has("PPKey_Currency"));
  EXPECT_EQ(heard, "-10 25 0 ");
  // One more than the largest int would overflow, so the balance has to stay there.
  constexpr int kRichest = std::numeric_limits<int>::max();
  currency.SetCurrentCurrency(kRichest);
  currency.AddCurrency(1);
  EXPECT_EQ(Balance(), kRichest);
}

TEST_F(CurrencyTest, PickupsPayInThreeWays) {
  // The first two fields are pasted into the scene below; atOnce is the balance four frames after
  // the touch, later the one a second on. For example, 7 coins with
  // DisplayCurrencyAmountTextIfSingle off still show +7, as 7 is not single, and pay 0 at once and
  // 7 later. Pickup IDs differ by case, so red and Red leave the piece in place and pay nothing.
  struct {
    const char* pickup;
    const char* collector;
    int atOnce, later;
    const char* flying;  // what is written on the text that flies
    bool isGone;
  } const cases[] = {
      {"", "", 0, 1, "+1", true},
      {"DisplayCurrencyAmountTextIfSingle: false", "", 0, 1, "", true},
      {"CurrencyAmount: 7, DisplayCurrencyAmountTextIfSingle: false", "", 0, 7, "+7", true},
      {"CurrencyAmount: 7, UseFloatingText: false", "", 7, 7, "none", true},
      {"CurrencyAmount: 7, UseFloatingText: false, InstantlyAddCurrency: false", "", 0, 0, "none", true},
      {"CurrencyAmount: 7, UseFloatingText: false, InstantlyAddCurrency: false, FlyToUI: true, "
       "DestroyOnTriggerEnter: false",
       "", 0, 7, "none", true},
      {"DestroyOnTriggerEnter: false", "", 0, 1, "+1", false},
      {"", "CollectOnPickup: false", 0, 0, "none", true},
      {"UsePickupID: true, PickupID: red", "PickupID: Red", 0, 0, "none", false},
      {"UsePickupID: true, PickupID: red", "PickupID: red", 0, 1, "+1", true},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(engine::Join(test.pickup, " / ", test.collector));
    engine::World::Get().Reset();
    Open(engine::Join(R"(
Services: { copy: Services }
Eye: { at: [0, 0, -10], components: { Camera: {}, CameraManager: {} } }
Piece: { components: { SphereCollider: { IsTrigger: true }, CurrencyPickupController: { )",
                      test.pickup, R"( } } }
Player:
  at: [5, 0, 0]
  children:
    Hand:
      components:
        Rigidbody: { IsKinematic: true }
        SphereCollider: {}
        CurrencyPickupTrigger: { CountLocally: true, )",
                      test.collector, R"( }
Screen: { components: { Canvas: {} }, children: { Counter: { copy: CoinCounter } } }
)"));
    Frames(2);
    // Read before the touch, since the piece may be destroyed by it.
    const int worth = Get<CurrencyPickupController>().CurrencyAmount;
    At("Player").SetPosition({0.1f, 0, 0});
    Frames(4);
    EXPECT_EQ(Balance(), test.atOnce);
    EXPECT_EQ(Get<CurrencyPickupTrigger>().LocalCount, worth);  // whether or not it may have it
    const engine::Ref<engine::Transform> flights = At("Screen").FindChild("Counter/Flights");
    // Keeps three outcomes apart: none for no flight, an empty text for a flight without a number,
    // else the number.
    std::string flying = "none";
    if (flights->GetChildCount() > 0) {
      const auto number = flights->GetChild(0)->FindChild("Number");
      flying = number ? number->GetObject().Find<engine::Label>()->Text : "";
    }
    EXPECT_EQ(flying, test.flying);
    Seconds(1);
    EXPECT_EQ(Balance(), test.later);
    EXPECT_EQ(TextOf("Counter/Amount"), engine::ToText(test.later));
    EXPECT_EQ(flights->GetChildCount(), 0);
    EXPECT_EQ(!engine::FindObject("Piece"), test.isGone);
    EXPECT_EQ(TakeFaults(), "");
  }
}

TEST_F(CurrencyTest, CoinsInFlightArePaidWhenTheLevelOrTheProgramEnds) {
  for (const bool goesHome : {true, false}) {
    engine::World::Get().Reset();
    OpenGame("", "", R"(
Services: { copy: Services }
Eye: { components: { Camera: {}, CameraManager: {} } }
Piece:
  components: { CurrencyPickupController: { CurrencyAmount: 7, UseFloatingText: false, InstantlyAddCurrency: false, FlyToUI: true } }
Screen: { components: { Canvas: {} }, children: { Counter: { copy: CoinCounter } } }
)");
    GameplayManager::Instance->GoToSetup();
    CurrencyVisualController::Instance->SpawnCurrencyCustomAmountAtPosition({}, 5);
    Get<CurrencyPickupController>().Invoke(7);
    Frames(9);
    GameLogic::Instance->ChangeState<GameStatePaused>();
    // Nothing has landed after nine frames, so 5 and 7 are still owed and make up the 12 below.
    // Both ways of ending have to pay them, even out of the paused state.
    EXPECT_EQ(StoredSettings::GetInt("PPKey_Currency"), 0);
    if (!goesHome) {
      engine::World::Get().Quit();
    } else {
      GameplayManager::Instance->GoToMenu();
      Frames(1);
      EXPECT_EQ(At("Screen").FindChild("Counter/Flights")->GetChildCount(), 0);
      EXPECT_FALSE(engine::FindObject("Piece"));
    }
    EXPECT_EQ(StoredSettings::GetInt("PPKey_Currency"), 12);
  }
}

TEST_F(CurrencyTest, DistancesPayAndCarryTheirRest) {
  Open(R"(
Services: { copy: Services }
Eye: { at: [0, 0, -10], components: { Camera: {}, CameraManager: {} } }
Car:
  components:
    DistancePassedTriggerController: { TargetTransform: ., DistanceAxisScale: [1, 0, 1] }
    CurrencyDistancePassedController: { CurrencyAmountPerDistance: 3 }
Screen: { components: { Canvas: {} }, children: { Counter: { copy: CoinCounter } } }
)");
  Frames(1);
  DistancePassedTriggerController& distance = Get<DistancePassedTriggerController>();
  int passes = 0;
  distance.OnDistancePassed.AddListener([&](engine::Vector3) { ++passes; });
  const auto goTo = [&](const engine::Vector3& place) {
    At("Car").SetPosition(place);
    Frames(1);
    return std::exchange(passes, 0);
  };
  // 5 is two full distances of 2 and a rest of 1, which counts towards the next. The scale of 0
  // for y leaves climbing out.
  EXPECT_EQ(goTo({5, 0, 0}), 2);
  EXPECT_EQ(distance.CurrentDistance, 1);
  EXPECT_EQ(goTo({5, 100, 0}), 0);
  EXPECT_EQ(goTo({5, 100, 1}), 0);  // exactly 2 is not yet beyond it
  distance.SetCanTrack(false);
  EXPECT_EQ(goTo({90, 0, 0}), 0);
  distance.SetCanTrack(true);
  // The jump made while tracking was off is not caught up on: 2 + 1 is 3, one pass with a rest of
  // 1.
  EXPECT_EQ(goTo({90, 0, 1}), 1);
  // A distance of 0 would fit in endlessly often, so it gives no pass at all.
  distance.TargetDistance = 0;
  EXPECT_EQ(goTo({0, 0, 0}), 0);
  Seconds(1);
  // Three passes in all, at 3 each.
  EXPECT_EQ(Balance(), 9);
}

}  // namespace
