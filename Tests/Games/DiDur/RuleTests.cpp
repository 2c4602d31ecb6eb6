/*
 * Plays days of DiDur and checks what they leave behind: the stored rank, the pay, the lamps, the
 * laptop and the cameras. PlayUntil launches a level and lets Step press on from state to state
 * until the wanted one is entered; other tests launch the level themselves and call the
 * controllers directly. Both reach the game through Day(), which looks its controller up anew on
 * each call and needs a launched level.
 */
#include "Games/DiDur/DiDurChaseCars.h"
#include "Games/DiDur/DiDurStates.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/StoredValues.h"

using namespace engine;

namespace {

class DiDurRules : public Match {
 protected:
  static DiDurMainController& Day() { return *FindInScenes<DiDurMainController>(); }
  static std::string StoredRank() { return StoredSettings::GetText(DiDurUpgradeManager::PREFS_KEY, ""); }

  template <class State>
  Ref<State> PlayUntil(int level) {
    Launch(level);
    GetIntoPlay();
    const Ref<State> state = FindInScenes<State>();
    bool isReached = false;
    // The listener is set once play has begun, so an entry before that doesn't count. Step leaves
    // as soon as the state changes, so the wanted state is handed over before Step has pressed any
    // of its buttons.
    state->OnEnter.AddListener([&] { isReached = true; });
    for (int round = 0; round < 40 && !isReached; ++round) Step(*Day().GetCurrentState());
    EXPECT_TRUE(isReached);
    return state;
  }

 private:
  // The shortest way on from a state.
  void Step(DiDurStateBase& state) {
    // Find gives something just for a component that sits with this state, so one pass can try
    // every button. The press is repeated frame by frame until another state is current, or for
    // 1200 frames at most.
    for (int frame = 0; frame < 1200 && Day().GetCurrentState().Get() == &state; ++frame) {
      if (const auto waiting = state.Find<DiDurStateWaitingForStop>()) waiting->StopButtonClickListener();
      if (const auto choice = state.Find<DiDurStateLaptopOrApproach>()) choice->ApproachButtonListener();
      if (const auto menu = state.Find<DiDurStateInspectionMenu>()) menu->ChecklicenseButtonListener();
      if (const auto verdict = state.Find<DiDurStateEndInspectionChoice>()) verdict->FineButtonListener();
      if (const auto flight = state.Find<DiDurChaseChoiceState>()) flight->GoToChaseButtonListener();
      Someone->Frame();
    }
  }
};

TEST_F(DiDurRules, ADayIsStoredAtOnceAndEachStopPaysOneFine) {
  const auto end = PlayUntil<DiDurStateDayEnd>(1);
  EXPECT_EQ(end->CurrencyEarnedText->Text, "$100");
  // The record is read right after this call with no frame between, so it must be written within
  // it. An unreadable record gives 2 days to go, as the next test shows; here one day is done and
  // 1 is left.
  Day().DayDone();
  EXPECT_EQ(StoredRank(), R"({"CurrentLevel":1,"DaysRemainingTillNextLevel":1})");
}

TEST_F(DiDurRules, ABadRecordGivesTheFirstRank) {
  Launch();
  DiDurUpgradeManager& ranks = *Day().UpgradeManager;
  // A missing field falls back on its own: the first record gets rank 1 but keeps its 1 day.
  // Broken text gives both defaults, 1 and 2. Rank 9 is kept as it stands, with no next badge.
  const std::tuple<std::string, int, int> cases[] = {{R"({"DaysRemainingTillNextLevel":1})", 1, 1},
                                                     {"{broken", 1, 2},
                                                     {R"({"CurrentLevel":9,"DaysRemainingTillNextLevel":1})", 9, 1}};
  for (const auto& [record, rank, days] : cases) {
    Store(DiDurUpgradeManager::PREFS_KEY, record);
    ranks.Load();
    EXPECT_EQ(ranks.CurrentLevel, rank) << record;
    EXPECT_EQ(ranks.DaysRemainingTillNextLevel, days) << record;
    EXPECT_EQ(!!ranks.GetNextLevelBadge(), rank == 1);
    EXPECT_EQ(FindInScenes<DiDurStateInspectionMenu>()->AlchoTestButton->Interactable, rank > 1);
  }
}

TEST_F(DiDurRules, TheSirensEndWhenTheCarHasStopped) {
  PlayUntil<DiDurStateLaptopOrApproach>(1);
  const Ref<Material> lamps = Day().GetPlayerRigController()->SirensRenderer->GetSharedMaterial();
  // Sirens that still ran would paint over this green within the wait.
  lamps->SetColor(Color::Green);
  Someone->Wait(0.2f);
  EXPECT_TRUE(lamps->GetColor() == Color::Green);
}

TEST_F(DiDurRules, AWrongPlateLeadsBackToAnEmptySearch) {
  Launch();
  GetIntoPlay();
  DiDurLaptopController& laptop = *Day().GetPlayerRigController()->Laptop;
  int done = 0;
  laptop.Setup("12", nullptr, true, [&] { ++done; });
  laptop.KeyboardButtonListener(1);
  laptop.EnterButtonListener();
  EXPECT_TRUE(laptop.FailScreenGroup->Interactable);
  // Leaves the fail screen. Had the wrong key stayed in the search, the keys below wouldn't make
  // up "12".
  laptop.EnterButtonListener();
  for (const int key : {0, 1, 2}) laptop.KeyboardButtonListener(key);  // the third is one too many
  laptop.EnterButtonListener();
  EXPECT_EQ(done, 0);
  laptop.EnterButtonListener();
  EXPECT_EQ(done, 1);
}

TEST_F(DiDurRules, IgnoringTheLastDriverEndsTheDay) {
  const auto flight = PlayUntil<DiDurChaseChoiceState>(2);
  EXPECT_FLOAT_EQ(Time::Scale, 0.2f);
  flight->IgnoreButtonListener();
  Someone->Wait(3);
  EXPECT_TRUE(Cast<DiDurStateDayEnd>(Day().GetCurrentState()));
  EXPECT_TRUE(Day().Level->OverviewCamera->IsActive());
}

TEST_F(DiDurRules, AChaseIsSeenUntilItIsBlackedOut) {
  PlayUntil<DiDurStateChase>(2);
  Someone->Wait(1.5f);
  FindInScenes<DiDurChasingController>()->WhenChaseIsOver();
  while (Cast<DiDurStateChase>(Day().GetCurrentState())) Someone->Frame();
  Someone->Wait(0.5f);
  // Half a second after the change of state, the camera with the highest Order must still be the
  // chase's own; a second later the overview has taken over.
  const auto last =
      std::ranges::max(FindAllInScenes<Camera>(), {}, [](const Ref<Camera>& each) { return each->Order; });
  EXPECT_TRUE(last->FindInParents<DiDurChasingController>());
  Someone->Wait(1);
  EXPECT_TRUE(Day().Level->OverviewCamera->IsActive() && !FindInScenes<DiDurChasingController>());
}

TEST_F(DiDurRules, WithoutSirensTrafficIsKnockedAway) {
  PlayUntil<DiDurStateChase>(2);
  Someone->Wait(1.5f);
  const auto police = FindInScenes<DiDurChasePlayerController>();
  police->SirensButtonListener();
  const Ref<Transform> car = FindInScenes<DiDurChasingOtherCars>()->GetTransform().GetChild(0);
  car->SetPosition(police->GetTransform().GetPosition() + Vector3(0, 0, 8));
  Someone->Wait(1);
  EXPECT_TRUE(car->Find<Rigidbody>());
  EXPECT_EQ(car->GetObject().Tag, "Untagged");
}

TEST_F(DiDurRules, LampsLightOnlyOnADayOfMoreThanTwoStops) {
  for (const auto& [stops, isLit] : {std::pair(2, false), {3, true}}) {
    Launch();
    GetIntoPlay();
    // The cast keeps the fraction: three stops give 1/3, 2/3 and 1, where whole numbers would give
    // 0 until the last. Two stops give 1/2 and 1 and must stay unlit even then.
    for (int stop = 1; stop <= stops; ++stop) Day().UpdateDayProgress(static_cast<float>(stop) / stops);
    const auto isNight = [](const auto& each) {
      return std::ranges::count(each->Materials, Day().Level->NightMaterial) > 0;
    };
    EXPECT_EQ(std::ranges::any_of(Day().Level->FindAllInChildren<MeshRenderer>(), isNight), isLit) << stops;
  }
}

}  // namespace
