#pragma once

#include <map>
#include <string>
#include <vector>

#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"

// Something that lives while its health is above 0.
class HealthEntityController : public engine::Component {
 public:
  engine::SceneEvent OnNegativeHealthChangePrevented;
  engine::SceneEvent OnHealthChangedNotDead;  // it lost some
  engine::SceneEvent OnHealthChanged;
  engine::SceneEvent OnDied;
  SafeEvent<float, float> OnCurrentHealthChanged;  // current, initial
  SceneEventFloat OnHealthPartChanged;             // for a designer's health bar: 0 to 1

  bool CanChangeHealth() const { return _canChangeHealth; }
  void SetCanChangeHealth(bool value) { _canChangeHealth = value; }  // off: it can only gain
  float GetInitialHealth() const { return _initialHealth; }          // also the most it can have
  float GetCurrentHealth() const { return _currentHealth; }
  bool IsAlive() const { return _currentHealth > 0; }

  void ChangeHealth(float offset);  // the dead can only be healed
  void Die() { ChangeHealth(-_currentHealth); }

  void OnFirstFrame() override { ChangeHealth(_initialHealth); }

 private:
  bool _canChangeHealth = true;
  float _initialHealth = 0;
  float _currentHealth = 0;
  COMPONENT(HealthEntityController, engine::Component)
};

// A zone that changes the health of all that is in it, at once and then again and again.
class HealthChangeOverTime : public engine::Component {
 public:
  struct EntityData {
    engine::Ref<HealthEntityController> Entity;
    float CurrentDelay = 0;  // seconds until the next change
    bool IsInside = true;    // in the last physics step
  };

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override;
  void OnDisabled() override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnPhysicsStep() override;

 private:
  engine::Ref<HealthEntityController> FindEntity(const engine::Collider& other) const;
  std::vector<EntityData>::iterator FindTracked(const engine::Ref<HealthEntityController>& entity);

  int _healthChangePerTick = -1;
  float _delayPerTick = 1;  // seconds
  bool _useLayerMask = false;
  engine::LayerMask _layerMask = engine::LayerMask::All();
  std::vector<EntityData> _entities;
  COMPONENT(HealthChangeOverTime, engine::Component)
};

// A prize or a trap: changes the health of what enters it.
class TriggerChangeHealthEffect : public engine::Component {
 public:
  engine::SceneEvent OnHealthChange;

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  float _healthChange = 1;
  bool _triggerColliderShouldHaveTag = false;  // only where the entity bears it
  std::string _tag = "Player";
  bool _canDestroy = false;             // it goes when taken
  bool _canOnlyBeTriggeredOnce = true;  // else once by each entity
  bool _isTriggered = false;
  std::vector<engine::Ref<HealthEntityController>> _collidedHealthControllers;
  COMPONENT(TriggerChangeHealthEffect, engine::Component)
};

// --------------------------------------------------------------------------------------------------------------- stats

// Whatever an entity has some of: numbers with names, each between its own bounds and with its own events.
class RozadOdodovuStatEntityController : public engine::Component {
 public:
  class Stat {
   public:
    enum class ClampType { MinMax, MinInitial, InitialMax };  // its lower and upper bound

    engine::SceneEvent OnValueChanged;
    engine::SceneEvent OnValueReduced;
    engine::SceneEvent OnAllValueLost;
    SafeEvent<float, float> OnCurrentValueChanged;  // current, initial

    const std::string& GetID() const { return _id; }
    float GetInitialValue() const { return _initialValue; }
    float GetCurrentValue() const { return _currentValue; }
    float GetCurrentPercentage() const { return _initialValue == 0 ? _currentValue : _currentValue / _initialValue; }
    bool HasValue() const { return _currentValue > 0; }

    void Initialize() { OffsetCurrentValue(_initialValue); }
    void OffsetCurrentValue(float offset);
    void SetCurrentValue(float value);
    void LoseAllValue() { OffsetCurrentValue(-_currentValue); }
    void SetCanChangeValue(bool value) { _canChangeValue = value; }  // off: it can't be set, nor lose any

    RECORD(Stat)

   private:
    void Change(float value);

    std::string _id;
    bool _canChangeValue = true;
    float _initialValue = 1;
    float _currentValue = 0;
    float _minValue = 0;
    float _maxValue = 1;
    ClampType _clampType = ClampType::MinInitial;
  };

  Stat* GetStatByID(const std::string& id) const;  // none if there is none; it lives as long as this component
  void LoseAllValueOnAllStats();
  void LoseInitialValuePercentageOnAllStats(float percentage);  // 0.25 takes a quarter of each initial value

  void OnCreated() override;

 private:
  std::vector<Stat> _statList;
  std::map<std::string, Stat*> _idToStatDict;
  COMPONENT(RozadOdodovuStatEntityController, engine::Component)
};

// Takes damage from its "Health", and then none for a while where it has an "Invulnerability".
class MonsterArenaDamageableEntityController : public engine::Component {
 public:
  bool HasHealth() const;
  void ApplyHealthOffset(float offset);

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  engine::Ref<RozadOdodovuStatEntityController> _statEntity;
  RozadOdodovuStatEntityController::Stat* _healthStat = nullptr;
  RozadOdodovuStatEntityController::Stat* _invulnerabilityStat = nullptr;
  float _invulnerabilityTime = 1;  // seconds
  COMPONENT(MonsterArenaDamageableEntityController, engine::Component)
};

// Changes a stat of whatever touches it; of damageable entities always the health.
class MonsterArenaTriggerEnterDamageController : public engine::Component {
 public:
  void Apply(MonsterArenaDamageableEntityController& damageable) const;
  void Apply(RozadOdodovuStatEntityController& entity) const;  // one without the stat is left alone

  void OnTriggerEnter(engine::Collider& other) override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  std::string _statID = "Health";
  float _statOffset = -1;
  engine::LayerMask _damagingLayerMask = engine::LayerMask::All();  // what can be damaged
  bool _canApply = true;
  COMPONENT(MonsterArenaTriggerEnterDamageController, engine::Component)
};

// Somebody who must not be hurt: remembers the first loss of "Health", and tells of each.
class SlowMoRescueHumanoidController : public engine::Component {
 public:
  engine::SceneEvent OnDamaged;

  bool IsDamaged() const { return _isDamaged; }

  void OnFirstFrame() override;

 private:
  void TakeDamage();

  engine::Ref<RozadOdodovuStatEntityController> _statEntity;
  bool _isDamaged = false;
  COMPONENT(SlowMoRescueHumanoidController, engine::Component)
};
