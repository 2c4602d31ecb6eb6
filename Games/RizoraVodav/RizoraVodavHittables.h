#pragma once

#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"

// What can be punched. It pays coins where there is a boxing track, and can be hit any number of times.
class RizoraVodavHittable : public engine::Component {
 public:
  engine::SceneEvent OnHit;
  engine::Vector2Int SpawnCoinsRange{2, 5};  // without the upper end

  virtual void Hit(const engine::Vector3& fromPosition) = 0;  // has a body, which the kinds build on
  COMPONENT(RizoraVodavHittable, engine::Component)
};

// Only pays and raises its event.
class RizoraVodavEventHittable : public RizoraVodavHittable {
 public:
  void Hit(const engine::Vector3& fromPosition) override { Super::Hit(fromPosition); }
  COMPONENT(RizoraVodavEventHittable, RizoraVodavHittable)
};

// Flies apart, away from where it was hit. All forces are impulses.
class RizoraVodavExplosionForceHittable : public RizoraVodavHittable {
 public:
  std::vector<engine::Ref<engine::Component>> ComponentsToRemove;  // what held it together
  float ForceForward = 0;                                          // these five: without _useExplosionForce
  float ForceInDirection = 250;                                    // away from the hit, level
  float ForceUp = 100;
  bool RandomHorizontalSign = true;
  engine::Vector2 RandomForceHorizontal{-50, 50};
  bool ChangeLayerOnHitRigidbodies = true;  // the pieces go to the default layer

  void Hit(const engine::Vector3& fromPosition) override;

 private:
  std::vector<engine::Ref<engine::SceneObject>> _bodies;  // the pieces
  bool _useExplosionForce = true;
  float _forceAmount = 0;
  float _forceUpwardsModifier = 2;  // metres that the centre counts as lower
  float _explosionRadius = 10;      // metres
  COMPONENT(RizoraVodavExplosionForceHittable, RizoraVodavHittable)
};
