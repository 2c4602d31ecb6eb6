#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneObject.h"

namespace engine {
class Rigidbody;
}

// A body that goes up and down between two heights of the world, by a curve or at constant speed.
class ObjectMoverPhysics : public engine::Component {
 public:
  float MinY = 0;
  float MaxY = 1;
  float Speed = 1;             // units per second; the mean one, with a curve
  float CurrentDirection = 1;  // 1 up, -1 down; only without a curve
  bool UseCurve = true;
  engine::Curve Curve;           // from MinY (0) to MaxY (1), over half a cycle
  float StartingTimeOffset = 0;  // seconds
  float AccumTime = 0;

  void Setup(float minY, float maxY, float speed, float currentDirection);

  void OnFirstFrame() override;
  void OnPhysicsStep() override;

 private:
  void UpdatePosition();

  engine::Ref<engine::Rigidbody> _myRB;
  COMPONENT(ObjectMoverPhysics, engine::Component)
};

// Goes round the place where it was enabled.
class CircleMovement : public engine::Component {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  engine::Vector3 CenterPosition;
  engine::Vector3 PrimaryAxisVector{1, 0, 0};    // from the centre to the point at 0 degrees
  engine::Vector3 SecondaryAxisVector{0, 1, 0};  // to that at 90 degrees
  float AngleSpeed = 90;                         // degrees per second

  void ExternalComponentReset() { TargetTransform = &GetTransform(); }

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  float _currentAngle = 0;
  COMPONENT(CircleMovement, engine::Component)
};

// Hops once in its life.
class ChangeYByTime : public engine::Component {
 public:
  bool CanUpdate = true;
  float MaxYOffset = 0;
  float MinYOffset = -2;
  float StartY = 0;           // where it was enabled, in the world
  engine::Curve YCurve;       // from the lower (0) to the upper offset (1)
  float CurveTime = 0.6f;     // seconds for one pass of the curve
  float MaxCurveTime = 0.6f;  // seconds until it stands at its height again
  float Lifetime = 0;
  engine::Ref<engine::Transform> MyTransform;

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;
  COMPONENT(ChangeYByTime, engine::Component)
};

// A pull of a body's own, beside or in place of the world's.
class ConstantGravityForce : public engine::Component {
 public:
  bool UsePhysicsGravity = true;
  float GravityScale = 1;
  engine::Vector3 Gravity{0, -9.81f, 0};  // metres per second squared

  const engine::Ref<engine::Rigidbody>& GetMyRigidbody() const { return _myRigidbody; }
  void SetMyRigidbody(const engine::Ref<engine::Rigidbody>& body) { _myRigidbody = body; }

  void OnReset() override;
  void OnCreated() override;
  void OnPhysicsStep() override;

 private:
  engine::Ref<engine::Rigidbody> _myRigidbody;
  COMPONENT(ConstantGravityForce, engine::Component)
};

// A seesaw: tilts about its z axis by the weight of what stands on it.
class AngledPlatformController : public engine::Component {
 public:
  engine::LayerMask LayerMask = engine::LayerMask::All();  // what weighs on it
  engine::Ref<engine::Rigidbody> MyRigidbody;
  std::vector<engine::Ref<engine::Rigidbody>> RigidbodyList;  // on it now, once for each collider that touches
  engine::Vector2 AngleLimits{-45, 45};                       // degrees
  float RotationFactor = 0.5f;  // degrees per second for each kilogram and metre from the middle
  engine::Curve RotationCurve = engine::Curve::EaseInOut();  // how readily it turns, level (0) to at its limit (1)

  void OnReset() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnCollisionStay(const engine::Collision& collision) override;
  void OnPhysicsStep() override;
  COMPONENT(AngledPlatformController, engine::Component)
};

// Bounces for ever like a rubber ball, by curves over one bounce.
class SquashStretch : public engine::Component {
 public:
  bool UseSquashStretch = true;
  bool UsePosition = true;
  bool UseScale = true;
  engine::Ref<engine::Transform> ScaleTransform;
  engine::Curve ScaleCurveOnMovement;     // 0 as it is, 1 squashed, -1 stretched
  float SingleScalingTime = 0.25f;        // seconds for a bounce
  engine::Curve PositionCurveOnMovement;  // from the start (0) to the end position (1)
  engine::Vector3 StartLocalPosition;
  engine::Vector3 EndLocalPosition{0, 1, 0};
  engine::Vector3 NormalScale_0{1, 1, 1};
  engine::Vector3 SquashScale_1{1, 1, 1};
  engine::Vector3 StretchScale_m1{1, 1, 1};
  engine::Vector2 RandomTOffsetRange;  // seconds
  float RandomTOffset = 0;

  void MoveProgress(float t);  // 0 to 1: through one bounce
  void Stop();                 // back to how it was

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;
  COMPONENT(SquashStretch, engine::Component)
};
