#pragma once

#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Games/RiradaDov/RiradaDovGameManager.h"

// Hears the beats of its kind while a zone tagged Waypoint overlaps it.
class RiradaDovGenericObstacle : public engine::Component, public IRiradaDovBeatListener {
 public:
  void OnCreated() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 protected:
  float _moveDuration = 0;  // seconds
  RiradaDovHurdle _hurdleType = RiradaDovHurdle::Obstacles;
  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::RoutineHandle _move;
  COMPONENT(RiradaDovGenericObstacle, engine::Component)
};

// A cube of the track: floor, or a wall or a hole that jumps on its beats and glides back.
class RiradaDovTrackObstacle : public RiradaDovGenericObstacle {
 public:
  void Initialize(const RiradaDovLevelDataSerializable::SpawnInfo& info,
                  const RiradaDovGameManager::MaterialSet& initialMaterials,
                  const engine::Ref<engine::Material>& currencyMaterial);
  void BeatHappened(int index) override;

  void OnCreated() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnDestroyed() override;

 private:
  void Wear(const RiradaDovGameManager::MaterialSet& materials);
  engine::Routine Move();

  float _holeBackTimeMultiplier = 1;  // on the move's duration, where the template's own kind is Holes
  engine::Ref<engine::SceneObject> _coinTemplate;
  engine::Ref<engine::Transform> _coinPosition;
  float _playerCollisionDelta = 0;  // metres that a wall must be ahead for a hit to count

  bool _isDangerous = false;
  bool _moveable = false;
  int _beatModulo = 1;
  int _offset = 0;
  float _duration = 0;
  engine::Vector3 _startPosition, _goalPosition;
  engine::Ref<engine::SceneObject> _spawnedCoin;
  COMPONENT(RiradaDovTrackObstacle, RiradaDovGenericObstacle)
};

// A coin that bobs, and plays its note when the collider tagged PlayerWaterGun takes it.
class RiradaDovCollectableController : public engine::Component {
 public:
  void Initialize(int noteIndex, const engine::Ref<engine::Material>& material);
  float GetCoinHeight() const { return _coinHeight; }
  void SetCoinHeight(float height);

  void OnCreated() override;
  void OnLateFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  float _yOscilationRange = 0;  // metres up and down
  float _oscilationPeriod = 0;  // seconds

  int _noteIndex = 0;
  float _coinHeight = 0;
  float _oscilationSpeed = 0;
  engine::Vector3 _startPosition;
  COMPONENT(RiradaDovCollectableController, engine::Component)
};

// Lies below the whole track.
class RiradaDovDeathZoneTrigger : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  float _deathZoneDepth = 1;  // metres
  COMPONENT(RiradaDovDeathZoneTrigger, GameplayBehaviourBase)
};
