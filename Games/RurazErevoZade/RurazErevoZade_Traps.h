#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/SceneEvent.h"

// A trap puts on its show when it is tapped. How the dummy dies of it is told by a letter in the name of its object.
class RurazErevoZade_TrapAbstract : public engine::Component {
 public:
  // The sixteenth letter of a collider's name: E a barrel, M a manhole, H a hydrant, C a crane, F a wire, X a saw.
  static char GetKind(const engine::Collider& collider);

  engine::Ref<engine::Animator> ACtrl;  // the highlight: it runs while this is the next trap
  engine::SceneEvent OnSprung;          // for its sound

  void Activate();  // once; later taps change nothing
  void Highlight(bool isOn);

 private:
  virtual void Spring() = 0;

  bool _isSprung = false;
  COMPONENT(RurazErevoZade_TrapAbstract, engine::Component)
};

// A saw that slides across the street.
class RurazErevoZade_Cirkular : public RurazErevoZade_TrapAbstract {
 public:
  engine::Ref<engine::Animator> AC;

 private:
  void Spring() override;
  COMPONENT(RurazErevoZade_Cirkular, RurazErevoZade_TrapAbstract)
};

// A pole whose wire drops into a puddle.
class RurazErevoZade_ElectricPole : public RurazErevoZade_TrapAbstract {
 public:
  std::vector<engine::Ref<engine::Rigidbody>> WireRBs;
  engine::Ref<engine::ParticleSystem> Sparks;
  engine::Ref<engine::SceneObject> PudleCol;  // is switched on when the wire is down

 private:
  void Spring() override;
  COMPONENT(RurazErevoZade_ElectricPole, RurazErevoZade_TrapAbstract)
};

// A hanging container that drops, and bursts on the "Ground".
class RurazErevoZade_TrapCrane : public RurazErevoZade_TrapAbstract {
 public:
  engine::Ref<engine::ParticleSystem> VFX;
  std::vector<engine::Ref<engine::SceneObject>> ContainerPieces;  // each with a disabled box collider
  engine::Ref<engine::Rigidbody> RB;                              // while it falls

  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void Spring() override;
  void SwitchPieceColliders(bool isOn);
  engine::Routine CleanUpCRT();

  bool _hasLanded = false;
  COMPONENT(RurazErevoZade_TrapCrane, RurazErevoZade_TrapAbstract)
};

// A barrel. Its collider is the zone in which it kills.
class RurazErevoZade_TrapExplosion : public RurazErevoZade_TrapAbstract {
 public:
  engine::Ref<engine::MeshRenderer> Canister;
  engine::Ref<engine::ParticleSystem> Explosion;

 private:
  void Spring() override;
  COMPONENT(RurazErevoZade_TrapExplosion, RurazErevoZade_TrapAbstract)
};

// A hydrant that lets its water out.
class RurazErevoZade_TrapHydrant : public RurazErevoZade_TrapAbstract {
 public:
  engine::Ref<engine::Animator> MyAnimator;
  bool IsOpen = false;
  engine::Ref<engine::ParticleSystem> Water;

 private:
  void Spring() override;
  COMPONENT(RurazErevoZade_TrapHydrant, RurazErevoZade_TrapAbstract)
};

// A manhole whose lid opens.
class RurazErevoZade_TrapManhole : public RurazErevoZade_TrapAbstract {
 public:
  engine::Ref<engine::Animator> MyAnimator;
  bool IsOpen = false;

 private:
  void Spring() override;
  COMPONENT(RurazErevoZade_TrapManhole, RurazErevoZade_TrapAbstract)
};
