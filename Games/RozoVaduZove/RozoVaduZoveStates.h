#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Games/RozoVaduZove/RozoVaduZoveMainController.h"
#include "ZidFramework/Meta/AudioComponents.h"

// A state with a view of its own, and one that follows it.
class RozoVaduZoveViewedStateBase : public RozoVaduZoveStateBase {
 public:
  engine::Ref<RozoVaduZoveStateBase> NextState;
  engine::Vector3 CameraEulerAngles;  // degrees
  engine::Vector3 CameraPositionOffset;
  float CameraDistance = 0;

 protected:
  void AimCamera(float headingShare) const;  // 0 keeps the angles, 1 looks the way the player heads
  COMPONENT(RozoVaduZoveViewedStateBase, RozoVaduZoveStateBase)
};

// Puts the player on the first slope, and waits for a tap.
class RozoVaduZoveStateStart : public RozoVaduZoveViewedStateBase {
 public:
  float StartPlayerSpeed = 10;                    // metres per second
  float CameraMovementDirectionAdjustFactor = 0;  // 0 to 1

  void Entered() override;
  void Exited() override;
  engine::Ref<RozoVaduZoveStateBase> DoUpdate() override;
  COMPONENT(RozoVaduZoveStateStart, RozoVaduZoveViewedStateBase)
};

// Steers the player to where the finger is, until the path ends.
class RozoVaduZoveFollowLevelStateBase : public RozoVaduZoveViewedStateBase {
 public:
  engine::Ref<RozoVaduZoveStateBase> EndState;    // when no path is left
  float CameraMovementDirectionAdjustFactor = 0;  // 0 to 1

  void Entered() override { AimCamera(CameraMovementDirectionAdjustFactor); }
  engine::Ref<RozoVaduZoveStateBase> DoUpdate() override;
  COMPONENT(RozoVaduZoveFollowLevelStateBase, RozoVaduZoveViewedStateBase)
};

// On a slope.
class RozoVaduZoveStateRolling : public RozoVaduZoveFollowLevelStateBase {
 public:
  engine::Ref<engine::ParticleSystem> FlyParticles;

  void Entered() override;
  void Exited() override;
  COMPONENT(RozoVaduZoveStateRolling, RozoVaduZoveFollowLevelStateBase)
};

// In the air.
class RozoVaduZoveStateJump : public RozoVaduZoveFollowLevelStateBase {
 public:
  engine::Ref<engine::ParticleSystem> FlyParticles;

  void Entered() override;
  void Exited() override { FlyParticles->Stop(); }
  engine::Ref<RozoVaduZoveStateBase> DoUpdate() override;
  COMPONENT(RozoVaduZoveStateJump, RozoVaduZoveFollowLevelStateBase)
};

// Turns speed into depth, and takes the player down there through ever darker water.
class RozoVaduZoveStateDive : public RozoVaduZoveViewedStateBase {
 public:
  engine::Ref<engine::Canvas> DepthDisplayCanvas;
  engine::Ref<engine::Label> DepthDisplayText;
  std::string DepthDisplaySuffix = "m";
  float SpeedScale = 400;  // metres per second, and metres, that 1 stands for in the next curve
  float DepthScale = 500;
  engine::Curve FinalDepthBySpeed = engine::Curve::Linear();
  float DivingTime = 3;  // seconds
  engine::Curve DepthByTimeCurve = engine::Curve::Linear();
  engine::Vector2 FogStartDistanceRange{100, 50};  // these three: from the surface to DepthScale
  engine::Vector2 FogEndDistanceRange{250, 150};
  engine::Gradient FogColorGradient;
  engine::Ref<PlayAudioEffect> DiveAudioEffect;
  RozoVaduZoveEnvironmentSetup Environment;
  engine::Ref<engine::ParticleSystem> CameraBubbleParticles;

  void Entered() override;
  void Exited() override;
  engine::Ref<RozoVaduZoveStateBase> DoUpdate() override;

 private:
  void ColorWater(float depthShare) const;

  engine::Vector3 _enterPoint, _divingDirection;
  double _startTime = 0;
  float _finalDepth = 0;
  COMPONENT(RozoVaduZoveStateDive, RozoVaduZoveViewedStateBase)
};

// Turns the player to the camera, and wins.
class RozoVaduZoveStateEnd : public RozoVaduZoveStateBase {
 public:
  engine::Ref<engine::Canvas> DepthDisplayCanvas;
  float RotationDuration = 0.5f;  // seconds

  void Entered() override;
  void Exited() override { DepthDisplayCanvas->SetEnabled(false); }
  engine::Ref<RozoVaduZoveStateBase> DoUpdate() override { return this; }
  COMPONENT(RozoVaduZoveStateEnd, RozoVaduZoveStateBase)
};
