#pragma once

#include <array>

#include "Engine/Animation/Animator.h"
#include "Engine/Particles/ParticleRenderer.h"
#include "Games/RudezeVozuzud/RudezeVozuzudMissionBase.h"
#include "ZidFramework/Core/InputManagers.h"

// A pile of leaves: particles near the janitor, a still mesh elsewhere.
class RudezeVozuzudParticlesBake : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> System;
  engine::Ref<engine::MeshFilter> Filter;
  engine::Ref<engine::MeshRenderer> Renderer;
  bool BakeOnStart = true;
  float SimulateOnStartTime = 0;  // seconds

  void BakeToMesh();
  void Unpause();

  void OnCreated() override;
  void OnFirstFrame() override;

 private:
  inline static std::vector<engine::Vector3> VERTEX_CACHE;

  engine::Ref<engine::Mesh> _bakedMesh;
  engine::Ref<engine::ParticleRenderer> _particleRenderer;
  COMPONENT(RudezeVozuzudParticlesBake, engine::Component)
};

// The janitor walks along z from pile to pile, and the stick aims his blower until each has left the path.
class RudezeVozuzudBlowLeaf : public RudezeVozuzudMissionBase {
 public:
  engine::Ref<engine::Rigidbody> MyRigidbody;
  float MovingSpeed = 0;                    // times the physics step gives metres a second
  engine::Ref<engine::Transform> RotatorX;  // the nozzle's pivot
  engine::Vector3 MovingDirection;
  engine::Vector3 AngleBoundsMin;  // degrees of pitch and yaw, around 170 and 180
  engine::Vector3 AngleBoundsMax;
  float AimingSpeed = 0;  // degrees in a physics step
  engine::Ref<JoystickController> Joystick;
  std::vector<engine::Ref<RudezeVozuzudParticlesBake>> Leaves;  // the nearest first
  engine::Ref<engine::Transform> BlowSpot;                      // kept where the nozzle points at the ground
  engine::Ref<engine::Transform> PosLeft, PosRight;             // the path's edges
  engine::Bounds ParticlesEnabledBounds;                        // around the body
  engine::Ref<engine::Animator> Figure;                         // its flag "Walking"; none is fine
  int currentLeafStack = 0;

  bool CheckLeafCount(const RudezeVozuzudParticlesBake& particlesBake);  // whether it is cleared
  void SetParticlesBaked(int particlesIndex, bool areBaked);

  void OnEnabled() override;
  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  void OnDrawLines() override;

 private:
  engine::Routine WakeFirstPileCRT();
  engine::Routine LeafCounter();
  void Walk();
  void Aim();
  void PlaceBlowSpot(float reach);

  std::vector<bool> _bakeFlags;
  std::array<engine::Particle, 100> _particles;
  float _posLeft = 0, _posRight = 0;
  engine::Vector3 _realRotation;
  bool _dooOnce = false;  // the end is yet to be reported
  COMPONENT(RudezeVozuzudBlowLeaf, RudezeVozuzudMissionBase)
};
