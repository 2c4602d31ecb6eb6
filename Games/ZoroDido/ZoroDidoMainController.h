#pragma once

#include "Engine/Particles/ParticleSystem.h"
#include "Games/ZoroDido/ZoroDidoPlayer.h"
#include "Publishing/Channel/RewardedFlows.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/StateMachine.h"

// A bike rides down from cliff to cliff, headed and sped up by a joystick. The finish wins; an obstacle or too deep a
// drop throws the rider off.
class ZoroDidoMainController : public GameplayBehaviourBase {
 public:
  struct CameraData {
    engine::Vector3 Position;
    engine::Vector3 RotationEuler;  // degrees
    RECORD(CameraData)
  };

  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<FollowTargetTransformController> FollowTargetController;
  engine::Ref<engine::ParticleSystem> FallingEffectParticles;
  engine::Ref<GameplayBehaviourInputManagerJoystick> Joystick;
  bool UseInvertedCamera = false;  // looks at the rider from ahead, so the joystick is turned round too
  engine::Ref<engine::Transform> CameraRotationTransform, CameraPositionTransform;
  CameraData NormalCameraData, InvertedCameraData;
  bool InvertX = true, InvertY = true;                                 // both become UseInvertedCamera
  std::vector<engine::Ref<engine::Material>> PlatformTopMaterialList;  // one for each level in turn

  engine::Ref<ZoroDidoPlayerController> PlayerInstance;  // none where the level couldn't be set up
  engine::Ref<engine::SceneObject> LevelInstance;
  engine::Ref<engine::Transform> StartTransform;  // the level's first child

  void OnJoystickDeltaChanged(const engine::Vector2& delta);
  void PlayerGroundedListener(float height) { FallingEffectParticles->Stop(); }
  void PlayerFreefallListener(const engine::Vector3& position) { FallingEffectParticles->Play(); }
  void OnRagdollingStart();

  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { PlayerInstance = nullptr; }

 private:
  void ColorPlatforms();
  COMPONENT(ZoroDidoMainController, GameplayBehaviourBase)
};

class ZoroDidoPassLevel : public AdsManager {
  COMPONENT(ZoroDidoPassLevel, AdsManager)
};
