#pragma once

// What testers may tune while a game runs: typed values, grouped into features. They live in data assets that everybody
// shares, and are never stored.

#include <algorithm>
#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Color.h"
#include "Engine/Types/Untyped.h"

// Types are found by their full names, which content and reflected options spell out.
#define DESCRIBE_OPTION(Class, ...) DESCRIBE(Kestrane::DeveloperOptions::Class, __VA_ARGS__)

namespace Kestrane::DeveloperOptions {

struct DeveloperOptionsDataSerializableBase {
  std::string ID;  // within its feature
  std::string TitleText;
  std::string DescriptionText;
  bool UseReflection = false;                    // a change is written into a component of the scene too
  std::vector<std::string> ReflectionNamesList;  // that component's full type name, and its field

  virtual ~DeveloperOptionsDataSerializableBase() = default;
  virtual void ResetToDefault() = 0;
  virtual engine::Untyped GetCurrentValueAsObject() const = 0;
  virtual void SetCurrentValueFromObject(const engine::Untyped& value) = 0;  // past the limits; throws TypeError
  POLYMORPHIC_RECORD(DeveloperOptionsDataSerializableBase)
};
using OptionProperty = DeveloperOptionsDataSerializableBase;

template <class T>
struct DeveloperOptionsDataSerializableValue : OptionProperty {
  T CurrentValue{};
  T DefaultValue{};

  virtual void SetValue(const T& value) { CurrentValue = value; }
  void ResetToDefault() override { CurrentValue = DefaultValue; }
  engine::Untyped GetCurrentValueAsObject() const override { return CurrentValue; }
  void SetCurrentValueFromObject(const engine::Untyped& value) override {
    CurrentValue = std::is_same_v<T, std::string> && value.IsEmpty() ? T() : value.As<T>();
  }
};

template <class T>
struct DeveloperOptionsDataSerializableValueLimited : DeveloperOptionsDataSerializableValue<T> {
  T MinimumValue{};
  T MaximumValue{};

  void SetValue(const T& value) override { this->CurrentValue = LimitValue(value); }
  T LimitValue(T value) const {
    const auto limit = [](auto number, auto min, auto max) { return number < min ? min : std::min(number, max); };
    if constexpr (std::is_arithmetic_v<T>) {
      value = limit(value, MinimumValue, MaximumValue);
    } else {
      value.x = limit(value.x, MinimumValue.x, MaximumValue.x);
      value.y = limit(value.y, MinimumValue.y, MaximumValue.y);
      if constexpr (requires { value.z; }) value.z = limit(value.z, MinimumValue.z, MaximumValue.z);
    }
    return value;
  }
};

#define DEVELOPER_PROPERTY(Class, Kind, T)                   \
  struct Class : DeveloperOptionsDataSerializable##Kind<T> { \
    POLYMORPHIC_RECORD(Class, OptionProperty)                \
  };
DEVELOPER_PROPERTY(DevOpsBool, Value, bool)
DEVELOPER_PROPERTY(DevOpsInt, Value, int)
DEVELOPER_PROPERTY(DevOpsFloat, Value, float)
DEVELOPER_PROPERTY(DevOpsString, Value, std::string)
DEVELOPER_PROPERTY(DevOpsColor, Value, engine::Color)
DEVELOPER_PROPERTY(DevOpsVector2, Value, engine::Vector2)
DEVELOPER_PROPERTY(DevOpsVector3, Value, engine::Vector3)
DEVELOPER_PROPERTY(DevOpsVector2Int, Value, engine::Vector2Int)
DEVELOPER_PROPERTY(DevOpsLimitedInt, ValueLimited, int)
DEVELOPER_PROPERTY(DevOpsLimitedFloat, ValueLimited, float)
DEVELOPER_PROPERTY(DevOpsLimitedVector2, ValueLimited, engine::Vector2)
DEVELOPER_PROPERTY(DevOpsLimitedVector3, ValueLimited, engine::Vector3)
DEVELOPER_PROPERTY(DevOpsLimitedVector2Int, ValueLimited, engine::Vector2Int)
#undef DEVELOPER_PROPERTY

// One feature. Where an ID stands twice, the first counts.
class DeveloperOptionsDataSO : public engine::DataAsset {
 public:
  std::string ID = "ID";
  std::string ViewID = "Default";
  std::string TitleText;
  std::string DescriptionText;
  std::vector<engine::Owned<OptionProperty>> PropertyList;

  OptionProperty* GetPropertyByID(const std::string& id) const;
  void SetPropertyValue(const std::string& id, const engine::Untyped& value);
  void ResetAllProperties();
  ASSET(DeveloperOptionsDataSO, engine::DataAsset)
};

class DeveloperOptionsDataManager : public engine::DataAsset {
 public:
  std::vector<engine::Ref<DeveloperOptionsDataSO>> FeatureList;  // in the panel's order

  engine::Ref<DeveloperOptionsDataSO> GetFeatureByID(const std::string& id) const;
  ASSET(DeveloperOptionsDataManager, engine::DataAsset)
};

}  // namespace Kestrane::DeveloperOptions
