#pragma once

#include <vector>

#include "Engine/Audio/AudioClip.h"
#include "Engine/Scene/Scene.h"

namespace engine {

// Plays sounds: its own clip, and others once on top of it. How long they play follows the frames, whether or not there
// is anything to hear them with, and goes on while the game's time stands still. Silent while it is disabled.
class AudioSource : public Component {
 public:
  inline static PerRun<bool> AreAllMuted;  // they play on, unheard

  Ref<AudioClip> Clip;
  float Volume = 1;  // 0 to 1; of everything it plays
  float Pitch = 1;   // 2 is an octave higher and twice as fast; at 0 the sound stands still
  bool Loop = false;
  bool PlayOnEnable = false;
  bool IsInWorld = false;  // heard from where the object is, seen from the main camera; else the same everywhere
  float NearDistance = 1;  // metres; from there on it gets quieter, to a half at twice as many

  void Play();                      // its clip, from the beginning; after a pause everything goes on instead
  void PlayDelayed(float seconds);  // of unscaled time
  void PlayOnce(const Ref<AudioClip>& clip);
  void PlayOnceScaled(const Ref<AudioClip>& clip, float volume);  // times the source's own volume
  void Stop();                                                    // everything it plays
  void Pause();
  bool IsPlaying() const;  // its clip or another
  float GetHeardVolume() const { return *AreAllMuted ? 0 : Volume; }

  static void AdvanceAll();  // each frame

  COMPONENT(AudioSource, Component)

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  struct Voice {
    Ref<AudioClip> clip;
    float volume = 1;
    double position = 0;   // seconds into the clip; below 0 it has yet to begin
    unsigned speaker = 0;  // the sound device's, once it is heard
    bool isOwn = false;    // plays the source's own clip
    bool isNew = true;
    bool hasEnded = false;  // as far as the game knows; the device may have a last bit to play
  };
  void Add(const Voice& voice);
  void Advance(float seconds);
  void Sound(Voice& voice);

  std::vector<Voice> _voices;
  bool _isPaused = false;
};

}  // namespace engine
