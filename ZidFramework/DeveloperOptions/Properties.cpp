/*
 * Looks up features and their properties by ID, changes or resets their values, and describes the
 * fields of the data types. Writes by ID go through GetPropertyByID to the virtual setter of the
 * property found, so the asset needn't know the value's type.
 */
#include "ZidFramework/DeveloperOptions/Properties.h"

#include "ZidFramework/Core/Lists.h"

using namespace engine;

namespace Kestrane::DeveloperOptions {

DESCRIBE_OPTION(DeveloperOptionsDataSO, FIELDS(ID, ViewID, TitleText, DescriptionText, PropertyList),
                OPERATIONS(ResetAllProperties))

OptionProperty* DeveloperOptionsDataSO::GetPropertyByID(const std::string& id) const {
  // An empty entry is skipped. No match gives nullptr, which callers must check.
  for (const Owned<OptionProperty>& property : PropertyList)
    if (property && property->ID == id) return property.Get();
  return nullptr;
}

// An unknown ID changes nothing. A known one takes the value past its limits: with a maximum of
// 10, a 12 stays 12.
void DeveloperOptionsDataSO::SetPropertyValue(const std::string& id, const Untyped& value) {
  if (OptionProperty* property = GetPropertyByID(id)) property->SetCurrentValueFromObject(value);
}

void DeveloperOptionsDataSO::ResetAllProperties() {
  for (const Owned<OptionProperty>& property : PropertyList)
    if (property) property->ResetToDefault();
}

DESCRIBE_OPTION(DeveloperOptionsDataManager, FIELDS(FeatureList))

Ref<DeveloperOptionsDataSO> DeveloperOptionsDataManager::GetFeatureByID(const std::string& id) const {
  return FindByID(FeatureList, id);
}

}  // namespace Kestrane::DeveloperOptions

#define DESCRIBE_VALUE(Class) DESCRIBE_OPTION(Class, FIELDS(CurrentValue, DefaultValue))
// Limited types need this one, or their minimum and maximum would go undescribed.
#define DESCRIBE_LIMITED(Class) DESCRIBE_OPTION(Class, FIELDS(CurrentValue, DefaultValue, MinimumValue, MaximumValue))
DESCRIBE_OPTION(DeveloperOptionsDataSerializableBase,
                FIELDS(ID, TitleText, DescriptionText, UseReflection, ReflectionNamesList))
DESCRIBE_VALUE(DevOpsBool)
DESCRIBE_VALUE(DevOpsInt)
DESCRIBE_VALUE(DevOpsFloat)
DESCRIBE_VALUE(DevOpsString)
DESCRIBE_VALUE(DevOpsColor)
DESCRIBE_VALUE(DevOpsVector2)
DESCRIBE_VALUE(DevOpsVector3)
DESCRIBE_VALUE(DevOpsVector2Int)
DESCRIBE_LIMITED(DevOpsLimitedInt)
DESCRIBE_LIMITED(DevOpsLimitedFloat)
DESCRIBE_LIMITED(DevOpsLimitedVector2)
DESCRIBE_LIMITED(DevOpsLimitedVector3)
DESCRIBE_LIMITED(DevOpsLimitedVector2Int)
