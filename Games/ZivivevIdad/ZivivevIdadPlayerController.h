#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Games/ZivivevIdad/ZivivevIdadEnemies.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

// The monster. It runs along z, compares each drawing with the group ahead, and slashes the solved enemies it reaches.
class ZivivevIdadPlayerController : public engine::Component {
 public:
  using Enemy = ZivivevIdadObstacleEnemyController;

  // The enemies that stand side by side. A revive leaves destroyed ones in the list.
  struct ObstaclePositionData {
    float Z = 0;
    std::vector<engine::Ref<Enemy>> ObstacleList;
  };

  engine::Ref<engine::Rigidbody> Rigidbody;
  engine::Ref<engine::Transform> FollowTransform;  // for the camera
  engine::Ref<GenericRagdoll> Ragdoll;
  engine::Ref<RizoraVodavExplosionForceHittable> ForceController;
  engine::Ref<engine::Transform> HandWeaponSourceTransform;  // the hand
  engine::Ref<engine::Transform> HandWeaponTargetTransform;  // the weapon
  float MoveSpeed = 5;                                       // metres per second
  bool ResetRBEachFixedUpdate = true;
  engine::Ref<::SimpleAnimationController> SimpleAnimationController;
  float AnimationSpeedFactor = 2;
  bool ChangeCameraFollowToXZOnDie = true;
  bool CanUpdate = false;  // it runs
  float FinishZPosition = 0;
  engine::Ref<GenericStraightRunnerLevelController> LevelController;
  float distance = 0;          // not read
  int LastZPositionIndex = 0;  // the group where the search for the next one begins
  SafeEvent<std::string> OnLastDrawnShapeIDChanged;
  SafeEvent<bool> OnCheckedStrokeOnLevelDidSolveSingle;  // whether the drawing solved a whole enemy
  engine::SceneEvent OnCheckedStrokeCorrect;
  engine::SceneEvent OnCheckedStrokeIncorrect;
  SafeEvent<> OnStop;
  SafeEvent<> OnSolvedAllNextObstacles;
  std::vector<ObstaclePositionData> CurrentLevelObstaclePositionDataList;  // by rising Z
  engine::Ref<RebirthManager> rebirthManager;                              // if none, that of the object tagged Manager
  bool IsAttackDelayRealtime = true;
  float AttackDelay = 0.25f;                      // seconds from reaching enemies until they fall
  float AttackEventEnemiesEliminateDelay = 0.1f;  // real seconds
  engine::SceneEvent OnEnemiesEliminate;
  float AttackSliceEventDelay = 0.05f;  // seconds
  engine::SceneEvent OnSlice;
  bool CanAttack = true;
  float AttackCountdownDelay = 0.25f;   // seconds between two swings, at least
  float CheckForTimeSlowDelay = 0.25f;  // and between two slow-downs
  bool CanCheckForTimeSlow = true;
  engine::Curve SlowdownExtraTimeAnimationCurve = engine::Curve::EaseInOut();  // these three: before unsolved enemies
  float SlowdownExtraTimeDuration = 0.5f;                                      // real seconds
  engine::Vector2 SlowdownExtraTimeValueRange{0.1f, 1};                        // time scales

  void Setup(const engine::Ref<GenericStraightRunnerLevelController>& levelController);
  const std::string& GetLastDrawnShapeID() const { return _lastDrawnShapeID; }
  void SetLastDrawnShapeID(const std::string& id, bool shouldCheckLevel = false);
  void CheckLevelDrawnShapes();
  void CheckForTimeSlow();
  void Die(const engine::Vector3& sourcePosition, const engine::Vector3& sourceDirection);
  void ReBirth();
  const ObstaclePositionData* GetNearEnemy() const;  // none once no enemy is left
  const ObstaclePositionData* GetGroupAhead() const;

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDisabled() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override { OnTriggerEnter(other); }  // solved at the last moment
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void Enlist(Enemy& enemy);
  void Halt();
  void Win();
  void Swing();
  void OnSolvedAllNextObstaclesListener();
  engine::Routine AttackCRT();
  engine::Routine AttackCountdownCRT();
  engine::Routine AttackEliminateEventCRT();
  engine::Routine AttackSliceEventCRT();
  engine::Routine CheckForTimeSlowCRT();
  engine::Routine WaitTime();

  std::string _lastDrawnShapeID;
  bool _isAttackCRTActive = false;
  std::vector<engine::Ref<Enemy>> _enemiesToHit;
  COMPONENT(ZivivevIdadPlayerController, engine::Component)
};
