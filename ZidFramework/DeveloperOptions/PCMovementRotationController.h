#pragma once

#include "Engine/Scene/SceneObject.h"

// Flies a camera: W A S D, Q down and E up, faster with Shift, level with Space; the right mouse button looks around.
class PCMovementRotationController : public engine::Component {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  bool RightClickMustBeDown = true;  // off: the mouse doesn't turn it at all
  float MainSpeed = 10;              // metres per second
  float ShiftAdd = 25;               // more for each second of Shift
  float MaxShift = 100;              // along each axis
  float CamSensitivity = 0.25f;      // degrees per pixel

  void OnReset() override;
  void OnFrame() override;

 private:
  void Look();
  engine::Vector2 _lastMousePosition{255, 255};
  float _totalShiftTime = 1;
  COMPONENT(PCMovementRotationController, engine::Component)
};
