#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Engine/Navigation/Navigation.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/SceneEvents.h"

class DozeVodeveBombController;
class DozeVodeveStickmanController;

// The head of a horde, itself unseen: it counts the stickmen, and picks up and throws bombs for them.
class DozeVodeveAbstractHordeLeader : public engine::Component {
 public:
  int VillageIndex = 0;  // the style of its houses
  engine::SceneEvent OnLeaderDestroyed;
  SceneEventInt OnStickmanCountChanged;
  std::string Name;  // in the standings; may be a key of words
  engine::Ref<engine::Material> HordeMaterial;

  engine::Color Color;
  bool IsPlayer = false;
  engine::Vector3 SpeedVector;  // the player's velocity; an enemy's heading

  engine::Vector3 GetPosition() const { return GetTransform().GetPosition(); }
  engine::Vector3 GetLeaderPosition() const;                                      // of the first stickman
  const engine::Vector3& GetAveragePosition() const { return _averagePosition; }  // as the last frame left them
  int GetStickmenCount() const { return _stickmanCount; }
  void SetStickmenCount(int count);  // 0 is the horde's end
  bool IsWipedOut() const { return _isWipedOut; }

  void Initialize(int count);
  void AddStickman(const engine::Ref<engine::SceneObject>& object, bool isJumpOut);
  void RemoveStickman(const engine::Ref<DozeVodeveStickmanController>& stickman);
  void ChangeCheer(bool play);
  virtual void FinalPlace(int place) {}
  virtual void Remove();
  virtual void Stop() {}  // at the level's end

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  void OnLateFrame() override;
  void OnDestroyed() override;

 private:
  void LookForBomb();
  void LookForBombTarget();

  engine::Ref<engine::SceneObject> _stickmanTemplate;
  float _beginningDetectionRadius = 3;  // metres within which it finds bombs, and hordes to throw them at
  float _deltaRadiusScaler = 1;         // multiplies that for each stickman
  engine::LayerMask _bombLayer;
  engine::LayerMask _playerLayer;  // of all leaders

  int _hatIndex = -1;  // drawn by the first stickman
  float _detectionRadius = 0;
  std::vector<engine::Ref<DozeVodeveStickmanController>> _spawnedPlayers;
  int _stickmanCount = 0;
  bool _isWipedOut = false;
  engine::Vector3 _averagePosition;
  engine::Ref<DozeVodeveBombController> _bombController;  // the one it carries
  engine::Ref<engine::Transform> _leaderStickman;
  COMPONENT(DozeVodeveAbstractHordeLeader, engine::Component)
};

// Goes where the finger drags. With a navigation agent beside it, it keeps to the ground.
class DozeVodevePlayerController : public DozeVodeveAbstractHordeLeader {
 public:
  void Move(const engine::Vector3& delta);  // pixels from the press
  void FinalPlace(int place) override;
  void Remove() override;

  void OnCreated() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::AudioSource> _footStepsSource;
  float _speed = 5;               // metres per second, at most
  float _maxDeltaMovement = 100;  // pixels of drag for that

  engine::Vector3 _lastPosition;  // in the frame before, and the step that was tried from there
  engine::Vector3 _lastStep;
  COMPONENT(DozeVodevePlayerController, DozeVodeveAbstractHordeLeader)
};

// Wanders a little, heads for a village that it can take, and waits there while it does.
class DozeVodeveEnemyHordeLeaderController : public DozeVodeveAbstractHordeLeader {
 public:
  void Stop() override;

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine MoveCRT();
  engine::Routine WaitCRT(float seconds);

  float _waitTimeModifier = 1;  // of the time that a capture takes
  float _minDirectionTime = 1;  // seconds of one leg of wandering
  float _maxDirectionTime = 2;
  int _beginningNumberOfStickmen = 1;
  float _toleranceForRotationChange = 0.0001f;  // squared metres in a frame, below which it stands

  engine::Ref<engine::NavigationAgent> _agent;
  float _speed = 0;
  engine::Vector3 _lastPos;
  engine::RoutineHandle _moveRoutine;  // the wait, too
  COMPONENT(DozeVodeveEnemyHordeLeaderController, DozeVodeveAbstractHordeLeader)
};
