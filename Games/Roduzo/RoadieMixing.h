#pragma once

#include "Games/Roduzo/RoadieActivities.h"
#include "ZidFramework/Core/SceneEvents.h"

// A channel of the desk.
class RoadieVolumeMixingSliderController : public engine::Component {
 public:
  SceneEventFloat OnValueChangedScene;  // these two for sound and sparks
  engine::SceneEvent OnCorrectScene;
  SafeEvent<float> OnCurrentValueChanged;
  SafeEvent<bool> OnIsValueCorrectChanged, OnIsChangeableChanged, OnIsVisibleChanged;

  const std::string& GetID() const { return _id; }
  float GetCurrentValue() const { return _currentValue; }
  void SetCurrentValue(float value);
  float GetTargetValue() const { return _targetValue; }
  void SetTargetValue(float value) { _targetValue = value; }  // counts from the next value on
  bool IsValueCorrect() const { return _isValueCorrect; }
  bool GetIsValueCorrect() const { return std::abs(_currentValue - _targetValue) <= _thresholdCloseEnoughOffset; }
  bool IsChangeable() const { return _isChangeable; }
  void SetChangeable(bool value) { OnIsChangeableChanged.Invoke(_isChangeable = value); }
  bool IsVisible() const { return _isVisible; }
  void SetVisible(bool value) { OnIsVisibleChanged.Invoke(_isVisible = value); }

 private:
  std::string _id;
  float _thresholdCloseEnoughOffset = 0.05f;
  float _currentValue = 0, _targetValue = 0;
  bool _isValueCorrect = false;
  bool _isChangeable = true;
  bool _isVisible = true;
  COMPONENT(RoadieVolumeMixingSliderController, engine::Component)
};

// Stands on the stage, and tells which way its channel must go.
class RoadieVolumeMixingSignalController : public engine::Component {
 public:
  enum class StateType { Higher, Lower, Ok, None };

  SafeEvent<bool> OnIsActiveChanged;
  SafeEvent<StateType> OnCurrentStateTypeChanged;  // at every refresh, changed or not

  const std::string& GetID() const { return _id; }
  bool IsVisible() const { return _rootObject->IsActiveSelf(); }
  void SetVisible(bool value) { _rootObject->SetActive(value); }
  bool IsActive() const { return _isActive; }
  void SetActive(bool value);
  StateType GetCurrentStateType() const { return _currentStateType; }
  void RefreshState();
  void SetTransform(const engine::Transform& referenceTransform);

  void OnFirstFrame() override;

 private:
  std::string _id;  // of its point of the stage
  engine::Ref<engine::SceneObject> _rootObject;
  engine::Ref<engine::Transform> _rootTransform;
  engine::Ref<RoadieVolumeMixingSliderController> _sliderController;
  bool _isActive = true;  // it reports
  StateType _currentStateType = StateType::None;
  COMPONENT(RoadieVolumeMixingSignalController, engine::Component)
};

// Takes no input: the faders do.
class RoadieVolumeMixingLogicController : public RoadieLogicController {
  COMPONENT(RoadieVolumeMixingLogicController, RoadieLogicController)
};

// The desk: locks when all the channels that the level lists are right.
class RoadieVolumeMixingSliderMainController : public GameplayBehaviourBaseUpdateable {
 public:
  void OnFirstFrame() override;
  void Setup() override;
  void CustomUpdate() override { PassSignalOn(); }

 private:
  void SetupChannel(int index, const LevelDataSerializable_Roadie& level);
  void OnIsValueCorrectChanged(bool isCorrect);
  int FindWrongChannel() const;  // -1: none
  void PassSignalOn();

  engine::Ref<RoadieVolumeMixingLogicController> _logicController;
  std::vector<engine::Ref<RoadieVolumeMixingSliderController>> _sliderControllerList;
  std::vector<engine::Ref<RoadieVolumeMixingSignalController>> _signalControllerList;  // for each channel
  engine::Vector2 _randomInitialCurrentValueRange{0, 0.25f};
  bool _useAllSignalsActive = false;  // off: one after the other
  bool _didSetup = false;
  int _currentSliderIndex = 0;  // whose signal reports
  bool _isSignalDue = false;    // another may report, once the player has let go
  COMPONENT(RoadieVolumeMixingSliderMainController, GameplayBehaviourBaseUpdateable)
};
