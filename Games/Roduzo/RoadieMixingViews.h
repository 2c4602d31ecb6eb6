#pragma once

#include "Engine/Animation/Animator.h"
#include "Games/Roduzo/RoadieMixing.h"

// A channel's fader.
class RoadieVolumeMixingSliderView : public engine::Component {
 public:
  void OnFirstFrame() override;

 private:
  engine::Ref<RoadieVolumeMixingSliderController> _sliderController;
  engine::Ref<engine::SceneObject> _rootObject;
  engine::Ref<engine::Slider> _slider;
  engine::Ref<engine::Slider> _goalSlider;  // if any, shows where it must go
  COMPONENT(RoadieVolumeMixingSliderView, engine::Component)
};

// A signal's icon.
class RoadieVolumeMixingSignalView : public engine::Component {
 public:
  struct StateData {
    RoadieVolumeMixingSignalController::StateType StateType{};
    engine::Ref<engine::Sprite> Sprite;  // none hides it
    engine::Color Color = engine::Color::White;
    RECORD(StateData)
  };

  void OnFirstFrame() override;

 private:
  void OnCurrentStateTypeChanged(RoadieVolumeMixingSignalController::StateType stateType);

  engine::Ref<RoadieVolumeMixingSignalController> _controller;
  engine::Ref<engine::Image> _image;
  std::vector<StateData> _stateDataList;
  COMPONENT(RoadieVolumeMixingSignalView, engine::Component)
};

// A signal's musician, who plays or asks for more or less.
class RoadieVolumeMixingSignalAnimationController : public engine::Component {
 public:
  void OnEnabled() override;
  void OnFirstFrame() override;

 private:
  using StateType = RoadieVolumeMixingSignalController::StateType;

  const std::string& GetName(StateType state) const;
  void PlayCurrentState();
  void Trigger(StateType state);

  engine::Ref<RoadieVolumeMixingSignalController> _signalController;
  engine::Ref<engine::Animator> _animator;
  bool _useRandomObject = true;  // one of the list, whenever it is enabled
  std::vector<engine::Ref<engine::SceneObject>> _objectList;
  // Each names a state and its trigger.
  std::string _okStateName = "Playing", _showHigherStateName = "ShowHigher", _showLowerStateName = "ShowLower";
  COMPONENT(RoadieVolumeMixingSignalAnimationController, engine::Component)
};
