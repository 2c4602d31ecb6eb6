/*
 * Writes a record as a JSON object and reads it back, going by the fields that its Type lists.
 * Visit finds a field's memory by its offset and hands it over as int, float, bool or string; any
 * other kind throws. Reading is lenient: a key that is missing or holds the wrong kind leaves the
 * field as it was, and unknown keys are ignored.
 */
#include "Engine/Content/Json.h"

#include <limits>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace engine {
namespace {

// Its numbers are floats as the game's are, so that they are written short and read back the same.
using Json =
    nlohmann::basic_json<nlohmann::ordered_map, std::vector, std::string, bool, std::int64_t, std::uint64_t, float>;

// Calls the action with the field's value as what it is.
template <class Action>
void Visit(const Field& field, void* record, const Action& action) {
  // The record must really be of the type whose fields are walked, as nothing here can check it.
  void* value = static_cast<char*>(record) + field.offset;
  const std::type_info& kind = *field.type->info;
  if (kind == typeid(int)) return action(*static_cast<int*>(value));
  if (kind == typeid(float)) return action(*static_cast<float*>(value));
  if (kind == typeid(bool)) return action(*static_cast<bool*>(value));
  if (kind == typeid(std::string)) return action(*static_cast<std::string*>(value));
  throw std::invalid_argument("`" + std::string(field.name) + "` can't stand in JSON");
}

void Take(int& value, const Json& json) {
  // The range is checked first because get would cut the number down: 3000000000 leaves the field
  // unchanged.
  if (json.is_number_integer() && json >= std::numeric_limits<int>::min() && json <= std::numeric_limits<int>::max())
    value = json.get<int>();
}
void Take(float& value, const Json& json) {
  // Whole numbers count too, so 3 is read as 3.0.
  if (json.is_number()) value = json.get<float>();
}
void Take(bool& value, const Json& json) {
  if (json.is_boolean()) value = json.get<bool>();
}
void Take(std::string& value, const Json& json) {
  if (json.is_string()) value = json.get<std::string>();
}

}  // namespace

std::string WriteJson(const void* record, const Type& type) {
  Json json = Json::object();
  for (const Field& field : type.everyField)
    Visit(field, const_cast<void*>(record), [&](const auto& value) { json[std::string(field.name)] = value; });
  // One line without indentation; bytes that are not valid UTF-8 are replaced instead of throwing.
  return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

bool ReadJson(const std::string& text, void* record, const Type& type) {
  // Without exceptions a broken text gives a discarded value, which is no object either.
  const Json json = Json::parse(text, nullptr, false);
  if (!json.is_object()) return false;
  for (const Field& field : type.everyField)
    if (const auto found = json.find(std::string(field.name)); found != json.end())
      Visit(field, record, [&](auto& value) { Take(value, *found); });
  return true;
}

}  // namespace engine
