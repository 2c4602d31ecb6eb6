#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/VavododOzuvuz/VavododOzuvuz_Body.h"

// A tackler's lane. The carrier's first touch slows time; when it has left the last lane, time goes on.
class VavododOzuvuz_Ray : public engine::Component {
 public:
  engine::Ref<engine::MeshRenderer> Ray;
  engine::Ref<engine::Material> Good, Bad;          // clear, and touched
  int Entered = 0;                                  // colliders of the carrier in it
  engine::Ref<engine::BoxCollider> PlayerCollider;  // is switched off when the lane is cleared

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnDisabled() override;

 private:
  bool Release(int colliders);  // true if the carrier is in no lane now
  COMPONENT(VavododOzuvuz_Ray, engine::Component)
};

// A tackler: once woken it runs in a straight line, and knocks over the carrier that it meets.
class VavododOzuvuz_Enemy : public engine::Component {
 public:
  float EnemySpeed = 0;       // metres per second
  float EnemyJumpHeight = 0;  // to which a "Platform" lifts it; 0: it doesn't jump
  engine::Ref<VavododOzuvuz_Ragdoll> Ragdoll;
  engine::Ref<engine::Transform> TargetDir;  // what it runs at
  engine::Ref<engine::Animator> MyAnimator;
  engine::Ref<engine::SceneObject> Trajectory;  // its lane
  bool IsActive = false;                        // it runs
  engine::Ref<VavododOzuvuz_Ray> Ray;           // not read
  bool IsStraightRun = false;                   // down the field, whatever the target

  void OnEnabled() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Tackle();

  engine::Vector3 _direction;
  bool _hasCollided = false;
  COMPONENT(VavododOzuvuz_Enemy, engine::Component)
};

// Wakes the tacklers right below it when the carrier enters its trigger, and lets them fall once that is past.
class VavododOzuvuz_EnemyAttack : public engine::Component {
 public:
  float SlowMoTime = 0;  // handed to the carrier

  void OnFirstFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine KillTime();

  std::vector<engine::Ref<VavododOzuvuz_Enemy>> _attackers;
  engine::Ref<engine::Transform> _player;
  bool _hasEntered = false;
  COMPONENT(VavododOzuvuz_EnemyAttack, engine::Component)
};

// A pitcher. Its ball flies to the destination and on, and a line shows the way.
class VavododOzuvuz_BaseballBall : public engine::Component {
 public:
  engine::Ref<engine::Transform> Ball;
  engine::Ref<engine::Transform> Destination;
  float BallSpeed = 0;  // metres per second
  engine::Ref<engine::LineRenderer> MyLineRenderer;
  engine::Curve BallTrajectory;  // times the straight line's height, by the share of the way that is left
  engine::Ref<engine::Animator> MyAnimator;

  void ReleaseBall();

  void OnFrame() override;

 private:
  engine::Vector3 Lift(engine::Vector3 onLine, const engine::Vector3& before) const;

  engine::Vector3 _ballDirection, _lastPos;
  float _distance = 0;
  bool _isFlying = false;
  COMPONENT(VavododOzuvuz_BaseballBall, engine::Component)
};
