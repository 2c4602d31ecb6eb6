/*
 * Declares what can stand on a path, and the trigger of the pool. Whoever holds an element through
 * its base can place it without knowing its kind: a row of coins samples the path once per coin,
 * the others stand on a single point.
 */
#pragma once

#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"

class RozoVaduZoveLevelPathBase;
class RozoVaduZovePlayerControllerRoll;

// Something on a slope or a jump.
class RozoVaduZoveLevelElementBase : public engine::Component {
 public:
  // The given x replaces that of the sampled point; only y and z are taken from the path.
  virtual void Place(float distance, float xPosition, const RozoVaduZoveLevelPathBase& ramp) = 0;

 protected:
  void StandOn(float distance, float xPosition, const RozoVaduZoveLevelPathBase& ramp);
  COMPONENT(RozoVaduZoveLevelElementBase, engine::Component)
};

// A row of coins.
class RozoVaduZoveCurrencyElement : public RozoVaduZoveLevelElementBase {
 public:
  engine::Ref<engine::SceneObject> CurrencyTemplate;
  // Five coins, 1 metre apart, reach 4 metres past the given distance; zero makes none.
  int NumberOfCoins = 5;
  float DistanceBetweenCoins = 1;  // metres
  float CoinScale = 2;
  float CoinPlacementHeight = 1;  // metres

  void Place(float distance, float xPosition, const RozoVaduZoveLevelPathBase& ramp) override;
  COMPONENT(RozoVaduZoveCurrencyElement, RozoVaduZoveLevelElementBase)
};

// Makes the player faster or slower, each time it is entered.
class RozoVaduZoveSpeedModificationObstacle : public RozoVaduZoveLevelElementBase {
 public:
  engine::SceneEvent OnTouched;
  // Below 1 slows the player and above 1 speeds it up; 1 changes nothing but still raises
  // OnTouched.
  float SpeedMultiplier = 1;

  void Place(float distance, float xPosition, const RozoVaduZoveLevelPathBase& ramp) override {
    StandOn(distance, xPosition, ramp);
  }
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RozoVaduZoveSpeedModificationObstacle, RozoVaduZoveLevelElementBase)
};

// A marker, and nothing more.
class RozoVaduZovePerfectIndicator : public RozoVaduZoveLevelElementBase {
 public:
  void Place(float distance, float xPosition, const RozoVaduZoveLevelPathBase& ramp) override {
    StandOn(distance, xPosition, ramp);
  }
  COMPONENT(RozoVaduZovePerfectIndicator, RozoVaduZoveLevelElementBase)
};

// The trigger that the last jump ends in.
class RozoVaduZovePool : public engine::Component {
 public:
  // Raised on each entry of the player; the main controller answers it by switching to the dive.
  SafeEvent<> OnPlayerEnteredPool;

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  // Overwritten on each entry, so it turns null when something other than the player comes in.
  engine::Ref<RozoVaduZovePlayerControllerRoll> _player;
  COMPONENT(RozoVaduZovePool, engine::Component)
};
