#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "Engine/Types/Type.h"

namespace engine {

// A value is of another type than was asked for, or there is no field of the name.
struct TypeError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A copy of a value of any type that a field can have, or nothing. It is taken out as exactly what was put in: a whole
// number is no float.
class Untyped {
 public:
  Untyped() = default;
  template <class T>
  Untyped(const T& value) : Untyped(kFieldType<T>, &value) {}
  Untyped(const char* text) : Untyped(std::string(text)) {}

  bool IsEmpty() const { return !_type; }
  template <class T>
  bool Is() const {
    return _type && *_type->info == typeid(T);
  }
  template <class T>
  const T& As() const {  // throws TypeError
    if (!Is<T>()) ThrowIsNo(typeid(T));
    return *static_cast<const T*>(_value.get());
  }

 private:
  friend Untyped GetField(const Object&, std::string_view);
  friend void SetField(Object&, std::string_view, const Untyped&);

  Untyped(const FieldType& type, const void* value);
  [[noreturn]] void ThrowIsNo(const std::type_info& wanted) const;

  const FieldType* _type = nullptr;
  std::shared_ptr<void> _value;  // never written again, so copies share it
};

// The fields that an object's type describes, by name; both throw TypeError, and then nothing is written. A number may
// be written into a wider kind of number (int, long long, float, double, in this order), never into a narrower one.
Untyped GetField(const Object& target, std::string_view name);
void SetField(Object& target, std::string_view name, const Untyped& value);

}  // namespace engine
