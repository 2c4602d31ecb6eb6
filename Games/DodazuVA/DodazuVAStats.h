#pragma once

#include <map>
#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"

// Whatever can deal damage. Notices carry one, or none; nobody keeps it.
class IDamageSource {
 public:
  virtual ~IDamageSource() = default;
};

enum class DodazuVAStatType { Health };

// A number of an agent, held within its range.
struct DodazuVAStat {
  DodazuVAStatType StatType = DodazuVAStatType::Health;
  bool IsVital = false;  // at its minimum the agent dies
  float Value = 0;
  float MinValue = 0;
  float MaxValue = 10;

  void ChangeValue(float change);
  void SetStatCurrentAndMax(float value) { Value = MaxValue = value; }
  RECORD(DodazuVAStat)
};

// An agent's stats, one of each type.
class DodazuVAStats : public engine::Component {
 public:
  std::vector<DodazuVAStat> StatList;
  SafeEvent<DodazuVAStatType, float, float> OnStatValueChanged;  // from, to; also when they are equal
  SafeEvent<IDamageSource*> OnVitalStatEmpty;                    // at every change that leaves one at its minimum

  DodazuVAStat& GetStatOfType(DodazuVAStatType type);  // one that is missing is added: full, and vital
  void ChangeStat(DodazuVAStatType statType, float change, IDamageSource* source);
  void SetStatCurrentAndMax(DodazuVAStatType statType, float value, IDamageSource* source);
  void RebuildStatDict();

  void OnEnabled() override { RebuildStatDict(); }

 private:
  void Announce(const DodazuVAStat& stat, float oldValue, IDamageSource* source);

  std::map<DodazuVAStatType, std::size_t> _indexOfType;
  COMPONENT(DodazuVAStats, engine::Component)
};
