#pragma once

#include "Engine/Math/Quaternion.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"

namespace engine {

struct BodyState;

// Bodies and colliders are enabled before anything else in their scene or copy, so that games can use them at once.
constexpr int kPhysicsOrder = -1000;

enum class ForceMode {
  Force = 0,           // newtons, as long as the step lasts
  Impulse = 1,         // newton seconds, at once
  VelocityChange = 2,  // metres per second, whatever the mass
  Acceleration = 5,    // metres per second squared, whatever the mass
};

// What a body may not do, about and along the axes of the world. Bits for Rigidbody::Constraints.
enum Freeze : int {
  FreezeNone = 0,
  FreezePositionX = 2,
  FreezePositionY = 4,
  FreezePositionZ = 8,
  FreezePosition = 14,
  FreezeRotationX = 16,
  FreezeRotationY = 32,
  FreezeRotationZ = 64,
  FreezeRotation = 112,
  FreezeAll = 126,
};

enum class Interpolation { None, Interpolate };          // between steps the transform glides from one to the next
enum class CollisionDetection { Discrete, Continuous };  // continuous: passes through nothing

// A thing that obeys physics. The colliders on its object and below it are its shape; where several bodies stand above
// a collider, the nearest has it. Its mass centre is the middle of that shape. An object has one at most.
//
// There are three ways to move it:
//
//   |                                   | GetPosition()       | the transform       | what is in its way
//   |-----------------------------------|---------------------|---------------------|-----------------------
//   | writing its transform, or that of | at once             | at once             | is not pushed until
//   | a parent                          |                     |                     | they overlap
//   | SetPosition, SetRotation; and     | at once             | with the next step  | is not pushed until
//   | Move... where it isn't kinematic  |                     |                     | they overlap
//   | Move... where it is kinematic     | with the next step; | with the next step  | is pushed along
//   |                                   | the last one counts |                     |
//
// Queries find a body where GetPosition() says it is. No way changes its velocity, and turning it leaves a move that
// was asked for as it is, and the other way round.
//
// Where physics moves a body above it, it rides along if it is kinematic, and along the axes on which it is frozen; one
// that rides along wholly doesn't collide with that body. A free one goes its own way, as the limbs of a ragdoll must.
class Rigidbody : public Component {
 public:
  // All may be written at any time.
  float Mass = 1;             // kilograms
  float Drag = 0;             // part of its velocity that it loses in a second
  float AngularDrag = 0.05f;  // likewise of its spin
  bool UseGravity = true;
  bool IsKinematic = false;  // goes only where it is moved to: no force, joint or collision has a hold on it
  int Constraints = FreezeNone;
  engine::Interpolation Interpolation = engine::Interpolation::None;
  CollisionDetection Detection = CollisionDetection::Discrete;
  bool DetectsCollisions = true;  // off: its colliders are as if disabled
  float MaximumSpin = 200;        // radians per second

  Vector3 GetPosition() const;
  Quaternion GetRotation() const;
  Vector3 GetNextPosition() const;  // where Move... takes it: several moves before the next step each go on from here
  void SetPosition(const Vector3& position);
  void SetRotation(const Quaternion& rotation);
  void MovePosition(const Vector3& position);
  void MoveRotation(const Quaternion& rotation);

  // Of its mass centre, metres per second. Writing has no effect while it is kinematic.
  Vector3 GetVelocity() const;
  void SetVelocity(const Vector3& velocity);
  // Radians per second about the axes of the world.
  Vector3 GetAngularVelocity() const;
  void SetAngularVelocity(const Vector3& velocity);
  Vector3 GetMassCenter() const;  // in the world

  // They add up until the next step takes them, and have no effect while it is kinematic. Torques take the same modes:
  // newton metres, newton metre seconds, radians per second, radians per second squared.
  void AddForce(const Vector3& force, ForceMode mode = ForceMode::Force);
  void AddForceAtPosition(const Vector3& force, const Vector3& point, ForceMode mode = ForceMode::Force);
  void AddTorque(const Vector3& torque, ForceMode mode = ForceMode::Force);
  void AddLocalTorque(const Vector3& torque, ForceMode mode = ForceMode::Force);  // about its own axes
  // Away from the centre, full there and nothing at the radius; without a radius, full everywhere. The centre counts as
  // so much lower, which throws things upwards.
  void AddExplosionForce(float force, const Vector3& center, float radius, float upwards = 0,
                         ForceMode mode = ForceMode::Force);

  // One that comes to rest falls asleep, until something touches, pushes or moves it.
  bool IsSleeping() const;
  void Sleep();
  void WakeUp();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnMoved() override;
  COMPONENT(Rigidbody, Component)

 private:
  friend class PhysicsWorld;
  friend class Joint;
  BodyState& Sync() const;
  BodyState* _state = nullptr;  // its part in the simulation, while it runs
};

}  // namespace engine
