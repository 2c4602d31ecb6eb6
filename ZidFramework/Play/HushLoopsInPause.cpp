#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Meta/AudioManager.h"

// Holds motors, sirens and whatever else loops while play is paused; only the music goes on. It does so by their pitch,
// so that they stay the game's to start and stop.
class HushLoopsInPause : public engine::Component {
 public:
  void OnLateFrame() override { IsGamePaused() ? Hush() : Release(); }
  void OnDisabled() override { Release(); }

 private:
  void Hush() {
    for (const engine::Ref<engine::AudioSource>& source : engine::FindAllInScenes<engine::AudioSource>()) {
      const bool isMusic = AudioManager::Instance && source == AudioManager::Instance->AudioSourceMusic;
      if (!source->Loop || source->Pitch == 0 || isMusic) continue;
      std::erase_if(_pitches, [&](const auto& held) { return held.first == source; });
      _pitches.emplace_back(source, std::exchange(source->Pitch, 0.0f));
    }
  }
  void Release() {
    for (const auto& [source, pitch] : _pitches)
      if (source && source->Pitch == 0) source->Pitch = pitch;
    _pitches.clear();
  }

  std::vector<std::pair<engine::Ref<engine::AudioSource>, float>> _pitches;
  COMPONENT(HushLoopsInPause, engine::Component)
};

DESCRIBE(HushLoopsInPause)
