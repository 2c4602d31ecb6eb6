#pragma once

#include <vector>

#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SceneEvents.h"

namespace engine {
class BoxCollider;
class ParticleSystem;
class Rigidbody;
}  // namespace engine
class FollowTargetTransformController;
class GameplayBehaviourInputManagerDraggable;
class ZovodOdaCounter;
class ZovodOdaParticleSystemGroupEmit;
class ZovodOdaStealableObjectController;
class ZovodOdaThiefController;

// Hands out places in rings around a centre: from straight ahead to the right, and after a full turn one ring further.
struct ZovodOdaRings {
  int Layer = 1;
  float Angle = 0;  // degrees, of the next free place

  engine::Vector3 TakeSlot(float distanceBetweenLayers, float angleDistance);
};

// The crowd: a body that runs forward, with thieves in rings around it and their loot in a stack above.
class ZovodOdaPlayerController : public engine::Component {
 public:
  SceneEventInt OnThiefNumberChanged;
  SceneEventInt OnWeightChanged;

  void Initialize(int beginningNumberOfPlayers, float maxX,
                  const engine::Ref<FollowTargetTransformController>& cameraFollow,
                  const engine::Ref<ZovodOdaParticleSystemGroupEmit>& particleEmitter);
  void MovePlayers(float xOffset);  // metres
  void Pickup(const engine::Ref<ZovodOdaStealableObjectController>& stealable);
  void LoseThief(const engine::Ref<ZovodOdaThiefController>& thief);
  void Regroup();
  void OnGameWon();
  void OnGameLost();
  void ParticleEvaluation();
  static float QuadraticInterpolation(float x);

  int GetThiefCount() const { return static_cast<int>(_spawnedPlayers.size()); }
  int GetCarriedWeight() const { return _currentlyCarryingWeight; }

  void OnPhysicsStep() override;
  void OnLateFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnDestroyed() override;

 private:
  void Meet(const engine::Ref<ZovodOdaThiefController>& thief);
  engine::Vector3 TakeSlot() { return _rings.TakeSlot(_distanceBetweenLayers, _angleDistance); }
  void Lead(ZovodOdaThiefController& thief, const engine::Vector3& slot, bool lerpToPos);
  void FitTrigger();
  engine::Routine WaitForRegroupCRT();
  engine::Routine DropCargo();

  engine::Ref<engine::SceneObject> _smallPlayerTemplate;
  engine::Ref<engine::Rigidbody> _target;          // the crowd's centre
  engine::Ref<engine::Transform> _targetTopPoint;  // where the stack stands
  float _forwardSpeed = 0;                         // metres per second
  float _distanceBetweenLayers = 0;                // metres between rings
  float _angleDistance = 0;                        // degrees between neighbours on a ring
  float _deltaScalePerThief = 1;                   // each thief multiplies the trigger's size by it
  engine::Ref<engine::BoxCollider> _collider;
  float _beginningSinAmplitude = 0;  // metres that the stack sways
  float _sinAmplitudeDelta = 0;      // more with each theft
  float _sinFrequency = 0;           // radians per second
  float _lerpSpeed = 0;              // share of the way per second
  float _timeBeforeRegroup = 0;      // seconds after the last death
  float _cargoDropDuration = 0;      // seconds
  engine::Ref<engine::ParticleSystem> _carryingParticleSystem;
  float _radiusFactorPerThief = 1;        // of those particles: multiplies with each theft, divides with each death
  float _minBoundaryToPlayParticles = 0;  // weight per thief

  float _tForSwing = 0;
  float _currentAmplitude = 0;
  ZovodOdaRings _rings;
  std::vector<engine::Ref<ZovodOdaThiefController>> _spawnedPlayers;
  float _maxX = 0;
  engine::Ref<ZovodOdaParticleSystemGroupEmit> _particleEmitter;
  std::vector<engine::Ref<ZovodOdaStealableObjectController>> _currentlyStolenObjects;  // the lowest is the last
  int _currentlyCarryingWeight = 0;
  engine::RoutineHandle _regroupWait;
  COMPONENT(ZovodOdaPlayerController, engine::Component)
};

// Makes the crowd for each level, steers it by drags and tells it how the level ended.
class ZovodOdaPlayerManager : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}

  void OnDragChanged(const engine::Vector3& delta);  // pixels since the last move
  void OnGameWon(int level);
  void OnGameLost(int level);

  void OnFirstFrame() override;

 private:
  void ConnectCounter(int thiefNumber);

  engine::Ref<engine::SceneObject> _playerTemplate;
  engine::Ref<engine::Transform> _spawnPoint;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _dragManager;
  engine::Ref<FollowTargetTransformController> _cameraFollowController;
  float _dragMultiplier = 0;  // metres for a drag across the screen
  engine::Ref<ZovodOdaParticleSystemGroupEmit> _particlesEmitter;
  engine::Ref<ZovodOdaCounter> _counter;

  engine::Ref<ZovodOdaPlayerController> _currentPlayer;
  COMPONENT(ZovodOdaPlayerManager, GameplayBehaviourBase)
};
