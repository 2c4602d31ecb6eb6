#pragma once

// The kinds of field that designers can set. Each says how it is read from content and how it is copied into the copy
// of a template; a further kind adds a specialisation of Value.

#include <memory>
#include <string>
#include <tuple>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "Engine/Types/Enumeration.h"
#include "Engine/Types/Object.h"

namespace engine {

class ContentNode;
class ContentReader;
struct Type;
class Bounds;
class Color;
class Curve;
class Gradient;
class Quaternion;
class Rect;
class Vector2;
class Vector3;
class Vector4;
class Vector2Int;
class Vector3Int;

template <class T>
struct Value;

// The base that a described type begins with: Object, or the first of a line of records. Fields and operations count
// from there, wherever it lies in the whole, so a class may list its bases in any order.
template <class T>
auto* OriginOf(T* value) {
  if constexpr (std::is_base_of_v<Object, T>) {
    return static_cast<Object*>(value);
  } else if constexpr (std::is_void_v<typename T::Super>) {
    return value;
  } else {
    return OriginOf<typename T::Super>(value);
  }
}
template <class T>
T* FromOrigin(void* origin) {
  return static_cast<T*>(static_cast<decltype(OriginOf<T>(nullptr))>(origin));
}

// Whether a handle lies in a field, and the way to it from there: "", "[2]", "[2].Judge".
template <class T>
bool LocateHandle(const void* field, const void* handle, std::string& way) {
  if constexpr (requires { &Value<T>::Locate; }) return Value<T>::Locate(*static_cast<const T*>(field), handle, way);
  return false;
}

struct FieldType {
  const std::type_info* info;
  void (*read)(void* field, const ContentNode&, ContentReader&);
  void (*copy)(void* to, const void* from);  // references into the copied tree lead into the copy
  void* (*make)();                           // a value on its own, for arguments fixed in content
  void (*destroy)(void*);
  bool (*locate)(const void* field, const void* handle, std::string& way);
};
template <class T>
inline constexpr FieldType kFieldType{
    &typeid(T),
    [](void* field, const ContentNode& node, ContentReader& reader) {
      Value<T>::Read(*static_cast<T*>(field), node, reader);
    },
    [](void* to, const void* from) { Value<T>::Copy(*static_cast<T*>(to), *static_cast<const T*>(from)); },
    []() -> void* { return new T(); },
    [](void* value) { delete static_cast<T*>(value); },
    &LocateHandle<T>};

// Reads the fields of a record or object; an unknown one stops with its line and what was probably meant.
void ReadFields(void* target, const Type& type, const ContentNode& node, ContentReader& reader);
void CopyFields(void* to, const void* from, const Type& type);
bool LocateInFields(const void* target, const Type& type, const void* handle, std::string& way);

template <class T>
struct PlainValue {
  static void Read(T& value, const ContentNode& node, ContentReader& reader);
  static void Copy(T& to, const T& from) { to = from; }
};
#define ENGINE_PLAIN_VALUE(T)                                       \
  template <>                                                       \
  void PlainValue<T>::Read(T&, const ContentNode&, ContentReader&); \
  template <>                                                       \
  struct Value<T> : PlainValue<T> {};
ENGINE_PLAIN_VALUE(bool)
ENGINE_PLAIN_VALUE(int)
ENGINE_PLAIN_VALUE(unsigned)
ENGINE_PLAIN_VALUE(long long)
ENGINE_PLAIN_VALUE(float)
ENGINE_PLAIN_VALUE(double)
ENGINE_PLAIN_VALUE(char)
ENGINE_PLAIN_VALUE(char16_t)
ENGINE_PLAIN_VALUE(std::string)
ENGINE_PLAIN_VALUE(Vector2)
ENGINE_PLAIN_VALUE(Vector3)
ENGINE_PLAIN_VALUE(Vector4)
ENGINE_PLAIN_VALUE(Vector2Int)
ENGINE_PLAIN_VALUE(Vector3Int)
ENGINE_PLAIN_VALUE(Quaternion)
ENGINE_PLAIN_VALUE(Color)
ENGINE_PLAIN_VALUE(Rect)
ENGINE_PLAIN_VALUE(Bounds)
ENGINE_PLAIN_VALUE(Curve)
ENGINE_PLAIN_VALUE(Gradient)

// By name, or by number.
int ReadEnumeration(const ContentNode& node, const EnumerationNames& names);
template <class T>
requires std::is_enum_v<T>
struct Value<T> {
  static void Read(T& value, const ContentNode& node, ContentReader&) {
    value = static_cast<T>(ReadEnumeration(node, NamesOf<T>()));
  }
  static void Copy(T& to, const T& from) { to = from; }
};

// What a reference may lead to.
struct Wanted {
  const std::type_info* type;
  void* (*cast)(Object*);     // none if the object is of another kind
  const Type* (*describe)();  // none for interfaces
};
void* ReadReference(const ContentNode& node, ContentReader& reader, const Wanted& wanted);
template <class T>
struct Value<Ref<T>> {
  static void Read(Ref<T>& value, const ContentNode& node, ContentReader& reader) {
    static constexpr Wanted kWanted{&typeid(T), [](Object* object) -> void* { return dynamic_cast<T*>(object); },
                                    []() -> const Type* {
                                      if constexpr (requires { T::Describe(); }) return &T::Describe();
                                      return nullptr;
                                    }};
    value = static_cast<T*>(ReadReference(node, reader, kWanted));
  }
  static void Copy(Ref<T>& to, const Ref<T>& from) { to = from.Twin(); }
  static bool Locate(const Ref<T>& value, const void* handle, std::string&) { return &value == handle; }
};

std::size_t CountItems(const ContentNode& node);  // a single value reads as a list of one
const ContentNode& ItemAt(const ContentNode& node, std::size_t index);
bool LocateInItems(const void* first, std::size_t count, std::size_t size, decltype(FieldType::locate) locate,
                   const void* handle, std::string& way);
template <class T>
struct Value<std::vector<T>> {
  static void Read(std::vector<T>& value, const ContentNode& node, ContentReader& reader) {
    value.clear();
    value.resize(CountItems(node));
    for (std::size_t i = 0; i < value.size(); ++i) {
      if constexpr (std::is_same_v<T, bool>) {
        bool item = false;
        Value<bool>::Read(item, ItemAt(node, i), reader);
        value[i] = item;
      } else {
        Value<T>::Read(value[i], ItemAt(node, i), reader);
      }
    }
  }
  static void Copy(std::vector<T>& to, const std::vector<T>& from) {
    if constexpr (std::is_trivially_copyable_v<T>) {
      to = from;
    } else {
      to.clear();
      to.resize(from.size());
      for (std::size_t i = 0; i < from.size(); ++i) Value<T>::Copy(to[i], from[i]);
    }
  }
  static bool Locate(const std::vector<T>& value, const void* handle, std::string& way) {
    if constexpr (std::is_trivially_copyable_v<T>) {
      return false;
    } else {
      return LocateInItems(value.data(), value.size(), sizeof(T), &LocateHandle<T>, handle, way);
    }
  }
};

// All arguments of an operation that takes several, as a list.
void RequireItems(const ContentNode& node, std::size_t count);
template <class... T>
struct Value<std::tuple<T...>> {
  static void Read(std::tuple<T...>& value, const ContentNode& node, ContentReader& reader) {
    RequireItems(node, sizeof...(T));
    std::size_t i = 0;
    std::apply([&](T&... item) { (Value<T>::Read(item, ItemAt(node, i++), reader), ...); }, value);
  }
  static void Copy(std::tuple<T...>& to, const std::tuple<T...>& from) {
    std::apply([&](T&... copy) { std::apply([&](const T&... item) { (Value<T>::Copy(copy, item), ...); }, from); }, to);
  }
};

template <class... Base>
struct BaseRecord {
  using Type = void;
};
template <class Base>
struct BaseRecord<Base> {
  using Type = Base;
};
template <class Base>
const Type* TypeOfBase() {
  if constexpr (std::is_void_v<Base>) {
    return nullptr;
  } else {
    return &Base::Describe();
  }
}
template <class T>
requires(requires { T::Describe(); } && !std::is_base_of_v<Object, T>) struct Value<T> {
  static void Read(T& value, const ContentNode& node, ContentReader& reader) {
    ReadFields(OriginOf(&value), T::Describe(), node, reader);
  }
  static void Copy(T& to, const T& from) { CopyFields(OriginOf(&to), OriginOf(const_cast<T*>(&from)), T::Describe()); }
  static bool Locate(const T& value, const void* handle, std::string& way) {
    return LocateInFields(OriginOf(const_cast<T*>(&value)), T::Describe(), handle, way);
  }
};

// A record of a type that derives from T, chosen in content: `{ TimePassed: { Seconds: 2 } }`. T needs a virtual
// `const engine::Type& GetType() const` (POLYMORPHIC_RECORD declares it) and a virtual destructor.
template <class T>
class Owned {
 public:
  Owned() = default;
  explicit Owned(T* record) : _record(record) {}
  Owned(Owned&&) noexcept = default;
  Owned& operator=(Owned&&) noexcept = default;
  Owned(const Owned& other) { Value<Owned>::Copy(*this, other); }
  Owned& operator=(const Owned& other) {
    if (this != &other) Value<Owned>::Copy(*this, other);
    return *this;
  }
  T* Get() const { return _record.get(); }
  T* operator->() const { return _record.get(); }
  T& operator*() const { return *_record; }
  explicit operator bool() const { return _record != nullptr; }

 private:
  std::unique_ptr<T> _record;
};
void* ReadPolymorphic(const ContentNode& node, ContentReader& reader, const Type& base);
void* MakeRecord(const Type& type);
template <class T>
struct Value<Owned<T>> {
  static void Read(Owned<T>& value, const ContentNode& node, ContentReader& reader) {
    value = Owned<T>(FromOrigin<T>(ReadPolymorphic(node, reader, T::Describe())));
  }
  static void Copy(Owned<T>& to, const Owned<T>& from) {
    if (!from) {
      to = Owned<T>();
      return;
    }
    Owned<T> copy(FromOrigin<T>(MakeRecord(from->GetType())));
    CopyFields(OriginOf(copy.Get()), OriginOf(from.Get()), from->GetType());
    to = std::move(copy);
  }
  static bool Locate(const Owned<T>& value, const void* handle, std::string& way) {
    return value && LocateInFields(OriginOf(value.Get()), value->GetType(), handle, way);
  }
};

}  // namespace engine

#define POLYMORPHIC_RECORD(Class, ...) \
  RECORD(Class, __VA_ARGS__)           \
  virtual const ::engine::Type& GetType() const { return Describe(); }
