#pragma once

#include "Engine/Interface/Label.h"
#include "Games/Zovoroz/ChopperHelicopter.h"
#include "ZidFramework/Core/Levels.h"

// A course, whose first child is where the helicopter begins, and the helicopter to fly it with.
struct ChopperLevelDataSerializable : LevelDataTemplateSerializable {
  engine::Ref<engine::SceneObject> ChopperToUse;
  RECORD(ChopperLevelDataSerializable, LevelDataTemplateSerializable)
};

class ChopperLevelSO : public LevelDataBaseSO {
 public:
  ChopperLevelDataSerializable Data;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &Data; }
  ASSET(ChopperLevelSO, LevelDataBaseSO)
};

// A helicopter takes off, follows a course of allowed zones and lands at its end. Touching an obstacle loses, and so
// does staying outside the zones until a countdown has drained the picture of its colour.
class ChopperGameManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<ChopperGameManager> Instance;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

  void GameWon();
  void GameOver();
  void StartCountdown();
  void StopCountdown();
  void CleanupCountdown(bool isInstant);

  void OnCreated() override;
  void OnFirstFrame() override { _counterText = _counterSceneObject->Find<engine::Label>(); }

 private:
  engine::Routine Countdown();
  engine::Routine GameOverLerp();

  engine::Ref<ChopperPlayerMover> _playerMover;
  float _maxOutOfZoneTimer = 0;  // seconds
  engine::Ref<engine::SceneObject> _counterSceneObject;
  engine::Ref<ChopperCameraSaturationScript> _cameraSaturizer;
  std::string _countdownPrefix;   // may be a key of words
  float _gameOverTimer = 0;       // seconds that time takes to slow down after a loss
  float _goalCameraSlowdown = 0;  // the time scale that it ends at

  engine::Ref<engine::SceneObject> _currentlySpawnedLevel;
  engine::Ref<engine::Label> _counterText;
  engine::RoutineHandle _countdownCoroutine, _gameOverCoroutine;
  COMPONENT(ChopperGameManager, GameplayBehaviourBase)
};

// Where flying is allowed. Zones aren't counted: leaving any starts the countdown, so they shouldn't overlap.
class ChopperZoneTrigger : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  COMPONENT(ChopperZoneTrigger, engine::Component)
};

// The goal.
class ChopperWinTrigger : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(ChopperWinTrigger, engine::Component)
};

// Something solid that brings the helicopter down.
class ChopperObstacleController : public engine::Component {
 public:
  void OnCollisionBegin(const engine::Collision& collision) override;
  COMPONENT(ChopperObstacleController, engine::Component)
};
