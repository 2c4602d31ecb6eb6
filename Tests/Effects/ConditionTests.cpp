/*
 * Checks the conditions that decide whether an effect may happen, and the component that fires an
 * event at a moment in the life of its object. A condition is asked with IsValid and told with
 * Consume that a try took place; Try repeats that pair and writes the answers as a row of ones and
 * zeros. Conditions may also share one count, depending on their scope. The last test lets the
 * Diary in the scene record the moments, which Take reads and empties.
 */
#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "Tests/Effects/Diary.h"
#include "ZidFramework/Effects/SelfActivatedEffects.h"

namespace {

struct Conditions : EffectPlay {
  // Whether each of so many tries was allowed.
  static std::string Try(SerializableConditionBase& condition, int count) {
    std::string answers;
    for (int i = 0; i < count; ++i) {
      // Asked twice on purpose: a question must not use up a try or roll the chance anew, so the
      // answer holds until Consume.
      const bool isValid = condition.IsValid();
      EXPECT_EQ(condition.IsValid(), isValid);
      answers += isValid ? '1' : '0';
      condition.Consume();
    }
    return answers;
  }
};

TEST_F(Conditions, DesignersChooseWhen) {
  OpenWithDiary(R"(
It:
  components:
    EffectConditionEventBase:
      ConditionList:
        - ExecutionConsumableCountSerializableCondition: { StartExecutionCount: 2 }
        - ExecutionModuloCountSerializableCondition: { Modulo: 3 }
        - ExecutionModuloCountSerializableCondition: { Modulo: 0 }
        - ExecutionChanceSerializableCondition: { Chance: 1 }
        - ExecutionChanceSerializableCondition: {}
        - ExecutionScopeConsumableCountSerializableCondition: { LocalCondition: { StartExecutionCount: 3 } }
)");
  auto& conditions = Get<EffectConditionEventBase>("It").ConditionList;
  // Modulo 3 allows tries 0 and 3, hence 10010, and Modulo 0 allows them all. The null stands for
  // the default chance, which has no fixed row.
  const char* expected[] = {"11000", "10010", "11111", "11111", nullptr, "11100"};
  for (std::size_t i = 0; i < conditions.size(); ++i) {
    const std::string tries = Try(*conditions[i], 5);
    conditions[i]->Reset();
    if (!expected[i]) continue;
    EXPECT_EQ(tries, expected[i]) << i;
    EXPECT_EQ(Try(*conditions[i], 5), expected[i]) << i;
  }
  const std::string halves = Try(*conditions[4], 400);
  // For an even chance the standard deviation over 400 tries is 10, so a margin of 50 hardly ever
  // fails by luck.
  EXPECT_NEAR(std::count(halves.begin(), halves.end(), '1'), 200, 50);

  ExecutionTimeSinceLastCallSerializableCondition pause;
  pause.MinTimeSinceLastCall = 0.5f;
  Seconds(1);
  EXPECT_EQ(Try(pause, 2), "10");
  Seconds(0.4);
  // 0.4 seconds are short of the 0.5 asked for, 0.6 are enough: a refused question does not start
  // the wait again.
  EXPECT_FALSE(pause.IsValid());
  Seconds(0.2);
  EXPECT_TRUE(pause.IsValid());
  using namespace std::chrono_literals;
  EXPECT_EQ(pause.ConvertToUnixTimestamp(std::chrono::system_clock::time_point(1'700'000'001'900ms)), 1'700'000'001);
}

TEST_F(Conditions, SomeAreShared) {
  using Condition = ExecutionScopeConsumableCountSerializableCondition;
  using Scope = Condition::ScopeType;
  const struct {
    Scope scope;
    const char *id, *otherID;
    bool isShared;
  } cases[] = {{Scope::Local, "a", "a", false},
               {Scope::ID, "a", "a", true},
               {Scope::ID, "a", "b", false},
               {Scope::Global, "a", "b", true}};
  for (const auto& test : cases) {
    Condition one, other;
    one.ScopeMode = other.ScopeMode = test.scope;
    one.ID = test.id;
    other.ID = test.otherID;
    one.Initialize();
    other.Initialize();
    one.Consume();
    EXPECT_FALSE(one.IsValid());
    EXPECT_EQ(other.IsValid(), !test.isShared);
    one.Deinitialize();
    one.Initialize();  // not the first time: what others share stays
    // After coming back, ID allows it again, while Local and Global are still used up.
    EXPECT_EQ(one.IsValid(), test.scope == Scope::ID);
  }

  // One may bring its own, which outlives it.
  Condition other;
  other.ScopeMode = Scope::Global;
  {
    Condition one;
    one.ScopeMode = Scope::Global;
    one.UseLocalConditionForOtherModes = true;
    one.InitializeLocalCondition();
    one.LocalCondition->StartExecutionCount = 5;
    one.Initialize();
    EXPECT_EQ(&one.GetScopedCondition(), one.LocalCondition.get());
  }
  // Read after one is gone, so the shared condition must not depend on the life of one.
  EXPECT_EQ(other.GetScopedCondition().StartExecutionCount, 5);
}

TEST_F(Conditions, EffectsHappenAtTheirMoment) {
  std::string objects;
  // Five components of one type need a list, as a map cannot hold the same key twice.
  for (const char* moment : {"WhenCreated", "BeforeFirstFrame", "WhenEnabled", "WhenDisabled", "WhenDestroyed"})
    objects += std::string("    - EffectConditionEventBase: { ActivationTriggerType: ") + moment +
               ", Event: { target: Diary, call: Write, with: " + moment + " } }\n";
  OpenWithDiary("It:\n  components:\n" + objects);
  EXPECT_EQ(Take(), "WhenCreated WhenEnabled");
  Frames(2);
  EXPECT_EQ(Take(), "BeforeFirstFrame");
  const auto it = engine::FindObject("It");
  it->SetActive(false);
  it->SetActive(true);
  EXPECT_EQ(Take(), "WhenDisabled WhenEnabled");
  engine::Destroy(it);
  Frames(1);
  EXPECT_EQ(Take(), "WhenDisabled WhenDestroyed");
}

}  // namespace
