/*
 * Checks how long an audio source counts as playing, by counting frames, and what reaches the
 * sound device, by reading back a wave file. The fixture writes a small pack into a temporary
 * folder, a test opens a scene with one source, and Length steps frames until it falls silent.
 * Sixty frames make a second, which is where the expected counts come from. Only the last test
 * opens the device.
 */
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <thread>

#include "Engine/Audio/AudioSource.h"
#include "Engine/Audio/SoundDevice.h"
#include "Engine/Content/Pack.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

// A pack with a tone of one second, and a lamp-post whose source plays it.
class AudioTest : public Play {
 protected:
  AudioTest() {
    std::filesystem::create_directories(_folder);
    // The unnamed stream is closed at the end of its statement, so the file is complete on disk
    // before the pack is opened.
    std::ofstream(_folder + "/Pack.yaml") << "title: Tones\n";
    WriteTone(_folder + "/Tone.wav", 1);
    WriteTone(_folder + "/Blip.wav", 0.1);
    std::ofstream(_folder + "/Noise.wav") << "not a sound";
    Pack::Get().Open(_folder);
  }
  ~AudioTest() override {
    // The scene goes first, while the pack its source plays from is still open, and the folder
    // goes last.
    World::Get().Reset();
    Pack::Get().Close();
    std::filesystem::remove_all(_folder);
  }

  // Writes a mono 16-bit WAV file. For 0.1 seconds that is 800 samples, so 1600 bytes of data and
  // 1636 in the RIFF size field, which leaves out the first 8 bytes. The numbers are written as
  // they lie in memory, so this needs a little-endian machine.
  static void WriteTone(const std::string& path, double seconds) {
    constexpr int kFrequency = 8000;
    std::vector<short> samples(static_cast<std::size_t>(seconds * kFrequency));
    for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = static_cast<short>(20000 * std::sin(i * 0.3));
    const int size = static_cast<int>(samples.size() * 2);
    std::ofstream file(path, std::ios::binary);
    const auto number = [&](int value, int bytes) { file.write(reinterpret_cast<const char*>(&value), bytes); };
    file << "RIFF";
    number(36 + size, 4);
    file << "WAVEfmt ";
    number(16, 4);
    number(1, 2);  // plain samples
    number(1, 2);  // channels
    number(kFrequency, 4);
    number(kFrequency * 2, 4);
    number(2, 2);
    number(16, 2);
    file << "data";
    number(size, 4);
    file.write(reinterpret_cast<const char*>(samples.data()), size);
  }

  AudioSource& Source(const std::string& fields = "Clip: Tone") {
    Open("Post: { components: { AudioSource: { " + fields + " } } }");
    return *FindInScenes<AudioSource>();
  }
  // Frames until it is silent, at most ten seconds of them.
  int Length(const AudioSource& source) {
    int frames = 0;
    while (source.IsPlaying() && frames < 600) {
      Frames(1);
      ++frames;
    }
    return frames;
  }

  // Set before the constructor's body runs, which already uses it. The process ID keeps test runs
  // side by side out of each other's folder.
  const std::string _folder = testing::TempDir() + "tones" + std::to_string(getpid());
};

TEST_F(AudioTest, ASoundLastsAsLongAsItsClipAndPitchSay) {
  EXPECT_NEAR(FindAsset<AudioClip>("Tone")->GetLength(), 1, 1e-4);
  const struct {
    float pitch, scale;
    int frames;
  } cases[] = {{1, 1, 60}, {2, 1, 30}, {0.5f, 1, 120}, {1, 0, 60}, {0, 1, 600}};
  // Pitch 2 halves the 60 frames and pitch 0.5 doubles them. A time scale of 0 changes nothing,
  // and pitch 0 never ends, so Length gives up at 600. The last row also puts the scale back to 1.
  AudioSource& source = Source();
  for (const auto& [pitch, scale, frames] : cases) {
    source.Pitch = pitch;
    Time::Scale = scale;
    source.Play();
    EXPECT_NEAR(Length(source), frames, 2) << pitch;
  }
}

TEST_F(AudioTest, PlayingFollowsWhatTheSourceIsTold) {
  AudioSource& source = Source("Clip: Tone, PlayOnEnable: true");
  EXPECT_TRUE(source.IsPlaying());
  Frames(30);
  source.Pause();
  EXPECT_FALSE(source.IsPlaying());
  // Longer than the 30 frames that are left, so a clip that ran on during the pause would be over
  // by now.
  Frames(90);
  source.Play();
  EXPECT_NEAR(Length(source), 30, 2) << "it goes on where it was";

  // The wait counts as playing: 30 frames of it and 60 of the tone.
  source.PlayDelayed(0.5f);
  EXPECT_NEAR(Length(source), 90, 2);

  source.PlayOnce(FindAsset<AudioClip>("Blip"));
  EXPECT_NEAR(Length(source), 6, 2);

  source.Loop = true;
  source.Play();
  EXPECT_EQ(Length(source), 600);
  source.Stop();
  EXPECT_FALSE(source.IsPlaying());

  source.Play();
  source.GetObject().SetActive(false);
  EXPECT_FALSE(source.IsPlaying());
  source.Play();
  EXPECT_FALSE(source.IsPlaying()) << "nothing sounds on an object that is switched off";
  // The source plays again because of PlayOnEnable, not because of the Play that was ignored.
  source.GetObject().SetActive(true);
  EXPECT_TRUE(source.IsPlaying());
  source.Clip = nullptr;
  source.Play();
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, AFileThatIsNoSoundIsAFaultOfTheContent) {
  const std::string fault = Fault("Post: { components: { AudioSource: { Clip: Noise } } }");
  EXPECT_NE(fault.find("Noise.wav"), std::string::npos) << fault;
}

// What the device would play is written into a file, at the pace of the clock on the wall.
TEST_F(AudioTest, TheDeviceIsFedWithTheSound) {
  const std::string heard = _folder + "/heard.wav", configuration = _folder + "/alsoft.conf";
  std::ofstream(configuration) << "drivers = wave\nsample-type = int16\n[wave]\nfile = " << heard << "\n";
  // OpenAL Soft takes its configuration from this variable, so it has to be set before the device
  // is opened.
  setenv("ALSOFT_CONF", configuration.c_str(), 1);
  SoundDevice::Open();
  ASSERT_TRUE(SoundDevice::IsOpen());
  AudioSource& source = Source("Clip: Tone, Volume: 0.5, IsInWorld: true");
  // The tone peaks at 20000, so half the volume gives about 10000. Ten of them added up would hit
  // the 16-bit ceiling of 32767, far above the limit of 12000 below.
  for (int i = 0; i < 10; ++i) source.PlayOnce(source.Clip);
  for (int i = 0; i < 20; ++i) {
    Frames(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(16));
  }
  World::Get().Reset();
  // The file is read after the device is closed, when its writing is over.
  SoundDevice::Close();
  std::ifstream file(heard, std::ios::binary);
  const std::string bytes{std::istreambuf_iterator<char>(file), {}};
  int loudest = 0;
  // Starts beyond the header, whose bytes are not samples, and at an even offset so that the two
  // bytes of a sample stay together.
  for (std::size_t i = 100; i + 1 < bytes.size(); i += 2)
    loudest = std::max<int>(loudest, *reinterpret_cast<const short*>(bytes.data() + i));
  EXPECT_GT(loudest, 2000);
  EXPECT_LT(loudest, 12000) << "what begins together is no louder than one of it";
}

}  // namespace
