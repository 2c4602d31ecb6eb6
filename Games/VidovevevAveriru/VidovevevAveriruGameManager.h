#pragma once

#include "Games/VidovevevAveriru/VidovevevAveriruLevel.h"
#include "Publishing/Channel/RewardedFlows.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

// A bodyguard walks a celebrity down a track, and the player drags his stretching arms to punch fans and boxes out of
// the way. The level is won at the finish line, and lost when a fan or a box reaches the two.
class VidovevevAveriruGameManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<VidovevevAveriruGameManager> Instance;

  engine::Ref<engine::Transform> CelebrityTransform;

  void GameWon();
  void GameOver();

  void OnCreated() override;
  void Setup() override;  // after that of the player controller
  void Unsetup(bool isQuittingGameplay) override;

 private:
  void PlaceObstacles(const VidovevevAveriruLevelDataSerializable& level) const;
  void LayFloor(const VidovevevAveriruLevelDataSerializable& level) const;
  float DrawSideways(VidovevevAveriruLevelDataSerializable::ObstacleType type) const;
  void PanCamera();

  float _trackWidth = 0;
  engine::Vector2 _startAndEndCameraXRotation;  // degrees of pitch, in play and after it
  float _cameraPanTime = 0;                     // seconds
  COMPONENT(VidovevevAveriruGameManager, GameplayBehaviourBase)
};

// Wins the level when what is tagged Player enters.
class VidovevevAveriruFinishLineTrigger : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(VidovevevAveriruFinishLineTrigger, engine::Component)
};

// Lets elements of the interface swell and shrink.
class VidovevevAveriruEyesCanvasAnimator : public engine::Component {
 public:
  void OnLateFrame() override;

 private:
  float _pulseFrequency = 0;  // radians per second
  engine::Vector2 _minMaxSize;
  std::vector<engine::Ref<engine::Transform>> _transforms;
  float _t = 0;
  COMPONENT(VidovevevAveriruEyesCanvasAnimator, engine::Component)
};

// Lets a video skip the level.
class VidoVevevAveriruAdsManager : public TulvoAdsManagerBase {
  COMPONENT(VidoVevevAveriruAdsManager, TulvoAdsManagerBase)
};
