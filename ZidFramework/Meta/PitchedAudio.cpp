/*
 * Turns a string ID into a short sound whose pitch, clip and volume may be left to chance. The
 * triggers at the end, by call, by index, by timer and by collision, go through the static Play,
 * which finds the bridge in a shared registry and lets it decide whether and what to play. The
 * bridge hands the clip to a pooled source, which returns to the bridge's free list once the clip
 * should have run out.
 */
#include "ZidFramework/Meta/PitchedAudio.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/AudioManager.h"
#include "ZidFramework/Meta/MetaHelpers.h"

using namespace engine;

DESCRIBE(AudioSingleEffectPitchBridge,
         FIELDS(MyID, CanPlay, Clip, UseClipList, ClipList, UseVolumeScaleRange, VolumeScaleRange, PitchRange,
                MinTimeBetweenClip, MyTransform, AudioSourceTemplate),
         OVERLOAD(Play, ))

void AudioSingleEffectPitchBridge::OnReset() {
  if (!MyTransform) MyTransform = &GetTransform();
}

void AudioSingleEffectPitchBridge::Play(const std::string& id) {
  // On a miss, the scenes are searched and what is found is registered, so that later calls can be
  // answered from the registry. The loop has no break: if two bridges share the ID, both play on
  // that first call.
  if (const auto known = IDToAudioEffectBridgeDictionary->Find(id)) return known->Play();
  bool isFound = false;
  for (const Ref<AudioSingleEffectPitchBridge>& bridge : FindAllInScenes<AudioSingleEffectPitchBridge>()) {
    if (bridge->MyID != id) continue;
    isFound = true;
    IDToAudioEffectBridgeDictionary->Register(*bridge, *bridge);
    bridge->Play();
  }
  if (!isFound) LogError("No AudioSingleEffectPitchBridge with ID \"", id, "\"");
}

void AudioSingleEffectPitchBridge::Play() {
  const double now = Time::Real();
  // A call that comes too soon leaves the time stamp alone: with 0.1 seconds to keep, a play at
  // 5.00 drops one at 5.06 but lets one at 5.12 through. The stamp is set before a clip is picked,
  // so a call that finds no clip still uses up the interval.
  if (!CanPlay || now - _lastPlayTime <= MinTimeBetweenClip) return;
  _lastPlayTime = now;
  const float pitch = VectorUtilityZid::Random(PitchRange);
  const Ref<AudioClip> clip = PickClip();
  PlayClip(pitch, clip, UseVolumeScaleRange ? VectorUtilityZid::Random(VolumeScaleRange) : 1);
}

void AudioSingleEffectPitchBridge::Play(float pitch, float volumeScale) {
  if (CanPlay) PlayClip(pitch, PickClip(), volumeScale);
}

Ref<AudioClip> AudioSingleEffectPitchBridge::PickClip() const {
  if (!UseClipList) return Clip;
  return ClipList.empty() ? nullptr : ListUtilityZid::GetAtRandomIndex(ClipList);
}

void AudioSingleEffectPitchBridge::PlayClip(float pitch, const Ref<AudioClip>& clip, float volumeScale) {
  // Checked before a source is taken, as one taken and not played would never come back through
  // Done.
  if (!clip || !AudioManager::Instance) return;
  Ref<AudioSourcePooledMono> source;
  if (FreeAudioSources.empty()) {
    source = Copy(AudioSourceTemplate, MyTransform);
  } else {
    source = FreeAudioSources.front();
    FreeAudioSources.erase(FreeAudioSources.begin());
  }
  source->Play(this, pitch, clip, volumeScale);
}

DESCRIBE(AudioSourcePooledMono, FIELDS(Source), OPERATIONS(Done))

void AudioSourcePooledMono::OnReset() { FillOwn(*this, Source); }

void AudioSourcePooledMono::Play(const Ref<AudioSingleEffectPitchBridge>& bridge, float pitch,
                                 const Ref<AudioClip>& clip, float volumeScale) {
  _bridge = bridge;
  Source->Pitch = pitch;
  Source->Clip = clip;
  Source->Volume = AudioManager::Instance->GetCurrentVolume() * volumeScale;
  Source->Play();
  constexpr float kLowestPitch = 0.05f;  // nobody hears one that stands still
  // A clip of 2 seconds takes 1 second at pitch 2 and 4 seconds at pitch 0.5. A pitch of 0 or
  // below counts as 0.05, which keeps the delay finite and positive.
  CallAfter(clip->GetLength() / std::max(pitch, kLowestPitch), "Done");
}

void AudioSourcePooledMono::Done() {
  if (_bridge) _bridge->PlayDone(this);
}

// ----------------------------------------------------------------------------------------- what plays them by their ID

DESCRIBE(PlayAudioPitched,
         FIELDS(PlayOnEnable, PitchBridgeID, UsePlayCount, EachPlayCount, UsePlayPercentage, PlayPercentage),
         OVERLOADS(Play, const std::string&))

void PlayAudioPitched::OnEnabled() {
  if (PlayOnEnable) Play();
}

void PlayAudioPitched::Play(const std::string& id) {
  // The percentage is not looked at while UsePlayCount is on. With EachPlayCount at 3, calls one
  // and two return, and the third plays and sets the count back to 0.
  if (UsePlayCount) {
    if (++_playCount < EachPlayCount) return;
    _playCount = 0;
  } else if (UsePlayPercentage && Random::Value() > PlayPercentage) {
    return;
  }
  AudioSingleEffectPitchBridge::Play(id);
}

DESCRIBE(PlayAudioPitchedIndexed, FIELDS(PitchBridgeIDList), OPERATIONS(Play, PlayAll, PlayRandom, PlayOrdered))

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

DESCRIBE(PlayAudioPitchedLoopInvoker, FIELDS(StartOnEnable, PitchBridgeID, TimeDelayRange))

void PlayAudioPitchedLoopInvoker::OnEnabled() {
  if (StartOnEnable) StartRoutine(PlayCRT());
}

Routine PlayAudioPitchedLoopInvoker::PlayCRT() {
  while (true) {
    // The wait comes first, so enabling is followed by a pause. The loop has no end of its own;
    // OnDisabled stops it by the name PlayCRT, which has to match.
    co_await Seconds(VectorUtilityZid::Random(TimeDelayRange));
    AudioSingleEffectPitchBridge::Play(PitchBridgeID);
  }
}

DESCRIBE(AudioOnCollision, FIELDS(CollisionLayerMask, PitchBridgeID))

void AudioOnCollision::OnCollisionBegin(const Collision& collision) {
  if (CollisionLayerMask.Has(collision.Collider->GetObject().Layer)) AudioSingleEffectPitchBridge::Play(PitchBridgeID);
}
