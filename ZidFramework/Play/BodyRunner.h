#pragma once

// What the games of a ball that rolls down a straight track and gathers bodies have in common.

#include <vector>

#include "Engine/Animation/Ease.h"
#include "Engine/Interface/Label.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/PrimaryPointer.h"

// Spread evenly over the unit sphere, from the bottom up; none lies on a pole.
std::vector<engine::Vector3> BodyRunnerSpherePoints(int count);

// Puts up the level's template, which holds all there is, the player too.
class BodyRunnerCore : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::Camera> Camera;  // the player moves it

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(BodyRunnerCore, GameplayBehaviourBase)
};

// Rolls a body forward, shifts it sideways and makes it jump.
class BodyRunnerMovement : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Vector2 SideBoundsMinMax{-3, 3};  // metres
  float MaxTorque = 10;                     // the top spin at the start, radians per second
  float TorqueChangeFactor = 0;             // spin lost as the ball's size grows by 1, in baked layouts
  float JumpFrontalDirection = 0;           // share of a jump that goes forward

  void AddMaxTorque(float amount) { MyRigidbody->MaximumSpin = amount; }  // the new limit
  virtual void MoveForward(float speed) = 0;
  void MoveOnSides(float amount);  // metres per second, for one physics step
  void Jump(float amount);

  void OnFirstFrame() override;

 private:
  engine::Vector3 _jumpDir;
  COMPONENT(BodyRunnerMovement, engine::Component)
};

// Takes off each body that sticks to the ball, which has the tag "Enemy", as it touches the trigger.
class BodyRunnerObstacle : public engine::Component {
 public:
  static bool IsBodyOnBall(const engine::SceneObject& object);

  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  virtual void KnockOff(engine::SceneObject& body) { body.SetActive(false); }
  COMPONENT(BodyRunnerObstacle, engine::Component)
};

// Goes from corner to corner for ever.
class BodyRunnerPatrol : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Transform>> Poligon;
  float Speed = 1;  // seconds for each leg
  engine::Ease Ease = engine::Ease::InOutSine;

  void OnFirstFrame() override;

 private:
  void GoToNextCorner();

  int _currentIndex = -1;
  COMPONENT(BodyRunnerPatrol, engine::Component)
};

// A pane of glass across the track.
class BodyRunnerWall : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> GlassOK;
  engine::Ref<engine::SceneObject> GlassShattered;
  std::vector<engine::Ref<engine::Rigidbody>> GlassPiecesRB;
  engine::Ref<engine::ParticleSystem> ExplosionFX;
  int ExplosionForce = 300;                      // newtons on a shard
  float Radius = 5;                              // of the explosion, metres
  float SecondsToDestroy = 2;                    // after it broke
  engine::Vector2 ExplosionShatterOffset{2, 2};  // a shard's force lies between the force over x and the force times y
  engine::Ref<engine::BoxCollider> Collider;
  COMPONENT(BodyRunnerWall, engine::Component)
};

// Is steered by dragging, jumps when the finger lets go, and takes up the bodies that it rolls over.
class BodyRunnerPlayer : public engine::Component {
 public:
  float JumpStrength = 10;    // metres per second
  float PlayerSideSpeed = 1;  // metres per second for each pixel dragged in a frame
  engine::Ref<engine::Transform> CameraHolder;
  engine::Ref<engine::ParticleSystem> Bubles;                             // when a body is gained
  engine::Ref<engine::ParticleSystem> Bodyparts;                          // when one is lost
  engine::Ref<engine::ParticleSystem> TraceSmall, TraceMedium, TraceBig;  // dust of up to 5, up to 11, and more bodies
  engine::Ref<engine::ParticleSystem> TraceTrail;
  engine::Ref<engine::Label> CounterText;

  int GetBodyNr() const { return _bodyNumber; }
  virtual void AddBody() = 0;
  virtual void PlayEffect(const engine::Ref<engine::ParticleSystem>& effect, engine::Vector3 position);  // a copy of it

  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 protected:
  virtual float GetJumpCeiling() const = 0;  // above this height it is in the air already
  virtual void LetGo();
  virtual void Land();
  virtual void Die() = 0;

  void Begin(const BodyRunnerCore& core);
  void PlaceTrail();
  void Obey(BodyRunnerMovement& movement);  // the finger, for one physics step

  engine::Ref<engine::Transform> _camera;
  engine::Vector3 _hodlerStartPos;
  int _bodyNumber = 1;
  bool _hasReachFinish = false;

 private:
  void LeaveGround();
  void PlayDust();

  RelativeDrag _drag;
  float _sideMove = 0;
  bool _isControlable = false;
  bool _isWoundUp = false;  // by a finger, and jumps when it lifts
  bool _isPlayerJumping = false;
  bool _hasJumped = false;
  COMPONENT(BodyRunnerPlayer, engine::Component)
};
