/*
 * Keeps the settings in memory as one flat JSON object. Open fills it from a file, the getters and
 * setters work on it without touching the disk, and Flush writes it out whole if it is marked as
 * changed. A change therefore outlives the program only after a Flush.
 */
#include "Engine/Platform/StoredSettings.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <system_error>

#include "Engine/Platform/Files.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"

namespace engine {
namespace {

// One flat JSON object. Its numbers are floats as the game's are, so that they are written short and read back the
// same.
using Json = nlohmann::basic_json<std::map, std::vector, std::string, bool, std::int64_t, std::uint64_t, float>;

struct Store {
  std::string file;
  Json values = Json::object();
  bool isChanged = false;
};
PerRun<Store> store;

const Json* Find(const std::string& key) {
  const auto found = store->values.find(key);
  return found == store->values.end() ? nullptr : &*found;
}

void Set(const std::string& key, Json value) {
  // A missing key is added as null here, which differs in type from whatever is set, so a new key
  // counts as a change.
  Json& stored = store->values[key];
  // JSON numbers compare by value, so 1 equals 1.0. The type matters all the same: GetInt reads
  // the first and gives the default for the second.
  if (stored == value && stored.type() == value.type()) return;
  stored = std::move(value);
  store->isChanged = true;
}

bool IsInt(const Json& value) {
  return value.is_number_integer() && value >= std::numeric_limits<int>::min() &&
         value <= std::numeric_limits<int>::max();
}

}  // namespace

int StoredSettings::GetInt(const std::string& key, int byDefault) {
  const Json* value = Find(key);
  return value && IsInt(*value) ? value->get<int>() : byDefault;
}
float StoredSettings::GetFloat(const std::string& key, float byDefault) {
  const Json* value = Find(key);
  return value && value->is_number() ? value->get<float>() : byDefault;
}
std::string StoredSettings::GetText(const std::string& key, const std::string& byDefault) {
  const Json* value = Find(key);
  return value && value->is_string() ? value->get<std::string>() : byDefault;
}

void StoredSettings::SetInt(const std::string& key, int value) { Set(key, value); }
void StoredSettings::SetFloat(const std::string& key, float value) {
  // JSON has no form for infinity or NaN. They would be written as null, which Open takes for
  // broken contents.
  if (std::isfinite(value)) {
    Set(key, value);
  } else {
    LogError("stored setting \"", key, "\": ", value, " is no number to keep");
  }
}
void StoredSettings::SetText(const std::string& key, const std::string& value) { Set(key, value); }

bool StoredSettings::Has(const std::string& key) { return Find(key); }
void StoredSettings::Delete(const std::string& key) {
  if (store->values.erase(key) > 0) store->isChanged = true;
}
int StoredSettings::Sum(int a, int b) {
  using Limits = std::numeric_limits<int>;
  // Added in 64 bits, so that nothing overflows before the clamp: 2147483647 + 1 stays 2147483647.
  return static_cast<int>(std::clamp<std::int64_t>(std::int64_t{a} + b, Limits::min(), Limits::max()));
}

void StoredSettings::Flush() {
  if (!store->isChanged || store->file.empty()) return;
  // After a failure, the next try comes with the next change.
  store->isChanged = false;  // whatever comes of it: a full disk must not cost every frame
  // Bytes that aren't UTF-8 are replaced, where dump would otherwise throw.
  if (!WriteFile(store->file, store->values.dump(2, ' ', false, Json::error_handler_t::replace) + '\n'))
    LogError("can't write the stored settings to ", store->file, ": ", std::generic_category().message(errno));
}

void StoredSettings::Open(const std::string& file) {
  *store = Store();
  store->file = file;
  std::error_code none;
  if (!std::filesystem::exists(file, none)) return;
  std::ifstream stream(file, std::ios::binary);
  if (!stream || !std::filesystem::is_regular_file(file, none)) {
    // With no file name Flush does nothing, so what couldn't be read isn't overwritten.
    store->file.clear();
    LogError("can't read the stored settings from ", file, ": nothing will be kept");
    return;
  }
  // Without exceptions, a text that can't be parsed comes back as a discarded value, which is no
  // object.
  Json values = Json::parse(stream, nullptr, false);
  bool isSound = values.is_object();
  if (!isSound) values = Json::object();
  for (auto item = values.begin(); item != values.end();) {
    const bool isKnown = item->is_string() || item->is_number_float() || IsInt(*item);
    isSound &= isKnown;
    // Erasing ends the iterator's life, so the loop goes on from the one that erase returns.
    item = isKnown ? std::next(item) : values.erase(item);
  }
  store->values = std::move(values);
  if (isSound) return;
  // Moved aside before a Flush can replace it. The mark below makes the next Flush write the
  // readable rest under the old name.
  std::filesystem::rename(file, file + ".broken", none);
  store->isChanged = true;
  LogError("the stored settings in ", file, " are broken: going on with the ", store->values.size(),
           " that can be read; the old file is kept as ", file, ".broken");
}

}  // namespace engine
