#include "ZidFramework/Meta/PitchedAudio.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/AudioManager.h"
#include "ZidFramework/Meta/MetaHelpers.h"

using engine::Random;

void AudioSingleEffectPitchBridge::OnReset() {
  if (!MyTransform) MyTransform = &GetTransform();
}

void AudioSingleEffectPitchBridge::Play(const std::string& id) {
  if (const auto known = IDToAudioEffectBridgeDictionary->Find(id)) return known->Play();
  bool isFound = false;
  for (const engine::Ref<AudioSingleEffectPitchBridge>& bridge :
       engine::FindAllInScenes<AudioSingleEffectPitchBridge>()) {
    if (bridge->MyID != id) continue;
    isFound = true;
    IDToAudioEffectBridgeDictionary->Register(*bridge, *bridge);
    bridge->Play();
  }
  if (!isFound) engine::LogError("No AudioSingleEffectPitchBridge with ID \"", id, "\"");
}

void AudioSingleEffectPitchBridge::Play() {
  const double now = engine::Time::Real();
  if (!CanPlay || now - _lastPlayTime <= MinTimeBetweenClip) return;
  _lastPlayTime = now;
  const float pitch = VectorUtilityZid::Random(PitchRange);
  const engine::Ref<engine::AudioClip> clip = PickClip();
  PlayClip(pitch, clip, UseVolumeScaleRange ? VectorUtilityZid::Random(VolumeScaleRange) : 1);
}

void AudioSingleEffectPitchBridge::Play(float pitch, float volumeScale) {
  if (CanPlay) PlayClip(pitch, PickClip(), volumeScale);
}

engine::Ref<engine::AudioClip> AudioSingleEffectPitchBridge::PickClip() const {
  if (!UseClipList) return Clip;
  return ClipList.empty() ? nullptr : ListUtilityZid::GetAtRandomIndex(ClipList);
}

void AudioSingleEffectPitchBridge::PlayClip(float pitch, const engine::Ref<engine::AudioClip>& clip,
                                            float volumeScale) {
  if (!clip || !AudioManager::Instance) return;
  engine::Ref<AudioSourcePooledMono> source;
  if (FreeAudioSources.empty()) {
    source = engine::Copy(AudioSourceTemplate, MyTransform);
  } else {
    source = FreeAudioSources.front();
    FreeAudioSources.erase(FreeAudioSources.begin());
  }
  source->Play(this, pitch, clip, volumeScale);
}

DESCRIBE(AudioSingleEffectPitchBridge,
         FIELDS(MyID, CanPlay, Clip, UseClipList, ClipList, UseVolumeScaleRange, VolumeScaleRange, PitchRange,
                MinTimeBetweenClip, MyTransform, AudioSourceTemplate),
         OVERLOAD(Play, ))

void AudioSourcePooledMono::OnReset() { FillOwn(*this, Source); }

void AudioSourcePooledMono::Play(const engine::Ref<AudioSingleEffectPitchBridge>& bridge, float pitch,
                                 const engine::Ref<engine::AudioClip>& clip, float volumeScale) {
  _bridge = bridge;
  Source->Pitch = pitch;
  Source->Clip = clip;
  Source->Volume = AudioManager::Instance->GetCurrentVolume() * volumeScale;
  Source->Play();
  constexpr float kLowestPitch = 0.05f;  // nobody hears one that stands still
  CallAfter(clip->GetLength() / std::max(pitch, kLowestPitch), "Done");
}

void AudioSourcePooledMono::Done() {
  if (_bridge) _bridge->PlayDone(this);
}

DESCRIBE(AudioSourcePooledMono, FIELDS(Source), OPERATIONS(Done))

// ----------------------------------------------------------------------------------------- what plays them by their ID

void PlayAudioPitched::OnEnabled() {
  if (PlayOnEnable) Play();
}

void PlayAudioPitched::Play(const std::string& id) {
  if (UsePlayCount) {
    if (++_playCount < EachPlayCount) return;
    _playCount = 0;
  } else if (UsePlayPercentage && Random::Value() > PlayPercentage) {
    return;
  }
  AudioSingleEffectPitchBridge::Play(id);
}

DESCRIBE(PlayAudioPitched,
         FIELDS(PlayOnEnable, PitchBridgeID, UsePlayCount, EachPlayCount, UsePlayPercentage, PlayPercentage),
         OVERLOADS(Play, const std::string&))

void PlayAudioPitchedIndexed::Play(int i) {
  if (HasEntry(PitchBridgeIDList, i, *this)) AudioSingleEffectPitchBridge::Play(PitchBridgeIDList[i]);
}

void PlayAudioPitchedIndexed::PlayAll() {
  for (std::size_t i = 0; i < PitchBridgeIDList.size(); ++i) Play(static_cast<int>(i));
}

void PlayAudioPitchedIndexed::PlayRandom() {
  if (!PitchBridgeIDList.empty()) Play(Random::Range(0, static_cast<int>(PitchBridgeIDList.size())));
}

void PlayAudioPitchedIndexed::PlayOrdered() {
  if (PitchBridgeIDList.empty()) return;
  _currentIndex = (_currentIndex + 1) % static_cast<int>(PitchBridgeIDList.size());
  Play(_currentIndex);
}

DESCRIBE(PlayAudioPitchedIndexed, FIELDS(PitchBridgeIDList), OPERATIONS(Play, PlayAll, PlayRandom, PlayOrdered))

void PlayAudioPitchedLoopInvoker::OnEnabled() {
  if (StartOnEnable) StartRoutine(PlayCRT());
}

engine::Routine PlayAudioPitchedLoopInvoker::PlayCRT() {
  while (true) {
    co_await engine::Seconds(VectorUtilityZid::Random(TimeDelayRange));
    AudioSingleEffectPitchBridge::Play(PitchBridgeID);
  }
}

DESCRIBE(PlayAudioPitchedLoopInvoker, FIELDS(StartOnEnable, PitchBridgeID, TimeDelayRange))

void AudioOnCollision::OnCollisionBegin(const engine::Collision& collision) {
  if (CollisionLayerMask.Has(collision.Collider->GetObject().Layer)) AudioSingleEffectPitchBridge::Play(PitchBridgeID);
}

DESCRIBE(AudioOnCollision, FIELDS(CollisionLayerMask, PitchBridgeID))
