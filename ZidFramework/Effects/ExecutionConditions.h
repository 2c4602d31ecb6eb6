#pragma once

#include <chrono>
#include <map>
#include <memory>
#include <string>

#include "Engine/Scene/Scene.h"
#include "ZidFramework/Effects/SharedRecord.h"

// Whether something may happen, this time: `if (condition.IsValid()) { condition.Consume(); ... }`. Designers choose
// and set them in the components that ask.
struct SerializableConditionBase {
  virtual ~SerializableConditionBase() = default;
  virtual bool IsValid() = 0;
  virtual void Consume() = 0;  // it has happened
  virtual void Reset() = 0;
  POLYMORPHIC_RECORD(SerializableConditionBase)
};

struct SerializableIDConditionBase : SerializableConditionBase {
  std::string ID;
  POLYMORPHIC_RECORD(SerializableIDConditionBase, SerializableConditionBase)
};

struct ExecutionChanceSerializableCondition : SerializableConditionBase {
  float Chance = 0.5f;  // 0 to 1

  bool IsValid() override;  // the same until it is consumed
  void Consume() override { _isReady = false; }
  void Reset() override { _isReady = false; }
  POLYMORPHIC_RECORD(ExecutionChanceSerializableCondition, SerializableConditionBase)

 private:
  bool _isNextChanceValid = false;
  bool _isReady = false;  // drawn
};

// So many times, and then no more.
struct ExecutionConsumableCountSerializableCondition : SerializableIDConditionBase {
  int StartExecutionCount = 1;

  bool IsValid() override { return _executionCount < StartExecutionCount; }
  void Consume() override { ++_executionCount; }
  void Reset() override { _executionCount = 0; }
  POLYMORPHIC_RECORD(ExecutionConsumableCountSerializableCondition, SerializableIDConditionBase)

 private:
  int _executionCount = 0;
};

// The first time, and every so many times after it.
struct ExecutionModuloCountSerializableCondition : SerializableConditionBase {
  int Modulo = 1;  // 1 or less: always

  bool IsValid() override { return Modulo <= 1 || _currentExecutionCount % Modulo == 0; }
  void Consume() override { ++_currentExecutionCount; }
  void Reset() override { _currentExecutionCount = 0; }
  POLYMORPHIC_RECORD(ExecutionModuloCountSerializableCondition, SerializableConditionBase)

 private:
  int _currentExecutionCount = 0;
};

struct ExecutionTimeSinceLastCallSerializableCondition : SerializableConditionBase {
  float MinTimeSinceLastCall = 0.1f;  // seconds of game time

  bool IsValid() override;
  void Consume() override;
  void Reset() override { _lastCallTime = 0; }

  // Whole seconds since the beginning of 1970, universal time.
  static double ConvertToUnixTimestamp(std::chrono::system_clock::time_point date);
  static double DateTimeNowTotalSeconds() { return ConvertToUnixTimestamp(std::chrono::system_clock::now()); }
  POLYMORPHIC_RECORD(ExecutionTimeSinceLastCallSerializableCondition, SerializableConditionBase)

 private:
  double _lastCallTime = 0;
};

// A condition that several may share: those with the same ID, or all. Whoever holds one initializes it when created and
// deinitializes it when destroyed.
template <class T>
struct ExecutionScopeSerializableCondition : SerializableIDConditionBase {
  enum class ScopeType { Local, ID, Global };

  ScopeType ScopeMode = ScopeType::Local;
  bool UseLocalConditionForOtherModes = false;  // the first to share brings its own as the common one
  std::shared_ptr<T> LocalCondition;

  void Initialize() {
    if (!_didInitialize) {
      _didInitialize = true;
      GlobalInitialize();
    }
    GetScopedCondition();
  }
  void Deinitialize() {
    if (ScopeMode == ScopeType::ID) _idToConditionDict->erase(ID);
  }
  static void GlobalInitialize() {  // nothing is shared any more
    _globalCondition->reset();
    _idToConditionDict->clear();
  }
  void InitializeLocalCondition() {
    if (!LocalCondition) LocalCondition = std::make_shared<T>();
  }
  T& GetScopedCondition() {
    if (ScopeMode == ScopeType::Local) {
      InitializeLocalCondition();
      return *LocalCondition;
    }
    std::shared_ptr<T>& shared = ScopeMode == ScopeType::ID ? (*_idToConditionDict)[ID] : *_globalCondition;
    if (!shared && UseLocalConditionForOtherModes) {
      InitializeLocalCondition();
      shared = LocalCondition;
    }
    if (!shared) shared = std::make_shared<T>();
    return *shared;
  }

  bool IsValid() override { return GetScopedCondition().IsValid(); }
  void Consume() override { GetScopedCondition().Consume(); }
  void Reset() override { GetScopedCondition().Reset(); }

 private:
  inline static engine::PerRun<std::shared_ptr<T>> _globalCondition;
  inline static engine::PerRun<std::map<std::string, std::shared_ptr<T>>> _idToConditionDict;
  bool _didInitialize = false;
};

struct ExecutionScopeConsumableCountSerializableCondition
    : ExecutionScopeSerializableCondition<ExecutionConsumableCountSerializableCondition> {
  POLYMORPHIC_RECORD(ExecutionScopeConsumableCountSerializableCondition, SerializableIDConditionBase)
};
