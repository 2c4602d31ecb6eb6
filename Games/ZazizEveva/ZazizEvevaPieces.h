#pragma once

#include <vector>

#include "Engine/Animation/Tween.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Games/ZazizEveva/ZazizEvevaCore.h"

// Glass that one ball shatters.
class ZazizEvevaBreakable : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> GlassOK;
  engine::Ref<engine::SceneObject> GlassShattered;
  engine::Ref<engine::Transform> Ball;  // that shattered it
  std::vector<engine::Ref<engine::Rigidbody>> GlassPiecesRB;
  engine::Ref<engine::ParticleSystem> ExplosionFX;
  int ExplosionForce = 0;  // newtons
  float Radius = 0;        // metres
  float SecondsToDestroy = 0;
  engine::Vector2 ExplosionShatterOffset{1, 1};  // each piece gets between the force through x and the force times y
  engine::Ref<engine::BoxCollider> Collider;

 protected:
  bool TryShatter(engine::Collider& other);  // true if it is a ball, and the first
  COMPONENT(ZazizEvevaBreakable, engine::Component)
};

// A pane. The last one wins the level, and one that the platform reaches loses it.
class ZazizEvevaGlassShatter : public ZazizEvevaBreakable {
 public:
  engine::SceneEvent OnGlassShatter;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(ZazizEvevaGlassShatter, ZazizEvevaBreakable)
};

// A box of balls, which fly to the cannon.
class ZazizEvevaGetBalls : public ZazizEvevaBreakable {
 public:
  int BallsAmout = 0;
  std::vector<engine::Ref<engine::Transform>> InsideBalls;
  engine::SceneEvent OnGetBallsDestroyed;

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine BallsCollect();
  void DestroyCollectionBalls();

  int _ballNum = 0;  // that have arrived
  COMPONENT(ZazizEvevaGetBalls, ZazizEvevaBreakable)
};

// Bars the way until all panes that hold it are shattered.
class ZazizEvevaObstacleBridge : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> BridgeRigidBody;
  engine::Ref<ZazizEvevaCustomGravity> Gravity;
  std::vector<engine::Ref<ZazizEvevaGlassShatter>> GlassList;
  float SecondsToDestroy = 0;  // after it falls
  engine::Ref<engine::BoxCollider> TriggerCollider;

  void OnCreated() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void OnGlassShatter();

  int _glassAmount = 0;
  COMPONENT(ZazizEvevaObstacleBridge, engine::Component)
};

// Goes from point to point for ever.
class ZazizEvevaObstaclePatroling : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Transform>> Poligon;
  float Speed = 1;  // seconds for each leg
  engine::Ease Ease = engine::Ease::Linear;

  void OnCreated() override { GoToNextPoint(); }

 private:
  void GoToNextPoint();

  int _currentIndex = -1;
  COMPONENT(ZazizEvevaObstaclePatroling, engine::Component)
};

// Is set spinning once.
class ZazizEvevaObstacleRotor : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> RotorRigidBody;
  float RotatingSpeed = 0;  // radians per second
  engine::Vector3 Direction;

  void OnCreated() override { RotorRigidBody->AddTorque(Direction * RotatingSpeed, engine::ForceMode::VelocityChange); }
  COMPONENT(ZazizEvevaObstacleRotor, engine::Component)
};

// Wins the level when the platform gets here.
class ZazizEvevaObstacleFinish : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(ZazizEvevaObstacleFinish, engine::Component)
};
