/*
 * Moves all that shoots at the monster: a fixed cannon, a driving tank, a helicopter, and the
 * sensors that wake the last two. Launch arms a Shot, Fly carries it on in each frame and sweeps
 * the stretch it covered, Strike decides what a hit does, and End frees the Shot again. Routines
 * do the timing, while flags such as CanShoot and _canShoot tell the frame and physics callbacks
 * what is allowed. Aiming needs a Target, which the sensors hand over.
 */
#include "Games/ZovidorIvired/ZovidorIviredArmy.h"

#include <array>

#include "Engine/Platform/Log.h"
#include "Games/ZovidorIvired/ZovidorIviredMonster.h"
#include "Games/ZovidorIvired/ZovidorIviredStreet.h"
#include "ZidFramework/Play/Turning.h"

using namespace engine;
using Turning::SetYaw;
using Turning::YawOf;

namespace {

bool IsMonster(const Collider& collider) { return collider.GetObject().Tag == "Player"; }
void Jolt(float magnitude) { ZovidorIvired_Core::Instance->CameraShake(0.1f, magnitude); }

// The turret's left, in straight lines between its four main directions.
Vector3 TiltFor(float yaw) {
  // Yaw 0 gives (-1, 0, 0) and yaw 90 gives (0, 0, 1); yaw 45 gives (-0.5, 0, 0.5), which is
  // shorter than 1.
  return {std::abs(DeltaAngle(0, yaw)) / 90 - 1, 0, 1 - std::abs(DeltaAngle(90, yaw)) / 90};
}

}  // namespace

// --------------------------------------------------------------------------------------------------------- projectiles

DESCRIBE(ZovidorIviredShooter, FIELDS(HitMVFX, HitVFX, FireSFX, ImpactSFX))

void ZovidorIviredShooter::Launch(Shot& shot, const Ref<Transform>& projectile, const Vector3& position,
                                  const Quaternion& rotation) {
  shot = {projectile, position};
  projectile->SetPositionAndRotation(position, rotation);
  projectile->GetObject().SetActive(true);
  FireSFX->Play();
}

// Does nothing to a shot that has already ended, so the timers may call it after a hit. Fly skips
// an empty shot.
void ZovidorIviredShooter::End(Shot& shot) {
  if (shot.Projectile) shot.Projectile->GetObject().SetActive(false);
  shot.Projectile = nullptr;
}

void ZovidorIviredShooter::Fly(Shot& shot, float velocity, Ammunition ammunition) {
  if (!shot.Projectile) return;
  const Vector3 forward = shot.Projectile->GetForward();
  shot.Projectile->Translate(forward * (velocity * Time::Step));
  // The sweep runs from the previous position to the new one, or a fast shot could jump over a
  // thin wall: at 50 metres per second and 0.02 seconds a frame it moves a full metre.
  const Vector3 to = shot.Projectile->GetPosition(), from = std::exchange(shot.LastPosition, to);
  std::array<Hit, 5> hits;
  const int count = Physics::SphereCastInto(hits, {from, forward}, 0.2f, Distance(from, to));
  for (int i = 0; i < count; ++i) {
    if (!Strike(*hits[i].Collider, to, ammunition)) continue;
    End(shot);
    ImpactSFX->Play();
    // A cannon shell has ended as well, but still strikes the other colliders of this sweep, of
    // which there are at most five.
    if (ammunition != Ammunition::CannonShell) return;
  }
}

// Tells whether the collider stops the shot. Shells pass the ground, where only a rocket bursts,
// and other tags stop nothing.
bool ZovidorIviredShooter::Strike(Collider& collider, const Vector3& position, Ammunition ammunition) {
  const std::string& tag = collider.GetObject().Tag;
  if (tag == "Player") {
    PlayOn(*HitMVFX, collider, position);
    if (const auto growth = OwnerOf<ZovidorIvired_MonsterGrowth>(collider)) growth->GetSmaller();
    Jolt(0.2f);
  } else if (tag == "Wall") {
    ZovidorIvired_Building::Smash(collider, PlayOn(*HitVFX, collider, position));
  } else if (tag == "Ground" && ammunition == Ammunition::Rocket) {
    PlayOn(*HitVFX, collider, position);
    Jolt(0.5f);
  } else {
    return false;
  }
  return true;
}

Vector3 ZovidorIviredShooter::PlayOn(ParticleSystem& effect, const Collider& collider, const Vector3& near) {
  const Vector3 point = collider.ClosestPoint(near);
  effect.GetTransform().SetPosition(point);
  effect.Play();
  return point;
}

// -------------------------------------------------------------------------------------------------------------- cannon

DESCRIBE(ZovidorIvired_Cannon,
         FIELDS(CannonEnd, CannonAim, Shell, ShellVelocity, CannonFireRate, ShotVFX, Layer, CannonAnime))

void ZovidorIvired_Cannon::OnFrame() {
  if (_isReadyForNextShot) {
    // Only the nearest collider on Layer counts, so a building on that layer hides the monster.
    const Hit seen = Physics::Raycast({CannonAim->GetPosition(), CannonAim->GetForward()}, 60, Layer);
    if (seen && IsMonster(*seen.Collider)) StartRoutine(Shoot());
  }
  Fly(_shot, ShellVelocity, Ammunition::CannonShell);
}

Routine ZovidorIvired_Cannon::Shoot() {
  // Stays false up to the last line, or OnFrame would launch the one shell again while it flies.
  _isReadyForNextShot = false;
  Launch(_shot, Shell, CannonEnd->GetPosition(), CannonEnd->GetRotation());
  CannonAnime->Play("ZovidorIVired_CannonRecoil");
  Jolt(0.5f);
  ShotVFX->Play();
  co_await Seconds(1);
  // The shell has one second, so ShellVelocity is also its range in metres. With a CannonFireRate
  // of 2, shots are about 3 seconds apart.
  End(_shot);
  co_await Seconds(CannonFireRate);
  _isReadyForNextShot = true;
}

// ---------------------------------------------------------------------------------------------------------------- tank

DESCRIBE(ZovidorIvired_Tank,
         FIELDS(Cannon, CannonEnd, Turret, Body, Shell, Target, ShellVelocity, ShotVFX, MachineGun, AimSpeed, CanShoot,
                IsRapidFire, ShotShaking, ShotShakingFactor, TankTopSpeed, TankAcceleration, SteringSpeed, Waypoints),
         OPERATIONS(StartMoving, ChangePoint, Aim))

void ZovidorIvired_Tank::StartMoving() {
  // The monster may enter the sensor again during the drive; ChangePoint would then skip a
  // waypoint.
  if (_canMove) return;
  _canMove = CanShoot = true;
  ChangePoint();
}

// While _canMove is true, _currentPoint is one more than the index of the waypoint ahead, and
// OnPhysicsStep relies on that. Past the last waypoint _canMove is cleared.
void ZovidorIvired_Tank::ChangePoint() {
  if (_currentPoint < std::ssize(Waypoints)) {
    // Otherwise two routines would set the yaw of Body against each other.
    StopRoutine(_turning);
    _turning = StartRoutine(GotoPoint(Waypoints[_currentPoint]->GetPosition()));
  } else {
    _canMove = false;
  }
  ++_currentPoint;
}

Routine ZovidorIvired_Tank::GotoPoint(Vector3 point) {
  const float goal = YawOf(point - Body->GetPosition());
  // Degrees per frame, fixed when the turn starts: 90 degrees per second at 0.02 seconds make 1.8.
  // While time stands still the step is 0, which would give no turn at all, hence the physics
  // step.
  const float turn = SteringSpeed * (Time::Step > 0 ? Time::Step : Time::PhysicsStep);
  for (float yaw = Body->GetEuler().y; std::abs(DeltaAngle(yaw, goal)) > 1;) {
    yaw += Clamp(DeltaAngle(yaw, goal), -turn, turn);
    SetYaw(*Body, yaw);
    co_await NextFrame();
    while (Time::Step == 0) co_await NextFrame();
  }
}

void ZovidorIvired_Tank::OnPhysicsStep() {
  if (CanShoot) Aim();
  const bool isDriving = _canMove;
  if (isDriving && Distance(Body->GetPosition(), Waypoints[_currentPoint - 1]->GetPosition()) < 2) ChangePoint();
  _tankSpeed = MoveTowards(_tankSpeed, isDriving ? TankTopSpeed : 0, TankAcceleration);
  if (_tankSpeed > 0) Body->Translate(Body->GetForward() * _tankSpeed);
}

void ZovidorIvired_Tank::Aim() {
  if (!Target) return;
  const float goal = YawOf(Target->GetPosition() - Body->GetPosition()), yaw = Turret->GetEuler().y;
  SetYaw(*Turret, MoveTowards(yaw, goal, AimSpeed));
  // Here yaw is still the angle before the move, so a difference within AimSpeed means that the
  // turret has just reached the goal: at an AimSpeed of 2, one that was 1.5 degrees off may fire.
  if (std::abs(goal - yaw) > AimSpeed) {
    StopMachineGun();
  } else if (!IsRapidFire) {
    if (!_isShooting) StartRoutine(Shoot());
    // Holds the turret still until Shoot allows it again, two seconds after its start.
    CanShoot = false;
  } else if (!MachineGun->IsPlaying()) {
    MachineGun->Play();
    FireSFX->Play();
  }
}

void ZovidorIvired_Tank::StopMachineGun() {
  // FireSFX sounds for shells too, so it is cut only if the machine gun was playing.
  if (!MachineGun || !MachineGun->IsPlaying()) return;
  MachineGun->Stop();
  FireSFX->Stop();
}

Routine ZovidorIvired_Tank::Shoot() {
  _isShooting = true;
  co_await Seconds(0.5f);
  Launch(_shot, Shell, CannonEnd->GetPosition(), CannonEnd->GetRotation());
  Jolt(0.5f);
  ShotVFX->Play();
  StartRoutine(ShotShake());
  co_await Seconds(1);
  End(_shot);
  co_await Seconds(0.5f);
  CanShoot = true;
  _isShooting = false;
}

Routine ZovidorIvired_Tank::ShotShake() {
  constexpr int kSteps = 50;
  Vector3 tilt = TiltFor(Turret->GetLocalEuler().y);
  for (int i = 0; i < kSteps; ++i) {
    co_await Seconds(0.01f);
    // Scales the tilt of the step before, not the first one: a product of 0.9 leaves 0.9, then
    // 0.81.
    tilt = tilt * (ShotShaking.Evaluate(static_cast<float>(i) / kSteps) * ShotShakingFactor);
    // The yaw is read anew, because GotoPoint may be steering the body meanwhile.
    Body->SetLocalEuler({tilt.x, Body->GetLocalEuler().y, tilt.z});
  }
}

void ZovidorIvired_Tank::OnFrame() {
  Fly(_shot, ShellVelocity, Ammunition::TankShell);
  // The monster is well past: for a tank at z 40, beyond z 55. Only the component goes, so the gun
  // is stopped first.
  if (!Target || Target->GetPosition().z - Body->GetPosition().z <= 15) return;
  StopMachineGun();
  Destroy(Ref<Component>(this));
}

DESCRIBE(ZovidorIvired_TankSensor, FIELDS(Tank))

void ZovidorIvired_TankSensor::OnTriggerEnter(Collider& other) {
  // The tank may have destroyed itself in OnFrame, or been switched off when the monster ran into
  // it.
  if (!IsMonster(other) || !Tank || !Tank->IsOnActiveObject()) return;
  Tank->Target = &other.GetTransform();
  Tank->StartMoving();
}

void ZovidorIvired_TankSensor::OnTriggerExit(Collider& other) {
  if (IsMonster(other) && Tank) Tank->CanShoot = false;
}

// ---------------------------------------------------------------------------------------------------------- helicopter

DESCRIBE(ZovidorIvired_Choppa,
         FIELDS(FlorPositionTrans, HeightPositionTrans, BodyRotTrans, MainPropTrans, SidePropTrans, Target, HeliHeight,
                PropSpeed, PropAcc, HeliDust, MachineGun1, MachineGun2, DedVFX, HeliAnimator, Rocket1, Rocket2,
                Rocket1Start, Rocket2Start, RocketVelocity, Fire2SFX),
         OPERATIONS(StartHeli, FireRocket))

void ZovidorIvired_Choppa::StartHeli() {
  if (!FlorPositionTrans) return;  // it has crashed
  _canFly = true;
  StartRoutine(HeliStarter());
}

// Counted from the start, the dust comes after 0.3 seconds, the levelling after 1.5, the climb
// after 2.5 and the guns after 5.5.
Routine ZovidorIvired_Choppa::HeliStarter() {
  StartRoutine(HeliProps());
  co_await Seconds(0.3f);
  HeliDust->Play();
  co_await Seconds(1.2f);
  const Vector3 parked = BodyRotTrans->GetEuler();
  RotateTo(BodyRotTrans, Vector3(parked.x, parked.y, 0), 2);
  co_await Seconds(1);
  MoveTo(HeightPositionTrans, Axis::Y, HeliHeight, 3);
  co_await Seconds(3);
  HeliAnimator->Play("ZovidorIVired_Heli_Hover");
  // Hover uses Target unchecked, so _canShoot must stay false without one.
  if (!Target) {
    LogError(GetObject().Name, " has no target");
    co_return;
  }
  _canShoot = true;
  // The lead along z alone: a monster at 10 and a helicopter at 30 give -20, so Hover steers for a
  // point 20 metres ahead of the monster.
  _distance = {0, 0, Target->GetPosition().z - GetTransform().GetPosition().z};
  MachineGun1->Play();
  MachineGun2->Play();
  Fire2SFX->Play();
  StartRoutine(RocketsLanser());
}

Routine ZovidorIvired_Choppa::HeliProps() {
  while (_mainPropSpeed < PropSpeed) {
    _mainPropSpeed += PropAcc * Time::Step;
    co_await NextFrame();
  }
}

Routine ZovidorIvired_Choppa::RocketsLanser() {
  co_await Seconds(1);
  while (_canShoot) {
    FireRocket();
    co_await Seconds(0.2f);
    FireRocket();
    co_await Seconds(3);
  }
}

void ZovidorIvired_Choppa::FireRocket() {
  // The second rocket of a pair takes _shot2 only while the first still flies. With both in the
  // air, nothing is fired.
  const bool isFirst = !_shot1.Projectile;
  const Ref<Transform> start = isFirst ? Rocket1Start : Rocket2Start;
  if ((!isFirst && _shot2.Projectile) || !start || !Target) return;
  const Vector3 from = start->GetPosition();
  Launch(isFirst ? _shot1 : _shot2, isFirst ? Rocket1 : Rocket2, from,
         Quaternion::LookRotation(Target->GetPosition() + Vector3::Up - from));
}

void ZovidorIvired_Choppa::OnPhysicsStep() {
  if (_canFly) {
    SidePropTrans->SetLocalEuler(SidePropTrans->GetLocalEuler() + Vector3::Forward * _mainPropSpeed);
    MainPropTrans->SetLocalEuler(MainPropTrans->GetLocalEuler() + Vector3::Up * _mainPropSpeed);
  }
  if (_canShoot) Hover();
}

void ZovidorIvired_Choppa::Hover() {
  Transform& anchor = *FlorPositionTrans;
  const Vector3 target = Target->GetPosition(), euler = anchor.GetEuler();
  anchor.SetPosition(Lerp(anchor.GetPosition(), target - _distance, 0.02f));
  // The direction from monster to helicopter, so that the model, which looks along -z, faces the
  // monster.
  const Quaternion away = Quaternion::Euler(euler.x, YawOf(anchor.GetPosition() - target), euler.z);
  anchor.SetRotation(Slerp(anchor.GetRotation(), away, 0.03f));
  // Reversed like the body: -z points one metre to the monster's left. Both guns take the first
  // one's angle.
  const Quaternion guns =
      Quaternion::LookRotation(MachineGun1->GetTransform().GetPosition() - target + Target->GetRight());
  MachineGun1->GetTransform().SetRotation(guns);
  MachineGun2->GetTransform().SetRotation(guns);
}

void ZovidorIvired_Choppa::OnFrame() {
  Fly(_shot1, RocketVelocity, Ammunition::Rocket);
  Fly(_shot2, RocketVelocity, Ammunition::Rocket);
}

void ZovidorIvired_Choppa::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Wall" || !FlorPositionTrans) return;
  ZovidorIvired_Building::Smash(other, PlayOn(*DedVFX, other, BodyRotTrans->GetPosition()));
  Destroy(&FlorPositionTrans->GetObject());
  StopAllRoutines();  // a take-off too
  // Hover would reach for the destroyed FlorPositionTrans if _canShoot stayed true.
  _canShoot = _canFly = false;
  ImpactSFX->Play();
  Fire2SFX->Stop();
}

DESCRIBE(ZovidorIvired_ChoppaSensor, FIELDS(Heli))

void ZovidorIvired_ChoppaSensor::OnTriggerEnter(Collider& other) {
  if (!IsMonster(other) || !Heli) return;
  Heli->Target = &other.GetTransform();
  Heli->StartHeli();
}
