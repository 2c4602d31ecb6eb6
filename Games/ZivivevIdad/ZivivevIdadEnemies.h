#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Games/RizoraVodav/RizoraVodavHittables.h"
#include "Publishing/Channel/RewardedFlows.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/SafeEvent.h"

class ZivivevIdadPlayerController;

// An enemy marked with shapes. Once all of them are drawn it is solved, and the monster can slash it.
class ZivivevIdadObstacleEnemyController : public engine::Component {
 public:
  struct ShapeRuntimeData {
    std::string ID;  // the name of a shape that the recogniser knows
    bool IsSolved = false;
    RECORD(ShapeRuntimeData)
  };

  engine::Ref<engine::Rigidbody> Rigidbody;  // not read
  engine::Ref<engine::Transform> Transform;  // enemies of equal z are a group
  engine::Ref<RizoraVodavExplosionForceHittable> HittableController;
  engine::Ref<::GenericRagdoll> GenericRagdoll;
  engine::Ref<engine::SceneObject> TriggerObject;  // where the monster reaches it
  engine::Ref<engine::Collider> MainCollider;      // stops the monster
  std::vector<ShapeRuntimeData> ShapeIDList;
  bool IsSolved = false;
  SafeEvent<int> OnSolvedSingle;  // the index of the shape
  SafeEvent<> OnSolvedAll;
  SafeEvent<bool> OnChangeVisibility;
  SafeEvent<> OnEliminated;
  engine::SceneEvent OnPingUnsolved;  // the monster is near

  bool TrySolvingShapeID(const std::string& id);  // whether it is solved now
  void Solve();
  void DisableCollider() { MainCollider->SetEnabled(false); }
  void PingUnsolved() { OnPingUnsolved.Invoke(); }
  void Eliminate(const engine::Vector3& position);  // of the blast
  COMPONENT(ZivivevIdadObstacleEnemyController, engine::Component)
};

// An enemy's gun: is raised as the monster comes, asks for the slow-down, and fires once unless the enemy is solved.
class ZivivevIdadObstacleEnemyFiringController : public engine::Component {
 public:
  engine::Ref<ZivivevIdadObstacleEnemyController> EnemyController;
  engine::Vector2 FiringRaiseHandDistanceRange{1, 5};  // metres along z: fires at x, begins to rise at y
  engine::Ref<engine::SceneObject> BulletTemplate;
  engine::Ref<engine::Transform> BulletSpawnTransform;
  SceneEventVector3 OnBulletFired;                       // from where
  engine::Ref<engine::Transform> BulletSourceTransform;  // the hand
  engine::Ref<engine::Transform> BulletTargetTransform;  // the gun
  engine::Ref<engine::Transform> HandUpTransform;        // the arm; no clip may move it, nor the shoulder
  engine::Vector3 HandUpAngleOffset{0, 0, 90};           // degrees
  engine::Curve HandUpCurve = engine::Curve::EaseInOut();
  engine::Ref<engine::Transform> ShoulderTransformAimingToPlayerXZ;
  bool CallTimeSlow = true;
  float PlayerDistanceThresholdToTimeSlow = 3;  // metres
  engine::Ref<ZivivevIdadPlayerController> PlayerController;
  bool CanFire = true;
  bool DidFire = false;
  bool CanUpdate = true;

  // Where, and in how many seconds, a shot meets a target that keeps its velocity; 0 seconds if it never does.
  static engine::Vector3 FirstOrderIntercept(const engine::Vector3& shooterPosition,
                                             const engine::Vector3& shooterVelocity, float shotSpeed,
                                             const engine::Vector3& targetPosition,
                                             const engine::Vector3& targetVelocity);
  static float FirstOrderInterceptTime(float shotSpeed, const engine::Vector3& relativePosition,
                                       const engine::Vector3& relativeVelocity);

  void Setup(const engine::Ref<ZivivevIdadPlayerController>& player);
  void OnSolvedAll() { CanFire = false; }
  void OnEliminated() { CanUpdate = false; }
  void Fire();

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDrawLines() override;

 private:
  void Aim(const engine::Vector3& toMonster);
  void HoldGun();

  engine::Quaternion _handUpInitialRotation;
  engine::Quaternion _handUpFinalRotation;
  COMPONENT(ZivivevIdadObstacleEnemyFiringController, engine::Component)
};

// Pauses the game on the revive screen when it touches the monster.
class ZivivevIdadBullet : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  float Speed = 20;                            // metres per second
  engine::Ref<RebirthManager> rebirthManager;  // if none, that of the object tagged Manager

  void Setup() { Rigidbody->SetVelocity(GetTransform().GetForward() * Speed); }
  void DestroyBullet();
  void PlayDie();  // the player gave up

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDisabled() override;
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(ZivivevIdadBullet, engine::Component)
};
