#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"

class DoradiroFloorController;
class DoradiroMainController;
class DoradiroTargetController;

// Turns a factor, from 0 for the slowest to 1 for full speed, into the time scale.
class DoradiroTimeController : public GameplayBehaviourBase {
 public:
  float TimeScaleBaseOffset = 0.1f;  // added to the range
  engine::Vector2 TimeScaleRange{0, 0.9f};
  float TargetTimeScaleLerpSpeed = 1;  // share of the way per second; 0: at once
  float TargetTimeScale = 1;
  SafeEvent<float, bool> OnTimeScaleChangedNormalized;  // the factor, and whether it jumped there

  float GetNormalizedTimeScale() const;
  void SetTimeScaleByNormalizedFactor(float f, bool isInstant);

  void Setup() override {}
  void Unsetup(bool) override {}
  void OnFrame() override;
  COMPONENT(DoradiroTimeController, GameplayBehaviourBase)
};

// Says when time slows: while tiles fade, at a kill, at the player's death. It also ends the level. All its times are
// real seconds, which stand still in a pause. It is set up after the main controller.
class DoradiroTileBasedTimeController : public GameplayBehaviourBase {
 public:
  engine::Ref<DoradiroMainController> MainController;
  engine::Ref<DoradiroFloorController> FloorController;
  engine::Ref<DoradiroTimeController> TimeController;
  engine::Ref<DoradiroTargetController> TargetController;
  float TimeScaleFadeDuration = 0.125f;  // also the time that each lit tile buys
  float PlayerDeathFadeToZeroTime = 0.25f;
  float PlayerDeathWaitOnZeroScaleTimeBeforeGameOver = 0.25f;
  float PlayerDeathWaitOnZeroScaleTimeAfterGameOver = 0.25f;
  float PlayerDeathFadeFromZeroTime = 0.5f;

  void StartTimeScale();
  void OnPlayerKilledEnemy(engine::Vector3 p);
  void OnPlayerDie(engine::Vector3 p);
  void OnPlayerWin();  // for the scene to call: nothing else wins

  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  bool BeginFinishing();
  // With a `lerpFactor` below 1 it jumps to its end after that share of the way.
  engine::Routine TimeScaleCRT(bool fadeToZero, float fadeTime, float lerpFactor = 1);
  engine::Routine EnemyDeathCRT();
  engine::Routine FadeTilesCRT();
  engine::Routine PlayerDeathCRT();
  engine::Routine PlayerWinCRT();

  bool _isInTileFading = false;
  bool _isGameFinishing = false;
  COMPONENT(DoradiroTileBasedTimeController, GameplayBehaviourBase)
};

// Narrows the view as time slows.
class DoradiroCameraFieldOfViewController : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Camera>> CameraList;
  engine::Vector2 FovRange{60, 90};  // degrees at the slowest and at full speed
  engine::Ref<DoradiroTimeController> TimeController;
  float LerpFactor = 10;  // share of the way per frame; 0: at once

  void UpdateFovByFactor();
  void OnTimeScaleChanged(float t, bool isInstant);

  void OnCreated() override;
  void OnEnabled() override { OnTimeScaleChanged(TimeController->GetNormalizedTimeScale(), true); }
  void OnFrame() override;

 private:
  float _targetFactor = 1;
  float _currentFactor = 1;
  COMPONENT(DoradiroCameraFieldOfViewController, engine::Component)
};

// Rolls the view with the speed of time.
class DoradiroCameraRotationController : public engine::Component {
 public:
  engine::Ref<DoradiroTimeController> TimeController;
  engine::Curve RotationCurve = engine::Curve::EaseInOut();  // over the factor
  float RotationAmplitude = 1;                               // degrees
  engine::Ref<engine::Transform> RotationTransform;

  void OnTimeScaleChangedNormalized(float t, bool isInstant);

  void OnCreated() override;
  COMPONENT(DoradiroCameraRotationController, engine::Component)
};

// Only holds its settings: slow time is not drawn any greyer.
class DoradiroPostProcessingDesaturateController : public engine::Component {
 public:
  engine::Ref<DoradiroTimeController> TimeController;
  engine::Vector2 SaturationRange{-100, 0};

  void OnTimeScaleChanged(float, bool) {}
  COMPONENT(DoradiroPostProcessingDesaturateController, engine::Component)
};
