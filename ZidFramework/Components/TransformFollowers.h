#pragma once

#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/Component.h"

namespace engine {
class Camera;
class Rigidbody;
}  // namespace engine

enum class UpdateType { Normal, Late, Fixed };  // each frame, after everything else has moved, in physics steps

// ----------------------------------------------------------------------------------------------------- to the place of

class SyncTransformController : public engine::Component {
 public:
  engine::Ref<engine::Transform> Source;
  engine::Ref<engine::Transform> Target;  // what is moved
  bool SyncPosition = true;
  bool SyncRotation = true;

  void OnFrame() override;
  COMPONENT(SyncTransformController, engine::Component)
};

class LateUpdateSyncTransformRotateController : public engine::Component {
 public:
  engine::Ref<engine::Transform> Source;
  engine::Ref<engine::Transform> Target;  // what is moved
  bool UpdateRotation = true;
  bool UpdatePosition = false;
  bool IsLocal = true;  // each within its own parent

  void OnLateFrame() override;
  COMPONENT(LateUpdateSyncTransformRotateController, engine::Component)
};

// Stands where another one stands.
class CopyTransformPositionAndRotation : public engine::Component {
 public:
  void OnLateFrame() override;

 private:
  engine::Ref<engine::Transform> _transform;
  COMPONENT(CopyTransformPositionAndRotation, engine::Component)
};

class TransformFollowRigidbody : public engine::Component {
 public:
  enum class FollowAxes { X, Y, Z, XY, XZ, YZ, XYZ };  // the other axes stay as they are

  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::Rigidbody> RBTarget;
  FollowAxes CurrentFollowAxes = FollowAxes::Z;

  void OnReset() override;
  void OnPhysicsStep() override;
  COMPONENT(TransformFollowRigidbody, engine::Component)
};

// These two put an element of the interface over a thing in the world.
class TransformFollowInScreenSpace : public engine::Component {
 public:
  using FollowMode = UpdateType;

  engine::Ref<engine::Transform> TransformToFollow;
  engine::Ref<engine::Transform> TransformScreenSpace;
  FollowMode CurrentFollowMode = FollowMode::Normal;

  void Apply();

  void OnFrame() override;
  void OnLateFrame() override;
  void OnPhysicsStep() override;
  COMPONENT(TransformFollowInScreenSpace, engine::Component)
};

class WorldToScreenPointPositionController : public engine::Component {
 public:
  engine::Ref<engine::Transform> SourceTransform;
  engine::Ref<engine::Transform> TargetTransform;
  engine::Ref<engine::Camera> Camera;  // none: the main one
  UpdateType CurrentUpdateType = UpdateType::Normal;

  void CustomUpdate();

  void OnFrame() override;
  void OnLateFrame() override;
  void OnPhysicsStep() override;
  COMPONENT(WorldToScreenPointPositionController, engine::Component)
};

// ---------------------------------------------------------------------------------------------------------- towards it

// Turns a flat thing to its target.
class LookRotationToTarget : public engine::Component {
 public:
  enum class AllignmentAxis { X, Y, Z, Custom };  // what it turns about

  AllignmentAxis AlignmentAxis = AllignmentAxis::Z;
  engine::Vector3 CustomAxis;
  engine::Ref<engine::Transform> SourceTransform;  // what is turned
  engine::Ref<engine::Transform> TargetTransform;
  float RotationOffset = 90;  // degrees; at 90 its left side points there

  void OnFrame() override;
  COMPONENT(LookRotationToTarget, engine::Component)
};

// Faces the camera, and looks up to it only so far.
class CustomBillboardController : public engine::Component {
 public:
  void OnReset() override;
  void OnLateFrame() override;

 private:
  engine::Ref<engine::Transform> _myTransform;
  engine::Ref<engine::Transform> _targetTransform;
  float _yScale = 0;       // how much of the target's height counts
  float _minXAngle = 330;  // degrees, 0 to 360: 330 looks up by 30
  engine::Vector3 _debugEulerAngles;
  COMPONENT(CustomBillboardController, engine::Component)
};

// Points both arms at a thing that the hands hold.
class TwoHandGrabController : public engine::Component {
 public:
  enum class Axis { pX, pY, pZ, mX, mY, mZ };  // plus and minus

  bool IsUsed = false;
  engine::Ref<engine::Transform> TargetTransform;
  engine::Ref<engine::Transform> LeftRootTransform;  // the upper arm
  engine::Ref<engine::Transform> LeftTipTransform;
  engine::Vector3 LeftLocalOffset{-0.25f, 0, 0};  // where that hand holds the target, in its space
  Axis LeftRootForwardAxis = Axis::mX;            // which of the arm's own axes runs along it
  engine::Vector3 LeftLocalRotationAddition;      // degrees
  engine::Ref<engine::Transform> RightRootTransform;
  engine::Ref<engine::Transform> RightTipTransform;
  engine::Vector3 RightLocalOffset{-0.25f, 0, 0};
  Axis RightRootForwardAxis = Axis::mX;
  engine::Vector3 RightLocalRotationAddition;

  static engine::Vector3 GetVectorFromAxis(Axis axis);

  void OnLateFrame() override;

 private:
  void Point(engine::Transform& root, const engine::Vector3& localOffset, Axis forwardAxis,
             const engine::Vector3& addition) const;
  COMPONENT(TwoHandGrabController, engine::Component)
};
