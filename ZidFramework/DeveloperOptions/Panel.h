#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "ZidFramework/DeveloperOptions/Controller.h"

namespace Kestrane::DeveloperOptions {

// A colour, typed as hexadecimal digits. It keeps the last one that was valid.
class ColorInputField : public engine::Component {
 public:
  engine::Ref<engine::Image> InputFieldBGImage;
  engine::Color OkColor = engine::Color::Green;
  engine::Color NotOkColor = engine::Color::Red;
  engine::Ref<engine::InputField> InputField;
  engine::Color CurrentColor = engine::Color::White;
  engine::Ref<engine::Image> ImageToColor;
  SafeEvent<engine::Color> OnColorChanged;

  void SetCurrentColorExternal(const engine::Color& c);
  void OnValueChanged(const std::string& colorText);
  void OnDeselect(const std::string& text);  // an unfinished entry becomes the last valid colour again
  void OnCreated() override;
  COMPONENT(ColorInputField, engine::Component)
};

// The words above a feature or a property.
class DeveloperOptionsHeading : public engine::Component {
 public:
  engine::Ref<engine::Label> TitleText;
  engine::Ref<engine::Label> DescriptionText;
  engine::Ref<engine::SceneObject> DescriptionRoot;  // hidden without a description

 protected:
  void Show(const std::string& title, const std::string& description);
  COMPONENT(DeveloperOptionsHeading, engine::Component)
};

class DeveloperOptionsFeatureView : public DeveloperOptionsHeading {
 public:
  engine::Ref<engine::Transform> RootTransform;  // the properties' views go below it

  void Setup(const DeveloperOptionsDataSO& data) { Show(data.TitleText, data.DescriptionText); }
  COMPONENT(DeveloperOptionsFeatureView, DeveloperOptionsHeading)
};

// The control of one property. It reads the property once, and doesn't show what others do to it.
class DeveloperOptionsPropertyViewBase : public DeveloperOptionsHeading {
 public:
  engine::Ref<engine::Button> ResetButton;
  SafeEvent<> OnCurrentValueChanged;

  void Setup(OptionProperty& data);

 protected:
  virtual void CustomSetup(OptionProperty& data) = 0;
  COMPONENT(DeveloperOptionsPropertyViewBase, DeveloperOptionsHeading)
};

class DeveloperOptionsPropertyViewBool : public DeveloperOptionsPropertyViewBase {
 public:
  engine::Ref<engine::Toggle> Toggle;

 protected:
  void CustomSetup(OptionProperty& data) override;
  COMPONENT(DeveloperOptionsPropertyViewBool, DeveloperOptionsPropertyViewBase)
};

class DeveloperOptionsPropertyViewColor : public DeveloperOptionsPropertyViewBase {
 public:
  engine::Ref<DeveloperOptions::ColorInputField> ColorInputField;

 protected:
  void CustomSetup(OptionProperty& data) override;
  COMPONENT(DeveloperOptionsPropertyViewColor, DeveloperOptionsPropertyViewBase)
};

class DeveloperOptionsPropertyViewSlider : public DeveloperOptionsPropertyViewBase {
 public:
  engine::Ref<engine::Label> MinValueText;
  engine::Ref<engine::Slider> Slider;
  engine::Ref<engine::Label> MaxValueText;
  engine::Ref<engine::Label> CurrentValueText;

 protected:
  template <class Limited>
  void SetupSlider(OptionProperty& data, int decimals);
  COMPONENT(DeveloperOptionsPropertyViewSlider, DeveloperOptionsPropertyViewBase)
};

class DeveloperOptionsPropertyViewLimitedFloat : public DeveloperOptionsPropertyViewSlider {
 public:
  int DecimalCount = 2;

 protected:
  void CustomSetup(OptionProperty& data) override;
  COMPONENT(DeveloperOptionsPropertyViewLimitedFloat, DeveloperOptionsPropertyViewSlider)
};

class DeveloperOptionsPropertyViewLimitedInt : public DeveloperOptionsPropertyViewSlider {
 protected:
  void CustomSetup(OptionProperty& data) override;
  COMPONENT(DeveloperOptionsPropertyViewLimitedInt, DeveloperOptionsPropertyViewSlider)
};

// A number, a text or a vector, with or without limits, typed into a field for each of its parts. An entry counts when
// its field is left; one that is no number doesn't.
class DeveloperOptionsPropertyViewTyped : public DeveloperOptionsPropertyViewBase {
 public:
  std::vector<engine::Ref<engine::InputField>> InputFields;  // three; those that aren't needed are hidden

 protected:
  void CustomSetup(OptionProperty& data) override;

 private:
  template <class T>
  void SetupFields(OptionProperty& data);
  COMPONENT(DeveloperOptionsPropertyViewTyped, DeveloperOptionsPropertyViewBase)
};

struct ViewDataMapping {
  std::string TypeName;  // of a property, in full
  engine::Ref<engine::SceneObject> Template;

  static std::vector<std::string> GetFilteredTypeList();  // all that TypeName may be
  RECORD(ViewDataMapping)
};

class DeveloperOptionsViewDataMappingController : public engine::Component {
 public:
  std::vector<ViewDataMapping> ViewDataMappingList;

  engine::Ref<engine::SceneObject> GetTemplateForType(const engine::Type& t) const;
  COMPONENT(DeveloperOptionsViewDataMappingController, engine::Component)
};

// The hidden panel: a button for each feature, and the controls of the chosen one.
class DeveloperOptionsView : public engine::Component {
 public:
  engine::Ref<DeveloperOptionsViewDataMappingController> ViewDataMappingController;
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Button> CloseButton;
  engine::Ref<engine::Transform> FeatureRootTransform;   // of the buttons
  engine::Ref<engine::Transform> PropertyRootTransform;  // of the features' views
  engine::Ref<engine::SceneObject> FeatureButtonTemplate;
  engine::Ref<engine::SceneObject> PropertyRootTemplate;
  std::string CurrentFeatureID;

  void Setup(const engine::Ref<DeveloperOptionsController>& controller);
  void CreateData();
  void SetVisibleCallback(bool value) { Canvas->SetEnabled(value); }
  void SetVisibleToController(bool value) { _controller->SetVisible(value); }
  void SetCurrentFeature(const std::string& id);
  void OnPropertyValueChangedListener(const std::string& featureID, const std::string& propertyID,
                                      OptionProperty& propertyValue);
  void OnCreated() override;

 private:
  void CreateFeature(const DeveloperOptionsDataSO& feature);

  engine::Ref<DeveloperOptionsController> _controller;
  std::map<std::string, engine::Ref<engine::SceneObject>> _featureRoots;
  COMPONENT(DeveloperOptionsView, engine::Component)
};

}  // namespace Kestrane::DeveloperOptions
