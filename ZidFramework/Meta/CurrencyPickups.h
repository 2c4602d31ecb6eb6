#pragma once

#include <string>

#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/ThisLevel.h"

// On whoever collects currency.
class CurrencyPickupTrigger : public engine::Component {
 public:
  bool CollectOnPickup = true;  // off: what it touches is picked up, but pays nothing
  bool CountLocally = false;    // everything that it touches
  int LocalCount = 0;
  std::string PickupID;        // for pickups that want a certain collector
  SceneEventVector3 OnPickup;  // with the pickup's position
  SafeEvent<> OnPickupCountLocally;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(CurrencyPickupTrigger, engine::Component)
};

// A coin in the level. Once picked up, it can't be touched again.
class CurrencyPickupController : public engine::Component, public Fleeting {
 public:
  inline static engine::PerRun<SafeEvent<>> OnCurrencyPickedUp;  // any of them

  int CurrencyAmount = 1;

  // How it pays: the first of the three that is on.
  bool UseFloatingText = true;  // a text flies to the counter
  bool InstantlyAddCurrency = true;
  bool FlyToUI = false;  // it flies there itself; DestroyOnTriggerEnter must be off

  bool DisplayCurrencyAmountTextIfSingle = true;  // "+1"; off: just a coin
  bool UseCustomCurrencySpawnOffset = false;      // instead of the counter's own
  engine::Vector3 CustomCurrencySpawnOffset;      // pixels
  engine::Ref<engine::Transform> MyTransform;     // what lies there and flies; its own, if there is none
  bool DestroyOnTriggerEnter = true;
  bool UsePickupTriggerPosition = false;  // the text starts at the collector
  bool UsePickupID = false;               // only a collector with the same one
  std::string PickupID;
  float FlyToUITime = 0.5f;  // seconds of game time
  engine::Curve FlyToUICurve = engine::Curve::EaseInOut();
  float FlyToUICameraDistance = 10;

  bool IsFlyingToUI = false;
  float FlyToUICurrentTime = 0;
  engine::Vector3 FlyToUIStartPosition;
  bool IsPickedUp = false;

  SceneEventInt OnPickedUpAmount;
  SceneEventVector3 OnPickedUpPosition;
  engine::SceneEvent OnPickedUp;

  void Pickup(const engine::Ref<CurrencyPickupTrigger>& trigger);
  // These two keep it where it is.
  void DirectlyAddCurrencyAmount(int amount);
  void Invoke(int amount);
  void InvokeOnPickedUpPosition();

  void EndWithLevel() override;  // pays at once, if it is on its way to the counter
  void OnFrame() override;
  void OnQuitting() override { EndWithLevel(); }
  void OnTriggerEnter(engine::Collider& other) override;
  void OnReset() override;

 private:
  engine::Transform& GetOwn() const { return MyTransform ? *MyTransform : GetTransform(); }
  void SpawnCurrency(const engine::Vector3& position);
  void RaisePickedUp(const engine::Vector3& position);
  COMPONENT(CurrencyPickupController, engine::Component)
};

// ----------------------------------------------------------------------------------------------- for the way travelled

class DistancePassedTriggerController : public engine::Component {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  float TargetDistance = 2;  // metres from event to event, above 0
  float CurrentDistance = 0;
  engine::Vector3 DistanceAxisScale{1, 1, 1};   // 0: travel along that axis doesn't count
  SafeEvent<engine::Vector3> OnDistancePassed;  // with where the target is now
  engine::SceneEvent OnDistancePassedSceneEvent;

  bool GetCanTrack() const { return _canTrack; }
  void SetCanTrack(bool value);  // what it travels meanwhile is never counted

  void OnFirstFrame() override;
  void OnLateFrame() override;

 private:
  bool _canTrack = true;
  engine::Vector3 _lastPosition;
  COMPONENT(DistancePassedTriggerController, engine::Component)
};

class CurrencyDistancePassedController : public engine::Component {
 public:
  int CurrencyAmountPerDistance = 1;
  bool DisplayCurrencyAmountTextIfSingle = true;
  engine::Ref<DistancePassedTriggerController> DistanceController;
  bool UseCustomCurrencySpawnOffset = false;
  engine::Vector3 CustomCurrencySpawnOffset;  // pixels

  void OnFirstFrame() override;
  void OnReset() override;

 private:
  void OnDistancePassed(engine::Vector3 position);
  COMPONENT(CurrencyDistancePassedController, engine::Component)
};
