#pragma once

#include "Engine/Scene/Component.h"
#include "ZidFramework/Core/ThisLevel.h"

// Destroys its object some time after it was enabled, and no later than the level ends. Switched off, it does neither
// before it is enabled.
class DestroyTimed : public engine::Component, public Fleeting {
 public:
  float TimeToDestoy = 1;        // seconds
  bool UseUnscaledTime = false;  // also while the game is paused

  virtual void DestroyCustom();

  void EndWithLevel() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  double _startTime = 0;
  COMPONENT(DestroyTimed, engine::Component)
};

class DestroyTimedUnscaled : public DestroyTimed {
 public:
  DestroyTimedUnscaled() { UseUnscaledTime = true; }
  COMPONENT(DestroyTimedUnscaled, DestroyTimed)
};

// Hands it back to the pool instead. The time begins anew whenever it is spawned.
class DespawnTimed : public DestroyTimed {
 public:
  engine::Ref<engine::Transform> MyTransform;

  void DestroyCustom() override;

  void OnReset() override;
  COMPONENT(DespawnTimed, DestroyTimed)
};

// For designers' events.
class DestroyEffect : public engine::Component {
 public:
  void DestroyThisSceneObject();
  void DestroyCustomSceneObject(const engine::Ref<engine::SceneObject>& go);
  COMPONENT(DestroyEffect, engine::Component)
};
