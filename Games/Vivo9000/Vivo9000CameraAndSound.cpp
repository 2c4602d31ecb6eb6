#include "Games/Vivo9000/Vivo9000CameraAndSound.h"

#include "Engine/Audio/AudioClip.h"
#include "Engine/Math/Random.h"
#include "ZidFramework/Core/Overloads.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

void Vivo9000CameraController::SetFollowTarget(const Ref<Transform>& followTarget, float heightOffset) {
  _followTarget = followTarget;
  HeightOffset = heightOffset;
}

void Vivo9000CameraController::Shake(float strength, float duration) {
  StopAllRoutines();
  StartRoutine(Jitter(&GetTransform(), GetTransform().GetLocalPosition(), strength, duration));
}

void Vivo9000CameraController::OnPhysicsStep() {
  if (_followTarget) _desiredLookAtPoint = _followTarget->GetPosition() + Vector3::Up * HeightOffset;
  _lookAtPoint = SmoothDamp(_lookAtPoint, _desiredLookAtPoint, _lookAtPointVelocityTracker,
                            Time::Step * _followSmoothing, Time::Step);
  if (_autoRotate && _followTarget)
    _rotation = SmoothDampAngle(_rotation, _followTarget->GetEuler().y, _rotationVelocityTracker,
                                Time::Step * _rotationSmoothing, Time::Step);
  const Quaternion view = Quaternion::Euler(_tilt, _rotation, 0);
  GetTransform().SetPositionAndRotation(_lookAtPoint + view * Vector3(0, 0, -_distance), view);
}

DESCRIBE(Vivo9000CameraController,
         FIELDS(_followTarget, HeightOffset, _autoRotate, _rotation, _tilt, _distance, _followSmoothing,
                _rotationSmoothing),
         OVERLOAD(SetFollowTarget, const Ref<Transform>&), OPERATIONS(ClearFollowTarget))

void Vivo9000AudioPitchRandomizer::OnCreated() {
  if (_playOnCreate) Play();
}

void Vivo9000AudioPitchRandomizer::Play(int delay) {
  const Ref<AudioSource> source = GetAudioSource();
  source->Pitch = Random::Range(_pitchMin, _pitchMax);
  if (delay <= 0 || !source->Clip) return source->Play();
  source->PlayDelayed(static_cast<float>(delay) / static_cast<float>(source->Clip->GetFrequency()));
}

DESCRIBE(Vivo9000AudioPitchRandomizer, FIELDS(_pitchMin, _pitchMax, _playOnCreate), OVERLOADS(Play, int),
         OPERATIONS(Stop))
