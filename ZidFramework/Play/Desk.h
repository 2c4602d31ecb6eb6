#pragma once

// A control desk that stands in the world, with buttons that are pressed through a camera and a stick that tilts.

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

// All that lies under a place on the screen, triggers too, in no order.
std::vector<engine::Hit> CastIntoDesk(const engine::Camera& camera, const engine::Vector3& screenPosition,
                                      engine::LayerMask layers);

// One of a row. The row listens to it, and decides what a press means.
class DeskButton : public engine::Component {
 public:
  virtual void Press() = 0;

 protected:
  void Wear(const engine::Ref<engine::Material>& material);

  engine::Ref<engine::Material> _inactiveMaterial;

 private:
  engine::Ref<engine::Renderer> _renderer;
  COMPONENT(DeskButton, engine::Component)
};

// Tilts with the player's joystick, and tells when it leaves the middle and comes back.
class DeskStick : public GameplayBehaviourBase {
 public:
  engine::SceneEvent OnStartMovement;
  engine::SceneEvent OnStopMovement;

  void Setup() override {}
  void Stop() override { Rest(); }
  void Unsetup(bool isQuittingGameplay) override { Rest(); }

 protected:
  void Tilt(engine::Vector2 offset);  // -1 to 1; x to the right
  void Rest();

 private:
  engine::Ref<engine::Transform> _rotationZAxisXInput;
  engine::Ref<engine::Transform> _rotationXAxisYInput;
  float _maxRotationAngle = 45;  // degrees
  bool _isMoving = false;
  COMPONENT(DeskStick, GameplayBehaviourBase)
};
