#pragma once

#include "Engine/Scene/Scene.h"

namespace engine {

// The one T of the game, found when it is first asked for: `inline static Singleton<LevelManager> Instance;` is used
// like a handle, `LevelManager::Instance->Initialize()`, and reads as none when there is no such object any more.
//
// One that must be known before others look for it stores itself when created: `Instance = this;`. A class with a
// static `Ref<T> FindInstance()` says itself where it comes from; one may make its own object there.
template <class T>
class Singleton {
 public:
  void operator=(T* instance) { _instance = instance; }

  T* Get() const {
    if (!_instance) {
      if constexpr (requires { T::FindInstance(); }) {
        _instance = T::FindInstance();
      } else {
        _instance = FindInScenes<T>();
      }
    }
    return _instance.Get();
  }
  // Whoever leaves a manager's events while the game is taken down must not call it, or another one, back to life.
  Ref<T> GetStored() const { return _instance; }

  T* operator->() const {
    Get();
    return _instance.operator->();
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return Get() != nullptr; }
  operator Ref<T>() const { return Get(); }

 private:
  mutable Ref<T> _instance;
};

}  // namespace engine
