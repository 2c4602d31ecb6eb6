/*
 * Keeps the time of each sound by itself and lets the device follow. Playing adds a Voice to the
 * source and the source to `active`; AdvanceAll then moves every voice on by the unscaled step and
 * drops those that are done. Sound gives a voice a speaker of the device once its position reaches
 * 0, and passes on volume, pitch and place in each frame. Without a device the same steps run,
 * only without speakers, so IsPlaying gives its answer from the positions alone.
 */
#include "Engine/Audio/AudioSource.h"

#include <AL/al.h>

#include <algorithm>
#include <cmath>

#include "Engine/Audio/SoundDevice.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Time.h"

namespace engine {

DESCRIBE(AudioSource, FIELDS(Clip, Volume, Pitch, Loop, PlayOnEnable, IsInWorld, NearDistance),
         OPERATIONS(Play, PlayDelayed, PlayOnce, Stop, Pause))

namespace {

std::vector<AudioSource*> active;  // those that play something

// The number is cleared even when the device is closed, since it means nothing to a device opened
// later.
void Silence(unsigned& speaker) {
  if (speaker && SoundDevice::IsOpen()) alDeleteSources(1, &speaker);
  speaker = 0;
}

// The game's z leads into the picture, the device's out of it.
void SetPlace(void (*set)(ALenum, ALfloat, ALfloat, ALfloat), const Vector3& place) {
  set(AL_POSITION, place.x, place.y, -place.z);
}

void PlaceListener() {
  const Ref<Camera> camera = Camera::GetMain();
  // Without a main camera the listener stays where it was last put.
  if (!camera) return;
  const Transform& ears = camera->GetTransform();
  const Vector3 forward = ears.GetForward(), up = ears.GetUp();
  // OpenAL wants six numbers, first the direction of view and then up, with z turned round as in
  // SetPlace.
  const ALfloat axes[] = {forward.x, forward.y, -forward.z, up.x, up.y, -up.z};
  SetPlace(&alListener3f, ears.GetPosition());
  alListenerfv(AL_ORIENTATION, axes);
}

}  // namespace

void AudioSource::OnEnabled() {
  if (PlayOnEnable) Play();
}
void AudioSource::OnDisabled() { Stop(); }

void AudioSource::Play() {
  // Only a pause with voices left is resumed here; otherwise the clip starts anew. The device's
  // speakers start again in Sound, at the next Advance.
  if (std::exchange(_isPaused, false) && !_voices.empty()) return;
  PlayDelayed(0);
}

// Replaces the source's own clip but leaves the sounds of PlayOnce alone. The delay is a negative
// position: 0.5 seconds start at -0.5 and count up to 0, whatever the pitch. A negative delay
// counts as none.
void AudioSource::PlayDelayed(float seconds) {
  std::erase_if(_voices, [](Voice& voice) {
    if (voice.isOwn) Silence(voice.speaker);
    return voice.isOwn;
  });
  Add({.clip = Clip, .position = -std::max(seconds, 0.0f), .isOwn = true});
}

void AudioSource::PlayOnce(const Ref<AudioClip>& clip) { PlayOnceScaled(clip, 1); }

// Copies of a clip that begin together would be heard as one that is many times too loud.
void AudioSource::PlayOnceScaled(const Ref<AudioClip>& clip, float volume) {
  const auto twin =
      std::ranges::find_if(_voices, [&](const Voice& v) { return v.isNew && !v.isOwn && v.clip == clip; });
  // A twin is one asked for since the last Advance: volumes 0.5 and 0.8 become one voice at 0.8. A
  // paused source takes the way through Add, which also ends the pause.
  if (twin == _voices.end() || _isPaused) return Add({.clip = clip, .volume = volume});
  twin->volume = std::max(twin->volume, volume);
}

void AudioSource::Add(const Voice& voice) {
  if (!voice.clip || !IsRunning()) return;
  _isPaused = false;
  if (_voices.empty()) active.push_back(this);
  _voices.push_back(voice);
}

void AudioSource::Stop() {
  for (Voice& voice : _voices) Silence(voice.speaker);
  _voices.clear();
  _isPaused = false;
  std::erase(active, this);
}

void AudioSource::Pause() {
  _isPaused = true;
  for (const Voice& voice : _voices)
    if (voice.speaker) alSourcePause(voice.speaker);
}

bool AudioSource::IsPlaying() const {
  // A voice that still waits for its delay counts as playing; the last bit that only the device
  // has left does not.
  return !_isPaused && std::any_of(_voices.begin(), _voices.end(), [](const Voice& v) { return !v.hasEnded; });
}

void AudioSource::AdvanceAll() {
  if (active.empty()) return;
  if (SoundDevice::IsOpen()) PlaceListener();
  for (AudioSource* source : active) source->Advance(Time::UnscaledStep);
  // Sources are taken out after the loop, as Advance must not change the list that is being
  // walked.
  std::erase_if(active, [](const AudioSource* source) { return source->_voices.empty(); });
}

void AudioSource::Advance(float seconds) {
  if (_isPaused) return;
  // The test also does the work: it moves the voice on, and says at its end whether the voice can
  // go.
  std::erase_if(_voices, [&](Voice& voice) {
    const float length = voice.clip ? voice.clip->GetLength() : 0;
    // What was asked for in this frame begins now, with all that the frame has set.
    if (!std::exchange(voice.isNew, false))
      voice.position += voice.position < 0 ? seconds : seconds * std::max(Pitch, 0.0f);
    // With a clip of 2 seconds, 2.1 becomes 0.1, so a looping voice doesn't end. Positions below 0
    // are left out, or a delay of 3 seconds would shrink to 1.
    if (voice.isOwn && Loop && length > 0 && voice.position > 0) voice.position = std::fmod(voice.position, length);
    voice.hasEnded = voice.position >= length;
    if (!voice.clip) Silence(voice.speaker);
    if (SoundDevice::IsOpen() && voice.clip && voice.position >= 0) Sound(voice);
    // An ended voice stays while it has a speaker, so that the device can finish; Sound frees that
    // speaker once it has stopped.
    return voice.hasEnded && !voice.speaker;
  });
}

void AudioSource::Sound(Voice& voice) {
  // A voice that got no speaker asks again in every frame until it ends.
  if (!voice.speaker) {
    if (voice.hasEnded) return;
    alGenSources(1, &voice.speaker);
    if (alGetError() != AL_NO_ERROR) voice.speaker = 0;  // it has no more: the sound goes unheard
    if (!voice.speaker) return;
    alSourcei(voice.speaker, AL_BUFFER, static_cast<ALint>(SoundDevice::GetBuffer(*voice.clip, IsInWorld)));
  }
  ALint state = 0;
  alGetSourcei(voice.speaker, AL_SOURCE_STATE, &state);
  if (voice.hasEnded && state != AL_PLAYING) return Silence(voice.speaker);

  alSourcef(voice.speaker, AL_GAIN, Clamp01(GetHeardVolume() * voice.volume));
  alSourcei(voice.speaker, AL_LOOPING, voice.isOwn && Loop);
  // Relative to the listener and at zero, a sound that is not in the world is heard the same
  // wherever the camera is.
  alSourcei(voice.speaker, AL_SOURCE_RELATIVE, !IsInWorld);
  alSourcef(voice.speaker, AL_REFERENCE_DISTANCE, NearDistance);
  const Vector3 place = IsInWorld ? GetTransform().GetPosition() : Vector3::Zero;
  alSource3f(voice.speaker, AL_POSITION, place.x, place.y, -place.z);
  // OpenAL takes no pitch of 0 or less, so the speaker is paused instead.
  if (Pitch > 0) {
    alSourcef(voice.speaker, AL_PITCH, Pitch);
    // Starting a speaker that already plays would send it back to the beginning, and a stopped one
    // has played to its end.
    if (state == AL_INITIAL || state == AL_PAUSED) alSourcePlay(voice.speaker);
  } else {
    alSourcePause(voice.speaker);
  }
}

}  // namespace engine
