#pragma once

#include "Engine/Physics/Rigidbody.h"

// What falls off a runner: it flies up, back and to either side, tumbling. Each range is drawn from anew.
class FlyingDrop : public engine::Component {
 public:
  engine::ForceMode DropForceMode = engine::ForceMode::Impulse;
  engine::Vector2 DropBackForceRange{2, 5};
  engine::Vector2 DropHorizontalForceRange{2, 5};  // to either side
  engine::Vector2 DropUpForceRange{10, 15};
  float DropGravityScale = 5;                       // times the world's, on top of it
  engine::Vector2 DropRotationForceRange{50, 100};  // the most torque about x, and about y

  static float RandomValue(const engine::Vector2& range);

 protected:
  void Fling(engine::Rigidbody& body) const;  // its own, or that of what takes its place
  COMPONENT(FlyingDrop, engine::Component)
};
