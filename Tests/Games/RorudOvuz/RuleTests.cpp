/*
 * Checks the stack of tiles, the battery that charges it, and what the death of enemies sets off:
 * alarm, new raiders and the open door. Tests change the stack or kill enemies directly, then wait
 * for what should follow. DrawStack turns the stack into a short text, so one comparison covers
 * the number of tiles, their order and their charge.
 */
#include "Games/RorudOvuz/RorudOvuzCharacters.h"
#include "Games/RorudOvuz/RorudOvuzMainController.h"
#include "Games/RorudOvuz/RorudOvuzTiles.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Components/Spawners.h"

using namespace engine;

namespace {

RorudOvuzPlayerStackController& TheStack() { return *FindInScenes<RorudOvuzPlayerStackController>(); }

// Bottom tile first: "Cnn" is a charged tile below two that are not.
std::string DrawStack() {
  std::string tiles;
  for (const auto& tile : TheStack().StackItemList) tiles += tile->IsCharged() ? 'C' : 'n';
  return tiles;
}

TEST_F(Match, ADeathAlertsTheNeighboursButNotTheDeadOrStopped) {
  Launch(2);
  GetIntoPlay();
  Someone->Wait(1.2f);
  const auto enemies = FindAllInScenes<RorudOvuzEnemyController>();
  // Needs at least three enemies. The listener must have no target beforehand, or the alarm would
  // prove nothing, and the second has to be stopped before the first one dies.
  const auto dead = enemies[0], stopped = enemies[1], listener = enemies[2];
  ASSERT_FALSE(listener->Target);
  const Vector3 grave = dead->GetBody().GetPosition(), post = stopped->GetBody().GetPosition();
  stopped->Stop();
  dead->Die();
  EXPECT_TRUE(listener->Target == TheStack().PlayerController->RootTransform);
  Someone->Wait(0.5f);
  EXPECT_LT(Distance(dead->GetBody().GetPosition(), grave), 0.05f);
  EXPECT_LT(Distance(stopped->GetBody().GetPosition(), post), 0.05f);
  EXPECT_FALSE(dead->Target || stopped->Target);
}

TEST_F(Match, QuickKillsBringRaidersFaster) {
  Launch(4);
  GetIntoPlay();
  StickShooterRoster& roster = *StickShooterRoster::Instance;
  // A high limit and many attempts keep a full level or a bad place from holding raiders back,
  // which leaves the delay as the thing tested.
  roster.MaxEnemyCount = 100;
  roster.SpawnOutOfScreenController->SpawnAttemptPositionCount = 200;
  const std::size_t before = roster.AllAgents.size();
  // The Ref keeps its own hold on the enemy, should Die take it off the list that back() points
  // into.
  for (int kill = 0; kill < 3; ++kill) Ref(roster.AllAgents.back())->Die();
  // A single delay has to be enough to replace all three.
  Someone->Wait(roster.SpawnOutOfScreenController->SpawnDelayTime + 0.1f);
  EXPECT_EQ(roster.AllAgents.size(), before);
}

TEST_F(Match, TheStackIsChargedAndSpentFromTheBottomAndFilledOnTop) {
  Launch();
  GetIntoPlay();
  auto& stack = TheStack();
  stack.MaxStackItemCount = 5;
  // Asks for 20 but gets 5, the limit. Charging 2 and then 1 gives CCCnn, taking 2 away leaves
  // Cnn, and the new tile on top makes it Cnnn.
  stack.ChangeStackItemCount(20, false, false);
  stack.ChargeStackItemAmount(2);
  stack.ChargeStackItemAmount(1);
  EXPECT_EQ(DrawStack(), "CCCnn");
  stack.ChangeStackItemCount(-2, false, false);
  stack.ChangeStackItemCount(1, false, false);
  EXPECT_EQ(DrawStack(), "Cnnn");
  // What was the third tile is now the lowest, and must have moved down to the bottom place.
  EXPECT_LT(Distance(stack.StackItemList[0]->GetTransform().GetPosition(), stack.GetBottomPositionForBoxAtIndex(0)),
            0.001f);
  EXPECT_TRUE(stack.HasChargedItems());
  stack.ChangeStackItemCount(-1, false, false);
  EXPECT_FALSE(stack.HasChargedItems());
}

TEST_F(Match, ABatteryChargesWhatItHoldsAndRefillsOnlyWhileFree) {
  Launch(3);
  GetIntoPlay();
  for (const auto& enemy : StickShooterRoster::Instance->AllAgents) enemy->GetObject().SetActive(false);
  const auto battery = FindObject("Battery")->Find<RorudOvuzChargingArea>();
  // Adds the difference, so the battery holds exactly 2 whatever it had before.
  battery->ChangeStackItemCount(2 - battery->CurrentStackItemCount);
  // Keeps him from firing, since shots would use up the tiles that are counted below.
  TheStack().PlayerController->CurrentFireDelay = 100;
  TheStack().GetTransform().SetPosition(battery->GetTransform().GetPosition());
  Someone->Wait(3);
  // Two charges go to the lower two of three tiles. The battery stays at 0 for as long as he
  // stands on it, and fills up only after he is moved away.
  EXPECT_EQ(DrawStack(), "CCn");
  EXPECT_EQ(battery->CurrentStackItemCount, 0);
  TheStack().GetTransform().SetPosition({});
  Someone->Wait(3);
  EXPECT_GT(battery->CurrentStackItemCount, 2);
}

TEST_F(Match, TheLastKillOpensTheDoorAndEmptiesTheStackForGood) {
  Launch();
  GetIntoPlay();
  const auto door = FindInScenes<RorudOvuzDoorController>();
  const Vector3 closed = door->LeftTransform->GetLocalPosition();
  for (const auto& enemy : FindAllInScenes<RorudOvuzEnemyController>()) {
    Someone->Wait(0.1f);
    // Checked before each kill, so the door is seen closed while even one enemy lives.
    EXPECT_EQ(door->LeftTransform->GetLocalPosition(), closed);
    enemy->Die();
  }
  Someone->Wait(1);
  EXPECT_EQ(door->LeftTransform->GetLocalPosition(), closed + door->OpeningOffsetLeft);
  // A tile added after the last kill must not stay, so the text is empty.
  TheStack().ChangeStackItemCount(1, false, false);
  EXPECT_EQ(DrawStack(), "");
}

}  // namespace
