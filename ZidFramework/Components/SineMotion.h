#pragma once

#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"

namespace engine {
class Rigidbody;
}

// Things that bob, sway and swing on a sine wave over the game's time. Like ones can be put out of step by where they
// stand, so that a row of them ripples.
class SineMotion : public engine::Component {
 public:
  float Period = 1;  // how often it goes there and back in a second
  bool UsePositionBasedTimeOffset = false;
  engine::Vector3 PositionBasedTimeOffset{0, 0, 1};  // seconds per unit along each axis
  float TimeOffset = 0;                              // seconds

 protected:
  void TakeTimeOffset(const engine::Vector3& position);
  float Wave(double time) const;  // 0 to 1
  COMPONENT(SineMotion, engine::Component)
};

// Along an axis.
class SineAxisPosition : public SineMotion {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  engine::Vector3 InitialPosition;  // where it was enabled
  engine::Vector3 Axis{1, 0, 0};    // its length counts
  float MinOffset = 0;              // these two: times the axis
  float MaxOffset = 5;
  bool UseLocalPosition = false;   // within the parent
  bool UseLocalDirection = false;  // the axis is the target's own, as it is turned when enabled
  bool ResetOnDisable = false;
  engine::Vector3 CurrentAxis;

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;
  void OnDrawLines() override;
  COMPONENT(SineAxisPosition, SineMotion)
};

// About an axis, within the parent.
class SineAxisRotation : public SineMotion {
 public:
  engine::Vector3 Axis{0, 0, 1};
  engine::Ref<engine::Transform> TargetTransform;
  float InitialAngle = 0;               // degrees
  engine::Vector2 AngleRange{-45, 45};  // degrees
  bool CacheInitialRotationOnEnable = false;
  engine::Vector3 InitialRotation;  // degrees, added angle by angle
  bool ResetOnDisable = false;

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;
  COMPONENT(SineAxisRotation, SineMotion)
};

// Along an axis, through a body that pushes what is in its way, or through a transform.
class SinePositionPhysics : public SineMotion {
 public:
  bool UseTransform = true;
  engine::Vector3 Axis{1, 0, 0};
  bool IsOffsetAbsolute = true;  // on the axes it moves along, the offset counts from the world's origin
  float MinOffset = 0;
  float MaxOffset = 5;
  engine::Vector3 InitialPosition;

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnPhysicsStep() override;

 private:
  engine::Vector3 GetWantedPosition() const;

  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<engine::Transform> _transform;
  COMPONENT(SinePositionPhysics, SineMotion)
};

// Up and down.
class SineUpDown : public SineMotion {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  engine::Vector3 PositionOffset;
  engine::Vector3 InitialPosition;
  float MinYOffset = 0;
  float MaxYOffset = 5;
  bool UseLocalPosition = false;
  bool CachePositionOnlyOnce = false;  // it comes back to where it was first enabled
  bool OnDisableReset = false;
  bool UseLocalTimeAccumulation = false;  // the wave begins anew whenever it is enabled

  void CustomReset();
  void ResetAndDisable();
  void ExternalComponentReset() { TargetTransform = &GetTransform(); }

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;
  void OnDrawLines() override;

 private:
  bool _didCachePosition = false;
  float _localTime = 0;
  COMPONENT(SineUpDown, SineMotion)
};

// A lift: up and down through its body, always in step with the others.
class SineUpDownPhysics : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> RB;
  engine::Vector3 InitialPosition;
  float MinYOffset = 0;
  float MaxYOffset = 5;
  float Period = 1;  // how often it goes there and back in a second
  bool ResetPositionOnDisable = false;

  void OnReset() override;
  void OnEnabled() override;
  void OnPhysicsStep() override;
  void OnDisabled() override;
  void OnDrawLines() override;
  COMPONENT(SineUpDownPhysics, engine::Component)
};
