#pragma once

#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/RudezeVozuzud/RudezeVozuzudMissionBase.h"
#include "ZidFramework/Core/InputManagers.h"

// A desk with a monitor and buttons named "1" to "4": find the camera that was knocked askew, and turn it back with the
// stick.
class RudezeVozuzudRepositionCamera : public RudezeVozuzudMissionBase {
 public:
  float AimingSpeed = 0;  // degrees in a frame
  engine::Ref<JoystickController> Joystick;
  engine::Ref<engine::Transform> AimStick;
  engine::Ref<engine::Camera> SecurityCamera;
  engine::Ref<engine::Image> CameraOK, CameraBAD;
  engine::Ref<engine::Rectangle> CameraNoise;
  std::vector<engine::Ref<engine::Transform>> Buttons;  // four, each at its parent's origin
  std::vector<engine::Ref<engine::MeshRenderer>> ButtonsModel;
  std::vector<engine::Ref<engine::Material>> ButtonMaterials;  // pressed, released
  engine::Ref<engine::Rectangle> CameraPointer;                // unturned, it points down
  engine::Quaternion TargetRotation;
  int BrokenCameraNr = 0;  // from 0

  static int RandomStart();  // any but the one that is seen first

  void OnEnabled() override;
  void OnFrame() override;

 private:
  static constexpr int kCameras = 4, kFirstSeen = 2;

  static const engine::Transform& GetMount(int index);
  static engine::Quaternion LookFrom(int mount, int atTargetOf);
  void Select(int index);
  void SetButton(int index, bool isPressed);
  void ShowVerdict(bool isGood);
  void TurnCamera();
  engine::Routine WhenRotatingStops();

  engine::Vector3 _realRotation;  // of the broken one
  int _selected = kFirstSeen;
  COMPONENT(RudezeVozuzudRepositionCamera, RudezeVozuzudMissionBase)
};
