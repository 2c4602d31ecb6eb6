/*
 * Plays small scenes written as text to pin down how health and stats change through direct calls,
 * trigger zones and blows. Each test opens a scene, fetches components by object name with On, and
 * lets frames or seconds pass so that physics notices what was moved. Listeners write into Heard,
 * and Take hands that over and empties it, so expectations build on each other in order.
 */
#include "Tests/Play.h"
#include "ZidFramework/Components/Health.h"

using engine::FindObject;
using Stat = RozadOdodovuStatEntityController::Stat;

namespace {

struct HealthTest : Play {
  template <class T>
  T& On(const char* name) {
    return *FindObject(name)->Find<T>();
  }
  std::string Take() { return std::exchange(Heard, {}); }
  // Writes down an event by its name.
  engine::Callback<> Note(const char* name) {
    // Keeps the bare pointer, so pass string literals. The trailing space parts one event from the
    // next in Heard.
    return [this, name] { Heard += engine::Join(name, " "); };
  }
  std::string Heard;
};

TEST_F(HealthTest, GoesDownToDeathAndUpToItsInitialValue) {
  Open("Hero: { components: { HealthEntityController: { _initialHealth: 3 } } }");
  auto& hero = On<HealthEntityController>("Hero");
  hero.OnNegativeHealthChangePrevented.AddListener(Note("refused"));
  hero.OnHealthChangedNotDead.AddListener(Note("hurt"));
  hero.OnHealthChanged.AddListener(Note("changed"));
  hero.OnDied.AddListener(Note("died"));
  hero.OnCurrentHealthChanged.AddListener(
      [&](float current, float initial) { Heard += engine::Join(current, "/", initial, " "); });
  float bar = 0;
  hero.OnHealthPartChanged.AddListener([&](float part) { bar = part; });
  Frames(1);
  EXPECT_EQ(Take(), "changed 3/3 ");
  // From 3 the health runs 2, 3 (capped), 0 (floored), 0, 0, 2. A loss at zero is silent, while an
  // offset of 0 there tells of the death again. Only a loss that leaves some health is heard as
  // hurt, after the change itself.
  const std::pair<float, const char*> kChanges[] = {{-1, "changed 2/3 hurt "}, {5, "changed 3/3 "},
                                                    {-5, "changed 0/3 died "}, {-1, ""},
                                                    {0, "changed 0/3 died "},  {2, "changed 2/3 "}};
  for (const auto& [offset, heard] : kChanges) {
    hero.ChangeHealth(offset);
    EXPECT_EQ(Take(), heard) << offset;
    EXPECT_FLOAT_EQ(bar, hero.GetCurrentHealth() / 3);
  }
  // The lock stops losses only: -1 is refused at 2, and +1 still brings it to 3.
  hero.SetCanChangeHealth(false);
  hero.ChangeHealth(-1);
  hero.ChangeHealth(1);
  EXPECT_EQ(Take(), "refused changed 3/3 ");
}

// The hero's only collider sits on the child Foot, so the health on the parent has to be found
// from there. The zones stand 5 or more from his resting place at x = 5.
TEST_F(HealthTest, ZonesAndPrizes) {
  Open(R"(
Fire: { components: { BoxCollider: { IsTrigger: true }, HealthChangeOverTime: {} } }
Hero: { at: [5, 0, 0], components: { Rigidbody: { IsKinematic: true }, HealthEntityController: { _initialHealth: 9 } }, children: { Foot: { components: { SphereCollider: {} } } } }
Trap: { at: [10, 0, 0], components: { BoxCollider: { IsTrigger: true }, TriggerChangeHealthEffect: { _healthChange: -1, _canOnlyBeTriggeredOnce: false } } }
Prize: { at: [15, 0, 0], components: { BoxCollider: { IsTrigger: true }, TriggerChangeHealthEffect: { _healthChange: 2, _canDestroy: true, _triggerColliderShouldHaveTag: true } } }
)");
  Frames(1);
  const auto& hero = On<HealthEntityController>("Hero");
  const auto go = [&](float x, double seconds) {
    FindObject("Hero")->GetTransform().SetPosition({x, 0, 0});
    Seconds(seconds);
    return hero.GetCurrentHealth();
  };
  // Fire bites on entry and then about once a second: 9 to 8 at once, then 7 and 6 within the next
  // 2.2 seconds.
  EXPECT_EQ(go(0, 0.1), 8);
  EXPECT_EQ(go(0, 2.2), 6);
  EXPECT_EQ(go(5, 2), 6);
  EXPECT_EQ(go(0, 0.1), 5);
  EXPECT_EQ(go(10, 0.1), 4);
  go(5, 0.1);
  EXPECT_EQ(go(10, 0.1), 4);  // once only
  EXPECT_EQ(go(15, 0.1), 4);
  go(5, 0.1);
  FindObject("Hero")->Tag = "Player";
  EXPECT_EQ(go(15, 0.1), 6);
  EXPECT_FALSE(FindObject("Prize"));
  EXPECT_EQ(go(0, 9), 0);
}

TEST_F(HealthTest, AZoneLetsGoOfWhoIsSwitchedOffInIt) {
  Open(R"(
Fire: { components: { BoxCollider: { IsTrigger: true }, HealthChangeOverTime: { _delayPerTick: 0.3 } } }
Hero: { components: { Rigidbody: { IsKinematic: true }, SphereCollider: {}, HealthEntityController: { _initialHealth: 99 } } }
)");
  const auto& hero = On<HealthEntityController>("Hero");
  for (const char* name : {"Hero", "Fire"}) {
    Seconds(0.5);
    const float before = hero.GetCurrentHealth();
    const engine::Ref<engine::SceneObject> object = FindObject(name);
    object->SetActive(false);
    // He moves while one of the two is off. A zone that still remembered him would go on burning
    // him from afar in the second that follows.
    hero.GetTransform().SetPosition({20, 0, 0});
    object->SetActive(true);
    Seconds(1);
    EXPECT_EQ(hero.GetCurrentHealth(), before) << name;
    hero.GetTransform().SetPosition({});
    Seconds(0.1);
    EXPECT_EQ(hero.GetCurrentHealth(), before - 1) << name;
  }
}

TEST_F(HealthTest, StatsKeepToTheirBounds) {
  Open(R"(
Hero:
  components:
    RozadOdodovuStatEntityController:
      _statList:
        - { _id: Health, _initialValue: 10 }
        - { _id: Luck, _initialValue: 2, _maxValue: 5, _clampType: InitialMax }
        - { _id: Mood, _initialValue: 0, _currentValue: 3, _minValue: -4, _maxValue: 4, _clampType: MinMax }
        - { _id: Luck }
        - { _id: Late }
)");
  EXPECT_TRUE(Logged.Has("more than one stat has the ID \"Luck\""));
  auto& entity = On<RozadOdodovuStatEntityController>("Hero");
  // Late follows the second Luck in the list, and it doesn't get in after the repeated ID.
  EXPECT_FALSE(entity.GetStatByID("Late"));
  Stat& health = *entity.GetStatByID("Health");
  Stat& luck = *entity.GetStatByID("Luck");
  Stat& mood = *entity.GetStatByID("Mood");
  EXPECT_EQ(health.GetCurrentValue(), 10);
  // With an initial value of 0 there is no ratio to take, and the value itself comes back.
  EXPECT_EQ(mood.GetCurrentPercentage(), 3);
  health.OnValueChanged.AddListener(Note("changed"));
  health.OnValueReduced.AddListener(Note("reduced"));
  health.OnAllValueLost.AddListener(Note("lost"));
  health.OffsetCurrentValue(5);
  EXPECT_EQ(health.GetCurrentValue(), 10);
  EXPECT_EQ(Take(), "changed ");
  health.OffsetCurrentValue(-4);
  EXPECT_EQ(health.GetCurrentPercentage(), 0.6f);
  EXPECT_EQ(Take(), "changed reduced ");
  health.SetCanChangeValue(false);
  health.LoseAllValue();
  health.SetCurrentValue(9);
  EXPECT_EQ(Take(), "");
  health.SetCanChangeValue(true);
  // The share is of the initial value: 6 - 0.5 * 10 = 1. The step to zero is then heard as lost
  // instead of reduced.
  entity.LoseInitialValuePercentageOnAllStats(0.5f);
  EXPECT_EQ(health.GetCurrentValue(), 1);
  entity.LoseAllValueOnAllStats();
  EXPECT_EQ(Take(), "changed reduced changed lost ");
  // InitialMax keeps luck from 2 to 5, so 0 is raised to 2. Mood went to 0 and not to its minimum
  // of -4.
  luck.SetCurrentValue(0);
  EXPECT_EQ(luck.GetCurrentValue(), 2);
  EXPECT_EQ(mood.GetCurrentValue(), 0);
}

TEST_F(HealthTest, DamageAndTheTimeAfterIt) {
  Open(R"(
Monster:
  components:
    Rigidbody: { IsKinematic: true }
    BoxCollider: {}
    RozadOdodovuStatEntityController: { _statList: [ { _id: Health, _initialValue: 5 }, { _id: Invulnerability, _initialValue: 0, _clampType: MinMax } ] }
    MonsterArenaDamageableEntityController: { _statEntity: Monster }
    SlowMoRescueHumanoidController: { _statEntity: Monster }
Plant: { at: [9, 0, 0], components: { BoxCollider: {}, RozadOdodovuStatEntityController: { _statList: [ { _id: Water, _initialValue: 5 } ] } } }
Spear: { at: [0, 5, 0], components: { Rigidbody: { IsKinematic: true }, BoxCollider: { IsTrigger: true }, MonsterArenaTriggerEnterDamageController: { _statID: Water, _statOffset: -2 } } }
)");
  Frames(1);
  auto& monster = On<MonsterArenaDamageableEntityController>("Monster");
  const Stat& health = *On<RozadOdodovuStatEntityController>("Monster").GetStatByID("Health");
  EXPECT_FALSE(On<SlowMoRescueHumanoidController>("Monster").IsDamaged());
  monster.ApplyHealthOffset(-1);
  // The second blow falls in the time of invulnerability after the first, so 5 becomes 4 and not
  // 3.
  monster.ApplyHealthOffset(-1);
  EXPECT_EQ(health.GetCurrentValue(), 4);
  EXPECT_TRUE(On<SlowMoRescueHumanoidController>("Monster").IsDamaged());
  Seconds(1.1);
  const auto stab = [&](const engine::Vector3& place) {
    FindObject("Spear")->GetTransform().SetPosition(place);
    Frames(3);
  };
  // The spear names Water, but a damageable entity takes the offset on its health: 4 - 2 = 2. The
  // plant has no such controller, so its Water falls from 5 to 3.
  stab({0, 0, 0});
  EXPECT_EQ(health.GetCurrentValue(), 2);
  stab({9, 0, 0});
  EXPECT_EQ(On<RozadOdodovuStatEntityController>("Plant").GetStatByID("Water")->GetCurrentValue(), 3);
  Seconds(1.1);
  stab({0, 0, 0});
  EXPECT_FALSE(monster.HasHealth());
}

}  // namespace
