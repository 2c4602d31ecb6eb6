/*
 * Plays clips and sets the volume of audio sources for components in a scene. Single sounds go
 * through AudioManager or through a source of the component's own. Lasting sources listen to the
 * manager's volume event and multiply what it gives by their own scale. The two fading components
 * at the end only start and stop FadeCRT, which moves that scale and so reaches the source by the
 * same path as a change of the player's volume.
 */
#include "ZidFramework/Meta/AudioComponents.h"

#include <cmath>

#include "Engine/Interface/Widgets.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/MetaHelpers.h"

using namespace engine;

DESCRIBE(PlayAudioEffect, FIELDS(Clip, VolumeScale), OPERATIONS(Play))

void PlayAudioEffect::Play() {
  if (!AudioManager::Instance) return LogWarning("No audio manager in scene!");
  AudioManager::Instance->PlaySoundEffect(Clip, VolumeScale);
}

DESCRIBE(PlayAudioOnButtonClick, FIELDS(Button, Data), OPERATIONS(OnClick))

void PlayAudioOnButtonClick::OnReset() { FillOwn(*this, Button); }
void PlayAudioOnButtonClick::OnCreated() { Button->OnClick.AddListener({this, &Self::OnClick}); }

DESCRIBE(PlayAudioOnButtonDown, FIELDS(Button, Data), OPERATIONS(OnClick))

void PlayAudioOnButtonDown::OnReset() { FillOwn(*this, Button); }

DESCRIBE(PlayAudioCustomPitchEffect, FIELDS(AudioClip, AudioSource, ScaleOffsetList),
         OPERATIONS(PlayScaleOffset, PlaySemitoneOffset))

void PlayAudioCustomPitchEffect::PlayScaleOffset(int i) {
  // Here i is a place in the list, not a number of semitones: with the default list, 2 gives 4
  // semitones.
  if (HasEntry(ScaleOffsetList, i, *this)) PlaySemitoneOffset(ScaleOffsetList[i]);
}

void PlayAudioCustomPitchEffect::PlaySemitoneOffset(int n) {
  // Twelve semitones double the pitch: 12 gives 2, -12 gives 0.5, and 7 gives about 1.5.
  AudioSource->Pitch = std::exp2(static_cast<float>(n) / 12);
  AudioSource->PlayOnce(AudioClip);
}

DESCRIBE(PlayAudioClipVolumeIndexed, FIELDS(Source, Index, DataList), OVERLOADS(Execute, int))

void PlayAudioClipVolumeIndexed::Execute(int i) {
  if (!HasEntry(DataList, i, *this)) return;
  const AudioClipVolumeData& data = DataList[i];
  // Worked out anew for each play, as nothing here listens for later changes of the player's
  // volume.
  Source->Volume = AudioManager::Instance->GetCurrentVolume() * data.VolumeScale;
  Source->PlayOnce(data.Clip);
}

DESCRIBE(AudioClipVolumeData, FIELDS(Clip, VolumeScale))

// ---------------------------------------------------------------------------------- sources with a volume of their own

DESCRIBE(AudioLoopedStandaloneVolume, FIELDS(VolumeScale, AudioSource))

void AudioLoopedStandaloneVolume::OnReset() { FillOwn(*this, AudioSource); }

void AudioLoopedStandaloneVolume::OnEnabled() {
  // The event tells only of changes, so the present volume has to be applied by hand as well.
  AudioManager::Instance->OnCurrentVolumeChanged.AddListener({this, &Self::Apply});
  Apply(AudioManager::Instance->GetCurrentVolume());
}

void AudioLoopedStandaloneVolume::OnDisabled() {
  // The manager may be gone before this component is; then there is nothing left to unsubscribe
  // from.
  if (auto manager = AudioManager::Instance.GetStored())
    manager->OnCurrentVolumeChanged.RemoveListener({this, &Self::Apply});
}

DESCRIBE(AudioSourceScaleVolumeBySettings, OPERATIONS(SetLocalVolumeScale))

void AudioSourceScaleVolumeBySettings::SetLocalVolumeScale(float scale) {
  // Kept as well as applied, so that the next change of the player's volume still counts it: a
  // scale of 0.5 gives 0.4 at volume 0.8, and 0.2 once the player goes down to 0.4.
  VolumeScale = scale;
  Apply(AudioManager::Instance->GetCurrentVolume());
}

Routine AudioSourceScaleVolumeBySettings::FadeCRT(float start, float end, float seconds, Curve curve) {
  // Each step reads the player's volume again, so a change in the middle of a fade is heard at
  // once. The lambda may hold references because the parameters live in the routine, which waits
  // here until the glide is over.
  co_await Glide(seconds, [&](float t) { SetLocalVolumeScale(Lerp(start, end, curve.Evaluate(t))); });
}

DESCRIBE(AudioSourceScaleVolumeEffect,
         FIELDS(_executeOnEnable, _audioSourceScale, _startVolumeScale, _useCurrentAsStart, _endVolumeScale,
                _useCurrentAsEnd, _volumeScaleDuration, _scaleVolumeCurve),
         OPERATIONS(Execute))

void AudioSourceScaleVolumeEffect::OnEnabled() {
  if (_executeOnEnable) Execute();
}

void AudioSourceScaleVolumeEffect::Execute() {
  // A fade still under way would go on writing the same scale against the new one. Stopping it
  // before the scale is read also lets the new fade begin where the old one got to.
  StopRoutines("FadeCRT");
  const float current = _audioSourceScale->GetLocalVolumeScale();
  StartRoutine(_audioSourceScale->FadeCRT(_useCurrentAsStart ? current : _startVolumeScale,
                                          _useCurrentAsEnd ? current : _endVolumeScale, _volumeScaleDuration,
                                          _scaleVolumeCurve));
}

DESCRIBE(AudioSourceScaleVolumeStoppableController,
         FIELDS(_audioSourceScale, _volumeScaleDuration, _scaleVolumeCurve, _start, _end),
         OPERATIONS(Execute, ScaleUp, ScaleDown))

void AudioSourceScaleVolumeStoppableController::Execute() {
  // Called by itself, this runs from the _start and _end that the last ScaleTo left behind.
  StopRoutines("FadeCRT");
  StartRoutine(_audioSourceScale->FadeCRT(_start, _end, _volumeScaleDuration, _scaleVolumeCurve));
}

void AudioSourceScaleVolumeStoppableController::ScaleTo(float end) {
  // Turned round halfway, the sound doesn't jump: if ScaleUp has reached 0.6, ScaleDown goes from
  // 0.6 to 0, and takes the full duration for it.
  _start = _audioSourceScale->GetLocalVolumeScale();
  _end = end;
  Execute();
}
