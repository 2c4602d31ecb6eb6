#pragma once

#include "Engine/Math/Curve.h"
#include "Games/RarazIre/RarazIreColors.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"

namespace engine {
class MeshRenderer;
}

// Paint on the track, tagged "Pickup": it gives a brush of its colour.
class RarazIrePickup : public engine::Component {
 public:
  engine::Curve ScaleCurve = engine::Curve::EaseInOut();

  engine::Color PickupColor;
  ColorTypeEnum ColorType = ColorTypeEnum::Blue;

  void Pickup();
  void SetRenderer();

  void OnCreated() override;

 private:
  engine::Routine ScaleDownCRT();

  engine::Ref<engine::MeshRenderer> _myMeshRenderer;
  bool _useRandomColor = true;  // off: the palette's next colour with each metre of its parent's z
  float _scaleDuration = 0.5f;  // seconds
  bool _isPickedUp = false;
  COMPONENT(RarazIrePickup, engine::Component)
};

using SceneEventPickup = engine::SceneEventOf<engine::Ref<RarazIrePickup>>;

// Marks what takes brushes. They know it by the tag "Obstacle".
class RarazIreObstacle : public engine::Component {
  COMPONENT(RarazIreObstacle, engine::Component)
};

// Tells of the pickups that enter it, and leaves them where they are.
class RarazIrePlayerPickupTrigger : public engine::Component {
 public:
  SafeEvent<engine::Ref<RarazIrePickup>> OnPickup;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RarazIrePlayerPickupTrigger, engine::Component)
};
