/*
 * Runs the mixing desk: each fader holds a value and a target, a signal on the stage shows which
 * way its fader must go, and the main controller pairs them by list index. Setup gives the
 * channels that the level lists a target and a random start, and hides the others. After that a
 * new value first settles whether the fader is right, which may pass the signal on or complete the
 * progress, and then refreshes its signal.
 */
#include "Games/Roduzo/RoadieMixing.h"

#include "Engine/Platform/Input.h"
#include "Games/Roduzo/RoadieSettingUp.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RoadieVolumeMixingSliderController,
         FIELDS(_id, _currentValue, _thresholdCloseEnoughOffset, _isChangeable, _isVisible, _targetValue,
                OnValueChangedScene, OnCorrectScene),
         OPERATIONS(SetCurrentValue))

void RoadieVolumeMixingSliderController::SetCurrentValue(float value) {
  _currentValue = value;
  // The stored flag is replaced before the events go out, so listeners already read the new one.
  // With target 0.5 and offset 0.05, moving from 0.44 to 0.46 flips it and fires both events;
  // going on to 0.48 fires neither.
  if (const bool isCorrect = GetIsValueCorrect(); std::exchange(_isValueCorrect, isCorrect) != isCorrect) {
    OnIsValueCorrectChanged.Invoke(isCorrect);
    if (isCorrect) OnCorrectScene.Invoke();
  }
  OnCurrentValueChanged.Invoke(value);
  OnValueChangedScene.Invoke(value);
}

// ------------------------------------------------------------------------------------------------------------ a signal

DESCRIBE(RoadieVolumeMixingSignalController, FIELDS(_id, _rootObject, _rootTransform, _sliderController, _isActive),
         OPERATIONS(RefreshState, SetVisible))

void RoadieVolumeMixingSignalController::OnFirstFrame() {
  _sliderController->OnCurrentValueChanged.AddListener({this, [this](float) { RefreshState(); }});
  RefreshState();
}

void RoadieVolumeMixingSignalController::SetActive(bool value) {
  if (std::exchange(_isActive, value) == value) return;
  OnIsActiveChanged.Invoke(value);
  RefreshState();
}

void RoadieVolumeMixingSignalController::RefreshState() {
  const RoadieVolumeMixingSliderController& channel = *_sliderController;
  // Later lines override earlier ones: value 0.2 with target 0.6 starts as Higher, a right channel
  // is Ok on either side of its target, and an inactive signal is None whatever its channel does.
  _currentStateType = channel.GetCurrentValue() < channel.GetTargetValue() ? StateType::Higher : StateType::Lower;
  if (channel.IsValueCorrect()) _currentStateType = StateType::Ok;
  if (!_isActive) _currentStateType = StateType::None;
  OnCurrentStateTypeChanged.Invoke(_currentStateType);
}

void RoadieVolumeMixingSignalController::SetTransform(const Transform& referenceTransform) {
  _rootTransform->SetPositionAndRotation(referenceTransform.GetPosition(), referenceTransform.GetRotation());
}

// ------------------------------------------------------------------------------------------------------------ the desk

DESCRIBE(RoadieVolumeMixingLogicController)

DESCRIBE(RoadieVolumeMixingSliderMainController, FIELDS(_logicController, _sliderControllerList, _signalControllerList,
                                                        _randomInitialCurrentValueRange, _useAllSignalsActive))

void RoadieVolumeMixingSliderMainController::OnFirstFrame() {
  Super::OnFirstFrame();
  // Both lists are read with the same index from here on, so no channel may lack a signal.
  if (_signalControllerList.size() < _sliderControllerList.size()) {
    LogError("The desk has channels without a signal; they are left out");
    _sliderControllerList.resize(_signalControllerList.size());
  }
  for (const auto& channel : _sliderControllerList)
    channel->OnIsValueCorrectChanged.AddListener(
        {this, &RoadieVolumeMixingSliderMainController::OnIsValueCorrectChanged});
}

void RoadieVolumeMixingSliderMainController::Setup() {
  Super::Setup();
  // While _didSetup is false the channels' correctness events are ignored, so random starting
  // values cannot pass the signal on or set the progress.
  _didSetup = _isSignalDue = false;
  const auto& level = ThisLevel::GetData<LevelDataSerializable_Roadie>();
  for (int i = 0; i < std::ssize(_sliderControllerList); ++i) SetupChannel(i, level);
  _didSetup = true;
  if (_useAllSignalsActive) return;
  _currentSliderIndex = 0;
  bool isFirst = true;
  for (int i = 0; i < std::ssize(_sliderControllerList); ++i) {
    if (!_signalControllerList[i]->IsVisible()) continue;
    if (isFirst) _currentSliderIndex = i;
    // Only the first visible signal gets true: with channels 1 and 3 visible, 1 reports and 3 is
    // silent.
    _signalControllerList[i]->SetActive(std::exchange(isFirst, false));
  }
}

void RoadieVolumeMixingSliderMainController::SetupChannel(int index, const LevelDataSerializable_Roadie& level) {
  RoadieVolumeMixingSliderController& channel = *_sliderControllerList[index];
  RoadieVolumeMixingSignalController& signal = *_signalControllerList[index];
  const auto target = std::ranges::find(level.VolumeMixingTargetValueList, channel.GetID(), &RoadieIDFloatData::ID);
  channel.SetVisible(target != level.VolumeMixingTargetValueList.end());
  if (!channel.IsVisible()) return signal.SetVisible(false);

  // The target goes first, because setting it checks nothing; SetCurrentValue then judges the new
  // start against it.
  channel.SetTargetValue(target->Float);
  channel.SetCurrentValue(VectorUtilityZid::Random(_randomInitialCurrentValueRange));
  channel.SetChangeable(true);
  const auto stage =
      level.SettingUpTemplate ? level.SettingUpTemplate->FindInChildren<RoadieSettingUpLevelData>(true) : nullptr;
  if (const Ref<Transform> point = stage ? stage->GetTransformForID(signal.GetID()) : nullptr) {
    signal.SetTransform(*point);
  } else {
    // The signal is still shown, at the place it had before.
    LogError("The level's stage has no point \"", signal.GetID(), "\"");
  }
  signal.SetVisible(true);
}

void RoadieVolumeMixingSliderMainController::OnIsValueCorrectChanged(bool isCorrect) {
  if (!_didSetup) return;
  // A flip either way may move the signal, unless all of them report at once. While a finger is
  // down PassSignalOn leaves this flag set, and CustomUpdate tries again.
  _isSignalDue = !_useAllSignalsActive;
  PassSignalOn();
  if (!isCorrect || FindWrongChannel() >= 0) return;
  _logicController->SetCurrentProgress(1);
  for (const auto& channel : _sliderControllerList) channel->SetChangeable(false);
}

int RoadieVolumeMixingSliderMainController::FindWrongChannel() const {
  // Hidden channels are passed over, so those that the level leaves out cannot hold up the end.
  const auto wrong = std::ranges::find_if(
      _sliderControllerList, [](const auto& channel) { return channel->IsVisible() && !channel->IsValueCorrect(); });
  return wrong == _sliderControllerList.end() ? -1 : static_cast<int>(wrong - _sliderControllerList.begin());
}

// A fader that is only pushed past its place keeps its musician's attention.
void RoadieVolumeMixingSliderMainController::PassSignalOn() {
  if (!_isSignalDue || Input::GetPlayingFinger()) return;
  _isSignalDue = false;
  const int wrong = FindWrongChannel();
  // The signal moves only when its own channel is right and another is not. With signal 0
  // reporting, fader 0 let go beyond its target keeps it; let go on target with 1 and 2 wrong, it
  // goes to 1. The flag is already cleared, so another try needs another flip.
  if (wrong < 0 || !_sliderControllerList[_currentSliderIndex]->IsValueCorrect()) return;
  for (int i = 0; i < std::ssize(_sliderControllerList); ++i) _signalControllerList[i]->SetActive(i == wrong);
  _currentSliderIndex = wrong;
}
