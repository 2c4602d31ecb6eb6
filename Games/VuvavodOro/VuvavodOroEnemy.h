#pragma once

#include <array>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Collider.h"
#include "Games/VuvavodOro/VuvavodOroPlayerController.h"
#include "ZidFramework/Play/Patrol.h"

// A guard. It walks its route, chases the creature once that is in its cone, and looks around when it hides.
class VuvavodOroEnemy : public PatrolBase {
 public:
  enum class StateType {
    Idle,
    LookingAround,
    RotatingToChase,
    Chasing,
    Returning,
    PunchStopped,
    Stopped,
    BeingAbsorbed,
    Patrolling
  };

  struct PatrollingData {
    engine::Ref<engine::Transform> Transform;  // where to walk, and how to face there
    float WaitTime = 0;                        // seconds before setting off towards it
    RECORD(PatrollingData)
  };
  engine::Ref<engine::Transform> ChaseConeTransform;  // the eye; above the root, it makes a chasing guard lean
  float WalkSpeed = 1;                                // metres per second
  float RunSpeed = 3;
  engine::LayerMask PlayerLayerMask = engine::LayerMask::All();  // should hold the creature alone
  float ChaseRunDistance = 2;                                    // metres: runs when this close
  float ChaseWalkDistance = 4;                                   // sees this far
  float ChaseAngle = 120;                                        // degrees to either side
  float MaxRotateDegreesDelta = 5;                               // in a step
  bool StopChasingPlayerOutsideCone = false;
  engine::SceneEvent OnStop;
  engine::SceneEvent OnPunch;
  SafeEvent<StateType> OnCurrentStateChanged;

  StateType GetCurrentState() const { return _currentState; }
  void SetCurrentState(StateType state);
  bool IsChasing() const { return _currentState == StateType::RotatingToChase || _currentState == StateType::Chasing; }

  void OnIsPlayerHiddenChanged(bool isHidden);
  void NotifyEnterWithPlayer();
  void StartBeingAbsorbed(const engine::Ref<engine::Transform>& absorbTransform);
  void Die();
  void AssignClosestPatrolData() { HeadForNearestPoint(); }
  void AssignNextPatrolData() { HeadForNextPoint(_isLoopOrPingPong); }
  bool IsPlayerInCone();

  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  void OnDrawLines() override { DrawRoute(GetRoute(), _isLoopOrPingPong); }

 private:
  std::vector<Waypoint> GetRoute() const { return ToRoute(_patrollingDataList, &PatrollingData::WaitTime); }
  void FindPlayer();
  void Patrol();
  void Chase();
  void StartLookingAround();
  bool TurnTowards(const engine::Quaternion& rotation);  // true once it is there
  void Walk(const engine::Vector3& point, const engine::Vector3& facing, float speed);
  engine::Routine LookAround();
  engine::Routine AbsorbCRT(engine::Ref<engine::Transform> absorbTransform);

  float _absorbTime = 0.25f;  // seconds
  engine::Vector2 _absorbStartEndScale{1, 0};
  engine::Curve _absorbCurve = engine::Curve::EaseInOut();
  std::vector<engine::Ref<engine::SceneObject>> _objectsToDisableOnAbsorbList;
  engine::Ref<VuvavodOroPlayerController> _playerController;
  bool _isLoopOrPingPong = true;  // off: back and forth
  std::vector<PatrollingData> _patrollingDataList;
  std::array<engine::Ref<engine::Collider>, 1> _resultColliders;
  StateType _currentState = StateType::Patrolling;
  COMPONENT(VuvavodOroEnemy, PatrolBase)
};
