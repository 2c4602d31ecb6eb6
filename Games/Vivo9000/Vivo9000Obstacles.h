#pragma once

#include <vector>

#include "Engine/Physics/Physics.h"
#include "ZidFramework/Core/SceneEvents.h"

class Vivo9000Enemy;

// What can be broken. The level is the form or type of whoever hits it.
class Vivo9000IObstacle {
 public:
  virtual void TakeDamage(bool damagerIsPlayer, int damageLevel) = 0;

 protected:
  ~Vivo9000IObstacle() = default;
};

// Travels to and fro, and cuts all but the top form and bosses. The top form's touch knocks its blade off.
class Vivo9000CircularSawObstacle : public engine::Component, public Vivo9000IObstacle {
 public:
  void TakeDamage(bool damagerIsPlayer, int damageLevel) override;

  void OnCreated() override { _collider = Find<engine::SphereCollider>(); }
  void OnFirstFrame() override { StartRoutine(TravelCRT()); }
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine TravelCRT();
  void PlaceBase(const engine::Vector3& position);

  engine::Ref<engine::Transform> _sawBaseTransform;  // a child; it travels and spins
  engine::Ref<engine::Transform> _sawTransform;      // the blade, below the base
  engine::Ref<engine::Transform> _startPoint;
  engine::Ref<engine::Transform> _endPoint;
  float _travelLength = 2;     // seconds for one way
  float _pauseLength = 1;      // seconds at each end
  float _rotationSpeed = 800;  // degrees per second
  int _damageToPlayer = 1;
  int _score = 1;

  engine::Ref<engine::SphereCollider> _collider;
  engine::Vector3 _velocity;  // of the base, when it last travelled
  bool _isExploding = false;
  COMPONENT(Vivo9000CircularSawObstacle, engine::Component)
};

// Breaks at any damage, and lets out the enemies that it holds.
class Vivo9000CrateObstacle : public engine::Component, public Vivo9000IObstacle {
 public:
  void TakeDamage(bool damagerIsPlayer, int damageLevel) override;

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Ref<engine::SceneObject> _model;
  engine::Ref<engine::SceneObject> _brokenModel;
  std::vector<engine::Ref<Vivo9000Enemy>> _enemyTemplates;
  int _damageToPlayer = 1;
  int _score = 1;

  bool _isExploding = false;
  COMPONENT(Vivo9000CrateObstacle, engine::Component)
};

// A barrel that bursts at any damage.
class Vivo9000ExplosiveObstacle : public engine::Component, public Vivo9000IObstacle {
 public:
  void TakeDamage(bool damagerIsPlayer, int damageLevel) override;

 private:
  engine::Ref<engine::SceneObject> _vfx;  // its copy carries the blast
  engine::Vector3 _vfxOffset;
  float _areaRadius = 5;         // metres
  float _explosionSpeed = 0.5f;  // seconds until the blast is that wide
  int _damageToPlayer = 1;
  int _score = 1;

  bool _isExploding = false;
  COMPONENT(Vivo9000ExplosiveObstacle, engine::Component)
};

// A barrel's blast. While it grows it does what a saw does, in the name of whoever set it off.
class Vivo9000Explosion : public engine::Component {
 public:
  void Initialize(float expansionSpeed, float targetRadius, int damageToPlayer, bool instigatorIsPlayer);

  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Ref<engine::SphereCollider> _collider;
  float _expansionSpeed = 0;
  float _targetRadius = 0;
  int _damageToPlayer = 0;
  bool _isInitialized = false;
  float _timer = 0;
  bool _instigatorIsPlayer = false;
  COMPONENT(Vivo9000Explosion, engine::Component)
};

// Power to pick up. It comes back.
class Vivo9000PowerUp : public engine::Component {
 public:
  SceneEventVector3 OnSpawned;
  SceneEventVector3 OnPickedUp;

  bool IsActive() const { return _isActive; }
  bool TryPickUp(int& powerAmount);
  void Respawn();

  void OnCreated() override;

 private:
  void Show(bool isActive);
  engine::Routine RespawnCRT();

  engine::Ref<engine::SceneObject> _model;
  float _respawnDelay = 10;  // seconds
  int _power = 1;
  int _score = 1;

  engine::Ref<engine::Collider> _collider;
  bool _isActive = false;
  COMPONENT(Vivo9000PowerUp, engine::Component)
};
