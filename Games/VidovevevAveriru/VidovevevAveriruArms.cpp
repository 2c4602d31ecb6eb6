/*
 * Stretches an arm towards a dragged point, lets it bounce back, and pushes obstacles that the
 * fist is swung into. DragArm does the shaping both for a drag and for the frames of the bounce,
 * and its isInCoroutine flag tells the two apart. The arm controller notes that flag and, in
 * physics steps during a drag, casts rays along the fist's movement. Obstacles they meet are
 * pushed, and an effect from a shared pool is played.
 */
#include "Games/VidovevevAveriru/VidovevevAveriruArms.h"

#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "Games/VidovevevAveriru/VidovevevAveriruObstacles.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VidovevevAveriruArmBase,
         FIELDS(_playerCharacterController, _limbTransform, _bounceFrequency, _baseBounceLength, _lengthConstraints),
         OPERATIONS(BounceToIdle))

void VidovevevAveriruArmBase::OnFirstFrame() {
  _beginningLimbScale = _limbTransform->GetLocalScale();
  _beginningDistance = Distance(_limbTransform->GetPosition(), GetTransform().GetPosition());
}

void VidovevevAveriruArmBase::DragArm(const Vector3& posToDrag, bool isInCoroutine) {
  // A drag breaks off a running bounce. The bounce itself passes true, or it would stop its own
  // routine here.
  if (!isInCoroutine) StopRoutine(_bounceCoroutine);
  const Vector3 way = Flat(posToDrag - _limbTransform->GetPosition());
  const float angle = std::atan2(way.x, way.z) * Degrees;
  const float yaw = Clamp(angle, GetAngleLimits().x, GetAngleLimits().y);
  // What the arm can't turn is handed to the player: at an angle of 75 with a limit of 60, the arm
  // stays at 60 and MovePlayer gets 15.
  if (angle != yaw && !isInCoroutine && _playerCharacterController) _playerCharacterController->MovePlayer(angle - yaw);

  const float stretch = Clamp(way.Length(), _lengthConstraints.x, _lengthConstraints.y) / 2;
  // Keeps zero out of the divisions and the root below.
  if (stretch <= 0) return;
  // Keeps the limb's volume, as thin * thin * stretch stays the same: from a scale of 1, a stretch
  // of 4 gives 0.5, and 0.5 * 0.5 * 4 is 1 again.
  const float thin = _beginningLimbScale.x / std::sqrt(stretch / _beginningLimbScale.z);
  _limbTransform->SetLocalScale({thin, thin, stretch});
  _limbTransform->SetEuler({0, yaw, 0});
  // The inverse of the limb's scale, which cancels it for the fist: a limb of (0.5, 0.5, 4) gives
  // factors of (2, 2, 0.25).
  GetTransform().SetLocalScale(Scale(_beginningFistScale, Vector3(1 / thin, 1 / thin, 1 / stretch)));
}

void VidovevevAveriruArmBase::BounceToIdle() {
  StopRoutine(_bounceCoroutine);
  _bounceCoroutine = StartRoutine(BounceCRT());
}

Routine VidovevevAveriruArmBase::BounceCRT() {
  // Kept relative to the limb, whose position is read anew each frame, so the bounce goes along if
  // the arm is moved meanwhile.
  const Vector3 stretched = GetTransform().GetPosition() - _limbTransform->GetPosition();
  const Vector3 rest = stretched.Normalized() * _beginningDistance;
  // A length of 2 at a frequency of 4 takes half a second; a frequency of 0 gives no time instead
  // of a division by zero.
  const float seconds = _bounceFrequency > 0 ? _baseBounceLength / _bounceFrequency : 0;
  for (float t = _bounceStartTime; t < seconds; t += Time::Step) {
    DragArm(_limbTransform->GetPosition() + Lerp(rest, stretched, TimeScaledByBounceSine(t)), true);
    co_await NextFrame();
  }
  // Cleared before the last DragArm, which may count as a drag and would then stop this very
  // routine.
  _bounceCoroutine = {};
  DragArm(_limbTransform->GetPosition() + rest, !_endsBounceAsDrag);
}

DESCRIBE(VidovevevAveriruArmController,
         FIELDS(OnObstacleHit, OnPickedUp, _minMaxAngle, _minSpeed, _rayLengthMultiplier, _pushStrengthMultiplier,
                _obstacleLayer, _rayOffsets, _armTransformFollow))

void VidovevevAveriruArmController::OnFirstFrame() {
  Super::OnFirstFrame();
  _lastPos = GetTransform().GetPosition();
  _armFollowOffset = _limbTransform->GetPosition() - _armTransformFollow->GetPosition();
}

void VidovevevAveriruArmController::DragArm(const Vector3& posToDrag, bool isInCoroutine) {
  _isDragged = !isInCoroutine;
  Super::DragArm(posToDrag, isInCoroutine);
}

void VidovevevAveriruArmController::OnPhysicsStep() {
  if (_isDragged) ShootRay();
  // Noted even when nothing is dragged, so that a new drag starts with the speed of one step and
  // not with all the way since the last drag.
  _lastPos = GetTransform().GetPosition();
}

Vector3 VidovevevAveriruArmController::GetSpeedRay(const Vector3& speed) const {
  // Each axis is judged alone: with a minimum of 2, a speed of (3, 5, -1) counts as (3, 0, 0),
  // height being dropped altogether.
  const auto counted = [this](float value) { return std::abs(value) > _minSpeed ? value : 0; };
  return Vector3(counted(speed.x), 0, counted(speed.z)) * _rayLengthMultiplier;
}

void VidovevevAveriruArmController::ShootRay() {
  const Vector3 fist = GetTransform().GetPosition();
  const Vector3 reach = GetSpeedRay((fist - _lastPos) / Time::PhysicsStep);
  // Without a reach there is no direction to cast in.
  if (reach == Vector3::Zero) return;
  std::vector<Ref<VidovevevAveriruAbstractObstacle>> pushed;
  for (const Vector3& offset : _rayOffsets) {
    const Hit hit = Physics::Raycast({fist + offset, reach.Normalized()}, reach.Length(), _obstacleLayer);
    if (Lines::AreShown) Lines::Keep(fist + offset, fist + offset + reach, hit ? Color::Green : Color::Red);
    const auto obstacle = hit ? hit.Collider->Find<VidovevevAveriruAbstractObstacle>() : nullptr;
    // Several rays may meet the same obstacle, which is still pushed just once in a step.
    if (!obstacle || std::ranges::count(pushed, obstacle) > 0) continue;
    if (const auto pool = VidovevevAveriruHitEffectsPoolManager::Instance.GetStored()) pool->Play(fist);
    pushed.push_back(obstacle);
    // The reach grows with the fist's speed, and so does the push.
    obstacle->Push(reach * _pushStrengthMultiplier);
    OnObstacleHit.Invoke();
  }
}

DESCRIBE(VidovevevAveriruHitEffectsPoolManager, FIELDS(_particlesToPool))

void VidovevevAveriruHitEffectsPoolManager::OnCreated() { BecomeInstance(Instance, this); }

void VidovevevAveriruHitEffectsPoolManager::Play(const Vector3& position) {
  if (_particlesToPool.empty()) return;
  Transform& effect = *_particlesToPool[_currentIndex];
  effect.SetPosition(position);
  ThisLevel::Show(&effect.GetObject());
  // Goes round in a ring: of three effects the fourth hit takes the first again, even if it is
  // still playing.
  _currentIndex = (_currentIndex + 1) % _particlesToPool.size();
}

DESCRIBE(VidovevevAveriruPushArmController, FIELDS(_maxAngle))
