/*
 * Starts a sound at a random pitch between two bounds, at once or after a delay given in samples.
 */
#include "Games/Vivo9000/Vivo9000CameraAndSound.h"

#include "Engine/Audio/AudioClip.h"
#include "Engine/Math/Random.h"
#include "ZidFramework/Core/Overloads.h"

using namespace engine;

DESCRIBE(Vivo9000CameraController)

DESCRIBE(Vivo9000AudioPitchRandomizer, FIELDS(_pitchMin, _pitchMax, _playOnCreate), OVERLOADS(Play, int),
         OPERATIONS(Stop))

void Vivo9000AudioPitchRandomizer::OnCreated() {
  if (_playOnCreate) Play();
}

void Vivo9000AudioPitchRandomizer::Play(int delay) {
  const Ref<AudioSource> source = GetAudioSource();
  source->Pitch = Random::Range(_pitchMin, _pitchMax);
  // Without a clip there is no frequency to divide by, so it plays at once; 22050 samples at 44100
  // Hz wait 0.5 seconds.
  if (delay <= 0 || !source->Clip) return source->Play();
  source->PlayDelayed(static_cast<float>(delay) / static_cast<float>(source->Clip->GetFrequency()));
}
