#pragma once

#include <string>
#include <vector>

#include "Engine/Audio/AudioSource.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Core/Registries.h"

class AudioSourcePooledMono;

// A short sound that many things make, never twice quite the same: played by its ID, at a pitch and volume by chance,
// on as many sources as it takes.
class AudioSingleEffectPitchBridge : public engine::Component {
 public:
  inline static Singleton<AudioSingleEffectPitchBridge> Instance;
  inline static engine::PerRun<IDRegistry<AudioSingleEffectPitchBridge>> IDToAudioEffectBridgeDictionary;

  std::string MyID = "ID";
  bool CanPlay = true;
  engine::Ref<engine::AudioClip> Clip;
  bool UseClipList = false;  // one of them, instead
  std::vector<engine::Ref<engine::AudioClip>> ClipList;
  bool UseVolumeScaleRange = false;
  engine::Vector2 VolumeScaleRange{1, 1};  // times the player's volume
  engine::Vector2 PitchRange{1, 1};
  float MinTimeBetweenClip = 0.1f;  // seconds by the clock on the wall
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<AudioSourcePooledMono> AudioSourceTemplate;
  std::vector<engine::Ref<AudioSourcePooledMono>> FreeAudioSources;  // the one that waits longest first

  const std::string& GetID() const { return MyID; }
  static void Play(const std::string& id);
  void Play();
  void Play(float pitch, float volumeScale);  // however short ago the last one was
  void PlayDone(const engine::Ref<AudioSourcePooledMono>& source) { FreeAudioSources.push_back(source); }

  void OnEnabled() override { IDToAudioEffectBridgeDictionary->Register(*this, *this); }
  void OnDisabled() override { IDToAudioEffectBridgeDictionary->Unregister(*this); }
  void OnReset() override;

 private:
  engine::Ref<engine::AudioClip> PickClip() const;
  void PlayClip(float pitch, const engine::Ref<engine::AudioClip>& clip, float volumeScale);

  double _lastPlayTime = -1;
  COMPONENT(AudioSingleEffectPitchBridge, engine::Component)
};

class AudioSourcePooledMono : public engine::Component {
 public:
  engine::Ref<engine::AudioSource> Source;

  void Play(const engine::Ref<AudioSingleEffectPitchBridge>& bridge, float pitch,
            const engine::Ref<engine::AudioClip>& clip, float volumeScale);
  void Done();  // it can play again

  void OnReset() override;

 private:
  engine::Ref<AudioSingleEffectPitchBridge> _bridge;
  COMPONENT(AudioSourcePooledMono, engine::Component)
};

// ----------------------------------------------------------------------------------------- what plays them by their ID

class PlayAudioPitched : public engine::Component {
 public:
  bool PlayOnEnable = false;
  std::string PitchBridgeID = "PitchID";
  bool UsePlayCount = false;  // only one call in so many is heard
  int EachPlayCount = 1;
  bool UsePlayPercentage = false;  // else: only some, by chance
  float PlayPercentage = 0.5f;     // 0 to 1

  void Play() { Play(PitchBridgeID); }
  void Play(const std::string& id);

  void OnEnabled() override;

 private:
  int _playCount = 0;
  COMPONENT(PlayAudioPitched, engine::Component)
};

class PlayAudioPitchedIndexed : public engine::Component {
 public:
  std::vector<std::string> PitchBridgeIDList;

  void Play(int i);
  void PlayAll();
  void PlayRandom();
  void PlayOrdered();  // the second one first

 private:
  int _currentIndex = 0;
  COMPONENT(PlayAudioPitchedIndexed, engine::Component)
};

// Again and again while it is enabled: birds, crackling, a crowd.
class PlayAudioPitchedLoopInvoker : public engine::Component {
 public:
  bool StartOnEnable = true;
  std::string PitchBridgeID;
  engine::Vector2 TimeDelayRange{0.1f, 0.2f};  // seconds of game time

  void OnEnabled() override;
  void OnDisabled() override { StopRoutines("PlayCRT"); }

 private:
  engine::Routine PlayCRT();
  COMPONENT(PlayAudioPitchedLoopInvoker, engine::Component)
};

class AudioOnCollision : public engine::Component {
 public:
  engine::LayerMask CollisionLayerMask;
  std::string PitchBridgeID = "PitchID";

  void OnCollisionBegin(const engine::Collision& collision) override;
  COMPONENT(AudioOnCollision, engine::Component)
};
