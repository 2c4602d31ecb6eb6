/*
 * Plays one chore at a time and checks its rules by what a player can do and see. `Begin` leaves
 * the level with a single chore, lets the test alter the template that the chore is made from,
 * taps the checklist away and hands back the live copy. From there the tests tap, drag, hold or
 * wait through `Someone`, and read the chore's fields, the strike on the checklist or the size of
 * the cross.
 */
#include "Games/RudezeVozuzud/RudezeVozuzudBulbChange.h"
#include "Games/RudezeVozuzud/RudezeVozuzudCore.h"
#include "Games/RudezeVozuzud/RudezeVozuzudDrilling.h"
#include "Games/RudezeVozuzud/RudezeVozuzudRepositionCamera.h"
#include "Games/RudezeVozuzud/RudezeVozuzudSorting.h"
#include "Games/RudezeVozuzud/RudezeVozuzudUnclogging.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

using Chore = RudezeVozuzudCore::InteractionType;

struct Chores : Match {
  static RudezeVozuzudCore& Core() { return *RudezeVozuzudCore::Instance; }
  static bool IsStruck() { return Core().UIController->ThingsList[0]->Strikethrough; }

  static float GetCrossSize() { return FindObject("Cross")->GetTransform().GetLocalScale().x; }

  // The level's only chore is this one; `change` gets at its template.
  template <class Mission>
  Ref<Mission> Begin(
      Chore chore, const std::function<void(Mission&)>& change = [](Mission&) {}) {
    Launch();
    GetIntoPlay();
    Core().LvlInteractionList = {chore};
    // The chore's number is also its index in `InteractionList`. The change has to come before the
    // steps below, since the copy that is played takes its values from this template.
    change(*Core().InteractionList[static_cast<int>(chore)]->FindInChildren<Mission>(true));
    Someone->Wait(0.6f);
    Someone->Tap();
    Someone->Wait(0.6f);
    return FindInScenes<Mission>();
  }
};

TEST_F(Chores, AShelfThatIsFullAlreadyIsPassedOver) {
  const auto first = Begin<RudezeVozuzudVendingMachineSort>(Chore::RestockVendingMachine);
  const Ref<SceneObject> original = Core().InteractionList[static_cast<int>(Chore::RestockVendingMachine)];
  constexpr int kFull = 3 + 3 * 5;  // three rows with their items
  // Spawns the machine anew until its first line holds 3 + 3 * 5 = 18 children, so it relies on
  // the fill differing from copy to copy. Each rejected machine is switched off before the next
  // one takes its place.
  for (auto machine = first; machine->Lines[0]->GetChildCount() < kFull;) {
    machine->GetObject().SetActive(false);
    machine = ThisLevel::Spawn<RudezeVozuzudVendingMachineSort>(original, first->GetTransform().GetPosition(),
                                                                first->GetTransform().GetRotation());
  }
  EXPECT_TRUE(PlayLevel(&Player::Win, 30) == Ending::Won);
}

TEST_F(Chores, NoTrashIsSortedAtOnce) {
  Begin<RudezeVozuzudTrashSort>(Chore::TrashSort, [](RudezeVozuzudTrashSort& bins) { bins.TrashNumberToSpawn = 0; });
  Someone->Wait(1.1f);
  EXPECT_TRUE(IsStruck());
}

TEST_F(Chores, HastyTapsSendOnePieceOfTrashEach) {
  const auto bins = Begin<RudezeVozuzudTrashSort>(Chore::TrashSort, [](RudezeVozuzudTrashSort& bins) {
    bins.TrashNumberToSpawn = 2;
    // With one template left, both pieces are of the same kind and belong into `Paper`.
    bins.TrashTemplates.resize(1);
  });
  // Three taps without a pause may move one piece only. If each counted, both pieces would be gone
  // after the 4 seconds; instead the second one needs the tap that follows.
  for (int i = 0; i < 3; ++i) Someone->Tap(Player::OnScreen(bins->Paper->GetObject()));
  Someone->Wait(4);
  EXPECT_FALSE(IsStruck());
  Someone->Tap(Player::OnScreen(bins->Paper->GetObject()));
  Someone->Wait(3);
  EXPECT_TRUE(IsStruck());
}

TEST_F(Chores, TheWrongBinTakesNothingButAnswers) {
  const auto bins = Begin<RudezeVozuzudTrashSort>(Chore::TrashSort, [](RudezeVozuzudTrashSort& bins) {
    bins.TrashNumberToSpawn = 1;
    bins.TrashTemplates.resize(1);
  });
  Someone->Tap(Player::OnScreen(bins->Glass->GetObject()));
  Someone->Wait(0.2f);
  EXPECT_GT(GetCrossSize(), 0.5f);
  EXPECT_LT(Distance(Player::OnScreen(*FindObject("Cross")), Player::OnScreen(bins->Glass->GetObject())), 0.01f);
  Someone->Wait(4);
  EXPECT_EQ(GetCrossSize(), 0);
  EXPECT_FALSE(IsStruck());
}

TEST_F(Chores, TheTapThatLeavesTheChecklistIsNoMiss) {
  Begin<RudezeVozuzudTrashSort>(Chore::TrashSort);
  Core().LvlInteractionList.push_back(Chore::TrashSort);
  Core().NextInteraction();
  Someone->Wait(1.2f);
  // The first tap only sends the checklist away, so the cross stays at 0. The second meets the
  // chore without hitting the right bin, and the cross is at 1.
  for (const float crossSize : {0, 1}) {
    Someone->Tap();
    Someone->Wait(0.3f);
    EXPECT_EQ(GetCrossSize(), crossSize);
    Someone->Wait(0.8f);
  }
}

TEST_F(Chores, TheChecklistLeavesTheNextChoreAlsoAfterAHastyTap) {
  Begin<RudezeVozuzudTrashSort>(Chore::TrashSort);
  Core().LvlInteractionList.push_back(Chore::TrashSort);
  Core().NextInteraction();
  Someone->Wait(0.6f);
  Someone->Tap();  // while it still slides in
  Someone->Wait(1.5f);
  EXPECT_FALSE(Core().UIController->IsListInView());
}

TEST_F(Chores, SwipesAcrossTheNewBulbItselfScrewItIn) {
  const auto lamp = Begin<RudezeVozuzudBulbChange>(Chore::BulbChange);
  const Vector2 socket = Player::OnScreen(lamp->Bulb->GetPosition());
  const auto swipe = [&](float way) {
    Someone->Wait(1.1f);
    // A negative `way` swaps the two ends: with -0.05 the finger goes from 0.05 right of the
    // socket to 0.05 left of it.
    for (int i = 0; i < 20; ++i) Someone->Drag(socket - Vector2(way, 0), socket + Vector2(way, 0), 0.1f);
  };
  swipe(0.05f);
  Someone->Wait(1.1f);
  Someone->Tap(Player::OnScreen(*FindObjectWithTag("Bulb")));
  swipe(-0.05f);
  EXPECT_TRUE(lamp->PointLight->IsEnabled());
}

TEST_F(Chores, LeavingJustAfterOneStrikesNothingOfTheNextList) {
  Begin<RudezeVozuzudTrashSort>(Chore::TrashSort);
  Core().NextInteraction();
  Someone->Wait(0.6f);
  // Leaves while the strike may still be under way; if it lived on, it would hit the first entry
  // of the new list.
  GameplayManager::Instance->GoToMenu();
  GetIntoPlay();
  Someone->Wait(1);
  EXPECT_FALSE(IsStruck());
}

TEST_F(Chores, ACameraMatchesOnlyOnItsTargetsSideOfNorth) {
  const auto desk = Begin<RudezeVozuzudRepositionCamera>(Chore::ReposCamera);
  Someone->Wait(1.1f);
  Someone->Tap(Player::OnScreen(desk->Buttons[desk->BrokenCameraNr]->GetObject()));
  const Vector3 aim = desk->SecurityCamera->GetTransform().GetEuler();
  const auto turn = [&](float degreesPerStick, float targetYaw) {
    desk->AimingSpeed = degreesPerStick;
    desk->TargetRotation = Quaternion::Euler(aim.x, targetYaw, 0);
    Someone->Push({0.7f, 0});
    Someone->Frame();
  };
  // The stick's offset needs some frames to build up. With speed 0 the camera stays put meanwhile,
  // and a target 90 degrees away keeps it from matching.
  for (int frame = 0; frame < 30; ++frame) turn(0, aim.y + 90);
  // One frame takes speed times offset from the yaw, so dividing by the offset lands it on 359:
  // from 100 it is 100 - (100 - 359). The target 1 is 2 degrees away across north and must not
  // match, while 357, just as far away, must.
  turn((aim.y - 359) / desk->Joystick->DeltaOffset.x, 1);
  ASSERT_NEAR(desk->SecurityCamera->GetTransform().GetEuler().y, 359, 0.1f);
  EXPECT_FALSE(desk->CameraOK->IsEnabled());
  turn(0, 357);
  EXPECT_TRUE(desk->CameraOK->IsEnabled());
}

TEST_F(Chores, TheArrowLeavesWithTheCrookedCamera) {
  const auto desk = Begin<RudezeVozuzudRepositionCamera>(Chore::ReposCamera);
  Someone->Wait(1.1f);
  for (const int camera : {desk->BrokenCameraNr, 2}) {  // the latter is seen first, and never crooked
    Someone->Tap(Player::OnScreen(desk->Buttons[camera]->GetObject()));
    EXPECT_EQ(desk->CameraPointer->GetObject().IsActive(), camera == desk->BrokenCameraNr);
  }
}

TEST_F(Chores, ThePlungerIsTakenOnlyOnce) {
  const auto sink = Begin<RudezeVozuzudUnclogging>(Chore::UnclogPipe);
  // Taking the plunger turns `UpBound.z` from an offset into a height by adding the hole's. The
  // result is worked out before the taps; a second taking would add the hole's height again.
  const float lowest = sink->Hole->GetPosition().y + sink->UpBound.z;
  for (int i = 0; i < 2; ++i) Someone->Tap(Player::OnScreen(sink->Tool->ToWorldPoint({0, 0.25f, 0})));
  Someone->Wait(1.5f);
  EXPECT_NEAR(sink->UpBound.z, lowest, 0.01f);
}

TEST_F(Chores, AFingerThatPumpsFromOneEndOfTheStrokeUnclogsTheSink) {
  const auto sink = Begin<RudezeVozuzudUnclogging>(Chore::UnclogPipe);
  Someone->Tap(Player::OnScreen(sink->Tool->ToWorldPoint({0, 0.25f, 0})));
  Someone->Wait(1.2f);
  ASSERT_TRUE(sink->IsUnclogging());
  Someone->Down({0.6f, 0.25f});
  for (int stroke = 0; stroke < 12; ++stroke) Someone->MoveTo({0.6f, stroke % 2 ? 0.25f : 0.5f}, 0.5f);
  EXPECT_FALSE(sink->IsUnclogging());
}

TEST_F(Chores, AFingerOnTheWallMayWaitForTheDrillAndForTheScrewdriver) {
  const auto wall = Begin<RudezeVozuzudDrillingWall>(Chore::Drilling);
  Someone->Hold(Player::OnScreen(wall->ObjectToInteract->GetTransform().GetPosition()), 4);
  ASSERT_FALSE(wall->IsDrillStage());
  Someone->Wait(2);
  Someone->Down(Player::OnScreen(wall->DrillSpot));  // sets the anchor, and stays
  Someone->Wait(4);
  EXPECT_TRUE(wall->IsScrewStage());
  Someone->Wait(5);
  EXPECT_FALSE(wall->IsScrewStage());
}

TEST_F(Chores, AHoleThatWasLeftIsDrilledAnewWhereTheFingerComesDown) {
  const auto wall = Begin<RudezeVozuzudDrillingWall>(Chore::Drilling);
  Someone->Wait(1);
  const Vector3 first = wall->ObjectToInteract->GetTransform().GetPosition(), second = first + Vector3::Up * 0.1f;
  Someone->Hold(Player::OnScreen(first), 1.2f);
  Someone->Down(Player::OnScreen(second));
  // The 1.2 seconds at the first place count for nothing. The new hole has to need more than 1.6
  // seconds of its own, but no more than 3.6.
  Someone->Wait(1.6f);
  EXPECT_TRUE(wall->IsDrillStage());
  Someone->Wait(2);
  EXPECT_FALSE(wall->IsDrillStage());
  EXPECT_LT(Distance(wall->DrillingHole->GetPosition(), second), 0.02f);
}

}  // namespace
