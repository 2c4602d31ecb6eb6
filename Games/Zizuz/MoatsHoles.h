#pragma once

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/SceneEvent.h"

// A hole: it stands in for a tile, and fills with water.
class MoatsHoleIndicator : public engine::Component {
 public:
  engine::SceneEvent OnPlaced;

  const engine::Ref<engine::SceneObject>& GetTile() const { return _tile; }
  void SetTile(const engine::Ref<engine::SceneObject>& tile);  // hides it, and brings the last one back
  void Initialize(float dimension);
  void Place(const engine::Ref<engine::SceneObject>& tile);
  void ShutOff();
  void Clear();
  void ChangeTriggerState(bool isEnabled);
  static float CalculateDampedOscilation(float x, float dampExp, float frequency);

  void OnCreated() override { _waterStartLocalScale = _waterTransform->GetLocalScale(); }

 private:
  engine::Routine LerpWater();

  std::vector<engine::Ref<engine::Collider>> _triggers;
  engine::Ref<engine::Transform> _waterTransform;
  float _goalWaterHeight = 0;    // its scale in y when full
  float _waterRiseTimer = 0;     // seconds
  float _sinOscilationMax = 0;   // of the wobble after that
  float _sinOscilationTime = 0;  // seconds
  float _sinFrequency = 0;       // radians a second
  float _sinDampExp = 0;         // below 0 it dies out
  engine::Ref<engine::ParticleSystem> _digParticleSystem;
  engine::Ref<engine::SceneObject> _tile;
  engine::Vector3 _waterStartLocalScale;
  engine::RoutineHandle _waterCoroutine;
  COMPONENT(MoatsHoleIndicator, engine::Component)
};

// Below a hole: it swallows the enemy who walks in, and the hole closes.
class MoatsEnemyDestructionTrigger : public engine::Component {
 public:
  engine::SceneEvent OnSwallowed;

  void OnCreated() override { _parentIndicator = FindInParents<MoatsHoleIndicator>(); }
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Ref<MoatsHoleIndicator> _parentIndicator;
  COMPONENT(MoatsEnemyDestructionTrigger, engine::Component)
};

// Digs under the finger, again and again while it is held.
class MoatsInputManager : public engine::Component {
 public:
  void OnFrame() override;

 private:
  engine::Routine RaycastCoroutine();

  engine::LayerMask _blockLayer;  // of the tiles that can be dug
  float _raycastDelay = 0;        // seconds from dig to dig
  float _raycastRadius = 0;       // metres around the origin of the tile that was hit
  engine::RoutineHandle _raycastCoroutine;
  COMPONENT(MoatsInputManager, engine::Component)
};
