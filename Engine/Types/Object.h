#pragma once

#include <cstddef>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

struct Type;
class Object;

// What a handle asks. It outlives its object for as long as a handle remains.
struct Life {
  Object* object = nullptr;  // none once destroyed
  Object* twin = nullptr;    // this object's copy, while a tree is being copied
  int handles = 0;
  int keepers = 0;            // running routines whose method belongs to the object: its memory stays for them
  Object* remains = nullptr;  // destroyed, and deleted when its last keeper ends
  bool shared = false;        // deleted with its last handle (assets); scenes own everything else
};

// Whatever handles refer to: scene objects, components, and assets such as meshes and materials.
class Object {
 public:
  Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  virtual const Type& GetType() const = 0;
  // What a log line calls it.
  virtual const char* GetLabel() const { return ""; }

  // Objects of one size lie side by side, so that a frame walks through memory in order and copies are cheap to make.
  static void* operator new(std::size_t size);
  static void operator delete(void* memory, std::size_t size);

  Life* GetLife() const { return _life; }
  static void Release(Life* life) {
    if (--life->handles <= 1) ReleaseLast(life);
  }
  static void ReleaseKeeper(Life* life);
  // Every handle reads as none from here on; the memory goes as soon as no routine needs it.
  static void End(Object* object);

 protected:
  virtual ~Object();

 private:
  static void ReleaseLast(Life* life);
  Life* _life;
};

// Thrown where a handle to nothing is used. The engine catches it where it called in, so only that call ends.
struct NoneError : std::runtime_error {
  NoneError(const std::string& what, const void* handle) : std::runtime_error(what), Handle(handle) {}
  const void* Handle;  // where it lay, so that the log can name the field; never to be read through
};
[[noreturn]] void ThrowNone(const std::type_info& type, const void* handle = nullptr);
std::string NameInCode(const std::type_info& type);  // for messages; without the engine's namespace

// A handle. A destroyed target reads as none: everywhere, at once, and for good.
template <class T>
class Ref {
 public:
  using Target = T;

  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : _target(target), _life(target ? LifeOf(target) : nullptr) {
    if (_life) ++_life->handles;
  }
  Ref(const Ref& other) : _target(other._target), _life(other._life) {
    if (_life) ++_life->handles;
  }
  Ref(Ref&& other) noexcept : _target(other._target), _life(std::exchange(other._life, nullptr)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(_target, other._target);
    std::swap(_life, other._life);
    return *this;
  }
  ~Ref() {
    if (_life) Object::Release(_life);
  }

  T* Get() const { return _life && _life->object ? _target : nullptr; }
  explicit operator bool() const { return _life && _life->object; }
  T* operator->() const {
    if (!_life || !_life->object) ThrowNone(typeid(T), this);
    return _target;
  }
  T& operator*() const { return *operator->(); }

  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

  // The same component of the copy, when what it refers to lies in the tree that is being copied; else itself.
  Ref Twin() const {
    if (!_life || !_life->object || !_life->twin) return *this;
    const std::ptrdiff_t offset = reinterpret_cast<const char*>(_target) - reinterpret_cast<const char*>(_life->object);
    return reinterpret_cast<T*>(reinterpret_cast<char*>(_life->twin) + offset);
  }

 private:
  static Life* LifeOf(T* target) {
    if constexpr (requires { target->GetLife(); }) {
      return target->GetLife();
    } else {  // an interface: what implements it is an object
      return dynamic_cast<const Object*>(target)->GetLife();
    }
  }

  T* _target = nullptr;
  Life* _life = nullptr;
};

// An asset made while playing. It lives as long as something refers to it, or until it is destroyed.
template <class T, class... Arguments>
Ref<T> Make(Arguments&&... arguments) {
  T* made = new T(std::forward<Arguments>(arguments)...);
  Ref<T> handle(made);
  made->GetLife()->shared = true;
  return handle;
}

// A cast that keeps none as none; to an interface too.
template <class T, class U>
Ref<T> Cast(const Ref<U>& from) {
  return dynamic_cast<T*>(from.Get());
}

}  // namespace engine
