#pragma once

#include "Engine/Rendering/Material.h"
#include "Games/VoduzaRadu/VoduzaRaduLevel.h"
#include "Games/VoduzaRadu/VoduzaRaduPlatforms.h"
#include "Games/VoduzaRadu/VoduzaRaduViews.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/Singleton.h"

// A ball swings to and fro between a row of half tubes that slides past and the one half tube that the player drags
// along it. Clean catches in a row open a fast pipe full of coins, and the last tube of the row wins.
class VoduzaRaduGameManager : public GameplayBehaviourBaseUpdateable {
 public:
  inline static Singleton<VoduzaRaduGameManager> Instance;

  engine::Ref<GameplayBehaviourInputManagerDraggable> DraggableManager;  // the one on this object
  bool IsOnPlayerSide = false;

  bool IsLevelBuilt() const { return !_spawnedPlatforms.empty(); }
  bool IsFeverMode() const { return _isFeverMode; }
  void SetFeverMode(bool value);
  int GetPerfectCounter() const { return _perfectCounter; }
  void SetPerfectCounter(int value);  // only while the level is played

  void SideChanged(float timeToWait);  // the seconds of a quarter turn where the ball is now
  void PlayerPassedThroughHole(float zDifference);
  void SwitchLevelPlatformTriggers(bool isOn);
  void ReplaceFeverLevel();
  void GameOver(bool hasCollided);
  void GameWon();

  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void OnLateFrame() override;

 private:
  void BuildLevel(const VoduzaRaduLevelDataSerializable& level);
  void SpawnPlatform(const VoduzaRaduLevelDataSerializable::PlatformInfo& slot);
  void StartFeverTransition();
  float GetVelocity(bool isFast) const { return isFast ? _feverModeLevelSpeed : _levelMovementSpeed; }

  engine::Ref<VoduzaRaduPlatform> _playerPlatform;
  engine::Ref<VoduzaRaduPerfectTextCounter> _perfectCounterDisplay;
  float _maximalDistanceForPerfect = 0;  // metres along z between the ball and the mouth
  engine::Ref<engine::SceneObject> _feverLevelTemplate;
  engine::Ref<engine::Transform> _feverLevelSpawnPoint;
  float _feverModeLevelSpeed = 0;                                 // metres per second; once created, a velocity along z
  int _pointsForFeverMode = 0;                                    // perfects in a row; below 1 there is no fever
  float _startingFeverLevelWidth = 0;                             // the pipe's length factor for each streak
  float _timeToRisePlayer = 0;                                    // seconds
  float _goalFeverLevelZ = 0;                                     // metres that a new pipe slides in
  float _feverLevelMoveInTime = 0;                                // seconds
  engine::Ref<engine::Transform> _levelTransform;                 // its first child takes the platforms
  float _platformWidth = 0;                                       // metres of a slot
  std::vector<engine::Ref<engine::SceneObject>> _templatesList;   // standard, obstacle, coin
  std::vector<engine::Ref<engine::Material>> _platformMaterials;  // from slow to fast
  engine::Ref<engine::Material> _finishPlatformMaterial;
  engine::Ref<engine::Sprite> _finishPlatformSprite;
  std::vector<engine::Ref<engine::Sprite>> _platformSprites;  // from slow to fast
  float _maxExpectedSpeed = 0;                                // that of the last material and sprite

  std::vector<engine::Ref<VoduzaRaduPlatform>> _spawnedPlatforms;
  engine::Ref<engine::Transform> _levelChild;
  engine::Ref<VoduzaRaduFeverPlatform> _spawnedFeverLevel;
  engine::Ref<engine::Transform> _spawnedFeverLevelTransform;  // once the pipe moves with the level
  float _levelMovementSpeed = 0;
  float _levelLength = 0;
  float _currentZ = 0;
  float _feverLength = 0;
  int _perfectCounter = 0;
  bool _isFeverMode = false;
  bool _isFeverModeReady = false;  // a streak waits for the ball to come back to the player
  bool _moveFeverFast = false;
  COMPONENT(VoduzaRaduGameManager, GameplayBehaviourBaseUpdateable)
};
