/*
 * Shows the desk's state: faders on sliders, signals as icons and as animated musicians. Each view
 * subscribes on its first frame and then applies the current state once, since changes made before
 * that would otherwise be missed. Only the slider also sends data back, into the channel's
 * SetCurrentValue.
 */
#include "Games/Roduzo/RoadieMixingViews.h"

#include "Engine/Math/Random.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RoadieVolumeMixingSliderView, FIELDS(_sliderController, _rootObject, _slider, _goalSlider))

void RoadieVolumeMixingSliderView::OnFirstFrame() {
  RoadieVolumeMixingSliderController& channel = *_sliderController;
  if (_goalSlider) {
    // A new target raises no event of its own, so the goal is read again at every value change.
    // The desk sets the target before the value, so the goal is up to date by then.
    const auto showGoal = [this](float = 0) { _goalSlider->SetValueQuietly(_sliderController->GetTargetValue()); };
    channel.OnCurrentValueChanged.AddListener({this, showGoal});
    showGoal();
  }
  _slider->OnValueChanged.AddListener({_sliderController, &RoadieVolumeMixingSliderController::SetCurrentValue});
  // The way back must not raise OnValueChanged, or slider and channel would keep calling each
  // other.
  channel.OnCurrentValueChanged.AddListener({_slider, &Slider::SetValueQuietly});
  channel.OnIsChangeableChanged.AddListener({this, [this](bool value) { _slider->Interactable = value; }});
  channel.OnIsVisibleChanged.AddListener({this, [this](bool value) { _rootObject->SetActive(value); }});
  _slider->SetValueQuietly(channel.GetCurrentValue());
  _slider->Interactable = channel.IsChangeable();
  _rootObject->SetActive(channel.IsVisible());
}

DESCRIBE(RoadieVolumeMixingSignalView, FIELDS(_controller, _image, _stateDataList))

void RoadieVolumeMixingSignalView::OnFirstFrame() {
  _controller->OnCurrentStateTypeChanged.AddListener({this, &Self::OnCurrentStateTypeChanged});
  OnCurrentStateTypeChanged(_controller->GetCurrentStateType());
}

void RoadieVolumeMixingSignalView::OnCurrentStateTypeChanged(RoadieVolumeMixingSignalController::StateType stateType) {
  const auto look = std::ranges::find(_stateDataList, stateType, &StateData::StateType);
  // A state without an entry leaves the last icon standing.
  if (look == _stateDataList.end()) return;
  _image->Sprite = look->Sprite;
  _image->Color = look->Color;
  _image->SetEnabled(static_cast<bool>(look->Sprite));
}

DESCRIBE(RoadieVolumeMixingSignalView::StateData, FIELDS(StateType, Sprite, Color))

DESCRIBE(RoadieVolumeMixingSignalAnimationController,
         FIELDS(_signalController, _animator, _useRandomObject, _objectList, _okStateName, _showHigherStateName,
                _showLowerStateName))

void RoadieVolumeMixingSignalAnimationController::OnEnabled() {
  if (_useRandomObject && !_objectList.empty()) {
    const Ref<SceneObject> chosen = ListUtilityZid::GetAtRandomIndex(_objectList);
    for (const Ref<SceneObject>& figure : _objectList) figure->SetActive(figure == chosen);
    // The animator follows the chosen figure; if none is found there, the null checks below skip
    // the playing.
    _animator = chosen->FindInChildren<Animator>(true);
  }
  PlayCurrentState();
}

void RoadieVolumeMixingSignalAnimationController::OnFirstFrame() {
  _signalController->OnCurrentStateTypeChanged.AddListener({this, &Self::Trigger});
  PlayCurrentState();
}

const std::string& RoadieVolumeMixingSignalAnimationController::GetName(StateType state) const {
  // None shares the name for Ok, so a musician whose signal is silent acts as if all were well.
  return state == StateType::Higher  ? _showHigherStateName
         : state == StateType::Lower ? _showLowerStateName
                                     : _okStateName;
}

void RoadieVolumeMixingSignalAnimationController::PlayCurrentState() {
  if (!_animator) return;
  const StateType state = _signalController->GetCurrentStateType();
  if (state == StateType::Ok || state == StateType::None) return _animator->Play(_okStateName);
  // The random value keeps figures that ask for the same thing from starting alike.
  _animator->PlayAt(GetName(state), 0, Random::Value());
}

void RoadieVolumeMixingSignalAnimationController::Trigger(StateType state) {
  if (!_animator) return;
  // A trigger that was set but not yet used stays set, so all three are cleared first; otherwise
  // an old ShowHigher could still fire after the channel has become right.
  for (const StateType each : {StateType::Ok, StateType::Higher, StateType::Lower})
    _animator->ResetTrigger(GetName(each));
  _animator->SetTrigger(GetName(state));
}
