#pragma once

#include "Engine/Math/Vector.h"
#include "Engine/Physics/Rigidbody.h"

namespace engine {

struct JointState;

// Ties the body on its object to another one, or to a point of the world, as they stand when it is enabled. The two
// don't collide with each other unless asked to. Its fields are read when it is enabled. It lets go for good when the
// other body is disabled or destroyed.
class Joint : public Component {
 public:
  Ref<Rigidbody> ConnectedBody;  // none: the world
  Vector3 Anchor;                // the point they share, as seen from its own object
  bool EnableCollision = false;

  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(Joint, Component)

 private:
  friend struct JointState;
  friend class PhysicsWorld;
  friend class HingeJoint;
  void Connect();
  JointState* _state = nullptr;  // its part in the simulation, while it holds
};

// Turns about one axis, as a door or a pendulum does.
class HingeJoint : public Joint {
 public:
  Vector3 Axis{1, 0, 0};  // as seen from its own object
  bool UseLimits = false;
  float MinimumAngle = 0;  // degrees from where it began, positive as a positive turn about the axis
  float MaximumAngle = 0;

  float GetAngle() const;  // degrees, likewise
  COMPONENT(HingeJoint, Joint)
};

// Turns every way within limits, as shoulders and hips do: it swings within a cone and twists about the cone's axis.
class BallJoint : public Joint {
 public:
  Vector3 Axis{1, 0, 0};       // what it twists about, as seen from its own object: along the limb
  Vector3 SwingAxis{0, 1, 0};  // what it swings about by SwingLimit; the other swing axis stands across both
  float MinimumTwist = -20;    // degrees
  float MaximumTwist = 70;
  float SwingLimit = 40;  // degrees to either side
  float OtherSwingLimit = 40;
  COMPONENT(BallJoint, Joint)
};

}  // namespace engine
