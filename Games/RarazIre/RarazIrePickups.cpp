/*
 * Gives a paint pickup its colour when it is created and lets it be taken once, after which it
 * shrinks and destroys its own object. The trigger only passes on what it meets, so taking the
 * pickup is left to the listeners.
 */
#include "Games/RarazIre/RarazIrePickups.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/RarazIre/RarazIreLogicController.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RarazIrePickup, FIELDS(_myMeshRenderer, _useRandomColor, _scaleDuration, ScaleCurve),
         OPERATIONS(Pickup, SetRenderer))

void RarazIrePickup::OnCreated() {
  const RarazIreLogicController& game = *RarazIreLogicController::Instance;
  const Ref<Transform> parent = GetTransform().GetParent();
  const float z = (parent ? *parent : GetTransform()).GetPosition().z;
  // With the random choice off, a parent at z 12.7 gives index 12. Without a parent the pickup's
  // own z counts.
  const RarazIrePaint paint = _useRandomColor ? game.GetRandomColor() : game.GetColorWithIndex(FloorToInt(z));
  PickupColor = paint.Color;
  ColorType = paint.Type;
  SetRenderer();
}

void RarazIrePickup::SetRenderer() { _myMeshRenderer->GetMaterial()->SetColor("_DiffuseColor", PickupColor); }

void RarazIrePickup::Pickup() {
  if (std::exchange(_isPickedUp, true)) return;
  // The object lives on while it shrinks, so its collider goes off first to keep it from being met
  // again.
  if (const Ref<Collider> collider = Find<Collider>()) collider->SetEnabled(false);
  StartRoutine(ScaleDownCRT());
}

Routine RarazIrePickup::ScaleDownCRT() {
  co_await Glide(_scaleDuration, ScaleCurve, GetTransform().GetLocalScale(), Vector3::Zero,
                 [this](const Vector3& scale) { GetTransform().SetLocalScale(scale); });
  Destroy(&GetObject());
}

DESCRIBE(RarazIreObstacle)

DESCRIBE(RarazIrePlayerPickupTrigger)

void RarazIrePlayerPickupTrigger::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Pickup") OnPickup.Invoke(other.Find<RarazIrePickup>());
}
