#pragma once

// Those who shoot at the monster.

#include "Engine/Animation/Animator.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Math/Curve.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Scene/Layers.h"

// The flight of shells and rockets, and what they do to the monster and to buildings.
class ZovidorIviredShooter : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> HitMVFX;  // on the monster
  engine::Ref<engine::ParticleSystem> HitVFX;   // on anything else
  engine::Ref<engine::AudioSource> FireSFX, ImpactSFX;

 protected:
  enum class Ammunition { CannonShell, TankShell, Rocket };  // the first hits all in its sweep, the last the ground too
  struct Shot {
    engine::Ref<engine::Transform> Projectile;  // none unless it flies
    engine::Vector3 LastPosition;
  };

  void Launch(Shot& shot, const engine::Ref<engine::Transform>& projectile, const engine::Vector3& position,
              const engine::Quaternion& rotation);
  void Fly(Shot& shot, float velocity, Ammunition ammunition);
  static void End(Shot& shot);
  static engine::Vector3 PlayOn(engine::ParticleSystem& effect, const engine::Collider& collider,
                                const engine::Vector3& near);

 private:
  bool Strike(engine::Collider& collider, const engine::Vector3& position, Ammunition ammunition);
  COMPONENT(ZovidorIviredShooter, engine::Component)
};

// Stands fixed, and fires whenever the monster is in its line of sight.
class ZovidorIvired_Cannon : public ZovidorIviredShooter {
 public:
  engine::Ref<engine::Transform> CannonEnd, CannonAim, Shell;
  float ShellVelocity = 0;   // metres per second
  float CannonFireRate = 0;  // seconds of reloading
  engine::Ref<engine::ParticleSystem> ShotVFX;
  engine::LayerMask Layer;  // that it sees
  engine::Ref<engine::Animator> CannonAnime;

  engine::Routine Shoot();
  void OnFrame() override;

 private:
  Shot _shot;
  bool _isReadyForNextShot = true;
  COMPONENT(ZovidorIvired_Cannon, ZovidorIviredShooter)
};

// Once woken, it drives along its waypoints and turns its turret on the monster.
class ZovidorIvired_Tank : public ZovidorIviredShooter {
 public:
  engine::Ref<engine::Transform> Cannon, CannonEnd, Turret, Body, Shell, Target;
  float ShellVelocity = 0;  // metres per second
  engine::Ref<engine::ParticleSystem> ShotVFX, MachineGun;
  float AimSpeed = 0;  // degrees per physics step
  bool CanShoot = false;
  bool IsRapidFire = false;  // a harmless machine gun instead of shells
  engine::Curve ShotShaking;
  float ShotShakingFactor = 0;
  float TankTopSpeed = 0;      // metres per physics step
  float TankAcceleration = 0;  // of those, in each step
  float SteringSpeed = 0;      // degrees per second
  std::vector<engine::Ref<engine::Transform>> Waypoints;

  void StartMoving();
  void ChangePoint();
  void Aim();
  engine::Routine GotoPoint(engine::Vector3 point);
  engine::Routine Shoot();
  engine::Routine ShotShake();

  void OnPhysicsStep() override;
  void OnFrame() override;
  void OnDisabled() override { End(_shot); }  // or the shell would hang in the air

 private:
  void StopMachineGun();

  Shot _shot;
  bool _isShooting = false;
  engine::RoutineHandle _turning;
  float _tankSpeed = 0;
  int _currentPoint = 0;  // how many were started
  bool _canMove = false;
  COMPONENT(ZovidorIvired_Tank, ZovidorIviredShooter)
};

// The trigger that wakes a tank.
class ZovidorIvired_TankSensor : public engine::Component {
 public:
  engine::Ref<ZovidorIvired_Tank> Tank;

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  COMPONENT(ZovidorIvired_TankSensor, engine::Component)
};

// A helicopter: takes off, hovers ahead of the monster and fires rockets in pairs, until it flies into a building.
class ZovidorIvired_Choppa : public ZovidorIviredShooter {
 public:
  engine::Ref<engine::Transform> FlorPositionTrans;  // on the ground below it; its model looks along -z
  engine::Ref<engine::Transform> HeightPositionTrans, BodyRotTrans, MainPropTrans, SidePropTrans, Target;
  float HeliHeight = 0;  // world y
  float PropSpeed = 0;   // degrees per physics step
  float PropAcc = 0;     // of those, in each second
  engine::Ref<engine::ParticleSystem> HeliDust, MachineGun1, MachineGun2, DedVFX;
  engine::Ref<engine::Animator> HeliAnimator;
  engine::Ref<engine::Transform> Rocket1, Rocket2, Rocket1Start, Rocket2Start;
  float RocketVelocity = 0;                   // metres per second
  engine::Ref<engine::AudioSource> Fire2SFX;  // the machine guns

  void StartHeli();
  void FireRocket();
  engine::Routine HeliStarter();
  engine::Routine HeliProps();
  engine::Routine RocketsLanser();

  void OnPhysicsStep() override;
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Hover();

  float _mainPropSpeed = 0;
  bool _canShoot = false;
  bool _canFly = false;
  Shot _shot1, _shot2;
  engine::Vector3 _distance;
  COMPONENT(ZovidorIvired_Choppa, ZovidorIviredShooter)
};

// The trigger that wakes a helicopter.
class ZovidorIvired_ChoppaSensor : public engine::Component {
 public:
  engine::Ref<ZovidorIvired_Choppa> Heli;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(ZovidorIvired_ChoppaSensor, engine::Component)
};
