#pragma once

#include "Games/Roduzo/RoadieTuning.h"

// The tuner: where the selected string stands, where it should, and an arrow from one to the other.
class RoadieTuningGuitarMainStringView : public engine::Component {
 public:
  void OnFirstFrame() override;

 private:
  using String = RoadieTuningGuitarStringController;

  void OnCurrentStringChangedListener(const engine::Ref<String>& gs);
  void OnCurrentTuningChanged(const engine::Ref<String>& gs);
  void UpdateArrows();

  engine::Ref<RoadieTuningGuitarMainStringController> _controller;
  engine::Ref<engine::RichLabel> _stringNameText;
  engine::Ref<engine::Slider> _sliderCurrentValue, _sliderTargetValue;
  engine::Ref<engine::Rectangle> _canvasTransform;
  engine::Ref<engine::SceneObject> _leftArrowRoot, _rightArrowRoot;  // while it is too low, and too high
  engine::Ref<engine::Rectangle> _goalTransform, _currentTransform;  // the markers
  engine::Ref<engine::Rectangle> _leftBarTransform, _rightBarTransform;
  float _thresholdToTurnOffArrow = 30;  // pixels between the markers
  float _arrowBarOffset = 10;           // canvas lengths that a bar ends short
  engine::Ref<String> _currentString;
  COMPONENT(RoadieTuningGuitarMainStringView, engine::Component)
};

// A string's button.
class RoadieTuningGuitarStringView : public engine::Component {
 public:
  void Select() { _guitarMainStringController->SelectString(_guitarStringController); }
  void UpdateColors(bool isSelected, bool isTunedCorrectly);

  void OnReset() override;
  void OnEnabled() override { Refresh(); }
  void OnFirstFrame() override;

 private:
  void Refresh() { UpdateColors(_guitarStringController->IsSelected(), _guitarStringController->IsTunedCorrectly()); }

  engine::Ref<RoadieTuningGuitarMainStringController> _guitarMainStringController;
  engine::Ref<RoadieTuningGuitarStringController> _guitarStringController;
  engine::Ref<engine::Button> _button;
  std::vector<engine::Ref<engine::Graphic>> _graphicToColorOnSelectList;
  engine::Color _selectedColorTuned{0, 1, 0, 1}, _selectedColorUntuned{0, 1, 0, 1};
  engine::Color _deselectedColorTuned{1, 1, 1, 1}, _deselectedColorUntuned{1, 0, 0, 1};
  COMPONENT(RoadieTuningGuitarStringView, engine::Component)
};
