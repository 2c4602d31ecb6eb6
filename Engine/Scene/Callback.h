#pragma once

#include <cstring>
#include <memory>
#include <type_traits>
#include <utility>

#include "Engine/Types/Object.h"

namespace engine {

// Something to be called back: a method of an object, or a function. Two are equal when they name the same method of
// the same object. One whose object is destroyed is dead, and calling it does nothing.
template <class... Arguments>
class Callback {
 public:
  Callback() = default;

  template <class T, class C, class R, class... Taken>
  requires(std::is_base_of_v<C, T>&& std::is_invocable_v<R (C::*)(Taken...), T*, Arguments...>)
      Callback(T* target, R (C::*method)(Taken...))
      : _target(static_cast<C*>(target)) {
    if constexpr (std::is_base_of_v<Object, T>) {
      _owner = target;
      _isOwned = true;
    } else if constexpr (std::is_polymorphic_v<T>) {  // an interface: what implements it may be an object
      _owner = dynamic_cast<Object*>(target);
      _isOwned = _owner || !target;
    }
    static_assert(sizeof(method) <= sizeof(_method));
    std::memcpy(_method, &method, sizeof(method));
    _call = &CallMethod<C, R, Taken...>;
  }
  template <class T, class C, class R, class... Taken>
  Callback(const Ref<T>& target, R (C::*method)(Taken...)) : Callback(target.Get(), method) {}

  // A function that may be called for as long as the owner lives.
  template <class F>
  requires std::is_invocable_v<F, Arguments...> Callback(Object* owner, F function) : Callback(std::move(function)) {
    _owner = owner;
    _isOwned = true;
  }
  template <class F>
  requires(std::is_invocable_v<F, Arguments...> && !std::is_same_v<std::remove_cvref_t<F>, Callback>)
      Callback(F function) {
    if constexpr (std::is_convertible_v<F, void (*)(Arguments...)> && std::is_pointer_v<F>) {
      std::memcpy(_method, &function, sizeof(function));
      _call = [](const Callback& self, Arguments... arguments) {
        F function;
        std::memcpy(&function, self._method, sizeof(function));
        function(arguments...);
      };
    } else {
      auto kept = std::make_shared<F>(std::move(function));
      _target = kept.get();
      _function = std::move(kept);
      _call = [](const Callback& self, Arguments... arguments) { (*static_cast<F*>(self._target))(arguments...); };
    }
  }

  explicit operator bool() const { return _call != nullptr; }
  bool IsDead() const { return _isOwned && !_owner; }
  const Ref<Object>& GetOwner() const { return _owner; }

  void operator()(Arguments... arguments) const {
    if (!_call || IsDead()) return;
    const Callback kept = *this;  // it may be removed or replaced while it runs
    kept._call(kept, arguments...);
  }

  friend bool operator==(const Callback& a, const Callback& b) {
    return a._target == b._target && a._call == b._call && std::memcmp(a._method, b._method, sizeof(_method)) == 0 &&
           a.IsDead() == b.IsDead();
  }

 private:
  // The same for every T that has the method, so that base and derived classes name the same listener.
  template <class C, class R, class... Taken>
  static void CallMethod(const Callback& self, Arguments... arguments) {
    R (C::*method)(Taken...);
    std::memcpy(&method, self._method, sizeof(method));
    (static_cast<C*>(self._target)->*method)(arguments...);
  }

  Ref<Object> _owner;
  void* _target = nullptr;
  std::shared_ptr<void> _function;
  void (*_call)(const Callback&, Arguments...) = nullptr;
  alignas(void*) char _method[2 * sizeof(void*)] = {};
  bool _isOwned = false;
};

}  // namespace engine
