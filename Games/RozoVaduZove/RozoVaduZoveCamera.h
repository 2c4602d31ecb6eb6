#pragma once

#include "Engine/Rendering/Camera.h"

// Follows the player down and forwards, never sideways, and eases towards the view that the running state asks for.
class RozoVaduZoveCameraController : public engine::Component {
 public:
  engine::Ref<engine::Transform> CameraRootTransform;
  engine::Ref<engine::Camera> Camera;  // a child of the root
  engine::Ref<engine::Transform> Target;
  float RotationSpeed = 90;        // degrees per second
  float MoveSpeed = 30;            // metres per second, of the offset and the distance
  engine::Vector3 TargetRotation;  // degrees
  engine::Vector3 PositionOffset{0, 5.88f, 0};
  float TargetCameraDistance = -12;  // metres behind the root

  void Aim(const engine::Vector3& rotation, const engine::Vector3& offset, float distance);
  void DoReset() { Aim(_originalRotation, _originalPosition, _originalCameraDistance); }
  void Snap() { Approach(engine::Infinity, 360); }

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  void Approach(float metres, float degrees);

  float _originalCameraDistance = 0, _rootX = 0;
  engine::Vector3 _originalPosition, _originalRotation, _currentOffset;
  engine::Ref<engine::Transform> _cameraTransform;
  COMPONENT(RozoVaduZoveCameraController, engine::Component)
};
