/*
 * Carries out small effects on scene objects: throwing pieces about, making copies, switching
 * things on or off, recolouring, and hanging one transform on another. The components keep no
 * state in common; each works from its own fields, and its DESCRIBE block names the fields and
 * operations it offers. Several of them can run from OnEnabled when their flag is set, and
 * otherwise wait to be called. Where switching or throwing objects can run other code, the loops
 * go over a copy of the list.
 */
#include "ZidFramework/Effects/ObjectEffects.h"

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Effects/Blast.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------ breaking apart

DESCRIBE(ExplodeEffect,
         FIELDS(_executeOnEnable, _forceAmount, _useForceAmountRange, _forceAmountRange, _rotationImpulse,
                _useRotationImpulseRange, _rotationImpulseRange, _delayBeforeDestroy, _isRotationTorqueRelative,
                _torqueForceMode, _objects, OnBeforeExplode),
         OPERATIONS(Execute))

void ExplodeEffect::OnEnabled() {
  if (_executeOnEnable) Execute();
}

// Listeners of OnBeforeExplode run before the list is copied, so they can still add or remove
// pieces; changes made later no longer affect this explosion.
void ExplodeEffect::Execute() {
  OnBeforeExplode.Invoke();
  // Activating an object can run code that changes _objects, which would invalidate the iterators
  // of a loop over the field itself.
  const std::vector<Ref<SceneObject>> objects = _objects;
  for (const Ref<SceneObject>& object : objects) {
    if (!object) continue;
    // The piece leaves its parent before it is switched on, so neither the parent's movement nor
    // its being inactive matters to it any more.
    object->GetTransform().SetParent(nullptr);
    object->SetActive(true);
    // A piece needs no Rigidbody beforehand. One that was kinematic is released, because forces do
    // not move a kinematic body.
    Rigidbody& body = *object->FindOrAdd<Rigidbody>();
    body.Interpolation = Interpolation::Interpolate;
    body.IsKinematic = false;

    // Normalizing discards the random length, so the axis gives only a direction and the strength
    // comes from the settings: with the default of 180 and no range, the torque has length 180.
    const Vector3 axis = Random::InSphere().Normalized();
    const Vector3 torque =
        axis * (_useRotationImpulseRange ? VectorUtilityZid::Random(_rotationImpulseRange) : _rotationImpulse);
    if (_isRotationTorqueRelative) {
      body.AddLocalTorque(torque, _torqueForceMode);
    } else {
      body.AddTorque(torque, _torqueForceMode);
    }
    // The push has its own random direction, unrelated to the spin. As an impulse it depends on
    // mass: the default 20 changes the speed of a body of mass 2 by 10.
    const Vector3 direction = Random::OnSphere();
    body.AddForce(direction * (_useForceAmountRange ? VectorUtilityZid::Random(_forceAmountRange) : _forceAmount),
                  ForceMode::Impulse);
    // The delay belongs to each object, so the pieces go even if this component is gone or
    // explodes again by then.
    Destroy(object, _delayBeforeDestroy);
  }
}

// What designers give is a place in the scene; events have points.
static constexpr auto kHitFrom =
    static_cast<void (ExplosionForceEffect::*)(const Ref<Transform>&)>(&ExplosionForceEffect::Hit);

// Hit has three overloads, so its name alone does not say which one is meant. The cast above picks
// the one that takes a Transform, and it is listed by hand next to the one that takes a point.
DESCRIBE(ExplosionForceEffect,
         FIELDS(ComponentsToRemove, BodySceneObjects, _useExplosionForce, _forceAmount, _forceUpwardsModifier,
                _explosionRadius, _forceForward, _forceInDirection, _forceUp, _randomHorizontalSign,
                _randomForceHorizontal, _setForceYToZero, _changeLayerOnHitRigidbodies, _changeLayerIndex),
         (Operations{{MakeOperation<Self, kHitFrom>("Hit", kHitFrom)}}), OVERLOADS(Hit, const Vector3&),
         OPERATIONS(CacheAllRigidbodiesInChildren))

void ExplosionForceEffect::Hit(const Vector3& from) {
  // The exchange empties the field before the loop starts, so a second hit finds nothing to remove
  // and only pushes the pieces again.
  for (const Ref<Component>& component : std::exchange(ComponentsToRemove, {}))
    if (component) Destroy(component);

  // An empty optional means that layers stay as they are. A plain number could not say so, since 0
  // is itself a valid layer index and the default here.
  const Blast blast{.IsExplosion = _useExplosionForce,
                    .Force = _forceAmount,
                    .Upwards = _forceUpwardsModifier,
                    .Radius = _explosionRadius,
                    .Forward = _forceForward,
                    .Away = _forceInDirection,
                    .Up = _forceUp,
                    .HasRandomSide = _randomHorizontalSign,
                    .Sideways = _randomForceHorizontal,
                    .IsAwayLevel = _setForceYToZero,
                    .Layer = _changeLayerOnHitRigidbodies ? std::optional(_changeLayerIndex) : std::nullopt};
  blast.Throw(BodySceneObjects, from);
}

// Replaces the list, including pieces that were entered by hand, so calling it twice leaves no
// duplicates.
void ExplosionForceEffect::CacheAllRigidbodiesInChildren() {
  BodySceneObjects.clear();
  for (const Ref<Rigidbody>& body : FindAllInChildren<Rigidbody>()) BodySceneObjects.push_back(&body->GetObject());
}

// -------------------------------------------------------------------------------------------------------------- copies

DESCRIBE(InstantiateAtRandomPositionsEffect, FIELDS(_count, _parent, _transformList, _templateList, _executeOnEnable),
         OPERATIONS(Execute))

void InstantiateAtRandomPositionsEffect::OnReset() { FillOwn(*this, _parent); }
void InstantiateAtRandomPositionsEffect::OnEnabled() {
  if (_executeOnEnable) Execute();
}

// The bags live for one call, so every call starts a new round. With three places, two templates
// and a _count of 4, one place is used twice and each template twice.
void InstantiateAtRandomPositionsEffect::Execute() {
  if (_transformList.empty() || _templateList.empty()) return;
  ShuffleBag places, templates;
  for (int i = 0; i < _count; ++i) {
    const Ref<Transform> place = _transformList[places.Draw(static_cast<int>(_transformList.size()))];
    const Ref<SceneObject> original = _templateList[templates.Draw(static_cast<int>(_templateList.size()))];
    // An empty entry still uses up its turn, so fewer than _count copies may appear.
    if (place && original) Copy(original, place->GetPosition(), place->GetRotation(), _parent);
  }
}

DESCRIBE(InstantiateTrigger, FIELDS(Template, OptionalParentTransform), OVERLOADS(Execute, const Ref<Transform>&))

void InstantiateTrigger::Execute() {
  if (Template) Copy(Template, GetTransform().GetPosition(), Quaternion::Identity);
}
// Position and rotation come from the reference, while the parent is OptionalParentTransform,
// which the version without arguments does not use.
void InstantiateTrigger::Execute(const Ref<Transform>& referenceTransform) {
  if (!Template || !referenceTransform) return;
  Copy(Template, referenceTransform->GetPosition(), referenceTransform->GetRotation(), OptionalParentTransform);
}

// ---------------------------------------------------------------------------------------------------- switching things

DESCRIBE(BehaviourEnableEffect, FIELDS(BehaviourList), OVERLOADS(SetEnabled, bool),
         OPERATIONS(SetDisabled, ToggleEnabled))

void BehaviourEnableEffect::SetEnabled(bool value) {
  const std::vector<Ref<Component>> behaviours = BehaviourList;
  for (const Ref<Component>& behaviour : behaviours)
    if (behaviour) behaviour->SetEnabled(value);
}
void BehaviourEnableEffect::ToggleEnabled() {
  // Each component is flipped from its own state, so a mixed list stays mixed: on, off, on becomes
  // off, on, off.
  const std::vector<Ref<Component>> behaviours = BehaviourList;
  for (const Ref<Component>& behaviour : behaviours)
    if (behaviour) behaviour->SetEnabled(!behaviour->IsEnabled());
}

DESCRIBE(SceneObjectActivateEffect, FIELDS(SceneObjectList), OVERLOADS(SetActive, bool),
         OPERATIONS(SetInactive, ToggleActive))

void SceneObjectActivateEffect::SetActive(bool value) {
  const std::vector<Ref<SceneObject>> objects = SceneObjectList;
  for (const Ref<SceneObject>& object : objects)
    if (object) object->SetActive(value);
}
// Looks at the object's own switch, not at whether its parents are active, so two calls bring each
// object back to where it was.
void SceneObjectActivateEffect::ToggleActive() {
  const std::vector<Ref<SceneObject>> objects = SceneObjectList;
  for (const Ref<SceneObject>& object : objects)
    if (object) object->SetActive(!object->IsActiveSelf());
}

DESCRIBE(SetLightShadowsMode, FIELDS(Light, LightShadowsType), OVERLOADS(Apply, int))

DESCRIBE(SetParticleSystemStartColorEffect, FIELDS(Color, ParticleSystem), OVERLOADS(SetColor, const engine::Color&))

void SetParticleSystemStartColorEffect::OnReset() {
  // Searches only when nothing was chosen, so a system set by hand is kept.
  if (!ParticleSystem) ParticleSystem = FindInChildren<engine::ParticleSystem>();
}
// Needs ParticleSystem to be set. The Color field is left alone, so a later call without an
// argument goes back to that colour.
void SetParticleSystemStartColorEffect::SetColor(const engine::Color& color) { ParticleSystem->SetStartColor(color); }

// -------------------------------------------------------------------------------------------------------------- others

DESCRIBE(CastAndParentEffect, FIELDS(Mask, Distance, TransformToParent, TransformToCast, CastOnEnable, CastDirection),
         OPERATIONS(Cast))

void CastAndParentEffect::OnReset() {
  FillOwn(*this, TransformToParent);
  FillOwn(*this, TransformToCast);
}
void CastAndParentEffect::OnEnabled() {
  if (CastOnEnable) Cast();
}
// The direction is normalized so that Distance alone sets the reach: (0, -2, 0) becomes (0, -1,
// 0), and a Distance of 10 still means 10. If the ray meets nothing, the old parent stays.
void CastAndParentEffect::Cast() {
  if (!TransformToCast || !TransformToParent) return;
  if (const Hit hit = Physics::Raycast({TransformToCast->GetPosition(), CastDirection.Normalized()}, Distance, Mask))
    TransformToParent->SetParent(&hit.Collider->GetTransform());
}

DESCRIBE(ExtraBlinkSet, FIELDS(Gradient, Material))

void ExtraBlinkSet::Apply(float t) {
  // The colour depends on t alone, so the caller provides the timing of the blink. Without a
  // Material nothing happens.
  if (Material) Material->SetColor(Gradient.Evaluate(t));
}
