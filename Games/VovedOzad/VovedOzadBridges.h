#pragma once

#include "Engine/Scene/Scene.h"

// Pays a point for each glass, and a bonus for few balls.
class ScoreBridgeVovedOzad : public engine::Component {
 public:
  engine::Ref<engine::Transform> ScreenCenterPositionReferenceTransform;  // on the screen: where points appear
  int ScoreForParBall = 20;
  int ScoreReductionPerBallBeyondParBall = 5;

  void OnFirstFrame() override;

 private:
  void OnGlassCountInsideChanged(int deltaCount);
  void OnGameWon(int levelIndex);
  COMPONENT(ScoreBridgeVovedOzad, engine::Component)
};

// Lets shots, hits and the win be felt.
class VovedOzadVibrationBridge : public engine::Component {
 public:
  bool VibrateOnBallCollideGlass = true;
  bool VibrateOnBallFired = true;
  bool VibrateOnGameWon = true;

  void OnFirstFrame() override;
  COMPONENT(VovedOzadVibrationBridge, engine::Component)
};
