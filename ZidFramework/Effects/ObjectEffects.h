#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Light.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneEvent.h"

namespace engine {
class Material;
class ParticleSystem;
}  // namespace engine

// Small things that designers let happen to objects: called by events, by code, or as soon as they are enabled.

// ------------------------------------------------------------------------------------------------------ breaking apart

// Throws objects in all directions and removes them later.
class ExplodeEffect : public engine::Component {
 public:
  engine::SceneEvent OnBeforeExplode;

  void Execute();
  void OnEnabled() override;

 private:
  bool _executeOnEnable = false;
  float _forceAmount = 20;  // an impulse
  bool _useForceAmountRange = false;
  engine::Vector2 _forceAmountRange{10, 20};
  float _rotationImpulse = 180;
  bool _useRotationImpulseRange = false;
  engine::Vector2 _rotationImpulseRange{180, 360};
  float _delayBeforeDestroy = 3;           // seconds
  bool _isRotationTorqueRelative = false;  // about each body's own axes
  engine::ForceMode _torqueForceMode = engine::ForceMode::Acceleration;
  std::vector<engine::Ref<engine::SceneObject>> _objects;
  COMPONENT(ExplodeEffect, engine::Component)
};

// Pushes the pieces of something that breaks away from where it was hit.
class ExplosionForceEffect : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Component>> ComponentsToRemove;  // what held it together
  std::vector<engine::Ref<engine::SceneObject>> BodySceneObjects;  // the pieces

  void Hit() { Hit(GetTransform().GetPosition()); }
  void Hit(const engine::Vector3& from);
  void Hit(const engine::Ref<engine::Transform>& from) { Hit(from->GetPosition()); }
  void CacheAllRigidbodiesInChildren();  // these become the pieces

 private:
  bool _useExplosionForce = true;  // weaker further off; else as the fields below it say. All are impulses
  float _forceAmount = 0;
  float _forceUpwardsModifier = 2;  // metres that the centre counts as lower
  float _explosionRadius = 10;
  float _forceForward = 0;        // along the world's axes
  float _forceInDirection = 250;  // away from the hit
  float _forceUp = 100;
  bool _randomHorizontalSign = true;
  engine::Vector2 _randomForceHorizontal{-50, 50};
  bool _setForceYToZero = true;  // the way from the hit counts as level
  bool _changeLayerOnHitRigidbodies = true;
  int _changeLayerIndex = 0;
  COMPONENT(ExplosionForceEffect, engine::Component)
};

// -------------------------------------------------------------------------------------------------------------- copies

// Each place and each template is used once before any is used again.
class InstantiateAtRandomPositionsEffect : public engine::Component {
 public:
  void Execute();
  void OnEnabled() override;
  void OnReset() override;

 private:
  int _count = 0;
  engine::Ref<engine::Transform> _parent;
  std::vector<engine::Ref<engine::Transform>> _transformList;
  std::vector<engine::Ref<engine::SceneObject>> _templateList;
  bool _executeOnEnable = false;
  COMPONENT(InstantiateAtRandomPositionsEffect, engine::Component)
};

class InstantiateTrigger : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Template;
  engine::Ref<engine::Transform> OptionalParentTransform;

  void Execute();                                                          // here, upright and without a parent
  void Execute(const engine::Ref<engine::Transform>& referenceTransform);  // there, turned likewise
  COMPONENT(InstantiateTrigger, engine::Component)
};

// ---------------------------------------------------------------------------------------------------- switching things

class BehaviourEnableEffect : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Component>> BehaviourList;

  // Of those in the list, not its own.
  void SetEnabled() { SetEnabled(true); }
  void SetEnabled(bool value);
  void SetDisabled() { SetEnabled(false); }
  void ToggleEnabled();
  COMPONENT(BehaviourEnableEffect, engine::Component)
};

class SceneObjectActivateEffect : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> SceneObjectList;

  void SetActive() { SetActive(true); }
  void SetActive(bool value);
  void SetInactive() { SetActive(false); }
  void ToggleActive();
  COMPONENT(SceneObjectActivateEffect, engine::Component)
};

class SetLightShadowsMode : public engine::Component {
 public:
  engine::Ref<engine::Light> Light;
  engine::ShadowMode LightShadowsType = engine::ShadowMode::Hard;

  void Apply() { Light->Shadows = LightShadowsType; }
  void Apply(int typeValue) { Light->Shadows = static_cast<engine::ShadowMode>(typeValue); }
  COMPONENT(SetLightShadowsMode, engine::Component)
};

class SetParticleSystemStartColorEffect : public engine::Component {
 public:
  engine::Color Color = engine::Color::White;
  engine::Ref<engine::ParticleSystem> ParticleSystem;

  void SetColor() { SetColor(Color); }
  void SetColor(const engine::Color& color);
  void OnReset() override;
  COMPONENT(SetParticleSystemStartColorEffect, engine::Component)
};

// -------------------------------------------------------------------------------------------------------------- others

// Hangs a transform on whatever a ray meets: by default on the ground below it.
class CastAndParentEffect : public engine::Component {
 public:
  engine::LayerMask Mask = engine::LayerMask::All();
  float Distance = 10;
  engine::Ref<engine::Transform> TransformToParent;
  engine::Ref<engine::Transform> TransformToCast;  // where the ray begins
  bool CastOnEnable = false;
  engine::Vector3 CastDirection{0, -1, 0};  // in the world

  void Cast();
  void OnEnabled() override;
  void OnReset() override;
  COMPONENT(CastAndParentEffect, engine::Component)
};

// A material that blinks.
struct ExtraBlinkSet {
  engine::Gradient Gradient;
  engine::Ref<engine::Material> Material;

  void Apply(float t);  // 0 to 1
  RECORD(ExtraBlinkSet)
};
