/*
 * Keeps an agent's stats within their ranges and tells listeners about changes. Both ways of
 * changing a stat look it up by type, remember the old value, write the new one and end in one
 * announcement, which also reports a vital stat at its minimum.
 */
#include "Games/DodazuVA/DodazuVAStats.h"

#include "Engine/Math/Vector.h"
#include "Engine/Platform/Log.h"

using namespace engine;

DESCRIBE(DodazuVAStat, FIELDS(StatType, IsVital, Value, MinValue, MaxValue))

void DodazuVAStat::ChangeValue(float change) { Value = Clamp(Value + change, MinValue, MaxValue); }

DESCRIBE(DodazuVAStats, FIELDS(StatList))

void DodazuVAStats::RebuildStatDict() {
  _indexOfType.clear();
  // With two entries of one type, emplace keeps the first.
  for (std::size_t i = 0; i < StatList.size(); ++i) _indexOfType.emplace(StatList[i].StatType, i);
}

DodazuVAStat& DodazuVAStats::GetStatOfType(DodazuVAStatType type) {
  // Finds the index, or enters the one that the stat appended below will get.
  const auto [entry, isMissing] = _indexOfType.emplace(type, StatList.size());
  if (isMissing) {
    DodazuVAStat& stat = StatList.emplace_back();
    stat.StatType = type;
    stat.IsVital = true;
    stat.Value = stat.MaxValue;
    LogWarning(GetObject().Name, " has no health in its StatList, and gets ", stat.Value);
  }
  return StatList[entry->second];
}

void DodazuVAStats::ChangeStat(DodazuVAStatType statType, float change, IDamageSource* source) {
  DodazuVAStat& stat = GetStatOfType(statType);
  const float oldValue = stat.Value;
  stat.ChangeValue(change);
  Announce(stat, oldValue, source);
}

void DodazuVAStats::SetStatCurrentAndMax(DodazuVAStatType statType, float value, IDamageSource* source) {
  DodazuVAStat& stat = GetStatOfType(statType);
  const float oldValue = stat.Value;
  stat.SetStatCurrentAndMax(value);
  Announce(stat, oldValue, source);
}

void DodazuVAStats::Announce(const DodazuVAStat& stat, float oldValue, IDamageSource* source) {
  // Value listeners hear of a fatal hit before the death notice. The stat is read again
  // afterwards, so a listener that heals it averts that notice.
  OnStatValueChanged.Invoke(stat.StatType, oldValue, stat.Value);
  if (stat.IsVital && stat.MinValue >= stat.Value) OnVitalStatEmpty.Invoke(source);
}
