#pragma once

#include "Engine/Interface/Graphic.h"
#include "Engine/Navigation/Navigation.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/DodazuVA/DodazuVAStats.h"
#include "Games/DodazuVA/DodazuVATargeting.h"
#include "Games/DodazuVA/DodazuVAWeapon.h"

class DodazuVAKillZoneTracker;

// What takes an agent's colour.
class DodazuVARenderingTracker : public engine::Component {
 public:
  engine::Ref<engine::Renderer> Renderer;
  engine::Ref<engine::ParticleSystem> MovePS;
  engine::Ref<engine::Renderer> WeaponRenderer;
  std::vector<engine::Ref<engine::Graphic>> GraphicList;

  void SetRendererMaterial(const engine::Ref<engine::Material>& m);
  void SetGraphicColor(const engine::Color& c);
  void SetMovePSColor(const engine::Color& c);
  void SetWeaponRendererActive(bool value);
  COMPONENT(DodazuVARenderingTracker, engine::Component)
};

// One who takes part in the match.
class DodazuVAAgent : public engine::Component, public IDamageSource {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Ref<DodazuVAStats> Stats;
  engine::Ref<DodazuVATargeting> Targeting;
  engine::Ref<DodazuVAWeapon> Weapon;
  engine::Ref<DodazuVAKillZoneTracker> KillZoneTracker;  // may be none
  engine::Ref<engine::Collider> MyCollider;
  engine::Ref<DodazuVARenderingTracker> RenderingTracker;

  int KillCount = 0;
  bool IsDead = false;

  void OnReset() override;
  void OnEnabled() override;
  void OnDisabled() override;
  virtual void OnVitalStatEmptyListener(IDamageSource* source);
  virtual void Setup();
  virtual void Stop();

  bool IsPlayer() const;
  float GetDistanceToTarget() const;
  COMPONENT(DodazuVAAgent, engine::Component)
};

// The agent that the joystick moves.
class DodazuVAPlayer : public DodazuVAAgent {
 public:
  float Speed = 3;  // metres per second at full deflection

  void Move(const engine::Vector2& offset);  // the joystick's: x is positive to the left
  void RotateToTransform(const engine::Transform& source, const engine::Transform& t);
  void StopMovement();
  void Stop() override;
  COMPONENT(DodazuVAPlayer, DodazuVAAgent)
};

// An enemy: walks up to its target, stands and shoots, and runs from the kill zone.
class DodazuVAAI : public DodazuVAAgent {
 public:
  engine::Ref<engine::NavigationAgent> MyNavMeshAgent;
  bool TrackPlayerOnEnable = true;  // its first target is the player
  float RetargetPeriod = 0.25f;     // seconds
  bool UseManualStop = true;
  float ManualMoveStopDistance = 3;  // metres, like the next
  float ManualMoveStartDistance = 4;
  float RotationLerpSpeed = 5;  // share of the turn per second
  float ManualFireDistance = 5;
  float ManualFireStopDistance = 6;
  float DelayFromKillToDisappear = 2;  // seconds

  engine::NavigationPath Path;
  bool CanUpdate = false;
  bool ShouldMoveNavmesh = false;
  float DebugAngleToTarget = 0;

  void OnReset() override;
  void Setup() override;
  void Stop() override;
  void OnPhysicsStep() override;
  void OnDrawLines() override;

 private:
  engine::Routine RetargetCRT();
  void Retarget();
  void ControlFire();
  void Stand();
  void WalkOn();

  engine::RoutineHandle _retargeting;
  COMPONENT(DodazuVAAI, DodazuVAAgent)
};
