/*
 * Offers loot in pairs, lets the crowd carry what it takes, and spins obstacles. The choice spawns
 * two pieces and makes them partners, so that Pickup() on one shuts off the other through
 * NotPickup(). From then on OnLateFrame() holds the taken piece over its support, while a bounce
 * routine changes its height through _yOffset.
 */
#include "Games/ZovodOda/ZovodOdaTrackObjects.h"

#include "Engine/Interface/Label.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

// After the crowd has swayed its top point.
DESCRIBE(ZovodOdaStealableObjectController,
         FIELDS(Weight, TopPoint, _collider, _renderer, _pickedMaterials, _notPickedMaterials, _weightText, _canvasGO,
                _lerpSpeed, _bounceHeight, _bounceDuration),
         ORDER(1))

void ZovodOdaStealableObjectController::OnCreated() { _weightText->SetNumber(Weight); }

// A later call swaps the support and bounces the piece again. NotPickup() then repeats on the
// partner without further effect.
void ZovodOdaStealableObjectController::Pickup(const Ref<Transform>& objectBeneath, const Ref<Transform>& zFollow) {
  _objectBeneath = objectBeneath;
  _zFollow = zFollow;
  _canvasGO->SetActive(false);
  _renderer->Materials = _pickedMaterials;
  if (PartnerObject) PartnerObject->NotPickup();
  StartRoutine(BounceCRT());
}

void ZovodOdaStealableObjectController::NotPickup() {
  _collider->SetEnabled(false);
  _renderer->Materials = _notPickedMaterials;
  _weightText->SetAlpha(0);
}

void ZovodOdaStealableObjectController::OnLateFrame() {
  // Loot that nobody has taken lacks both and stays where it was spawned.
  if (!_zFollow || !_objectBeneath) return;
  const Vector3 beneath = _objectBeneath->GetPosition();
  // Sideways the piece lags, while y and z are set outright, so it sways without lifting off. With
  // a speed of 10 and a step of 0.02 it covers 0.2 of the gap.
  const float x = Lerp(GetTransform().GetPosition().x, beneath.x, _lerpSpeed * Time::Step);
  GetTransform().SetPosition({x, beneath.y + _yOffset, _zFollow->GetPosition().z});
}

// Half a sine wave: 0 at x = 0, about 0.71 at 0.25, 1 at 0.5 and 0 again at 1. A bounce thus ends
// at the height where it began.
float ZovodOdaStealableObjectController::SinInterpolation(float x) { return std::sin(Clamp01(x) * 180 * Radians); }

Routine ZovodOdaStealableObjectController::BounceCRT() {
  return Glide(
      _bounceDuration, [this](float t) { _yOffset = SinInterpolation(t) * _bounceHeight; }, GlideStart::NextFrame);
}

DESCRIBE(ZovodOdaChoiceController, FIELDS(_objectTemplates, _objectSpawnDistance))

void ZovodOdaChoiceController::Initialize(int index1, int index2) {
  const Vector3 position = GetTransform().GetPosition();
  // The middle of the track is x = 0, so the two pieces lie equally far from it.
  GetTransform().SetPosition({0, position.y, position.z});
  _objectsSpawned.clear();
  Offer(index1, 1);
  Offer(index2, -1);
  // An index without a template adds nothing. A lone piece then keeps an empty PartnerObject,
  // which Pickup() allows for.
  if (_objectsSpawned.size() < 2) return;
  _objectsSpawned[0]->PartnerObject = _objectsSpawned[1];
  _objectsSpawned[1]->PartnerObject = _objectsSpawned[0];
}

void ZovodOdaChoiceController::Offer(int index, float side) {
  if (!HasIndex(_objectTemplates, index)) return LogError("There is no loot number ", index);
  // Half the distance to either side: with 4 metres the pieces lie at x = 2 and x = -2.
  const Vector3 place = GetTransform().GetPosition() + Vector3::Right * (side * _objectSpawnDistance / 2);
  _objectsSpawned.push_back(
      ThisLevel::Spawn<ZovodOdaStealableObjectController>(_objectTemplates[index], place, Quaternion::Identity));
}

// The pieces are spawned separately and have to be removed here. Each is tested first, as it may
// be gone already.
void ZovodOdaChoiceController::OnDestroyed() {
  for (const Ref<ZovodOdaStealableObjectController>& object : _objectsSpawned)
    if (object) Destroy(&object->GetObject());
}

DESCRIBE(ZovodOdaObstacleController, FIELDS(_spinningSpeed))

void ZovodOdaObstacleController::OnPhysicsStep() { GetTransform().Rotate({0, _spinningSpeed * Time::Step, 0}); }
