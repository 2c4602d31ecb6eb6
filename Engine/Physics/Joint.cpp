/*
 * Turns joint components into Bullet constraints. Enabling a joint merely queues it with its
 * scene's physics; Connect later makes a JointState, whose constructor works out the anchor's
 * frame as seen from both bodies and whose Build makes the constraint. The frames are kept
 * relative to the objects, so Build can run again without moving the anchor. Disabling deletes the
 * state, which takes the constraint out of the world and off both bodies' lists.
 */
#include "Engine/Physics/Joint.h"

#include "Engine/Physics/PhysicsWorld.h"

namespace engine {

DESCRIBE(Joint, FIELDS(ConnectedBody, Anchor, EnableCollision))
DESCRIBE(HingeJoint, FIELDS(Axis, UseLimits, MinimumAngle, MaximumAngle))
DESCRIBE(BallJoint, FIELDS(Axis, SwingAxis, MinimumTwist, MaximumTwist, SwingLimit, OtherSwingLimit))

// The bodies may be enabled after it, so it waits until the physics is next looked at.
void Joint::OnEnabled() { PhysicsWorld::Of(GetObject().GetScene()).MarkStale(*this); }

// A joint that never connected has no state, and deleting null does nothing.
void Joint::OnDisabled() { delete std::exchange(_state, nullptr); }

void Joint::Connect() {
  const Ref<Rigidbody> body = Find<Rigidbody>();
  if (_state || !IsRunning() || !body || !body->_state) return;
  // A body can't be tied to itself. Without a ConnectedBody the state gets null, which stands for
  // the world.
  if (ConnectedBody && (!ConnectedBody->_state || ConnectedBody == body)) return;
  _state = new JointState(*this, *body->_state, ConnectedBody ? ConnectedBody->_state : nullptr);
}

float HingeJoint::GetAngle() const {
  if (!_state) return 0;
  PhysicsWorld::SyncAll();
  // The cast holds because Build makes a hinge constraint for a HingeJoint.
  return static_cast<btHingeConstraint&>(*_state->constraint).getHingeAngle() * Degrees;
}

namespace {

// The axes of a place: x along the first direction, y as near to the second as can be.
btMatrix3x3 AxesAlong(const Vector3& first, const Vector3& second) {
  const Vector3 x = first.Normalized() == Vector3::Zero ? Vector3::Right : first.Normalized();
  Vector3 y = ProjectOnPlane(second, x).Normalized();
  // A second direction parallel to x leaves nothing after projection, so another stands in: with x
  // = (0, 1, 0), |x.y| is 1 and Right gives y = (1, 0, 0).
  if (y == Vector3::Zero) y = ProjectOnPlane(std::abs(x.y) < 0.9f ? Vector3::Up : Vector3::Right, x).Normalized();
  const Vector3 z = Cross(x, y);
  return {x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z};
}

}  // namespace

JointState::JointState(Joint& owner, BodyState& body, BodyState* other) : owner(owner), body(&body), other(other) {
  const btVector3 anchor = ToBullet(Scale(owner.GetTransform().GetWorldScale(), owner.Anchor));
  if (const HingeJoint* hinge = dynamic_cast<const HingeJoint*>(&owner)) {
    const btMatrix3x3 axes = AxesAlong(hinge->Axis, Vector3::Up);  // Bullet's hinges turn about z
    // The columns go in as y, z, x, which puts the axis on z and keeps the frame right-handed.
    frame = btTransform(
        {axes[0][1], axes[0][2], axes[0][0], axes[1][1], axes[1][2], axes[1][0], axes[2][1], axes[2][2], axes[2][0]},
        anchor);
  } else if (const BallJoint* ball = dynamic_cast<const BallJoint*>(&owner)) {
    frame = btTransform(AxesAlong(ball->Axis, ball->SwingAxis), anchor);
  }
  otherFrame = body.GetPlace() * frame;
  // The other body's frame is taken from where both stand now, so the joint starts without strain.
  // Without another body it stays in world space.
  if (other) otherFrame = other->GetPlace().inverse() * otherFrame;
  body.joints.push_back(this);
  if (other) other->joints.push_back(this);
  Build();
}

JointState::~JointState() {
  body->world->GetBullet().removeConstraint(constraint.get());
  std::erase(body->joints, this);
  if (other) std::erase(other->joints, this);
}

void JointState::Build() {
  btDiscreteDynamicsWorld& bullet = body->world->GetBullet();
  // The world holds a bare pointer, so the old constraint must leave before it is replaced and
  // freed.
  if (constraint) bullet.removeConstraint(constraint.get());
  // Bullet's bodies have their origin at the centre of mass, so the frames are shifted to it.
  const btTransform place = body->fromMass * frame;
  btTransform otherPlace = other ? other->fromMass * otherFrame : otherFrame;
  btRigidBody& otherBody = other ? other->rigid : btTypedConstraint::getFixedBody();
  if (const HingeJoint* hinge = dynamic_cast<const HingeJoint*>(&owner)) {
    auto made = std::make_unique<btHingeConstraint>(body->rigid, otherBody, place, otherPlace);
    if (hinge->UseLimits) made->setLimit(hinge->MinimumAngle * Radians, hinge->MaximumAngle * Radians);
    constraint = std::move(made);
  } else if (const BallJoint* ball = dynamic_cast<const BallJoint*>(&owner)) {
    // Bullet lets it twist as far one way as the other, so the middle of the range is where it begins.
    const float middle = (ball->MinimumTwist + ball->MaximumTwist) / 2 * Radians;
    // From -20 to 70 the middle is 25, and the limit below is 45 to either side of it.
    otherPlace *= btTransform(btQuaternion({1, 0, 0}, middle));
    auto made = std::make_unique<btConeTwistConstraint>(body->rigid, otherBody, place, otherPlace);
    // Bullet takes the swing about z first, then about y, which is SwingAxis.
    made->setLimit(ball->OtherSwingLimit * Radians, ball->SwingLimit * Radians,
                   (ball->MaximumTwist - ball->MinimumTwist) / 2 * Radians);
    constraint = std::move(made);
  }
  bullet.addConstraint(constraint.get(), !owner.EnableCollision);
  body->rigid.activate(true);
  if (other) other->rigid.activate(true);
}

}  // namespace engine
