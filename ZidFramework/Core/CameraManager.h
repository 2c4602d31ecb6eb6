#pragma once

#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Camera;
}

// The way to the scene's main camera, from the screen to the world.
class CameraManager : public engine::Component {
 public:
  inline static Singleton<CameraManager> Instance;
  static engine::Ref<CameraManager> FindInstance();

  engine::Ref<engine::Camera> Camera;
  engine::Ref<engine::Transform> CameraTransform;

  void Setup();  // fills what designers left empty

  // Screen positions are pixels from the bottom left.
  engine::Vector3 ScreenToWorldPosition(const engine::Vector3& pos) const;  // z: distance in front of the camera
  engine::Vector2 GetHorizontalScreenBorders() const;  // of an orthographic view, in units from its middle
  engine::Vector2 GetVerticalScreenBorders() const;
  engine::Vector3 GetZ0WorldPosition(const engine::Vector3& screenPosition) const;  // the point there with z = 0
  engine::Vector3 GetCurrentMousePositionZ0() const;
  COMPONENT(CameraManager, engine::Component)
};

// Moves the camera so that the point of the world under the finger stays there.
class CameraDragPanController : public engine::Component {
 public:
  enum class PanModeType { XY, XZ, YZ };

  void Drag(const engine::Vector3& lastPos, const engine::Vector3& currentPos);  // pixels on the screen

 private:
  engine::Ref<engine::Transform> _cameraTransform;
  float _dragFactor = 1;
  PanModeType _panMode = PanModeType::XZ;  // the plane that is dragged
  engine::Vector3 _cameraLimitsMin{-5, -5, -5};
  engine::Vector3 _cameraLimitsMax{5, 5, 5};
  COMPONENT(CameraDragPanController, engine::Component)
};

// What has a speed that the camera shows. Any unit, the same for all three.
class FovSpeedEntityMono : public engine::Component {
 public:
  virtual float GetFovMinSpeed() = 0;
  virtual float GetFovMaxSpeed() = 0;
  virtual float GetFovCurrentSpeed() = 0;
  COMPONENT(FovSpeedEntityMono, engine::Component)
};

// Widens the view with speed.
class CameraFovBySpeed : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::Camera> FovCamera;
  float DefaultFov = 60;  // degrees
  float MaxFov = 75;
  float TargetFov = 60;
  float FovLerpSpeed = 5;   // share of the way per second
  float StartFovSpeed = 1;  // these two are the entity's while enabled
  float MaxFovSpeed = 10;
  engine::Ref<FovSpeedEntityMono> FovSpeedEntity;
  bool CanUpdate = false;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnEnabled() override;
  void OnPhysicsStep() override;

 private:
  void ResetFov();
  COMPONENT(CameraFovBySpeed, GameplayBehaviourBase)
};

// Puts something in the world where an element of the interface is seen.
class ScreenPointToWorldPlanePositionController : public engine::Component {
 public:
  engine::Ref<engine::Transform> RootTransform;  // stands on the upright plane that faces the camera
  engine::Ref<engine::Transform> TargetTransform;
  engine::Ref<engine::Transform> SourceRectTransform;

  void OnFrame() override;
  COMPONENT(ScreenPointToWorldPlanePositionController, engine::Component)
};

// Holds the place of a camera rig among the behaviours.
class CameraRigCustomFollowController : public GameplayBehaviourBase {
 public:
  void Setup() override {}
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(CameraRigCustomFollowController, GameplayBehaviourBase)
};
