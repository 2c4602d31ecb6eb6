#pragma once

// What the player can be, and what some forms can do.

#include <string>
#include <vector>

#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/SceneEvents.h"

namespace engine {
class Animator;
class Rigidbody;
}  // namespace engine
class ParticleSystemEmitInvoker;

namespace VoredoDov {

class VoredoDovObstacle;

// Runs forward, is steered within the track, and breaks what it runs into or dies on it.
class VoredoDovPlayerForm : public engine::Component {
 public:
  // What a form breaks and what kills it. Other tags do nothing.
  struct SerializableDictionary {
    std::vector<std::string> ObstacleTags{"Enemy", "Obstacle", "Wall"};
    std::vector<bool> CanDestroyObstacleBools;  // one for each tag

    bool IsTagRegistered(const std::string& tag) const;
    bool operator[](const std::string& tag) const;
    RECORD(SerializableDictionary)
  };

  SceneEventVector3 OnRandomGatesPassed;  // with its position: for the controller's Transform
  SceneEventVector3 OnDragChanged;        // with its velocity, each physics step: for the rotators
  engine::SceneEvent OnEnableEvent;       // it becomes the current form

  void Initialize(const engine::Vector3& positionToSet, float levelWidth);
  void Transform();  // it has passed a gate
  virtual void Stop() { _forwardSpeed = _sideSpeed = 0; }
  void SetSteeringFactor(float factor) { _goalSteeringFactor = factor; }
  void ResetSteeringFactor() { _currentSteeringFactor = _goalSteeringFactor = 0; }
  bool IsChasedByEnemies() const { return _isChasedByEnemies; }

  void OnCreated() override;
  void OnEnabled() override { OnEnableEvent.Invoke(); }
  void OnFrame() override;
  void OnPhysicsStep() override { Run(0); }
  void OnCollisionBegin(const engine::Collision& collision) override;

 protected:
  void Run(float drift);  // sideways metres per second, beside the steering

  float _forwardSpeed = 0;    // metres per second
  float _sideSpeed = 0;       // the same, for a drag of one screen's width in each frame
  float _responsiveness = 0;  // share of the way to the wanted steering, each frame
  bool _isChasedByEnemies = false;
  SerializableDictionary _behaviourDictionary;
  engine::Ref<ParticleSystemEmitInvoker> _transformationParticles;
  engine::Ref<ParticleSystemEmitInvoker> _deathParticles;

  engine::Ref<engine::Rigidbody> _body;
  float _yPos = 0;  // its height on the ground
  float _currentSteeringFactor = 0;
  float _goalSteeringFactor = 0;
  float _levelWidth = 0;
  COMPONENT(VoredoDovPlayerForm, engine::Component)
};

// Leaps over the walls that enter its trigger.
class VoredoDovJumpingAnimalForm : public VoredoDovPlayerForm {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine JumpCRT();

  float _jumpHeight = 0;    // metres
  float _jumpDistance = 0;  // metres
  engine::Ref<engine::Animator> _animator;
  float _runAnimationSpeed = 1;

  float _jumpTime = 0;
  float _jumpAnimationSpeed = 0;
  engine::RoutineHandle _jump;
  COMPONENT(VoredoDovJumpingAnimalForm, VoredoDovPlayerForm)
};

// Has a will of its own, and wanders sideways.
class VoredoDovSlowAnimalForm : public VoredoDovPlayerForm {
 public:
  void Stop() override;

  void OnFrame() override;
  void OnPhysicsStep() override { Run(_currentRandomSideSpeed); }

 private:
  engine::Vector2 _minMaxTimeToRandomDecision;  // seconds
  float _maxRandomSpeed = 0;                    // metres per second, either way

  float _currentTimer = 0;
  float _currentRandomSideSpeed = 0;
  COMPONENT(VoredoDovSlowAnimalForm, VoredoDovPlayerForm)
};

// The hero's lasers: they shoot the obstacles that enter its trigger.
class VoredoDovHeroObstacleDetector : public engine::Component {
 public:
  void OnEnabled() override { CollapseBeam(); }  // a gate may have cut a shot short
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  static constexpr engine::Vector3 _laserMaskVector{1, 1, 0};

  engine::Routine ShootCRT(engine::Ref<VoredoDovObstacle> obstacle);
  void CollapseBeam();

  engine::Ref<engine::Transform> _lasersTransform;  // grows along its z
  float _lasersSpeed = 0;                           // metres per second
  std::vector<std::string> _obstacleTagsToDestroy;
  std::string _particleSystemEmitID;
  COMPONENT(VoredoDovHeroObstacleDetector, engine::Component)
};

// At a waypoint the spy looks like an enemy for a while.
class VoredoDovSpyTransformationController : public engine::Component {
 public:
  void OnEnabled() override { SetDisguised(false); }  // a gate may have cut the wait short
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine DisguiseCRT();
  void SetDisguised(bool isDisguised);

  engine::Ref<engine::SceneObject> _spySceneObject;
  engine::Ref<engine::SceneObject> _enemySceneObject;
  float _transformationDuration = 0;  // seconds
  COMPONENT(VoredoDovSpyTransformationController, engine::Component)
};

}  // namespace VoredoDov
