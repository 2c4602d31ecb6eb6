#pragma once

#include <map>
#include <vector>

#include "ZidFramework/Core/SafeEvent.h"

// A value that several parties may override at once, each with a priority of its own: the highest one counts.
template <class T>
class AbstractPriorityProperty {
 public:
  using ValueChanged = engine::Callback<T>;

  // Told the value that counts whenever it may have changed. These four are false where there was nothing to do.
  bool Subscribe(const ValueChanged& s) {
    if (_subscribers.HasListener(s)) return false;
    _subscribers.AddListener(s);
    return true;
  }
  bool Unsubscribe(const ValueChanged& s) {
    if (!_subscribers.HasListener(s)) return false;
    _subscribers.RemoveListener(s);
    return true;
  }
  bool AddValue(int priority, T value) {
    const bool counts = _sorted.empty() || priority > _sorted.rbegin()->first;
    if (!_sorted.emplace(priority, value).second) return false;
    if (counts) InvokeValueChanged(value);
    return true;
  }
  bool RemoveValue(int priority) {
    if (_sorted.erase(priority) == 0) return false;
    InvokeValueChanged(GetCurrentValue());
    return true;
  }

  // These two tell nobody.
  void SetDefault(T newDefault) { _defaultValue = newDefault; }
  void ClearValues() { _sorted.clear(); }

  T GetCurrentValue() const { return _sorted.empty() ? _defaultValue : _sorted.rbegin()->second; }
  int GetPriorityCount() const { return static_cast<int>(_sorted.size()); }
  std::vector<int> GetPriorities() const {  // the lowest first
    std::vector<int> priorities;
    for (const auto& [priority, value] : _sorted) priorities.push_back(priority);
    return priorities;
  }
  std::vector<T> GetValues() const {  // in the order of their priorities
    std::vector<T> values;
    for (const auto& [priority, value] : _sorted) values.push_back(value);
    return values;
  }
  std::map<int, T> GetCopy() const { return _sorted; }
  void InvokeValueChanged(T value) { _subscribers.Invoke(value); }

 protected:
  AbstractPriorityProperty() = default;

 private:
  std::map<int, T> _sorted;
  T _defaultValue{};
  SafeEvent<T> _subscribers;
};

class PriorityPropertyBool : public AbstractPriorityProperty<bool> {};
class PriorityPropertyObject : public AbstractPriorityProperty<engine::Ref<engine::Object>> {};
