/*
 * Keeps bounded numbers, health or named stats, and changes them when colliders touch zones, traps
 * or damagers. Health and stats both end in the static Change, which stores a clamped value and
 * then raises the events. Stats are set up and indexed in OnCreated, and their users fetch
 * pointers to them on the first frame, so that order matters. Colliders are traced to the entity
 * that owns them before anything is changed.
 */
#include "ZidFramework/Components/Health.h"

#include <algorithm>
#include <stdexcept>

#include "Engine/Physics/Collision.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

// Stores what is left of something, and tells of it.
static void Change(float& current, float value, float initial, const SceneEvent& onChanged,
                   const SafeEvent<float, float>& onCurrentChanged, const SceneEvent& onAllLost,
                   const SceneEvent& onReduced) {
  // Stored before any event, so a listener that asks the owner already gets the new value. The
  // events below fire even if clamping left the value as it was.
  const float before = std::exchange(current, value);
  onChanged.Invoke();
  onCurrentChanged.Invoke(value, initial);
  // A loss raises one of these two, not both: from 3 to 1 is onReduced, from 1 to 0 is onAllLost.
  // Who wants to hear of every loss must listen to both.
  if (value <= 0) {
    onAllLost.Invoke();
  } else if (value < before) {
    onReduced.Invoke();
  }
}

DESCRIBE(HealthEntityController,
         FIELDS(_canChangeHealth, _initialHealth, _currentHealth, OnNegativeHealthChangePrevented,
                OnHealthChangedNotDead, OnHealthChanged, OnDied, OnHealthPartChanged),
         OPERATIONS(ChangeHealth, SetCanChangeHealth, Die))

void HealthEntityController::ChangeHealth(float offset) {
  // The lock is tested before death, so a locked entity reports a prevented loss even when it is
  // dead.
  if (offset < 0 && !_canChangeHealth) {
    OnNegativeHealthChangePrevented.Invoke();
    return;
  }
  // Keeps OnDied from firing again for each further hit on a dead entity. Gains pass, which is how
  // OnFirstFrame fills up health that starts at 0.
  if (offset < 0 && !IsAlive()) return;
  Change(_currentHealth, Clamp(_currentHealth + offset, 0, _initialHealth), _initialHealth, OnHealthChanged,
         OnCurrentHealthChanged, OnDied, OnHealthChangedNotDead);
  // Without initial health there is no fraction to tell, and the division would be by 0.
  if (_initialHealth > 0) OnHealthPartChanged.Invoke(_currentHealth / _initialHealth);
}

DESCRIBE(HealthChangeOverTime, FIELDS(_healthChangePerTick, _delayPerTick, _useLayerMask, _layerMask))

Ref<HealthEntityController> HealthChangeOverTime::FindEntity(const Collider& other) const {
  // The mask is tested on the object of the collider itself, not on that of the entity owning it.
  if (_useLayerMask && !PhysicsUtilityZid::IsInLayerMask(other.GetObject(), _layerMask)) return nullptr;
  return OwnerOf<HealthEntityController>(other);
}

std::vector<HealthChangeOverTime::EntityData>::iterator HealthChangeOverTime::FindTracked(
    const Ref<HealthEntityController>& entity) {
  return std::find_if(_entities.begin(), _entities.end(),
                      [&](const EntityData& data) { return data.Entity == entity; });
}

// The first change comes at once; the later ones come from OnPhysicsStep. An entity killed by the
// first is not tracked. One already tracked, say by a second collider, keeps its running delay.
void HealthChangeOverTime::OnTriggerEnter(Collider& other) {
  const Ref<HealthEntityController> entity = FindEntity(other);
  if (!entity) return;
  entity->ChangeHealth(_healthChangePerTick);
  if (!entity->IsAlive()) return;
  if (const auto tracked = FindTracked(entity); tracked != _entities.end()) {
    tracked->IsInside = true;
  } else {
    _entities.push_back({entity, _delayPerTick});
  }
}

// Renews the mark that OnPhysicsStep uses up. Without it an entity would be dropped at the second
// step after it entered.
void HealthChangeOverTime::OnTriggerStay(Collider& other) {
  if (_entities.empty()) return;
  if (const auto tracked = FindTracked(FindEntity(other)); tracked != _entities.end()) tracked->IsInside = true;
}

void HealthChangeOverTime::OnTriggerExit(Collider& other) {
  const Ref<HealthEntityController> entity = FindEntity(other);
  if (!entity) return;
  if (const auto tracked = FindTracked(entity); tracked != _entities.end()) _entities.erase(tracked);
}

void HealthChangeOverTime::OnDisabled() {
  // With the object still active, the marks stay as they are and tracking can go on.
  if (IsOnActiveObject()) return;
  for (EntityData& data : _entities) data.IsInside = false;  // who still is when it comes back enters again
}

// Each step takes the IsInside mark and clears it, so an entity stays listed only if a trigger
// call has set it again since. The erasing comes first, so that nobody who is gone is changed
// below.
void HealthChangeOverTime::OnPhysicsStep() {
  // Who is switched off in here, or carried away meanwhile, never leaves.
  std::erase_if(_entities, [](EntityData& data) { return !data.Entity || !std::exchange(data.IsInside, false); });
  for (EntityData& data : _entities) {
    const float delay = data.CurrentDelay - Time::Step;
    // A delay of exactly 0 still waits one more step. With a delay of 1 and a step of 0.25 it goes
    // 0.75, 0.5, 0.25, 0, and the change comes at the fifth step.
    if (delay >= 0) {
      data.CurrentDelay = delay;
      continue;
    }
    data.Entity->ChangeHealth(_healthChangePerTick);
    // The full delay starts again, without carrying over the overshoot. For a dead entity it stays
    // used up, so the next change is tried at the very next step.
    if (data.Entity->IsAlive()) data.CurrentDelay = _delayPerTick;
  }
}

DESCRIBE(TriggerChangeHealthEffect, FIELDS(_healthChange, _triggerColliderShouldHaveTag, _tag, _canDestroy,
                                           _canOnlyBeTriggeredOnce, OnHealthChange))

void TriggerChangeHealthEffect::OnTriggerEnter(Collider& other) {
  if (_isTriggered && _canOnlyBeTriggeredOnce) return;
  const Ref<HealthEntityController> entity = OwnerOf<HealthEntityController>(other);
  // The tag is that of the entity's object, not of the collider's. Whoever is turned away here
  // doesn't use up the single trigger.
  if (!entity || (_triggerColliderShouldHaveTag && entity->GetObject().Tag != _tag)) return;
  // The list is needed only when several entities may trigger this; otherwise _isTriggered is
  // enough. It keeps an entity with several colliders, or one coming back, from being changed
  // twice.
  if (!_canOnlyBeTriggeredOnce) {
    auto& known = _collidedHealthControllers;
    if (std::find(known.begin(), known.end(), entity) != known.end()) return;
    known.push_back(entity);
  }
  entity->ChangeHealth(_healthChange);
  OnHealthChange.Invoke();
  _isTriggered = true;
  if (_canDestroy) Destroy(&GetObject());
}

// --------------------------------------------------------------------------------------------------------------- stats

using Stat = RozadOdodovuStatEntityController::Stat;

// The clamp type swaps one bound for the initial value. With initial 5, minimum 0 and maximum 10,
// MinInitial allows 0 to 5, InitialMax 5 to 10 and MinMax 0 to 10.
void Stat::Change(float value) {
  const float min = _clampType == ClampType::InitialMax ? _initialValue : _minValue;
  const float max = _clampType == ClampType::MinInitial ? _initialValue : _maxValue;
  ::Change(_currentValue, Clamp(value, min, max), _initialValue, OnValueChanged, OnCurrentValueChanged, OnAllValueLost,
           OnValueReduced);
}
void Stat::OffsetCurrentValue(float offset) {
  // The lock stops losses only, so Initialize can still fill a locked stat with a positive initial
  // value.
  if (offset >= 0 || _canChangeValue) Change(_currentValue + offset);
}
void Stat::SetCurrentValue(float value) {
  // Unlike an offset, a set value is refused in both directions while the stat is locked.
  if (_canChangeValue) Change(value);
}

DESCRIBE(RozadOdodovuStatEntityController::Stat,
         FIELDS(_id, _canChangeValue, _initialValue, _currentValue, _minValue, _maxValue, _clampType, OnValueChanged,
                OnValueReduced, OnAllValueLost))

DESCRIBE(RozadOdodovuStatEntityController, FIELDS(_statList),
         OPERATIONS(LoseAllValueOnAllStats, LoseInitialValuePercentageOnAllStats))

void RozadOdodovuStatEntityController::OnCreated() {
  // The map keeps pointers into _statList, so the list must not grow, shrink or be reordered
  // afterwards. The stats raise their events here already, before listeners added on the first
  // frame exist.
  for (Stat& stat : _statList) {
    stat.Initialize();
    if (!_idToStatDict.emplace(stat.GetID(), &stat).second)
      throw std::invalid_argument("more than one stat has the ID \"" + stat.GetID() + "\"");
  }
}
Stat* RozadOdodovuStatEntityController::GetStatByID(const std::string& id) const {
  const auto found = _idToStatDict.find(id);
  return found == _idToStatDict.end() ? nullptr : found->second;
}
void RozadOdodovuStatEntityController::LoseAllValueOnAllStats() {
  // Goes through the offset, so locked stats keep what they have, and a stat whose lower bound is
  // above 0 stops there.
  for (Stat& stat : _statList) stat.LoseAllValue();
}
void RozadOdodovuStatEntityController::LoseInitialValuePercentageOnAllStats(float percentage) {
  // The share is of the initial value, not of the current one: with initial 8, current 5 and 0.25,
  // it takes 2 and leaves 3.
  for (Stat& stat : _statList) stat.OffsetCurrentValue(-stat.GetInitialValue() * percentage);
}

DESCRIBE(MonsterArenaDamageableEntityController, FIELDS(_statEntity, _invulnerabilityTime),
         OPERATIONS(ApplyHealthOffset))

void MonsterArenaDamageableEntityController::OnFirstFrame() {
  // Relies on the entity's OnCreated having filled its map. A missing stat gives null, which the
  // methods below check for.
  _healthStat = _statEntity->GetStatByID("Health");
  _invulnerabilityStat = _statEntity->GetStatByID("Invulnerability");
}
bool MonsterArenaDamageableEntityController::HasHealth() const {
  return _statEntity && _healthStat && _healthStat->HasValue();
}
void MonsterArenaDamageableEntityController::ApplyHealthOffset(float offset) {
  if (!_statEntity || !_healthStat) return;
  // Anything but 0 blocks the offset, a gain as well as a loss. The stat's own initial value
  // counts too, so an entity can start out invulnerable.
  if (_invulnerabilityStat && _invulnerabilityStat->GetCurrentValue() != 0) return;
  _healthStat->OffsetCurrentValue(offset);
  // Raised only after the health has changed. The stat's upper bound caps it: with a bound of 1, a
  // time of 3 protects for 1 second.
  if (_invulnerabilityStat) _invulnerabilityStat->OffsetCurrentValue(_invulnerabilityTime);
}
void MonsterArenaDamageableEntityController::OnFrame() {
  // Counts down in seconds. With a lower bound of 0, clamping ends it on exactly 0, which
  // ApplyHealthOffset tests for.
  if (_statEntity && _invulnerabilityStat) _invulnerabilityStat->OffsetCurrentValue(-Time::Step);
}

DESCRIBE(MonsterArenaTriggerEnterDamageController, FIELDS(_statID, _statOffset, _damagingLayerMask, _canApply))

void MonsterArenaTriggerEnterDamageController::Apply(MonsterArenaDamageableEntityController& damageable) const {
  if (_canApply) damageable.ApplyHealthOffset(_statOffset);
}
void MonsterArenaTriggerEnterDamageController::Apply(RozadOdodovuStatEntityController& entity) const {
  if (Stat* stat = entity.GetStatByID(_statID); stat && _canApply) stat->OffsetCurrentValue(_statOffset);
}
void MonsterArenaTriggerEnterDamageController::OnTriggerEnter(Collider& other) {
  if (!PhysicsUtilityZid::IsInLayerMask(other.GetObject(), _damagingLayerMask)) return;
  // The damageable is looked for first, because going straight to the stats would bypass its
  // invulnerability.
  if (const auto damageable = OwnerOf<MonsterArenaDamageableEntityController>(other)) {
    Apply(*damageable);
  } else if (const auto entity = OwnerOf<RozadOdodovuStatEntityController>(other)) {
    Apply(*entity);
  }
}
// Solid contacts follow the same path as triggers, mask included.
void MonsterArenaTriggerEnterDamageController::OnCollisionBegin(const Collision& collision) {
  OnTriggerEnter(*collision.Collider);
}

DESCRIBE(SlowMoRescueHumanoidController, FIELDS(_statEntity, _isDamaged, OnDamaged))

void SlowMoRescueHumanoidController::OnFirstFrame() {
  Stat* health = _statEntity->GetStatByID("Health");
  if (!health) throw std::runtime_error("the entity has no stat \"Health\"");
  // Both are needed: the loss that empties the stat raises only OnAllValueLost.
  health->OnValueReduced.AddListener({this, &Self::TakeDamage});
  health->OnAllValueLost.AddListener({this, &Self::TakeDamage});
}
void SlowMoRescueHumanoidController::TakeDamage() {
  _isDamaged = true;
  OnDamaged.Invoke();
}
