#pragma once

// What the crowd meets, beside other thieves.

#include <vector>

#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"

namespace engine {
class Label;
}

// Loot, on an object tagged "Item". Once stolen it rides on the crowd, and its partner can't be had any more.
class ZovodOdaStealableObjectController : public engine::Component {
 public:
  int Weight = 0;                           // thieves that it takes
  engine::Ref<engine::Transform> TopPoint;  // where the next one rests on it

  engine::Ref<ZovodOdaStealableObjectController> PartnerObject;

  // When it is stolen, and whenever a newer one is slid under it.
  void Pickup(const engine::Ref<engine::Transform>& objectBeneath, const engine::Ref<engine::Transform>& zFollow);
  void NotPickup();
  static float SinInterpolation(float x);

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  engine::Routine BounceCRT();

  engine::Ref<engine::Collider> _collider;
  engine::Ref<engine::Renderer> _renderer;
  std::vector<engine::Ref<engine::Material>> _pickedMaterials;
  std::vector<engine::Ref<engine::Material>> _notPickedMaterials;
  engine::Ref<engine::Label> _weightText;
  engine::Ref<engine::SceneObject> _canvasGO;  // of that label
  float _lerpSpeed = 0;                        // share of the sideways way per second
  float _bounceHeight = 0;                     // metres
  float _bounceDuration = 0;                   // seconds

  engine::Ref<engine::Transform> _objectBeneath;
  engine::Ref<engine::Transform> _zFollow;
  float _yOffset = 0;
  COMPONENT(ZovodOdaStealableObjectController, engine::Component)
};

// Two things to steal, on either side of the track's middle.
class ZovodOdaChoiceController : public engine::Component {
 public:
  void Initialize(int index1, int index2);  // the right one, the left one

  void OnDestroyed() override;

 private:
  void Offer(int index, float side);

  std::vector<engine::Ref<engine::SceneObject>> _objectTemplates;
  float _objectSpawnDistance = 0;  // metres between the two

  std::vector<engine::Ref<ZovodOdaStealableObjectController>> _objectsSpawned;
  COMPONENT(ZovodOdaChoiceController, engine::Component)
};

// Spins in place. Thieves die of its colliders.
class ZovodOdaObstacleController : public engine::Component {
 public:
  void OnPhysicsStep() override;

 private:
  float _spinningSpeed = 0;  // degrees per second
  COMPONENT(ZovodOdaObstacleController, engine::Component)
};
