/*
 * Tells how long a sound is and how it is made, and decodes it for playing only when asked. Load
 * keeps the path, the channels, the frequency and the length but no samples; GetSamples goes back
 * to the file by that path, so it must still be there. A .wav goes through SDL and anything else
 * through stb_vorbis, and both come out as 16-bit samples of at most two channels.
 */
#include "Engine/Audio/AudioClip.h"

#include <SDL2/SDL_audio.h>

#include <cstdlib>

#include "Engine/Audio/SoundDevice.h"
#include "Engine/Content/ContentNode.h"

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wall"
#pragma GCC diagnostic ignored "-Wextra"
#include <stb/stb_vorbis.h>
#undef L
#undef C
#undef R
#pragma GCC diagnostic pop

namespace engine {

DESCRIBE(AudioClip)

namespace {

Ref<Asset> LoadClip(const std::string& path) {
  const Ref<AudioClip> clip = AudioClip::Load(path);
  // Load answers with null for a file it can't read; here that becomes an error that names the
  // path.
  if (!clip) throw ContentError(path + ": no sound that can be read");
  return clip;
}
const bool isKnown = ReadsFiles(&AudioClip::Describe, {".ogg", ".wav"}, &LoadClip);

bool IsWave(const std::string& path) { return path.ends_with(".wav"); }

// 16 bits a sample, whatever the file has.
std::vector<short> ReadWave(const std::string& path, int& channels, int& frequency) {
  SDL_AudioSpec format;
  Uint8* bytes = nullptr;
  Uint32 size = 0;
  if (!SDL_LoadWAV(path.c_str(), &format, &bytes, &size)) return {};
  SDL_AudioCVT conversion;
  std::vector<short> samples;
  channels = std::min<int>(format.channels, 2);
  frequency = format.freq;
  if (SDL_BuildAudioCVT(&conversion, format.format, format.channels, frequency, AUDIO_S16SYS,
                        static_cast<Uint8>(channels), frequency) >= 0) {
    // The conversion works in place, so the buffer must hold its largest stage: 1000 bytes of
    // 8-bit sound with len_mult 2 need 2000 bytes, which is 1000 shorts. The added 1 rounds an odd
    // byte count up.
    samples.resize((static_cast<std::size_t>(size) * std::max(conversion.len_mult, 1) + 1) / sizeof(short));
    std::copy(bytes, bytes + size, reinterpret_cast<Uint8*>(samples.data()));
    conversion.buf = reinterpret_cast<Uint8*>(samples.data());
    // len_cvt is set beforehand because SDL_ConvertAudio is skipped for a file that already has
    // the right format.
    conversion.len = conversion.len_cvt = static_cast<int>(size);
    if (conversion.needed) SDL_ConvertAudio(&conversion);
    samples.resize(static_cast<std::size_t>(conversion.len_cvt) / sizeof(short));
  }
  SDL_FreeWAV(bytes);
  return samples;
}

}  // namespace

// The device keeps buffers by the clip's address, which a later clip may get again.
AudioClip::~AudioClip() { SoundDevice::Forget(*this); }

Ref<AudioClip> AudioClip::Load(const std::string& path) {
  const Ref<AudioClip> clip = Make<AudioClip>();
  clip->_path = path;
  if (IsWave(path)) {
    const std::size_t count = ReadWave(path, clip->_channels, clip->_frequency).size();
    if (count == 0 || clip->_frequency <= 0) return nullptr;
    // The count covers all channels: 88200 samples in stereo at 44100 Hz last one second.
    clip->_length = static_cast<float>(count) / static_cast<float>(clip->_channels * clip->_frequency);
    return clip;
  }
  stb_vorbis* file = stb_vorbis_open_filename(path.c_str(), nullptr, nullptr);
  if (!file) return nullptr;
  const stb_vorbis_info info = stb_vorbis_get_info(file);
  clip->_channels = std::min(info.channels, 2);
  clip->_frequency = static_cast<int>(info.sample_rate);
  clip->_length = stb_vorbis_stream_length_in_seconds(file);
  stb_vorbis_close(file);
  return clip;
}

std::vector<short> AudioClip::GetSamples() const {
  int channels = 0, frequency = 0;
  if (IsWave(_path)) return ReadWave(_path, channels, frequency);
  stb_vorbis* file = stb_vorbis_open_filename(_path.c_str(), nullptr, nullptr);
  if (!file) return {};
  std::vector<short> samples;
  short part[8192];
  // The count is per channel, so a stereo part holds up to 4096 of them and fills 8192 shorts; 0
  // means the end.
  while (const int count = stb_vorbis_get_samples_short_interleaved(file, _channels, part, std::size(part)))
    samples.insert(samples.end(), part, part + count * _channels);
  stb_vorbis_close(file);
  return samples;
}

}  // namespace engine
