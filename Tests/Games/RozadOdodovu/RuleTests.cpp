/*
 * Checks the rules for tasks, customers and workers on a running level. Begin has to come first in
 * each test, since it launches the level and fills Tasks; after that the tests drive the
 * controllers directly and let time pass through Someone.
 */
#include "Games/RozadOdodovu/RozadOdodovuCustomers.h"
#include "Games/RozadOdodovu/RozadOdodovuWorkers.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

struct RozadOdodovuRules : Match {
  using Task = RozadOdodovuTaskController;
  using Worker = RozadOdodovuWorkerController;

  void Begin() {
    Launch();
    GetIntoPlay();
    Tasks = RozadOdodovuTaskMainController::Instance.Get();
  }
  // Switches off the level's own task and customer data, so that nothing but the test starts a
  // task.
  void StopTimetables() {
    FindInScenes<RozadOdodovuLevelTaskData>()->SetEnabled(false);
    FindInScenes<RozadOdodovuLevelCustomerData>()->SetEnabled(false);
  }

  Ref<RozadOdodovuTaskMainController> Tasks;
};

TEST_F(RozadOdodovuRules, APlaceThatIsUsedAgainHasAllItsTime) {
  Begin();
  StopTimetables();
  const Ref<Task> spill = Tasks->GetRandomTaskForCategory("DirtyFloor");
  spill->Activate();
  // Lets the place fail once, so that the rounds below start from a used-up time.
  Someone->Wait(10.1f);
  ASSERT_EQ(spill->GetCurrentState(), Task::StateType::FailedVisible);
  for (int round = 0; round < 2; ++round) {
    spill->SetIsWorking(false);
    spill->ResetProgress();
    spill->Activate();
    // Two rounds of 6 seconds are more than the 10 or so that make it fail: time carried over from
    // an earlier use would end the task here.
    Someone->Wait(6);
    EXPECT_TRUE(spill->IsActive());
    spill->SetIsWorking(true);
    Someone->Wait(3);
    EXPECT_EQ(spill->GetCurrentState(), Task::StateType::CompletedVisible);
    EXPECT_EQ(spill->GetCurrentTimeToFailFactor(), 0);
    Someone->Wait(1.2f);
    EXPECT_EQ(spill->GetCurrentState(), Task::StateType::CompletedHidden);
  }
}

TEST_F(RozadOdodovuRules, ACustomerWhoWalksOutDoesNotHoldUpTheLevel) {
  Begin();
  Someone->WaitUntil([] { return !!FindInScenes<RozadOdodovuCustomerController>(); });
  FindInScenes<RozadOdodovuCustomerController>()->Find<RozadOdodovuStatEntityController>()->LoseAllValueOnAllStats();
  EXPECT_TRUE(PlayLevel(&Player::Win, 60) == Ending::Won);
}

TEST_F(RozadOdodovuRules, TheThirdCustomerToWalkOutLoses) {
  Begin();
  for (std::size_t count = 1; count <= 3; ++count) {
    ASSERT_TRUE(IsInPlay());
    // Counts those who have walked out as well, so they have to stay in the scene for the total to
    // reach 3.
    Someone->WaitUntil([&] { return FindAllInScenes<RozadOdodovuCustomerController>().size() == count; });
    FindAllInScenes<RozadOdodovuCustomerController>()
        .back()
        ->Find<RozadOdodovuStatEntityController>()
        ->LoseAllValueOnAllStats();
  }
  EXPECT_FALSE(IsInPlay());
}

TEST_F(RozadOdodovuRules, AWorkerPickedUpOnItsWayStaysInTheAir) {
  Begin();
  const auto worker = FindInScenes<Worker>();
  worker->GoToDestination({0, 0, 5}, Quaternion::Euler(0, 90, 0));
  // Short enough to catch the worker on its way; the 2 seconds after the pick-up give a leftover
  // walk time to change the state.
  Someone->Wait(0.2f);
  worker->PickUp();
  Someone->Wait(2);
  EXPECT_EQ(worker->GetCurrentState(), Worker::StateType::InAir);
}

TEST_F(RozadOdodovuRules, TheShiftChangesOnce) {
  Begin();
  const auto first = FindAllInScenes<Worker>();
  for (const auto& worker : first) worker->Exhaust();
  // One more exhausted worker must not call another shift: with 2 workers at first, 4 are
  // expected, not 6.
  FindAllInScenes<Worker>().back()->Exhaust();
  EXPECT_EQ(FindAllInScenes<Worker>().size(), first.size() * 2);
}

}  // namespace
