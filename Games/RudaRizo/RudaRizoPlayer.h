#pragma once

#include <vector>

#include "Engine/Rendering/Material.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Animator;
}
class FollowTargetTransformController;
class GameplayBehaviourInputManagerDraggable;

// The baby. It crawls forward, picks up what its box overlaps, and gets up for good once it is doing well.
class RudaRizoPlayerController : public engine::Component {
 public:
  engine::SceneEvent OnPlayerStoodUp;

  void Initialize(float levelWidth);
  void Move(float deltaX);  // in widths of the screen
  void Stop();              // the level has ended: it dances or cries
  void ChangeDirtiness();
  void SpawnVFX(const engine::Ref<engine::SceneObject>& effect);  // and it glows

  void OnCreated() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnPhysicsStep() override;
  void OnDrawLines() override;

 private:
  void Attach(const engine::Ref<engine::SceneObject>& effect);
  void SetOnMaterials(engine::Property property, float value);
  void SetEmission(const engine::Color& color);
  engine::Routine Stand();
  engine::Routine ChangeDirtinessCRT();
  engine::Routine LerpEmissionCRT();

  float _forwardSpeed = 0;  // metres per second
  float _sideSpeed = 0;     // metres for a drag across the screen
  engine::LayerMask _pickupLayer;
  engine::Vector3 _boxCenterOffset;  // metres
  engine::Vector3 _halfDimensions;
  float _lerpSpeed = 0;                  // share of a turn per second
  float _minimalDistanceBetweenPos = 0;  // metres in a frame that turn it
  // With "_Dirtiness", "_DirtinessFactor", "_NoiseTex" and "_EmissionColor".
  std::vector<engine::Ref<engine::Material>> _babyMaterials;
  float _dirtinessChangeDuration = 0;  // seconds in which the dirt builds up
  float _dirtinessFadeDuration = 0;    // and fades
  float _maxBabyDirtiness = 0;
  engine::Ref<engine::Animator> _animator;  // with the triggers "Stand", "Stand Dance", "Stand Cry", "Dance" and "Cry"
  engine::Ref<engine::Transform> _vfxPivot;
  engine::Ref<engine::SceneObject> _particleOnGameOver;
  engine::Color _emissionColor;
  float _emissionLerpDuration = 0;      // seconds
  float _minValueForWalking = 0;        // of the quality
  float _standupAnimationDuration = 0;  // seconds

  float _maxX = 0;
  engine::Vector3 _lastPos;
  engine::RoutineHandle _dirtAnimation;
  bool _didStartWalking = false;
  bool _isGettingUp = false;
  bool _isStopped = false;
  COMPONENT(RudaRizoPlayerController, engine::Component)
};

// Makes the baby for each level, steers it by drags, and keeps the score of what it picked.
class RudaRizoPlayerManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<RudaRizoPlayerManager> Instance;

  SceneEventSceneObject OnPlayerSpawned;
  engine::SceneEvent OnPlayerStoodUp;
  SceneEventFloat OnChoiceMade;  // with the quality, whenever a count is set
  engine::SceneEvent OnCleaner;
  engine::SceneEvent OnDirtier;
  engine::SceneEvent OnCorrectChoiceMade;
  engine::SceneEvent OnWrongChoiceMade;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}

  void MovePlayer(const engine::Vector3& delta);  // pixels since the last move
  void SpawnVFX(const engine::Ref<engine::SceneObject>& effect);
  // The quality: from 0, all choices wrong, to 1, all right; bottles and puddles take it beyond.
  float EvaluateChoices() const;
  bool DidPlayerWin() const { return EvaluateChoices() >= 0.5f; }

  int GetGoodPicks() const { return _goodPicks; }
  void SetGoodPicks(int value) { SetCount(_goodPicks, value, OnCorrectChoiceMade); }
  int GetBadPicks() const { return _badPicks; }
  void SetBadPicks(int value) { SetCount(_badPicks, value, OnWrongChoiceMade); }
  int GetBottlesPickedUp() const { return _bottlesPickedUp; }
  void SetBottlesPickedUp(int value) { SetCount(_bottlesPickedUp, value, OnCleaner); }
  int GetPuddlesPickedUp() const { return _puddlesPickedUp; }
  void SetPuddlesPickedUp(int value);

  void OnCreated() override;
  void OnFirstFrame() override;

 private:
  void SetCount(int& count, int value, const engine::SceneEvent& onMore);
  void OnLevelEnded(int levelIndex);

  engine::Ref<engine::SceneObject> _playerTemplate;
  engine::Ref<engine::Transform> _startPoint;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _dragInputManager;
  engine::Ref<FollowTargetTransformController> _cameraFollow;
  float _bottleAndPuddlePercentage = 0;  // quality that a bottle adds and a puddle takes, 0 to 1

  engine::Ref<RudaRizoPlayerController> _currentPlayerController;
  int _goodPicks = 0;
  int _badPicks = 0;
  int _bottlesPickedUp = 0;
  int _puddlesPickedUp = 0;
  int _totalChoices = 0;
  COMPONENT(RudaRizoPlayerManager, GameplayBehaviourBase)
};
