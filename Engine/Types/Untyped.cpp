/*
 * Reads and writes the fields of an object by name, through the description of its type. GetField
 * copies the field into a value of its own; SetField finds the field, widens the number if needed,
 * compares the types and only then copies, so a mismatch throws before the object is touched.
 */
#include "Engine/Types/Untyped.h"

#include "Engine/Platform/Text.h"

namespace engine {
namespace {

const Field& RequireField(const Type& type, std::string_view name) {
  if (const Field* field = type.FindField(name)) return *field;
  std::vector<std::string_view> names;
  // Inherited fields are included, so they can be suggested too.
  for (const Field& known : type.everyField) names.push_back(known.name);
  throw TypeError(Join("no field `", name, "` in ", type.name, DidYouMean(name, names)));
}

// The value as a Wide, if it is one of the narrower kinds.
template <class Wide, class... Narrow>
Untyped WidenTo(const Untyped& value) {
  Untyped wide = value;
  const auto take = [&]<class T>(const T*) {
    // Tests the original value, so at most one kind matches; an int 3 wanted as float becomes
    // 3.0f, and anything else stays as it was.
    if (value.Is<T>()) wide = static_cast<Wide>(value.As<T>());
  };
  (take(static_cast<const Narrow*>(nullptr)), ...);
  return wide;
}

Untyped Widen(const Untyped& value, const std::type_info& wanted) {
  if (wanted == typeid(long long)) return WidenTo<long long, int, unsigned>(value);
  if (wanted == typeid(float)) return WidenTo<float, int, unsigned, long long>(value);
  if (wanted == typeid(double)) return WidenTo<double, int, unsigned, long long, float>(value);
  return value;
}

}  // namespace

// The shared pointer knows no type, so it is given the matching destroy along with the new value.
Untyped::Untyped(const FieldType& type, const void* value) : _type(&type), _value(type.make(), type.destroy) {
  type.copy(_value.get(), value);
}

void Untyped::ThrowIsNo(const std::type_info& wanted) const {
  throw TypeError(Join("expected ", NameInCode(wanted), ", found ", _type ? NameInCode(*_type->info) : "nothing"));
}

Untyped GetField(const Object& target, std::string_view name) {
  const Field& field = RequireField(target.GetType(), name);
  return {*field.type, reinterpret_cast<const char*>(&target) + field.offset};
}

void SetField(Object& target, std::string_view name, const Untyped& value) {
  const Field& field = RequireField(target.GetType(), name);
  const Untyped wide = Widen(value, *field.type->info);
  // Emptiness is tested first, because an empty value has no type to compare.
  if (wide.IsEmpty() || *wide._type->info != *field.type->info) wide.ThrowIsNo(*field.type->info);
  field.type->copy(reinterpret_cast<char*>(&target) + field.offset, wide._value.get());
}

}  // namespace engine
