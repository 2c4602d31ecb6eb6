#pragma once

#include <string>
#include <vector>

#include "Engine/Content/Asset.h"

namespace engine {

// A sound of the pack: an .ogg or a .wav file.
class AudioClip final : public Asset {
 public:
  static Ref<AudioClip> Load(const std::string& path);  // none if it can't be read

  float GetLength() const { return _length; }  // seconds
  int GetFrequency() const { return _frequency; }
  int GetChannels() const { return _channels; }
  // The whole sound, the channels side by side; decoded afresh by every call.
  std::vector<short> GetSamples() const;

  ASSET(AudioClip, Asset)

 protected:
  ~AudioClip() override;

 private:
  std::string _path;
  float _length = 0;
  int _frequency = 0;
  int _channels = 0;
};

}  // namespace engine
