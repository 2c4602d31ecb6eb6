/*
 * Puts opponents in the ball carrier's way: zones wake tacklers, tacklers run and knock the
 * carrier over, and a pitcher throws a ball independently of them. A zone readies the tacklers
 * below it on its first frame and sets them running when the carrier enters. Lanes count the
 * carrier's colliders, both for themselves and in the carrier's shared RaysOnPlayer, and that sum
 * decides when slow motion may end.
 */
#include "Games/VavododOzuvuz/VavododOzuvuz_Opponents.h"

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"
#include "Games/VavododOzuvuz/VavododOzuvuz_Core.h"
#include "Games/VavododOzuvuz/VavododOzuvuz_IKcontroller.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {
// None between levels.
Ref<VavododOzuvuz_IKcontroller> GetCarrier() {
  return VavododOzuvuz_Core::Instance ? VavododOzuvuz_Core::Instance->PlayerIK : nullptr;
}

// Callers use GetCarrier() right after this, so the tag alone isn't enough: between levels the
// answer must be no.
bool IsCarrier(const Collider& collider) { return collider.GetObject().Tag == "Player" && GetCarrier(); }
}  // namespace

// -------------------------------------------------------------------------------------------------------------- a lane

DESCRIBE(VavododOzuvuz_Ray, FIELDS(Ray, Good, Bad, PlayerCollider))

void VavododOzuvuz_Ray::OnTriggerEnter(Collider& other) {
  if (!IsCarrier(other)) return;
  Ray->SetSharedMaterial(Bad);
  // Colliders are counted, not visits: with two inside, one may leave and the lane is still
  // touched. Both counters must change together, since RaysOnPlayer is the sum over the lanes.
  ++Entered;
  ++GetCarrier()->RaysOnPlayer;
  GetCarrier()->EnterAttackZone();
}

void VavododOzuvuz_Ray::OnTriggerExit(Collider& other) {
  // Release is true once the carrier is out of all lanes, so a lane left while another is still
  // touched stays on. Entered is 0 by the time the lane is switched off, so OnDisabled gives
  // nothing back twice.
  if (!IsCarrier(other) || Entered == 0 || !Release(1)) return;
  PlayerCollider->SetEnabled(false);
  GetObject().SetActive(false);
  SetEnabled(false);
}

// A lane that is hidden hears of no exit, and would hold the carrier in slow motion for good.
void VavododOzuvuz_Ray::OnDisabled() {
  if (Entered > 0 && GetCarrier()) Release(Entered);
}

bool VavododOzuvuz_Ray::Release(int colliders) {
  Entered -= colliders;
  GetCarrier()->RaysOnPlayer -= colliders;
  if (Entered == 0) Ray->SetSharedMaterial(Good);
  if (GetCarrier()->RaysOnPlayer > 0) return false;
  GetCarrier()->ExitSlowMo();
  return true;
}

// ----------------------------------------------------------------------------------------------------------- a tackler

DESCRIBE(VavododOzuvuz_Enemy,
         FIELDS(EnemySpeed, EnemyJumpHeight, Ragdoll, TargetDir, MyAnimator, Trajectory, IsActive, Ray, IsStraightRun))

void VavododOzuvuz_Enemy::OnEnabled() {
  // The heading is fixed here, so TargetDir has to be set before the tackler is enabled.
  const bool isAimed = !IsStraightRun && TargetDir;
  _direction = isAimed ? (TargetDir->GetPosition() - GetTransform().GetPosition()).Normalized() : -Vector3::Forward;
}

void VavododOzuvuz_Enemy::OnFirstFrame() { GetTransform().SetRotation(Quaternion::LookRotation(_direction)); }

void VavododOzuvuz_Enemy::OnFrame() {
  if (IsActive && !_hasCollided) GetTransform().Translate(_direction * (EnemySpeed * Time::Step));
}

void VavododOzuvuz_Enemy::OnTriggerEnter(Collider& other) {
  if (Ragdoll->IsDead()) return;  // its trigger stays where it fell
  if (IsCarrier(other)) Tackle();
  if (other.GetObject().Tag == "Platform" && EnemyJumpHeight != 0) {
    MoveTo(&GetTransform(), Axis::Y, EnemyJumpHeight, 0.2f).Ease(Ease::OutSine);
    MyAnimator->SetTrigger("Jump");
  }
}

void VavododOzuvuz_Enemy::Tackle() {
  _hasCollided = true;
  GetCarrier()->Die();
  // The body takes over the velocity of the run and so falls the way it was going.
  Ragdoll->Die(_direction * EnemySpeed);
  Trajectory->SetActive(false);
  GameplayManager::Instance->GameOver();
}

// -------------------------------------------------------------------------------------------------------------- a zone

DESCRIBE(VavododOzuvuz_EnemyAttack, FIELDS(SlowMoTime))

void VavododOzuvuz_EnemyAttack::OnFirstFrame() {
  for (const auto& child : GetTransform().GetChildren()) {
    const auto attacker = child->Find<VavododOzuvuz_Enemy>();
    if (!attacker) {
      LogError(child->GetObject().Name, " in ", GetObject().Name, " is no tackler");
      continue;
    }
    // The target comes before enabling, because OnEnabled reads it.
    _attackers.push_back(attacker);
    attacker->TargetDir = &GetTransform();
    attacker->SetEnabled(true);
  }
}

void VavododOzuvuz_EnemyAttack::OnTriggerEnter(Collider& other) {
  // The carrier test comes first, so that other colliders don't use up the single entry.
  if (!IsCarrier(other) || std::exchange(_hasEntered, true)) return;
  for (const auto& attacker : _attackers) {
    attacker->IsActive = true;
    attacker->Trajectory->SetActive(true);
  }
  GetCarrier()->SlowMoTime = SlowMoTime;
  _player = &GetCarrier()->GetTransform();
  StartRoutine(KillTime());
}

// Polls until the carrier is more than 2 past the zone in z: for a zone at 30, beyond 32.
Routine VavododOzuvuz_EnemyAttack::KillTime() {
  while (_player->GetPosition().z <= GetTransform().GetPosition().z + 2) co_await Seconds(0.2f);
  for (const auto& attacker : _attackers) {
    attacker->Trajectory->SetActive(false);
    attacker->Ragdoll->Die(Vector3::Forward * -attacker->EnemySpeed);
    attacker->SetEnabled(false);
  }
}

// ----------------------------------------------------------------------------------------------------------- a pitcher

DESCRIBE(VavododOzuvuz_BaseballBall, FIELDS(Ball, Destination, BallSpeed, MyLineRenderer, BallTrajectory, MyAnimator),
         OPERATIONS(ReleaseBall))

void VavododOzuvuz_BaseballBall::ReleaseBall() {
  constexpr int kPoints = 100;
  _isFlying = true;
  Ball->SetParent(GetTransform().GetParent());
  _lastPos = Ball->GetPosition();
  const Vector3 way = Destination->GetPosition() - _lastPos;
  _ballDirection = way.Normalized();
  _distance = way.Length();
  std::vector<Vector3> points;
  for (int i = 0; i < kPoints; ++i) {
    const Vector3 onLine = _lastPos + way * (static_cast<float>(i) / kPoints);
    points.push_back(Lift(onLine, onLine));
  }
  MyLineRenderer->SetPoints(points);
}

void VavododOzuvuz_BaseballBall::OnFrame() {
  if (_isFlying) {
    // _lastPos stays on the straight line and the curve is applied to a copy, so its factor
    // doesn't build up from frame to frame.
    _lastPos += _ballDirection * (BallSpeed * Time::Step);
    Ball->SetPosition(Lift(_lastPos, Ball->GetPosition()));
  }
  if (Input::IsKeyPressed(KeyCode::Space)) MyAnimator->SetTrigger("Hit");
}

// With half the way left, a line height of 2 and a curve value of 1.5 at 0.5, the result is a
// height of 3. A distance of 0 reads the curve at 0 instead of dividing by it.
Vector3 VavododOzuvuz_BaseballBall::Lift(Vector3 onLine, const Vector3& before) const {
  onLine.y *= BallTrajectory.Evaluate(_distance > 0 ? Distance(before, Destination->GetPosition()) / _distance : 0);
  return onLine;
}
