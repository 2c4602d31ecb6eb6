/*
 * Receives collision, trigger and visibility callbacks and passes them on in one of three ways.
 * Dispatchers look up the hierarchy for a receiver interface when enabled and call it directly.
 * Event relays raise scene events for designers and, with them, events that carry the collision or
 * collider for code. The last group acts at once: it destroys its own object, ends the game or
 * asks the thing hit to destroy itself. Layer filters are applied before anything is passed on.
 */
#include "ZidFramework/Components/ContactRelays.h"

#include <algorithm>

#include "Engine/Physics/Collision.h"
#include "Engine/Physics2D/Collider2D.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(CustomID, FIELDS(ID))

DESCRIBE(ContactRelay, FIELDS(UseLayerMaskFilter, LayerMaskFilter))

bool ContactRelay::Accepts(const Collider& other) const {
  // The layer is read from the object that holds the collider. With the filter off, the mask is
  // ignored.
  return !UseLayerMaskFilter || PhysicsUtilityZid::IsInLayerMask(other.GetObject(), LayerMaskFilter);
}

// ------------------------------------------------------------------------------------------------------- to a receiver

template <class Dispatch>
static void FindReceiver(Dispatch& dispatch) {
  // The interface to search for is taken from the type of the Receiver field, so one template
  // serves every dispatcher. If none is found, the component disables itself, and the search runs
  // again only when something enables it.
  dispatch.Receiver = dispatch.template FindInParents<typename decltype(dispatch.Receiver)::Target>();
  if (!dispatch.Receiver) dispatch.SetEnabled(false);
}

DESCRIBE(OnCollisionEnterStayDispatch, FIELDS(InvokeEnter, InvokeStay))

void OnCollisionEnterStayDispatch::OnEnabled() { FindReceiver(*this); }
void OnCollisionEnterStayDispatch::OnCollisionBegin(const Collision& collision) {
  if (InvokeEnter) Dispatch(collision);
}
void OnCollisionEnterStayDispatch::OnCollisionStay(const Collision& collision) {
  if (InvokeStay) Dispatch(collision);
}
// Beginning and lasting collisions both end up here, so the receiver gets the same call for either
// and cannot tell them apart.
void OnCollisionEnterStayDispatch::Dispatch(const Collision& collision) {
  if (Receiver && Accepts(*collision.Collider)) Receiver->ProcessCollision(collision);
}

DESCRIBE(OnTriggerEnterDispatch)

void OnTriggerEnterDispatch::OnEnabled() { FindReceiver(*this); }
void OnTriggerEnterDispatch::OnTriggerEnter(Collider& other) {
  if (Receiver && Accepts(other)) Receiver->ProcessTriggerEnter(other);
}

DESCRIBE(OnVisibleChangeDispatch)

void OnVisibleChangeDispatch::OnEnabled() { FindReceiver(*this); }
void OnVisibleChangeDispatch::OnVisible() {
  if (Receiver) Receiver->VisibleChanged(true);
}
void OnVisibleChangeDispatch::OnInvisible() {
  if (Receiver) Receiver->VisibleChanged(false);
}

// ----------------------------------------------------------------------------------------------------------- to events

DESCRIBE(OnCollisionEnterSceneEvent,
         FIELDS(UseCustomIDFilter, CustomIDList, OnFirstCollisionEnterEvent, OnCollisionEnterEvent,
                OnFirstCollisionEnterPositionEvent, OnCollisionEnterPositionEvent))

bool OnCollisionEnterSceneEvent::HasAcceptedID(const Collider& other) const {
  // A collider for which no CustomID is found is refused, and so is everything while the list is
  // empty. IDs must match exactly.
  const Ref<CustomID> id = OwnerOf<CustomID>(other);
  return id && std::find(CustomIDList.begin(), CustomIDList.end(), id->ID) != CustomIDList.end();
}

void OnCollisionEnterSceneEvent::OnCollisionBegin(const Collision& collision) {
  if (!Accepts(*collision.Collider) || (UseCustomIDFilter && !HasAcceptedID(*collision.Collider))) return;
  // Uses the first contact point only, so the collision must carry at least one.
  const Vector3 point = collision.Points.front().Point;
  // The flag is set before the events run and is not reset, so disabling and enabling does not
  // bring back the first hit. Refused hits return earlier and do not use it up. The first accepted
  // hit raises all five events, later ones only the last three.
  if (!std::exchange(_didInvokeFirstCollisionEnter, true)) {
    OnFirstCollisionEnterEvent.Invoke();
    OnFirstCollisionEnterPositionEvent.Invoke(point);
  }
  OnCollisionEnterEvent.Invoke();
  OnCollisionEnterPositionEvent.Invoke(point);
  OnCollisionEnterEventCollision.Invoke(collision);
}

DESCRIBE(OnCollisionStayEffect, FIELDS(OnCollisionStayEvent))

void OnCollisionStayEffect::OnCollisionStay(const Collision& collision) {
  if (!Accepts(*collision.Collider)) return;
  OnCollisionStayEvent.Invoke();
  OnCollisionStayEventCollision.Invoke(collision);
}

DESCRIBE(OnTriggerEnterSceneEvent, FIELDS(OnTriggerEnterEvent))

void OnTriggerEnterSceneEvent::OnTriggerEnter(Collider& other) {
  if (!Accepts(other)) return;
  OnTriggerEnterEvent.Invoke();
  OnTriggerEnterColliderEvent.Invoke(other);
}

DESCRIBE(OnTriggerExitSceneEvent, FIELDS(OnTriggerExitEvent))

void OnTriggerExitSceneEvent::OnTriggerExit(Collider& other) {
  if (!Accepts(other)) return;
  OnTriggerExitEvent.Invoke();
  OnTriggerExitColliderEvent.Invoke(other);
}

DESCRIBE(TriggerEnterExitController)

// ----------------------------------------------------------------------------------------------------- to what happens

DESCRIBE(OnCollisionDestroy, FIELDS(UseLayerMaskFilter, LayerMask, OnBeforeDestroy))

void OnCollisionDestroy::OnCollisionBegin(const Collision& collision) {
  if (UseLayerMaskFilter && !PhysicsUtilityZid::IsInLayerMask(collision.Collider->GetObject(), LayerMask)) return;
  // Listeners run during the hit itself, while the object still exists.
  OnBeforeDestroy.Invoke();
  StartRoutine(CRT());
}
Routine OnCollisionDestroy::CRT() {
  co_await NextFrame();
  // Removes the whole object, not just this component.
  Destroy(&GetObject());
}

DESCRIBE(OnCollision2DGameOver)

void OnCollision2DGameOver::OnCollisionBegin2D(const Collision2D& collision) { GameplayManager::Instance->GameOver(); }
void OnCollision2DGameOver::OnTriggerEnter2D(Collider2D& other) { GameplayManager::Instance->GameOver(); }

template <class AnyCollider>
static void DestroyHit(const AnyCollider& other) {
  // Serves 2D and 3D colliders alike. The search goes up from the collider, so the part that is
  // hit may be a child of the thing that implements ICustomDestroy. Without one, nothing happens.
  // The false asks for a destruction that is not silent.
  if (const auto target = other.template FindInParents<ICustomDestroy>()) target->CustomDestroy(false);
}
DESCRIBE(OnTrigger2DCustomDestroy)

void OnTrigger2DCustomDestroy::OnTriggerEnter2D(Collider2D& other) { DestroyHit(other); }
DESCRIBE(OnTrigger3DCustomDestroy)

void OnTrigger3DCustomDestroy::OnTriggerEnter(Collider& other) { DestroyHit(other); }
