/*
 * Conditions that say whether something may run now. Asking with IsValid does not use a condition
 * up: a chance once drawn is kept, and the waiting time counts from the last Consume.
 */
#include "ZidFramework/Effects/ExecutionConditions.h"

#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(SerializableConditionBase)
DESCRIBE(SerializableIDConditionBase, FIELDS(ID))
DESCRIBE(ExecutionChanceSerializableCondition, FIELDS(Chance))
DESCRIBE(ExecutionConsumableCountSerializableCondition, FIELDS(StartExecutionCount))
DESCRIBE(ExecutionModuloCountSerializableCondition, FIELDS(Modulo))
DESCRIBE(ExecutionTimeSinceLastCallSerializableCondition, FIELDS(MinTimeSinceLastCall))
DESCRIBE(ExecutionScopeConsumableCountSerializableCondition,
         FIELDS(ScopeMode, UseLocalConditionForOtherModes, LocalCondition))

bool ExecutionChanceSerializableCondition::IsValid() {
  if (!_isReady) {
    // With a Chance of 0.25, a draw of 0.2 is valid and one of 0.3 is not.
    _isNextChanceValid = Random::Value() <= Chance;
    _isReady = true;
  }
  return _isNextChanceValid;
}

bool ExecutionTimeSinceLastCallSerializableCondition::IsValid() {
  return Time::Now >= _lastCallTime + MinTimeSinceLastCall;
}
void ExecutionTimeSinceLastCallSerializableCondition::Consume() { _lastCallTime = Time::Now; }

double ExecutionTimeSinceLastCallSerializableCondition::ConvertToUnixTimestamp(
    std::chrono::system_clock::time_point date) {
  // Rounds down before 1970 too: half a second earlier gives -1, where a plain cast would give 0.
  return static_cast<double>(std::chrono::floor<std::chrono::seconds>(date.time_since_epoch()).count());
}
