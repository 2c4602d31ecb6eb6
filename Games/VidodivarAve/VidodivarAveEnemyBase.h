#pragma once

#include <vector>

#include "Engine/Scene/SceneObject.h"

namespace engine {
class Animator;
class Renderer;
}  // namespace engine

// A part of the base that bursts into pieces, if the bomb is strong enough.
class VidodivarAveDestroyableObject : public engine::Component {
 public:
  void ApplyDamage(float damage);

 private:
  engine::Ref<engine::Renderer> _mainRenderer;             // its whole look; may be none
  float _rotationImpulse = 180;                            // newton metres at most, for one step
  float _forceAmount = 20;                                 // newton seconds for each piece
  float _duration = 3;                                     // seconds that the pieces last
  std::vector<engine::Ref<engine::SceneObject>> _objects;  // the pieces, inactive until then
  int _health = 10;                                        // the least damage that breaks it
  COMPONENT(VidodivarAveDestroyableObject, engine::Component)
};

// Somebody in the base, who runs for it when the bomb comes.
class VidodivarAveEnemy : public VidodivarAveDestroyableObject {
 public:
  void Flee();
  void OnCreated() override;

 private:
  engine::Routine FleeCRT(engine::Vector3 escape);

  engine::Ref<engine::Animator> _animator;                    // with the states EnemyIdling and EnemyRunning
  std::vector<engine::Ref<engine::Transform>> _escapePoints;  // one is drawn

  engine::Vector3 _startPosition;
  COMPONENT(VidodivarAveEnemy, VidodivarAveDestroyableObject)
};

// The road's end: its trigger catches the bomb.
class VidodivarAveEnemyBase : public engine::Component {
 public:
  const engine::Ref<engine::Transform>& GetPlayerDetonationPoint() const { return _playerDetonationPoint; }
  void Destroy(int damage);
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Ref<engine::Transform> _playerDetonationPoint;
  std::vector<engine::Ref<VidodivarAveDestroyableObject>> _destroyableObjects;  // the enemies too
  COMPONENT(VidodivarAveEnemyBase, engine::Component)
};
