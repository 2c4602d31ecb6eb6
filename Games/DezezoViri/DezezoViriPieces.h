#pragma once

// What the roll meets on its track. Each stands on a collider's object or above it.

#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"

// Touching it loses the level.
class DezezoViriObstacle : public engine::Component {
  COMPONENT(DezezoViriObstacle, engine::Component)
};

// Touching it wins the level.
class DezezoViriFinishController : public engine::Component {
  COMPONENT(DezezoViriFinishController, engine::Component)
};

// Throws the roll up, once.
class DezezoViriBouncer : public engine::Component {
 public:
  bool DidTriggerBounce = false;
  float BounceTime = 0.25f;  // seconds
  engine::Curve BounceCurve = engine::Curve::EaseInOut();
  engine::Vector3 BounceOffsetVector{0, 0.5f, 0};  // metres, where the curve is 1
  std::vector<engine::Ref<engine::Transform>> BounceTransformsList;

  void Bounce();
  COMPONENT(DezezoViriBouncer, engine::Component)
};

// A box that breaks when the roll flies through it.
class DezezoViriBouncerCube : public engine::Component {
 public:
  engine::SceneEvent OnBreak;

  void Break() { OnBreak.Invoke(); }

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DezezoViriBouncerCube, engine::Component)
};
