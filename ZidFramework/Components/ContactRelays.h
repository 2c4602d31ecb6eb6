#pragma once

#include <string>
#include <vector>

#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"

// Contacts and visibility, handed on to whom they concern: a receiver above, events, or what is to happen then.

// The name by which relays know a thing that is hit.
class CustomID : public engine::Component {
 public:
  std::string ID;
  COMPONENT(CustomID, engine::Component)
};

// Hears of all contacts, or only of those with things on some layers.
class ContactRelay : public engine::Component {
 public:
  bool UseLayerMaskFilter = false;
  engine::LayerMask LayerMaskFilter;

 protected:
  bool Accepts(const engine::Collider& other) const;
  COMPONENT(ContactRelay, engine::Component)
};

// ------------------------------------------------------------------------------------------------------- to a receiver

// Implemented by a game's controllers, to hear of what happens to the parts below them.
class ICollisionDispatchReceiver {
 public:
  virtual void ProcessCollision(const engine::Collision& collision) = 0;

 protected:
  ~ICollisionDispatchReceiver() = default;
};
class ITriggerEnterDispatchReceiver {
 public:
  virtual void ProcessTriggerEnter(engine::Collider& collider) = 0;

 protected:
  ~ITriggerEnterDispatchReceiver() = default;
};
class IVisibleChangeDispatchReceiver {
 public:
  virtual void VisibleChanged(bool value) = 0;

 protected:
  ~IVisibleChangeDispatchReceiver() = default;
};

// Each finds its receiver on its own object or the nearest one above whenever it is enabled, and rests without one.
class OnCollisionEnterStayDispatch : public ContactRelay {
 public:
  engine::Ref<ICollisionDispatchReceiver> Receiver;
  bool InvokeEnter = true;
  bool InvokeStay = true;  // in each further step of the collision

  void OnEnabled() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnCollisionStay(const engine::Collision& collision) override;

 private:
  void Dispatch(const engine::Collision& collision);
  COMPONENT(OnCollisionEnterStayDispatch, ContactRelay)
};

class OnTriggerEnterDispatch : public ContactRelay {
 public:
  engine::Ref<ITriggerEnterDispatchReceiver> Receiver;

  void OnEnabled() override;
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(OnTriggerEnterDispatch, ContactRelay)
};

class OnVisibleChangeDispatch : public engine::Component {
 public:
  engine::Ref<IVisibleChangeDispatchReceiver> Receiver;

  void OnEnabled() override;
  void OnVisible() override;
  void OnInvisible() override;
  COMPONENT(OnVisibleChangeDispatch, engine::Component)
};

// ----------------------------------------------------------------------------------------------------------- to events

class OnCollisionEnterSceneEvent : public ContactRelay {
 public:
  bool UseCustomIDFilter = false;  // only what has one of these IDs, on itself or above
  std::vector<std::string> CustomIDList;
  engine::SceneEvent OnFirstCollisionEnterEvent;
  engine::SceneEvent OnCollisionEnterEvent;
  SafeEvent<const engine::Collision&> OnCollisionEnterEventCollision;
  SceneEventVector3 OnFirstCollisionEnterPositionEvent;  // these two: with the first contact point
  SceneEventVector3 OnCollisionEnterPositionEvent;

  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  bool HasAcceptedID(const engine::Collider& other) const;

  bool _didInvokeFirstCollisionEnter = false;
  COMPONENT(OnCollisionEnterSceneEvent, ContactRelay)
};

// In each step while a collision lasts.
class OnCollisionStayEffect : public ContactRelay {
 public:
  engine::SceneEvent OnCollisionStayEvent;
  SafeEvent<const engine::Collision&> OnCollisionStayEventCollision;

  void OnCollisionStay(const engine::Collision& collision) override;
  COMPONENT(OnCollisionStayEffect, ContactRelay)
};

class OnTriggerEnterSceneEvent : public ContactRelay {
 public:
  engine::SceneEvent OnTriggerEnterEvent;
  SafeEvent<engine::Collider&> OnTriggerEnterColliderEvent;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(OnTriggerEnterSceneEvent, ContactRelay)
};

class OnTriggerExitSceneEvent : public ContactRelay {
 public:
  engine::SceneEvent OnTriggerExitEvent;
  SafeEvent<engine::Collider&> OnTriggerExitColliderEvent;

  void OnTriggerExit(engine::Collider& other) override;
  COMPONENT(OnTriggerExitSceneEvent, ContactRelay)
};

// Both, for code.
class TriggerEnterExitController : public engine::Component {
 public:
  SafeEvent<engine::Collider&> OnTriggerEnterEvent;
  SafeEvent<engine::Collider&> OnTriggerExitEvent;

  void OnTriggerEnter(engine::Collider& other) override { OnTriggerEnterEvent.Invoke(other); }
  void OnTriggerExit(engine::Collider& other) override { OnTriggerExitEvent.Invoke(other); }
  COMPONENT(TriggerEnterExitController, engine::Component)
};

// ----------------------------------------------------------------------------------------------------- to what happens

// Breaks at the first hit, one frame later.
class OnCollisionDestroy : public engine::Component {
 public:
  bool UseLayerMaskFilter = false;
  engine::LayerMask LayerMask = engine::LayerMask::All();
  engine::SceneEvent OnBeforeDestroy;

  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  engine::Routine CRT();
  COMPONENT(OnCollisionDestroy, engine::Component)
};

// The level is lost with the first touch.
class OnCollision2DGameOver : public engine::Component {
 public:
  void OnCollisionBegin2D(const engine::Collision2D& collision) override;
  void OnTriggerEnter2D(engine::Collider2D& other) override;
  COMPONENT(OnCollision2DGameOver, engine::Component)
};

// Implemented by things that have their own way to go.
class ICustomDestroy {
 public:
  virtual void CustomDestroy(bool isSilentDestroy) = 0;

 protected:
  ~ICustomDestroy() = default;
};

class OnTrigger2DCustomDestroy : public engine::Component {
 public:
  void OnTriggerEnter2D(engine::Collider2D& other) override;
  COMPONENT(OnTrigger2DCustomDestroy, engine::Component)
};
class OnTrigger3DCustomDestroy : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(OnTrigger3DCustomDestroy, engine::Component)
};
