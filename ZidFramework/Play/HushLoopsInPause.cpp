#include "Engine/Scene/World.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Meta/AudioManager.h"

using namespace engine;

// Holds motors, sirens and whatever else loops while play is paused or an ad covers it; only the music goes on. It does
// so by their pitch, so that they stay the game's to start and stop.
class HushLoopsInPause : public Component {
 public:
  void OnLateFrame() override {
    if (IsGamePaused() || World::Get().IsHeld()) {
      Hush();
    } else {
      Release();
    }
  }
  void OnDisabled() override { Release(); }

 private:
  void Hush() {
    for (const Ref<AudioSource>& source : FindAllInScenes<AudioSource>()) {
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

  std::vector<std::pair<Ref<AudioSource>, float>> _pitches;
  COMPONENT(HushLoopsInPause, Component)
};

DESCRIBE(HushLoopsInPause)
