#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Engine/Math/Curve.h"
#include "Games/Roduzo/RoadieActivities.h"
#include "ZidFramework/Core/InputManagers.h"

// One string of the guitar.
class RoadieTuningGuitarStringController : public engine::Component {
 public:
  engine::SceneEvent OnTunedCorrectlyScene, OnSelected, OnDeselected;
  SceneEventInt OnSelectedTunedChanged;  // 1 if it is out of tune, plus 2 if it isn't selected
  SafeEvent<bool> OnIsTunedCorrectlyChanged, OnSelectedChanged;
  SafeEvent<engine::Ref<RoadieTuningGuitarStringController>> OnTunedCorrectly, OnCurrentTuningChanged;

  const engine::Vector2& GetTuningLimits() const { return _tuningLimits; }
  float GetGoalTuning() const { return _goalTuning; }
  float GetCurrentTuning() const { return _currentTuning; }
  const std::string& GetDisplayText() const { return _displayText; }
  float GetRotationXFactor() const { return _rotationXFactor; }
  float GetRotationZFactor() const { return _rotationZFactor; }
  bool IsTunedCorrectly() const { return _isTunedCorrectly; }
  bool GetIsTunedCorrectly() const { return std::abs(_currentTuning - _goalTuning) <= _thresholdCloseEnoughTuning; }
  bool IsSelected() const { return _isSelected; }

  void Setup(float goalTuning);
  void UpdateTuning(float offset);
  void SetSelected(bool value);
  void InvokeOnSelectedTunedChanged();

 private:
  void SetTunedCorrectly(bool value);

  float _thresholdCloseEnoughTuning = 0.1f;
  engine::Vector2 _randomInitialTuningOffsetRange{0.25f, 1};
  engine::Vector2 _tuningLimits{0, 2};
  float _goalTuning = 1;
  std::string _displayText = "E";
  engine::Ref<engine::Transform> _rotationTransform;  // the peg
  engine::Vector3 _localRotationVector{90, 0, 0};     // degrees for each unit of tuning
  float _rotationXFactor = 0, _rotationZFactor = 0;   // how far the head turns to this string
  float _currentTuning = 0;
  bool _isTunedCorrectly = false;
  bool _isSelected = false;
  COMPONENT(RoadieTuningGuitarStringController, engine::Component)
};

// The guitar's head: selects string after string. It is set up unseen, so its own object must stay active.
class RoadieTuningGuitarMainStringController : public engine::Component {
 public:
  using String = RoadieTuningGuitarStringController;

  engine::SceneEvent OnSetup, OnAllStringsTuned;
  SafeEvent<engine::Ref<String>> OnCurrentStringChanged;
  SafeEvent<float> OnProgressChanged;  // the share of tuned strings

  const engine::Ref<String>& GetCurrentString() const { return _currentString; }
  void Setup();
  void SelectStringAtIndex(int index) { SelectString(_stringList.at(index)); }
  void SelectString(engine::Ref<String> stringToSelect);
  void UpdateTuning(float offset);
  void CheckChangeToNextWire();
  void ResetRotation() { TurnTo(0, 0, _resetRotationDuration); }

 private:
  void TurnTo(float degreesX, float degreesZ, float seconds);

  std::vector<engine::Ref<String>> _stringList;
  engine::Ref<engine::Transform> _transformRotationX, _transformRotationZ;
  float _rotationX = 30, _rotationZ = 30;                       // degrees, times the string's factors
  float _rotationDuration = 0.25f, _resetRotationDuration = 1;  // seconds
  engine::Curve _rotationCurve = engine::Curve::EaseInOut();
  engine::Ref<String> _currentString;
  engine::RoutineHandle _turn;
  COMPONENT(RoadieTuningGuitarMainStringController, engine::Component)
};

// Plucks the selected string for as long as the finger is down, as high or low as it is tuned.
class RoadieTuningGuitarAudioController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::SceneEvent OnPlayPitch;

  void Press();
  void Release();
  void PlayCurrentNotePitch(float volumeScale);

  void OnFirstFrame() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override {}

 private:
  bool TakesInput() const { return IsUpdatingInGameplay() && _logicController->GetCurrentProgress() < 1; }
  void Silence();
  engine::Routine PlaybackCRT();

  engine::Ref<RoadieLogicController> _logicController;
  engine::Ref<RoadieTuningGuitarMainStringController> _guitarMainStringController;
  std::vector<engine::Ref<RoadieTuningGuitarStringController>> _stringList;
  float _pitchScale = 0.25f;                // for each unit out of tune
  float _delayBetweenNotePlayback = 0.25f;  // seconds
  float _deltaVolumeScalePerPlayback = -0.1f;
  float _startVolumeScale = 1, _endVolumeScale = 0.5f;
  std::vector<engine::Ref<engine::AudioClip>> _clipList;  // for each string
  engine::Ref<engine::AudioSource> _audioSource;
  bool _wasPressed = false;
  engine::RoutineHandle _playback;
  COMPONENT(RoadieTuningGuitarAudioController, GameplayBehaviourBaseUpdateable)
};

// Sideways drags tune, and lifting the finger from a tuned string goes on to the next.
class RoadieTuningLogicController : public RoadieLogicController {
 public:
  const engine::Ref<GameplayBehaviourInputManagerDraggable>& GetInputDraggable() const { return _inputDraggable; }
  const engine::Ref<RoadieTuningGuitarMainStringController>& GetGuitarMainStringController() const {
    return _guitarMainStringController;
  }

  void OnFirstFrame() override;
  void Stop() override;

 private:
  void SetupUnseen() override { _guitarMainStringController->Setup(); }
  void OnPressed(const engine::Vector3& pos) { _audioController->Press(); }
  void OnReleased();
  void OnDragChangedDeltaFromLastMoveListener(const engine::Vector3& delta);
  void OnAllStringsTunedListener();

  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputDraggable;
  engine::Ref<RoadieTuningGuitarAudioController> _audioController;
  engine::Ref<RoadieTuningGuitarMainStringController> _guitarMainStringController;
  float _dragFactorScale = 0.1f;  // tuning for the screen's width
  engine::Ref<engine::Transform> _cameraTransformReferenceEnd;
  float _endAnimationDuration = 1;  // seconds
  engine::Curve _endAnimationCurve = engine::Curve::EaseInOut();
  engine::RoutineHandle _endAnimation;
  COMPONENT(RoadieTuningLogicController, RoadieLogicController)
};
