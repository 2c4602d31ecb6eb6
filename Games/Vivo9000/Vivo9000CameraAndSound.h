#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Play/ChaseCamera.h"

// Follows the fighter.
class Vivo9000CameraController : public ChaseCameraBase {
 public:
  inline static Singleton<Vivo9000CameraController> Instance;

  void OnCreated() override { Instance = this; }
  COMPONENT(Vivo9000CameraController, ChaseCameraBase)
};

// Plays the source beside it at another pitch each time.
class Vivo9000AudioPitchRandomizer : public engine::Component {
 public:
  engine::Ref<engine::AudioSource> GetAudioSource() const { return Find<engine::AudioSource>(); }
  void Play() { Play(0); }
  void Play(int delay);  // in samples of the clip
  void Stop() { GetAudioSource()->Stop(); }

  void OnCreated() override;

 private:
  float _pitchMin = 0.8f;
  float _pitchMax = 1.2f;
  bool _playOnCreate = false;
  COMPONENT(Vivo9000AudioPitchRandomizer, engine::Component)
};
