/*
 * Holds the one OpenAL device and context, and a buffer for each clip that has been heard. The
 * context is the sign that sound is there: callers ask IsOpen before they use OpenAL, and a failed
 * Open leaves it null. GetBuffer decodes a clip at its first use and then finds it by its address,
 * until Forget or Close drops the entry.
 */
#include "Engine/Audio/SoundDevice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <map>
#include <utility>

#include "Engine/Audio/AudioClip.h"
#include "Engine/Platform/Log.h"

namespace engine {
namespace {

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
// By clip, and whether it has a single channel. Never destroyed: clips in static storage may outlive everything else.
auto& buffers = *new std::map<std::pair<const AudioClip*, bool>, ALuint>;

}  // namespace

void SoundDevice::Open() {
  device = alcOpenDevice(nullptr);
  context = device ? alcCreateContext(device, nullptr) : nullptr;
  if (!context || !alcMakeContextCurrent(context)) {
    LogInfo("no sound device: playing silently");
    Close();
    return;
  }
  // Full volume up to the reference distance, then distance divides it: with 3 metres it is a half
  // at 6 and a third at 9.
  alDistanceModel(AL_INVERSE_DISTANCE_CLAMPED);
}

void SoundDevice::Close() {
  alcMakeContextCurrent(nullptr);
  // The context goes before its device, and both pointers become null, so that closing twice does
  // nothing more.
  if (context) alcDestroyContext(std::exchange(context, nullptr));
  if (device) alcCloseDevice(std::exchange(device, nullptr));
  buffers.clear();
}

bool SoundDevice::IsOpen() { return context; }

void SoundDevice::SetPaused(bool isPaused) {
  if (!context || !alcIsExtensionPresent(device, "ALC_SOFT_pause_device")) return;
  const char* name = isPaused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
  // Pausing and resuming have the same signature, so one pointer type serves both.
  reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device, name))(device);
}

unsigned SoundDevice::GetBuffer(const AudioClip& clip, bool isMono) {
  const int channels = isMono ? 1 : clip.GetChannels();
  // A clip with one channel has the same key either way and shares one buffer; a stereo clip may
  // have two, one of them mixed down.
  const auto [found, isNew] = buffers.emplace(std::pair(&clip, channels == 1), 0);
  if (!isNew) return found->second;
  std::vector<short> samples = clip.GetSamples();
  if (channels < clip.GetChannels()) {
    // Mixes in place, as writing never overtakes reading: 100 and 300 become 200. The sum is an
    // int, so two loud samples don't overflow.
    for (std::size_t i = 0; i + 1 < samples.size(); i += 2)
      samples[i / 2] = static_cast<short>((samples[i] + samples[i + 1]) / 2);
    samples.resize(samples.size() / 2);
  }
  alGenBuffers(1, &found->second);
  alBufferData(found->second, channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
               static_cast<ALsizei>(samples.size() * sizeof(short)), clip.GetFrequency());
  return found->second;
}

void SoundDevice::Forget(const AudioClip& clip) {
  for (const bool isMono : {false, true}) {
    const auto found = buffers.find({&clip, isMono});
    if (found == buffers.end()) continue;
    alDeleteBuffers(1, &found->second);
    buffers.erase(found);
  }
}

}  // namespace engine
