#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Callback.h"

// How code tells other code that something happened. Listeners are called in the order in which they joined:
//
//   SafeEvent<int> OnGameWon;                                         // the owner's
//   manager->OnGameWon.AddListener({this, &ScoreBridge::OnGameWon});  // a listener; RemoveListener likewise
//
// A raise calls those who were there when it began, whatever joins or leaves meanwhile; a listener whose object is
// destroyed is passed over. What designers wire in a scene are scene events.
template <class... Arguments>
class SafeEvent {
 public:
  using Listener = engine::Callback<Arguments...>;

  void AddListener(Listener listener) {
    if (Find(listener) >= 0) {
      if constexpr (sizeof...(Arguments) > 0) engine::LogWarning("Prevented adding duplicate listener.");
      return;
    }
    List& listeners = Change();
    // Those of destroyed objects would never leave by themselves.
    for (int i = GetListenerCount() - 1; i >= 0; --i)
      if (listeners[i].IsDead()) Erase(i);
    listeners.push_back(std::move(listener));
  }

  void RemoveListener(const Listener& listener) {
    const int index = Find(listener);
    if (index >= 0) {
      Change();
      Erase(index);
    } else if constexpr (sizeof...(Arguments) == 1) {
      engine::LogWarning("Prevented removing non-existant listener.");
    }
  }

  // A listener that fails ends the raise, and its failure reaches the caller.
  void Invoke(Arguments... arguments) const {
    if (!_listeners) return;
    const std::shared_ptr<List> listeners = _listeners;
    for (std::size_t i = _silenced; i < listeners->size(); ++i) (*listeners)[i](arguments...);
  }

  bool HasListener(const Listener& listener) const { return Find(listener) >= 0; }
  int GetListenerCount() const { return _listeners ? static_cast<int>(_listeners->size()) : 0; }
  bool IsEmpty() const { return GetListenerCount() == 0; }

  // Those who listen now are not called any more, yet they still count as listeners.
  void ClearDelegate() { _silenced = GetListenerCount(); }

 private:
  using List = std::vector<Listener>;

  int Find(const Listener& listener) const {
    if (!_listeners) return -1;
    const auto found = std::find(_listeners->begin(), _listeners->end(), listener);
    return found == _listeners->end() ? -1 : static_cast<int>(found - _listeners->begin());
  }
  // The list to change: a new one while a raise goes through the old one.
  List& Change() {
    if (!_listeners) {
      _listeners = std::make_shared<List>();
    } else if (_listeners.use_count() > 1) {
      _listeners = std::make_shared<List>(*_listeners);
    }
    return *_listeners;
  }
  void Erase(int index) {
    _listeners->erase(_listeners->begin() + index);
    if (index < _silenced) --_silenced;
  }

  std::shared_ptr<List> _listeners;
  int _silenced = 0;  // so many of the first ones are not called
};
