#pragma once

// What the monster eats, and what stands in its way.

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Rigidbody.h"

// Flees down the street, stops at walls, turns back once the monster has passed, and goes when it is far ahead.
class ZovidorIvired_Stickman : public engine::Component {
 public:
  engine::Ref<engine::Animator> StickmanAnimator;  // "State": 1 runs, 2 stands
  float Speed = 0;                                 // metres per second
  engine::Vector2 MinMaxSides;                     // world x
  engine::LayerMask LayerMask;                     // where it looks for walls

  void StartPanic(const engine::Ref<engine::Transform>& target);
  void TweenNull() { _tween = {}; }

  void OnFirstFrame() override;
  void OnPhysicsStep() override;

 private:
  engine::Routine Steering();
  void SetRunning(bool isRunning);
  void TurnTo(float heading);
  void KeepToStreet();

  bool _isRunnin = false;
  bool _runninBack = false;
  bool _isSteering = false;
  float _rotation = 0;
  engine::Tween _tween;
  engine::Ref<engine::Transform> _target;
  COMPONENT(ZovidorIvired_Stickman, engine::Component)
};

// On a collider tagged "Wall": swaps a building for its broken copy, whose parts fly apart.
class ZovidorIvired_Building : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Building, BuildingFractured;
  engine::Ref<engine::ParticleSystem> DestroyVFX;
  std::vector<engine::Ref<engine::Rigidbody>> Parts;

  void DestroyBuilding(const engine::Vector3& where);
  static void Smash(engine::Collider& wall, const engine::Vector3& where);  // its building, once
  COMPONENT(ZovidorIvired_Building, engine::Component)
};
