#pragma once

namespace engine {

class AudioClip;

// What the player hears with. Only a program with a window opens it; without it everything plays to nothing.
class SoundDevice {
 public:
  static void Open();  // a machine without sound gets a line in the log
  static void Close();
  static bool IsOpen();
  static void SetPaused(bool isPaused);

  // The clip as the device keeps it. One that is heard from a place has a single channel.
  static unsigned GetBuffer(const AudioClip& clip, bool isMono);
  static void Forget(const AudioClip& clip);
};

}  // namespace engine
