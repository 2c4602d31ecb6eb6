#pragma once

#include <vector>

#include "Games/VuvavodOro/VuvavodOroEnemy.h"

// Knows the guards inside its trigger, once for each of their colliders. Absorbed ones never leave the list.
class VuvavodOroExplosionRadius : public engine::Component {
 public:
  std::vector<engine::Ref<VuvavodOroEnemy>> EnemiesInRange;

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  COMPONENT(VuvavodOroExplosionRadius, engine::Component)
};

// What the creature can creep into from within its trigger. An explosive one blows up if it stays.
class VuvavodOroHideable : public engine::Component {
 public:
  engine::Ref<engine::Transform> HideTransform;
  engine::Ref<engine::Collider> ItemCollider;  // solid; off while the creature is inside
  engine::Ref<engine::MeshRenderer> ItemMesh;
  bool IsExplosive = false;
  float TimeUntilExplosion = 2;  // seconds
  engine::Ref<VuvavodOroExplosionRadius> ExplosionRadius;
  engine::Ref<engine::ParticleSystem> ExplosionEffect;  // inactive until the blast

  bool IsDestroyed() const { return _isDestroyed; }
  void SetCollliderEnabled(bool value) { ItemCollider->SetEnabled(value); }
  void Explode(const engine::Ref<VuvavodOroPlayerController>& player);
  void StopExploding();

 private:
  engine::Routine WaitAndExplode(engine::Ref<VuvavodOroPlayerController> player);

  bool _isExploding = false;
  bool _isDestroyed = false;
  COMPONENT(VuvavodOroHideable, engine::Component)
};

// Solid, except while the creature is hidden inside its trigger.
class VuvavodOroObstacle : public engine::Component {
 public:
  void OnPlayerHiddenChanged(bool isHidden) { _collider->SetEnabled(!isHidden); }

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  engine::Ref<engine::Collider> _collider;
  COMPONENT(VuvavodOroObstacle, engine::Component)
};

// In its trigger, a tap hides the creature at once.
class VuvavodOroPuddle : public engine::Component {
  COMPONENT(VuvavodOroPuddle, engine::Component)
};

// Its trigger wins the level.
class VuvavodOroGoal : public engine::Component {
  COMPONENT(VuvavodOroGoal, engine::Component)
};
