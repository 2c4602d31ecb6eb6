#pragma once

// Small pieces that designers wire into levels.

#include "Engine/Math/Curve.h"
#include "ZidFramework/Components/Health.h"
#include "ZidFramework/Components/Ragdoll.h"

// Slow motion, once. It outlives its parent.
class RuzirOvadaviSlowdownEffect : public engine::Component {
 public:
  float Duration = 0;        // real seconds
  engine::Curve ScaleCurve;  // the time scale over 0 to 1

  void Trigger();

  void OnFrame() override;

 private:
  std::optional<float> _elapsed;
  COMPONENT(RuzirOvadaviSlowdownEffect, engine::Component)
};

// One effect for each ragdoll that enters it.
class RuzirOvadaviEffectOnColliderEnter : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> ToSpawn;

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  std::vector<engine::Ref<GenericRagdoll>> _enteredSet;
  COMPONENT(RuzirOvadaviEffectOnColliderEnter, engine::Component)
};

// Hurts what touches it.
class RuzirOvadaviTriggerEnterDamageController : public MonsterArenaTriggerEnterDamageController {
  COMPONENT(RuzirOvadaviTriggerEnterDamageController, MonsterArenaTriggerEnterDamageController)
};

// Can be hurt, but not again at once.
class RuzirOvadaviDamageableEntityController : public MonsterArenaDamageableEntityController {
  COMPONENT(RuzirOvadaviDamageableEntityController, MonsterArenaDamageableEntityController)
};

// Bobs over a trap that is armed, turned to the camera.
class RuzirOvadaviIndicatorArrow : public engine::Component {
 public:
  float Period = 2;     // seconds
  float Offset = 0.5f;  // units up and down
  engine::Ref<engine::Transform> AnimatedTransform;

  void OnCreated() override { _basePosition = AnimatedTransform->GetLocalPosition(); }
  void OnEnabled() override;
  void OnFrame() override;

 private:
  double _startTime = 0;
  engine::Vector3 _basePosition;
  COMPONENT(RuzirOvadaviIndicatorArrow, engine::Component)
};

// Points its forward axis at the camera.
class RuzirOvadaviBillboard : public engine::Component {
 public:
  void OnFrame() override;
  COMPONENT(RuzirOvadaviBillboard, engine::Component)
};
