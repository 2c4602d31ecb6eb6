#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "Engine/Scene/Callback.h"
#include "Engine/Types/Type.h"

namespace engine {

// What designers bind in content: targets, what is called on them, and perhaps a fixed argument.
//
//   OnReached:
//     - { target: Lamp, call: SwitchOff }
//     - { target: Counter, call: Add, with: 3 }          # without `with`, the event's own argument is passed
//     - { target: Camera, call: Shake, with: [0.5, 2] }  # several arguments
//     - { target: Counter, call: Counter.Value }         # one component's; a field is set like an operation is called
class BoundCalls {
 public:
  void Invoke(const void* argument, const FieldType* type) const;
  void Read(const ContentNode& node, ContentReader& reader, const FieldType* type);
  void Copy(const BoundCalls& from);
  void Clear() { _calls.clear(); }

 private:
  struct Call {
    Ref<Object> target;
    const Operation* operation = nullptr;
    const Field* field = nullptr;
    const FieldType* fixedType = nullptr;
    std::shared_ptr<void> fixed;
  };
  std::vector<Call> _calls;
};

// An event with bound calls and, beside them, listeners that code adds. Bound ones are called first. Both may change
// while it runs; a target that is gone is skipped.
template <class... Argument>
class SceneEventOf {
  static_assert(sizeof...(Argument) <= 1);

 public:
  using Listener = Callback<Argument...>;

  void Invoke(Argument... argument) const {
    if constexpr (sizeof...(Argument) == 0) {
      _bound.Invoke(nullptr, nullptr);
    } else {
      _bound.Invoke((static_cast<const void*>(&argument), ...), GetType());
    }
    if (!_listeners || _listeners->empty()) return;
    const std::shared_ptr<const std::vector<Listener>> listeners = _listeners;  // a change makes a list of its own
    for (const Listener& listener : *listeners) listener(argument...);
  }
  void AddListener(Listener listener) { Change().push_back(std::move(listener)); }
  void RemoveListener(const Listener& listener) {
    std::vector<Listener>& listeners = Change();
    for (auto i = listeners.begin(); i != listeners.end(); ++i)
      if (*i == listener) {
        listeners.erase(i);
        return;
      }
  }
  void RemoveAllListeners() { _listeners.reset(); }  // those of code; the bound ones stay

 private:
  friend struct Value<SceneEventOf>;
  static const FieldType* GetType() {
    if constexpr (sizeof...(Argument) == 0) {
      return nullptr;
    } else {
      return &kFieldType<std::remove_cvref_t<Argument>...>;
    }
  }
  std::vector<Listener>& Change() {
    auto changed = std::make_shared<std::vector<Listener>>();
    if (_listeners)
      for (const Listener& listener : *_listeners)
        if (!listener.IsDead()) changed->push_back(listener);
    _listeners = changed;
    return *changed;
  }

  BoundCalls _bound;
  std::shared_ptr<const std::vector<Listener>> _listeners;
};
using SceneEvent = SceneEventOf<>;

template <class... Argument>
struct Value<SceneEventOf<Argument...>> {
  using Event = SceneEventOf<Argument...>;
  static void Read(Event& event, const ContentNode& node, ContentReader& reader) {
    event._bound.Read(node, reader, Event::GetType());
  }
  static void Copy(Event& to, const Event& from) { to._bound.Copy(from._bound); }
};

}  // namespace engine
