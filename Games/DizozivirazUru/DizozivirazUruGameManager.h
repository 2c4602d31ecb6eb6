#pragma once

#include <vector>

#include "Games/DizozivirazUru/DizozivirazUruButtons.h"
#include "ZidFramework/Core/Singleton.h"

// A race against computer racers, each in a lane of its own over the same row of terrains. The player taps the vehicle
// that suits the ground: the others are slow there, or deadly.
//
// In the behaviour list it stands before the racers.
class DizozivirazUruGameManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<DizozivirazUruGameManager> Instance;

  float GetFinishLineEndPosition() const { return _finishLineEndPosition; }  // its z
  void GoalReached(const engine::Ref<DizozivirazUruSpawnedEntityController>& winner);
  void GameOver();
  // The crown goes to whoever gets further than anybody has been.
  void PlayerZChanged(int index, float z);
  void ChangeBestPlayer(int newBestPlayer, float newBestZ);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnCreated() override;
  void OnFirstFrame() override;

 private:
  void OnMenuEntered(bool setupInGameplay);
  void SpawnCurrentLevel();

  std::vector<engine::Ref<DizozivirazUruObstacleController>> _levelBlockTemplates;  // by terrain
  std::vector<engine::Ref<engine::Transform>> _spawnPoints;                         // one for each lane
  engine::Ref<DizozivirazUruUIManager> _uiManager;
  engine::Ref<engine::Transform> _finishLineTransform;
  engine::Ref<engine::Camera> _reflectionCamera;  // these two are handed to the blocks, and may be none
  engine::Ref<engine::Camera> _refractionCamera;
  std::vector<engine::Ref<DizozivirazUruEntityAbstractController>> _controllers;
  engine::Ref<FollowTargetTransformController> _cameraFollow;

  float _finishLineEndPosition = 0;
  float _currentBestZ = 0;
  int _currentBestPlayer = 0;
  bool _wasGameplaySetupInMenu = false;
  COMPONENT(DizozivirazUruGameManager, GameplayBehaviourBase)
};
