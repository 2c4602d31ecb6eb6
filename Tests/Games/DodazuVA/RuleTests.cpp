/*
 * Plays rounds of the arena and checks kills, spawning, bullets, aiming and the closing zone. The
 * agents are reached through the manager's AllAgents, where the player comes first and enemies
 * follow. Some tests change a setting and set the agents up again; others act directly on stats,
 * weapons, targeting or the zone. The last two need no level and open a small scene from text
 * instead.
 */
#include "Engine/Rendering/Material.h"
#include "Games/DodazuVA/DodazuVACharacters.h"
#include "Games/DodazuVA/DodazuVAKillZone.h"
#include "Games/DodazuVA/DodazuVAManagers.h"
#include "Games/DodazuVA/DodazuVAViews.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct DodazuVAMatch : Match {
  // Being in play is not enough, as time may still stand; the tests begin when it runs, since they
  // count on seconds passing.
  void Begin(int level = 1) {
    Launch(level);
    GetIntoPlay();
    Someone->WaitUntil([] { return Time::Scale > 0; });
  }
  static DodazuVAAgentManager& Rules() { return *DodazuVAAgentManager::Instance; }
  // Settings such as the number of enemies or the list of materials are read during setup, so a
  // change shows only after the agents have been removed and made again.
  static void SetUpAgain() {
    Rules().Unsetup(false);
    Rules().Setup();
  }
};

TEST_F(DodazuVAMatch, ADeadAgentIsKilledOnlyOnce) {
  Begin();
  const Ref<DodazuVAAgent> player = Rules().AllAgents[0], first = Rules().AllAgents[1], second = Rules().AllAgents[2];
  // The second hit meets an agent that is already dead. It must add neither a kill nor another
  // entry to DeadAgents.
  for (int hit = 0; hit < 2; ++hit) first->Stats->ChangeStat(DodazuVAStatType::Health, -99, player.Get());
  EXPECT_EQ(player->KillCount, 1);
  EXPECT_EQ(Rules().DeadAgents.size(), 1u);
  for (int hit = 0; hit < 2; ++hit) player->Stats->ChangeStat(DodazuVAStatType::Health, -99, second.Get());
  EXPECT_EQ(second->KillCount, 1);
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
}

TEST_F(DodazuVAMatch, AnAgentWithoutStatsIsHurtAndDiesLikeOthers) {
  Begin();
  const Ref<DodazuVAAgent> agent = Rules().AllAgents[1];
  agent->Stats->StatList.clear();
  // The list alone is not what the lookups use, so the dictionary has to be rebuilt to lose the
  // health entry as well.
  agent->Stats->RebuildStatDict();
  agent->Stats->ChangeStat(DodazuVAStatType::Health, -1, nullptr);
  EXPECT_EQ(Rules().DeadAgents.size(), 0u);
  // The agent survived -1, and a further -99 must kill it, so health that is not listed still has
  // a finite start.
  agent->Stats->ChangeStat(DodazuVAStatType::Health, -99, nullptr);
  EXPECT_EQ(Rules().DeadAgents.size(), 1u);
}

TEST_F(DodazuVAMatch, WhoStandsStillSeldomWins) {
  for (const int level : {1, 2}) EXPECT_LE(CountIdleWins(level, 10), 2);
  EXPECT_LE(CountIdleWins(4, 10), 1);
}

TEST_F(DodazuVAMatch, FewMaterialsAreUsedInTurn) {
  Begin();
  Rules().EnemyMaterialList.resize(2);
  // Six enemies share two materials in turn, which makes three wearers of each. All agents are
  // counted, so the player must wear neither of them.
  Rules().EnemyCount = 6;
  SetUpAgain();
  for (const Ref<Material>& material : Rules().EnemyMaterialList) {
    const auto wears = [&](const auto& agent) { return agent->RenderingTracker->Renderer->Materials[0] == material; };
    EXPECT_EQ(std::ranges::count_if(Rules().AllAgents, wears), 3);
  }
}

TEST_F(DodazuVAMatch, EnemiesWithoutASpawnPointStayAway) {
  Someone->MeantErrors = {"Not enough spawn points for EnemyCount=5"};
  Begin();
  Rules().LevelSetup->SpawnPointTransformList.resize(4);
  Rules().EnemyCount = 5;
  SetUpAgain();
  // The player takes one of the four spawn points, which leaves 4 - 1 = 3 for enemies. The count
  // itself is lowered, so that nothing waits for enemies who never came.
  EXPECT_EQ(Rules().EnemyCount, 3);
}

TEST_F(DodazuVAMatch, ABulletThatMeetsNothingGoesWithTheLevel) {
  Begin();
  DodazuVAWeapon& weapon = *Rules().AllAgents[0]->Weapon;
  // From 50 above, the bullet passes over everything and is still flying when the level is taken
  // down.
  weapon.FireTransform->SetLocalPosition({0, 50, 0});
  Someone->WaitUntil([&] { return weapon.LastTimeFired > 0; });
  const Ref<DodazuVABullet> bullet = FindAllInScenes<DodazuVABullet>().back();
  GameplayManager::Instance->Unsetup(true);
  Frames(1);
  // A reference to a destroyed object tests as false, once a frame has passed for the removal.
  EXPECT_FALSE(bullet);
}

TEST_F(DodazuVAMatch, AnEnemyThatStandsStillFleesTheZoneToo) {
  Begin();
  const auto enemy = Cast<DodazuVAAI>(Rules().AllAgents[1]);
  // A zone of scale 1 leaves the enemy outside it. Without a target and with its agent stopped,
  // only the zone can set it moving again.
  DodazuVAKillZoneManager::Instance->XYScaleTransform->SetLocalScale({1, 1, 1});
  enemy->Targeting->ForgetTarget();
  enemy->MyNavMeshAgent->IsStopped = true;
  Someone->Wait(0.6f);
  EXPECT_GT(enemy->MyNavMeshAgent->GetVelocity().Length(), 0.5f);
}

TEST_F(DodazuVAMatch, TheZoneWarnsAndShrinksByItsTimetable) {
  Begin();
  DodazuVAKillZoneManager& zone = *DodazuVAKillZoneManager::Instance;
  // Begin has already started a timetable. It must be stopped before the numbers change, or both
  // would shrink the zone.
  zone.Stop();
  zone.StartSize = 40, zone.EndSize = 30;
  zone.GameplayTimeBeforeShrinking = zone.SecondsBeforeShrinkPeriodStart = 0.5f;
  zone.ShrinkPeriodList = {{1, 0.5f, 1}, {1, 0.5f, 0.8f}};
  int warnings = 0;
  zone.OnBeforeShrinkPeriodStart.AddListener([&] { ++warnings; });
  zone.Setup();
  struct Case {
    float wait;
    int warnings;
    float radius;
  };
  // The waits add up, so the checks fall at 0.9, 1.4, 2.3 and 3.8 s. The last number of a period
  // is a share of EndSize: 30 * 1 = 30 after the first, 30 * 0.8 = 24 after the second.
  for (const Case& next : {Case{0.9f, 0, 40}, Case{0.5f, 1, 40}, Case{0.9f, 1, 30}, Case{1.5f, 2, 24}}) {
    Seconds(next.wait);
    EXPECT_EQ(warnings, next.warnings);
    EXPECT_FLOAT_EQ(zone.XYScaleTransform->GetLocalScale().x, next.radius);
  }
}

TEST_F(DodazuVAMatch, TappingShootsNoFasterThanHolding) {
  Begin();
  DodazuVAWeapon& weapon = *Rules().AllAgents[1]->Weapon;
  int shots = 0;
  weapon.OnFire.AddListener([&] { ++shots; });
  // In one and a half delays a held trigger fires at 0 and at 1 delay, and the next shot would be
  // due at 2. Pressing anew every third frame must give the same two.
  for (const double end = Time::Now + 1.5 * weapon.DelayPerBullet; Time::Now < end; Frames(3)) {
    weapon.StopFiring();
    weapon.StartFiring();
  }
  EXPECT_EQ(shots, 2);
}

TEST_F(DodazuVAMatch, OfTwoEquallyNearTheEarlierIsAimedAt) {
  Begin();
  const auto& agents = Rules().AllAgents;
  // Everybody else is put 10 away, then two are moved to 2 on either side. The distances tie
  // exactly, so only the order in the list can decide.
  for (int i = 0; i < std::ssize(agents); ++i) agents[i]->MyTransform->SetPosition({0, 0, i == 0 ? 0.f : 10.f});
  agents[2]->MyTransform->SetPosition({2, 0, 0});
  agents[3]->MyTransform->SetPosition({-2, 0, 0});
  agents[0]->Targeting->SearchTargetDistance();
  EXPECT_TRUE(agents[0]->Targeting->GetTarget() == agents[2]->MyTransform);
}

TEST_F(Play, StarsGoByTheShareOfKills) {
  Open("Stars: { components: { DodazuVAStarUI: {} } }");
  // Half of the kills is not yet enough for three stars, while 6 of 10 is; a single kill already
  // earns one.
  for (const auto& [kills, stars] : {std::pair(6, 3), {5, 2}, {3, 2}, {1, 1}, {0, 0}})
    EXPECT_EQ(FindInScenes<DodazuVAStarUI>()->CountStars(kills, 10), stars) << kills;
}

TEST_F(Play, PartsAreSortedByPrefixAndASlotKeepsWhatNothingReplaces) {
  Open(R"(
Store: { active: false, children: { PadA: {}, PadB: {}, CuffA: {} } }
Parts: { components: { PartsCollections: { shoulderKey: Pad, elbowKey: Cuff, allParts: [PadA, PadB, CuffA] } } }
Figure: { components: { CharacterParts: { rightElbow: ., rightSideScaleXMinusOne: true } } })");
  const auto parts = FindInScenes<PartsCollections>();
  EXPECT_TRUE(parts->headObjects.empty()) << "an unset prefix matches nothing";
  ASSERT_EQ(parts->armParts.size(), 2u);
  const auto figure = FindInScenes<CharacterParts>();
  // Style A has a cuff and B has none, so B must leave the cuff of A on the elbow. The second A
  // then replaces it, and one child remains instead of two.
  for (const char* style : {"A", "B", "A"}) figure->ChangeArmParts(*parts->GetArmParts(style));
  Frames(1);
  ASSERT_EQ(figure->GetTransform().GetChildCount(), 1);
  EXPECT_EQ(figure->rightElbowObject->GetTransform().GetLocalScale().x, -1);
}

}  // namespace
