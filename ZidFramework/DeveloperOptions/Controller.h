#pragma once

#include <map>

#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/DeveloperOptions/Properties.h"

namespace Kestrane::DeveloperOptions {

class DeveloperOptionsView;

// Owns the hidden panel, which is built when somebody first asks for the instance, and tells of what testers change.
class DeveloperOptionsController : public engine::Component {
 public:
  using FeatureEvent = SafeEvent<const std::string&, OptionProperty&>;  // the property's ID, and itself
  inline static Singleton<DeveloperOptionsController> Instance;
  static engine::Ref<DeveloperOptionsController> GetRawInstance() { return Instance.GetStored(); }
  static engine::Ref<DeveloperOptionsController> FindInstance();

  engine::Ref<DeveloperOptionsDataManager> Data;
  engine::Ref<DeveloperOptionsView> View;
  bool IsVisible = false;
  SafeEvent<bool> OnIsVisibleChanged;
  SafeEvent<OptionProperty&> OnAnyPropertyChanged;  // reflected ones, of features that somebody has subscribed to once

  void Initialize();
  void SetVisible(bool value);
  void Subscribe(const std::string& featureID, const FeatureEvent::Listener& callback);
  void Unsubscribe(const std::string& featureID, const FeatureEvent::Listener& callback);
  void InvokeFeaturePropertyValueChanged(const std::string& featureID, const std::string& propertyID,
                                         OptionProperty& newCurrentValue);

 private:
  std::map<std::string, FeatureEvent> _featureEvents;
  COMPONENT(DeveloperOptionsController, engine::Component)
};

// Hears of one feature's changes while it is enabled.
class DeveloperOptionsFeatureBridgeControllerBase : public engine::Component {
 public:
  std::string FeatureID;

  void OnEnabled() override;
  void OnDisabled() override;
  virtual void OnFeatureChanged(const std::string& propertyID, OptionProperty& propertyData) = 0;
  COMPONENT(DeveloperOptionsFeatureBridgeControllerBase, engine::Component)
};

class DeveloperOptionsFeatureBridgeControllerTest : public DeveloperOptionsFeatureBridgeControllerBase {
 public:
  void OnFeatureChanged(const std::string& propertyID, OptionProperty& propertyData) override;
  COMPONENT(DeveloperOptionsFeatureBridgeControllerTest, DeveloperOptionsFeatureBridgeControllerBase)
};

// Writes each reflected property that changes into the field that it names.
class DeveloperOptionsReflectionValueChangeController : public engine::Component {
 public:
  void OnCreated() override;
  void OnAnyPropertyChangedListener(OptionProperty& data);
  COMPONENT(DeveloperOptionsReflectionValueChangeController, engine::Component)
};

// Something to aim a reflected property at.
class DeveloperOptionsReflectionValueChangeTest : public engine::Component {
 public:
  int Value = 0;

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  int _lastValue = 0;
  COMPONENT(DeveloperOptionsReflectionValueChangeTest, engine::Component)
};

// Puts back, when it is disabled, the values that all properties had when it was enabled. It tells nobody.
class DeveloperOptionsFeatureValueRestoreBridge : public engine::Component {
 public:
  struct StringObjectPair {
    std::string String;  // a property's ID
    engine::Untyped Object;
  };

  bool RestoreCurrentValuesOnGameplayEnd = true;

  void CacheCurrentValues();
  void RestoreCurrentValues();
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  std::map<std::string, std::vector<StringObjectPair>> _cache;  // by feature
  engine::Ref<DeveloperOptionsDataManager> _data;
  COMPONENT(DeveloperOptionsFeatureValueRestoreBridge, engine::Component)
};

// The first active component of the type with that full name; none if there is no such type or component.
engine::Ref<engine::Component> FindComponentNamed(const std::string& typeName);
// Throws TypeError also for a field that isn't public: one whose name begins with "_".
void SetPublicField(engine::Component& target, const std::string& name, const engine::Untyped& value);

}  // namespace Kestrane::DeveloperOptions
