#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Singleton.h"

// Follows from behind and above, and swings round with its target.
class Vivo9000CameraController : public engine::Component {
 public:
  inline static Singleton<Vivo9000CameraController> Instance;

  float HeightOffset = 2;  // metres above the target that it looks at

  const engine::Ref<engine::Transform>& GetFollowTarget() const { return _followTarget; }
  void SetFollowTarget(const engine::Ref<engine::Transform>& followTarget) { _followTarget = followTarget; }
  void SetFollowTarget(const engine::Ref<engine::Transform>& followTarget, float heightOffset);
  void ClearFollowTarget() { _followTarget = nullptr; }
  void Shake(float strength, float duration);  // metres, seconds

  void OnCreated() override { Instance = this; }
  void OnDisabled() override { StopAllRoutines(); }
  void OnPhysicsStep() override;

 private:
  engine::Ref<engine::Transform> _followTarget;
  bool _autoRotate = true;
  float _rotation = 0;         // degrees about y
  float _tilt = 20;            // degrees down
  float _distance = 5;         // metres
  float _followSmoothing = 9;  // physics steps that it lags
  float _rotationSmoothing = 9;

  engine::Vector3 _lookAtPoint;
  engine::Vector3 _desiredLookAtPoint;
  engine::Vector3 _lookAtPointVelocityTracker;
  float _rotationVelocityTracker = 0;
  COMPONENT(Vivo9000CameraController, engine::Component)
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
