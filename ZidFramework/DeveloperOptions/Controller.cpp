/*
 * Carries changes of developer options from the controller to whoever needs them. Components enter
 * themselves under a feature's ID and hear of its properties through
 * InvokeFeaturePropertyValueChanged, which also passes a reflected property on to
 * OnAnyPropertyChanged. There the reflection component writes the value into the field that the
 * property names. Apart from these events, the restore bridge copies values when it is enabled and
 * writes them back when it is disabled.
 */
#include "ZidFramework/DeveloperOptions/Controller.h"

#include "ZidFramework/DeveloperOptions/Panel.h"

using namespace engine;

namespace Kestrane::DeveloperOptions {

DESCRIBE_OPTION(DeveloperOptionsController, FIELDS(Data, View, IsVisible), OPERATIONS(SetVisible))

Ref<DeveloperOptionsController> DeveloperOptionsController::FindInstance() {
  const Ref<DeveloperOptionsController> found = FindInScenes<DeveloperOptionsController>();
  if (!found) return nullptr;
  Instance = found.Get();  // what the panel is built of may ask again
  found->Initialize();
  return found;
}

void DeveloperOptionsController::Initialize() { View->Setup(this); }

void DeveloperOptionsController::SetVisible(bool value) {
  // The new value is stored before anyone hears of it, so a listener that reads IsVisible sees it.
  // Setting the same value again tells nobody.
  if (std::exchange(IsVisible, value) != value) OnIsVisibleChanged.Invoke(value);
}

void DeveloperOptionsController::Subscribe(const std::string& featureID, const FeatureEvent::Listener& callback) {
  // The index operator makes the entry on first use. It stays after the last Unsubscribe, so the
  // feature still counts as known when a property changes.
  _featureEvents[featureID].AddListener(callback);
}

void DeveloperOptionsController::Unsubscribe(const std::string& featureID, const FeatureEvent::Listener& callback) {
  // Checked first, because the index operator would enter a feature that nobody subscribed to, and
  // its reflected changes would then begin to pass.
  if (_featureEvents.contains(featureID)) _featureEvents[featureID].RemoveListener(callback);
}

void DeveloperOptionsController::InvokeFeaturePropertyValueChanged(const std::string& featureID,
                                                                   const std::string& propertyID,
                                                                   OptionProperty& newCurrentValue) {
  if (!_featureEvents.contains(featureID)) return;
  _featureEvents[featureID].Invoke(propertyID, newCurrentValue);
  if (newCurrentValue.UseReflection) OnAnyPropertyChanged.Invoke(newCurrentValue);
}

DESCRIBE_OPTION(DeveloperOptionsFeatureBridgeControllerBase, FIELDS(FeatureID))

void DeveloperOptionsFeatureBridgeControllerBase::OnEnabled() {
  DeveloperOptionsController::Instance->Subscribe(FeatureID, {this, &Self::OnFeatureChanged});
}

void DeveloperOptionsFeatureBridgeControllerBase::OnDisabled() {
  // Takes only the stored controller: asking Instance during a shutdown could search for one and
  // build the panel. FeatureID must still be what it was in OnEnabled, or the listener isn't
  // found.
  if (const auto controller = DeveloperOptionsController::GetRawInstance())
    controller->Unsubscribe(FeatureID, {this, &Self::OnFeatureChanged});
}

DESCRIBE_OPTION(DeveloperOptionsFeatureBridgeControllerTest)

void DeveloperOptionsFeatureBridgeControllerTest::OnFeatureChanged(const std::string& propertyID, OptionProperty&) {
  LogInfo("On property ID changed \"", propertyID, "\"");
}

// ---------------------------------------------------------------------------------------------------------- reflection

Ref<Component> FindComponentNamed(const std::string& typeName) {
  const Type* type = FindType(typeName);
  return type && type->Is(Component::Describe()) ? FindInScenes(*type) : nullptr;
}

void SetPublicField(Component& target, const std::string& name, const Untyped& value) {
  if (name.starts_with('_'))
    throw TypeError(Join("the field `", name, "` of ", target.GetType().name, " isn't public"));
  SetField(target, name, value);
}

DESCRIBE_OPTION(DeveloperOptionsReflectionValueChangeController)

void DeveloperOptionsReflectionValueChangeController::OnCreated() {
  DeveloperOptionsController::Instance->OnAnyPropertyChanged.AddListener({this, &Self::OnAnyPropertyChangedListener});
}

void DeveloperOptionsReflectionValueChangeController::OnAnyPropertyChangedListener(OptionProperty& data) {
  const auto name = [&](std::size_t index) {
    if (index < data.ReflectionNamesList.size()) return data.ReflectionNamesList[index];
    throw TypeError(Join("the ReflectionNamesList of \"", data.ID, "\" needs a type and a field"));
  };
  // A wrong name or value ends here as a log entry, so the exception doesn't travel through the
  // event into the code that changed the option.
  try {
    // The second name is read only once a component is found: a list with just a type throws if
    // such a component exists, and does nothing if not.
    if (const Ref<Component> target = FindComponentNamed(name(0)))
      SetPublicField(*target, name(1), data.GetCurrentValueAsObject());
  } catch (const std::exception& failure) {
    Log(LogLevel::Error, failure.what(), this);
  }
}

DESCRIBE_OPTION(DeveloperOptionsReflectionValueChangeTest, FIELDS(Value))

void DeveloperOptionsReflectionValueChangeTest::OnCreated() { LogInfo("Log type ", GetType().name); }

void DeveloperOptionsReflectionValueChangeTest::OnLateFrame() {
  // Both start at 0, so a Value loaded as 5 is logged in the first late frame, and after that only
  // when it changes.
  if (std::exchange(_lastValue, Value) != Value) LogInfo("Value changed to ", Value);
}

// ----------------------------------------------------------------------------------------------------------- restoring

DESCRIBE_OPTION(DeveloperOptionsFeatureValueRestoreBridge, FIELDS(RestoreCurrentValuesOnGameplayEnd),
                OPERATIONS(CacheCurrentValues, RestoreCurrentValues))

void DeveloperOptionsFeatureValueRestoreBridge::CacheCurrentValues() {
  // emplace keeps an entry that is already there, so without this a second caching would leave the
  // old values in place.
  _cache.clear();
  // Kept so that restoring needn't ask for the controller, which may be gone by then.
  _data = DeveloperOptionsController::Instance->Data;
  for (const Ref<DeveloperOptionsDataSO>& feature : _data->FeatureList) {
    std::vector<StringObjectPair> values;
    for (const Owned<OptionProperty>& property : feature->PropertyList)
      if (property && feature->GetPropertyByID(property->ID) == property.Get())  // a hidden twin would overwrite it
        values.push_back({property->ID, property->GetCurrentValueAsObject()});
    _cache.emplace(feature->ID, std::move(values));
  }
}

void DeveloperOptionsFeatureValueRestoreBridge::RestoreCurrentValues() {
  // Nothing has been cached yet, for instance because the flag was switched on only after
  // OnEnabled.
  if (!_data) return;
  for (const auto& [featureID, values] : _cache)
    if (const Ref<DeveloperOptionsDataSO> feature = _data->GetFeatureByID(featureID))
      for (const auto& [propertyID, value] : values) feature->SetPropertyValue(propertyID, value);
}

void DeveloperOptionsFeatureValueRestoreBridge::OnEnabled() {
  if (RestoreCurrentValuesOnGameplayEnd) CacheCurrentValues();
}

void DeveloperOptionsFeatureValueRestoreBridge::OnDisabled() {
  if (RestoreCurrentValuesOnGameplayEnd) RestoreCurrentValues();
}

}  // namespace Kestrane::DeveloperOptions
