/*
 * Moves one member of the crowd about its slot beside a moving target, and decides when it dies or
 * carries. Initialize() either sets _target at once or leaves that to LerpToPosition() after its
 * glide. OnFrame(), OnPhysicsStep() and Die() test _target first, so wandering, touching and dying
 * wait for it. OnFrame() sets the place, and OnLateFrame() then turns the body along the way it
 * went.
 */
#include "Games/ZovodOda/ZovodOdaThiefController.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Random.h"
#include "Engine/Rendering/Lines.h"
#include "Games/ZovodOda/ZovodOdaCrowd.h"
#include "Games/ZovodOda/ZovodOdaViews.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/Motions.h"
#include "ZidFramework/Play/TextTrack.h"

using namespace engine;

DESCRIBE(ZovodOdaThiefController,
         FIELDS(_minMaxRandomPositionOffset, _minMaxTimeBeforeRandomChange, _layerToCheck, _collisionRadius, _animator,
                _minimalDistanceBetweenPos, _lerpSpeed, _distanceForCheck, _objectLayer),
         OPERATIONS(Die, Win))

void ZovodOdaThiefController::Initialize(const Ref<Transform>& target, const Vector3& offset, float maxX,
                                         const Ref<ZovodOdaPlayerController>& player,
                                         const Ref<ZovodOdaParticleSystemGroupEmit>& particleEmitter, bool lerpToPos) {
  // Without an animator nothing is taken over, so a fresh thief keeps an empty _player and
  // IsInCrowd() stays false.
  if (!_animator) return;
  _animator->SetTrigger("Run");
  _isObjectAbove = false;  // as its arms now say
  _particleEmitter = particleEmitter;
  _player = player;
  _maxX = maxX;
  _movementOffset = offset;
  _target = lerpToPos ? nullptr : target;
  // An earlier glide would otherwise reach its end and put its own target into _target.
  StopAllRoutines();
  if (lerpToPos) StartRoutine(LerpToPosition(target));
}

// The target is taken by value because the routine lives on after Initialize() has returned.
Routine ZovodOdaThiefController::LerpToPosition(Ref<Transform> target) {
  // Each step starts from the present place, so the shares compound: after t = 0.2 and t = 0.5,
  // 0.8 * 0.5 = 0.4 of the way is left.
  const auto approach = [&](float t) {
    PlaceOnTrack(Lerp(GetTransform().GetPosition(), target->GetPosition() + _movementOffset + _currentRandomOffset, t));
  };
  co_await Glide(VectorUtilityZid::Random(_minMaxTimeBeforeRandomChange), approach, GlideStart::NextFrame);
  // The offset that the glide aimed at becomes the start of the first wander, so the change to
  // OnFrame() makes no jump.
  SetRandomOffset();
  _target = target;
}

void ZovodOdaThiefController::PlaceOnTrack(Vector3 position) {
  position.x = Clamp(position.x, -_maxX, _maxX);
  GetTransform().SetPosition(position);
}

void ZovodOdaThiefController::OnFrame() {
  if (!_target) return;
  _timer -= Time::Step;
  if (_timer <= 0) SetRandomOffset();
  // The share grows from 0 to 1 as the timer runs down: of 2 seconds with 0.5 left it is 0.75. A
  // new offset starts from the old one, which keeps the path unbroken.
  const Vector3 wander = Lerp(_lastRandomOffset, _currentRandomOffset, InverseLerp(_currentMaxTimer, 0, _timer));
  PlaceOnTrack(_target->GetPosition() + _movementOffset + wander);
}

void ZovodOdaThiefController::SetRandomOffset() {
  _lastRandomOffset = _currentRandomOffset;
  _currentRandomOffset = GetRandomVector();
  _timer = _currentMaxTimer = VectorUtilityZid::Random(_minMaxTimeBeforeRandomChange);
}

Vector3 ZovodOdaThiefController::GetRandomVector() const {
  // Ahead reaches to 1 but back just to -0.5, so the thief tends forwards. Normalizing leaves the
  // distance to the range of _minMaxRandomPositionOffset alone.
  const Vector3 way{Random::Range(-1.f, 1.f), 0, Random::Range(-0.5f, 1.f)};
  return way.Normalized() * VectorUtilityZid::Random(_minMaxRandomPositionOffset);
}

void ZovodOdaThiefController::OnLateFrame() {
  TurnAlongMovement(GetTransform(), _lastPos, _minimalDistanceBetweenPos, _lerpSpeed);
}

void ZovodOdaThiefController::OnPhysicsStep() {
  if (!_target) return;
  // One place is enough, since a single touch kills.
  Ref<Collider> deadly[1];
  const Vector3 position = GetTransform().GetPosition();
  if (Physics::OverlapSphereInto(deadly, position, _collisionRadius, _layerToCheck) > 0) {
    Die();
  } else {
    LookForLoot();
  }
}

void ZovodOdaThiefController::LookForLoot() {
  const Hit loot = Physics::Raycast({GetTransform().GetPosition(), Vector3::Up}, _distanceForCheck, _objectLayer);
  // Goes on only when the answer has changed, or the trigger would be set again in each physics
  // step.
  if (static_cast<bool>(loot) == _isObjectAbove) return;
  _isObjectAbove = !_isObjectAbove;
  _animator->SetTrigger(_isObjectAbove ? "Carry" : "Run");
}

void ZovodOdaThiefController::Die() {
  // A second call ends here, so one thief is lost once.
  if (!_target) return;
  _target = nullptr;  // it is there until the frame ends
  _isDead = true;
  _particleEmitter->Play(GetTransform().GetPosition());
  Destroy(&GetObject());
  _player->LoseThief(this);
}

void ZovodOdaThiefController::Win() {
  if (_animator) _animator->SetTrigger("Win");
}

void ZovodOdaThiefController::OnDrawLines() {
  Lines::Color = _isObjectAbove ? Color::Green : Color::Red;
  Lines::Ray(GetTransform().GetPosition(), Vector3::Up * _distanceForCheck);
}
