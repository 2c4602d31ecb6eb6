/*
 * Keeps the player's volume in the stored settings and passes it on to whatever makes sound. Each
 * change is stored first and then goes through RefreshVolume, which reads it back and hands it to
 * the shared mute, the manager's two sources and the listeners, in that order. AudioBridge ties
 * the events of a level to sound effects, which end up in the same manager.
 */
#include "ZidFramework/Meta/AudioManager.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Progress.h"

using namespace engine;

DESCRIBE(AudioSFXData, FIELDS(Clip, OverrideVolume))

void AudioSFXData::Play() const {
  if (AudioManager::Instance) AudioManager::Instance->PlayAudioSFXData(*this);
}

DESCRIBE(AudioManager, FIELDS(AudioSourceMusic, AudioSourceEffects), OPERATIONS(SetIsUnmuted, ChangeVolume))

void AudioManager::OnCreated() {
  // Set before the refresh, so that listeners called by it can already reach the manager.
  Instance = this;
  RefreshVolume();
}

// Until the player has chosen a volume, it is half.
float AudioManager::GetCurrentVolumeScale() const { return StoredSettings::GetFloat(PPKey_Volume, 0.5f); }

void AudioManager::SetIsUnmuted(bool isUnmuted) {
  IsUnmuted = isUnmuted;
  RefreshVolume();
}

void AudioManager::ChangeVolume(float newValue) {
  StoredSettings::SetFloat(PPKey_Volume, newValue);
  RefreshVolume();
}

void AudioManager::SaveVolume() { StoredSettings::Flush(); }

void AudioManager::RefreshVolume() {
  // This is 0 while muted, so muting and a volume of 0 take the same path from here on.
  const float volume = GetCurrentVolume();
  *AudioSource::AreAllMuted = volume <= 0;  // also those that nobody tells the volume
  if (AudioSourceMusic) AudioSourceMusic->Volume = volume;
  if (AudioSourceEffects) AudioSourceEffects->Volume = volume;
  OnCurrentVolumeChanged.Invoke(volume);
}

void AudioManager::PlaySoundEffect(const Ref<AudioClip>& clip, float volumeScale) {
  // At a player's volume of 0.5, a scale of 0.4 passes on 0.2, and a scale of -1 passes on 0.5.
  AudioSourceEffects->PlayOnceScaled(clip, GetCurrentVolume() * (volumeScale > 0 ? volumeScale : 1));
}

void AudioManager::PlayAudioSFXData(const AudioSFXData& data) {
  if (!data.Clip) return;
  // Unlike in PlaySoundEffect, 0 stays 0 here and is silent; only -1 and below stand for 1.
  AudioSourceEffects->PlayOnceScaled(data.Clip,
                                     GetCurrentVolume() * (data.OverrideVolume > -1 ? data.OverrideVolume : 1));
}

DESCRIBE(AudioBridge,
         FIELDS(SFXGameStart, SFXGameOver, SFXGameWon, SFXGameWonPerfect, SFXDifferenceProgress, SFXOnLifeLost))

void AudioBridge::OnFirstFrame() {
  GameplayManager& manager = *GameplayManager::Instance;
  manager.OnGameStart.AddListener({this, &Self::OnGameStart});
  manager.OnGameOver.AddListener({this, &Self::OnGameOver});
  manager.OnGameWon.AddListener({this, &Self::OnGameWon});
  // A level may do without progress or lives, and their sounds then stay unused; the gameplay
  // manager has to be there.
  if (ProgressController::Instance)
    ProgressController::Instance->OnReportProgressPointPassed.AddListener({this, &Self::OnProgressPointPassed});
  if (LivesController::Instance) LivesController::Instance->OnLifeLost.AddListener({this, &Self::OnLifeLost});
}

void AudioBridge::OnGameWon(int levelIndex) {
  // Without a lives controller, a win is never a perfect one.
  const bool isPerfect = LivesController::Instance && LivesController::Instance->HasAllLives();
  (isPerfect ? SFXGameWonPerfect : SFXGameWon).Play();
}

void AudioBridge::OnLifeLost(int lives) {
  if (lives > 0) SFXOnLifeLost.Play();
}
