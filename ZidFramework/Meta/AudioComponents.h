#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "ZidFramework/Meta/AudioManager.h"

namespace engine {
class Button;
}

// Sounds that designers put on things, at the volume that the player has set.

class PlayAudioEffect : public engine::Component {
 public:
  engine::Ref<engine::AudioClip> Clip;
  float VolumeScale = -1;  // times the player's volume; 0 or less is the same as 1

  void Play();
  COMPONENT(PlayAudioEffect, engine::Component)
};

class PlayAudioOnButtonClick : public engine::Component {
 public:
  engine::Ref<engine::Button> Button;
  AudioSFXData Data;

  void OnClick() { Data.Play(); }

  void OnCreated() override;
  void OnReset() override;
  COMPONENT(PlayAudioOnButtonClick, engine::Component)
};

// As soon as the finger is on it.
class PlayAudioOnButtonDown : public engine::Component {
 public:
  engine::Ref<engine::Button> Button;
  AudioSFXData Data;

  void OnClick() { Data.Play(); }

  void OnPointerDown(const engine::PointerEvent&) override { OnClick(); }
  void OnReset() override;
  COMPONENT(PlayAudioOnButtonDown, engine::Component)
};

// Notes of one clip, counted in semitones from where it is recorded.
class PlayAudioCustomPitchEffect : public engine::Component {
 public:
  engine::Ref<engine::AudioClip> AudioClip;
  engine::Ref<engine::AudioSource> AudioSource;
  std::vector<int> ScaleOffsetList{0, 2, 4, 5, 7, 9, 11, 12, 14, 16, 17};  // the major scale

  void PlayScaleOffset(int i);
  void PlaySemitoneOffset(int n);
  COMPONENT(PlayAudioCustomPitchEffect, engine::Component)
};

struct AudioClipVolumeData {
  engine::Ref<engine::AudioClip> Clip;
  float VolumeScale = 1;  // times the player's volume
  RECORD(AudioClipVolumeData)
};

class PlayAudioClipVolumeIndexed : public engine::Component {
 public:
  engine::Ref<engine::AudioSource> Source;
  int Index = 0;
  std::vector<AudioClipVolumeData> DataList;

  void Execute() { Execute(Index); }
  void Execute(int i);
  COMPONENT(PlayAudioClipVolumeIndexed, engine::Component)
};

// ---------------------------------------------------------------------------------- sources with a volume of their own

// Keeps a source that goes on playing at the player's volume.
class AudioLoopedStandaloneVolume : public engine::Component {
 public:
  float VolumeScale = 1;  // times the player's volume
  engine::Ref<engine::AudioSource> AudioSource;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnReset() override;

 protected:
  void Apply(float volume) { AudioSource->Volume = VolumeScale * volume; }
  COMPONENT(AudioLoopedStandaloneVolume, engine::Component)
};

// The same for one that gets louder and quieter.
class AudioSourceScaleVolumeBySettings : public AudioLoopedStandaloneVolume {
 public:
  float GetLocalVolumeScale() const { return VolumeScale; }
  void SetLocalVolumeScale(float scale);
  engine::Routine FadeCRT(float start, float end, float seconds, engine::Curve curve);
  COMPONENT(AudioSourceScaleVolumeBySettings, AudioLoopedStandaloneVolume)
};

class AudioSourceScaleVolumeEffect : public engine::Component {
 public:
  void Execute();

  void OnEnabled() override;

 private:
  bool _executeOnEnable = false;
  engine::Ref<AudioSourceScaleVolumeBySettings> _audioSourceScale;
  float _startVolumeScale = 0;
  bool _useCurrentAsStart = true;
  float _endVolumeScale = 0;
  bool _useCurrentAsEnd = false;
  float _volumeScaleDuration = 1;  // seconds of game time
  engine::Curve _scaleVolumeCurve = engine::Curve::EaseInOut();
  COMPONENT(AudioSourceScaleVolumeEffect, engine::Component)
};

// Up and down at any time, from where it is.
class AudioSourceScaleVolumeStoppableController : public engine::Component {
 public:
  void Execute();
  void ScaleUp() { ScaleTo(1); }
  void ScaleDown() { ScaleTo(0); }

 private:
  void ScaleTo(float end);

  engine::Ref<AudioSourceScaleVolumeBySettings> _audioSourceScale;
  float _volumeScaleDuration = 1;  // seconds of game time
  engine::Curve _scaleVolumeCurve = engine::Curve::EaseInOut();
  float _start = 0;
  float _end = 0;
  COMPONENT(AudioSourceScaleVolumeStoppableController, engine::Component)
};
