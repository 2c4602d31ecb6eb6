#pragma once

#include "Engine/Rendering/Camera.h"
#include "Games/RuzirOvadavi/RuzirOvadaviLevel.h"

// The rig that rides along the road beside the leading dummy, as if held by hand.
class RuzirOvadaviCameraController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::Camera> Camera;
  float RotationSpeed = 0;                           // degrees per second, when it looks the wrong way altogether
  float FollowSpeed = 0;                             // of the drift, units per second
  float SmoothTime = 0.25f;                          // seconds
  float InaccuracyRange = 3;                         // how far it drifts
  engine::Ref<engine::Transform> RotationTransform;  // what the keys turn
  engine::Vector2 XRotationRange{0, 175};            // degrees
  float ManualRotationSpeed = 180;                   // degrees per second

  engine::Ref<engine::Transform> FollowTransform;
  engine::Ref<RuzirOvadaviLevelController> Level;

  void SnapToOriginalPositionRotation();
  void GameOverOutro(const RuzirOvadaviDummyController& dummy);  // until the level ends

  void OnCreated() override;
  void CustomUpdate() override;

 private:
  void Follow();
  void TurnByKeys();

  engine::Vector3 _originalPosition;
  engine::Quaternion _originalRotation;
  engine::Vector3 _velocity;
  engine::Vector3 _inaccuracy;
  COMPONENT(RuzirOvadaviCameraController, GameplayBehaviourBaseUpdateable)
};

// Sets the camera's distance by the shape of the screen.
class RuzirOvadaviCameraAdjust : public engine::Component {
 public:
  engine::Ref<engine::Camera> Camera;
  float NormalAspect = 0;  // width through height
  float MaxAspect = 0;
  float Distance = -18.41f;  // the camera's local z at each of them
  float MaxDistance = -35.7f;

  void OnCreated() override;
  COMPONENT(RuzirOvadaviCameraAdjust, engine::Component)
};
