/*
 * Runs a guitar-tuning activity in which sideways drags bring each string within a threshold of
 * its goal. Drag events enter at RoadieTuningLogicController, which passes movement to the head,
 * and the head to its current string; presses and releases also go to the audio controller, which
 * plucks that string. A release over a tuned string makes the head report the share of tuned
 * strings, then select another or announce that all are tuned. That announcement silences the
 * audio and starts the closing camera move.
 */
#include "Games/Roduzo/RoadieTuning.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/AudioManager.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------------ a string

DESCRIBE(RoadieTuningGuitarStringController,
         FIELDS(_thresholdCloseEnoughTuning, _randomInitialTuningOffsetRange, _tuningLimits, _goalTuning, _displayText,
                _rotationTransform, _localRotationVector, _rotationXFactor, _rotationZFactor, OnTunedCorrectlyScene,
                OnSelected, OnDeselected, OnSelectedTunedChanged),
         OPERATIONS(UpdateTuning, SetSelected, InvokeOnSelectedTunedChanged))

void RoadieTuningGuitarStringController::Setup(float goalTuning) {
  _goalTuning = goalTuning;
  const float sign = Random::Value() < 0.5f ? -1.f : 1.f;
  // The string starts off its goal to either side: with a goal of 1, a distance of 0.4 gives 0.6
  // or 1.4. Nothing is clamped here, so goal and range together should stay within _tuningLimits.
  _currentTuning = goalTuning + sign * VectorUtilityZid::Random(_randomInitialTuningOffsetRange);
  SetTunedCorrectly(GetIsTunedCorrectly());
  // UpdateTuning turns the peg by steps, so each setup needs a known rotation to start from.
  _rotationTransform->SetLocalRotation(Quaternion::Identity);
}

// The peg turns by what the tuning really changed after the clamp, not by offset, so both stop at
// the limits together. With limits 0 to 2 and a tuning of 1.9, an offset of 0.3 gives 2, and the
// peg turns 9 degrees at 90 for each unit.
void RoadieTuningGuitarStringController::UpdateTuning(float offset) {
  const float before = _currentTuning;
  _currentTuning = Clamp(before + offset, _tuningLimits.x, _tuningLimits.y);
  // These listeners run before the flag is brought up to date: IsTunedCorrectly() still gives them
  // the old answer, while GetIsTunedCorrectly() compares the new tuning.
  OnCurrentTuningChanged.Invoke(this);
  SetTunedCorrectly(GetIsTunedCorrectly());
  _rotationTransform->Rotate(_localRotationVector * (_currentTuning - before));
}

void RoadieTuningGuitarStringController::SetTunedCorrectly(bool value) {
  // Stores the new value and compares the old, so moving about within the threshold raises
  // nothing; events come only on crossing it.
  if (std::exchange(_isTunedCorrectly, value) == value) return;
  OnIsTunedCorrectlyChanged.Invoke(value);
  InvokeOnSelectedTunedChanged();
  if (!value) return;
  OnTunedCorrectly.Invoke(this);
  OnTunedCorrectlyScene.Invoke();
}

void RoadieTuningGuitarStringController::SetSelected(bool value) {
  _isSelected = value;
  (value ? OnSelected : OnDeselected).Invoke();
  OnSelectedChanged.Invoke(value);
  InvokeOnSelectedTunedChanged();
}

void RoadieTuningGuitarStringController::InvokeOnSelectedTunedChanged() {
  OnSelectedTunedChanged.Invoke((_isTunedCorrectly ? 0 : 1) + (_isSelected ? 0 : 2));
}

// ------------------------------------------------------------------------------------------------------------ the head

DESCRIBE(RoadieTuningGuitarMainStringController,
         FIELDS(_stringList, _transformRotationX, _transformRotationZ, _rotationX, _rotationZ, _rotationDuration,
                _resetRotationDuration, _rotationCurve, OnSetup, OnAllStringsTuned),
         OPERATIONS(SelectStringAtIndex, SelectString, UpdateTuning, CheckChangeToNextWire, ResetRotation))

void RoadieTuningGuitarMainStringController::Setup() {
  OnSetup.Invoke();
  _transformRotationX->SetLocalRotation(Quaternion::Identity);
  _transformRotationZ->SetLocalRotation(Quaternion::Identity);
  const std::vector<float>& goals = ThisLevel::GetData<LevelDataSerializable_Roadie>().TuningTargetValueList;
  if (goals.size() < _stringList.size()) LogError("The level has no tuning for some strings; they get 1");
  // All strings get their goals before one is selected, because the selection makes listeners read
  // goal and tuning at once.
  for (std::size_t i = 0; i < _stringList.size(); ++i) _stringList[i]->Setup(i < goals.size() ? goals[i] : 1);
  if (_stringList.empty()) return LogError("The guitar has no strings");
  // Even if it is current from the level before, it is selected anew: the tuner would show that level's values.
  if (_currentString == _stringList.front()) _currentString = nullptr;
  SelectStringAtIndex(0);
}

// The string passed in must not be null. OnCurrentStringChanged comes after the old string is
// deselected and the new one selected, so its listeners find both flags settled.
void RoadieTuningGuitarMainStringController::SelectString(Ref<String> stringToSelect) {
  if (stringToSelect == _currentString) return;
  if (_currentString) _currentString->SetSelected(false);
  _currentString = stringToSelect;
  _currentString->SetSelected(true);
  OnCurrentStringChanged.Invoke(_currentString);
  TurnTo(_rotationX * _currentString->GetRotationXFactor(), _rotationZ * _currentString->GetRotationZFactor(),
         _rotationDuration);
}

void RoadieTuningGuitarMainStringController::UpdateTuning(float offset) {
  if (_currentString) _currentString->UpdateTuning(offset);
}

void RoadieTuningGuitarMainStringController::CheckChangeToNextWire() {
  if (!_currentString || !_currentString->IsTunedCorrectly()) return;
  const auto isTuned = [](const Ref<String>& string) { return string->IsTunedCorrectly(); };
  // The casts avoid a whole-number division, in which 2 tuned strings of 6 would give 0 instead of
  // 0.33.
  OnProgressChanged.Invoke(static_cast<float>(std::ranges::count_if(_stringList, isTuned)) /
                           static_cast<float>(_stringList.size()));
  const auto untuned = std::ranges::find_if_not(_stringList, isTuned);
  if (untuned == _stringList.end()) {
    _currentString->SetSelected(false);
    OnAllStringsTuned.Invoke();
    return ResetRotation();
  }
  const auto current = std::ranges::find(_stringList, _currentString);
  // The next string in the list is taken whether or not it is tuned; from the last one, the choice
  // falls on the first untuned. Of 6 strings, index 2 leads to 3, and index 5 to the lowest index
  // still out of tune.
  SelectString(_stringList.end() - current > 1 ? current[1] : *untuned);
}

void RoadieTuningGuitarMainStringController::TurnTo(float degreesX, float degreesZ, float seconds) {
  // Starts from the present rotations, so a turn begun in the middle of another goes on without a
  // jump.
  const Quaternion fromX = _transformRotationX->GetLocalRotation(), fromZ = _transformRotationZ->GetLocalRotation();
  ThisLevel::Rerun(_turn, this, Glide(seconds, _rotationCurve, 0.f, 1.f, [=, this](float t) {
                     _transformRotationX->SetLocalRotation(Slerp(fromX, Quaternion::Euler(degreesX, 0, 0), t));
                     _transformRotationZ->SetLocalRotation(Slerp(fromZ, Quaternion::Euler(0, 0, degreesZ), t));
                   }));
}

// ----------------------------------------------------------------------------------------------------------- the notes

DESCRIBE(RoadieTuningGuitarAudioController,
         FIELDS(_logicController, _guitarMainStringController, _stringList, _pitchScale, _delayBetweenNotePlayback,
                _deltaVolumeScalePerPlayback, _startVolumeScale, _endVolumeScale, _clipList, _audioSource, OnPlayPitch),
         OPERATIONS(Press, Release, PlayCurrentNotePitch))

void RoadieTuningGuitarAudioController::OnFirstFrame() {
  Super::OnFirstFrame();
  _guitarMainStringController->OnAllStringsTuned.AddListener({this, &Self::Silence});
}

void RoadieTuningGuitarAudioController::Setup() {
  Super::Setup();
  _wasPressed = false;
  if (_clipList.size() < _stringList.size()) LogError("Some of the guitar's strings have no clip, and stay silent");
}

void RoadieTuningGuitarAudioController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  StopRoutine(_playback);
}

void RoadieTuningGuitarAudioController::Silence() {
  _audioSource->Stop();
  StopRoutine(_playback);
}

void RoadieTuningGuitarAudioController::Press() {
  if (!TakesInput()) return;
  _wasPressed = true;
  PlayCurrentNotePitch(1);
  ThisLevel::Rerun(_playback, this, PlaybackCRT());
}

void RoadieTuningGuitarAudioController::Release() {
  // Reading the press also clears it, so a release counts once, and only after a press that was
  // taken.
  if (!TakesInput() || !std::exchange(_wasPressed, false)) return;
  PlayCurrentNotePitch(1);
  StopRoutine(_playback);
}

// Strings and clips are matched by position, so both lists must keep the same order. A current
// string that is unlisted or has no clip plays nothing.
void RoadieTuningGuitarAudioController::PlayCurrentNotePitch(float volumeScale) {
  const auto string = std::ranges::find(_stringList, _guitarMainStringController->GetCurrentString());
  if (string == _stringList.end() || string - _stringList.begin() >= std::ssize(_clipList)) return;
  _audioSource->Stop();
  _audioSource->Volume = AudioManager::Instance->GetCurrentVolume() * volumeScale;
  // In tune gives a pitch of 1; with a scale of 0.25, 0.4 too high gives 1.1 and 0.4 too low gives
  // 0.9.
  _audioSource->Pitch = ((*string)->GetCurrentTuning() - (*string)->GetGoalTuning()) * _pitchScale + 1;
  _audioSource->Clip = _clipList[string - _stringList.begin()];
  _audioSource->Play();
  OnPlayPitch.Invoke();
}

Routine RoadieTuningGuitarAudioController::PlaybackCRT() {
  // Press has already plucked once, so the loop waits first. By default the repeats go 1, 0.9, 0.8
  // and so on down to 0.5 and stay there until the routine is stopped.
  for (float volume = _startVolumeScale;; volume = std::max(_endVolumeScale, volume + _deltaVolumeScalePerPlayback)) {
    co_await Seconds(_delayBetweenNotePlayback);
    PlayCurrentNotePitch(volume);
  }
}

// ----------------------------------------------------------------------------------------------------------- the logic

DESCRIBE(RoadieTuningLogicController,
         FIELDS(_inputDraggable, _audioController, _guitarMainStringController, _dragFactorScale,
                _cameraTransformReferenceEnd, _endAnimationDuration, _endAnimationCurve))

void RoadieTuningLogicController::OnFirstFrame() {
  using Logic = RoadieTuningLogicController;
  Super::OnFirstFrame();
  if (!IsUpdatingInGameplay()) _envRoot->SetActive(false);
  _inputDraggable->OnDragChangedDeltaFromLastMove.AddListener({this, &Logic::OnDragChangedDeltaFromLastMoveListener});
  _inputDraggable->OnDragPressed.AddListener({this, &Logic::OnPressed});
  _inputDraggable->OnDragOver.AddListener({this, &Logic::OnReleased});
  _guitarMainStringController->OnProgressChanged.AddListener(
      {this, [this](float share) { SetCurrentProgress(share); }});
  _guitarMainStringController->OnAllStringsTuned.AddListener({this, &Logic::OnAllStringsTunedListener});
}

void RoadieTuningLogicController::Stop() {
  Super::Stop();
  StopRoutine(_endAnimation);
}

void RoadieTuningLogicController::OnReleased() {
  if (!TakesInput()) return;
  // The pluck comes first, since the check may select another string, which would then sound in
  // place of the one just tuned.
  _audioController->Release();
  _guitarMainStringController->CheckChangeToNextWire();
}

void RoadieTuningLogicController::OnDragChangedDeltaFromLastMoveListener(const Vector3& delta) {
  // Dividing by the width makes drags count alike at any resolution: half the screen changes the
  // tuning by 0.05 with the default scale.
  if (TakesInput())
    _guitarMainStringController->UpdateTuning(_dragFactorScale * delta.x / static_cast<float>(Screen::Width));
}

void RoadieTuningLogicController::OnAllStringsTunedListener() {
  // Both ends are read anew at each step, so the move follows them if they shift. It starts from
  // _cameraTransformReference, not from where the camera happens to be.
  const auto moveCamera = [this](float t) {
    const Transform &from = *_cameraTransformReference, &to = *_cameraTransformReferenceEnd;
    CameraManager::Instance->CameraTransform->SetPositionAndRotation(Lerp(from.GetPosition(), to.GetPosition(), t),
                                                                     Slerp(from.GetRotation(), to.GetRotation(), t));
  };
  ThisLevel::Rerun(_endAnimation, this, Glide(_endAnimationDuration, _endAnimationCurve, 0.f, 1.f, moveCamera));
}
