#pragma once

#include "Engine/Audio/AudioSource.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Core/StoredValues.h"

// A sound effect, as designers name it.
struct AudioSFXData {
  engine::Ref<engine::AudioClip> Clip;  // none is silent
  float OverrideVolume = -1;            // times the player's volume; -1 is the same as 1

  void Play() const;
  RECORD(AudioSFXData)
};

// Knows how loud the player wants it, and plays the effects.
class AudioManager : public engine::Component {
 public:
  inline static Singleton<AudioManager> Instance;
  static constexpr const char* PPKey_Volume = "PPKey_Volume";
  static constexpr const char* PPKey_IsUnmuted = "PPKey_IsUnmuted";

  engine::Ref<engine::AudioSource> AudioSourceMusic;
  engine::Ref<engine::AudioSource> AudioSourceEffects;
  StoredValue<bool> IsUnmuted{PPKey_IsUnmuted, true};  // see SetIsUnmuted
  SafeEvent<float> OnCurrentVolumeChanged;             // with what GetCurrentVolume gives

  float GetCurrentVolume() const { return IsUnmuted ? GetCurrentVolumeScale() : 0; }  // what is heard, 0 to 1
  float GetCurrentVolumeScale() const;  // what the player has set, muted or not

  void SetIsUnmuted(bool isUnmuted);
  void ChangeVolume(float newValue);
  void SaveVolume();  // to the disk; a change alone waits for the next that is stored, as a slider comes in every frame
  void RefreshVolume();

  // The effects' own source has the player's volume, too: it counts twice.
  void PlaySoundEffect(const engine::Ref<engine::AudioClip>& clip, float volumeScale);  // 0 or less is the same as 1
  void PlayAudioSFXData(const AudioSFXData& data);

  void OnCreated() override;

  COMPONENT(AudioManager, engine::Component)
};

// The sounds of a level's events.
class AudioBridge : public engine::Component {
 public:
  AudioSFXData SFXGameStart;
  AudioSFXData SFXGameOver;
  AudioSFXData SFXGameWon;
  AudioSFXData SFXGameWonPerfect;  // with all lives
  AudioSFXData SFXDifferenceProgress;
  AudioSFXData SFXOnLifeLost;  // but not for the last one

  void OnFirstFrame() override;

 private:
  void OnGameStart(int levelIndex) { SFXGameStart.Play(); }
  void OnGameOver(int levelIndex) { SFXGameOver.Play(); }
  void OnGameWon(int levelIndex);
  void OnProgressPointPassed() { SFXDifferenceProgress.Play(); }
  void OnLifeLost(int lives);
  COMPONENT(AudioBridge, engine::Component)
};
