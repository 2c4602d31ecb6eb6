/*
 * Passes bodies that enter triggers on to particle controllers. GenericGrassPatchController makes
 * the body's transform the target of its kill, rotation and painting controllers, and sets that
 * target to null once the body has left. Leaving is noticed by the trigger exit or, with
 * _canUseBoxOverlap, by a box query in the physics step. The kill areas work the other way round:
 * they take the kill controller found under the entering body and let it cut once around
 * _transform.
 */
#include "ZidFramework/Effects/GrassPatches.h"

#include <algorithm>

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Components/UVPainting.h"

using namespace engine;

DESCRIBE(GenericGrassPatchController,
         FIELDS(_rotationController, _proximityKillController, _paintingController, _trackedLayerRigidbody, OnEnter,
                _canUseBoxOverlap, _boxTransform, _boxSize),
         OPERATIONS(SetTransform))

void GenericGrassPatchController::SetTransform(const Ref<Transform>& t) {
  _hasTransform = static_cast<bool>(t);
  if (t) {
    // Another body that enters replaces the target, and the set takes the repeated insert without
    // a duplicate.
    _set.insert(this);
  } else {
    _set.erase(this);
  }
  _proximityKillController->SetTargetTransform(t);
  _rotationController->SetTargetTransform(t);
  _paintingController->SetTargetTransform(t);
}

Ref<Rigidbody> GenericGrassPatchController::FindTrackedBody(const Collider& other) const {
  const Ref<Rigidbody> body = other.GetBody();
  // The layer is that of the body's object, which may differ from that of the collider's object.
  return body && _trackedLayerRigidbody.Has(body->GetObject().Layer) ? body : nullptr;
}

void GenericGrassPatchController::OnTriggerEnter(Collider& other) {
  const Ref<Rigidbody> body = FindTrackedBody(other);
  if (!body) return;
  SetTransform(&body->GetTransform());
  OnEnter.Invoke();
  if (_canUseBoxOverlap) _isUsingBoxOverlap = true;
}
void GenericGrassPatchController::OnTriggerExit(Collider& other) {
  if (!_canUseBoxOverlap && FindTrackedBody(other)) SetTransform(nullptr);
}
void GenericGrassPatchController::OnPhysicsStep() {
  // _isUsingBoxOverlap stays true after the first entry, so _hasTransform is what stops the query
  // once the body has left.
  if (!_isUsingBoxOverlap || !_hasTransform) return;
  // OverlapBox gets half the size, (2, 1, 2) for a _boxSize of (4, 2, 4).
  const std::vector<Ref<Collider>> inside = Physics::OverlapBox(
      _boxTransform->GetPosition(), _boxSize / 2, Quaternion::Identity, _trackedLayerRigidbody, Triggers::Ignore);
  // Colliders without a body don't count, and an empty result also clears the target.
  if (std::none_of(inside.begin(), inside.end(), [](const Ref<Collider>& collider) { return collider->GetBody(); }))
    SetTransform(nullptr);
}
// _set holds raw pointers, so a destroyed controller must not stay in it.
void GenericGrassPatchController::OnDestroyed() { _set.erase(this); }
void GenericGrassPatchController::OnDrawLines() {
  if (_boxTransform) Lines::Box(_boxTransform->GetPosition(), _boxSize);
}

// --------------------------------------------------------------------------------------------------------------- areas

DESCRIBE(ParticleSystemKillArea, FIELDS(_executeOnTriggerEnter, _transform), OPERATIONS(Execute))

void ParticleSystemKillArea::OnTriggerEnter(Collider& other) {
  const Ref<Rigidbody> body = other.GetBody();
  if (!body) return;
  const auto controller = body->FindInChildren<ParticleSystemPeriodicProximityKillController>(true);
  if (!controller) return;
  _killController = controller;
  if (_executeOnTriggerEnter) Execute();
}
void ParticleSystemKillArea::OnReset() { FillOwn(*this, _transform); }

DESCRIBE(ParticleSystemKillWorldSpaceCircleController, FIELDS(_radius))

void ParticleSystemKillWorldSpaceCircleController::Execute() {
  // The two false arguments make the area cut without death effects or new particles.
  if (_killController) _killController->CustomUpdateWithRadius(_transform->GetPosition(), _radius, false, false);
}
void ParticleSystemKillWorldSpaceCircleController::OnDrawLines() {
  if (_transform) Lines::Sphere(_transform->GetPosition(), _radius);
}

DESCRIBE(ParticleSystemKillWorldSpaceRectangleController, FIELDS(_size))

void ParticleSystemKillWorldSpaceRectangleController::Execute() {
  // Only x and z of _size decide what is cut; y shows in the drawn box alone.
  if (_killController) _killController->CustomUpdateWithSize(_transform->GetPosition(), _size, false, false);
}
void ParticleSystemKillWorldSpaceRectangleController::OnDrawLines() {
  if (_transform) Lines::Box(_transform->GetPosition(), _size);
}
